#include "timetable/loads/CommandesCharges.h"

#include "common/output/ListeRapport.h"
#include "common/output/Tirages.h"
#include "common/run/Numerotes.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/Serie.h"
#include "controls/week/PanneauCommandes.h"
#include "controls/windows/FrmInterval.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"
#include "timetable/loads/ReglagesCharges.h"
#include "timetable/loads/TextesCharge.h"
#include "timetable/loads/TirageCharges.h"
#include "timetable/parameters/ReglagesCommuns.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "timetable/window/PanneauChoix.h"
#include "timetable/window/Pupitre.h"

#include <QApplication>
#include <QBoxLayout>
#include <QCheckBox>
#include <QComboBox>
#include <QScopedValueRollback>

CommandesCharges::CommandesCharges(Pupitre& pupitre, Charges& charges, std::function<bool()> Mode_PDF)
    : pupitre(pupitre), contexte(pupitre.contexte), charges(charges), Mode_PDF(std::move(Mode_PDF)), panneau(pupitre.statistiques),
      calculer_charges(new KiFlaXP("KiFlaXP6", "Charge des Enseignants", "enseignants")),
      tirer_documents(new KiFlaXP("KiFlaXP16", "Charges", "rapports")),
      choix_enseignant(Nomme<QComboBox>(contexte.textes.Mode_Arabe() ? "Combo10" : "Combo5")),
      tous_les_enseignants(Nomme<QCheckBox>("Tens", "Tous les Enseignants")), toute_l_annee(Nomme<QCheckBox>("TAnnée", "Toute l'Année")),
      avec_bilan(Nomme<QCheckBox>("Chk_Bilan", "Bilan")), avec_details(Nomme<QCheckBox>("Chk_Detail", "Détails")),
      reglages(new ReglagesCharges(charges, pupitre.fenetre))
{
    Placer_Controles();
    QWidget* fenetre = &pupitre.fenetre;
    Relier(&panneau, &PanneauStatistiques::Ouvert, fenetre, [this] { Ouvrir(); });
    Relier(&panneau, &PanneauStatistiques::Avant_Export, fenetre, [this] { Exporter(); });
    Relier(&pupitre.choix, &PanneauChoix::Filtre_Change, fenetre, [this] { Remplir_Enseignants(); });
    Relier(calculer_charges, &KiFlaXP::clicked, fenetre, [this] { Charge_Des_Enseignants(); });
    Relier(tirer_documents, &KiFlaXP::clicked, fenetre, [this] { Tirer_Documents(); });
    Relier(tous_les_enseignants, &QCheckBox::clicked, fenetre, [this] { Lister_Charges(ListeCharges::Periode); });
    Relier(choix_enseignant, &QComboBox::activated, fenetre, [this] { Choisir_Enseignant(); });
    Relier(toute_l_annee, &QCheckBox::clicked, fenetre, [this] { Recalculer(); });
    Relier(reglages, &ReglagesCharges::Changes, fenetre, [this] { Recalculer(); });
}

void CommandesCharges::Placer_Controles()
{
    tous_les_enseignants->setChecked(true);
    toute_l_annee->setChecked(true);
    choix_enseignant->setMinimumWidth(150);
    choix_enseignant->setMaxVisibleItems(24);
    for (QWidget* choix : std::initializer_list<QWidget*>{choix_enseignant, tous_les_enseignants, toute_l_annee})
        panneau.Ajouter_Choix(choix, {Rapport::Aucun, Rapport::Charges, Rapport::Releve});
    auto* options = new QWidget;
    auto* ligne = new QHBoxLayout(options);
    ligne->setContentsMargins(Apparence::Ecart, 0, Apparence::Ecart, 0);
    ligne->addWidget(avec_bilan);
    ligne->addWidget(avec_details);
    for (QWidget* commande : std::initializer_list<QWidget*>{calculer_charges, tirer_documents, options})
        panneau.Ajouter(commande, PanneauStatistiques::Charges);
    panneau.Ajouter(reglages, PanneauStatistiques::Reglages);

    for (QWidget* commande : std::initializer_list<QWidget*>{calculer_charges, tirer_documents, avec_bilan, avec_details})
        commande->setEnabled(false);
    for (QWidget* choix : std::initializer_list<QWidget*>{choix_enseignant, tous_les_enseignants, reglages})
        choix->hide();
}

