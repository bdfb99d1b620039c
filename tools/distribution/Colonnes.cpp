#include "tools/distribution/Colonnes.h"

#include "common/school/Alphabet.h"
#include "platform/Traduction.h"

#include <QGuiApplication>

namespace Distribution
{
const QString& Montre_Ici(const Intitule& intitule)
{
    return intitule.Montre(QGuiApplication::isRightToLeft());
}

std::vector<Intitule> Lire_Intitules(const Base& base, const QString& table)
{
    std::vector<Intitule> intitules;
    for (const Ligne& ligne :
        base.Lire("SELECT `Nom`, max(`Nom_Ar`) AS `Nom_Ar` FROM " + Base::Nom(table) + " WHERE `Nom`<>'' GROUP BY `Nom`"))
        intitules.push_back({.nom = ligne.Texte("Nom"), .nom_arabe = ligne.Texte("Nom_Ar")});
    Ranger_Par(intitules, Montre_Ici);
    return intitules;
}

void Exiger_Noms(const Base& base, const QString& table, const QStringList& noms)
{
    const Colonnes presents(Lire_Intitules(base, table));
    for (const QString& nom : noms)
        if (!nom.isEmpty() && presents.Trouver(nom) < 0)
            throw Erreur(Traduit("Rien n'est enregistré : « %1 » a changé de nom ou n'existe plus.").arg(nom));
}

Colonnes::Colonnes(std::vector<Intitule> tous) : intitules(std::move(tous))
{
    for (int colonne = 0; const Intitule& intitule : intitules)
        rangs.insert(Base::Plier(intitule.nom.trimmed()), colonne++);
}

QStringList Colonnes::Titres(bool arabe) const
{
    QHash<QString, int> porteurs;
    for (const Intitule& intitule : intitules)
        ++porteurs[intitule.Montre(arabe)];
    QStringList titres;
    for (const Intitule& intitule : intitules)   // a narrow column has no room for both names
        titres << (porteurs[intitule.Montre(arabe)] == 1 ? intitule.Montre(arabe) : intitule.nom);
    return titres;
}

QStringList Colonnes::Noms(const Marques& marques) const
{
    QStringList noms;
    for (const int colonne : marques)
        noms << (*this)[colonne].nom;
    return noms;
}

Marques Colonnes::Marquees(std::span<const QString> places) const
{
    Marques marques;
    for (const QString& nom : places)
        if (const int colonne = nom.isEmpty() ? -1 : Trouver(nom); colonne >= 0)
            marques.insert(colonne);
    return marques;
}

bool Colonnes::Ranger(std::span<QString> places, const Marques& marques) const
{
    QStringList noms;
    for (const QString& nom : places)
        if (!nom.isEmpty() && Trouver(nom) < 0)
            noms << nom;
    noms << Noms(marques);
    for (size_t place = 0; place < places.size(); ++place)
        places[place] = noms.value(qsizetype(place));
    return size_t(noms.size()) <= places.size();
}
}
