#pragma once

#include "convocation/filling/Remplissage.h"
#include "convocation/questionnaire/Statistiques.h"
#include "platform/Page.h"

namespace Convocation
{
// One page of a questionnaire, drawn, with the places of its answers in the twips of that Page.
struct Feuillet
{
    Page page;
    std::vector<QRect> cases = {};   // four for each subject, or for each general question
    QRect Position_Remarque = {};    // empty where there is none
    QRect texte = {};                // all that is drawn
};

// The filled questionnaire of a class: a page for each question about the subjects, then that of the general questions.
// The answer boxes are found in the letter as it is laid out, so a school may give its template any design.
class Questionnaire
{
public:
    Questionnaire(const QString& classe, const QStringList& lignes, LettreRemplie remplie);

    QString classe;
    QStringList matieres;   // those that a stored sheet has room for

    int Nbr_Tableaux() const { return remplie.Nbr_Tableaux(); }   // also the rank of the page of general questions
    int Nombre_Cases(int page) const { return int(Reperer_Cases(page).size()); }

    // The answer boxes are left blank, for controls to lie over them.
    // With statistics, their figures stand in the answer boxes, and room is left for a chart below.
    Feuillet FormPreviewPage(int page, const Statistiques* statistiques = nullptr) const;

private:
    std::pair<size_t, size_t> Blocs_De(int page) const;   // the first, and the one behind the last
    std::vector<Place> Reperer_Cases(int page) const;
    std::vector<Place> Placer_Cases_Reponses(size_t debut, size_t fin) const;
    std::vector<Place> Placer_Generales(size_t debut, size_t fin) const;

    LettreRemplie remplie;
};
}
