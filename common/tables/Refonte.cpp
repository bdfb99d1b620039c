#include "common/tables/Refonte.h"

#include "platform/Nombres.h"
#include "platform/Traduction.h"

namespace
{
const QString provisoire = QStringLiteral("Refonte");

bool Meme_Nom(const QString& a, const QString& b)
{
    return a.compare(b, Qt::CaseInsensitive) == 0;
}

bool Est_Texte(const QString& type)
{
    return type.startsWith("TEXT") || type.contains("CHAR");
}

// What the old file stores, as the new column takes it. NULL for a value that is no date or no number.
QString Conversion(const Schema::Colonne_Modele& colonne, const QString& valeur)
{
    if (Est_Texte(colonne.type))
        return colonne.obligatoire ? QStringLiteral("coalesce(%1, '')").arg(valeur) : valeur;
    if (colonne.type == "DATE")
        return QStringLiteral("CASE WHEN %1 GLOB '[0-9][0-9][0-9][0-9]-[0-9][0-9]-[0-9][0-9]*' THEN substr(%1, 1, 10)"
                              " WHEN %1 GLOB '[0-9][0-9]/[0-9][0-9]/[0-9][0-9][0-9][0-9]*'"
                              " THEN substr(%1, 7, 4) || '-' || substr(%1, 4, 2) || '-' || substr(%1, 1, 2) END")
            .arg(valeur);
    return QStringLiteral(
        "CASE WHEN typeof(%1)<>'text' THEN %1 WHEN lower(trim(%1)) IN ('true', 'vrai') THEN 1"
        " WHEN lower(trim(%1)) IN ('false', 'faux') THEN 0"
        " WHEN trim(%1) GLOB '*[0-9]*' AND NOT trim(%1) GLOB '*[^-0-9.,]*' THEN CAST(replace(trim(%1), ',', '.') AS NUMERIC) END")
        .arg(valeur);
}

// What stands between the parentheses of its CREATE TABLE; "" when there is no such table.
QString Definition_Presente(const Base& base, const QString& table)
{
    const Lignes lignes = base.Lire("SELECT `sql` FROM sqlite_master WHERE `type`='table' AND `name`=?", {table});
    return lignes.Vide() ? QString() : lignes[0].Texte(0).section('(', 1).chopped(1);
}

// A table that lacks only its last columns, as after an update of the suite, gets these. Its rows stay where they are: on a share, a
// year of presences takes a minute to be written anew, and keeps everybody waiting.
bool Allonger(Base& base, const Schema::Table& table)
{
    QString definition = Definition_Presente(base, table.nom);
    QStringList ajouts;
    for (size_t i = base.Colonnes(table.nom).size(); i < table.colonnes.size(); ++i) {
        const Schema::Colonne_Modele& colonne = table.colonnes[i];
        if (colonne.obligatoire || colonne.unique || colonne.type == "COUNTER")
            return false;
        ajouts << Schema::Definition({colonne});
        definition += ", " + ajouts.last();
    }
    if (definition != Schema::Definition(table.colonnes))
        return false;
    for (const QString& ajout : ajouts)
        base.Ecrire(QStringLiteral("ALTER TABLE %1 ADD COLUMN %2").arg(Base::Nom(table.nom), ajout));
    return true;
}

// An old table on its way to the new layout.
class Ouvrage
{
public:
    Ouvrage(Base& base, const Schema::Table& modele, const QString& ancienne)
        : base(base), table(modele), ancienne(ancienne), anciennes(base.Colonnes(ancienne))
    {
        std::vector<bool> reprises(anciennes.size());
        for (Schema::Colonne_Modele& colonne : table.colonnes) {
            const auto trouvee
                = std::find_if(anciennes.begin(), anciennes.end(), [&](const Colonne& c) { return Meme_Nom(c.nom, colonne.nom); });
            if (trouvee == anciennes.end()) {
                valeurs << (colonne.obligatoire && Est_Texte(colonne.type) ? "''" : "NULL");
                continue;
            }
            reprises[size_t(trouvee - anciennes.begin())] = true;
            Adapter(colonne, *trouvee);
        }
        definition = Schema::Definition(table.colonnes);
        for (const Schema::Colonne_Modele& colonne : table.colonnes)
            noms << Base::Nom(colonne.nom);
        for (size_t i = 0; i < anciennes.size(); ++i)
            if (!reprises[i])
                Garder(anciennes[i]);
        if (std::ranges::count(table.colonnes, "COUNTER", &Schema::Colonne_Modele::type) == 0) {   // other stations know a row by it
            noms << "rowid";
            valeurs << "rowid";
        }
    }

    bool Est_Faite() const { return Definition_Presente(base, table.nom) == definition; }

    void Executer()
    {
        const int dernier = Refonte::Dernier_Numero(base, ancienne);
        base.Ecrire(QStringLiteral("CREATE TABLE %1 (%2)").arg(provisoire, definition));
        base.Ecrire(QStringLiteral("INSERT INTO %1 (%2) SELECT %3 FROM %4 ORDER BY rowid")
                        .arg(provisoire, noms.join(','), valeurs.join(','), Base::Nom(ancienne)));
        base.Ecrire(QStringLiteral("DROP TABLE %1").arg(Base::Nom(ancienne)));
        base.Ecrire(QStringLiteral("ALTER TABLE %1 RENAME TO %2").arg(provisoire, Base::Nom(table.nom)));
        Refonte::Reserver_Numeros(base, table.nom, dernier);
    }

