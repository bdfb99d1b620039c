#include "platform/LectureGroupee.h"

#include <QCoreApplication>
#include <QThread>

#include <sqlite3.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <thread>
#include <vector>

namespace
{
using Horloge = std::chrono::steady_clock;
constexpr std::chrono::milliseconds duree{200};   // so long may another station that saves have to wait

struct Etat
{
    std::recursive_mutex garde;
    std::vector<sqlite3*> bases;   // whose transaction is open
    Horloge::time_point echeance;
    std::condition_variable_any reveil;
    std::jthread veille{[this](const std::stop_token& arret) { Veiller(arret); }};

    void Finir()
    {
        for (sqlite3* base : std::exchange(bases, {}))
            sqlite3_exec(base, "COMMIT", nullptr, nullptr, nullptr);
    }

    void Veiller(const std::stop_token& arret)
    {
        std::unique_lock verrou(garde);
        while (reveil.wait(verrou, arret, [this] { return !bases.empty(); })) {
            if (Horloge::now() >= echeance)
                Finir();
            else
                reveil.wait_until(verrou, arret, echeance, [this] { return bases.empty(); });
        }
    }
};

Etat& Present()
{
    static Etat etat;
    return etat;
}
}

LectureGroupee::Seul::Seul() : garde(Present().garde) {}

void LectureGroupee::Entrer(sqlite3* base)
{
    Etat& etat = Present();
    if (!sqlite3_get_autocommit(base) || sqlite3_exec(base, "BEGIN", nullptr, nullptr, nullptr) != SQLITE_OK)
        return;
    etat.bases.push_back(base);
    if (etat.bases.size() > 1)
        return;
    etat.echeance = Horloge::now() + duree;
    etat.reveil.notify_one();
    if (qApp && QThread::currentThread() == qApp->thread())
        QMetaObject::invokeMethod(qApp, &LectureGroupee::Finir, Qt::QueuedConnection);
}

void LectureGroupee::Finir()
{
    const Seul seul;
    Present().Finir();
}

void LectureGroupee::Finir_Autres(sqlite3* base)
{
    const Seul seul;
    std::vector<sqlite3*>& bases = Present().bases;
    const bool lit = std::erase(bases, base) > 0;
    Present().Finir();
    if (lit)
        bases.push_back(base);
}

void LectureGroupee::Quitter(sqlite3* base)
{
    const Seul seul;
    if (std::erase(Present().bases, base) > 0)
        sqlite3_exec(base, "COMMIT", nullptr, nullptr, nullptr);
}
