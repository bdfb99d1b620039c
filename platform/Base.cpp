#include "platform/Base.h"

#include "platform/Fichiers.h"
#include "platform/Nombres.h"
#include "platform/Reglages.h"

#include <QFile>
#include <QFileInfo>
#include <QScopeGuard>
#include <QSet>
#include <QSqlDatabase>
#include <QSqlDriver>
#include <QSqlError>
#include <QSqlQuery>
#include <QSqlRecord>

#include <atomic>

#include <sqlite3.h>

namespace
{
constexpr int attente_ms = 5000;
constexpr size_t instructions_gardees = 32;
constexpr QLatin1String source_debut("dsn=");

// ASCII letters only, as the database itself compares.
QChar Plier_Lettre(QChar c)
{
    return c >= 'A' && c <= 'Z' ? QChar(c.unicode() + 32) : c;
}

// What a user can do something about is said plainly; the rest in the words of the database.
QString Raison(const QSqlError& erreur)
{
    switch (erreur.nativeErrorCode().toInt() & 0xff) {
    case SQLITE_READONLY: return QStringLiteral("Le fichier est protégé en écriture : rien n'a été enregistré.");
    case SQLITE_BUSY: return QStringLiteral("Un autre poste occupe le fichier : réessayez dans un instant.");
    case SQLITE_FULL: return QStringLiteral("Le disque est plein : rien n'a été enregistré.");
    case SQLITE_CORRUPT: return QStringLiteral("Le fichier est endommagé.");
    case SQLITE_NOTADB: return QStringLiteral("Ce n'est pas une base de données de la suite.");
    default: return erreur.databaseText();
    }
}

QString Fichier_De_Connexion(const QString& chaine)
{
    const qsizetype debut = chaine.indexOf(source_debut, 0, Qt::CaseInsensitive);
    if (debut < 0)
        throw Erreur(QStringLiteral("Connexion inconnue : %1").arg(chaine));
    const QString source = chaine.mid(debut + source_debut.size()).section(';', 0, 0).trimmed();
    const QString fichier = Sources::Fichier(source);
    if (fichier.isEmpty())
        throw Erreur(QStringLiteral("Source de données inconnue : %1").arg(source));
    return fichier;
}
}

struct Base::Etat
{
    // A statement that was prepared once, and the tables that it changes.
    struct Instruction
    {
        QSqlQuery requete;
        QSet<QString> tables;
    };

    QString connexion, fichier;
    qint64 numero = 0;
    QSqlDatabase sql;
    sqlite3* poignee = nullptr;
    sqlite3_stmt* version = nullptr;   // PRAGMA data_version, kept ready
    bool en_transaction = false;
    std::map<QString, Instruction> instructions;   // by text, kept ready
    QSet<QString> tables_touchees;                 // by the statement being prepared
    QHash<QString, qint64> ecritures;              // statements of ours that changed a table

    ~Etat()
    {
        sqlite3_finalize(version);
        instructions.clear();
        sql = QSqlDatabase();
        QSqlDatabase::removeDatabase(connexion);
    }

    // Tells which tables a statement changes; never refuses anything.
    static int Noter(void* lui, int action, const char* objet, const char*, const char*, const char*)
    {
        if (action == SQLITE_INSERT || action == SQLITE_UPDATE || action == SQLITE_DELETE || action == SQLITE_DROP_TABLE)
            static_cast<Etat*>(lui)->tables_touchees.insert(QString::fromUtf8(objet));
        return SQLITE_OK;
    }

    Instruction& Preparer(const QString& texte)
    {
        const auto prete = instructions.find(texte);
        if (prete != instructions.end())
            return prete->second;
        if (instructions.size() >= instructions_gardees)
            instructions.clear();
        QSqlQuery requete(sql);
        requete.setForwardOnly(true);
        tables_touchees.clear();
        if (!requete.prepare(texte))
            throw Erreur(Raison(requete.lastError()));
        return instructions.emplace(texte, Instruction{std::move(requete), tables_touchees}).first->second;
    }

