#include "common/school/Etablissement.h"
#include "platform/Classeur.h"
#include "platform/Visionneuse.h"
#include "platform/TexteLibre.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/school/Serveur.h"
#include "tools/import/Commande.h"
#include "tools/import/Ecriture.h"
#include "tools/import/Enseignants.h"
#include "tools/import/Export.h"
#include "tools/import/Titres.h"

#include <QTest>

using namespace Import;

namespace
{
struct Essai
{
    Essai()
    {
        banc.Ouvrir(contexte);
        Serveur::Selon_Le_Cas(base);
    }

    // The columns are fed by the fields of the text in their order; "" passes one over, "Groupe=2" is a default, "Zone#" the running
    // number.
    Bilan Charger(
        const QString& table, const QStringList& colonnes, const QString& texte, bool effacer = false, const Avancer& avancer = {})
    {
        const Cible cible(contexte, table);
        Liaisons liaisons(cible.Colonnes().size());
        int champ = 0;
        for (const QString& colonne : colonnes) {
            if (colonne.isEmpty()) {
                ++champ;
                continue;
            }
            const auto place = std::ranges::find(cible.Colonnes(), colonne.section('=', 0, 0).remove('#'), &Colonne::nom);
            liaisons.at(size_t(place - cible.Colonnes().begin()))
                = {colonne.endsWith('#') ? Liaison::Automatique : ++champ, colonne.section('=', 1)};
        }
        Rangees lignes = Decouper(texte, ";");
        const Rangees tete(lignes.begin(), lignes.begin() + Compter_Les_Titres(cible, lignes, liaisons));
        lignes.erase(lignes.begin(), lignes.begin() + std::ssize(tete));
        ecartees.clear();
        for (const Rangee& titre : Ecarter_Les_Titres(cible, tete, lignes, liaisons))
            ecartees << titre.numero;
        Rangees rangees = cible.Construire(lignes, liaisons, true);
        Partager_Les_Noms(cible, rangees, liaisons);
        Separer_Les_Civilites(base, cible, rangees, liaisons);
        homonymes = Distinguer_Les_Homonymes(base, cible, rangees);
        seuls = Nommer(cible, rangees, &Rangee::courte);
        en_double = Sous_Une_Autre_Carte(base, cible, rangees, liaisons) + Deja_Dans_La_Liste(cible, rangees, liaisons);
        Garder_Les_Numeros(base, cible, rangees, liaisons, effacer);
        disparus = Disparus(cible, cible.Relire(), rangees, liaisons);
        vides.clear();
        for (const auto& [champ, valeurs] : Champs_Perdus(cible, cible.Relire(), rangees, liaisons))
            vides << champ + ' ' + QString::number(valeurs);
        renommes = Renommes(cible, cible.Relire(), rangees);
        return Importer(base, cible, rangees, liaisons, effacer ? std::optional(cible.Relire()) : std::nullopt, avancer);
    }

    QString Lire(const QString& requete) const
    {
        QStringList lignes;
        for (const Lignes lues = base.Lire(requete); const Ligne& ligne : lues) {
            QStringList champs;
            for (int c = 0; c < lues.Colonnes().size(); ++c)
                champs << ligne.Texte(c);
            lignes << champs.join(';');
        }
        return lignes.join('\n');
    }

    Banc banc;
    Contexte contexte;
    Base& base = contexte.base;
    QList<int> ecartees;                     // rows of the last list
    QStringList en_double;                   // who would have two records
    QStringList homonymes, seuls;            // teachers of one name; records shorter than the others
    QStringList disparus, renommes, vides;   // had it replaced what there was
};

QStringList Remarques(const Bilan& bilan)
{
    QStringList textes;
    for (const Remarque& r : bilan.remarques)
        textes << QStringLiteral("%1 %2 %3").arg(r.ligne).arg(QStringList{"refused", "ignored", "cut", "check"}[r.sort], r.colonne);
    return textes;
}
}

class TestImportLignes : public QObject
{
    Q_OBJECT

private slots:
    void La_Ligne_De_Commande_Nomme_La_Table()
    {
        const Essai e;
        const struct
        {
            QString ligne, table;
            bool libre = false;
        } cas[] = {{"", "", true}, {"/Arabic NoSkin", "", true}, {"Table=Matières ^Nom|", "Matière"}, {"Table=Catclasse ^a|", "CatClasse"},
            {"Table=Dido_Primaire ", "Pl_Et_Prim"}, {"Table=Salles", ""}, {"table=Salles ^a|", ""}, {"Table=Divers ^a|", ""},
            {"Table=privileges ^a|", ""}, {"Table=sqlite_sequence ^a|", ""}, {"Table=Salle`;DROP ^a|", ""}};
        for (const auto& c : cas) {
            const Commande commande = Commande::Lire(LigneCommande(c.ligne));
            QCOMPARE(c.ligne + Table_Du_Mot(e.base, commande.Table_Commande), c.ligne + c.table);
            QCOMPARE(commande.libre, c.libre);
        }
        QCOMPARE(Commande::Lire(LigneCommande("^Nom|^Prénom|")).titres, QStringList({"Nom", "Prénom"}));
        for (const auto& [tape, numero] : {std::pair{"3.6", 4}, {"2.5", 2}, {"3,6", 3}, {"x", 0}, {"-2", 0}})
            QCOMPARE(Liaison::Numero(tape), numero);
    }

    void Coupe_Les_Lignes_Et_Les_Champs()
    {
        const auto couper = [](const QString& texte) {
            QStringList lignes;
            for (const Rangee& rangee : Decouper(texte, ";"))
                lignes << rangee.champs.join('|');
            return lignes.join('/');
        };
        QCOMPARE(couper("a;b\r\n;c;\rd\n\ne"), "a|b/|c|/d//e");
        QCOMPARE(couper("\"a;b\";c\n"), "\"a;b\"|c");
        QCOMPARE(couper("\"a;\"\"b\"\"\";\"c\nd\";\"\"\n"), "\"a;\"\"b\"\"\"|\"c d\"|\"\"");
        QCOMPARE(couper("\"a;b\n\"c\" d;e"), "\"a|b/\"c\" d|e");
        for (const auto& [valeur, nette] :
            {std::pair{"\"a \"\"b\"\"\"", "a \"b\""}, {"«a»", "a"}, {"(a)", "(a)"}, {"12345", "12345"}, {"\"", "\""}})
            QCOMPARE(Soustraire_Guillemets(valeur), nette);
    }

    // An office and its ministry: figures of their own, the last letters as in Egypt, or a stretched one.
    void Deux_Ecritures_Arabes_Sont_Le_Meme_Eleve()
    {
        for (const char* carte : {"CIN_Passeport", "CIN_Passeport#"}) {
            Essai e;
            e.base.Ecrire("INSERT INTO `Classe` (`Nom`, `Nom_Ar`) VALUES ('7B1', '7أ')");
            const QStringList colonnes{"Nom", "Prénom", "Classe", carte};
            e.Charger("Etudiant", colonnes, "الهمامي;سلمى;7أ;٢٠٢٦٠٠٣١\nبن عمر;فاطمة;7أ;20260032\nبن عمر;يسري;7أ;20260033");
            e.base.Ecrire("UPDATE `Etudiant` SET `MotPasse`=`Ident` WHERE `Ident`<3");   // nothing hangs on the third
            for (const bool effacer : {false, true}) {
                e.Charger("Etudiant", colonnes, "الهمـامي;سلمي;٧ ا;20260031\nبن عمر;فاطمه;٧ ا;٢٠٢٦٠٠٣٢\nبن عمر;يسرى;٧ ا;۲۰۲۶۰۰۳۳", effacer);
                QCOMPARE(e.disparus, QStringList());
                QCOMPARE(e.Lire("SELECT `Ident`, `MotPasse` FROM `Etudiant` ORDER BY 1"), "1;1\n2;2\n3;");
            }
        }
    }

    // The first three are the bytes of the office suite: western and Arabic code page, UTF-16.
    void Lit_Les_Textes_D_Un_Tableur()
    {
        const Banc banc;
        const struct
        {
            QByteArray octets;
            QString separateur, nom;
        } cas[] = {
            {"Nom;Places\n\"\311mile \"\"cr\351\351e\"\"; Zo\351\";120\n", ";", "Émile \"créée\"; Zoé"},
            {"Nom;Places\n\332\341\355;120\n", ";", "علي"},
            {QByteArray::fromHex("fffe4e006f006d00090050006c0061006300650073000a00390644064a0609003100320030000a00"), "\t", "علي"},
            {"Nom\tPlaces\r\n\"Zoé علي\"\t120\r\n", "\t", "Zoé علي"},
            {"\357\273\277\"Nom\";Places\r\nZoé;120", ";", "Zoé"},
        };
        for (const auto& c : cas) {
            Fichiers::Ecrire(banc.Chemin("liste.txt"), c.octets);
            const Rangees lues = Decouper(Lire_Texte_Libre(banc.Chemin("liste.txt")), c.separateur);
            QCOMPARE(lues.size(), 2u);
            QCOMPARE(Soustraire_Guillemets(lues[0].Champ(1)), "Nom");
            QCOMPARE(Soustraire_Guillemets(lues[1].Champ(1)), c.nom);
            QCOMPARE(Soustraire_Guillemets(lues[1].Champ(2)), "120");
        }
        QVERIFY_THROWS_EXCEPTION(Erreur, Lire_Texte_Libre(banc.Chemin("Brox.mdb")));
    }

    void Dit_Ce_Qui_Est_Refuse_Ou_Coupe_data() { Serveur::Les_Deux_Bases(); }
    void Dit_Ce_Qui_Est_Refuse_Ou_Coupe()
    {
        Essai e;
        e.base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('A1')");
        const Bilan bilan = e.Charger("Salle", {"Nom", "Places", "Nom_Ar", "Nature=2", "Zone#"},
            " L'atelier ;30;ورشة;9\n"
            "a1;10\n"
            ";12\n"
            ";;;\n"
            "Laboratoire de chimie;beaucoup\n"
            "Amphithéâtre de la faculté;5\n"
            "Amphithéâtre de la faculté bis;5\n"   // cut, both would be one
            "B2;-5\n");
        QCOMPARE(Remarques(bilan),
            QStringList(
                {"2 refused Nom", "3 refused Nom", "5 cut Nom", "5 ignored Places", "6 refused Nom", "7 refused Nom", "8 ignored Places"}));
        QCOMPARE(QList({bilan.ecrites, bilan.refusees, bilan.total}), QList({3, 4, 4}));
        QCOMPARE(e.Lire("SELECT `Nom`, `Places`, `Nom_Ar`, `Nature`, `Zone` FROM `Salle` ORDER BY rowid"),
            "A1;;;;\nL'atelier;30;ورشة;2;1\nLaboratoire de chimi;;;2;4\nB2;;;2;7");

        // The running number passes over those that are taken.
        e.base.Ecrire("DELETE FROM `Salle` WHERE `Nom`='L''atelier'");
        e.Charger("Salle", {"Nom", "Zone#"}, "C1\nC2");
        QCOMPARE(e.Lire("SELECT `Zone` FROM `Salle` WHERE `Nom` LIKE 'C%' ORDER BY `Nom`"), "3\n5");

        // The name of a class is its first column; a plan names its types, and each of its lines has a category and a subject.
        e.Charger("Classe", {"Nom", "Capacite"}, "GL1;25");
        QCOMPARE(e.Lire("SELECT `Nom`, `Capacite` FROM `Classe`"), "GL1;25");
        e.Charger("CatClasse", {"Nom"}, "GL1");   // the only one, and without an Arabic name
        e.Charger("Pl_Etude", {"Module", "Type", "Heures", "Catégorie=GL1"}, "a;\"tp\";10,5\nb;2\nc;?\nd;");
        QCOMPARE(Remarques(e.Charger("Pl_Etude", {"Module", "Catégorie", "Type=TD"}, "e;GL1\nf; \n;GL1")),
            QStringList({"2 refused Catégorie", "3 refused Module"}));
        QCOMPARE(e.Charger("Pl_Etude", {"Module"}, "g", true).refusees, 1);
        QCOMPARE(Remarques(e.Charger("Pl_Etude", {"Module", "Durée", "Catégorie=GL1"}, "h;1h40\ni;long\np;4")),
            QStringList({"2 ignored Durée", "3 ignored Durée"}));
        QCOMPARE(e.Lire("SELECT `Type`, `Heures`, `Durée` FROM `Pl_Etude` ORDER BY rowid"),
            "3;10.5;90\n2;;90\n1;;90\n1;;90\n2;;90\n1;;100\n1;;90\n1;;90");
        e.contexte.etablissement.Duree_Seance = 60;   // a secondary school
        e.Charger("Pl_Etude", {"Module", "Catégorie"}, "o;MP");
        QCOMPARE(e.Lire("SELECT `Durée` FROM `Pl_Etude` WHERE `Catégorie`='MP'"), "60");
        QCOMPARE(Remarques(e.Charger("Pl_Etude", {"Module", "NombreSS", "Catégorie=GL1"}, "q;2\nr;")), QStringList{"2 refused NombreSS"});
        // A column for each type: a subject without practicals gets none.
        for (const char* colonne : {"Durée", "NombreSS", "Heures"})
            QCOMPARE(Remarques(e.Charger("Pl_Etude", {"Module", colonne, "Type=TP", "Catégorie=GL1"},
                         QStringLiteral("%1j;60\n%1k;\n%1l;-\n%1m;0\n%1n;٦٠").arg(colonne))),
                QStringList({QStringLiteral("2 refused %1").arg(colonne), QStringLiteral("3 refused %1").arg(colonne),
                    QStringLiteral("4 refused %1").arg(colonne)}));

        // A date that cannot be read is not today. A bank account keeps its blanks only where they have room.
        e.Charger("Enseignant", {"Nom", "Date_Entree", "RIB"}, "Ali;jadis;08 006 0210112345678 12");
        QCOMPARE(e.Lire("SELECT `Date_Entree`, `RIB` FROM `Enseignant`"), ";08006021011234567812");

        // The hours of a grade that no load could read. What the list leaves out begins as in a record.
        QCOMPARE(Remarques(e.Charger("Grade", {"Titre", "Conversion", "Type1"}, "X;1-1-1;1/0,5/0\nY;1/1/1;1,5")),
            QStringList({"1 ignored Conversion", "2 ignored Type1"}));
        QCOMPARE(e.Lire("SELECT `Conversion`, `Type1`, `Type3`, `Vers` FROM `Grade` WHERE `Titre` IN ('X', 'Y')"),
            ";1/0,5/0;0/0/1;1\n1/1/1;;0/0/1;1");

        // A name that its own list lacks is stored, and told once.
        e.base.Ecrire("INSERT INTO `Grade` (`Titre`) VALUES ('Assistant')");
        const Bilan grades = e.Charger("Enseignant", {"Nom", "Grade"}, "Baccar;assistant\nMrad;Professeur\nSassi;Professeur\nZouari;");
        QCOMPARE(Remarques(grades), QStringList{"2 check Grade"});
        QCOMPARE(grades.ecrites, 4);
    }

