#include "controls/windows/Messages.h"

#include "controls/windows/BoiteMessage.h"
#include "platform/Traduction.h"

namespace
{
int Montrer(QWidget* fenetre, const QString& icone, const QString& texte, const QString& titre, QMessageBox::StandardButtons boutons,
    QMessageBox::StandardButton usuel = QMessageBox::Ok)
{
    BoiteMessage boite(fenetre, icone, texte, titre.isEmpty() ? titre : Traduit(titre), boutons);
    boite.setDefaultButton(usuel);
    return boite.exec();
}
}

void Messages::Dire(QWidget* fenetre, const QString& texte, const QString& titre)
{
    Montrer(fenetre, {}, texte, titre, QMessageBox::Ok);
}

void Messages::Avertir(QWidget* fenetre, const QString& texte, const QString& titre)
{
    Montrer(fenetre, "attention", texte, titre, QMessageBox::Ok);
}

bool Messages::Demander(QWidget* fenetre, const QString& question, const QString& titre)
{
    return Montrer(fenetre, "question", question, titre, QMessageBox::Yes | QMessageBox::No, QMessageBox::No) == QMessageBox::Yes;
}

Messages::Reponse Messages::Proposer(QWidget* fenetre, const QString& question, const QString& titre, bool prudente)
{
    const int reponse = Montrer(fenetre, "attention", question, titre, QMessageBox::Yes | QMessageBox::No | QMessageBox::Cancel,
        prudente ? QMessageBox::No : QMessageBox::Yes);
    return reponse == QMessageBox::Yes ? Oui : reponse == QMessageBox::No ? Non : Annuler;
}

bool Messages::Peut_Quitter(QWidget* fenetre, const std::function<bool()>& enregistrer, const QString& question, const QString& titre,
    const QString& garde, bool prudente)
{
    const QString demande = question.isEmpty() ? Traduit("Voulez-vous enregistrer les modifications ?") : question;
    const Reponse reponse = Proposer(fenetre, garde.isEmpty() ? demande : demande + "\n\n" + garde, titre, prudente);
    bool libre = reponse == Non;
    if (reponse == Oui)
        Proteger(fenetre, [&] { libre = enregistrer(); });
    return libre;
}

bool Messages::Confirmer(QWidget* fenetre, const QString& question, bool danger, const QString& titre)
{
    return Montrer(fenetre, danger ? "attention" : "question", question, titre, QMessageBox::Ok | QMessageBox::Cancel,
               danger ? QMessageBox::Cancel : QMessageBox::Ok)
        == QMessageBox::Ok;
}

QString Messages::Avec_Liste(const QString& phrase, const QStringList& lignes)
{
    constexpr int montrees = 10;
    QString texte = lignes.isEmpty() ? phrase : phrase + "\n\n" + lignes.mid(0, montrees).join('\n');
    if (const qsizetype autres = lignes.size() - montrees; autres > 0)
        texte += '\n' + Traduit("… et %1 de plus").arg(autres);
    return texte;
}

bool Messages::Proteger(QWidget* fenetre, const std::function<void()>& travail)
{
    try {
        travail();
        return true;
    } catch (const std::exception& erreur) {   // an Erreur is one
        qWarning("%s: %s", fenetre ? qUtf8Printable(fenetre->window()->objectName()) : "", erreur.what());
        Avertir(fenetre, QString::fromUtf8(erreur.what()));
    }
    return false;
}
