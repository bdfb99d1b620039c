#pragma once

#include "common/run/Frappe.h"

#include <QAbstractItemView>
#include <QElapsedTimer>

// Letters that are typed into a list of people to tick lead to the one whose name begins with them; those of nobody lead to nobody, so that
// Space ticks no other.
class FrappeNoms : public QObject
{
public:
    explicit FrappeNoms(QAbstractItemView* liste);

    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    Frappe::Liste Noms() const;   // the first line stands for nobody
    void Taper(const QString& lettre);
    bool Est_Un_Nom(const QString& texte) const;
    Frappe::Reponse Continuer_Le_Nom(const Frappe::Reponse& personne);
    void Aller(const Frappe::Reponse& reponse);
    void Oublier();

    QAbstractItemView* liste;
    Frappe frappe;
    QElapsedTimer depuis;
    QString tape, avant;           // since the last tick, and before it
    QPersistentModelIndex coche;   // by that one
};