    // Loads, fees and proposals follow these words. A list need not speak the language of the window.
    void Comprend_Les_Mots_De_Chaque_Langue()
    {
        Essai e;
        const Bilan enseignants = e.Charger(
            "Enseignant", {"Nom", "Situa", "Nature"}, "A;السيدة;عرضي\nB;Miss;part-time\nC;M.;قار\nD;Madame;قار\nE;Dr;PERM\nF;F;قار");
        QCOMPARE(Remarques(enseignants), QStringList({"5 check Situa", "5 check Nature"}));
        QCOMPARE(e.Lire("SELECT `Situa`, `Nature` FROM `Enseignant` ORDER BY rowid"),
            "Mme;VACataire\nMlle;VACataire\nMr;PERmanent\nMme;PERmanent\nDr;PERM\nMme;PERmanent");
        const Bilan plan = e.Charger("Pl_Etude", {"Module", "Type", "Catégorie=GL"}, "a;مسيرة\nb;Practical\nc;5\nd;نعم");
        QCOMPARE(Remarques(plan), QStringList{"4 ignored Type"});
        QCOMPARE(e.Lire("SELECT `Type` FROM `Pl_Etude` ORDER BY rowid"), "2\n3\n5\n1");
        e.Charger("Pl_Etude", {"Module", "TSemaine", "Catégorie=MP"}, "a;نعم\nb;لا\nc;no\nd;Oui");
        QCOMPARE(e.Lire("SELECT `TSemaine` FROM `Pl_Etude` WHERE `Catégorie`='MP' ORDER BY rowid"), "1\n0\n0\n1");
        e.Charger("Salle", {"Nom", "Nature"}, "S1;TP\nS2;");
        QCOMPARE(e.Lire("SELECT `Nature` FROM `Salle` ORDER BY rowid"), "3\n");
        // A day that no week has would keep the subject out of all proposals.
        QCOMPARE(Remarques(e.Charger("Pl_Etude", {"Module", "PrefJ", "Catégorie=PC"}, "a;jeudi\nb;الخميس\nc;Thursday\nd;un jour\ne;")),
            QStringList{"4 check PrefJ"});
        QCOMPARE(e.Lire("SELECT `PrefJ` FROM `Pl_Etude` WHERE `Catégorie`='PC' ORDER BY `Module`"), "Jeudi\nJeudi\nJeudi\nun jour\n");
        // The whole year is no semester.
        QCOMPARE(Remarques(e.Charger("Matière", {"Nom", "Période"}, "a;0\nb;1\nc;7")), QStringList{"3 check Période"});
    }

    void Une_Liste_Importee_Deux_Fois_Y_Est_Une_Fois_data() { Serveur::Les_Deux_Bases(); }
    void Une_Liste_Importee_Deux_Fois_Y_Est_Une_Fois()
    {
        Essai e;
        const QStringList matiere{"Nom", "Classe", "Coefficient"}, plan{"Module", "Type", "Catégorie"};
        QCOMPARE(e.Charger("Matière", matiere, "Algo;GL1;2\nAlgo;GL2;2\nDroit;;1").ecrites, 3);
        QCOMPARE(e.Lire("SELECT DISTINCT `Type` FROM `Matière`"), "");   // a session keeps its own
        QCOMPARE(
            Remarques(e.Charger("Matière", matiere, "algo;GL1;3\nAlgo;GL3;2\nDroit;;1")), QStringList({"1 refused Nom", "3 refused Nom"}));

        QCOMPARE(e.Charger("Pl_Etude", plan, "Algo;C;GL\nAlgo;C;\nDroit;TD;\nDroit;C;GL").ecrites, 2);
        for (const int ecrites : {2, 0})   // after the correction: two lectures a week
            QCOMPARE(e.Charger("Pl_Etude", plan, "Algo;C;GL\nAlgo;C;GL\nDroit;TD;GL\nDroit;C;GL").ecrites, ecrites);
        QCOMPARE(e.Charger("Pl_Etude", plan, "Algo;C;GL", true).ecrites, 1);

        for (const int ecrites : {1, 0})
            QCOMPARE(e.Charger("Emplois", {"Classe", "Seance", "Tranche", "Durée"}, "GL1;Lundi1;1;1,5").ecrites, ecrites);
    }

    void Une_Salle_Nommee_Salle_N_Est_Pas_Un_Titre()
    {
        Essai e;
        const Cible plan(e.contexte, "Pl_Etude");
        Liaisons liaisons(plan.Colonnes().size());
        liaisons[4].source = 1;    // the subject
        liaisons[14].source = 3;   // the room
        QCOMPARE(Compter_Les_Titres(plan, Decouper("Analyse;C;Amphi\nAnglais;TD;Salle", ";"), liaisons), 0);
        liaisons[2].source = 4;   // its category
        liaisons[3].source = 2;   // its session type, whatever its heading
        QCOMPARE(Compter_Les_Titres(plan, Decouper("Plan 2027\nModule;Genre;Salle;Niveau\nAnglais;TD;Salle;GL", ";"), liaisons), 2);
        const Cible enseignants(e.contexte, "Enseignant");
        Liaisons de_deux(enseignants.Colonnes().size());
        de_deux[1].source = 1;
        de_deux[4].source = 2;                                                                               // the department
        QCOMPARE(Compter_Les_Titres(enseignants, Decouper("Nom;Service\nTrabelsi;INF", ";"), de_deux), 1);   // nobody is called "Nom"
        QCOMPARE(Compter_Les_Titres(enseignants, Decouper("علي;القسم العلمي\nسامي;القسم العلمي", ";"), de_deux), 0);

        const Cible notes(e.contexte, "Notes");
        Liaisons de_notes(notes.Colonnes().size());
        de_notes[1].source = 1, de_notes[3].source = 2;
        QCOMPARE(Compter_Les_Titres(notes, Decouper("Semestre;Matière\n1;Analyse", ";"), de_notes), 1);   // as the window calls the field

        const Cible etudiants(e.contexte, "Etudiant");
        Liaisons de_quatre(etudiants.Colonnes().size());
        for (const auto& [colonne, champ] : {std::pair{8, 1}, {1, 2}, {3, 3}, {4, 4}})   // card, name, first name, class
            de_quatre[size_t(colonne)].source = champ;
        for (const auto& [texte, titres] : {std::pair{"Liste des étudiants 2027\nN° carte;Nom de famille;Prénoms;Classe\n", 2},
                 {"Card;Surname;Given names;Class\n", 1}, {"رقم البطاقة;اللقب;الاسم الشخصي;القسم\n", 1}, {"", 0},
                 {"رقم البطاقة;الاسم;الاسم الأول;القسم\n", 1}, {"رقم البطاقة;الاسم;;القسم\n", 1}, {";Identité;;Classe\n", 1},
                 {"Faculté\nN°;Nom et prénom;;Niveau\n", 2}, {"Lycée\n;Classe 1S1\nN°;Noms/prénoms;;Niveau\n", 3},
                 {"المعهد\nع ر;اللقب والإسم;;المستوى\n", 2}, {"المعهد\nع ر;اللقب;الاسم;المستوى\n", 2}, {"الرمز;النسب;الإسم;القسم\n", 1},
                 {"11;Nomura Ken;;GL1\n", 0}, {"N°;Identité;;Classe\n;Nom;Prénom;\n", 2},
                 {"11;Abid;Eva;GL1\nN°;Nom de famille;Prénoms;Classe\n", 0}, {"11;Abid Eva\nN°;Nom et prénom;;Niveau\n", 0}})
            QCOMPARE(Compter_Les_Titres(etudiants, Decouper(texte + QString("12;Trabelsi;Amel;GL1"), ";"), de_quatre), titres);
    }

