#include "common/run/Suite.h"
#include "common/sessions/Temps.h"
#include "platform/Classeur.h"
#include "tests/Essai.h"
#include "tests/Messagerie.h"
#include "tests/convocation/Courriers.h"
#include "tests/suite/Installee.h"
#include "tools/grades/Fiche.h"
#include "tools/studies/Cellules.h"

#include <QDirIterator>

namespace
{
constexpr int patience_ms = 90000;
const QString secret = "Éclair 7";

// A list as the office has it: titles, which are the names of the columns, then rows.
struct Liste
{
    QString bouton, table;
    QStringList lignes;
};

const Liste listes[] = {
    {"KiFlaXP15", "CatClasse", {"Nom;Département", "GL;INF", "MP;INF"}},
    {"KiFlaXP4", "Classe", {"Nom;Categorie;Département", "GL A;GL;INF", "GL B;GL;INF", "MP A;MP;INF"}},
    {"KiFlaXP2", "Matière", {"Nom;Catégorie;Type", "Algèbre;GL;1", "Droit;GL;2"}},
    {"KiFlaXP3", "Salle", {"Nom;Places", "Amphi;120", "S 2;30"}},
    {"KiFlaXP1", "Enseignant",
        {"Nom;Situa;Prénom;Département;Grade;Nature;Spécialité;Email;TauxHC",
            "Haddad;Mme;Zoé;INF;A;Vacataire;Algèbre;haddad@ecole.example;40", "Mrad;Mr;Sami;INF;A;Permanent;Droit;mrad@ecole.example;",
            "Triki;Mr;Ali;INF;A;Permanent;Algèbre;triki@ecole.example;"}},
    {"KiFlaXP13", "Etudiant", {"Nom;Prénom;Classe;CIN_Passeport", "Abid;Inès;GL A;01", "Baccar;Léo;GL A;02", "Chebbi;Omar;GL B;03"}},
};

QString Jour(const QDate& date)
{
    return date.toString("dd/MM/yyyy");
}

// Readers of a PDF lose narrow blanks, and break the lines of a cell.
void Verifier_Texte(const QString& texte, const QStringList& attendus, const QStringList& exclus = {})
{
    const QString serre = texte.simplified().remove(' ');
    for (const QString& mot : attendus + exclus)
        QVERIFY2(serre.contains(QString(mot).remove(' ')) == attendus.contains(mot), qUtf8Printable('"' + mot + "\" in:\n" + texte));
}

void Verifier_Pdf(const QString& chemin, const QStringList& attendus, const QStringList& exclus = {})
{
    QTRY_VERIFY2_WITH_TIMEOUT(QFile::exists(chemin), qUtf8Printable(chemin), patience_ms);
    Verifier_Texte(Courriers::Texte_Pdf(Fichiers::Lire(chemin)), attendus, exclus);
}

void Cliquer(const EnMarche& programme, const QString& fenetre, const QStringList& boutons)
{
    for (const QString& bouton : boutons)
        programme.Cliquer(fenetre + '/' + bouton);
}

void Quitter(const EnMarche& programme, const QString& fenetre)
{
    programme.Fermer(fenetre);
    QCOMPARE(programme.Fin(), 0);
}
}

// A small faculty lives through a year with the installed programs, from the shipped database to a report card.
// The slots are its steps, in their order: each works on what those before it have written.
class TestAnnee : public QObject
{
    Q_OBJECT

    // "GL A|Lundi1": a text a row.
    QStringList Stocke(const QString& requete) const
    {
        QStringList textes;
        const Lignes lignes = base.Lire(requete);
        for (const Ligne& ligne : lignes) {
            QStringList cases;
            for (int colonne = 0; colonne < lignes.Colonnes().size(); ++colonne)
                cases << ligne.Texte(colonne);
            textes << cases.join('|');
        }
        return textes;
    }
    QString Sortie(const QString& fichier) const { return suite.Chemin("Data/Brox/P1/" + fichier); }

