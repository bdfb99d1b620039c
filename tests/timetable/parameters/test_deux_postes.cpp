#include "common/output/Entete.h"
#include "common/output/Envoi.h"
#include "common/run/Cles.h"
#include "common/school/CalculCharges.h"
#include "common/tables/FichiersBase.h"
#include "report/plans/Bilan.h"
#include "tests/Essai.h"
#include "tests/Gestes.h"
#include "tests/Messagerie.h"
#include "tests/Modeles.h"
#include "tests/timetable/loads/Faculte.h"
#include "timetable/loads/ListeCharges.h"
#include "timetable/loads/TirageCharges.h"
#include "timetable/parameters/ActesBase.h"
#include "timetable/parameters/FenetreParametres.h"

// Another station of the same school, with a store of its own.
struct Poste
{
    explicit Poste(const Banc& banc)
    {
        const QByteArray avant = qgetenv("MIRVATE_REGLAGES");
        qputenv("MIRVATE_REGLAGES", banc.Chemin("autre").toUtf8());
        const auto retablir = qScopeGuard([&] { qputenv("MIRVATE_REGLAGES", avant); });
        Sources::Definir("MonBrox", banc.Chemin("Brox.mdb"));
        Reglages siens;
        siens.Ecrire(Cles::Methode, 3);
        siens.Ecrire(Cles::Nbr_Semaines, 12);
        siens.Ecrire(Cles::Taux_G, "5");
        siens.Ecrire(Cles::Mail_Port, "587");
        siens.Ecrire(Cles::Titre(Cles::Annee_Univ, Langue::Francais), "Année");
        contexte.emplace();
        banc.Ouvrir(*contexte);
    }
    std::optional<Contexte> contexte;
};

// A fee memo, a load list, the verdict on a student, the head of a page.
QStringList Produire(Contexte& contexte)
{
    const Intervalle dates{{2026, 9, 16}, {2026, 10, 14}};
    Charges charges(contexte);
    TirageCharges tirage(contexte, charges, {.bilan = dates});
    tirage.Tirer("Triki");
    QStringList tout;
    for (const QVariantList& ligne : Classeur(tirage.Dossier() + "/Triki.xlsx").Lire())
        for (const QVariant& valeur : ligne)
            tout << valeur.toString();
    tout << ListeCharges::Lister_Charges(contexte, charges, {"Triki"}, Charge::Annee, ListeCharges::Remplacer).exportee;
    const Rapports::Bilan bilan = Rapports::Bilan_Etudiants(
        contexte, {.Tranche_Choisie = 1}, {.classe = "GL1 A", .Taux_PM2 = contexte.reglages.Lire(Cles::Taux_PM).toDouble()});
    tout << bilan.rangees.Valeur(0, "Autorisations").toString();
    const Entete entete = Entete::Lire(contexte);
    return tout << entete.Ministere << entete.Direction_Etudes << entete.Annee;
}

