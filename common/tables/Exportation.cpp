#include "common/tables/Exportation.h"

#include "common/run/Connexion.h"
#include "common/tables/FichiersBase.h"
#include "common/tables/Refonte.h"
#include "common/tables/Schema.h"
#include "common/tables/TableLue.h"
#include "common/tables/TitreTable.h"
#include "platform/FichierBase.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <QFileInfo>

const QStringList Exportation::tables_usuelles = {"Abscence", "Attache", "CatClasse", "Chaire", "Charges", "Conges", "Dat_Exam",
    "Département", "Emplois", "Etablissement", "Etud_Abs", "EXAMEN", "Grade", "Heure_Exam", "Pédagogie", "Pl_Etude", "Privileges", "Ratrap",
    "Refus", "Refus_Ex", "Rentree", "Retard", "Seances", "Specialités", "TConges", "Tranche", "TypeSeance", "XConges", "Zone"};

namespace
{
const QString secrete = QStringLiteral("motpasse");
const QString utilisateurs = QStringLiteral("Privileges"), administrateur = QStringLiteral("Administrateur");

// The statements that made a table and its indexes, the table first. A received file may also hold triggers: they stay there. One that
// would give its own password or role to whoever is added later is refused.
Lignes Lire_Modele(const Base& base, const QString& table)
{
    const QString donnes = QStringLiteral("SELECT 1 FROM pragma_table_xinfo(?) WHERE `name` COLLATE NOCASE IN ('motpasse', 'Privilège')"
                                          " AND (`dflt_value` IS NOT NULL OR `hidden`<>0)");
    if (!base.Lire(donnes, {table}).Vide())
        throw Erreur(
            Traduit("La table %1 donnerait un mot de passe caché aux nouvelles fiches : elle n'est pas copiée.").arg(Titre_Table(table)));
    return base.Lire(QStringLiteral("SELECT `sql` FROM sqlite_master WHERE `tbl_name`=? COLLATE NOCASE AND `type` IN ('table', 'index')"
                                    " AND `sql` IS NOT NULL ORDER BY `type`<>'table'"),
        {table});
}

// Only names of the catalogue get into a statement, spelled as they stand there.
QString Nom_Au_Catalogue(const Base& base, const QString& table)
{
    for (const QString& nom : base.Tables())
        if (Base::Egaux(nom, table))
            return nom;
    throw Erreur(Traduit("La table %1 n'existe pas dans cet emploi.").arg(Titre_Table(table)));
}

void Refuser_L_Emploi_Ouvert(const Base& base, const QString& cible)
{
    if (FichiersBase::Est_Ouvert(base, cible))
        throw Erreur(Traduit("La table ne peut pas remplacer celle de l'emploi ouvert."));
}

// Who stands in both files logs in at the other one as before.
void Rendre_Mots_De_Passe(Base& autre, const QString& table, const Lignes& anciennes)
{
    const QString cle = anciennes.Contient("CIN_Passeport") ? QStringLiteral("CIN_Passeport") : QStringLiteral("Nom");
    for (const Ligne& ligne : anciennes)
        if (!ligne.Texte(secrete).isEmpty())
            autre.Ecrire(QStringLiteral("UPDATE %1 SET %2=? WHERE %3=?").arg(Base::Nom(table), secrete, cle),
                {ligne.Valeur(secrete), ligne.Valeur(cle)});
}

// The other timetable keeps its administrator and his level, whatever this one says of him.
void Rendre_Administrateur(Base& autre, const Lignes& anciennes)
{
    for (const Ligne& ligne : anciennes) {
        if (!Base::Egaux(ligne.Texte("Nom"), administrateur))
            continue;
        const QVariantList valeurs{ligne.Valeur(secrete), ligne.Valeur("Privilège"), ligne.Valeur("Nom")};
        if (autre.Ecrire("UPDATE `Privileges` SET `motpasse`=?, `Privilège`=? WHERE `Nom`=?", valeurs) == 0)
            autre.Ecrire("INSERT INTO `Privileges` (`motpasse`, `Privilège`, `Nom`) VALUES (?, ?, ?)", valeurs);
    }
}

// What the version says of the sessions and their hours holds for the other timetable, whatever row it is given.
void Rendre_Version(Base& autre, const Lignes& anciennes)
{
    QVariantList version;
    for (const char* colonne : {"Major", "Minor", "version"})
        version << (anciennes.Contient(colonne) ? anciennes[0].Valeur(colonne) : QVariant());
    autre.Ecrire("UPDATE `Etablissement` SET `Major`=?, `Minor`=?, `version`=?", version);
}

// `exacte`: the passwords are copied too.
void Remplacer_Table(const Base& base, Base& autre, const QString& table, bool exacte)
{
    QStringList noms;
    for (const Colonne& colonne : base.Colonnes(table))
        noms << (Champs::Secret(colonne) && !exacte ? "NULL AS " : "") + Base::Nom(colonne.nom);
    const Lignes lignes = base.Lire("SELECT " + noms.join(',') + " FROM " + Base::Nom(table) + " ORDER BY rowid"),
                 modele = Lire_Modele(base, table);
    std::vector<QVariantList> valeurs;
    for (const Ligne& ligne : lignes)
        valeurs.push_back(ligne.Valeurs());
    autre.Transaction([&] {
        const bool personnes = !exacte && autre.Colonne_Existe(table, secrete);
        const bool ecole = Base::Egaux(table, "Etablissement") && autre.Table_Existe(table);
        const Lignes anciennes = personnes || ecole ? autre.Lire("SELECT * FROM " + Base::Nom(table) + " ORDER BY rowid") : Lignes();
        const int dernier = std::max(Refonte::Dernier_Numero(base, table), Refonte::Dernier_Numero(autre, table));
        autre.Ecrire("DROP TABLE IF EXISTS " + Base::Nom(table));
        autre.Ecrire(modele[0].Texte(0));
        autre.Ecrire_Tout(Base::Insertion(table, lignes.Colonnes()), valeurs);
        Refonte::Reserver_Numeros(autre, table, dernier);
        for (int i = 1; i < modele.Nombre(); ++i)
            autre.Ecrire(modele[i].Texte(0));
        // Stations that work in the other file need the columns that an older one did not have.
        if (Schema::Incompletes(autre, false).contains(table, Qt::CaseInsensitive))
            Schema::Assurer(autre, table);
        if (personnes)
            Rendre_Mots_De_Passe(autre, table, anciennes);
        if (personnes && Base::Egaux(table, utilisateurs))
            Rendre_Administrateur(autre, anciennes);
        if (ecole && !anciennes.Vide())
            Rendre_Version(autre, anciennes);
    });
}

void Exporter_Une(const Base& base, const QString& cible, const QString& table, const QString& mot_de_passe)
{
    Refuser_L_Emploi_Ouvert(base, cible);
    const QString nom = Nom_Au_Catalogue(base, table);
    const Base fichier = Base::Fichier(base.Chemin());   // without what stands beside an older one (Schema::Suppleer)
    if (!QFileInfo::exists(cible))
        return FichierBase::Creer(cible, [&](Base& neuve) { Remplacer_Table(fichier, neuve, nom, false); });
    Exportation::Verifier_Connexion(cible, {nom}, mot_de_passe);
    Base autre = Base::Fichier(cible);
    Remplacer_Table(fichier, autre, nom, false);
}

// What these tables hold in the other file is about to give way.
void Garder(const QString& cible, const QStringList& tables)
{
    if (!QFileInfo::exists(cible))
        return;
    const Base autre = Base::Fichier(cible);
    const auto remplie = [&](const QString& table) {
        return autre.Table_Existe(table) && !autre.Lire("SELECT 1 FROM " + Base::Nom(table) + " LIMIT 1").Vide();
    };
    if (std::ranges::any_of(tables, remplie))
        FichiersBase::Copier_Securite(autre, FichiersBase::Ailleurs);
}

TableLue Lire_Triee(Base& base, const QString& table, const QString& tri)
{
    TableLue lue(base, table);
    lue.Lire();
    lue.Trier(tri);
    return lue;
}
}

