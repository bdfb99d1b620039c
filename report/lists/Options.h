#pragma once

#include "common/run/Contexte.h"

#include <QDate>

#include <functional>
#include <optional>

// What the reports read of the chooser, as values. Every function of lists/, loads/ and plans/ throws Erreur when it cannot finish.
namespace Rapports
{
// The options that stand beside every report.
struct Generales
{
    int Tranche_Choisie = 0;                   // 0: the whole year
    std::optional<QString> departement = {};   // with "Au Département"
    bool Grouper = true;                       // rows that are alike show once, lectures stand under the category of their class
    bool Par_Categorie = true;                 // "Gr. Classe": the subject lists name categories in place of classes
    bool Gr_Classe = false;                    // what that box said when subjects were last distributed: it groups lectures too
};

// From a day to a day, both included.
struct Periode
{
    QDate debut, fin;

    bool Contient(const QDate& jour) const { return jour.isValid() && debut <= jour && jour <= fin; }
    bool operator==(const Periode&) const = default;
};

// The statuses of teachers, as they are stored.
namespace Statuts
{
inline const QString Permanent = QStringLiteral("PERmanent");
inline const QString Vacataire = QStringLiteral("VACataire");
inline const QString Contractuel = QStringLiteral("CONtractuel");
}

// Long work tells which of its entries it begins, from 1, and stops on the answer false. It may be left empty.
using Suivi = std::function<bool(int rang, int total, const QString& nom)>;
}
