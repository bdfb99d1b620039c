// Sizes and places of the controls and their parts.

#include "controls/look/Apparence.h"
#include "controls/look/DessinControles.h"
#include "controls/look/FormesControles.h"

#include <QAbstractItemView>
#include <QAbstractSpinBox>
#include <QApplication>
#include <QComboBox>
#include <QDialog>
#include <QDialogButtonBox>
#include <QFormLayout>
#include <QToolBar>
#include <QToolButton>

#include <algorithm>
#include <functional>

using Formes::coche;

namespace
{
constexpr int hauteur_bouton = 33, largeur_reponse = 92, marge_texte = 8;

int Hauteur_Voulue(const QWidget* controle, int defaut)
{
    for (const QWidget* w = controle; w; w = w->parentWidget())
        if (const QVariant hauteur = w->property(DessinControles::hauteur_champs); hauteur.isValid())
            return hauteur.toInt();
    return defaut;
}

// The buttons that end a dialog have one width, as far as their captions let them.
bool Est_Reponse(const QStyleOption* option, const QWidget* controle)
{
    const auto* bouton = qstyleoption_cast<const QStyleOptionButton*>(option);
    return qobject_cast<const QDialogButtonBox*>(controle->parentWidget())
        || (qobject_cast<const QDialog*>(controle->window()) && !bouton->icon.isNull() && !bouton->text.isEmpty());
}

// Open, a list shows its longest entry whole, beside a scroll bar. Measuring thousands takes long: the longest has many letters.
int Largeur_Ouverte(const QComboBox& liste)
{
    constexpr int mesurees = 500;
    std::vector<std::pair<qsizetype, int>> entrees;
    for (int rang = 0; rang < liste.count(); ++rang)
        entrees.emplace_back(liste.itemText(rang).size(), rang);
    if (entrees.size() > mesurees) {
        std::ranges::nth_element(entrees, entrees.begin() + mesurees, std::greater());
        entrees.resize(mesurees);
    }
    int largeur = 0;
    for (const auto& [lettres, rang] : entrees) {
        const QModelIndex entree = liste.model()->index(rang, liste.modelColumn(), liste.rootModelIndex());
        largeur = std::max(largeur, liste.view()->sizeHintForIndex(entree).width());
    }
    const QStyle* style = liste.style();
    return largeur + style->pixelMetric(QStyle::PM_ScrollBarExtent) + 2 * style->pixelMetric(QStyle::PM_DefaultFrameWidth);
}

QRect Place_Liste(const QStyleOptionComplex* option, QStyle::SubControl partie, const QWidget* controle)
{
    const QRect tout = option->rect;
    const auto place = [&](const QRect& r) { return QStyle::visualRect(option->direction, tout, r); };
    const int bouton = tout.width() < 60 ? 18 : 24;
    const auto* liste = qstyleoption_cast<const QStyleOptionComboBox*>(option);
    const int marge = (tout.width() < 60 ? 5 : marge_texte) - (liste && liste->editable ? 2 : 0);   // which the field in it adds
    if (partie == QStyle::SC_ComboBoxArrow)
        return place(QRect(tout.right() - bouton + 1, tout.top(), bouton, tout.height()));
    if (partie == QStyle::SC_ComboBoxEditField)
        return place(tout.adjusted(marge, 0, -bouton, -1));
    if (const auto* ouverte = qobject_cast<const QComboBox*>(controle); ouverte && partie == QStyle::SC_ComboBoxListBoxPopup)
        return place(QRect(tout.topLeft(), tout.size().expandedTo({Largeur_Ouverte(*ouverte), 0})));
    return {};
}

QRect Place_Nombre(const QStyleOptionComplex* option, QStyle::SubControl partie)
{
    const QRect tout = option->rect;
    const auto place = [&](const QRect& r) { return QStyle::visualRect(option->direction, tout, r); };
    const auto* valeur = qstyleoption_cast<const QStyleOptionSpinBox*>(option);
    const int bouton = valeur && valeur->buttonSymbols == QAbstractSpinBox::NoButtons ? 0 : 18, milieu = tout.height() / 2;
    if (partie == QStyle::SC_SpinBoxUp)
        return place(QRect(tout.right() - bouton - 2, tout.top() + 2, bouton - 1, milieu - 2));
    if (partie == QStyle::SC_SpinBoxDown)
        return place(QRect(tout.right() - bouton - 2, tout.top() + milieu, bouton - 1, milieu - 2));
    if (partie == QStyle::SC_SpinBoxEditField)
        return place(tout.adjusted(marge_texte - 2, 0, -bouton - 2, -1));
    return {};
}

QRect Place_Groupe(const QStyleOptionComplex* option, QStyle::SubControl partie, const QWidget* controle)
{
    const QRect tout = option->rect;
    const auto place = [&](const QRect& r) { return QStyle::visualRect(option->direction, tout, r); };
    const auto* groupe = qstyleoption_cast<const QStyleOptionGroupBox*>(option);
    const bool a_cocher = groupe->subControls & QStyle::SC_GroupBoxCheckBox;
    const QFontMetrics mesures(DessinControles::Police_Titre(controle));
    const int ligne = groupe->text.isEmpty() && !a_cocher ? 0 : qMax(mesures.height(), coche) + 2, debut = tout.left() + 10;
    const int marge = a_cocher ? coche + 7 : 0;
    if (partie == QStyle::SC_GroupBoxFrame)
        return tout;
    if (partie == QStyle::SC_GroupBoxCheckBox)
        return place(QRect(debut, tout.top() + 7 + (ligne - coche) / 2, coche, coche));
    if (partie == QStyle::SC_GroupBoxLabel)
        return place(QRect(debut + marge, tout.top() + 7, mesures.size(Qt::TextShowMnemonic, groupe->text).width() + 4, ligne));
    if (partie == QStyle::SC_GroupBoxContents)
        return tout.adjusted(1, ligne ? ligne + 5 : 1, -1, -1);
    return {};
}

QRect Place_Defilement(const QStyleOptionComplex* option, QStyle::SubControl partie)
{
    const QRect tout = option->rect;
    const auto place = [&](const QRect& r) { return QStyle::visualRect(option->direction, tout, r); };
    const auto* barre = qstyleoption_cast<const QStyleOptionSlider*>(option);
    const bool vertical = barre->orientation == Qt::Vertical;
    const int longueur = vertical ? tout.height() : tout.width(), etendue = barre->maximum - barre->minimum;
    const int taille = etendue <= 0
        ? longueur
        : qBound(qMin(24, longueur), int(qint64(longueur) * barre->pageStep / (etendue + barre->pageStep)), longueur);
    const int debut
        = QStyle::sliderPositionFromValue(barre->minimum, barre->maximum, barre->sliderPosition, longueur - taille, barre->upsideDown);
    const auto tranche = [&](int de, int l) {
        return vertical ? QRect(tout.left(), tout.top() + de, tout.width(), l)
                        : place(QRect(tout.left() + de, tout.top(), l, tout.height()));
    };
    switch (partie) {
    case QStyle::SC_ScrollBarSlider: return tranche(debut, taille);
    case QStyle::SC_ScrollBarSubPage: return tranche(0, debut);
    case QStyle::SC_ScrollBarAddPage: return tranche(debut + taille, longueur - debut - taille);
    case QStyle::SC_ScrollBarGroove: return tout;
    default: return {};
    }
}
}

