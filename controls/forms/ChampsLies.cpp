#include "controls/forms/ChampsLies.h"

#include "controls/forms/Navigateur.h"
#include "controls/windows/Messages.h"

#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QSignalBlocker>

namespace
{
// As a choice of the list, which takes it in when it can't be typed there. Tells nobody.
void Montrer_Dans(QComboBox* liste, const QString& texte)
{
    const QSignalBlocker silence(liste);
    if (!liste->isEditable() && liste->findText(texte) < 0)
        liste->addItem(texte);
    liste->setCurrentIndex(liste->findText(texte));
    if (liste->isEditable())
        liste->setEditText(texte);
}
}

QString Nom_Du_Champ(const QWidget* controle, const QString& colonne)
{
    for (const QLabel* etiquette : controle->window()->findChildren<QLabel*>())
        if (etiquette->buddy() == controle)
            return etiquette->text().remove(':').simplified();
    return colonne;
}

Fiche::Fiche(Base& base, const QString& table, QWidget* fenetre, Navigateur* navigateur, const QString& tri)
    : QObject(fenetre), table(base, table, tri), navigateur(navigateur), fenetre(fenetre)
{
    if (!navigateur)
        return;
    Relier(navigateur, &Navigateur::Choisie, fenetre, [this](int rang) { Aller(rang); });
    navigateur->Montrer(this->table.Rang(), this->table.Nombre());
}

void Fiche::Lier(QLineEdit* champ, const QString& colonne, const QString& sinon)
{
    controles.insert(colonne, champ);
    champ->setMaxLength(std::min(table.Longueur(colonne), champ->maxLength()));
    champs.push_back([=, this] {
        const QString texte = table.Texte(colonne).isEmpty() ? sinon : table.Texte(colonne);
        if (champ->text() != texte)
            champ->setText(texte);
        champ->setCursorPosition(0);
    });
    champs.back()();
    Relier(champ, &QLineEdit::textEdited, fenetre, [=, this](const QString& texte) { Saisir(colonne, texte); });
}

void Fiche::Lier(QComboBox* liste, const QString& colonne)
{
    controles.insert(colonne, liste);
    champs.push_back([=, this] { Montrer_Dans(liste, table.Texte(colonne)); });
    champs.back()();
    Relier(liste, &QComboBox::textActivated, fenetre, [=, this](const QString& texte) { Saisir(colonne, texte); });
    if (liste->isEditable())
        Relier(liste->lineEdit(), &QLineEdit::textEdited, fenetre, [=, this](const QString& texte) { Saisir(colonne, texte); });
}

void Fiche::Offrir(QComboBox* liste, const QStringList& textes)
{
    const QSignalBlocker silence(liste);
    const QString montre = liste->currentText();
    liste->clear();
    liste->addItems(textes);
    Montrer_Dans(liste, montre);
}

// Typing into an empty list begins its first row.
void Fiche::Saisir(const QString& colonne, const QString& texte)
{
    if (table.Rang() < 0) {
        table.Ajouter();
        if (navigateur)
            navigateur->Montrer(table.Rang(), table.Nombre());
    }
    table.Changer(colonne, texte);
    emit Tapee();
}

void Fiche::Poser(const QString& colonne, const QString& texte)
{
    Saisir(colonne, texte);
    Montrer();
}

void Fiche::Montrer()
{
    for (const auto& champ : champs)
        champ();
    if (navigateur)
        navigateur->Montrer(table.Rang(), table.Nombre());
}

// The fields show where the table stands, also when the act failed; a refused value takes the user to its field.
void Fiche::Faire(const std::function<void()>& acte, bool entraine)
{
    const auto montrer = [this] {
        Montrer();
        emit Changee();
    };
    const std::vector<Fiche*> listes = entraine ? entrainees : std::vector<Fiche*>();
    for (Fiche* liste : listes)
        liste->Ecrire();
    refusee = true;
    try {
        acte();
        refusee = false;
    } catch (const ErreurChamp& erreur) {
        montrer();
        QWidget* controle = controles.value(erreur.colonne);
        if (!controle)
            throw;
        controle->setFocus();
        if (auto* champ = qobject_cast<QLineEdit*>(controle))   // what is typed next takes its place
            champ->selectAll();
        throw ErreurChamp(Nom_Du_Champ(controle, erreur.colonne), erreur.raison);
    } catch (...) {
        montrer();
        throw;
    }
    for (Fiche* liste : listes)
        liste->Relire();
    montrer();
}

void Fiche::Relire()
{
    Faire([this] { table.Relire(); }, false);
}

void Fiche::Quitter(const std::function<void()>& acte)
{
    const bool attend = table.En_Saisie();
    const QString ancien = table.Nom_Courant();
    const int rang = table.Rang();
    Faire(acte, table.Renomme());
    if (attend)
        emit Stockee(ancien, table.Nom_De(rang));
}

void Fiche::Ecrire()
{
    Quitter([this] { table.Ecrire(); });
}

void Fiche::Ensemble(Base& base, const QList<Fiche*>& fiches, const std::function<void()>& ecrire)
{
    std::vector<TableLiee> avant;
    for (const Fiche* fiche : fiches)
        avant.push_back(fiche->table);
    try {
        base.Transaction(ecrire);
    } catch (...) {
        for (size_t f = 0; f < avant.size(); ++f)
            if (!fiches[qsizetype(f)]->refusee) {   // that one knows more than before
                fiches[qsizetype(f)]->table = avant[f];
                fiches[qsizetype(f)]->Montrer();
            }
        throw;
    }
}

void Fiche::Aller(int rang)
{
    Quitter([this, rang] { table.Aller(rang); });
}

void Fiche::Ajouter()
{
    Quitter([this] { table.Ajouter(); });
}

void Fiche::Supprimer()
{
    const QString ancien = table.Nom_Courant();
    Faire([this] { table.Supprimer(); }, table.Emporte());
    if (!ancien.isEmpty())
        emit Stockee(ancien, {});
}

void Fiche::Commencer()
{
    for (const auto& [colonne, controle] : controles.asKeyValueRange())
        if (table.Est_Cle(colonne))
            controle->setFocus(Qt::TabFocusReason);
}
