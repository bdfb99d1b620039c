#pragma once

#include "common/run/Contexte.h"
#include "common/school/Etablissement.h"

// The Arabic texts of the suite speak of a faculty's students. Those of a lycée are pupils, in the same sentences.
namespace Eleves
{
inline QString Dire(QString texte)   // "قائمة الطلبة" gives "قائمة التلاميذ"
{
    return texte.replace("طلبة", "تلاميذ").replace("طالب", "تلميذ");
}

inline QString Relire(QString texte)   // … and back: what an office has exported comes back in its lists
{
    return texte.replace("تلاميذ", "طلبة").replace("تلميذ", "طالب");
}

inline bool A_Dire(const Contexte& contexte)
{
    return contexte.textes.Mode_Arabe() && !contexte.etablissement.Est_Superieur();
}
}