    // As schools export them: with titles, headings above each class and each page, and totals.
    void Une_Liste_D_Ecole_N_A_Que_Ses_Fiches()
    {
        const struct
        {
            QString table;
            QStringList colonnes;
            QString texte, fiches;
            QList<int> ecartees;
        } cas[] = {
            {"Etudiant", {"", "CIN_Passeport", "Nom"},
                "Lycée;;\nClasse : 1re A;;\nN°;Matricule;Nom et prénom\n1;11;BEN ALI Sami\n2;12;Page\nEffectif : 2;;\nGarçons 1 Filles 1;;\n;;\n"
                "Classe : 3e C;;\nN°;Matricule;Nom et prénom\n1;13;Sami BEN ALI\n;;Le Directeur",
                "BEN ALI Sami;;1re A\nPage;;1re A\nSami BEN ALI;;3e C", {6, 7, 9, 10, 12}},
            {"Etudiant", {"", "Nom", "Prénom", "CIN_Passeport#"},
                ";1ère A – 2 élèves;\nN°;Nom;Prénom\n1;Zidi;Mona\n;Page 2/3;\n;1ère A – 2 élèves;\nN°;Nom;Prénom\n2;Sassi;Ida\n;Total : 2;\n"
                ";1re B;\nN°;Nom;Prénom\n1;Abid;Eva\n;Total : 1;\n;Section 4;\nN°;Nom;Prénom\n1;Triki;Zoé",
                "Zidi;Mona;1re A\nSassi;Ida;1re A\nAbid;Eva;1re B\nTriki;Zoé;Section 4", {4, 5, 6, 8, 9, 10, 12, 13, 14}},
            {"Etudiant", {"Nom", "Tél", "CIN_Passeport#"},   // the last ones have no telephone
                "Classe : 1re A;\nElève;Téléphone\nSassi Ida;98\nZidi Mona;98\nAbid Eva;98\nTriki Zoé;\nNeji Omar;\n;\nLe Proviseur;",
                "Sassi Ida;;1re A\nZidi Mona;;1re A\nAbid Eva;;1re A\nTriki Zoé;;1re A\nNeji Omar;;1re A", {9}},
            {"Etudiant", {"", "Nom", "Prénom", "CIN_Passeport#"}, "N°;Nom;Prénom\n1;Sassi;Ida\n2;;\n3;;", "Sassi;Ida;", {}},
            {"Etudiant", {"", "Nom", "CIN_Passeport#"},
                "معهد ابن خلدون;\nالقسم : 1 أ;\nع/ر;الاسم واللقب\n1;سامي بن علي\nالمجموع : 1;\nالقسم 1 ب – 1 تلميذ;\nع/ر;الاسم واللقب\n1;قسم الله\n"
                "العدد الجملي;1\n;إمضاء المدير",
                "سامي بن علي;;1re A\nقسم الله;;1re B", {5, 6, 7, 9, 10}},
            {"Enseignant", {"Nom", "Grade"},
                "Lycée;\nNom et prénom;Grade\nBEN ALI Sami;PES\nTotal : 1;\nSciences;\nNom et prénom;Grade\nSassi;PES\nTotal Sciences;1",
                "BEN ALI Sami\nSassi", {4, 5, 6, 8}},
            {"Etudiant", {"Nom", "CIN_Passeport#"}, "1re A\nSassi Ida\n2e C\nZidi Mona\n1re B\nAbid Eva",   // there is no class 2e C
                "Sassi Ida;;1re A\nZidi Mona;;2e C\nAbid Eva;;1re B", {1, 3, 5}},
            {"Etudiant", {"Nom", "Prénom", "CIN_Passeport#"},   // where all have a first name, "Chimie" may still be somebody
                "1re A;\nSassi;Ida\nTerminale S;\nZidi;Mona\nالباكالوريا علوم (1);\nAbid;Eva\nChimie;\nTriki;Zoé\n1re B;\nFilles;\nNeji;Ines",
                "Sassi;Ida;1re A\nZidi;Mona;Terminale S\nAbid;Eva;الباكالوريا علوم\nChimie;;الباكالوريا علوم\n"
                "Triki;Zoé;الباكالوريا علوم\nNeji;Ines;1re B",
                {1, 3, 5, 9, 10}},
            {"Etudiant", {"", "Nom", "Prénom", "Tél", "CIN_Passeport#"},   // namesakes, who have numbers
                "1re A\n1;Sassi 1;Ida;98\n2;Sassi 2;Ida;\n(suite)\n3;Abid;Eva;96", "Sassi 1;Ida;1re A\nSassi 2;Ida;1re A\nAbid;Eva;1re A",
                {1, 4}},
            {"Etudiant", {"Nom", "Prénom", "Tél", "CIN_Passeport#"},   // a room beside the class; who has no first name is no title
                "1re A;;Salle 1\nSassi;Ida;98\n1re B;;Salle 2\nZidi;;97 123 456\nAbid;Eva;96",
                "Sassi;Ida;1re A\nZidi;;1re B\nAbid;Eva;1re B", {1, 3}},
            {"Etudiant", {"Groupe", "Nom", "CIN_Passeport#"},   // Abid's group is still to come
                "Année scolaire 2026/2027 – Classe : 1re A\n1;Zidi Mona\n2;Sassi Ida\n;Abid Eva\n1;Neji Ines\n"
                "Année scolaire 2026/2027 – Classe : 1re B\n1;Triki Zoé",
                "Zidi Mona;;1re A\nSassi Ida;;1re A\nAbid Eva;;1re A\nNeji Ines;;1re A\nTriki Zoé;;1re B", {1, 6}},
            {"Etudiant", {"", "Nom", "CIN_Passeport#"},   // who was added by hand is found below the others, but not above the first
                "N°;Nom\n;1re A\n1;Sassi Ida\n;Abid Eva\n;Chimie\n1;Zidi Mona\n2;Triki Zoé\n;Première littéraire\n1;Neji Ines\n"
                ";1re B\nN°;Nom\n;Mrad Ali\n1;Saidi Lina",
                "Sassi Ida;;1re A\nAbid Eva;;1re A\nZidi Mona;;Chimie\nTriki Zoé;;Chimie\nNeji Ines;;Première littéraire\n"
                "Saidi Lina;;1re B",
                {2, 5, 8, 10, 11, 12}},
            {"Etudiant", {"", "Nom", "Tél", "CIN_Passeport#"},   // who repeats a year has a list apart, and what stands below
                "1re A;;Effectif : 3\nN°;Nom\n1;Sassi Ali;98\nRedoublants\n1;Abid Eva;97\n2;Zidi Mona;96\n;Fait à Tunis, le 12/09/2026\n1re B;32\n"
                "1;Neji Omar;95",
                "Sassi Ali;;1re A\nAbid Eva;;1re A\nZidi Mona;;1re A\nNeji Omar;;1re B", {4, 7, 8}},
            {"Etudiant", {"", "Nom", "Prénom", "CIN_Passeport#"},   // "Groupe 2" goes on counting, and is no class; the school lacks 7B2
                "Classe;1re A;\nN°;Nom;Prénom\n1;Sassi;Ida\nGroupe 2;;\n2;Abid;Eva\n;Cachet;\nClasse;7B2;\nN°;Nom;Prénom\n1;Zidi;Mona\n"
                ";Cachet;\nClasse MPI (1);;\n1;Neji;Omar",
                "Sassi;Ida;1re A\nAbid;Eva;1re A\nZidi;Mona;7B2\nNeji;Omar;MPI (1)", {4, 6, 7, 8, 10, 11}},
            {"Etudiant", {"Nom", "Prénom", "CIN_Passeport#"},   // above headings, a name alone is a class that nobody knows
                "1re A;\nNom;Prénom\nSassi;Ida\nDridi;\nNom;Prénom\nZidi;Mona\n;\nChimie;\nNom;Prénom\nAbid;Eva",
                "Sassi;Ida;1re A\nZidi;Mona;Dridi\nAbid;Eva;Chimie", {4, 5, 8, 9}},
            {"Etudiant", {"Nom", "CIN_Passeport#"},
                "1re A\n1 - Sassi Ida\n2 - Zidi Mona\n3 - Abid Eva\n4 - Neji Omar",   // 2 and 3e are classes
                "1 - Sassi Ida;;1re A\n2 - Zidi Mona;;1re A\n3 - Abid Eva;;1re A\n4 - Neji Omar;;1re A", {1}},
            {"Etudiant", {"Nom", "Tél", "CIN_Passeport#"}, "Classe : 603;\nSalle : 601;\nNom;Tél\nSassi Ida;98", "Sassi Ida;;603", {}},
            {"Etudiant", {"Nom", "Prénom", "CIN_Passeport#"}, "1re A – Effectif : 1;\nSassi;Ida\nULIS – Effectif : 1;\nZidi;Mona",
                "Sassi;Ida;1re A\nZidi;Mona;ULIS", {1, 3}},
            {"Etudiant", {"Nom", "Prénom", "CIN_Passeport#"},   // the same class twice
                "Chimie;\nNom;Prénom\nSassi;Ida\n1re A;\nNom;Prénom\nZidi;Mona\nChimie;\nNom;Prénom\nAbid;Eva",
                "Sassi;Ida;Chimie\nZidi;Mona;1re A\nAbid;Eva;Chimie", {4, 5, 7, 8}},
            {"Etudiant", {"Nom", "Prénom", "CIN_Passeport#"},   // figures may be a class, and a class may have its number beside it
                "1re A;\nNom;Prénom\nSassi;Ida\n601;\nNom;Prénom\nAbid;Eva\nClasse : 602;Effectif : 2\nNom;Prénom\nZidi;Mona\n"
                "Effectif de la classe : 2;\nNom;Prénom\nTriki;Zoé\nLes Papillons – 1 élève;\nMrad;Ali",
                "Sassi;Ida;1re A\nAbid;Eva;601\nZidi;Mona;602\nTriki;Zoé;602\nMrad;Ali;Les Papillons", {4, 5, 7, 8, 10, 11, 13}},
            {"Etudiant", {"", "Nom", "Tél", "CIN_Passeport#"},   // labels and figures in cells of their own
                "Classe : 601\nN°;Nom;Tél\n1;Sassi Ida;98\n2;Garçon Zoé;97\n;Garçons;1\nFille;1\n;Nombre de redoublants;;1\n"
                ";Le professeur principal;;Le principal\nFilles 1\n1;Zidi Mona;96",   // the last one is a class
                "Sassi Ida;;601\nGarçon Zoé;;601\nZidi Mona;;Filles 1", {5, 6, 7, 8, 9}},
            {"Etudiant", {"Nom", "Tél", "CIN_Passeport#"},   // terms and rooms have numbers, too; below the total stands who signs
                "Groupe : 601;\nTrimestre : 3;\nSalle : 2;\nNom;Tél\nSassi Ida;98\nTriki Zoé;\nTotal;25000\nLe Principal;",
                "Sassi Ida;;601\nTriki Zoé;;601", {7, 8}},
            {"Etudiant", {"Nom", "Tél", "CIN_Passeport#"},   // who comes last below any other title is a pupil
                "Nom;Tél\nGarçons;\nNeji Ali;98\nFilles;\nTriki Zoé;", "Neji Ali;;\nTriki Zoé;;", {2, 4}},
            {"Salle", {"", "Nom", "Places"},   // who signs
                "N°;Nom;Places\n1;S1;36\nTotal;1;\n;Le Directeur;\n;Pr. M. Tazi;", "S1", {3, 4, 5}},
            {"Etudiant", {"Nom", "Tél", "CIN_Passeport#"},   // an empty group, and who signs for each
                "Lycée;Sfax\nFilière : 1re A;\nTotal : 0;\nFilière : 1re B;\nNom;Tél\nSassi Ida;98\nTriki Zoé;\nLe Directeur;\nM. Tazi;\n"
                "Lycée;Sfax\nFilière : 3e;\nNom;Tél\nZidi Mona;97\nLe Directeur;\nM. Tazi;",
                "Sassi Ida;;1re B\nTriki Zoé;;1re B\nZidi Mona;;3e", {8, 9, 10, 11, 12, 14, 15}},
            {"Etudiant", {"", "Nom", "Prénom", "CIN_Passeport#"},   // the next page begins with somebody who has no number yet
                "N°;Nom;Prénom\n1;Sassi;Ida\nPage 1/2\n;Zidi;Mona\nTotal;2\n;Le professeur principal;Le Directeur\n;M. Tazi;Mme Amrani",
                "Sassi;Ida;\nZidi;Mona;", {3, 5, 6, 7}},
            {"Etudiant", {"", "Nom", "Prénom", "CIN_Passeport#"},   // two who have no number yet, the first alone on her page
                "Classe : 601\nN°;Nom;Prénom\n;Zidi;Mona\nPage 1/2\nN°;Nom;Prénom\n1;Sassi;Ida\n;Directeur;Paul",
                "Zidi;Mona;601\nSassi;Ida;601", {4, 5, 7}},
            {"Etudiant", {"", "Nom", "Prénom", "Classe", "CIN_Passeport#"},   // below who signs for one class begins the next
                "N°;Nom;Prénom;Classe\n1;Sassi;Ida;601\nLe Directeur\nM. Tazi\n;Zidi;Mona;3e\n1;Triki;Zoé;3e\nLe Directeur\nM. Tazi",
                "Sassi;Ida;601\nZidi;Mona;3e\nTriki;Zoé;3e", {3, 4, 7, 8}},
            {"Etudiant", {"", "Nom", "Prénom", "CIN_Passeport#"},   // the first group of each class
                "Classe : 601\nN°;Nom;Prénom\n;G1\n1;Sassi;Ida\nClasse : 3e\nN°;Nom;Prénom\n;G1\n1;Zidi;Mona",
                "Sassi;Ida;601\nZidi;Mona;3e", {3, 5, 6, 7}},
            {"Etudiant", {"", "Nom", "Prénom", "CIN_Passeport#"},   // the next page has the school's name, but not the class
                "Lycée\nN°;Nom;Prénom\n;\nClasse : 601\n1;Sassi;Ida\nLycée\nN°;Nom;Prénom\n2;Triki;Zoé", "Sassi;Ida;601\nTriki;Zoé;601",
                {4, 6, 7}},
            {"Etudiant",
                {"", "Nom", "Tél", "CIN_Passeport#"},   // what a class has above its headings, and two who sign, one of them unknown
                "Classe;601\nProfesseur principal;Mme Ayari\nSalle;12\nN°;Nom;Tél\n1;Sassi Ida;98\n;Le Directeur;L'économe\n;M. Tazi;Mme Amrani\n"
                "Classe;3e\nProfesseur principal;M. Toumi\nSalle;14\nN°;Nom;Tél\n1;Zidi Mona;97",
                "Sassi Ida;;601\nZidi Mona;;3e", {6, 7, 8, 9, 10, 11}},
            {"Etudiant", {"", "Nom", "Tél", "CIN_Passeport#"},   // other cells beside the class; GL3 isn't known, and goes on counting
                "Classe : 1re A;;Année scolaire : 2026/2027\nN°;Nom;Tél\n1;Sassi Ida;98\nGroupe 2\n1;Abid Eva;96\nClasse : 1re B;;Page 2\n"
                "N°;Nom;Tél\n1;Zidi Mona;97\nGL3\nN°;Nom;Tél\n2;Neji Omar;95",
                "Sassi Ida;;1re A\nAbid Eva;;1re A\nZidi Mona;;1re B\nNeji Omar;;GL3", {4, 6, 7, 9, 10}},
            {"Etudiant", {"Nom", "Tél", "CIN_Passeport#"},   // the room of a class, and its teacher
                "Classe : 1re A\nSalle de classe : 601\nNom;Tél\nSassi Ida;98\nClass: 1re B\nClass teacher: Mr Dean\nNom;Tél\nZidi Mona;97",
                "Sassi Ida;;1re A\nZidi Mona;;1re B", {5, 6, 7}},
            {"Enseignant", {"", "Nom", "Prénom"},   // who signs for each department
                "N°;Nom;Prénom\nDépartement : INF\n1;Sassi;Ida\nTotal INF;1\n;Le Chef de département\n;N. Hichri\nDépartement : GC\n1;Zidi;Mona",
                "Sassi\nZidi", {2, 4, 5, 6, 7}},
            {"Classe", {"Nom", "Capacite"}, "GL3;40\nTotal INF;40", "1re A\n1re B\nMPI (1)\n601\n3e\n2\nFilles 1\nGL3", {2}},
            {"Matière", {"Nom", "Coefficient"}, "Chimie;2\nTotal Quality Mgmt;2\nTotal GL1;2", "Chimie", {2, 3}},
            {"Matière", {"Code", "Nom", "Coefficient"}, "M1;Chimie;2\nFilles;Danse;1\nTotal;2;3", "Chimie\nDanse", {3}},
            {"Classe", {"Nom", "Capacite"}, "Groupe A;40\nGroupe B;", "1re A\n1re B\nMPI (1)\n601\n3e\n2\nFilles 1\nGroupe A\nGroupe B",
                {}},
            {"Etudiant", {"Nom", "Tél", "CIN_Passeport#"},
                "1re A;\n1. Sassi Ida;98\n2. Zidi Mona;\n3. Abid Eva;96",   // numbers tell no class
                "1. Sassi Ida;;1re A\n2. Zidi Mona;;1re A\n3. Abid Eva;;1re A", {1}},
            {"Salle", {"Nom", "Places"}, "CPE;\nS3;3", "S3", {1}},
            {"Salle", {"Nom", "Places"}, "NB 2;30\nNb de salles;1", "", {1, 2}},
            {"Etudiant", {"", "Nom", "CIN_Passeport#"},   // TS1 is still to come
                "1re A\nN°;Nom\n1;Sassi\nTotal;1\n;TS1\nN°;Nom\n;Externes\n1;Zidi", "Sassi;;1re A\nZidi;;TS1", {4, 5, 6, 7}},
            {"Etudiant", {"Classe", "Nom", "Tél", "CIN_Passeport#"},   // the class stands in each row that its merged cell had
                "1re A;Sassi Ida;98\n1re A;Zidi Mona;97\n1re A;Abid Eva;96\n1re A\n1re A;Moyenne générale;13,2\n1re A;Le Directeur\n1re A;M. Tazi",
                "Sassi Ida;;1re A\nZidi Mona;;1re A\nAbid Eva;;1re A\nM. Tazi;;1re A", {4, 5, 6}},
            {"Etudiant", {"Classe", "Nom", "Tél", "CIN_Passeport#"},
                "1re A;Sassi Ida;98\n1re A;المعدل العام;13,2\n1re A;Class average;13.2\n1re A;Moyenne;12.8333333333\nMoyenne 1;Zidi Mona;97",
                "Sassi Ida;;1re A\nZidi Mona;;Moyenne 1", {2, 3, 4}},
            {"Etudiant", {"", "Nom", "CIN_Passeport#"},
                "Classe : 1re A\nMoyenne de classe : 13,2\nN°;Nom\n1;Sassi\nClasse : Moyenne 1\nN°;Nom\n1;Zidi",
                "Sassi;;1re A\nZidi;;Moyenne 1", {5, 6}},
            {"Etudiant", {"Nom", "Tél", "Classe", "CIN_Passeport#"},   // the only one of his class, below who signs for the last one
                "Sassi Ida;98;1re A\nLe Directeur\n1re B\nZidi Mona;97;1re B", "Sassi Ida;;1re A\nZidi Mona;;1re B", {2, 3}},
            {"Etudiant", {"", "Nom", "CIN_Passeport#"},
                "Classe : 601\nEffectif de la classe :\nN°;Nom\n1;Sassi\nNb;1\nClasse :\nN°;Nom\n1;Zidi", "Sassi;;601\nZidi;;", {5, 6, 7}},
            {"Etudiant", {"", "Nom", "CIN_Passeport#"}, "1re A;\nN°;Nom\n1;Sassi\nMoyenne 13,2\nFilles 1 : 1 élève\nN°;Nom\n1;Zidi",
                "Sassi;;1re A\nZidi;;Filles 1", {4, 5, 6}},
            {"Département", {"", "Ident", "Nom"}, "N°;Code;Nom\n1;INF2;Informatique", "Informatique", {}},
            {"Etudiant", {"Nom", "CIN_Passeport#"},   // the totals stand above
                "Effectif : 2\nSassi\nAbid\nEffectif : 2\nSassi\nZidi", "Sassi;;\nAbid;;\nSassi;;\nZidi;;", {1, 4}},
            {"Etudiant", {"Nom", "Prénom", "Classe", "CIN_Passeport#"}, "اللقب;الاسم;القسم\nطالب;محمد;1re B\nالطالب;كامل;1re B",
                "طالب;محمد;1re B\nالطالب;كامل;1re B", {}},
            {"Etudiant", {"CIN_Passeport", "Classe"}, "CIN;Classe\n11;1re A\n12;1re A", "", {}},   // the import refuses them, and says so
            {"Etudiant", {"CIN_Passeport", "Nom"}, "11;طالب كامل\n12;الطالب\n13;1re A", "طالب كامل;;\nالطالب;;\n1re A;;", {}},
            {"Etudiant", {"Nom", "CIN_Passeport#"}, "1re A;1re B\nSassi Ida;Abid Eva\nZidi Mona;Neji Omar",   // classes side by side
                "Sassi Ida;;1re A\nZidi Mona;;1re A", {1}},
            {"Etudiant", {"Nom", "Tél", "CIN_Passeport#"}, "Nom (en majuscules);Mobile\nSassi Ida;98\nNom et signature;\nM. Tazi;",
                "Sassi Ida;;", {3, 4}},
            {"Etudiant", {"Nom", "Tél", "CIN_Passeport#"},
                "Identité (nom, prénom);Mobile\nÉlève E;98\nPrénom, nom et signature;\nLe chef d'établissement,;\nY. Bihan;", "Élève E;;",
                {3, 4, 5}},
            {"Etudiant", {"Nom", "Prénom", "CIN_Passeport#"}, "Élève;Prénom\nAbdul;Sans prénom\nNguyen;Thi Nom\nNom 1;Prénom 1\nواسم;نسب",
                "Abdul;Sans prénom;\nNguyen;Thi Nom;\nNom 1;Prénom 1;\nواسم;نسب;", {}},
            {"Etudiant", {"Nom", "Prénom", "CIN_Passeport#"},   // what has a name beside it names no column
                "Classe : 1re A;Nom du professeur : M. Ayari\nNom;Prénom\nSassi;Ida\nNom de la classe;1re B\nNom;Prénom\nZidi;Mona",
                "Sassi;Ida;1re A\nZidi;Mona;1re B", {4, 5}},
            {"Enseignant", {"Nom"}, "Enseignant\nEnseignant 1\nProfesseur 2\nPremière Jean\nDean\nعميد الصالحي",
                "Enseignant 1\nProfesseur 2\nPremière Jean\nعميد الصالحي", {5}},
            {"Salle", {"Nom", "Places"},
                "Lycée;\nBloc A;\nSalle;Capacité\nSalle 1;30\nCour;\nSalle;25\nTotal;55\nBloc B;\nSalle;Capacité\nSalle 2;30\nGymnase;",
                "Salle 1\nCour\nSalle\nSalle 2\nGymnase", {7, 8, 9}},
            {"Salle", {"Nom", "Places"}, "Filles;30\nGarçons 2;30", "", {1, 2}},
            {"Salle", {"Nom", "Places"}, "Filles;30\nTotal filles;30\nNombre de garçon;0\nFait à Tunis;Le Directeur", "", {1, 2, 3, 4}},
            {"Salle", {"Nom", "Nom_Ar"}, "Directeur;المدير", "Directeur", {}},
            {"Enseignant", {"", "Nom", "Prénom"},
                "1;Sassi;Ida\n;Fait à Sétif, le 12/09/2027;\n;Le Doyen;\n;Chef de Département;\n;;S. Lounis", "Sassi", {2, 3, 4, 5}},
            {"Enseignant", {"Nom", "Grade"}, "Sassi;PES\nDoyen;PES\nPrincipal;PES", "Sassi\nDoyen\nPrincipal", {}},
            {"Enseignant", {"Nom", "Département"}, "Sassi;2\nGarçon;2\nGarçons;2", "Sassi\nGarçon", {3}},
            {"Salle", {"Nom"}, "S1\nTotal : 1\nGymnase", "S1\nGymnase", {2}},
            {"Etudiant", {"Nom", "Prénom", "CIN_Passeport#"},
                "Classe : 1re A\nSassi;Ida\nTotal : 1\nPrincipal\nClasse : 1re B\nAbid;Eva\nTotal : 1\nPrincipal",
                "Sassi;Ida;1re A\nAbid;Eva;1re B", {1, 3, 4, 5, 7, 8}},
            {"Matière", {"Nom", "Coefficient"}, "Matière;Coefficient\nChimie;2\nDroit;\nAnglais;1", "Chimie\nDroit\nAnglais", {}},
            {"Matière", {"Nom", "Coefficient"}, "Matière;Coefficient\n1re A;\nDroit;2\n1re B;\nAnglais;1", "Droit\nAnglais", {2, 4}},
            {"Matière", {"Nom"}, "1re A\nDroit\nAnglais\n1re B\nChimie", "Droit\nAnglais\nChimie", {1, 4}},
            {"Salle", {"Nom"}, "Salles\nS1\nSalle", "S1", {3}},
            {"Salle", {"Nom"}, "Liste des salles\nS1", "S1", {1}},
            {"Salle", {"Nom"}, "Salle\nS1", "S1", {}},
            {"Salle", {"", "Nom"}, "Lycée;\nN°;Salle\n1;S1", "S1", {}},
            {"Matière", {"Nom", "Coefficient", "Catégorie"}, "Matière;Coefficient;Niveau\nChimie;2;4e\nTotal;2;4e", "Chimie", {3}},
            {"Etudiant", {"Classe", "Nom", "Prénom", "CIN_Passeport#"},
                "1re A;Sassi;Ida\n1re A;Filles;\n1re A;Total;28\n1re A;Total élèves;;2\n1re A;Zidi;\n1re A;;Le Directeur",
                "Sassi;Ida;1re A\nZidi;;1re A", {2, 3, 4, 6}},
            {"Enseignant", {"Spécialité", "Nom", "Prénom"}, "SVT;Sassi;Ida\nSVT;Total;38", "Sassi", {2}},
            {"Enseignant", {"Nom", "Prénom"}, "Nom;Prénom\nSassi;Ida\nZidi;\nAbid;Eva", "Sassi\nZidi\nAbid", {}},
            {"Etudiant", {"Classe", "Nom", "Prénom", "CIN_Passeport#"},
                "1re A;Sassi;Ida\nTotal;28\nFilles;1\n1re B;Abid;Eva\n1re B;Filles 1", "Sassi;Ida;1re A\nAbid;Eva;1re B", {2, 3, 5}},
            {"Etudiant", {"Nom", "Prénom", "Classe", "CIN_Passeport#"}, "Sassi;Ida;1re A;Total\nTotal;1;1re A", "Sassi;Ida;1re A", {2}},
            {"Matière", {"Nom", "Coefficient"},
                "Niveau : 1re;\nMatière;Coefficient\nVie de classe : débats;1\nTotal;1\nNiveau : 2e;\nMatière;Coefficient\nInfo : TP;2",
                "Vie de classe : déba\nInfo : TP", {4, 5, 6}},
        };
        for (const auto& c : cas) {
            Essai e;
            e.base.Ecrire(
                "INSERT INTO `Classe` (`Nom`, `Nom_Ar`) VALUES ('1re A', '1 أ'), ('1re B', '1 ب'), ('MPI (1)', NULL), ('601', NULL), "
                "('3e', NULL), ('2', NULL), ('Filles 1', NULL)");
            e.Charger(c.table, c.colonnes, c.texte);
            QCOMPARE(e.Lire("SELECT `Nom`" + QString(c.table == "Etudiant" ? ", `Prénom`, `Classe`" : "") + " FROM " + Base::Nom(c.table)
                         + " ORDER BY rowid"),
                c.fiches);
            QCOMPARE(e.ecartees, c.ecartees);
        }
    }

