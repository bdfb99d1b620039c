#pragma once

#include "common/run/Textes.h"
#include "common/school/Examens.h"
#include "common/school/Horaires.h"

namespace Vodura
{
// The sessions of the exam weeks or of the control weeks, as they are stored and edited. All days have the same hours.
struct HorairesExamens
{
    static constexpr int rangees = Examens::rangees;

    std::array<int, 6> nombres{1, 1, 1, 1, 1, 1};   // sessions of Monday to Saturday
    std::array<Horaire, rangees> heures;            // as many count as Monday has sessions
    QString apres_midi = "12h00";                   // when it starts

    static HorairesExamens Lire(const Base& base, bool controle);

    // The first row, from 0, that lacks an hour, or that counts and does not run from one time of day to a later one.
    std::optional<int> Rangee_Fausse() const;
    // Takes what is stored by now where nothing was entered over `lus`. False when somebody has changed an entered value too: `lus` then
    // tells his.
    bool Concilier(HorairesExamens& lus, const HorairesExamens& stockes);
    // All or nothing. Stored rows past Monday's sessions stay as they are.
    void Enregistrer(Base& base, bool controle) const;
};

// Tells that another station has changed `quoi` while its dialog was open, and that a second try replaces it.
QString Dire_Devance(const QString& quoi);
}
