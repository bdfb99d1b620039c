#include "tools/groups/Contenu.h"

namespace Quindor
{
namespace
{
const QString saut = QStringLiteral("\r\n");

const QString parenthese = QStringLiteral(" (");   // before a room

void Ajouter_Texte(QString& texte, const QString& fragment, const QString& separateur)
{
    if (!fragment.isEmpty())
        texte += separateur + fragment + (separateur == parenthese ? ")" : "");
}

// What `chercher` gives for a name, or the name itself when that is nothing.
template <typename F>
QString Montrer(QHash<QString, QString>& connus, const QString& nom, F chercher)
{
    if (nom.isEmpty())
        return nom;
    QString& montre = connus[nom];
    if (montre.isEmpty())
        montre = chercher();
    if (montre.isEmpty())
        montre = nom;
    return montre;
}

// As Ajouter_Texte, on the second line.
void Ajouter_Ligne(QString& texte, const QString& fragment, const QString& separateur)
{
    if (fragment.isEmpty())
        return;
    if (!texte.isEmpty() && !texte.contains(saut))
        texte += saut;
    Ajouter_Texte(texte, fragment, separateur);
}
}

QString Redaction::Contenu_Case(const Seine& seine, const Details& details, bool examen)
{
    QString texte;
    const auto dire = [&](int numero, const QString& avant, auto ajouter) {
        const Seine::Bloc bloc = seine.Lire_Bloc(numero);
        const QStringList enseignants
            = examen && !details.surveillant ? seine.Responsables() : QStringList(bloc.enseignants.begin(), bloc.enseignants.end());
        if (details.matiere)
            ajouter(texte, Libelle_Matiere(bloc.matiere, details.noms_courts), avant);
        if (details.enseignant)
            for (const QString& nom : enseignants)
                ajouter(texte, Nom_Enseignant_Arabe(nom), " / ");
        if (details.salle)
            ajouter(texte, noms.Traduire_Nom(bloc.salle, Noms::Salle), parenthese);
    };

    dire(0, {}, Ajouter_Texte);
    if (examen || seine[Seine::Code] == "00")
        return texte;
    dire(1, " | ", Ajouter_Texte);
    dire(2, " | ", Ajouter_Texte);
    dire(3, {}, Ajouter_Ligne);
    dire(4, " | ", Ajouter_Ligne);
    dire(5, " | ", Ajouter_Ligne);
    return texte;
}

QString Redaction::Libelle_Matiere(const QString& nom, bool court)
{
    if (court)
        return Montrer(courts, nom, [&] { return noms.Traduire_Nom(nom, Noms::Matiere); });
    return Montrer(longs, nom, [&] {
        // Many subjects have an Arabic name but no Arabic long label.
        const QString libelle = libelles.Libelle_Long_Matiere(nom);
        return libelle.isEmpty() ? noms.Traduire_Nom(nom, Noms::Matiere) : libelle;
    });
}

QString Redaction::Nom_Enseignant_Arabe(const QString& nom)
{
    return Montrer(enseignants, nom, [&] { return noms.Traduire_Nom(nom, Noms::Enseignant); });
}

QString Couper_Lignes(QString texte)
{
    return texte.replace('/', saut).replace(parenthese, saut).remove(')');
}
}
