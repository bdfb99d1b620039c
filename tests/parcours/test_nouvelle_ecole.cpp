#include "tests/Bureau.h"
#include "tests/Essai.h"

#include <QCheckBox>

// A school begins with an empty file and gets its first session through windows alone.
class TestNouvelleEcole : public QObject
{
    Q_OBJECT

    // One record, by the labels of its editor. Lists take an entry, boxes a text.
    static void Ajouter(Bureau& bureau, const QString& bouton, const std::vector<std::pair<QString, QString>>& champs)
    {
        QWidget* fiches = bureau.Ouvrir(bouton, "XEnseignant");
        Cliquer(fiches, "cmdAdd");
        for (const auto& [etiquette, valeur] : champs) {
            QWidget* champ = Champ(fiches, etiquette);
            if (auto* liste = qobject_cast<QComboBox*>(champ))
                Choisir(liste, valeur);
            else
                Ecrire(champ, valeur);
        }
        Cliquer(fiches, "cmdUpdate");
        QCOMPARE(Trouver<QLabel>(fiches, "lblStatus")->text(), "Enregistrement n° : 1 / 1");
    }

private slots:
    void Commence_De_Rien()
    {
        Banc banc;
        Reponses reponses;
        {
            Bureau bureau;
            QWidget* connexion = bureau.Ouvrir("KiFlaXP5", "frmLogin");
            Remplir(connexion, "TxtNewPass", "Éclair 12");
            Remplir(connexion, "TxtNewPass2", "Éclair 12");
            Cliquer(connexion, "CmdValider");
            QWidget* parametres = Attendre("Emploi");
            Cliquer(parametres, "cmdAdd");
            Remplir(parametres, "Text2", "MÉ");
            Remplir(parametres, "Text3", "Mécanique & Énergie");
            Cliquer(parametres, "Command3");

            // Names stay as they are typed, apostrophes and accents included.
            Ajouter(bureau, "KiFlaXP15", {{"Nom", "Licence d'été"}, {"Département", "MÉ"}});
            Ajouter(bureau, "KiFlaXP4", {{"Nom", "L'1 été"}, {"Département", "MÉ"}, {"Catégorie", "Licence d'été"}, {"Capacité", "30"}});
            Ajouter(bureau, "KiFlaXP2", {{"Nom", "Mécanique"}, {"Classe", "L'1 été"}});
            Ajouter(bureau, "KiFlaXP3", {{"Nom", "L'Amphi Été"}, {"Places", "120"}});
            Ajouter(bureau, "KiFlaXP1", {{"Nom", "N'Guessan Zoé"}, {"Prénom", "Aïcha"}});

            QWidget* emplois = bureau.Ouvrir("KiFlaXP6", "Emploi2");
            Dans(
                "XSaisie", [&] { Cliquer(emplois, "Seance2(1)"); },
                [](QWidget* saisie) {
                    Choisir(saisie, "CbMat", "Mécanique");
                    Choisir(saisie, "CbSalle1", "L'Amphi Été");
                    Choisir(saisie, "CbEns1", "N'Guessan Zoé");
                    Cliquer(saisie, "KiflaXP1");
                });
            Cliquer(emplois, "Valider");
            QVERIFY(bureau.principale->close());
            QVERIFY(!Fenetre("Emploi2"));
        }
        QCOMPARE(reponses.dites, QStringList());

        Bureau bureau;
        QWidget* emplois = bureau.Ouvrir("KiFlaXP6", "Emploi2");
        for (const auto& [vue, nom] : {std::pair{"Classe", "L'1 été"}, {"Enseignant", "N'Guessan Zoé"}, {"Salle", "L'Amphi Été"}}) {
            Cliquer(emplois, vue);
            QCOMPARE(Trouver<QComboBox>(emplois, "Combo2")->currentText(), nom);
            const Cellule& seance = Trouver<Seance>(emplois, "Seance2(1)")->Montree();
            QCOMPARE(seance.Matiere, "Mécanique");
            QCOMPARE(seance.Debut, 9 * 60 + 45);
        }
    }
};

ESSAI(TestNouvelleEcole)
#include "test_nouvelle_ecole.moc"
