#include "common/output/Tableur.h"
#include "platform/Classeur.h"
#include "platform/Traduction.h"
#include "report/chooser/Repartiteur.h"
#include "report/viewer/Exportation.h"
#include "report/viewer/PagesRapport.h"
#include "tests/Essai.h"
#include "tests/report/viewer/AnneeVecue.h"
#include "tests/Pdf.h"
#include "tests/school/Difficile.h"

#include <QTest>

using namespace Rapports;

namespace
{
GrilleRapport Grille_De(const Contexte& contexte, const Demande& demande)
{
    return {contexte, *Construire_Rapport(contexte, demande)};
}

// "heading=cell" of one record, for each shown column.
QString Fiche_Montree(const GrilleRapport& grille, int numero)
{
    const QStringList cellules = grille.Remplir_Grille(numero, numero + 1).at(0);
    QStringList paires;
    for (const GrilleRapport::Colonne& colonne : grille.Colonnes())
        paires << colonne.titre + '=' + cellules.at(paires.size()).trimmed();
    return paires.join('|');
}

void Choisir(const Contexte& contexte, GrilleRapport& grille, const QList<int>& champs)
{
    const std::vector<ChampOffert> offerts = Champs_Offerts(contexte, grille.Source());
    std::vector<ChampOffert> choisis;
    for (const int champ : champs)
        choisis.push_back(*std::ranges::find(offerts, champ, [](const ChampOffert& c) { return c.donnee.champ; }));
    grille.Choisir_Champs(choisis);
}

QString Texte_De(const QByteArray& pdf)
{
    return Lire_Pdf(pdf, "-layout");
}

Rapport Liste_De_Salles(int nombre, bool paysage, bool hautes)
{
    Rapport rapport{{.code = Code::Salles, .presentation = {.Double_Hauteur = hautes}}, Rangees::Vides("Salle")};
    for (int n = 1; n <= nombre; ++n)
        rapport.rangees.Ajouter({n, QStringLiteral("s%1x").arg(n), 30, n <= 40 ? "cours" : "labo"});
    rapport.Paysage = paysage;
    rapport.Note_Rapport = "la note";
    return rapport;
}

// One record in each table that the layouts read by position, with a different value in each field.
// A blank was typed after the name of the subject.
struct UneFicheParTable : Banc
{
    explicit UneFicheParTable(Langue langue = Langue::Francais)
    {
        Ouvrir(contexte);
        contexte.textes.langue = langue;
        contexte.Connecter({"Administrateur", Utilisateur::Etendu, 0, {}});
        for (const char* ordre :
            {
                "INSERT INTO Département (Ident, Nom, Nom_Ar) VALUES ('ZZ', 'Zoologie', 'حيوان')",
                "INSERT INTO Enseignant (Ident, Nom, Situa, Prénom, Département, Grade, Nature, motpasse, Nom_Ar) "
                "VALUES (7, 'N''Diaye', 'Mme', 'Awa', 'ZZ', 'A', 'PERmanent', 'secret', 'نداي')",
                "INSERT INTO Classe (Nom, Chaire, Année, NGroupe, Département, Categorie, Nom_Ar) VALUES ('B1', 'Bio', 2, 3, 'ZZ', 'B', 'ب1')",
                "INSERT INTO Matière (Nom, Panier, Id_SCM, Libellélong, Nom_Ar) VALUES ('Zoo ', '2', 1, 'Zoologie générale', 'علم الحيوان')",
                "INSERT INTO Etudiant (Ident, Nom, Situa, Prénom, Classe, CIN_Passeport, Adresse, Tél, Email) "
                "VALUES (5, 'Sow', 'Mr', 'Ali', 'B1', '00123', '=1+1', '555', 'a@b.c')",
                "INSERT INTO Emplois (Classe, Seance, Tranche, Matière, Salle, Enseignant1, Enseignant1B, TypeS1, Debut, Durée) "
                "VALUES ('B1', 'Lundi1', 1, 'Zoo', 'S9', 'N''Diaye', 'N''Diaye', 2, '08:00', 90)",
                "INSERT INTO Abscence (Classe, Seance, Tranche, Matière, Salle, Enseignant1, TypeS1, Debut, Durée, DateX) "
                "VALUES ('B1', 'Lundi1', 1, 'Zoo', 'S9', 'N''Diaye', 2, '08:00', 90, '2026-10-05')",
                // noted in a period that was taken away since
                "INSERT INTO Etud_Abs (Ident, Nom, Prénom, Classe, Jour, HeureD, HeureF, Motif, Excusé, Matière, Tranche, Seance) "
                "VALUES ('00123', 'Sow', 'Ali', 'B1', '2026-10-05', '08:00', '09:30', 'grippe', 1, 'Zoo', 3, 'Lundi1')",
                "INSERT INTO Charges (Nom, Situa, GradeL, Statut, ChargeTC, ChargeTTD, ChargeTTP, ChargeDue, ChargeSupC, ChargeSupTD, "
                "ChargeSupTP, Somme, Retenue_15, Montant_Net, ChargeC2, ChargeTD2, ChargeTP2) "
                "VALUES ('N''Diaye', 'Mme', '(A) Assistant', 'PERmanent', 1.5, 2, 3, 4, 5, 6, 0, 1000.125, 150, 850, 21, 22, 23)",
                "INSERT INTO Charges (Nom, Statut, Somme) VALUES ('Zed', 'CONtractuel', 9000)",
            })
            contexte.base.Ecrire(QString::fromUtf8(ordre));
    }

    Contexte contexte;
};

const Periode octobre{QDate(2026, 10, 1), QDate(2026, 10, 31)};
}

Q_DECLARE_METATYPE(Demande)

