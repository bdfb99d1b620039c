#include "convocation/main/Tirage.h"

#include "common/output/Envoi.h"
#include "common/output/Filigrane.h"
#include "common/output/NomsFichiers.h"
#include "common/output/Tirages.h"
#include "common/run/Droits.h"
#include "controls/output/Sortie.h"
#include "convocation/main/Modele.h"
#include "convocation/rtf/Composition.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QAbstractTextDocumentLayout>
#include <QDateTime>
#include <QFileInfo>
#include <QPainter>
#include <QTemporaryDir>
#include <QTextBlock>
#include <QTextTable>

namespace Convocation
{
namespace
{
constexpr int plus_de_pages = 500;
constexpr int ecart_marge = 120;   // twips between the body and a header or a footer
constexpr double peu = 0.2;        // of a page: no more than a signature stands there
constexpr double plus_serre = 0.86;
constexpr int longue = 10;   // pages: these are not laid out again for one
constexpr QPoint coin_corps(marge_papier - Page::Marge, marge_papier - Page::Marge);

// A table that goes on at the next page is laid out without a line at the foot of this one.
void Fermer_Tableau(Page& page, const QTextDocument& document, const QRectF& partie, const QPoint& coin, double echelle)
{
    const QAbstractTextDocumentLayout& mise = *document.documentLayout();
    const auto haut = [&](int position) { return mise.blockBoundingRect(document.findBlock(position)).top(); };
    const QList<QTextFrame*> cadres = document.rootFrame()->childFrames();
    const auto coupe = std::ranges::partition_point(cadres, [&](QTextFrame* c) { return haut(c->lastPosition()) < partie.bottom(); });
    auto* table = coupe == cadres.end() ? nullptr : qobject_cast<QTextTable*>(*coupe);
    if (!table || haut(table->firstPosition()) >= partie.bottom())
        return;
    const QTextTableCellFormat cellule = table->cellAt(table->rows() - 1, 0).format().toTableCellFormat();
    const QTextTableFormat format = table->format();
    const double pixel = Twips_Par_Pixel() * echelle, fin = format.width().rawValue() - 3 * cellule.bottomBorder();
    const double y = partie.height() - format.topMargin();   // the layout keeps that margin at both ends of a page
    const double retrait = format.alignment() & Qt::AlignHCenter ? (partie.width() - fin) / 2 : 0;
    const QLineF pied(QPointF(retrait + format.leftMargin(), y) * pixel, QPointF(retrait + fin, y) * pixel);
    if (cellule.bottomBorder() > 0)
        page.Peindre([pied, coin, plume = QPen(cellule.bottomBorderBrush(), cellule.bottomBorder() * pixel)](QPainter& peintre) {
            peintre.setPen(plume);
            peintre.drawLine(pied.translated(coin));
        });
}

qint64 Octets_Images(const QTextDocument& document)
{
    qint64 octets = 0;
    for (const QTextFormat& format : document.allFormats())
        if (format.isImageFormat())
            octets += document.resource(QTextDocument::ImageResource, format.toImageFormat().name()).value<QImage>().sizeInBytes();
    return octets;
}

// The headers of a letter, or its footers.
class Marge
{
public:
    Marge(const Lettre& lettre, Zone premiere, Zone autres) : blocs{Extraire_Zone(lettre, premiere), Extraire_Zone(lettre, autres)}
    {
        if (blocs[0].empty())
            blocs[0] = blocs[1];
    }

    // Null when that page has none. Only one that tells its page is laid out anew each time.
    std::shared_ptr<QTextDocument> De(int feuille, int feuilles)
    {
        const bool suite = feuille > 0;
        if (blocs[suite].empty() || fixes[suite])
            return fixes[suite];
        Lettre marge = blocs[suite];
        Remplacer_Partout(marge, champ_page, QString::number(feuille + 1));
        Remplacer_Partout(marge, champ_pages, QString::number(feuilles));
        const std::shared_ptr<QTextDocument> document = Composer(marge, Usage::Papier);
        document->setTextWidth(largeur_ligne / Twips_Par_Pixel());
        if (Texte_De(marge) == Texte_De(blocs[suite]))
            fixes[suite] = document;
        else if ((octets_images += Octets_Images(*document)) > plus_d_octets_images)
            throw Demesure();
        return document;
    }

