#include "common/sessions/SeancesDonnees.h"

#include "common/sessions/Moment.h"
#include "common/sessions/Partage.h"

int Bloc_Donne(const Seine& seine, const QString& enseignant, int semaine)
{
    const FormeSemaine& forme = seine.Forme();
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (Se_Tient(forme, bloc, semaine) && seine.Enseignant_Du_Bloc(bloc, enseignant))
            return bloc;
    return -1;
}

int Premier_Bloc(const Seine& seine, const Vue& vue)
{
    for (const Partie& partie : seine.Forme().Parties()) {
        const QString matiere = seine.Matiere(partie.bloc).trimmed();
        if (vue.genre == Vue::Matiere ? Base::Egaux(matiere, vue.nom) : !matiere.isEmpty() && Partage::Est_Montre(vue, seine, partie.bloc))
            return partie.bloc;
    }
    return 0;
}

int Type_Du_Bloc(const Seine& seine, int bloc)
{
    return bloc < Seine::premier_bloc_B ? seine.Numero_Type() : seine.Type_Semaine_B();
}

Seine De_La_Semaine(Seine seine, int semaine)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (!Se_Tient(seine.Forme(), bloc, semaine))
            seine.Poser_Bloc(bloc, {});
    return seine;
}

std::vector<SeancesDonnees::Part> SeancesDonnees::Ajouter(int tranche, const Position& position, const Seine& seine)
{
    std::vector<Part> parts;
    const std::optional<Creneau> horaire = seine.Horaire();   // a row without a start can't be compared
    for (const int semaine : {1, 2}) {
        const int bloc = Bloc_Donne(seine, enseignant, semaine);
        if (bloc < 0 || (horaire && !connues.insert({tranche, position.jour, horaire->debut, semaine}).second))
            continue;
        if (!parts.empty() && parts.back().bloc == bloc)
            parts.back().alternee = false;
        else
            parts.push_back({bloc, Type_Du_Bloc(seine, bloc)});
    }
    return parts;
}
