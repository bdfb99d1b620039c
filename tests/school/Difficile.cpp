#include "tests/school/Difficile.h"

#include "common/sessions/Seine.h"
#include "common/sessions/Temps.h"

namespace
{
// Wherever the old name stands as a whole text.
void Renommer_Partout(Base& base, const QString& ancien, const QString& nouveau)
{
    for (const Ligne& table : base.Lire("SELECT `name` FROM `sqlite_master` WHERE `type`='table' AND `name` NOT LIKE 'sqlite%'"))
        for (const Ligne& colonne : base.Lire("SELECT `name` FROM pragma_table_info(?) WHERE `type` LIKE '%TEXT%'", {table.Texte(0)})) {
            const QString nom = Base::Nom(colonne.Texte(0));
            base.Ecrire("UPDATE " + Base::Nom(table.Texte(0)) + " SET " + nom + "=? WHERE " + nom + "=?", {nouveau, ancien});
        }
}

void Allonger_Les_Noms(Base& base)
{
    for (const auto& [ancien, nouveau] :
        {std::pair{"Trabelsi", "Abdelmoumen-Bouzaiene"}, {"Mansour", "Ben Hadj Abdelkader"}, {"Algorithmique", "Programmation Objet2"},
            {"Physique", "Thermodynamique Appl"}, {"S 3", "Grand Amphithéâtre 3"}, {"RT1 B", "RT1 Renforcée Langue"}})
        Renommer_Partout(base, ancien, QString::fromUtf8(nouveau).left(20));
    base.Ecrire(
        "UPDATE `Matière` SET `Libellélong`='Techniques avancées de la programmation par objets' WHERE `Nom`='Programmation Objet2'");
    base.Ecrire("UPDATE `Enseignant` SET `Prénom`='Mohamed-Abderrahmane' WHERE `Nom`='Haddad'");
    base.Ecrire("UPDATE `Etudiant` SET `Nom`='Abdelmoumen-Bouzaien', `Prénom`='Mohamed-Abderrahmane' WHERE rowid=1");
    base.Ecrire("UPDATE `Etablissement` SET `Université`='Université de la Côte et des Hauts Plateaux du Nord', "
                "`Nom`='Institut Supérieur d''Informatique et des Techniques de la Communication'");
    for (const char* table : {"Enseignant", "Matière", "Salle", "Classe"})
        base.Ecrire("UPDATE " + Base::Nom(table) + " SET `Nom_Ar`='' WHERE rowid % 4=0");
}

// Reports of all fields have their full width.
void Remplir_Les_Fiches(Base& base)
{
    for (const char* ordre :
        {"UPDATE `Enseignant` SET `CIN`='0812345' || `Ident`, `Etabli_Attache`='Faculté des Sciences Économiques et de Gestion', "
         "`Prénom_Ar`='محمد عبد الرحمان', `Banque`='Banque Nationale Agricole', `RIB`='03504065011500' || (100000 + `Ident`), "
         "`Module1`='Programmation avancée', `Module2`='Systèmes et réseaux', `Module3`='Projet', `Agence`='Agence du Centre Ville', "
         "`Adresse`='12 bis, rue de la République, 4000 Sousse', `Tél`='+216 98 123 4' || `Ident`, `TauxHC`=25.5, `TauxHTD`=20, `TauxHTP`=16",
            "UPDATE `Etudiant` SET `Nationalité`='Tunisienne', `Etabli_Attache`='Lycée Technique de Sousse', `Chaire`='GL', `Groupe`=1, "
            "`Adresse`='12 bis, rue de la République, 4000 Sousse', `Tél`='+216 98 123 4' || `Ident`, "
            "`Email`='mohamed.abderrahmane' || `Ident` || '@etudiant.example'"})
        base.Ecrire(QString::fromUtf8(ordre));
}

// Eight sessions of 60 minutes, the first class has them all on Monday.
void Allonger_Les_Jours(Base& base)
{
    base.Ecrire(
        "UPDATE `Etablissement` SET `Lundi`=8, `Mardi`=8, `Mercredi`=8, `Jeudi`=8, `Vendredi`=8, `Samedi`=5, `Durée`=60, `SAM`='13h30'");
    base.Ecrire("DELETE FROM `Seances`");
    for (int jour = 1; jour <= 6; ++jour)
        for (int rang = 1; rang <= 8; ++rang) {
            const int debut = rang <= 4 ? 480 + 70 * (rang - 1) : 810 + 70 * (rang - 5);
            const QString place = Position{jour, rang}.Code();
            base.Ecrire("INSERT INTO `Seances` VALUES (?, ?, ?)", {place, Texte_Heure(debut), Texte_Heure(debut + 60)});
            base.Ecrire("UPDATE `Emplois` SET `Debut`=?, `Durée`=60 WHERE `Seance`=?", {Texte_Minutes(debut), place});
        }
    const Ligne modele = base.Lire("SELECT " + ColonnesSeance::Liste() + " FROM `Emplois` WHERE `Classe`='GL1 A' AND `NewNature`='00'")[0];
    for (int rang = 1; rang <= 8; ++rang) {
        const Position place{1, rang};
        if (!base.Lire("SELECT 1 FROM `Emplois` WHERE `Classe`='GL1 A' AND `Tranche`=1 AND `Seance`=?", {place.Code()}).Vide())
            continue;
        Seine seine = ColonnesSeance::Lire(modele);
        seine.Poser_Debut(rang <= 4 ? 480 + 70 * (rang - 1) : 810 + 70 * (rang - 5));
        base.Ecrire(ColonnesSeance::Insertion("Emplois"), ColonnesSeance::Valeurs(seine, "GL1 A", place, 1));
    }
}

void Partager_Une_Seance(Base& base)
{
    base.Ecrire("DELETE FROM `Emplois` WHERE `Classe`='GL1 C'");
    base.Ecrire("DELETE FROM `Emplois` WHERE `Seance`='Samedi4' OR `Seance`='Mardi6'");
    Seine seine;
    seine.Poser_Matiere(0, "Probabilités");
    seine.Poser_Salle(0, "Labo 2");
    seine.Poser_Enseignant(0, 0, "Haddad");
    seine.Poser_Type(1);
    seine.Poser_Duree(60);
    seine.Poser_Commune(true);
    seine.Poser_Debut(880);
    for (const Ligne& classe : base.Lire("SELECT `Nom` FROM `Classe` WHERE `Nom`<>'GL1 C' LIMIT 15"))
        base.Ecrire(ColonnesSeance::Insertion("Emplois"), ColonnesSeance::Valeurs(seine, classe.Texte(0), {2, 6}, 1));
}

void Noter_Et_Chomer(Base& base)
{
    base.Ecrire("INSERT INTO `Notes` (`Ident`, `Id_Et`, `Matiere`, `Id_Coeff`, `Test`, `TP`, `DS`, `EX`, `Moy`, `Rang`, `Apprecia`) "
                "SELECT 1, e.`Ident`, m.`Nom`, 1, 12.5, 9.25, 14, (e.`Ident` * 7 + m.`Ident` * 3) % 21, 11.75, 1 + e.`Ident` % 3, "
                "'Bon travail, mais des efforts restent à fournir !' FROM `Etudiant` e, `Matière` m");
    base.Ecrire("UPDATE `Conges` SET `Nom`='Fête' WHERE `Jour` IN ('20/03', '01/05', '25/07')");
}
}