class test_pages_rapport : public QObject
{
    Q_OBJECT

private slots:
    void each_value_stands_under_its_heading_data()
    {
        QTest::addColumn<Demande>("demande");
        QTest::addColumn<bool>("arabe");
        QTest::addColumn<QString>("attendue");
        QTest::newRow("teachers") << Demande{} << false
                                  << "N°=1|Ident.=7|Civilité=Mme|Nom=N'Diaye|Prénom=Awa|Grade=A|Statut=Permanent|Département=ZZ";
        QTest::newRow("in Arabic") << Demande{.code = Code::Permanents} << true
                                   << "الرقم=1|المعرف=7|الصفة=السيدة|اللقب=نداي|الاسم=Awa|الرتبة=مساعد|القسم العلمي=حيوان";
        QTest::newRow("of a subject and a department")
            << Demande{.code = Code::Permanents,
                   .generales = {.departement = "ZZ", .Grouper = false},
                   .enseignants = {.lesquels = ChoixEnseignants::De_Matiere, .nom = "Zoo"}}
            << false << "N°=1|Identification=7|Civilité=Mme|Nom=N'Diaye|Prénom=Awa|Grade=A|Classes=B1|Type Séance=Travaux Dirigés";
        QTest::newRow("classes") << Demande{.code = Code::Classes} << false
                                 << "N°=1|Année=2|Nom=B1|Groupes=3|Département=ZZ|Catégorie=B|Chaire=Bio";
        QTest::newRow("subjects without a class and a department")
            << Demande{.code = Code::Matieres} << false << "N°=1|Identifiant=1|Nom=Zoo|Classe=|Département=|Libellé Long=Zoologie générale";
        QTest::newRow("loads") << Demande{.code = Code::Charges} << false
                               << "N°=1|Civilité=Mme|Nom=N'Diaye|Grade=(A) Assistant|Statut=Permanent|C=1,50|TD=2|TP=3|Due=4|C=5|TD=6|TP=0"
                                  "|Montant Brut=1000,125|Retenue=150,000|Montant Net=850,000";
        QTest::newRow("loads of a semester") << Demande{.code = Code::Charges_Permanents, .generales = {2}} << false
                                             << "N°=1|Civilité=Mme|Nom=N'Diaye|Grade=(A) Assistant|C=21|TD=22|TP=23|Due=4|C=5|TD=6|TP=0"
                                                "|Montant Brut=1000,125|Retenue=150,000|Montant Net=850,000";
        QTest::newRow("students") << Demande{.code = Code::Etudiants, .nom = "B1"} << false
                                  << "N°=1|Ident.=5|Civilité=Mr|Nom=Sow|Prénom=Ali|CIN=00123|Tel=555|Adresse==1+1|Email=a@b.c";
        QTest::newRow("the week")
            << Demande{.code = Code::Plan_Total} << false
            << "N°=1|Jour=Lundi|Horaire=08:00 - 09:30|Enseignant=N'Diaye|Matière=Zoologie générale|Nature=Travaux Dirigés"
               "|Salle=S9|Classe=B1";
        const Periode lundi{QDate(2026, 10, 5), QDate(2026, 10, 5)};
        QTest::newRow("a day") << Demande{.code = Code::Plan_Jour, .periode = lundi} << false
                               << "N°=1|Enseignant=N'Diaye|Horaire=08:00 - 09:30|Matière=Zoo|Classe=B1|Salle=S9|Retard=|Signature Entrée="
                                  "|Sortie Avancée=|Signature Sortie=|Observation=";
        QTest::newRow("a day in Arabic")
            << Demande{.code = Code::Plan_Jour, .periode = lundi} << true
            << "الرقم=1|المدرس=نداي|الساعة=08:00 - 09:30|المادة=علم الحيوان|القسم=ب1|القاعة=S9|تأخير=|إمضاء الدخول="
               "|خروج مبكر=|إمضاء الخروج=|ملاحظة=";
        QTest::newRow("subjects of a class") << Demande{.code = Code::Matieres, .matieres = {ChoixMatieres::De_Classe, "B1"}} << false
                                             << "N°=1|Nom=Zoo|Enseignant=N'Diaye|Salle=S9|Classes=B1|Type Séance=Travaux Dirigés";
        QTest::newRow("… by name only") << Demande{.code = Code::Matieres,
            .matieres = {.lesquelles = ChoixMatieres::De_Classe, .nom = "B1", .Noms_Seuls = true}}
                                        << false << "N°=1|Nom=Zoo|Classes=B1|Type Séance=Travaux Dirigés";
        QTest::newRow("absences in a class")
            << Demande{.code = Code::Absences_Classe, .nom = "B1", .periode = octobre, .Condense = false} << false
            << "N°=1|Nature=Absence|Date=05/10/2026|Heure=08:00 - 09:30|Matière=Zoo|Salle=S9|Enseignant=Mme N'Diaye|Classe=B1|Durée=|Spécialité="
               "|Niveau=|Groupe=";
        QTest::newRow("absences of a teacher")
            << Demande{.code = Code::Absences_Enseignant, .nom = "N'Diaye", .periode = octobre, .Condense = false} << false
            << "N°=1|Nature=Absence|Date=05/10/2026|Heure=08:00 - 09:30|Matière=Zoo|Salle=S9|Classe/Catégorie=B1|Enseignant=N'Diaye|Durée=1,50"
               "|Spécialité=Bio|Niveau=2|Groupe=3|Panier=Transversale";
        QTest::newRow("absences of a teacher in Arabic")
            << Demande{.code = Code::Absences_Enseignant, .nom = "N'Diaye", .periode = octobre, .Condense = false} << true
            << "الرقم=1|النوع=غياب|التاريخ=05/10/2026|الساعة=08:00 - 09:30|المادة=علم الحيوان|القاعة=S9|القسم/الصنف=ب1|المدرس=نداي|المدة=1.50"
               "|الاختصاص=Bio|المستوى=2|الفوج=3|السلة=مستعرض";
        QTest::newRow("absent students, long")
            << Demande{.code = Code::Absences_Etudiants, .periode = octobre, .Condense = false} << false
            << "N°=1|Jour=05/10/2026|Nom=Sow|Prénom=Ali|Début=08:00|Fin=09:30|Matière=Zoo|Enseignant=N'Diaye|Classe=B1|Durée=1,50"
               "|Spécialité=Bio|Niveau=2|Groupe=3|Excusé=Oui|Panier=Transversale|Type=TD|Catégorie=Divers|Sous-Catégorie=Divers";
        QTest::newRow("what was held")
            << Demande{.code = Code::Bilan_Enseignant, .nom = "N'Diaye", .periode = {{2026, 9, 1}, {2027, 7, 31}}} << false
            << "N°=1|Enseignant=N'Diaye|Classe=B1|Matière=Zoo|S1 Prévu=30|S1 Réalisé=28,50|S2 Prévu=0|S2 Réalisé=0|Total Prévu=30"
               "|Total Réalisé=28,50|Taux Réal. %=95|H. Manquées=1,50|H. Rattrapées=0|Taux Total %=95";
        QTest::newRow("one absent student")
            << Demande{.code = Code::Absences_Etudiant, .nom = "B1", .periode = octobre, .etudiant = {5, "Sow", "Ali", {}}} << false
            << "N°=1|Jour=05/10/2026|Début=08:00|Fin=09:30|Matière=Zoo|Motif=grippe|Excusé=Oui|Panier=Transversale|Type=TD"
               "|Catégorie=Divers|Sous-Catégorie=Divers";
    }
    void each_value_stands_under_its_heading()
    {
        QFETCH(Demande, demande);
        QFETCH(bool, arabe);
        const UneFicheParTable ecole(arabe ? Langue::Arabe : Langue::Francais);
        QTEST(Fiche_Montree(Grille_De(ecole.contexte, demande), 1), "attendue");
    }

