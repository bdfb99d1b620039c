#include "common/output/ListeRapport.h"

#include "common/output/TexteImprime.h"
#include "common/run/Contexte.h"
#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QRegularExpression>

#include <ranges>

namespace
{
constexpr int marge = 500, haut_titre = 500, sous_pied = 400;
constexpr int taquet = 720;   // between the tab stops of a line that is printed whole
constexpr int ecart = 120;    // at least, between two columns
constexpr double plus_petite_echelle = 0.55;
const QString suite(4, ' ');   // before the rest of a text that is too long for one line

// Where the first four columns of a line begin, by kind of list and number of columns on the page.
constexpr std::array<int, 4> debuts_colonnes[2][2] = {
    {{1500, 2300, 3300, 5000}, {500, 1000, 1500, 3000}},   // any list
    {{800, 2500, 4000, 5500}, {700, 1600, 2600, 3300}},    // loads
};

QStringList Lignes_De(const QString& texte)
{
    static const QRegularExpression fin("\r?\n");
    return texte.split(fin);
}

// Many names at the end of a line go on below it, or the whole page would get smaller for them.
QStringList Replier(const QStringList& lignes)
{
    constexpr int au_plus = 42;
    QStringList repliees;
    for (QString ligne : lignes) {
        const QStringList colonnes = Decouper_Colonnes(ligne);
        QString fin = colonnes.size() > 4 && ligne.endsWith(colonnes.last()) ? colonnes.last() : QString();
        while (fin.size() > au_plus) {
            const qsizetype coupure = fin.lastIndexOf('/', au_plus) + 1;
            if (coupure == 0)
                break;
            repliees << ligne.chopped(fin.size() - coupure);
            fin = fin.mid(coupure);
            ligne = QString(" \t").repeated(colonnes.size() - 1) + fin;
        }
        repliees << ligne;
    }
    return repliees;
}

// On half a page it would be too small to read.
bool Tres_Large(const QString& ligne)
{
    return Decouper_Colonnes(ligne).size() > 7;
}

// Prints lines in a column of a page, whose ink it takes. All lines of the list have their texts under one another, on all pages.
class Pave
{
public:
    Pave(Page& page, const ListeRapport& liste, const FormeListe& forme, int largeur, const QStringList& toutes)
        : page(page), liste(liste), forme(forme), largeur(largeur), taille(page.encre.FontSize), hauteur(page.TextHeight()),
          colonnes(Placer_Colonnes(toutes))
    {
    }

    int Hauteur_Ligne() const { return hauteur; }

    // A text without columns that is wider than its place goes on below.
    QStringList Replier(const QStringList& lignes) const
    {
        const int place = largeur - colonnes.debuts[0];
        QStringList repliees;
        for (QString ligne : lignes) {
            page.encre.FontBold = liste.Grasse(ligne);
            while (!ligne.contains('\t') && page.TextWidth(ligne) > place) {
                qsizetype coupure = ligne.lastIndexOf(' ');
                while (coupure > suite.size() && page.TextWidth(ligne.left(coupure)) > place)
                    coupure = ligne.lastIndexOf(' ', coupure - 1);
                if (coupure <= suite.size())
                    break;
                repliees << ligne.left(coupure);
                ligne = suite + ligne.mid(coupure).trimmed();
            }
            repliees << ligne;
        }
        page.encre.FontBold = false;
        return repliees;
    }

    void Imprimer(const QStringList& lignes, int gauche, int y) const
    {
        page.encre.FontSize = taille;
        for (const QString& ligne : lignes) {
            page.encre.FontBold = liste.Grasse(ligne);
            if (Formatee(ligne)) {
                const QStringList textes = Decouper_Colonnes(ligne);
                Poser(textes, textes.size() > 1 ? colonnes : Taquets{{colonnes.debuts[0]}, 0}, gauche, y);
            } else {
                const QStringList textes = ligne.split('\t');
                Poser(textes, Placer_Taquets(textes), gauche, y);
            }
            y += hauteur;
        }
        page.encre.FontBold = false;
    }

private:
    struct Taquets
    {
        std::vector<int> debuts;
        int fin;   // of the longest line
    };

    // A bold line is a heading, and printed whole, unless it is a row of figures that must stand under their titles.
    bool Formatee(const QString& ligne) const
    {
        return forme.formatage && !ligne.isEmpty() && (!liste.Grasse(ligne) || De_Chiffres(ligne));
    }

    bool De_Chiffres(const QString& ligne) const { return liste.Grasse(ligne) && ligne.count('\t') > 3; }

    Taquets Placer_Taquets(const QStringList& textes) const
    {
        Taquets taquets{{}, 0};
        for (const QString& texte : textes) {
            taquets.debuts.push_back(taquets.debuts.empty() ? 0 : (taquets.fin + ecart / 2) / taquet * taquet + taquet);
            taquets.fin = taquets.debuts.back() + page.TextWidth(texte);
        }
        return taquets;
    }