QFont DessinControles::Police_Titre(const QWidget* controle)
{
    QFont police = controle ? controle->font() : QApplication::font();
    police.setBold(true);
    return police;
}

QRect DessinControles::subElementRect(SubElement element, const QStyleOption* option, const QWidget* controle) const
{
    switch (element) {
    case SE_LineEditContents: {
        const auto* cadre = qstyleoption_cast<const QStyleOptionFrame*>(option);
        if (!cadre || cadre->lineWidth == 0)
            return option->rect;
        const int marge = option->rect.width() < 50 ? 4 : marge_texte - 2;   // the field adds 2
        return option->rect.adjusted(marge, 0, -marge, -1);
    }
    case SE_PushButtonContents: return option->rect.adjusted(4, 3, -4, -3);
    case SE_PushButtonFocusRect: return option->rect;
    default: return QProxyStyle::subElementRect(element, option, controle);
    }
}

QRect DessinControles::subControlRect(
    ComplexControl element, const QStyleOptionComplex* option, SubControl partie, const QWidget* controle) const
{
    switch (element) {
    case CC_ComboBox: return Place_Liste(option, partie, controle);
    case CC_SpinBox: return Place_Nombre(option, partie);
    case CC_GroupBox: return Place_Groupe(option, partie, controle);
    case CC_ScrollBar: return Place_Defilement(option, partie);
    default: return QProxyStyle::subControlRect(element, option, partie, controle);
    }
}

