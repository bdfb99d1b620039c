#include "timetable/loads/ActesCharges.h"

#include "common/run/Cles.h"
#include "controls/windows/Messages.h"
#include "timetable/loads/CadreCharge.h"
#include "timetable/loads/PanneauPedagogie.h"
#include "timetable/loads/TextesCharge.h"
#include "timetable/printing/TextesPage.h"
#include "controls/forms/Controles.h"
#include "controls/week/BarreEmploi.h"
#include "controls/week/PanneauCommandes.h"
#include "timetable/window/Pupitre.h"

#include <QLabel>

ActesCharges::ActesCharges(Pupitre& pupitre, std::function<bool()> en_fichier)
    : pupitre(pupitre), contexte(pupitre.contexte), charges(contexte), commandes(pupitre, charges, std::move(en_fichier)),
      cadre(new CadreCharge), pedagogie(new PanneauPedagogie(pupitre))
{
    pupitre.barre.Ajouter_Cadre(cadre);
    pupitre.panneau.Ajouter(pedagogie, PanneauCommandes::Choix);
    cadre->hide();
    pedagogie->hide();
    Relier(&pupitre, &Pupitre::Emploi_Affiche, &pupitre.fenetre, [this] {
        try {
            Afficher_Charges();
        } catch (...) {   // the figures of the teacher before must not be taken for this one's
            cadre->hide();
            pedagogie->hide();
            throw;
        }
    });
}

ChargesEnseignant ActesCharges::Calculer(const QString& enseignant, int tranche)
{
    return charges.Calculer(enseignant, {1, 2, Charge::Annee, tranche});
}

ChargeImprimee ActesCharges::Charge_Imprimee(const QString& enseignant, int tranche)
{
    const ChargesEnseignant calculees = Calculer(enseignant, tranche);
    if (!charges.Anomalie(calculees.dossier, calculees[Charge::Annee]).isEmpty())
        return {};   // nobody signs figures that the grade makes wrong
    return TextesCharge(contexte).Cadre(calculees, Periode(tranche));
}

void ActesCharges::Afficher_Charges()
{
    const Vue& vue = pupitre.emploi.vue;
    // A student may bear the name of a teacher.
    if (vue.genre != Vue::Enseignant || vue.nom.isEmpty() || vue.Mode_Examen() || contexte.utilisateur.Est_Etudiant()) {
        cadre->hide();
        pedagogie->hide();
        montre.clear();
        return;
    }

    const ChargesEnseignant enseignant = Calculer(vue.nom, vue.tranche);
    const ChargeImprimee textes = TextesCharge(contexte).Cadre(enseignant, Periode(vue.tranche));
    const QString anomalie = charges.Anomalie(enseignant.dossier, enseignant[Charge::Annee]);
    for (const int numero : {1, 2}) {
        auto* titre = cadre->findChild<QLabel*>(Nom_Element("CTxt1", 3 + numero));
        titre->setText(Nom_Periode_Chargee(pupitre.emploi, numero, contexte.textes.langue, titre->text()));
    }
    cadre->Montrer(textes, contexte.reglages.Lire(Cles::TPVisible), anomalie);
    cadre->setVisible(contexte.reglages.Lire(Cles::CVisible));
    pedagogie->Afficher_Charge_Pedagogie(enseignant.dossier, textes);
    pedagogie->setVisible(!vue.Chk_Dido);
    if (std::exchange(montre, vue.nom) != vue.nom)
        commandes.Suivre(enseignant);
}
