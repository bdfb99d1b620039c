#include "platform/Courrier.h"

#include "platform/Erreur.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QDeadlineTimer>
#include <QFileInfo>
#include <QImageReader>
#include <QMimeDatabase>
#include <QPointer>
#include <QRegularExpression>
#include <QStringDecoder>
#include <QThread>
#include <QThreadPool>
#include <QUrl>
#include <QUuid>

#include <curl/curl.h>

#include <atomic>

using Courrier::Motif;

namespace
{
constexpr int silence_admis = 5000;   // milliseconds without a word from the server, before the user is told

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

// Of "Ali Ben Salah <ali@ecole.tn>", as address books copy it, a server takes only the second part.
QString Adresse_Nue(const QString& adresse)
{
    static const QRegularExpression nommee("<([^<>]*)>");
    const QRegularExpressionMatch entre_signes = nommee.match(adresse);
    return Ligne(entre_signes.hasMatch() ? entre_signes.captured(1) : adresse);
}

QStringList Destinataires(const QString& a)
{
    static const QRegularExpression separateurs("[,;]");
    QStringList adresses;
    for (const QString& adresse : a.split(separateurs, Qt::SkipEmptyParts))
        if (const QString nue = Adresse_Nue(adresse); !nue.isEmpty())
            adresses << nue;
    return adresses;
}

// A part of a message. `entetes` tell what it is there for.
struct Piece
{
    QByteArray octets, type;
    QByteArrayList entetes = {};
};

// A page and the pictures that it shows, by content id.
struct Page
{
    QString html;
    std::vector<Piece> images;
};

Piece Lire_Piece(const QString& fichier)
{
    return {Fichiers::Lire(fichier), QMimeDatabase().mimeTypeForFile(fichier, QMimeDatabase::MatchExtension).name().toLatin1()};
}

bool Est_Image(const QString& fichier)
{
    return QFileInfo(fichier).isFile() && !QImageReader::imageFormat(fichier).isEmpty();
}

bool Porte_Un_Nom_D_Image(const QString& fichier)
{
    return QFileInfo(fichier).isFile() && QImageReader::supportedImageFormats().contains(QFileInfo(fichier).suffix().toLower().toLatin1());
}

// Only pictures are taken: a pasted link must not carry off any other file, and the timetable lies beside the page.
std::optional<Piece> Trouver_Image(const QString& lien, const QString& dossier)
{
    static const QRegularExpression incluse(R"(^data:(image/[\w.+-]+);base64,)");
    if (const QRegularExpressionMatch debut = incluse.match(lien); debut.hasMatch())
        return Piece{QByteArray::fromBase64(lien.mid(debut.capturedEnd()).toLatin1()), debut.captured(1).toLatin1()};
    const QString nom = QUrl::fromPercentEncoding(lien.toUtf8());
    if (const QString ailleurs = nom.startsWith('/') ? nom : QUrl(lien).toLocalFile(); Est_Image(ailleurs))
        return Lire_Piece(ailleurs);
    const QString fichier = nom.isEmpty() || nom.contains(':') || dossier.isEmpty() ? QString() : Fichiers::Trouver_Dans(dossier, nom);
    return Porte_Un_Nom_D_Image(fichier) || Est_Image(fichier) ? std::optional(Lire_Piece(fichier)) : std::nullopt;
}

Page Lire_Page(const Courriel& courriel)
{
    const bool en_fichier = Fichiers::Existe(courriel.page);
    QString source = en_fichier ? Courrier::Lire_Html(courriel.page) : courriel.html;
    if (!source.contains('<'))
        source = "<p dir=\"auto\">" + source + "</p>";   // an Arabic one begins at the right
    const QString dossier = en_fichier ? QFileInfo(courriel.page).path() : courriel.dossier_images;
    static const QRegularExpression attribut(
        R"re((\b(?:src|background)\s*=\s*)(?|"([^"]*)"|'([^']*)'|([^\s"'>]+)))re", QRegularExpression::CaseInsensitiveOption);
    Page page;
    qsizetype apres = 0;
    for (auto i = attribut.globalMatch(source); i.hasNext();) {
        const QRegularExpressionMatch lien = i.next();
        std::optional<Piece> image = Trouver_Image(lien.captured(2).replace("&amp;", "&"), dossier);
        if (!image)
            continue;
        const QByteArray ident = QByteArray::number(page.images.size()) + '.' + QUuid::createUuid().toByteArray(QUuid::Id128);
        image->entetes = {"Content-ID: <" + ident + '>', "Content-Disposition: inline"};
        page.html += source.mid(apres, lien.capturedStart() - apres) + lien.captured(1) + "\"cid:" + ident + '"';
        page.images.push_back(std::move(*image));
        apres = lien.capturedEnd();
    }
    page.html += source.mid(apres);
    return page;
}

