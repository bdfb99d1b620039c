#include "platform/PiloteServeur.h"

#include "platform/AttenteBase.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <QAbstractEventDispatcher>
#include <QLibrary>
#include <QRegularExpression>
#include <QSqlDriver>
#include <QSqlError>
#include <QSqlField>
#include <QSqlRecord>

namespace
{
// The error numbers of the server and of its client library.
enum Code {
    Disque_Plein = 1021,
    Base_Interdite = 1044,
    Acces_Refuse = 1045,
    Valeur_Nulle = 1048,
    Base_Inconnue = 1049,
    Colonne_Inconnue = 1054,
    Doublon = 1062,
    Table_Pleine = 1114,
    Poste_Refuse = 1130,
    Table_Interdite = 1142,
    Colonne_Interdite = 1143,
    Table_Inconnue = 1146,
    Attente_Finie = 1205,
    Blocage = 1213,
    Hors_Limites = 1264,
    Valeur_Coupee = 1265,
    Serveur_En_Lecture = 1290,
    Session_En_Lecture = 1792,
    Date_Fausse = 1292,
    Sans_Defaut = 1364,
    Valeur_Fausse = 1366,
    Trop_Long = 1406,
    Acces_Refuse_Sans_Mot = 1698,
    Connexion_Tuee = 1927,
    Serveur_Parti = 2006,
    Connexion_Perdue = 2013,
    Chiffrement_Rompu = 2026,   // how an encrypted link ends
    Liaison_Peu_Sure = 2026,
};

// A pulled cable closes no connection: without a limit the program would wait for its answer for ever.
constexpr int silence_secondes = 60;

// Stations take turns by this name, as they do by the write lock of a file.
const QString nom_du_tour = QStringLiteral("concat('mirvate ', md5(database()))");

// The driver reads the server's UTF-8 as Latin-1.
QString Mots(const QSqlError& erreur)
{
    const QByteArray octets = erreur.databaseText().toLatin1();
    return octets.isEmpty() ? erreur.driverText() : octets.isValidUtf8() ? QString::fromUtf8(octets) : erreur.databaseText();
}

// The table or column that a message is about: the last name in quotes, without what qualifies it.
QString Objet(const QString& mots, bool premier = false)
{
    static const QRegularExpression au_debut(QStringLiteral("'([^']*)'")), a_la_fin(QStringLiteral("['`]([^'`]*)['`][^'`]*$"));
    return (premier ? au_debut : a_la_fin).match(mots).captured(1).section('.', -1);
}

// The table that a statement writes to, "" for a query.
QString Table_Visee(const QString& texte)
{
    static const QRegularExpression forme(
        QStringLiteral(
            R"(^\s*(?:INSERT\b[\w\s]*?\bINTO|UPDATE|DELETE\s+FROM|\w+\s+TEMPORARY\s+TABLE(?:\s+IF[\w\s]+?EXISTS)?)\s+`?([^`\s(]+))"),
        QRegularExpression::CaseInsensitiveOption);
    return forme.match(texte).captured(1);
}

bool Change_Une_Table(const QString& texte)
{
    static const QRegularExpression forme(
        QStringLiteral(R"(^\s*(CREATE|DROP|ALTER|RENAME|TRUNCATE)\b)"), QRegularExpression::CaseInsensitiveOption);
    return forme.match(texte).hasMatch();
}

// A value in the form that a file gives it.
QVariant Comme_Un_Fichier(const QVariant& valeur)
{
    const QVariant nulle{QMetaType::fromType<QString>()};
    if (valeur.isNull())
        return nulle;
    switch (valeur.typeId()) {
    case QMetaType::QString: return valeur.toString().isNull() ? QStringLiteral("") : valeur;
    case QMetaType::Double: return valeur;
    case QMetaType::QByteArray: return QString::fromUtf8(valeur.toByteArray());
    case QMetaType::QDate:
    case QMetaType::QDateTime: return valeur.toDate().isValid() ? valeur.toDate().toString(Qt::ISODate) : nulle;
    case QMetaType::QTime: return valeur.toString();
    default: return valeur.toLongLong();
    }
}

// With version 10.11.18 of the client library the driver gives every date of a prepared query as NULL, and reports nothing.
bool Lit_Les_Dates(const QSqlDatabase& sql)
{
    QSqlQuery essai(sql);
    return !essai.prepare(QStringLiteral("SELECT curdate()")) || !essai.exec() || (essai.next() && essai.value(0).toDate().isValid());
}

bool A_Des_Dates(const QSqlRecord& forme)
{
    for (int c = 0; c < forme.count(); ++c)
        if (const int type = forme.field(c).metaType().id(); type == QMetaType::QDate || type == QMetaType::QDateTime)
            return true;
    return false;
}

// A line of SHOW COLUMNS in the words of data/tables.txt.
Colonne Colonne_De(const Ligne& ligne)
{
    static const QHash<QString, QString> types = {{"VARCHAR", "TEXT"}, {"CHAR", "TEXT"}, {"TINYINT", "BIT"}, {"FLOAT", "SINGLE"}};
    const QString declare = ligne.Texte("Type").toUpper(), sorte = declare.section('(', 0, 0).section(' ', 0, 0);
    const bool compteur = ligne.Texte("Extra").contains("auto_increment");
    Colonne colonne;
    colonne.nom = ligne.Texte("Field");
    colonne.type = compteur ? QStringLiteral("INTEGER") : types.value(sorte, sorte);
    colonne.taille = colonne.type == "TEXT" ? Nombres::Entier(declare.section('(', 1)) : 0;
    colonne.obligatoire = !compteur && ligne.Texte("Null") == "NO";
    colonne.cle = compteur;
    colonne.defaut = ligne.Texte("Default");
    if (colonne.defaut == "curdate()")
        colonne.defaut = QStringLiteral("CURRENT_DATE");
    else if (colonne.type == "TEXT" && !ligne.Nulle("Default"))
        colonne.defaut = '\'' + colonne.defaut.replace('\'', QLatin1String("''")) + '\'';
    return colonne;
}
}

