#include "tools/distribution/GrilleMarques.h"

#include "common/run/Cles.h"
#include "common/school/NomsArabes.h"
#include "controls/forms/Tableau.h"
#include "platform/Traduction.h"

#include <QBoxLayout>
#include <QFileInfo>

#include <algorithm>

namespace Distribution
{
namespace
{
constexpr QRgb Fond_Ligne_Active = 0xffC8C8C8;
constexpr int largeur_noms = 170;

// The user's palette, or else the shipped one. Colours only help the eye: a file that cannot be read is no failure.
Palette Charger_Palette(const Reglages& reglages)
{
    Palette palette;
    for (const QString& chemin : {reglages.Lire(Cles::Palette), Palette::Fichier("Pastels")})
        if (const QFileInfo fichier(chemin); fichier.isFile() && fichier.isReadable()) {
            palette.Charger_Palette(chemin);
            break;
        }
    return palette;
}
}

GrilleMarques::GrilleMarques(const Contexte& contexte)
    : noms_enseignants(new Tableau("Noms", {{.titre = Traduit("Enseignants"), .largeur = Tableau::Reste}})), cases(new Tableau("Flex1")),
      contexte(contexte), arabe(contexte.textes.Mode_Arabe()), Table_Couleurs(Charger_Palette(contexte.reglages))
{
    cases->setSelectionMode(Tableau::SingleSelection);
    cases->Teinter([this](int ligne, int colonne) -> Tableau::Teinte {
        if (!cases->Texte(ligne, colonne).isEmpty())
            return {QColor(Couleurs::Fond_Rouge), Qt::white};
        return {ligne == Ligne_Active ? QColor(Fond_Ligne_Active) : QColor()};
    });
    connect(cases->selectionModel(), &QItemSelectionModel::currentRowChanged, this,
        [this](const QModelIndex& cellule) { Surligner_Ligne(cellule.row()); });
    auto* rangee = new QHBoxLayout(this);
    rangee->setContentsMargins({});
    rangee->setSpacing(0);
    noms_enseignants->setFixedWidth(largeur_noms);
    Accoler(noms_enseignants);
    rangee->addWidget(cases, 1);
}

// Only the marks are selected: a click beside them chooses their row.
void GrilleMarques::Accoler(Tableau* grille)
{
    grille->Suivre(cases, Qt::Vertical);
    grille->setSelectionMode(Tableau::NoSelection);
    grille->setFocusPolicy(Qt::NoFocus);
    grille->Teinter(
        [this](int ligne, int) -> Tableau::Teinte { return {QColor(ligne == Ligne_Active ? Fond_Ligne_Active : Couleurs::Surface)}; });
    connect(grille, &Tableau::pressed, this, [this](const QModelIndex& cellule) {
        cases->Choisir(cellule.row(), std::max(cases->Colonne_Courante(), 0));
        cases->setFocus();
        Surligner_Ligne(cellule.row());
    });
    layout()->addWidget(grille);
}

void GrilleMarques::Dessiner_Titres(const Colonnes& colonnes)
{
    constexpr int premiere_couleur = 2, couleurs = 250;
    std::vector<Tableau::Colonne> formes;
    for (int numero = 1; const QString& titre : colonnes.Titres(arabe))
        formes.push_back({.titre = titre,
            .alignement = Qt::AlignCenter,
            .couleur = Table_Couleurs[numero++ % couleurs + premiere_couleur],
            .incline = true});
    cases->Poser_Lignes({});
    cases->Poser_Colonnes(std::move(formes));
}

void GrilleMarques::Poser_Lignes(const std::vector<Enseignant>& enseignants, std::vector<QStringList> marques)
{
    int ligne = cases->Ligne_Courante();
    const int colonne = cases->Colonne_Courante();
    const QStringList courant{noms_enseignants->Texte(ligne, 0)};
    NomsArabes arabes;
    arabes.Lire(contexte);
    std::vector<QStringList> noms;
    for (const Enseignant& enseignant : enseignants)
        noms.push_back({arabes.Montrer(enseignant.nom, Noms::Enseignant)});
    if (const auto sienne = std::ranges::find(noms, courant); sienne != noms.end())
        ligne = int(sienne - noms.begin());
    noms_enseignants->Poser_Lignes(std::move(noms));
    cases->Poser_Lignes(std::move(marques));
    Surligner_Ligne(-1);
    cases->Choisir(ligne, colonne);
}

void GrilleMarques::Poser_Ligne(int ligne, const QStringList& marques)
{
    for (int colonne = 0; colonne < marques.size(); ++colonne)
        cases->Poser(ligne, colonne, marques[colonne]);
}

void GrilleMarques::Surligner_Ligne(int ligne)
{
    Ligne_Active = ligne;
    for (Tableau* grille : findChildren<Tableau*>())
        grille->Redessiner();
}
}
