#include "exam/editing/Insistance.h"

#include "controls/windows/Messages.h"
#include "platform/Traduction.h"

namespace Vodura
{
Effet Tenter(QWidget* fenetre, const std::function<Effet(bool insiste)>& edit)
{
    const Effet effet = edit(false);
    if (effet.objection.isEmpty())
        return effet;
    const QString titre = Traduit("Attention");
    const QStringList lignes = effet.objection.split('\n');
    if (effet.surmontable)
        return Messages::Demander(fenetre, Messages::Avec_Liste(Traduit("Faut-il le faire quand même ?"), lignes), titre) ? edit(true)
                                                                                                                          : Effet();
    Messages::Avertir(fenetre, lignes.mid(0, 12).join('\n'), titre);
    return {};
}
}