    void La_Classe_Se_Lit_Au_Dessus_De_Ses_Eleves()
    {
        for (const QString titre : {"%1", "%1 (2 élèves)", "Classe : %1 (2 élèves)", "Classe %1 – 2 élèves",
                 "Classe: %1  Année scolaire: 2026/2027", "Liste des élèves de la classe de %1", "CLASSE;%1", "Classe :;%1;Effectif :;2",
                 "%1;;Salle 12", "Niveau : 1re année;Classe : %1", "Liste des élèves de %1 – 2 élèves", "قائمة تلاميذ %1", "Division;%1",
                 "Groupe : %1;;Effectif : 2", "Niveau : Licence 1;Section : %1 (2 étudiants)", "Filière : %1", "Classe : %1\nSalle : 1re B",
                 "Salle : 1re B;Classe : %1"}) {
            Essai e;
            e.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('1re A'), ('1re B')");
            const QString liste = titre + "\nN°;Nom et prénom\n1;Sassi %2\nTotal %1;1\n";
            e.Charger("Etudiant", {"", "Nom", "CIN_Passeport#"}, liste.arg("1ère A", "Ida") + liste.arg("1ère B", "Eva"));
            QCOMPARE(titre + '\n' + e.Lire("SELECT `Nom`, `Classe` FROM `Etudiant` ORDER BY `Ident`"),
                titre + "\nSassi Ida;1re A\nSassi Eva;1re B");
        }
        Essai e;
        e.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('1re A'), ('1re B')");
        e.Charger("Matière", {"Nom", "Coefficient"},
            "Classe : 1re A\nMatière;Coefficient\nChimie;4\nTotal;4\nFilière :;;1re B\nChimie;2\nVie de classe : débats;1\nMaths : 1re A;3\n"
            "Filière : RS1\nChimie;1\nSection : sciences\nPhysique;2\nSpécialité : SVT");
        QCOMPARE(e.Lire("SELECT `Nom`, `Classe`, `Coefficient` FROM `Matière`"),
            "Chimie;1re A;4\nChimie;1re B;2\nVie de classe : déba;1re B;1\nMaths : 1re A;1re B;3\nChimie;RS1;1\n"
            "Physique;RS1;2");
        e.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('Groupe 1')");   // so "Groupe 2" is no part of it, but still to come
        e.Charger("Etudiant", {"", "Nom", "CIN_Passeport#"}, "Groupe 1\nN°;Nom\n1;Sassi Ida\nGroupe 2\nN°;Nom\n1;Zidi Mona");
        QCOMPARE(e.Lire("SELECT `Nom`, `Classe` FROM `Etudiant` ORDER BY `Ident`"), "Sassi Ida;Groupe 1\nZidi Mona;Groupe 2");
        e.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('CP'), ('Blanc')");
        e.Charger("Etudiant", {"Nom", "CIN_Passeport#"}, "1re A – Mme Amrani\nSassi Ida\nCP – M. Tazi\nZidi Mona", true);
        QCOMPARE(e.Lire("SELECT `Nom`, `Classe` FROM `Etudiant` ORDER BY `Ident`"), "Sassi Ida;1re A\nZidi Mona;CP");
        e.Charger("Etudiant", {"Nom", "Prénom", "CIN_Passeport#"},
            "1re A;Mme Amrani\nSassi;Ida\nCP;M. Tazi\nZidi;Mona\nEdité à 10:32\nBlanc;Marie", true);
        QCOMPARE(e.Lire("SELECT `Nom`, `Classe` FROM `Etudiant` ORDER BY `Ident`"), "Sassi;1re A\nZidi;CP\nBlanc;CP");
        e.Charger("Matière", {"Nom"}, "Classe : 1re A\nDroit\nAnglais\nClasse : 1re B\nDroit", true);
        QCOMPARE(e.Lire("SELECT `Nom`, `Classe` FROM `Matière`"), "Droit;1re A\nAnglais;1re A\nDroit;1re B");
    }

