#include "exam/editing/Responsables.h"

#include "common/school/Annuaire.h"
#include "common/sessions/Seine.h"

#include <QRegularExpression>

#include <algorithm>

namespace Vodura
{
namespace
{
constexpr QChar barre = u'\\';

std::vector<Seine> Seances_De(const Base& base, const QString& classe, int tranche)
{
    QVariantList valeurs{classe.trimmed()};
    if (tranche != 0)
        valeurs << tranche;
    std::vector<Seine> seances;
    for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT %1 FROM `Emplois` WHERE `Classe`=? %2 ORDER BY rowid")
                                            .arg(ColonnesSeance::Liste(), tranche != 0 ? "AND `Tranche`=?" : ""),
             valeurs))
        seances.push_back(ColonnesSeance::Lire(ligne));
    return seances;
}
}

QString Montrer_Responsables(const NomsArabes& arabes, const QString& noms)
{
    QStringList montres;
    for (const QString& nom : noms.split(barre))
        montres << arabes.Montrer(nom.trimmed(), Noms::Enseignant);
    return montres.join(barre);
}

QString Lire_Responsables(const NomsArabes& arabes, const Annuaire& annuaire, const QString& montres)
{
    static const QRegularExpression virgule("[,،]");
    const auto comprendre = [&](const QString& montre) { return arabes.Comprendre(montre.trimmed(), Noms::Enseignant); };
    QStringList noms;
    for (const QString& montre : montres.split(barre))
        if (const QString nom = comprendre(montre); annuaire.Enseignant(nom))   // it may hold a comma of its own
            noms << nom;
        else
            for (const QString& un : montre.split(virgule))
                noms << comprendre(un);
    return noms.join(barre);
}

QString Inconnus(const Annuaire& annuaire, const QString& noms)
{
    QStringList inconnus = noms.split(barre, Qt::SkipEmptyParts);
    inconnus.removeIf([&](const QString& nom) { return nom.trimmed().isEmpty() || annuaire.Enseignant(nom.trimmed()); });
    return inconnus.join(", ");
}

QString Joindre_Responsables(const Seine& seine)
{
    QStringList noms{seine.Responsable(0), seine.Responsable(1), seine.Responsable(2)};
    while (!noms.isEmpty() && noms.last().isEmpty())
        noms.removeLast();
    return noms.join(barre);
}

void Separer_Responsables(Seine& seine, const QString& noms)
{
    QStringList separes = noms.split(barre);
    for (QString& nom : separes)
        nom = nom.trimmed();
    seine.Poser_Responsable(0, separes.value(0));
    seine.Poser_Responsable(1, separes.value(1));
    seine.Poser_Responsable(2, separes.mid(2).join(barre));
}

QStringList Matieres_Enseignees(const Base& base, const QString& classe, int tranche)
{
    QStringList matieres;
    for (const Seine& seance : Seances_De(base, classe, tranche))
        for (int bloc = 0; bloc < Seine::blocs; ++bloc)
            if (const QString& matiere = seance.Matiere(bloc); !matiere.trimmed().isEmpty() && !matieres.contains(matiere))
                matieres << matiere;
    return matieres;
}

QString Enseignants_Matiere(const Base& base, const QString& matiere, const QString& classe, int tranche)
{
    constexpr int plus_de_noms = 6;   // two places of an exam, and four in the third
    if (matiere.isEmpty())
        return {};
    for (const Seine& seance : Seances_De(base, classe, tranche)) {
        QStringList noms;
        for (int bloc = 0; bloc < Seine::blocs; ++bloc)
            for (const QString& nom : seance.Lire_Bloc(bloc).enseignants)
                if (Base::Egaux(seance.Matiere(bloc), matiere) && !nom.isEmpty() && !noms.contains(nom, Qt::CaseInsensitive))
                    noms << nom;
        if (!noms.isEmpty())
            return noms.mid(0, plus_de_noms).join(barre);
    }
    return {};
}
}
