#pragma once

#include "common/output/Remise.h"
#include "common/sessions/Vue.h"
#include "platform/Base.h"
#include "timetable/reports/PeriodeNotes.h"

#include <QObject>

#include <functional>

class PanneauStatistiques;
class Pupitre;
class QCheckBox;
class QComboBox;
class QLabel;

// The room of the timetable window for the reports that become letters: the frame "Notes :" of the attendance mode with its
// notes and summaries, the optional courses and the questionnaire.
class ActesNotes : public QObject
{
public:
    // What the user chose for printing.
    struct Destination
    {
        bool en_fichier, avec_mail;
    };

    ActesNotes(Pupitre& pupitre, std::function<Destination()> destination);

private:
    void Offrir_Notes();
    void Offrir_Lettres();
    void Generer_Notes(Qt::KeyboardModifiers touches = {});
    Empreinte Marque() const;
    void Lister_Notes();
    void Rapport_Presences();
    void Remettre_Page();
    void Parler_Francais(Remise& remise, bool presences) const;
    void Cours_Optionnels();
    void Questionnaire();
    bool Classe_Montree();
    Remise Preparer(const Vue& vue, const QString& modele) const;
    QString Envoyer(const Remise& remise) const;
    QString Titre_Notes() const;

    Pupitre& pupitre;
    PanneauStatistiques& panneau;
    const std::function<Destination()> destination;
    QComboBox* choix_periode = nullptr;
    QLabel *Legende_Presences = nullptr, *Legende_Etudiants = nullptr;   // of the figures, on the page as well
    QCheckBox *toutes_les_classes = nullptr, *modifier_lettre;
    Empreinte montree;       // of the file when the grid was filled
    Vue notee;               // whose notes the list holds: the window may show somebody else by the time they are sent
    PeriodeNotes periode;    // … and of which days
    int pages_remises = 0;   // of that list
};
