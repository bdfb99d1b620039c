#include "controls/look/ClavierListes.h"

#include "controls/forms/ListeChoix.h"
#include "controls/forms/Tableau.h"
#include "controls/look/Touche.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QComboBox>
#include <QScopedValueRollback>

namespace
{
bool choisit = false;

// The list that drops these lines down.
QComboBox* Liste_De(const QWidget* lignes)
{
    QWidget* cadre = lignes->parentWidget();
    if (auto* liste = qobject_cast<QComboBox*>(cadre))
        return liste;
    return cadre && cadre->inherits("QComboBoxPrivateContainer") ? qobject_cast<QComboBox*>(cadre->parentWidget()) : nullptr;
}

// In an open list it stands on the line that somebody has marked.
Frappe::Liste Lire(QComboBox* liste, const QAbstractItemView* ouverte)
{
    Frappe::Liste lue;
    if (auto* noms = qobject_cast<ListeChoix*>(liste))
        lue = noms->Noms_Offerts();
    else
        for (int rang = 0; rang < liste->count(); ++rang) {
            const QModelIndex ligne = liste->model()->index(rang, liste->modelColumn(), liste->rootModelIndex());
            lue.noms << (ligne.flags().testFlag(Qt::ItemIsEnabled) ? liste->itemText(rang) : QString());
        }
    if (!ouverte)
        lue.ici = liste->currentIndex();
    else if (ouverte->selectionModel()->hasSelection())
        lue.ici = ouverte->currentIndex().row();
    return lue;
}

// The letter that opens a cell of a grid comes before its lines drop down. It chooses nothing yet, or the next one would open the cell
// anew.
bool Dans_Une_Cellule(const QComboBox* liste)
{
    const QWidget* fond = liste->parentWidget();
    const auto* grille = fond ? qobject_cast<const Tableau*>(fond->parentWidget()) : nullptr;
    return grille && grille->En_Saisie();
}

// Whether somebody has marked a line. Of a list without a choice the first one has the focus; where another text was typed since, the old
// choice is marked.
bool Marquee(const QComboBox* liste, const QAbstractItemView* ouverte)
{
    const int rang = ouverte->currentIndex().row();
    return ouverte->selectionModel()->hasSelection()
        && (rang != liste->currentIndex() || !liste->isEditable() || liste->currentText() == liste->itemText(rang));
}

// Enter would replace what is typed by the first line, which only has the focus.
bool Garde_Son_Texte(const QComboBox* liste, const QAbstractItemView* ouverte, const QKeyEvent* touche)
{
    return (touche->key() == Qt::Key_Return || touche->key() == Qt::Key_Enter) && liste->isEditable() && !liste->currentText().isEmpty()
        && !ouverte->selectionModel()->hasSelection();
}

void Marquer(QComboBox* liste, QAbstractItemView* ouverte, int rang)
{
    if (ouverte)
        return ouverte->setCurrentIndex(liste->model()->index(rang, liste->modelColumn(), liste->rootModelIndex()));
    if (rang == liste->currentIndex())
        return;
    const QScopedValueRollback en_cours(choisit, true);
    liste->setCurrentIndex(rang);
    if (Dans_Une_Cellule(liste))
        return;
    const QPointer<QComboBox> garde(liste);
    emit liste->activated(rang);
    if (garde)
        emit liste->textActivated(liste->itemText(rang));
}

void Montrer(QComboBox* liste, QAbstractItemView* ouverte, const Frappe::Reponse& reponse)
{
    if (reponse.explication.isEmpty())   // first: the choice may have something to say itself
        ClavierListes::Expliquer(liste, {});
    const QPointer<QComboBox> garde(liste);
    if (reponse.ligne >= 0 || ouverte)
        Marquer(liste, ouverte, reponse.ligne);
    if (garde && !reponse.explication.isEmpty())
        ClavierListes::Expliquer(liste, reponse.explication);
}
}

bool ClavierListes::Choisit()
{
    return choisit;
}

void ClavierListes::Suivre(QWidget* controle)
{
    auto* ouverte = qobject_cast<QAbstractItemView*>(controle);
    if (ouverte && Liste_De(ouverte))
        for (QWidget* clique : {ouverte->viewport(), ouverte->parentWidget()})   // by a click on a line, and by one beside the list
            clique->installEventFilter(this);
    if (qobject_cast<QComboBox*>(controle) || (ouverte && Liste_De(ouverte)))
        controle->installEventFilter(this);
    if (qobject_cast<QComboBox*>(controle) && controle->focusPolicy() == Qt::WheelFocus)
        controle->setFocusPolicy(Qt::StrongFocus);
}

