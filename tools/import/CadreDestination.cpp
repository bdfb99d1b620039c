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

CadreDestination::CadreDestination(QLayout* commandes) : Flex3(new Tableau("Flex3")), Flex1(new Tableau("Flex1"))
{
    setObjectName("Frame2");
    Poser_Titres({});
    Flex3->horizontalHeader()->hide();
    Flex3->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    Flex3->setFixedHeight(Flex3->rowHeight(0) + 2 * Flex3->frameWidth());
    Flex3->Suivre(Flex1, Qt::Horizontal);
    Flex3->Nommer_Saisie("Text5", Teintes::Saisie_Defaut);
    Flex1->Nommer_Saisie("Text4", Teintes::Saisie_Numero);

    // The database numbers its records itself.
    Flex3->Permettre([this](int, int colonne) { return colonne != compteur; });
    Flex1->Permettre([this](int ligne, int colonne) { return ligne == ligne_numeros && colonne != compteur; });
    Flex3->Teinter([this](int, int colonne) {
        return Teintes::Cellule(defauts_saisis.contains(colonne), colonne == colonne_secrete,
            colonne == compteur ? Couleurs::Filet : Teintes::Defauts, Couleurs::Fond_Vert);
    });
    Flex1->Teinter([this](int ligne, int colonne) {
        if (ligne != ligne_numeros)
            return Teintes::Cellule(false, colonne == colonne_secrete);
        return Teintes::Cellule(!Flex1->Texte(ligne, colonne).isEmpty(), false,
            colonne == compteur ? QColor(Couleurs::Filet) : QColor(Qt::white), Couleurs::Fond_Vert);
    });

    auto* tout = new QVBoxLayout(this);
    tout->setSpacing(0);
    tout->addLayout(commandes);
    tout->addSpacing(Apparence::Ecart);
    tout->addWidget(Flex3);
    tout->addWidget(Flex1, 1);

    Relier(Flex1, &Tableau::Cliquee, this, [this](int ligne, int colonne) {
        if (ligne != ligne_numeros)
            return;
        Flex1->Editer(ligne, colonne);
        if (QWidget* Text4 = Flex1->indexWidget(Flex1->currentIndex()))
            Text4->setToolTip(Traduit("99 pour auto Tab pour Valider"));
    });
    Relier(Flex3, &Tableau::Cliquee, this, [this](int ligne, int colonne) { Flex3->Editer(ligne, colonne); });
    Relier(Flex1, &Tableau::Modifiee, this, [this] { emit Liaison_Changee(); });
    Relier(Flex3, &Tableau::Modifiee, this, [this](int, int colonne) { defauts_saisis.insert(colonne); });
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
    defauts_saisis.clear();
    Flex1->Poser_Lignes({QStringList()});
    Flex3->Poser_Lignes({QStringList()});
    Flex3->Poser_Colonnes(std::move(defauts));
    Flex1->Poser_Colonnes(std::move(numeros));
    Flex1->horizontalScrollBar()->setValue(0);   // where the first fields of the new table are
}

void CadreDestination::Poser_Titres(const QStringList& titres)
{
    colonne_secrete = compteur = -1;
    Poser_Colonnes(titres, false);
}

void CadreDestination::Poser_Champs(const Cible& cible, const LegendesFiche& legendes)
{
    colonne_secrete = compteur = -1;
    QStringList titres;
    for (const Colonne& colonne : cible.Colonnes()) {
        if (Champs::Secret(colonne))
            colonne_secrete = int(titres.size());
        if (Champs::Automatique(colonne))
            compteur = int(titres.size());
        titres << legendes.De_Colonne(cible.Nom_Table(), colonne.nom);
    }
    Poser_Colonnes(titres, true);
    emit Liaison_Changee();
}

Liaisons CadreDestination::Lire_Liaisons()
{
    Flex1->Finir_Saisie();
    Flex3->Finir_Saisie();
    Liaisons liaisons;
    for (int c = 0; c < Flex1->Nb_Colonnes(); ++c)
        liaisons.push_back({Liaison::Numero(Flex1->Texte(ligne_numeros, c)), Flex3->Texte(0, c)});
    return liaisons;
}

int CadreDestination::Source_Secrete() const
{
    return Liaison::Numero(Flex1->Texte(ligne_numeros, colonne_secrete));
}

void CadreDestination::Montrer(const Rangees& rangees)
{
    Flex1->Finir_Saisie();
    std::vector<QStringList> lignes{Flex1->Lignes()[ligne_numeros]};
    lignes.reserve(rangees.size() + 1);
    for (const Rangee& rangee : rangees)
        lignes.push_back(rangee.champs);
    Flex1->Poser_Lignes(std::move(lignes));
}

int CadreDestination::Largeur(int colonne) const
{
    return Flex1->columnWidth(colonne);
}
}