Exportation::Cible Exportation::Cible_De(const QString& choisi, bool office2007)
{
    const QString fin = QFileInfo(choisi).suffix().toLower();
    if (fin == "mdb")
        return {Cible::Emploi, choisi};
    if (fin == "xls" || fin == "xlsx")
        return {Cible::Classeur, fin == "xls" && office2007 ? choisi + 'x' : choisi};
    return {Cible::Texte, fin == "txt" ? choisi : FichiersBase::Sans_Extension(choisi) + ".txt"};
}

std::vector<QVariantList> Exportation::Cellules(Base& base, const QString& table, const QString& tri)
{
    static const QStringList nombres{"SMALLINT", "INT", "INTEGER", "SINGLE", "DOUBLE"};
    const TableLue lue = Lire_Triee(base, table, tri);
    std::vector<QVariantList> lignes(size_t(lue.Nombre()));
    for (int r = 0; r < lue.Nombre(); ++r)
        for (int c = 0; c < int(lue.Colonnes().size()); ++c) {
            const QString texte = lue.Texte(r, c);
            const bool nombre = nombres.contains(lue.Colonnes()[size_t(c)].type);
            lignes[size_t(r)] << (texte.isEmpty() ? QVariant() : nombre ? QVariant(Nombres::Valeur(texte)) : QVariant(texte));
        }
    return lignes;
}

