#include "common/run/Cles.h"
#include "common/school/Tranches.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/Seances.h"
#include "timetable/loads/Charges.h"
#include "timetable/loads/Releve.h"
#include "timetable/window/Emploi2.h"
#include "tools/ramadan/TrancheRamadan.h"

#include <random>

namespace
{
const QStringList classes{"A", "B", "C"}, enseignants{"E1", "E2", "E3"};

// A term of a small school, where teachers have two short lessons in a row of the grid.
struct Terme : FenetreEssai<Emploi2>
{
    explicit Terme(unsigned graine) : reelle(graine % 2 == 1), des(graine)
    {
        base.Ecrire("PRAGMA synchronous=OFF");
        contexte.reglages.Ecrire(Cles::Presence_Reelle, reelle);
        contexte.reglages.Ecrire(Cles::Absence_Globale_Reelle, true);
        base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('A'), ('B'), ('C')");
        base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('E1'), ('E2'), ('E3')");
        base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('S1'), ('S2')");
        for (const char* place : {"Lundi1", "Lundi2", "Mardi1", "Mercredi2"}) {
            QStringList eux = enseignants, elles = classes;
            std::ranges::shuffle(eux, des);
            std::ranges::shuffle(elles, des);
            const int debut = place[qstrlen(place) - 1] == '1' ? 480 : 585;
            Placer(elles[0], place, Seance_De("Algèbre", "S1", eux[0], Texte_Minutes(debut), 45));
            Placer(elles[1], place, Seance_De("Algèbre", "S1", eux[0], Texte_Minutes(debut + 45), 45));
            Placer(elles[2], place, Seance_De("Droit", "S2", eux[1], Texte_Minutes(debut)));
        }
        QObject::connect(&repondeur, &QTimer::timeout, [] {
            if (auto* question = qobject_cast<QMessageBox*>(QApplication::activeModalWidget()))
                question->button(question->button(QMessageBox::Yes) ? QMessageBox::Yes : QMessageBox::Ok)->click();
        });
        repondeur.start(1);
        Ouvrir(true);
    }

    int Tirer(int nombre) { return int(des() % unsigned(nombre)); }
    QDate Jour() { return QDate(2026, 10, 5).addDays(Tirer(80)); }

    void Placer(const QString& classe, const char* place, Seine seance)
    {
        seance.Poser_Type(1);
        Poser(base, classe, place, seance);
    }

    // Asks for an act on each shown session that `choisie` takes.
    void Demander(Vue::Genre genre, const QString& nom, const QDate& date, Seance::Demande acte,
        const std::function<bool(const Semaine&, const Position&)>& choisie)
    {
        fenetre->Choisir(genre, nom);
        fenetre->Choisir_Semaine(date);
        const Semaine& semaine = fenetre->Montre().semaine;
        for (int rangee = 1; rangee <= Semaine::rangees; ++rangee)
            if (const Position place{date.dayOfWeek(), rangee}; semaine.Contient(place) && choisie(semaine, place))
                emit Trouver<Seance>(QStringLiteral("Seance%1(%2)").arg(semaine.Colonne(place.jour) + 1).arg(rangee - 1))->Demandee(acte);
    }

    void Marquer()
    {
        const QDate date(QDate(2026, 10, 5).addDays(7 * Tirer(12) + Tirer(3)));
        const Seance::Demande actes[]{Seance::Presence, Seance::Absence_Globale, Seance::Absence_Enseignants};
        const auto une = [&](const Semaine& semaine, const Position& place) { return !semaine[place].Vide() && Tirer(2) == 0; };
        Tirer(2) ? Demander(Vue::Classe, classes[Tirer(3)], date, actes[Tirer(3)], une)
                 : Demander(Vue::Enseignant, enseignants[Tirer(3)], date, actes[Tirer(2)], une);
    }

