#include "common/school/Calendrier.h"

#include "common/school/Tranches.h"
#include "common/sessions/Moment.h"

#include <QLocale>
#include <QRegularExpression>

#include <algorithm>

namespace
{
// Of two periods that hold the same day, the one that it belongs to.
bool Prime(const Calendrier::Tranche& a, const Calendrier::Tranche& b, int choisie)
{
    return std::tuple(a.Est_Ramadan(), a.Ident == choisie, a.Debut, b.Fin)
        > std::tuple(b.Est_Ramadan(), b.Ident == choisie, b.Debut, a.Fin);
}

std::vector<Calendrier::Tranche> Sans_Ramadan(std::vector<Calendrier::Tranche> tranches, int sauf = 0)
{
    std::erase_if(tranches, [&](const Calendrier::Tranche& t) { return t.Est_Ramadan() && t.Ident != sauf; });
    return tranches;
}

// Each part of a semester that the school has cut begins with the first one. Ramadan may lie between two of them, but no summer: what is
// left of another year's is none of it.
std::vector<Calendrier::Tranche> Comme_Non_Coupes(std::vector<Calendrier::Tranche> semestres)
{
    constexpr int ecart = 45;   // days
    std::ranges::stable_sort(semestres, {}, &Calendrier::Tranche::Debut);
    for (Calendrier::Tranche& t : semestres)
        t.Semestre = Calendrier::Semestre_Entier(semestres, t.Ident);
    for (Calendrier::Tranche& t : semestres)
        for (const Calendrier::Tranche& avant : semestres)
            if (avant.Semestre == t.Semestre && avant.Debut.isValid() && avant.Debut < t.Debut && t.Debut < avant.Fin.addDays(ecart))
                t.Debut = avant.Debut;
    return semestres;
}

// The same as Semestres, of periods that are whole as far as the school tells.
std::map<int, double> Par_Les_Dates(std::vector<Calendrier::Tranche> periodes)
{
    struct Suite   // of periods that are one semester
    {
        QDate debut, fin;
        double jours;
        std::map<int, double> periodes;   // the days of each
    };
    std::map<int, double> parts;
    std::vector<Suite> suites;
    std::vector<double> suivies;   // days of the periods that follow from one day to the next
    double limite = 0;
    std::ranges::sort(periodes, {}, &Calendrier::Tranche::Debut);
    for (const Calendrier::Tranche& t : periodes) {
        parts[t.Ident] = 1;
        const double jours = double(t.Debut.daysTo(t.Fin)) + 1;
        if (!t.Debut.isValid() || !t.Fin.isValid() || jours <= 0)
            continue;
        if (suites.empty() || suites.back().fin.daysTo(t.Debut) > 1)
            suivies.push_back(0);
        suivies.back() += jours;
        suites.push_back({t.Debut, t.Fin, jours, {{t.Ident, jours}}});
        limite = std::max(limite, jours * 1.1);
    }
    // Where each semester was cut, none of the periods is a whole one. Single weeks are no cuts.
    if (suivies.size() > 1 && limite > 8 && std::ranges::max(suivies) <= std::ranges::min(suivies) * 1.1)
        limite = std::ranges::max(suivies);
    // Those that follow most closely are joined first: a few days cut off may be short enough for both neighbours.
    const auto ordre = [](const Suite* suite) { return std::pair(suite[0].fin.daysTo(suite[1].debut), suite[0].jours + suite[1].jours); };
    for (;;) {
        Suite* choisie = nullptr;
        for (size_t rang = 1; rang < suites.size(); ++rang)
            if (Suite* suite = &suites[rang - 1]; ordre(suite).second <= limite && (!choisie || ordre(suite) < ordre(choisie)))
                choisie = suite;
        if (!choisie)
            break;
        choisie->fin = choisie[1].fin;
        choisie->jours += choisie[1].jours;
        choisie->periodes.merge(choisie[1].periodes);
        limite = std::max(limite, choisie->jours * 1.1);
        suites.erase(suites.begin() + (choisie - suites.data()) + 1);
    }
    for (const Suite& suite : suites)
        for (const auto& [numero, jours] : suite.periodes)
            parts[numero] = jours / suite.jours;
    return parts;
}
}

