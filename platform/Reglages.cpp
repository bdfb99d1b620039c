#include "platform/Reglages.h"

#include "platform/Erreur.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QCryptographicHash>
#include <QDeadlineTimer>
#include <QDir>
#include <QFile>
#include <QScopeGuard>
#include <QStandardPaths>
#include <QThread>

#include <sodium.h>
#include <sys/file.h>
#include <sys/stat.h>

namespace
{
// Each program folder has a store of its own, so that a trial folder never opens the timetable of the real one.
QString Dossier()
{
    const QString choisi = qEnvironmentVariable("MIRVATE_REGLAGES");
    if (!choisi.isEmpty())
        return choisi;
    const QString racine = QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + "/mirvate";
    const QDir programme(Fichiers::Dossier_Programme());
    if (programme == QDir(QDir::homePath() + "/Mirvate"))
        return racine;
    const QString chemin = programme.exists() ? programme.canonicalPath() : programme.absolutePath();
    const QByteArray marque = QCryptographicHash::hash(chemin.toUtf8(), QCryptographicHash::Sha1).toHex().left(12);
    return racine + '/' + QDir(chemin).dirName() + '-' + QString::fromLatin1(marque);
}

Erreur Non_Enregistres(const QString& detail)
{
    return Erreur(Traduit("%1 :").arg(Traduit("Les réglages ne peuvent pas être enregistrés")) + '\n' + detail);
}

// Held while a file of the store is read, changed and written, against the other programs. The system frees that of a killed one.
class Verrou
{
public:
    explicit Verrou(const QString& fichier) : verrou(fichier + ".lock")
    {
        QFileInfo(fichier).dir().mkpath(".");
        if (!verrou.open(QIODevice::ReadWrite))
            throw Non_Enregistres(fichier);
        verrou.setPermissions(QFile::Permissions(0x6666));   // it stays, also when the administrator of the machine has made it
        // A folder without locks is worked in without them.
        for (const QDeadlineTimer delai(5000); ::flock(verrou.handle(), LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;) {
            if (delai.hasExpired())
                throw Non_Enregistres(fichier);
            QThread::msleep(10);
        }
    }

private:
    QFile verrou;
};

QString Cle_Pliee(QStringView section, QStringView cle)
{
    return section.toString().toCaseFolded() + '\n' + cle.toString().toCaseFolded();
}

// One line a value; line breaks and backslashes are written as \n, \r and \\.
// A path into the program folder begins with \p, so that it stays true when the folder has moved.
QString Proteger(QString texte)
{
    const QString programme = Fichiers::Dossier_Programme();
    const bool dedans = texte.startsWith(programme + '/');
    if (dedans)
        texte.remove(0, programme.size());
    return (dedans ? "\\p" : "") + texte.replace('\\', "\\\\").replace('\n', "\\n").replace('\r', "\\r");
}

QString Liberer(const QString& texte)
{
    if (texte.startsWith("\\p/"))
        return Fichiers::Dossier_Programme() + Liberer(texte.mid(2));
    QString libre;
    for (qsizetype i = 0; i < texte.size(); ++i) {
        if (texte[i] != '\\' || i + 1 == texte.size()) {
            libre += texte[i];
            continue;
        }
        const QChar suite = texte[++i];
        libre += suite == 'n' ? QChar('\n') : suite == 'r' ? QChar('\r') : suite;
    }
    return libre;
}

QByteArray Identite(const QString& fichier)
{
    struct stat s;
    if (::stat(QFile::encodeName(fichier).constData(), &s) != 0)
        return "-";
    return QByteArray::number(qint64(s.st_ino)) + ' ' + QByteArray::number(qint64(s.st_size)) + ' '
        + QByteArray::number(qint64(s.st_mtim.tv_sec)) + ' ' + QByteArray::number(qint64(s.st_mtim.tv_nsec));
}

QString Fichier_Cle()
{
    return Dossier() + "/secret.key";
}

// The key of this user's secrets; empty when there is none, or only a damaged one.
QByteArray Lire_Cle()
{
    if (sodium_init() < 0)
        throw Erreur(QStringLiteral("libsodium"));
    const QByteArray cle = Fichiers::Existe(Fichier_Cle()) ? Fichiers::Lire(Fichier_Cle()) : QByteArray();
    return cle.size() == crypto_secretbox_KEYBYTES ? cle : QByteArray();
}

QByteArray Assurer_Cle()
{
    const Verrou verrou(Fichier_Cle());
    QByteArray cle = Lire_Cle();
    if (!cle.isEmpty())
        return cle;
    cle.resize(crypto_secretbox_KEYBYTES);
    randombytes_buf(cle.data(), size_t(cle.size()));
    QFile::remove(Fichier_Cle());   // a damaged one would hand its permissions on
    const auto retablir = qScopeGuard([masque = ::umask(0077)] { ::umask(masque); });
    Fichiers::Ecrire(Fichier_Cle(), cle);
    return cle;
}
}

Reglages::Reglages(const QString& application, Base* emploi) : fichier(Dossier() + '/' + application + ".ini"), emploi(emploi) {}

Reglages::Valeurs Reglages::Analyser(const QByteArray& contenu)
{
    Valeurs lues;
    QString section;
    for (const QString& ligne : QString::fromUtf8(contenu).split('\n', Qt::SkipEmptyParts)) {
        const qsizetype egal = ligne.indexOf('=');
        if (ligne.startsWith('[') && ligne.endsWith(']'))
            section = ligne.mid(1, ligne.size() - 2);
        else if (egal > 0)
            lues[Cle_Pliee(section, ligne.left(egal))] = {section, ligne.left(egal), Liberer(ligne.mid(egal + 1))};
    }
    return lues;
}

void Reglages::Relire() const
{
    const QByteArray present = Identite(fichier);
    if (present == etat)
        return;
    valeurs = present == "-" ? Valeurs() : Analyser(Fichiers::Lire(fichier));
    etat = present;
}

QByteArray Reglages::Composer(const Valeurs& valeurs)
{
    std::vector<Valeur> triees(valeurs.begin(), valeurs.end());
    std::sort(triees.begin(), triees.end(),
        [](const Valeur& a, const Valeur& b) { return std::tie(a.section, a.cle) < std::tie(b.section, b.cle); });
    QString texte, section;
    for (const Valeur& v : triees) {
        if (texte.isEmpty() || v.section != section)
            texte += '[' + v.section + "]\n";
        section = v.section;
        texte += v.cle + '=' + Proteger(v.texte) + '\n';
    }
    return texte.isEmpty() ? "\n" : texte.toUtf8();   // an empty file is a damaged one (Ecarter_Abimes)
}

// `changement` tells whether it changed anything: it is tried on a copy first, without the lock, which a read-only store cannot give.
template <typename F>
void Reglages::Modifier(F changement)
{
    Relire();
    if (Valeurs essai = valeurs; !changement(essai))
        return;
    if (!en_ensemble)
        return Ecrire_Ensemble([&] { Modifier(changement); });
    if (!verrou) {
        verrou = std::make_shared<Verrou>(fichier);
        Relire();
    }
    changement(valeurs);
}

void Reglages::Ecrire_Ensemble(const std::function<void()>& ecritures)
{
    if (std::exchange(en_ensemble, true))
        return ecritures();
    const auto finir = qScopeGuard([this] {
        en_ensemble = false;
        verrou.reset();
        etat.clear();   // what could not be written is not remembered either
    });
    ecritures();
    try {
        if (verrou)
            Fichiers::Ecrire(fichier, Composer(valeurs));
    } catch (const Erreur& erreur) {
        throw Non_Enregistres(erreur.Texte());
    }
}

// Null when the timetable doesn't tell it.
const QString* Reglages::Commune(QStringView cle) const
{
    if (!emploi || !emploi->Ouverte())
        return nullptr;
    const auto& valeurs = communs.Lire(*emploi, {"Reglages"}, [this] {
        QHash<QString, QString> lus;
        for (const Ligne& ligne : emploi->Lire("SELECT `Nom`, `Valeur` FROM `Reglages`"))
            lus[ligne.Texte(0)] = ligne.Texte(1);
        return lus;
    });
    const auto valeur = valeurs.constFind(cle.toString());
    return valeur == valeurs.constEnd() ? nullptr : &*valeur;
}

QString Reglages::Lire(QStringView section, QStringView cle, const QString& defaut) const
{
    if (section == de_l_ecole) {
        const QString* commune = Commune(cle);
        return commune ? *commune : Lire(u"Settings", cle, defaut);
    }
    Relire();
    const auto valeur = valeurs.constFind(Cle_Pliee(section, cle));
    return valeur == valeurs.constEnd() ? defaut : valeur->texte;
}

void Reglages::Ecrire(QStringView section, QStringView cle, const QString& valeur)
{
    if (section == de_l_ecole) {
        if (!emploi || !emploi->Ouverte())
            return Ecrire(u"Settings", cle, valeur);
        return emploi->Transaction([&] {
            if (emploi->Ecrire("UPDATE `Reglages` SET `Valeur`=? WHERE `Nom`=?", {valeur, cle.toString()}) == 0)
                emploi->Ecrire("INSERT INTO `Reglages` (`Nom`, `Valeur`) VALUES (?, ?)", {cle.toString(), valeur});
        });
    }
    Modifier([&](Valeurs& toutes) {
        const QString pliee = Cle_Pliee(section, cle);
        const auto ancienne = toutes.constFind(pliee);
        if (ancienne != toutes.constEnd() && ancienne->texte == valeur)
            return false;
        // One spelling a section, so that its keys stay together in the file.
        QString nom_section = section.toString();
        for (const Valeur& v : std::as_const(toutes))
            if (v.section.compare(nom_section, Qt::CaseInsensitive) == 0)
                nom_section = v.section;
        toutes[pliee] = {nom_section, cle.toString(), valeur};
        return true;
    });
}

void Reglages::Effacer(QStringView section, QStringView cle)
{
    Modifier([&](Valeurs& toutes) { return toutes.remove(Cle_Pliee(section, cle)); });
}

void Reglages::Effacer_Tout()
{
    Modifier([](Valeurs& toutes) { return !std::exchange(toutes, {}).isEmpty(); });
}

bool Reglages::Ecarter_Abimes()
{
    const QString fichier = Dossier() + "/Kestrav.ini";
    if (!QFileInfo(fichier).isFile())
        return false;
    const Verrou verrou(fichier);
    if (const QByteArray contenu = Fichiers::Lire(fichier); !contenu.isEmpty() && !contenu.contains('\0'))
        return false;
    QFile::remove(fichier + ".old");
    return QFile::rename(fichier, fichier + ".old");
}

bool Reglages::Lire(const Cle<bool>& cle) const
{
    const QString texte = Lire(cle.section, cle.nom).trimmed().toLower();
    if (texte == "true" || texte == "vrai")
        return true;
    if (texte == "false" || texte == "faux")
        return false;
    bool nombre = false;
    const int valeur = texte.toInt(&nombre);
    return nombre ? valeur != 0 : cle.defaut;
}

int Reglages::Lire(const Cle<int>& cle) const
{
    bool nombre = false;
    const int valeur = Lire(cle.section, cle.nom).trimmed().toInt(&nombre);
    return nombre ? valeur : cle.defaut;
}

QString Reglages::Lire(const Cle<const char16_t*>& cle) const
{
    return Lire(cle.section, cle.nom, QString::fromUtf16(cle.defaut));
}

void Reglages::Ecrire(const Cle<bool>& cle, bool valeur)
{
    Ecrire(cle.section, cle.nom, valeur ? QStringLiteral("True") : QStringLiteral("False"));
}

void Reglages::Ecrire(const Cle<int>& cle, int valeur)
{
    Ecrire(cle.section, cle.nom, QString::number(valeur));
}

void Reglages::Ecrire(const Cle<const char16_t*>& cle, const QString& valeur)
{
    Ecrire(cle.section, cle.nom, valeur);
}

QString Reglages::Lire_Secret(const Cle<const char16_t*>& cle) const
{
    const QByteArray boite = QByteArray::fromBase64(Lire(cle.section, cle.nom).toLatin1());
    if (boite.size() < qsizetype(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES))
        return QString::fromUtf16(cle.defaut);
    const auto* octets = reinterpret_cast<const unsigned char*>(boite.constData());
    const QByteArray secret = Lire_Cle();
    if (secret.isEmpty())
        return QString::fromUtf16(cle.defaut);
    QByteArray clair(boite.size() - qsizetype(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES), Qt::Uninitialized);
    const int faux = crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(clair.data()), octets + crypto_secretbox_NONCEBYTES,
        size_t(boite.size()) - crypto_secretbox_NONCEBYTES, octets, reinterpret_cast<const unsigned char*>(secret.constData()));
    return faux ? QString::fromUtf16(cle.defaut) : QString::fromUtf8(clair);
}

void Reglages::Ecrire_Secret(const Cle<const char16_t*>& cle, const QString& valeur)
{
    if (valeur.isEmpty())
        return Effacer(cle.section, cle.nom);
    const QByteArray secret = Assurer_Cle();
    const QByteArray clair = valeur.toUtf8();
    QByteArray boite(clair.size() + qsizetype(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES), Qt::Uninitialized);
    auto* octets = reinterpret_cast<unsigned char*>(boite.data());
    randombytes_buf(octets, crypto_secretbox_NONCEBYTES);
    crypto_secretbox_easy(octets + crypto_secretbox_NONCEBYTES, reinterpret_cast<const unsigned char*>(clair.constData()),
        size_t(clair.size()), octets, reinterpret_cast<const unsigned char*>(secret.constData()));
    Ecrire(cle.section, cle.nom, QString::fromLatin1(boite.toBase64()));
}
