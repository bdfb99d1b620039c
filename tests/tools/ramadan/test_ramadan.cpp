#include "common/run/Cles.h"
#include "controls/forms/Tableau.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "tests/school/Ecole.h"
#include "tests/ToutLeReste.h"
#include "tools/ramadan/FrRam.h"

namespace
{
// Semesters 1 and 3: counting them would give the new one the number 3.
struct Essai : FenetreEssai<Ramadan::FrRam>
{
    Essai()
    {
        Ecole().Remplir(contexte.base);
        contexte.base.Ecrire("UPDATE `Tranche` SET `Ident`=3 WHERE `Ident`=2");
        contexte.base.Ecrire("UPDATE `Emplois` SET `Tranche`=3 WHERE `Tranche`=2");
        Ouvrir();
    }

    // Into the second column of the row that begins with this text. The editor stays open.
    void Saisir(const QString& nom, const QString& debut, const QString& texte) const
    {
        auto* grille = Trouver<Tableau>(nom);
        const auto ligne = std::ranges::find(grille->Lignes(), debut, [](const QStringList& l) { return l[0]; });
        QVERIFY(ligne != grille->Lignes().end());
        grille->Editer(int(ligne - grille->Lignes().begin()), 1);
        auto* editeur = qobject_cast<QLineEdit*>(QApplication::focusWidget());
        QVERIFY(editeur);
        editeur->selectAll();
        Ecrire(editeur, texte);
    }

    QString Presser(const QString& bouton) const
    {
        return Message([&] { Cliquer(bouton); });
    }
};
}

class TestRamadan : public QObject
{
    Q_OBJECT

private slots:
    void Copie_Un_Semestre_Et_Le_Retire()
    {
        Essai e;
        const int seances = e.Compter("Emplois");
        QVERIFY(e.Trouver<QLineEdit>("TDebut")->hasSelectedText());
        e.Taper("TDebut", "8/2/2027");
        e.Taper("TFin", "09/03/2027");
        QCOMPARE(e.Trouver<Tableau>("Flex2")->Colonne_Courante(), 1);   // keys reach the new length, not the old one
        // 90 becomes 60, and what was 60 becomes 45: no value is converted twice.
        e.Saisir("Flex2", "90", "1");   // an hour
        e.Saisir("Flex2", "60", "45");
        e.Saisir("Flex1", "09:45", "9h05");
        e.contexte.base.Ecrire("UPDATE `Emplois` SET `Durée`=100 WHERE `Tranche`=3");
        e.contexte.base.Ecrire("UPDATE `Seances` SET `Horaire1`='08h30', `Horaire2`='10h10' WHERE `Seance`='Mercredi1'");
        e.contexte.base.Ecrire("UPDATE `Seances` SET `Horaire1`='', `Horaire2`='' WHERE `Seance`='Mercredi2'");   // as in the first
        e.Taper("TxtDep", "3");   // shows what that semester has, and forgets nothing
        const std::vector<QStringList>& horaires = e.Trouver<Tableau>("Flex3")->Lignes();
        QCOMPARE(e.Trouver<Tableau>("Flex2")->Lignes(), (std::vector<QStringList>{{"100", "100"}}));
        QCOMPARE(horaires[0].join('-') + ' ' + horaires[1].join('-'), "08:30-10:10 09:05-10:35");
        e.Taper("TxtDep", "1");
        QCOMPARE(horaires[0].join('-') + ' ' + horaires[1].join('-'), "08:00-09:00 09:05-10:05");
        e.Saisir("Flex3", "08:00", "09:10");
        // These days are in semester 2: all of them, or only the last ones.
        for (const auto& [debut, dehors] : {std::pair{"20/1/2027", "09/03/2027"}, {"8/2/2027", "08/02/2027"}}) {
            e.Taper("TDebut", debut);
            QVERIFY(
                Message([&] { e.Cliquer("CmdAdd"); }, QMessageBox::No).contains(QString("%1 n'est pas dans le semestre 1").arg(dehors)));
        }
        QCOMPARE(e.Compter("Tranche", "`Ident`=4"), 0);
        QVERIFY(Message([&] { e.Cliquer("CmdAdd"); }, QMessageBox::Yes).contains("numéro 4"));
        QVERIFY(!e.Trouver("CmdAdd")->isEnabled());
        e.Taper("TDebut", "9/2/2027");
        QVERIFY(Message([&] { e.fenetre->close(); }, QMessageBox::Cancel).contains("existe déjà"));
        QCOMPARE(e.Compter("Tranche", "`Ident`=4 AND `Tranche`='Ramadan' AND `Debut`='2027-02-08' AND `Fin`='2027-03-09'"), 1);
        QCOMPARE(e.Compter("Seances", "`Seance`='Jeudi1' AND `Horaire1`='08h00' AND `Horaire2`='09h10'"), 1);
        const std::pair<const char*, const char*> pareils[] = {{"1", "1"}, {"`Durée`=90", "`Durée`=60"}, {"`Durée`=60", "`Durée`=45"},
            {"`Debut`='09:45'", "`Debut`='09:05'"}, {"`Debut`='08:00'", "`Debut`='08:00'"}, {"`Commune`", "`Commune`"}};
        for (const auto& [avant, apres] : pareils) {
            QVERIFY2(e.Compter("Emplois", QString("`Tranche`=1 AND ") + avant) > 0, avant);
            QCOMPARE(e.Compter("Emplois", QString("`Tranche`=4 AND ") + apres), e.Compter("Emplois", QString("`Tranche`=1 AND ") + avant));
        }
        QVERIFY(e.Compter("Refus", "`Tranche`=1") > 0);   // its teachers still refuse the same hours
        QCOMPARE(e.Compter("Refus", "`Tranche`=4"), e.Compter("Refus", "`Tranche`=1"));

        // Another station renumbers it while the window is open.
        e.Ouvrir();
        QCOMPARE(e.Trouver<QLineEdit>("TDebut")->text(), "08/02/2027");
        e.contexte.base.Ecrire("UPDATE `Tranche` SET `Ident`=CASE `Ident` WHEN 4 THEN 9 ELSE `Ident` END");
        e.contexte.base.Ecrire("UPDATE `Emplois` SET `Tranche`=CASE `Tranche` WHEN 4 THEN 9 WHEN 3 THEN 4 ELSE `Tranche` END");
        e.Presser("CmdDel");
        QCOMPARE(e.Compter("Tranche"), 2);
        QCOMPARE(e.Compter("Emplois", "`Tranche` IN (1, 4)"), seances);
        QCOMPARE(e.Compter("Emplois"), seances);
        QVERIFY(Compter(Base::Fichier(e.banc.Chemin("Backup/Brox_000.mdb")), "Emplois WHERE `Tranche`=9") > 0);

        // It was the semester that the user looked at last: a new try begins from one that exists.
        e.contexte.reglages.Ecrire(Cles::Tranche, 9);
        e.Ouvrir();
        QCOMPARE(e.Trouver<QLineEdit>("TxtDep")->text(), "1");
        QCOMPARE(e.Trouver<Tableau>("Flex2")->Nb_Lignes(), 2);
    }

