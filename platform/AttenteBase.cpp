#include "platform/AttenteBase.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <fcntl.h>
#include <mutex>
#include <spawn.h>
#include <string>
#include <sys/socket.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <vector>

namespace
{
using Horloge = std::chrono::steady_clock;
constexpr char cle[] = "MIRVATE_ATTENTE";
constexpr std::chrono::milliseconds patience{1500}, pas{250};

// Looks now and then whether the present statement lasts; sleeps while there are none.
class Veilleur
{
public:
    void Annoncer(const std::string& texte)
    {
        const std::lock_guard verrou(garde);
        entree = std::string(cle) + '=' + texte;
        if (!fil.joinable())
            fil = std::jthread([this](const std::stop_token& arret) { Veiller(arret); });
    }

    void Commencer(int ligne)
    {
        prise = ligne;
        if (profondeur++ > 0)
            return;
        abandonnee = false;
        debut = Horloge::now().time_since_epoch().count();
        if (!endormi)
            return;
        {
            const std::lock_guard verrou(garde);
            endormi = false;
        }
        reveil.notify_one();
    }

    void Finir()
    {
        prise = -1;
        --profondeur;
    }

    bool Abandonnee() const { return abandonnee; }

private:
    void Veiller(const std::stop_token& arret)
    {
        std::unique_lock verrou(garde);
        while (!arret.stop_requested()) {
            Ecouter_La_Fenetre();
            const auto age = Horloge::now() - Horloge::time_point(Horloge::duration(debut));
            if (profondeur > 0 && age > patience && fenetre < 0)
                Montrer();
            else if (profondeur == 0)
                Cacher();
            if (profondeur == 0 && age > patience) {
                endormi = true;
                reveil.wait(verrou, arret, [this] { return !endormi || profondeur > 0; });   // also one that began just now
                endormi = false;
            } else {
                reveil.wait_for(verrou, arret, pas, [] { return false; });
            }
        }
        Cacher();
    }

    void Montrer()
    {
        int tuyau[2];
        if (::pipe2(tuyau, O_CLOEXEC) != 0)
            return;
        std::vector<char*> milieu{entree.data()};
        for (char** variable = environ; *variable; ++variable)
            milieu.push_back(*variable);
        milieu.push_back(nullptr);
        char nom[] = "attente";
        char* arguments[] = {nom, nullptr};
        posix_spawn_file_actions_t actions;
        ::posix_spawn_file_actions_init(&actions);
        ::posix_spawn_file_actions_adddup2(&actions, tuyau[0], STDIN_FILENO);
        if (::posix_spawn(&programme, "/proc/self/exe", &actions, nullptr, arguments, milieu.data()) == 0)
            fenetre = tuyau[1];
        else
            ::close(tuyau[1]);
        ::posix_spawn_file_actions_destroy(&actions);
        ::close(tuyau[0]);
    }

    // It ends by itself when the user no longer wants to wait. What cannot be left is told again after a moment.
    void Ecouter_La_Fenetre()
    {
        if (fenetre < 0 || ::waitpid(programme, nullptr, WNOHANG) != programme)
            return;
        ::close(std::exchange(fenetre, -1));
        abandonnee = true;
        debut = Horloge::now().time_since_epoch().count();
        if (const int ligne = prise; ligne >= 0)
            ::shutdown(ligne, SHUT_RDWR);
    }

    void Cacher()
    {
        if (fenetre < 0)
            return;
        ::close(std::exchange(fenetre, -1));
        ::waitpid(programme, nullptr, 0);
    }

    std::mutex garde;
    std::condition_variable_any reveil;
    std::atomic<int> profondeur = 0;
    std::atomic<Horloge::rep> debut = 0;
    std::atomic<bool> endormi = false, abandonnee = false;
    std::atomic<int> prise = -1;
    std::string entree;
    int fenetre = -1;   // its standard input
    pid_t programme = 0;
    std::jthread fil;
};

Veilleur& Seul_Veilleur()
{
    static Veilleur veilleur;
    return veilleur;
}
}

AttenteBase::AttenteBase(int prise)
{
    Seul_Veilleur().Commencer(prise);
}

AttenteBase::~AttenteBase()
{
    Seul_Veilleur().Finir();
}

void AttenteBase::Annoncer(const QString& texte, const QString& bouton)
{
    Seul_Veilleur().Annoncer((texte + '\n' + bouton).toStdString());
}

bool AttenteBase::Abandonnee()
{
    return Seul_Veilleur().Abandonnee();
}

QStringList AttenteBase::Textes_Recus()
{
    return qEnvironmentVariable(cle).split('\n', Qt::SkipEmptyParts);
}
