#pragma once

#include "controls/output/PanneauRapport.h"

// What the list of the statistics panel holds.
enum class Rapport { Aucun, Verification, Charges, Releve, Occupation, Notes, Presences, Absences_Etudiants, Options, Questionnaire };

// The statistics panel of the timetable window. Rooms add their commands to it and show their lists in it.
class PanneauStatistiques : public PanneauRapport
{
    Q_OBJECT

public:
    enum Place { Verification, Charges, Salles, Lettres, Reglages };   // in the column beside the list, from the top

    PanneauStatistiques(const Contexte& contexte, QWidget& fenetre, QWidget& grille);

    void Ajouter(QWidget* commande, Place place);
    void Ajouter_Choix(QWidget* controle, const std::vector<Rapport>& rapports);    // over the list, while it is one of these
    void Ajouter_Option(QWidget* controle, const std::vector<Rapport>& rapports);   // the same under the list

    void Montrer(
        Rapport rapport, const QString& titre, const QStringList& lignes = {}, const QString& sous_titre = {}, const QString& legende = {});
    Rapport Genre() const { return genre; }

    void Ouvrir();                // empty, with every command
    void Permettre(bool oui);     // the commands that read the whole school: not to who came by the notes, until the next opening
    bool Droit_Charges() const;   // the loads and fees of all teachers may be shown

    QString Exporter() override;   // always with a workbook

signals:
    void Ouvert();         // by its button, and after the login: rooms fill their choosers and set their rights
    void Avant_Export();   // rooms write their own files; not sent for a restricted user

private:
    void Lier(QWidget* controle, QBoxLayout& rangee, int rang, const std::vector<Rapport>& rapports);

    Rapport genre = Rapport::Aucun;
    std::array<QWidget*, Reglages + 1> places;
    std::vector<std::pair<QWidget*, std::vector<Rapport>>> lies;
};
