#include "skin/SKin.h"

#include "controls/Apparence.h"
#include "skin/Fen.h"

#include <QEvent>
#include <QScopedValueRollback>

SKin::SKin(QWidget* fenetre) : QObject(fenetre), fenetre(fenetre)
{
    setObjectName("SKin1");
    // A window that ends takes its skin with it; there is nothing left to restore.
    connect(fenetre, &QObject::destroyed, this, [this] { this->fenetre = nullptr; });
}

SKin::~SKin()
{
    Terminer();
}

void SKin::W_Demmarrer()
{
    image = Picture;
    if (!cadre) {
        palette = fenetre->palette();
        cadre = new Fen(fenetre);
        connect(cadre, &Fen::Fin, this, &SKin::Terminer);
        fenetre->installEventFilter(this);
    }
    cadre->Regler_Image(image);
    Colorer();
}

void SKin::Terminer()
{
    if (!cadre || !fenetre)
        return;
    fenetre->removeEventFilter(this);
    fenetre->setPalette(palette);
    cadre->Dettach();
    std::exchange(cadre, nullptr)->deleteLater();
}

void SKin::Load_File(const QString&) { }

// Colours that a control has of its own mean something and stay.
void SKin::Colorer()
{
    const QScopedValueRollback garde(en_cours, true);
    coloree = palette;
    if (!image.isNull()) {
        const QColor fond = image.pixelColor(182, 32), texte = image.pixelColor(82, 48);
        coloree.setColor(QPalette::Window, fond);
        if (EnableControls) {
            for (const auto role : {QPalette::Base, QPalette::AlternateBase, QPalette::Button, Apparence::Role_Surface})
                coloree.setColor(role, fond);
            for (const auto role :
                {QPalette::WindowText, QPalette::Text, QPalette::ButtonText, Apparence::Role_Doux, Apparence::Role_Marine})
                coloree.setColor(role, texte);
        }
    }
    fenetre->setPalette(coloree);
}

// The window may change its colours while it wears a skin: they come back with its own look.
bool SKin::eventFilter(QObject* objet, QEvent* evenement)
{
    if (objet == fenetre && evenement->type() == QEvent::PaletteChange && !en_cours
        && fenetre->palette().resolveMask() != coloree.resolveMask()) {
        palette = fenetre->palette();
        Colorer();
    }
    return false;
}