    std::vector<Refonte::Reste> restes;

private:
    // Takes over the values of a column; its width and constraints give way where the rows ask for it.
    void Adapter(Schema::Colonne_Modele& colonne, const Colonne& vieille)
    {
        const QString nom = Base::Nom(vieille.nom);
        const QString valeur = Conversion(colonne, nom);
        if (colonne.type == "COUNTER") {
            const bool utilisable = Compter(QStringLiteral("count(%1)=count(DISTINCT %1) AND total(typeof(%1)='text')=0").arg(nom));
            if (!utilisable)
                Noter(colonne, Traduit("les numéros se répétaient, ils ont été refaits."));
            valeurs << (utilisable ? nom : QStringLiteral("NULL"));
            return;
        }
        valeurs << valeur;
        if (Est_Texte(colonne.type)) {
            const int largeur = Nombres::Entier(colonne.type.section('(', 1));
            colonne.type
                = QStringLiteral("TEXT(%1)").arg(std::max({largeur, vieille.taille, Compter(QStringLiteral("max(length(%1))").arg(nom))}));
        } else if (const int illisibles = Compter(QStringLiteral("total(%1<>'' AND (%2) IS NULL)").arg(nom, valeur))) {
            Noter(colonne, Traduit("%1 valeurs illisibles, laissées vides ; la copie de sécurité les garde.").arg(illisibles));
        }
        if (colonne.unique) {
            QStringList doubles;
            for (const Ligne& ligne :
                base.Lire(QStringLiteral("SELECT %1 FROM %2 WHERE %1 IS NOT NULL GROUP BY %1 COLLATE NOCASE HAVING count(*)>1")
                              .arg(valeur, Base::Nom(ancienne))))
                doubles << QStringLiteral("« %1 »").arg(ligne.Texte(0));
            colonne.unique = doubles.isEmpty();
            if (!colonne.unique)
                restes.push_back({colonne.nom,
                    Traduit("plusieurs lignes portent %1").arg(doubles.mid(0, 10).join(", ") + (doubles.size() > 10 ? "…" : "")), false});
        }
    }

    // A column that the suite does not know stays, after the others.
    void Garder(const Colonne& colonne)
    {
        const QString nom = Base::Nom(colonne.nom);
        definition += ", " + nom + ' ' + colonne.type;
        if (colonne.taille > 0)
            definition += QStringLiteral("(%1)").arg(colonne.taille);
        if (Est_Texte(colonne.type))
            definition += " COLLATE NOCASE";
        noms << nom;
        valeurs << nom;
    }

    int Compter(const QString& expression) const
    {
        return base.Lire(QStringLiteral("SELECT %1 FROM %2").arg(expression, Base::Nom(ancienne)))[0].Entier(0);
    }
    void Noter(const Schema::Colonne_Modele& colonne, const QString& quoi) { restes.push_back({colonne.nom, quoi}); }

    Base& base;
    Schema::Table table;
    QString ancienne;
    std::vector<Colonne> anciennes;
    QString definition;
    QStringList noms, valeurs;   // of the new table, and what fills them
};
}

QString Refonte::Trouver_Table(const Base& base, const QString& nom)
{
    const QStringList tables = base.Tables();
    for (const QString& cherche : {nom, nom == "EXAMEN" ? QStringLiteral("Vodura") : nom})
        for (const QString& table : tables)
            if (Meme_Nom(table, cherche))
                return table;
    return {};
}

int Refonte::Dernier_Numero(const Base& base, const QString& table)
{
    if (!base.Table_Existe(QStringLiteral("sqlite_sequence")))
        return 0;
    return base.Lire(QStringLiteral("SELECT max(`seq`) FROM sqlite_sequence WHERE `name`=? COLLATE NOCASE"), {table})[0].Entier(0);
}

void Refonte::Reserver_Numeros(Base& base, const QString& table, int dernier)
{
    if (dernier <= Dernier_Numero(base, table) || !base.Table_Existe(QStringLiteral("sqlite_sequence")))
        return;
    if (base.Ecrire(QStringLiteral("UPDATE sqlite_sequence SET `seq`=? WHERE `name`=? COLLATE NOCASE"), {dernier, table}) == 0)
        base.Ecrire(QStringLiteral("INSERT INTO sqlite_sequence (`seq`, `name`) VALUES (?, ?)"), {dernier, table});
}

std::vector<Refonte::Reste> Refonte::Refaire(Base& base, const Schema::Table& modele)
{
    const QString ancienne = Trouver_Table(base, modele.nom);
    if (ancienne.isEmpty()) {
        Schema::Creer_Table(base, modele);
        return {};
    }
    std::vector<Reste> restes;
    if (!Allonger(base, modele)) {
        Ouvrage ouvrage(base, modele, ancienne);
        if (!ouvrage.Est_Faite())
            ouvrage.Executer();
        restes = std::move(ouvrage.restes);
    }
    Schema::Creer_Index(base, modele);
    if (modele.de_mise_a_jour)
        Schema::Remettre_Lignes(base, modele.nom);
    return restes;
}
