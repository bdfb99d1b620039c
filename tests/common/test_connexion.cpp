#include "common/run/Connexion.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/school/Serveur.h"

class TestConnexion : public QObject
{
    Q_OBJECT

private:
    QString Stocke(const Base& base, const QString& table, const QString& nom)
    {
        return base.Lire("SELECT `motpasse` FROM " + Base::Nom(table) + " WHERE `Nom`=?", {nom})[0].Texte(0);
    }

private slots:
    void Ouvre_Chaque_Domaine()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire(
            "INSERT INTO `Enseignant` (`Nom`, `motpasse`) VALUES ('D''Almeida', ?), ('Trabelsi', NULL)", {MotDePasse::Hacher("Éclair 7")});
        base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `MotPasse`, `Classe`, `CIN_Passeport`) VALUES ('Mrad', ?, 'GL2', '1')",
            {MotDePasse::Hacher("mrad")});
        base.Ecrire("INSERT INTO `Privileges` (`Nom`, `motpasse`, `Privilège`) VALUES ('Chef', ?, 2)", {MotDePasse::Hacher("chef")});
        Connexion connexion(base, true);

        const auto enseignant = connexion.Ouvrir(Utilisateur::Normal, " d'almeida ", "Éclair 7");
        QVERIFY(enseignant);
        QCOMPARE(enseignant->User, "D'Almeida");
        QVERIFY(!enseignant->Priviligie());
        const auto etudiant = connexion.Ouvrir(Utilisateur::Etudiant, "Mrad", "mrad");
        QVERIFY(etudiant && etudiant->Est_Etudiant());
        QCOMPARE(etudiant->Classe, "GL2");
        const auto chef = connexion.Ouvrir(Utilisateur::Etendu, "Chef", "chef");
        QVERIFY(chef && chef->Priviligie());
        QCOMPARE(chef->Niveau_Privilege, 2);

        // The key "لا" gave one sign on some desktops: in passwords, too.
        base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `motpasse`) VALUES ('Ali', ?)", {MotDePasse::Hacher("\uFEF7ن\uFEFB7")});
        QVERIFY(connexion.Ouvrir(Utilisateur::Normal, "Ali", "لأنلا7"));

        const struct
        {
            Utilisateur::Domaine domaine;
            const char *nom, *mot_de_passe;
        } refus[] = {{Utilisateur::Etendu, "D'Almeida", "Éclair 7"}, {Utilisateur::Normal, "D'Almeida", "éclair 7"},
            {Utilisateur::Normal, "Trabelsi", ""}, {Utilisateur::Normal, "Trabelsi", "Trabelsi"}, {Utilisateur::Normal, "", ""},
            {Utilisateur::Normal, "x' OR '1'='1", "x"}};
        for (const auto& r : refus)
            QVERIFY2(!connexion.Ouvrir(r.domaine, r.nom, r.mot_de_passe), r.nom);
    }

    void Distingue_Les_Etudiants_D_Un_Nom_data() { Serveur::Les_Deux_Bases(); }
    void Distingue_Les_Etudiants_D_Un_Nom()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        Serveur::Selon_Le_Cas(base);
        for (const char* classe : {"GL2", "RT1"})
            base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `MotPasse`, `Classe`, `CIN_Passeport`) VALUES ('Trabelsi', ?, ?, ?)",
                {classe, classe, classe});
        Connexion connexion(base);
        QVERIFY(connexion.Changer_Mot_De_Passe(Utilisateur::Etudiant, "Trabelsi", "RT1", "neuf"));
        QCOMPARE(connexion.Ouvrir(Utilisateur::Etudiant, "Trabelsi", "neuf")->Classe, "RT1");
        QCOMPARE(connexion.Ouvrir(Utilisateur::Etudiant, "Trabelsi", "GL2")->Classe, "GL2");
        QVERIFY(!connexion.Ouvrir(Utilisateur::Etudiant, "Trabelsi", "RT1"));

        // Where a list had the whole name in one column, its end stands in "Prénom".
        base.Ecrire("UPDATE `Etudiant` SET `Prénom`='Mohamed El Amine' WHERE `Classe`='GL2'");
        for (const char* nom : {"TRABELSI Mohamed El Amine", "Trabelsi Mohamed El"})   // whole, or as an older version had cut it
            QVERIFY(connexion.Ouvrir(Utilisateur::Etudiant, nom, "GL2"));
        QVERIFY(!connexion.Ouvrir(Utilisateur::Etudiant, "Trabelsi Mohamed El", "neuf"));

        // Both began with the password that the office gives to all: nobody gets into the other's account, or changes it.
        base.Ecrire("UPDATE `Etudiant` SET `MotPasse`='1234'");
        QVERIFY_EXCEPTION_THROWN(connexion.Ouvrir(Utilisateur::Etudiant, "Trabelsi", "1234"), Erreur);
        QVERIFY_EXCEPTION_THROWN(connexion.Changer_Mot_De_Passe(Utilisateur::Etudiant, "Trabelsi", "1234", "à moi"), Erreur);
        QCOMPARE(base.Lire("SELECT count(*) FROM `Etudiant` WHERE `MotPasse`='1234'")[0].Entier(0), 2);
        QCOMPARE(connexion.Changer_Mot_De_Passe(Utilisateur::Etudiant, "Trabelsi Mohamed El Amine", "1234", "à moi")->Classe, "GL2");
        QCOMPARE(connexion.Ouvrir(Utilisateur::Etudiant, "Trabelsi", "1234")->Classe, "RT1");
    }

    // Nobody types vowel signs, hamza or accents in a hurry; whoever is called just so comes first.
    void Se_Contente_Des_Lettres_Du_Nom_data() { Serveur::Les_Deux_Bases(); }
    void Se_Contente_Des_Lettres_Du_Nom()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        Serveur::Selon_Le_Cas(base);
        for (const char* nom : {"أيّوب ص\uFEFBح", "Élise", "Hélène", "Hélene", "سناء سلمى"})
            base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `motpasse`) VALUES (?, ?)", {nom, MotDePasse::Hacher(nom)});
        base.Ecrire(
            "INSERT INTO `Etudiant` (`Nom`, `Prénom`, `MotPasse`, `Classe`, `CIN_Passeport`) VALUES ('بن عمر', 'إيمان', ?, 'GL2', '1')",
            {MotDePasse::Hacher("neuf")});
        Connexion connexion(base);
        const struct
        {
            Utilisateur::Domaine domaine;
            const char *tape, *mot_de_passe, *qui;
        } cas[] = {{Utilisateur::Normal, "ايوب صلاح", "أيّوب ص\uFEFBح", "أيّوب ص\uFEFBح"},
            {Utilisateur::Normal, "سنا سلمي", "سناء سلمى", "سناء سلمى"}, {Utilisateur::Normal, " elise", "Élise", "Élise"},
            {Utilisateur::Normal, "Helene", "Hélène", "Hélène"}, {Utilisateur::Normal, "Helene", "Hélene", "Hélene"},
            {Utilisateur::Normal, "Hélene", "Hélène", ""}, {Utilisateur::Normal, "Helene", "Élise", ""},
            {Utilisateur::Etendu, "Elise", "Élise", ""}, {Utilisateur::Normal, "\u0651", "Élise", ""},
            {Utilisateur::Etudiant, "بن عمر ايمان", "neuf", "بن عمر"}};
        for (const auto& c : cas)
            QCOMPARE(connexion.Ouvrir(c.domaine, c.tape, c.mot_de_passe).value_or(Utilisateur{}).User, c.qui);
    }

    void Compte_Les_Essais()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("UPDATE `Privileges` SET `motpasse`=?", {MotDePasse::Hacher("juste")});
        Connexion connexion(base);
        connexion.Ouvrir(Utilisateur::Etendu, "Administrateur", "faux");
        connexion.Changer_Mot_De_Passe(Utilisateur::Etendu, "Administrateur", "faux", "nouveau");
        QCOMPARE(connexion.Reste(), 1);
        QVERIFY(connexion.Ouvrir(Utilisateur::Etendu, "Administrateur", "juste"));
        for (int reste = 2; reste >= -1; --reste) {
            connexion.Ouvrir(Utilisateur::Etendu, "Administrateur", "faux");
            QCOMPARE(connexion.Reste(), reste);
            QCOMPARE(connexion.Epuisee(), reste < 0);
        }
    }

    // Old files hold passwords in clear: each is accepted once more and replaced.
    void Remplace_Un_Ancien_Mot_De_Passe()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `motpasse`) VALUES ('Sassi', 'clair')");
        Connexion connexion(base);
        QVERIFY(!connexion.Ouvrir(Utilisateur::Normal, "Sassi", "Clair"));
        QVERIFY(connexion.Ouvrir(Utilisateur::Normal, "Sassi", "clair"));
        const QString hache = Stocke(base, "Enseignant", "Sassi");
        QVERIFY(hache.startsWith("$argon2"));
        QVERIFY(connexion.Ouvrir(Utilisateur::Normal, "Sassi", "clair"));
        QVERIFY(!connexion.Ouvrir(Utilisateur::Normal, "Sassi", hache));

        QVERIFY_EXCEPTION_THROWN(connexion.Changer_Mot_De_Passe(Utilisateur::Normal, "Sassi", "clair", "  "), Erreur);
        QVERIFY(connexion.Changer_Mot_De_Passe(Utilisateur::Normal, "Sassi", "clair", " neuf "));
        QVERIFY(connexion.Ouvrir(Utilisateur::Normal, "Sassi", "neuf"));
    }

    void Definit_Le_Premier_Mot_De_Passe()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO `Privileges` (`Nom`, `Privilège`) VALUES ('Chef', 2)");
        QVERIFY(!Connexion(base, false).Changer_Mot_De_Passe(Utilisateur::Etendu, "Administrateur", "", "premier"));
        Connexion locale(base, true);
        QVERIFY(!locale.Premier_Mot_De_Passe(Utilisateur::Etendu, "Chef"));
        QVERIFY(!locale.Changer_Mot_De_Passe(Utilisateur::Etendu, "Chef", "", "premier"));
        QVERIFY(locale.Premier_Mot_De_Passe(Utilisateur::Etendu, "Administrateur"));
        const auto administrateur = locale.Changer_Mot_De_Passe(Utilisateur::Etendu, "Administrateur", "", "premier");
        QVERIFY(administrateur);
        QCOMPARE(administrateur->Niveau_Privilege, 0);
        QVERIFY(!locale.Premier_Mot_De_Passe(Utilisateur::Etendu, "Administrateur"));
        QVERIFY(!locale.Changer_Mot_De_Passe(Utilisateur::Etendu, "Administrateur", "", "second"));

        // Deleted by mistake: a local installation makes it anew.
        base.Ecrire("DELETE FROM `Privileges`");
        QVERIFY(!Connexion(base, false).Changer_Mot_De_Passe(Utilisateur::Etendu, "Administrateur", "", "nouveau"));
        QVERIFY(locale.Changer_Mot_De_Passe(Utilisateur::Etendu, "administrateur", "", "nouveau"));
        QVERIFY(locale.Ouvrir(Utilisateur::Etendu, "Administrateur", "nouveau")->Est_Administrateur());
    }
};

ESSAI(TestConnexion)
#include "test_connexion.moc"
