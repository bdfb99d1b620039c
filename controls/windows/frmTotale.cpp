#include "controls/windows/frmTotale.h"

#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/look/Touche.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "controls/forms/Controles.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QDeadlineTimer>
#include <QGridLayout>
#include <QLabel>
#include <QPointer>
#include <QProgressBar>
#include <QProgressDialog>
#include <QThread>
#include <QWindow>

frmTotale::frmTotale(const Contexte& contexte, QWidget* parent, const QString& titre, int total) : QDialog(parent), total(total)
{
    setObjectName("frmTotale");
    // The entries are worked on while events run: nothing else may start meanwhile.
    setWindowModality(Qt::ApplicationModal);

    barre = Nomme<QProgressBar>("PBar1");
    barre->setRange(0, qMax(total, 1));
    barre->setTextVisible(false);
    barre->setFixedHeight(20);
    barre->setMinimumWidth(320);
    pourcentage = Apparence::Titre("Percent1", "0%");
    compte = Apparence::Titre("Percent2", "0");
    entree = Apparence::Etiquette("Entree", {});
    entree->setTextFormat(Qt::PlainText);
    entree->setAlignment(Qt::AlignCenter);
    entree->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);   // the window keeps its width from name to name
    explication = Apparence::Etiquette("Attendu", {});
    explication->setTextFormat(Qt::PlainText);
    explication->setWordWrap(true);
    explication->setAlignment(Qt::AlignCenter);
    explication->hide();
    annuler = new KiFlaXP("Command1", "Annuler", "annuler");
    connect(annuler, &KiFlaXP::clicked, this, &frmTotale::reject);

    auto* grille = new QGridLayout(this);
    grille->setSizeConstraint(QLayout::SetFixedSize);
    const auto bout = [](const QString& nom, const QString& texte) { return Apparence::Etiquette(nom, texte); };
    grille->addWidget(bout("Label1(0)", "0%"), 0, 0, Qt::AlignLeading);
    grille->addWidget(pourcentage, 0, 1, Qt::AlignCenter);
    grille->addWidget(bout("Label1(1)", "100%"), 0, 2, Qt::AlignTrailing);
    grille->addWidget(barre, 1, 0, 1, 3);
    grille->addWidget(bout("Label1(2)", "1"), 2, 0, Qt::AlignLeading);
    grille->addWidget(compte, 2, 1, Qt::AlignCenter);
    grille->addWidget(bout("Total", QString::number(total)), 2, 2, Qt::AlignTrailing);
    grille->addWidget(entree, 3, 0, 1, 3);
    grille->addWidget(explication, 4, 0, 1, 3);
    grille->addWidget(annuler, 5, 0, 1, 3, Qt::AlignTrailing);
    grille->setColumnStretch(1, 1);

    Strings::Traduire_Feuille(contexte, this);
    setWindowTitle(titre);
    show();
    // Until the window manager has shown it, the first entry would be worked on behind no window.
    for (const QDeadlineTimer delai(500); !windowHandle()->isExposed() && !delai.hasExpired(); QThread::msleep(5))
        QApplication::processEvents();
}

bool frmTotale::Avancer(const QString& nom)
{
    if (arret)
        return false;
    ++fait;
    Expliquer({});
    entree->setText(entree->fontMetrics().elidedText(nom, Qt::ElideRight, barre->width()));
    const int part = total == 1 ? 0 : fait;   // a lone entry would stand at 100% for as long as it takes
    barre->setValue(part);
    compte->setText(QString::number(fait));
    pourcentage->setText(QStringLiteral("%1%").arg(total > 0 ? part * 100 / total : 100));
    QApplication::processEvents();
    return !arret;
}

void frmTotale::Expliquer(const QString& attendu)
{
    explication->setText(attendu);
    explication->setHidden(attendu.isEmpty());
}

void frmTotale::reject()
{
    arret = true;
    annuler->setEnabled(false);
}

namespace
{
// Who types on with the eyes on the paper is told where it stopped: what comes after the wait would stand in the wrong place.
class Attendue : public QProgressDialog
{
public:
    using QProgressDialog::QProgressDialog;

    static void Fermer(Attendue* attente)
    {
        const QString perdu = attente->tape.simplified();
        const QPointer fenetre = attente->parentWidget();
        delete attente;
        if (!perdu.isEmpty())
            Messages::Avertir(
                fenetre, Traduit("Pendant l'attente, rien n'est écrit de ce que vous tapez. Reprenez à : « %1 ».").arg(perdu));
    }

protected:
    void keyPressEvent(QKeyEvent* touche) override
    {
        if (Lire_Touche(touche) == Touche::Lettre)
            tape += touche->text();
        QProgressDialog::keyPressEvent(touche);
    }

    bool focusNextPrevChild(bool suivant) override   // Tab and the arrows
    {
        tape += ' ';
        return QProgressDialog::focusNextPrevChild(suivant);
    }

private:
    QString tape;
};
}

std::function<bool()> Faire_Patienter(const QString& attendu)
{
    if (const QPointer serie = qobject_cast<frmTotale*>(QApplication::activeModalWidget())) {
        serie->Expliquer(attendu);
        return [serie] {
            QApplication::processEvents();
            return serie && !serie->Arret_Demande();
        };
    }
    QWidget* const fenetre = QApplication::activeWindow();
    const std::shared_ptr<Attendue> attente(new Attendue(attendu, Traduit("Annuler"), 0, 0, fenetre), Attendue::Fermer);
    attente->setWindowFlag(Qt::WindowStaysOnTopHint, !fenetre);   // or a click would bring the program that waits for us before it
    attente->setWindowTitle(fenetre ? fenetre->windowTitle() : QString());
    attente->setWindowModality(Qt::ApplicationModal);
    attente->setMinimumWidth(320);   // room for the title
    attente->show();
    return [attente] {
        QApplication::processEvents();
        return !attente->wasCanceled();
    };
}
