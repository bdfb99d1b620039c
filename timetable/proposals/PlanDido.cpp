#include "timetable/proposals/PlanDido.h"

#include "platform/Nombres.h"

#include <algorithm>

namespace
{
// By "runs every week", then by "two groups".
constexpr CodeSemaine codes[2][2]
    = {{CodeSemaine::Semaines_AB, CodeSemaine::AB_Deux_Groupes}, {CodeSemaine::Entiere, CodeSemaine::Deux_Groupes}};

// Both are texts, and go downwards as texts: "90" comes before "180", an empty one last.
bool Passe_Avant(const LigneEtude& a, const LigneEtude& b)
{
    return std::pair(Base::Plier(a.PrefDJ), Base::Plier(a.Duree)) > std::pair(Base::Plier(b.PrefDJ), Base::Plier(b.Duree));
}
}

int LigneDido::Duree() const
{
    const int minutes = Nombres::Entier(etude.Duree);
    return minutes > 0 && minutes < Creneau::minuit ? minutes : 0;
}

Seine LigneDido::Seance(const QString& enseignant) const
{
    Seine seine;
    seine.Poser_Forme(codes[etude.TSemaine][etude.Groupes]);
    seine.Poser_Bloc(0, {etude.Module, etude.Salle, {enseignant}});
    seine.Poser_Classe(classe);
    seine.Poser_Type(etude.Type);
    seine.Poser_Commune(etude.Communs);
    if (Duree() > 0)
        seine.Poser_Duree(Duree());
    return seine;
}

bool LigneDido::Se_Partage(const Seine& seine) const
{
    const Seine sienne = Seance(etude.Enseignants[0]);
    const QStringList nommes = affectee ? QStringList(etude.Enseignants[0]) : etude.Nommes();
    return etude.Communs && seine.Est_Commune() && seine.Horaire() && seine.Forme().code == sienne.Forme().code
        && Base::Egaux(seine.Matiere(), etude.Module) && seine.Numero_Type() == etude.Type
        && (etude.Salle.isEmpty() || Base::Egaux(seine.Salle(), etude.Salle)) && (Duree() == 0 || seine.Horaire()->duree == Duree())
        && (nommes.isEmpty() || nommes.contains(seine.Enseignant(), Qt::CaseInsensitive));
}

PlanDido PlanDido::Charger_Dido_Classe(const PlansEtudes& plans, const Cadre& cadre, const QString& classe, const QString& categorie)
{
    std::vector<LigneEtude> etudes = plans.Plan(categorie, cadre.periode);
    for (LigneEtude& etude : etudes)
        if (const QStringList affectes = plans.Affectes(etude.Module, classe); !affectes.isEmpty())
            etude.Enseignants[0] = affectes.first();
    PlanDido plan;
    plan.Ajouter(std::move(etudes), cadre, classe);
    for (LigneDido& ligne : plan.lignes)
        ligne.affectee = !plans.Affectes(ligne.etude.Module, classe).isEmpty();
    return plan;
}

PlanDido PlanDido::Charger_Dido_Enseignant(
    const PlansEtudes& plans, const Cadre& cadre, const QString& enseignant, const std::function<QString(const QString&)>& categorie_de)
{
    PlanDido plan;
    const std::vector<Affectation> affectations = plans.Affectations(enseignant);
    if (affectations.empty())
        return plan;
    const Affectation& affectation = affectations.front();
    for (const QString& affectee : affectation.Classes) {
        const QString classe = affectee.trimmed();
        std::vector<LigneEtude> etudes = plans.Plan(categorie_de(classe), cadre.periode);
        std::erase_if(etudes, [&](const LigneEtude& etude) { return !Base::Egaux(etude.Module, affectation.Matiere); });
        for (LigneEtude& etude : etudes)
            etude.Enseignants[0] = enseignant;
        plan.Ajouter(std::move(etudes), cadre, classe);
    }
    return plan;
}

void PlanDido::Ajouter(std::vector<LigneEtude> etudes, const Cadre& cadre, const QString& classe)
{
    std::ranges::stable_sort(etudes, Passe_Avant);
    for (LigneEtude& etude : etudes) {
        if (etude.Type < 0 || etude.Type > cadre.types)
            etude.Type = 0;
        const int nombre = std::max(etude.NombreSS, 0);
        Total_Dido += nombre;
        lignes.push_back({.Ordre = int(lignes.size()) + 1, .classe = classe, .etude = std::move(etude), .reste = nombre});
    }
    if (cadre.scolaire)
        Scinder();
}

// Each round copies every line that still counts several sessions, so that the sessions of a subject stand apart.
void PlanDido::Scinder()
{
    const size_t nombre = lignes.size();
    for (size_t avant = 0; avant != lignes.size();) {
        avant = lignes.size();
        for (size_t rang = 0; rang < nombre; ++rang) {
            if (lignes[rang].reste <= 1)
                continue;
            LigneDido copie = lignes[rang];
            copie.reste = 1;
            --lignes[rang].reste;
            lignes.push_back(std::move(copie));
        }
    }
}

int PlanDido::Compter_Dido() const
{
    int somme = 0;
    for (const LigneDido& ligne : lignes)
        somme += ligne.reste;
    return somme;
}

QString PlanDido::Texte_Compte() const
{
    return QStringLiteral("%1/%2").arg(Total_Dido - Compter_Dido()).arg(Total_Dido);
}

bool PlanDido::Decompter(const std::function<bool(const LigneDido&)>& convient)
{
    const auto ligne = std::ranges::find_if(lignes, [&](const LigneDido& l) { return l.reste > 0 && convient(l); });
    if (ligne == lignes.end())
        return false;
    --ligne->reste;
    return true;
}

void PlanDido::Decompter_Dido(int type, const QString& matiere)
{
    Decompter([&](const LigneDido& ligne) { return ligne.etude.Type == type && ligne.etude.Module == matiere; });
}

// Any type will do, but its own first: else a stored tutorial would stand for the lecture, and be proposed again.
void PlanDido::Decompter_Dido_Seance(const QString& classe, int type, const QString& matiere)
{
    const auto sienne = [&](const LigneDido& ligne) { return Base::Egaux(ligne.classe, classe) && ligne.etude.Module == matiere; };
    if (!Decompter([&](const LigneDido& ligne) { return sienne(ligne) && ligne.etude.Type == type; }))
        Decompter(sienne);
}

// The line just past a rejected one is not looked at for its preferred day.
std::optional<int> PlanDido::Prendre_Ligne_Dido(const QString& jour, int depuis) const
{
    for (const auto& [preference, premier] : {std::pair{jour, depuis + 1}, {QString(), std::max(depuis, 0)}})
        for (int rang = premier; rang < int(lignes.size()); ++rang)
            if (lignes[size_t(rang)].reste > 0 && lignes[size_t(rang)].etude.PrefJ == preference)
                return rang;
    return {};
}
