#include "controls/look/ClavierListes.h"

#include "common/run/Lettres.h"
#include "controls/forms/Tableau.h"
#include "platform/Traduction.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>
#include <QScopedValueRollback>
#include <QTimer>
#include <QToolTip>

#include <algorithm>

namespace
{
constexpr const char* explication = "explication_frappe";
bool choisit = false;

// The list that drops these lines down.
QComboBox* Liste_De(const QWidget* lignes)
{
    QWidget* cadre = lignes->parentWidget();
    if (auto* liste = qobject_cast<QComboBox*>(cadre))
        return liste;
    return cadre && cadre->inherits("QComboBoxPrivateContainer") ? qobject_cast<QComboBox*>(cadre->parentWidget()) : nullptr;
}

// Line by line. One that can't be chosen has none.
QStringList Noms_Plies(QComboBox* liste)
{
    QStringList noms;
    if (auto* de_noms = dynamic_cast<ListeDeNoms*>(liste))
        noms = de_noms->Noms_Montres();
    else
        for (int rang = 0; rang < liste->count(); ++rang) {
            const QModelIndex ligne = liste->model()->index(rang, liste->modelColumn(), liste->rootModelIndex());
            noms << (ligne.flags().testFlag(Qt::ItemIsEnabled) ? liste->itemText(rang) : QString());
        }
    std::ranges::transform(noms, noms.begin(), Lettres);
    return noms;
}

// The name itself before those that are longer; -1 when there is none.
int Trouver(const QStringList& noms, const QString& debut)
{
    if (const auto entier = noms.indexOf(debut); entier >= 0)
        return int(entier);
    const auto place = std::ranges::find_if(noms, [&](const QString& nom) { return nom.startsWith(debut); });
    return place == noms.end() ? -1 : int(place - noms.begin());
}

int Suivant(const QStringList& noms, const QString& debut, int rang)
{
    for (int pas = 1; pas <= noms.size(); ++pas)
        if (const int autre = int((rang + pas) % noms.size()); noms[autre].startsWith(debut))
            return autre;
    return -1;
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

// Below the list, or above it while it is open. Once the next field is being filled it lies on the list itself, and hides nothing else.
void Montrer_Explication(QComboBox* liste)
{
    const QWidget* lignes = QApplication::activePopupWidget();
    const bool ouverte = lignes && lignes->parentWidget() == liste;
    const QPoint place(0, ouverte ? -2 * liste->height() : liste->hasFocus() ? liste->height() : -liste->height());
    QToolTip::showText(liste->mapToGlobal(place), ClavierListes::Explication(liste), liste);
}

// Who types without looking has gone on already, and the bubble goes with the focus.
void Rappeler_Explication(QComboBox* liste)
{
    constexpr int rendu = 100;   // milliseconds, until the desktop has given the focus back
    QTimer::singleShot(rendu, liste, [liste] {
        if (liste->isVisible() && liste->isActiveWindow() && !ClavierListes::Explication(liste).isEmpty())
            Montrer_Explication(liste);
    });
}
}

void ClavierListes::Expliquer(QComboBox* liste, const QString& texte)
{
    if (texte.isEmpty() && !Explication(liste).isEmpty())
        QToolTip::hideText();
    liste->setProperty(explication, texte);
    if (!texte.isEmpty())
        Montrer_Explication(liste);
}

QString ClavierListes::Explication(const QComboBox* liste)
{
    return liste->property(explication).toString();
}

bool ClavierListes::Choisit()
{
    return choisit;
}

void ClavierListes::Suivre(QWidget* controle)
{
    if (qobject_cast<QComboBox*>(controle) || (qobject_cast<QAbstractItemView*>(controle) && Liste_De(controle)))
        controle->installEventFilter(this);
}

bool ClavierListes::eventFilter(QObject* objet, QEvent* evenement)
{
    auto* ouverte = qobject_cast<QAbstractItemView*>(objet);
    QComboBox* liste = ouverte ? Liste_De(ouverte) : qobject_cast<QComboBox*>(objet);
    if (!liste)
        return false;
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
    const bool quittee = evenement->type() == QEvent::FocusOut;
    if (quittee && !ouverte && tapee == liste)
        Rappeler_Explication(liste);
    if (arrivee || (quittee && ouverte) || evenement->type() == QEvent::MouseButtonPress)
        tapee = nullptr;
    return false;
}

bool ClavierListes::Frapper(QComboBox* liste, QAbstractItemView* ouverte, QKeyEvent* touche)
{
    const int code = touche->key();
    if (ouverte && (code == Qt::Key_Tab || code == Qt::Key_Backtab)) {
        const QPointer<QComboBox> garde(liste);
        const bool en_lettres = tapee == liste;
        QKeyEvent entree(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, "\r");
        QKeyEvent suite(QEvent::KeyPress, code, touche->modifiers(), touche->text());
        if (Dans_Une_Cellule(liste)) {     // its grid takes the line and goes on, both by Tab
            if (Marquee(liste, ouverte))   // or what is typed above it would go
                liste->setCurrentIndex(ouverte->currentIndex().row());
            liste->hidePopup();
        } else if (Marquee(liste, ouverte)) {
            QApplication::sendEvent(ouverte, &entree);
        } else {
            liste->hidePopup();
        }
        if (garde)
            QApplication::sendEvent(liste, &suite);
        if (garde && en_lettres)
            Rappeler_Explication(liste);
        return true;
    }
    if (liste->isEditable() && !ouverte)
        return false;
    if (ouverte && code == Qt::Key_Escape && !liste->isEditable() && Dans_Une_Cellule(liste)) {   // the cell closes, too, as it was
        Expliquer(liste, {});
        liste->hidePopup();
        QApplication::sendEvent(liste, touche);
        return true;
    }

    const bool lettre = !touche->text().isEmpty() && touche->text()[0].isPrint();
    if (lettre && touche->modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier)) {
        touche->ignore();   // a command, and no letter of a name
        return true;
    }
    if (code == Qt::Key_Backspace && tapee == liste && !tape.isEmpty()) {
        Reprendre(liste, ouverte);
        frappe.start();
        return true;
    }
    // A blank within a name is one of its letters. Alone it opens the list.
    if (!lettre || (code == Qt::Key_Space && (tapee != liste || En_Pause()))) {
        const bool prepare_lettre = (code >= Qt::Key_Shift && code <= Qt::Key_ScrollLock) || code >= Qt::Key_AltGr;
        if (!prepare_lettre && code != Qt::Key_Tab && code != Qt::Key_Backtab)
            tapee = nullptr;
        if (code == Qt::Key_Home || code == Qt::Key_Up || code == Qt::Key_Down || (ouverte && code == Qt::Key_Escape))
            Expliquer(liste, {});   // now it is chosen by hand
        return false;
    }
    if (tapee != liste)
        tape.clear();
    tapee = liste;
    Chercher(liste, ouverte, touche->text());
    frappe.start();   // what the choice takes is no pause
    return true;
}