    // Runs a statement and hands it to `lire` before it is closed: an open one would lock other stations out.
    template <typename F>
    void Executer(const QString& texte, const QVariantList& valeurs, F lire)
    {
        Instruction& instruction = Preparer(texte);
        QSqlQuery& requete = instruction.requete;
        for (const QVariant& valeur : valeurs)
            requete.addBindValue(valeur);
        const bool fait = requete.exec();
        if (fait)
            lire(requete);
        const QSqlError erreur = requete.lastError();
        if (!fait || erreur.isValid()) {
            instructions.erase(texte);
            throw Erreur(Raison(erreur));
        }
        requete.finish();
        for (const QString& table : std::as_const(instruction.tables))
            ++ecritures[table];
    }
    void Executer(const QString& texte)
    {
        Executer(texte, {}, [](QSqlQuery&) {});
    }
};

Base::Base(const QString& chaine) : Base(Fichier(Fichier_De_Connexion(chaine))) {}
Base::Base() = default;
Base::~Base() = default;
Base::Base(Base&&) noexcept = default;
Base& Base::operator=(Base&&) noexcept = default;

Base Base::Creer(const QString& chemin)
{
    if (QFileInfo::exists(chemin))
        throw Erreur(QStringLiteral("Le fichier existe déjà : %1").arg(chemin));
    Fichiers::Ecrire(chemin, {});
    return Fichier(chemin);
}

Base Base::Fichier(const QString& chemin)
{
    static std::atomic<qint64> suivante = 0;
    if (!QFileInfo(chemin).isFile())
        throw Erreur(QStringLiteral("Fichier absent : %1").arg(chemin));
    Base base;
    base.etat = std::make_unique<Etat>();
    Etat& e = *base.etat;
    e.numero = ++suivante;
    e.connexion = QStringLiteral("base-%1").arg(e.numero);
    e.fichier = chemin;
    e.sql = QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"), e.connexion);
    e.sql.setDatabaseName(chemin);
    e.sql.setConnectOptions(QStringLiteral("QSQLITE_BUSY_TIMEOUT=%1").arg(attente_ms));
    if (!e.sql.open())
        throw Erreur(QStringLiteral("%1 : %2").arg(chemin, Raison(e.sql.lastError())));
    const QVariant poignee = e.sql.driver()->handle();
    e.poignee = *static_cast<sqlite3* const*>(poignee.constData());
    try {
        // The first read tells whether this is a database at all. No write-ahead log: the file may lie on a network share.
        e.Executer(QStringLiteral("PRAGMA journal_mode=DELETE"));
        e.Executer(QStringLiteral("SELECT count(*) FROM sqlite_master"));
    } catch (const Erreur& erreur) {
        throw Erreur(QStringLiteral("%1 : %2").arg(chemin, erreur.Texte()));
    }
    sqlite3_set_authorizer(e.poignee, &Etat::Noter, &e);
    sqlite3_prepare_v3(e.poignee, "PRAGMA data_version", -1, SQLITE_PREPARE_PERSISTENT, &e.version, nullptr);
    return base;
}

QString Base::Chemin() const
{
    return etat ? etat->fichier : QString();
}

Lignes Base::Lire(const QString& sql, const QVariantList& valeurs) const
{
    if (!etat)
        throw Erreur(QStringLiteral("Base fermée"));
    Lignes lignes;
    etat->Executer(sql, valeurs, [&](QSqlQuery& requete) {
        ContenuLignes& contenu = *lignes.contenu;
        const QSqlRecord forme = requete.record();
        const int largeur = forme.count();
        for (int c = 0; c < largeur; ++c)
            contenu.colonnes << forme.fieldName(c);
        while (requete.next()) {
            for (int c = 0; c < largeur; ++c)
                contenu.valeurs.push_back(requete.value(c));
            ++contenu.nombre;
        }
    });
    return lignes;
}

int Base::Ecrire(const QString& sql, const QVariantList& valeurs)
{
    if (!etat)
        throw Erreur(QStringLiteral("Base fermée"));
    int changees = 0;
    etat->Executer(sql, valeurs, [&](QSqlQuery& requete) { changees = requete.numRowsAffected(); });
    return changees;
}

