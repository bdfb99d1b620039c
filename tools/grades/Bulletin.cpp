#include "tools/grades/Bulletin.h"

#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "tools/grades/Fiche.h"

namespace Notes
{
namespace
{
std::array<Note, 3> Moyennes_Classe(const std::vector<Note>& moyennes)
{
    if (moyennes.empty())
        return {};
    const auto [plus_basse, plus_haute] = std::ranges::minmax(moyennes);
    double somme = 0;
    for (const Note& moyenne : moyennes)
        somme += *moyenne;
    return {plus_basse, En_Centiemes(somme / double(moyennes.size()) / 100), plus_haute};
}

// "MATHS" of who has changed class is "Maths" here.
void Nommer_Comme_La_Classe(std::vector<Releve>& releves)
{
    std::map<QString, std::map<QString, int>> noms;
    for (const Releve& releve : releves)
        ++noms[Base::Plier(releve.Matiere)][releve.Matiere];
    for (Releve& releve : releves)
        releve.Matiere = std::ranges::max_element(noms[Base::Plier(releve.Matiere)], {}, &std::pair<const QString, int>::second)->first;
}

// The entry window gives imported marks their weighting and average when it saves them, and drops rows without marks. The card has them
// so before, where nobody has to choose.
void Completer(
    const Base& base, const QString& classe, const Periode& periode, const std::map<int, Poids>& jeux, std::vector<Releve>& releves)
{
    const auto importe = [](const Releve& releve) { return releve.Id_Coeff == 0; };
    std::erase_if(releves, [&](const Releve& releve) { return importe(releve) && !releve.Moy && releve.marques == Marques{}; });
    std::map<QString, Fiche> fiches;
    for (Releve& releve : releves) {
        if (!importe(releve))
            continue;
        const Fiche& fiche = fiches.try_emplace(releve.Matiere, base, classe, periode, Cours{releve.Matiere}).first->second;
        const bool evident = fiche.Poids_Evident(jeux);
        if (evident && !releve.Moy)
            releve.Moy = Calculer_Moyenne(releve.marques, fiche.Poids_Courant());
        if (evident || releve.Moy)
            releve.Id_Coeff = fiche.Poids_Courant().numero;
    }
}

Note Moyenne_Generale(const std::vector<Bulletin::Resultat>& resultats)
{
    double somme = 0, coefficients = 0;
    for (const Bulletin::Resultat& resultat : resultats) {
        somme += resultat.coefficient * resultat.releve.Moy.value_or(0);
        coefficients += resultat.coefficient;
    }
    return coefficients > 0 ? Note(En_Centiemes(somme / coefficients / 100)) : Note();
}
}

QStringList Bulletin::Titres()
{
    return {Traduit("Co"), Traduit("Matière"), Traduit("Test"), Traduit("TP"), Traduit("DS"), Traduit("Autre"), Traduit("Exa"),
        Traduit("Moy"), Traduit("Rang"), Traduit("MinC"), Traduit("MoyC"), Traduit("MaxC"), Traduit("Appréciations")};
}

Bulletin Bulletin::Lire(const Base& base, const QString& classe, const Periode& periode, const Etudiant& etudiant)
{
    const std::map<int, Poids> jeux = Lire_Coefficients(base);
    std::map<int, std::vector<Resultat>> par_etudiant;
    std::map<QString, std::vector<Note>> par_matiere;
    std::set<QString> sans_moyenne, anciennes_parts;
    std::map<QString, std::set<double>> coefficients;
    std::map<QString, std::array<int, epreuves>> manquantes;
    std::map<QString, int> notes, sans_note;
    std::map<QString, std::set<std::pair<double, std::array<double, epreuves>>>> ponderations;
    std::vector<Releve> releves = Lire_Releves(base, classe, periode.numero);
    Nommer_Comme_La_Classe(releves);
    for (const Releve& releve : releves)
        if (releve.Moy && jeux.contains(releve.Id_Coeff) && releve.Est_Perime(jeux.at(releve.Id_Coeff)))
            anciennes_parts.insert(releve.Matiere);
    Completer(base, classe, periode, jeux, releves);
    for (Releve& releve : releves) {
        double coefficient = 1;   // also by a weighting set that no longer exists
        if (const auto poids = jeux.find(releve.Id_Coeff); poids != jeux.end()) {
            coefficient = poids->second.Coef;
            releve.marques = poids->second.Retenir(releve.marques);
            // An average that was imported doesn't come from the marks beside it, if there are any.
            const bool importee = releve.Moy
                && (releve.marques == Marques{} || (!anciennes_parts.contains(releve.Matiere) && releve.Est_Perime(poids->second)));
            if (releve.Moy && !importee)
                ponderations[releve.Matiere].emplace(coefficient, poids->second.parts);
            for (size_t e = 0; e < epreuves && !importee; ++e)
                manquantes[releve.Matiere][e] += poids->second.Compte(e) && !releve.marques[e];
        }
        coefficients[releve.Matiere].insert(coefficient);
        ++notes[releve.Matiere];
        par_etudiant[releve.Id_Et].push_back({coefficient, releve});
        if (releve.Moy)
            par_matiere[releve.Matiere].push_back(releve.Moy);
        else if (!jeux.contains(releve.Id_Coeff) || releve.marques != Marques{})
            sans_moyenne.insert(releve.Matiere);
    }

    for (const auto& [matiere, diverses] : ponderations)
        if (diverses.size() > 1)   // somebody has changed class since
            anciennes_parts.insert(matiere);
    for (const auto& [matiere, nombre] : notes)
        if (const int autres = int(par_etudiant.size()) - nombre; 4 * autres <= nombre)   // else it may be an option
            sans_note[matiere] = autres;

    Bulletin bulletin{.classe = classe, .periode = periode, .etudiant = etudiant, .resultats = par_etudiant[etudiant.code]};
    bulletin.sans_moyenne = {sans_moyenne.begin(), sans_moyenne.end()};
    bulletin.anciennes_parts = {anciennes_parts.begin(), anciennes_parts.end()};
    bulletin.coefficients = std::move(coefficients);
    bulletin.manquantes = std::move(manquantes);
    bulletin.sans_note = std::move(sans_note);
    for (Resultat& resultat : bulletin.resultats) {
        const std::vector<Note>& moyennes = par_matiere[resultat.releve.Matiere];
        resultat.classe = Moyennes_Classe(moyennes);
        // Stored ranks are those of the class as it was, if it was ranked at all: somebody may have left it since, or joined it.
        if (resultat.releve.Moy)
            resultat.releve.rang = Rangs(moyennes)[size_t(std::ranges::find(moyennes, resultat.releve.Moy) - moyennes.begin())];
    }
    bulletin.moyenne = Moyenne_Generale(bulletin.resultats);
    std::vector<Note> moyennes{bulletin.moyenne};
    for (const auto& [code, resultats] : par_etudiant)
        if (code != etudiant.code)
            moyennes.push_back(Moyenne_Generale(resultats));
    bulletin.rang = Rangs(moyennes).front();
    return bulletin;
}

std::vector<QStringList> Bulletin::Lignes(const Noms& noms) const
{
    std::vector<QStringList> lignes;
    for (const auto& [coefficient, releve, classe] : resultats) {
        QStringList ligne{Nombres::Montrer(coefficient), noms.Traduire_Nom(releve.Matiere, Noms::Matiere)};
        for (const Note& note : releve.marques)
            ligne << Texte_Note(note);
        ligne << Texte_Note(releve.Moy) << Texte_Rang(releve.rang);
        for (const Note& note : classe)
            ligne << Texte_Note(note);
        lignes.push_back(ligne << Texte_Appreciation(releve.Apprecia));
    }
    return lignes;
}
}
