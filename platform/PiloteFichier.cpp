#include "platform/PiloteFichier.h"

#include "platform/AttenteBase.h"
#include "platform/DossierPartage.h"
#include "platform/EcritureSure.h"
#include "platform/LectureGroupee.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <QElapsedTimer>
#include <QFile>
#include <QFileInfo>
#include <QRandomGenerator>
#include <QRegularExpression>
#include <QScopeGuard>
#include <QSqlDriver>
#include <QSqlError>
#include <QThread>

#include <sqlite3.h>

namespace
{
// SQLite tells these causes by its words alone.
struct Tournure
{
    ErreurBase::Cause cause;
    const char* forme;
};
constexpr Tournure tournures[] = {
    {ErreurBase::Table_Absente, R"(^no such table: (?:\w+\.)?(.+))"},
    {ErreurBase::Colonne_Absente, R"((?:^no such column:|has no column named) (?:[^.]+\.)?(.+))"},
    {ErreurBase::Doublon, R"(^UNIQUE constraint failed: [^.]+\.([^,]+))"},
    {ErreurBase::Valeur_Requise, R"(^NOT NULL constraint failed: [^.]+\.(.+))"},
    {ErreurBase::Valeur_Refusee, R"(^CHECK constraint failed: (?:\w+\()?`?([^`)]+))"},
};

// The file cannot be reached: the link is broken, or its folder no longer mounted.
bool Est_Perdu(int code)
{
    return (code & 0xff) == SQLITE_IOERR || (code & 0xff) == SQLITE_CANTOPEN || code == SQLITE_READONLY_DBMOVED;
}

ErreurBase Raison(int code, const QString& mots)
{
    if (code == SQLITE_READONLY_ROLLBACK)   // met by whoever only wants to look
        return ErreurBase(ErreurBase::Autre, mots,
            Traduit("Un enregistrement est resté inachevé : quelqu'un qui peut écrire doit d'abord ouvrir ce fichier."));
    if (Est_Perdu(code))
        return ErreurBase(ErreurBase::Autre, mots,
            Traduit("Le fichier ne répond plus : vérifiez le réseau, puis si votre dernier enregistrement y est."));
    switch (code & 0xff) {
    case SQLITE_READONLY: return ErreurBase(ErreurBase::Protegee);
    case SQLITE_BUSY: return ErreurBase(ErreurBase::Occupee);
    case SQLITE_FULL: return ErreurBase(ErreurBase::Disque_Plein);
    case SQLITE_CORRUPT: return ErreurBase(ErreurBase::Endommagee);
    case SQLITE_NOTADB: return ErreurBase(ErreurBase::Etrangere);
    }
    for (const Tournure& tournure : tournures)
        if (const auto trouve = QRegularExpression(QString::fromLatin1(tournure.forme)).match(mots); trouve.hasMatch())
            return ErreurBase(tournure.cause, trouve.captured(1));
    return ErreurBase(ErreurBase::Autre, mots);
}

ErreurBase Raison(const QSqlError& erreur)
{
    return Raison(erreur.nativeErrorCode().toInt(), erreur.databaseText().isEmpty() ? erreur.driverText() : erreur.databaseText());
}

ErreurBase Raison(sqlite3* base)
{
    return Raison(sqlite3_extended_errcode(base), QString::fromUtf8(sqlite3_errmsg(base)));
}

int Lier(sqlite3_stmt* requete, int place, const QVariant& valeur)
{
    switch (valeur.isNull() ? QMetaType::UnknownType : valeur.typeId()) {
    case QMetaType::UnknownType: return sqlite3_bind_null(requete, place);
    case QMetaType::Bool:
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong: return sqlite3_bind_int64(requete, place, valeur.toLongLong());
    case QMetaType::Double: return sqlite3_bind_double(requete, place, valeur.toDouble());
    case QMetaType::QByteArray: {
        const QByteArray octets = valeur.toByteArray();
        return octets.isNull() ? sqlite3_bind_null(requete, place)
                               : sqlite3_bind_blob64(requete, place, octets.constData(), sqlite3_uint64(octets.size()), SQLITE_TRANSIENT);
    }
    }
    const QString texte = valeur.toString();   // null for QString() and for a date that isn't one
    return texte.isNull() ? sqlite3_bind_null(requete, place)
                          : sqlite3_bind_text16(requete, place, texte.utf16(), int(texte.size() * 2), SQLITE_TRANSIENT);
}

// The names of a timetable come again and again: one that was read a moment ago is shared with its next row, not made anew.
const QString& Retenir(QByteArrayView octets)
{
    static std::array<std::pair<std::string, QString>, 2048> recents;   // read by one thread at a time (LectureGroupee::Seul)
    const std::string_view texte(octets.data(), size_t(octets.size()));
    auto& [connu, lu] = recents[std::hash<std::string_view>()(texte) % recents.size()];
    if (connu != texte || lu.isNull()) {
        connu = texte;
        lu = QString::fromUtf8(octets);
    }
    return lu;
}

QVariant Valeur(sqlite3_stmt* requete, int colonne)
{
    static const QVariant nulle(QMetaType::fromType<QString>());
    switch (sqlite3_column_type(requete, colonne)) {
    case SQLITE_NULL: return nulle;
    case SQLITE_INTEGER: return qlonglong(sqlite3_column_int64(requete, colonne));
    case SQLITE_FLOAT: return sqlite3_column_double(requete, colonne);
    case SQLITE_BLOB: {
        const auto* octets = static_cast<const char*>(sqlite3_column_blob(requete, colonne));
        return QByteArray(octets, sqlite3_column_bytes(requete, colonne));
    }
    }
    const auto* octets = reinterpret_cast<const char*>(sqlite3_column_text(requete, colonne));
    const QByteArrayView texte(octets, sqlite3_column_bytes(requete, colonne));
    constexpr qsizetype longueur_nom = 40;
    return texte.size() <= longueur_nom ? Retenir(texte) : QString::fromUtf8(texte);
}

// The file could be written, but is worked with through tables that stand beside it (Schema::Suppleer).
bool Attend_Sa_Mise_A_Jour(sqlite3* base)
{
    return sqlite3_db_readonly(base, "main") == 0
        && sqlite3_table_column_metadata(base, "temp", "Lecture_Seule", "x", nullptr, nullptr, nullptr, nullptr, nullptr) == SQLITE_OK;
}

void Copier(sqlite3* de, const char* source, sqlite3* vers, const char* copie)
{
    if (sqlite3_backup* travail = sqlite3_backup_init(vers, copie, de, source)) {
        sqlite3_backup_step(travail, -1);
        sqlite3_backup_finish(travail);
    }
}

// Called again and again while another station holds the file; 0 gives up. Uneven pauses let everybody have his turn: SQLite's own
// grow, so that whoever has waited long is overtaken by those who come. What follows a wait in vain within the same act fails at once.
int Patienter(void* base, int essais)
{
    static QElapsedTimer debut, renonce;
    if (essais == 0) {
        LectureGroupee::Finir_Autres(static_cast<sqlite3*>(base));
        debut.start();
    }
    if (debut.elapsed() > AttenteBase::patience || AttenteBase::Abandonnee() || (renonce.isValid() && renonce.elapsed() < 500)) {
        renonce.start();
        return 0;
    }
    QThread::msleep(QRandomGenerator::global()->bounded(5u, 40u));
    return 1;
}

// Tells which tables a statement changes; never refuses anything.
int Noter(void* tables, int action, const char* objet, const char* second, const char*, const char*)
{
    if (action == SQLITE_ALTER_TABLE)
        objet = second;
    for (const int ecriture :
        {SQLITE_INSERT, SQLITE_UPDATE, SQLITE_DELETE, SQLITE_CREATE_TABLE, SQLITE_ALTER_TABLE, SQLITE_DROP_TABLE, SQLITE_DROP_TEMP_TABLE})
        if (action == ecriture)
            static_cast<QSet<QString>*>(tables)->insert(QString::fromUtf8(objet));
    return SQLITE_OK;
}
}

