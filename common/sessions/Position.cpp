#include "common/sessions/Position.h"

Position Position::De_Code(const QString& code)
{
    for (int jour = 1; jour <= 7; ++jour) {
        const QStringView nom(jours_francais[size_t(jour)]);
        if (code.startsWith(nom))
            return {jour, QStringView(code).mid(nom.size()).toInt()};
    }
    return {};
}

QString Position::Code() const
{
    return jour == 0 ? QString() : Jour() + QString::number(rangee);
}

const FormeSemaine& Forme(CodeSemaine code)
{
    return formes_semaine[size_t(code)];
}

const FormeSemaine& Forme(const QString& texte)
{
    for (const FormeSemaine& forme : formes_semaine)
        if (texte == QStringView(forme.texte))
            return forme;
    return formes_semaine[0];
}
