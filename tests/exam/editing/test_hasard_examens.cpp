// Two stations throw random entries, moves, clearings, sharings and saves at one file, in all views. Beside each runs a plain account of
// what its user believes; after every act the station and the file must agree with it: nothing is lost, doubled or overwritten unseen.

#include "tests/Essai.h"
#include "tests/exam/editing/PosteExamens.h"

#include <random>

using namespace Vodura;

namespace
{
struct Epreuve
{
    QString matiere, responsable, debut;
    QStringList salles, surveillants;

    bool operator==(const Epreuve&) const = default;
};
using Cle = std::pair<QString, Position>;
using Registre = std::map<Cle, Epreuve>;

// Few of each, so that acts meet.
const QStringList classes{"A", "B", "C"}, salles{"R1", "R2", "R3", "R4", "R5"}, enseignants{"Ali", "Rym", "Zoé", "N'Dour", "Omar"};
const QStringList debuts{"08:00", "09:45", "11:30"};

Registre Registre_De(const std::vector<Examen>& examens)
{
    Registre registre;
    for (const Examen& e : examens) {
        const Seine& s = e.seine;
        const Epreuve epreuve{
            s.Matiere(), s.Responsable(0), s[Seine::Debut], {e.Salle(0), e.Salle(1)}, {s.Enseignant(0, 0), s.Enseignant(0, 1)}};
        if (!registre.emplace(Cle{s.Nom_Classe(), e.position}, epreuve).second)
            qFatal("two exams of %s on %s", qPrintable(s.Nom_Classe()), qPrintable(e.position.Code()));
    }
    return registre;
}

std::optional<Epreuve> Dans(const Registre& registre, const Cle& cle)
{
    return registre.contains(cle) ? std::optional(registre.at(cle)) : std::nullopt;
}

void Mettre(Registre& registre, const Cle& cle, const std::optional<Epreuve>& epreuve)
{
    if (epreuve)
        registre[cle] = *epreuve;
    else
        registre.erase(cle);
}

// Who is in two places at once by the minutes of the plain rows, which have one supervisor and one room: "Ali", "A Lundi1", "B Lundi1".
using Rencontres = std::set<std::array<QString, 3>>;
Rencontres Chercher_Rencontres(const Base& base)
{
    Rencontres rencontres;
    for (const Ligne& ligne :
        base.Lire("WITH e AS (SELECT *, Classe || ' ' || Seance AS ou, substr(Debut, 1, 2) * 60 + substr(Debut, 4, 2) AS de FROM EXAMEN), "
                  "p AS (SELECT a.ou AS un, b.ou AS autre, a.Salle AS salle, a.Salle=b.Salle AS la, a.Enseignant1 AS qui, "
                  "  a.Enseignant1=b.Enseignant1 AS lui, a.Commune AND b.Commune AND a.Matière=b.Matière AND a.de=b.de AS ensemble "
                  "  FROM e a JOIN e b ON a.ou<b.ou AND a.Jour=b.Jour AND a.de<b.de+b.Durée AND b.de<a.de+a.Durée) "
                  "SELECT salle, un, autre FROM p WHERE la AND NOT ensemble "
                  "UNION SELECT qui, un, autre FROM p WHERE lui AND NOT (ensemble AND la) "
                  "UNION SELECT substr(un, 1, 1), un, autre FROM p WHERE substr(un, 1, 1)=substr(autre, 1, 1)"))
        rencontres.insert({ligne.Texte(0), ligne.Texte(1), ligne.Texte(2)});
    return rencontres;
}

// Whether a line of a question is about these two.
bool Nomme(const QString& ligne, const std::array<QString, 3>& rencontre)
{
    const auto& [qui, un, autre] = rencontre;
    return ligne.contains(' ' + qui + ' ')
        && (ligne.startsWith("Classe") || ligne.contains(": " + un.left(1) + ',') || ligne.contains(": " + autre.left(1) + ','));
}

class Secretaire
{
public:
    Secretaire(const Banc& banc, Registre& fichier, std::mt19937& hasard) : poste(banc), fichier(fichier), hasard(hasard) {}