QString Calendrier::Tranche::Nom_Montre(Langue langue) const
{
    if (langue == Langue::Arabe && !Nom_Ar.isEmpty())
        return Nom_Ar;
    // The names that the suite proposes. Whatever else a school calls a period stays.
    static const QRegularExpression propose(QStringLiteral("^(Semestre|Trimestre) (?=\\d+$)"));
    const QRegularExpressionMatch mot = langue == Langue::Anglais ? propose.match(Nom) : QRegularExpressionMatch();
    return mot.hasMatch() ? (mot.captured(1) == "Semestre" ? "Semester " : "Term ") + Nom.mid(mot.capturedEnd()) : Nom;
}

bool Calendrier::Tranche::Est_Ramadan() const
{
    return Base::Egaux(Nom.trimmed(), Tranches::ramadan);
}

std::vector<Calendrier::Tranche> Calendrier::Tranches(const Base& base)
{
    std::vector<Tranche> tranches;
    for (const Ligne ligne :
        base.Lire("SELECT `Ident`, `Tranche`, `Tranche_Ar`, `Debut`, `Fin`, `Semestre` FROM `Tranche` ORDER BY `Ident`, `Debut`"))
        tranches.push_back({
            .Ident = ligne.Entier("Ident"),
            .Nom = ligne.Texte("Tranche"),
            .Nom_Ar = ligne.Texte("Tranche_Ar"),
            .Debut = ligne.Date("Debut"),
            .Fin = ligne.Date("Fin"),
            .Semestre = ligne.Entier("Semestre"),
        });
    return tranches;
}

QString Calendrier::Nom_Tranche(const Base& base, int numero, Langue langue)
{
    const std::vector<Tranche> tranches = Tranches(base);
    const auto trouvee = std::ranges::find(tranches, numero, &Tranche::Ident);
    const QString nom = trouvee == tranches.end() ? QString() : trouvee->Nom_Montre(langue);
    return nom.isEmpty() ? QString::number(numero) : nom;
}

int Calendrier::Periode_De(const std::vector<Tranche>& tranches, const QDate& date, int premier_jour, int choisie)
{
    const auto premiere = [&](auto tient) {
        const Tranche* trouvee = nullptr;
        for (const Tranche& t : tranches)
            if (t.Debut.isValid() && t.Fin.isValid() && tient(t) && (!trouvee || Prime(t, *trouvee, choisie)))
                trouvee = &t;
        return trouvee ? trouvee->Ident : 0;
    };
    if (const int numero = premiere([&](const Tranche& t) { return t.Debut <= date && date <= t.Fin; }))
        return numero;
    if (const int numero = premiere(
            [&](const Tranche& t) { return t.Fin < date && Debut_Semaine(t.Fin, premier_jour) == Debut_Semaine(date, premier_jour); }))
        return numero;
    return premiere([&](const Tranche& t) { return date < t.Debut && Premiere_Semaine(t.Debut, premier_jour) <= date; });
}

int Calendrier::Periode_Courante(const std::vector<Tranche>& tranches, const QDate& jour, int premier_jour, int choisie)
{
    QDate finie;
    for (const Tranche& t : tranches)
        if (t.Fin < jour)
            finie = std::max(finie, t.Fin);
    for (const QDate& date : {jour, finie})
        if (const int numero = Periode_De(tranches, date, premier_jour, choisie))
            return numero;
    const auto premiere = std::ranges::min_element(tranches, {}, &Tranche::Debut);
    return premiere == tranches.end() ? 1 : premiere->Ident;
}

bool Calendrier::Compte_Dans(const std::vector<Tranche>& tranches, int semestre, const QDate& date, int premier_jour)
{
    return Periode_De(Sans_Ramadan(tranches, semestre), date, premier_jour) == semestre;
}

int Calendrier::Semestre_Autour(const std::vector<Tranche>& tranches, int numero)
{
    const auto periode = std::ranges::find(tranches, numero, &Tranche::Ident);
    const bool ramadan = periode != tranches.end() && periode->Est_Ramadan();
    const int autour = ramadan ? Periode_De(Sans_Ramadan(tranches), periode->Debut, 0) : 0;
    return autour ? autour : numero;
}

