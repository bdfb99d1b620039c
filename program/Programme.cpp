#include "program/Programme.h"

#include "common/output/Envoi.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"
#include "controls/windows/MotDePasseCible.h"
#include "controls/windows/frmTotale.h"
#include "platform/AttenteBase.h"
#include "platform/Patience.h"
#include "platform/Programmes.h"

#include <QApplication>
#include <QFrame>
#include <QKeyEvent>
#include <QLabel>
#include <QPushButton>
#include <QSocketNotifier>
#include <QTimer>
#include <QVBoxLayout>

#include <cstdio>
#include <unistd.h>

namespace
{
// On the terminal too, for whoever starts the program from a script.
void Signaler(const QString& texte)
{
    std::fprintf(stderr, "%s\n", qUtf8Printable(texte));
    while (QApplication::overrideCursor())
        QApplication::restoreOverrideCursor();
    Messages::Avertir(QApplication::activeWindow(), texte);
}

// The Arabic key "لا" gives one sign for two letters. Qt parts it, but not where IBus has looked at the key first, as on Debian 12 with
// GNOME: the word would fall apart, and be none that a list holds.
bool Est_Lam_Alif(const QString& texte)
{
    return texte.size() == 1 && texte[0] >= u'\uFEF5' && texte[0] <= u'\uFEFC';
}

// The last catch: a failure that leaves an event handler is shown, and the user's unsaved work lives on.
class Application : public QApplication
{
public:
    using QApplication::QApplication;

    bool notify(QObject* objet, QEvent* evenement) override
    {
        try {
            if (evenement->type() == QEvent::KeyPress)
                if (const auto* touche = static_cast<QKeyEvent*>(evenement); Est_Lam_Alif(touche->text())) {
                    const QString lettres = touche->text().normalized(QString::NormalizationForm_KC);
                    QKeyEvent deux(QEvent::KeyPress, touche->key(), touche->modifiers(), lettres);
                    return QApplication::notify(objet, &deux);
                }
            return QApplication::notify(objet, evenement);
        } catch (const std::exception& erreur) {
            Signaler_Ensuite(QString::fromUtf8(erreur.what()));
            return true;
        }
    }

private:
    // Not from inside the event, which may be a painting; and one box at a time, for a painting fails again behind it.
    void Signaler_Ensuite(const QString& texte)
    {
        if (std::exchange(signale, true))
            return;
        QTimer::singleShot(0, this, [this, texte] {
            Signaler(texte);
            signale = false;
        });
    }

    bool signale = false;
};

// Another program of the suite is busy waiting, and tells it through this one.
int Montrer_Attente(int& argc, char** argv, const QStringList& textes)
{
    QApplication application(argc, argv);
    Appliquer_Apparence(application, Langue::Francais);
    QFrame fenetre(nullptr, Qt::SplashScreen | Qt::WindowStaysOnTopHint);
    fenetre.setFrameShape(QFrame::Box);
    auto* contenu = new QVBoxLayout(&fenetre);
    contenu->setContentsMargins(24, 24, 24, 24);
    contenu->setSpacing(Apparence::Marge);
    contenu->addWidget(new QLabel(textes.value(0)));
    if (textes.size() > 1) {
        auto* bouton = new QPushButton(textes[1]);
        contenu->addWidget(bouton, 0, Qt::AlignCenter);
        QObject::connect(bouton, &QPushButton::clicked, &application, &QApplication::quit);
    }
    fenetre.show();
    const QSocketNotifier fin(STDIN_FILENO, QSocketNotifier::Read);
    QObject::connect(&fin, &QSocketNotifier::activated, &application, &QApplication::quit);
    return application.exec();
}
}

int Executer(int& argc, char** argv, const Demarrage& demarrage, const Fabrique& fabrique)
{
    if (const QStringList attente = AttenteBase::Textes_Recus(); !attente.isEmpty())
        return Montrer_Attente(argc, argv, attente);
    Application application(argc, argv);
    Patience = Faire_Patienter;
    Demander_Mot_De_Passe = Mot_De_Passe_Courrier;
    Contexte contexte;
    std::unique_ptr<QWidget> fenetre;
    try {
        const std::optional<Billet> billet = Billet::Lire(Programmes::Billet_Recu());   // spent, whatever follows
        if (demarrage.seule && !Programmes::Seule_Instance())
            return 0;
        Programmes::Ouvrir_Canal(
            [&] { return demarrage.base != Demarrage::Sans_Base && !demarrage.principal && !contexte.base.Sur_Serveur(); });
        application.setWindowIcon(Apparence::Icone(demarrage.icone));
        const LigneCommande ligne(Programmes::Ligne_Commande());
        if (!Demarrer(contexte, demarrage, ligne, billet))
            return 0;
        fenetre = fabrique(contexte, ligne);
        if (!fenetre)
            return 0;
        fenetre->setAttribute(Qt::WA_DeleteOnClose, false);
        fenetre->show();
    } catch (const std::exception& erreur) {
        Signaler(QString::fromUtf8(erreur.what()));
        return 1;
    }
    return application.exec();
}
