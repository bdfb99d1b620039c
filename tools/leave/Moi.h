#pragma once

#include "tools/leave/DessinMois.h"

#include <QWidget>

namespace Conges
{
// The strip of one month on screen. It marks the days that are clicked, and tells what the user asks for: by mouse, or, once
// Tab has reached it, with the arrows, Enter and Delete.
class Moi : public QWidget
{
    Q_OBJECT

public:
    Moi(const QString& nom, Langue langue, int colonnes = Mois::colonnes);

    void Afficher_Mois(const Mois& mois, const QDate& rentree = {});   // `rentree` numbers the weeks
    void Configurer_Mois(const Aspect& aspect);
    void Set_Vacc(int jour, const QString& texte);
    void Set_Init2(int jour, const QDate& rentree);   // the school-start sign; day 0 hides it
    const Mois& Montre() const { return mois; }

    Bande Plan() const { return {rect(), langue, colonnes}; }   // in pixels
    int Jour_Sous(int x) const { return mois.Jour_En(Plan().Colonne_Sous(x)); }
    QString Bulle(const QPoint& point) const;

signals:
    void Efface(const QDate& date);
    void Ouvert(const QDate& date);

protected:
    bool event(QEvent* evenement) override;
    void paintEvent(QPaintEvent*) override;
    void mousePressEvent(QMouseEvent* souris) override;
    void mouseDoubleClickEvent(QMouseEvent* souris) override;
    void keyPressEvent(QKeyEvent* touche) override;

private:
    int Numero_Sous(const QPoint& point) const;   // 0 beside the numbers of the days

    Langue langue;
    int colonnes;
    Mois mois;
    int choisi = 1;   // the day that the keyboard is on
    QDate rentree;
    Aspect aspect = Aspect::Defaut();
};
}
