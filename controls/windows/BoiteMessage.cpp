#include "controls/windows/BoiteMessage.h"

#include "controls/look/Apparence.h"
#include "controls/look/ClavierListes.h"
#include "controls/look/Touche.h"

#include <QAbstractButton>
#include <QEventLoop>
#include <QGuiApplication>
#include <QLabel>
#include <QRegularExpression>
#include <QScopedValueRollback>
#include <QTimer>
#include <QWindow>

namespace
{
constexpr int cote_icone = 40, largeur_texte = 220, largeur_ligne = 580;
bool en_cours = false;

// The mark of unsaved work and the path of an open file are the window's own.
QString Titre_De(const QWidget* fenetre)
{
    static const QRegularExpression etat(R"(\[\*\]| \*$|(^|( ·)? )\x{202A}?/\S.*)");
    const QString titre = fenetre ? fenetre->window()->windowTitle().remove(etat) : QString();
    return titre.isEmpty() ? QCoreApplication::applicationName() : titre;
}

// Among Arabic words the first "/" of a path would stand at its other end: a mark ties it to the Latin letters that follow.
QString Avec_Chemins_Droits(QString texte)
{
    static const QRegularExpression racine(R"((?<![^\s«'(:])/(?=[\w.]))");
    return texte.replace(racine, QChar(0x200E) + QStringLiteral("/"));
}
}

BoiteMessage::BoiteMessage(QWidget* fenetre, const QString& icone, const QString& texte, const QString& titre, StandardButtons boutons)
    : QMessageBox(NoIcon, titre.isEmpty() ? Titre_De(fenetre) : titre, texte, boutons, fenetre)
{
    setTextFormat(Qt::PlainText);
    if (isRightToLeft())
        setText(Avec_Chemins_Droits(texte));
    if (!icone.isEmpty())
        setIconPixmap(Apparence::Icone(icone).pixmap(cote_icone));
    if (auto* message = findChild<QLabel*>("qt_msgbox_label")) {
        message->setFont(Apparence::Police(13));
        // In Arabic a line of Latin letters, a name or a path, begins at the right like the others.
        message->setAlignment(Qt::AlignVCenter | Qt::AlignAbsolute | (isRightToLeft() ? Qt::AlignRight : Qt::AlignLeft));
        // A line that nearly fits is not broken before its question mark.
        const int entiere = message->fontMetrics().size(0, message->text()).width() + 2;
        if (const int voulue = std::max(largeur_texte, entiere); voulue <= largeur_ligne && message->minimumSizeHint().width() < voulue)
            message->setMinimumWidth(voulue);
        if (message->minimumSizeHint().height() < cote_icone)
            message->setMinimumHeight(cote_icone);
    }
    // The first letter of a name in a list may bring up a question. The next ones don't answer it: "Anglais" has the n of "Non".
    if (ClavierListes::Choisit())
        for (QAbstractButton* bouton : buttons())
            bouton->installEventFilter(this);
}

bool BoiteMessage::En_Cours()
{
    return en_cours;
}

// The desktop gives the keyboard back in its own time. A dialog that closes before, as many do after "Oui", leaves it to nobody.
int BoiteMessage::exec()
{
    const QScopedValueRollback garde(en_cours, true);
    if (QWindow* fenetre = parentWidget() ? parentWidget()->window()->windowHandle() : nullptr)
        fenetre->installEventFilter(this);
    const int reponse = QMessageBox::exec();
    const auto rendu = [sienne = windowHandle()](const QWindow* active) { return active && active != sienne; };
    if (!parentWidget() || !parentWidget()->isVisible() || rendu(QGuiApplication::focusWindow()))
        return reponse;
    constexpr int patience = 250;   // milliseconds
    QEventLoop attente;             // by which another program, asking this one to quit, hears that its user is in the middle of something
    connect(qGuiApp, &QGuiApplication::focusWindowChanged, &attente, [&](const QWindow* active) {
        if (rendu(active))
            attente.quit();
    });
    QTimer::singleShot(patience, &attente, &QEventLoop::quit);
    attente.exec(QEventLoop::ExcludeUserInputEvents);
    return reponse;
}

bool BoiteMessage::eventFilter(QObject* objet, QEvent* evenement)
{
    // Where a command closes the window, Qt would let its frame close it during the question, whatever the answer.
    if (evenement->type() == QEvent::Close && objet->isWindowType() && isVisible()) {
        evenement->ignore();
        return true;
    }
    const bool lettre = evenement->type() == QEvent::KeyPress && Lire_Touche(static_cast<QKeyEvent*>(evenement)) == Touche::Lettre;
    return lettre || QMessageBox::eventFilter(objet, evenement);
}
