#include "exam/reports/Convocations.h"

#include "common/output/Remise.h"
#include "controls/look/KiFlaXP.h"
#include "controls/week/PanneauCommandes.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "exam/printing/PanneauImpression.h"
#include "exam/reports/PanneauConvocations.h"
#include "exam/reports/PanneauStatistiques.h"
#include "exam/window/PanneauChoix.h"
#include "exam/window/Pupitre.h"

#include <QApplication>
#include <QCheckBox>
#include <QClipboard>
#include <QComboBox>
#include <QScopedValueRollback>

namespace Vodura
{
Convocations::Convocations(Pupitre& pupitre, PanneauConvocations& choix, PanneauStatistiques& rapports, const PanneauImpression& impression)
    : pupitre(pupitre), contexte(pupitre.contexte), choix(choix), rapports(rapports), impression(impression)
{
    pupitre.panneau.Ajouter(&choix, PanneauCommandes::Bas);
    pupitre.choix.Ajouter_Role(choix.Chk_Sur, false);
    pupitre.choix.Ajouter_Role(choix.Chk_Res, true);
    choix.Tous->setEnabled(pupitre.Voit_Tout());
    Relier(choix.KiFlaXP10, &KiFlaXP::clicked, &pupitre.fenetre, [this] { Convoquer(); });
    pupitre.clavier.Lier(Qt::Key_Escape, [this] { Proposer_Arret(); });
    connect(&pupitre, &Pupitre::Semaine_Montree, this, [&pupitre, &choix] {
        choix.KiFlaXP10->setEnabled(pupitre.emploi.vue.genre == Vue::Enseignant && !pupitre.emploi.vue.nom.isEmpty());
    });
}

// A letter tells what is stored: it must not leave while the screen shows something else.
void Convocations::Convoquer()
{
    if (Impression_En_Cours)
        return;
    pupitre.Exiger_Enregistre();
    const Devoirs devoirs(contexte, choix.Choix(rapports.Tranche()));
    if (choix.Tous->isChecked())
        return Convoquer_Tous(devoirs);
    const Convocation convocation = devoirs.Construire_Texte_Convocation(pupitre.emploi.vue.nom);
    if (!Remettre(convocation, true))
        Afficher_Message(contexte.textes.Traduire_Mot("Aucune convocation pour %1 dans les semaines cochées").arg(convocation.nom));
}

// Every teacher of the file, whatever the list is narrowed to. Those that it offers are shown in their turn.
void Convocations::Convoquer_Tous(const Devoirs& devoirs)
{
    const Textes& textes = contexte.textes;
    const QStringList noms = Listes::Tous(contexte, Vue::Enseignant, {}), offerts = pupitre.choix.Noms();
    rapports.Vider();
    rapports.Combo5->hide();
    const QScopedValueRollback en_cours(Impression_En_Cours, true);
    for (qsizetype rang = 0; rang < noms.size() && Impression_En_Cours; ++rang) {
        const bool offert = offerts.contains(noms[rang]);
        if (offert)
            emit pupitre.Choisir(Vue::Enseignant, noms[rang]);
        Remettre(devoirs.Construire_Texte_Convocation(noms[rang]), offert);
        QApplication::processEvents();   // Escape is heard
        const QString question = textes.Traduire_Mot("Faut t-il Imprimer Suivant ? %1/%2").arg(rang + 1).arg(noms.size());
        if (Impression_En_Cours && noms.size() > 1)
            Impression_En_Cours = Messages::Demander(&pupitre.fenetre, question, textes.Traduire_Mot("Impression"));
    }
}

// False for a teacher without duties, who gets no letter.
bool Convocations::Remettre(const Convocation& convocation, bool du_departement)
{
    rapports.Ajouter_Lignes(QStringList{convocation.Titre_Enseignant} + convocation.lignes);
    QApplication::clipboard()->clear();
    if (convocation.lignes.isEmpty())
        return false;

    Remise remise{
        .dossier = pupitre.emploi.chemins.Chemin_Convocations,
        .destinataire = convocation.nom,
        .modele = contexte.textes.Mode_Arabe() ? "convocation_ar.rtf" : "",
        .titre = convocation.Titre_Enseignant,
        .courriel = impression.Avec_Mail() ? std::optional(convocation.courriel) : std::nullopt,
        .en_fichier = impression.En_Fichier(),
        .voir = !contexte.Locale,
        .imprimer = !choix.Chk_Modif->isChecked(),
        .lignes = convocation.lignes,
    };
    if (const std::optional<QString> departement = pupitre.choix.Departement(); departement && du_departement)
        remise.titre += "\r\n(" + contexte.textes.Traduire_Mot("Département:") + ' ' + *departement + ')';
    remise.Envoyer(contexte);
    return true;
}

void Convocations::Proposer_Arret()
{
    const Textes& textes = contexte.textes;
    if (Impression_En_Cours
        && Messages::Demander(&pupitre.fenetre, textes.Traduire_Mot("Faut t-il Annuler l'Impression ?"), textes.Traduire_Mot("Impression")))
        Impression_En_Cours = false;
}
}
