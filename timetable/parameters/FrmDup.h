#pragma once

#include "common/run/Contexte.h"

#include <QDialog>

class Fiche;
class KiFlaXP;
class Navigateur;
class QLabel;
class QLineEdit;

// Semesters: add one, copy the timetable of one into another, renumber; or empty and delete.
class FrmDup : public QDialog
{
    Q_OBJECT

public:
    enum Mode { Dupliquer, Supprimer };
    FrmDup(Contexte& contexte, Mode mode, QWidget* parent = nullptr);

    void done(int resultat) override;   // "Ok" stores what was typed, Esc asks; a row that cannot be stored keeps it open

private:
    struct Cote
    {
        QWidget* cadre;
        Navigateur* navigateur;
        Fiche* fiche;
        QLineEdit* champ_numero;
    };
    Cote Construire(const QString& cadre, const QString& titre, const QString& navigateur, const std::array<const char*, 5>& champs);
    void Construire_Droite();
    void Suivre(Fiche* autre);

    void Ajouter();
    void Saisir_Nouvelle(bool oui);
    void Valider();
    void Ouvrir_Destination();
    std::pair<QString, QString> Choisies() const;
    void Fermer();
    bool Valider_Duplication();   // true when it is done, like the next one
    bool Renommer();
    void Vider();
    void Supprimer_Tranche();
    int Nombre(int tranche, const QString& table = "Emplois") const;   // of its sessions, or other rows
    bool Confirmer_Vidage(int tranche, const QString& question);

    Contexte& contexte;
    Cote source, destination;
    QWidget* droite;
    QLineEdit *ancien_numero, *nouveau_numero;
    KiFlaXP *ajouter, *supprimer, *dupliquer, *fermer, *vider, *valider;
    QLabel* consigne;
    bool ajout = false;                   // a semester is being added
    bool suivi = false;                   // one side reads after the other
    std::pair<QString, QString> faites;   // the semesters of both sides when one was copied or renumbered last
};