    void Importer(const Liste& liste)
    {
        const QString fichier = suite.Chemin(liste.table + ".csv");
        Fichiers::Ecrire_Texte(fichier, liste.lignes.join('\n'));
        barre->Cliquer("MainFrm/" + liste.bouton);
        barre->Cliquer("XEnseignant/KiFlaXP1");
        const EnMarche import = suite.Attendre(Suite::Importation);
        import.Remplir("Importation/Text1", fichier);
        import.Presser("Importation", Qt::Key_Return);
        const std::vector<Colonne> colonnes = base.Colonnes(liste.table);
        for (int source = 0; const QString& titre : liste.lignes.first().split(';')) {
            import.Cliquer("Importation/Flex1", QPoint(int(std::ranges::find(colonnes, titre, &Colonne::nom) - colonnes.begin()), 0));
            import.Remplir("Importation/Text4", QString::number(++source));
        }
        import.Cliquer("Importation/Command4");
        import.Cliquer("Importation/Command1");
        const QString reponse = import.Repondre();
        QVERIFY2(reponse.startsWith("Lignes importées") && reponse.endsWith(QStringLiteral(" : %1").arg(liste.lignes.size() - 1)),
            qPrintable(reponse));
        Quitter(import, "Importation");
    }

    // Ctrl+F1 gives a faculty the menu of a school, Shift+F1 its own bar again.
    EnMarche Outil_D_Ecole(const QString& entree, const QString& programme)
    {
        barre->Presser("MainFrm", Qt::Key_F1, Qt::ControlModifier);
        barre->Cliquer("MainFrm/" + entree);
        barre->Presser("MainFrm", Qt::Key_F1, Qt::ShiftModifier);
        return suite.Attendre(programme);
    }

    QString Verification_Totale() const
    {
        Cliquer(*barre, "Emploi2", {"Statis", "Frame5/KiFlaXP5"});
        const QString constats = barre->Lire("Emploi2/List1");
        barre->Cliquer("Emploi2/Frame5/KiflaXp2");
        return constats;
    }

    Installee suite;
    Base base = Base::Fichier(suite.Chemin("Brox.mdb"));   // only read: all that it holds was written by the programs
    Messagerie messagerie{suite.Chemin("ecole")};
    std::optional<EnMarche> barre;
    std::shared_ptr<void> bureautique;   // started once, to read the workbooks
    bool interrompue = false;

    // The attendance window opens on the current week, so that is the second of the semester's four. The third begins with a holiday.
    const QDate lundi = Debut_Semaine(QDate::currentDate(), 0);
    const QDate rentree = lundi.addDays(-7), conge = lundi.addDays(7), rattrapage = lundi.addDays(4), examens = lundi.addDays(21);

private slots:
    void initTestCase()
    {
        Messagerie::Certifier(suite.Chemin("ecole"));
        qputenv("SSL_CERT_FILE", suite.Chemin("ecole.pem").toUtf8());
        barre.emplace(suite.Lancer("Mirvate"));
    }
    void init()
    {
        if (interrompue)
            QSKIP("an earlier step has failed");
    }
    void cleanup() { interrompue |= QTest::currentTestFailed(); }

    void L_Etablissement_Est_Parametre()
    {
        barre->Cliquer("MainFrm/KiFlaXP5");
        barre->Remplir("frmLogin/TxtNewPass", secret);
        barre->Remplir("frmLogin/TxtNewPass2", secret);
        barre->Cliquer("frmLogin/CmdValider");
        barre->Remplir("Emploi/Frame_Etablissement/Nom", "Faculté des Oliviers");
        barre->Remplir("Emploi/Frame_Etablissement/Text1", rentree.toString("dd/MM"));
        barre->Remplir("Emploi/Text13", Jour(rentree));
        barre->Remplir("Emploi/Text14", Jour(examens.addDays(-2)));
        barre->Cliquer("Emploi/Adodc7_Suivant");
        barre->Remplir("Emploi/Text13", Jour(examens.addDays(14)));
        barre->Remplir("Emploi/Text14", Jour(examens.addDays(40)));
        barre->Cliquer("Emploi/cmdAdd");
        barre->Remplir("Emploi/Text2", "INF");
        barre->Remplir("Emploi/Text3", "Informatique");
        barre->Remplir("Emploi/Text38", QString::number(messagerie.serverPort()));
        barre->Remplir("Emploi/Text39", "sésame");
        barre->Cliquer("Emploi/Chk_Presence_R");   // nobody takes the teachers' presences here
        barre->Cliquer("Emploi/Command3");
        QCOMPARE(Stocke("SELECT `Nom` FROM `Département`"), {"Informatique"});
    }

