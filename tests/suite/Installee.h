#pragma once

#include "tests/Banc.h"

#include <QLocalSocket>
#include <QMessageBox>
#include <QProcess>

#include <memory>

// A real program of the suite that runs, worked as a user would through the plug-in MainInvisible.cpp.
// Controls are named by a path: "Emploi2/Valider". A message box is the window "Message", a menu entry a control of its window.
// Each gesture waits until a user could make it; one that never can ends the test program and says what was in sight.
class EnMarche
{
public:
    EnMarche(const QString& guichet, std::unique_ptr<QProcess> processus);
    EnMarche(EnMarche&&) = default;
    ~EnMarche();

    QStringList Fenetres() const;   // that are in sight now
    QString Premiere_Fenetre() const;
    QString Lire(const QString& chemin) const;   // a caption, a field, a title; a grid as lines with tabs
    QVariant Lire(const QString& chemin, const char* propriete) const;
    QString Bulle(const QString& chemin, const QPoint& point) const;   // the tooltip there
    QStringList Defauts(const QString& fenetre) const;                 // captions that are cut, a place off the screen
    QStringList Commandes(const QString& fenetre) const;               // the paths of the buttons and menu entries that can be used now
    QStringList Aspect(const QString& fenetre) const;                  // all that it shows, to be compared
    void Photographier(const QString& fenetre, const QString& fichier) const;

    // `place` is a point of the control, or the (column, row) of a list or grid.
    void Cliquer(const QString& chemin, const QVariant& place = {}, Qt::KeyboardModifiers touches = {}) const;
    void Approcher(const QString& chemin) const;   // what a click does first: its window in front, the control in sight and with the focus
    void Double_Cliquer(const QString& chemin, const QVariant& place = {}) const;
    void Glisser(const QString& seance, const QString& but) const;
    void Presser(const QString& fenetre, Qt::Key touche, Qt::KeyboardModifiers touches = {}) const;
    void Remplir(const QString& chemin, const QString& texte) const;
    void Taper(const QString& fenetre, const QString& texte) const;   // wherever the cursor is; a new line is Enter
    void Choisir(const QString& chemin, const QString& entree) const;
    QString Repondre(QMessageBox::StandardButton bouton = QMessageBox::Ok) const;   // gives the words of the message
    void Se_Connecter(const QString& nom, const QString& mot_de_passe) const;
    void Fermer(const QString& fenetre) const;
    void Ranger(const QStringList& gardees) const;   // closes all other windows, and says no to every question

    // Waits for its end. The exit code of a program that the test has started, 0 for another one; -1 for a crash, or no end.
    int Fin() const;

private:
    QVariant Demander(const QString& acte, const QString& chemin, const QVariantList& details) const;
    QVariant Exiger(const QString& acte, const QString& chemin, const QVariantList& details = {}) const;

    QString guichet;
    std::unique_ptr<QProcess> processus;
    std::unique_ptr<QLocalSocket> lien;
};

// A program folder into which the suite is installed as ./run does it.
class Installee : public Banc
{
public:
    Installee();
    ~Installee();

    EnMarche Lancer(const QString& programme, const QString& ligne = {});   // by hand: "Vodura", "Styles/Plavorinde"
    EnMarche Attendre(const QString& programme);                            // one that another program has started
    void Donner_Mot_De_Passe(const QString& mot_de_passe) const;            // to "Administrateur"

private:
    QString Guichet(const QString& programme);

    QStringList connus;
};
