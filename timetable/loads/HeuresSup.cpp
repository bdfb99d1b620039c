#include "timetable/loads/HeuresSup.h"

#include "platform/Nombres.h"

#include <cmath>

namespace
{
// Without what sums of thirds leave over, so that an exact balance is 0.
double Net(double valeur)
{
    return Arrondir_Decimales(valeur, 9);
}

// None for "0", and for a grade that names no kind or one that there is not.
GenreHeures Genre_Du(const FicheGrade& grade)
{
    const int numero = Nombres::Entier(grade.Vers);
    return numero >= int(GenreHeures::C) && numero <= int(GenreHeures::TP) ? GenreHeures(numero) : GenreHeures::Aucun;
}

template <typename R>
auto& Part(R& heures, GenreHeures genre)
{
    return genre == GenreHeures::C ? heures.C : genre == GenreHeures::TD ? heures.TD : heures.TP;
}

// From units of the due load back to hours. A factor of 0 leaves the figure as it is.
double En_Heures(double unites, double facteur)
{
    return facteur == 0 ? unites : unites / facteur;
}

Repartition Affecter_Heures_Sup(GenreHeures genre, double heures)
{
    Repartition payees;
    Part(payees, genre) = heures;
    return payees;
}

Repartition Convertir_Heures_Sup(GenreHeures genre, double unites, const Repartition& facteurs)
{
    return Affecter_Heures_Sup(genre, En_Heures(unites, Part(facteurs, genre)));
}

Repartition Distribuer_Heures_Sup(const Repartition& parts, double heures)
{
    return parts.Somme() == 0 ? parts : parts * (heures / parts.Somme());
}

// The hours that stay once the due load is served, and those among them in which it ended.
struct Reste
{
    Repartition genres;
    double heures;
};

// From its own kind first, then from the others.
Reste Deduire(const Repartition& h, const Repartition& f, double due, GenreHeures genre)
{
    Repartition reste = h;
    double solde = Net(Part(h, genre) - due);
    if (solde >= 0)
        return {reste + Affecter_Heures_Sup(genre, -due), solde};
    Part(reste, genre) = 0;
    for (const GenreHeures autre : {GenreHeures::C, GenreHeures::TD, GenreHeures::TP}) {
        if (autre == genre)
            continue;
        solde = Net(solde + Part(h, autre) * Part(f, autre));
        Part(reste, autre) = solde >= 0 ? En_Heures(solde, Part(f, autre)) : 0;
        if (solde >= 0)
            return {reste, Part(reste, autre)};
    }
    solde *= Part(f, genre);
    return {Affecter_Heures_Sup(genre, solde), solde};
}

Reste Deduire_Des_Cours_Groupes(const Repartition& h, const Repartition& f, double due)
{
    const double x = Net(h.C - due), tout = Net(x + h.TD * f.TD + h.TP * f.TP);
    return x >= 0 ? Reste{{x, h.TD, h.TP}, x} : Reste{{tout, 0, 0}, tout};
}

Reste Deduire_Des_TD_Groupes(const Repartition& h, const Repartition& f, double due)
{
    const double x = Net(h.TD + h.TP * f.TP - due), y = Net(x + h.C * f.C);
    if (x >= 0)
        return {{h.C, x, 0}, x};
    return y > 0 ? Reste{{En_Heures(y, f.C), 0, 0}, En_Heures(y, f.C)} : Reste{{0, y, 0}, y};
}

// No kind is lighter than practicals: a due load that is counted in them is deducted the same way by both methods.
void Deduire_Charge_Due(HeuresSup& sup, GenreHeures genre, const Repartition& effectuee, const Repartition& facteurs, bool groupee)
{
    const Reste reste = !groupee || genre == GenreHeures::TP ? Deduire(effectuee, facteurs, sup.Due, genre)
        : genre == GenreHeures::C                            ? Deduire_Des_Cours_Groupes(effectuee, facteurs, sup.Due)
                                                             : Deduire_Des_TD_Groupes(effectuee, facteurs, sup.Due);
    sup.genres = reste.genres;
    // One kind may fill the due load exactly: the hours of the others are overtime all the same.
    sup.Heures = reste.heures != 0 ? reste.heures : reste.genres.Somme();
}

void Repartir(HeuresSup& sup, const Repartition& effectuee, const FicheGrade& grade, const Bareme& bareme, int methode)
{
    const Repartition unites = bareme.En_Unites(effectuee);
    const GenreHeures du_grade = Genre_Du(grade);
    const bool sans_genre = du_grade == GenreHeures::Aucun;
    const GenreHeures genre = sans_genre ? Indice_Maximum(effectuee) : du_grade;
    sup.genres = unites;
    switch (methode) {
    case HeuresSup::Genre_Du_Grade: sup.genres = Affecter_Heures_Sup(genre, sup.Heures); break;
    case HeuresSup::Genre_Principal: sup.genres = Convertir_Heures_Sup(Indice_Maximum(effectuee), sup.Heures, bareme.facteurs); break;
    case HeuresSup::Genre_Le_Plus_Lourd: sup.genres = Convertir_Heures_Sup(Indice_Maximum(unites), sup.Heures, bareme.facteurs); break;
    case HeuresSup::Au_Prorata: sup.genres = Distribuer_Heures_Sup(unites, sup.Heures); break;
    case HeuresSup::Par_Deduction:
    case HeuresSup::Par_Deduction_Groupee:
        if (sans_genre)
            sup.genres = Convertir_Heures_Sup(genre, sup.Heures, bareme.facteurs);
        else
            Deduire_Charge_Due(sup, genre, effectuee, bareme.facteurs, methode == HeuresSup::Par_Deduction_Groupee);
    }
}

Repartition Manque(const FicheGrade& grade, double heures)
{
    const GenreHeures genre = Genre_Du(grade);
    return genre == GenreHeures::Aucun ? Repartition{heures, heures, heures} / 3 : Affecter_Heures_Sup(genre, heures);
}
}

HeuresSup HeuresSup::Evaluer(const Repartition& effectuee, const FicheGrade& grade, const Bareme& bareme, bool vacataire, int methode)
{
    HeuresSup sup;
    sup.Total = Arrondir_Decimales((vacataire ? effectuee : bareme.En_Unites(effectuee)).Somme());
    sup.Due = vacataire ? 0 : grade.Charge_Due;
    sup.Heures = Net(sup.Total - sup.Due);
    sup.genres = effectuee;
    if (!vacataire)
        Repartir(sup, effectuee, grade, bareme, methode);
    sup.genres = Arrondir_Decimales(sup.Heures > 0 ? sup.genres : Manque(grade, sup.Heures));
    return sup;
}

GenreHeures Indice_Maximum(const Repartition& heures)
{
    const Repartition h = Arrondir_Decimales(heures, 9);
    return h.C > h.TD && h.C > h.TP ? GenreHeures::C : h.TD > h.TP ? GenreHeures::TD : GenreHeures::TP;
}

double Arrondir_Decimales(double valeur, int decimales)
{
    const double echelle = std::pow(10.0, decimales);
    // A decimal half is seldom a binary one: it is made so first. Adding 0 turns −0 into 0.
    const double agrandie = std::nearbyint(valeur * echelle * 1e4) / 1e4;
    return std::nearbyint(agrandie) / echelle + 0.0;
}

Repartition Arrondir_Decimales(const Repartition& heures, int decimales)
{
    return {Arrondir_Decimales(heures.C, decimales), Arrondir_Decimales(heures.TD, decimales), Arrondir_Decimales(heures.TP, decimales)};
}
