#include "controls/look/DessinControles.h"

#include "controls/look/Apparence.h"
#include "controls/look/FormesControles.h"
#include "controls/look/Touche.h"

#include <QAbstractSpinBox>
#include <QApplication>
#include <QComboBox>
#include <QDialog>
#include <QDialogButtonBox>
#include <QHeaderView>
#include <QKeyEvent>
#include <QLineEdit>
#include <QMessageBox>
#include <QPlainTextEdit>
#include <QPointer>
#include <QPushButton>
#include <QStyleFactory>
#include <QTabWidget>
#include <QTextEdit>
#include <QTimer>
#include <QToolButton>
#include <QTreeView>
#include <QWindow>

using namespace Formes;

namespace
{
class PeintreLisse
{
public:
    explicit PeintreLisse(QPainter* peintre) : peintre(peintre)
    {
        peintre->save();
        peintre->setRenderHint(QPainter::Antialiasing);
    }
    ~PeintreLisse() { peintre->restore(); }

private:
    QPainter* peintre;
};

// Alt and a letter press a button. Where none has that letter, Qt would write it into the field.
class LettresDeBouton : public QObject
{
public:
    using QObject::QObject;

protected:
    bool eventFilter(QObject*, QEvent* evenement) override
    {
        const auto* touche = evenement->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(evenement) : nullptr;
        return touche && Lire_Touche(touche) == Touche::Commande && touche->modifiers() & Qt::AltModifier;
    }
};

bool Se_Tape(const QWidget* controle)
{
    return qobject_cast<const QLineEdit*>(controle) || qobject_cast<const QComboBox*>(controle)
        || qobject_cast<const QAbstractSpinBox*>(controle) || qobject_cast<const QTextEdit*>(controle)
        || qobject_cast<const QPlainTextEdit*>(controle);
}

// Low buttons, as they stand in lists, have smaller icons.
int Cote_Icone(const QStyleOptionButton* bouton)
{
    return bouton->rect.height() < DessinControles::hauteur_champ ? qMin(14, bouton->iconSize.width()) : bouton->iconSize.width();
}

bool A_Cadre(const QWidget* controle)
{
    const auto* saisie = qobject_cast<const QLineEdit*>(controle);
    return saisie ? saisie->hasFrame() : qobject_cast<const QComboBox*>(controle) || qobject_cast<const QAbstractSpinBox*>(controle);
}

void Remplir_Barre(QPainter* peintre, const QStyleOptionProgressBar* barre)
{
    const QRect fond = barre->rect.adjusted(2, 2, -2, -2);
    const double part = double(barre->progress - barre->minimum) / (barre->maximum - barre->minimum);
    const QRect fait(fond.topLeft(), QSize(qRound(fond.width() * qBound(0.0, part, 1.0)), fond.height()));
    if (fait.width() > 0)
        Boite(peintre, QStyle::visualRect(barre->direction, fond, fait), QColor(Couleurs::Marine), {}, 2);
}

const QDialogButtonBox* Reponses_Autour(const QWidget* bouton)
{
    return bouton ? qobject_cast<const QDialogButtonBox*>(bouton->parentWidget()) : nullptr;
}

// The answers of a standard dialog look like those of our own. A message has words only.
void Habiller_Reponse(QPushButton* bouton, const QDialogButtonBox& reponses)
{
    QFont police = bouton->font();
    police.setWeight(QFont::Medium);
    bouton->setFont(police);
    const QDialogButtonBox::ButtonRole role = reponses.buttonRole(bouton);
    if (!qobject_cast<QMessageBox*>(bouton->window()) && (role == QDialogButtonBox::AcceptRole || role == QDialogButtonBox::RejectRole))
        bouton->setIcon(Apparence::Icone(role == QDialogButtonBox::AcceptRole ? "valider" : "annuler"));
}

// As the titles of a Tableau.
void Titre_Colonne(QPainter* peintre, const QStyleOption* option)
{
    const QRect& place = option->rect;
    const QColor filet = option->palette.color(Apparence::Role_Filet);
    const bool colonne = option->state & QStyle::State_Horizontal;
    peintre->fillRect(place, option->palette.color(QPalette::Base) == Qt::white ? QColor(Couleurs::Toile) : option->palette.base());
    if (option->type != QStyleOption::SO_Header && !colonne)
        return;   // below the last row
    peintre->fillRect(option->direction == Qt::RightToLeft ? place.left() : place.right(), place.top(), 1, place.height(), filet);
    peintre->fillRect(place.left(), place.bottom(), place.width(), 1, colonne ? option->palette.color(Apparence::Role_Bord) : filet);
}

// Pages are white; one that holds tabs itself is a shade darker than they. The attendance mode keeps its grey.
QColor Fond_Page(const QStyleOption* option, const QWidget* onglets)
{
    const QColor surface = option->palette.color(Apparence::Role_Surface);
    if (surface != QColor(Couleurs::Surface))
        return surface;
    return onglets && onglets->findChild<QTabWidget*>() ? QColor(Couleurs::Champ_Eteint) : QColor(Qt::white);
}
}