    // In pixels, with the space that parts it from the body.
    double Hauteur(int feuille)
    {
        const auto document = De(feuille, plus_de_pages);
        return document ? std::ceil(document->size().height() + ecart_marge / Twips_Par_Pixel()) : 0;
    }

private:
    Lettre blocs[2];   // of the first page, and of the others
    std::shared_ptr<QTextDocument> fixes[2];
    qint64 octets_images = 0;
};

// Lays a letter out in pages. A last page that would hold little but the signature is avoided by writing everything a bit smaller:
// gives that scale.
double Paginer(QTextDocument& document, const QSizeF& corps)
{
    document.setPageSize(corps);
    const int nombre = document.pageCount();
    const QRectF fin = document.documentLayout()->blockBoundingRect(document.lastBlock());
    if (nombre == 1 || nombre > longue || fin.bottom() > (nombre - 1 + peu) * corps.height())
        return 1;
    for (double echelle = 0.98; echelle >= plus_serre; echelle -= 0.02) {
        document.setPageSize({corps.width(), corps.height() / echelle});
        if (document.pageCount() < nombre)
            return echelle;
    }
    document.setPageSize(corps);
    return 1;
}

// A row of one cell names the rows below it, as a day does with its sessions. Gives the first such group, or else row, that comes
// after others of its table and that the end of a page would cut.
std::optional<size_t> Groupe_Coupe(const Lettre& texte, const QTextDocument& document)
{
    std::vector<std::pair<int, int>> pages(texte.size() + 1, {plus_de_pages, 0});   // the first and the last of each
    const auto page = [&](double y) { return int(y / document.pageSize().height()); };
    for (QTextBlock bloc = document.begin(); bloc.isValid(); bloc = bloc.next()) {
        if (bloc.userState() < 0)
            continue;
        auto& [premiere, derniere] = pages[size_t(bloc.userState())];
        const auto noter = [&](int position) {
            const QRectF place = document.documentLayout()->blockBoundingRect(document.findBlock(position));
            premiere = std::min(premiere, page(place.top()));
            derniere = std::max(derniere, page(place.bottom() - 1));
        };
        noter(bloc.position());
        const QTextTable* table = QTextCursor(bloc).currentTable();
        for (int colonne = 0; table && colonne < table->columns(); ++colonne) {   // its first cell alone is marked
            const QTextTableCell cellule = table->cellAt(table->cellAt(bloc.position()).row(), colonne);
            noter(cellule.firstPosition());
            noter(cellule.lastPosition());
        }
    }
    const auto dans_table = [&](size_t rang) {
        const auto* rangee = rang < texte.size() ? std::get_if<Rangee>(&texte[rang]) : nullptr;
        return rangee && !rangee->entete && !Paragraphes(texte[rang])[0]->format.saut;
    };
    const auto nomme = [&](size_t rang) { return std::get<Rangee>(texte[rang]).cellules.size() == 1; };
    for (size_t rang = 1; rang < texte.size(); ++rang) {
        if (!dans_table(rang) || !dans_table(rang - 1))
            continue;
        size_t fin = rang;
        while (nomme(rang) && dans_table(fin + 1) && !nomme(fin + 1))
            ++fin;
        if (pages[fin].second > pages[rang].first)
            return rang;
    }
    return {};
}

// A new page from this row of a table on, with the titles of its columns.
void Commencer_Page(Lettre& texte, size_t rang)
{
    size_t tete = rang;
    while (tete > 0 && std::holds_alternative<Rangee>(texte[tete - 1]) && !Paragraphes(texte[tete])[0]->format.saut)
        --tete;
    Lettre titres;
    for (; std::get<Rangee>(texte[tete]).entete; ++tete)
        titres.push_back(texte[tete]);
    Paragraphes(titres.empty() ? texte[rang] : titres.front())[0]->format.saut = true;
    texte.insert(texte.begin() + qsizetype(rang), titres.begin(), titres.end());
}

// Gives the letter in pages, and its scale.
std::pair<std::shared_ptr<QTextDocument>, double> Mettre_En_Pages(Lettre texte, const QSizeF& corps)
{
    for (;;) {
        for (int rang = 0; Bloc & bloc : texte)
            Paragraphes(bloc)[0]->repere = rang++;
        const std::shared_ptr<QTextDocument> document = Composer(texte, Usage::Papier);
        const double echelle = Paginer(*document, corps);
        const std::optional<size_t> groupe = document->pageCount() > plus_de_pages ? std::nullopt : Groupe_Coupe(texte, *document);
        if (!groupe)
            return {document, echelle};
        Commencer_Page(texte, *groupe);
    }
}

// A letter without headers of its own says from its second page on, in the margin, whose it is.
Lettre Rappel(const QString& qui, const Lettre& lettre)
{
    const bool de_droite = std::ranges::any_of(lettre, [](const Bloc& bloc) { return Paragraphes(bloc)[0]->format.de_droite; });
    Paragraphe ligne{.format = {.zone = Zone::Entete, .alignement = Alignement::Centre, .de_droite = de_droite, .apres = 60}};
    ligne.Ajouter(qui.simplified() + "   " + champ_page + " / " + champ_pages, {.demi_points = 16});
    return {ligne};
}

// An empty paragraph of that height.
Paragraphe Espace(double pixels)
{
    return {.format = {.interligne = -qRound(pixels * Twips_Par_Pixel())}, .morceaux = {{" "}}};
}
}

// Headers and footers that would leave too little of the page are printed once, with the text.
Page Imprimer_RTF(const Lettre& lettre, const QString& qui)
{
    const double pixel = Twips_Par_Pixel(), hauteur = std::floor(hauteur_corps / pixel);
    Marge entete(lettre, Zone::Premier_Entete, Zone::Entete), pied(lettre, Zone::Premier_Pied, Zone::Pied);
    const double premier = entete.Hauteur(0), suivant = entete.Hauteur(1), pieds = std::max(pied.Hauteur(0), pied.Hauteur(1));
    Marge rappel(premier + suivant + pieds > 0 ? Lettre() : Rappel(qui, lettre), Zone::Premier_Entete, Zone::Entete);
    const bool autour = std::max(premier, suivant) + pieds <= hauteur * 2 / 3;
    const double haut = autour ? suivant : 0, bas = autour ? pieds : 0;
    Lettre texte = autour ? Extraire_Zone(lettre, Zone::Corps) : lettre;
    if (autour && premier > suivant)
        texte.insert(texte.begin(), Espace(premier - suivant));

    const auto [document, echelle] = Mettre_En_Pages(std::move(texte), {largeur_ligne / pixel, hauteur - haut - bas});
    const QSizeF corps = document->pageSize();
    const int nombre = document->pageCount();
    if (nombre > plus_de_pages)
        throw Demesure();
    const QPoint coin = coin_corps + QPoint(qRound(largeur_ligne * (1 - echelle) / 2), qRound(haut * pixel));
    Page page;
    for (int feuille = 0; feuille < nombre; ++feuille) {
        if (feuille > 0)
            page.Nouvelle_Page();
        const QRectF partie(QPointF(0, feuille * corps.height()), corps);
        Imprimer_Plage(page, document, partie, coin, echelle);
        Fermer_Tableau(page, *document, partie, coin, echelle);
        if (const auto marge = feuille > 0 ? rappel.De(feuille, nombre) : nullptr)
            Imprimer_Plage(page, marge, {{}, marge->size()}, coin_corps - QPoint(0, qRound(marge->size().height() * pixel)));
        if (const auto marge = autour ? entete.De(feuille, nombre) : nullptr)
            Imprimer_Plage(page, marge, {{}, marge->size()}, coin_corps);
        if (const auto marge = autour ? pied.De(feuille, nombre) : nullptr)
            Imprimer_Plage(
                page, marge, {{}, marge->size()}, coin_corps + QPoint(0, qRound(hauteur_corps - marge->size().height() * pixel)));
    }
    return page;
}

// What a class gets beside its notes must not take the place of their file.
QString Nom_Fichier(const Remise& remise)
{
    const QString modele = QFileInfo(Chemin_Modele(remise)).completeBaseName();
    QString nom = remise.destinataire.isEmpty() ? modele : remise.destinataire;
    for (const char* sorte : {"Options", "Questionnaire"})
        if (modele.startsWith(sorte, Qt::CaseInsensitive) && nom != modele)
            nom += '_' + QString(sorte);
    return Corriger_Nom_Lettre(nom);
}

QString Dire_Tirage(const Tirage& tirage)
{
    return tirage.Fichier_PDF.isEmpty() ? Traduit("Lettre remise à l'imprimante")
                                        : Traduit("Lettre enregistrée") + '\n' + Montrer_Chemin(tirage.Fichier_PDF);
}

Tirage Imprimer_Document(const Contexte& contexte, const Remise& remise, const Lettre& lettre)
{
    const QString nom = Nom_Fichier(remise);
    const QByteArray pdf = Imprimer_RTF(lettre, Titre_Montre(contexte, remise)).En_Pdf(nom);
    const QString dossier = remise.dossier.isEmpty() ? Fichiers::Chemin("Data/Tmp") : remise.dossier;
    const QString fichier = Sortie(contexte, remise.en_fichier).Emettre_Pdf(pdf, dossier, nom);
    Filigrane::Noter(fichier, remise.filigrane);
    return {pdf, fichier};
}

// What a mail says of the letter that it brings: its subject, and its text.
std::pair<QString, QString> Mots_Du_Courrier(const Remise& remise)
{
    const QString modele = QFileInfo(Chemin_Modele(remise)).fileName().toLower();
    if (modele.startsWith("convocation"))
        return {Traduit("Convocation aux examens"), Traduit("Voici votre convocation aux examens.")};
    if (modele.startsWith("abscence"))
        return {Traduit("Absences et rattrapages"), Traduit("Voici une note sur vos absences et vos rattrapages.")};
    return {Traduit("Note"), Traduit("Voici Une Note Concernant Votre Emploi du Temps")};
}

// The mail takes a copy of its own: another letter may replace the file of that name before the server has it.
void Envoyer_Lettre(const Contexte& contexte, const Remise& remise, const Tirage& tirage, QObject* recepteur,
    std::function<void(const QString&)> dire, std::function<void(bool)> fini, std::function<bool()> arret)
{
    Droits::Exiger_Ecriture(contexte);
    const QString adresse = remise.courriel.value_or(QString()).trimmed();
    if (adresse.isEmpty())
        throw Erreur(Traduit("Pas d'adresse : la lettre est enregistrée, mais n'est pas envoyée.") + '\n' + tirage.Fichier_PDF);
    const auto dossier = std::make_shared<QTemporaryDir>();
    if (!dossier->isValid())
        throw Erreur(dossier->errorString());
    const auto [objet, texte] = Mots_Du_Courrier(remise);
    const Courriel courriel{
        .de = {},
        .a = adresse,
        .objet = Traduit("%1 : %2").arg(objet, QDateTime::currentDateTime().toString("dd/MM/yyyy HH:mm")),
        .html = texte,
        .page = Fichiers::Trouver("Convo_Ens.html"),
        .piece_jointe = dossier->filePath(QFileInfo(tirage.Fichier_PDF).fileName()),
    };
    Fichiers::Ecrire(courriel.piece_jointe, tirage.pdf);
    Envoyer_Mail(
        contexte.reglages, courriel, recepteur, std::move(dire), [dossier, fini](bool reussi) { fini(reussi); }, Liaison::Selon_Compte,
        std::move(arret));
}
}
