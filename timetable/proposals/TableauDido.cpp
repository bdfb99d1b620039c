#include "timetable/proposals/TableauDido.h"

#include "platform/Nombres.h"

#include <QEvent>

namespace
{
constexpr int hauteur = 190;
constexpr int largeur_nom = 110;

std::vector<Tableau::Colonne> Colonnes_Du_Plan()
{
    QStringList titres{"Ordre", "Tranche", "Catégorie", "Type", "Module", "NombreSS", "TSemaine", "Groupes", "Communs", "Heures", "Debut",
        "Durée", "Pref.J", "PrefDj", "Salle"};
    for (int rang = 0; rang < 10; ++rang)
        titres << "Enseignant" + QString::number(rang);
    std::vector<Tableau::Colonne> colonnes;
    for (const QString& titre : titres) {
        const bool nom = titre == "Module" || titre == "Salle" || titre.startsWith("Enseignant");
        colonnes.push_back({.titre = titre, .largeur = nom ? largeur_nom : 0, .couleur = QColor(255, 128, 0)});
    }
    return colonnes;
}

QString Oui_Non(bool oui)
{
    return oui ? "Oui" : "Non";
}

QStringList Textes_De(const LigneDido& ligne, bool par_classe)
{
    const LigneEtude& e = ligne.etude;
    return QStringList{QString::number(ligne.Ordre), "00", par_classe ? ligne.classe : e.Categorie, QString::number(e.Type), e.Module,
               QString::number(ligne.reste), Oui_Non(e.TSemaine), Oui_Non(e.Groupes), Oui_Non(e.Communs),
               e.Heures ? Nombres::Texte(*e.Heures) : QString(), e.Debut, e.Duree, e.PrefJ, e.PrefDJ, e.Salle}
    + QStringList(e.Enseignants.begin(), e.Enseignants.end());
}
}

TableauDido::TableauDido(QWidget& fenetre, QWidget& grille) : Tableau("Flex1", Colonnes_Du_Plan(), &fenetre), grille(grille)
{
    setFocusPolicy(Qt::NoFocus);
    hide();
    grille.installEventFilter(this);
}

void TableauDido::Montrer(const PlanDido& plan, bool par_classe)
{
    std::vector<QStringList> lignes;
    for (const LigneDido& ligne : plan.Lignes())
        lignes.push_back(Textes_De(ligne, par_classe));
    Poser_Lignes(std::move(lignes));
}

void TableauDido::Basculer()
{
    Placer();
    setVisible(isHidden());
    raise();
}

void TableauDido::Placer()
{
    QRect place(grille.mapTo(parentWidget(), QPoint()), grille.size());
    place.setTop(std::max(place.top(), place.bottom() - hauteur));
    setGeometry(place);
}

bool TableauDido::eventFilter(QObject* objet, QEvent* evenement)
{
    if (objet == &grille && (evenement->type() == QEvent::Resize || evenement->type() == QEvent::Move))
        Placer();
    return Tableau::eventFilter(objet, evenement);
}
