#pragma once

#include "controls/week/PeintureSeance.h"

#include <QWidget>

// One session of the grid: shows a Cellule and tells what the user asks for. It changes no session and opens no dialog.
// The one that floats over the grid has the objectName "SeanceTmp".
class Seance : public QWidget
{
    Q_OBJECT
public:
    // What a click asks for.
    enum Demande {
        Saisie,                // the entry dialog
        Emploi_Enseignant,     // the week of the session's teacher
        Rattrapage,            // attendance mode: a make-up session
        Absence_Etudiants,     // … the roll call
        Absence_Enseignants,   // … the absence mark of the teachers
        Retard,                // … a late teacher
        Presence,              // … the teacher was there, or the record taken back
        Absence_Globale,       // … the session did not take place, or the record taken back
    };
    Q_ENUM(Demande)

    // What the user may do with a session.
    struct Droits
    {
        bool Locale = true;        // everybody edits here
        bool Priviligie = false;   // logged in for more
        bool Pointer = true;       // may record absences and presences
    };

    // Keys held during a click.
    struct Touches
    {
        bool Tab = false, Alt = false, Ctrl = false, Maj = false;

        // As they are now. Alt is the left one; the middle button stands for it, because many window managers keep Alt and a
        // click for themselves.
        static Touches Tenues(Qt::MouseButton bouton);
    };

    // Tooltips that tell what a click does: on the session, on its start and its end, on its mark of an absence.
    struct Conseils
    {
        QString seance, debut, fin, absence;
    };

    // What a click on a cell asks for, if anything. `flottante`: the cell is the one that floats over the grid. `sur_absence`: the
    // click is on its mark of an absence.
    static std::optional<Demande> Decider_Clic(const Cellule& cellule, const AffichageSeance& affichage, const Droits& droits,
        const Touches& touches, bool flottante = false, bool sur_absence = false);

    explicit Seance(QWidget* parent = nullptr);

    void Montrer(const Cellule& cellule);
    const Cellule& Montree() const { return cellule; }
    void Regler(const AffichageSeance& affichage);
    void Regler(const Droits& droits) { this->droits = droits; }
    void Conseiller(const Conseils& nouveaux) { conseils = nouveaux; }
    // Place in the grid, in twips. Pixels follow from the scale of the display options.
    void Placer(const QRect& twips);
    const QRect& Place() const { return place; }

    void Selectionner(bool oui);   // the pressed face
    void Marquer(Icone icone);     // the mark over the cell
    const EtatSeance& Etat() const { return etat; }
    const DispositionSeance& Disposition() const;   // what stands where
    std::optional<int> Bloc_Clique() const;         // of the part that was clicked; nothing: it was a key

signals:
    void Pressee(Qt::MouseButton bouton, Qt::KeyboardModifiers touches);   // to be selected
    void Demandee(Seance::Demande demande);

    // Dragging. Positions are those of the pointer on the screen.
    void Glissement_Commence(QPoint ecran);
    void Glissee(QPoint ecran);
    void Deposee(QPoint ecran);
    void Glissement_Abandonne();

    void Duree_Choisie(int minutes);   // by a key, or an empty session or an exam was drawn to another length
    void Duree_Pressee();              // show where the session could go
    void Duree_Relachee();

protected:
    bool event(QEvent* evenement) override;
    void paintEvent(QPaintEvent*) override;
    void mousePressEvent(QMouseEvent* evenement) override;
    void mouseMoveEvent(QMouseEvent* evenement) override;
    void mouseReleaseEvent(QMouseEvent* evenement) override;
    void mouseDoubleClickEvent(QMouseEvent* evenement) override;
    void keyPressEvent(QKeyEvent* evenement) override;
    void focusInEvent(QFocusEvent*) override;
    void focusOutEvent(QFocusEvent* evenement) override;

private:
    enum Geste { Aucun, Clic, Heure, Glissement, Etirement, Duree };
    using Texte = DispositionSeance::Texte;

    bool Flottante() const { return objectName() == QLatin1String("SeanceTmp"); }
    bool Etirable() const { return affichage.Epreuves ? droits.Locale : cellule.Vide(); }
    const Texte* Heure_Sous(const QPoint& point) const;   // the start, length or end under the pointer
    bool Sur_Absence(const QPoint& point) const;
    QString Bulle(const QPoint& point) const;
    void Cliquer(Qt::MouseButton bouton, const std::optional<QPoint>& point = {});   // no point: by a key
    void Cliquer_Heure(const Texte* heure);
    void Etirer(const QPoint& point);
    void Abandonner_Glissement();
    void Changer();   // the layout is made anew

    Cellule cellule;
    AffichageSeance affichage;
    Droits droits;
    Conseils conseils;
    EtatSeance etat;
    QRect place;
    mutable std::optional<DispositionSeance> disposition;

    Geste geste = Aucun;
    QPoint depart;
    std::optional<QPoint> clic;
};