bool ClavierListes::eventFilter(QObject* objet, QEvent* evenement)
{
    if (evenement->type() == QEvent::MouseButtonPress)
        tapee = nullptr;
    auto* ouverte = qobject_cast<QAbstractItemView*>(objet);
    QComboBox* liste = ouverte ? Liste_De(ouverte) : qobject_cast<QComboBox*>(objet);
    if (!liste)
        return false;
    if (evenement->type() == QEvent::Wheel && !ouverte && !(liste->hasFocus() && liste->property(a_la_molette).toBool())) {
        evenement->ignore();   // what it lies on scrolls
        return true;
    }
    if (evenement->type() == QEvent::KeyPress)
        return Frapper(liste, ouverte, static_cast<QKeyEvent*>(evenement));
    if (evenement->type() == QEvent::ShortcutOverride && ouverte && Garde_Son_Texte(liste, ouverte, static_cast<QKeyEvent*>(evenement))) {
        liste->hidePopup();
        evenement->accept();
        return true;
    }
    // On a slow desktop that of a window or list that has just opened comes after the first letters.
    const auto venu_du_bureau
        = [](const QFocusEvent& focus) { return focus.reason() == Qt::ActiveWindowFocusReason || focus.reason() == Qt::PopupFocusReason; };
    const bool arrivee = evenement->type() == QEvent::FocusIn && !ouverte && !venu_du_bureau(*static_cast<QFocusEvent*>(evenement));
    if (evenement->type() == QEvent::FocusOut && !ouverte && tapee == liste)
        Rappeler(liste);
    if (arrivee)
        tapee = nullptr;
    return false;
}

bool ClavierListes::Quitter(QComboBox* liste, QAbstractItemView* ouverte, QKeyEvent* tabulation)
{
    const QPointer<QComboBox> garde(liste);
    const bool en_lettres = std::exchange(tapee, nullptr) == liste;
    QKeyEvent entree(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, "\r");
    QKeyEvent suite(QEvent::KeyPress, tabulation->key(), tabulation->modifiers(), tabulation->text());
    const bool marquee = Marquee(liste, ouverte);   // or what is typed above the lines would go
    if (marquee && !Dans_Une_Cellule(liste)) {
        QApplication::sendEvent(ouverte, &entree);
    } else {   // the grid of a cell takes the line and goes on, both by Tab
        if (marquee)
            liste->setCurrentIndex(ouverte->currentIndex().row());
        liste->hidePopup();
    }
    if (garde)
        QApplication::sendEvent(liste, &suite);
    if (garde && en_lettres)
        Rappeler(liste);
    return true;
}

bool ClavierListes::Frapper(QComboBox* liste, QAbstractItemView* ouverte, QKeyEvent* touche)
{
    const int code = touche->key();
    if (ouverte && (code == Qt::Key_Tab || code == Qt::Key_Backtab))
        return Quitter(liste, ouverte, touche);
    if (liste->isEditable() && !ouverte)
        return false;
    if (ouverte && code == Qt::Key_Escape && !liste->isEditable() && Dans_Une_Cellule(liste)) {   // the cell closes, too, as it was
        Expliquer(liste, {});
        liste->hidePopup();
        QApplication::sendEvent(liste, touche);
        return true;
    }

    const Touche genre = Lire_Touche(touche);
    if (genre == Touche::Commande) {
        touche->ignore();
        return true;
    }
    if (tapee != liste) {
        frappe = {};
        depuis.start();
    }
    std::optional<Frappe::Reponse> reponse;
    if (genre == Touche::Lettre)
        reponse = frappe.Taper(Lire(liste, ouverte), touche->text(), depuis.elapsed());
    else if (code == Qt::Key_Backspace)
        reponse = frappe.Effacer(Lire(liste, ouverte));
    if (reponse) {
        tapee = liste;
        Montrer(liste, ouverte, *reponse);
        depuis.start();   // what the choice takes is no pause
        return true;
    }
    if (genre != Touche::Avant_Lettre && code != Qt::Key_Tab && code != Qt::Key_Backtab)
        tapee = nullptr;
    if (code == Qt::Key_Home || code == Qt::Key_Up || code == Qt::Key_Down || (ouverte && code == Qt::Key_Escape))
        Expliquer(liste, {});   // now it is chosen by hand
    return false;
}
