#include "timetable/parameters/MiseAJour.h"

#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "common/sessions/Position.h"
#include "common/sessions/Temps.h"
#include "common/tables/FichiersBase.h"
#include "common/tables/Refonte.h"
#include "common/tables/Schema.h"
#include "common/tables/TitreTable.h"
#include "platform/Traduction.h"

namespace
{
constexpr const char* tables_seances[] = {"Emplois", "Ratrap", "Abscence", "AbsenceGlobale"};

// What the new columns of Arabic names start with.
struct Noms_Arabes
{
    const char* table;
    const char* valeurs;
};
constexpr Noms_Arabes noms_arabes[] = {
    {"Enseignant", "`Nom_F`=substr(`Nom`, 1, 20), `Nom_Ar`=substr(`Nom`, 1, 20), `Prénom_Ar`=substr(`Prénom`, 1, 20)"},
    {"Matière",
        "`Nom_F`=substr(`Nom`, 1, 20), `Nom_Ar`=substr(`Nom`, 1, 20),"
        " `Libellélong`=coalesce(nullif(`Libellélong`, ''), `Nom`),"
        " `Libellélong_Ar`=substr(coalesce(nullif(`Libellélong`, ''), `Nom`), 1, 50)"},
    {"Classe", "`Nom_Ar`=substr(`Nom`, 1, 20)"},
    {"Salle", "`Nom_Ar`=substr(`Nom`, 1, 20)"},
    {"Département", "`Nom_Ar`=substr(`Nom`, 1, 20)"},
    {"CatClasse", "`Nom_Ar`=substr(`Nom`, 1, 20)"},
};

// "08h30" becomes "08:30".
void Corriger_Debuts(Base& base, QStringList& restes)
{
    for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT DISTINCT `Debut` COLLATE BINARY FROM `Emplois` WHERE `Debut` <> ''"))) {
        const QString ancien = ligne.Texte(0), debut = Heure_Texte(ancien);
        if (!Minutes(ancien))
            restes << Traduit("Emplois : l'heure de début « %1 » n'est pas lisible.").arg(ancien);
        else if (debut != ancien)
            base.Ecrire(QStringLiteral("UPDATE `Emplois` SET `Debut`=? WHERE `Debut`=? COLLATE BINARY"), {debut, ancien});
    }
}

// The oldest files tell no hours: a session began and ended with its row of the grid.
void Poser_Horaires(Base& base)
{
    QHash<QString, Creneau> horaires;
    for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT `Seance`, `Horaire1`, `Horaire2` FROM `Seances`"))) {
        const auto debut = Minutes(ligne.Texte(1)), fin = Minutes(ligne.Texte(2));
        if (debut && fin)
            horaires[ligne.Texte(0)] = Creneau::Entre(*debut, *fin);
    }
    std::vector<QVariantList> lignes;
    for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT DISTINCT `Tranche`, `Seance` FROM `Emplois`"))) {
        const int tranche = ligne.Entier(0);
        const int rangee = Position::De_Code(ligne.Texte(1)).rangee;
        for (const int jour : {Seances::Horaire_Du_Semestre(tranche), 1}) {
            const auto horaire = horaires.constFind(Position{jour, rangee}.Code());
            if (horaire == horaires.constEnd())
                continue;
            lignes.push_back({Texte_Minutes(horaire->debut), horaire->duree, ligne.Valeur(0), ligne.Texte(1)});
            break;
        }
    }
    base.Ecrire_Tout(QStringLiteral("UPDATE `Emplois` SET `Debut`=?, `Durée`=? WHERE `Tranche` IS ? AND `Seance`=?"), lignes);
}

