#include "common/school/Anomalies.h"
#include "common/school/Pointages.h"
#include "tests/Essai.h"
#include "tests/school/Ecole.h"
#include "tests/school/EcoleEnMinutes.h"
#include "tests/school/Epreuves.h"
#include "tests/school/Poste.h"
#include "tests/timetable/proposals/PostePlan.h"
#include "timetable/assignment/Affecteur.h"
#include "timetable/entry/OffreSaisie.h"
#include "timetable/verification/VerificationTotale.h"

#include <QRegularExpression>

#include <random>

// Sessions of every kind are planted into a school, many on top of others. What clashes is worked out from the plain rows.
namespace
{
class Plantation : public PosteSeul
{
public:
    explicit Plantation(unsigned graine) : des(graine), offre(contexte, conflits)
    {
        Ecole{.classes = 12, .salles = 20, .enseignants = 30, .tranches = 1}.Remplir(contexte.base);
        Ecrire("DELETE FROM Refus_Ped");
        conflits.RefEns = false;
        for (const Ligne& ligne : contexte.base.Lire("SELECT Nom FROM Enseignant"))
            enseignants << ligne.Texte(0);
        for (const Ligne& ligne : contexte.base.Lire("SELECT Nom FROM Salle"))
            salles << ligne.Texte(0);
        for (int classe = 0; classe < 40; ++classe)
            contexte.base.Ecrire("INSERT INTO Classe (Nom) VALUES (?)", {QStringLiteral("P%1").arg(classe)});

        // The semester is yet to come, or nobody would mind its make-up sessions.
        const QDate lundi = Debut_Semaine(QDate::currentDate(), 0).addDays(7);
        const qint64 ecart = contexte.base.Lire("SELECT Debut FROM Tranche")[0].Date(0).daysTo(lundi);
        for (const char* table : {"Ratrap", "Abscence"})
            contexte.base.Ecrire(QStringLiteral("UPDATE %1 SET DateX=date(DateX, ?)").arg(table), {QStringLiteral("%1 days").arg(ecart)});
        contexte.base.Ecrire("UPDATE Tranche SET Debut=?, Fin=?", {lundi, lundi.addDays(130)});
        contexte.base.Ecrire("DELETE FROM Dat_Exam");
        contexte.base.Ecrire("INSERT INTO Dat_Exam (Tranche, Semaine1, Semaine2, Controle, Controle2) VALUES (1, ?, ?, ?, ?)",
            {lundi.addDays(16), lundi.addDays(130), lundi.addDays(7), lundi.addDays(14)});   // the first begins within the last
        for (int epreuve = 0; epreuve < 90; ++epreuve)
            Examiner(epreuve);
    }

    // An exam of one to three classes, in up to four rooms, whoever is busy then.
    void Examiner(int numero)
    {
        const auto un = [&](const QStringList& noms) { return noms[Tirer(int(noms.size()))]; };
        const int debut = 480 + 5 * Tirer(100), ensemble = 1 + 2 * (Tirer(4) == 0);
        ExamenEssai examen{.classe = {},
            .place = Position{1 + Tirer(6), 1 + numero % 7}.Code(),
            .matiere = QStringLiteral("X%1").arg(numero),
            .salles = {un(salles), Tirer(2) ? "" : un(salles), "", Tirer(3) ? "" : un(salles)},
            .surveillants = {un(enseignants), "", Tirer(2) ? "" : un(enseignants)},
            .debut = Texte_Minutes(debut),
            .duree = 30 + 5 * Tirer(43),
            .commune = ensemble > 1,
            .semaine = std::array{SemaineExamen::Examen1, SemaineExamen::Controle1, SemaineExamen::Controle2}[size_t(Tirer(3))]};
        for (int rang = 0; rang < ensemble; ++rang) {
            examen.classe = QStringLiteral("P%1").arg((numero * 7 + rang) % 40);
            Poser_Examen(contexte.base, examen);
        }
    }

