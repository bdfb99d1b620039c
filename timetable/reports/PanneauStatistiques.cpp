#include "timetable/reports/PanneauStatistiques.h"

#include "common/output/Tableur.h"
#include "common/run/Droits.h"
#include "common/run/Numerotes.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "common/school/Listes.h"

#include <QBoxLayout>

namespace
{
// Around the controls of a room, so that the panel can hide or disable them and leave their own state alone.
QWidget* Enveloppe()
{
    auto* enveloppe = new QWidget;
    Sans_Marges<QVBoxLayout>(enveloppe, Apparence::Pas);
    return enveloppe;
}
}

PanneauStatistiques::PanneauStatistiques(const Contexte& contexte, QWidget& fenetre, QWidget& grille)
    : PanneauRapport(contexte, fenetre, grille)
{
    setProperty("sujet", "bilans");
    for (QWidget*& place : places) {
        place = Enveloppe();
        commandes->insertWidget(commandes->count() - 1, place);
        place->hide();
    }
}

void PanneauStatistiques::Ajouter(QWidget* commande, Place place)
{
    places[place]->layout()->addWidget(commande);
    places[place]->show();
}

void PanneauStatistiques::Ajouter_Choix(QWidget* controle, const std::vector<Rapport>& rapports)
{
    Lier(controle, *choix, choix->count() - 1, rapports);
}

void PanneauStatistiques::Ajouter_Option(QWidget* controle, const std::vector<Rapport>& rapports)
{
    Lier(controle, *options, options->count(), rapports);
}

void PanneauStatistiques::Lier(QWidget* controle, QBoxLayout& rangee, int rang, const std::vector<Rapport>& rapports)
{
    QWidget* enveloppe = Enveloppe();
    enveloppe->layout()->addWidget(controle);
    rangee.insertWidget(rang, enveloppe);
    enveloppe->setVisible(std::ranges::count(rapports, genre) > 0);
    lies.emplace_back(enveloppe, rapports);
}

void PanneauStatistiques::Montrer(
    Rapport rapport, const QString& titre, const QStringList& lignes, const QString& sous_titre, const QString& legende)
{
    genre = rapport;
    for (const auto& [enveloppe, rapports] : lies)
        enveloppe->setVisible(std::ranges::count(rapports, genre) > 0);
    Montrer_Liste({
        .titre = titre,
        .lignes = lignes,
        .sous_titre = sous_titre,
        .legende = legende,
        .avec_entete = rapport != Rapport::Options && rapport != Rapport::Questionnaire,
        .tete = rapport == Rapport::Notes                                             ? 1
            : rapport == Rapport::Presences || rapport == Rapport::Absences_Etudiants ? 2
                                                                                      : 0,
        .charges = rapport == Rapport::Charges,
        .mot_seance = contexte.textes.Texte(Numerote::Seance),
        .mot_charge = contexte.textes.Texte(Numerote::Charge),
    });
}

void PanneauStatistiques::Ouvrir()
{
    Permettre(true);
    Montrer(Rapport::Aucun, contexte.textes.Texte(Numerote::Statistiques));
    setFocus();   // or Return would open the cell that it hides
    emit Ouvert();
}

void PanneauStatistiques::Permettre(bool oui)
{
    for (const Place place : {Verification, Charges, Salles})
        places[place]->setEnabled(oui);
}

bool PanneauStatistiques::Droit_Charges() const
{
    return Droits::Voit_Les_Charges(contexte);
}

QString PanneauStatistiques::Exporter()
{
    if (Listes::Completes(contexte))
        emit Avant_Export();
    return Ecrire_Contenu(true, Texte_Vers_Excel);
}
