#include "controls/DessinControles.h"

#include "controls/Apparence.h"

#include <QAbstractButton>
#include <QAbstractSpinBox>
#include <QApplication>
#include <QComboBox>
#include <QDialog>
#include <QDialogButtonBox>
#include <QFormLayout>
#include <QLineEdit>
#include <QPainter>
#include <QPainterPath>
#include <QPushButton>
#include <QStyleFactory>
#include <QStyleOption>
#include <QToolBar>
#include <QToolButton>

namespace
{
constexpr int hauteur_bouton = 33, hauteur_champ = 26, coche = 14, marge_texte = 8;

// An underlined letter would fall out of its Arabic word.
Qt::TextFlag Mnemonique() { return QGuiApplication::isRightToLeft() ? Qt::TextHideMnemonic : Qt::TextShowMnemonic; }

bool Actif(const QStyleOption* option) { return option->state & QStyle::State_Enabled; }

class Etat_Peintre
{
public:
    explicit Etat_Peintre(QPainter* peintre) : peintre(peintre)
    {
        peintre->save();
        peintre->setRenderHint(QPainter::Antialiasing);
    }
    ~Etat_Peintre() { peintre->restore(); }

private:
    QPainter* peintre;
};

void Boite(QPainter* peintre, const QRectF& place, const QBrush& fond, const QColor& bord, qreal rayon, qreal trait = 1)
{
    const qreal demi = trait / 2;
    peintre->setBrush(fond);
    peintre->setPen(bord.isValid() ? QPen(bord, trait) : QPen(Qt::NoPen));
    peintre->drawRoundedRect(place.adjusted(demi, demi, -demi, -demi), rayon - demi, rayon - demi);
}

// White to lilac, in three nested frames that tell the state.
void Bouton(QPainter* peintre, const QRect& place, const QStyleOption* option)
{
    if (!Actif(option)) {
        Boite(peintre, place, QColor(0xffF8FAFC), QColor(0xffCDD4DE), 5);
        return;
    }
    const bool enfonce = option->state & QStyle::State_Sunken;
    const bool survol = option->state & (QStyle::State_MouseOver | QStyle::State_On);
    const QColor cadres[3] = {QColor(Couleurs::Marine), QColor(enfonce ? 0xffFF8080 : survol ? 0xffE79600 : 0xff6B82EF),
        QColor(enfonce ? 0xffFFC0C0 : survol ? 0xffFFDB8C : 0xffBDD7F7)};
    QLinearGradient fond(place.topLeft(), place.bottomLeft());
    fond.setColorAt(0, enfonce ? QColor(0xffFAFAF0) : Qt::white);
    fond.setColorAt(1, enfonce ? QColor(0xffDADAE6) : QColor(0xffE0E0F4));
    for (int i = 0; i < 3; ++i)
        Boite(peintre, place.adjusted(i, i, -i, -i), i < 2 ? QBrush(cadres[i + 1]) : QBrush(fond), cadres[i], 5 - i);
}

void Champ(QPainter* peintre, const QStyleOption* option, bool lecture_seule = false)
{
    const bool focus = option->state & QStyle::State_HasFocus;
    const QColor bord = focus ? QColor(Couleurs::Marine) : option->palette.color(Apparence::Role_Bord);
    const bool fixe = lecture_seule && option->palette.color(QPalette::Base) == Qt::white;
    Boite(peintre, option->rect, fixe ? QColor(Couleurs::Champ_Eteint) : option->palette.color(QPalette::Base),
        fixe && !focus ? QColor(Couleurs::Filet) : bord, 4);
}

// Open arrow; `tour` quarters of a turn from the one that points down.
void Chevron(QPainter* peintre, const QRectF& place, int tour, const QColor& couleur)
{
    peintre->save();
    peintre->translate(place.center());
    peintre->rotate(90 * tour);
    peintre->setPen(QPen(couleur, 1.5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    peintre->setBrush(Qt::NoBrush);
    peintre->drawPolyline(QPolygonF{{-4, -2}, {0, 2}, {4, -2}});
    peintre->restore();
}

QColor Couleur_Chevron(const QStyleOption* option)
{
    return Actif(option) ? QColor(Couleurs::Marine) : QColor(0xff9AA5B3);
}

void Coche(QPainter* peintre, const QStyleOption* option)
{
    const bool remplie = option->state & (QStyle::State_On | QStyle::State_NoChange);
    const QColor bleu(Actif(option) ? Couleurs::Marine : 0xff9AA5B3);
    const QRectF place = option->rect;
    Boite(peintre, place, remplie ? bleu : Actif(option) ? QColor(Qt::white) : option->palette.color(QPalette::Base),
        remplie ? bleu : QColor(Actif(option) ? Couleurs::Eteint : Couleurs::Filet), 3);
    peintre->setPen(QPen(Qt::white, 1.8, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    peintre->setBrush(Qt::NoBrush);
    const QPointF o = place.topLeft();
    if (option->state & QStyle::State_On)
        peintre->drawPolyline(QPolygonF{o + QPointF(3.5, 7.3), o + QPointF(6, 9.8), o + QPointF(10.5, 4.6)});
    else if (option->state & QStyle::State_NoChange)
        peintre->drawLine(o + QPointF(4, 7), o + QPointF(10, 7));
}

void Rond(QPainter* peintre, const QStyleOption* option)
{
    const bool choisi = option->state & QStyle::State_On;
    const QColor bleu(Actif(option) ? Couleurs::Marine : 0xff9AA5B3);
    const QRectF place = option->rect;
    Boite(peintre, place, Actif(option) ? QColor(Qt::white) : option->palette.color(QPalette::Base),
        choisi ? bleu : QColor(Actif(option) ? Couleurs::Eteint : Couleurs::Filet), place.width() / 2, choisi ? 1.5 : 1);
    if (choisi)
        Boite(peintre, place.adjusted(3.5, 3.5, -3.5, -3.5), bleu, {}, 4);
}

// Low buttons, as they stand in lists, have smaller icons.
int Cote_Icone(const QStyleOptionButton* bouton)
{
    return bouton->rect.height() < hauteur_champ ? qMin(14, bouton->iconSize.width()) : bouton->iconSize.width();
}

int Hauteur_Voulue(const QWidget* controle, int defaut)
{
    for (const QWidget* w = controle; w; w = w->parentWidget())
        if (const QVariant hauteur = w->property(DessinControles::hauteur_champs); hauteur.isValid())
            return hauteur.toInt();
    return defaut;
}

QFont Grasse(QFont police)
{
    police.setBold(true);
    return police;
}

QFont Police_Titre(const QWidget* controle) { return Grasse(controle ? controle->font() : QApplication::font()); }

bool A_Cadre(const QWidget* controle)
{
    const auto* saisie = qobject_cast<const QLineEdit*>(controle);
    return saisie ? saisie->hasFrame() : qobject_cast<const QComboBox*>(controle) || qobject_cast<const QAbstractSpinBox*>(controle);
}
}

DessinControles::DessinControles() : QProxyStyle(QStyleFactory::create("Fusion"))
{
    connect(qApp, &QApplication::focusChanged, this, [this](QWidget*, QWidget* controle) { Montrer_Focus(controle); });
}

// The ring lies outside the field, so it is a widget of its own.
void DessinControles::Montrer_Focus(QWidget* controle)
{
    const bool au_clavier = controle && qobject_cast<QPushButton*>(controle) && controle->window()->testAttribute(Qt::WA_KeyboardFocusChange);
    if (!au_clavier && !A_Cadre(controle)) {
        if (cadre_focus)
            cadre_focus->setWidget(nullptr);
        return;
    }
    if (!cadre_focus)
        cadre_focus = new QFocusFrame(controle);
    cadre_focus->setWidget(controle);
}

void DessinControles::polish(QWidget* controle)
{
    QProxyStyle::polish(controle);
    if (qobject_cast<QDialog*>(controle) && !controle->testAttribute(Qt::WA_SetPalette)) {
        QPalette palette = controle->palette();
        palette.setColor(QPalette::Window, palette.color(Apparence::Role_Surface));
        controle->setPalette(palette);
    }
    if (qobject_cast<QAbstractButton*>(controle) || qobject_cast<QComboBox*>(controle))
        controle->setAttribute(Qt::WA_Hover);
    // The arrows of a calendar stand on its dark bar.
    if (auto* fleche = qobject_cast<QToolButton*>(controle); fleche && fleche->objectName().startsWith("qt_calendar_") && !fleche->icon().isNull())
        fleche->setIcon(fleche->icon().pixmap(18, QIcon::Selected));
    if (auto* liste = qobject_cast<QComboBox*>(controle); liste && liste->maxVisibleItems() == 10)
        liste->setMaxVisibleItems(20);
}

void DessinControles::drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* peintre, const QWidget* controle) const
{
    const Etat_Peintre garde(peintre);
    switch (element) {
    case PE_PanelLineEdit:
        if (const auto* cadre = qstyleoption_cast<const QStyleOptionFrame*>(option); cadre && cadre->lineWidth > 0)
            Champ(peintre, option, option->state & State_ReadOnly);
        else if (controle && !A_Cadre(controle->parentWidget()))
            peintre->fillRect(option->rect, option->palette.base());
        return;
    case PE_FrameLineEdit:
        return;
    case PE_PanelButtonCommand:
        Bouton(peintre, option->rect, option);
        return;
    case PE_PanelButtonTool: {
        const bool survol = option->state & State_MouseOver && Actif(option), enfonce = option->state & (State_Sunken | State_On);
        if (option->state & State_AutoRaise && !survol && !enfonce)
            return;
        Boite(peintre, option->rect, QColor(enfonce ? Couleurs::Focus : survol ? 0xffEEF4FD : 0xffFFFFFF),
            option->palette.color(option->state & State_HasFocus ? Apparence::Role_Marine : Apparence::Role_Bord), 4);
        return;
    }
    case PE_IndicatorCheckBox:
    case PE_IndicatorItemViewItemCheck:
        Coche(peintre, option);
        return;
    case PE_IndicatorRadioButton:
        Rond(peintre, option);
        return;
    case PE_IndicatorArrowDown:
    case PE_IndicatorArrowLeft:
    case PE_IndicatorArrowUp:
    case PE_IndicatorArrowRight: {
        const int tours[] = {0, 1, 3, 2};   // down, left, right, up, as the elements are numbered
        Chevron(peintre, option->rect, tours[element - PE_IndicatorArrowDown], Couleur_Chevron(option));
        return;
    }
    case PE_FrameFocusRect:
        if (!qobject_cast<const QPushButton*>(controle))
            Boite(peintre, option->rect, Qt::NoBrush, option->palette.color(Apparence::Role_Marine), 3);
        return;
    case PE_Frame:
    case PE_FrameMenu:
        Boite(peintre, option->rect, Qt::NoBrush, option->palette.color(Apparence::Role_Bord), element == PE_Frame ? 3 : 0);
        return;
    case PE_FrameGroupBox:
        Boite(peintre, option->rect, option->palette.brush(Apparence::Role_Surface), option->palette.color(Apparence::Role_Filet), 6);
        return;
    case PE_FrameTabWidget:
        Boite(peintre, option->rect, option->palette.brush(Apparence::Role_Surface), option->palette.color(Apparence::Role_Bord), 4);
        return;
    case PE_FrameTabBarBase:
        return;
    default:
        QProxyStyle::drawPrimitive(element, option, peintre, controle);
    }
}

void DessinControles::drawControl(ControlElement element, const QStyleOption* option, QPainter* peintre, const QWidget* controle) const
{
    const Etat_Peintre garde(peintre);
    switch (element) {
    case CE_FocusFrame: {
        const int epaisseur = pixelMetric(PM_FocusFrameHMargin, option, controle);
        Boite(peintre, option->rect, Qt::NoBrush, QColor(Couleurs::Focus), 4 + epaisseur, epaisseur);
        return;
    }
    case CE_PushButtonBevel:
        drawPrimitive(PE_PanelButtonCommand, option, peintre, controle);
        return;
    case CE_PushButtonLabel: {
        const auto* bouton = qstyleoption_cast<const QStyleOptionButton*>(option);
        const bool avec_icone = !bouton->icon.isNull();
        const int largeur_texte = bouton->text.isEmpty() ? 0 : bouton->fontMetrics.size(Qt::TextShowMnemonic, bouton->text).width();
        const int cote = avec_icone ? Cote_Icone(bouton) : 0, ecart = cote && largeur_texte ? 6 : 0;
        const int largeur = qMin(cote + ecart + largeur_texte, option->rect.width());
        const QRect groupe(option->rect.center().x() - (largeur - 1) / 2, option->rect.top(), largeur, option->rect.height());
        const auto partie = [&](int gauche, int l) {
            return visualRect(option->direction, groupe, QRect(groupe.left() + gauche, groupe.top(), l, groupe.height()));
        };
        if (avec_icone)
            bouton->icon.paint(peintre, partie(0, cote), Qt::AlignCenter, Actif(option) ? QIcon::Normal : QIcon::Disabled);
        drawItemText(peintre, partie(cote + ecart, largeur - cote - ecart), Qt::AlignCenter | Mnemonique(), option->palette,
            Actif(option), bouton->text, QPalette::ButtonText);
        return;
    }
    case CE_ComboBoxLabel: {
        const auto* liste = qstyleoption_cast<const QStyleOptionComboBox*>(option);
        if (liste->editable)
            return;
        QRect place = subControlRect(CC_ComboBox, liste, SC_ComboBoxEditField, controle);
        if (!liste->currentIcon.isNull()) {
            const QRect icone = visualRect(option->direction, place, QRect(place.topLeft(), QSize(liste->iconSize.width(), place.height())));
            liste->currentIcon.paint(peintre, icone, Qt::AlignCenter, Actif(option) ? QIcon::Normal : QIcon::Disabled);
            place = option->direction == Qt::LeftToRight ? place.adjusted(icone.width() + 6, 0, 0, 0) : place.adjusted(0, 0, -icone.width() - 6, 0);
        }
        const QString texte = liste->fontMetrics.elidedText(liste->currentText, Qt::ElideRight, place.width());
        drawItemText(peintre, place, Qt::AlignVCenter | visualAlignment(option->direction, Qt::AlignLeft), option->palette, Actif(option),
            texte, QPalette::Text);
        return;
    }
    case CE_TabBarTabShape: {
        if (!(option->state & State_Selected))
            return;
        // The lower edge is left open: the tab grows out of its page.
        const QRect place = option->rect.adjusted(0, 0, 0, 6);
        peintre->setClipRect(option->rect);
        Boite(peintre, place, option->palette.brush(Apparence::Role_Surface), option->palette.color(Apparence::Role_Bord), 4);
        QPainterPath bord;
        bord.addRoundedRect(place, 4, 4);
        peintre->setClipRect(QRect(place.topLeft(), QSize(place.width(), 3)));
        peintre->fillPath(bord, QColor(Couleurs::Marine));
        return;
    }
    case CE_TabBarTabLabel: {
        QStyleOptionTab onglet = *qstyleoption_cast<const QStyleOptionTab*>(option);
        const bool choisi = option->state & State_Selected;
        onglet.palette.setColor(QPalette::WindowText, option->palette.color(choisi ? Apparence::Role_Marine : Apparence::Role_Doux));
        peintre->setFont(choisi ? Police_Titre(controle) : controle ? controle->font() : QApplication::font());
        onglet.state &= ~State_HasFocus;
        QProxyStyle::drawControl(element, &onglet, peintre, controle);
        if (option->state & State_HasFocus)
            Boite(peintre, option->rect.adjusted(5, 7, -5, -4), Qt::NoBrush, QColor(Couleurs::Focus), 3, 2);
        return;
    }
    case CE_HeaderEmptyArea:
    case CE_MenuBarEmptyArea:
        peintre->fillRect(option->rect, option->palette.brush(Apparence::Role_Surface));
        return;
    case CE_MenuBarItem: {
        const auto* entree = qstyleoption_cast<const QStyleOptionMenuItem*>(option);
        peintre->fillRect(option->rect, option->palette.brush(Apparence::Role_Surface));
        if (Actif(option) && option->state & (State_Selected | State_Sunken))
            Boite(peintre, option->rect.adjusted(0, 2, 0, -2), QColor(Couleurs::Focus), {}, 4);
        drawItemText(peintre, option->rect, Qt::AlignCenter | Mnemonique() | Qt::TextSingleLine, option->palette, Actif(option),
            entree->text, QPalette::WindowText);
        return;
    }
    case CE_MenuItem: {
        QStyleOptionMenuItem entree = *qstyleoption_cast<const QStyleOptionMenuItem*>(option);
        entree.palette.setColor(QPalette::Highlight, QColor(Couleurs::Focus));   // icons stay visible on it
        entree.palette.setColor(QPalette::HighlightedText, QColor(Couleurs::Encre));
        QProxyStyle::drawControl(element, &entree, peintre, controle);
        return;
    }
    case CE_ProgressBarGroove:
        Boite(peintre, option->rect, option->palette.base(), option->palette.color(Apparence::Role_Bord), 4);
        return;
    case CE_ProgressBarContents: {
        const auto* barre = qstyleoption_cast<const QStyleOptionProgressBar*>(option);
        if (barre->maximum <= barre->minimum) {
            QProxyStyle::drawControl(element, option, peintre, controle);
            return;
        }
        const QRect fond = option->rect.adjusted(2, 2, -2, -2);
        const double part = double(barre->progress - barre->minimum) / (barre->maximum - barre->minimum);
        const QRect fait(fond.topLeft(), QSize(qRound(fond.width() * qBound(0.0, part, 1.0)), fond.height()));
        if (fait.width() > 0)
            Boite(peintre, visualRect(option->direction, fond, fait), QColor(Couleurs::Marine), {}, 2);
        return;
    }
    default:
        QProxyStyle::drawControl(element, option, peintre, controle);
    }
}

void DessinControles::drawComplexControl(
    ComplexControl element, const QStyleOptionComplex* option, QPainter* peintre, const QWidget* controle) const
{
    const Etat_Peintre garde(peintre);
    const auto partie = [&](SubControl sc) { return subControlRect(element, option, sc, controle); };
    switch (element) {
    case CC_ComboBox:
        if (const auto* liste = qstyleoption_cast<const QStyleOptionComboBox*>(option); liste->frame)
            Champ(peintre, option);
        Chevron(peintre, partie(SC_ComboBoxArrow), 0, Couleur_Chevron(option));
        return;
    case CC_SpinBox: {
        const auto* valeur = qstyleoption_cast<const QStyleOptionSpinBox*>(option);
        if (valeur->frame)
            Champ(peintre, option, option->state & State_ReadOnly);
        if (valeur->buttonSymbols == QAbstractSpinBox::NoButtons)
            return;
        for (const auto& [sc, permis] : {std::pair{SC_SpinBoxUp, QAbstractSpinBox::StepUpEnabled}, {SC_SpinBoxDown, QAbstractSpinBox::StepDownEnabled}}) {
            const bool possible = Actif(option) && valeur->stepEnabled & permis;
            if (possible && option->activeSubControls == sc)
                Boite(peintre, partie(sc), QColor(Couleurs::Focus), {}, 2);
            Chevron(peintre, partie(sc), sc == SC_SpinBoxDown ? 0 : 2, QColor(possible ? Couleurs::Marine : 0xff9AA5B3));
        }
        return;
    }
    case CC_GroupBox: {
        const auto* groupe = qstyleoption_cast<const QStyleOptionGroupBox*>(option);
        if (option->subControls & SC_GroupBoxFrame && !(groupe->features & QStyleOptionFrame::Flat)) {
            QStyleOption cadre = *option;
            cadre.rect = partie(SC_GroupBoxFrame);
            drawPrimitive(PE_FrameGroupBox, &cadre, peintre, controle);
        }
        if (!groupe->text.isEmpty()) {
            peintre->setFont(Police_Titre(controle));
            drawItemText(peintre, partie(SC_GroupBoxLabel), Qt::AlignVCenter | Mnemonique() | visualAlignment(option->direction, Qt::AlignLeft),
                option->palette, Actif(option), groupe->text, Apparence::Role_Marine);
        }
        if (option->subControls & SC_GroupBoxCheckBox) {
            QStyleOption case_a_cocher = *option;
            case_a_cocher.rect = partie(SC_GroupBoxCheckBox);
            drawPrimitive(PE_IndicatorCheckBox, &case_a_cocher, peintre, controle);
        }
        return;
    }
    case CC_ScrollBar: {
        peintre->fillRect(option->rect, QColor(0xffEEF1F5));
        const bool vertical = option->rect.height() > option->rect.width();
        const QRect curseur = partie(SC_ScrollBarSlider).adjusted(vertical ? 3 : 1, vertical ? 1 : 3, vertical ? -3 : -1, vertical ? -1 : -3);
        const bool vif = option->activeSubControls & SC_ScrollBarSlider && option->state & (State_MouseOver | State_Sunken);
        Boite(peintre, curseur, QColor(vif ? Couleurs::Eteint : 0xffA9B4C2), {}, 3);
        return;
    }
    default:
        QProxyStyle::drawComplexControl(element, option, peintre, controle);
    }
}

QRect DessinControles::subElementRect(SubElement element, const QStyleOption* option, const QWidget* controle) const
{
    switch (element) {
    case SE_LineEditContents: {
        const auto* cadre = qstyleoption_cast<const QStyleOptionFrame*>(option);
        const int marge = !cadre || cadre->lineWidth == 0 ? 0 : option->rect.width() < 50 ? 4 : marge_texte - 2;   // the field adds 2
        return option->rect.adjusted(marge, 1, -marge, -1);
    }
    case SE_PushButtonContents:
        return option->rect.adjusted(4, 3, -4, -3);
    case SE_PushButtonFocusRect:
        return option->rect;
    default:
        return QProxyStyle::subElementRect(element, option, controle);
    }
}

QRect DessinControles::subControlRect(ComplexControl element, const QStyleOptionComplex* option, SubControl partie, const QWidget* controle) const
{
    const QRect tout = option->rect;
    const auto place = [&](const QRect& r) { return visualRect(option->direction, tout, r); };
    if (element == CC_ComboBox) {
        const int bouton = tout.width() < 60 ? 18 : 24;
        const int marge = tout.width() < 60 ? 5 : marge_texte;
        if (partie == SC_ComboBoxArrow)
            return place(QRect(tout.right() - bouton + 1, tout.top(), bouton, tout.height()));
        if (partie == SC_ComboBoxEditField)
            return place(tout.adjusted(marge, 1, -bouton, -1));
        if (partie == SC_ComboBoxListBoxPopup)
            return tout;
    }
    if (element == CC_SpinBox) {
        const auto* valeur = qstyleoption_cast<const QStyleOptionSpinBox*>(option);
        const int bouton = valeur && valeur->buttonSymbols == QAbstractSpinBox::NoButtons ? 0 : 18, milieu = tout.height() / 2;
        if (partie == SC_SpinBoxUp)
            return place(QRect(tout.right() - bouton - 2, tout.top() + 2, bouton - 1, milieu - 2));
        if (partie == SC_SpinBoxDown)
            return place(QRect(tout.right() - bouton - 2, tout.top() + milieu, bouton - 1, milieu - 2));
        if (partie == SC_SpinBoxEditField)
            return place(tout.adjusted(marge_texte - 2, 1, -bouton - 2, -1));
    }
    if (element == CC_GroupBox) {
        const auto* groupe = qstyleoption_cast<const QStyleOptionGroupBox*>(option);
        const bool a_cocher = groupe->subControls & SC_GroupBoxCheckBox;
        const QFontMetrics mesures(Police_Titre(controle));
        const int ligne = groupe->text.isEmpty() && !a_cocher ? 0 : qMax(mesures.height(), coche) + 2, debut = tout.left() + 10;
        const int marge = a_cocher ? coche + 7 : 0;
        if (partie == SC_GroupBoxFrame)
            return tout;
        if (partie == SC_GroupBoxCheckBox)
            return place(QRect(debut, tout.top() + 7 + (ligne - coche) / 2, coche, coche));
        if (partie == SC_GroupBoxLabel)
            return place(QRect(debut + marge, tout.top() + 7, mesures.size(Qt::TextShowMnemonic, groupe->text).width() + 4, ligne));
        if (partie == SC_GroupBoxContents)
            return tout.adjusted(1, ligne ? ligne + 5 : 1, -1, -1);
    }
    if (element == CC_ScrollBar) {
        const auto* barre = qstyleoption_cast<const QStyleOptionSlider*>(option);
        const bool vertical = barre->orientation == Qt::Vertical;
        const int longueur = vertical ? tout.height() : tout.width(), etendue = barre->maximum - barre->minimum;
        const int taille = etendue <= 0 ? longueur : qBound(qMin(24, longueur), int(qint64(longueur) * barre->pageStep / (etendue + barre->pageStep)), longueur);
        const int debut = sliderPositionFromValue(barre->minimum, barre->maximum, barre->sliderPosition, longueur - taille, barre->upsideDown);
        const auto tranche = [&](int de, int l) {
            return vertical ? QRect(tout.left(), tout.top() + de, tout.width(), l) : place(QRect(tout.left() + de, tout.top(), l, tout.height()));
        };
        switch (partie) {
        case SC_ScrollBarSlider: return tranche(debut, taille);
        case SC_ScrollBarSubPage: return tranche(0, debut);
        case SC_ScrollBarAddPage: return tranche(debut + taille, longueur - debut - taille);
        case SC_ScrollBarGroove: return tout;
        default: return {};
        }
    }
    return QProxyStyle::subControlRect(element, option, partie, controle);
}

QSize DessinControles::sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& contenu, const QWidget* controle) const
{
    switch (type) {
    case CT_PushButton: {
        const int hauteur = Hauteur_Voulue(controle, hauteur_bouton);
        const int largeur = contenu.width() + (hauteur < hauteur_champ ? 12 : 22);
        return {qobject_cast<const QDialogButtonBox*>(controle->parentWidget()) ? qMax(92, largeur) : largeur, hauteur};
    }
    case CT_ToolButton:
        if (qobject_cast<const QToolButton*>(controle) && !qobject_cast<const QToolBar*>(controle->parentWidget())) {
            const int hauteur = Hauteur_Voulue(controle, hauteur_champ);
            return {qMax(contenu.width() + 4, hauteur), hauteur};
        }
        return QProxyStyle::sizeFromContents(type, option, contenu, controle);
    case CT_LineEdit:
        return {contenu.width() + 2 * marge_texte, qMax(contenu.height() + 2, Hauteur_Voulue(controle, hauteur_champ))};
    case CT_ComboBox:
        return {contenu.width() + 24 + marge_texte + 4, qMax(contenu.height() + 2, Hauteur_Voulue(controle, hauteur_champ))};
    case CT_SpinBox:
        return {contenu.width() + 18 + marge_texte, qMax(contenu.height() + 2, Hauteur_Voulue(controle, hauteur_champ))};
    case CT_CheckBox:
    case CT_RadioButton:
        return QProxyStyle::sizeFromContents(type, option, contenu, controle).expandedTo({0, 20});
    case CT_TabBarTab:
        return QProxyStyle::sizeFromContents(type, option, contenu, controle).expandedTo({0, 28}) + QSize(10, 0);
    case CT_MenuItem: {
        const QSize taille = QProxyStyle::sizeFromContents(type, option, contenu, controle);
        const auto* entree = qstyleoption_cast<const QStyleOptionMenuItem*>(option);
        return entree && entree->menuItemType == QStyleOptionMenuItem::Separator ? taille : taille.expandedTo({0, 26}) + QSize(12, 0);
    }
    case CT_MenuBarItem:
        return contenu + QSize(18, 8);
    case CT_ItemViewItem:
        return QProxyStyle::sizeFromContents(type, option, contenu, controle).expandedTo({0, 23});
    default:
        return QProxyStyle::sizeFromContents(type, option, contenu, controle);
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
    case SH_UnderlineShortcut: return QGuiApplication::isLeftToRight();
    case SH_Table_GridLineColor: return int(option ? option->palette.color(Apparence::Role_Filet).rgb() : Couleurs::Filet);
    case SH_FormLayoutLabelAlignment: return Qt::AlignTrailing | Qt::AlignVCenter;
    case SH_FormLayoutFieldGrowthPolicy: return QFormLayout::AllNonFixedFieldsGrow;
    default: return QProxyStyle::styleHint(indice, option, controle, retour);
    }
}

// Icons of the standard dialogs and the calendar. These arrows name a side of the screen, ours the way on.
QIcon DessinControles::standardIcon(StandardPixmap image, const QStyleOption* option, const QWidget* controle) const
{
    const bool miroir = QGuiApplication::isRightToLeft();
    switch (image) {
    case SP_ArrowLeft: return Apparence::Icone(miroir ? "droite" : "gauche");
    case SP_ArrowRight: return Apparence::Icone(miroir ? "gauche" : "droite");
    case SP_ArrowUp: return Apparence::Icone("haut");
    case SP_ArrowDown: return Apparence::Icone("bas");
    case SP_MessageBoxWarning: return Apparence::Icone("attention");
    case SP_MessageBoxQuestion: return Apparence::Icone("question");
    default: return QProxyStyle::standardIcon(image, option, controle);
    }
}
