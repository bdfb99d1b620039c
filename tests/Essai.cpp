#include "tests/Essai.h"

#include "common/run/Textes.h"

#include <QFileInfo>
#include <QMutex>
#include <QRegularExpression>
#include <QTranslator>

#include <map>

#include <sqlite3.h>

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

namespace
{
// Asked last, for the texts that the translator of the program has no words for.
class Temoin : public QTranslator
{
public:
    explicit Temoin(const QString& langue)
    {
        livres.Charger(Base::Fichier(langue));
        QCoreApplication::installTranslator(this);
    }

    bool isEmpty() const override { return false; }
    QString translate(const char* famille, const char* texte, const char* valeur, int) const override
    {
        static const QRegularExpression mot("[a-z]{2}");
        const QString francais = QString::fromUtf8(texte);
        if (!valeur && qstrcmp(famille, "Mirvate") == 0 && francais.contains(mot) && livres.Traduire_Mot(francais).isNull()) {
            const QMutexLocker seul(&verrou);
            sans_mots.insert(francais);
        }
        return {};
    }

    // How many there were, each told.
    int Dire() const
    {
        for (const QString& texte : sans_mots)
            qCritical("No line in data/langue/mots for: %s", qPrintable(texte));
        return int(sans_mots.size());
    }

private:
    Textes livres;
    mutable QMutex verrou;
    mutable QSet<QString> sans_mots;
};

// Watches every file that the test opens for a `=?` or `<>?` with an empty text. That finds none of the rows that lack a value, or only
// some: they hold NULL or "".
namespace Comparaisons
{
QMutex verrou;
QSet<QString> vides;

// How often a statement compares with nothing; what SET gives a column is no comparison.
qsizetype Avec_Rien(const char* sql)
{
    static const QRegularExpression textes("('')(?!')|'(?:[^']|'')+'"), changements("(?s)\\bSET\\b.*?(\\bWHERE\\b|$)"),
        rien("[=>] ?(NULL\\b|'')");
    return QString::fromUtf8(sql).replace(textes, "\\1").remove(changements).count(rien);
}

int Regarder(unsigned, void*, void* instruction, void* texte)
{
    const auto* sql = static_cast<const char*>(texte);
    if (!std::strstr(sql, "=?") && !std::strstr(sql, "= ?") && !std::strstr(sql, ">?") && !std::strstr(sql, "> ?"))
        return 0;
    const std::unique_ptr<char, decltype(&sqlite3_free)> avec_valeurs(
        sqlite3_expanded_sql(static_cast<sqlite3_stmt*>(instruction)), &sqlite3_free);
    if (Avec_Rien(avec_valeurs.get()) > Avec_Rien(sql)) {
        const QMutexLocker seul(&verrou);
        vides.insert(QString::fromUtf8(avec_valeurs.get()));
    }
    return 0;
}

int Suivre(sqlite3* base, char**, const sqlite3_api_routines*)
{
    return sqlite3_trace_v2(base, SQLITE_TRACE_STMT, &Regarder, nullptr);
}

int Dire()
{
    for (const QString& sql : vides)
        qCritical("An empty text is compared: %s\nWhen nothing is chosen yet, don't ask. Rows without a value are those with "
                  "coalesce(`Column`, '')=''.",
            qUtf8Printable(sql));
    return int(vides.size());
}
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
    const Temoin temoin(QCoreApplication::applicationDirPath() + "/../suite/Language.mdb");
    sqlite3_auto_extension(reinterpret_cast<void (*)()>(&Comparaisons::Suivre));
    const int echecs = QTest::qExec(essai->second().get(), argc, argv);
    return echecs + temoin.Dire() + Comparaisons::Dire();
}