PiloteFichier::PiloteFichier(const QString& chemin) : Pilote(QStringLiteral("QSQLITE"))
{
    DossierPartage::Preparer();
    sql.setDatabaseName(chemin);
    Ouvrir();
}

PiloteFichier::~PiloteFichier()
{
    Fermer();
}

void PiloteFichier::Ouvrir()
{
    if (!QFileInfo(Chemin()).isFile())
        throw Erreur(rompue ? Raison(SQLITE_IOERR, {}).Texte() : Traduit("Fichier absent : %1").arg(Chemin()));
    try {
        if (!sql.open())
            throw Raison(sql.lastError());
        const QVariant du_pilote = sql.driver()->handle();
        poignee = *static_cast<sqlite3* const*>(du_pilote.constData());
        sqlite3_busy_handler(poignee, &Patienter, poignee);
        // A received file may bring triggers and views, which would act with the rights of whoever opens it.
        sqlite3_db_config(poignee, SQLITE_DBCONFIG_ENABLE_TRIGGER, 0, nullptr);
        sqlite3_db_config(poignee, SQLITE_DBCONFIG_ENABLE_VIEW, 0, nullptr);
        sqlite3_db_config(poignee, SQLITE_DBCONFIG_LEGACY_ALTER_TABLE, 1, nullptr);   // else a view keeps its table from being rebuilt
        // The journal stays beside the file: its removal could be undone by a power cut, and its coming overlooked by a station across
        // the network. No write-ahead log, which needs a memory that all stations share. A semester has room in the cache.
        for (const char* texte : {"PRAGMA journal_mode=PERSIST", "PRAGMA journal_size_limit=4194304", "PRAGMA cache_size=-32768"})
            if (QSqlQuery reglage(sql); !reglage.exec(QString::fromLatin1(texte)))
                throw Raison(reglage.lastError());
        // The first read tells whether this is a database at all.
        if (QSqlQuery lecture(sql); !lecture.exec(QStringLiteral("SELECT count(*) FROM sqlite_master")))
            throw Raison(lecture.lastError());
    } catch (const ErreurBase& erreur) {
        Fermer();
        throw ErreurBase(erreur.cause, erreur.objet, QStringLiteral("%1 : %2").arg(Chemin(), erreur.Texte()));
    }
    sqlite3_set_authorizer(poignee, &Noter, &tables_touchees);
    sqlite3_prepare_v3(poignee, "PRAGMA data_version", -1, SQLITE_PREPARE_PERSISTENT, &version, nullptr);
}