class TestDeuxPostes : public QObject
{
    Q_OBJECT

private slots:
    void Le_Meme_Fichier_Donne_Les_Memes_Pages()
    {
        Faculte ecole;
        Installer_Modeles();
        Contexte& ici = ecole.contexte;
        ici.base.Ecrire("UPDATE `Etablissement` SET `Methode`=NULL, `MethodeH`=NULL, `Difference_Ens`=NULL");
        ici.base.Ecrire("UPDATE `Enseignant` SET `TauxHC`=NULL, `TauxHTD`=NULL, `TauxHTP`=NULL");
        ici.base.Ecrire("INSERT INTO `Etudiant` (`CIN_Passeport`, `Nom`, `Prénom`, `Classe`) VALUES ('1', 'Seul', 'Ali', 'GL1 A')");
        ici.base.Ecrire("INSERT INTO `Etud_Abs` (`Ident`, `Nom`, `Prénom`, `Classe`, `Jour`, `HeureD`, `Matière`, `Tranche`) "
                        "VALUES ('1', 'Seul', 'Ali', 'GL1 A', '2026-09-21', '08:00', 'Algèbre', 1)");
        Reglages siens;   // as they were set before the timetable held them
        siens.Ecrire(u"Settings", Cles::Presence_Reelle.nom, "False");
        siens.Ecrire(Cles::Nbr_Semaines, 16);
        siens.Ecrire(Cles::Taux_PM, "2");
        siens.Ecrire(Cles::Mail_Smtp, "smtp.ecole.tn");
        siens.Ecrire(Cles::Ministere, "Ministère de l'Agriculture");
        const auto bureautique = Classeur::Garder_Ouvert();   // it starts once for the four memos
        Poste autre(ecole.banc);
        Contexte& la_bas = *autre.contexte;
        const QStringList avant = Produire(ici);
        QVERIFY(Produire(la_bas) != avant);

        std::optional<FenetreParametres> parametres;
        QVERIFY(Message([&] { parametres.emplace(ici); }, QMessageBox::Yes).contains("Les donner à toute l'école ?"));
        QCOMPARE(Produire(ici), avant);
        parametres.emplace(ici).show();   // it asks once
        // What nobody had changed there is still the other station's to tell.
        QCOMPARE(la_bas.reglages.Lire(Cles::Nbr_Semaines), 16);
        QCOMPARE(la_bas.reglages.Lire(Cles::Mail_Port), "465");
        QVERIFY(Message([&] { FenetreParametres(la_bas).show(); }, QMessageBox::Yes).contains("Les donner à toute l'école ?"));
        QCOMPARE(Produire(la_bas), Produire(ici));
        QCOMPARE(ici.reglages.Lire(Cles::Taux_G) + ici.reglages.Lire(Cles::Taux_PM), "52");
        QCOMPARE(CalculCharges::Lire(ici.base, ici.reglages).Methode, 3);
        parametres.emplace(ici).show();

        // One choice that is changed is one for all, and no other.
        Remplir(&*parametres, "Text27", "Le doyen");
        la_bas.reglages.Ecrire(Cles::Nbr_Semaines, 15);
        Cliquer(&*parametres, "Command3");
        QCOMPARE(la_bas.reglages.Lire(Cles::Titre(Cles::Directeur, Langue::Francais)), "Le doyen");
        QCOMPARE(ici.reglages.Lire(Cles::Nbr_Semaines), 15);
        Remplir(&*parametres, "Nbr_SemainesT", "17");
        QVERIFY(Message([&] { Cliquer(&*parametres, "Command3"); }).contains("Semaines : un autre poste y a mis « 15 »"));
        QCOMPARE(ici.reglages.Lire(Cles::Nbr_Semaines), 15);
        Cliquer(&*parametres, "Command3");
        QCOMPARE(la_bas.reglages.Lire(Cles::Nbr_Semaines), 17);
    }

    // The server and the account are the school's; a station without the password asks for it.
    void Un_Poste_Demande_Son_Mot_De_Passe()
    {
        const Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        Messagerie::Certifier(banc.Chemin("ecole"));
        Messagerie serveur(banc.Chemin("ecole"));
        serveur.exige = true;
        contexte.reglages.Ecrire(Cles::Mail_Port, QString::number(serveur.serverPort()));
        contexte.reglages.Ecrire(Mail_Autorite, banc.Chemin("ecole.pem"));
        const auto envoyer = [&](const char* a, Liaison liaison = Liaison::Chiffree) {
            serveur.recu.clear();
            return Envoyer_Mail_Et_Attendre(
                contexte.reglages, {.de = {}, .a = a, .objet = {}, .html = {}, .page = {}, .piece_jointe = {}}, liaison);
        };
        int demandes = 0;
        const auto sans = qScopeGuard([] { Demander_Mot_De_Passe = {}; });
        Demander_Mot_De_Passe = [&](const QString&) { return QString("mot%1").arg(++demandes); };
        QVERIFY(envoyer("amel@ecole.tn") && envoyer("badis@ecole.tn"));
        QCOMPARE(serveur.boites.size(), 2);
        QCOMPARE(contexte.reglages.Lire_Secret(Cles::Mail_Pw), "mot1");

        // It is for that server and that account, whatever a timetable names. One that an earlier version has stored, too.
        contexte.reglages.Effacer(u"Settings", u"Mail_Pw_Pour");
        for (const auto& [cle, autre] : {std::pair(Cles::Mail_From, "autre@ecole.tn"), {Cles::Mail_Smtp, "127.0.0.1"}}) {
            QVERIFY(envoyer("amel@ecole.tn"));
            const QString notre = contexte.reglages.Lire(cle);
            contexte.reglages.Ecrire(cle, notre.toUpper());   // is the same
            QVERIFY(envoyer("amel@ecole.tn") && serveur.recu.contains("AUTH"));
            contexte.reglages.Ecrire(cle, autre);
            const auto demander = std::exchange(Demander_Mot_De_Passe, {});
            QVERIFY_EXCEPTION_THROWN(envoyer("amel@ecole.tn"), Erreur);
            QVERIFY(serveur.recu.contains("MAIL") && !serveur.recu.contains("AUTH"));
            Demander_Mot_De_Passe = demander;
            contexte.reglages.Ecrire(cle, notre);
        }
        QCOMPARE(demandes, 1);

        // The school has another account: its password is asked for, however the server says that it wants one.
        contexte.reglages.Ecrire(Cles::Mail_From, "planning@ecole.tn");
        serveur.exige = false;
        serveur.inconnu = "amel@ecole.tn";
        serveur.refus = "554 5.7.1 Relay access denied";
        Demander_Mot_De_Passe = [&](const QString& compte) {
            serveur.inconnu.clear();
            return compte == "planning@ecole.tn, localhost" ? QString("mot%1").arg(++demandes) : QString();
        };
        QVERIFY(envoyer("amel@ecole.tn", Liaison::Selon_Compte));   // a letter doesn't leave in clear instead
        QCOMPARE(contexte.reglages.Lire_Secret(Cles::Mail_Pw), "mot2");

        // One that wants none refuses an address: no password would help.
        contexte.reglages.Ecrire(Cles::Mail_From, "autre@ecole.tn");
        serveur.inconnu = "amel@ecole.tn";
        serveur.refus = "550 5.1.1 inconnu";
        QVERIFY_EXCEPTION_THROWN(envoyer("amel@ecole.tn"), Erreur);
        QVERIFY(!serveur.inconnu.isEmpty());   // he wasn't asked
        serveur.inconnu.clear();

        // One that doesn't help isn't kept, and the other one is not lost.
        serveur.exige = serveur.ferme = true;
        Demander_Mot_De_Passe = [&](const QString&) { return ++demandes == 3 ? "faux" : QString(); };
        QVERIFY_EXCEPTION_THROWN(envoyer("amel@ecole.tn"), Erreur);
        QCOMPARE(demandes, 4);
        serveur.ferme = false;
        contexte.reglages.Ecrire(Cles::Mail_From, "planning@ecole.tn");
        QVERIFY(envoyer("amel@ecole.tn") && contexte.reglages.Lire_Secret(Cles::Mail_Pw) == "mot2");
    }

