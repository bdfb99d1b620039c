#include "controls/output/CaseFichier.h"

CaseFichier::CaseFichier(Reglages& reglages, const Cle<bool>& cle)
{
    setObjectName("Opt_File");
    setChecked(reglages.Lire(cle));
    connect(this, &QCheckBox::toggled, this, [&reglages, cle](bool oui) { reglages.Ecrire(cle, oui); });
}