    void Agir()
    {
        const int sort = Tirer(100);
        const Position place = Place();
        if (sort < 30)
            Saisir(place);
        else if (sort < 62)
            Deplacer(Tirer(4) == 0 ? std::nullopt : std::optional(Place()), place);
        else if (sort < 68)
            Vider(place);
        else if (sort < 71)
            Partager(place);
        else if (sort < 91)
            Enregistrer();
        else
            Changer_De_Vue();
        if (Tirer(2) == 0)
            Relire();
    }

    bool D_Accord() const { return Registre_De(poste.emploi.brouillon.Examens()) == vu; }

    int deplaces = 0, enregistres = 0, refuses = 0;

private:
    int Tirer(qsizetype nombre) { return int(hasard() % unsigned(nombre)); }
    QString Un(const QStringList& noms) { return noms[Tirer(noms.size())]; }
    Position Place()
    {
        const int jour = 1 + Tirer(2);
        return {jour, 1 + Tirer(3)};
    }
    const Vue& vue() const { return poste.emploi.vue; }

    // The exam that a cell stands for.
    std::optional<Cle> Montree(const Position& place) const
    {
        for (const auto& [cle, e] : vu) {
            const QStringList noms = vue().genre == Vue::Classe ? QStringList{cle.first}
                : vue().genre == Vue::Salle                     ? e.salles
                : vue().OpResp                                  ? QStringList{e.responsable}
                                                                : e.surveillants;
            if (cle.second == place && noms.contains(vue().nom))
                return cle;
        }
        return {};
    }

    // The other classes that sit it: whatever is entered here has a subject of its own, until it is shared.
    std::vector<Cle> Compagnes(const std::optional<Cle>& de) const
    {
        std::vector<Cle> compagnes;
        for (const auto& [cle, e] : vu)
            if (de && cle != de && cle.second == de->second && e.matiere == vu.at(*de).matiere && e.debut == vu.at(*de).debut)
                compagnes.push_back(cle);
        return compagnes;
    }

    void Changer(const std::optional<Cle>& cle, const std::optional<Epreuve>& epreuve)
    {
        if (!cle)
            return;
        touchees.emplace(*cle, Dans(vu, *cle));
        Mettre(vu, *cle, epreuve);
        if (touchees.at(*cle) == epreuve) {
            touchees.erase(*cle);
            Mettre(vu, *cle, Dans(lu, *cle));
        }
    }

    void Relire()
    {
        poste.emploi.brouillon.Relire(poste.contexte.base);
        const Registre avant = std::exchange(vu, lu = fichier);
        for (const auto& [cle, epreuve] : touchees)
            Mettre(vu, cle, Dans(avant, cle));
    }

    void Changer_De_Vue()
    {
        const auto genre = Vue::Genre(Tirer(3));
        const QString nom = Un(genre == Vue::Classe ? classes : genre == Vue::Salle ? salles : enseignants);
        poste.Montrer(genre, nom, Tirer(3) == 0);
        poste.emploi.semaine.SeanceTmp = {};
        flottante.reset();
        delogee = false;
        touchees.clear();
        vu = lu = fichier;
    }

