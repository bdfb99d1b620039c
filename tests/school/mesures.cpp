// Prints what the operations of the day cost on a large school, as ratios to one SELECT of a semester's sessions:
// the operation's name, a blank, its ratio, a blank, the requests that a timetable on a network share would get meanwhile.
// With names as arguments, only these lines. With --essai each runs once, on a smaller school: a test that none is broken.

#include "common/sessions/Semestre.h"
#include "tests/school/Ecole.h"
#include "tests/school/Mesure.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QSqlDatabase>
#include <QSqlQuery>

#include <algorithm>
#include <cstdio>
#include <deque>
#include <sqlite3.h>

namespace
{
std::vector<std::pair<QString, std::function<double(Chantier&)>>>& Toutes()
{
    static std::vector<std::pair<QString, std::function<double(Chantier&)>>> mesures;
    return mesures;
}

// What the database asks of the system where a share would have to answer. Whatever the call, its words fit these four.
using Appel = long (*)(long, long, long, long);
constexpr const char* appels[] = {"open", "access", "fcntl", "pread64", "pwrite64", "ftruncate", "fsync", "unlink"};
Appel veritables[std::size(appels)];
int requetes = 0;
bool essai = false;

template <size_t n>
long Compter(long a, long b, long c, long d)
{
    ++requetes;
    return veritables[n](a, b, c, d);
}

template <size_t... n>
void Ecouter(std::index_sequence<n...>)
{
    sqlite3_vfs* systeme = sqlite3_vfs_find("unix");
    const auto ecouter = [&](size_t appel, Appel compteur) {
        veritables[appel] = reinterpret_cast<Appel>(systeme->xGetSystemCall(systeme, appels[appel]));
        systeme->xSetSystemCall(systeme, appels[appel], reinterpret_cast<sqlite3_syscall_ptr>(compteur));
    };
    (ecouter(n, &Compter<n>), ...);
}

// Through Qt alone: the unit stays what it was when the limits were set, whatever our own reading gains.
double Etalon(const Base& base)
{
    QSqlDatabase sql = QSqlDatabase::addDatabase("QSQLITE", "etalon");
    sql.setDatabaseName(base.Chemin());
    sql.open();
    return Chantier::Chrono([&] {
        QSqlQuery requete(sql);
        requete.setForwardOnly(true);
        requete.exec("SELECT " + ColonnesSeance::Liste() + " FROM `Emplois` WHERE `Tranche`=1 ORDER BY rowid");
        std::deque<QVariant> valeurs;
        while (requete.next())
            for (int c = 0; c < int(ColonnesSeance::colonnes.size()); ++c)
                valeurs.push_back(requete.value(c));
        for (const QVariant& valeur : valeurs)
            valeur.toString();
    });
}

const Mesure indexer("index", [](Chantier& c) { return c.Rapport([&] { Semestre(c.contexte.base, 1); }); });
}

Mesure::Mesure(const char* nom, std::function<double(Chantier&)> mesurer)
{
    Toutes().emplace_back(nom, std::move(mesurer));
}

Chantier::Chantier(const QString& ecole, double etalon) : etalon(etalon)
{
    Fichiers::Ecrire(banc.Chemin("Brox.mdb"), Fichiers::Lire(ecole));
    banc.Ouvrir(contexte);
}

double Chantier::Chrono(const Travail& travail, const Travail& avant, int fois)
{
    double meilleur = 1e9;
    for (int i = 0; i < (essai ? 1 : fois); ++i) {
        if (avant)
            avant();
        QCoreApplication::processEvents();   // the act before is over
        requetes = 0;
        QElapsedTimer montre;
        montre.start();
        travail();
        meilleur = std::min(meilleur, double(montre.nsecsElapsed()) / 1e6);
    }
    return meilleur;
}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    QStringList demandees = application.arguments().mid(1);
    essai = demandees.removeAll("--essai") > 0;
    for (const QString& nom : demandees)
        if (std::ranges::none_of(Toutes(), [&](const auto& mesure) { return mesure.first == nom; })) {
            std::fprintf(stderr, "No such line: %s\n", qPrintable(nom));
            return 1;
        }

    Ecouter(std::make_index_sequence<std::size(appels)>());   // before a base is opened: under what it puts between
    const Banc banc;
    Base base("DSN=MonBrox");
    (essai ? Ecole{40, 50, 100} : Ecole::Grande()).Remplir(base);
    const double etalon = Etalon(base);
    for (const auto& [nom, mesurer] : Toutes()) {
        if (!demandees.isEmpty() && !demandees.contains(nom))
            continue;
        Chantier chantier(base.Chemin(), etalon);
        const double rapport = mesurer(chantier);
        std::printf("%s %.3f %d\n", qPrintable(nom), rapport, requetes);
        std::fflush(stdout);
    }
}