void PiloteFichier::Fermer()
{
    LectureGroupee::Quitter(poignee);
    instructions.clear();
    sqlite3_finalize(std::exchange(version, nullptr));
    if (poignee)
        sqlite3_set_authorizer(std::exchange(poignee, nullptr), nullptr, nullptr);
    sql.close();
}

// SQLite keeps to a descriptor that the failure has made useless.
void PiloteFichier::Retablir()
{
    if (!rompue || En_Transaction())
        return;
    if (poignee) {
        QSqlQuery droit(QStringLiteral("PRAGMA query_only"), sql);
        protegee = droit.next() && droit.value(0).toBool();
        droit.finish();
        sqlite3* memoire = nullptr;
        sqlite3_open(":memory:", &memoire);
        provisoires.reset(memoire, &sqlite3_close);
        Copier(poignee, "temp", memoire, "main");
    }
    Fermer();
    Perimer_Tout();
    Ouvrir();
    Copier(provisoires.get(), "main", poignee, "temp");
    provisoires.reset();
    if (protegee)
        QSqlQuery(sql).exec(QStringLiteral("PRAGMA query_only=1"));
    rompue = false;
}

ErreurBase PiloteFichier::Constater(const ErreurBase& erreur)
{
    const bool perdue = Est_Perdu(sqlite3_extended_errcode(poignee));
    rompue |= perdue;
    if (const QFileInfo journal(Chemin() + "-journal");
        perdue && QFileInfo(Chemin()).isWritable() && journal.exists() && !journal.isWritable())
        return {erreur.cause, erreur.objet, EcritureSure::Echec(journal.filePath(), EACCES).Texte()};
    if (erreur.cause == ErreurBase::Protegee && Attend_Sa_Mise_A_Jour(poignee))
        return {erreur.cause, {},
            Traduit("Rien n'a été enregistré : cet ancien emploi se regarde seulement, jusqu'à sa mise à jour.") + '\n'
                + Traduit("Programme principal, menu « Emplois » : « Mise à Jour de la Base ». Rouvrez ensuite les autres.")};
    return erreur;
}

