#include "controls/windows/FrmMess.h"

#include "common/look/Couleurs.h"
#include "controls/look/Apparence.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QEvent>
#include <QPointer>
#include <QScreen>

namespace
{
constexpr int duree_lecture = 4000, pas = 50;   // milliseconds: the least that it stays, and between two steps of fading
constexpr int marge_bas = 33;                   // pixels
}

FrmMess::FrmMess(const QString& texte)
    : QLabel(nullptr, Qt::Tool | Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint | Qt::WindowDoesNotAcceptFocus)
{
    // It lies over controls, which a click reaches all the same. A frame of the window manager, even an invisible one, would catch it.
    setWindowFlag(Qt::WindowTransparentForInput);
    setWindowFlag(Qt::BypassWindowManagerHint);
    setObjectName("Label2");
    setAttribute(Qt::WA_ShowWithoutActivating);
    setAttribute(Qt::WA_DeleteOnClose);
    setTextFormat(Qt::PlainText);
    setFont(Apparence::Police(13, QFont::Medium));
    setMargin(10);
    QPalette couleurs = palette();
    couleurs.setColor(QPalette::Window, QColor(Couleurs::Marine));
    couleurs.setColor(QPalette::WindowText, Qt::white);
    setPalette(couleurs);
    lecture.setSingleShot(true);
    lecture.callOnTimeout(this, &FrmMess::Partir);
    effacement.callOnTimeout(this, &FrmMess::Palir);
    connect(qApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState etat) {
        if (etat != Qt::ApplicationActive && !lecture.isActive())
            Partir();
        else if (etat == Qt::ApplicationActive && isHidden())
            Montrer();
    });
    qApp->installEventFilter(this);
    Placer_Fenetre(texte);
}

void FrmMess::Placer_Fenetre(const QString& texte)
{
    setText(texte);
    adjustSize();
    const QRect ecran = QGuiApplication::primaryScreen()->availableGeometry();
    move(ecran.center().x() - width() / 2, ecran.bottom() + 1 - height() - marge_bas);
    Montrer();
}

void FrmMess::Montrer()
{
    effacement.stop();
    lecture.start(duree_lecture);
    vu = false;
    alpha = 255;
    setWindowOpacity(1);
    show();
    raise();
}

bool FrmMess::eventFilter(QObject*, QEvent* evenement)
{
    const QEvent::Type type = evenement->type();
    if (!vu && evenement->spontaneous() && (type == QEvent::MouseButtonPress || type == QEvent::KeyPress)) {
        vu = true;
        if (!lecture.isActive())
            Partir();
    }
    return false;
}

void FrmMess::Partir()
{
    if (vu)
        effacement.start(pas);
    else if (QGuiApplication::applicationState() != Qt::ApplicationActive)
        hide();
}

void FrmMess::Palir()
{
    alpha -= 25;
    if (alpha < 0)
        close();
    else
        setWindowOpacity(alpha / 255.0);
}

void Afficher_Message(const QString& texte)
{
    static QPointer<FrmMess> avis;
    if (texte.isEmpty())
        return;
    if (avis)
        avis->Placer_Fenetre(texte);
    else
        avis = new FrmMess(texte);
}

void Afficher_Bilan(const char* phrase, const BilanPlacement& bilan)
{
    constexpr int nommes = 8;
    QString texte = Traduit(phrase).arg(bilan.faits).arg(bilan.faits + bilan.restent.size());
    const auto lister = [&](const QStringList& lignes) {
        for (const QString& ligne : lignes.mid(0, nommes))
            texte += '\n' + ligne;
        texte += lignes.size() > nommes ? "\n…" : "";
    };
    if (!bilan.restent.isEmpty())
        texte += '\n' + Traduit("Il en manque :");
    lister(bilan.restent);
    lister(bilan.remarques);
    Afficher_Message(texte);
}