PiloteServeur::PiloteServeur(const AccesServeur& acces) : Pilote(QStringLiteral("QMYSQL")), acces(acces)
{
    if (!sql.isValid())
        throw Erreur(Traduit("Le pilote MySQL n'est pas installé (paquet %1).").arg("libqt6sql6-mysql"));
    // To the client library "localhost" means the system's socket, whatever the port.
    const bool ici = acces.hote.isEmpty() || acces.hote == "localhost" || acces.hote == "127.0.0.1";
    sql.setHostName(ici ? QStringLiteral("127.0.0.1") : acces.hote);
    sql.setPort(acces.port);
    sql.setDatabaseName(acces.base);
    // With any SSL option the link is encrypted wherever the server offers that; some take no other. Its certificate is checked
    // unless the server is this machine.
    const QString chiffrement = !acces.autorite.isEmpty() ? "SSL_CA=" + acces.autorite
        : ici                                             ? "SSL_CIPHER=DEFAULT"
                                                          : "SSL_CAPATH=/etc/ssl/certs";
    // Without the first option a row that is written with the values it had would not count.
    sql.setConnectOptions(
        QStringLiteral("CLIENT_FOUND_ROWS=1;MYSQL_OPT_CONNECT_TIMEOUT=%1;MYSQL_OPT_READ_TIMEOUT=%2;MYSQL_OPT_WRITE_TIMEOUT=%2;")
            .arg(attente_secondes)
            .arg(silence_secondes)
        + chiffrement);
    Connecter();
    dates_perdues = !Lit_Les_Dates(sql);
    fin_acte.setSingleShot(true);
    fin_acte.callOnTimeout([this] { ++acte; });
}

