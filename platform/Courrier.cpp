#include "platform/Courrier.h"

#include "platform/Erreur.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QFileInfo>
#include <QImageReader>
#include <QMimeDatabase>
#include <QPointer>
#include <QRegularExpression>
#include <QStringDecoder>
#include <QThreadPool>
#include <QUrl>
#include <QUuid>

#include <curl/curl.h>

#include <deque>

namespace
{
struct Liste
{
    curl_slist* tete = nullptr;
    ~Liste() { curl_slist_free_all(tete); }
    void Ajouter(const QByteArray& texte) { tete = curl_slist_append(tete, texte.constData()); }
};

// One line of a header: what comes from outside cannot begin another one.
QString Ligne(const QString& texte)
{
    return texte.simplified();
}

// A header text with any letters, in words of at most 75 characters.
QByteArray Mots_Codes(const QString& texte)
{
    const QString ligne = Ligne(texte);
    const bool simple = std::all_of(ligne.begin(), ligne.end(), [](QChar c) { return c.unicode() < 127; });
    if (simple && ligne.size() < 70)
        return ligne.toLatin1();
    QByteArray mots;
    for (qsizetype debut = 0; debut < ligne.size();) {
        qsizetype longueur = std::min<qsizetype>(14, ligne.size() - debut);   // at most 42 bytes, 56 once coded
        if (ligne[debut + longueur - 1].isHighSurrogate())
            --longueur;
        mots += (mots.isEmpty() ? "=?UTF-8?B?" : "\r\n =?UTF-8?B?") + ligne.mid(debut, longueur).toUtf8().toBase64() + "?=";
        debut += longueur;
    }
    return mots;
}

// Their bare addresses: of "Ali Ben Salah <ali@ecole.tn>", as address books copy it, a server takes only the second part.
QStringList Destinataires(const QString& a)
{
    static const QRegularExpression separateurs("[,;]"), nommee("<([^<>]*)>");
    QStringList adresses;
    for (const QString& adresse : a.split(separateurs, Qt::SkipEmptyParts)) {
        const QRegularExpressionMatch entre_signes = nommee.match(adresse);
        if (const QString nue = Ligne(entre_signes.hasMatch() ? entre_signes.captured(1) : adresse); !nue.isEmpty())
            adresses << nue;
    }
    return adresses;
}

// A picture of a page: a file beside it, or bytes that the page held itself.
struct Image
{
    QString fichier;
    QByteArray type = {}, octets = {}, ident = {};
};

struct Piece
{
    QString nom;
    QByteArray octets;
};

// A page and the pictures that it shows, by content id.
struct Page
{
    QString html;
    std::vector<Image> images;
};

bool Est_Image(const QString& fichier)
{
    return QFileInfo(fichier).isFile() && !QImageReader::imageFormat(fichier).isEmpty();
}

bool Porte_Un_Nom_D_Image(const QString& fichier)
{
    return QFileInfo(fichier).isFile() && QImageReader::supportedImageFormats().contains(QFileInfo(fichier).suffix().toLower().toLatin1());
}

// Only pictures are taken: a pasted link must not carry off any other file, and the timetable lies beside the page.
std::optional<Image> Trouver_Image(const QString& lien, const QString& dossier)
{
    static const QRegularExpression incluse(R"(^data:(image/[\w.+-]+);base64,)");
    if (const QRegularExpressionMatch debut = incluse.match(lien); debut.hasMatch())
        return Image{{}, debut.captured(1).toLatin1(), QByteArray::fromBase64(lien.mid(debut.capturedEnd()).toLatin1())};
    const QString nom = QUrl::fromPercentEncoding(lien.toUtf8());
    if (const QString ailleurs = nom.startsWith('/') ? nom : QUrl(lien).toLocalFile(); Est_Image(ailleurs))
        return Image{ailleurs};
    const QString fichier = nom.isEmpty() || nom.contains(':') || dossier.isEmpty() ? QString() : Fichiers::Trouver_Dans(dossier, nom);
    return Porte_Un_Nom_D_Image(fichier) || Est_Image(fichier) ? std::optional(Image{fichier}) : std::nullopt;
}

Page Lire_Page(const Courriel& courriel)
{
    const bool en_fichier = Fichiers::Existe(courriel.page);
    const QString source = en_fichier ? Courrier::Lire_Html(courriel.page) : courriel.html;
    const QString dossier = en_fichier ? QFileInfo(courriel.page).path() : courriel.dossier_images;
    static const QRegularExpression attribut(
        R"re((\b(?:src|background)\s*=\s*)(?|"([^"]*)"|'([^']*)'|([^\s"'>]+)))re", QRegularExpression::CaseInsensitiveOption);
    Page page;
    qsizetype apres = 0;
    for (auto i = attribut.globalMatch(source); i.hasNext();) {
        const QRegularExpressionMatch lien = i.next();
        std::optional<Image> image = Trouver_Image(lien.captured(2).replace("&amp;", "&"), dossier);
        if (!image)
            continue;
        image->ident = QByteArray::number(page.images.size()) + '.' + QUuid::createUuid().toByteArray(QUuid::Id128);
        page.html += source.mid(apres, lien.capturedStart() - apres) + lien.captured(1) + "\"cid:" + image->ident + '"';
        page.images.push_back(std::move(*image));
        apres = lien.capturedEnd();
    }
    page.html += source.mid(apres);
    return page;
}