    void Saisir(const Position& place)
    {
        const std::optional<Cle> montree = Montree(place);
        const Cle cle{vue().genre == Vue::Classe ? vue().nom : Un(classes), place};
        Epreuve e = montree ? vu.at(*montree) : Epreuve{{}, {}, debuts[place.rangee - 1], {"", ""}, {"", ""}};
        e.matiere = QStringLiteral("M%1").arg(hasard());
        e.responsable = vue().genre == Vue::Enseignant && vue().OpResp ? vue().nom : Un(enseignants);
        if (vue().genre != Vue::Enseignant)
            e.surveillants = {Un(enseignants), Tirer(3) == 0 ? Un(enseignants) : ""};
        else if (!montree)
            e.surveillants[0] = vue().nom;
        if (vue().genre != Vue::Salle)
            e.salles[0] = Un(salles);
        else if (!montree)
            e.salles[0] = vue().nom;
        if (vue().genre == Vue::Classe)
            e.salles[1] = Tirer(3) == 0 ? Un(salles) : "";

        const auto remplir = [&](Saisie& s) {
            s.commune = true;   // he may insist on people and rooms that are taken
            s.classe = cle.first;
            s.matiere = e.matiere;
            s.responsables = e.responsable;
            if (vue().genre != Vue::Enseignant)
                s.surveillants = {e.surveillants[0], e.surveillants[1]};
            if (vue().genre != Vue::Salle)
                s.salles = {e.salles[0], e.salles[1]};
        };
        const Effet effet = poste.Saisir(place.Code(), remplir, true);
        // In the week of a teacher or a room, the file is asked whether the class is free.
        const bool prise = vu.contains(cle) || (vue().genre != Vue::Classe && !touchees.contains(cle) && fichier.contains(cle));
        QCOMPARE(effet.modifie, montree == cle || !prise);
        if (!effet.modifie)
            return;
        if (montree != cle)
            Changer(montree, {});
        Changer(cle, e);
    }

    void Deplacer(const std::optional<Position>& depart, const Position& arrivee)
    {
        const std::optional<Cle> source = depart ? Montree(*depart) : std::nullopt, cible = Montree(arrivee);
        const auto prendre
            = [&](const std::optional<Cle>& cle) { return cle ? std::optional(std::pair(cle->first, vu.at(*cle))) : std::nullopt; };
        auto pris = depart ? prendre(source) : flottante;
        const std::vector<Cle> compagnes = Compagnes(source);
        const bool commune = !Compagnes(cible).empty();
        const Effet effet = poste.edition.Deplacer(depart, arrivee, true);
        const bool attend = depart && delogee;   // nothing else may float meanwhile
        if (depart == arrivee && pris && !attend)
            flottante = pris;
        QVERIFY(!attend || !effet.modifie || !cible);
        if (!effet.modifie)
            return;
        ++deplaces;
        QVERIFY(!commune);   // its other classes would stay
        if (!attend) {
            flottante = prendre(cible);
            delogee = cible.has_value();
        }
        const std::optional<Cle> cle = pris ? std::optional(Cle{pris->first, arrivee}) : std::nullopt;
        QVERIFY(!cle || cle == cible || !vu.contains(*cle));
        if (pris)
            pris->second.debut = cible ? vu.at(*cible).debut : debuts[arrivee.rangee - 1];
        if (cible != cle)
            Changer(cible, {});
        if (pris)
            Changer(cle, pris->second);
        Changer(source, {});
        for (const Cle& compagne : compagnes) {
            Epreuve suivante = vu.at(compagne);
            suivante.debut = pris->second.debut;
            QVERIFY(!vu.contains({compagne.first, arrivee}));
            Changer(Cle{compagne.first, arrivee}, suivante);
            Changer(compagne, {});
        }
    }

    void Vider(const Position& place)
    {
        const std::optional<Cle> montree = Montree(place);
        std::vector<Cle> videes = Compagnes(montree);
        if (montree && vue().genre == Vue::Classe)
            videes.clear();
        if (montree)
            videes.push_back(*montree);
        for (const Cle& cle : videes) {
            Epreuve reste = vu.at(cle);
            if (vue().genre == Vue::Enseignant && vue().OpResp && reste.responsable == vue().nom)
                reste.responsable.clear();
            else if (vue().genre != Vue::Enseignant || !vue().OpResp)
                for (QStringList& noms = vue().genre == Vue::Salle ? reste.salles : reste.surveillants; noms.removeAll(vue().nom) > 0;)
                    noms.resize(2, "");
            Changer(cle, vue().genre == Vue::Classe ? std::nullopt : std::optional(reste));   // else its class keeps it
        }
        poste.edition.Vider_Cellule(place);
    }