    // Enters one session as the dialog does, beside or over a stored one, and stores it whatever it answers. Tells what was wrong.
    QString Planter(bool rattrapage)
    {
        const Ecole_En_Minutes ecole = connue ? *connue : Ecole_En_Minutes(contexte.base);
        const Rangee& voisine = ecole.lecons[size_t(Tirer(int(ecole.lecons.size())))];
        const QString classe = QStringLiteral("P%1").arg(Tirer(40));
        const Position position = Place_Libre(ecole, classe, Tirer(6) ? voisine.jour : 1 + Tirer(6));
        const Creneau horaire{voisine.debut - 120 + 5 * Tirer(48), 30 + 5 * Tirer(43)};
        const bool jointe = !rattrapage && voisine.prises.front().chose.contains('|') && Tirer(2);
        Seine seine = jointe ? Stockee(voisine) : Tirer_Seance(voisine);
        if (!jointe)
            seine.Poser_Horaire(horaire);
        const Creneau heures = *seine.Horaire();
        const Position place = jointe ? Place_Libre(ecole, classe, voisine.jour) : position;

        DemandeSaisie demande;
        demande.vue = {.nom = classe, .Mode_Rattrapage = rattrapage};
        demande.position = place;
        semaine.dates = {};
        if (rattrapage)
            Calendrier::Afficher_Dates(contexte.base, ecole.lundi.addDays(7 * Tirer(4)), semaine);
        const QString date = rattrapage ? semaine.Date(place).toString(Qt::ISODate) : QString();
        vues.Afficher_Emploi(demande.vue, {}, grille, semaine);

        Ecole_En_Minutes du_jour = ecole;
        if (rattrapage && std::ranges::none_of(ecole.rattrapages, [&](const Rangee& r) { return r.date == date; }))
            du_jour.Prendre_Lecons(date);
        const auto genants = [&](const QString& qui, const QString& semaines, const QString& chose) {
            std::set<int> lignes;
            for (const QString& jour : rattrapage ? QStringList{date} : Jours(place.jour, semaines))
                lignes.merge(du_jour.Genants(qui, jour, heures.debut, heures.duree, chose));
            return !lignes.empty();
        };

        const QString faute = Comparer_Listes(demande, heures, genants);
        if (!faute.isEmpty())
            return faute;

        Cellule cellule = Cellule::Libre(heures);
        const Cellule avant = cellule;
        cellule.seine = seine;
        cellule.Matiere = seine.Matiere();
        const Verification verification = conflits.Ouvrir(demande.vue, semaine);
        const Conflit conflit = verification.Verifier_Placement(verification.Preparer_Saisie(place, avant, cellule, {}));

        Stocker(classe, place, seine, date);
        connue = std::make_unique<Ecole_En_Minutes>(contexte.base);
        const Ecole_En_Minutes& apres = *connue;
        const Rangee& plantee = rattrapage ? apres.rattrapages.back() : apres.lecons.back();
        // A class sees one session at a time, in whichever weeks.
        bool attendu = genants("C:" + classe, "AB", {});
        for (const Rangee::Prise& prise : plantee.prises)   // on a date only those of its week
            attendu |= (!rattrapage || prise.semaines.contains(ecole.Semaine_De(date))) && genants(prise.qui, prise.semaines, prise.chose);
        refusees += attendu;
        return bool(conflit) == attendu ? QString()
                                        : QStringLiteral("%1 %2+%3 %4: \"%5\"")
                                              .arg(plantee.Nom(), Texte_Minutes(heures.debut))
                                              .arg(heures.duree)
                                              .arg(seine[Seine::Code], conflit.Texte());
    }

    // Some teachers of a lesson are absent on a date.
    void Manquer()
    {
        const Rangee& lecon = connue->lecons[size_t(Tirer(int(connue->lecons.size())))];
        Seine absente = Stockee(lecon);
        for (int place = 0; place < 3 * Seine::blocs; ++place)
            if (Tirer(3) == 0)
                absente.Poser_Enseignant(place / 3, place % 3, {});
        const QDate date = connue->lundi.addDays(7 * Tirer(4) + lecon.jour - 1);
        Pointages(contexte.base, 0)
            .Nvalider_Abscence({lecon.classe, {}, Position::De_Code(lecon.code), date, *absente.Horaire(), 1}, absente, false, true, 7);
        connue = std::make_unique<Ecole_En_Minutes>(contexte.base);
    }

