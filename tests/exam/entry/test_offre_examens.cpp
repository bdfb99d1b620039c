#include "exam/entry/OffreSaisie.h"
#include "tests/Essai.h"
#include "tests/Seances.h"
#include "tests/exam/editing/PosteExamens.h"

using namespace Vodura;

namespace
{
struct Bureau : Banc, PosteExamens
{
    Bureau() : PosteExamens(static_cast<const Banc&>(*this))
    {
        base.Ecrire(
            "INSERT INTO Enseignant (Nom, Situa, Grade, Nature) VALUES ('Zoé', 'Mme', 'G', 'PERmanent'), ('Ali', 'Mr', 'G', 'PERmanent'), "
            "('Rym', 'Mme', 'G', 'VACataire'), ('Omar', NULL, NULL, NULL)");
        base.Ecrire("INSERT INTO Salle (Nom) VALUES ('R3'), ('R1'), ('R2')");
        base.Ecrire("INSERT INTO `Matière` (Nom, Type) VALUES ('Physique', 2), ('Droit', 44), ('Chimie', 1), ('Gestion', 1)");
        Poser(base, "A", "Lundi1", Seance_De("01/02", {{"Droit", "R1", "Zoé"}, {"Droit", "R2", "Ali"}}, "08:00"));
        Poser(base, "A", "Lundi2", Seance_De("10/20", {{"Droit", "R1", "Rym"}, {"Chimie", "R2", "Rym"}}, "09:45"));
        Poser(base, "A", "Lundi1", Seance_De("Physique", "R1", "Omar", "08:00"), 2);
    }
    OffreSaisie Offre(const char* code, bool RefEns = true) { return {contexte, emploi, Position::De_Code(code), RefEns}; }
    const Banc& banc = *this;
    Base& base = contexte.base;
};
}

class TestOffreExamens : public QObject
{
    Q_OBJECT

private slots:
    void Les_Matieres_Viennent_De_L_Emploi_De_La_Classe()
    {
        Bureau b;
        const OffreSaisie offre = b.Offre("Lundi1");
        QCOMPARE(offre.Remplir_Listes({}, {480, 90}).matieres, (QStringList{"Droit", "Chimie"}));
        QCOMPARE(offre.Remplir_Listes({.annuel = true}, {480, 90}).matieres, (QStringList{"Droit", "Chimie", "Physique"}));
        QCOMPARE(offre.Remplir_Listes({.commune = true}, {480, 90}).matieres, (QStringList{"Physique", "Droit", "Chimie", "Gestion"}));
        QCOMPARE(offre.Responsables_De("Droit", {}, {}), "Zoé\\Ali");
        QCOMPARE(offre.Responsables_De("Physique", {}, {}), "");
        QCOMPARE(offre.Responsables_De("Physique", {}, {.annuel = true}), "Omar");
        QCOMPARE(Type_Matiere(b.base, "Physique"), 2);
        QCOMPARE(Type_Matiere(b.base, "Droit"), 0);
        QVERIFY(!Type_Matiere(b.base, "Inconnue"));

        b.Montrer(Vue::Enseignant, "Omar", true);
        QVERIFY(offre.Remplir_Listes({}, {480, 90}).matieres.isEmpty());
        QCOMPARE(offre.Responsables_De("Chimie", "A", {}), "Rym\\Omar");
    }

    void Qui_Refuse_Ou_Surveille_N_Est_Pas_Offert()
    {
        Bureau b;
        b.base.Ecrire("INSERT INTO Refus (Nom, Tranche, Lundi) VALUES ('Zoé', 1, 5), ('Omar', 2, 1)");
        Poser_Examen(b.base, {"B", "Lundi1", "Droit", {"R1", "R2"}, {"", "Ali"}, {"Rym"}});
        Poser_Examen(b.base, {.classe = "B", .place = "Lundi1", .matiere = "Droit", .salles = {"R3"}, .semaine = SemaineExamen::Examen2});
        b.Montrer(Vue::Classe, "A");
        const OffreSaisie::Listes listes = b.Offre("Lundi1").Remplir_Listes({}, {480, 90});
        QCOMPARE(listes.enseignants, (QStringList{"Omar", "Rym"}));
        QCOMPARE(listes.salles, QStringList{"R3"});
        QVERIFY(listes.Nb == 3 && listes.NS == 1);   // who refuses is still counted
        QCOMPARE(b.Offre("Lundi1", false).Remplir_Listes({}, {480, 90}).enseignants.size(), 3);
        QCOMPARE(b.Offre("Lundi2").Remplir_Listes({}, {585, 90}).enseignants.size(), 4);
        const OffreSaisie::Listes communes = b.Offre("Lundi1").Remplir_Listes({.commune = true}, {480, 90});
        QVERIFY(communes.enseignants.size() == 4 && communes.salles.size() == 3 && !communes.Nb && !communes.NS);
    }

    void La_Charge_Se_Lit_Dans_L_Emploi_Hebdomadaire()
    {
        Bureau b;
        const QString premier_type = Base::Nom(b.base.Colonnes("Grade")[5].nom);
        b.base.Ecrire("INSERT INTO Grade (Titre, Vers, ChargeH, Conversion, " + premier_type + ") VALUES ('G', '0', 1, '1/1/1', '1/0/0')");
        Poser(b.base, "B", "Mardi1", Seance_De("Droit", "R1", "Ali", "08:00"), 2);
        b.base.Ecrire("UPDATE Emplois SET TypeS1=1");
        PosteExamens poste(b.banc);
        const OffreSaisie offre(poste.contexte, poste.emploi, {}, true);
        QCOMPARE(offre.Charge_Depassee("Ali"), ChargeEnseignant::Annuel);
        QCOMPARE(offre.Charge_Depassee("Zoé"), ChargeEnseignant::Semestriel);
        QCOMPARE(offre.Charge_Depassee("Rym"), ChargeEnseignant::Annuel);
        QCOMPARE(offre.Charge_Depassee("Omar"), ChargeEnseignant::Aucun);
        QVERIFY(Fiche_Incomplete(poste.contexte.annuaire, "Omar") && !Fiche_Incomplete(poste.contexte.annuaire, "Ali"));
    }

    void Les_Fleches_Bornent_La_Duree()
    {
        for (const auto& [duree, pas, apres] : {std::tuple{"475", 1, 480}, {"600", 1, 480}, {"600", -1, 590}, {"5", -1, 0}, {"x", 1, 10}})
            QCOMPARE(Saisie::Duree_Apres(duree, pas), apres);
    }
};

ESSAI(TestOffreExamens)
#include "test_offre_examens.moc"
