#include "controls/forms/BarreEnregistrements.h"

#include "controls/forms/Navigateur.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "platform/Erreur.h"
#include "platform/Traduction.h"

#include <QBoxLayout>
#include <QToolButton>

BarreEnregistrements::BarreEnregistrements(QWidget* fenetre, const Actes& actes)
    : datPrimaryRS(new Navigateur("datPrimaryRS", Traduit("Enregistrement : ")))
{
    setObjectName("picButtons");
    const struct
    {
        const char *nom, *texte, *icone;
        std::function<void()> acte;
    } commandes[] = {
        {"cmdAdd", "&Ajouter", "ajouter", actes.ajouter},
        {"cmdUpdate", "&Mettre à jour", "valider", actes.mettre_a_jour},
        {"cmdDelete", "&Supprimer", "supprimer", actes.supprimer},
        {"cmdRefresh", "Actualise&r", "actualiser", actes.actualiser},
        {"cmdClose", "&Fermer", "fermer", [fenetre] { fenetre->close(); }},
    };
    auto* boutons = new QHBoxLayout;
    for (const auto& commande : commandes) {
        auto* bouton = new KiFlaXP(commande.nom, Traduit(commande.texte), commande.icone);
        Relier(bouton, &KiFlaXP::clicked, fenetre, commande.acte);
        boutons->addWidget(bouton);
    }
    auto* colonne = new QVBoxLayout(this);
    colonne->setContentsMargins({});
    colonne->addWidget(datPrimaryRS);
    colonne->addLayout(boutons);

    // Held down, the arrows run through a long table.
    for (const char* nom : {"datPrimaryRS_Precedent", "datPrimaryRS_Suivant"}) {
        auto* fleche = datPrimaryRS->findChild<QToolButton*>(nom);
        fleche->setAutoRepeat(true);
        fleche->setAutoRepeatInterval(20);
    }
    Relier(datPrimaryRS, &Navigateur::Choisie, fenetre, [this, aller = actes.aller](int rang) {
        try {
            aller(rang);
        } catch (const Erreur& erreur) {
            for (QToolButton* fleche : datPrimaryRS->findChildren<QToolButton*>())
                fleche->setDown(false);   // or it would repeat behind the message
            throw Erreur(Erreur_De_Donnees(erreur.Texte()));
        }
    });
}

void BarreEnregistrements::Montrer(int rang, int nombre)
{
    datPrimaryRS->Montrer(rang, nombre);
}

QString BarreEnregistrements::Erreur_De_Donnees(const QString& raison)
{
    return Traduit("La valeur est refusée : ") + raison;
}
