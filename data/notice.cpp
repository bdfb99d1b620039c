// Makes the manual in each language: notice <folder of the chapters> <folder of the suite>

#include "common/output/Manuel.h"

#include <QGuiApplication>
#include <QPdfWriter>
#include <QTextDocument>

#include <cstdio>

int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() != 3)
        return std::fputs("notice <manuel> <suite>\n", stderr), 2;
    const size_t nombre = Manuel::Lire(arguments[1], Langue::Francais).size();
    for (const Langue langue : {Langue::Francais, Langue::Anglais, Langue::Arabe}) {
        const std::vector<Manuel::Chapitre> chapitres = Manuel::Lire(arguments[1], langue);
        if (chapitres.size() != nombre)
            return std::fputs("Every chapter of the manual stands in three languages: .fr.md, .en.md, .ar.md\n", stderr), 1;
        QTextDocument notice;
        Manuel::Composer(notice, chapitres, langue);
        QPdfWriter papier(arguments[2] + '/' + Manuel::Fichier_Pdf(langue));
        papier.setPageSize(QPageSize(QPageSize::A4));
        papier.setPageMargins({});   // the document brings its own
        papier.setTitle("Trevalmora");
        notice.print(&papier);
    }
}
