#include "exam/reports/Convocations.h"

#include "common/output/Tirages.h"
#include "common/school/Alphabet.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/Serie.h"
#include "controls/week/PanneauCommandes.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "exam/printing/PanneauImpression.h"
#include "exam/reports/LettresGardees.h"
#include "exam/reports/PanneauConvocations.h"
#include "exam/reports/PanneauStatistiques.h"
#include "exam/window/PanneauChoix.h"
#include "exam/window/Pupitre.h"
#include "platform/Traduction.h"

#include <QCheckBox>
#include <QComboBox>

namespace Vodura
{
namespace
{
// A notice shows no more than two thirds of a small screen. Whoever isn't named is believed to be told: the others are counted.
QString En_Lignes(QStringList noms)
{
    constexpr int lettres = 80, lignes = 12;
    Ranger_Par(noms, std::identity());
    QString texte;
    for (qsizetype rang = 0; rang < noms.size(); ++rang) {
        const bool suite = rang > 0 && texte.size() - texte.lastIndexOf('\n') + noms[rang].size() < lettres;
        if (!suite && texte.count('\n') == lignes)
            return texte + '\n' + Traduit("… et %1 de plus").arg(noms.size() - rang);
        texte += (suite ? ", " : "\n") + noms[rang];
    }
    return texte;
}
}

Convocations::Convocations(Pupitre& pupitre, PanneauConvocations& choix, PanneauStatistiques& rapports, const PanneauImpression& impression)
    : pupitre(pupitre), contexte(pupitre.contexte), choix(choix), rapports(rapports), impression(impression)
{
    pupitre.panneau.Ajouter(&choix, PanneauCommandes::Bas);
    pupitre.choix.Ajouter_Role(choix.surveillants, false);
    pupitre.choix.Ajouter_Role(choix.responsables, true);
    choix.tous->setEnabled(pupitre.Voit_Tout());
    Relier(choix.convoquer, &KiFlaXP::clicked, &pupitre.fenetre, [this] { Convoquer(); });
    connect(&pupitre, &Pupitre::Semaine_Montree, this, [&pupitre, &choix] {
        choix.convoquer->setEnabled(pupitre.emploi.vue.genre == Vue::Enseignant && !pupitre.emploi.vue.nom.isEmpty());
    });
}

// A letter tells what is stored: it must not leave while the screen shows something else.
void Convocations::Convoquer()
{
    pupitre.Exiger_Enregistre();
    const Devoirs devoirs(contexte, choix.Choix(rapports.Tranche()), Devoirs::Lettre);
    if (choix.tous->isChecked())
        return Convoquer_Tous(devoirs);
    const Convocation convocation = devoirs.Construire_Texte_Convocation(pupitre.emploi.vue.nom);
    rapports.Ajouter_Lignes(QStringList{convocation.Titre_Enseignant} + convocation.lignes);
    const QString texte = convocation.lignes.isEmpty() ? Traduit("Aucune convocation à venir pour %1 dans les semaines cochées")
                                                             .arg(Nom_Montre(contexte, Semestre::Enseignant, convocation.nom))
                                                       : Preparer(convocation, true).Envoyer(contexte);
    Afficher_Message((texte + Retirer_Anciennes()).trimmed());
}

// Every teacher of the file who has duties, whatever the list is narrowed to.
void Convocations::Convoquer_Tous(const Devoirs& devoirs)
{
    const QStringList offerts = pupitre.choix.Noms();
    QStringList convoques;
    rapports.Vider();
    rapports.choix_enseignant->hide();
    for (const QString& nom : Listes::Tous(contexte, Vue::Enseignant, {})) {
        const Convocation convocation = devoirs.Construire_Texte_Convocation(nom);
        rapports.Ajouter_Lignes(QStringList{convocation.Titre_Enseignant} + convocation.lignes);
        if (!convocation.lignes.isEmpty())
            convoques << nom;
    }
    if (impression.Avec_Mail() && !convoques.isEmpty()   // no mail can be taken back
        && !Messages::Demander(&pupitre.fenetre, Traduit("Envoyer les convocations par courrier ? Enseignants : %1").arg(convoques.size())))
        return;
    int faites = 0;   // a letter that was opened to be changed may have been closed without being printed
    const Serie::Bilan bilan
        = Serie::Pour_Chacun(contexte, &pupitre.fenetre, Traduit("Convocations"), Semestre::Enseignant, convoques, [&](const QString& nom) {
              const Remise remise = Preparer(devoirs.Construire_Texte_Convocation(nom), offerts.contains(nom));
              faites += !remise.Envoyer(contexte, true).isEmpty();
          });
    QString texte = Traduit("Convocations faites : %1 sur %2").arg(faites).arg(convoques.size());
    if (impression.En_Fichier() && faites > 0)
        texte += '\n' + Montrer_Chemin(Dossier() + choix.Choix(rapports.Tranche()).Dossier());
    texte += Retirer_Anciennes();
    if (bilan.arretee && bilan.echecs.empty())   // in a box that stays: it tells who has had his letter
        Messages::Dire(&pupitre.fenetre, texte + '\n' + bilan.Dire_Arret());
    else
        Afficher_Message(texte);
}

QString Convocations::Dossier() const
{
    return pupitre.emploi.dossier + "/Convocations";
}

// Whoever finds his old letter there would come.
QString Convocations::Retirer_Anciennes() const
{
    if (!pupitre.Voit_Tout())
        return {};
    const LettresGardees lettres = LettresGardees::Trier(contexte, Dossier(), pupitre.emploi.vue.tranche, choix.tous->isChecked());
    if (!lettres.restees.isEmpty())
        Messages::Avertir(&pupitre.fenetre,
            Messages::Avec_Liste(
                Traduit("Ces lettres ne valent plus, mais n'ont pas pu être enlevées de %1 :").arg(Montrer_Chemin(Dossier())),
                lettres.restees));
    QString texte;
    for (const auto& [phrase, noms] : {std::pair("Anciennes lettres enlevées, car elles ne valent plus :", lettres.retirees),
             {"Lettres du dossier à refaire ou à enlever, car leurs examens ont changé :", lettres.perimees}})
        if (!noms.isEmpty())
            texte += '\n' + Traduit(phrase) + En_Lignes(noms);
    return texte;
}

Remise Convocations::Preparer(const Convocation& convocation, bool du_departement) const
{
    const ChoixDevoirs choisis = choix.Choix(rapports.Tranche());
    Remise remise{
        .dossier = Dossier() + choisis.Dossier(),
        .destinataire = convocation.nom,
        .modele = contexte.textes.Mode_Arabe() ? "convocation_ar.rtf" : "",
        .titre = convocation.Titre_Enseignant,
        .courriel = impression.Avec_Mail() ? std::optional(convocation.courriel) : std::nullopt,
        .en_fichier = impression.En_Fichier(),
        .voir = !contexte.Locale,
        .imprimer = !choix.a_modifier->isChecked(),
        .filigrane = LettresGardees::Filigrane_Pour(contexte, convocation, choisis),
        .lignes = convocation.lignes,
    };
    if (const std::optional<QString> departement = pupitre.choix.Departement(); departement && du_departement)
        remise.titre += QStringLiteral("\r\n(%1 %2)")   // the letter is Arabic or French, whatever the interface
                            .arg(contexte.textes.Mode_Arabe() ? Traduit("Département:") : QStringLiteral("Département:"), *departement);
    return remise;
}
}