    void Les_Listes_Sont_Importees()
    {
        for (const Liste& liste : listes)
            Importer(liste);
        barre->Cliquer("MainFrm/KiFlaXP1");
        Verifier_Texte(barre->Aspect("XEnseignant").join('\n'), {"Haddad", "Zoé", "haddad@ecole.example"});
    }

    void Le_Plan_D_Etudes_Est_Ecrit()
    {
        namespace Col = Etudes::Col;
        barre->Cliquer("MainFrm/KiFlaXP14");
        const EnMarche plan = suite.Attendre(Suite::Plan_Etudes);
        QCOMPARE(plan.Lire("FrEtud/CbCat"), "GL");
        for (int ligne = 0; const QStringList& cases : {QStringList{"C", "Algèbre", "2", "Amphi"}, {"TD", "Droit", "1", "S 2"}}) {
            plan.Cliquer("FrEtud/Command2");
            ++ligne;
            for (int rang = 0; const int colonne : {Col::Type, Col::Module, Col::NombreSS, Col::Salle}) {
                plan.Double_Cliquer("FrEtud/Flex1", QPoint(colonne, ligne));
                plan.Taper("FrEtud", cases[rang++] + '\n');
            }
        }
        plan.Cliquer("FrEtud/Command6");
        Quitter(plan, "FrEtud");
    }

    void Les_Classes_Sont_Reparties()
    {
        const EnMarche repartition = Outil_D_Ecole("RepPed", Suite::Repartition_Pedagogique);
        repartition.Choisir("FrRepart/Cbcat", "Algèbre");
        QCOMPARE(repartition.Lire("FrRepart/Noms"), "Haddad\nTriki");
        repartition.Double_Cliquer("FrRepart/Flex1", QPoint(0, 0));
        repartition.Double_Cliquer("FrRepart/Flex1", QPoint(1, 1));
        QCOMPARE(repartition.Lire("FrRepart/Flex2"), "3\t12\n3\t12");   // the hours of the plan, and those of their grade
        repartition.Cliquer("FrRepart/Command6");
        repartition.Choisir("FrRepart/Cbcat", "Droit");
        repartition.Double_Cliquer("FrRepart/Flex1", QPoint(0, 0));
        repartition.Double_Cliquer("FrRepart/Flex1", QPoint(1, 0));
        repartition.Cliquer("FrRepart/Command6");
        Quitter(repartition, "FrRepart");
    }

    void Un_Conge_Est_Marque()
    {
        barre->Cliquer("MainFrm/Dido_Cong");
        const EnMarche conges = suite.Attendre(Suite::Plan_Conges);
        // Twelve strips from September on, each of 37 columns that begin with a Monday.
        const auto mois = [](const QDate& date) { return (date.month() + 3) % 12; };
        const auto bande = [&](const QDate& date) { return "Dido/Moi" + QString::number(mois(date) + 1); };
        const auto point = [&](const QDate& date, int quarts) {
            const int colonne = conges.Lire("Dido/DTPicker1", "date").toDate().addMonths(mois(date)).dayOfWeek() + date.day() - 2;
            const QSize taille = conges.Lire(bande(date), "size").toSize();
            return QPoint((2 * colonne + 1) * taille.width() / 74, taille.height() * quarts / 4);
        };
        QCOMPARE(conges.Bulle(bande(rentree), point(rentree, 1)), "Semaine N° : 1");   // the first day of the parameters
        conges.Double_Cliquer(bande(conge), point(conge, 3));
        conges.Cliquer("TConge/KiFlaXP4");
        conges.Remplir("TConge/Text1", "عيد الف\uFEFBحة");   // as the key "لا" gives it
        conges.Cliquer("TConge/KiFlaXP1");
        conges.Cliquer("Dido/Command2");
        Quitter(conges, "Dido");
        QCOMPARE(Stocke("SELECT `Jour`, `Nom` FROM `Conges` WHERE `Nom` <> ''"), {conge.toString("dd/MM") + "|عيد الفلاحة"});
    }