    void Le_Sixieme_Semestre_A_Encore_Ses_Heures()
    {
        Essai e;
        e.contexte.base.Ecrire("UPDATE `Tranche` SET `Ident`=5 WHERE `Ident`=3");
        const Ramadan::Demande demande{.periode = {{2027, 2, 8}, {2027, 3, 9}}, .horaires = {{"08h00", "09h00"}}};
        QCOMPARE(Ramadan::Construire(e.contexte.base, demande), 6);
        QCOMPARE(e.Compter("Seances", "`Seance`='Samedi1' AND `Horaire2`='09h00'"), 1);
    }

    void Un_Jour_De_Huit_Seances_A_Toutes_Ses_Heures()
    {
        Essai e;
        e.contexte.base.Ecrire("DELETE FROM `Seances` WHERE `Seance` IN ('Lundi7', 'Lundi8')");
        e.contexte.base.Ecrire(
            "INSERT INTO `Seances` (`Seance`, `Horaire1`, `Horaire2`) VALUES ('Lundi7', '18h30', '19h30'), ('Lundi8', '19h30', '20h30')");
        QCOMPARE(Ramadan::Charger_Horaires_Defaut(e.contexte.base, 1).size(), 8u);
    }

    void N_Ecrit_Rien_A_Moitie()
    {
        Essai e;
        for (const auto& [champ, faux, mot] : {std::tuple{"TFin", "31/02/2027", "fin"}, {"TxtDep", "un", "un"}, {"TxtDep", "2", "2"}}) {
            const QString juste = e.Trouver<QLineEdit>(champ)->text();
            e.Taper(champ, faux);
            QVERIFY2(e.Presser("CmdAdd").contains(mot), faux);
            Attendre("FrRam");
            e.Taper(champ, juste);
        }
        e.Taper("TDebut", "01/08/2025");
        e.Taper("TFin", "30/08/2025");
        QVERIFY(e.Presser("CmdAdd").contains("aucun semestre"));
        Attendre("FrRam");
        e.Taper("TFin", "30/10/2026");
        e.contexte.base.Ecrire("CREATE TEMP TRIGGER panne BEFORE INSERT ON `Emplois` BEGIN SELECT RAISE(ABORT, 'panne'); END");
        e.Saisir("Flex3", "08:00", "09h00");
        e.Presser("CmdAdd");
        QCOMPARE(e.Compter("Tranche"), 2);
        QCOMPARE(e.Compter("Seances", "`Horaire2`='09h00'"), 0);
        QVERIFY(e.Trouver("CmdAdd")->isEnabled());
    }

    void Aucune_Autre_Commande_Ne_Perd_Une_Duree()
    {
        Essai e;
        e.Saisir("Flex2", "90", "61");
        Essayer_Tout_Le_Reste(e.fenetre.get(), {"CmdAdd"}, [&] {
            auto* grille = Controle<Tableau>(e.fenetre.get(), "Flex2");
            return grille->En_Saisie() || std::ranges::any_of(grille->Lignes(), [](const QStringList& l) { return l.value(1) == "61"; });
        });
    }
};

ESSAI(TestRamadan)
#include "test_ramadan.moc"
