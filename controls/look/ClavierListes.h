#pragma once

#include "common/run/Frappe.h"

#include <QComboBox>
#include <QElapsedTimer>
#include <QPointer>

class QAbstractItemView;
class QKeyEvent;

// The keys of every drop-down list, open or closed: `Frappe` tells which line the letters mean. Tab takes the marked line of an open list,
// and goes on. The wheel passes over a closed one: it chooses nothing there, and doesn't take the keyboard to it.
class ClavierListes : public QObject
{
public:
    using QObject::QObject;
    // Property of a list that only shows another page: while it has the keyboard, the wheel turns it.
    static constexpr const char* a_la_molette = "a_la_molette";

    void Suivre(QWidget* controle);   // a list, or the lines that it drops down
    // Says beside a list why it chose nobody, and keeps it until letters lead to a name: who didn't look is told once more.
    static void Expliquer(QComboBox* liste, const QString& texte);
    static QString Explication(const QComboBox* liste);
    static bool Choisit();   // a letter is choosing right now, and others may follow

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    static void Rappeler(QComboBox* liste);   // once it is left
    bool Frapper(QComboBox* liste, QAbstractItemView* ouverte, QKeyEvent* touche);
    bool Quitter(QComboBox* liste, QAbstractItemView* ouverte, QKeyEvent* tabulation);

    QPointer<QComboBox> tapee;   // where letters were typed last
    Frappe frappe;
    QElapsedTimer depuis;   // since the last one
};
