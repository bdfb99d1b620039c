#pragma once

#include "common/run/Contexte.h"

struct FicheEnseignant;

// Names as titles and cells show them: joined, shortened, or in long form.
class Libelles
{
public:
    explicit Libelles(const Contexte& contexte) : contexte(contexte) {}

    // Classes that are together, each once: "GL1 A/ B/ RT1 A", never to be parsed back. With `grouper` a category stands for its classes
    // when none of them is elsewhere.
    QString Reunir_Classes(const QStringList& classes, bool grouper = true) const;

    QString Obtenir_Departement(const QString& nom, const char* table) const;   // name of the department, "" without one
    QString Obtenir_Libelle_Ar(const QString& nom, const char* table) const;    // long Arabic name, or the name
    int Ident_Matiere(const QString& matiere) const;                            // place of the subject's colour in the palette, 1 to 255
    QRgb Couleur_Matiere(const QString& matiere) const;                         // 0 for no subject
    // In the language of the interface, "" without one. Each class or category may have a record of the subject.
    QString Libelle_Long_Matiere(const QString& matiere, const QString& classe) const;
    QString Nom_Departement(const QString& code) const;   // the code itself when it has no name

private:
    QString Suffixe_Classe(const QString& liste, const QString& classe, bool categories) const;   // without what it shares with the first

    const Contexte& contexte;
    mutable Fraiche<QHash<QString, QSet<QString>>> categories;   // their classes, all folded
    mutable Fraiche<QHash<QStringList, QString>> longs;          // by column, subject, and class or category
};

// "12 / 6 / 3" without its last number.
QString Oter_Groupe(const QString& charge, bool TP_Visible);
// The first name that is to stand beside the name as it is shown, in Arabic or not; "" when that holds it already, as "Ben Amor Sami" does.
// An Arabic name takes no French one: it would stand in the middle of the line.
QString Prenom_A_Part(const FicheEnseignant& fiche, const QString& nom, bool arabe);
// The name as it is shown, and the first name, which takes the place of an initial: "Ben Ali M." gives "Ben Ali Mohamed". Without one the
// initial stays, for it tells him from "Ben Ali S.".
QString Avec_Prenom(const FicheEnseignant& fiche, const QString& nom, bool arabe);
