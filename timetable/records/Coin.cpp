#include "timetable/records/Coin.h"

#include "controls/windows/Messages.h"
#include "controls/windows/Suppression.h"
#include "platform/Traduction.h"

#include <QMouseEvent>

Coin::Coin(QWidget* fenetre, std::function<void()> vider) : QWidget(fenetre), vider(std::move(vider))
{
    setObjectName("Image1");
    setFixedSize(28, 26);
    fenetre->installEventFilter(this);
}

bool Coin::eventFilter(QObject*, QEvent* evenement)
{
    if (evenement->type() == QEvent::Resize || evenement->type() == QEvent::ContentsRectChange) {
        move(parentWidget()->contentsRect().bottomRight() - rect().bottomRight());
        raise();
    }
    return false;
}

// Who has just missed the frame and drags to resize the window is not asked.
void Coin::mouseReleaseEvent(QMouseEvent* evenement)
{
    if (evenement->button() == Qt::LeftButton && rect().contains(evenement->position().toPoint()))
        Messages::Proteger(window(), vider);
}

QString Et_Toute_La_Liste(const Base& base, const QString& table)
{
    QString suites = Et_Fiches(base.Lire("SELECT count(*) FROM " + Base::Nom(table))[0].Entier(0));
    // Marks go by the number of the record, and who is imported anew gets another one.
    if (Base::Egaux(table, "Etudiant")
        && !base.Lire("SELECT 1 FROM `Notes` WHERE `Id_Et` IN (SELECT `Ident` FROM `Etudiant`) LIMIT 1").Vide())
        suites += "\n\n" + Traduit("Leurs notes seront perdues : annulez plutôt, et importez avec « Effacer Anciens Enregistrements ».");
    return suites + Et_Copie(base);
}
