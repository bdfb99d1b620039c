#pragma once

#include "common/run/Contexte.h"
#include "controls/week/Seance.h"
#include "timetable/attendance/PartsPointees.h"

class Pupitre;

// Asks at the pointer which part of a lesson is made up. Nothing when a menu is closed without a choice.
std::optional<std::vector<int>> Demander_Part(QWidget* fenetre, const Textes& textes, const Seine& lecon);

// The marks that the user makes on a session of the attendance mode: asks which part of it is meant, records it at once, shows it.
class ActesPointage
{
public:
    // `passer` goes on to a week that has begun since: true when the click was for the one before.
    // `valider` stores the make-up sessions that wait, and gives whether it could.
    ActesPointage(Pupitre& pupitre, std::function<bool()> passer, std::function<bool()> valider);

private:
    void Repondre(const Position& place, Seance::Demande demande);
    void Conseiller();   // the tooltips of the cells tell the gestures

    bool Attend(const Position& place) const;   // for "Valider"
    void Relire_Marques();                      // the cells stay as they are edited

    // Stores marks at once, when all questions are answered. The session that they are about can't wait any longer then: "Annuler" would
    // leave them without it. False when it could not be stored.
    bool Enregistrer(const Cible& cible, const std::function<void()>& marquer);
    void Verifier(const Cible& cible) const;   // Erreur when another station has changed the session since the click

    void Appeler(const Cible& cible);
    void Noter_Retard(const Cible& cible);
    void Noter_Absence(const Cible& cible);
    void Retirer_Absence(const Position& place, bool demander = true);
    void Dire_Salles_Prises(const std::vector<SeanceDeDate>& seances) const;
    QStringList Absents(const Position& place) const;
    void Oublier_Absences(const Position& place, const QStringList& absents) const;
    void Presence(const Cible& cible);
    void Dire_Conge(const Cible& cible);   // once for each date
    void Dire_La_Part(const Cible& cible, const QStringList& enseignants, bool collegues = false) const;
    bool Confirmer_Seconde_Presence(const Attendu& lui) const;
    void Retirer(const QString& table, const Constats::Marques& marques, const Position& place, const QString& question);
    bool Rouvrir_Appel(const Position& place, const QStringList& matieres = {});
    void Absence_Globale(const Cible& cible);

    Pointages Ecrire() const { return {contexte.base, contexte.utilisateur.Niveau()}; }
    // What is held in the week that is meant; nothing when nothing is to be recorded. What isn't held on a date is noted after a question.
    std::optional<Tenue> Choisir_Tenue(
        const Position& place, const std::vector<SeanceDeDate>& seances, const Constats::Marques* marques) const;
    // What is held, or else the group that the user chooses; none when he closes the menu.
    std::vector<int> Choisir_Blocs(const Cible& cible, bool classe_entiere = false) const;
    std::optional<QStringList> Choisir_Enseignants(const QStringList& proposes, const QStringList& notes, bool presents) const;
    bool Peut_Retirer(const QString& question) const;
    QString Question_Presence(const QStringList& enseignants) const;
    QString Nommer(const QStringList& enseignants) const;
    void Signaler(const QString& texte) const;
    void Signaler(Numerote raison, const QString& enseignant = {}) const;   // why a click did nothing

    Pupitre& pupitre;
    std::function<bool()> passer, valider;
    Contexte& contexte;
    const Vue& vue;
    QWidget* fenetre;
    Empreinte lue;   // of the file when the clicked session was read
    QSet<QDate> conges_dits;
};