    // Who has no telephone looks like the title of a class that the school lacks, and a building like a room.
    void Une_Fiche_Plus_Courte_Que_Les_Autres_Est_Dite()
    {
        Essai e;
        e.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('1re A')");
        e.Charger("Etudiant", {"Nom", "Tél", "CIN_Passeport#"}, "1re A;\nSassi Ida;98\nTriki Zoé;\nZidi Mona;97");
        QCOMPARE(e.Lire("SELECT `Nom`, `Classe` FROM `Etudiant`"), "Sassi Ida;1re A\nTriki Zoé;1re A\nZidi Mona;1re A");
        QCOMPARE(e.seuls, QStringList("3 : Triki Zoé"));
        e.Charger("Etudiant", {"Nom", "Tél", "CIN_Passeport#"},
            "Classe;1re A\nNom;Tél\nSassi Ida;98\nAbid Eva;96\nClasse;1re B\nProfesseur principal;M. Toumi\nNom;Tél\nZidi Mona;97\nNeji Omar;95",
            true);
        QCOMPARE(e.ecartees, QList({5, 6, 7}));
        e.Charger("Etudiant", {"Nom", "Tél", "CIN_Passeport#"},
            "Nom;Tél\nSassi Ida;98\nAbid Eva;96\nPage 2\nZidi Mona;97\nL'économe;Le Directeur\nM. Tazi;Mme Amrani", true);
        QCOMPARE(e.seuls, QStringList({"6 : L'économe", "7 : M. Tazi"}));
        e.Charger("Etudiant", {"Nom", "Prénom", "CIN_Passeport#"}, "Nom;Prénom\nSassi;Ida\nZidi;Mona\nLe Directeur;M. Tazi", true);
        QCOMPARE(e.seuls, QStringList("4 : Le Directeur M. Tazi"));
        e.Charger("Etudiant", {"Nom", "Tél", "CIN_Passeport#"}, "Nom;Tél\nSassi Ida;98\nMeilleure moyenne;15,2", true);
        QCOMPARE(e.ecartees, QList{3});
        e.Charger(
            "Etudiant", {"Nom", "CIN_Passeport#"}, "1re A\nSassi Ida\nAbid Eva\nPapillons\nZidi Mona\nGrande section\nNeji Omar", true);
        QCOMPARE(e.seuls, QStringList("4 : Papillons"));   // a class that the school lacks
        QCOMPARE(e.ecartees, QList({1, 6}));
        e.Charger("Salle", {"Nom", "Places"}, "Salle;Places\nBloc A;\nS1;36\nBloc B;\nS2;24");
        QCOMPARE(e.ecartees, QList{2});   // above all rooms
        QCOMPARE(e.seuls, QStringList("4 : Bloc B"));
    }

    // "Chimie" may be a class. A school that has none yet is told of pupils without one, not of classes that it lacks.
    void Un_Titre_Inconnu_N_Est_Une_Classe_Que_Si_C_Est_Dit()
    {
        Essai e;
        for (const auto& [classe, lue] : {std::pair{"", ""}, {"1re B", "Chimie"}}) {
            e.base.Ecrire("DELETE FROM `Etudiant`");
            if (*classe)
                e.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES (?)", {classe});
            e.Charger("Etudiant", {"", "Nom", "Prénom", "CIN_Passeport#"}, "Classe : 1re A;;\n1;Sassi;Ida\nChimie;;\n1;Zidi;Mona");
            QCOMPARE(e.Lire("SELECT `Classe` FROM `Etudiant` WHERE `Nom`='Zidi'"), lue);
        }
    }

    void Lit_Les_Dates_Comme_Elles_S_Ecrivent()
    {
        for (const char* date : {"12/3/2010", "2010-03-12", "12 mars 2010", "12.3.10", "40249", "١٢/٠٣/٢٠١٠", "vendredi 12 Mars 2010",
                 "12-mar-10", "12 مارس 2010", "2010-03-12 00:00:00"})
            QCOMPARE(Date_Ecrite(date), QDate(2010, 3, 12));
        QCOMPARE(Date_Ecrite("1er sept. 98"), QDate(1998, 9, 1));
        for (const char* date : {"31/02/2010", "12/25/2010", "2010", "mars 2010", "12 jui 2010", "jadis", ""})
            QCOMPARE(Date_Ecrite(date), QDate());

        // An English spreadsheet sets the month first. One such date alone is a slip.
        const QString dates = "SELECT `Date_Entree` FROM `Enseignant` ORDER BY `Nom`";
        for (const auto& [texte, lues] : {std::pair("A;3/12/2010\nB;12/25/2010", "2010-03-12\n2010-12-25"),
                 {"A;3/12/2010\nB;4/5/2010\nC;12/25/2010", "2010-12-03\n2010-05-04\n"}}) {
            Essai e;
            e.Charger("Enseignant", {"Nom", "Date_Entree"}, texte);
            QCOMPARE(e.Lire(dates), lues);
        }
    }

    void Une_Carte_Fausse_Est_Dite_Avant_L_Import_data() { Serveur::Les_Deux_Bases(); }
    void Une_Carte_Fausse_Est_Dite_Avant_L_Import()
    {
        Essai e;
        const QStringList colonnes{"CIN_Passeport", "Nom", "Prénom", "Classe"};
        e.Charger("Etudiant", colonnes, "08123456;Ben Ali;Sami;1re A\n08123457;Zidi;Mona;1re A\n08123458;Abid;Eva;1re B");
        QCOMPARE(e.en_double, QStringList());
        // A spreadsheet's card, a namesake in another class, a newcomer, and two who are both in the list.
        e.Charger("Etudiant", colonnes,
            "8123456;BEN ALI;Sami;1re A\n08132457;ZIDI;Mona;1re A\n99;Abid;Eva;1re A\n98;Neuf;Ida;1re A\n08123458;Abid;Eva;1re B\n97;Abid;Eva;1re B");
        QCOMPARE(e.en_double, QStringList("2 : ZIDI Mona : 08132457 / 08123457"));
        e.Charger("Etudiant", {"CIN_Passeport", "Nom"}, "77;Zidi Mona");   // no class, and one column
        QCOMPARE(e.en_double.size(), 1);
    }

    // One teacher under two names could be in two places at once.
    void Un_Enseignant_N_A_Qu_Un_Nom()
    {
        Essai e;
        const Bilan bilan = e.Charger("Enseignant", {"Nom"}, "Ben  Salah \nBEN SALAH\nN’Guessan\nn'guessan\nBén-Salah\nC\nC+");
        QCOMPARE(Remarques(bilan), QStringList({"2 refused Nom", "4 refused Nom", "5 check Nom"}));
        QCOMPARE(e.Lire("SELECT `Nom` FROM `Enseignant` ORDER BY rowid"), "Ben Salah\nN'Guessan\nBén-Salah\nC\nC+");
        QCOMPARE(Remarques(e.Charger("Enseignant", {"Nom"}, "Bensalah\nAli")), QStringList{"1 check Nom"});
        e.base.Ecrire("UPDATE `Enseignant` SET `CIN`='01905850' WHERE `Nom`='Ali'");   // by his card, too: his record was corrected
        QCOMPARE(Remarques(e.Charger("Enseignant", {"Nom", "CIN"}, "Aly Ben Amor;1905850")), QStringList{"1 check Nom"});
        QCOMPARE(Remarques(e.Charger("Enseignant", {"Nom", "CIN"}, "Zidi;0\nMrad;0")), QStringList());
    }