    void an_absence_from_what_one_group_makes_up_names_its_teacher()
    {
        UneFicheParTable ecole;
        ecole.contexte.base.Ecrire("DELETE FROM `Emplois`");
        ecole.contexte.base.Ecrire(
            "INSERT INTO `Ratrap` (`Classe`, `Seance`, `Tranche`, `DateX`, `NewNature`, `Matière`, `XMatière`, `XEnseignant1`) "
            "VALUES ('B1', 'Lundi1', 3, '2026-10-05', '01/02', ' ', 'Zoo', 'N''Diaye')");
        const QString ligne = Fiche_Montree(Grille_De(ecole.contexte, {.code = Code::Absences_Etudiants, .periode = octobre}), 1);
        QVERIFY2(ligne.contains("|Enseignant=N'Diaye|"), qPrintable(ligne));
    }

    void an_absence_tells_what_its_class_had_on_that_date()
    {
        UneFicheParTable ecole;
        Base& base = ecole.contexte.base;
        base.Ecrire("UPDATE `Emplois` SET `NewNature`='10/20', `MatièreB`='Zoo', `Enseignant1B`='Ali', `TypeS1B`=3");
        base.Ecrire("INSERT INTO `Ratrap` (`Classe`, `Seance`, `Tranche`, `DateX`, `Matière`, `Enseignant1`, `TypeS1`) "
                    "VALUES ('B1', 'Lundi1', 1, '2026-10-19', 'Zoo', 'Zed', 1)");
        for (const auto& [jour, enseignant, type] :
            {std::tuple("2026-10-05", "Ali", "TP"), {"2026-10-12", "N'Diaye", "TD"}, {"2026-10-19", "Zed", "C"}}) {
            base.Ecrire("UPDATE `Etud_Abs` SET `Matière`='Zoo', `Jour`=?", {jour});
            const QString ligne = Fiche_Montree(Grille_De(ecole.contexte, {.code = Code::Absences_Etudiants, .periode = octobre}), 1);
            QVERIFY2(ligne.contains(QStringLiteral("|Enseignant=%1|").arg(enseignant)), qPrintable(ligne));
            QVERIFY2(ligne.contains(QStringLiteral("|Type=%1|").arg(type)), qPrintable(ligne));
        }
        // His group was held in the other week: the absence names its subject.
        base.Ecrire("UPDATE `Emplois` SET `MatièreB`='Botanique'");
        base.Ecrire("UPDATE `Etud_Abs` SET `Matière`='Botanique', `Jour`='2026-10-12'");
        const QString ligne = Fiche_Montree(Grille_De(ecole.contexte, {.code = Code::Absences_Etudiants, .periode = octobre}), 1);
        QVERIFY2(ligne.contains("|Enseignant=Ali|"), qPrintable(ligne));
    }

    void an_earlier_absence_names_who_taught_then()
    {
        UneFicheParTable ecole;
        Base& base = ecole.contexte.base;
        base.Ecrire("INSERT INTO `Présence` (`Nom`, `Seance`, `Jour`, `Classe`, `Matière`, `TypeS`) "
                    "VALUES ('N''Diaye', 'Lundi1', '2026-10-05', 'B2\\B1', 'Zoo', 2)");
        const auto ligne
            = [&] { return Fiche_Montree(Grille_De(ecole.contexte, {.code = Code::Absences_Etudiants, .periode = octobre}), 1); };
        const QString alors = ligne();
        QVERIFY2(alors.contains("|Enseignant=N'Diaye|") && alors.contains("|Type=TD|"), qPrintable(alors));
        for (const char* depuis : {"UPDATE `Emplois` SET `Enseignant1`='Ali', `TypeS1`=3", "UPDATE `Emplois` SET `Matière`='Botanique'",
                 "UPDATE `Emplois` SET `Seance`='Mardi2'"}) {
            base.Ecrire(depuis);
            QCOMPARE(ligne(), alors);
        }
        base.Ecrire("DELETE FROM `Présence`");
        base.Ecrire("UPDATE `Emplois` SET `Seance`='Lundi1'");   // Botany, now
        QVERIFY2(ligne().contains("|Enseignant=|"), qPrintable(ligne()));
        // Who was noted present before a make-up session took the place of his lesson did not hold it.
        base.Ecrire("INSERT INTO `Présence` (`Nom`, `Seance`, `Jour`, `Classe`, `Matière`, `TypeS`) "
                    "VALUES ('N''Diaye', 'Lundi1', '2026-10-05', 'B1', 'Zoo', 2)");
        base.Ecrire("INSERT INTO `Ratrap` (`Classe`, `Seance`, `Tranche`, `DateX`, `Matière`, `Enseignant1`, `TypeS1`) "
                    "VALUES ('B1', 'Lundi1', 1, '2026-10-05', 'Zoo', 'Zed', 1)");
        QVERIFY2(ligne().contains("|Enseignant=Zed|"), qPrintable(ligne()));
    }

