#include "controls/windows/FrmMess.h"

#include "controls/look/Apparence.h"
#include "platform/Traduction.h"

#include <QGuiApplication>
#include <QPointer>
#include <QScreen>

namespace
{
constexpr int duree = 4000;     // milliseconds
constexpr int marge_bas = 33;   // pixels
}

FrmMess::FrmMess(const QString& texte, const Aspect& aspect)
    : QLabel(nullptr, Qt::Tool | Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint | Qt::WindowDoesNotAcceptFocus)
{
    setWindowFlag(Qt::WindowTransparentForInput);   // it lies over the buttons of a window's lower right corner
    setObjectName("Label2");
    setAttribute(Qt::WA_ShowWithoutActivating);
    setAttribute(Qt::WA_DeleteOnClose);
    setTextFormat(Qt::PlainText);
    setFont(Apparence::Police(13, QFont::Medium));
    setMargin(10);
    QPalette couleurs = palette();
    couleurs.setColor(QPalette::Window, aspect.fond);
    couleurs.setColor(QPalette::WindowText, Qt::white);
    setPalette(couleurs);
    Timer1.callOnTimeout(this, &FrmMess::Palir);
    Timer1.start(aspect.pas);
    fin.callOnTimeout(this, &QWidget::close);
    Placer_Fenetre(texte);
}

void FrmMess::Placer_Fenetre(const QString& texte)
{
    fin.start(duree);   // a text that replaces another can be read as long
    alpha = 255;
    setWindowOpacity(1);
    setText(texte);
    adjustSize();
    const QRect ecran = QGuiApplication::primaryScreen()->availableGeometry();
    move(ecran.center().x() - width() / 2, ecran.bottom() + 1 - height() - marge_bas);
}

void FrmMess::Palir()
{
    alpha -= 10;
    if (alpha < 0)
        close();
    else
        setWindowOpacity(alpha / 255.0);
}

void Afficher_Message(const QString& texte, const FrmMess::Aspect& aspect)
{
    if (texte.isEmpty())
        return;
    static QPointer<FrmMess> avis;
    if (avis && avis->isVisible()) {
        avis->Placer_Fenetre(texte);
        return;
    }
    avis = new FrmMess(texte, aspect);
    avis->show();
}

void Afficher_Bilan(const char* phrase, const BilanPlacement& bilan)
{
    constexpr int nommes = 8;
    QString texte = Traduit(phrase).arg(bilan.faits).arg(bilan.faits + bilan.restent.size());
    if (!bilan.restent.isEmpty())
        texte += '\n' + Traduit("Il en manque :") + '\n' + bilan.restent.mid(0, nommes).join('\n')
            + (bilan.restent.size() > nommes ? "\n…" : "");
    Afficher_Message(texte);
}