void Rendre_Difficile(Base& base)
{
    base.Transaction([&] {
        Allonger_Les_Noms(base);
        Remplir_Les_Fiches(base);
        Allonger_Les_Jours(base);
        Partager_Une_Seance(base);
        Noter_Et_Chomer(base);
    });
}

void Chomer_Le_Vendredi(Base& base, bool samedi)
{
    const QString chome = samedi ? "Vendredi" : "Samedi";   // whose sessions are held on Sunday
    if (!samedi)
        base.Ecrire("DELETE FROM `Emplois` WHERE `Seance` LIKE 'Vendredi%'");
    for (const char* table : {"Emplois", "Seances"})
        base.Ecrire("UPDATE " + Base::Nom(table) + " SET `Seance`='Dimanche' || substr(`Seance`, ?) WHERE `Seance` LIKE ?",
            {chome.size() + 1, chome + '%'});
    base.Ecrire("UPDATE `Etablissement` SET `FirstDay`=?", {samedi ? 7 : 1});
    if (!samedi)
        base.Ecrire("UPDATE `Etablissement` SET `Vendredi`=0");
}

void Faire_Des_Trimestres(Base& base)
{
    base.Ecrire("UPDATE `Etablissement` SET `Type_Etab`=2");
    base.Ecrire("DELETE FROM `Tranche`");
    for (const auto& [numero, debut, fin] :
        {std::tuple{1, "2026-09-14", "2026-12-12"}, {2, "2026-12-28", "2027-03-13"}, {3, "2027-03-29", "2027-06-30"}})
        base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`, `Tranche_Ar`) VALUES (?, ?, ?, ?, ?)",
            {numero, QStringLiteral("Trimestre %1").arg(numero), debut, fin, QStringLiteral("الثلاثي %1").arg(numero)});
    for (const Ligne& seance : base.Lire("SELECT " + ColonnesSeance::Liste() + ", `Classe`, `Seance` FROM `Emplois` WHERE `Tranche`=2"))
        base.Ecrire(ColonnesSeance::Insertion("Emplois"),
            ColonnesSeance::Valeurs(ColonnesSeance::Lire(seance), seance.Texte("Classe"), Position::De_Code(seance.Texte("Seance")), 3));
}
