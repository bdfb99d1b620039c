#pragma once

#include "common/school/Titres.h"

#include <QLabel>

class QToolButton;

// The strip over the grid: students or seats, whose timetable it is, a free message, and how long it is valid.
class TitreEmploi : public QWidget
{
    Q_OBJECT

public:
    enum Usage { Emplois, Examens };   // the dates of exams cannot be hidden

    explicit TitreEmploi(const Contexte& contexte, Usage usage = Emplois);

    void Montrer(const Titres& titres, const Vue& vue);   // a typed title lasts as long as the name
    void Montrer_Compte(const QString& compte);           // of the study plan, in the place of the students; "" for none
    void Editer_Titre();                                  // asks for another one, which lasts until the next is shown
    void Montrer_Validite(const QDate& debut, const QDate& fin);
    void Montrer_Dates(bool oui);
    void Regler_Police(const QString& famille, bool grande = false);   // of the title; "" for the suite's own
    void Aligner(int gauche, int droite);                              // with the grid below, in pixels

    QString Titre() const { return titre; }
    QString Message() const { return message; }
    void Montrer_Message(const QString& texte);

signals:
    void Dates_Pressees();   // the eye
    void Titre_Presse(Qt::KeyboardModifiers touches);
    void Semaine_Demandee(QDate date, QPoint ecran);   // another week than the one of this date; asked for below the dates

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;
    void resizeEvent(QResizeEvent*) override { Ajuster(); }

private:
    QLayout* Creer_Effectif();
    QLayout* Creer_Titre();
    QLayout* Creer_Validite();
    void Annoncer(const Titres& titres);
    void Editer_Message();
    void Ajuster();

    const Contexte& contexte;
    const Usage usage;
    QDate debut, fin;
    QString titre, detail, message, famille;
    std::tuple<Vue::Genre, QString, QString> lu;   // whose title was read last, and which
    QString places, icone_places;                  // students or seats
    QString Legende_Titre;                         // "Emploi du Temps de:", as it was translated
    int gauche = 0, droite = 0;
    bool grande = false;
    QLabel *texte_effectif, *image_effectif, *texte_courriel, *image_courriel, *mot_avant, *texte_titre, *texte_detail, *texte_message,
        *mot_du, *date_debut, *mot_au, *date_fin, *annee;
    QToolButton* oeil;
    QWidget* sous_titre;            // the line below it
    QLayout *effectif, *validite;   // on its sides
};