const PiloteFichier::Instruction& PiloteFichier::Preparer(const QString& texte)
{
    const auto prete = instructions.find(texte);
    if (prete != instructions.end())
        return prete->second;
    if (instructions.size() >= instructions_gardees)
        instructions.clear();
    tables_touchees.clear();
    sqlite3_stmt* requete = nullptr;
    const void* suite = nullptr;
    if (sqlite3_prepare16_v3(poignee, texte.utf16(), -1, SQLITE_PREPARE_PERSISTENT, &requete, &suite) != SQLITE_OK) {
        Noter_Refus(QString::fromUtf8(sqlite3_errmsg(poignee)), texte);
        throw Constater(Raison(poignee));
    }
    if (!requete || !QStringView(static_cast<const char16_t*>(suite)).trimmed().isEmpty()) {   // it would be left out without a word
        sqlite3_finalize(requete);
        throw Erreur(Traduit("Une seule commande à la fois, sans paramètre."));
    }
    return instructions.emplace(texte, Instruction{{requete, &sqlite3_finalize}, tables_touchees}).first->second;
}

// The statement is closed before this returns: an open one would lock other stations out. It is read without QSqlQuery, which takes twice
// as long.
int PiloteFichier::Executer(const QString& texte, const QVariantList& valeurs, ContenuLignes* lues)
{
    const LectureGroupee::Seul seul;
    Retablir();
    if (lues)
        LectureGroupee::Entrer(poignee);
    else
        LectureGroupee::Finir();
    const Instruction& instruction = Preparer(texte);
    if (lues && !instruction.tables.isEmpty())
        LectureGroupee::Finir();
    sqlite3_stmt* const requete = instruction.requete.get();
    const auto fermer = qScopeGuard([requete] { sqlite3_reset(requete); });
    if (sqlite3_bind_parameter_count(requete) != valeurs.size())
        throw Erreur(Traduit("Une seule commande à la fois, sans paramètre.") + '\n' + texte);
    for (int v = 0; v < valeurs.size(); ++v)
        if (Lier(requete, v + 1, valeurs[v]) != SQLITE_OK)
            throw Constater(Raison(poignee));

    const int avant = sqlite3_total_changes(poignee);
    int etat = sqlite3_step(requete);   // which first takes in the columns that a table has gained
    const int largeur = lues ? sqlite3_column_count(requete) : 0;
    for (int c = 0; c < largeur; ++c)
        lues->colonnes << QString::fromUtf8(sqlite3_column_name(requete, c));
    for (; etat == SQLITE_ROW; etat = sqlite3_step(requete)) {
        for (int c = 0; c < largeur; ++c)
            lues->valeurs.push_back(Valeur(requete, c));
        if (lues)
            ++lues->nombre;
    }
    if (etat != SQLITE_DONE)
        throw Constater(Raison(poignee));
    for (const QString& table : std::as_const(instruction.tables))
        Noter_Ecriture(table);
    return sqlite3_total_changes(poignee) == avant ? 0 : sqlite3_changes(poignee);   // which tells of the last that changed rows
}

int PiloteFichier::Dernier_Ident() const
{
    return int(sqlite3_last_insert_rowid(poignee));
}

void PiloteFichier::Commencer(Tour tour)
{
    Executer(tour == D_Avance ? QStringLiteral("BEGIN IMMEDIATE") : QStringLiteral("BEGIN"));
}

void PiloteFichier::Valider()
{
    Executer(QStringLiteral("COMMIT"));
}

void PiloteFichier::Annuler() noexcept
{
    if (poignee && !sqlite3_get_autocommit(poignee))
        QSqlQuery(sql).exec(QStringLiteral("ROLLBACK"));
}

qint64 PiloteFichier::Version()
{
    const LectureGroupee::Seul seul;
    if (poignee)
        LectureGroupee::Entrer(poignee);
    const bool connue = sqlite3_step(version) == SQLITE_ROW;
    const qint64 numero = connue ? sqlite3_column_int64(version, 0) : 0;
    sqlite3_reset(version);
    if (!connue)   // nobody can tell what others have written
        Perimer_Tout();
    return numero;
}

