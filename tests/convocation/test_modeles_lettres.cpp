// The shipped templates, filled with what the main program really hands over; and the office suite, in which schools edit them.

#include "convocation/main/Modele.h"
#include "convocation/main/Tirage.h"
#include "convocation/rtf/Composition.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/convocation/Courriers.h"
#include "tests/convocation/Exemples.h"
#include "tests/school/Annee.h"
#include "tests/school/Difficile.h"
#include "tests/school/Ecole.h"
#include "common/school/Horaires.h"
#include "timetable/reports/Bilans.h"
#include "timetable/reports/Lettres.h"
#include "timetable/reports/NotesAbsences.h"
#include "tests/Pdf.h"

#include <QRegularExpression>

using namespace Convocation;

namespace
{
struct Institut : Banc
{
    Institut()
    {
        Ouvrir(contexte);
        Ecole{.classes = 4, .salles = 8, .enseignants = 8, .seances_par_classe = 18, .tranches = 1}.Remplir(contexte.base);
        Vivre_Une_Annee(contexte.base);
        contexte.base.Ecrire("UPDATE `Emplois` SET `TypeS1`=8 WHERE rowid % 7=0");
        Courriers::Installer();
    }

    QStringList Lignes(const QString& modele, bool arabe)
    {
        const PeriodeNotes periode{{2026, 9, 1}, {2027, 6, 30}};
        const NotesAbsences notes{.periode = periode, .deux_colonnes = modele.contains('2')};
        const Semestre semestre(contexte.base, 1);
        Semaine semaine;
        Horaires::Charger_Grille(contexte.base, semaine);
        for (int jour = 0; jour < Semaine::jours; ++jour)
            semaine.dates[size_t(jour)] = QDate(2026, 11, 2 + jour);
        const QStringList matieres = Matieres_Questionnaire(semestre, "GL1 A");
        if (modele.startsWith("Notes"))
            return Lettres::Extraire_Page_Rapport(notes.Notes_Classe(contexte, "GL1 A"), 30).page;
        if (modele.startsWith("Abscence"))
            return Lettres::Extraire_Page_Rapport(notes.Notes_Enseignant(contexte, "Haddad", "M. Haddad"), 30).page;
        if (modele.startsWith("Options"))
            return Lettres::Cours_Optionnels(contexte, semestre, contexte.noms.Categorie_Classe("GL1 A"));
        if (modele.startsWith("Questionnaire"))
            return matieres + matieres + matieres + matieres;
        if (!modele.startsWith("Bilan"))
            return Courriers::Convocation("Haddad", 5).lignes;
        const bool presences = modele.contains("Ens");
        const QStringList bilan = presences
            ? Bilans::Rapport_Presences(contexte.textes, semaine, Bilans::Compter_Presences(contexte.base, semestre, semaine, {}))
            : Bilans::Bilan_Absences_Etudiants(contexte, semaine);
        return Lettres::Extraire_Page_Bilan(bilan, semaine.Nb_Lignes(), presences, arabe).page;
    }

    Remise Remettre(const QString& modele)
    {
        const bool arabe = modele.contains("_ar");
        contexte.textes.langue = arabe ? Langue::Arabe : Langue::Francais;
        return {.modele = modele, .titre = "GL1 A", .lignes = Lignes(modele, arabe)};
    }

    // Opens files in the office suite and saves them into a folder.
    void Convertir(const QStringList& chemins, const QString& format, const QString& dossier) const
    {
        static const QTemporaryDir profil;   // making one is most of the time
        Lancer_Outil("soffice",
            QStringList{"-env:UserInstallation=file://" + profil.path(), "--headless", "--convert-to", format, "--outdir", Chemin(dossier)}
                + chemins);
    }