void Joindre_Octets(curl_mimepart* partie, const QByteArray& octets, const QByteArray& type, const Liste& entetes)
{
    curl_mime_data(partie, octets.constData(), size_t(octets.size()));
    curl_mime_type(partie, type.constData());
    curl_mime_encoder(partie, "base64");
    curl_mime_headers(partie, entetes.tete, 0);
}

void Joindre_Image(curl_mimepart* partie, const Image& image, Liste& entetes)
{
    entetes.Ajouter("Content-ID: <" + image.ident + '>');
    entetes.Ajouter("Content-Disposition: inline");
    if (image.fichier.isEmpty())
        return Joindre_Octets(partie, image.octets, image.type, entetes);
    curl_mime_filedata(partie, QFile::encodeName(image.fichier).constData());
    curl_mime_encoder(partie, "base64");
    curl_mime_headers(partie, entetes.tete, 0);
}

void Ecrire_Html(curl_mimepart* partie, const QString& html)
{
    const QByteArray octets = html.toUtf8();
    curl_mime_data(partie, octets.constData(), size_t(octets.size()));
    curl_mime_type(partie, "text/html; charset=utf-8");
    curl_mime_encoder(partie, "quoted-printable");
}

// The page with its pictures, then the attached files. `entetes` keeps the headers of these parts.
void Composer(CURL* curl, curl_mime* message, const Page& page, const std::vector<Piece>& pieces, std::deque<Liste>& entetes)
{
    curl_mime* corps = curl_mime_init(curl);
    Ecrire_Html(curl_mime_addpart(corps), page.html);
    for (const Image& image : page.images)
        Joindre_Image(curl_mime_addpart(corps), image, entetes.emplace_back());
    curl_mimepart* partie_corps = curl_mime_addpart(message);
    curl_mime_subparts(partie_corps, corps);
    curl_mime_type(partie_corps, "multipart/related");
    for (const Piece& piece : pieces) {
        entetes.emplace_back().Ajouter("Content-Disposition: attachment; filename*=UTF-8''" + QUrl::toPercentEncoding(piece.nom));
        const QMimeType type = QMimeDatabase().mimeTypeForFile(piece.nom, QMimeDatabase::MatchExtension);
        Joindre_Octets(curl_mime_addpart(message), piece.octets, type.name().toLatin1(), entetes.back());
    }
}

void Ecrire_Tete(Liste& tete, const QString& de, const QStringList& destinataires, const QString& objet)
{
    tete.Ajouter("Date: " + QDateTime::currentDateTime().toString(Qt::RFC2822Date).toLatin1());
    tete.Ajouter("From: " + de.toUtf8());
    tete.Ajouter("To: " + destinataires.join(", ").toUtf8());
    tete.Ajouter("Subject: " + Mots_Codes(objet));
    tete.Ajouter("Message-ID: <" + QUuid::createUuid().toByteArray(QUuid::WithoutBraces) + '@' + de.section('@', -1).toUtf8() + '>');
}

// Why a mail did not leave. It is put into words on the main thread, which alone may translate.
struct Echec
{
    const char* cause = nullptr;
    QString detail;

    bool Aucun() const { return !cause && detail.isEmpty(); }
    QString Texte() const { return cause ? Traduit(cause) + " : " + detail : detail; }
};

// The same trouble gives the same words, so that a batch can list together all whom it hit.
Echec Expliquer(CURLcode code, const QString& dit, const ServeurCourrier& serveur, const Courriel& courriel)
{
    switch (code) {
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_CONNECT:
    case CURLE_OPERATION_TIMEDOUT: return {"Le serveur de courrier ne répond pas", serveur.adresse + ':' + QString::number(serveur.port)};
    case CURLE_LOGIN_DENIED: return {"Le serveur de courrier refuse le compte ou le mot de passe", serveur.utilisateur};
    case CURLE_USE_SSL_FAILED:
    case CURLE_SSL_CONNECT_ERROR:
    case CURLE_PEER_FAILED_VERIFICATION: return {"Pas de liaison sûre avec le serveur de courrier", dit};
    default: break;
    }
    if (dit.startsWith("RCPT"))
        return {"Le serveur de courrier refuse l'adresse", courriel.a + " (" + dit + ')'};
    return {"Le courrier n'est pas parti", dit};
}

Echec Lire_Pieces(const Courriel& courriel, std::vector<Piece>& pieces)
{
    for (const QString& chemin : QStringList{courriel.piece_jointe} + courriel.autres_pieces) {
        if (chemin.isEmpty())
            continue;
        if (!QFileInfo(chemin).isFile())
            return {"Fichier absent", chemin};
        pieces.push_back({QFileInfo(chemin).fileName(), Fichiers::Lire(chemin)});
    }
    return {};
}