DessinControles::DessinControles() : QProxyStyle(QStyleFactory::create("Fusion")), lettres_de_bouton(new LettresDeBouton(this))
{
    connect(qApp, &QApplication::focusChanged, this, [this](QWidget*, QWidget* controle) { Montrer_Focus(controle); });
}

// The ring lies outside the field, so it is a widget of its own.
void DessinControles::Montrer_Focus(QWidget* controle)
{
    const bool au_clavier
        = controle && qobject_cast<QPushButton*>(controle) && controle->window()->testAttribute(Qt::WA_KeyboardFocusChange);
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
    // Who clicks on a bubble means what lies under it. X takes that only from a window that is shown.
    if (controle->inherits("QTipLabel"))
        QTimer::singleShot(0, controle, [controle] {
            if (QWindow* bulle = controle->windowHandle())
                bulle->setFlag(Qt::WindowTransparentForInput);
        });
    if (qobject_cast<QAbstractButton*>(controle) || qobject_cast<QComboBox*>(controle))
        controle->setAttribute(Qt::WA_Hover);
    if (auto* bouton = qobject_cast<QPushButton*>(controle); const QDialogButtonBox* reponses = Reponses_Autour(bouton))
        Habiller_Reponse(bouton, *reponses);
    // The arrows of a calendar stand on its dark bar.
    if (auto* fleche = qobject_cast<QToolButton*>(controle);
        fleche && fleche->objectName().startsWith("qt_calendar_") && !fleche->icon().isNull())
        fleche->setIcon(fleche->icon().pixmap(18, QIcon::Selected));
    if (qobject_cast<QToolButton*>(controle) || qobject_cast<QPushButton*>(controle))
        controle->installEventFilter(this);
    if (Se_Tape(controle))
        controle->installEventFilter(lettres_de_bouton);
    clavier_listes.Suivre(controle);
    if (auto* liste = qobject_cast<QComboBox*>(controle)) {
        if (liste->maxVisibleItems() == 10)
            liste->setMaxVisibleItems(20);
        // The paths and endings of the file dialog read from the left in every language.
        if (const QString nom = liste->objectName(); nom == "lookInCombo" || nom == "fileTypeCombo")
            liste->setLayoutDirection(Qt::LeftToRight);
    }
    // Its list, which is made later, shows whole sizes and dates. The kind of a file is told by its name.
    if (controle->inherits("QFileDialog"))
        QTimer::singleShot(0, controle, [controle] {
            const auto* fichiers = controle->findChild<QTreeView*>("treeView");
            if (!fichiers || fichiers->header()->count() < 4)
                return;
            QHeaderView* colonnes = fichiers->header();
            colonnes->hideSection(2);
            colonnes->setStretchLastSection(false);
            colonnes->setSectionResizeMode(QHeaderView::ResizeToContents);
            colonnes->setSectionResizeMode(0, QHeaderView::Stretch);
        });
}

// Enter presses the button that the keyboard has reached. Qt leaves a tool button to Space, and its dialog would take Enter for the usual
// answer; outside of dialogs it leaves all of them. One that was clicked, or has the focus since its window opened, shows none and isn't
// pressed.
bool DessinControles::eventFilter(QObject* bouton, QEvent* evenement)
{
    if (evenement->type() == QEvent::FocusIn && static_cast<QFocusEvent*>(evenement)->reason() == Qt::MouseFocusReason)
        static_cast<QWidget*>(bouton)->window()->setAttribute(Qt::WA_KeyboardFocusChange, false);
    if (evenement->type() != QEvent::KeyPress)
        return false;   // among others the last event, when it is no button any more
    auto* presse = static_cast<QAbstractButton*>(bouton);
    const auto* touche = static_cast<QKeyEvent*>(evenement);
    if (touche->key() != Qt::Key_Return && touche->key() != Qt::Key_Enter)
        return false;
    if (touche->isAutoRepeat())   // a key that is held presses no button of the dialog that it has opened
        return true;
    if (!presse->window()->testAttribute(Qt::WA_KeyboardFocusChange))
        return false;
    const QPointer<QAbstractButton> reste(presse);
    presse->click();
    if (reste && !reste->isEnabled()) {   // the focus has gone on by itself: a second Enter presses nothing
        reste->window()->setAttribute(Qt::WA_KeyboardFocusChange, false);
        Montrer_Focus(QApplication::focusWidget());
    }
    return true;
}

