#include "tests/Essai.h"

#include <QFileInfo>

#include <map>

#ifdef QT_WIDGETS_LIB
#include <QApplication>
using Application = QApplication;
#else
#include <QGuiApplication>
using Application = QGuiApplication;
#endif

namespace
{
auto& Essais()
{
    static std::map<QString, std::function<std::unique_ptr<QObject>()>> essais;
    return essais;
}
}

bool Inscrire_Essai(const char* fichier, std::function<std::unique_ptr<QObject>()> faire)
{
    return Essais().emplace(QFileInfo(fichier).baseName(), std::move(faire)).second;
}

int main(int argc, char** argv)
{
#ifndef QT_WIDGETS_LIB
    qputenv("QT_QPA_PLATFORM", "offscreen");
#endif
    // No page goes to a printer of this machine, nor to one that its network announces to any print service.
    qputenv("CUPS_SERVER", "/aucun");
    qputenv("DBUS_SYSTEM_BUS_ADDRESS", "unix:path=/aucun");
    Application::setAttribute(Qt::AA_DontUseNativeDialogs);
    Application::setAttribute(Qt::AA_Use96Dpi);
    Application application(argc, argv);
    const auto essai = Essais().find(QFileInfo(argv[0]).fileName());
    if (essai == Essais().end())
        qFatal("%s: no test file of this name ends in ESSAI(…)", argv[0]);
    return QTest::qExec(essai->second().get(), argc, argv);
}