int Calendrier::Semestre_Entier(const std::vector<Tranche>& tranches, int numero)
{
    const auto suivant = [&](int n) {
        const auto t = std::ranges::find(tranches, n, &Tranche::Ident);
        return t != tranches.end() && t->Semestre > 0 ? t->Semestre : n;
    };
    for (size_t pas = 0; pas < tranches.size(); ++pas)   // a part may have been cut again
        numero = suivant(numero);
    int premier = numero;
    for (int n = suivant(numero); n != numero; n = suivant(n))   // parts that name each other
        premier = std::min(premier, n);
    return premier;
}

bool Calendrier::Meme_Semestre(const std::vector<Tranche>& tranches, int a, int b)
{
    return Semestre_Entier(tranches, Semestre_Autour(tranches, a)) == Semestre_Entier(tranches, Semestre_Autour(tranches, b));
}

std::optional<std::pair<Calendrier::Tranche, Calendrier::Tranche>> Calendrier::Parties_Melees(const std::vector<Tranche>& tranches)
{
    constexpr int permis = 28;   // days
    const std::vector<Tranche> parties = Sans_Ramadan(tranches);
    for (const Tranche& avant : parties)
        for (const Tranche& apres : parties)
            if (avant.Ident != apres.Ident && avant.Contient(apres.Debut)
                && (Meme_Semestre(parties, avant.Ident, apres.Ident) || apres.Debut.daysTo(std::min(avant.Fin, apres.Fin)) > permis))
                return std::pair(avant, apres);
    return {};
}

int Calendrier::Semestre_Du_Plan(const std::vector<Tranche>& tranches, int numero)
{
    const std::vector<Tranche> semestres = Sans_Ramadan(tranches);
    numero = Semestre_Entier(tranches, Semestre_Autour(tranches, numero));
    const auto semestre = std::ranges::find(semestres, numero, &Tranche::Ident);
    if (semestre == semestres.end() || semestre->Debut.daysTo(semestre->Fin) >= 7)
        return numero;
    return 2 * size_t(semestre - semestres.begin()) < semestres.size() ? 1 : 2;
}

std::map<int, double> Calendrier::Semestres(const std::vector<Tranche>& tranches)
{
    const std::vector<Tranche> periodes = Sans_Ramadan(tranches);
    const auto jours = [](const Tranche& t) { return std::max(0.0, double(t.Debut.daysTo(t.Fin)) + 1); };
    std::vector<Tranche> entiers;   // as if none of those had been cut whose parts the school tells
    std::map<int, double> durees;
    for (const Tranche& t : periodes) {
        const int numero = Semestre_Entier(periodes, t.Ident);
        auto entier = std::ranges::find(entiers, numero, &Tranche::Ident);
        if (entier == entiers.end())
            entier = entiers.insert(entier, t);
        entier->Ident = numero;
        entier->Debut = std::min(entier->Debut, t.Debut);
        entier->Fin = std::max(entier->Fin, t.Fin);
        durees[numero] += jours(t);
    }
    const std::map<int, double> des_entiers = Par_Les_Dates(entiers);
    std::map<int, double> parts;
    for (const Tranche& t : periodes) {
        const int numero = Semestre_Entier(periodes, t.Ident);
        parts[t.Ident] = des_entiers.at(numero) * (durees[numero] > 0 ? jours(t) / durees[numero] : 1);
    }
    return parts;
}

int Calendrier::Periodes_De_L_Annee(const std::vector<Tranche>& tranches, int semaines)
{
    const int jours = 7 * semaines;
    std::map<int, std::vector<Tranche>> annees;   // semesters or terms by the autumn of their school year
    size_t nombre = 2;
    for (const Tranche& t : Comme_Non_Coupes(Sans_Ramadan(tranches))) {
        const int automne = t.Debut.addMonths(-7).year();
        std::vector<Tranche>& annee = annees[automne];
        // The last one is often ended on the eve of the next year's first: what lies after May tells nothing.
        const bool longue = t.Debut.daysTo(std::min(t.Fin, QDate(automne + 1, 5, 31))) >= jours / 2;
        if (longue && !annee.empty() && annee.back().Debut < t.Debut && t.Debut < annee.back().Fin)
            annee.clear();   // no terms: a Master's semesters lie beside a Licence's
        else if (longue && (annee.empty() || annee.back().Debut.daysTo(t.Debut) >= jours * 3 / 4))
            annee.push_back(t);
        nombre = std::max(nombre, annee.size());
    }
    return int(nombre);
}

