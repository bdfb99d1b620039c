#include "timetable/proposals/TableauDido.h"

#include "platform/Nombres.h"

#include <QEvent>

namespace
{
constexpr int hauteur = 190, bord = 6;
constexpr int largeur_nom = 110;
const QColor orange(255, 128, 0);
}

TableauDido::TableauDido(const Contexte& contexte, QWidget& fenetre, QWidget& grille)
    : Tableau("Flex1", {}, &fenetre), noms(contexte.noms), langue(contexte.textes.langue), grille(grille)
{
    for (const Textes::Legende& legende : contexte.textes.Feuille(contexte.langue, "Flex1"))
        mots.insert(legende.controle, legende.texte);
    std::vector<Colonne> colonnes;
    for (const QString& titre : QStringList{"Ordre", "Tranche", "Catégorie", "Type", "Module", "NombreSS", "TSemaine", "Groupes", "Communs",
             "Heures", "Début", "Durée", "Pref.J", "PrefDj", "Salle"})
        colonnes.push_back({.titre = Mot(titre), .largeur = titre == "Module" || titre == "Salle" ? largeur_nom : 0, .couleur = orange});
    for (int rang = 0; rang < 10; ++rang)
        colonnes.push_back({.titre = Mot("Enseignant") + (rang == 0 ? QString() : ' ' + QString::number(rang)),
            .largeur = largeur_nom,
            .couleur = orange});
    Poser_Colonnes(std::move(colonnes));

    setLayoutDirection(contexte.textes.Mode_Arabe() ? Qt::RightToLeft : Qt::LeftToRight);
    setFocusPolicy(Qt::NoFocus);
    hide();
    grille.installEventFilter(this);
}

void TableauDido::Montrer(const PlanDido& plan, bool par_classe)
{
    const auto Oui_Non = [this](bool oui) { return Mot(oui ? "Oui" : "Non"); };
    std::vector<QStringList> lignes;
    for (const LigneDido& ligne : plan.Lignes()) {
        const LigneEtude& e = ligne.etude;
        const QString qui = par_classe ? noms.Traduire_Nom(ligne.classe, Noms::Classe) : noms.Traduire_Nom(e.Categorie, Noms::Categorie);
        QStringList textes{QString::number(ligne.Ordre), "00", qui, QString::number(e.Type), noms.Traduire_Nom(e.Module, Noms::Matiere),
            QString::number(ligne.reste), Oui_Non(e.TSemaine), Oui_Non(e.Groupes), Oui_Non(e.Communs),
            e.Heures ? Nombres::Montrer(*e.Heures) : QString(), e.Debut, e.Duree, Traduire_Jour(e.PrefJ, langue), Mot(e.PrefDJ),
            noms.Traduire_Nom(e.Salle, Noms::Salle)};
        for (const QString& enseignant : e.Enseignants)
            textes << noms.Traduire_Nom(enseignant, Noms::Enseignant);
        lignes.push_back(textes);
    }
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
    setGeometry(place.adjusted(bord, 0, -bord, 0));
}

bool TableauDido::eventFilter(QObject* objet, QEvent* evenement)
{
    if (objet == &grille && (evenement->type() == QEvent::Resize || evenement->type() == QEvent::Move))
        Placer();
    return Tableau::eventFilter(objet, evenement);
}
