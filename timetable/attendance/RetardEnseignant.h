#pragma once

#include "platform/Base.h"
#include "common/school/SeancePointee.h"

// Minutes that a teacher came late to a session and left before its end.
struct RetardEnseignant
{
    int apres = 0, avant = 0;

    // Zeros when nothing is recorded.
    static RetardEnseignant Lire(const Base& base, const QString& enseignant, const SeancePointee& seance);

    bool operator==(const RetardEnseignant&) const = default;

    void Enregistrer(Base& base, const QString& enseignant, const SeancePointee& seance) const;   // zeros erase it
};
