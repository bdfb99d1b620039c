#include "tools/import/CadreDestination.h"

#include "common/tables/TableLue.h"
#include "controls/windows/Messages.h"
#include "tools/import/Teintes.h"

#include <QHeaderView>
#include <QScrollBar>
#include <QVBoxLayout>

namespace Import
{
namespace
{
constexpr int ligne_numeros = 0;

std::optional<QString> Accepter_Numero(int, const QString& tape)
{
    const int numero = Liaison::Numero(tape);
    return numero == 0 ? QString() : QString::number(numero);
}
}

CadreDestination::CadreDestination(QLayout* commandes) : grille_defauts(new Tableau("Flex3")), grille_numeros(new Tableau("Flex1"))
{
    setObjectName("Frame2");
    Poser_Titres({});
    grille_defauts->horizontalHeader()->hide();
    grille_defauts->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    grille_defauts->setFixedHeight(grille_defauts->rowHeight(0) + 2 * grille_defauts->frameWidth());
    grille_defauts->Suivre(grille_numeros, Qt::Horizontal);
    grille_defauts->Nommer_Saisie("Text5", Teintes::Saisie_Defaut);
    grille_numeros->Nommer_Saisie("Text4", Teintes::Saisie_Numero);

    // The database numbers its records itself.
    grille_defauts->Permettre([this](int, int colonne) { return colonne != compteur; });
    grille_numeros->Permettre([this](int ligne, int colonne) { return ligne == ligne_numeros && colonne != compteur; });
    grille_defauts->Teinter([this](int, int colonne) {
        return Teintes::Cellule(!grille_defauts->Texte(0, colonne).isEmpty(), colonne == colonne_secrete,
            colonne == compteur ? Couleurs::Filet : Teintes::Defauts, Couleurs::Fond_Vert);
    });
    grille_numeros->Teinter([this](int ligne, int colonne) {
        if (ligne != ligne_numeros)
            return Teintes::Cellule(false, colonne == colonne_secrete);
        return Teintes::Cellule(!grille_numeros->Texte(ligne, colonne).isEmpty(), false,
            colonne == compteur ? QColor(Couleurs::Filet) : QColor(Qt::white), Couleurs::Fond_Vert);
    });

    auto* tout = new QVBoxLayout(this);
    tout->setSpacing(0);
    tout->addLayout(commandes);
    tout->addSpacing(Apparence::Ecart);
    tout->addWidget(grille_defauts);
    tout->addWidget(grille_numeros, 1);

    Relier(grille_numeros, &Tableau::Cliquee, this, [this](int ligne, int colonne) {
        if (ligne != ligne_numeros)
            return;
        grille_numeros->Editer(ligne, colonne);
        if (QWidget* Text4 = grille_numeros->indexWidget(grille_numeros->currentIndex()))
            Text4->setToolTip(Traduit("99 pour auto Tab pour Valider"));
    });
    Relier(grille_defauts, &Tableau::Cliquee, this, [this](int ligne, int colonne) { grille_defauts->Editer(ligne, colonne); });
    // A field has a column or a value: the one typed last. A value kept from the list before would hide the column.
    for (const auto& [saisie, autre] : {std::pair(grille_numeros, grille_defauts), {grille_defauts, grille_numeros}})
        Relier(saisie, &Tableau::Modifiee, this, [=, this](int, int colonne) {
            if (!saisie->Texte(0, colonne).isEmpty())
                autre->Poser(0, colonne, {});
            emit Liaison_Changee();
        });
    Relier(grille_defauts, &Tableau::Modifiee, this, [this](int, int colonne) {
        if (const QString valeur = grille_defauts->Texte(0, colonne); !valeur.isEmpty())
            emit Valeur_Donnee(colonne, valeur);
    });
}

void CadreDestination::Poser_Colonnes(const QStringList& titres, bool ouvertes)
{
    const Tableau::Saisie saisie = ouvertes ? Tableau::Libre : Tableau::Aucune;
    std::vector<Tableau::Colonne> numeros, defauts;
    for (const QString& titre : titres) {
        const int largeur = std::max(Teintes::largeur_colonne, fontMetrics().horizontalAdvance(titre) + 2 * Apparence::Marge);
        numeros.push_back({.titre = titre, .largeur = largeur, .saisie = saisie, .accepter = Accepter_Numero});
        defauts.push_back({.largeur = largeur, .saisie = saisie});
    }
    grille_numeros->Poser_Lignes({QStringList()});
    Oublier_Valeurs();
    grille_defauts->Poser_Colonnes(std::move(defauts));
    grille_numeros->Poser_Colonnes(std::move(numeros));
    grille_numeros->horizontalScrollBar()->setValue(0);   // where the first fields of the new table are
}

void CadreDestination::Poser_Titres(const QStringList& titres)
{
    colonne_secrete = compteur = -1;
    Poser_Colonnes(titres, false);
}

void CadreDestination::Poser_Champs(const Cible& cible, const LegendesFiche& legendes)
{
    colonne_secrete = cible.Position(Champs::Secret);
    compteur = cible.Position(Champs::Automatique);
    QStringList titres;
    for (const Colonne& colonne : cible.Colonnes())
        titres << legendes.De_Colonne(cible.Nom_Table(), colonne.nom);
    Poser_Colonnes(titres, true);
    emit Liaison_Changee();
}

Liaisons CadreDestination::Lire_Liaisons()
{
    grille_numeros->Finir_Saisie();
    grille_defauts->Finir_Saisie();
    Liaisons liaisons;
    for (int c = 0; c < grille_numeros->Nb_Colonnes(); ++c)
        liaisons.push_back({Liaison::Numero(grille_numeros->Texte(ligne_numeros, c)), grille_defauts->Texte(0, c)});
    return liaisons;
}

void CadreDestination::Oublier_Valeurs()
{
    grille_defauts->Poser_Lignes({QStringList()});
}

int CadreDestination::Source_Secrete() const
{
    return Liaison::Numero(grille_numeros->Texte(ligne_numeros, colonne_secrete));
}

void CadreDestination::Montrer(const Rangees& rangees)
{
    grille_numeros->Finir_Saisie();
    std::vector<QStringList> lignes{grille_numeros->Lignes()[ligne_numeros]};
    lignes.reserve(rangees.size() + 1);
    for (const Rangee& rangee : rangees)
        lignes.push_back(rangee.champs);
    grille_numeros->Poser_Lignes(std::move(lignes));
}

int CadreDestination::Largeur(int colonne) const
{
    return grille_numeros->columnWidth(colonne);
}
}