QDate Calendrier::Premiere_Semaine(const QDate& debut, int premier_jour)
{
    const QDate premier = Debut_Semaine(debut, premier_jour);
    return premier.daysTo(debut) < Semaine::jours ? premier : premier.addDays(7);
}

int Calendrier::Ajuster_Periode(const std::vector<Tranche>& tranches, int courante, const QDate& semaine, int premier_jour)
{
    const int numero = Periode_De(tranches, semaine, premier_jour);
    const auto ramadan = std::ranges::find_if(tranches, [&](const Tranche& t) { return t.Ident == numero && t.Est_Ramadan(); });
    if (ramadan != tranches.end())
        return int(ramadan - tranches.begin());
    const auto sienne = [&](const Tranche& t) { return t.Contient(semaine) || Premiere_Semaine(t.Debut, premier_jour) == semaine; };
    if (courante >= 0 && courante < int(tranches.size()) && sienne(tranches[size_t(courante)]))
        return courante;
    const auto trouvee = std::ranges::find_if(tranches, sienne);
    return trouvee == tranches.end() ? -1 : int(trouvee - tranches.begin());
}

int Calendrier::Numero_Semaine(const std::vector<Tranche>& tranches, const QDate& date, int premier_jour)
{
    const std::vector<Tranche> semestres = Comme_Non_Coupes(Sans_Ramadan(tranches));
    const std::vector<Tranche>& ou = Periode_De(semestres, date, premier_jour) ? semestres : tranches;   // Ramadan may lie outside them
    const auto semestre = std::ranges::find(ou, Periode_De(ou, date, premier_jour), &Tranche::Ident);
    if (semestre == ou.end())
        return 0;
    // A semester may begin on the eve of its first shown week.
    return std::max(1, int(Premiere_Semaine(semestre->Debut, premier_jour).daysTo(Debut_Semaine(date, premier_jour)) / 7) + 1);
}

int Calendrier::Alternance(const std::vector<Tranche>& tranches, const QDate& date, int premier_jour)
{
    const int numero = Numero_Semaine(tranches, date, premier_jour);
    return numero == 0 ? 0 : Alternance_De(numero);
}

std::array<int, 8> Calendrier::Alternances(const std::vector<Tranche>& tranches, const Semaine& semaine, int premier_jour)
{
    std::array<int, 8> alternances{};
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        alternances[size_t(semaine.Jour(colonne))] = Alternance(tranches, semaine.dates[size_t(colonne)], premier_jour);
    return alternances;
}

QDate Calendrier::Date_Du_Jour(const QDate& premier, int jour)
{
    return premier.addDays((jour - premier.dayOfWeek() + 7) % 7);
}

void Calendrier::Afficher_Dates(const Base& base, const QDate& premier, Semaine& semaine)
{
    QHash<QString, QString> conges;
    for (const Ligne ligne : base.Lire("SELECT `Jour`, `Nom` FROM `Conges` WHERE `Nom` <> ''"))
        conges.insert(ligne.Texte(0), ligne.Texte(1));
    for (int c = 0; c < Semaine::jours; ++c) {
        const QDate date = Date_Du_Jour(premier, semaine.Jour(c));
        semaine.dates[size_t(c)] = date;
        semaine.feries[size_t(c)] = conges.value(date.toString("dd/MM"));
    }
}

QString Calendrier::Date_Jour(const QDate& date, Langue langue)
{
    static const QLocale francais(QLocale::French);
    return date.toString("dd ") + Traduire_Mois(francais.monthName(date.month()), langue);
}

QString Calendrier::Date_Longue(const QDate& date, Langue langue)
{
    return date.isValid() ? Date_Jour(date, langue) + date.toString(" yyyy") : QString();
}

QString Calendrier::Mot_Conge(Langue langue)
{
    return ParLangue("- Congé -", "ـ عطلة ـ", "- Holiday -")[langue];
}
