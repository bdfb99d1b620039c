#pragma once

#include "timetable/records/ChampFiche.h"
#include "timetable/records/CoteFiche.h"
#include "common/school/LegendesFiche.h"

class KiFlaXP;
class QToolButton;

// A reference table, one record at a time, in a form made for it.
class EditeurFiche : public QWidget
{
    Q_OBJECT

public:
    // `table` is the caption of a form ("Enseignants") or its table.
    explicit EditeurFiche(Contexte& contexte, const QString& table);

    void setVisible(bool visible) override;

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    QWidget* Construire_Champs();
    QLayout* Construire_Navigation();
    QWidget* Construire_Commandes();
    QWidget* Construire_Droits();

    void Form_Activate();   // reads the table and the lists again, unless something typed would be lost
    void Lire();
    void Montrer();   // the current record, and what can be done with it
    void Montrer_Etat();
    void Afficher_Photo();
    void Saisir(int colonne, const QString& texte);
    void Tenter(const std::function<void()>& acte);   // a refused value takes the user to its field

    void Commencer();
    void Ajouter();
    void Modifier();
    void Renoncer();
    void Reculer(const QWidget* controle);
    void Annuler();
    void Valider();
    void Supprimer();
    void Actualiser();
    void Aller(int rang);
    void Copier();
    void Coller();
    bool Quitter_La_Fiche();
    void Importer();
    void Exporter();
    void Prendre_Photo();
    void Vider();

    Contexte& contexte;
    const LegendesFiche Legende;
    const FormeFiche& forme;
    Empreinte lu;
    Fiches fiches;
    QWidget* formulaire = nullptr;
    std::vector<ChampFiche*> champs;   // by column
    std::vector<QLabel*> etiquettes;
    std::vector<KiFlaXP*> de_parcours, de_saisie;
    std::vector<QToolButton*> navigation;
    QLabel* etat_montre = nullptr;
    CoteFiche* cote = nullptr;
};