    void Les_Emplois_Sont_Proposes()
    {
        barre->Cliquer("MainFrm/KiFlaXP6");
        barre->Presser("Emploi2", Qt::Key_F10, Qt::ControlModifier);
        barre->Repondre(QMessageBox::Yes);
        // The plan gives the numbers and the rooms, the distribution the teachers.
        const QString seances
            = "SELECT `Classe`, `Matière`, count(*), `Salle`, `Enseignant1` FROM `Emplois` GROUP BY 1, 2, 4, 5 ORDER BY 1, 2";
        const QStringList attendues{
            "GL A|Algèbre|2|Amphi|Haddad", "GL A|Droit|1|S 2|Mrad", "GL B|Algèbre|2|Amphi|Triki", "GL B|Droit|1|S 2|Mrad"};
        QTRY_COMPARE_WITH_TIMEOUT(Stocke(seances), attendues, patience_ms);
        QVERIFY(barre->Repondre().contains("\n\nMP A\n"));   // it has no plan
        // Both classes want the same rooms, and one teacher.
        QCOMPARE(Stocke("SELECT count(DISTINCT `Seance` || `Salle`), count(DISTINCT `Seance` || `Enseignant1`) FROM `Emplois`"), {"6|6"});
    }

    // A pasted week lacks its teachers and rooms. In the proposals nothing is wrong.
    void La_Verification_Ne_Trouve_Que_La_Copie()
    {
        barre->Choisir("Emploi2/Combo2", "GL A");
        barre->Cliquer("MainFrm/Copier");
        barre->Choisir("Emploi2/Combo2", "MP A");
        barre->Cliquer("MainFrm/Coller");
        barre->Cliquer("Emploi2/Valider");
        Verifier_Texte(
            Verification_Totale(), {"pas d'Enseignant pour MP A, Lundi1", "pas de Salle pour MP A, Lundi1", "6 remarque"}, {"GL"});

        barre->Cliquer("MainFrm/Effacer");
        barre->Cliquer("Emploi2/Valider");
        QCOMPARE(Verification_Totale().section('\n', -1), "Vérification Terminée : 0 conflit(s), 0 remarque(s) en tout");
    }

    void Les_Emplois_Sont_Imprimes_Et_Envoyes()
    {
        barre->Choisir("Emploi2/Combo2", "GL A");
        Cliquer(*barre, "Emploi2", {"Image7", "Opt_File", "KiFlaXP3"});
        Verifier_Pdf(Sortie("Emplois/Classes/GL_A.pdf"),
            {"Faculté des Oliviers", "GL A", "Algèbre", "Haddad", "Amphi", "Droit", "Mrad", "S 2"}, {"Triki"});

        barre->Cliquer("Emploi2/Enseignant");
        barre->Cliquer("Emploi2/Chk_Mail");
        barre->Presser("Emploi2", Qt::Key_F10, Qt::ShiftModifier);
        barre->Repondre(QMessageBox::Yes);
        QTRY_COMPARE_WITH_TIMEOUT(messagerie.boites.size(), 3, patience_ms);
        const QString emploi = Sortie("Emplois/Enseignants/Triki.pdf");
        Verifier_Pdf(emploi, {"Triki", "Algèbre", "GL B"}, {"GL A", "Droit"});
        QVERIFY(messagerie.boites["triki@ecole.example"].replace("\r\n", "").contains(Fichiers::Lire(emploi).toBase64()));
    }