// The server's own words name the account: they are not passed on.
void PiloteServeur::Connecter()
{
    const QString serveur = QStringLiteral("%1:%2").arg(sql.hostName()).arg(acces.port);
    const auto peu_sure
        = [&](const QString& mots) { return Erreur(Traduit("Pas de liaison sûre avec le serveur MySQL %1 : %2").arg(serveur, mots)); };
    if (!sql.open(acces.login, acces.mot_de_passe)) {
        switch (sql.lastError().nativeErrorCode().toInt()) {
        case Acces_Refuse:
        case Acces_Refuse_Sans_Mot:
            throw Erreur(Traduit("Le serveur MySQL %1 refuse le nom d'utilisateur ou le mot de passe.").arg(serveur));
        case Poste_Refuse: throw Erreur(Traduit("Le serveur MySQL %1 n'accepte pas ce poste.").arg(serveur));
        case Base_Interdite:
        case Base_Inconnue: throw Erreur(Traduit("Le serveur MySQL %1 n'a pas de base %2, ou en refuse l'accès.").arg(serveur, acces.base));
        case Liaison_Peu_Sure: throw peu_sure(Mots(sql.lastError()));
        default: throw Erreur(Traduit("Le serveur MySQL %1 ne répond pas.").arg(serveur));
        }
    }
    const auto chiffree = [&] {
        QSqlQuery etat = Commander(QStringLiteral("SHOW STATUS LIKE 'Ssl_cipher'"));
        return etat.next() && !etat.value(1).toString().isEmpty();
    };
    if (!acces.autorite.isEmpty() && !chiffree())
        throw peu_sure(QStringLiteral("no TLS"));
    // Case does not count; accents and blanks at the end do. The names are those of MariaDB from 10.10, of MySQL 8, of older ones.
    for (const auto& [nom, nom_exact] : {std::pair{"utf8mb4_uca1400_nopad_as_ci", "utf8mb4_nopad_bin"},
             {"utf8mb4_0900_as_ci", "utf8mb4_0900_bin"}, {"utf8mb4_general_ci", "utf8mb4_bin"}}) {
        sans_casse = QString::fromLatin1(nom);
        exacte = QString::fromLatin1(nom_exact);
        if (QSqlQuery(sql).exec("SET NAMES utf8mb4 COLLATE " + sans_casse))
            break;
    }
    Commander(QStringLiteral("SET sql_mode='STRICT_ALL_TABLES,NO_AUTO_VALUE_ON_ZERO,PIPES_AS_CONCAT',"
                             " innodb_lock_wait_timeout=%1, lock_wait_timeout=%1")
                  .arg(attente_secondes));
    // At the stricter level, filling a temporary table would wait for stations that write.
    Commander(QStringLiteral("SET SESSION TRANSACTION ISOLATION LEVEL READ COMMITTED"));
}

// A lost connection is made again for the next statement, but never inside a transaction: its first half is gone.
void PiloteServeur::Retablir()
{
    if (!perdue || En_Transaction())
        return;
    ecritures_pretes.clear();
    Connecter();
    if (!droit.isEmpty())
        Commander(droit);
    perdue = false;
}

// Where the server listens, so that a user can leave one that has fallen silent; -1 when there is no link.
int PiloteServeur::Prise() const
{
    static const auto demander = reinterpret_cast<int (*)(void*)>(QLibrary(QStringLiteral("mariadb"), 3).resolve("mysql_get_socket"));
    const QVariant lien = sql.driver()->handle();
    return demander && sql.isOpen() && lien.isValid() ? demander(*static_cast<void* const*>(lien.constData())) : -1;
}

QSqlQuery PiloteServeur::Commander(const QString& texte)
{
    const AttenteBase attente(Prise());
    QSqlQuery requete(sql);
    if (!requete.exec(texte))
        throw Raison(requete.lastError());
    return requete;
}

// SQLite's spellings, outside texts and names, as the server has them. Its `_rowid` is the counter of a table.
QString PiloteServeur::Traduire(const QString& texte) const
{
    static const QRegularExpression mots(QStringLiteral(R"('[^']*'|`[^`]*`|\b(rowid\b|COLLATE BINARY|COLLATE NOCASE|INSERT OR IGNORE)"
                                                        R"(|DEFAULT VALUES|IS \?))"));
    const QHash<QString, QString> traductions = {
        {"rowid", "_rowid"},
        {"COLLATE BINARY", "COLLATE " + exacte},
        {"COLLATE NOCASE", "COLLATE " + sans_casse},
        {"INSERT OR IGNORE", "INSERT IGNORE"},
        {"DEFAULT VALUES", "() VALUES ()"},
        {"IS ?", "<=> ?"},
    };
    QString traduit;
    qsizetype fait = 0;
    for (const QRegularExpressionMatch& mot : mots.globalMatch(texte)) {
        traduit += texte.mid(fait, mot.capturedStart() - fait) + traductions.value(mot.captured(1), mot.captured());
        fait = mot.capturedEnd();
    }
    return traduit + texte.mid(fait);
}