    // What the total verification finds, worded like Chocs.
    std::set<QString> Trouves()
    {
        const auto semestre = contexte.semestres.Lire(contexte.base, 1);
        const SeancesDatees datees = SeancesDatees::Lire(contexte.base, 1, contexte.etablissement.Premier_Jour);
        DemandeVerification demande{.salles = salles, .enseignants = enseignants};
        for (const Ligne& ligne : contexte.base.Lire("SELECT Nom FROM Classe"))
            demande.classes << ligne.Texte(0);
        std::map<QString, std::set<QString>> rangees;
        int nombre = 0;
        for (const auto& [genre, qui, noms] : {std::tuple{"E:", Semestre::Enseignant, enseignants}, {"S:", Semestre::Salle, salles},
                 {"C:", Semestre::Classe, demande.classes}})
            for (const Chevauchement& trouve : Anomalies::Chercher_Chevauchements(*semestre, datees, qui, noms, 0)) {
                ++nombre;
                const QString jour = trouve.date.isValid() ? trouve.date.toString(Qt::ISODate) : trouve.position.Jour();
                for (const Engagement& e : trouve.seances)
                    rangees[genre + trouve.nom + ' ' + jour].insert(
                        (e.classe + ' ' + e.position.Code() + ' ' + e.date.toString(Qt::ISODate)).trimmed());
            }
        const RapportVerification rapport = Verification_Totale(contexte, demande);
        std::set<QString> textes;
        static const QRegularExpression ligne("^(?:Enseignant|Salle|Classe :) (.+) occupée? ?(?:par )?:(.*)  /  (.*)$");
        for (const QString& texte : rapport.lignes)
            if (const QRegularExpressionMatch lue = ligne.match(texte); lue.hasMatch()) {
                ++nombre;
                QStringList deux;
                for (const int moitie : {2, 3}) {
                    const QStringList mots = lue.captured(moitie).trimmed().split(", ");
                    deux << (texte.startsWith("Classe") ? mots[0] + '@' + lue.captured(1) : mots[1] + '@' + mots[0]);
                }
                deux.sort();
                textes.insert(lue.captured(1) + ' ' + deux.join(' '));
            }
        if (rapport.Nb_Conflits != nombre)
            return {QStringLiteral("the report tells %1, not %2").arg(rapport.Nb_Conflits).arg(nombre)};
        for (const auto& [qui, noms] : rangees)
            textes.insert(qui + ": " + QStringList(noms.begin(), noms.end()).join(", "));
        return textes;
    }

    int refusees = 0;

private:
    int Tirer(int nombre) { return int(des() % unsigned(nombre)); }

    static QStringList Jours(int jour, const QString& semaines)
    {
        QStringList noms;
        for (const QChar semaine : semaines)
            noms << Ecole_En_Minutes::Jour(jour, semaine);
        return noms;
    }

    static Position Place_Libre(const Ecole_En_Minutes& ecole, const QString& classe, int jour)
    {
        Position place{jour, 1};
        const auto prise = [&](const Rangee& r) { return r.classe == classe && r.code == place.Code(); };
        while (place.rangee < 10 && (std::ranges::any_of(ecole.lecons, prise) || std::ranges::any_of(ecole.rattrapages, prise)))
            ++place.rangee;
        return place;
    }

    Seine Stockee(const Rangee& rangee) const
    {
        const auto semestre = Semestre(contexte.base, 1);
        return semestre.Lire(semestre.Trouver(rangee.classe, Position::De_Code(rangee.code)));
    }

    // Of any week code, with a teacher or a room of the other session or with any.
    Seine Tirer_Seance(const Rangee& voisine)
    {
        const CodeSemaine code = CodeSemaine(Tirer(int(formes_semaine.size())));
        const FormeSemaine& forme = Forme(code);
        Seine seine;
        seine.Poser_Forme(code);
        seine.Poser_Matiere(0, QStringLiteral(" "));
        const auto tirer = [&](const char* genre, const QStringList& tous) {
            const Rangee::Prise& prise = voisine.prises[size_t(Tirer(int(voisine.prises.size())))];
            return prise.qui.startsWith(genre) ? prise.qui.mid(2) : tous[Tirer(int(tous.size()))];
        };
        for (int p = 0; p < forme.nombre; ++p)
            if (p == forme.nombre - 1 || Tirer(2))
                seine.Poser_Bloc(forme.parties[size_t(p)].bloc,
                    {QStringLiteral("M%1").arg(++matieres), Tirer(4) ? tirer("S:", salles) : QString(), {tirer("E:", enseignants)}});
        return seine;
    }

