#include "platform/AttenteBase.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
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

// Starts the window of a wait each time that the program sends its text, and answers when the window has ended: 1 when the user ended it.
// A copy of the program from before its first wait: a process that starts during one has to close the files that it inherits, which waits
// for the same silent server, and the whole system's list of processes with it.
int Placer_Guichet()
{
    int liens[2];
    if (::socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, liens) != 0)
        return -1;
    std::vector<char*> milieu{nullptr};
    for (char** variable = environ; *variable; ++variable)
        milieu.push_back(*variable);
    milieu.push_back(nullptr);
    char nom[] = "attente";
    char* arguments[] = {nom, nullptr};
    if (const pid_t copie = ::fork(); copie != 0) {
        ::close(liens[1]);
        return copie > 0 ? liens[0] : (::close(liens[0]), -1);
    }

    // From here on only calls of the system: the other threads of the program are not there.
    const int lien = liens[1];
    ::close_range(STDERR_FILENO + 1, unsigned(lien) - 1, 0);
    ::close_range(unsigned(lien) + 1, ~0U, 0);
    static char texte[4096];
    for (;;) {
        const ssize_t taille = ::read(lien, texte, sizeof texte - 1);
        if (taille <= 0)
            ::_exit(0);
        if (taille == 1)   // it was to end the window
            continue;
        texte[taille] = 0;
        milieu[0] = texte;
        const pid_t fenetre = ::fork();
        if (fenetre == 0) {
            ::dup2(lien, STDIN_FILENO);
            ::execve("/proc/self/exe", arguments, milieu.data());
            ::_exit(1);
        }
        int etat = 1;
        ::waitpid(fenetre, &etat, 0);
        const char fin = etat == 0;
        (void)!::write(lien, &fin, 1);
    }
}

// Looks now and then whether the present statement lasts; sleeps while there are none.
class Veilleur
{
public:
    void Annoncer(const std::string& texte)
    {
        const std::lock_guard verrou(garde);
        entree = std::string(cle) + '=' + texte;
        if (fil.joinable())
            return;
        guichet = Placer_Guichet();
        if (guichet >= 0)
            fil = std::jthread([this](const std::stop_token& arret) { Veiller(arret); });
    }

    std::string Dire(const std::string& texte)
    {
        const std::lock_guard verrou(garde);
        if (entree.empty())
            return {};
        Cacher();
        return std::exchange(entree, cle + ('=' + texte)).substr(sizeof cle);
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
            if (profondeur > 0 && age > patience && !montree)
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

    void Montrer() { montree = ::send(guichet, entree.data(), entree.size(), MSG_NOSIGNAL) > 0; }

    // It ends by itself when the user no longer wants to wait. What cannot be left is told again after a moment.
    void Ecouter_La_Fenetre()
    {
        char par_l_utilisateur = 0;
        if (!montree || ::recv(guichet, &par_l_utilisateur, 1, MSG_DONTWAIT) != 1)
            return;
        montree = false;
        debut = Horloge::now().time_since_epoch().count();
        if (!par_l_utilisateur)
            return;
        abandonnee = true;
        if (const int ligne = prise; ligne >= 0)
            ::shutdown(ligne, SHUT_RDWR);
    }

    void Cacher()
    {
        if (!std::exchange(montree, false))
            return;
        char fin = 0;
        ::send(guichet, &fin, 1, MSG_NOSIGNAL);
        (void)!::recv(guichet, &fin, 1, 0);
    }

    std::mutex garde;
    std::condition_variable_any reveil;
    std::atomic<int> profondeur = 0;
    std::atomic<Horloge::rep> debut = 0;
    std::atomic<bool> endormi = false, abandonnee = false;
    std::atomic<int> prise = -1;
    std::string entree;
    int guichet = -1;
    bool montree = false;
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

QString AttenteBase::Dire(const QString& texte)
{
    return QString::fromStdString(Seul_Veilleur().Dire(texte.toStdString()));
}

bool AttenteBase::Abandonnee()
{
    return Seul_Veilleur().Abandonnee();
}

QStringList AttenteBase::Textes_Recus()
{
    return qEnvironmentVariable(cle).split('\n', Qt::SkipEmptyParts);
}
