#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "common/school/LegendesFiche.h"
#include "platform/Traduction.h"
#include "tests/Banc.h"
#include "tests/Essai.h"

class TestEtablissement : public QObject
{
    Q_OBJECT

private slots:
    void Lit_La_Fiche()
    {
        Banc banc;
        Contexte contexte;
        contexte.reglages.Ecrire(Cles::Seance_AM, "15H00");
        contexte.reglages.Ecrire(Cles::FirstDay, 1);
        banc.Ouvrir(contexte);
        const Etablissement& e = contexte.etablissement;
        QCOMPARE(e.version_base, version_suite);
        QCOMPARE(e.Debut_Apres_Midi, "13h30");
        contexte.base.Ecrire("UPDATE `Etablissement` SET `Année`=2013, `SAM`=NULL, `FirstDay`=NULL, `Type_Etab`=2");
        contexte.Relire_Etablissement();
        QCOMPARE(e.Annee_Universitaire(), "2013-2014");
        QCOMPARE(e.Debut_Apres_Midi, "15h00");
        QVERIFY(!e.Est_Superieur());
        QCOMPARE(contexte.base.Lire("SELECT `FirstDay` FROM `Etablissement`")[0].Entier(0), 1);
    }

    void Les_Premiers_Textes_Ne_Sont_Pas_Des_Noms()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        const auto montres = [&] {
            contexte.Relire_Etablissement();
            const Etablissement& e = contexte.etablissement;
            return QStringList{e.Universite, e.Nom, e.Universite_Ar, e.Nom_Ar, e.Nom_Montre(true), e.Nom_Montre(false)}.join('|');
        };
        QCOMPARE(montres(), "|||||");
        contexte.base.Ecrire("UPDATE `Etablissement` SET `Nom`='Lycée'");
        QCOMPARE(montres(), "|Lycée|||Lycée|Lycée");
        contexte.base.Ecrire("UPDATE `Etablissement` SET `Nom`='Etablissement', `Nom_Arabe`='المعهد'");
        QCOMPARE(montres(), "|||المعهد|المعهد|المعهد");
    }

    void Un_Lycee_A_Des_Eleves()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        const auto dits = [&](Langue langue) {
            contexte.textes.langue = langue;
            return Traduit("Liste des Etudiants") + '|' + Traduit("Nombre d'étudiants") + '|'
                + LegendesFiche(contexte, "MainFrm")("KiFlaXP13");
        };
        QCOMPARE(dits(Langue::Francais), "Liste des Etudiants|Nombre d'étudiants|Etudiants");
        QCOMPARE(dits(Langue::Arabe), "قائمة الطلبة|عدد الطلبة|الطلبـة");
        contexte.base.Ecrire("UPDATE `Etablissement` SET `Type_Etab`=2");
        contexte.Relire_Etablissement();
        QCOMPARE(dits(Langue::Francais), "Liste des Elèves|Nombre d'élèves|Elèves");
        QCOMPARE(dits(Langue::Arabe), "قائمة التلاميذ|عدد التلاميذ|التلاميذ");
        QCOMPARE(dits(Langue::Anglais), "List of pupils|Number of pupils|Pupils");
    }

    // A file of the first version lacks half of the columns; one without its names is refused and the open file stays.
    void Connait_Les_Anciennes_Fiches()
    {
        Banc banc;
        Base ancienne = Base_Neuve(banc.Chemin("Ancienne.mdb"));
        ancienne.Ecrire("CREATE TABLE `Etablissement` (`Université` TEXT, `Nom` TEXT, `Année` INT)");
        ancienne.Ecrire("INSERT INTO `Etablissement` VALUES ('U', 'Institut', 2009)");
        Sources::Definir("MonAncienne", banc.Chemin("Ancienne.mdb"));
        Contexte contexte;
        contexte.Ouvrir_Base("MonAncienne");
        QCOMPARE(contexte.etablissement.version_base, (Version{1, 0, 0}));
        QCOMPARE(contexte.etablissement.Duree_Seance, 90);

        Base_Neuve(banc.Chemin("Vide.mdb"));
        Sources::Definir("MonVide", banc.Chemin("Vide.mdb"));
        contexte.utilisateur.domaine = Utilisateur::Etendu;
        QVERIFY_EXCEPTION_THROWN(contexte.Ouvrir_Base("MonVide"), Erreur);
        QCOMPARE(contexte.Nom_Base, "MonAncienne");
        QCOMPARE(contexte.utilisateur.domaine, Utilisateur::Etendu);
        contexte.Ouvrir_Base("MonBrox");
        QCOMPARE(contexte.utilisateur.domaine, Utilisateur::Aucun);
    }

    // Its version went with it.
    void Une_Fiche_Effacee_Revient()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("DELETE FROM `Etablissement`");
        banc.Ouvrir(contexte);
        QCOMPARE(contexte.etablissement.version_base, version_suite);
        QCOMPARE(contexte.base.Ecrire("UPDATE `Etablissement` SET `Nom`='Institut'"), 1);
    }

    // Lists and reports look for the word itself.
    void Un_Statut_Importe_Prend_Le_Mot_De_La_Fiche()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Nature`) VALUES ('A', 'عرضي')");
        contexte.base.Ecrire("DROP TABLE `Panier`");   // an earlier version had none
        banc.Ouvrir(contexte);
        QCOMPARE(Compter(contexte.base, "`Enseignant` WHERE `Nature`='VACataire'"), 1);
    }

    void Garde_Un_Titre_Pour_Chaque_Langue()
    {
        Banc banc;
        Reglages reglages;
        reglages.Ecrire(u"Settings", u"direc_etudes_en", "Dean of Studies");
        QCOMPARE(reglages.Lire(Cles::Titre(Cles::Direc_Etudes, Langue::Anglais)), "Dean of Studies");
        QCOMPARE(reglages.Lire(Cles::Titre(Cles::Direc_Etudes, Langue::Francais)), "Direction des Etudes");
        QCOMPARE(reglages.Lire(Cles::Titre(Cles::Directeur, Langue::Arabe)), "المدير");
    }

    void Cree_Les_Dossiers()
    {
        Banc banc;
        Reglages reglages;
        const Dossiers d = Dossiers::Creer_Chemin("MonBrox", 0, false, reglages);
        QCOMPARE(d.Chemin_Excel, banc.Chemin("Data/Brox/P1/Emplois/Charges/Excel"));
        for (const char* dossier :
            {"Data/Brox/P1/Emplois/Tmp", "Data/Brox/P1/Emplois/Salles/Images", "Data/Brox/Presences", "Backup", "Photos/Etudiants"})
            QVERIFY2(QFile::exists(banc.Chemin(dossier)), dossier);
        Dossiers::Creer_Chemin("MonBrox", 2, true, reglages);
        QCOMPARE(reglages.Lire(Cles::Chemin7), banc.Chemin("Data/Brox/P2/Rattrapages/Notes/Classes"));
    }
};

ESSAI(TestEtablissement)
#include "test_etablissement.moc"
