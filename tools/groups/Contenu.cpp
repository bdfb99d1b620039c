#include "tools/groups/Contenu.h"

#include "common/school/Examens.h"

namespace Quindor
{
namespace
{
const QString saut = QStringLiteral("\r\n");

const QString parenthese = QStringLiteral(" (");   // before a room

QString Joindre(QStringList textes, const QString& separateur)
{
    textes.removeAll(QString());
    return textes.join(separateur);
}

// Of groups or weeks: where one is free, the sign tells on which side of it the other has its session.
QString Separer(const QStringList& parts, const QString& signe)
{
    return parts.join(QString()).isEmpty() ? QString() : parts.join(signe).simplified();
}

// Many subjects have an Arabic name but no Arabic long label.
QString Libelle_Matiere(const Noms& noms, const Libelles& libelles, const QString& nom, const QString& classe, bool court)
{
    const QString libelle = court || nom.isEmpty() ? QString() : libelles.Libelle_Long_Matiere(nom, classe);
    return libelle.isEmpty() ? noms.Traduire_Nom(nom, Noms::Matiere) : libelle;
}
}

QString Contenu_Case(const Noms& noms, const Libelles& libelles, const Seine& seine, const Details& details, bool examen)
{
    const auto dire = [&](int numero) {
        const Seine::Bloc bloc = seine.Lire_Bloc(numero);
        const QStringList enseignants
            = examen && !details.surveillant ? seine.Responsables() : QStringList(bloc.enseignants.begin(), bloc.enseignants.end());
        QStringList textes;
        if (details.matiere)
            textes << Libelle_Matiere(noms, libelles, bloc.matiere.trimmed(), seine.Nom_Classe(), details.noms_courts);
        if (details.enseignant)
            for (const QString& nom : enseignants)
                textes << noms.Traduire_Nom(nom, Noms::Enseignant);
        QStringList salles;
        if (details.salle)
            for (const QString& nom : examen ? Examen{{}, seine}.Noms(Semestre::Salle) : QStringList(bloc.salle))
                salles << noms.Traduire_Nom(nom, Noms::Salle);
        const QString texte = Joindre(textes, " / "), salle = Joindre(salles, " / ");
        return texte.isEmpty() || salle.isEmpty() ? texte + salle : texte + parenthese + salle + ')';
    };

    if (examen)
        return dire(0);
    QStringList semaines[2];   // by group
    for (const Partie& partie : seine.Forme().Parties())
        semaines[partie.semaine == 2] << dire(partie.bloc);
    const QString a = Separer(semaines[0], " | "), b = Separer(semaines[1], " | ");
    if (semaines[1].isEmpty())
        return a;
    return a.isEmpty() || b.isEmpty() ? Separer({a, b}, " = ") : a + saut + b;
}

QString Couper_Lignes(QString texte)
{
    return texte.replace('/', saut).replace(parenthese, saut).remove(')');
}
}
