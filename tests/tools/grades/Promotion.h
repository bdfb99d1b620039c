#pragma once

#include "tools/grades/Fiche.h"

// A class of five students, numbered 1 to 5, with two subjects in the first semester; and a second class beside it.
namespace Promotion
{
inline const QString classe = "GE1/A", algebre = "Algèbre d'été", droit = "Droit";

inline void Inscrire(Base& base, const QString& nom, const QString& prenom, const QString& ou = classe)
{
    const int nombre = base.Lire("SELECT count(*) FROM `Etudiant`")[0].Entier(0);
    base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `Prénom`, `Classe`, `CIN_Passeport`) VALUES (?, ?, ?, ?)", {nom, prenom, ou, nombre});
}

inline void Remplir(Base& base)
{
    base.Ecrire("DELETE FROM `Département`");
    base.Ecrire("INSERT INTO `Département` (`Ident`) VALUES ('GE'), ('GM')");
    base.Ecrire("INSERT INTO `Classe` (`Nom`, `Département`, `Categorie`) VALUES (?, 'GE', 'GE1'), ('GE2', 'GE', NULL)", {classe});
    base.Ecrire(
        "INSERT INTO `Emplois` (`Classe`, `Seance`, `Tranche`, `Matière`, `Enseignant1`, `MatièreB`, `Enseignant1B`) VALUES "
        "(?, 'Lundi1', 1, ?, 'Zouari', ' ', ' '), (?, 'Lundi2', 1, ?, 'Zouari', ?, 'Sassi'), (?, 'Lundi1', 2, ?, 'Mrad', NULL, NULL)",
        {classe, algebre, classe, algebre, droit, classe, droit});
    for (const char* nom : {"Abid", "Baccar", "Chaabane", "Dridi", "العياري"})
        Inscrire(base, nom, "Ali");
    Inscrire(base, "Fehri", "Ines", "GE2");
}

inline Notes::Fiche Ouvrir(const Base& base, const QString& matiere = algebre)
{
    return Notes::Fiche(base, classe, {.numero = 1, .nom = "Semestre 1"}, {matiere, "Zouari"});
}

// One text a student, "10;12,5;;;15": Test, TP, DS, Autre, EX as they are typed.
inline void Taper(Notes::Fiche& fiche, const QStringList& lignes)
{
    for (int eleve = 0; eleve < lignes.size(); ++eleve)
        for (int e = 0; e < int(Notes::epreuves) && !lignes[eleve].isEmpty(); ++e)
            fiche.Noter(size_t(eleve), size_t(e), Notes::Lire_Note(lignes[eleve].section(';', e, e)));
}

inline void Noter(Base& base, const QString& matiere, int poids, const QStringList& lignes)
{
    Notes::Fiche fiche = Ouvrir(base, matiere);
    fiche.Charger_Coefficient(base, poids);
    Taper(fiche, lignes);
    fiche.Reclasser();
    fiche.Enregistrer_Notes(base);
}

// These columns of `Notes`, a text a student, "-" for NULL.
inline QStringList Stockees(const Base& base, const QString& colonnes)
{
    QStringList lignes;
    const Lignes lues = base.Lire("SELECT " + colonnes + " FROM `Notes` ORDER BY `Id_Et`, `Id_N`");
    for (const Ligne ligne : lues) {
        QStringList valeurs;
        for (int c = 0; c < lues.Colonnes().size(); ++c)
            valeurs << (ligne.Nulle(c)                               ? "-"
                    : ligne.Valeur(c).typeId() == QMetaType::QString ? ligne.Texte(c)
                                                                     : QString::number(ligne.Reel(c)));
        lignes << valeurs.join(' ');
    }
    return lignes;
}
}
