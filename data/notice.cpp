// Makes the manual: notice <notice.html> <notice.pdf>

#include "platform/Fichiers.h"

#include <QGuiApplication>
#include <QPdfWriter>
#include <QTextDocument>

int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() != 3)
        return 2;
    QTextDocument notice;
    notice.setHtml(QString::fromUtf8(Fichiers::Lire(arguments[1])));
    QPdfWriter papier(arguments[2]);
    papier.setPageSize(QPageSize(QPageSize::A4));
    papier.setPageMargins({});   // the document brings its own
    papier.setTitle("Trevalmora");
    notice.print(&papier);
}
