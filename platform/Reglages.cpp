#include "platform/Reglages.h"

#include "platform/Erreur.h"
#include "platform/Fichiers.h"

#include <QDir>
#include <QFile>
#include <QLockFile>
#include <QStandardPaths>

#include <sodium.h>
#include <sys/stat.h>

namespace
{
QString Dossier()
{
    const QString choisi = qEnvironmentVariable("MIRVATE_REGLAGES");
    return choisi.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + "/mirvate" : choisi;
}

QString Cle_Pliee(QStringView section, QStringView cle)
{
    return section.toString().toCaseFolded() + '\n' + cle.toString().toCaseFolded();
}

// One line a value; line breaks and backslashes are written as \n, \r and \\.
QString Proteger(QString texte)
{
    return texte.replace('\\', "\\\\").replace('\n', "\\n").replace('\r', "\\r");
}

QString Liberer(const QString& texte)
{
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

// The key of this user's secrets, made at first use.
QByteArray Cle_Secrete()
{
    if (sodium_init() < 0)
        throw Erreur(QStringLiteral("libsodium"));
    const QString chemin = Dossier() + "/secret.key";
    QFile fichier(chemin);
    if (fichier.open(QIODevice::ReadOnly)) {
        const QByteArray cle = fichier.readAll();
        if (cle.size() == crypto_secretbox_KEYBYTES)
            return cle;
        throw Erreur(chemin);
    }
    QByteArray cle(crypto_secretbox_KEYBYTES, Qt::Uninitialized);
    randombytes_buf(cle.data(), size_t(cle.size()));
    QDir().mkpath(Dossier());
    const mode_t masque = ::umask(0077);
    const bool ecrite = fichier.open(QIODevice::WriteOnly | QIODevice::NewOnly) && fichier.write(cle) == cle.size();
    ::umask(masque);
    if (!ecrite)
        throw Erreur(chemin + " : " + fichier.errorString());
    return cle;
}
}

Reglages::Reglages(const QString& application) : fichier(Dossier() + '/' + application + ".ini") {}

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

template <typename F>
void Reglages::Modifier(F changement)
{
    QDir().mkpath(Dossier());
    QLockFile verrou(fichier + ".lock");
    verrou.setStaleLockTime(10000);
    if (!verrou.tryLock(5000))
        throw Erreur(fichier);
    Relire();
    if (!changement())
        return;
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
    Fichiers::Ecrire(fichier, texte.toUtf8());
    etat = Identite(fichier);
}

QString Reglages::Lire(QStringView section, QStringView cle, const QString& defaut) const
{
    Relire();
    const auto valeur = valeurs.constFind(Cle_Pliee(section, cle));
    return valeur == valeurs.constEnd() ? defaut : valeur->texte;
}

void Reglages::Ecrire(QStringView section, QStringView cle, const QString& valeur)
{
    Modifier([&] {
        const QString pliee = Cle_Pliee(section, cle);
        const auto ancienne = valeurs.constFind(pliee);
        if (ancienne != valeurs.constEnd() && ancienne->texte == valeur)
            return false;
        // One spelling a section, so that its keys stay together in the file.
        QString nom_section = section.toString();
        for (const Valeur& v : std::as_const(valeurs))
            if (v.section.compare(nom_section, Qt::CaseInsensitive) == 0)
                nom_section = v.section;
        valeurs[pliee] = {nom_section, cle.toString(), valeur};
        return true;
    });
}

void Reglages::Effacer(QStringView section, QStringView cle)
{
    Modifier([&] { return valeurs.remove(Cle_Pliee(section, cle)); });
}

void Reglages::Effacer_Tout()
{
    Modifier([&] {
        valeurs.clear();
        return true;
    });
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
    const QByteArray secret = Cle_Secrete();
    QByteArray clair(boite.size() - qsizetype(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES), Qt::Uninitialized);
    const int faux = crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(clair.data()), octets + crypto_secretbox_NONCEBYTES,
        size_t(boite.size()) - crypto_secretbox_NONCEBYTES, octets, reinterpret_cast<const unsigned char*>(secret.constData()));
    return faux ? QString::fromUtf16(cle.defaut) : QString::fromUtf8(clair);
}

void Reglages::Ecrire_Secret(const Cle<const char16_t*>& cle, const QString& valeur)
{
    if (valeur.isEmpty())
        return Effacer(cle.section, cle.nom);
    const QByteArray secret = Cle_Secrete();
    const QByteArray clair = valeur.toUtf8();
    QByteArray boite(clair.size() + qsizetype(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES), Qt::Uninitialized);
    auto* octets = reinterpret_cast<unsigned char*>(boite.data());
    randombytes_buf(octets, crypto_secretbox_NONCEBYTES);
    crypto_secretbox_easy(octets + crypto_secretbox_NONCEBYTES, reinterpret_cast<const unsigned char*>(clair.constData()),
        size_t(clair.size()), octets, reinterpret_cast<const unsigned char*>(secret.constData()));
    Ecrire(cle.section, cle.nom, QString::fromLatin1(boite.toBase64()));
}