    // The usual places where the texts fit into them; else the columns follow one another from the edge on.
    Taquets Placer_Colonnes(const QStringList& lignes) const
    {
        std::vector<int> suivies(1), dernieres(1);   // the widest text of each column that has a neighbour, and that ends its line
        for (const QString& ligne : lignes) {
            const QStringList textes = Formatee(ligne) && ligne.contains('\t') ? Decouper_Colonnes(ligne) : QStringList();
            page.encre.FontBold = liste.Grasse(ligne);
            suivies.resize(std::max(suivies.size(), size_t(textes.size())));
            dernieres.resize(suivies.size());
            for (qsizetype i = 0; i < textes.size(); ++i) {
                int& large = (i + 1 < textes.size() ? suivies : dernieres)[size_t(i)];
                large = std::max(large, page.TextWidth(textes[i]));
            }
        }
        const auto placer = [&](const std::array<int, 4>& usuels) {
            Taquets taquets{{}, 0};
            for (size_t i = 0; i < suivies.size(); ++i) {
                const int libre = i ? taquets.debuts.back() + suivies[i - 1] + ecart : 0;
                taquets.debuts.push_back(std::max(libre, i < usuels.size() ? usuels[i] - marge : 0));
                taquets.fin = std::max(taquets.fin, taquets.debuts.back() + dernieres[i]);
            }
            return taquets;
        };
        if (std::ranges::any_of(lignes, [this](const QString& ligne) { return De_Chiffres(ligne); })) {   // they stand at one distance
            const int large = std::max(std::ranges::max(suivies | std::views::drop(1)), std::ranges::max(dernieres | std::views::drop(1)));
            std::ranges::fill(suivies.begin() + 1, suivies.end(), large);
            if (const Taquets egaux = placer({}); egaux.fin <= largeur)
                return egaux;
        }
        const Taquets usuels = placer(debuts_colonnes[liste.charges][forme.deux_colonnes]);
        return usuels.fin <= largeur ? usuels : placer({});
    }

    void Poser(const QStringList& textes, const Taquets& taquets, int gauche, int y) const
    {
        const bool arabe = forme.langue == Langue::Arabe;
        const double echelle = taquets.fin <= largeur ? 1 : std::max(plus_petite_echelle, double(largeur) / taquets.fin);
        page.encre.FontSize = taille * echelle;
        for (qsizetype i = 0; i < textes.size(); ++i) {
            const int x = int(taquets.debuts[size_t(i)] * echelle);
            if (x >= largeur || textes[i].trimmed().isEmpty())
                continue;
            const QRect place(arabe ? page.ScaleWidth() - gauche - largeur : gauche + x, y, largeur - x, hauteur);
            Imprimer_Ligne(page, place, textes[i], arabe ? Qt::AlignRight : Qt::AlignLeft);
        }
        page.encre.FontSize = taille;
    }

    Page& page;
    const ListeRapport& liste;
    const FormeListe& forme;
    const int largeur;
    const double taille;
    const int hauteur;
    const Taquets colonnes;
};

// Gives the height at which the lines begin.
int Imprimer_Tete(Page& page, const ListeRapport& liste, const FormeListe& forme)
{
    const QString date = Calendrier::Date_Longue(forme.date.date(), forme.langue).replace(' ', '/') + forme.date.toString("  hh:mm:ss");
    const int largeur = page.ScaleWidth() - marge;
    page.encre.FontSize = 6;
    const bool arabe = forme.langue == Langue::Arabe;
    const int debut = arabe ? page.ScaleWidth() - marge - largeur * 2 / 3 : marge;
    Imprimer_Ligne(page, {debut, 0, largeur * 2 / 3, page.TextHeight()}, forme.etablissement, arabe ? Qt::AlignRight : Qt::AlignLeft);
    Imprimer_Ligne(page, {arabe ? 0 : marge, 0, largeur, page.TextHeight()}, date, arabe ? Qt::AlignLeft : Qt::AlignRight);
    page.encre.FontSize = 16;
    const QString suite = page.Nombre() > 1 ? " - " + Traduit("Suite") + ' ' + QString::number(page.Nombre()) : QString();
    const int hauteur = page.TextHeight();
    Imprimer_Ligne(page, {marge, haut_titre, page.ScaleWidth() - 2 * marge, hauteur}, liste.titre + suite);
    page.encre.FontSize = 10;
    Imprimer_Ligne(page, {marge, haut_titre + hauteur, page.ScaleWidth() - 2 * marge, page.TextHeight()}, liste.sous_titre + liste.legende);
    return haut_titre + 2 * hauteur;
}

// A sheet that has strayed from the others still tells whose it is.
void Imprimer_Pied_Page(Page& page, const FormeListe& forme)
{
    page.encre.FontSize = 6;
    const QRect pied(0, page.ScaleHeight() - sous_pied - page.TextHeight(), page.ScaleWidth(), page.TextHeight());
    Imprimer_Ligne(page, pied, forme.etablissement + " · " + QString::number(page.Nombre()),
        forme.langue == Langue::Arabe ? Qt::AlignLeft : Qt::AlignRight);
}

// What belongs together, up to an empty line: headings, rows, and sums, which have no columns.
struct Groupe
{
    Groupe(const ListeRapport& liste, const QStringList& lignes, qsizetype rang)
        : debut(rang == 0 ? 0 : lignes.lastIndexOf(QString(), rang - 1) + 1), rangees(debut), fin(lignes.indexOf(QString(), rang))
    {
        if (fin < 0)
            fin = lignes.size();
        while (rangees < fin && liste.Grasse(lignes[rangees]))
            ++rangees;
        for (sommes = fin; sommes > rangees && !lignes[sommes - 1].contains('\t');)
            --sommes;
        if (sommes == rangees)
            sommes = fin;
    }

