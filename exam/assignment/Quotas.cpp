#include "exam/assignment/Quotas.h"

#include "common/tables/FichiersBase.h"

#include <QCollator>
#include <QRegularExpression>
#include <QSet>

#include <cmath>

namespace Vodura
{
namespace
{
constexpr int grades_calcules = 18;
constexpr double plus_grand_coefficient = 100;
}

int Calculer_Nbr_Surveillances(double heures, double coefficient)
{
    return int(std::clamp(std::floor(float(heures) * coefficient), -32768.0, 32766.0)) + 1;   // what the column holds
}

std::optional<double> Lire_Coefficient(const QString& texte)
{
    static const QRegularExpression nombre(R"(^(\d+\.?\d*|\.\d+)$)");
    const QString lu = QString(texte).remove(' ').replace(',', '.');
    if (!nombre.match(lu).hasMatch() || lu.toDouble() > plus_grand_coefficient)
        return {};
    return lu.toDouble();
}

int Appliquer_Coefficient(Base& base, double coefficient)
{
    FichiersBase::Copier_Securite(base);   // somebody may have typed other quotas
    std::vector<QVariantList> quotas;
    base.Transaction([&] {
        for (const Ligne& grade : base.Lire("SELECT `Titre`, `ChargeH` FROM `Grade` ORDER BY `Titre`"))
            if (grade.Rang() < grades_calcules && !grade.Nulle("ChargeH"))
                quotas.push_back({Calculer_Nbr_Surveillances(grade.Reel("ChargeH"), coefficient), grade.Valeur("Titre")});
        base.Ecrire_Tout("UPDATE `Grade` SET `Surveillance`=? WHERE `Titre` IS ?", quotas);
    });
    return int(quotas.size());
}

std::vector<Surveillant> Compter_Surveillances(const Base& base, const std::vector<Examen>& examens)
{
    QHash<QString, int> quotas, donnees;   // by folded name
    for (const Ligne& grade : base.Lire("SELECT `Titre`, `Surveillance` FROM `Grade`"))
        quotas.insert(Base::Plier(grade.Texte("Titre")), grade.Entier("Surveillance"));
    QSet<QStringList> comptes;   // the classes that share an exam have a row each
    for (size_t rang = 0; rang < examens.size(); ++rang) {
        const auto& [position, seine] = examens[rang];
        if (seine.Vide())   // its subject was deleted: nobody sits it
            continue;
        const QStringList epreuve = seine.Est_Commune() ? QStringList{position.Code(), seine[Seine::Debut], Base::Plier(seine.Matiere())}
                                                        : QStringList{QString::number(rang)};
        for (const QString& surveillant : seine.Lire_Bloc(0).enseignants)
            if (const QString nom = Base::Plier(surveillant); !comptes.contains(epreuve + QStringList{nom})) {
                comptes << epreuve + QStringList{nom};
                ++donnees[nom];
            }
    }

    const auto Obtenir_Surveillance_Grade = [&](const QString& titre) { return -quotas.value(Base::Plier(titre)); };
    std::vector<Surveillant> surveillants;
    for (const Ligne& ligne : base.Lire("SELECT `Nom`, coalesce(`Grade`, 'A') AS `Grade` FROM `Enseignant` WHERE `Nom`<>''")) {
        const QString nom = ligne.Texte("Nom");
        surveillants.push_back({nom, donnees.value(Base::Plier(nom)) + Obtenir_Surveillance_Grade(ligne.Texte("Grade"))});
    }
    // Who is served first must not depend on the language of the interface, nor on an accent.
    QCollator ordre(QLocale::French);
    ordre.setCaseSensitivity(Qt::CaseInsensitive);
    std::ranges::stable_sort(surveillants, [&](const auto& a, const auto& b) { return ordre.compare(a.nom, b.nom) < 0; });
    return surveillants;
}

void Filtrer_Enseignants_Libres(std::vector<Surveillant>& surveillants)
{
    std::erase_if(surveillants, [](const Surveillant& surveillant) { return surveillant.compte >= 0; });
}
}
