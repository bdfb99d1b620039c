#pragma once

#include "common/run/Frappe.h"

#include <QAbstractItemView>
#include <QElapsedTimer>

// Letters that are typed into a list of people to tick lead to the one whose name begins with them; those of nobody lead to nobody, so that
// Space ticks no other.
class FrappeNoms : public QObject
{
public:
    // `entiers`: names like "GL6 E" are typed to their end, and a blank with which one goes on ticks nobody.
    explicit FrappeNoms(QAbstractItemView* liste, bool entiers = false);

    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    Frappe::Liste Noms() const;   // the first line stands for nobody
    void Taper(const QString& lettre);
    void Repondre(const Frappe::Reponse& autre);
    int Suite_Du_Nom(bool quelqu_un_d_autre) const;
    QVariantList Coches() const;   // of the line of `coche`
    void Aller(const Frappe::Reponse& reponse);
    void Oublier();

    QAbstractItemView* liste;
    bool entiers;
    Frappe frappe;
    QElapsedTimer depuis;
    QString tape, avant;            // since the last tick, and before it
    QPersistentModelIndex coche;    // by that one
    QVariantList autres_coches;     // of its line: without that tick, or with it while `continue_le_nom`
    bool continue_le_nom = false;   // what is typed goes on with the ticked name
};
