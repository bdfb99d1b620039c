#pragma once

#include "common/output/ListeRapport.h"

#include <QFrame>
#include <QTimer>

class Contexte;
class QBoxLayout;
class QCheckBox;
class QLabel;
class Reglages;
class VueRapport;

// The panel that lies over a grid and shows one report: its title and lines, a notice that blinks, "Imprimer", "Exporter" and "OK".
// The commands that make reports are added to it. It can be dragged by its ground.
class PanneauRapport : public QFrame
{
    Q_OBJECT

public:
    // It is hidden, and stands over the lower part of `grille` once it is shown.
    PanneauRapport(const Contexte& contexte, QWidget& fenetre, QWidget& grille);

    void Montrer_Liste(const ListeRapport& liste);   // in place of the last one; the panel comes up
    ListeRapport Liste() const;
    QStringList Lignes() const;
    void Intituler(const QString& titre);               // which also names its file
    void Remplacer_Lignes(const QStringList& lignes);   // the title stays, and a hidden panel hidden
    void Ajouter_Lignes(const QStringList& lignes);
    void Vider() { Remplacer_Lignes({}); }
    void Aller_A(int rang);

    void Avancement(const QString& texte);   // of a long report; painted at once
    void Signaler(const QString& texte);     // blinks for five seconds, and stays until the next list

    void Signaler_Fichier(const QString& nom);
    void Imprimer_Liste_Rapport();

    // What "Exporter" does; a double click on the list also opens the text. Gives its path, "" for an empty list.
    virtual QString Exporter() = 0;

    QCheckBox *const deux_colonnes, *const mise_en_forme;

signals:
    void Pas_Imprime();   // the choice between printer and file must come into sight

protected:
    // Where further controls go: in the row over the list, in the column beside it, in the row under it.
    QBoxLayout *choix, *commandes, *options;

    const Contexte& contexte;

    // Where the printed list goes with "en Fichier", named after the report: beside the folders of the classes and the teachers.
    virtual QString Dossier_Fichiers() const;

    // The list into Contenu.txt, as Contenu::Ecrire writes it, and with a `tableur` into a workbook beside it. That is Texte_Vers_Excel,
    // handed in so that only its callers link the office suite.
    using Tableur = QString (*)(const QString& texte, const QString& classeur, const Reglages& reglages);
    QString Ecrire_Contenu(bool ligne_vide, Tableur tableur);

    bool eventFilter(QObject* objet, QEvent* evenement) override;
    void showEvent(QShowEvent* evenement) override;
    void mousePressEvent(QMouseEvent* evenement) override;
    void mouseMoveEvent(QMouseEvent* evenement) override;

private:
    QBoxLayout* Tete();
    QBoxLayout* Corps();
    QBoxLayout* Pied();
    void Editer();
    void Placer();
    void Clignoter();

    QWidget& grille;
    ListeRapport liste;   // without its lines, which the view holds
    VueRapport* vue_lignes;
    QLabel *intitule, *progression, *avis;
    QTimer clignotant;
    int Compteur_Clignotement = 0;
    QPoint prise;
    bool deplace = false;   // by the user: it stays there until the grid changes its size
};