void Joindre(curl_mimepart* partie, const Piece& piece, const char* codage = "base64")
{
    curl_slist* entetes = nullptr;
    for (const QByteArray& entete : piece.entetes)
        entetes = curl_slist_append(entetes, entete.constData());
    curl_mime_data(partie, piece.octets.constData(), size_t(piece.octets.size()));
    curl_mime_type(partie, piece.type.constData());
    curl_mime_encoder(partie, codage);
    curl_mime_headers(partie, entetes, 1);   // which frees them
}

// The page with its pictures, then the attached files.
void Composer(CURL* curl, curl_mime* message, const Page& page, const std::vector<Piece>& pieces)
{
    curl_mime* corps = curl_mime_init(curl);
    Joindre(curl_mime_addpart(corps), {page.html.toUtf8(), "text/html; charset=utf-8"}, "quoted-printable");
    for (const Piece& image : page.images)
        Joindre(curl_mime_addpart(corps), image);
    curl_mimepart* partie_corps = curl_mime_addpart(message);
    curl_mime_subparts(partie_corps, corps);
    curl_mime_type(partie_corps, "multipart/related");
    for (const Piece& piece : pieces)
        Joindre(curl_mime_addpart(message), piece);
}

void Ecrire_Tete(Liste& tete, const Courriel& courriel)
{
    const QString &de = courriel.de, nue = Adresse_Nue(de), nom = Ligne(de.section('<', 0, 0)).remove('"');
    tete.Ajouter("Date: " + QDateTime::currentDateTime().toString(Qt::RFC2822Date).toLatin1());
    tete.Ajouter("From: " + (nue == Ligne(de) ? nue.toUtf8() : Mots_Codes(nom) + " <" + nue.toUtf8() + '>'));
    tete.Ajouter("To: " + Destinataires(courriel.a).join(", ").toUtf8());
    if (const QStringList copie = Destinataires(courriel.copie); !copie.isEmpty())
        tete.Ajouter("Cc: " + copie.join(", ").toUtf8());
    tete.Ajouter("Subject: " + Mots_Codes(courriel.objet));
    tete.Ajouter("Message-ID: <" + QUuid::createUuid().toByteArray(QUuid::WithoutBraces) + '@' + nue.section('@', -1).toUtf8() + '>');
}

// Why a mail did not leave. It is put into words on the main thread, which alone may translate.
struct Echec
{
    const char* cause = nullptr;
    QString detail;
    Motif motif = Motif::Autre;

    bool Aucun() const { return !cause && detail.isEmpty(); }
    QString Texte() const { return cause ? Traduit("%1 : %2").arg(Traduit(cause), detail) : detail; }
};

// What the server refused, in its own words: "450 4.7.1 Error: too much mail".
struct Refus
{
    QString adresse;   // "" for the message itself
    QString mots;
    bool anonyme = false;   // said to who had no password to log in with

    // Servers have no common code for it: most say so in words that their makers chose.
    bool Exige_Connexion() const
    {
        static const QRegularExpression autre_sujet(
            R"(^\d{3} \d\.(1\.1|[2-4]\.))");   // "550 5.1.1 … User unknown in relay recipient table"
        static const QRegularExpression relais(R"( relay(ing)?( |\.?$))", QRegularExpression::CaseInsensitiveOption);
        static const QRegularExpression connexion(
            R"(access denied|\bauth\b|authenti|\blog(ged)? ?in\b|permission|rcpthosts)", QRegularExpression::CaseInsensitiveOption);
        return mots.startsWith("530")
            || (anonyme && !mots.contains(autre_sujet) && (mots.contains(relais) || (mots.startsWith('5') && mots.contains(connexion))));
    }
    // Nobody empties a full mailbox within a minute, nor logs in without a password.
    bool Passager() const { return mots.startsWith('4') && mots.mid(4, 5) != "4.2.2" && !Exige_Connexion(); }
    // The same trouble gives the same words, so that a batch can list together all whom it hit.
    QString Texte() const { return adresse.isEmpty() || mots.contains(adresse) ? mots : adresse + " (" + mots + ')'; }
};