    Contexte contexte;
};

// Nor the mark that holds the full stop of a Latin name at its end.
QString Sans_Blancs(const Lettre& lettre)
{
    return Texte_De(lettre).remove(' ').remove(QChar(0x200E)).trimmed();
}

// What shows on paper of a letter's shape.
QString Allure(const Lettre& lettre)
{
    QString allure;
    for (const Bloc& bloc : lettre) {
        if (const auto* rangee = std::get_if<Rangee>(&bloc))
            for (const auto& cellule : rangee->cellules)
                allure += QStringLiteral("[%1 %2 %3]")
                              .arg(rangee->de_droite)
                              .arg(cellule.traits[cellule.Bas].epaisseur > 0)
                              .arg(cellule.fond.name());
        for (const Paragraphe* p : Paragraphes(bloc))
            if (!p->Texte().trimmed().isEmpty())
                allure += QStringLiteral("(%1 %2 %3 %4)")
                              .arg(int(p->format.alignement))
                              .arg(p->format.de_droite)
                              .arg(p->morceaux[0].aspect.demi_points)
                              .arg(p->morceaux[0].aspect.gras);
        allure += '\n';
    }
    return allure.trimmed();
}
}

class TestModelesLettres : public QObject
{
    Q_OBJECT

private slots:
    // LETTRES_REMPLIES names a folder that gets each one as a PDF, to be looked at.
    void Chaque_Champ_Trouve_Sa_Cellule()
    {
        Institut institut;
        const QStringList modeles = Courriers::Suite().entryList({"*.rtf"});
        QCOMPARE(modeles.size(), 26);
        for (const QString& modele : modeles) {
            const Remise remise = institut.Remettre(modele);
            QVERIFY2(remise.lignes.size() > 1 && Est_Un_Modele(Charger_Modele(remise)), qPrintable(modele));
            QCOMPARE(Champs_Inconnus(Charger_Modele(remise)), {});
            const Lettre lettre = Faire_Lettre(institut.contexte, remise).lettre;
            const QString texte = Sans_Blancs(lettre);
            // A questionnaire is handed over with stored names, and shows those of its language.
            const auto montrer = [&](const QString& nom, Noms::Genre genre) {
                return modele.startsWith("Questionnaire") ? institut.contexte.noms.Traduire_Nom(nom, genre) : nom;
            };
            const QString classe = montrer("GL1 A", Noms::Classe).remove(' ');
            QVERIFY2(!texte.contains('[') && !texte.contains('\t') && texte.contains(classe), qPrintable(modele + '\n' + texte));
            for (const QString& ligne : remise.lignes) {
                const bool avec_genre = modele.contains(QRegularExpression("^(Notes|Abscence)[._]"));
                const QString champs = montrer(ligne.section('\t', avec_genre), Noms::Matiere).remove(' ').replace('\t', '|');
                QVERIFY2(texte.contains(champs), qPrintable(modele + ": " + champs));
            }
            const Page page = Imprimer_RTF(lettre);
            QVERIFY2(page.Nombre() <= (modele.startsWith("Questionnaire") ? 2 : 1), qPrintable(modele));
            if (qEnvironmentVariableIsSet("LETTRES_REMPLIES"))
                page.Enregistrer(qEnvironmentVariable("LETTRES_REMPLIES") + '/' + modele.chopped(3) + "pdf");
        }
    }

    // With eight sessions a day a summary takes several pages: each says whose it is, and has whole days, or whole levels of students.
    void Chaque_Page_Commence_Par_Son_Jour()
    {
        Institut institut;
        Rendre_Difficile(institut.contexte.base);
        Remise presences = institut.Remettre("Bilan_Abs_Ens.rtf"), absences = institut.Remettre("Bilan_Abs_Etu.rtf");
        absences.lignes = QStringList(absences.lignes).replaceInStrings("GL1", "Niveau").mid(0, 10);
        for (const QStringList niveau = absences.lignes; absences.lignes.size() < 120;)
            absences.lignes += niveau;
        for (const auto& [remise, titre, derniere] : {std::tuple{presences, "/11/2026", "Huitième"}, {absences, "Niveau", "Séance 8"}}) {
            const QByteArray pdf = Imprimer_RTF(Faire_Lettre(institut.contexte, remise).lettre, "GL1 A").En_Pdf("bilan");
            const QStringList pages = Lire_Pdf(pdf, "-layout").split('\f', Qt::SkipEmptyParts);
            QVERIFY(pages.size() > 1);
            for (const QString& page : pages)
                QVERIFY2(page.contains("GL1 A") && page.count(titre) > 0 && page.count(titre) == page.count(derniere), qPrintable(page));
        }
    }

