#include "controls/forms/Tableau.h"
#include "controls/look/Apparence.h"
#include "tests/Gestes.h"
#include "tests/school/Mesure.h"
#include "tools/import/Importation.h"

namespace
{
// 10,000 students of a text file, without passwords: "Tester", then "Valider" up to its message.
const Mesure ligne("import", [](Chantier& chantier) {
    Base& base = chantier.contexte.base;
    const Lignes classes = base.Lire("SELECT `Nom` FROM `Classe`");
    QString texte = "Nom;Prénom;Classe;Carte;Groupe;Courriel\r\n";
    for (int n = 0; n < 10'000; ++n)
        texte += QStringLiteral("Trabelsi %1;Sami %1;%2;I%1;%3;e%1@ecole.example\r\n")
                     .arg(n)
                     .arg(classes[n % classes.Nombre()].Texte(0))
                     .arg(n % 3 + 1);
    Fichiers::Ecrire_Texte(chantier.banc.Chemin("etudiants.txt"), texte);

    Appliquer_Apparence(*qApp, chantier.contexte.textes.langue);
    Import::Importation fenetre(chantier.contexte, LigneCommande("Table=Etudiants ^Nom|"));
    fenetre.show();
    (void)QTest::qWaitForWindowExposed(&fenetre);
    Controle<QLineEdit>(&fenetre, "Text1")->setText(chantier.banc.Chemin("etudiants.txt"));
    QTest::keyClick(Controle(&fenetre, "Text1"), Qt::Key_Return);
    int source = 0;
    for (const int colonne : {1, 3, 4, 8, 15, 14})
        Controle<Tableau>(&fenetre, "Flex1")->Poser(0, colonne, QString::number(++source));

    const auto importer = [&] {
        Controle<QAbstractButton>(&fenetre, "Command4")->click();
        fenetre.repaint();
        QTimer::singleShot(0, [] { QApplication::activeModalWidget()->close(); });
        Controle<QAbstractButton>(&fenetre, "Command1")->click();
    };
    const double rapport = chantier.Rapport(
        importer, [&] { base.Ecrire("DELETE FROM `Etudiant`"); }, 5);
    if (Compter(base, "`Etudiant`") != 10'000)
        qFatal("the students were not imported");
    return rapport;
});
}