void DessinControles::drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* peintre, const QWidget* controle) const
{
    const PeintreLisse garde(peintre);
    switch (element) {
    case PE_PanelLineEdit:
        if (const auto* cadre = qstyleoption_cast<const QStyleOptionFrame*>(option); cadre && cadre->lineWidth > 0)
            Champ(peintre, option, option->state & State_ReadOnly);
        else if (controle && !A_Cadre(controle->parentWidget()))
            peintre->fillRect(option->rect, option->palette.base());
        return;
    case PE_FrameLineEdit: return;
    case PE_PanelButtonCommand: Bouton(peintre, option->rect, option); return;
    case PE_PanelButtonTool: {
        const bool survol = option->state & State_MouseOver && Actif(option), enfonce = option->state & (State_Sunken | State_On);
        if (option->state & State_AutoRaise && !survol && !enfonce)
            return;
        Boite(peintre, option->rect,
            QColor(enfonce   ? Couleurs::Focus
                    : survol ? 0xffEEF4FD
                             : 0xffFFFFFF),
            option->palette.color(option->state & State_HasFocus ? Apparence::Role_Marine : Apparence::Role_Bord), 4);
        return;
    }
    case PE_IndicatorCheckBox:
    case PE_IndicatorItemViewItemCheck: Coche(peintre, option); return;
    case PE_IndicatorRadioButton: Rond(peintre, option); return;
    case PE_IndicatorArrowDown:
    case PE_IndicatorArrowLeft:
    case PE_IndicatorArrowUp:
    case PE_IndicatorArrowRight: {
        if (controle && controle->objectName() == "qt_calendar_monthbutton")
            return;                         // it would lie over the month's name
        const int tours[] = {0, 1, 3, 2};   // down, left, right, up, as the elements are numbered
        Chevron(peintre, option->rect, tours[element - PE_IndicatorArrowDown], Couleur_Chevron(option));
        return;
    }
    case PE_FrameFocusRect:
        if (!qobject_cast<const QPushButton*>(controle))
            Boite(peintre, option->rect, Qt::NoBrush, option->palette.color(Apparence::Role_Marine), 3);
        return;
    case PE_Frame:   // the square inside of a list would cut rounder corners
    case PE_FrameMenu:
        Boite(peintre, option->rect, Qt::NoBrush, option->palette.color(Apparence::Role_Bord), element == PE_Frame ? 2 : 0);
        return;
    case PE_FrameGroupBox:
        Boite(peintre, option->rect, option->palette.brush(Apparence::Role_Surface), option->palette.color(Apparence::Role_Filet), 6);
        return;
    case PE_FrameTabWidget:
        Boite(peintre, option->rect, Fond_Page(option, controle), option->palette.color(Apparence::Role_Bord), 4);
        return;
    case PE_PanelScrollAreaCorner: peintre->fillRect(option->rect, QColor(Couleurs::Champ_Eteint)); return;   // as its bars
    case PE_FrameTabBarBase: return;
    default: QProxyStyle::drawPrimitive(element, option, peintre, controle);
    }
}