    qsizetype debut, rangees, sommes, fin;
};

// Where the column that begins with line `debut` ends. Two rows at least stay with their heading, and two with their sums; few lines
// that belong together aren't parted at all.
qsizetype Fin_Colonne(const ListeRapport& liste, const QStringList& lignes, qsizetype debut, qsizetype places)
{
    constexpr int unies = 2;
    const qsizetype pleine = debut + places;
    if (pleine >= lignes.size() || lignes[pleine].isEmpty())
        return std::min(pleine, lignes.size());
    const Groupe groupe(liste, lignes, pleine);
    const qsizetype fin = std::min(pleine, groupe.sommes - unies);
    if (fin >= groupe.rangees + unies && groupe.fin - groupe.debut > places / 6)
        return fin;
    return groupe.debut > debut ? groupe.debut : pleine;
}

// The headings of lines that go on from the column before.
QStringList Titres_Repetes(const ListeRapport& liste, const QStringList& lignes, qsizetype rang)
{
    const Groupe groupe(liste, lignes, rang);
    if (rang < groupe.rangees)
        return {};
    QStringList titres = lignes.mid(groupe.debut, groupe.rangees - groupe.debut);
    for (QString& titre : titres)
        if (titre.count('\t') <= 3)   // else they stand over columns
            titre += " (" + Traduit("Suite").toLower() + ')';
    return titres;
}

// A load tells the semester only where it changes; so does the first line of a column.
void Redire_Periode(QStringList& lignes, qsizetype rang)
{
    for (qsizetype avant = rang; lignes.value(rang).startsWith('\t') && avant > 0 && !lignes[avant - 1].isEmpty(); --avant)
        if (const QString periode = lignes[avant - 1].section('\t', 0, 0); lignes[avant - 1].contains('\t') && !periode.isEmpty())
            lignes[rang].prepend(periode);
}
}

QString Aligner_Tab(const QString& texte, const QString& reference)
{
    return (reference.size() < 9 ? "\t\t" : "\t") + texte;
}

QStringList Decouper_Colonnes(const QString& ligne)
{
    QStringList colonnes = ligne.split('\t', Qt::SkipEmptyParts);
    if (ligne.startsWith('\t'))
        colonnes.prepend({});
    return colonnes;
}

bool ListeRapport::Grasse(const QString& ligne) const
{
    const auto commence = [&](const QString& mot) { return !mot.isEmpty() && ligne.startsWith(mot); };
    return !ligne.isEmpty() && ligne[0] != ' '
        && (commence(mot_seance) || (charges && !ligne.contains('\t') && !ligne.contains(':') && !commence(mot_charge)));
}

