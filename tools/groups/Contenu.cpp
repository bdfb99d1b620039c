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
            textes << Libelle_Matiere(noms, libelles, bloc.matiere, seine.Nom_Classe(), details.noms_courts);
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

    if (examen || seine[Seine::Code] == "00")
        return dire(0);
    return Joindre({Joindre({dire(0), dire(1), dire(2)}, " | "), Joindre({dire(3), dire(4), dire(5)}, " | ")}, saut);
}

QString Couper_Lignes(QString texte)
{
    return texte.replace('/', saut).replace(parenthese, saut).remove(')');
}
}
