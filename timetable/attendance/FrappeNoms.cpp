#include "timetable/attendance/FrappeNoms.h"

#include "common/run/Lettres.h"
#include "controls/look/Touche.h"

#include <QToolTip>

#include <algorithm>

FrappeNoms::FrappeNoms(QAbstractItemView* liste) : QObject(liste), liste(liste)
{
    liste->installEventFilter(this);
}

bool FrappeNoms::eventFilter(QObject*, QEvent* evenement)
{
    if (evenement->type() != QEvent::KeyPress)
        return false;
    const auto* touche = static_cast<QKeyEvent*>(evenement);
    const int code = touche->key();
    const bool espace = code == Qt::Key_Space;
    if (touche->modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier))
        return false;
    if (code == Qt::Key_Backspace) {
        tape.chop(1);
        if (const std::optional<Frappe::Reponse> reponse = frappe.Effacer(Noms()))
            Aller(*reponse);
        return true;
    }
    if (!espace && Lire_Touche(touche) == Touche::Lettre) {
        Taper(touche->text());
        return true;
    }
    if (code >= Qt::Key_Shift && code <= Qt::Key_ScrollLock)   // a capital letter follows
        return false;
    const QString nom = tape;
    Oublier();
    if (espace && !nom.isEmpty()) {
        avant = nom + ' ';
        coche = liste->currentIndex();
    }
    return espace && !liste->currentIndex().isValid();
}

Frappe::Liste FrappeNoms::Noms() const
{
    const QAbstractItemModel& modele = *liste->model();
    Frappe::Liste noms{{QString()}, liste->currentIndex().row() + 1, [](const Frappe::Convient&) { return QString(); }};
    for (int ligne = 0; ligne < modele.rowCount(); ++ligne) {
        const QModelIndex index = modele.index(ligne, 0);
        const QVariant nom = index.data(Qt::UserRole);   // a student's stands after his number
        noms.noms << (nom.isValid() ? nom : index.data()).toString();
    }
    return noms;
}

void FrappeNoms::Taper(const QString& lettre)
{
    const qint64 arret = depuis.isValid() ? depuis.elapsed() : 0;
    depuis.start();
    if (arret > Frappe::pause)
        Oublier();
    tape += lettre;
    if (const std::optional<Frappe::Reponse> reponse = frappe.Taper(Noms(), lettre, arret))
        Aller(coche.isValid() && (!reponse->explication.isEmpty() || Est_Un_Nom(avant + tape)) ? Continuer_Le_Nom(*reponse) : *reponse);
}

// In whole words: "ben salah" is Ben Salah, and not somebody before Salah.
bool FrappeNoms::Est_Un_Nom(const QString& texte) const
{
    return std::ranges::any_of(Noms().noms, [&](const QString& nom) { return Lettres(nom + ' ').startsWith(Lettres(texte + ' ')); });
}

// "ben", Space, "salah": the blank was a part of his name, and ticks nobody.
Frappe::Reponse FrappeNoms::Continuer_Le_Nom(const Frappe::Reponse& personne)
{
    Frappe entier;
    std::optional<Frappe::Reponse> reponse;
    for (const QChar signe : avant + tape)
        reponse = entier.Taper(Noms(), signe, 0);
    if (!reponse || !reponse->explication.isEmpty())
        return personne;
    const bool retirer = coche.data(Qt::CheckStateRole).toInt() == Qt::Checked;
    if (coche.flags() & Qt::ItemIsUserCheckable)
        liste->model()->setData(coche, retirer ? Qt::Unchecked : Qt::Checked, Qt::CheckStateRole);
    coche = QModelIndex();
    tape.prepend(avant);
    frappe = entier;
    return *reponse;
}

void FrappeNoms::Aller(const Frappe::Reponse& reponse)
{
    const QModelIndex sien
        = liste->model()->index(reponse.ligne - 1, liste->model()->columnCount() - 1);   // he is absent before he is excused
    liste->setCurrentIndex(sien);
    // The view stays where it is when this user can't change that line, and Space would tick another one.
    liste->selectionModel()->setCurrentIndex(sien, QItemSelectionModel::ClearAndSelect);
    QToolTip::showText(liste->mapToGlobal(QPoint(0, liste->height())), reponse.explication, liste);
}

void FrappeNoms::Oublier()
{
    frappe = {};
    tape.clear();
    coche = QModelIndex();
}
