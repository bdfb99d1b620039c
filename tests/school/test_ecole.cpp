#include "common/sessions/Semestre.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/school/Ecole.h"

#include <set>

class TestEcole : public QObject
{
    Q_OBJECT

private slots:
    // Whoever tests conflicts relies on it: nobody teaches two classes at once, but for common sessions.
    void N_A_Pas_De_Conflit()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        const Ecole ecole;
        ecole.Remplir(base);
        const Semestre semestre(base, 1);
        QVERIFY(int(semestre.Seances().size()) > ecole.classes * ecole.seances_par_classe * 3 / 4);
        std::set<QString> codes;
        for (int rang = 0; rang < int(semestre.Seances().size()); ++rang) {
            const Semestre::Seance& seance = semestre[rang];
            const Seine seine = semestre.Lire(rang);
            codes.insert(seine[Seine::Code]);
            for (int bloc = 0; bloc < 6; ++bloc) {
                for (const auto& [qui, nom] :
                    {std::pair{Semestre::Enseignant, seine.Enseignant(bloc)}, {Semestre::Salle, seine.Salle(bloc)}}) {
                    if (nom.isEmpty())
                        continue;
                    for (const int autre : semestre.Occupations(qui, nom, seance.position.jour, *seance.horaire))
                        QVERIFY2(autre == rang || (seine.Est_Commune() && semestre.Lire(autre).Est_Commune()),
                            qPrintable(nom + ' ' + seance.position.Code()));
                }
            }
            QCOMPARE(semestre.Occupations(Semestre::Classe, seance.classe, seance.position.jour, *seance.horaire).size(), size_t(1));
        }
        QVERIFY(codes.size() >= 6);
    }
};

ESSAI(TestEcole)
#include "test_ecole.moc"
