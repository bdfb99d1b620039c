#pragma once

#include "common/run/Contexte.h"

#include <QDialog>

class QListWidget;

// Which teachers of a session were absent, or present, when it has several: those that are ticked when it closes.
class Abs_Ens : public QDialog
{
    Q_OBJECT

public:
    // `notes`: who is recorded already. Only some users may take that back.
    Abs_Ens(const Contexte& contexte, const QStringList& proposes, const QStringList& notes = {}, QWidget* parent = nullptr);

    QStringList Choisis() const;

    // Opens the window at the pointer. Nothing when it was closed without "Ok".
    static std::optional<QStringList> Demander(
        const Contexte& contexte, const QStringList& proposes, const QStringList& notes, bool presents, QWidget* parent);

private:
    QStringList proposes;
    QListWidget* liste_enseignants;
};
