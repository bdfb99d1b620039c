#include "common/sessions/CopieSemaine.h"

#include "common/sessions/TypesSeance.h"
#include "platform/Fichiers.h"

namespace
{
constexpr QLatin1String fichier("Seine.tmp"), fin_de_ligne("\r\n");
}

QString CopieSemaine::Ecrire(const std::vector<Seine>& cellules)
{
    QString copie;
    for (const Seine& seine : cellules)
        for (int index = 0; index < Seine::nombre; ++index)
            copie += seine[index] + fin_de_ligne;
    return copie;
}

std::optional<std::vector<Seine>> CopieSemaine::Lire(const QString& copie, size_t nombre)
{
    const QStringList lignes = copie.split(fin_de_ligne);
    if (lignes.size() != qsizetype(nombre) * Seine::nombre + 1)   // nothing follows the end of the last line
        return {};
    std::vector<Seine> cellules(nombre);
    auto ligne = lignes.begin();
    for (Seine& seine : cellules) {
        for (int index = 0; index < Seine::nombre; ++index)
            seine.Set_Seine(index, *ligne++);
        if (seine.Numero_Type() < 0 || seine.Numero_Type() > TypesSeance::nombre)
            return {};
    }
    return cellules;
}

// An empty line ends the file.
void CopieSemaine::Garder(const QString& copie)
{
    Fichiers::Ecrire_Texte(Fichiers::Chemin(fichier), copie + fin_de_ligne);
}

QString CopieSemaine::Reprendre()
{
    const QString chemin = Fichiers::Trouver(fichier);
    const QString contenu = chemin.isEmpty() ? QString() : Fichiers::Lire_Texte(chemin);
    return contenu.endsWith(fin_de_ligne) ? contenu.chopped(fin_de_ligne.size()) : contenu;
}
