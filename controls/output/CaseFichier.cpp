#include "controls/output/CaseFichier.h"

#include "platform/Traduction.h"

CaseFichier::CaseFichier(Reglages& reglages, const Cle<bool>& cle) : QCheckBox(Traduit("en Fichier"))
{
    setObjectName("Opt_File");
    setChecked(reglages.Lire(cle));
    connect(this, &QCheckBox::toggled, this, [&reglages, cle](bool oui) { reglages.Ecrire(cle, oui); });
}