QString PiloteFichier::Catalogue() const
{
    return QStringLiteral("SELECT name FROM sqlite_master WHERE type='table' AND name NOT LIKE 'sqlite\\_%' ESCAPE '\\' ORDER BY rowid");
}

std::vector<Colonne> PiloteFichier::Colonnes(const QString& table)
{
    std::vector<Colonne> colonnes;
    for (const Ligne& ligne : Lire("SELECT name, type, \"notnull\", dflt_value, pk FROM pragma_table_info(?)", {table})) {
        const QString type = ligne.Texte("type");
        colonnes.push_back({
            .nom = ligne.Texte("name"),
            .type = type.section('(', 0, 0).trimmed().toUpper(),
            .taille = Nombres::Entier(type.section('(', 1)),
            .obligatoire = ligne.Vrai("notnull"),
            .cle = ligne.Vrai("pk"),
            .defaut = ligne.Texte("dflt_value"),
        });
    }
    return colonnes;
}

// Copies the whole database page by page, waiting for stations that write.
void PiloteFichier::Reprendre_De(const PiloteFichier& source)
{
    const LectureGroupee::Seul seul;
    Retablir();
    LectureGroupee::Finir();
    sqlite3_backup* copie = sqlite3_backup_init(poignee, "main", source.poignee, "main");
    if (!copie)
        throw Constater(Raison(poignee));
    const int etat = sqlite3_backup_step(copie, -1);
    sqlite3_backup_finish(copie);
    if (etat != SQLITE_DONE)
        throw Constater(Raison(etat, QString::fromUtf8(sqlite3_errstr(etat))));
    Perimer_Tout();
}

QByteArray PiloteFichier::Contenu()
{
    constexpr qint64 limite = 256 << 20;   // of what is held in memory
    constexpr qsizetype journal = 19;      // in the header: 1 where nothing that was written lies beside the file
    const LectureGroupee::Seul seul;
    // An unfinished save is undone, and the lock taken. The system may still know an older length.
    ContenuLignes lues;
    for (const char* mesure : {"PRAGMA page_count", "PRAGMA page_size"})
        Executer(QString::fromLatin1(mesure), {}, &lues);
    const qint64 taille = lues.valeurs[0].toLongLong() * lues.valeurs[1].toLongLong();
    // Through the descriptor that holds the lock: closing another one would give it back.
    sqlite3_file* fichier = nullptr;
    if (sqlite3_txn_state(poignee, "main") != SQLITE_TXN_READ || taille > limite
        || sqlite3_file_control(poignee, "main", SQLITE_FCNTL_FILE_POINTER, &fichier) != SQLITE_OK)
        return {};
    QByteArray contenu(taille, Qt::Uninitialized);
    const int etat = fichier->pMethods->xRead(fichier, contenu.data(), int(taille), 0);
    rompue |= etat != SQLITE_OK && etat != SQLITE_IOERR_SHORT_READ;
    return etat == SQLITE_OK && taille > journal && contenu[journal] == 1 ? contenu : QByteArray();
}

void PiloteFichier::Compacter(const QString& travail)
{
    QFile::remove(travail);
    // In the exclusive mode the lock outlives its transaction, so that nobody writes between the copy and its return.
    // It is released by the first read after the mode has ended. The mode begins only with the lock: who waits for the lock in
    // that mode goes on reading, and keeps a station from finishing its save that keeps him waiting.
    const auto rendre = qScopeGuard([this] {
        QSqlQuery(sql).exec(QStringLiteral("PRAGMA locking_mode=NORMAL"));
        QSqlQuery(sql).exec(QStringLiteral("SELECT count(*) FROM sqlite_master"));
    });
    for (const char* texte : {"BEGIN EXCLUSIVE", "PRAGMA locking_mode=EXCLUSIVE", "COMMIT"})
        Executer(QString::fromLatin1(texte));
    Executer(QStringLiteral("PRAGMA page_size=%1").arg(taille_page));
    Executer(QStringLiteral("VACUUM INTO ?"), {travail});
    Reprendre_De(PiloteFichier(travail));
}
