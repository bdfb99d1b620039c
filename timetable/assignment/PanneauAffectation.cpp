#include "timetable/assignment/PanneauAffectation.h"

#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "timetable/window/PanneauChoix.h"
#include "controls/week/PanneauCommandes.h"
#include "timetable/window/Pupitre.h"

#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>

PanneauAffectation::PanneauAffectation(Pupitre& pupitre)
    : pupitre(pupitre), affecteur(pupitre.contexte, pupitre.conflits, pupitre.emploi.vue, pupitre.emploi.grille, pupitre.emploi.semaine)
{
    Construire();
    pupitre.panneau.Ajouter(cadre, PanneauCommandes::Choix);
    cadre->hide();

    QWidget* const fenetre = &pupitre.fenetre;
    Relier(affecter_enseignants, &KiFlaXP::clicked, fenetre, [this] {
        Completer("Séances pourvues d'un enseignant : %1 sur %2", [this] {
            return affecteur.Affecter_Enseignants({affectes_seuls->isChecked(), grade_exige->currentText()});
        });
    });
    Relier(affecter_salles, &KiFlaXP::clicked, fenetre, [this] {
        Completer(
            "Séances pourvues d'une salle : %1 sur %2", [this] { return affecteur.Affecter_Salles(this->pupitre.choix.Filtre().zone); });
    });
    Relier(satisfaire_souhaits, &KiFlaXP::clicked, fenetre, [this] {
        int deplacees = 0;
        if (Affecter(false, [&] { return deplacees = affecteur.Satisfaire_Souhaits(); }))
            Afficher_Message(Traduit("Séances déplacées : %1").arg(deplacees));
    });
    Relier(&pupitre, &Pupitre::Semaine_Montree, fenetre, [this] { Permettre(); });
}

void PanneauAffectation::Construire()
{
    affecter_enseignants = new KiFlaXP("KiFlaXP14", "Aff. Ens.");
    affecter_salles = new KiFlaXP("KiFlaXP13", "Aff. Salles");
    satisfaire_souhaits = new KiFlaXP("KiFlaXP22", "Satisfaire Ens.");
    affectes_seuls = Nomme<QCheckBox>("Chk_Spec", "Ens. Affectés Uniqt");
    affectes_seuls->setChecked(true);
    grade_exige = Nomme<QComboBox>("CbGrade");
    grade_exige->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    for (QWidget* bouton : {affecter_salles, affecter_enseignants})
        bouton->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);   // each takes half of the panel
    for (QWidget* controle : std::initializer_list<QWidget*>{affecter_salles, affecter_enseignants, satisfaire_souhaits, grade_exige})
        controle->setFixedHeight(25);   // all four lines fit into the strip under the grid
    for (QWidget* bouton : std::initializer_list<QWidget*>{affecter_salles, affecter_enseignants, satisfaire_souhaits, affectes_seuls})
        bouton->setFocusPolicy(Qt::TabFocus);   // the name that is typed next goes to the list of names

    cadre = Nomme<QWidget>("Frame12");
    auto* lignes = new QGridLayout(cadre);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(Apparence::Pas);
    lignes->addWidget(affecter_enseignants, 0, 0);
    lignes->addWidget(affecter_salles, 0, 1);
    lignes->addWidget(satisfaire_souhaits, 1, 0, 1, 2);
    lignes->addWidget(affectes_seuls, 2, 0, 1, 2);
    lignes->addWidget(grade_exige, 3, 0, 1, 2);
}

// What the other views show cannot be stored, and in a teacher's week every session has its teacher.
void PanneauAffectation::Permettre()
{
    const EmploiMontre& emploi = pupitre.emploi;
    const Vue& vue = emploi.vue;
    const bool parait = vue.Chk_Dido && cadre->isHidden();
    cadre->setVisible(vue.Chk_Dido);
    const bool modifiable = vue.genre == Vue::Classe || vue.genre == Vue::Enseignant;
    cadre->setEnabled(modifiable && pupitre.contexte.Locale && !vue.Mode_Rattrapage && !vue.nom.isEmpty() && !emploi.Consultation());
    for (QWidget* controle : std::initializer_list<QWidget*>{affecter_enseignants, affectes_seuls, grade_exige})
        controle->setEnabled(vue.genre == Vue::Classe);
    if (parait)
        Remplir_Grades();
}

void PanneauAffectation::Remplir_Grades()
{
    QStringList titres{QString()};
    for (const Ligne& ligne : pupitre.contexte.base.Lire("SELECT `TitreL` FROM `Grade` WHERE `TitreL`<>'' ORDER BY rowid"))
        titres << ligne.Texte(0);
    Remplir(grade_exige, titres);
}

void PanneauAffectation::Completer(const char* phrase, const std::function<BilanPlacement()>& travail)
{
    std::optional<BilanPlacement> bilan;
    Affecter(true, [&] {
        bilan = travail();
        return bilan->faits;
    });
    if (bilan)
        Afficher_Bilan(phrase, *bilan);
}

// When a run stops half way, what it has done waits for "Valider" or "Annuler" like the whole would.
bool PanneauAffectation::Affecter(bool verrouiller, const std::function<int()>& travail)
{
    int changees = 0;
    const bool abouti = Messages::Proteger(&pupitre.fenetre, [&] {
        const Sablier sablier;
        changees = travail();
    });
    if (verrouiller || changees > 0 || !abouti)
        pupitre.fLock();
    emit pupitre.Montrer_Semaine();
    return abouti;
}