// Listens to what is said between libcurl and the server.
struct Dialogue
{
    std::function<bool()> patienter;   // asked every second while the server says nothing; false hangs up
    bool anonyme;                      // without a password
    std::vector<Refus> refus = {};
    QString adresse = {};      // that the server is being asked about
    QStringList lignes = {};   // of an answer that is not complete
    QDeadlineTimer silence = QDeadlineTimer(silence_admis);
    bool confie = false;   // only the server knows now whether it takes the message

    static int Ecouter(CURL*, curl_infotype sorte, char* octets, size_t taille, void* dialogue)
    {
        const QString ligne
            = Ligne(QString::fromUtf8(octets, sorte == CURLINFO_HEADER_IN || sorte == CURLINFO_HEADER_OUT ? qsizetype(taille) : 0));
        if (sorte == CURLINFO_HEADER_OUT)
            static_cast<Dialogue*>(dialogue)->Noter_Demande(ligne);
        else if (sorte == CURLINFO_HEADER_IN)
            static_cast<Dialogue*>(dialogue)->Noter_Reponse(ligne);
        return 0;
    }

    static int Veiller(void* dialogue, curl_off_t, curl_off_t, curl_off_t, curl_off_t)
    {
        const auto* const ici = static_cast<Dialogue*>(dialogue);
        return ici->silence.hasExpired() && !ici->patienter() && !ici->confie;
    }

    void Noter_Demande(const QString& ligne)
    {
        confie = ligne.startsWith("DATA");
        if (ligne.startsWith("MAIL FROM"))
            refus.clear();   // ways to log in that the server did not want
        adresse = ligne.startsWith("RCPT TO") ? Adresse_Nue(ligne) : QString();
    }

    void Noter_Reponse(const QString& ligne)
    {
        silence.setRemainingTime(silence_admis);
        static const QRegularExpression codes("^\\d{3}[- ](\\d\\.\\d+\\.\\d+ )?");   // each line repeats them
        lignes << (lignes.isEmpty() ? ligne : QString(ligne).remove(codes));
        if (ligne.mid(3, 1) == "-")
            return;
        if (const QString mots = lignes.join(' ').replace(3, 1, ' '); mots.startsWith('4') || mots.startsWith('5'))
            refus.push_back({adresse, mots, anonyme});
        lignes.clear();
    }
};

// What came of handing a message over once.
struct Remise
{
    CURLcode code = CURLE_OK;
    QString dit;   // by libcurl
    std::vector<Refus> refus;
    bool confie = false;   // when it broke off
};

Echec Expliquer(const Remise& remise, const ServeurCourrier& serveur)
{
    const QString& dit = remise.dit;
    if (remise.confie)
        return {"Le serveur de courrier n'a pas confirmé le message, qui est peut-être parti", dit, Motif::Message_Refuse};
    switch (remise.code) {
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_CONNECT:
    case CURLE_ABORTED_BY_CALLBACK:
    case CURLE_OPERATION_TIMEDOUT:
        return {"Le serveur de courrier ne répond pas", serveur.adresse + ':' + QString::number(serveur.port), Motif::Sans_Reponse};
    case CURLE_LOGIN_DENIED:
        return {"Le serveur de courrier refuse le compte ou le mot de passe",
            serveur.utilisateur + (remise.refus.empty() ? QString() : " (" + remise.refus.back().mots + ')'), Motif::Compte_Refuse};
    case CURLE_USE_SSL_FAILED:
    case CURLE_SSL_CONNECT_ERROR:
    case CURLE_PEER_FAILED_VERIFICATION: return {"Pas de liaison sûre avec le serveur de courrier", dit, Motif::Liaison_Peu_Sure};
    default: return {"Le courrier n'est pas parti", dit};
    }
}

Echec Lire_Pieces(const Courriel& courriel, std::vector<Piece>& pieces)
{
    for (const QString& chemin : QStringList{courriel.piece_jointe} + courriel.autres_pieces) {
        if (chemin.isEmpty())
            continue;
        if (!QFileInfo(chemin).isFile())
            return {"Fichier absent", chemin};
        pieces.push_back(Lire_Piece(chemin));
        pieces.back().entetes << "Content-Disposition: attachment; filename*=UTF-8''"
                + QUrl::toPercentEncoding(QFileInfo(chemin).fileName());
    }
    return {};
}

