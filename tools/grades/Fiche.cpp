#include "tools/grades/Fiche.h"

#include "common/school/PlansEtudes.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace Notes
{
namespace
{
// One value, as the user has it, as he had read it and as it is stored now. False when he and somebody else have both changed it.
template <typename T>
bool Concilier(T& saisi, const T& lu, const T& stocke)
{
    if (saisi == lu)
        saisi = stocke;
    return stocke == lu || stocke == saisi;
}

bool Concilier(Fiche::Eleve& eleve, const Releve& stocke)
{
    bool accord = Concilier(eleve.appreciation, eleve.lu.Apprecia, stocke.Apprecia);
    for (size_t e = 0; e < epreuves; ++e)
        accord &= Concilier(eleve.marques[e], eleve.lu.marques[e], stocke.marques[e]);
    eleve.lu = stocke;
    return accord;
}

// " : Test 12,5 / EX 10,0": what waits for a student.
QString Tapees(const Fiche::Eleve& eleve)
{
    QStringList tapees;
    for (size_t e = 0; e < epreuves; ++e)
        if (eleve.marques[e] && eleve.marques[e] != eleve.lu.marques[e])
            tapees << Fiche::Titres()[Fiche::Test + int(e)] + ' ' + Texte_Note(eleve.marques[e]);
    return tapees.isEmpty() ? QString() : " : " + tapees.join(" / ");
}

// The weighting set that a subject without marks starts with: the first that has the coefficient of its record, 0 for none.
int Jeu_De_La_Fiche(const Base& base, const std::map<int, Poids>& jeux, const QString& classe, int periode, const QString& matiere)
{
    if (classe.isEmpty() || matiere.isEmpty())
        return 0;
    const QVariant coefficient = Coefficient_Matiere(base, matiere, classe, periode);
    const auto jeu = std::ranges::find(jeux, coefficient.toDouble(), [](const auto& numerote) { return numerote.second.Coef; });
    return coefficient.isNull() || jeu == jeux.end() ? 0 : jeu->first;
}
}

QStringList Fiche::Titres()
{
    return {Traduit("N°"), Traduit("Code"), Traduit("Nom Prénom"), Traduit("Test"), Traduit("TP"), Traduit("DS"), Traduit("Autre"),
        Traduit("EX"), Traduit("Moy"), Traduit("Rang"), Traduit("Appréciations")};
}

Fiche::Fiche(const Base& base, QString classe, Periode periode, Cours cours, int choisi)
    : classe(std::move(classe)), periode(std::move(periode)), cours(std::move(cours))
{
    Relire(base);
    if (!this->cours.matiere.isEmpty())
        for (const Ligne fiche : base.Lire("SELECT `Ident` FROM `Matière` WHERE `Nom`=?", {this->cours.matiere}))
            fiches_matiere << fiche.Texte(0);
    const std::map<int, Poids> jeux = Lire_Coefficients(base);
    const int de_la_fiche = Jeu_De_La_Fiche(base, jeux, this->classe, this->periode.numero, this->cours.matiere);
    for (const int numero : {Poids::premier, de_la_fiche, poids_lu})
        Peser(jeux, numero);
    if (poids_lu == 0) {   // no mark is stored
        poids_lu = poids.numero;
        Peser(jeux, choisi);
    }
    Comparer_A_La_Fiche(jeux, de_la_fiche);
}

void Fiche::Peser(const std::map<int, Poids>& jeux, int numero)
{
    if (const auto jeu = jeux.find(numero); jeu != jeux.end())
        poids = jeu->second;
}

void Fiche::Comparer_A_La_Fiche(const std::map<int, Poids>& jeux, int de_la_fiche)
{
    poids_de_la_fiche.reset();
    if (jeux.contains(de_la_fiche) && Coefficient_Enregistre() != 0)
        for (const auto& [numero, jeu] : jeux)
            if (jeu.Coef == jeux.at(de_la_fiche).Coef && jeu.parts == poids.parts)
                poids_de_la_fiche = jeu;
}

std::optional<Poids> Fiche::Poids_Propose() const
{
    constexpr int livres = 18;   // every school has these with 2 and 3, too: who took one of those has chosen it
    const bool choisi = poids.Coef != 1 && poids.numero <= livres;
    const bool autre = poids_de_la_fiche && poids_de_la_fiche->Coef != poids.Coef && poids_de_la_fiche->parts == poids.parts;
    return autre && !choisi ? poids_de_la_fiche : std::nullopt;
}

int Fiche::Coefficient_Enregistre() const
{
    std::map<int, int> porteurs;
    for (const Eleve& eleve : eleves)
        if (eleve.lu.marques != Marques{})
            ++porteurs[eleve.lu.Id_Coeff];
    return Poids_Commun(porteurs);
}

bool Fiche::Poids_Evident(const std::map<int, Poids>& jeux) const
{
    if (Coefficient_Enregistre() == poids.numero)
        return true;
    std::array<bool, epreuves> notees{};
    for (const Eleve& eleve : eleves) {
        if (eleve.lu.Id_Coeff != 0 && eleve.lu.Id_Coeff != poids.numero)
            return false;
        for (size_t e = 0; eleve.lu.Id_Coeff == 0 && e < epreuves; ++e)
            notees[e] |= eleve.lu.marques[e].has_value();
    }
    return poids.Compte_Juste(notees) && std::ranges::none_of(jeux, [&](const auto& numerote) {
        const Poids& autre = numerote.second;
        return autre.Coef == poids.Coef && autre.parts != poids.parts && autre.Compte_Juste(notees);
    });
}

Fiche::Vides Fiche::Epreuves_Vides(const std::map<int, Poids>& jeux) const
{
    std::array<bool, epreuves> notees{};
    Vides vides;
    for (size_t e = 0; e < epreuves; ++e) {
        notees[e] = std::ranges::any_of(eleves, [&](const Eleve& eleve) { return poids.Compte(e) && eleve.marques[e]; });
        if (poids.Compte(e) && !notees[e])
            vides.epreuves << Titres()[Test + int(e)];
    }
    if (vides.epreuves.isEmpty() || std::ranges::count(notees, true) == 0)
        return {};
    const auto jeu = std::ranges::find_if(
        jeux, [&](const auto& numerote) { return numerote.second.Coef == poids.Coef && numerote.second.Compte_Juste(notees); });
    vides.autre_poids = jeu == jeux.end() ? 0 : jeu->first;
    return vides;
}

// Lays what the user has changed over what is stored now. Students keep their order until a newcomer comes between two.
Fiche::Bilan Fiche::Relire(const Base& base)
{
    const std::vector<Etudiant> etudiants = Lire_Etudiants(base, classe);
    std::map<int, Releve> stockes;
    for (const Releve& releve : Lire_Releves(base, classe, periode.numero, cours.matiere))
        stockes.emplace(releve.Id_Et, releve);

    Bilan bilan;
    const int poids_vu = Coefficient_Enregistre();
    const Fiche avant = *this;
    std::erase_if(eleves, [&](const Eleve& eleve) {
        const bool parti = std::ranges::count(etudiants, eleve.etudiant.code, &Etudiant::code) == 0;
        if (parti && eleve.Modifie())
            bilan.depasses << avant.Nommer(eleve.etudiant);
        if (parti)
            bilan.partis << avant.Nommer(eleve.etudiant) + Tapees(eleve);
        return parti;
    });
    for (const Etudiant& etudiant : etudiants) {
        const auto connu = std::ranges::find(eleves, etudiant.code, [](const Eleve& eleve) { return eleve.etudiant.code; });
        if (connu == eleves.end() && !avant.eleves.empty())
            bilan.arrives << etudiant.nom;
        Eleve& eleve = connu == eleves.end() ? eleves.emplace_back() : *connu;
        // A copy that was brought back frees the number of who came after it, and the next newcomer gets it.
        const bool renomme = eleve.Modifie() && !Base::Egaux(eleve.etudiant.nom, etudiant.nom);
        const QString qui = renomme ? eleve.etudiant.nom + " / " + etudiant.nom : avant.Nommer(etudiant);
        eleve.etudiant = etudiant;
        if (!Concilier(eleve, stockes[etudiant.code]) || renomme)
            bilan.depasses << qui;
    }
    Placer_Les_Nouveaux(etudiants, bilan);
    const std::map<int, Poids> jeux = Lire_Coefficients(base);
    Peser(jeux, poids.numero);   // its shares may have been corrected meanwhile
    if (const int poids_stocke = Coefficient_Enregistre(); poids_stocke != 0) {
        bilan.autre_poids = poids_stocke != poids_vu && poids_stocke != poids.numero;
        if (bilan.autre_poids && poids.numero == poids_lu)   // the user has chosen none
            Peser(jeux, poids_stocke);
        poids_lu = poids_stocke;
    }
    return bilan;
}

Fiche::Bilan Fiche::Charger_Notes(const Base& base)
{
    const Bilan bilan = Relire(base);
    for (Eleve& eleve : eleves) {
        eleve.marques = eleve.lu.marques;
        eleve.appreciation = eleve.lu.Apprecia;
    }
    if (bilan.autre_poids)
        Peser(Lire_Coefficients(base), Coefficient_Enregistre());
    return bilan;
}

void Fiche::Charger_Coefficient(const Base& base, int numero)
{
    const std::map<int, Poids> jeux = Lire_Coefficients(base);
    if (!jeux.contains(numero))
        throw Erreur(Traduit("La pondération %1 n'existe plus.").arg(numero));
    poids = jeux.at(numero);
    classee = false;
}

QString Fiche::Nommer(const Etudiant& etudiant) const
{
    const auto de_ce_nom = [&](const Eleve& eleve) { return Base::Egaux(eleve.etudiant.nom, etudiant.nom); };
    return std::ranges::count_if(eleves, de_ce_nom) > 1 ? QStringLiteral("%1 (%2)").arg(etudiant.nom).arg(etudiant.code) : etudiant.nom;
}

// Newcomers stand among the others, as on the lists that are typed next. Who comes behind them all displaces nobody.
void Fiche::Placer_Les_Nouveaux(const std::vector<Etudiant>& etudiants, Bilan& bilan)
{
    const auto place = [&](const Eleve& eleve) { return std::ranges::find(etudiants, eleve.etudiant.code, &Etudiant::code); };
    if (par_moyenne || std::ranges::is_sorted(eleves, {}, place))
        bilan.arrives.clear();
    if (!bilan.arrives.isEmpty())
        std::ranges::sort(eleves, {}, place);
}

Fiche::Bilan Fiche::Rafraichir(const Base& base)
{
    if (Nb_Modifiees() > 0)
        return {};
    return Charger_Notes(base);
}

void Fiche::Reclasser()
{
    std::ranges::stable_sort(eleves, std::greater(), [this](const Eleve& eleve) { return Calculer_Moyenne(eleve.marques, poids); });
    classee = par_moyenne = true;
}

// A renamed subject is what its record is called.
bool Fiche::Au_Programme(const Base& base)
{
    std::vector<Etudiant> etudiants;
    std::ranges::transform(eleves, std::back_inserter(etudiants), &Eleve::etudiant);
    classe = Nom_Actuel(base, classe, etudiants);
    QStringList noms{cours.matiere};
    for (const Ligne fiche : base.Lire("SELECT `Nom` FROM `Matière` WHERE `Ident` IN (" + fiches_matiere.join(", ") + ")"))
        noms << fiche.Texte(0);
    const std::vector<Cours> siens = Lire_Matieres(base, classe, periode);
    const auto nom = std::ranges::find_first_of(noms, siens, Base::Egaux, {}, &Cours::matiere);
    if (nom == noms.end())
        return false;
    cours.matiere = *nom;
    return true;
}

Fiche::Bilan Fiche::Enregistrer_Notes(Base& base)
{
    Fiche apres = *this;
    Bilan bilan;
    base.Transaction([&] {
        if (!apres.Au_Programme(base))
            throw Erreur(Traduit("Rien n'est enregistré : %1 n'est plus dans l'emploi de %2. Imprimez ces notes avant de les annuler.")
                             .arg(cours.matiere, classe));
        bilan = apres.Relire(base);
        if (bilan.Enregistre())
            bilan.sans_note = apres.Ecrire(base);
    });
    *this = std::move(apres);
    return bilan;
}

QStringList Fiche::Ecrire(Base& base)
{
    const bool avec_rangs = classee || std::ranges::any_of(eleves, [](const Eleve& eleve) { return eleve.lu.rang.has_value(); });
    const std::vector<Note> moyennes = Moyennes();
    const std::vector<Rang> rangs = Rangs(moyennes);
    QStringList sans_note;
    for (size_t n = 0; n < eleves.size(); ++n) {
        const Eleve& eleve = eleves[n];
        const bool moyenne_seule = eleve.lu.Moy > 0 && eleve.lu.marques == Marques{};   // imported without its marks
        if (moyenne_seule && !eleve.Modifie())
            continue;
        if (eleve.marques == Marques{}) {
            if (eleve.lu.Id_N != 0 && !moyenne_seule)   // an empty row would weigh on the report card as a 0
                Supprimer_Releve(base, eleve.lu);
            if (!eleve.appreciation.isEmpty())
                sans_note << Nommer(eleve.etudiant);
            continue;
        }
        const Releve releve{
            .Id_N = eleve.lu.Id_N,
            .Id_Et = eleve.etudiant.code,
            .Matiere = cours.matiere,
            .Id_Coeff = poids.numero,
            .marques = eleve.marques,
            .Moy = moyennes[n],
            .rang = avec_rangs ? rangs[n] : Rang(),
            .Apprecia = eleve.appreciation,
        };
        if (releve != eleve.lu)
            Ecrire_Releve(base, periode.numero, releve);
    }
    Charger_Notes(base);
    const std::map<int, Poids> jeux = Lire_Coefficients(base);
    Comparer_A_La_Fiche(jeux, Jeu_De_La_Fiche(base, jeux, classe, periode.numero, cours.matiere));
    return sans_note;
}

int Fiche::Nb_Modifiees() const
{
    int nombre = 0;
    for (size_t n = 0; n < eleves.size(); ++n)
        for (int colonne = Test; colonne < Nb_Colonnes; ++colonne)
            nombre += Modifiee(int(n), colonne);
    return nombre;
}

int Fiche::Nb_Remplacees() const
{
    int nombre = 0;
    for (const Eleve& eleve : eleves)
        for (size_t e = 0; e < epreuves; ++e)
            nombre += eleve.lu.marques[e] && eleve.marques[e] != eleve.lu.marques[e];
    return nombre;
}

QStringList Fiche::Repeses() const
{
    QStringList noms;
    for (const Eleve& eleve : eleves)
        if (eleve.lu.Moy && eleve.lu.Id_Coeff != poids_lu && eleve.lu.Est_Perime(poids) && eleve.marques == eleve.lu.marques)
            noms << Nommer(eleve.etudiant);
    return noms;
}

bool Fiche::Modifiee(int ligne, int colonne) const
{
    const Eleve& eleve = eleves[size_t(ligne)];
    if (Est_Epreuve(colonne))
        return eleve.marques[Epreuve(colonne)] != eleve.lu.marques[Epreuve(colonne)];
    return colonne == Appreciation && eleve.appreciation != eleve.lu.Apprecia;
}

bool Fiche::A_Valider() const
{
    const std::vector<Rang> rangs = Rangs_Montres();
    for (size_t n = 0; n < eleves.size(); ++n)
        if (const Releve& lu = eleves[n].lu; lu.marques != Marques{} && (lu.Id_Coeff != poids.numero || (classee && lu.rang != rangs[n])))
            return true;
    return Nb_Modifiees() > 0;
}

bool Fiche::Parts_Corrigees() const
{
    return std::ranges::any_of(eleves, [this](const Eleve& eleve) { return eleve.lu.Est_Perime(poids); });
}

std::vector<Note> Fiche::Moyennes() const
{
    std::vector<Note> moyennes;
    for (const Eleve& eleve : eleves)
        moyennes.push_back(Calculer_Moyenne(eleve.marques, poids));
    return moyennes;
}

std::vector<Rang> Fiche::Rangs_Montres() const
{
    return classee ? Rangs(Moyennes()) : std::vector<Rang>(eleves.size());
}

std::vector<QStringList> Fiche::Lignes() const
{
    const std::vector<Note> moyennes = Moyennes();
    const std::vector<Rang> rangs = Rangs_Montres();
    std::vector<QStringList> lignes;
    for (size_t n = 0; n < eleves.size(); ++n) {
        QStringList ligne{QString::number(n + 1), QString::number(eleves[n].etudiant.code), eleves[n].etudiant.nom};
        for (const Note& note : Marques_Montrees(n))
            ligne << Texte_Note(note);
        lignes.push_back(ligne << Texte_Note(moyennes[n]) << Texte_Rang(rangs[n]) << Texte_Appreciation(eleves[n].appreciation));
    }
    return lignes;
}
}