    // "Non" is an answer, too: all stations go by the same rules, this one as well. Without an answer nothing is decided.
    void Non_Remet_Les_Reglages_D_Origine_Partout()
    {
        const Banc banc;
        Contexte ici;
        banc.Ouvrir(ici);
        ici.base.Ecrire("UPDATE `Etablissement` SET `Methode`=NULL, `MethodeH`=NULL, `Difference_Ens`=NULL");
        Poste autre(banc);
        Reglages siens;
        siens.Ecrire(Cles::Methode, 2);
        siens.Ecrire(Cles::MethodeH, 0);
        siens.Ecrire(Cles::Ministere, "Ministère de l'Agriculture");
        autre.contexte->reglages.Ecrire(Cles::Taux_PM, "25");   // the school has that already
        for (const QMessageBox::StandardButton reponse : {QMessageBox::Cancel, QMessageBox::No})
            QVERIFY(Message([&] { FenetreParametres parametres(ici); }, reponse).contains("Les donner à toute l'école ?"));
        FenetreParametres(ici).show();   // it doesn't ask again
        for (Contexte* poste : {&ici, &*autre.contexte}) {
            QVERIFY(CalculCharges::Lire(poste->base, poste->reglages) == CalculCharges());
            QCOMPARE(poste->reglages.Lire(Cles::Nbr_Semaines), 14);
            QCOMPARE(poste->reglages.Lire(Cles::Taux_PM), "25");
            QCOMPARE(poste->reglages.Lire(Cles::Ministere), QString::fromUtf16(Cles::Ministere.defaut));
        }
    }

    // Whoever opened one on a network would go on working in it, while the others keep the timetable.
    void En_Reseau_Une_Copie_N_Est_Pas_L_Emploi()
    {
        const Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        contexte.Installation_Locale = contexte.Locale = false;
        const QString copie = FichiersBase::Backup_Base(contexte.base);
        bool ouvert = true;
        const QString dit = Message([&] { ouvert = ActesBase::Open(nullptr, contexte, copie); });
        QCOMPARE(contexte.base.Chemin(), banc.Chemin("Brox.mdb"));
        QVERIFY2(!ouvert && dit.contains("copie de sécurité"), qUtf8Printable(dit));
        contexte.Installation_Locale = true;   // a guest of the local installation looks at it
        QVERIFY(ActesBase::Open(nullptr, contexte, copie));
    }

    // A file of an older version doesn't tell how loads are counted.
    void Un_Choix_N_En_Decide_Pas_D_Autres()
    {
        Faculte ecole;
        ecole.contexte.base.Ecrire("UPDATE `Etablissement` SET `Methode`=NULL, `MethodeH`=NULL, `Difference_Ens`=NULL");
        const Poste autre(ecole.banc);
        Charges charges(ecole.contexte);
        for (const bool difference : {true, false})
            charges.Choisir_Option("Difference_Ens", difference);
        QCOMPARE(CalculCharges::Lire(autre.contexte->base, autre.contexte->reglages).Methode, 3);
    }
};

ESSAI(TestDeuxPostes)
#include "test_deux_postes.moc"