// The number of the session, and the type of week B where older versions left it out.
void Corriger_Types(Base& base, const QString& table, QStringList& restes)
{
    QString numero, codes;
    for (int jour = 1; jour <= 7; ++jour)
        for (int rangee = 1; rangee <= 10; ++rangee) {
            const Position place{jour, rangee};
            const QString code = place.Code();
            numero += QStringLiteral(" WHEN '%1' THEN %2").arg(code).arg(place.Numero());
            codes += QStringLiteral(",'%1'").arg(code);
        }
    const QString connue = QStringLiteral("`Seance` COLLATE BINARY IN (%1)").arg(codes.mid(1));
    base.Ecrire(QStringLiteral("UPDATE %1 SET `TypeS3B`=CASE `Seance`%2 END WHERE %3").arg(Base::Nom(table), numero, connue));
    for (const Ligne& ligne :
        base.Lire(QStringLiteral("SELECT `Seance`, count(*) FROM %1 WHERE NOT %2 GROUP BY 1").arg(Base::Nom(table), connue)))
        restes << Traduit("%1 : la séance « %2 » n'existe pas (%3 lignes).").arg(Titre_Table(table), ligne.Texte(0), ligne.Texte(1));
    base.Ecrire(QStringLiteral("UPDATE %1 SET `TypeS1B`=`TypeS1` WHERE `NewNature`='10/20' AND `TypeS1B`=0").arg(Base::Nom(table)));
}

// Older files gave the number of a deleted student out again: one that marks still name is never used.
void Reserver_Etudiants_Notes(Base& base)
{
    Refonte::Reserver_Numeros(base, QStringLiteral("Etudiant"), base.Lire("SELECT max(`Id_Et`) FROM `Notes`")[0].Entier(0));
}

void Refuser_Plus_Recente(const Base& base)
{
    const Lignes lignes = base.Lire(QStringLiteral("SELECT * FROM `Etablissement` ORDER BY rowid LIMIT 1"));
    if (lignes.Vide())
        throw Erreur(Traduit("La table Etablissement est vide : la base n'est pas mise à jour."));
    const auto valeur = [&](const char* colonne) {
        return lignes.Contient(QString::fromLatin1(colonne)) ? lignes[0].Entier(QString::fromLatin1(colonne)) : 0;
    };
    if (Version{valeur("Major"), valeur("Minor"), valeur("version")} > version_suite)
        throw Erreur(Traduit("La base vient d'une version plus récente du programme : elle reste comme elle est."));
}
}

QStringList MiseAJour::Mettre_A_Jour_Base(Base& base, const LegendesFiche& legendes)
{
    Refuser_Plus_Recente(base);
    FichiersBase::Copier_Securite(base);
    QStringList restes;
    base.Transaction([&] {
        std::vector<Noms_Arabes> a_nommer;
        for (const Noms_Arabes& noms : noms_arabes)
            if (!base.Colonne_Existe(QString::fromUtf8(noms.table), QStringLiteral("Nom_Ar")))
                a_nommer.push_back(noms);
        const bool sans_horaires = !base.Colonne_Existe(QStringLiteral("Emplois"), QStringLiteral("Debut"));

        for (const Schema::Table& table : Schema::Tables())
            if (!table.de_langue)
                for (const auto& [colonne, quoi, perte] : Refonte::Refaire(base, table))
                    restes << Traduit("%1, colonne %2 : %3").arg(Titre_Table(table.nom), legendes.De_Colonne(table.nom, colonne), quoi);

        for (const Noms_Arabes& noms : a_nommer)
            base.Ecrire(QStringLiteral("UPDATE %1 SET %2").arg(Base::Nom(QString::fromUtf8(noms.table)), QString::fromUtf8(noms.valeurs)));
        if (sans_horaires)
            Poser_Horaires(base);
        Corriger_Debuts(base, restes);
        Reserver_Etudiants_Notes(base);
        for (const char* table : tables_seances)
            Corriger_Types(base, QString::fromLatin1(table), restes);
        FichiersBase::Accorder_Statuts(base);
        base.Ecrire(QStringLiteral("UPDATE `Salle` SET `Zone`=1 WHERE `Zone` IS NULL"));
        base.Ecrire(
            QStringLiteral(
                "UPDATE `Etablissement` SET `Major`=?, `Minor`=?, `version`=? WHERE rowid=(SELECT min(rowid) FROM `Etablissement`)"),
            {version_suite.Major, version_suite.Minor, version_suite.version});
    });
    return restes;
}