void CommandesCharges::Ouvrir()
{
    const bool droit = panneau.Droit_Charges();
    for (QWidget* commande : std::initializer_list<QWidget*>{calculer_charges, tirer_documents, avec_bilan, avec_details})
        commande->setEnabled(droit);
    choix_enseignant->setVisible(droit);
    tous_les_enseignants->setVisible(droit);
    reglages->setVisible(droit);
    if (droit) {
        Partager_Reglages(contexte);
        reglages->Montrer_Options();
    }
    Remplir_Enseignants();
    Proposer_Enseignant_Montre();
}

// The documents that are asked for next are those of the teacher whose name heads the window.
void CommandesCharges::Proposer_Enseignant_Montre()
{
    const Vue& vue = pupitre.emploi.vue;
    if (const int rang = choix_enseignant->findData(vue.nom); vue.genre == Vue::Enseignant && rang >= 0)
        choix_enseignant->setCurrentIndex(rang);
}

void CommandesCharges::Remplir_Enseignants()
{
    const QString choisi = Choisi();
    choix_enseignant->clear();
    if (!panneau.Droit_Charges())
        return;
    const Listes::Filtre filtre{.departement = pupitre.choix.Filtre().departement};
    for (const Listes::Nom& nom : Listes::Noms_Offerts(contexte, Vue::Enseignant, filtre, pupitre.emploi.vue.tranche))
        choix_enseignant->addItem(nom.montre, nom.nom);
    choix_enseignant->setCurrentIndex(std::max(0, choix_enseignant->findData(choisi)));
}

bool CommandesCharges::Toute_Annee() const
{
    return toute_l_annee->isChecked();
}

int CommandesCharges::Periode() const
{
    return Toute_Annee() ? Charge::Annee : pupitre.emploi.vue.tranche;
}

QString CommandesCharges::Choisi() const
{
    return choix_enseignant->currentData().toString();
}

void CommandesCharges::Charge_Des_Enseignants()
{
    // The list of one department must not take the rows of the others away.
    const bool ecole = !pupitre.choix.Filtre().departement;
    Lister_Charges(!Toute_Annee() ? ListeCharges::Periode : ecole ? ListeCharges::Remplacer : ListeCharges::Annee);
    // The workbooks take seconds: the list can be read meanwhile.
    QApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
    panneau.repaint();
    panneau.Exporter();
}

// Of the list's figures, below its title.
QString CommandesCharges::Epoque() const
{
    const QString annee = contexte.etablissement.Annee_Universitaire();
    return Toute_Annee() ? annee : pupitre.emploi.Tranche().Nom_Montre(contexte.textes.langue) + ' ' + annee;
}

void CommandesCharges::Lister_Charges(ListeCharges::Stockage de_tous)
{
    if (!panneau.Droit_Charges())
        return;
    std::optional<Sablier> sablier(std::in_place);
    Remplir_Enseignants();   // another station may have added one
    const bool tous = tous_les_enseignants->isChecked();
    QStringList noms;
    for (int rang = 0; rang < choix_enseignant->count(); ++rang)
        if (tous || rang == choix_enseignant->currentIndex())
            noms << choix_enseignant->itemData(rang).toString();

    const ListeCharges::Stockage stockage = tous ? de_tous : ListeCharges::Aucun;
    const auto lister
        = [&](ListeCharges::Stockage garde) { return ListeCharges::Lister_Charges(contexte, charges, noms, Periode(), garde); };
    ListeCharges::Liste liste;
    std::optional<ErreurBase> refus;
    try {
        liste = lister(stockage);
    } catch (const ErreurBase& erreur) {   // a file that can only be read keeps no loads, but shows them
        if (erreur.cause != ErreurBase::Protegee)
            throw;
        refus = erreur;
        liste = lister(ListeCharges::Aucun);
    }
    QStringList sous_titre{Epoque()};
    if (!tous)
        sous_titre.prepend(choix_enseignant->currentText());
    else if (const std::optional<QString> departement = pupitre.choix.Filtre().departement)
        sous_titre.prepend(Libelles(contexte).Nom_Departement(*departement));
    panneau.Montrer(Rapport::Charges, contexte.textes.Texte(Numerote::Titre_Charges), liste.lignes, sous_titre.join(", "));
    panneau.Aller_A(0);
    if (refus)
        throw *refus;
    if (stockage == ListeCharges::Aucun && tous)
        return;   // only the figures of a list that was told of before
    if (tous) {
        Fichiers::Ecrire_Texte(Fichiers::Chemin(ListeCharges::Fichier), liste.exportee);
        epoque_exportee = sous_titre.join(", ");
        panneau.Signaler_Fichier(ListeCharges::Fichier);
    }
    sablier.reset();
    Dire_Anomalies(liste.anomalies);
}

