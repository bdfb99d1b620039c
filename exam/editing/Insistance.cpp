#include "exam/editing/Insistance.h"

#include "controls/windows/Messages.h"
#include "platform/Traduction.h"

namespace Vodura
{
Effet Tenter(QWidget* fenetre, const std::function<Effet(bool insiste)>& edit)
{
    const QString titre = Traduit("Attention");
    Effet effet = edit(false);
    if (!effet.objection.isEmpty() && effet.surmontable) {
        const QString question = Messages::Avec_Liste(Traduit("Faut-il le faire quand même ?"), effet.objection.split('\n'));
        if (!Messages::Demander(fenetre, question, titre))
            return {};
        effet = edit(true);
    }
    if (effet.objection.isEmpty())
        return effet;
    Messages::Avertir(fenetre, effet.objection.split('\n').mid(0, 12).join('\n'), titre);
    return {};
}
}