// Picture and caption side by side, in the middle of the face.
void DessinControles::Legender(const QStyleOptionButton* bouton, QPainter* peintre) const
{
    const bool avec_icone = !bouton->icon.isNull();
    const int largeur_texte = bouton->text.isEmpty() ? 0 : bouton->fontMetrics.size(Qt::TextShowMnemonic, bouton->text).width();
    const int cote = avec_icone ? Cote_Icone(bouton) : 0, ecart = cote && largeur_texte ? 6 : 0;
    const int largeur = qMin(cote + ecart + largeur_texte, bouton->rect.width());
    const QRect groupe(bouton->rect.center().x() - (largeur - 1) / 2, bouton->rect.top(), largeur, bouton->rect.height());
    const auto partie = [&](int gauche, int l) {
        return visualRect(bouton->direction, groupe, QRect(groupe.left() + gauche, groupe.top(), l, groupe.height()));
    };
    if (avec_icone)
        bouton->icon.paint(peintre, partie(0, cote), Qt::AlignCenter, Actif(bouton) ? QIcon::Normal : QIcon::Disabled);
    drawItemText(peintre, partie(cote + ecart, largeur - cote - ecart), Qt::AlignCenter | Mnemonique(), bouton->palette, Actif(bouton),
        bouton->text, QPalette::ButtonText);
}

void DessinControles::Legender(const QStyleOptionComboBox* liste, QPainter* peintre, const QWidget* controle) const
{
    QRect place = subControlRect(CC_ComboBox, liste, SC_ComboBoxEditField, controle);
    if (!liste->currentIcon.isNull()) {
        const QRect icone = visualRect(liste->direction, place, QRect(place.topLeft(), QSize(liste->iconSize.width(), place.height())));
        liste->currentIcon.paint(peintre, icone, Qt::AlignCenter, Actif(liste) ? QIcon::Normal : QIcon::Disabled);
        place = liste->direction == Qt::LeftToRight ? place.adjusted(icone.width() + 6, 0, 0, 0)
                                                    : place.adjusted(0, 0, -icone.width() - 6, 0);
    }
    const QString texte = liste->fontMetrics.elidedText(liste->currentText, Qt::ElideRight, place.width());
    drawItemText(peintre, place, Qt::AlignVCenter | visualAlignment(liste->direction, Qt::AlignLeft), liste->palette, Actif(liste), texte,
        QPalette::Text);
}

void DessinControles::drawControl(ControlElement element, const QStyleOption* option, QPainter* peintre, const QWidget* controle) const
{
    const PeintreLisse garde(peintre);
    switch (element) {
    case CE_FocusFrame: {
        const int epaisseur = pixelMetric(PM_FocusFrameHMargin, option, controle);
        Boite(peintre, option->rect, Qt::NoBrush, QColor(Couleurs::Focus), 4 + epaisseur, epaisseur);
        return;
    }
    case CE_PushButtonBevel: drawPrimitive(PE_PanelButtonCommand, option, peintre, controle); return;
    case CE_PushButtonLabel: {
        QStyleOptionButton bouton = *qstyleoption_cast<const QStyleOptionButton*>(option);
        if (bouton.features & QStyleOptionButton::DefaultButton && Reponses_Autour(controle)) {   // the answer that Enter gives
            peintre->setFont(Police_Titre(controle));
            bouton.fontMetrics = peintre->fontMetrics();
        }
        Legender(&bouton, peintre);
        return;
    }
    case CE_ComboBoxLabel:
        peintre->setLayoutDirection(option->direction);
        if (const auto* liste = qstyleoption_cast<const QStyleOptionComboBox*>(option); !liste->editable)
            Legender(liste, peintre, controle);
        return;
    case CE_TabBarTabShape:
        if (option->state & State_Selected)
            Onglet(peintre, option, Fond_Page(option, controle ? controle->parentWidget() : nullptr));
        return;
    case CE_TabBarTabLabel: {
        QStyleOptionTab onglet = *qstyleoption_cast<const QStyleOptionTab*>(option);
        const bool choisi = option->state & State_Selected;
        onglet.palette.setColor(QPalette::WindowText, option->palette.color(choisi ? Apparence::Role_Marine : Apparence::Role_Doux));
        if (!Actif(option))
            onglet.palette.setColor(QPalette::WindowText, QColor(Couleurs::Signe_Eteint));
        peintre->setFont(choisi ? Police_Titre(controle) : controle ? controle->font() : QApplication::font());
        onglet.state &= ~State_HasFocus;
        QProxyStyle::drawControl(element, &onglet, peintre, controle);
        if (option->state & State_HasFocus)
            Boite(peintre, option->rect.adjusted(5, 7, -5, -4), Qt::NoBrush, QColor(Couleurs::Focus), 3, 2);
        return;
    }
    case CE_HeaderSection:
    case CE_HeaderEmptyArea: Titre_Colonne(peintre, option); return;
    case CE_HeaderLabel: {
        QStyleOptionHeader titre = *qstyleoption_cast<const QStyleOptionHeader*>(option);
        const bool colonne = titre.orientation == Qt::Horizontal;   // else the number of a row
        titre.palette.setColor(QPalette::ButtonText, option->palette.color(colonne ? Apparence::Role_Marine : Apparence::Role_Doux));
        if (colonne)
            peintre->setFont(Police_Titre(controle));
        QProxyStyle::drawControl(element, &titre, peintre, controle);
        return;
    }
    case CE_MenuBarEmptyArea: peintre->fillRect(option->rect, option->palette.brush(Apparence::Role_Surface)); return;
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
    case CE_ProgressBarGroove: Boite(peintre, option->rect, option->palette.base(), option->palette.color(Apparence::Role_Bord), 4); return;
    case CE_ProgressBarContents:
        if (const auto* barre = qstyleoption_cast<const QStyleOptionProgressBar*>(option); barre->maximum > barre->minimum)
            Remplir_Barre(peintre, barre);
        else
            QProxyStyle::drawControl(element, option, peintre, controle);
        return;
    default: QProxyStyle::drawControl(element, option, peintre, controle);
    }
}

