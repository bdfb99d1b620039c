#include "timetable/conflicts/SeancesPrevues.h"

#include <algorithm>

namespace
{
std::vector<SeanceDeDate> Lire_Datees(const Base& base, const char* table, const Semaine& semaine)
{
    std::vector<SeanceDeDate> seances;
    const bool est_rattrapage = std::string_view(table) == "Ratrap";
    const auto [premier, dernier] = std::minmax_element(semaine.dates.begin(), semaine.dates.end());
    if (!premier->isValid())
        return seances;
    const QString sql = QStringLiteral("SELECT %1, `DateX`, %3 FROM `%2` WHERE `DateX` BETWEEN ? AND ? ORDER BY rowid");
    for (const Ligne& ligne :
        base.Lire(sql.arg(ColonnesSeance::Liste(), QString::fromUtf8(table), est_rattrapage ? "`ControlC`" : "0"), {*premier, *dernier})) {
        const Position position = Position::De_Code(ligne.Texte(1));
        if (semaine.Contient(position) && semaine.Date(position) == ligne.Date(QStringLiteral("DateX")))
            seances.push_back(
                {ligne.Texte(0), position, ColonnesSeance::Lire(ligne), ligne.Vrai(ligne.Position(QStringLiteral("DateX")) + 1)});
    }
    return seances;
}
}

SeancesPrevues::SeancesPrevues(std::shared_ptr<const Semestre> semestre, const Semaine& semaine) : semestre(std::move(semestre))
{
    for (const auto& [cle, ecriture] : semaine.a_ecrire) {
        if (cle.table != Ecriture::Emplois || cle.tranche != this->semestre->Tranche_Du(cle.position.jour))
            continue;
        touchees.insert({Base::Plier(cle.classe), cle.position.Code()});
        if (ecriture.seine)
            ajoutees.push_back({{cle.classe, cle.position, ecriture.seine->Horaire()}, *ecriture.seine});
    }
}

bool SeancesPrevues::Nomme(const Seine& seine, const QString& classe, const Qui& qui)
{
    if (qui.genre == Semestre::Classe)
        return Base::Egaux(classe, qui.nom);
    if (qui.genre == Semestre::Matiere)
        return std::ranges::any_of(
            seine.Forme().Parties(), [&](const Partie& partie) { return Base::Egaux(seine.Matiere(partie.bloc), qui.nom); });
    return qui.genre == Semestre::Enseignant ? seine.Nomme_Enseignant(qui.nom) : seine.Nomme_Salle(qui.nom);
}

template <typename F>
std::vector<SeancesPrevues::Prise> SeancesPrevues::Choisir(const std::optional<Qui>& qui, F convient) const
{
    std::vector<Prise> prises;
    const auto examiner = [&](int ligne) {
        const Semestre::Seance& seance = (*semestre)[ligne];
        if (convient(seance) && (touchees.isEmpty() || !touchees.contains({Base::Plier(seance.classe), seance.position.Code()})))
            prises.push_back({seance.classe, seance.position, ligne});
    };
    if (qui)
        for (const int ligne : semestre->De(qui->genre, qui->nom))
            examiner(ligne);
    else
        for (int ligne = 0; ligne < int(semestre->Seances().size()); ++ligne)
            examiner(ligne);

    for (int a = 0; a < int(ajoutees.size()); ++a) {
        const auto& [seance, seine] = ajoutees[size_t(a)];
        if (convient(seance) && (!qui || Nomme(seine, seance.classe, *qui)))
            prises.push_back({seance.classe, seance.position, ~a});
    }
    return prises;
}

std::vector<SeancesPrevues::Prise> SeancesPrevues::Occupations(const std::optional<Qui>& qui, int jour, const Creneau& creneau) const
{
    return Choisir(qui, [&](const Semestre::Seance& seance) {
        return seance.position.jour == jour && seance.horaire && creneau.Chevauche(*seance.horaire);
    });
}

std::vector<SeancesPrevues::Prise> SeancesPrevues::De(const Qui& qui) const
{
    return Choisir(qui, [](const Semestre::Seance&) { return true; });
}

std::vector<SeancesPrevues::Prise> SeancesPrevues::A_La_Place(const std::optional<Qui>& qui, const Position& position) const
{
    return Choisir(qui, [&](const Semestre::Seance& seance) { return seance.position == position; });
}

Seine SeancesPrevues::Lire(const Prise& prise) const
{
    return prise.numero < 0 ? ajoutees[size_t(~prise.numero)].seine : semestre->Lire(prise.numero);
}

std::optional<Seine> SeancesPrevues::Stockee(const QString& classe, const Position& position) const
{
    const int ligne = semestre->Trouver(classe, position);
    return ligne < 0 ? std::nullopt : std::optional(semestre->Lire(ligne));
}

bool SeanceDeDate::Chevauche(int jour, const Creneau& creneau) const
{
    const std::optional<Creneau> horaire = seine.Horaire();
    return position.jour == jour && horaire && horaire->Chevauche(creneau);
}

std::vector<SeanceDeDate> Rattrapages_Prevus(const Base& base, const Semaine& semaine)
{
    std::vector<SeanceDeDate> seances = Lire_Datees(base, "Ratrap", semaine);
    for (const auto& [cle, ecriture] : semaine.a_ecrire) {
        if (cle.table != Ecriture::Ratrap)
            continue;
        std::erase_if(
            seances, [&cle = cle](const SeanceDeDate& s) { return s.position == cle.position && Base::Egaux(s.classe, cle.classe); });
        if (ecriture.seine)
            seances.push_back({cle.classe, cle.position, *ecriture.seine, ecriture.Controlc});
    }
    return seances;
}

std::vector<SeanceDeDate> Absences_De_La_Semaine(const Base& base, const Semaine& semaine)
{
    return Lire_Datees(base, "Abscence", semaine);
}