    QString Changer()
    {
        const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(base);
        if (Ramadan::Chercher(base) && Tirer(2)) {
            Ramadan::Detruire(base);
            return "Ramadan is removed";
        }
        if (!Ramadan::Chercher(base) && Tirer(3)) {
            const QDate debut = Jour();
            Ramadan::Demande demande{.periode = {debut, debut.addDays(28)},
                .source = Calendrier::Semestre_Autour(tranches, Calendrier::Periode_De(tranches, debut, 0))};
            const int decalage = Tirer(2) ? 45 : -45;
            for (const QString& heure : Ramadan::Charger_Debuts(base, demande.source))
                demande.debuts[heure] = Texte_Minutes(*Minutes(heure) + decalage);
            Ramadan::Construire(base, demande);
            return QStringLiteral("Ramadan begins on %1, %2 minutes later").arg(debut.toString("dd/MM")).arg(decalage);
        }
        if (reelle && Tirer(2)) {
            const QString classe = classes[Tirer(3)];
            base.Ecrire("UPDATE `Emplois` SET `Seance`='Jeudi' || substr(`Seance`, -1) WHERE `Classe`=? AND `Seance`=?",
                {classe, Tirer(2) ? "Lundi1" : "Mercredi2"});
            return "a lesson of " + classe + " moves to Thursday";
        }
        const QDate coupe = Jour();
        if (base.Lire("SELECT 1 FROM `Tranche` WHERE `Ident`=9").Vide()) {
            base.Ecrire("INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`) VALUES (9, 'S1 bis', ?, '2027-01-30')", {coupe});
            Tranches::Dupliquer_Sub_Semestre(base, 1, 9);
        }
        base.Ecrire("UPDATE `Tranche` SET `Debut`=? WHERE `Ident`=9", {coupe});
        base.Ecrire("UPDATE `Tranche` SET `Fin`=? WHERE `Ident`=1", {coupe.addDays(-1)});
        return "the semester is cut on " + coupe.toString("dd/MM");
    }

    // What each teacher is paid on each date. Without real presences, a lesson that nobody noted has the hours of today.
    QStringList Payees()
    {
        QStringList payees;
        const Releves releves(contexte, {QDate(2026, 10, 1), QDate(2027, 1, 15)}, Charge::Annee);
        Charges charges(contexte);
        for (const QString& lui : enseignants)
            for (const SeanceTenue& seance : releves.Etablir(charges.Dossier(lui)))
                payees << QStringList{lui, seance.date.toString("dd/MM"), seance.matiere, seance.classes.join('+'),
                    QString::number(seance.Heures()), seance.Texte_Marque()}
                              .join(' ');
        payees.sort();
        return payees;
    }

    const bool reelle;
    std::mt19937 des;
    Base& base = contexte.base;
    QTimer repondeur;
};
}

// Whatever becomes of the timetable and its periods: what was noted pays what it did, is shown, and can be taken back.
class TestHasardMarques : public QObject
{
    Q_OBJECT

private slots:
    void Ce_Qui_Fut_Note_Reste_data()
    {
        QTest::addColumn<unsigned>("graine");
        const int premiere = qEnvironmentVariableIntValue("GRAINE");
        for (int graine = premiere; graine < premiere + 4; ++graine)
            QTest::addRow("seed %d", graine) << unsigned(graine);
    }
    void Ce_Qui_Fut_Note_Reste()
    {
        QFETCH(unsigned, graine);
        Terme t(graine);
        for (int i = 0; i < 80; ++i)
            t.Marquer();
        QVERIFY(t.Compter("Présence") + t.Compter("AbsenceG") + t.Compter("Abscence") > 10);
        QStringList changements;
        const QStringList payees = t.Payees();
        for (int i = 0; i < 4; ++i) {
            changements << t.Changer();
            const QStringList maintenant = t.Payees();
            for (const QString& ligne : payees + maintenant)
                QVERIFY2(payees.count(ligne) == maintenant.count(ligne), qPrintable(changements.join(", ") + ": " + ligne));
        }
        const auto retirer = [&](const char* table, const char* date, const char* nom, Vue::Genre genre, Seance::Demande acte,
                                 auto montree) {
            while (const int nombre = t.Compter(table)) {
                const Ligne marque = t.base.Lire("SELECT * FROM " + Base::Nom(table))[0];
                t.Demander(genre, marque.Texte(nom), marque.Date(date), acte, montree);
                QVERIFY2(t.Compter(table) < nombre,
                    qPrintable(changements.join(", ") + ": " + table + ' ' + marque.Texte(nom) + marque.Date(date).toString(" dd/MM")));
            }
        };
        retirer("Présence", "Jour", "Nom", Vue::Enseignant, Seance::Presence,
            [](const Semaine& semaine, const Position& place) { return semaine[place].Presence; });
        retirer("AbsenceG", "Jour", "Enseignant1", Vue::Enseignant, Seance::Absence_Globale,
            [](const Semaine& semaine, const Position& place) { return semaine[place].Absence_Globale; });
        retirer("Abscence", "DateX", "Classe", Vue::Classe, Seance::Absence_Enseignants,
            [](const Semaine& semaine, const Position& place) { return semaine.Marque(place) == Icone::Absence; });
    }
};

ESSAI(TestHasardMarques)
#include "test_hasard_marques.moc"