void Exportation::Exporter_Table_Texte(Base& base, const QString& table, const QString& tri, const QString& fichier)
{
    const TableLue lue = Lire_Triee(base, table, tri);
    QString texte;
    for (int r = 0; r < lue.Nombre(); ++r) {
        for (int c = 0; c < int(lue.Colonnes().size()); ++c)
            texte += lue.Texte(r, c).replace('\t', ' ').replace('\r', ' ').replace('\n', ' ') + '\t';
        texte += "\r\n";
    }
    Fichiers::Ecrire_Texte(fichier, texte);
}

// A colleague's password gives his marks, not only that of the administrator the rest.
bool Exportation::Exige_Connexion(const QString& cible, const QStringList& tables)
{
    const bool comptes = std::ranges::any_of(domaines_connexion,
        [&](const DomaineConnexion& domaine) { return tables.contains(QString::fromUtf16(domaine.table), Qt::CaseInsensitive); });
    if (!comptes || !QFileInfo::exists(cible))
        return false;
    const Base autre = Base::Fichier(cible);
    return autre.Colonne_Existe(utilisateurs, secrete) && !autre.Lire("SELECT 1 FROM `Privileges` WHERE `motpasse`<>'' LIMIT 1").Vide();
}

int Exportation::Compter_Lignes(const QString& fichier, const QStringList& tables)
{
    if (!QFileInfo::exists(fichier))
        return 0;
    const Base base = Base::Fichier(fichier);
    int lignes = 0;
    for (const QString& table : tables.isEmpty() ? base.Tables() : tables)
        if (base.Table_Existe(table))
            lignes += base.Lire("SELECT count(*) FROM " + Base::Nom(table))[0].Entier(0);
    return lignes;
}

void Exportation::Exporter_Table_Base(const Base& base, const QString& cible, const QString& table, const QString& mot_de_passe)
{
    Garder(cible, {table});
    Exporter_Une(base, cible, table, mot_de_passe);
}

void Exportation::Verifier_Connexion(const QString& cible, const QStringList& tables, const QString& mot_de_passe)
{
    if (!Exige_Connexion(cible, tables))
        return;
    Base autre = Base::Fichier(cible);
    if (!Connexion(autre).Ouvrir(Utilisateur::Etendu, administrateur, mot_de_passe))
        throw Erreur(Traduit("Remplacer les utilisateurs de %1 demande le mot de passe de son administrateur.").arg(cible));
}

void Exportation::Dupliquer_Table(const Base& base, const QString& cible, const QString& table, const QString& mot_de_passe)
{
    Refuser_L_Emploi_Ouvert(base, cible);
    const QString nom = Nom_Au_Catalogue(base, table);
    Base autre = Base::Fichier(cible);
    Verifier_Connexion(cible, {nom}, mot_de_passe);
    Garder(cible, {nom});
    Remplacer_Table(base, autre, nom, true);
}

QStringList Exportation::Exporter_Tables(const Base& base, const QString& cible, const QStringList& tables, const QString& mot_de_passe)
{
    QStringList echecs;
    Garder(cible, tables);
    for (const QString& table : tables) {
        try {
            Exporter_Une(base, cible, table, mot_de_passe);
        } catch (const Erreur& erreur) {
            echecs << Traduit("%1 : %2").arg(table, erreur.Texte());
        }
    }
    return echecs;
}
