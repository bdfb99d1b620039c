#include "controls/windows/MotDePasseCible.h"

#include "common/tables/Exportation.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QFileInfo>
#include <QInputDialog>

std::optional<QString> Mot_De_Passe_De(QWidget* fenetre, const QString& cible, const QStringList& tables)
{
    if (!Exportation::Exige_Connexion(cible, tables))
        return QString();
    bool donne = false;
    const QString mot = QInputDialog::getText(fenetre, fenetre->window()->windowTitle(),
        Traduit("Mot de passe de « Administrateur » dans %1 :").arg(QFileInfo(cible).fileName()), QLineEdit::Password, {}, &donne);
    return donne ? std::optional(mot) : std::nullopt;
}

QString Mot_De_Passe_Courrier(const QString& compte)
{
    QWidget* const fenetre = QApplication::activeWindow();   // the letter program has none, and works for one that would cover the question
    return QInputDialog::getText(fenetre, {}, Traduit("Mot de passe du courrier pour %1 :").arg(compte), QLineEdit::Password, {}, nullptr,
        fenetre ? Qt::WindowFlags() : Qt::WindowStaysOnTopHint);
}
