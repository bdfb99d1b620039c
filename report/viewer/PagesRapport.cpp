#include "report/viewer/PagesRapport.h"

#include "common/look/Couleurs.h"
#include "common/output/TexteImprime.h"
#include "platform/Abreviation.h"
#include "platform/DocumentPdf.h"
#include "platform/Traduction.h"
#include "report/main/Vocabulaire.h"

#include <QRegularExpression>

#include <numeric>

namespace Rapports
{
namespace
{
// Twips
constexpr int marge = 500;                              // beside the grid
constexpr int petit_retrait = 45, grand_retrait = 85;   // beside the text of a cell
constexpr int hauteur_super = 285, hauteur_super_vide = 110, hauteur_titres = 420, hauteur_pied = 420;
constexpr int place_signature = 1000;   // in a column for the pen
constexpr int interligne_note = 250, ecart_note = 160, hauteur_visa = 680;

constexpr double twips_par_point = 23;   // of a line's height
constexpr double plus_petite_taille = 6.5;
constexpr int pas_partage = 100;
constexpr double taille_lisible = 7.5;   // below it, texts rather take two lines
constexpr size_t textes_mesures = 12;    // of a column: those with the most letters
constexpr QRgb filet = 0xffB4B4B4, bleu_pied = 0xff0000C0;

void Remplir(Page& page, const QRect& place, QRgb couleur)
{
    page.encre = {.FillColor = couleur, .DrawStyle = Qt::NoPen};
    page.Pave(place);
}

// A text that is too long takes two lines where they can be larger than one would be.
void Imprimer_Cellule(Page& page, const QRect& place, const QString& brut, Qt::Alignment alignement)
{
    const QString texte = brut.trimmed();
    if (texte.isEmpty())
        return;
    const double taille = page.encre.FontSize, sur_deux = std::min(taille, place.height() / 2 / twips_par_point);
    const double sur_une = taille * place.width() / std::max(1, page.TextWidth(texte));
    const int coupure = sur_une < std::min(sur_deux, std::max(0.9 * sur_deux, plus_petite_taille)) ? ::Position_Coupure(texte) : 0;
    if (coupure == 0) {
        Imprimer_Ligne(page, place, texte, alignement);
        return;
    }
    const QString dessus = texte.left(coupure).trimmed(), dessous = texte.mid(coupure);
    const double voulue = taille * place.width() / std::max({1, page.TextWidth(dessus), page.TextWidth(dessous)});
    page.encre.FontSize = std::min(sur_deux, std::max(voulue, plus_petite_lettre));
    const int ligne = int(page.encre.FontSize * twips_par_point);
    const int milieu = place.center().y() - (texte.isRightToLeft() ? ligne / 8 : 0);   // the dots of ي reach lower than other letters
    Imprimer_Ligne(page, {place.left(), milieu - ligne, place.width(), ligne}, dessus, alignement);
    Imprimer_Ligne(page, {place.left(), milieu, place.width(), ligne}, dessous, alignement);
    page.encre.FontSize = taille;
}

int Largeur_Sur_Deux_Lignes(const Page& page, const QString& texte)
{
    const int coupure = ::Position_Coupure(texte);
    return std::max(page.TextWidth(texte.left(coupure).trimmed()), page.TextWidth(texte.mid(coupure)));
}
}

Aspect Aspect::De(const Rapport& rapport)
{
    return {.teintes = Lire_Teintes(),
        .Paysage = rapport.Paysage ? std::optional(true) : std::nullopt,
        .taille = rapport.demande.presentation.Double_Hauteur ? 10 : 8.25};
}

PagesRapport::PagesRapport(const Contexte& contexte, const GrilleRapport& grille, const Aspect& aspect)
    : contexte(contexte), grille(grille), aspect(aspect), entete(contexte, grille.Source()), arabe(contexte.textes.Mode_Arabe()),
      colonnes(grille.Colonnes()), bande(grille.Bande())
{
    const bool en_colonnes = Colonnes_Note() > 1;
    static const QRegularExpression autour_du_signe(" +: +");
    for (const QString& ligne : grille.Note().replace('\t', ' ').replace(autour_du_signe, " : ").split('\n'))
        if (!ligne.trimmed().isEmpty())
            note << (en_colonnes ? Morceaux(ligne) : QStringList{ligne.trimmed()});
    Mesurer_Colonnes();
    Mettre_En_Page();
    Couper_Pages();
    Couper_Note();
}

// A line too long for the page goes on below, the two sides of a sum one under the other.
void PagesRapport::Couper_Note()
{
    Page regle;
    regle.encre = Encre_Note();
    for (qsizetype n = 0; n < note.size() && Colonnes_Note() == 1; ++n) {
        if (regle.TextWidth(note[n]) <= largeur - 4 * retrait)
            continue;
        const int egal = int(note[n].indexOf(" = ")), coupure = egal > 0 ? egal + 1 : Position_Coupure(note[n]);
        if (coupure > 0) {
            note.insert(n + 1, note[n].mid(coupure));
            note[n].truncate(coupure);
        }
    }
}

Encre PagesRapport::Encre_Note() const
{
    return {.FontSize = 9, .FontBold = Colonnes_Note() == 1, .ForeColor = Couleurs::Lisible(0xff000000, aspect.teintes.alternee)};
}

void PagesRapport::Choisir_Papier(bool sur_le_cote)
{
    paysage = sur_le_cote;
    const Page page = Vierge();
    largeur = page.ScaleWidth() - 2 * marge;
    bas = page.ScaleHeight() - hauteur_pied;
}

int PagesRapport::Lignes_Page() const
{
    const bool hautes = grille.Source().demande.presentation.Double_Hauteur;
    return paysage ? (hautes ? 15 : 30) : (hautes ? 23 : 45);
}

// No heading ends a page, and rows that go on under one have it again.
void PagesRapport::Couper_Pages()
{
    premieres = {1};
    const auto suite = [this] {
        const int premiere = premieres.back();
        return premiere + Lignes_Page() - (premiere == 1 || Intertitre_Repete(premiere) > 0);
    };
    for (int suivante = suite(); suivante <= grille.Nbr_Lignes(); suivante = suite()) {
        while (suivante - 1 > premieres.back() && grille.Est_Intertitre(suivante - 1))
            --suivante;
        premieres.push_back(suivante);
    }
}

int PagesRapport::Intertitre_Repete(int premiere) const
{
    if (!grille.Source().Intertitres || premiere == 1 || grille.Est_Intertitre(premiere))
        return 0;
    int titre = premiere - 1;
    while (titre > 0 && !grille.Est_Intertitre(titre))
        --titre;
    return titre;
}

PagesRapport::Feuille PagesRapport::Lire_Feuille(int numero) const
{
    const size_t tranche = Tranche(numero);
    const int premiere = premieres[tranche], fin = tranche + 1 < premieres.size() ? premieres[tranche + 1] : grille.Nbr_Lignes() + 1;
    Feuille feuille{Volet_De(numero), grille.Remplir_Grille(premiere, fin)};
    for (int n = 0; n < std::ssize(feuille.lignes); ++n)
        feuille.intertitres.push_back(grille.Est_Intertitre(premiere + n));
    if (const int titre = Intertitre_Repete(premiere)) {
        const QString texte = grille.Remplir_Grille(titre, titre + 1).front().join(QString()).trimmed();
        feuille.lignes.insert(feuille.lignes.begin(), {texte + " (" + Traduit("Suite").toLower() + ')'});
        feuille.intertitres.insert(feuille.intertitres.begin(), true);
    }
    return feuille;
}

Page PagesRapport::Vierge() const
{
    Page page(paysage ? Page::Paysage : Page::Portrait);
    page.ScaleLeft = -marge;
    return page;
}

// The columns are the same on all pages, so they are measured on all rows.
void PagesRapport::Mesurer_Colonnes()
{
    Page regle;
    regle.encre = {.FontName = aspect.fonte, .FontSize = aspect.taille};
    for (const GrilleRapport::Colonne& colonne : colonnes) {
        regle.encre.FontBold = true;
        const int titre = Largeur_Sur_Deux_Lignes(regle, colonne.titre);
        regle.encre.FontBold = false;
        const double vide = colonne.tete || colonne.donnee ? titre : std::max(titre, place_signature);
        Besoin besoin{vide, vide, double(regle.TextWidth(colonne.segment))};
        for (const QString& texte : grille.Plus_Longs(colonne, textes_mesures)) {
            besoin.textes = std::max(besoin.textes, double(regle.TextWidth(texte)));
            besoin.minimum = std::max(besoin.minimum, double(Largeur_Sur_Deux_Lignes(regle, texte)));
        }
        besoins.push_back(besoin);
    }
}

std::vector<Besoin> PagesRapport::Besoins(const Volet& volet, double echelle) const
{
    const bool hautes = grille.Source().demande.presentation.Double_Hauteur;
    std::vector<Besoin> siens;
    for (const size_t c : volet.colonnes) {
        Besoin besoin = besoins[c];
        besoin.textes = std::max(besoin.minimum, std::min(besoin.textes, largeur / 3.0));
        if (!hautes)   // two lines are for the longest texts only
            besoin.minimum = besoin.textes;
        besoin.textes = besoin.textes * echelle + 2 * retrait + 10;
        besoin.minimum = besoin.minimum * echelle + 2 * retrait + 10;
        siens.push_back(besoin);
    }

    // Narrow columns share the width of the words above them.
    Page regle;
    regle.encre = Encre_Bande();
    for (const GrilleRapport::Morceau& morceau : Bande(volet))
        for (int c = morceau.premiere; c >= 0 && c <= morceau.derniere; ++c) {
            const double part = (regle.TextWidth(morceau.texte) + 2.0 * retrait) / (morceau.derniere - morceau.premiere + 1);
            for (double Besoin::*large : {&Besoin::textes, &Besoin::minimum})
                siens[size_t(c)].*large = std::max(siens[size_t(c)].*large, part);
        }
    return siens;
}

std::vector<GrilleRapport::Morceau> PagesRapport::Bande(const Volet& volet) const
{
    std::vector<GrilleRapport::Morceau> ici;
    for (GrilleRapport::Morceau morceau : bande) {
        if (morceau.premiere >= 0) {
            const auto dessous = std::ranges::equal_range(
                volet.colonnes, 0, {}, [&](size_t c) { return int(c) < morceau.premiere ? -1 : int(c) > morceau.derniere; });
            if (dessous.empty())
                continue;
            morceau.premiere = int(dessous.begin() - volet.colonnes.begin());
            morceau.derniere = morceau.premiere + int(dessous.size()) - 1;
        }
        ici.push_back(morceau);
    }
    return ici;
}

// Those by which a row is known: its number and names, else the first.
std::vector<size_t> PagesRapport::Reperes() const
{
    std::vector<size_t> reperes;
    for (size_t c = 0; c < colonnes.size(); ++c) {
        const QString champ = colonnes[c].donnee ? grille.Source().rangees.colonnes.value(colonnes[c].donnee->champ) : QString();
        if (colonnes[c].tete || champ == "Nom" || champ == QStringLiteral("Prénom"))
            reperes.push_back(c);
    }
    if (reperes.size() <= size_t(colonnes.front().tete) && reperes.size() < colonnes.size())
        reperes.push_back(reperes.size());
    return reperes;
}

// Deals the columns out to as few pages as their smallest letters allow, then evenly.
std::vector<PagesRapport::Volet> PagesRapport::Partager()
{
    Volet tout;
    for (size_t c = 0; c < colonnes.size(); ++c)
        tout.colonnes.push_back(c);
    retrait = petit_retrait;
    std::vector<double> larges;
    for (const Besoin& besoin : Besoins(tout, std::min(1.0, plus_petite_taille / aspect.taille)))
        larges.push_back(besoin.minimum);
    if (std::accumulate(larges.begin(), larges.end(), 0.0) <= largeur)
        return {tout};

    const std::vector<size_t> reperes = Reperes();
    const auto partager = [&](double place) {
        std::vector<Volet> partages{{reperes}};
        for (const size_t c : tout.colonnes) {
            if (std::ranges::count(reperes, c) > 0)
                continue;
            double large = larges[c];
            for (const size_t autre : partages.back().colonnes)
                large += larges[autre];
            if (large > place && partages.back().colonnes.size() > reperes.size())
                partages.push_back({reperes});
            std::vector<size_t>& siennes = partages.back().colonnes;
            siennes.insert(std::ranges::upper_bound(siennes, c), c);
        }
        return partages;
    };
    std::vector<Volet> partages = partager(largeur);
    for (double place = largeur - pas_partage; place > 0; place -= pas_partage) {
        std::vector<Volet> plus_egaux = partager(place);
        if (plus_egaux.size() > partages.size())
            break;
        partages = std::move(plus_egaux);
    }
    return partages;
}

void PagesRapport::Mettre_En_Page()
{
    Choisir_Papier(aspect.Paysage.value_or(false));
    volets = Partager();
    if (!aspect.Paysage && volets.size() > 1) {
        Choisir_Papier(true);
        volets = Partager();
    }

    // Cells give up their air before the letters get smaller.
    const double entiere = std::min(aspect.taille, (Place_Grille().height() - hauteur_titres) / Lignes_Page() / twips_par_point);
    const auto somme = [this](const Volet& volet, double Besoin::*large, double echelle) {
        double total = 0;
        for (const Besoin& besoin : Besoins(volet, echelle))
            total += besoin.*large;
        return total;
    };
    taille = entiere;
    retrait = 0;
    int air = grand_retrait;
    for (const Volet& volet : volets)
        air = std::min(air, int(largeur - somme(volet, &Besoin::textes, entiere / aspect.taille)) / 2 / int(volet.colonnes.size()));
    retrait = std::max(air, petit_retrait);
    for (const Volet& volet : volets)
        while (taille > plus_petite_taille
            && somme(volet, taille > taille_lisible ? &Besoin::textes : &Besoin::minimum, taille / aspect.taille) > largeur)
            taille -= 0.25;

    for (Volet& volet : volets) {
        volet.bords = {0};
        for (const int large : Repartir(Besoins(volet, taille / aspect.taille), largeur))
            volet.bords.push_back(volet.bords.back() + large);
    }
}

Encre PagesRapport::Encre_Bande() const
{
    return {.FontName = aspect.fonte,
        .FontSize = std::min(taille, 8.0),
        .FontBold = true,
        .ForeColor = Couleurs::Lisible(0xffFFFFFF, aspect.teintes.entetes)};
}

QRect PagesRapport::Place_Super() const
{
    const int hauteur = bande.empty() ? hauteur_super_vide : hauteur_super;
    return {0, EntetePage::hauteur + 60, largeur, hauteur};
}

QRect PagesRapport::Place_Grille() const
{
    const int haut = Place_Super().top() + Place_Super().height();
    return {0, haut, largeur, bas - haut};
}

QRect PagesRapport::Cellule(const Volet& volet, size_t premiere, size_t derniere, int haut, int hauteur) const
{
    const int debut = volet.bords[premiere], fin = volet.bords[derniere + 1];
    return {(arabe ? largeur - fin : debut) + retrait, haut, fin - debut - 2 * retrait, hauteur};
}

const GrilleRapport::Colonne* PagesRapport::Colonne_A(int numero, const QPoint& point) const
{
    const Volet& volet = Volet_De(numero);
    for (size_t c = 0; c < volet.colonnes.size(); ++c)
        if (Cellule(volet, c, c, Place_Grille().top(), Place_Grille().height()).adjusted(-retrait, 0, retrait, 0).contains(point))
            return &colonnes[volet.colonnes[c]];
    return nullptr;
}

Qt::Alignment PagesRapport::Alignement(QChar marque) const
{
    return marque == '^' ? Qt::AlignHCenter : (marque == '>') != arabe ? Qt::AlignRight : Qt::AlignLeft;
}

Page PagesRapport::Une(int numero) const
{
    Page page = Vierge();
    Imprimer_Page(page, numero);
    return page;
}

std::optional<QByteArray> PagesRapport::En_Pdf(int premiere, int derniere, const Suivi& suivi) const
{
    DocumentPdf pdf(grille.Source().Intitule());
    for (int numero = premiere; numero <= derniere; ++numero) {
        if (suivi && !suivi(numero - premiere + 1, derniere - premiere + 1, {}))
            return {};
        pdf.Ajouter(Une(numero));
    }
    return pdf.Finir();
}

void PagesRapport::Imprimer_Page(Page& page, int numero) const
{
    const Feuille feuille = Lire_Feuille(numero);
    // A legend of the columns stands on every page; a sum below the last rows, on the last of the pages that hold them.
    const bool legende = Colonnes_Note() > 1;
    const bool avec_note = (legende || Tranche(numero) + 1 == premieres.size()) && !note.isEmpty();
    const int haut = Place_Grille().top() + hauteur_titres, nombre = std::max(1, int(feuille.lignes.size()));
    // The rows of a full page make room for the note.
    const int hauteur = std::min((bas - haut) / Lignes_Page(), (bas - haut - (avec_note ? ecart_note + Hauteur_Note() : 0)) / nombre);

    entete.Imprimer(page, largeur, aspect.teintes.titres);
    Imprimer_Titres(page, feuille.volet);
    Imprimer_Fonds(page, feuille, hauteur);
    Imprimer_Grille(page, feuille, hauteur);
    if (feuille.lignes.empty()) {
        page.encre = {.FontItalic = !arabe};
        Imprimer_Ligne(page, {0, haut, largeur, hauteur}, Traduit("Aucune ligne ne répond à ces choix."));
    }
    if (avec_note && (legende || numero == Nbr_Pages()))
        Imprimer_Note(page, haut + nombre * hauteur + ecart_note);
    Imprimer_Pied(page, numero);
}

// The band and the headings.
void PagesRapport::Imprimer_Titres(Page& page, const Volet& volet) const
{
    const QRect super = Place_Super();
    const int haut = Place_Grille().top();
    Remplir(page, super.adjusted(0, 0, 0, hauteur_titres), aspect.teintes.entetes);
    page.encre = Encre_Bande();
    for (const GrilleRapport::Morceau& morceau : Bande(volet)) {
        if (morceau.premiere < 0) {
            Imprimer_Ligne(page, super.adjusted(retrait, 0, -retrait, 0), morceau.texte, Alignement('<'));
            continue;
        }
        const QRect place = Cellule(volet, size_t(morceau.premiere), size_t(morceau.derniere), super.top(), super.height());
        Imprimer_Cellule(page, place, morceau.texte, Qt::AlignHCenter);
        page.Ligne(place.left(), haut, place.right(), haut);
    }
    page.encre.FontSize = taille;
    for (size_t c = 0; c < volet.colonnes.size(); ++c) {
        const GrilleRapport::Colonne& colonne = colonnes[volet.colonnes[c]];
        Imprimer_Cellule(page, Cellule(volet, c, c, haut, hauteur_titres), colonne.titre, Alignement(colonne.marque));
    }
}

void PagesRapport::Imprimer_Fonds(Page& page, const Feuille& feuille, int hauteur) const
{
    const int haut = Place_Grille().top() + hauteur_titres, fin = haut + std::max(1, int(feuille.lignes.size())) * hauteur;
    for (int n = 0; n < std::ssize(feuille.lignes); ++n) {
        const QRect rangee(0, haut + n * hauteur, largeur, hauteur);
        const bool separateur = feuille.intertitres[size_t(n)];
        if (separateur || (aspect.Fond_Alterne && n % 2 == 0))
            Remplir(page, rangee, separateur ? aspect.teintes.separateurs : aspect.teintes.alternee);
        page.encre = {.ForeColor = filet, .DrawWidth = 2};
        if (!aspect.Fond_Alterne)
            page.Ligne(0, rangee.top(), largeur, rangee.top());
        for (size_t c = 1; c < feuille.volet.colonnes.size() && aspect.Lignes_Verticales && !separateur; ++c) {
            const int bord = feuille.volet.bords[c], x = arabe ? largeur - bord : bord;
            page.Ligne(x, rangee.top(), x, rangee.top() + hauteur);
        }
    }
    page.encre = {.ForeColor = filet, .DrawWidth = 2};
    page.Ligne(0, fin, largeur, fin);
    if (aspect.Lignes_Verticales)
        for (const int x : {0, largeur})
            page.Ligne(x, haut, x, fin);
}

void PagesRapport::Imprimer_Grille(Page& page, const Feuille& feuille, int hauteur) const
{
    page.encre = {.FontName = aspect.fonte, .FontSize = std::min(taille, hauteur / twips_par_point)};
    const QRgb sur_alternee = Couleurs::Lisible(0xff000000, aspect.teintes.alternee);
    for (int n = 0; n < std::ssize(feuille.lignes); ++n) {
        const QStringList& ligne = feuille.lignes[size_t(n)];
        page.encre.ForeColor = aspect.Fond_Alterne && n % 2 == 0 ? sur_alternee : 0xff000000;
        const int haut = Place_Grille().top() + hauteur_titres + n * hauteur;
        if (feuille.intertitres[size_t(n)]) {
            page.encre.FontBold = true;
            page.encre.ForeColor = Couleurs::Lisible(0xff000000, aspect.teintes.separateurs);
            Imprimer_Cellule(page, {retrait, haut, largeur - 2 * retrait, hauteur}, ligne.join(QString()), Alignement('<'));
            page.encre.FontBold = false;
            continue;
        }
        for (size_t c = 0; c < feuille.volet.colonnes.size(); ++c) {
            const size_t colonne = feuille.volet.colonnes[c];
            const QRect place = Cellule(feuille.volet, c, c, haut, hauteur);
            Imprimer_Cellule(page, place, ligne[qsizetype(colonne)], Alignement(colonnes[colonne].marque));
        }
    }
}

// The legend of the students' summary has a short line for each subject.
int PagesRapport::Colonnes_Note() const
{
    return grille.Source().demande.code == Code::Bilan_Etudiants ? 4 : 1;
}

int PagesRapport::Hauteur_Note() const
{
    if (grille.Source().demande.code == Code::Plan_Jour)
        return hauteur_visa;
    const int rangees = (int(note.size()) + Colonnes_Note() - 1) / Colonnes_Note();
    return std::min(rangees * interligne_note + 2 * retrait, Place_Grille().height() / 3);
}

void PagesRapport::Imprimer_Note(Page& page, int haut) const
{
    const bool visa = grille.Source().demande.code == Code::Plan_Jour;
    const QRect cadre(0, visa ? bas - hauteur_visa : haut, largeur, Hauteur_Note());
    Remplir(page, cadre, aspect.teintes.alternee);
    page.encre = Encre_Note();
    if (visa)
        page.Cadre(cadre);

    const QStringList textes = visa ? Morceaux(note.first()) : note;
    const int nombre = visa ? int(textes.size()) : Colonnes_Note(), rangees = (int(textes.size()) + nombre - 1) / nombre;
    const int hauteur = std::min(interligne_note, (cadre.height() - 2 * retrait) / rangees), large = largeur / nombre;
    page.encre.FontSize = std::min(page.encre.FontSize, hauteur / twips_par_point);
    for (int n = 0; n < textes.size(); ++n) {
        const int colonne = arabe ? nombre - 1 - n / rangees : n / rangees;
        const QRect place(colonne * large + 2 * retrait, cadre.top() + retrait + n % rangees * hauteur, large - 4 * retrait, hauteur);
        Imprimer_Ligne(page, place, textes[n], textes.size() == 1 ? Qt::AlignHCenter : Alignement('<'));
    }
}

void PagesRapport::Imprimer_Pied(Page& page, int numero) const
{
    const QRect pied(0, bas + 120, largeur, hauteur_pied - 120);
    page.encre = {.FontSize = 8.25};
    Imprimer_Ligne(page, pied, Texte_Date(QDate::currentDate()));
    if (volets.size() > 1)
        Imprimer_Ligne(
            page, pied, Traduit("Colonnes %1/%2").arg(size_t(numero - 1) % volets.size() + 1).arg(volets.size()), Alignement('<'));
    page.encre.ForeColor = bleu_pied;
    Imprimer_Ligne(page, pied, Traduit("Page %1/%2").arg(numero).arg(Nbr_Pages()), Alignement('>'));
}
}