    // These layouts go by the position of a field. Here each holds its own name.
    void texts_made_for_the_page_stand_under_their_headings()
    {
        const UneFicheParTable ecole;
        const auto montree = [&](Code code, const QString& table) {
            Rapport rapport{{.code = code}, Rangees::Vides(table)};
            rapport.rangees.Ajouter({rapport.rangees.colonnes.begin(), rapport.rangees.colonnes.end()});
            return Fiche_Montree({ecole.contexte, rapport}, 1);
        };
        QCOMPARE(montree(Code::Paires_Classe, "chargeu2"),
            "N°=1|Date=Date1|Heure=Heure1|Matière / Classe=Matiere1|Salle=Salle1|Enseignant=Ens_Cla|Date=Date2|Heure=Heure2|Salle=Salle2"
            "|Classe=Classe2");
        QCOMPARE(
            montree(Code::Charge_Enseignant, "chargeu"), "N°=1|Période=Periode|Séance=Seance|Classe=Classe|Nature=Nature|Matière=Matiere");
    }

    void arabic_lists_are_in_the_order_of_the_names_that_they_show()
    {
        UneFicheParTable ecole(Langue::Arabe);
        ecole.contexte.base.Ecrire("INSERT INTO Enseignant (Nom, Nom_Ar) VALUES ('Zed', 'أحمد')");
        QVERIFY(Fiche_Montree(Grille_De(ecole.contexte, {}), 1).contains("أحمد"));
        QCOMPARE(Remplir_Enseignants(ecole.contexte, {}, {}).front().Nom, "Zed");
    }

    void the_totals_are_those_of_the_listed_teachers()
    {
        const UneFicheParTable ecole;
        QCOMPARE(Grille_De(ecole.contexte, {.code = Code::Charges_Contractuels}).Note().section('\n', 0, 0).simplified(),
            "Total Montant Brut : 9000,000 DT Total Retenu Source : 1350,000 DT Total Montant Net à payer : 7650,000 DT");
    }

    void no_layout_shows_a_password_or_a_control_value()
    {
        const UneFicheParTable ecole;
        const QString brute = Fiche_Montree(Grille_De(ecole.contexte, {.presentation = {.Par_Defaut = false}}), 1);
        QVERIFY(brute.contains("|Statut=Permanent|"));
        Fichiers::Ecrire_Texte(ecole.Chemin("Rapports2.ini"), "[Section1]\nFormatS=N|Nom|Mot|Rien\nChamps=1 7 -3 500 99 \n");
        QCOMPARE(Fiche_Montree(Grille_De(ecole.contexte, {}), 1), "N=1|Nom=N'Diaye|Mot=|Rien=");
        const GrilleRapport charges = Grille_De(ecole.contexte, {.code = Code::Charges, .presentation = {.Par_Defaut = false}});
        QVERIFY(!charges.Mise().Format_Grille.contains("Contrôle"));
    }

    void rights_hold_without_the_chooser()
    {
        UneFicheParTable ecole;
        const auto permis = [&](Utilisateur::Domaine domaine, int niveau) {
            ecole.contexte.Connecter({"X", domaine, niveau, {}});
            QList<int> codes;
            for (const Code code :
                {Code::Salles, Code::Charges, Code::Charge_Contractuel, Code::Absences_Classe, Code::Paires_Enseignant, Code::Plan_Jour}) {
                try {
                    Construire_Rapport(ecole.contexte, {.code = code, .nom = "B1", .periode = octobre});
                    codes << int(code);
                } catch (const Erreur& erreur) {
                    if (erreur.Texte() != "Pas Assez de Privilèges!")
                        throw;
                }
            }
            return codes;
        };
        QCOMPARE(permis(Utilisateur::Etendu, 1), (QList{6, 7, 14, 15, 18, 19}));
        QCOMPARE(permis(Utilisateur::Etendu, 2), (QList{6, 15, 18, 19}));
        QCOMPARE(permis(Utilisateur::Normal, 0), (QList{6, 19}));
        QCOMPARE(permis(Utilisateur::Etudiant, 0), QList<int>());
        QCOMPARE(permis(Utilisateur::Aucun, 0), QList<int>());
    }

