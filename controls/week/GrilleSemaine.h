#pragma once

#include "controls/look/LblRotateAngle.h"
#include "controls/week/DecorGrille.h"
#include "controls/week/Seance.h"

class QLabel;
class QPushButton;
class QScrollArea;
class ZoneMarque;

// All that a grid is drawn with, besides its sessions.
struct Disposition
{
    Plan plan;
    Mesures mesures;
    Decor decor;
    AffichageSeance seances;   // gets the scale of the grid
    Seance::Droits droits;
};

// The week grid: day names, hours, lines and sessions. It shows a Semaine where a Plan tells and says what the user does
// with it; it changes no session. The sessions fill a high window, and scroll under the day names in a low one.
class GrilleSemaine : public QWidget
{
    Q_OBJECT

public:
    explicit GrilleSemaine(QWidget* parent = nullptr);

    void Disposer(const Disposition& disposition);
    void Montrer(const Semaine& semaine, bool marques = true);
    void Marquer(const decltype(Semaine::icones)& icones);   // other marks, until the next ones
    // A click on a mark takes it away, a click where one would stand sets it. `offerte` is what is set, nothing: no clicks.
    void Offrir_Marques(Icone offerte, const QString& bulle_marquee, const QString& bulle_libre);
    void Montrer_Horaire(int jour);      // number on the button that changes the hours
    void Permettre_Horaires(bool oui);   // … which can be pressed
    void Decaler_Rangees(int twips);     // every second row stands out by so much: what lies under another session comes to sight

    void Choisir(const std::optional<Position>& place);   // the selected session
    void Oublier();                                       // the selection and the revealed places, when another week is shown
    std::optional<Position> Choisie() const { return choisie; }
    std::optional<Position> Sous(const QPoint& ecran) const;   // the session under the pointer
    ::Seance& Seance_De(const Position& place) { return *seances[Rang(place)]; }
    // The session that is in no place of the grid can be dragged into it. Its own place shows while there is such a session, once the
    // window has put it somewhere: a mere picture of the week has none.
    Seance* Seance_Flottante() const { return flottante; }
    QWidget* Place_Flottante() const { return flottante->parentWidget(); }
    QColor Couleur_Conge() const { return conge.ForeColor; }   // of the large word over a holiday, which the user may choose
    QSize Taille() const;                                      // of the whole grid, nothing scrolled
    std::pair<int, int> Bords() const;                         // left and right end of the days

signals:
    void Pressee(Position place, Qt::MouseButton bouton, Qt::KeyboardModifiers touches);
    void Demandee(std::optional<Position> place, Seance::Demande demande);   // no place: the floating session
    void Duree_Pressee(Position place);
    void Duree_Relachee();
    void Marque_Pressee(Position place);
    void Duree_Demandee(Position place, int minutes);                 // drawn or keyed to another length
    void Deposee(std::optional<Position> depart, Position arrivee);   // no start: the floating session
    void Heure_Pressee(int rangee, Qt::KeyboardModifiers touches);    // start of a row
    void Horaire_Suivant();

protected:
    void showEvent(QShowEvent*) override;
    void resizeEvent(QResizeEvent*) override;
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    size_t Rang(const Position& place) const { return size_t(semaine.Colonne(place.jour) * Semaine::rangees + place.rangee - 1); }
    Position Place(int rang) const { return {semaine.Jour(rang / Semaine::rangees), rang % Semaine::rangees + 1}; }
    void Relier_Seance(int rang);
    void Relier_Glissement(Seance* seance, const std::function<std::optional<Position>()>& depart);
    bool Ajuster_Plan();   // to the sessions and the height; true when it has changed
    void Placer_Tout();
    void Placer_Seances();
    void Placer_Entree();
    void Placer_Marques();
    void Montrer_Flottante();
    void Placer_Heures();
    void Placer_Conges();
    void Placer_Entete();
    void Suivre(const QPoint& ecran);
    void Reveler(const QPoint& point);
    bool Avancer(const ::Seance* depart, int touche);   // an arrow key leads to the next session
    void Colorer_Conges(Qt::MouseButton bouton);

    Disposition disposition;
    Cadre cadre;
    Semaine semaine;
    std::optional<Position> choisie;
    std::array<bool, Semaine::jours * Semaine::rangees> revelees{};   // hidden places that the user has called up
    int decalage = 0;                                                 // of every second row, in twips
    Icone offerte = Icone::Aucune;

    QScrollArea* defilement;
    FondGrille* fond;
    EnteteJours* entete;
    QPushButton* bouton_horaire;
    std::array<Seance*, Semaine::jours * Semaine::rangees> seances;
    std::array<ZoneMarque*, Semaine::jours * Semaine::rangees> marques;
    Seance* flottante;
    std::array<QLabel*, 2 * Semaine::rangees + 2> heures;   // start and end of each row, then of the axis
    std::array<LblRotateAngle*, Semaine::jours> conges;     // the large word over a holiday
    TexteTourne conge;
    QWidget* contour;   // follows the pointer while a session is dragged
    QPoint prise;       // where it was grabbed
};
