#include "tools/groups/Contenu.h"

namespace Quindor
{
namespace
{
const QString saut = QStringLiteral("\r\n");

void Ajouter_Texte(QString& texte, const QString& fragment, const QString& separateur)
{
    if (!fragment.isEmpty())
        texte += separateur + fragment + (separateur == "(" ? " )" : "");
}

// The same on the second line.
void Ajouter_Ligne(QString& texte, const QString& fragment, const QString& separateur)
{
    if (fragment.isEmpty())
        return;
    if (!texte.isEmpty() && !texte.contains(saut))
        texte += saut;
    texte += separateur + fragment + (separateur == "(" ? ")" : "");
}
}

QString Redaction::Contenu_Case(const Seine& seine, const Details& details, bool examen) const
{
    QString texte;
    const auto dire = [&](const Seine::Bloc& bloc, const QString& avant, auto ajouter) {
        if (details.matiere)
            ajouter(texte, details.noms_courts ? noms.Traduire_Nom(bloc.matiere, Noms::Matiere) : Libelle_Matiere(bloc.matiere), avant);
        if (details.enseignant)
            for (const QString& nom : bloc.enseignants)
                ajouter(texte, Nom_Enseignant_Arabe(nom), " / ");
        if (details.salle)
            ajouter(texte, bloc.salle, "(");
    };

    Seine::Bloc premier = seine.Lire_Bloc(0);
    if (examen && !details.surveillant)
        premier.enseignants = {seine.Responsable(0), seine.Responsable(1), seine.Responsable(2)};
    dire(premier, {}, Ajouter_Texte);
    if (examen || seine[Seine::Code] == "00")
        return texte;
    dire(seine.Lire_Bloc(1), " | ", Ajouter_Texte);
    dire(seine.Lire_Bloc(3), {}, Ajouter_Ligne);
    dire(seine.Lire_Bloc(4), " | ", Ajouter_Ligne);
    return texte;
}

QString Redaction::Libelle_Matiere(const QString& nom) const
{
    const QString libelle = nom.isEmpty() ? nom : libelles.Libelle_Long_Matiere(nom);
    return libelle.isEmpty() ? nom : libelle;
}

QString Redaction::Nom_Enseignant_Arabe(const QString& nom) const
{
    const QString montre = noms.Traduire_Nom(nom, Noms::Enseignant);
    return montre.isEmpty() ? nom : montre;
}

QString Couper_Lignes(QString texte)
{
    return texte.replace('/', saut).replace('(', saut).remove(')');
}
}