    // Whether the class would be without its stored exam after "Annuler".
    bool Attend_Ailleurs(const Cle& cle, const QString& nouvelle) const
    {
        const QString perdue = fichier.contains(cle) ? fichier.at(cle).matiere : QString();
        const auto ailleurs
            = [&](const auto& autre) { return autre.first.first == cle.first && autre.first != cle && autre.second.matiere == perdue; };
        const bool flotte = delogee && flottante->first == cle.first && flottante->second.matiere == perdue;
        return perdue != nouvelle && (flotte || std::ranges::any_of(vu, ailleurs)) && std::ranges::none_of(fichier, ailleurs);
    }

    void Partager(const Position& place)
    {
        const Cle cle{Un(classes), place};
        const std::optional<Epreuve> epreuve = Montree(place) ? Dans(vu, *Montree(place)) : std::nullopt;
        try {
            if (!poste.edition.Dupliquer_Seance(place, cle.first, true).modifie)
                return;
        } catch (const Erreur&) {
            QVERIFY(Dans(lu, cle) != Dans(fichier, cle));
            return;
        }
        QVERIFY(Dans(lu, cle) == Dans(fichier, cle));
        QVERIFY(!Attend_Ailleurs(cle, epreuve ? epreuve->matiere : QString()));
        touchees.erase(cle);
        for (Registre* registre : {&fichier, &lu, &vu})
            Mettre(*registre, cle, epreuve);
    }

    void Enregistrer()
    {
        const bool perime = std::ranges::any_of(touchees, [&](const auto& place) { return Dans(fichier, place.first) != place.second; });
        QCOMPARE(!poste.Enregistrer().isEmpty(), perime);
        if (perime) {
            ++refuses;
            return;
        }
        enregistres += !touchees.empty();
        if (std::exchange(delogee, false))
            flottante.reset();
        for (const auto& [cle, avant] : std::exchange(touchees, {}))
            for (Registre* registre : {&fichier, &lu})
                Mettre(*registre, cle, Dans(vu, cle));
    }

    PosteExamens poste;
    Registre& fichier;
    std::mt19937& hasard;
    Registre lu, vu;                                  // as last read, and with the edits
    std::map<Cle, std::optional<Epreuve>> touchees;   // with what was there before the first edit
    std::optional<std::pair<QString, Epreuve>> flottante;
    bool delogee = false;   // it stands nowhere else
};
}

class TestHasardExamens : public QObject
{
    Q_OBJECT

    static void Semer(int nombre)
    {
        QTest::addColumn<unsigned>("graine");
        const unsigned graines = unsigned(std::max(nombre, qEnvironmentVariableIntValue("GRAINES")));
        for (unsigned graine = 1; graine <= graines; ++graine)
            QTest::addRow("%u", graine) << graine;
    }

private slots:
    void Rien_Ne_Se_Perd_Rien_Ne_Se_Double_data() { Semer(4); }
    void Rien_Ne_Se_Perd_Rien_Ne_Se_Double()
    {
        QFETCH(unsigned, graine);
        const Banc banc;
        Base base("DSN=MonBrox");
        Poser_Examen(base, {.classe = "A", .place = "Lundi1", .matiere = "Ailleurs", .tranche = 2});
        Poser_Examen(base, {.classe = "B", .place = "Lundi2", .matiere = "Ailleurs", .semaine = SemaineExamen::Controle1});
        std::mt19937 hasard(graine);
        Registre fichier;
        Secretaire une(banc, fichier, hasard), autre(banc, fichier, hasard);
        for (int acte = 0; acte < 1200 && !QTest::currentTestFailed(); ++acte) {
            Secretaire& secretaire = hasard() % 3 == 0 ? autre : une;
            secretaire.Agir();
            QVERIFY2(secretaire.D_Accord(), qPrintable(QString::number(acte)));
            QVERIFY2(Registre_De(Examens::Lire(base, 1, SemaineExamen::Examen1)) == fichier, qPrintable(QString::number(acte)));
        }
        QCOMPARE(Stockes(base).filter("Ailleurs"), (QStringList{"B Lundi2 Ailleurs", "A Lundi1 Ailleurs"}));
        QVERIFY(une.deplaces > 20 && une.enregistres > 20 && une.refuses + autre.refuses > 0);   // the run has met what it is about
    }

