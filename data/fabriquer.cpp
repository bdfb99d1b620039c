// Makes Brox.mdb and Language.mdb: fabriquer <folder of the language texts> <folder of the suite>

#include "common/tables/Schema.h"
#include "platform/Fichiers.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <cstdio>
#include <map>

namespace
{
// Lines of fields, parted by " | ". Empty lines and lines that begin with # say nothing. \n is a line break, \s a blank at the end.
std::vector<QStringList> Lire(const QString& fichier, int champs)
{
    std::vector<QStringList> lignes;
    int numero = 0;
    for (const QString& ligne : QString::fromUtf8(Fichiers::Lire(fichier)).split('\n')) {
        ++numero;
        if (ligne.isEmpty() || ligne.startsWith('#'))
            continue;
        QStringList parties = ligne.split(" | ");
        if (parties.size() != champs)
            throw Erreur(QStringLiteral("%1:%2 : %3 champs au lieu de %4").arg(fichier).arg(numero).arg(parties.size()).arg(champs));
        for (QString& partie : parties)
            partie = partie.trimmed().replace("\\n", "\n").replace("\\s", " ");
        lignes.push_back(parties);
    }
    return lignes;
}

QStringList Fichiers_De(const QString& dossier)
{
    QStringList chemins;
    for (const QString& nom : QDir(dossier).entryList({"*.txt"}, QDir::Files, QDir::Name))
        chemins << dossier + '/' + nom;
    return chemins;
}

// The lines read so far, by their first field, each with its file.
using Connues = std::map<QString, std::pair<QStringList, QString>>;

// Whether the first field of this line is new. Two lines that give it different texts are an error: only one could be shown.
bool Nouvelle(Connues& connues, const QStringList& ligne, const QString& fichier)
{
    const auto [connue, nouvelle] = connues.try_emplace(ligne[0], ligne, fichier);
    const auto& [premiere, premier_fichier] = connue->second;
    if (premiere != ligne)
        throw Erreur(QStringLiteral("Deux traductions de « %1 » :\n%2 : %3\n%4 : %5")
                         .arg(ligne[0], premier_fichier, premiere.join(" | "), fichier, ligne.join(" | ")));
    return nouvelle;
}

// French | English | Arabic
void Remplir_Mots(Base& base, const QString& dossier)
{
    Connues connues;
    for (const QString& fichier : Fichiers_De(dossier))
        for (const QStringList& mot : Lire(fichier, 3))
            if (Nouvelle(connues, mot, fichier))
                base.Ecrire("INSERT INTO `Traduction` (`French`, `English`, `Arabic`) VALUES (?, ?, ?)", {mot[0], mot[1], mot[2]});
}

// Number | French | English | Arabic
void Remplir_Numerotes(Base& base, const QString& fichier)
{
    Connues connues;
    for (const QStringList& texte : Lire(fichier, 4))
        if (Nouvelle(connues, texte, fichier))
            base.Ecrire("INSERT INTO `Ressource` (`Ident`, `French`, `English`, `Arabic`) VALUES (?, ?, ?, ?)",
                {texte[0].toInt(), texte[1], texte[2], texte[3]});
}

// One file a window, named like it. Control, or control(index) | French | English | Arabic
void Remplir_Legendes(Base& base, const QString& fichier)
{
    const char* langues[] = {"French", "English", "Arabic"};
    Connues connues;
    for (const QStringList& legende : Lire(fichier, 4)) {
        if (!Nouvelle(connues, legende, fichier))
            continue;
        const QString controle = legende[0].section('(', 0, 0), index = legende[0].section('(', 1).section(')', 0, 0);
        for (int l = 0; l < 3; ++l)
            base.Ecrire("INSERT INTO `Strings` (`ControlName`, `Value`, `Lang`, `Form`, `Index`, `Fonte`) VALUES (?, ?, ?, ?, ?, 0)",
                {controle, legende[l + 1], langues[l], QFileInfo(fichier).completeBaseName(), index});
    }
}
}

int main(int argc, char** argv)
{
    QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() != 3)
        return std::fputs("fabriquer <langue> <suite>\n", stderr), 2;
    try {
        const QString emplois = arguments[2] + "/Brox.mdb", langue = arguments[2] + "/Language.mdb";
        QFile::remove(emplois);
        QFile::remove(langue);
        Schema::Creer_Fichier(emplois, false, [](Base&) {});
        Schema::Creer_Fichier(langue, true, [&](Base& base) {
            Remplir_Mots(base, arguments[1] + "/mots");
            Remplir_Numerotes(base, arguments[1] + "/numerotes.txt");
            for (const QString& fichier : Fichiers_De(arguments[1] + "/legendes"))
                Remplir_Legendes(base, fichier);
        });
    } catch (const Erreur& erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
}