bool ClavierListes::En_Pause() const
{
    return frappe.elapsed() > QApplication::keyboardInputInterval();
}

// The typing error goes, and the list stands where the letters before it led.
void ClavierListes::Reprendre(QComboBox* liste, QAbstractItemView* ouverte)
{
    const QString gardees = tape.chopped(1);
    qsizetype derniere = gardees.size() - 1;   // a blank after a whole name leads nowhere by itself
    while (derniere > 0 && gardees[derniere].isSpace())
        --derniere;
    tape = gardees.first(std::max<qsizetype>(derniere, 0));
    frappe.start();
    const int avant = depart;
    if (!gardees.isEmpty()) {
        Chercher(liste, ouverte, gardees.sliced(derniere, 1));
        tape = gardees;
    } else {
        Expliquer(liste, {});
        if (avant >= 0 || ouverte)
            Marquer(liste, ouverte, avant);
    }
    depart = avant;
}

void ClavierListes::Chercher(QComboBox* liste, QAbstractItemView* ouverte, const QString& lettre)
{
    const QStringList noms = Noms_Plies(liste);
    const int ici = ouverte ? ouverte->currentIndex().row() : liste->currentIndex();
    const QString pliee = Lettres(lettre), avant = Lettres(tape);
    const bool encore = !avant.isEmpty() && lettre[0].isLetter() && avant == pliee.repeated(avant.size());
    const bool nouveau = tape.isEmpty() || En_Pause();
    if (nouveau) {
        tape.clear();
        depart = ouverte && !ouverte->selectionModel()->hasSelection() ? -1 : ici;
    }
    tape += lettre;
    const QString debut = Lettres(tape);
    if (debut.isEmpty() || (lettre[0].isSpace() && Trouver(noms, debut) < 0))   // a blank after a whole name changes nothing
        return;

    auto* de_noms = dynamic_cast<ListeDeNoms*>(liste);
    int rang = nouveau && encore ? Suivant(noms, pliee, ici) : Trouver(noms, debut);
    // "Haddad", who exists but isn't offered, is not "Haddad Sami".
    QString absent;
    if (de_noms && (rang < 0 || noms[rang] != debut))
        absent = de_noms->Dire_Absent([&](const QString& nom) { return Lettres(nom) == debut; });
    if (de_noms && rang < 0 && absent.isEmpty())
        absent = de_noms->Dire_Absent([&](const QString& nom) { return Lettres(nom).startsWith(debut); });
    if (!absent.isEmpty())
        rang = -1;
    if (rang < 0 && absent.isEmpty() && encore)
        rang = Suivant(noms, pliee, ici);
    const bool se_vide = de_noms && de_noms->Se_Vide();
    // "3" corrects a "2", but "CM" isn't "MP".
    if (rang < 0 && absent.isEmpty() && !se_vide && avant.size() == 1 && avant[0].isDigit() && noms.contains(avant)) {
        tape = lettre;
        rang = Trouver(noms, pliee);
    }
    if (rang < 0 && absent.isEmpty())
        absent = Traduit("Rien dans cette liste ne commence par « %1 ».").arg(tape);
    if (absent.isEmpty())   // first: the choice may have something to say itself
        Expliquer(liste, {});
    const QPointer<QComboBox> garde(liste);
    if (const int place = rang >= 0 ? rang : se_vide ? 0 : depart; place >= 0 || ouverte)
        Marquer(liste, ouverte, place);
    if (garde && !absent.isEmpty())
        Expliquer(liste, absent);
}
