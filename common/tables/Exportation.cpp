#include "common/tables/Exportation.h"

#include "common/tables/TableLue.h"
#include "platform/Fichiers.h"

#include <QFileInfo>

const QStringList Exportation::tables_usuelles = {"Abscence", "Attache", "CatClasse", "Chaire", "Charges", "Conges", "Dat_Exam",
    "Département", "Emplois", "Etablissement", "Etud_Abs", "EXAMEN", "Grade", "Heure_Exam", "Pédagogie", "Pl_Etude", "Privileges", "Ratrap",
    "Refus", "Refus_Ex", "Rentree", "Retard", "Seances", "Specialités", "TConges", "Tranche", "TypeSeance", "XConges", "Zone"};

namespace
{
const QString provisoire = QStringLiteral("Copie");

const QString secrete = QStringLiteral("motpasse");

// The statements that made a table and its indexes, the table first.
Lignes Lire_Modele(const Base& base, const QString& table)
{
    return base.Lire(
        QStringLiteral("SELECT `sql` FROM sqlite_master WHERE `tbl_name`=? COLLATE NOCASE AND `sql` IS NOT NULL ORDER BY `type` DESC"),
        {table});
}

// Who stands in both files logs in at the other one as before.
void Garder_Mots_De_Passe(Base& autre, const QString& table)
{
    const QString cle
        = autre.Colonne_Existe(provisoire, QStringLiteral("CIN_Passeport")) ? QStringLiteral("CIN_Passeport") : QStringLiteral("Nom");
    for (const QString& colonne : {secrete, cle})
        if (!autre.Colonne_Existe(provisoire, colonne) || !autre.Colonne_Existe(table, colonne))
            return;
    autre.Ecrire(
        QStringLiteral("UPDATE %1 SET %2=(SELECT a.%2 FROM %3 a WHERE a.%4=%1.%4)").arg(provisoire, secrete, Base::Nom(table), cle));
}

// All rows, without their passwords.
Lignes Lire_Table(const Base& base, const QString& table)
{
    QStringList noms;
    for (const Colonne& colonne : base.Colonnes(table))
        noms << (Champs::Secret(colonne) ? "NULL AS " : "") + Base::Nom(colonne.nom);
    if (noms.isEmpty())
        throw Erreur(QStringLiteral("La table %1 n'existe pas dans cet emploi.").arg(table));
    return base.Lire(QStringLiteral("SELECT %1 FROM %2 ORDER BY rowid").arg(noms.join(','), Base::Nom(table)));
}
}

void Exportation::Exporter_Table_Texte(Base& base, const QString& table, const QString& tri, const QString& fichier)
{
    TableLue lue(base, table);
    lue.Lire();
    if (!tri.isEmpty())
        lue.Trier(tri);
    QString texte;
    for (int r = 0; r < lue.Nombre(); ++r) {
        for (int c = 0; c < int(lue.Colonnes().size()); ++c)
            texte += lue.Texte(r, c).replace('\t', ' ').replace('\r', ' ').replace('\n', ' ') + '\t';
        texte += "\r\n";
    }
    Fichiers::Ecrire_Texte(fichier, texte);
}

void Exportation::Exporter_Table_Base(const Base& base, const QString& cible, const QString& table)
{
    if (QFileInfo(cible) == QFileInfo(base.Chemin()))
        throw Erreur(QStringLiteral("La table ne peut pas remplacer celle de l'emploi ouvert."));
    const Lignes lignes = Lire_Table(base, table);
    const Lignes modele = Lire_Modele(base, table);
    std::vector<QVariantList> valeurs;
    for (const Ligne& ligne : lignes) {
        valeurs.emplace_back();
        for (int c = 0; c < lignes.Colonnes().size(); ++c)
            valeurs.back() << ligne.Valeur(c);
    }
    Base autre = QFileInfo::exists(cible) ? Base::Fichier(cible) : Base::Creer(cible);
    autre.Transaction([&] {
        autre.Ecrire(QStringLiteral("CREATE TABLE %1 (%2").arg(provisoire, modele[0].Texte(0).section('(', 1)));
        autre.Ecrire_Tout(
            QStringLiteral("INSERT INTO %1 VALUES (%2)").arg(provisoire, QStringList(lignes.Colonnes().size(), "?").join(',')), valeurs);
        Garder_Mots_De_Passe(autre, table);
        autre.Ecrire("DROP TABLE IF EXISTS " + Base::Nom(table));
        autre.Ecrire(QStringLiteral("ALTER TABLE %1 RENAME TO %2").arg(provisoire, Base::Nom(table)));
        for (int i = 1; i < modele.Nombre(); ++i)
            autre.Ecrire(modele[i].Texte(0));
    });
}

QStringList Exportation::Exporter_Tables(const Base& base, const QString& cible, const QStringList& tables)
{
    QStringList echecs;
    for (const QString& table : tables) {
        try {
            Exporter_Table_Base(base, cible, table);
        } catch (const Erreur& erreur) {
            echecs << table + " : " + erreur.Texte();
        }
    }
    return echecs;
}
