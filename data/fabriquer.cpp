// Makes Brox.mdb and Language.mdb: fabriquer <folder of the language texts> <folder of the suite>

#include "common/Schema.h"
#include "platform/Fichiers.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>

#include <cstdio>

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
        if (parties.size() != champs && !ligne.startsWith("Form "))
            throw Erreur(QStringLiteral("%1:%2 : %3 champs au lieu de %4").arg(fichier).arg(numero).arg(parties.size()).arg(champs));
        for (QString& partie : parties)
            partie = partie.trimmed().replace("\\n", "\n").replace("\\s", " ");
        lignes.push_back(parties);
    }
    return lignes;
}

void Remplir_Langue(Base& base, const QString& textes)
{
    for (const QStringList& mot : Lire(textes + "/mots.txt", 3))   // French | English | Arabic
        base.Ecrire("INSERT INTO `Traduction` (`French`, `English`, `Arabic`) VALUES (?, ?, ?)", {mot[0], mot[1], mot[2]});
    for (const QStringList& texte : Lire(textes + "/numerotes.txt", 4))   // number | French | English | Arabic
        base.Ecrire("INSERT INTO `Ressource` (`Ident`, `French`, `English`, `Arabic`) VALUES (?, ?, ?, ?)", {texte[0].toInt(), texte[1], texte[2], texte[3]});

    // "Form MainFrm", then: control, or control(index) | French | English | Arabic
    QString feuille;
    for (const QStringList& legende : Lire(textes + "/legendes.txt", 4)) {
        if (legende.size() == 1) {
            feuille = legende[0].mid(5);
            continue;
        }
        const QString controle = legende[0].section('(', 0, 0), index = legende[0].section('(', 1).section(')', 0, 0);
        const char* langues[] = {"French", "English", "Arabic"};
        for (int l = 0; l < 3; ++l)
            base.Ecrire("INSERT INTO `Strings` (`ControlName`, `Value`, `Lang`, `Form`, `Index`, `Fonte`) VALUES (?, ?, ?, ?, ?, 0)",
                {controle, legende[l + 1], langues[l], feuille, index});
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
        Schema::Creer_Emplois(emplois);
        Schema::Creer_Langue(langue);
        Base base = Base::Fichier(langue);
        base.Transaction([&] { Remplir_Langue(base, arguments[1]); });
    } catch (const Erreur& erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
}