PiloteServeur::Instruction PiloteServeur::Preparer(const QString& texte)
{
    if (auto prete = ecritures_pretes.extract(texte))
        return std::move(prete.mapped());
    Instruction instruction{QSqlQuery(sql), Table_Visee(texte)};
    instruction.requete.setForwardOnly(true);
    if (!instruction.requete.prepare(Traduire(texte))) {
        const QSqlError erreur = instruction.requete.lastError();
        if (!texte.startsWith("SHOW COLUMNS "))                        // which also asks whether there is such a table
            Noter_Refus("MySQL " + erreur.nativeErrorCode(), texte);   // its words may name the account
        throw Raison(erreur);
    }
    return instruction;
}

// The query once more, prepared by the server's own statements: their answer comes as text, which every client library reads well.
// The values still travel apart from the query, through variables of the connection.
QSqlQuery PiloteServeur::Relire_En_Texte(const QString& texte, const QVariantList& valeurs)
{
    QStringList variables;
    for (qsizetype n = 0; n < valeurs.size(); ++n)
        variables << QStringLiteral("@valeur%1").arg(n);
    QSqlQuery depot = Preparer("SET " + (QStringList{"@lecture"} + variables).join("=?, ") + "=?").requete;
    Lancer(depot, QVariantList{Traduire(texte)} + valeurs);
    Commander(QStringLiteral("PREPARE lecture FROM @lecture"));
    return Commander(variables.isEmpty() ? QStringLiteral("EXECUTE lecture") : "EXECUTE lecture USING " + variables.join(", "));
}

void PiloteServeur::Lancer(QSqlQuery& requete, const QVariantList& valeurs)
{
    for (const QVariant& valeur : valeurs)
        requete.addBindValue(valeur);
    if (!requete.exec())
        throw Raison(requete.lastError());
}

void PiloteServeur::Changer_Table(const QString& texte)
{
    const QString temporaire = Table_Visee(texte);
    // The server would store the first half of the transaction without a word.
    if (temporaire.isEmpty() && En_Transaction())
        throw std::logic_error("A table of a server cannot be made or changed inside a transaction.");
    ecritures_pretes.clear();
    if (temporaire.isEmpty())
        Perimer_Tout();
    else
        Noter_Ecriture(temporaire);
}

int PiloteServeur::Executer(const QString& texte, const QVariantList& valeurs, ContenuLignes* lues)
{
    Retablir();
    const AttenteBase attente(Prise());
    const bool de_table = !ecritures_pretes.contains(texte) && Change_Une_Table(texte);
    if (de_table)
        Changer_Table(texte);
    Instruction instruction = Preparer(texte);
    QSqlQuery& requete = instruction.requete;
    Lancer(requete, valeurs);
    if (texte.startsWith("SET SESSION TRANSACTION READ "))
        droit = texte;
    if (lues) {
        if (dates_perdues && A_Des_Dates(requete.record()))
            requete = Relire_En_Texte(texte, valeurs);
        Recueillir(requete, *lues);
        if (requete.lastError().isValid())
            throw Raison(requete.lastError());
        std::ranges::transform(lues->valeurs, lues->valeurs.begin(), Comme_Un_Fichier);
        lues->colonnes.replaceInStrings(QStringLiteral("_rowid"), QStringLiteral("rowid"));
    }
    if (de_table || requete.isSelect())
        return 0;

    const int changees = requete.numRowsAffected();
    if (const QVariant ident = requete.lastInsertId(); ident.isValid())
        dernier_ident = ident.toInt();
    if (instruction.table.isEmpty())
        Perimer_Tout();
    else
        Noter_Ecriture(instruction.table);
    if (ecritures_pretes.size() >= instructions_gardees)
        ecritures_pretes.clear();
    ecritures_pretes.emplace(texte, std::move(instruction));
    return changees;
}

