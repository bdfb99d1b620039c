#pragma once

#include "controls/look/KiFlaXP.h"
#include "timetable/main/Barre.h"

#include <QComboBox>
#include <QLabel>
#include <QToolButton>

// The strip of buttons under the menus. It shows whole buttons only; an arrow leads to the others.
class BarreBoutons : public QWidget
{
    Q_OBJECT

public:
    BarreBoutons();

    void Appliquer(const EtatBarre& etat);
    void Inverser_Barre();                      // the direction of the interface has changed
    void Montrer_Tables(bool quoi);             // the list of all tables takes the place of "Rapports"
    void Colorer_Lien(const QColor& couleur);   // lights the lamp of the link to another station
    void Marquer(const QString& nom);           // the button whose window is open; "" for none

    KiFlaXP* Bouton(const QString& nom) const;
    QComboBox* choix_table;

    QSize sizeHint() const override { return {1000, 45}; }

signals:
    void Clic(const QString& nom);   // a button, the arrow "Image1", or the words "Label2" and "Label3" beside the list

protected:
    bool event(QEvent* evenement) override;
    bool eventFilter(QObject* objet, QEvent* evenement) override;
    void paintEvent(QPaintEvent* evenement) override;

private:
    void Disposer();
    int Place_Languette(const QWidget* partie) const;
    QToolButton* Fleche(const QString& nom, const QString& icone, bool vers_fin);
    QToolButton* Mot(const QString& nom, const QString& texte, QRgb couleur);

    std::vector<KiFlaXP*> boutons;
    QWidget* tables;
    QToolButton *ouvrir_tables, *fleche_debut, *fleche_fin;
    QLabel* lampe;
    EtatBarre etat;
    bool fin = false;   // the second position
};
