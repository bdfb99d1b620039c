#include "timetable/attendance/FrappeNoms.h"

#include "common/run/Lettres.h"
#include "controls/look/Touche.h"

#include <QToolTip>

#include <algorithm>

FrappeNoms::FrappeNoms(QAbstractItemView* liste, bool entiers) : QObject(liste), liste(liste), entiers(entiers)
{
    liste->installEventFilter(this);
    connect(liste, &QAbstractItemView::clicked, this, &FrappeNoms::Oublier);   // what is typed next is another name
}

bool FrappeNoms::eventFilter(QObject*, QEvent* evenement)
{
    if (evenement->type() != QEvent::KeyPress)
        return false;
    const auto* touche = static_cast<QKeyEvent*>(evenement);
    const int code = touche->key();
    const bool espace = code == Qt::Key_Space && !(entiers && frappe.Attend_Un_Blanc(Noms()) && depuis.elapsed() <= Frappe::pause);
    const Touche genre = Lire_Touche(touche);
    if (genre == Touche::Commande || genre == Touche::Avant_Lettre)
        return false;
    if (code == Qt::Key_Backspace) {
        tape.chop(1);
        if (const std::optional<Frappe::Reponse> reponse = frappe.Effacer(Noms()))
            Repondre(*reponse);
        return true;
    }
    if (!espace && genre == Touche::Lettre) {
        Taper(touche->text());
        return true;
    }
    const QString nom = continue_le_nom ? avant + tape : tape;
    Oublier();
    if (espace && !nom.isEmpty()) {
        avant = nom + ' ';
        coche = liste->currentIndex();
        autres_coches = Coches();
    }
    if (code == Qt::Key_Home || code == Qt::Key_End) {   // a table would stay on the line
        Aller({code == Qt::Key_Home ? 1 : liste->model()->rowCount()});
        return true;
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
        Repondre(*reponse);
}

// `autre`: whom the letters behind the last tick mean by themselves.
void FrappeNoms::Repondre(const Frappe::Reponse& autre)
{
    const int sienne = coche.isValid() && !tape.isEmpty() ? Suite_Du_Nom(autre.explication.isEmpty()) : 0;
    if (continue_le_nom != (sienne > 0)) {   // then the blank was a part of the name, and has ticked nobody
        continue_le_nom = sienne > 0;
        const QVariantList presents = Coches();
        for (int colonne = int(presents.size()) - 1; colonne >= 0; --colonne)   // he is absent before he is excused
            liste->model()->setData(coche.sibling(coche.row(), colonne), autres_coches[colonne], Qt::CheckStateRole);
        autres_coches = presents;
    }
    Aller(continue_le_nom ? Frappe::Reponse{sienne} : autre);
}

// The line of the name that goes on behind the last tick, 0 for none. Of several who bear the ticked one, a letter tells who is meant:
// "cherif k". Where only one does, and somebody else's name begins so, it takes the whole word: "ben salah".
int FrappeNoms::Suite_Du_Nom(bool quelqu_un_d_autre) const
{
    QStringList noms = Noms().noms;
    std::ranges::transform(noms, noms.begin(), [](const QString& nom) { return Lettres(nom + ' '); });
    const auto ligne = [&](const QString& debut) {
        const auto nom = std::ranges::find_if(noms, [&](const QString& autre) { return autre.startsWith(Lettres(debut)); });
        return nom == noms.end() ? 0 : int(nom - noms.begin());
    };
    if (const int sienne = ligne(avant + tape + ' '))
        return sienne;
    const auto porteurs = std::ranges::count_if(noms, [&](const QString& nom) { return nom.startsWith(Lettres(avant)); });
    return porteurs == 1 && quelqu_un_d_autre ? 0 : ligne(avant + tape);
}

QVariantList FrappeNoms::Coches() const
{
    QVariantList coches;
    for (int colonne = 0; colonne < liste->model()->columnCount(); ++colonne)
        coches << coche.sibling(coche.row(), colonne).data(Qt::CheckStateRole);
    return coches;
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
    continue_le_nom = false;
}