    // The figures of the students' absences come in the order of the institution's week.
    void Les_Jours_Sont_Ceux_De_La_Semaine()
    {
        const Banc banc;
        Courriers::Installer();
        for (const auto& [modele, arabe, jours] :
            {std::tuple{"Bilan_Abs_Etu.rtf", false, "Séance|Samedi|Dimanche|Lundi|Mardi|Mercredi|Jeudi"},
                {"Bilan_Abs_Etu2_ar.rtf", true, "الخميس|الأربعاء|الثلاثاء|الإثنين|الأحد|السبت|الحصة"}}) {
            const Lettre lettre = Remplir_Modele(Charger_Modele({.modele = modele}), {.Arabe = arabe, .premier_jour = 6}).lettre;
            QVERIFY2(Texte_De(lettre).contains(jours), qPrintable(Texte_De(lettre)));
        }
    }

    void Un_Modele_Enregistre_Par_La_Suite_Bureautique_Sert_Encore()
    {
        Institut institut;
        const QStringList modeles{"convocation.rtf", "Notes.rtf", "Abscence2_ar.rtf", "Bilan_Abs_Ens_ar.rtf", "Questionnaire.rtf"};
        institut.Convertir(QStringList(modeles).replaceInStrings(QRegularExpression("^"), institut.Chemin("")), "rtf", "suite");
        for (const QString& modele : modeles) {
            Remise remise = institut.Remettre(modele);
            const Lettre notre = Faire_Lettre(institut.contexte, remise).lettre;
            remise.modele.prepend("suite/");
            const Lettre sienne = Faire_Lettre(institut.contexte, remise).lettre;
            QCOMPARE(Sans_Blancs(sienne).split('\n'), Sans_Blancs(notre).split('\n'));
            QCOMPARE(Allure(sienne).split('\n'), Allure(notre).split('\n'));
            QCOMPARE(Imprimer_RTF(sienne).Nombre(), Imprimer_RTF(notre).Nombre());
        }
    }

    // Whatever the number of duties, the signature stands on a page with some of them.
    void La_Signature_N_Est_Jamais_Seule()
    {
        const Institut institut;
        Remise remise = Courriers::Convocation("Haddad", 0);
        for (int missions = 1; missions <= 36; ++missions) {
            remise.lignes << QStringLiteral("Mission\tLundi  01/02/2027\t08:00\tGL1 A\tMatière\t1 H\tS 1");
            if (missions < 22)
                continue;
            const Page page = Imprimer_RTF(Faire_Lettre(institut.contexte, remise).lettre);
            const QString fin = Lire_Pdf(page.En_Pdf("lettre"), "-layout").split('\f', Qt::SkipEmptyParts).last();
            QVERIFY2(fin.contains("GL1 A") && fin.contains("La Direction"), qPrintable(QString::number(missions) + '\n' + fin));
        }
    }

    // What the end of a page cuts is drawn on both pages.
    void Aucune_Ligne_N_Est_Coupee()
    {
        const Institut institut;
        Remise remise = Courriers::Convocation("Haddad", 0);
        for (int i = 1; i <= 40; ++i)
            remise.lignes
                << "Mission\tLundi  01/02/2027\t08:00\tRT1 Renforcée Langue\tThermodynamique appliquée\t1 H\tGrand Amphithéâtre 3";
        const QString texte = Lire_Pdf(Imprimer_RTF(Faire_Lettre(institut.contexte, remise).lettre).En_Pdf("lettre"), "-layout");
        QVERIFY2(texte.count('\f') == 2 && texte.count("08:00") == 40 && texte.count("Amphithéâtre") == 40, qPrintable(texte));
    }