void CommandesCharges::Choisir_Enseignant()
{
    if (!tous_les_enseignants->isChecked())
        return Lister_Charges(ListeCharges::Aucun);
    if (const int rang = ListeCharges::Trouver(contexte, panneau.Lignes(), Choisi()); rang >= 0)
        panneau.Aller_A(rang);
}

// No figure of the former choices stays in sight.
void CommandesCharges::Recalculer()
{
    emit pupitre.Afficher_Emploi();
    if (panneau.Genre() == Rapport::Charges)
        Lister_Charges(ListeCharges::Aucun);
}

void CommandesCharges::Suivre(const ChargesEnseignant& enseignant)
{
    if (en_cours || !panneau.isVisible() || !panneau.Droit_Charges())
        return;
    Proposer_Enseignant_Montre();
    if (panneau.Genre() != Rapport::Aucun && panneau.Genre() != Rapport::Charges)
        return;
    const TextesCharge textes(contexte);
    QStringList lignes{Contenu::Provenance::De(contexte).Titre(contexte.textes.Texte(Numerote::Titre_Charges))};
    for (const int tranche : {2, 1, Charge::Annee})
        if (tranche == Charge::Annee || enseignant.dossier.A_Semestre(tranche))
            lignes << QString() << textes.Lignes(enseignant.dossier, enseignant[tranche]);
    panneau.Montrer(
        Rapport::Charges, contexte.textes.Texte(Numerote::Titre_Charges), lignes, contexte.noms.Nom_Enseignant(enseignant.dossier.nom));
}

void CommandesCharges::Exporter()
{
    const Vue& vue = pupitre.emploi.vue;
    if (!panneau.Droit_Charges())
        return;
    const Sablier sablier;
    ListeCharges::Exporter_Charges_Annuelles(
        contexte, Dossiers::Creer_Chemin(contexte.Nom_Base, vue.tranche, vue.Mode_Rattrapage, contexte.reglages), epoque_exportee);
}

bool CommandesCharges::Demander_Intervalle()
{
    const Calendrier::Tranche tranche = pupitre.emploi.Tranche();
    return FrmInterval::Demander(contexte, &pupitre.fenetre, {tranche.Debut, tranche.Fin}, intervalle);
}