    // They have one family name, and a session knows a teacher by his name alone.
    void Deux_Enseignants_D_Une_Famille_Y_Sont_Tous_Deux_data() { Serveur::Les_Deux_Bases(); }
    void Deux_Enseignants_D_Une_Famille_Y_Sont_Tous_Deux()
    {
        Essai e;
        const QStringList colonnes{"Nom", "Prénom"};
        const QString noms = "SELECT `Nom`, `Prénom` FROM `Enseignant` ORDER BY `Ident`";
        e.base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Prénom`) VALUES ('Ben Ali', 'Sami')");   // an older import has refused the others
        const QString liste = "BEN ALI;Mona\nBEN ALI;Sami\nBEN ALI;Mohamed\nZidi;Ida\nBenabderrahmane Chao;Ali\nBenabderrahmane Chao;Eva";
        for (const int ecrites : {5, 0}) {
            QCOMPARE(e.Charger("Enseignant", colonnes, liste).ecrites, ecrites);
            QCOMPARE(e.homonymes.size(), ecrites ? 4 : 0);
        }
        QCOMPARE(e.Lire(noms),
            "Ben Ali;Sami\nBEN ALI M.;Mona\nBEN ALI Mo.;Mohamed\nZidi;Ida\nBenabderrahmane C A.;Ali\nBenabderrahmane C E.;Eva");
        e.Charger("Enseignant", colonnes, "BEN ALI;Mohamed\nBEN ALI;Sami", true);
        QCOMPARE(e.Lire(noms), "BEN ALI;Sami\nBEN ALI Mo.;Mohamed");

        // Else their sessions would be nobody's: a list that has only one of them, and records without first names.
        e.Charger("Enseignant", colonnes, "BEN ALI;Mohamed");
        QCOMPARE(e.disparus, QStringList("BEN ALI"));
        for (const char* sans : {"Sami", "Mohamed"}) {
            e.base.Ecrire("UPDATE `Enseignant` SET `Prénom`=NULL WHERE `Prénom`=?", {sans});
            e.Charger("Enseignant", colonnes, "BEN ALI;Sami\nBEN ALI;Mohamed", true);
            QCOMPARE(e.disparus, QStringList());
            QCOMPARE(e.homonymes.size(), 1);
        }

        // Other lists have their whole names. One of teachers would enter them twice.
        e.base.Ecrire("UPDATE `Enseignant` SET `Nom_Ar`='بن علي', `Prénom_Ar`='محمد' WHERE `Prénom`='Mohamed'");
        e.Charger("Affectations", {"Nom", "Matière"}, "M. Ben Ali Sami;a\nMohamed BEN ALI;b\nBen Ali Mo.;c\nمحمد بن علي;d");
        QCOMPARE(e.Lire("SELECT `Nom` FROM `Affectations`"), "BEN ALI\nBEN ALI Mo.\nBEN ALI Mo.\nBEN ALI Mo.");
        QCOMPARE(Remarques(e.Charger("Enseignant", {"Nom"}, "Ben Ali Mohamed\nBen Ali Ida\nChérif Nabil")), QStringList{"1 check Nom"});
        for (const auto& [autre_liste, ecrites] :
            {std::pair{"Ben Ali;Ida\nCHÉRIF;Nabil", 0}, {"الزيدي;أحمد\nالزيدي;إيمان", 2}, {"الزيدي;احمد\nالزيدي;ايمان", 0}}) {
            QCOMPARE(e.Charger("Enseignant", colonnes, autre_liste).ecrites, ecrites);
            QCOMPARE(e.homonymes.size(), ecrites);
        }
        // Turned round, or another one.
        QCOMPARE(Remarques(e.Charger("Enseignant", colonnes, "Sami;Ben Ali")), QStringList{"1 check Nom"});

        // One column had no room for all of her name. The second time her record has her first name.
        e.Charger("Enseignant", {"Nom"}, "Benabderrahmane Nour El Houda", true);
        for (int fois = 0; fois < 2; ++fois)
            e.Charger("Enseignant", colonnes, "Benabderrahmane;Nour El Houda", true);
        QCOMPARE(e.Lire("SELECT `Nom` FROM `Enseignant`"), "Benabderrahmane Nour");
    }

    void Une_Civilite_N_Est_Pas_Du_Nom()
    {
        Essai e;
        e.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('Mme Sassi Ida')");
        e.Charger(
            "Enseignant", {"Nom"}, "M. BEN ALI Sami\nMme Zidi Mona\nالسيدة منى الزيدي\nMme Sassi Ida\nMrad\nPr. Abid Eva\nDr TRIKI Ali");
        QCOMPARE(e.Lire("SELECT `Nom`, `Situa` FROM `Enseignant` ORDER BY `Ident`"),
            "Mme Sassi Ida;\nBEN ALI Sami;Mr\nZidi Mona;Mme\nمنى الزيدي;Mme\nMrad;\nAbid Eva;\nTRIKI Ali;");
        e.base.Ecrire("UPDATE `Enseignant` SET `Situa`='Mme' WHERE `Nom`='Abid Eva'");   // which the next list doesn't tell either
        e.Charger("Enseignant", {"Nom"}, "Pr. Abid Eva\nDr TRIKI Ali\nالسيدة منى الزيدي", true);
        QCOMPARE(e.Lire("SELECT `Situa` FROM `Enseignant` ORDER BY `Ident`"), "Mme\nMme\n");
        e.Charger("Affectations", {"Nom"}, "السيدة منى الزيدي\nDr Abid Eva");
        QCOMPARE(e.Lire("SELECT `Nom` FROM `Affectations`"), "Abid Eva\nمنى الزيدي");
        for (const int ecrites : {3, 0})   // nothing else tells two of them apart
            QCOMPARE(e.Charger("Enseignant", {"Nom"}, "M. Abid\nMme Abid\nMme Neji").ecrites, ecrites);
        e.Charger("Enseignant", {"Nom"}, "Pr 1\nPr 2", true);
        QCOMPARE(e.Lire("SELECT `Nom` FROM `Enseignant`"), "Pr 1\nPr 2");
        e.Charger("Enseignant", {"Nom"}, "M Trabelsi\nS Trabelsi\nالسيد علي\nAbid", true);   // initials, and a family
        QCOMPARE(e.Lire("SELECT count(*) FROM `Enseignant` WHERE `Situa` IS NULL"), "4");
    }

    void Reconnait_Les_Noms_Arabes_data() { Serveur::Les_Deux_Bases(); }
    void Reconnait_Les_Noms_Arabes()
    {
        Essai e;
        e.Charger("Classe", {"Nom", "Nom_Ar"}, "GL1;قسم 1\nGL2;قسم 2\nGL3;قسم 2\nقسم 4;GL1");
        const Bilan bilan = e.Charger(
            "Etudiant", {"Nom", "CIN_Passeport", "Classe"}, "قسم 1;\u200F1\u061C;قسم ١\nB;2;قسم 2\nC;3;GL1\nD;4;قسم 9\nE;5;قسم 9");
        QCOMPARE(Remarques(bilan), QStringList({"2 check Classe", "4 check Classe"}));   // two classes bear the first name
        QCOMPARE(e.Lire("SELECT `Nom`, `Classe` FROM `Etudiant` ORDER BY `CIN_Passeport`"), "قسم 1;GL1\nB;قسم 2\nC;GL1\nD;قسم 9\nE;قسم 9");
        QCOMPARE(Remarques(e.Charger("Classe", {"Nom"}, "قسم 1\nقسم 5")), QStringList{"1 check Nom"});   // that is GL1

        // Offices write 1re, 1ère or 1ERE; but "L1-2" is another class than "L12", and all of "6ème" aren't in "6E".
        e.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('1re A'), ('L12'), ('6E'), ('5e'), ('4e-A')");
        QCOMPARE(Remarques(e.Charger(
                     "Etudiant", {"Nom", "CIN_Passeport", "Classe"}, "F;6;1ère A\nG;7;1ERE-A\nH;8;L1-2\nI;9;6ème\nJ;95;5ème\nK;96;4E-A")),
            QStringList({"3 check Classe", "4 check Classe"}));
        QCOMPARE(e.Lire("SELECT `Classe` FROM `Etudiant` WHERE `CIN_Passeport`>5 ORDER BY `CIN_Passeport`"),
            "1re A\n1re A\nL1-2\n6ème\n5e\n4e-A");

        // A class whose Arabic name was cut is known by what is left of it, and so is a pupil who comes again without his card.
        e.Charger("Classe", {"Nom", "Nom_Ar"}, "1S1;السنة الأولى ثانوي علوم");
        e.Charger("Etudiant", {"Nom", "CIN_Passeport", "Classe"}, "L;50;السنة الأولى ثانوي علوم");
        e.Charger("Etudiant", {"Nom", "CIN_Passeport#", "Classe"}, "L;السنة الأولى ثانوي علوم");
        QCOMPARE(e.Lire("SELECT `CIN_Passeport`, `Classe` FROM `Etudiant` WHERE `Nom`='L'"), "50;1S1");

        // Grades are written out in the lists of a ministry.
        e.base.Ecrire(
            "INSERT INTO `Grade` (`Titre`, `TitreL`) VALUES ('MA', 'Maître Assistant'), ('P1', 'Professeur'), ('P2', 'Professeur'), (NULL, 'Lecteur')");
        QCOMPARE(Remarques(e.Charger("Enseignant", {"Nom", "Grade"}, "A;Maître assistant\nB;ma\nC;Professeur\nD;Lecteur")),
            QStringList({"3 check Grade", "4 check Grade"}));
        QCOMPARE(e.Lire("SELECT `Grade` FROM `Enseignant` ORDER BY `Nom`"), "MA\nMA\nProfesseur\nLecteur");

        // So may departments, zones and semesters be.
        e.base.Ecrire("INSERT INTO `Département` (`Ident`, `Nom`) VALUES ('INF', 'Informatique')");
        QCOMPARE(Remarques(e.Charger("Enseignant", {"Nom", "Département", "Zone"}, "E;informatique;Zone 2")), QStringList());
        QCOMPARE(e.Lire("SELECT `Département`, `Zone` FROM `Enseignant` WHERE `Nom`='E'"), "INF;2");

        // Plans write names out.
        e.base.Ecrire("INSERT INTO `CatClasse` (`Nom`, `LibelléLong`) VALUES ('GL1', 'Génie logiciel, 1re année')");
        e.base.Ecrire(
            "INSERT INTO `Matière` (`Nom`, `Nom_Ar`, `Libellélong`, `Libellélong_Ar`) VALUES "
            "('Sécurité info', NULL, 'Sécurité des réseaux', 'أمن المعلومات'), ('Réseaux 1', '', 'Réseaux', 'شبكات'), ('Réseaux', 'شبكات', '', '')");
        QCOMPARE(Remarques(e.Charger("Pl_Etude", {"Module", "Catégorie=Génie logiciel, 1re année"},
                     "SECURITE DES RESEAUX\nأمن المعلومات\nRéseaux\nشبكات\nSécurité des réseaux 2")),
            QStringList("5 cut Module"));
        QCOMPARE(e.Lire("SELECT `Module`, `Catégorie` FROM `Pl_Etude` ORDER BY `Ident`"),
            "Sécurité info;GL1\nSécurité info;GL1\nRéseaux;GL1\nRéseaux;GL1\nSécurité des réseaux;GL1");

        // Who teaches what, in small letters. Where two records differ by case alone, the list tells which one it means.
        e.Charger("Matière", {"Nom", "Classe"}, "Algo;GL1\nDROIT;GL1\nDroit;GL2");
        e.base.Ecrire("INSERT INTO `Enseignant` (`Nom`) VALUES ('BOUZID')");
        e.base.Ecrire("INSERT INTO `Classe` (`Nom`) VALUES ('GL3 A'), ('GL3A')");
        QCOMPARE(Remarques(e.Charger("Affectations", {"Nom", "Matière", "Aff1"},
                     "Bouzid;algo;gl1\nbouzid;DROIT;gl1\nbouzid;Droit;gl٢\nbouzid;droit;GL3 a")),
            QStringList());
        QCOMPARE(e.Lire("SELECT `Nom`, `Matière`, `Aff1` FROM `Affectations` ORDER BY rowid"),
            "BOUZID;Algo;GL1\nBOUZID;DROIT;GL1\nBOUZID;Droit;GL2\nBOUZID;DROIT;GL3 A");

        // A column with several names, or the copy of one, has them as their records do.
        e.Charger("Présence", {"Nom", "Classe"}, "N’Diaye;GL1  \\GL2");
        e.Charger("Etud_Abs", {"Nom"}, "N’Diaye  A");
        QCOMPARE(
            e.Lire("SELECT `Nom`, `Classe` FROM `Présence` UNION SELECT `Nom`, NULL FROM `Etud_Abs`"), "N'Diaye;GL1 \\GL2\nN'Diaye A;");
    }

    void Remplace_Tout_Ou_Rien_data() { Serveur::Les_Deux_Bases(); }
    void Remplace_Tout_Ou_Rien()
    {
        Essai e;
        e.base.Ecrire("INSERT INTO `Enseignant` (`Ident`, `Nom`, `motpasse`) VALUES (7, 'Ali', 'garde'), (8, 'Parti', 'x')");
        e.base.Ecrire("INSERT INTO `Refus` (`Nom`, `Tranche`) VALUES ('Ali', 1), ('Parti', 1)");
        const QString tous = "SELECT `Nom`, `motpasse`, `Zone` FROM `Enseignant` ORDER BY rowid", avant = e.Lire(tous);
        QCOMPARE(e.Charger("Enseignant", {"Prénom"}, "sans nom", true).total, 2);
        QCOMPARE(e.Lire(tous), avant);

        if (!e.base.Sur_Serveur()) {   // a failure of the database in the middle of the rows
            e.base.Ecrire("CREATE TEMP TRIGGER panne BEFORE INSERT ON `Enseignant` WHEN new.Nom='Panne' BEGIN SELECT abs(-1 << 63); END");
            QVERIFY_THROWS_EXCEPTION(ErreurBase, e.Charger("Enseignant", {"Nom"}, "Neuf\nPanne", true));
            QCOMPARE(e.Lire(tous), avant);
        }

        QCOMPARE(Remarques(e.Charger("Enseignant", {"Nom", "Zone#"}, "Neuf\nAli\nAli", true)), QStringList{"3 refused Nom"});
        QCOMPARE(e.Lire(tous), "Ali;garde;1\nNeuf;;0");
        QCOMPARE(e.Lire("SELECT `Ident` FROM `Enseignant` WHERE `Nom`='Ali'"), "7");
        QCOMPARE(e.Lire("SELECT `Nom` FROM `Refus`"), "Ali");
        e.Charger("Enseignant", {"Nom"}, "Ali\nParti", true);   // who comes back so has lost his refusal: only an older copy has it
        if (!e.base.Sur_Serveur())
            QCOMPARE(Compter(Base::Fichier(e.banc.Chemin("Backup/Brox_000.mdb")), "Refus"), 2);

        e.Charger("Tranche", {"Ident", "Tranche"}, "1;Automne\n3;Printemps", true);   // known by a number
        QCOMPARE(e.disparus, QStringList{"2"});
    }

    // Marks hang on the record's number, absences on the card, which a list without cards can't tell.
    void Des_Eleves_Sans_Carte_Restent_Les_Memes_data() { Serveur::Les_Deux_Bases(); }
    void Des_Eleves_Sans_Carte_Restent_Les_Memes()
    {
        Essai e;
        e.Charger("Classe", {"Nom", "Nom_Ar"}, "GL1;قسم 1\nGL2;قسم 2");
        const QStringList colonnes{"Nom", "Prénom", "Classe", "CIN_Passeport#"};
        const QString sans_99 = "Béji;Zoé;GL1\nSeul;;GL1\nBEJI;ZOÉ;GL1";   // "Valider" refuses it, tells to type 99, and then takes it
        e.Charger("Etudiant", colonnes.mid(0, 3), sans_99);
        QCOMPARE(e.en_double, QStringList{"3 : BEJI ZOÉ"});
        e.Charger("Etudiant", {"", "", "Classe"}, sans_99);
        QCOMPARE(e.en_double, QStringList());   // nobody has a name yet
        QCOMPARE(e.Charger("Etudiant", colonnes, "Parti;P;GL1\nAli;A;GL1\nAli;A;GL1\nAli;A;GL2\nSeul;;GL2").ecrites, 5);
        QCOMPARE(e.en_double, QStringList{"3 : Ali A"});
        e.base.Ecrire("UPDATE `Etudiant` SET `MotPasse`=`Ident`");
        e.base.Ecrire("INSERT INTO `Etud_Abs` (`Ident`, `Nom`) VALUES ('5', 'Ancien')");   // who left last year
        const QString siens = "SELECT `Nom`, `Classe`, `CIN_Passeport`, `MotPasse`, `Ident`=`MotPasse` FROM `Etudiant` ORDER BY `Ident`";
        const QString avant = e.Lire(siens);
        QCOMPARE(Remarques(e.Charger("Etudiant", colonnes, "seul;;GL2\nAli;A;قسم 1")),
            QStringList({"1 refused CIN_Passeport", "2 refused CIN_Passeport"}));
        QCOMPARE(e.Lire(siens), avant);

        QCOMPARE(e.Charger("Etudiant", colonnes, "Neuf;N;GL1\nSeul;;قسم 2\nAli;A;GL2\nAli;A;GL1\nAli;A;GL1", true).ecrites, 5);
        QCOMPARE(e.disparus, QStringList{"Parti P (0)"});
        QCOMPARE(e.Lire(siens), avant.section('\n', 1) + "\nNeuf;GL1;6;;");

        e.Charger("Etudiant", colonnes, "Ali;A;GL1\nSeul;;GL2", true);   // which of the two has left?
        QCOMPARE(e.disparus.filter("Ali").size(), 3);
        QCOMPARE(e.Lire(siens), "Seul;GL2;4;5;1\nAli;GL1;7;;");

        // An older import had everybody twice: marks tell who is meant.
        e.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `Prénom`, `Classe`, `CIN_Passeport`) VALUES ('Seul', '', 'GL2', '8')");
        e.base.Ecrire("INSERT INTO `Notes` (`Ident`, `Id_Et`, `Matiere`) VALUES (1, 5, 'Analyse')");
        e.Charger("Etudiant", colonnes, "Seul;;GL2\nAli;A;GL1", true);
        QCOMPARE(e.disparus, QStringList{"Seul (8)"});
        QCOMPARE(e.Lire(siens), "Seul;GL2;4;5;1\nAli;GL1;7;;");
    }

    // A second row would hide the exam from who enters marks, and count the subject twice on the report card.
    void Un_Eleve_A_Ses_Notes_D_Une_Matiere_Une_Fois_data() { Serveur::Les_Deux_Bases(); }
    void Un_Eleve_A_Ses_Notes_D_Une_Matiere_Une_Fois()
    {
        Essai e;
        const auto noter = [&](const char* epreuve, const char* notes) {
            return Remarques(e.Charger("Notes", {"Id_Et", epreuve, "Ident=1", "Matiere=Analyse"}, notes));
        };
        QCOMPARE(noter("Test", "1;10\n2;11"), QStringList());
        QCOMPARE(noter("EX", "2;9\n3;12\n3;13"), QStringList({"1 refused Id_Et", "3 refused Id_Et"}));
        const QString notes = "SELECT `Id_Et`, `Test`, `EX` FROM `Notes` ORDER BY `Id_N`";
        QCOMPARE(e.Lire(notes), "1;10;\n2;11;\n3;;12");

        // Who has two since an older import, and is read back and replaced, loses no mark.
        e.base.Ecrire("INSERT INTO `Notes` (`Ident`, `Id_Et`, `Matiere`, `EX`) VALUES (1, 1, 'Analyse', 14)");
        const Bilan bilan
            = e.Charger("Notes", {"Id_Et", "Test", "EX", "Ident=1", "Matiere=Analyse"}, "1;10;\n1;;14\n1;;15\n2;11;\n2;;9", true);
        QCOMPARE(Remarques(bilan), QStringList({"3 refused Id_Et", "5 refused Id_Et"}));
        QCOMPARE(e.Lire(notes), "1;10;\n1;;14\n2;11;");
        QCOMPARE(noter("DS", "4;20\n5;125"), QStringList{"2 ignored DS"});
    }

    // A card, or no semester: the summary said "imported", and nobody had these marks.
    void Des_Notes_De_Personne_Sont_Nommees()
    {
        Essai e;
        e.Charger("Etudiant", {"Nom", "CIN_Passeport"}, "Ali;08123456\nSeul;53653599074");
        QCOMPARE(Remarques(e.Charger("Notes", {"Id_Et", "EX", "Ident=1", "Matiere=Analyse"}, "1;10\n08123456;9\n53653599074;8")),
            QStringList({"2 check Id_Et", "3 refused Id_Et"}));
        QCOMPARE(Remarques(e.Charger("Notes", {"Id_Et", "EX", "Matiere=Droit"}, "1;10")), QStringList{"1 refused Ident"});
        QCOMPARE(Remarques(e.Charger("Notes", {"Ident", "Id_Et", "EX", "Matiere=Droit"}, "1;1;10\n7;2;9")), QStringList{"2 check Ident"});
    }

    void Un_Nom_Ecrit_Autrement_Garde_Sa_Carte()
    {
        Essai e;
        const QStringList colonnes{"Nom", "Prénom", "CIN_Passeport#"};
        const QString cartes = "SELECT `Prénom`, `CIN_Passeport` FROM `Etudiant` ORDER BY `Ident`";
        e.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `Prénom`, `CIN_Passeport`) VALUES ('Trabelsi', 'Héla', '7'), "
                      "('Sassi', 'Benabderrahmane Male', '8'), ('Ben Hadj Abdelkader', NULL, '9')");
        const QString liste = "TRABELSI;Hela\nSassi Benabderrahmane;Malek\n";
        e.Charger("Etudiant", colonnes, liste + "Ben Hadj Abdelkader;Oussama\nBen Hadj Abdelkader;Ibtissem", true);
        QCOMPARE(e.Lire(cartes), "Hela;7\nMalek;8\nOussama;3\nIbtissem;4");   // whose was 9?

        // An older import had everybody twice: absences tell who is meant.
        e.base.Ecrire("UPDATE `Etudiant` SET `Nom`='Trabelsi', `Prénom`='Hela'");
        e.base.Ecrire("INSERT INTO `Etud_Abs` (`Ident`, `Nom`) VALUES ('4', 'Trabelsi')");
        e.Charger("Etudiant", colonnes, "Trabelsi;Hela", true);
        QCOMPARE(e.Lire(cartes), "Hela;4");

        e.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `Prénom`, `CIN_Passeport`) VALUES ('Ould Mohamed Lamine', 'Ali', '6'), "
                      "('Ould Cheikh Sidi Moh', 'Abdelkader', '7')");
        e.Charger("Etudiant", colonnes,
            "Ould Mohamed Lamine;Mohamed Ali\nOuld-Cheikh-Sidi-Mohamed Sara;\nOuld-Cheikh-Sidi-Mohamed Abdelkader;", true);
        QCOMPARE(e.Lire(cartes), ";7\nMohamed Ali;3\n;5");   // a brother, the same, and a sister

        // Twice in the list, once with his telephone.
        e.Charger("Etudiant", {"Nom", "Prénom", "Tél", "CIN_Passeport#"},
            "Ould Mohamed Lamine;Mohamed Ali;22333444\nOuld Mohamed Lamine;Mohamed Ali;", true);
        QCOMPARE(e.disparus.filter("(3)"), QStringList());
    }

    // Lists of another origin may write the first name first.
    void Un_Nom_Retourne_Garde_Sa_Carte_data() { Serveur::Les_Deux_Bases(); }
    void Un_Nom_Retourne_Garde_Sa_Carte()
    {
        Essai e;
        const QString cartes = "SELECT `CIN_Passeport`, `Nom`, `Prénom` FROM `Etudiant` ORDER BY `CIN_Passeport`+0";
        e.Charger("Etudiant", {"Nom", "CIN_Passeport#"},
            "Amel Trabelsi\nNour El Houda Sassi\nمحمد بن عبد الله الطرابلسي\nAli Ben Salah\nEva\nMohamed Ahmed\nAhmed Mohamed\nZoé Abid\n"
            "Ida Zidi\nMona Triki");
        const QStringList colonnes{"Nom", "Prénom", "CIN_Passeport#"};
        e.Charger("Etudiant", colonnes,
            "Mohamed;Ahmed\nAhmed;Mohamed\nBen Salah;Ali\nSASSI;Nour El Houda\nTrabelsi;Amel\nالطرابلسي;محمد بن عبد الله\nEva;\nAbid;Zoe\n"
            "Zidi;Ida\nDridi;Mona",
            true);
        QCOMPARE(e.disparus, QStringList{"Mona Triki (9)"});
        QCOMPARE(e.renommes, QStringList());
        QCOMPARE(e.Lire(cartes),
            "0;Trabelsi;Amel\n1;SASSI;Nour El Houda\n2;الطرابلسي;محمد بن عبد الله\n3;Ben Salah;Ali\n4;Eva;\n5;Ahmed;Mohamed\n"
            "6;Mohamed;Ahmed\n7;Abid;Zoe\n8;Zidi;Ida\n10;Dridi;Mona");

        // In other lists it is somebody else.
        e.Charger("Etudiant", colonnes, "Mohamed;Ahmed\nBen Salah;Ali\nTrabelsi;Amel\nIda;Zidi\nEva;", true);
        e.Charger("Etudiant", colonnes, "Ahmed;Mohamed\nBen Salah;Ali\nTrabelsi;Amel\nIda;Zidi\nEva;", true);
        QCOMPARE(e.Lire(cartes), "0;Trabelsi;Amel\n3;Ben Salah;Ali\n4;Eva;\n5;Ahmed;Mohamed\n11;Ida;Zidi");
    }

    // The cards of a lycée were too long once.
    void Qui_Etait_Numerote_Recoit_Sa_Carte_data() { Serveur::Les_Deux_Bases(); }
    void Qui_Etait_Numerote_Recoit_Sa_Carte()
    {
        Essai e;
        const QStringList colonnes{"Nom", "Prénom", "Classe", "CIN_Passeport"};
        e.Charger("Etudiant", {"Nom", "Prénom", "Classe", "CIN_Passeport#"},
            "Abid;Eva;1S1\nSassi;Omar;1S1\nZidi;Ali;1S2\nZidi;Ali;1S1\nMrad;Ida;1S2\nMrad;Ida;1S2");
        e.base.Ecrire("INSERT INTO `Notes` (`Ident`, `Id_Et`, `Matiere`, `EX`) SELECT 1, `Ident`, 'Maths', 10+`Ident` FROM `Etudiant`");
        e.base.Ecrire("INSERT INTO `Etud_Abs` (`Ident`, `Nom`, `Classe`) SELECT `CIN_Passeport`, `Nom`, `Classe` FROM `Etudiant`");
        const QString liste = "Zidi;Ali;1S1;2010160050120234\nZidi;Ali;1S2;2010160050120233\nNeuf;Ida;1S1;2010160050120235\n"
                              "SASSI;Omar;1S1;2010160050120232\nSassi;Omar;1S1;2010160050120232\nMrad;Ida;1S2;2010160050120237\n"
                              "Mrad;Ida;1S2;2010160050120236";
        QCOMPARE(e.Charger("Etudiant", colonnes, liste).ecrites, 1);   // who is new
        e.Charger("Etudiant", colonnes, liste, true);
        QCOMPARE(e.disparus, QStringList({"Abid Eva (0)", "Mrad Ida (4)", "Mrad Ida (5)"}));   // nothing tells who is who
        QCOMPARE(
            e.Lire("SELECT `CIN_Passeport`, `EX`, (SELECT count(*) FROM `Etud_Abs` a WHERE a.`Ident`=e.`CIN_Passeport`) FROM `Etudiant` e "
                   "LEFT JOIN `Notes` n ON n.`Id_Et`=e.`Ident` ORDER BY 1"),
            "2010160050120232;12;1\n2010160050120233;13;1\n2010160050120234;14;1\n2010160050120235;;0\n2010160050120236;;0\n"
            "2010160050120237;;0");
    }

    // The office's own telephone numbers and groups, which the ministry's list does not have.
    void Un_Champ_Que_La_Liste_Ne_Donne_Pas_Est_Dit()
    {
        Essai e;
        e.Charger("Etudiant", {"Nom", "Prénom", "CIN_Passeport", "Classe", "Tél", "Groupe"}, "Ben Ali;Eva;1;GL1;22333444;2\nSeul;;2;GL1;;");
        e.Charger("Etudiant", {"Nom", "CIN_Passeport", "Tél", "Classe=GL2"}, "Ben Ali Eva;1;55666777");   // her first name is there
        QCOMPARE(e.vides, QStringList{"Groupe 1"});
        // Hers, although the list has one.
        e.Charger("Etudiant", {"Nom", "CIN_Passeport", "Classe", "Tél", "Groupe"}, "Ben Ali Eva;1;GL1;;2\nSeul;2;GL1;55666777;1");
        QCOMPARE(e.vides, QStringList{"Tél 1"});
        e.Charger("Pl_Etude", {"Module", "Durée", "Catégorie=GL1"}, "a;1h30");   // as every line without a duration
        e.Charger("Pl_Etude", {"Module", "Catégorie=GL1"}, "b");
        QCOMPARE(e.vides, QStringList());
        e.Charger("Salle", {"Nom"}, "A1");   // a lecture room, until somebody says otherwise
        e.Charger("Salle", {"Nom", "Nature"}, "A2;2");
        QCOMPARE(e.vides, QStringList());
        e.Charger("Salle", {"Nom"}, "A3");
        QCOMPARE(e.vides, QStringList{"Nature 1"});
        // That of a name which was cut, too.
        e.Charger("Salle", {"Nom", "Nature", "Places"}, "Laboratoire de physique;2;30\nA4;1;20", true);
        e.Charger("Salle", {"Nom", "Nature", "Places"}, "Laboratoire de physique;2;\nA4;1;20", true);
        QCOMPARE(e.vides, QStringList{"Places 1"});
        // Who comes back joined before this list.
        e.Charger("Enseignant", {"Nom", "Date_Entree"}, "Zidi;12/03/2010");
        e.Charger("Enseignant", {"Nom"}, "Zidi", true);
        QCOMPARE(e.vides, QStringList());
        e.Charger("Enseignant", {"Nom", "Date_Entree"}, "Abid;jadis\nZidi;", true);
        QCOMPARE(e.Lire("SELECT `Date_Entree` FROM `Enseignant` ORDER BY `Nom`"), "\n2010-03-12");
    }

    // A spreadsheet writes 08123456 as 8123456.
    void Une_Carte_Garde_Ses_Zeros_data() { Serveur::Les_Deux_Bases(); }
    void Une_Carte_Garde_Ses_Zeros()
    {
        Essai e;
        const QStringList colonnes{"CIN_Passeport", "Nom", "Prénom"};
        e.Charger("Etudiant", colonnes,
            "08123456;Trabelsi;Héla\n8123456;Baccar;Eva\n0071;Ben Abdelkader;Mohamed Amine\n072;Ben Hadj Abdelkader T;Zoé\n"
            "A07;Sassi;Ida\n08;Abid;Ali\n9;Dridi;Amel\n");
        e.base.Ecrire("UPDATE `Etudiant` SET `MotPasse`=`Ident`");
        const QString tous = "SELECT `CIN_Passeport`, `MotPasse`, `Ident`=`MotPasse` FROM `Etudiant` ORDER BY `Ident`",
                      avant = e.Lire(tous);
        const QString liste
            = "8123456;BACCAR;Eva\n8123456;TRABELSI;Hela\n71;Ben Abdelkader Mohamed Amine;\n72;Ben Hadj Abdelkader Trabelsi;Zoe\n";
        for (const bool effacer : {false, true}) {
            QCOMPARE(
                e.Charger("Etudiant", colonnes, liste + "A07;Sassi;Ida\n08;Abid;Ali\n9;Dridi;Amel\n", effacer).ecrites, effacer ? 7 : 0);
            QCOMPARE(e.disparus, QStringList());
            QCOMPARE(e.Lire(tous), avant);
        }

        // Another name or a letter: nobody gets the marks of somebody else.
        e.Charger("Etudiant", colonnes, liste + "7;Sassi;Ida\n8;Abidi;Zoé\n9;Dridi;Amel\n", true);
        QCOMPARE(e.disparus, QStringList({"Sassi Ida (A07)", "Abid Ali (08)"}));

        // An older import had them twice: marks, or a password, tell which of the two is meant.
        e.Charger("Etudiant", colonnes, "0071;Ben Abdelkader;Mohamed Amine\n072;Ben Hadj;Zoé\n075;Zidi;Mona", true);
        e.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `Prénom`, `CIN_Passeport`, `MotPasse`) VALUES "
                      "('Ben Abdelkader', 'Mohamed Amine', '71', NULL), ('Ben Hadj', 'Zoé', '72', NULL), ('Zidi', 'Mona', '75', 'x')");
        e.base.Ecrire(
            "INSERT INTO `Notes` (`Ident`, `Id_Et`, `Matiere`) SELECT 1, `Ident`, 'Analyse' FROM `Etudiant` WHERE `CIN_Passeport`='72'");
        e.base.Ecrire("UPDATE `Etudiant` SET `MotPasse`='y' WHERE `CIN_Passeport`='072'");
        e.base.Ecrire("INSERT INTO `Etud_Abs` (`Ident`, `Nom`) VALUES ('072', 'Ben Hadj')");
        e.Charger("Etudiant", colonnes, "71;Ben Abdelkader;Mohamed Amine\n072;Ben Hadj;Zoé\n75;Zidi;Mona", true);
        const QString cartes = "SELECT `CIN_Passeport` FROM `Etudiant` ORDER BY `Nom`, `Prénom`";
        QCOMPARE(e.Lire(cartes), "0071\n72\n75");
        QCOMPARE(e.Lire("SELECT `Ident` FROM `Etud_Abs`"), "72");
        e.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `Prénom`, `CIN_Passeport`) VALUES ('Ben Hadj', 'Zoé', '072')");
        e.base.Ecrire("UPDATE `Etud_Abs` SET `Ident`='072'");
        e.Charger("Etudiant", {"CIN_Passeport#", "Nom", "Prénom"}, "Ben Abdelkader;Mohamed Amine\nBen Hadj;Zoé\nZidi;Mona", true);
        QCOMPARE(e.Lire(cartes), "0071\n72\n75");
        QCOMPARE(e.Lire("SELECT `Ident` FROM `Etud_Abs`"), "72");

        // Stored without its zeros, a card gets them from the next list, unless he would lose what he has.
        e.Charger("Etudiant", colonnes, "72;Ben Hadj;Zoé\n73;Sassi;Ida\n74;Sassi;Nour\n75;Zidi;Mona", true);
        e.base.Ecrire(
            "INSERT INTO `Etud_Abs` (`Ident`, `Nom`, `Classe`, `Jour`, `HeureD`) VALUES ('73', 'Sassi', 'GL1', '2026-10-05', '08:00')");
        e.base.Ecrire("UPDATE `Etudiant` SET `MotPasse`='x' WHERE `CIN_Passeport`='75'");
        // A number that the spreadsheet has shortened is no card: the table stays as it is.
        for (const auto& [abregee, effacer] : {std::pair{"2,1E+11", true}, {"8.12E+06", false}, {"####", true},
                 {"212000000000;Sassi;Ida\n212000000000", true}, {"2010160050120230;Sassi;Ida\n2010160050120230", true}})
            QVERIFY_THROWS_EXCEPTION(
                Erreur, e.Charger("Etudiant", colonnes, QString("T123456;Zidi;Mona\n%1;Ben Hadj;Zoé").arg(abregee), effacer));
        QCOMPARE(e.Lire(cartes), "72\n73\n74\n75");
        const QString zeros = "072;Ben Hadj;Zoé\n073;Sassi;Ida\n074;Sassi;Nour\n0073;Triki;Ali\n075;Zidi;Mona";
        QCOMPARE(e.Charger("Etudiant", colonnes, zeros).ecrites, 1);   // nobody is there twice
        e.Charger("Etudiant", colonnes, zeros, true);
        QCOMPARE(e.disparus, QStringList());
        QCOMPARE(e.Lire(cartes), "72\n73\n074\n0073\n75");
        e.Charger("Etudiant", colonnes, "74;Nour;Sassi", true);
        QCOMPARE(e.Lire(cartes), "074");

        e.Charger("Etudiant", colonnes, "74;النوري;نور", true);   // the next list is in Arabic
        QCOMPARE(e.disparus, QStringList());

        // Shown as amounts, they are still cards; "2.00" beside "2.01" is none.
        e.base.Ecrire("UPDATE `Etudiant` SET `CIN_Passeport`='8 123 074,00', `MotPasse`='x'");
        for (const char* texte : {"8123074;Sessi;Nora\n9123075;Zidi;Mona", "8,123,074.00;Sassi;Nour\n٩٬١٢٣٬٠٧٥٫٠٠;Triki;Eva",
                 "8\u202F123\u202F074,00;Sassi;Nour\n9\u00A0123\u00A0075,00;Triki;Eva"}) {
            e.Charger("Etudiant", colonnes, texte, true);
            QCOMPARE(e.disparus, QStringList());
            QCOMPARE(e.Lire(cartes), "8 123 074,00\n9123075");
        }
        e.Charger("Etudiant", colonnes, "2.00;Sassi;Nour\n2.01;Zidi;Mona", true);
        QCOMPARE(e.Lire(cartes), "2.00\n2.01");
    }

    // Some ministries number their pupils with 16 digits. Earlier versions kept 15 of them, and so does a spreadsheet.
    void Une_Longue_Carte_Reste_Entiere_data() { Serveur::Les_Deux_Bases(); }
    void Une_Longue_Carte_Reste_Entiere()
    {
        Essai e;
        const QStringList colonnes{"CIN_Passeport", "Nom", "Prénom"};
        const QString cartes = "SELECT `CIN_Passeport`, `MotPasse` FROM `Etudiant` ORDER BY `Nom`, `Prénom`";
        e.base.Ecrire(
            "INSERT INTO `Etudiant` (`CIN_Passeport`, `Nom`, `Prénom`, `MotPasse`) VALUES ('201016005012023', 'Abid', 'Ali', 'a'), "
            "('201016005012024', 'Sassi', 'Ida', 's'), ('201016005012025', 'Zidi', 'Mona', NULL), ('201016005012026', 'Parti', 'Sami', 'p'), "
            "('201016005012027', 'Ben Amor', 'Ines', 'b')");
        const QString liste
            = "2010160050120230;Abid;Alia\n2010160050120231;Ali;Abid\n2010160050120232;Triki;Eva\n٢٠١٠١٦٠٠٥٠١٢٠٢٤١;Sassi;Aïda Zohra\n"
              "2010160050120255;Zidi;Mona\n2010160050120261;Neji;Omar\n2010160050120271;بن عمر;إيناس";
        e.Charger("Etudiant", colonnes, liste, true);   // whole as soon as nothing would be lost
        QCOMPARE(e.Lire(cartes),
            "2010160050120230;\n201016005012023;a\n2010160050120261;\n201016005012024;s\n2010160050120232;\n2010160050120255;\n"
            "2010160050120271;");
        QCOMPARE(e.Charger("Etudiant", colonnes, liste).ecrites, 0);
        QCOMPARE(e.Charger("Etudiant", colonnes, "2010160050120239;Dridi;Amel").ecrites, 1);   // a newcomer

        // Where all numbers lie apart, 15 digits are enough.
        e.base.Ecrire("UPDATE `Etudiant` SET `MotPasse`='z' WHERE `Nom`='Zidi'");
        e.Charger("Etudiant", colonnes, "2010160050120231;Abid;Aly\n2010160050120250;Zidi;Mona\n2010160050120260;Sassi;Ida", true);
        QCOMPARE(e.Lire(cartes), "201016005012023;a\n2010160050120260;\n2010160050120255;z");
        // But a whole card is another's, and in other letters he may be a newcomer: the question names who loses his record.
        e.Charger("Etudiant", colonnes, "2010160050120257;Zidi;Mona\n2010160050120231;الدريدي;أمل", true);
        QCOMPARE(e.disparus.size(), 3);
        QCOMPARE(e.Lire(cartes), "2010160050120257;\n2010160050120231;");
    }

    // Subjects and teachers are known by their names, pupils by their cards.
    void Deux_Etudiants_Gardent_Leurs_Notes_Sous_Un_Nom_Coupe()
    {
        Essai e;
        const QStringList colonnes{"CIN_Passeport", "Nom", "Prénom"};
        e.Charger("Etudiant", colonnes, "1E5;Benabderrahmane;Mohamed Amine\n2;Benabderrahmane;Mohamed Ali");
        e.base.Ecrire("INSERT INTO `Notes` (`Ident`, `Id_Et`, `Matiere`) SELECT 1, `Ident`, 'Analyse' FROM `Etudiant`");
        const Bilan bilan = e.Charger("Etudiant", colonnes, "1E5;Benabderrahmane Mohamed;Amine\n2;Benabderrahmane Mohand;Ali", true);
        QCOMPARE(Remarques(bilan), QStringList({"1 check Nom", "2 check Nom"}));
        QCOMPARE(e.Lire("SELECT `CIN_Passeport` FROM `Etudiant` WHERE `Ident` IN (SELECT `Id_Et` FROM `Notes`)"), "1E5\n2");
    }

    void Les_Absences_Suivent_Un_Nom_Corrige_Dans_La_Liste_data() { Serveur::Les_Deux_Bases(); }
    void Les_Absences_Suivent_Un_Nom_Corrige_Dans_La_Liste()
    {
        Essai e;
        e.Charger("Etudiant", {"CIN_Passeport", "Nom"}, "101;Saidi Lina\n102;Bouzidi Riad");
        e.base.Ecrire("INSERT INTO `Etud_Abs` (`Ident`, `Nom`, `Classe`) VALUES ('101', 'Saidi Lina', NULL), ('9', 'Parti', 'GL1'), "
                      "('102', '102', '102')");   // a class that did not come stands there like a pupil
        e.Charger("Etudiant", {"CIN_Passeport", "Nom", "Prénom"}, "101;Saïdi;Lina\n102;Bouzidi;Riadh", true);
        QCOMPARE(e.Lire("SELECT `Nom`, `Prénom` FROM `Etud_Abs` ORDER BY `Ref`"), "Saïdi;Lina\nParti;\n102;");
    }

    void Un_Nom_Entier_N_Est_Pas_Coupe_data() { Serveur::Les_Deux_Bases(); }
    void Un_Nom_Entier_N_Est_Pas_Coupe()
    {
        Essai e;
        const QString tous = "SELECT `Nom`, `Prénom`, `CIN_Passeport` FROM `Etudiant` ORDER BY `Ident`",
                      liste = "Benabderrahmane Mohamed Amine\nBenabderrahmane Asma\nTrabelsi Nour El Houda\nمحمد بن عبد الله الطرابلسي\n"
                              "Ndèye Fatou DIOP",
                      entiers = "Benabderrahmane;Mohamed Amine;0\nBenabderrahmane;Asma;1\nTrabelsi Nour;El Houda;2\n"
                                "محمد بن عبد الله;الطرابلسي;3\nNdèye Fatou DIOP;;4";
        QCOMPARE(e.Charger("Etudiant", {"Nom", "CIN_Passeport#"}, liste).remarques.size(), 0u);
        QCOMPARE(e.Lire(tous), entiers);

        // Who is known by his name keeps his card, also when an older version had cut it, or the next list gives the first names apart.
        e.base.Ecrire("UPDATE `Etudiant` SET `Nom`='Benabderrahmane Moha', `Prénom`=NULL, `CIN_Passeport`='7' WHERE `CIN_Passeport`='0'");
        const QString gardes = QString(entiers).replace("Amine;0", "Amine;7");
        e.Charger("Etudiant", {"Nom", "CIN_Passeport#"}, liste, true);
        QCOMPARE(e.Lire(tous), gardes);
        e.Charger("Etudiant", {"Nom", "Prénom", "CIN_Passeport#"}, QString(gardes).replace(";;", ";").replace(" DIOP", ";DIOP"), true);
        QCOMPARE(e.Lire(tous), QString(gardes).replace(" DIOP;", ";DIOP"));

        // So does who stays when the long names have left.
        e.Charger("Etudiant", {"Nom", "CIN_Passeport#"}, "Ndèye Fatou DIOP\nBenabderrahmane Asma", true);
        QCOMPARE(e.Lire(tous), "Benabderrahmane Asma;;1\nNdèye Fatou DIOP;;4");
    }

    void Hache_Les_Mots_De_Passe_data() { Serveur::Les_Deux_Bases(); }
    void Hache_Les_Mots_De_Passe()
    {
        Essai e;
        const QStringList colonnes{"Nom", "CIN_Passeport", "MotPasse"};
        const QString texte = "A;1;l'été\nB;2;\nC;3;secret";
        QList<int> vues;
        const Bilan arrete = e.Charger("Etudiant", colonnes, texte, false, [&](int total, int ligne) {
            vues << total << ligne;
            return ligne == 1;
        });
        QVERIFY(arrete.arrete);
        QCOMPARE(vues, QList({2, 1, 2, 3}));
        QCOMPARE(Compter(e.base, "`Etudiant`"), 0);

        QCOMPARE(e.Charger("Etudiant", colonnes, texte).ecrites, 3);
        const QStringList stockes = e.Lire("SELECT `MotPasse` FROM `Etudiant` ORDER BY rowid").split('\n');
        QVERIFY(stockes[0].startsWith("$argon2") && MotDePasse::Verifier("l'été", stockes[0]));
        QCOMPARE(stockes[1], "");
        QVERIFY(!Cible(e.contexte, "Etudiant").Relire()[0].champs.join("").contains("argon"));
    }

    // Between the user's consent and the deletion lie minutes, while passwords are hashed.
    void N_Efface_Pas_Ce_Qu_Un_Autre_Poste_Vient_De_Changer()
    {
        Essai e;
        e.base.Ecrire("INSERT INTO `Etudiant` (`Nom`, `Prénom`, `CIN_Passeport`) VALUES ('Trabelsi', 'Amel', '0123')");
        Base autre = Base::Fichier(e.banc.Chemin("Brox.mdb"));
        const Bilan bilan = e.Charger("Etudiant", {"Nom", "CIN_Passeport", "MotPasse"}, "A;1;secret", true,
            [&](int, int) { return autre.Ecrire("UPDATE `Etudiant` SET `Classe`='GL1'") > 0; });
        QCOMPARE(bilan.changes, QStringList{"Trabelsi Amel (0123)"});
        QCOMPARE(e.Lire("SELECT `Nom`, `Classe` FROM `Etudiant`"), "Trabelsi;GL1");
    }

    void Le_Classeur_Garde_Les_Textes()
    {
        const Banc banc;
        Fichiers::Ecrire_Texte(banc.Chemin("liste.txt"), "007\t=1+1\t10,5\t\tعلي\t\r\n12345678901234567890\t\"a\t3\t\r\n");
        const QString classeur = banc.Chemin("liste.xls");
        QCOMPARE(classeur, banc.Chemin("liste.xls"));
        Texte_Vers_Classeur(banc.Chemin("liste.txt"), classeur);
        const Classeur::Lignes lues = Classeur(classeur).Lire();
        QCOMPARE(lues[0].mid(0, 3) + lues[0].mid(4), QVariantList({"007", "=1+1", 10.5, "علي"}));
        QCOMPARE(lues[1].mid(0, 3), QVariantList({"12345678901234567890", "\"a", 3.0}));
    }

    // A script stands in for the office's starter: a suite with windows is not among the packages of the tests.
    void La_Suite_Ouverte_Finit_Avec_Nous()
    {
        const Banc banc;
        Fichiers::Ecrire(banc.Chemin("soffice"), "#!/bin/sh\nsleep 60 &\necho \"$! $*\" > \"$0.vu\"\nwait\n");
        QFile::setPermissions(banc.Chemin("soffice"), QFile::ReadOwner | QFile::ExeOwner);
        const auto rendre = qScopeGuard([chemins = qgetenv("PATH")] { qputenv("PATH", chemins); });
        qputenv("PATH", banc.Chemin({}).toUtf8() + ':' + qgetenv("PATH"));

        auto suite = std::make_unique<Visionneuse>();
        QVERIFY(!suite->Montrer(banc.Chemin("Brox.mdb"), Visionneuse::Tableur));
        Fichiers::Ecrire(banc.Chemin("libvclplug_genlo.so"), {});
        QVERIFY(suite->Montrer(banc.Chemin("Brox.mdb"), Visionneuse::Tableur));
        QTRY_VERIFY(QFileInfo(banc.Chemin("soffice.vu")).size() > 0);
        const QString vu = Fichiers::Lire_Texte(banc.Chemin("soffice.vu")).trimmed();
        QVERIFY(vu.contains("-env:UserInstallation=") && vu.endsWith(banc.Chemin("Brox.mdb")));
        const QString enfant = "/proc/" + vu.section(' ', 0, 0) + "/cwd";
        QVERIFY(QFileInfo::exists(enfant));
        suite.reset();
        QTRY_VERIFY(!QFileInfo::exists(enfant));
    }
};

ESSAI(TestImportLignes)
#include "test_import_lignes.moc"
