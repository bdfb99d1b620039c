#pragma once

#include "platform/Fichiers.h"
#include "program/Programme.h"
#include "skin/SKin.h"

#include <QLabel>
#include <QTimer>
#include <QVBoxLayout>

// A window that writes down what its start has given it, into "etat" of the program folder.
class FenetreSpecimen : public QWidget
{
public:
    FenetreSpecimen(Contexte& contexte, const LigneCommande& ligne)
    {
        setWindowTitle("Spécimen");
        auto* Label1 = new QLabel("Bonjour");
        Label1->setObjectName("Label1");
        (new QVBoxLayout(this))->addWidget(Label1);
        Preparer(this, contexte, "Specimen");

        if (ligne.Contient("Panne"))
            QTimer::singleShot(0, this, [] { throw Erreur("panne imprévue"); });
        QTimer::singleShot(0, this, [this, Label1, &contexte] {
            const Utilisateur& qui = contexte.utilisateur;
            QStringList etat{qui.User, qui.Priviligie() ? "niveau " + QString::number(qui.Niveau_Privilege) : "ordinaire", Label1->text()};
            for (const auto& [vrai, mot] : {std::pair{contexte.Locale, "locale"}, {findChild<SKin*>() != nullptr, "skin"}})
                if (vrai)
                    etat << mot;
            Fichiers::Ecrire(Fichiers::Chemin("etat"), etat.join(", ").toUtf8());
        });
    }
};