// Tells the user why it takes so long; false when he gives up.
using Patienter = std::function<bool(const QString& raison)>;

Remise Transmettre(const ServeurCourrier& serveur, const Courriel& courriel, const std::vector<Piece>& pieces,
    const QStringList& destinataires, const Patienter& patienter)
{
    static const CURLcode prete = curl_global_init(CURL_GLOBAL_DEFAULT);
    Dialogue dialogue{[&] { return patienter({}); }, serveur.mot_de_passe.isEmpty()};   // must outlive the connection
    const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
    if (prete != CURLE_OK || !curl)
        throw Erreur(QStringLiteral("libcurl"));

    const std::unique_ptr<curl_mime, void (*)(curl_mime*)> message(curl_mime_init(curl.get()), curl_mime_free);
    Composer(curl.get(), message.get(), Lire_Page(courriel), pieces);

    Liste boites, tete;
    for (const QString& adresse : destinataires)
        boites.Ajouter(adresse.toUtf8());
    Ecrire_Tete(tete, courriel);

    char echec[CURL_ERROR_SIZE] = "";
    const auto regler = [&](CURLoption option, auto valeur) {
        if (const CURLcode code = curl_easy_setopt(curl.get(), option, valeur))
            throw Erreur(QString::fromUtf8(curl_easy_strerror(code)));
    };
    regler(CURLOPT_ERRORBUFFER, echec);
    regler(CURLOPT_URL,
        QStringLiteral("%1://%2:%3").arg(serveur.port == 465 ? "smtps" : "smtp", serveur.adresse).arg(serveur.port).toUtf8().constData());
    // A relay that may be written to in clear need not prove who it is: most have made their certificate themselves.
    const bool relais = serveur.en_clair_admis && serveur.mot_de_passe.isEmpty();
    regler(CURLOPT_USE_SSL, long(relais ? CURLUSESSL_TRY : CURLUSESSL_ALL));
    regler(CURLOPT_SSL_VERIFYPEER, long(!relais));
    regler(CURLOPT_SSL_VERIFYHOST, relais ? 0L : 2L);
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
    regler(CURLOPT_MAIL_FROM, Adresse_Nue(courriel.de).toUtf8().constData());
    regler(CURLOPT_MAIL_RCPT, boites.tete);
    regler(CURLOPT_MAIL_RCPT_ALLLOWFAILS, 1L);   // a bad address does not keep the mail from a good one
    regler(CURLOPT_HTTPHEADER, tete.tete);
    regler(CURLOPT_MIMEPOST, message.get());
    regler(CURLOPT_CONNECTTIMEOUT, 60L);   // some greet late, when they cannot find our name
    regler(CURLOPT_LOW_SPEED_LIMIT, 1L);   // gives up after five minutes without a byte: some search each message for viruses first
    regler(CURLOPT_LOW_SPEED_TIME, 300L);
    regler(CURLOPT_NOSIGNAL, 1L);
    regler(CURLOPT_DEBUGFUNCTION, Dialogue::Ecouter);
    regler(CURLOPT_DEBUGDATA, &dialogue);
    regler(CURLOPT_VERBOSE, 1L);
    regler(CURLOPT_XFERINFOFUNCTION, Dialogue::Veiller);
    regler(CURLOPT_XFERINFODATA, &dialogue);
    regler(CURLOPT_NOPROGRESS, 0L);
    const CURLcode code = curl_easy_perform(curl.get());
    return {code, QString::fromUtf8(*echec ? echec : curl_easy_strerror(code)), dialogue.refus, dialogue.confie};
}

// Some servers know their users by the first part of the address alone.
Remise Transmettre_Sous_Un_Nom(ServeurCourrier serveur, const Courriel& courriel, const std::vector<Piece>& pieces,
    const QStringList& destinataires, const Patienter& patienter)
{
    const Remise remise = Transmettre(serveur, courriel, pieces, destinataires, patienter);
    if (remise.code != CURLE_LOGIN_DENIED || !serveur.utilisateur.contains('@'))
        return remise;
    serveur.utilisateur = serveur.utilisateur.section('@', 0, 0);
    const Remise autre = Transmettre(serveur, courriel, pieces, destinataires, patienter);
    return autre.code == CURLE_LOGIN_DENIED ? remise : autre;
}