    // The lecture of Monday morning is missed, and given on Friday; the teacher gets her letter.
    void Une_Absence_Est_Rattrapee()
    {
        barre->Cliquer("MainFrm/KiFlaXP12");
        barre->Cliquer("Emploi2/Classe");
        barre->Choisir("Emploi2/Combo2", "GL A");
        barre->Cliquer("Emploi2/Seance1(0)", QPoint(60, 40), Qt::ShiftModifier);
        barre->Glisser("Emploi2/Seance1(0)", "Emploi2/Seance5(2)");
        barre->Cliquer("XSaisie/KiflaXP1");
        barre->Cliquer("Emploi2/Valider");

        barre->Cliquer("Emploi2/Enseignant");
        barre->Choisir("Emploi2/Combo2", "Haddad");
        Cliquer(*barre, "Emploi2", {"Image7", "Opt_File", "KiFlaXP10", "Frame5/KiFlaXP11"});
        Verifier_Pdf(Sortie("Rattrapages/Notes/Enseignants/" + lundi.toString(Qt::ISODate) + "/Haddad.pdf"),
            {"Mme Haddad Zoé", Jour(lundi), Jour(rattrapage), "Algèbre", "GL A"});
    }

    void Les_Examens_Sont_Places_Et_Convoques()
    {
        barre->Cliquer("MainFrm/KiFlaXP7");
        const EnMarche examen = suite.Attendre(Suite::Examens);
        Cliquer(examen, "Examen2",
            {"Image7", "Picture9/Command1", "Picture9/Command2", "Picture9/Command3", "Picture9/Command5", "Picture9/Command7"});
        examen.Choisir("Examen2/Cb_Salle", "S 2");
        Cliquer(examen, "Examen2", {"Picture9/Command6", "Image8", "Valider", "Enseignant", "Opt_File"});
        // Subjects and those who answer for them come from the timetable; the dates follow the semester.
        QCOMPARE(Stocke("SELECT `Classe`, `Matière`, `Resp1` FROM `EXAMEN` ORDER BY 2"),
            QStringList({"GL A|Algèbre|Haddad", "GL A|Droit|Mrad"}));
        examen.Choisir("Examen2/Combo2", "Haddad");
        examen.Cliquer("Examen2/KiFlaXP10");
        Verifier_Pdf(Sortie("Examens/Convocations/Haddad.pdf"),
            {"Faculté des Oliviers", "Haddad", "Surveillance Lundi " + Jour(examens), "GL A Algèbre", "S 2"});
        Quitter(examen, "Examen2");
    }

    void Les_Charges_Sont_Calculees()
    {
        barre->Cliquer("MainFrm/KiFlaXP6");
        Cliquer(*barre, "Emploi2", {"Enseignant", "Statis", "Frame5/KiFlaXP6"});
        // A semester's week is half the year's. The part-time teacher of the imported list owes no hours.
        const QString charges = "SELECT `Nom`, `ChargeTC`, `ChargeTTD`, `ChargeDue` FROM `Charges` ORDER BY 1";
        QTRY_COMPARE_WITH_TIMEOUT(Stocke(charges), QStringList({"Haddad|1.5|0|0", "Mrad|0|1.5|12", "Triki|1.5|0|12"}), patience_ms);
        // Showing a teacher's week stores his row too; only the list leaves this file.
        Verifier_Texte(Fichiers::Lire_Texte(suite.Chemin("Charges.txt")),
            {"Haddad (A) Assistant VACataire 1,5 0 0 0", "Mrad (A) Assistant PERmanent 0 1,5 0 12",
                "Triki (A) Assistant PERmanent 1,5 0 0 12"});
    }

    void Un_Memoire_D_Honoraires_Est_Fait()
    {
        barre->Cliquer("Emploi2/Tens");
        barre->Choisir("Emploi2/Frame5/Combo5", "Haddad");
        Cliquer(*barre, "Emploi2", {"Chk_Bilan", "KiFlaXP16"});
        barre->Cliquer("FrmInterval/Command1");
        QString memoire;
        const auto trouve = [&] {   // in the folder of its dates
            for (QDirIterator fichiers(suite.Chemin("Data/Brox/Honoraires"), {"Haddad.xlsx"}, QDir::Files, QDirIterator::Subdirectories);
                 fichiers.hasNext();)
                memoire = fichiers.next();
            return !memoire.isEmpty();
        };
        bureautique = Classeur::Garder_Ouvert();
        QTRY_VERIFY_WITH_TIMEOUT(trouve(), patience_ms);
        QTRY_VERIFY(barre->Lire("Label2").contains("Séances payées avant d'avoir eu lieu"));   // the semester isn't over
        // Two lectures a week for four weeks, less the holiday and the absence, and the make-up: seven of 1.5 hours, at the imported rate.
        QCOMPARE(Classeur(memoire).Lire("L45")[0][0].toDouble(), 7 * 1.5 * 40);
        const auto en_lettres = [](const QDate& date) { return QLocale(QLocale::French).toString(date, "dd MMMM yyyy"); };
        Verifier_Texte(barre->Lire("Emploi2/List1"), {en_lettres(rattrapage), en_lettres(conge.addDays(1))}, {en_lettres(conge)});
    }

