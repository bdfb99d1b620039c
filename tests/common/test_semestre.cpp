#include "common/sessions/Semestre.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

namespace
{
void Poser(Base& base, const QString& classe, const QString& code, const QString& debut, int duree, const QString& enseignant,
    const QString& salle)
{
    Seine seine;
    seine.Set_Seine(1, "Analyse");
    seine.Set_Seine(2, salle);
    seine.Set_Seine(3, enseignant);
    seine.Set_Seine(Seine::Duree, QString::number(duree));
    seine.Set_Seine(Seine::Debut, debut);
    base.Ecrire(ColonnesSeance::Insertion("Emplois"), ColonnesSeance::Valeurs(seine, classe, Position::De_Code(code), 1));
}
}

class TestSemestre : public QObject
{
    Q_OBJECT

private slots:
    void Dit_Qui_Est_Occupe()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        Poser(base, "GL2", "Lundi1", "08:00", 90, "Ben Amor", "Labo 1");
        Poser(base, "GL3", "Lundi2", "09:30", 90, "ben amor", "Labo 2");
        Poser(base, "GL3", "Mardi1", "", 90, "Ben Amor", "Labo 1");
        const Semestre semestre(base, 1);
        QCOMPARE(semestre.De(Semestre::Enseignant, "BEN AMOR").size(), size_t(3));
        QCOMPARE(semestre.Occupations(Semestre::Enseignant, "Ben Amor", 1, {540, 60}), (std::vector<int>{0, 1}));
        QCOMPARE(semestre.Occupations(Semestre::Enseignant, "Ben Amor", 2, {480, 90}), std::vector<int>());   // no start stored
        QCOMPARE(semestre.Trouver("gl3", {2, 1}), 2);
        const Seine seine = semestre.Lire(0);
        QCOMPARE(seine[Seine::Duree], "90");
        QCOMPARE(seine[Seine::Commune], "False");
        QCOMPARE(seine[Seine::Numero], "11");
        QCOMPARE(seine.Nom_Classe(), "GL2");
    }

    // Read again as soon as any station has written sessions, and only then.
    void Reste_Frais()
    {
        Banc banc;
        Base base("DSN=MonBrox"), autre("DSN=MonBrox");
        Semestres semestres;
        const auto vide = semestres.Lire(base, 1);
        base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A')");
        QCOMPARE(semestres.Lire(base, 1), vide);
        Poser(base, "GL2", "Lundi1", "08:00", 90, "Ben Amor", "Labo 1");
        QCOMPARE(semestres.Lire(base, 1)->Seances().size(), size_t(1));
        Poser(autre, "GL2", "Lundi2", "09:45", 90, "Ben Amor", "Labo 1");
        QCOMPARE(semestres.Lire(base, 1)->Seances().size(), size_t(2));
        QVERIFY(vide->Seances().empty());
    }

    // What we write ourselves reaches the index by its places; a failure and another station's work are not taken for it.
    void Suit_Nos_Ecritures()
    {
        Banc banc;
        Base base("DSN=MonBrox"), autre("DSN=MonBrox");
        Poser(base, "GL2", "Lundi1", "08:00", 90, "Haddad", "Labo 1");
        Poser(base, "GL2", "Lundi2", "09:45", 90, "Haddad", "Labo 1");
        Poser(base, "GL2", "Lundi1", "08:00", 60, "Mrad", "Labo 2");   // a second row of that place
        Semestres semestres;
        const auto premier = semestres.Lire(base, 1), second = semestres.Lire(base, 2);
        semestres.Ecrire(base, {{1, "GL2", {1, 1}}, {1, "GL2", {1, 2}}, {1, "GL3", {2, 1}}}, [&] {
            base.Ecrire("DELETE FROM `Emplois` WHERE `Seance`='Lundi1' AND `Enseignant1`='Haddad'");
            base.Ecrire("UPDATE `Emplois` SET `Enseignant1`='Mrad' WHERE `Seance`='Lundi2'");
            Poser(base, "GL3", "Mardi1", "08:00", 90, "Haddad", "Labo 1");
        });
        const auto suivi = semestres.Lire(base, 1);
        QCOMPARE(suivi->De(Semestre::Enseignant, "Mrad"), (std::vector<int>{0, 1}));
        QCOMPARE(suivi->De(Semestre::Enseignant, "Haddad"), std::vector<int>{2});
        QCOMPARE(suivi->Lire(suivi->Trouver("GL2", {1, 1})).Salle(), "Labo 2");
        QCOMPARE(premier->De(Semestre::Enseignant, "Haddad"), (std::vector<int>{0, 1}));
        QCOMPARE(semestres.Lire(base, 2), second);

        const auto echouer = [&] {
            base.Ecrire("DELETE FROM `Emplois` WHERE `Classe`='GL3'");
            throw Erreur("non");
        };
        QVERIFY_EXCEPTION_THROWN(semestres.Ecrire(base, {{1, "GL3", {2, 1}}}, echouer), Erreur);
        QCOMPARE(semestres.Lire(base, 1)->Seances().size(), size_t(3));
        Poser(autre, "RT2", "Lundi1", "08:00", 90, "Sassi", "Amphi");
        semestres.Ecrire(base, {{1, "GL3", {2, 2}}}, [&] { Poser(base, "GL3", "Mardi2", "09:45", 90, "Haddad", "Labo 1"); });
        QCOMPARE(semestres.Lire(base, 1)->Seances().size(), size_t(5));

        // Two saves in a row, and nobody holds a snapshot.
        semestres.Ecrire(base, {{1, "GL3", {2, 2}}}, [&] { base.Ecrire("DELETE FROM `Emplois` WHERE `Seance`='Mardi2'"); });
        semestres.Ecrire(base, {{1, "GL3", {3, 1}}}, [&] { Poser(base, "GL3", "Mercredi1", "08:00", 90, "Sassi", "Amphi"); });
        QCOMPARE(semestres.Lire(base, 1)->De(Semestre::Enseignant, "Sassi"), (std::vector<int>{3, 4}));
        QCOMPARE(semestres.Lire(base, 1)->Trouver("GL3", {2, 2}), -1);
    }
};

ESSAI(TestSemestre)
#include "test_semestre.moc"