void DessinControles::drawComplexControl(
    ComplexControl element, const QStyleOptionComplex* option, QPainter* peintre, const QWidget* controle) const
{
    const PeintreLisse garde(peintre);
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
        for (const auto& [sc, permis] :
            {std::pair{SC_SpinBoxUp, QAbstractSpinBox::StepUpEnabled}, {SC_SpinBoxDown, QAbstractSpinBox::StepDownEnabled}}) {
            const bool possible = Actif(option) && valeur->stepEnabled & permis;
            if (possible && option->activeSubControls == sc)
                Boite(peintre, partie(sc), QColor(Couleurs::Focus), {}, 2);
            Chevron(peintre, partie(sc), sc == SC_SpinBoxDown ? 0 : 2, QColor(possible ? Couleurs::Marine : Couleurs::Signe_Eteint));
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
            drawItemText(peintre, partie(SC_GroupBoxLabel),
                Qt::AlignVCenter | Mnemonique() | visualAlignment(option->direction, Qt::AlignLeft), option->palette, Actif(option),
                groupe->text, Apparence::Role_Marine);
        }
        if (option->subControls & SC_GroupBoxCheckBox) {
            QStyleOption case_a_cocher = *option;
            case_a_cocher.rect = partie(SC_GroupBoxCheckBox);
            drawPrimitive(PE_IndicatorCheckBox, &case_a_cocher, peintre, controle);
        }
        return;
    }
    case CC_ScrollBar: {
        peintre->fillRect(option->rect, QColor(Couleurs::Champ_Eteint));
        const bool vertical = option->rect.height() > option->rect.width();
        const QRect curseur
            = partie(SC_ScrollBarSlider).adjusted(vertical ? 3 : 1, vertical ? 1 : 3, vertical ? -3 : -1, vertical ? -1 : -3);
        const bool vif = option->activeSubControls & SC_ScrollBarSlider && option->state & (State_MouseOver | State_Sunken);
        Boite(peintre, curseur, QColor(vif ? Couleurs::Eteint : 0xffA9B4C2), {}, 3);
        return;
    }
    default: QProxyStyle::drawComplexControl(element, option, peintre, controle);
    }
}

// Icons of the standard dialogs and the calendar. These arrows name a side of the screen, ours the way on.
QIcon DessinControles::standardIcon(StandardPixmap image, const QStyleOption* option, const QWidget* controle) const
{
    const bool miroir = QGuiApplication::isRightToLeft();
    switch (image) {
    case SP_ArrowLeft: return Apparence::Icone(miroir ? "droite" : "gauche");
    case SP_ArrowRight: return Apparence::Icone(miroir ? "gauche" : "droite");
    case SP_ArrowBack: return Apparence::Icone("gauche");
    case SP_ArrowForward: return Apparence::Icone("droite");
    case SP_FileDialogNewFolder: return Apparence::Icone("ajouter");
    case SP_FileDialogToParent:
    case SP_ArrowUp: return Apparence::Icone("haut");
    case SP_ArrowDown: return Apparence::Icone("bas");
    case SP_MessageBoxWarning: return Apparence::Icone("attention");
    case SP_MessageBoxQuestion: return Apparence::Icone("question");
    default: return QProxyStyle::standardIcon(image, option, controle);
    }
}
