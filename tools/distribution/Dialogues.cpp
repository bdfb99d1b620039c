#include "tools/distribution/Dialogues.h"

#include "common/school/Etablissement.h"
#include "common/school/RetouchesPlans.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Suppression.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QClipboard>

namespace Distribution
{
void Afficher_Etablissement(QWidget* fenetre, const Contexte& contexte)
{
    if (const QString& nom = contexte.etablissement.Nom_Montre(contexte.textes.Mode_Arabe()); !nom.isEmpty())
        fenetre->setWindowTitle(fenetre->windowTitle() + " - " + nom);
}

bool Quitter_Les_Marques(QWidget* fenetre, bool en_attente, const std::function<void()>& enregistrer)
{
    return !en_attente || Messages::Peut_Quitter(fenetre, enregistrer, Traduit("Voulez-vous enregistrer les cases modifiées ?"));
}

std::optional<NomsColles> Lire_Noms_Colles(QWidget* fenetre)
{
    const NomsColles colles(QApplication::clipboard()->text());
    if (!colles.Vide())
        return colles;
    Messages::Dire(fenetre, Messages::Avec_Liste(Traduit("Copiez d'abord une liste de noms, un par ligne."), colles.remarques));
    return {};
}

bool Confirmer_Renommages(QWidget* fenetre, const Base& base, const std::vector<Renommage>& renommages)
{
    QStringList lignes;
    for (const Renommage& renommage : renommages)
        lignes << Traduit("« %1 » devient « %2 »").arg(renommage.enseignant.nom, renommage.nom);
    const QString question = Traduit("Ces enseignants changent de nom, et de nom arabe, dans tout l'emploi du temps :");
    return lignes.isEmpty() || Messages::Confirmer(fenetre, Messages::Avec_Liste(question, lignes) + Et_Copie(base), true);
}

bool Confirmer_Specialistes(QWidget* fenetre, const Base& base, const QStringList& noms, const QString& matiere)
{
    QStringList lignes;
    QHash<QString, QString> connus;
    for (const Enseignant& enseignant : Lire_Enseignants(base))
        connus.insert(Cle_Enseignant(enseignant.nom), Montre_Ici(enseignant));
    for (const QString& nom : noms)
        if (!nom.isEmpty())
            lignes << connus.value(Cle_Enseignant(nom), Traduit("%1 (à créer)").arg(nom));
    const QString question = Traduit("Ces %1 enseignants auront la spécialité « %2 » :").arg(QString::number(lignes.size()), matiere);
    return lignes.isEmpty() || Messages::Confirmer(fenetre, Messages::Avec_Liste(question, lignes) + Et_Copie(base), true);
}

bool Confirmer_Effacement(QWidget* fenetre, const Base& base, size_t lignes)
{
    return lignes <= 1 || Messages::Confirmer(fenetre, Traduit("Effacer les cases de %1 enseignants ?").arg(lignes) + Et_Copie(base), true);
}

bool Confirmer_Annulation(QWidget* fenetre)
{
    return Messages::Demander(fenetre, Traduit("Vous Voulez Effacer les derniers Changements"));
}

void Dire_Collage(QWidget* fenetre, const QStringList& remarques)
{
    const QString fait = Traduit("La liste de noms est enregistrée.");
    if (remarques.isEmpty())
        Afficher_Message(fait);
    else
        Messages::Avertir(fenetre, Messages::Avec_Liste(fait, remarques));
}
}