    // The bar hands its login on.
    void Les_Rapports_Disent_Charges_Et_Absences()
    {
        barre->Cliquer("MainFrm/KiFlaXP10");
        const EnMarche rapports = suite.Attendre(Suite::Rapports);
        Cliquer(rapports, "Choix", {"Chk_Auto"});   // "Imprimer en PDF" is ticked: the main window's "en Fichier" was
        rapports.Choisir("Choix/Combo1", "Charges des Enseignants");
        rapports.Cliquer("Choix/Command1");
        Verifier_Pdf(suite.Chemin("Data/Tmp/Charges des Enseignants.pdf"),
            {"Mme Haddad (A) Assistant Vacataire 1,50 0 0 0 1,50", "Mr Mrad (A) Assistant Permanent 0 1,50 0 12"});

        rapports.Choisir("Choix/Combo1", "Abs./Rattrapages de la Classe 2C");
        rapports.Choisir("Choix/CbNotes", "Semestre");
        rapports.Cliquer("Choix/Command1");
        Verifier_Pdf(suite.Chemin("Data/Tmp/Absences _ Rattrapages des Classes 2C - Toutes les Classes - Période Semestre  Semestre 1.pdf"),
            {Jour(lundi) + " 08:00 - 09:30 Algèbre / GL Amphi Mme Haddad " + Jour(rattrapage) + " 11:30 - 13:00"});
        Quitter(rapports, "Choix");
    }

    // The students are those of the imported list, subjects and teachers those of the timetable.
    void Les_Notes_Font_Un_Bulletin()
    {
        const EnMarche notes = Outil_D_Ecole("sNote", Suite::Saisie_Notes);
        notes.Choisir("Frm_SN/Cb_Classe", "GL A");
        // Three tests at 20 % and an exam at 40 %, for each of the two students.
        for (const auto& [matiere, enseignant, copies] :
            {std::tuple{"Algèbre", "Haddad", "10 12 14 15 9 9 9 9 "}, {"Droit", "Mrad", "8 8 8 8 14 14 14 14 "}}) {
            notes.Choisir("Frm_SN/Cb_Matiere", matiere);
            QCOMPARE(notes.Lire("Frm_SN/Cb_Enseignant1"), enseignant);
            notes.Double_Cliquer("Frm_SN/Grid1", QPoint(Notes::Fiche::Test, 0));
            notes.Taper("Frm_SN", QString(copies).replace(' ', '\n'));
            notes.Cliquer("Frm_SN/CmdVal");
        }
        notes.Cliquer("Frm_SN/Command3");
        QCOMPARE(notes.Lire("Frm_Bul/Label4"), "2e");
        notes.Cliquer("Frm_Bul/Command1");
        notes.Fermer("Frm_Bul");
        Quitter(notes, "Frm_SN");

        QStringList cases;
        for (const QVariantList& ligne : Classeur(Sortie("Emplois/Notes/Etudiants/GL A/Abid Inès.xlsx")).Lire())
            for (const QVariant& valeur : ligne)
                cases << valeur.toString();
        Verifier_Texte(cases.join(' '),
            {"Faculté des Oliviers", "Abid Inès", "GL A", "Algèbre 10 12 14 15 13.2", "Droit 8 8 8 8 8", "Moyenne générale 10.6"});
    }

    void La_Barre_Se_Ferme()
    {
        barre->Cliquer("MainFrm/Exit");
        QCOMPARE(barre->Fin(), 0);
    }
};

ESSAI(TestAnnee)
#include "test_annee.moc"