// Runs in a thread of its own.
Echec Transmettre(const ServeurCourrier& serveur, const Courriel& courriel, const std::vector<Piece>& pieces)
{
    static const CURLcode prete = curl_global_init(CURL_GLOBAL_DEFAULT);
    const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
    if (prete != CURLE_OK || !curl)
        throw Erreur(QStringLiteral("libcurl"));

    std::deque<Liste> entetes;   // they must outlive the message
    const std::unique_ptr<curl_mime, void (*)(curl_mime*)> message(curl_mime_init(curl.get()), curl_mime_free);
    Composer(curl.get(), message.get(), Lire_Page(courriel), pieces, entetes);

    const QStringList destinataires = Destinataires(courriel.a);
    Liste boites, tete;
    for (const QString& adresse : destinataires)
        boites.Ajouter(adresse.toUtf8());
    const QString de = Ligne(courriel.de);
    Ecrire_Tete(tete, de, destinataires, courriel.objet);

    char echec[CURL_ERROR_SIZE] = "";
    const auto regler = [&](CURLoption option, auto valeur) {
        if (const CURLcode code = curl_easy_setopt(curl.get(), option, valeur))
            throw Erreur(QString::fromUtf8(curl_easy_strerror(code)));
    };
    regler(CURLOPT_ERRORBUFFER, echec);
    regler(CURLOPT_URL,
        QStringLiteral("%1://%2:%3").arg(serveur.port == 465 ? "smtps" : "smtp", serveur.adresse).arg(serveur.port).toUtf8().constData());
    regler(CURLOPT_USE_SSL, long(serveur.en_clair_admis && serveur.mot_de_passe.isEmpty() ? CURLUSESSL_TRY : CURLUSESSL_ALL));
    if (const QString autorites = serveur.autorites.isEmpty() ? qEnvironmentVariable("SSL_CERT_FILE") : serveur.autorites;
        !autorites.isEmpty())
        regler(CURLOPT_CAINFO, QFile::encodeName(autorites).constData());
    if (!serveur.mot_de_passe.isEmpty()) {
        regler(CURLOPT_USERNAME, serveur.utilisateur.toUtf8().constData());
        regler(CURLOPT_PASSWORD, serveur.mot_de_passe.toUtf8().constData());
    }
    if (!serveur.proxy.isEmpty()) {
        regler(CURLOPT_PROXY, serveur.proxy.toUtf8().constData());
        regler(CURLOPT_HTTPPROXYTUNNEL, 1L);
    }
    regler(CURLOPT_MAIL_FROM, de.toUtf8().constData());
    regler(CURLOPT_MAIL_RCPT, boites.tete);
    regler(CURLOPT_HTTPHEADER, tete.tete);
    regler(CURLOPT_MIMEPOST, message.get());
    regler(CURLOPT_CONNECTTIMEOUT, 20L);
    regler(CURLOPT_LOW_SPEED_LIMIT, 1L);   // gives up after a minute without a byte
    regler(CURLOPT_LOW_SPEED_TIME, 60L);
    regler(CURLOPT_NOSIGNAL, 1L);
    const CURLcode code = curl_easy_perform(curl.get());
    if (code == CURLE_OK)
        return {};
    return Expliquer(code, QString::fromUtf8(*echec ? echec : curl_easy_strerror(code)), serveur, courriel);
}
}

QString Courrier::Lire_Html(const QString& chemin)
{
    const QByteArray octets = Fichiers::Lire(chemin);
    QStringDecoder decodeur = QStringDecoder::decoderForHtml(octets);
    // What calls itself ISO-8859-1 is windows-1252, as browsers know: the first has no curly apostrophe and no "œ".
    if (decodeur.isValid() && qstrcmp(decodeur.name(), "ISO-8859-1") != 0)
        if (const QString texte = decodeur.decode(octets); !decodeur.hasError())
            return texte;
    return Fichiers::Decoder(octets);
}

void Courrier::Envoyer(
    const ServeurCourrier& serveur, const Courriel& courriel, QObject* recepteur, std::function<void(const QString&)> fini)
{
    const auto tenter = [](const std::function<Echec()>& acte) {
        try {
            return acte();
        } catch (const Erreur& erreur) {
            return Echec{nullptr, erreur.Texte()};
        }
    };
    // By the time the server takes them, other pages may stand under the names of these files.
    std::vector<Piece> pieces;
    const Echec lecture = tenter([&] { return Lire_Pieces(courriel, pieces); });
    QThreadPool::globalInstance()->start([=, vivant = QPointer<QObject>(recepteur)] {
        const Echec echec = lecture.Aucun() ? tenter([&] { return Transmettre(serveur, courriel, pieces); }) : lecture;
        // Through the application object, which outlives the threads: the receiver may go away at any moment.
        QMetaObject::invokeMethod(
            qApp,
            [=] {
                if (vivant)
                    fini(echec.Texte());
            },
            Qt::QueuedConnection);
    });
}