// False when the user gives up. A program that ends waits no longer: the message has its last try at once.
bool Attendre(int secondes, const QString& raison, const Patienter& patienter)
{
    for (; secondes > 0 && !QCoreApplication::closingDown(); --secondes) {
        if (!patienter(raison))
            return false;
        QThread::sleep(1);
    }
    return true;
}

// Runs in a thread of its own. What the server only puts off is tried again.
Echec Remettre(const ServeurCourrier& serveur, const Courriel& courriel, const std::vector<Piece>& pieces, const Patienter& patienter)
{
    constexpr const char* en_partie = "Le courrier est parti, mais pas à toutes les adresses";
    QStringList restants = Destinataires(courriel.a + ';' + courriel.copie), refuses;
    restants.removeDuplicates();
    bool parti = false, connexion_exigee = false;
    for (qsizetype essai = 0;; ++essai) {
        const Remise remise = Transmettre_Sous_Un_Nom(serveur, courriel, pieces, restants, patienter);
        const bool pris = remise.code == CURLE_OK;
        const bool sans_message = remise.code == CURLE_LOGIN_DENIED || remise.code == CURLE_USE_SSL_FAILED;   // it came to none
        parti = parti || pris;
        QStringList encore = pris ? QStringList() : restants, raisons;
        for (const Refus& refus : sans_message ? std::vector<Refus>() : remise.refus) {
            encore.removeAll(refus.adresse);
            connexion_exigee = connexion_exigee || refus.Exige_Connexion();
            if (refus.Passager())
                raisons << refus.Texte();
            else
                refuses << refus.Texte();
            if (refus.Passager() && !refus.adresse.isEmpty())
                encore << refus.adresse;
            else if (!refus.Passager() && refus.adresse.isEmpty())
                encore.clear();
        }
        if (pris)
            Courrier::En_Vain = false;
        restants = encore;
        // It broke off before its answer: who was accepted may have the message, and would get it twice.
        const bool incertain
            = !pris && remise.confie && std::ranges::none_of(remise.refus, [](const Refus& refus) { return refus.adresse.isEmpty(); });
        if (!restants.isEmpty() && (raisons.isEmpty() || incertain)) {   // nothing said against them: it is gone, or does not let us in
            const Echec echec = parti ? Echec{en_partie, restants.join(", "), Motif::Message_Refuse} : Expliquer(remise, serveur);
            return {echec.cause, (QStringList(echec.detail) + raisons + refuses).join(", "),
                connexion_exigee && !incertain ? Motif::Connexion_Exigee : echec.motif};
        }
        const bool attendre = !restants.isEmpty() && !raisons.isEmpty() && !Courrier::En_Vain && essai < serveur.attentes.size();
        if (attendre && Attendre(serveur.attentes[essai], raisons.join(", "), patienter))
            continue;
        Courrier::En_Vain = Courrier::En_Vain || (!raisons.isEmpty() && essai == serveur.attentes.size());
        if (refuses += raisons; refuses.isEmpty())
            return {};
        refuses.removeDuplicates();
        return {parti ? en_partie : "Le serveur de courrier refuse le message", refuses.join(", "),
            connexion_exigee ? Motif::Connexion_Exigee : Motif::Message_Refuse};
    }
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

void Courrier::Envoyer(const ServeurCourrier& serveur, const Courriel& courriel, QObject* recepteur, std::function<void(const Issue&)> fini,
    std::function<bool(const QString&)> patienter)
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
        // Through the application object, which outlives the threads: the receiver may go away at any moment.
        const auto dire = [&](const std::function<void()>& acte) {
            QMetaObject::invokeMethod(
                qApp,
                [=] {
                    if (vivant)
                        acte();
                },
                Qt::QueuedConnection);
        };
        const auto assez = std::make_shared<std::atomic<bool>>(false);
        const auto demander = [&](const QString& raison) {
            dire([=] { *assez = *assez || (patienter && !patienter(raison)); });
            return !*assez;
        };
        const Echec echec = lecture.Aucun() ? tenter([&] { return Remettre(serveur, courriel, pieces, demander); }) : lecture;
        dire([=] { fini({echec.Texte(), echec.motif}); });
    });
}
