#include "common/run/Cles.h"
#include "common/run/Connexion.h"
#include "common/school/Disponibilites.h"
#include "common/school/Horaires.h"
#include "common/school/Tranches.h"
#include "common/tables/Exportation.h"
#include "common/tables/FichiersBase.h"
#include "common/tables/TableGrille.h"
#include "common/tables/TableLiee.h"
#include "tests/Banc.h"
#include "tests/DisquePlein.h"
#include "tests/Essai.h"
#include "tests/Seances.h"
#include "timetable/parameters/Liberation.h"

#include <QDir>

namespace
{
// 6,000 sessions in semester 1, one in semester 2.
void Remplir(Base& base)
{
    base.Ecrire("INSERT INTO Enseignant (Nom, Nature) VALUES ('Ben Amor', 'VACataire'), ('Trabelsi', 'PERmanent')");
    std::vector<QVariantList> lignes;
    for (int i = 0; i < 6000; ++i)
        lignes.push_back({QStringLiteral("C%1").arg(i / 30), Position{i % 6 + 1, i / 6 % 5 + 1}.Code(), 1, "Ben Amor",
            i % 2 ? "ben amor" : "Trabelsi", "Labo 1", "08:30", 90});
    lignes.push_back({"C0", "Lundi1", 2, "Ben Amor", "Ben Amor", "Labo 1", "08:30", 90});
    base.Ecrire_Tout(
        "INSERT INTO Emplois (Classe, Seance, Tranche, Enseignant1, XEnseignant2B, Salle, Debut, Durée) VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
        lignes);
}

// Every row of every table.
QStringList Contenu(const Base& base)
{
    QStringList lignes;
    for (const QString& table : base.Tables())
        for (const Ligne& ligne : base.Lire("SELECT * FROM " + Base::Nom(table) + " ORDER BY rowid")) {
            lignes << table;
            for (const QVariant& valeur : ligne.Valeurs())
                lignes.back() += '|' + valeur.toString();
        }
    return lignes;
}

void Supprimer(Base& base, const QString& table, const QString& nom)
{
    TableLiee liste(base, table);
    liste.Aller(int(liste.Textes("Nom").indexOf(nom)));
    liste.Supprimer();
}

void Reunir_Matieres(Base& base)
{
    TableGrille matieres(base, "Matière", "Nom");
    matieres.Lire();
    int nom = 0;
    while (matieres.Colonnes()[size_t(nom)].nom != "Nom")
        ++nom;
    matieres.setData(matieres.index(1, nom), "Analyse");
    matieres.Valider({"Analyse"});
}
}

class TestAdministration : public QObject
{
    Q_OBJECT

private slots:
    void Travaille_Par_Semestre()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        Remplir(base);
        Tranches::Dupliquer_Sub_Semestre(base, 1, 2);
        QCOMPARE(Compter(base, "Emplois WHERE Tranche=2"), 6000);
        QCOMPARE(Compter(base,
                     "Emplois a, Emplois b WHERE a.rowid=b.rowid-6000 AND a.Seance=b.Seance AND a.Classe=b.Classe AND b.Debut='08:30' AND "
                     "b.Commune IS NULL"),
            6000);
        QCOMPARE(Compter(Base::Fichier(banc.Chemin("Brox.Bak")), "Emplois"), 6001);
        QVERIFY_EXCEPTION_THROWN(Tranches::Dupliquer_Sub_Semestre(base, Tranches::Numero("01"), Tranches::Numero("1")), Erreur);
        for (const char* faux : {"", "0", "-1", "S1", "1,5"})
            QVERIFY_EXCEPTION_THROWN(Tranches::Numero(faux), Erreur);

