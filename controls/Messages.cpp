#include "controls/Messages.h"

#include "platform/Erreur.h"

#include <QMessageBox>

namespace
{
int Montrer(QWidget* fenetre, QMessageBox::Icon icone, const QString& texte, const QString& titre, QMessageBox::StandardButtons boutons)
{
    QMessageBox boite(icone, titre.isEmpty() && fenetre ? fenetre->window()->windowTitle() : titre, texte, boutons, fenetre);
    boite.setDefaultButton(boutons & QMessageBox::No ? QMessageBox::No : QMessageBox::Ok);
    return boite.exec();
}
}

void Messages::Dire(QWidget* fenetre, const QString& texte, const QString& titre)
{
    Montrer(fenetre, QMessageBox::NoIcon, texte, titre, QMessageBox::Ok);
}

void Messages::Avertir(QWidget* fenetre, const QString& texte, const QString& titre)
{
    Montrer(fenetre, QMessageBox::Warning, texte, titre, QMessageBox::Ok);
}

bool Messages::Demander(QWidget* fenetre, const QString& question, const QString& titre)
{
    return Montrer(fenetre, QMessageBox::Warning, question, titre, QMessageBox::Yes | QMessageBox::No) == QMessageBox::Yes;
}

bool Messages::Proteger(QWidget* fenetre, const std::function<void()>& travail)
{
    try {
        travail();
        return true;
    } catch (const Erreur& erreur) {
        Avertir(fenetre, erreur.Texte());
    } catch (const std::exception& erreur) {
        Avertir(fenetre, QString::fromUtf8(erreur.what()));
    }
    return false;
}