void Base::Ecrire_Tout(const QString& sql, const std::vector<QVariantList>& lignes)
{
    Transaction([&] {
        for (const QVariantList& ligne : lignes)
            Ecrire(sql, ligne);
    });
}

int Base::Dernier_Ident() const
{
    return int(sqlite3_last_insert_rowid(etat->poignee));
}

void Base::Transaction(const std::function<void()>& travail)
{
    if (!etat)
        throw Erreur(QStringLiteral("Base fermée"));
    if (etat->en_transaction)
        return travail();
    etat->Executer(QStringLiteral("BEGIN IMMEDIATE"));
    etat->en_transaction = true;
    try {
        travail();
        etat->Executer(QStringLiteral("COMMIT"));
        etat->en_transaction = false;
    } catch (...) {
        etat->en_transaction = false;
        if (!sqlite3_get_autocommit(etat->poignee))
            QSqlQuery(etat->sql).exec(QStringLiteral("ROLLBACK"));
        throw;
    }
}

QStringList Base::Tables() const
{
    QStringList noms;
    for (const Ligne& ligne :
        Lire(QStringLiteral("SELECT name FROM sqlite_master WHERE type='table' AND name NOT LIKE 'sqlite\\_%' ESCAPE '\\' ORDER BY rowid")))
        noms << ligne.Texte(0);
    return noms;
}

std::vector<Colonne> Base::Colonnes(const QString& table) const
{
    std::vector<Colonne> colonnes;
    for (const Ligne& ligne : Lire(QStringLiteral("SELECT name, type, \"notnull\", dflt_value, pk FROM pragma_table_info(?)"), {table})) {
        const QString type = ligne.Texte(1);
        const qsizetype parenthese = type.indexOf('(');
        Colonne c;
        c.nom = ligne.Texte(0);
        c.type = type.left(parenthese).trimmed().toUpper();
        c.taille = parenthese < 0 ? 0 : Nombres::Entier(type.mid(parenthese + 1));
        c.obligatoire = ligne.Vrai(2);
        c.defaut = ligne.Texte(3);
        c.cle = ligne.Vrai(4);
        colonnes.push_back(c);
    }
    return colonnes;
}

bool Base::Colonne_Existe(const QString& table, const QString& colonne) const
{
    const std::vector<Colonne> colonnes = Colonnes(table);
    return std::any_of(colonnes.begin(), colonnes.end(), [&](const Colonne& c) { return Base::Egaux(c.nom, colonne); });
}

namespace
{
// Copies whole databases page by page, waiting for stations that write.
void Copier(sqlite3* vers, sqlite3* de)
{
    sqlite3_backup* copie = sqlite3_backup_init(vers, "main", de, "main");
    if (!copie)
        throw Erreur(QString::fromUtf8(sqlite3_errmsg(vers)));
    int etat = SQLITE_OK;
    for (int essai = 0; essai < 50; ++essai) {
        etat = sqlite3_backup_step(copie, -1);
        if (etat != SQLITE_BUSY && etat != SQLITE_LOCKED)
            break;
        sqlite3_sleep(100);
    }
    sqlite3_backup_finish(copie);
    if (etat != SQLITE_DONE)
        throw Erreur(QString::fromUtf8(sqlite3_errstr(etat)));
}
}

void Base::Copier_Vers(const QString& chemin) const
{
    const bool nouveau = !QFileInfo::exists(chemin);
    try {
        const Base copie = nouveau ? Creer(chemin) : Fichier(chemin);
        Copier(copie.etat->poignee, etat->poignee);
    } catch (...) {
        if (nouveau)
            QFile::remove(chemin);
        throw;
    }
}

void Base::Reprendre_De(const QString& chemin)
{
    const Base source = Fichier(chemin);
    Copier(etat->poignee, source.etat->poignee);
    for (const QString& table : Tables())
        ++etat->ecritures[table];
}

