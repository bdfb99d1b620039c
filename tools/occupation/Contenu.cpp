#include "tools/occupation/Contenu.h"

#include "common/sessions/Moment.h"

namespace Zedara
{
namespace
{
template <typename Liste>
QString Joindre(const Noms& noms, const Liste& enseignants)
{
    QStringList montres;
    for (const QString& nom : enseignants)
        if (!nom.isEmpty())
            montres << noms.Traduire_Nom(nom, Noms::Enseignant);
    return montres.join('/');
}
}

bool Occupant::En_Semaine_B() const
{
    return blocs.front() >= Seine::premier_bloc_B;
}

bool Occupant::Enseignant_Absent() const
{
    return std::ranges::any_of(blocs, [&](int bloc) { return absence.Lire_Bloc(bloc) != Seine::Bloc{}; });
}

QStringList Occupant::Absents() const
{
    QStringList noms;
    for (const int bloc : blocs)
        for (const QString& nom : absence.Lire_Bloc(bloc).enseignants)
            if (!nom.isEmpty())
                noms << nom;
    return noms;
}

QStringList Case::Absentes(const std::function<bool(const Occupant&)>& absence) const
{
    QStringList classes;
    for (const Occupant& occupant : occupants)
        if (absence(occupant))
            classes << occupant.classe;
    return classes;
}

Case Case::De_La_Semaine(int semaine) const
{
    Case tenue = *this;
    for (Occupant& occupant : tenue.occupants)
        std::erase_if(occupant.blocs, [&](int bloc) { return !Se_Tient(occupant.seine.Forme(), bloc, semaine); });
    std::erase_if(tenue.occupants, [](const Occupant& occupant) { return occupant.blocs.empty(); });
    return tenue;
}

std::vector<int> Blocs_En_Salle(const Seine& seine, const QString& salle, const Details& details)
{
    std::vector<int> blocs;
    for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
        const bool de_la_matiere = !details.selon_matiere || Base::Egaux(seine.Matiere(bloc), *details.selon_matiere);
        if (Se_Tient(seine.Forme(), bloc, details.semaine) && de_la_matiere && Base::Egaux(seine.Salle(bloc), salle))
            blocs.push_back(bloc);
    }
    return blocs;
}

// Another lesson in the room stands behind the first, behind "=" where it is there in week B and the first is not.
QString Redaction::Contenu_Case(const std::vector<Occupant>& occupants) const
{
    std::vector<std::pair<const Occupant*, QStringList>> lecons;   // with the classes that share them
    for (const Occupant& occupant : occupants) {
        const auto partagee = std::ranges::find_if(lecons,
            [&](const auto& lecon) { return lecon.first->blocs == occupant.blocs && Contenu(*lecon.first, {}) == Contenu(occupant, {}); });
        if (partagee == lecons.end())
            lecons.push_back({&occupant, {occupant.classe}});
        else
            partagee->second << occupant.classe;
    }
    std::ranges::stable_sort(lecons, {}, [](const auto& lecon) { return lecon.first->En_Semaine_B(); });
    QString texte;
    const Occupant* avant = nullptr;
    for (const auto& [lecon, classes] : lecons) {
        if (!texte.isEmpty())
            texte += lecon->En_Semaine_B() && !Se_Tient(avant->seine.Forme(), avant->blocs.back(), 2) ? " = " : " / ";
        texte += Contenu(*lecon, libelles.Reunir_Classes(classes, classes.size() > 1));
        avant = lecon;
    }
    return texte;
}

QString Redaction::Contenu(const Occupant& occupant, const QString& classes) const
{
    const Seine& seine = occupant.seine;
    const bool responsable = occupant.examen && details.responsable;
    QString texte;
    for (const int bloc : occupant.blocs) {
        const bool semaine_B = bloc >= Seine::premier_bloc_B;
        if (semaine_B && !texte.isEmpty())
            texte += " = ";
        if (details.classe && texte.isEmpty())
            texte = classes + (semaine_B ? QString() : Separateur_Lignes);
        if (details.enseignant)
            texte += (bloc == 0 ? " " : "  ") + Joindre(noms, seine.Lire_Bloc(bloc).enseignants);
        if (responsable)
            texte += ' ' + Joindre(noms, seine.Responsables());
        if (bloc == 0 ? details.enseignant || responsable : !semaine_B && !texte.isEmpty())
            texte += Separateur_Lignes;
        if (details.matiere)   // the subject that was asked for goes without saying
            texte += details.selon_matiere ? " " : " [" + noms.Traduire_Nom(seine.Matiere(bloc), Noms::Matiere) + ']';
    }
    if (const QString& type = types[occupant.Type_Case()].nom; details.type && !occupant.examen && !type.isEmpty())
        texte += " (" + type + ')';
    return texte.isEmpty() ? texte : texte + Separateur_Lignes;
}

QString Redaction::Detail(const std::vector<Occupant>& occupants) const
{
    QStringList lignes;
    for (const Occupant& occupant : occupants) {
        QStringList ligne;
        const bool enseignant = details.enseignant && occupants.size() > 1;
        if (details.classe || !enseignant)
            ligne << noms.Traduire_Nom(occupant.classe, Noms::Classe);
        if (enseignant)
            ligne << noms.Traduire_Nom(occupant.seine.Enseignant(occupant.blocs.front()), Noms::Enseignant);
        lignes << ligne.join('\t');
    }
    return lignes.join("\r\n");
}

QString Nettoyer_Texte(QString texte)
{
    return texte.replace('[', ' ').replace(']', ' ').replace('&', ' ');
}

int Nombre_Parties(const QString& texte)
{
    return std::min(3, int(texte.count('/')) + 1);
}
}