QSize DessinControles::sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& contenu, const QWidget* controle) const
{
    switch (type) {
    case CT_PushButton: {
        const int hauteur = Hauteur_Voulue(controle, hauteur_bouton);
        const int largeur = contenu.width() + (hauteur < hauteur_champ ? 12 : 22);
        return {Est_Reponse(option, controle) ? qMax(largeur_reponse, largeur) : largeur, hauteur};
    }
    case CT_ToolButton:
        if (qobject_cast<const QToolButton*>(controle) && !qobject_cast<const QToolBar*>(controle->parentWidget())) {
            const int hauteur = Hauteur_Voulue(controle, hauteur_champ);
            return {qMax(contenu.width() + 4, hauteur), hauteur};
        }
        return QProxyStyle::sizeFromContents(type, option, contenu, controle);
    case CT_LineEdit: return {contenu.width() + 2 * marge_texte, qMax(contenu.height() + 2, Hauteur_Voulue(controle, hauteur_champ))};
    case CT_ComboBox: return {contenu.width() + 24 + marge_texte + 4, qMax(contenu.height() + 2, Hauteur_Voulue(controle, hauteur_champ))};
    case CT_SpinBox: return {contenu.width() + 18 + marge_texte, Hauteur_Voulue(controle, hauteur_champ)};
    case CT_CheckBox:
    case CT_RadioButton: return QProxyStyle::sizeFromContents(type, option, contenu, controle).expandedTo({0, 20});
    case CT_TabBarTab: return QProxyStyle::sizeFromContents(type, option, contenu, controle).expandedTo({0, 28}) + QSize(10, 0);
    case CT_MenuItem: {
        const QSize taille = QProxyStyle::sizeFromContents(type, option, contenu, controle);
        const auto* entree = qstyleoption_cast<const QStyleOptionMenuItem*>(option);
        return entree && entree->menuItemType == QStyleOptionMenuItem::Separator ? taille : taille.expandedTo({0, 26}) + QSize(12, 0);
    }
    case CT_HeaderSection: return QProxyStyle::sizeFromContents(type, option, contenu, controle).expandedTo({0, hauteur_champ - 1});
    case CT_MenuBarItem: return contenu + QSize(18, 8);
    case CT_ItemViewItem: return QProxyStyle::sizeFromContents(type, option, contenu, controle).expandedTo({0, 23});
    default: return QProxyStyle::sizeFromContents(type, option, contenu, controle);
    }
}

int DessinControles::pixelMetric(PixelMetric mesure, const QStyleOption* option, const QWidget* controle) const
{
    switch (mesure) {
    case PM_IndicatorWidth:
    case PM_IndicatorHeight:
    case PM_ExclusiveIndicatorWidth:
    case PM_ExclusiveIndicatorHeight: return coche;
    case PM_CheckBoxLabelSpacing:
    case PM_RadioButtonLabelSpacing: return 7;
    case PM_ButtonIconSize:
    case PM_SmallIconSize: return 18;
    case PM_ButtonShiftHorizontal:
    case PM_ButtonShiftVertical:
    case PM_TabBarTabShiftVertical:
    case PM_TabBarTabShiftHorizontal:
    case PM_TabBarTabOverlap: return 0;
    case PM_DefaultFrameWidth: return 1;
    case PM_FocusFrameHMargin:
    case PM_FocusFrameVMargin: return 3;
    case PM_LayoutHorizontalSpacing:
    case PM_LayoutVerticalSpacing: return Apparence::Ecart;
    case PM_LayoutLeftMargin:
    case PM_LayoutRightMargin:
    case PM_LayoutTopMargin:
    case PM_LayoutBottomMargin: return controle && controle->isWindow() ? Apparence::Marge : 10;
    case PM_ToolTipLabelFrameWidth: return 4;
    case PM_ScrollBarExtent: return 12;
    case PM_ScrollBarSliderMin: return 24;
    case PM_MenuBarPanelWidth: return 0;
    default: return QProxyStyle::pixelMetric(mesure, option, controle);
    }
}

int DessinControles::styleHint(StyleHint indice, const QStyleOption* option, const QWidget* controle, QStyleHintReturn* retour) const
{
    switch (indice) {
    case SH_ComboBox_Popup:
    case SH_DialogButtonBox_ButtonsHaveIcons:
    case SH_EtchDisabledText:
    case SH_DitherDisabledText: return 0;
    case SH_FocusFrame_AboveWidget: return 1;   // so that no container cuts the ring
    case SH_UnderlineShortcut: return QGuiApplication::isLeftToRight();
    case SH_Table_GridLineColor: return int(option ? option->palette.color(Apparence::Role_Filet).rgb() : Couleurs::Filet);
    case SH_FormLayoutLabelAlignment: return Qt::AlignTrailing | Qt::AlignVCenter;
    case SH_FormLayoutFieldGrowthPolicy: return QFormLayout::AllNonFixedFieldsGrow;
    default: return QProxyStyle::styleHint(indice, option, controle, retour);
    }
}