void Base::Compacter(const QString& travail)
{
    if (!etat)
        throw Erreur(QStringLiteral("Base fermée"));
    QFile::remove(travail);
    // In the exclusive mode the lock outlives its transaction, so that nobody writes between the copy and its return.
    // It is released by the first read after the mode has ended.
    const auto rendre = qScopeGuard([this] {
        QSqlQuery(etat->sql).exec(QStringLiteral("PRAGMA locking_mode=NORMAL"));
        QSqlQuery(etat->sql).exec(QStringLiteral("SELECT count(*) FROM sqlite_master"));
    });
    for (const char* sql : {"PRAGMA locking_mode=EXCLUSIVE", "BEGIN EXCLUSIVE", "COMMIT"})
        etat->Executer(QString::fromLatin1(sql));
    etat->Executer(QStringLiteral("VACUUM INTO ?"), {travail}, [](QSqlQuery&) {});
    Reprendre_De(travail);
}

Empreinte Base::Marque(std::initializer_list<const char*> tables) const
{
    if (!etat)
        return {};
    Empreinte marque{etat->numero, 0, 0};
    if (sqlite3_step(etat->version) == SQLITE_ROW)
        marque.version = sqlite3_column_int64(etat->version, 0);
    sqlite3_reset(etat->version);
    for (const char* table : tables)
        marque.ecritures += etat->ecritures.value(QString::fromUtf8(table));
    return marque;
}

QString Base::Nom(const QString& nom)
{
    return '`' + QString(nom).replace('`', QLatin1String("``")) + '`';
}

bool Base::Egaux(const QString& a, const QString& b)
{
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](QChar x, QChar y) { return Plier_Lettre(x) == Plier_Lettre(y); });
}

QString Base::Plier(const QString& texte)
{
    const auto grande = std::find_if(texte.begin(), texte.end(), [](QChar c) { return c >= 'A' && c <= 'Z'; });
    if (grande == texte.end())
        return texte;
    QString plie = texte;
    std::transform(plie.begin(), plie.end(), plie.begin(), Plier_Lettre);
    return plie;
}

namespace
{
int Chercher_Colonne(const QStringList& colonnes, const QString& nom)
{
    for (int c = 0; c < colonnes.size(); ++c)
        if (Base::Egaux(colonnes[c], nom))
            return c;
    return -1;
}
}

int Lignes::Position(const QString& colonne) const
{
    return Chercher_Colonne(contenu->colonnes, colonne);
}

int Ligne::Position(const QString& colonne) const
{
    const int c = Chercher_Colonne(contenu->colonnes, colonne);
    if (c < 0)
        throw Erreur(QStringLiteral("Colonne inconnue : %1").arg(colonne));
    return c;
}

const QVariant& Ligne::Valeur(int colonne) const
{
    if (colonne < 0 || rang >= contenu->nombre || colonne >= contenu->colonnes.size())
        throw Erreur(QStringLiteral("Colonne inconnue : %1").arg(colonne));
    return contenu->valeurs[size_t(rang) * size_t(contenu->colonnes.size()) + size_t(colonne)];
}

QString Ligne::Texte(int colonne) const
{
    const QVariant& valeur = Valeur(colonne);
    return valeur.typeId() == QMetaType::Double ? Nombres::Texte(valeur.toDouble()) : valeur.toString();
}

int Ligne::Entier(int colonne) const
{
    const QVariant& valeur = Valeur(colonne);
    return valeur.typeId() == QMetaType::LongLong ? int(valeur.toLongLong()) : Nombres::Entier(valeur.toString());
}

double Ligne::Reel(int colonne) const
{
    const QVariant& valeur = Valeur(colonne);
    return valeur.typeId() == QMetaType::QString ? Nombres::Valeur(valeur.toString()) : valeur.toDouble();
}

bool Ligne::Vrai(int colonne) const
{
    return Nombres::Vrai(Valeur(colonne).toString());
}

QDate Ligne::Date(int colonne) const
{
    return QDate::fromString(Valeur(colonne).toString().left(10), Qt::ISODate);
}

bool Ligne::Nulle(int colonne) const
{
    return Valeur(colonne).isNull();
}

namespace
{
const QString reglages_sources = QStringLiteral("Sources");
}

void Sources::Definir(const QString& nom, const QString& fichier)
{
    Reglages(reglages_sources).Ecrire(u"Sources", nom, fichier);
}

QString Sources::Fichier(const QString& nom)
{
    return Reglages(reglages_sources).Lire(u"Sources", nom);
}