Page Imprimer_Liste(const ListeRapport& liste, const FormeListe& forme)
{
    QStringList lignes = Replier(Lignes_De(liste.lignes.mid(liste.avec_entete).join('\n')));
    const bool cote_a_cote = forme.deux_colonnes && std::ranges::none_of(lignes, Tres_Large);
    Page page;
    const int milieu = page.Width() / 2, fin = cote_a_cote ? milieu - ecart : page.ScaleWidth();
    page.encre.FontSize = forme.deux_colonnes ? 8 : 10;
    const Pave pave(page, liste, forme, fin - marge, lignes);
    const QStringList tete = lignes.mid(0, liste.tete);
    lignes = pave.Replier(lignes.mid(tete.size()));
    qsizetype rang = 0;
    const auto Sauter_Vides = [&] {
        while (rang < lignes.size() && lignes[rang].isEmpty())
            ++rang;
    };
    const auto Imprimer_Colonne = [&](int gauche, int haut) {
        const QStringList titres = tete + Titres_Repetes(liste, lignes, rang);
        const int places = (page.ScaleHeight() - sous_pied - 2 * pave.Hauteur_Ligne() - haut) / pave.Hauteur_Ligne();
        const qsizetype coupure = Fin_Colonne(liste, lignes, rang, places - titres.size());
        if (liste.charges)
            Redire_Periode(lignes, rang);
        pave.Imprimer(titres + lignes.mid(rang, coupure - rang), gauche, haut);
        rang = coupure;
        Sauter_Vides();
    };
    Sauter_Vides();
    for (bool premiere = true; premiere || rang < lignes.size(); premiere = false) {
        if (!premiere)
            page.Nouvelle_Page();
        const int haut = Imprimer_Tete(page, liste, forme);
        Imprimer_Colonne(marge, haut);
        if (cote_a_cote && rang < lignes.size())
            Imprimer_Colonne(milieu, haut);
        Imprimer_Pied_Page(page, forme);
    }
    return page;
}

Contenu::Provenance Contenu::Provenance::De(const Contexte& contexte, const QString& periode)
{
    const bool source = contexte.Nom_Base.startsWith("Mon");
    return {source ? contexte.Nom_Base.mid(3) : contexte.Nom_Base, QDate::currentDate(), periode};
}

QString Contenu::Provenance::Titre(const QString& titre) const
{
    return "\t\t\t" + titre + '\t' + emploi + '\t' + date.toString("dd/MM/yyyy") + (periode.isEmpty() ? periode : '\t' + periode);
}

std::optional<Contenu::Provenance> Contenu::Lire_Provenance(const QStringList& lignes)
{
    const QStringList champs = lignes.value(0).split('\t', Qt::SkipEmptyParts);
    const QDate date = QDate::fromString(champs.value(2), "dd/MM/yyyy");
    return date.isValid() ? std::optional(Provenance{champs[1], date, champs.value(3)}) : std::nullopt;
}

QString Contenu::Ecrire(const QStringList& lignes, bool ligne_vide)
{
    if (lignes.isEmpty())
        return {};
    const QString ancien = Fichiers::Trouver(Nom), chemin = ancien.isEmpty() ? Fichiers::Chemin(Nom) : ancien;
    const QString texte = lignes.join("\r\n") + (ligne_vide ? "\r\n\r\n" : "\r\n");
    if (Lire_Provenance(lignes))
        Fichiers::Ecrire_Texte(Fichiers::Chemin(Charges), texte);
    Fichiers::Ecrire_Texte(chemin, texte);
    return chemin;
}

QStringList Contenu::Lire_Charges()
{
    for (const QString& chemin : {Fichiers::Trouver(Charges), Fichiers::Trouver(Nom)})   // the second alone, after an earlier version
        if (!chemin.isEmpty())
            return Lignes_De(Fichiers::Lire_Texte(chemin));
    return Lignes_De(Fichiers::Lire_Texte(Fichiers::Chemin(Nom)));
}

void Contenu::Vider_Charges(const Contexte& contexte)
{
    if (Fichiers::Trouver(Charges).isEmpty() && Fichiers::Trouver(Nom).isEmpty())
        return;
    const QStringList lignes = Lire_Charges();
    if (const auto provenance = Lire_Provenance(lignes); provenance && Base::Egaux(provenance->emploi, Provenance::De(contexte).emploi))
        Fichiers::Ecrire_Texte(Fichiers::Chemin(Charges), lignes.first() + "\r\n");
}

QString Contenu::Cle(const Contexte& contexte, const QString& enseignant)
{
    const QString nom = enseignant.trimmed(), traduit = contexte.noms.Traduire_Nom(nom, Noms::Enseignant);
    return Traduit(contexte.noms.Titre(nom)) + ' ' + (traduit.isEmpty() ? nom : traduit);
}

std::optional<Contenu::Bloc> Contenu::Trouver_Bloc(const QStringList& lignes, const QString& cle)
{
    const QString debut = cle + "  - ";   // whole: "Mr Ben" is neither "Mr Benali" nor "Mr Ben Amor"
    const auto entete = std::ranges::find_if(lignes, [&](const QString& ligne) { return ligne.startsWith(debut); });
    if (entete == lignes.end())
        return {};
    Bloc bloc{*entete, {}, {}};
    for (auto ligne = entete + 1; ligne != lignes.end() && !ligne->isEmpty(); ++ligne) {
        const QStringList champs = QString(*ligne).replace("\t\t", "\t").split('\t');
        if (champs.size() == 1)   // sums have no columns
            bloc.resume << *ligne;
        else if (champs.size() >= 5)
            bloc.details.push_back({champs[0], champs[1], champs[2], champs[3], champs.mid(4).join('\t')});
    }
    return bloc;
}
