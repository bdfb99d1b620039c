#include "skin/Habillage.h"

#include "skin/SKin.h"

#include <QShortcut>

namespace
{
SKin* Porte(const QWidget* fenetre)
{
    return fenetre->findChild<SKin*>(QString(), Qt::FindDirectChildrenOnly);
}

void Colorer(SKin* skin, const CouleursSkin& couleurs)
{
    ReglagesSkin& reglages = skin->reglages;
    reglages.Hue = couleurs.Hue;
    reglages.Saturation = couleurs.Saturation;
    reglages.Coulorise = couleurs.Coulorise;
    reglages.adRGB = couleurs.adRGB;
    reglages.Red = couleurs.Red;
    reglages.Green = couleurs.Green;
    reglages.Blue = couleurs.Blue;
    if (!couleurs.Picture.isNull())
        skin->Picture = couleurs.Picture;
}

void Ecouter_F12(QWidget* fenetre)
{
    QObject::connect(new QShortcut(Qt::Key_F12, fenetre), &QShortcut::activated, fenetre, [fenetre] {
        if (!Porte(fenetre))
            (new SKin(fenetre))->W_Demmarrer();
    });
}
}

void Habillage::Habiller(QWidget* fenetre, const Contexte& contexte, const CouleursSkin& couleurs, bool controles)
{
    Ecouter_F12(fenetre);
    const Skins& skins = contexte.skins;
    if (!skins.Skin_Actif)
        return;
    auto* skin = new SKin(fenetre);
    skin->reglages.EnableControls = controles;
    Colorer(skin, skins.Concordance && skins.Skin_Publie ? *skins.Skin_Publie : couleurs);
    skin->W_Demmarrer();
}

void Habillage::Habiller_Dialogue(QWidget* dialogue, const Contexte& contexte)
{
    if (!contexte.skins.Skin_Actif)
        return;
    auto* skin = new SKin(dialogue);
    skin->reglages.EnableControls = skin->ToolBox = false;
    if (const std::optional<CouleursSkin> couleurs = Couleurs_Portees(dialogue->parentWidget()); couleurs && contexte.skins.Concordance)
        Colorer(skin, *couleurs);
    skin->W_Demmarrer();
}

void Habillage::Habiller_Emploi(QWidget* fenetre, Contexte& contexte, const QString& fichier_skin, bool rattrapages)
{
    Ecouter_F12(fenetre);
    if (!contexte.skins.Skin_Actif)
        return;
    auto* skin = new SKin(fenetre);
    Rhabiller_Emploi(fenetre, fichier_skin, rattrapages);
    if (rattrapages)
        return;   // a colour of its own
    const auto publier = [fenetre, &skins = contexte.skins] { skins.Skin_Publie = Couleurs_Portees(fenetre); };
    publier();
    QObject::connect(skin, &SKin::Change, skin, publier);
}

void Habillage::Rhabiller_Emploi(QWidget* fenetre, const QString& fichier_skin, bool rattrapages)
{
    SKin* skin = Porte(fenetre);
    if (!skin)
        return;
    skin->Load_File(fichier_skin);
    if (rattrapages)
        Colorer(skin, {1.98f, 0.36f, true});
    skin->W_Demmarrer();
    emit skin->Change();
}

void Habillage::Concorder(QWidget* fenetre, const Contexte& contexte)
{
    SKin* skin = Porte(fenetre);
    if (!skin || !contexte.skins.Concordance || !contexte.skins.Skin_Publie)
        return;
    Colorer(skin, *contexte.skins.Skin_Publie);
    skin->W_Demmarrer();
}

void Habillage::Suivre(QWidget* fenetre, const QWidget* emplois, const Contexte& contexte)
{
    Concorder(fenetre, contexte);
    if (const SKin* skin = Porte(emplois))
        QObject::connect(skin, &SKin::Change, fenetre, [fenetre, &contexte] { Concorder(fenetre, contexte); });
}

std::optional<CouleursSkin> Habillage::Couleurs_Portees(const QWidget* fenetre)
{
    const SKin* skin = Porte(fenetre);
    if (!skin)
        return {};
    const ReglagesSkin& r = skin->reglages;
    return CouleursSkin{float(r.Hue), float(r.Saturation), r.Coulorise, r.adRGB, r.Red, r.Green, r.Blue, skin->Picture};
}

void Habillage::Teinter(QWidget* fenetre, const CouleursSkin& couleurs)
{
    SKin* skin = Porte(fenetre);
    if (!skin)
        return;
    Colorer(skin, couleurs);
    skin->Appliquer_Skin();
    emit skin->Change();
}