void CommandesCharges::Tirer_Documents()
{
    if (en_cours || !panneau.Droit_Charges())
        return;
    if (pupitre.Changed())
        return Messages::Dire(&pupitre.fenetre, Traduit("Validez ou annulez d'abord les modifications de cet emploi."));
    if (Choisi().isEmpty())
        return Messages::Dire(&pupitre.fenetre, Traduit("La liste n'a aucun enseignant."));
    const QScopedValueRollback occupe(en_cours, true);
    const bool bilan = avec_bilan->isChecked();
    if (bilan && !Demander_Intervalle())
        return;
    Messages::Reponse reponse = Messages::Non;
    if (tous_les_enseignants->isChecked()) {
        QStringList question{Traduit("Est-ce qu'il faut Calculer la charge de la Totalité des Enseignants ?"),
            bilan ? QString() : charges.Manques(Panneau::Noms(choix_enseignant), Periode()),
            Traduit("« Non » : seulement celle de %1.").arg(contexte.noms.Nom_Enseignant(Choisi()))};
        question.removeAll(QString());
        reponse = Messages::Proposer(&pupitre.fenetre, question.join('\n'), {}, true);
    }
    if (reponse == Messages::Annuler)
        return;
    const bool tous = reponse == Messages::Oui;
    const Vue& vue = pupitre.emploi.vue;
    if (vue.genre != Vue::Enseignant)
        emit pupitre.Choisir(Vue::Enseignant, Choisi());
    const QStringList noms = tous ? pupitre.choix.Noms() : QStringList{Choisi()};
    if (noms.value(0).isEmpty())
        return Messages::Dire(&pupitre.fenetre, Traduit("La liste n'a aucun enseignant."));
    if (!tous && vue.nom != noms[0])
        emit pupitre.Choisir(Vue::Enseignant, noms[0]);

    std::optional<Sablier> sablier(std::in_place);
    TirageCharges tirage(contexte, charges,
        {
            .tranche = vue.tranche,
            .rattrapages = vue.Mode_Rattrapage,
            .toute_annee = Toute_Annee(),
            .bilan = bilan ? std::optional(intervalle) : std::nullopt,
            .details = avec_details->isChecked(),
            .pdf = Mode_PDF(),
            .dates_visibles = pupitre.affichage.Visibilite_Dates,
        });
    sablier.reset();
    const Serie::Bilan fait = Serie::Pour_Chacun(contexte, &pupitre.fenetre, Traduit("Création Document des: Enseignants"),
        Semestre::Enseignant, noms, [&](const QString& nom) { tirage.Tirer(nom); });
    const QString epoque = bilan ? intervalle.debut.toString("dd/MM/yyyy - ") + intervalle.fin.toString("dd/MM/yyyy") : Epoque();
    panneau.Montrer(bilan ? Rapport::Releve : Rapport::Charges, bilan ? Traduit("Bilan") : contexte.textes.Texte(Numerote::Titre_Charges),
        tirage.lignes,
        tirage.lignes.value(0) + ", " + epoque);   // the last teacher
    QString a_venir;
    if (tirage.a_venir.isValid())   // no box: who pays before the month is over would have it each time
        a_venir = '\n'
            + Traduit("Séances payées avant d'avoir eu lieu, jusqu'au %1 : vérifiez les dates du mémoire.")
                  .arg(Calendrier::Date_Longue(tirage.a_venir, contexte.textes.langue));
    if (fait.Complet())
        Afficher_Message(Traduit("Documents écrits dans") + '\n' + Montrer_Chemin(tirage.Dossier()) + a_venir);
    else if (fait.echecs.empty())   // the teachers from this one on still have their older documents
        Messages::Dire(&pupitre.fenetre, fait.Dire_Arret());
    if (bilan)
        QApplication::beep();
    QStringList anomalies = tirage.anomalies;
    const auto nommer = [&](const char* phrase, QStringList noms, int dits = 8) {
        noms.removeDuplicates();   // some may have been tried again
        if (!noms.isEmpty())       // in its first month a school may have them all here
            anomalies.prepend(Traduit(phrase).arg(noms.mid(0, dits).join(", ") + (noms.size() > dits ? ", …" : "")));
    };
    nommer("Mémoires à 0, sans taux horaire ni présence pointée (voir « Présence Réelle », Paramètres) : %1", tirage.sans_rien, 20);
    nommer("Mémoires à 0, car ni la fiche ni le grade n'ont de taux horaire : %1", tirage.sans_taux, 20);
    nommer("Séances non payées, car aucune présence n'est pointée (voir « Présence Réelle », Paramètres) : %1", tirage.sans_presence);
    if (bilan)
        nommer("Ce dossier a aussi d'autres classeurs, peut-être des mémoires sous d'anciens noms : %1", tirage.Autres_Fichiers());
    nommer("Pas de classeur, car la fiche n'a pas de département ou pas de grade : %1", tirage.sans_classeur);
    Dire_Anomalies(anomalies);
}

// In one box at the end, so that a run over all teachers does not wait at each.
void CommandesCharges::Dire_Anomalies(const QStringList& anomalies)
{
    constexpr int dites = 20;
    if (!anomalies.isEmpty())
        Messages::Dire(&pupitre.fenetre,
            anomalies.mid(0, dites).join('\n') + (anomalies.size() > dites ? QStringLiteral("\n… (%1)").arg(anomalies.size()) : QString()));
}
