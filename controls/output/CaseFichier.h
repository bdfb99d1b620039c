#pragma once

#include "common/output/Remise.h"

#include <QCheckBox>

// "en Fichier" beside "Imprimer", as it was chosen last.
class CaseFichier : public QCheckBox
{
public:
    explicit CaseFichier(Reglages& reglages, const Cle<bool>& cle = Remise::Choix_Fichier);
};