    template <typename F>
    QString Comparer_Listes(const DemandeSaisie& demande, const Creneau& heures, F genants)
    {
        for (int alternance = 0; alternance <= (demande.vue.Mode_Rattrapage ? 0 : 2); ++alternance) {
            const QString semaines = alternance == 0 ? "AB" : alternance == 1 ? "A" : "B";
            const Offre libres = offre.Chercher(demande, semaine, alternance, false, heures);
            for (const auto& [genre, tous, offerts] : {std::tuple{"E:", enseignants, libres.enseignants}, {"S:", salles, libres.salles}})
                for (const QString& nom : tous)
                    if (offerts.contains(nom) == genants(genre + nom, semaines, {}))
                        return QStringLiteral("%1 is%2 offered in week %3 to %4 %5 at %6")
                            .arg(nom, offerts.contains(nom) ? "" : " not", semaines, demande.vue.nom, demande.position->Code(),
                                Texte_Minutes(heures.debut));
        }
        return {};
    }

    void Stocker(const QString& classe, const Position& place, const Seine& seine, const QString& date)
    {
        const QVariantList valeurs = ColonnesSeance::Valeurs(seine, classe, place, 1);
        if (date.isEmpty())
            contexte.base.Ecrire(ColonnesSeance::Insertion("Emplois"), valeurs);
        else
            contexte.base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX", "ControlC"}),
                valeurs + QVariantList{QDate::fromString(date, Qt::ISODate), 0});
    }

    std::mt19937 des;
    std::unique_ptr<Ecole_En_Minutes> connue;   // after the last session
    int matieres = 0;
    QStringList enseignants, salles;
    OffreSaisie offre;
};
}

class TestChevauchements : public QObject
{
    Q_OBJECT

private slots:
    void Personne_N_Est_A_Deux_Endroits_Sans_Qu_On_Le_Dise_data()
    {
        QTest::addColumn<unsigned>("graine");
        const unsigned premiere = 7, graines = unsigned(std::max(1, qEnvironmentVariableIntValue("GRAINES")));
        for (unsigned graine = premiere; graine < premiere + graines; ++graine)
            QTest::addRow("%u", graine) << graine;
    }

    void Personne_N_Est_A_Deux_Endroits_Sans_Qu_On_Le_Dise()
    {
        QFETCH(unsigned, graine);
        Plantation plantation(graine);
        const auto chocs_de = [&] {
            const Ecole_En_Minutes ecole(plantation.contexte.base);
            std::set<QString> chocs = ecole.Chocs();
            chocs.merge(ecole.Chocs_Examens());
            return chocs;
        };
        QCOMPARE(Ecole_En_Minutes(plantation.contexte.base).Chocs(), std::set<QString>());
        QCOMPARE(plantation.Trouves(), chocs_de());   // of exams alone
        for (int i = 0; i < 180; ++i) {
            QCOMPARE(plantation.Planter(i % 3 == 2), QString());
            if (i % 3 == 0)
                plantation.Manquer();
        }
        QVERIFY2(plantation.refusees > 100, qPrintable(QString::number(plantation.refusees)));
        const std::set<QString> chocs = chocs_de();
        const std::set<QString> trouves = plantation.Trouves();
        QStringList ecarts;
        for (const QString& choc : chocs)
            if (!trouves.contains(choc))
                ecarts << "not found: " + choc;
        for (const QString& choc : trouves)
            if (!chocs.contains(choc))
                ecarts << "found: " + choc;
        QVERIFY2(ecarts.isEmpty(), qPrintable(ecarts.join('\n')));

        // Automatic runs make no further one: two rows that clash did so before.
        const auto connues = Ecole_En_Minutes(plantation.contexte.base).Rencontres();
        PostePlan poste(plantation.contexte);
        Affecteur affecteur(plantation.contexte, poste.conflits, poste.emploi.vue, poste.emploi.grille, poste.emploi.semaine);
        poste.conflits.RefEns = false;
        const int avant = Compter(plantation.contexte.base, "Emplois");
        for (const char* classe : {"GL1 A", "GL1 B", "RT1 A", "IM1 A"}) {
            poste.Montrer(Vue::Classe, classe);
            affecteur.Affecter_Enseignants({.Chk_Spec = false});
            affecteur.Affecter_Salles();
            affecteur.Satisfaire_Souhaits();
            poste.edition.Valider();
        }
        QVERIFY(Compter(plantation.contexte.base, "Emplois") > avant);
        for (const auto& rencontre : Ecole_En_Minutes(plantation.contexte.base).Rencontres())
            QVERIFY2(connues.contains(rencontre), qPrintable(QStringList(rencontre.begin(), rencontre.end()).join(", ")));
    }
};

ESSAI(TestChevauchements)
#include "test_chevauchements.moc"