    // Nobody insists. "Valider" asks when another station was faster, and only then; the answer may take its time.
    void Personne_N_Est_A_Deux_Examens_Sans_Question_data() { Semer(2); }
    void Personne_N_Est_A_Deux_Examens_Sans_Question()
    {
        QFETCH(unsigned, graine);
        const Banc banc;
        Base base("DSN=MonBrox");
        std::mt19937 hasard(graine);
        const auto tirer = [&](qsizetype nombre) { return int(hasard() % unsigned(nombre)); };
        const auto un = [&](const QStringList& noms) { return noms[tirer(noms.size())]; };
        const QStringList places{"Lundi1", "Lundi2", "Lundi3", "Mardi1", "Mardi2", "Mardi3"};
        struct Station : PosteExamens
        {
            using PosteExamens::PosteExamens;
            QStringList question, admis;   // what is asked, and what he has said yes to
        } stations[]{Station(banc), Station(banc)};
        for (Station& poste : stations)
            poste.contexte.base.Ecrire("PRAGMA synchronous=OFF");
        int questions = 0, enregistres = 0;
        for (int acte = 0; acte < 2000; ++acte) {
            Station& poste = stations[tirer(2)];
            const QString place = un(places);
            if (const int sort = tirer(10); sort < 5 && poste.question.isEmpty()) {
                poste.Saisir(place, [&](Saisie& s) {
                    s.matiere = QStringLiteral("M%1").arg(tirer(4));
                    s.commune = tirer(2) == 0;
                    s.duree = un({"60", "90", "180"});
                    s.surveillants[0] = un(enseignants);
                    s.salles[0] = un(salles);
                });
            } else if (sort < 7 && poste.question.isEmpty()) {
                poste.Deplacer(un(places), place);
            } else {
                const Rencontres avant = Chercher_Rencontres(base);
                poste.admis += poste.question;
                try {
                    poste.question = poste.edition.Enregistrer(poste.question);
                    const bool demande = !poste.question.isEmpty();
                    questions += demande;
                    if (demande && tirer(2))
                        continue;   // he reads
                    if (demande) {
                        poste.admis += poste.question;
                        QCOMPARE(poste.edition.Enregistrer(poste.question), QStringList());
                    }
                    Rencontres nouvelles = Chercher_Rencontres(base);
                    std::erase_if(nouvelles, [&](const auto& rencontre) { return avant.contains(rencontre); });
                    for (const auto& rencontre : nouvelles)
                        QVERIFY2(std::ranges::any_of(poste.admis, [&](const QString& ligne) { return Nomme(ligne, rencontre); }),
                            qPrintable(QStringList(rencontre.begin(), rencontre.end()).join(", ")));
                    for (const QString& ligne : std::exchange(poste.question, {}))   // asked just now: nobody has made room since
                        QVERIFY2(std::ranges::any_of(nouvelles, [&](const auto& rencontre) { return Nomme(ligne, rencontre); }),
                            qPrintable(ligne));
                    ++enregistres;
                } catch (const Erreur&) {   // another station has changed the place
                    poste.question.clear();
                }
                poste.admis.clear();
                if (tirer(20) == 0)
                    base.Ecrire("DELETE FROM EXAMEN");
                poste.Montrer(Vue::Classe, un(classes));
            }
        }
        QVERIFY2(questions > 0 && enregistres > 200, qPrintable(QStringLiteral("%1 %2").arg(questions).arg(enregistres)));
    }
};

ESSAI(TestHasardExamens)
#include "test_hasard_examens.moc"