void PiloteServeur::Commencer(Tour tour)
{
    Retablir();
    if (tour == D_Avance) {
        QSqlQuery reponse = Commander(QStringLiteral("SELECT GET_LOCK(%1, %2)").arg(nom_du_tour).arg(attente_secondes));
        a_le_tour = reponse.next() && reponse.value(0).toInt() == 1;
        if (!a_le_tour)
            throw Raison(QSqlError({}, {}, QSqlError::TransactionError, QString::number(Attente_Finie)));
    }
    Commander(QStringLiteral("START TRANSACTION"));
}

void PiloteServeur::Valider()
{
    Commander(QStringLiteral("COMMIT"));
    Rendre_Tour();
}

void PiloteServeur::Annuler() noexcept
{
    if (sql.isOpen())
        QSqlQuery(sql).exec(QStringLiteral("ROLLBACK"));
    Rendre_Tour();
}

void PiloteServeur::Rendre_Tour() noexcept
{
    if (std::exchange(a_le_tour, false))
        QSqlQuery(sql).exec(QStringLiteral("DO RELEASE_LOCK(%1)").arg(nom_du_tour));
}

// An act ends when the program is back in its event loop.
qint64 PiloteServeur::Version()
{
    if (!fin_acte.isActive() && QAbstractEventDispatcher::instance())
        fin_acte.start(0);
    return acte;
}

QString PiloteServeur::Catalogue() const
{
    return QStringLiteral(
        "SELECT table_name FROM information_schema.tables WHERE table_schema=database() AND table_type='BASE TABLE' ORDER BY 1");
}

// Unlike the catalogue, SHOW COLUMNS knows temporary tables.
std::vector<Colonne> PiloteServeur::Colonnes(const QString& table)
{
    std::vector<Colonne> colonnes;
    try {
        for (const Ligne& ligne : Lire("SHOW COLUMNS FROM " + Base::Nom(table)))
            if (!ligne.Texte("Extra").contains("INVISIBLE"))
                colonnes.push_back(Colonne_De(ligne));
    } catch (const ErreurBase& erreur) {
        if (erreur.cause != ErreurBase::Table_Absente)
            throw;
    }
    return colonnes;
}

ErreurBase PiloteServeur::Raison(const QSqlError& erreur)
{
    const QString mots = Mots(erreur);
    const QString conseil = '\n' + Traduit("Un compte qui peut changer les tables doit d'abord ouvrir un programme de la suite.");
    switch (erreur.nativeErrorCode().toInt()) {
    case Table_Inconnue: {
        const QString table = Objet(mots, true);
        return {ErreurBase::Table_Absente, table, Traduit("La base du serveur MySQL n'a pas de table %1.").arg(table) + conseil};
    }
    case Colonne_Inconnue: {
        const QString colonne = Objet(mots, true);
        return {ErreurBase::Colonne_Absente, colonne, Traduit("Une table du serveur MySQL n'a pas de colonne %1.").arg(colonne) + conseil};
    }
    case Doublon: return ErreurBase(ErreurBase::Doublon, Objet(mots));
    case Valeur_Nulle:
    case Sans_Defaut: return ErreurBase(ErreurBase::Valeur_Requise, Objet(mots, true));
    case Hors_Limites:
    case Valeur_Coupee:
    case Date_Fausse:
    case Valeur_Fausse:
    case Trop_Long: return ErreurBase(ErreurBase::Valeur_Refusee, Objet(mots));
    case Session_En_Lecture: return ErreurBase(ErreurBase::Protegee);
    case Base_Interdite:
    case Table_Interdite:
    case Colonne_Interdite:
    case Serveur_En_Lecture: return {ErreurBase::Protegee, {}, Traduit("Le serveur MySQL ne permet pas cette opération à ce compte.")};
    case Attente_Finie:
    case Blocage: return {ErreurBase::Occupee, {}, Traduit("Un autre poste occupe la base : réessayez dans un instant.")};
    case Disque_Plein:
    case Table_Pleine: return ErreurBase(ErreurBase::Disque_Plein);
    case Connexion_Tuee:
    case Serveur_Parti:
    case Connexion_Perdue:
    case Chiffrement_Rompu:
        perdue = true;
        return {ErreurBase::Autre, {},
            Traduit("La liaison avec le serveur MySQL est perdue : vérifiez si votre dernier enregistrement y est.")};
    default: return ErreurBase(ErreurBase::Autre, mots);
    }
}