    // Neither the columns that he asks for nor an export show a teacher his colleagues' accounts.
    void what_is_private_is_seen_by_the_direction_and_by_oneself()
    {
        UneFicheParTable ecole;
        ecole.contexte.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `CIN`, `RIB`, `Adresse`, `TauxHC`) VALUES ('Ali', '1', '2', '3', 4),"
                                   " ('Zoé', '1', '2', '3', 4)");
        const auto vus = [&](const Utilisateur& qui) {
            ecole.contexte.Connecter(qui);
            const Rangees lues = Construire_Rapport(ecole.contexte, {.code = Code::Tous_Enseignants})->rangees;
            QStringList noms;
            for (size_t ligne = 0; ligne < lues.lignes.size(); ++ligne)
                for (const char* champ : {"CIN", "RIB", "Adresse", "TauxHC"})
                    if (!lues.Valeur(ligne, champ).isNull() && !noms.contains(lues.Valeur(ligne, "Nom").toString()))
                        noms << lues.Valeur(ligne, "Nom").toString();
            return noms.filter(QRegularExpression("Ali|Zoé")).join(' ');
        };
        QCOMPARE(vus({"Directeur", Utilisateur::Etendu, 1, {}}), "Ali Zoé");
        QCOMPARE(vus({"Agent", Utilisateur::Etendu, 3, {}}), "");
        QCOMPARE(vus({"Ali", Utilisateur::Normal, 4, {}}), "Ali");

        // What the staff sees of students, a guest doesn't, nor an empty column in its place.
        ecole.contexte.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `Classe`, `CIN_Passeport`, `Email`) VALUES ('Zed', 'GL9', '77', 'z@x')");
        const auto titres = [&](const Utilisateur& qui) {
            ecole.contexte.Connecter(qui);
            const std::optional<Rapport> rapport = Construire_Rapport(ecole.contexte, {.code = Code::Etudiants, .nom = "GL9"});
            const Disposition disposition = Colonnes_Rapport(ecole.contexte, *rapport);
            QStringList titres;
            for (const QString& titre : disposition.Format_Grille.split('|'))
                titres << QString(titre).remove('<').trimmed();
            return titres.join(' ') + ' ' + QString::number(disposition.donnees.size());
        };
        QCOMPARE(titres({"Directeur", Utilisateur::Etendu, 1, {}}), "N° Ident. Civilité Nom Prénom CIN Tel Adresse Email 8");
        QCOMPARE(titres({"Agent", Utilisateur::Etendu, 3, {}}), "N° Ident. Civilité Nom Prénom CIN Tel Adresse Email 8");
        QCOMPARE(titres({"Invité", Utilisateur::Etendu, 4, {}}), "N° Ident. Civilité Nom Prénom Tel Email 6");

        ecole.contexte.Connecter({"Directeur", Utilisateur::Etendu, 1, {}});
        ecole.contexte.base.Ecrire("INSERT INTO `Etud_Abs` (`Ident`, `Nom`, `Classe`, `Jour`) VALUES ('77', 'Zed', 'GL9', '2026-10-12')");
        for (const auto& [niveau, numero] : {std::pair{3, "77"}, {4, ""}}) {
            ecole.contexte.Connecter({"Qui", Utilisateur::Etendu, niveau, {}});
            const Demande demande{.code = Code::Absences_Etudiants, .nom = "GL9", .periode = {{2026, 10, 12}, {2026, 10, 12}}};
            QCOMPARE(Construire_Rapport(ecole.contexte, demande)->rangees.Valeur(0, "Ident").toString(), numero);
        }
    }

    void no_heading_ends_a_page()
    {
        const UneFicheParTable ecole;
        Rapports::Rapport rapport = Liste_De_Salles(60, false, true);
        rapport.Intertitres = true;
        QVariantList& titre = rapport.rangees.lignes[21];   // the last row of the first page
        titre = QVariantList(titre.size());
        titre.first() = "un titre";
        const GrilleRapport grille(ecole.contexte, rapport);
        const QStringList feuilles = Texte_De(PagesRapport(ecole.contexte, grille, Aspect::De(rapport)).En_Pdf(1, 2).value()).split(u'\f');
        QVERIFY(!feuilles[0].contains("un titre") && feuilles[1].contains("un titre"));
    }

    void rows_are_sorted_and_grouped_below_their_heading()
    {
        const UneFicheParTable ecole;
        Rapports::Rapport rapport = Liste_De_Salles(6, false, true);
        rapport.Intertitres = true;
        const int places = rapport.rangees.Colonne("Places");
        for (const auto& [ligne, nom] : {std::pair{0, "Haddad"}, {3, "Sassi"}}) {
            rapport.rangees.lignes[size_t(ligne)].fill({});
            rapport.rangees.lignes[size_t(ligne)][0] = nom;
        }
        rapport.rangees.lignes[1][places] = 40;
        GrilleRapport grille(ecole.contexte, rapport);
        const std::vector<GrilleRapport::Colonne> colonnes = grille.Colonnes();
        const auto colonne = std::ranges::find_if(colonnes, [&](const auto& c) { return c.donnee && c.donnee->champ == places; });
        grille.Trier(*colonne->donnee);
        grille.Regrouper(*colonne, true);
        QString lignes;
        for (const QStringList& ligne : grille.Remplir_Grille(1, 7))
            lignes += ligne.join(' ').simplified() + '|';
        QCOMPARE(lignes, "Haddad|1 3 s3x 30 cours|2 2 s2x 40 cours|Sassi|1 5 s5x 30 cours|2 6 s6x cours|");
    }

    void a_heading_outlives_its_column()
    {
        const UneFicheParTable ecole;
        Rapports::Rapport rapport = Liste_De_Salles(3, false, true);
        rapport.Intertitres = true;
        rapport.rangees.lignes[0] = QVariantList(rapport.rangees.lignes[0].size());
        rapport.rangees.lignes[0].first() = "un titre";
        GrilleRapport grille(ecole.contexte, rapport);
        grille.Cacher(grille.Colonnes()[1]);
        for (const auto usage : {GrilleRapport::Affichage, GrilleRapport::Export})
            QCOMPARE(grille.Remplir_Grille(1, 2, usage)[0].join(QString()), "un titre");
    }

    void every_row_is_printed_once_data()
    {
        QTest::addColumn<int>("lignes");
        QTest::addColumn<bool>("paysage");
        QTest::addColumn<bool>("hautes");
        QTest::addColumn<int>("pages");
        QTest::newRow("none") << 0 << false << false << 1;
        QTest::newRow("a full first page") << 44 << false << false << 1;
        QTest::newRow("one more") << 45 << false << false << 2;
        QTest::newRow("on its side") << 100 << true << false << 4;
        QTest::newRow("high rows, a full last page") << 29 << true << true << 2;
    }
    void every_row_is_printed_once()
    {
        QFETCH(int, lignes);
        QFETCH(bool, paysage);
        QFETCH(bool, hautes);
        QFETCH(int, pages);
        const UneFicheParTable ecole;
        const GrilleRapport grille(ecole.contexte, Liste_De_Salles(lignes, paysage, hautes));
        const PagesRapport mise(ecole.contexte, grille, Aspect::De(grille.Source()));
        const QStringList feuilles = Texte_De(mise.En_Pdf(1, mise.Nbr_Pages()).value()).split('\f', Qt::SkipEmptyParts);
        QCOMPARE(feuilles.size(), pages);
        const QString tout = feuilles.join(' ');
        for (int n = 1; n <= lignes; ++n)
            QCOMPARE(tout.count(QStringLiteral("s%1x").arg(n)), 1);
        QCOMPARE(tout.contains("Aucune ligne"), lignes == 0);
        QCOMPARE(tout.count("la note"), 1);
        QVERIFY(feuilles.last().contains("la note") && feuilles.last().contains(QStringLiteral("Page %1/%1").arg(pages)));
    }

    // A heading without its words in data/langue/mots would stay French.
    static void Verifier_Mots(const AnneeVecue& annee, Code code, bool condense)
    {
        Demande demande = annee.Demande(code);
        demande.Condense = condense;
        const GrilleRapport grille = Grille_De(annee.contexte, demande);
        QString titres = grille.Mise().Format_Grille + grille.Mise().Super + grille.Mise().note + grille.Source().Titre;
        for (const ChampOffert& champ : Champs_Offerts(annee.contexte, grille.Source()))
            titres += ' ' + champ.titre;
        QStringList latins;
        for (const QRegularExpressionMatch& latin : QRegularExpression("[A-Za-z_]{2,}\\d*").globalMatch(titres))
            latins << latin.captured();
        QVERIFY2(latins.isEmpty(), qPrintable(Fiche_De(code).francais + (": " + latins.join(' '))));
    }

    // Neither those with the fields of their layout nor those with all.
    void no_page_cuts_a_text()
    {
        for (const Langue langue : {Langue::Francais, Langue::Arabe}) {
            const AnneeVecue annee(langue, {}, Rendre_Difficile);
            for (const Code code : Catalogue(annee.contexte)) {
                if (Fiche_De(code).Est_Classeur())
                    continue;
                Demande demande = annee.Demande(code);
                for (const bool par_defaut : {true, false}) {
                    demande.presentation.Par_Defaut = par_defaut;
                    const GrilleRapport grille = Grille_De(annee.contexte, demande);
                    QVERIFY2(grille.Nbr_Lignes() > 0, Fiche_De(code).francais);
                    const PagesRapport pages(annee.contexte, grille, Aspect::De(grille.Source()));
                    const QByteArray pdf = pages.En_Pdf(1, std::min(pages.Nbr_Pages(), 3)).value();
                    QVERIFY2(!Texte_De(pdf).contains(u'…'), Fiche_De(code).francais);
                }
                if (langue == Langue::Arabe)
                    for (const bool condense : {true, false})
                        Verifier_Mots(annee, code, condense);
            }
        }
    }

    void a_table_too_wide_goes_on_beside_with_its_names()
    {
        const AnneeVecue annee(Langue::Francais, {}, Rendre_Difficile);
        const GrilleRapport grille = Grille_De(annee.contexte, {.presentation = {.Par_Defaut = false}});
        const PagesRapport pages(annee.contexte, grille, Aspect::De(grille.Source()));
        const QStringList feuilles = Texte_De(pages.En_Pdf(1, pages.Nbr_Pages()).value()).split('\f', Qt::SkipEmptyParts);
        QVERIFY(pages.En_Paysage() && feuilles[0].contains("Colonnes 1/2") && feuilles[1].contains("Colonnes 2/2"));
        for (const char* des_deux : {"Nom", "Baccar", "El Ouafi"})
            QVERIFY(feuilles[0].contains(des_deux) && feuilles[1].contains(des_deux));
        QVERIFY(feuilles[0].contains("CIN") && !feuilles[1].contains("CIN"));
        QVERIFY(!feuilles[0].contains("Email") && feuilles[1].contains("Email"));
        const int tiers = pages.Place_Grille().width() / 3;
        const QPoint point(tiers, pages.Place_Grille().top() + 10);
        QVERIFY(pages.Colonne_A(1, point) != pages.Colonne_A(2, point));
    }

    void each_page_tells_what_its_headings_stand_for()
    {
        const AnneeVecue annee(Langue::Francais, {.etudiants_par_classe = 50});
        const GrilleRapport grille = Grille_De(annee.contexte, annee.Demande(Code::Bilan_Etudiants));
        const PagesRapport pages(annee.contexte, grille, Aspect::De(grille.Source()));
        QVERIFY(pages.Nbr_Pages() > 1);
        for (int numero = 1; numero <= pages.Nbr_Pages(); ++numero)
            QVERIFY(Texte_De(pages.En_Pdf(numero, numero).value()).contains("M1="));
    }

    // Absences must not stand under the subject that had this column before.
    void a_summary_that_is_read_again_has_the_headings_of_its_subjects()
    {
        const AnneeVecue annee(Langue::Francais);
        Demande demande = annee.Demande(Code::Bilan_Etudiants);
        demande.bilan.Noms_Matieres = true;
        Rapport rapport = Construire_Rapport(annee.contexte, demande).value();
        GrilleRapport avant(annee.contexte, rapport);
        const int nom = 1, matiere = 2;
        avant.Cacher(avant.Colonnes()[nom]);
        GrilleRapport relue(annee.contexte, rapport);
        relue.Reprendre(avant);
        QCOMPARE(relue.Colonnes().size(), avant.Colonnes().size());

        rapport.Matieres_Bilan[0] = "Zoologie";
        GrilleRapport autre(annee.contexte, rapport);
        autre.Reprendre(avant);
        QCOMPARE(autre.Colonnes()[matiere].titre, "Zoologie");
    }

    void grouping_starts_again_on_each_page_and_runs_through_the_export()
    {
        const UneFicheParTable ecole;
        GrilleRapport grille(ecole.contexte, Liste_De_Salles(42, false, true));
        grille.Regrouper(grille.Colonnes().back(), true);
        grille.Cacher(grille.Colonnes()[1]);
        const std::vector<QStringList> attendues = {{"39", "s39x", "30", "cours"}, {"40", "s40x", "30", ""}, {"41", "s41x", "30", "labo"}};
        QCOMPARE(grille.Remplir_Grille(39, 42), attendues);

        Exporter_Texte(grille, ecole.Chemin("x.txt"));
        const QStringList lignes = Fichiers::Lire_Texte(ecole.Chemin("x.txt")).split("\r\n");
        QCOMPARE(lignes.size(), 44);
        QCOMPARE(lignes[0], "N°\tNom\tPlaces\tNature\t");
        QCOMPARE(lignes[39], " 39\ts39x\t30\t\t");
    }

    void the_workbook_keeps_texts_as_texts_and_amounts_as_numbers()
    {
        const UneFicheParTable ecole;
        const auto garde = Classeur::Garder_Ouvert();
        const auto exporter = [&](const Demande& demande) {
            Exporter_Classeur(Grille_De(ecole.contexte, demande), ecole.Chemin("x.xlsx"));
            return Classeur(ecole.Chemin("x.xlsx")).Lire();
        };
        QCOMPARE(exporter({.code = Code::Etudiants, .nom = "B1"}).at(1).mid(5, 3), (QVariantList{"00123", "555", "=1+1"}));
        const Classeur::Lignes charges = exporter({.code = Code::Charges});
        QCOMPARE(charges.at(0).at(5), "Charge Effectuée");
        QCOMPARE(charges.at(2).at(12), QVariant(1000.125));
        const QString imprime = Lire_Pdf(Classeur(ecole.Chemin("x.xlsx")).En_Pdf(), "-layout");
        QVERIFY(imprime.contains("CHARGES DES ENSEIGNANTS") && !imprime.contains("Page"));

        QCOMPARE(Classeur_Voisin("/a.b/c.text", ecole.contexte.reglages), "/a.b/c.xlsx");
        QCOMPARE(Classeur_Voisin("/a.b/c.xlsx", ecole.contexte.reglages), "/a.b/c.xlsx.xlsx");
    }

    void long_work_tells_its_steps_and_a_stop_leaves_the_older_file()
    {
        const UneFicheParTable ecole;
        const auto garde = Classeur::Garder_Ouvert();
        GrilleRapport grille(ecole.contexte, Liste_De_Salles(1001, false, false));
        grille.Regrouper(grille.Colonnes().back(), true);
        const QString chemin = ecole.Chemin("x.xlsx");
        QStringList etapes;
        const auto jusqu_a = [&](int arret) -> Suivi {
            etapes.clear();
            return [&etapes, arret](int rang, int total, const QString&) {
                etapes << QStringLiteral("%1/%2").arg(rang).arg(total);
                return rang != arret;
            };
        };
        QVERIFY(Exporter_Classeur(grille, chemin, jusqu_a(0)));
        QCOMPARE(etapes.join(' '), "1/5 2/5 3/5 4/5 5/5");
        const Classeur::Lignes lignes = Classeur(chemin).Lire();
        QCOMPARE(lignes.size(), 1004u);
        QVERIFY(!grille.Note().isEmpty());
        QCOMPARE(lignes.back()[0], grille.Note());                          // the same as below the printed table
        QCOMPARE(lignes[501], (QVariantList{501, 501, "s501x", 30, {}}));   // the first of a packet
        QCOMPARE(lignes[1001].at(2), "s1001x");

        Fichiers::Ecrire(chemin, "older");
        QVERIFY(!Exporter_Classeur(grille, chemin, jusqu_a(3)));
        QCOMPARE(Fichiers::Lire(chemin), "older");
        QVERIFY(!PagesRapport(ecole.contexte, grille, {}).En_Pdf(1, 23, jusqu_a(2)));
        QCOMPARE(etapes.join(' '), "1/23 2/23");
    }

    void the_period_line_tells_what_the_rows_cover()
    {
        const UneFicheParTable ecole(Langue::Anglais);
        Demande demande{.code = Code::Absences_Etudiants, .generales = {1}, .periode = octobre, .sorte = SortePeriode::Mois};
        QCOMPARE(Construire_Rapport(ecole.contexte, demande)->Texte_Periode, "From: 01/10/2026 To: 31/10/2026");
        QCOMPARE(Construire_Rapport(ecole.contexte, demande)->Sous_Titre, "All classes - Month: 01/10/2026 - 31/10/2026");
        demande.code = Code::Absences_Classe;
        QVERIFY(Construire_Rapport(ecole.contexte, demande)->Sous_Titre.contains(" - Month"));
        demande.periode = {QDate(2026, 10, 27), QDate(2026, 11, 26)};
        QVERIFY(Construire_Rapport(ecole.contexte, demande)->Sous_Titre.endsWith("From: 27/10/2026 To: 26/11/2026"));
        demande.periode = {octobre.debut, QDate(2026, 12, 31)};
        QCOMPARE(Construire_Rapport(ecole.contexte, demande)->Sous_Titre, "All classes - From: 01/10/2026 To: 31/12/2026");
        QCOMPARE(Construire_Rapport(ecole.contexte, demande)->Titre, "Absences / Make-ups / Tests of the classes");
        demande.code = Code::Paires_Classe;   // which lists no tests
        QCOMPARE(Construire_Rapport(ecole.contexte, demande)->Titre, "Absences / Make-ups of the classes");
        demande.code = Code::Absences_Classe;
        demande.sorte = SortePeriode::Semestre;
        demande.Numero_Tranche = 1;
        QVERIFY(Construire_Rapport(ecole.contexte, demande)->Texte_Periode.startsWith("From:"));
        demande.periode = *Dates_Tranche(ecole.contexte, 1);
        QCOMPARE(Construire_Rapport(ecole.contexte, demande)->Texte_Periode, "Semester 1");
    }

    void an_arabic_report_is_named_after_the_status_that_it_lists()
    {
        const UneFicheParTable ecole(Langue::Arabe);
        for (const Code code : Catalogue(ecole.contexte))
            if (const Fiche& fiche = Fiche_De(code); !fiche.statut.isEmpty()) {
                const QString statut = Traduit(fiche.statut);
                QVERIFY2(fiche.Nom().contains(statut), fiche.francais);
                if (fiche.liste == Liste::Sans_Liste)
                    QVERIFY2(Construire_Rapport(ecole.contexte, {.code = code})->Titre.contains(statut), fiche.francais);
            }
    }

    void saved_headings_come_back_whole_and_only_over_their_own_values()
    {
        UneFicheParTable ecole;
        const Contexte& contexte = ecole.contexte;
        Ecrire_Teintes({.entetes = 0xff102030});
        GrilleRapport grille = Grille_De(contexte, {.code = Code::Charges});
        const QString format = "  رقم" + QString(300, ' ') + grille.Mise().Format_Grille.mid(4) + "  ";
        grille.Changer_Format(format);
        Ecrire_Disposition(contexte, grille.Source(), grille.Mise());

        const GrilleRapport semestre = Grille_De(contexte, {.code = Code::Charges, .generales = {2}});
        QCOMPARE(semestre.Mise().Format_Grille, format);
        QVERIFY(Fiche_Montree(semestre, 1).contains("C=21") && !semestre.Note().isEmpty());

        GrilleRapport enseignants = Grille_De(contexte, {});
        Choisir(contexte, enseignants, {3, 1});
        Ecrire_Disposition(contexte, enseignants.Source(), enseignants.Mise());
        QCOMPARE(Fiche_Montree(Grille_De(contexte, {}), 1), "N°=1|Prénom=Awa|Nom=N'Diaye");
        QVERIFY(Fiche_Montree(Grille_De(contexte, {.generales = {.departement = "ZZ"}}), 1).contains("Grade=A"));
        for (const int cachee : {1, 0}) {
            enseignants.Cacher(enseignants.Colonnes()[size_t(cachee)]);
            Ecrire_Disposition(contexte, enseignants.Source(), enseignants.Mise());
            QCOMPARE(Fiche_Montree(Grille_De(contexte, {}), 1), cachee ? "N°=1|Nom=N'Diaye" : "Nom=N'Diaye");
        }

        // A file of an earlier version
        Fichiers::Ecrire_Texte(ecole.Chemin("Rapports2.ini"),
            Fichiers::Lire_Texte(ecole.Chemin("Rapports2.ini"))
                + "[Section7]\nFormatS=N|Local\nChamps=1 99 \nForme=\"N°|Identifiant|Nom|^Places|Nature\"\n");
        ecole.contexte.base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('S9')");
        QCOMPARE(Fiche_Montree(Grille_De(contexte, {.code = Code::Salles}), 1), "N=1|Local=S9");
        // What nobody had changed in it speaks the language of the page.
        const QString ancien = Fichiers::Lire_Texte(ecole.Chemin("Rapports2.ini"));
        Fichiers::Ecrire_Texte(ecole.Chemin("Rapports2.ini"), "[Section7]\nFormatS=N°   |Local|^Identifiant\nChamps=1 0 99 \n");
        for (const auto& [langue, attendue] : {std::pair{Langue::Anglais, "No.=1|Local=S9|ID=1"},
                 {Langue::Arabe, "الرقم=1|Local=S9|المعرف=1"}, {Langue::Francais, "N°=1|Local=S9|Identifiant=1"}}) {
            ecole.contexte.textes.langue = langue;
            QCOMPARE(Fiche_Montree(Grille_De(contexte, {.code = Code::Salles}), 1), attendue);
        }
        Fichiers::Ecrire_Texte(ecole.Chemin("Rapports2.ini"), ancien);

        // A form without row numbers
        const Demande semaine{.code = Code::Matieres, .matieres = {ChoixMatieres::Une_Matiere, "Zoo"}};
        GrilleRapport matiere = Grille_De(contexte, semaine);
        Choisir(contexte, matiere, {1, 0});
        Ecrire_Disposition(contexte, matiere.Source(), matiere.Mise());
        QCOMPARE(Fiche_Montree(Grille_De(contexte, semaine), 1), Fiche_Montree(matiere, 1));

        // Those of another language stand beside them.
        ecole.contexte.textes.langue = Langue::Anglais;
        GrilleRapport anglaise = Grille_De(contexte, {});
        QVERIFY(Fiche_Montree(anglaise, 1).contains("Grade=A"));
        anglaise.Changer_Format("No|Who");
        Ecrire_Disposition(contexte, anglaise.Source(), anglaise.Mise());
        QCOMPARE(Fiche_Montree(Grille_De(contexte, {}), 1), "No=1|Who=7");
        ecole.contexte.textes.langue = Langue::Francais;
        QCOMPARE(Fiche_Montree(Grille_De(contexte, {}), 1), "Nom=N'Diaye");

        Oublier_Disposition(contexte, enseignants.Source());
        ecole.contexte.textes.langue = Langue::Anglais;
        QCOMPARE(Fiche_Montree(Grille_De(contexte, {}), 1), "No=1|Who=7");
        ecole.contexte.textes.langue = Langue::Francais;
        QVERIFY(Fiche_Montree(Grille_De(contexte, {}), 1).contains("Grade=A"));
        QCOMPARE(Grille_De(contexte, {.code = Code::Charges}).Mise().Format_Grille, format);
        QCOMPARE(Lire_Teintes(), Teintes{.entetes = 0xff102030});
    }

    void a_tidied_load_report_follows_the_semester()
    {
        UneFicheParTable ecole;
        const Contexte& contexte = ecole.contexte;
        const auto montree = [&](int tranche) {
            const GrilleRapport grille = Grille_De(contexte, {.code = Code::Charges, .generales = {tranche}});
            return Fiche_Montree(grille, 1).section('|', 4) + ' ' + QString::number(grille.Bande().size()) + ' '
                + (grille.Note().startsWith("Total Montant Brut") ? "avec" : "sans") + " totaux";
        };
        const auto garder = [&](int tranche, const QStringList& cachees) {
            GrilleRapport grille = Grille_De(contexte, {.code = Code::Charges, .generales = {tranche}});
            for (const QString& titre : cachees) {
                const std::vector<GrilleRapport::Colonne> colonnes = grille.Colonnes();
                grille.Cacher(*std::ranges::find(colonnes, titre, &GrilleRapport::Colonne::titre));
            }
            Ecrire_Disposition(contexte, grille.Source(), grille.Mise());
        };
        const QString montants = "|Montant Brut=1000,125|Retenue=150,000|Montant Net=850,000 3 avec totaux";
        garder(2, {"Statut"});
        QCOMPARE(montree(2), "C=21|TD=22|TP=23|Due=4|C=5|TD=6|TP=0" + montants);
        QCOMPARE(montree(0), "C=1,50|TD=2|TP=3|Due=4|C=5|TD=6|TP=0" + montants);
        garder(0, {"C", "Retenue", "Montant Brut", "Montant Net"});
        QCOMPARE(montree(2), "TD=22|TP=23|Due=4|C=5|TD=6|TP=0 3 sans totaux");

        // Hours of two semesters side by side stay what they were chosen as.
        GrilleRapport comparee = Grille_De(contexte, {.code = Code::Charges});
        const Rangees& rangees = comparee.Source().rangees;
        Choisir(contexte, comparee, {rangees.Colonne("Nom"), rangees.Colonne("ChargeC2"), rangees.Colonne("ChargeTC")});
        Ecrire_Disposition(contexte, comparee.Source(), comparee.Mise());
        QVERIFY(Fiche_Montree(Grille_De(contexte, {.code = Code::Charges, .generales = {1}}), 1).endsWith("=21|Charge Effectuée : C=1,50"));
    }

    void a_long_name_is_cut_at_a_blank()
    {
        const QString a29(29, 'a'), b21(21, 'b');
        QCOMPARE(Couper_Nom(a29 + b21, 50), QStringList{a29 + b21});
        QCOMPARE(Couper_Nom(a29 + ' ' + b21, 50), (QStringList{a29, b21}));
        QCOMPARE(Couper_Nom(QString(60, 'a'), 50), (QStringList{QString(49, 'a'), QString(11, 'a')}));
    }
};

ESSAI(test_pages_rapport)
#include "test_pages_rapport.moc"