    void L_Entete_De_L_Ecole_Reste_Et_S_Imprime()
    {
        Institut institut;
        Remise remise = Courriers::Convocation("Haddad", 0);
        for (int i = 1; i <= 60; ++i)
            remise.lignes << "Mission " + QString::number(i);
        Fichiers::Ecrire(institut.Chemin("convocation.rtf"), Exemples::Rtf_A_Entete());
        const auto verifier = [&] {
            const QByteArray pdf = Imprimer_RTF(Faire_Lettre(institut.contexte, remise).lettre).En_Pdf("lettre");
            const QStringList pages = Lire_Pdf(pdf, "-layout").split('\f');
            QCOMPARE(pages.size() - 1, 2);
            const QString un = pages[0].simplified(), deux = pages[1].simplified();
            QVERIFY2(un.startsWith("Académie") && un.contains("Cher M. Haddad") && un.endsWith("Feuille 1/2"), qPrintable(un));
            QVERIFY2(deux.startsWith("Suite pour M. Haddad") && deux.endsWith("Mission 60 Fin Feuille 2/2"), qPrintable(deux));
            QVERIFY2((un + deux).count("Mission") == 60 && !(un + deux).contains('[') && !un.contains("Suite"), qPrintable(un + deux));
        };
        verifier();

        Enregistrer_Modele(remise, Relever(*Composer(Charger_Modele(remise))));
        verifier();
        Rtf::Papier papier;
        Rtf::Lire(Fichiers::Lire(institut.Chemin("convocation.rtf")), &papier);
        QVERIFY((papier == Rtf::Papier{.largeur = 12240, .hauteur = 15840, .gauche = 1134}));

        institut.Convertir({institut.Chemin("convocation.rtf")}, "rtf", "suite");
        remise.modele = "suite/convocation.rtf";
        verifier();
    }

    void La_Suite_Bureautique_Lit_Nos_Lettres()
    {
        Institut institut;
        Remise remise = Courriers::Convocation("Ben {Ali} \\par بن علي");
        Lettre lettre = Faire_Lettre(institut.contexte, remise).lettre;
        lettre.emplace_back(Paragraphe{.morceaux = {{"\uFFFC", {}, Objet::De_Image(Exemples::Image(), {1440, 720})}}});
        Fichiers::Ecrire(institut.Chemin("lettre.rtf"), Rtf::Ecrire(lettre));
        institut.Convertir({institut.Chemin("lettre.rtf")}, "fodt", "suite");

        const QString xml = QString::fromUtf8(Fichiers::Lire(institut.Chemin("suite/lettre.fodt"))).section("<office:body>", 1);
        QCOMPARE(xml.count("<table:table "), 2);
        QCOMPARE(xml.count("<table:table-cell "), 2 + 3 * 7);
        QCOMPARE(xml.count("<draw:image "), 1);
        const QString texte = QString(xml).remove(QRegularExpression("<[^>]*>"));
        QVERIFY(texte.contains("M. Ben {Ali} \\par بن علي") && texte.contains("Analyse 2") && texte.contains("Matière"));

        institut.Convertir({institut.Chemin("suite/lettre.fodt")}, "rtf", "suite");
        const Lettre revenue = Rtf::Lire(Fichiers::Lire(institut.Chemin("suite/lettre.rtf")));
        QCOMPARE(Sans_Blancs(revenue), Sans_Blancs(lettre));
        const Objet& image = *Paragraphes(revenue.back()).front()->morceaux.at(0).objet;
        QVERIFY(image.Image().pixelColor(0, 0) == Qt::red && std::abs(image.taille.width() - 1440) < 20);
    }
};

ESSAI(TestModelesLettres)
#include "test_modeles_lettres.moc"