        base.Ecrire("INSERT INTO Souhaits (Nom, Tranche) VALUES ('Ben Amor', 2)");
        base.Ecrire("INSERT INTO Refus (Nom, Tranche) VALUES ('Ben Amor', 2)");
        QVERIFY_EXCEPTION_THROWN(Tranches::Renommer_Sub_Semestre(base, 2, 1), Erreur);   // each place would have two sessions
        QCOMPARE(Compter(base, "Emplois WHERE Tranche=2"), 6000);
        Tranches::Renommer_Sub_Semestre(base, 2, 5);
        QCOMPARE(Compter(base, "Emplois WHERE Tranche=5"), 6000);
        QCOMPARE(Compter(base, "Souhaits WHERE Tranche=5"), 1);
        QCOMPARE(Compter(base, "Refus WHERE Tranche=5"), 0);
        Tranches::Vider_Sub_Semestre(base, 5);
        QCOMPARE(Compter(base, "Emplois"), 6000);
        Tranches::Supprimer_Tranche(base, 1);
        QCOMPARE(Compter(base, "Emplois"), 0);
        QCOMPARE(Compter(base, "Tranche"), 1);
    }

    // The second semester has other hours: what a session weighs and pays is not theirs to change.
    void Une_Copie_Garde_Ses_Heures()
    {
        const Banc banc;
        Base base("DSN=MonBrox");
        Poser(base, "GL1", "Lundi4", Seance_De("Chimie", "", "", "13:30"));
        base.Ecrire("UPDATE `Seances` SET `Horaire1`='14h00', `Horaire2`='15h10' WHERE `Seance`='Mardi4'");
        Tranches::Dupliquer_Sub_Semestre(base, 1, 2);
        QCOMPARE(Compter(base, "Emplois WHERE `Debut`='13:30' AND `Durée`=90"), 2);
    }

    // The copy is the only way back: without it nothing is deleted.
    void Ne_Touche_Rien_Sans_Copie_De_Securite()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        Remplir(base);
        QDir().mkpath(banc.Chemin("Brox.Bak/plein"));
        QVERIFY_EXCEPTION_THROWN(Tranches::Dupliquer_Sub_Semestre(base, 1, 2), Erreur);
        QVERIFY_EXCEPTION_THROWN(Tranches::Vider_Sub_Semestre(base, 1), Erreur);
        QVERIFY_EXCEPTION_THROWN(Tranches::Renommer_Sub_Semestre(base, 1, 3), Erreur);
        QVERIFY_EXCEPTION_THROWN(FichiersBase::Vider_Emploi_Actuel(base), Erreur);
        QCOMPARE(Compter(base, "Emplois WHERE Tranche=1"), 6000);
        QCOMPARE(QDir(banc.Chemin("")).entryList({"*.part"}), QStringList());
    }

    // Whoever thinks better of one of these finds everything again, also when another one has followed at once. What can't be kept stays.
    void Un_Grand_Acte_Laisse_Une_Copie()
    {
        const std::pair<const char*, std::function<void(Base&)>> actes[] = {
            {"class", [](Base& base) { Supprimer(base, "Classe", "GL1"); }},
            {"category", [](Base& base) { Supprimer(base, "CatClasse", "GL"); }},
            {"subject", [](Base& base) { Supprimer(base, "Matière", "Chimie"); }},
            {"room", [](Base& base) { Supprimer(base, "Salle", "Labo 1"); }},
            {"teacher", [](Base& base) { Supprimer(base, "Enseignant", "Ben Amor"); }},
            {"two subjects under one name", Reunir_Matieres},
            {"a whole list", [](Base& base) { Propagation::Vider(base, "Enseignant"); }},
            {"part-time teachers", [](Base& base) { Liberation::Liberer_Enseignants(base, 1); }},
            {"rooms", Liberation::Liberer_Salles},
            {"copied semester", [](Base& base) { Tranches::Dupliquer_Sub_Semestre(base, 1, 2); }},
            {"renumbered semester", [](Base& base) { Tranches::Renommer_Sub_Semestre(base, 1, 5); }},
            {"emptied semester", [](Base& base) { Tranches::Vider_Sub_Semestre(base, 1); }},
            {"deleted semester", [](Base& base) { Tranches::Supprimer_Tranche(base, 1); }},
            {"weeks",
                [](Base& base) {
                    Tranches::Creer_Semaines(base, {2026, 9, 14}, 14);
                }},
            {"timetable", [](Base& base) { FichiersBase::Vider_Emploi_Actuel(base, true); }},
            {"table from another file",
                [](Base& base) {
                    const QString autre = QFileInfo(base.Chemin()).path() + "/Autre.mdb";
                    base.Copier_Vers(autre);
                    Base::Fichier(autre).Ecrire("DELETE FROM `Emplois`");
                    Exportation::Dupliquer_Table(Base::Fichier(autre), base.Chemin(), "Emplois");
                }},
        };
        for (const auto& [quoi, acte] : actes) {
            Banc banc;
            Base base("DSN=MonBrox");
            for (const char* ligne : {"`Enseignant` (`Nom`, `Nature`) VALUES ('Ben Amor', 'VACataire')",
                     "`Refus` (`Nom`) VALUES ('Ben Amor')", "`CatClasse` (`Nom`) VALUES ('GL')",
                     "`Classe` (`Nom`, `Categorie`) VALUES ('GL1', 'GL')", "`Salle` (`Nom`) VALUES ('Labo 1')",
                     "`Matière` (`Nom`) VALUES ('Analyse'), ('Chimie')", "`Notes` (`Ident`, `Id_Et`, `Matiere`) VALUES (1, 1, 'Analyse')"})
                base.Ecrire(QStringLiteral("INSERT INTO ") + ligne);
            for (int place = 0; place < 11; ++place) {   // fewer are entered anew as quickly as found in a copy
                Poser(base, "GL1", Position{1 + place / 10, 1 + place % 10}.Code(), Seance_De("Chimie", "Labo 1", "Ben Amor", "08:30"));
                base.Ecrire("INSERT INTO `Pl_Etude` (`Catégorie`) VALUES ('GL')");
            }
            const QStringList avant = Contenu(base);

            QVERIFY(QDir(banc.Chemin("Backup")).removeRecursively());
            Fichiers::Ecrire(banc.Chemin("Backup"), "in the way");
            QVERIFY_EXCEPTION_THROWN(acte(base), Erreur);
            QVERIFY2(Contenu(base) == avant, quoi);
            QFile::remove(banc.Chemin("Backup"));

            acte(base);
            QVERIFY2(Contenu(base) != avant, quoi);
            const QFileInfoList copies = QDir(banc.Chemin("Backup")).entryInfoList({"*.mdb"});
            QCOMPARE(copies.size(), 1);
            FichiersBase::Copier_Securite(base);
            FichiersBase::Retablir(copies[0].filePath());
            QVERIFY2(Contenu(base) == avant, quoi);
        }
    }

    // Whoever looks into the copy beside the timetable brings one list back from there.
    void Une_Table_Revient_De_La_Copie_Voisine()
    {
        for (const auto& exporter : {Exportation::Dupliquer_Table, Exportation::Exporter_Table_Base}) {
            Banc banc;
            Base base("DSN=MonBrox");
            base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES ('Amphi'), ('Labo 1')");
            FichiersBase::Copier_Securite(base);
            base.Ecrire("DELETE FROM `Salle` WHERE `Nom`='Amphi'");
            exporter(Base::Fichier(banc.Chemin("Brox.Bak")), base.Chemin(), "Salle", {});
            QCOMPARE(Compter(base, "Salle"), 2);
            QCOMPARE(Compter(Base::Fichier(banc.Chemin("Backup/Brox_001.mdb")), "Salle"), 1);
        }
    }

    // They come by dozens a day: none is ever refused for want of a number, and none takes the place of a rare one's copy.
    void Les_Actes_De_Chaque_Jour_Gardent_Leurs_Dernieres_Copies()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        const auto copie = [&](int n) { return banc.Chemin(QString::asprintf("Backup/Brox_acte_%03d.mdb", n)); };
        FichiersBase::Copier_Securite(base);
        for (int n = 0; n < 50; ++n) {
            QVERIFY(n == 0 ? (FichiersBase::Copier_Securite(base, FichiersBase::Courant), true) : QFile::copy(copie(0), copie(n)));
            QFile fichier(copie(n));
            QVERIFY(fichier.open(QFile::ReadWrite)
                && fichier.setFileTime(QDateTime::currentDateTime().addDays(n == 7 ? -9 : -1), QFile::FileModificationTime));
        }
        for (const auto& [salle, place] : {std::pair{"Amphi", 7}, {"Labo 1", 0}}) {
            base.Ecrire("INSERT INTO `Salle` (`Nom`) VALUES (?)", {salle});
            FichiersBase::Copier_Securite(base, FichiersBase::Courant);
            QCOMPARE(Compter(Base::Fichier(copie(place)), "Salle"), Compter(base, "Salle"));
        }
        QCOMPARE(FichiersBase::Original_De(copie(7)), base.Chemin());
        QCOMPARE(QDir(banc.Chemin("Backup")).entryList({"*.mdb"}).size(), 51);
        QCOMPARE(Compter(Base::Fichier(banc.Chemin("Backup/Brox_000.mdb")), "Salle"), 0);
    }

    void Ce_Qui_Reste_D_Une_Partie_Est_Du_Meme_Semestre()
    {
        for (const bool en_liste : {false, true}) {
            Banc banc;
            Base base("DSN=MonBrox");
            base.Ecrire("INSERT INTO Tranche (Ident, Debut, Fin, Semestre) VALUES (3, '2027-04-01', '2027-05-31', 2), (4, '2027-06-01', "
                        "'2027-06-30', 3)");
            if (TableLiee semestres(base, "Tranche"); en_liste) {
                semestres.Aller(2);
                semestres.Supprimer();
            } else {
                Tranches::Supprimer_Tranche(base, 3);
            }
            QCOMPARE(Compter(base, "Tranche"), 3);
            QCOMPARE(Compter(base, "Tranche WHERE Ident=4 AND Semestre=2"), 1);
        }
    }

    // One that is deleted from the list leaves its sessions and exams behind. They may come back, but not among those of another one.
    void Un_Numero_Occupe_N_Est_Pas_Repris()
    {
        for (const QString table : {"Emplois", "EXAMEN"}) {
            Banc banc;
            Base base("DSN=MonBrox");
            base.Ecrire("INSERT INTO " + table + " (Classe, Seance, Tranche) VALUES ('GL1', 'Lundi1', 1), ('GL1', 'Lundi1', 2)");
            TableLiee semestres(base, "Tranche");
            semestres.Supprimer();
            semestres.Changer("Ident", "1");
            QVERIFY_THROWS_EXCEPTION(ErreurChamp, semestres.Ecrire());
            base.Ecrire("DELETE FROM " + table + " WHERE Tranche=2");
            semestres.Ecrire();
            QCOMPARE(Compter(base, "Tranche WHERE Ident=1"), 1);
        }
    }

    void Cree_Des_Semestres()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        // The second semester has not begun yet: it must not be ended before its first day.
        QCOMPARE(Tranches::Proposer(base, {2026, 12, 27}).debut, QDate(2027, 7, 5));
        QVERIFY_EXCEPTION_THROWN(Tranches::Ajouter_Tranche(base, 3, {"Trop tôt", {2027, 2, 1}, {2027, 3, 1}}), Erreur);
        base.Ecrire("UPDATE Tranche SET Debut='2026-11-02' WHERE Ident=2");
        const Tranches::Nouvelle dimanche = Tranches::Proposer(base, {2026, 12, 27});
        QCOMPARE(dimanche.debut, QDate(2026, 12, 28));
        QCOMPARE(dimanche.fin, QDate(2026, 12, 31));
        Tranches::Ajouter_Tranche(base, 3, dimanche);
        QCOMPARE(Compter(base, "Tranche WHERE Ident=2 AND Tranche='2 ème Tranche' AND Fin='2026-12-27'"), 1);
        QVERIFY_EXCEPTION_THROWN(Tranches::Ajouter_Tranche(base, 1, dimanche), Erreur);

        // Ramadan was stored last, and is not what the next semester follows.
        base.Ecrire("INSERT INTO Tranche (Ident, Tranche, Debut, Fin) VALUES (4, 'Ramadan', '2027-02-08', '2027-03-09')");
        const Tranches::Nouvelle suivante = Tranches::Proposer(base, {2027, 1, 20});
        QCOMPARE(suivante.debut, QDate(2027, 1, 18));
        Tranches::Ajouter_Tranche(base, 5, suivante);
        QCOMPARE(Compter(base, "Tranche WHERE Ident=3 AND Tranche='3 ème Tranche' AND Fin='2027-01-17'"), 1);
        QCOMPARE(Compter(base, "Tranche WHERE Tranche='Ramadan' AND Fin='2027-03-09'"), 1);

        // One that is over in June isn't lengthened until September; one that still has the end proposed for it is.
        base.Ecrire("UPDATE Tranche SET Fin='2027-06-12' WHERE Ident=5");
        Tranches::Ajouter_Tranche(base, 6, {"Rentrée", {2027, 9, 13}, {2027, 12, 31}});
        Tranches::Ajouter_Tranche(base, 7, {"Rentrée", {2028, 9, 11}, {2028, 12, 31}});
        QCOMPARE(Compter(base, "Tranche WHERE (Ident=5 AND Fin='2027-06-12') OR (Ident=6 AND Fin='2028-09-10')"), 2);

        // The second part of the first semester was stored last, and is not what the next one follows.
        base.Ecrire("INSERT INTO Tranche (Ident, Tranche, Debut, Fin, Semestre) VALUES (8, 'Suite', '2026-10-12', '2026-10-31', 1)");
        Tranches::Ajouter_Tranche(base, 9, {"Rentrée", {2029, 9, 10}, {2029, 12, 31}});
        QCOMPARE(Compter(base, "Tranche WHERE (Ident=8 AND Tranche='Suite' AND Fin='2026-10-31') OR (Ident=7 AND Fin='2029-09-09')"), 2);

        QVERIFY_EXCEPTION_THROWN(Tranches::Creer_Semaines(base, QDate(), 14), Erreur);
        QCOMPARE(Compter(base, "Tranche"), 9);
        for (const int jour : {15, 16}) {   // Sunday and Monday
            Tranches::Creer_Semaines(base, {2013, 9, jour}, 14);
            const Lignes semaines = base.Lire("SELECT Ident || Tranche || Debut || Fin FROM Tranche ORDER BY rowid");
            QCOMPARE(semaines.Nombre(), 28);
            QCOMPARE(semaines[0].Texte(0), "1S1_12013-09-092013-09-15");
            QCOMPARE(semaines[14].Texte(0), "15S2_12013-12-162013-12-22");
            QCOMPARE(semaines[27].Texte(0), "28S2_142014-03-172014-03-23");
        }
    }

    void Libere_Enseignants_Et_Salles()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        Remplir(base);
        Liberation::Liberer_Enseignants(base, 1);
        QCOMPARE(Compter(base, "Emplois WHERE Tranche=1 AND Enseignant1=''"), 6000);
        QCOMPARE(Compter(base, "Emplois WHERE XEnseignant2B='Trabelsi'"), 3000);
        QCOMPARE(Compter(base, "Emplois WHERE XEnseignant2B='ben amor' COLLATE BINARY"), 3000);   // not his name, letter for letter
        QCOMPARE(Compter(base, "Emplois WHERE Tranche=2 AND Enseignant1='Ben Amor'"), 1);
        Liberation::Liberer_Salles(base);
        QCOMPARE(Compter(base, "Emplois WHERE Salle='' AND YSalleB=''"), 6001);
    }

    void Sauvegarde_Et_Compacte_En_Service()
    {
        Banc banc;
        Base base("DSN=MonBrox"), station("DSN=MonBrox");
        const qint64 neuve = QFileInfo(base.Chemin()).size();
        Remplir(base);
        QCOMPARE(FichiersBase::Backup_Base(base), banc.Chemin("Backup/Brox_000.mdb"));
        base.Ecrire("DELETE FROM Emplois WHERE Tranche=1");
        QFile::setPermissions(base.Chemin(), QFile::ReadOwner | QFile::WriteOwner);   // for nobody else: nor are its copies
        QCOMPARE(FichiersBase::Compacter_Base(base), banc.Chemin("Backup/Brox_001.mdb"));
        QCOMPARE(QFileInfo(base.Chemin()).size(), neuve);
        QCOMPARE(QFile::permissions(banc.Chemin("Brox.tmp")), QFile::permissions(base.Chemin()));
        station.Ecrire("INSERT INTO Emplois (Classe, Seance) VALUES ('A', 'Lundi1')");
        base.Ecrire("INSERT INTO Emplois (Classe, Seance) VALUES ('B', 'Lundi1')");
        QCOMPARE(Compter(station, "Emplois"), 3);
        QCOMPARE(Compter(Base::Fichier(banc.Chemin("Backup/Brox_000.mdb")), "Emplois"), 6001);

        QFile::remove(banc.Chemin("Backup/Brox_000.mdb"));
        QCOMPARE(FichiersBase::Nom_Backup(base.Chemin()), banc.Chemin("Backup/Brox_000.mdb"));
        for (int n = 0; n < 999; ++n)
            QVERIFY(QFile(banc.Chemin(QString::asprintf("Backup/Brox_%03d.mdb", n))).open(QFile::Append));
        QCOMPARE(FichiersBase::Nom_Backup(base.Chemin()), banc.Chemin("Backup/Brox_998.mdb"));
        QVERIFY_EXCEPTION_THROWN(Liberation::Liberer_Salles(base), Erreur);   // no copy takes the place of the one before
    }

    // Whatever became of the timetable, its copy brings it back, in its own place, and nothing is thrown away.
    void Remet_L_Emploi_Dans_L_Etat_D_Une_Copie()
    {
        Banc banc;
        const QString brox = banc.Chemin("Brox.mdb");
        Base base = Base::Fichier(brox);
        base.Ecrire("INSERT INTO Salle (Nom) VALUES ('Amphi')");
        const QString copie = FichiersBase::Backup_Base(base);
        FichiersBase::Copier_Securite(base);
        base.Ecrire("DELETE FROM Salle");
        const auto abimer = [&] { Fichiers::Ecrire(brox, QByteArray(8192, 'x')); };
        for (const auto& [source, accident] : {std::pair<QString, std::function<void()>>{copie, [] {}}, {banc.Chemin("Brox.Bak"), abimer},
                 {copie, abimer}, {copie, [&] { QFile::remove(brox); }}}) {
            accident();
            const QByteArray avant = QFile::exists(brox) ? Fichiers::Lire(brox) : QByteArray();
            QCOMPARE(FichiersBase::Original_De(source), brox);
            const QString gardee = FichiersBase::Retablir(source);
            QCOMPARE(Compter(Base::Fichier(brox), "Salle"), 1);
            QCOMPARE(gardee.isEmpty(), avant.isEmpty());
            if (avant.startsWith('x'))
                QCOMPARE(Fichiers::Lire(gardee), avant);
            else if (!avant.isEmpty())
                QCOMPARE(Compter(Base::Fichier(gardee), "Salle"), 0);
        }
        Base grande = Base::Fichier(copie);
        grande.Transaction([&] {
            for (int n = 0; n < 5000; ++n)
                grande.Ecrire("INSERT INTO Salle (Nom) VALUES (?)", {QStringLiteral("S %1").arg(n)});
        });
        {
            const DisquePlein plein(rlim_t(QFileInfo(brox).size() + 10000));
            QVERIFY_EXCEPTION_THROWN(FichiersBase::Retablir(copie), Erreur);
        }
        QCOMPARE(Compter(Base::Fichier(brox), "Salle"), 1);
        Sources::Definir("MonBrox_000", copie);   // somebody worked in the copy, and made one of it
        QCOMPARE(FichiersBase::Original_De(banc.Chemin("Backup/Brox_000_001.mdb")), brox);
        for (const char* nom : {"Brox.mdb", "Salle_101.mdb", "Backup/Brox.mdb"})
            QCOMPARE(FichiersBase::Original_De(banc.Chemin(nom)), "");

        // A timetable of the same name on a share: each copy knows its own.
        const QString partage = banc.Chemin("partage/Brox.mdb");
        QVERIFY(QDir().mkpath(banc.Chemin("partage")) && QFile::copy(brox, partage));
        Sources::Definir("MonBrox", partage);
        const QString sienne = FichiersBase::Backup_Base(Base::Fichier(partage));
        QCOMPARE(FichiersBase::Original_De(copie), brox);
        QCOMPARE(FichiersBase::Original_De(sienne), partage);
        QCOMPARE(Fichiers::Lire(banc.Chemin("Backup/Brox_000.origine")), "Brox.mdb");   // another station may find the folder elsewhere
        QVERIFY(QDir().mkpath(banc.Chemin("partage/Backup")));                          // that of the share's stations
        for (const auto& [note, original] : {std::pair<QString, QString>{"Brox.mdb", partage}, {brox, ""}}) {
            Fichiers::Ecrire(banc.Chemin("partage/Backup/Brox_000.origine"), note.toUtf8());
            QCOMPARE(FichiersBase::Original_De(banc.Chemin("partage/Backup/Brox_000.mdb")), original);
        }
        // "Backup" may be a link to another disk, and the copy be chosen there.
        QVERIFY(QDir().mkpath(banc.Chemin("disque")) && QFile::rename(banc.Chemin("Backup"), banc.Chemin("disque/Backup"))
            && QFile::link(banc.Chemin("disque/Backup"), banc.Chemin("Backup")));
        QCOMPARE(FichiersBase::Original_De(banc.Chemin("disque/Backup/Brox_000.mdb")), brox);
        for (const QFileInfo& note : QDir(banc.Chemin("Backup")).entryInfoList({"*.origine"}))
            QFile::remove(note.filePath());
        QCOMPARE(FichiersBase::Original_De(copie), "");   // an old one, that nobody can tell from the other's
    }

    // Ramadan and the parts of a semester are one for its teachers: they refuse the same hours. Another semester is another matter.
    void Une_Partie_Garde_Les_Refus()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire(
            "INSERT INTO `Tranche` (`Ident`, `Tranche`, `Debut`, `Fin`, `Semestre`) SELECT 3, 'Avril', `Debut`, `Fin`, 2 FROM `Tranche`"
            " WHERE `Ident`=2 UNION ALL SELECT 4, 'Ramadan', `Debut`, `Debut`, NULL FROM `Tranche` WHERE `Ident`=2");
        base.Ecrire("INSERT INTO `Refus` (`Nom`, `Lundi`, `Mardi`, `Tranche`) VALUES ('Ben', 1, 0, 2), ('BEN', 0, 1, 3), ('Ali', 0, 1, 3)");
        base.Ecrire("INSERT INTO `Souhaits` (`Nom`, `Lundi`, `Tranche`) VALUES ('Zoé', 1, 2)");
        const Position lundi{1, 1}, mardi{2, 1};
        for (const int tranche : {1, 3, 3, 4}) {
            Tranches::Dupliquer_Sub_Semestre(base, 2, tranche);
            const Disponibilites la(base, tranche);
            QCOMPARE(la.Refus("Ben").Contient(lundi) && la.Souhaits("Zoé").Contient(lundi), tranche != 1);
            QVERIFY(!la.Refus("Ben").Contient(mardi));
        }
        QCOMPARE(Compter(base, "Refus"), 4);
        // Nor does a part that tells less take any away.
        Tranches::Dupliquer_Sub_Semestre(base, 3, 2);
        QVERIFY(Disponibilites(base, 2).Refus("Ali").Contient(mardi) && Disponibilites(base, 2).Souhaits("Zoé").Contient(lundi));
    }

    void Change_D_Emploi()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        QVERIFY_EXCEPTION_THROWN(FichiersBase::Copier_Emploi(contexte.base, banc.Chemin("Brox.mdb")), Erreur);
        QVERIFY_EXCEPTION_THROWN(FichiersBase::Copier_Emploi(contexte.base, banc.Chemin("Language.mdb")), Erreur);
        for (const char* nom : {"", " ", "../Autre", "Data\\Autre", ".."})
            QVERIFY_EXCEPTION_THROWN(FichiersBase::Chemin_Nouveau(nom), Erreur);
        const QString autre = FichiersBase::Chemin_Nouveau("L'an 2027");
        FichiersBase::Copier_Emploi(contexte.base, autre);
        contexte.utilisateur.domaine = Utilisateur::Etendu;
        FichiersBase::Changer_Base(contexte, autre);
        QCOMPARE(contexte.Nom_Base, "MonL'an 2027");
        QCOMPARE(Reglages().Lire(Cles::Path), autre);
        QVERIFY(!contexte.utilisateur.Priviligie());
        QVERIFY(QDir(banc.Chemin("Data/L'an 2027/P1/Emplois")).exists());

        // A database that is no timetable: the open one stays, and so do the data sources.
        Base_Neuve(banc.Chemin("Vide.mdb")).Ecrire("CREATE TABLE a (b)");
        QVERIFY_EXCEPTION_THROWN(FichiersBase::Changer_Base(contexte, banc.Chemin("Vide.mdb")), Erreur);
        QVERIFY_EXCEPTION_THROWN(FichiersBase::Changer_Base(contexte, banc.Chemin("Absent.mdb")), Erreur);
        QCOMPARE(contexte.base.Chemin(), autre);
        QCOMPARE(Reglages().Lire(Cles::Base), "MonL'an 2027");
        QCOMPARE(Sources::Fichier("MonVide"), "");
    }

    // Who comes back with a file that he took home replaces what others have recorded meanwhile. On a stick there is only a copy.
    void Garde_Ce_Qu_Une_Copie_Remplace()
    {
        Banc banc;
        const QString maison = banc.Chemin("Maison.mdb"), backup = banc.Chemin("Backup/Brox_000.mdb");
        Base("DSN=MonBrox").Copier_Vers(maison);
        for (const auto& [dossier, programme] : {std::pair{"", true}, {"partage/", true}, {"cle/", false}}) {
            const QString brox = banc.Chemin(QString(dossier) + "Brox.mdb"), langue = banc.Chemin(QString(dossier) + "Language.mdb");
            QVERIFY(QDir().mkpath(QFileInfo(brox).path()));
            if (programme && !QFile::exists(langue))
                Fichiers::Ecrire(langue, {});
            Base::Fichier(maison).Copier_Vers(brox);
            Base autre_poste = Base::Fichier(brox);
            autre_poste.Ecrire("INSERT INTO `Etud_Abs` (`Nom`) VALUES ('Abid')");
            FichiersBase::Copier_Emploi(Base::Fichier(maison), brox);
            QCOMPARE(Compter(autre_poste, "Etud_Abs"), 0);
            QCOMPARE(QFile::exists(backup), programme);
            if (programme) {
                QCOMPARE(Compter(Base::Fichier(backup), "Etud_Abs"), 1);
                QCOMPARE(FichiersBase::Original_De(backup), brox);
                QVERIFY(QFile::remove(backup));
            }
        }
        // What can't be kept is not replaced.
        Fichiers::Ecrire(banc.Chemin("plein"), {});
        QVERIFY(QDir(banc.Chemin("Backup")).removeRecursively() && QFile::rename(banc.Chemin("plein"), banc.Chemin("Backup")));
        Base("DSN=MonBrox").Ecrire("INSERT INTO `Etud_Abs` (`Nom`) VALUES ('Abid')");
        QVERIFY_EXCEPTION_THROWN(FichiersBase::Copier_Emploi(Base::Fichier(maison), banc.Chemin("Brox.mdb")), Erreur);
        QCOMPARE(Compter(Base("DSN=MonBrox"), "Etud_Abs"), 1);
    }

    void Ouvre_Le_Fichier_Nomme()
    {
        Banc banc;
        Contexte contexte;
        banc.Ouvrir(contexte);
        for (const char* nom : {"Brox;essai.mdb", "a=b.mdb", "Brox .mdb", "x;dsn=MonBrox.mdb"}) {
            FichiersBase::Copier_Emploi(contexte.base, banc.Chemin(nom));
            FichiersBase::Changer_Base(contexte, banc.Chemin(nom));
            QCOMPARE(contexte.base.Chemin(), banc.Chemin(nom));
            QCOMPARE(Base("DSN=" + Reglages().Lire(Cles::Base)).Chemin(), banc.Chemin(nom));   // as the next start finds it
        }
    }

    // A file that somebody has open stays that file, also when it has the name of a safety copy or of a work file.
    void Ne_Remplace_Aucun_Fichier_Ouvert()
    {
        Banc banc;
        const Base brox("DSN=MonBrox");
        for (const char* nom : {"Brox.Bak", "Brox.tmp"}) {
            brox.Copier_Vers(banc.Chemin(nom));
            Base ouverte = Base::Fichier(banc.Chemin(nom));
            FichiersBase::Copier_Securite(brox);
            ouverte.Ecrire("INSERT INTO Emplois (Classe, Seance) VALUES ('A', 'Lundi1')");
            FichiersBase::Vider_Emploi_Actuel(ouverte);
            FichiersBase::Compacter_Base(ouverte);
            ouverte.Ecrire("INSERT INTO Salle (Nom) VALUES ('Amphi')");
            QCOMPARE(Compter(Base::Fichier(banc.Chemin(nom)), "Salle"), 1);
        }
        QCOMPARE(Compter(Base::Fichier(banc.Chemin("Brox.Bak.Bak")), "Emplois"), 1);

        Fichiers::Ecrire(banc.Chemin("Brox.Bak"), QByteArray(4096, 'x'));   // a damaged copy stops nothing
        FichiersBase::Copier_Securite(brox);
        QCOMPARE(Compter(Base::Fichier(banc.Chemin("Brox.Bak")), "Tranche"), 2);
    }

    void L_Autre_Emploi_Garde_Son_Administrateur()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        const QString cible = banc.Chemin("Autre.mdb");
        base.Copier_Vers(cible);
        Base autre = Base::Fichier(cible);
        QVERIFY(!Exportation::Exige_Connexion(cible, {"Privileges"}));
        QVERIFY(Connexion(autre, true).Changer_Mot_De_Passe(Utilisateur::Etendu, "Administrateur", "", "sésame"));
        QVERIFY(Exportation::Exige_Connexion(cible, {"Salle", "privileges"}));

        base.Ecrire("UPDATE Privileges SET Privilège=4");
        base.Ecrire("INSERT INTO Privileges (Nom, Privilège) VALUES ('Intrus', 0)");
        QCOMPARE(Exportation::Exporter_Tables(base, cible, {"PRIVILEGES", "Salle"}, "faux").size(), 1);
        QCOMPARE(Compter(autre, "Privileges"), 1);
        for (int fois = 0; fois < 2; ++fois) {   // demoted here, then unknown here
            Exportation::Exporter_Table_Base(base, cible, "Privileges", "sésame");
            const auto administrateur = Connexion(autre).Ouvrir(Utilisateur::Etendu, "Administrateur", "sésame");
            QVERIFY(administrateur && administrateur->Niveau_Privilege == 0);
            QCOMPARE(Compter(autre, "Privileges"), 2);
            base.Ecrire("DELETE FROM Privileges WHERE Nom='Administrateur'");
        }
    }

    void Exporte_Sans_Mots_De_Passe()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        base.Ecrire("INSERT INTO Enseignant (Nom, Prénom, motpasse) VALUES ('Ben Amor', 'Sami', 'secret'), ('Ayari', 'Amel', NULL)");
        Exportation::Exporter_Table_Texte(base, "Enseignant", "Nom", banc.Chemin("Enseignants.txt"));
        const QByteArray texte = Fichiers::Lire(banc.Chemin("Enseignants.txt"));
        QVERIFY(texte.startsWith("2\tAyari\t"));
        QVERIFY(texte.contains("\r\n1\tBen Amor\t\tSami\t\t\t\t\t\t"));
        QCOMPARE(texte.count('\t'), 2 * qsizetype(base.Colonnes("Enseignant").size()));
        QVERIFY(texte.endsWith("\t\r\n"));

        base.Ecrire("DELETE FROM Enseignant WHERE Nom='Ayari'");
        Base autre = Base_Neuve(banc.Chemin("Autre.mdb"));
        autre.Ecrire("CREATE TABLE Enseignant (Nom, MotPasse)");
        autre.Ecrire("INSERT INTO Enseignant VALUES ('Trabelsi', 'a'), ('Ben Amor', 'b')");
        const QStringList echecs
            = Exportation::Exporter_Tables(base, autre.Chemin(), {"Enseignant", "Emplois", "Absente", "a; DROP TABLE Salle"});
        QCOMPARE(echecs.size(), 2);
        QCOMPARE(autre.Lire("SELECT group_concat(Nom || motpasse) FROM Enseignant")[0].Texte(0), "Ben Amorb");
        QCOMPARE(autre.Colonnes("Emplois").size(), size_t(44));
        QVERIFY_EXCEPTION_THROWN(Exportation::Exporter_Table_Base(base, base.Chemin(), "Enseignant"), Erreur);
        QCOMPARE(Compter(base, "Enseignant"), 1);
        autre.Ecrire("INSERT INTO Enseignant (Nom) VALUES ('Mrad')");
        QCOMPARE(autre.Dernier_Ident(), 3);   // 2 was Ayari's
    }

    void Edite_Une_Liste()
    {
        Banc banc;
        Base base("DSN=MonBrox"), station("DSN=MonBrox");
        TableLiee departements(base, "Département"), tranches(base, "Tranche");
        QCOMPARE(departements.Rang(), -1);
        departements.Ajouter();
        departements.Changer("Ident", "INF");
        departements.Ajouter();
        departements.Changer("Ident", "inf");
        QVERIFY_EXCEPTION_THROWN(departements.Aller(0), Erreur);
        QCOMPARE(departements.Rang(), 1);   // stays on the row that could not be stored
        departements.Changer("Ident", "GE");
        departements.Ajouter();
        departements.Aller(0);
        QCOMPARE(departements.Textes("Ident"), QStringList({"INF", "GE"}));   // an untouched new row leaves nothing

        base.Ecrire("UPDATE Tranche SET Semestre=1 WHERE Ident=2");
        tranches.Relire();
        for (const char* numero : {"4", "1"}) {
            tranches.Changer("Ident", numero);
            tranches.Aller(1);   // a part of it
            QCOMPARE(tranches.Texte("Semestre"), numero);
            tranches.Aller(0);
        }

        QCOMPARE(tranches.Texte("Debut"), "14/09/2026");
        tranches.Changer("Debut", "7/9/2026");
        station.Ecrire("UPDATE Tranche SET Fin='2027-01-31' WHERE Ident=1");
        tranches.Ecrire();   // another field of the row: both stay
        QCOMPARE(tranches.Texte("Debut") + tranches.Texte("Fin"), "07/09/202631/01/2027");
        tranches.Changer("Debut", "8/9/2026");
        station.Ecrire("UPDATE Tranche SET Debut='2026-09-21', Tranche='Automne' WHERE Ident=1");
        try {
            tranches.Ecrire();
            QFAIL("another station's date was overwritten unseen");
        } catch (const ErreurChamp& erreur) {
            QVERIFY(erreur.colonne == "Debut" && erreur.raison.contains("21/09/2026"));
        }
        QCOMPARE(tranches.Texte("Debut") + tranches.Texte("Tranche"), "8/9/2026Automne");
        tranches.Ecrire();   // now he knows
        QCOMPARE(Compter(base, "Tranche WHERE Debut='2026-09-08' AND Tranche='Automne'"), 1);
        station.Ecrire("UPDATE Tranche SET Fin='2027-01-30' WHERE Ident=1");
        QVERIFY_EXCEPTION_THROWN(tranches.Supprimer(), Erreur);
        tranches.Supprimer();
        QCOMPARE(tranches.Nombre(), 1);
        QCOMPARE(tranches.Texte("Ident"), "2");
        tranches.Changer("Debut", "1/3/2027");
        station.Ecrire("DELETE FROM Tranche");
        try {
            tranches.Ecrire();
            QFAIL("a row that is gone was stored");
        } catch (const Erreur& erreur) {
            QVERIFY(erreur.Texte().contains("1/3/2027"));   // what was typed is not lost
        }
    }

    void Garde_Les_Horaires()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        std::vector<Horaire> horaires(7, {"20h00", "21h00"});
        Seances::Lire_Horaires(base, 2, horaires);
        QCOMPARE(horaires[0].debut + horaires[6].debut, "08h0020h00");
        Seances::Enregistrer_Horaires(base, 2, horaires);
        QCOMPARE(Compter(base, "Seances WHERE Seance='Mardi7' AND Horaire2='21h00'"), 1);
        QCOMPARE(Compter(base, "Seances"), 37);
        for (const char* tapee : {"08h30", "8h30", "08H30", "8:30"})
            QCOMPARE(Seances::Heure_Ecrite(tapee), "08h30");
        QCOMPARE(Seances::Heure_Ecrite("25h00"), "25h00");
    }
};

ESSAI(TestAdministration)
#include "test_administration.moc"
