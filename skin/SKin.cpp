#include "skin/SKin.h"

#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"
#include "platform/Erreur.h"
#include "skin/Fen.h"
#include "skin/ImageSkin.h"
#include "skin/Setting2.h"

#include <QEvent>
#include <QScopedValueRollback>

SKin::SKin(QWidget* fenetre) : QObject(fenetre), fenetre(fenetre)
{
    setObjectName("SKin1");
    reglages.EnableControls = reglages.EnableBackColor = true;
    // A window that ends takes its skin with it; there is nothing left to restore.
    connect(fenetre, &QObject::destroyed, this, [this] { this->fenetre = nullptr; });
}

SKin::~SKin()
{
    Terminer();
}

void SKin::W_Demmarrer()
{
    Load_File(ReglagesSkin::Nom(fenetre->objectName()));
    Appliquer_Skin();
}

void SKin::Appliquer_Skin()
{
    image = ImageSkin::Raffiner(Picture.isNull() ? ImageSkin::Defaut() : Picture, reglages);
    if (image.isNull())
        return Terminer();   // without a picture the desktop's frame stays
    if (!cadre) {
        palette = fenetre->palette();
        cadre = new Fen(fenetre, image, ToolBox);
        connect(cadre, &Fen::Fin, this, &SKin::Terminer);
        connect(cadre, &Fen::Reglages, this, &SKin::Montrer_Fen_Run);
        fenetre->installEventFilter(this);
    } else
        cadre->Regler_Image(image);
    Colorer();
}

void SKin::Terminer()
{
    if (!cadre || !fenetre)
        return;
    if (dialogue)
        dialogue->close();
    fenetre->removeEventFilter(this);
    fenetre->setPalette(palette);
    cadre->Dettach();
    std::exchange(cadre, nullptr)->deleteLater();
}

void SKin::Load_File(const QString& fichier)
{
    if (fichier.isEmpty())
        return;
    const QString image_portee = std::exchange(reglages.Picture, {});
    try {
        reglages.Lire(fichier);   // what is read before a wrong line holds
        if (!reglages.Picture.isEmpty())
            Picture = ImageSkin::Lire(reglages.Picture);
    } catch (const Erreur& erreur) {
        reglages.Picture.clear();
        Messages::Avertir(fenetre, "2 " + erreur.Texte());
    }
    if (reglages.Picture.isEmpty())
        reglages.Picture = image_portee;
}

void SKin::Montrer_Fen_Run()
{
    if (dialogue)
        return dialogue->activateWindow();
    dialogue = new Setting2(fenetre, fenetre->objectName(), reglages, Picture.isNull() ? ImageSkin::Defaut() : Picture);
    connect(dialogue, &Setting2::Choisi, this, [this](const ReglagesSkin& choisis, const QImage& source) {
        reglages = choisis;
        Picture = source;
        Appliquer_Skin();
        emit Change();
    });
    dialogue->show();
}

// Colours that a control has of its own mean something and stay.
void SKin::Colorer()
{
    const QScopedValueRollback garde(en_cours, true);
    const ImageSkin::Teintes teintes = ImageSkin::Lire_Couleurs_Skin(image);
    const QColor fond(teintes.Back_Color), texte(teintes.Body_Color);
    const QColor eteint((fond.red() + texte.red()) / 2, (fond.green() + texte.green()) / 2, (fond.blue() + texte.blue()) / 2);
    coloree = palette;
    if (reglages.EnableBackColor)
        coloree.setColor(QPalette::Window, fond);
    if (reglages.EnableControls) {
        for (const auto role : {QPalette::Base, QPalette::AlternateBase, QPalette::Button, Apparence::Role_Surface})
            coloree.setColor(role, fond);
        for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText, Apparence::Role_Doux, Apparence::Role_Marine}) {
            coloree.setColor(role, texte);
            coloree.setColor(QPalette::Disabled, role, eteint);
        }
    }
    fenetre->setPalette(coloree);
}

// The window may change its colours while it wears a skin: they come back with its own look.
bool SKin::eventFilter(QObject* objet, QEvent* evenement)
{
    if (objet != fenetre || evenement->type() != QEvent::PaletteChange || en_cours)
        return false;
    const QPalette presente = fenetre->palette();
    if (presente.color(QPalette::Window) != coloree.color(QPalette::Window)
        || presente.color(QPalette::Base) != coloree.color(QPalette::Base)) {
        palette = presente;
        Colorer();
    }
    return false;
}
