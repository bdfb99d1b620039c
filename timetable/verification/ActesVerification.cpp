#include "timetable/verification/ActesVerification.h"

#include "controls/forms/Controles.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "timetable/reports/PanneauStatistiques.h"
#include "timetable/verification/Occupation.h"
#include "timetable/verification/VerificationTotale.h"
#include "timetable/window/PanneauChoix.h"
#include "timetable/window/Pupitre.h"
#include "controls/week/PanneauCommandes.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QElapsedTimer>
#include <QTime>
#include <QToolButton>

ActesVerification::ActesVerification(Pupitre& pupitre)
    : pupitre(pupitre), verifier_enseignants(Ajouter_Bouton("VerifEns", Vue::Enseignant)),
      verifier_salles(Ajouter_Bouton("VerifSalle", Vue::Salle))
{
    connect(&pupitre, &Pupitre::Semaine_Montree, this, &ActesVerification::Permettre);
    Permettre();
    Ajouter_Commande();
}

void ActesVerification::Ajouter_Commande()
{
    auto* verifier_tout = new KiFlaXP("KiFlaXP5", "Vérification Totale");
    avec_correction = Nomme<QCheckBox>("Chk_Corection", "Cor.");
    auto* commande = new QWidget;
    auto* ligne = new QHBoxLayout(commande);
    ligne->setContentsMargins(0, 0, 0, 0);
    ligne->addWidget(verifier_tout, 1);
    ligne->addWidget(avec_correction);
    pupitre.statistiques.Ajouter(commande, PanneauStatistiques::Verification);

    Relier(verifier_tout, &KiFlaXP::clicked, &pupitre.fenetre, [this] { Verifier_Tout(); });
    connect(&pupitre.statistiques, &PanneauStatistiques::Ouvert, this,
        [this] { avec_correction->setEnabled(Listes::Completes(pupitre.contexte)); });
}

// Everybody who has the panel may look; records are changed only by those who see the whole school.
void ActesVerification::Verifier_Tout()
{
    Contexte& contexte = pupitre.contexte;
    const Vue& vue = pupitre.emploi.vue;
    PanneauStatistiques& panneau = pupitre.statistiques;
    const Sablier sablier;
    QElapsedTimer horloge;
    horloge.start();
    panneau.Montrer(Rapport::Verification, Traduit("Vérification Totale"), {}, pupitre.emploi.Tranche().Nom_Montre(contexte.textes.langue));

    const Listes::Filtre filtre = pupitre.choix.Filtre();
    const bool corriger = Listes::Completes(contexte);
    const DemandeVerification demande{
        .tranche = vue.tranche,
        .classes = Listes::Tous(contexte, Vue::Classe, {}),
        .salles = Listes::Tous(contexte, Vue::Salle, {}),
        .enseignants = Listes::Tous(contexte, Vue::Enseignant, filtre),
        .Normaliser = corriger,
        .Chk_Corection = corriger && avec_correction->isChecked(),
    };
    const QStringList lignes = Verification_Totale(contexte, demande).lignes;
    panneau.Ajouter_Lignes(lignes);
    panneau.Aller_A(int(lignes.size()) - 1);
    panneau.Avancement(QTime(0, 0).addMSecs(int(horloge.elapsed())).toString("hh:mm:ss"));
}

QToolButton* ActesVerification::Ajouter_Bouton(const QString& nom, Vue::Genre genre)
{
    QToolButton* bouton = Panneau::Bouton_Verifier(nom);
    pupitre.choix.Ajouter(bouton, genre);
    Relier(bouton, &QToolButton::clicked, &pupitre.fenetre, [this] { Verifier(); });
    return bouton;
}

// Pressed again, the button brings the timetable back.
void ActesVerification::Verifier()
{
    EmploiMontre& emploi = pupitre.emploi;
    Contexte& contexte = pupitre.contexte;
    Permettre();   // the button stays down only once the cells are there
    if (emploi.Occupation)
        return emit pupitre.Afficher_Emploi();
    const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, emploi.vue);
    Montrer_Occupation(*semestre, contexte.noms, emploi.vue, Traduit("Conflit !"), emploi.semaine);
    emploi.Occupation = true;
    emit pupitre.Montrer_Semaine();
}

void ActesVerification::Permettre()
{
    const EmploiMontre& emploi = pupitre.emploi;
    for (const auto& [bouton, genre] : {std::pair{verifier_enseignants, Vue::Enseignant}, {verifier_salles, Vue::Salle}}) {
        bouton->setEnabled(emploi.vue.genre == genre && !emploi.vue.nom.isEmpty() && !emploi.vue.Mode_Examen());
        bouton->setChecked(emploi.vue.genre == genre && emploi.Occupation);
    }
}
