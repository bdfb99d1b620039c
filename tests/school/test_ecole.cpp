#include "common/sessions/Semestre.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/school/Ecole.h"
#include "tests/school/Epreuves.h"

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

    // The same of its exams.
    void S_Examine_Sans_Conflit()
    {
        Banc banc;
        Base base("DSN=MonBrox");
        const Ecole ecole;
        ecole.Remplir(base);
        Examiner_Ecole(base);
        const std::vector<Examen> examens = Examens::Lire(base, 1, SemaineExamen::Examen1);
        QVERIFY(int(examens.size()) >= ecole.classes * 8);
        std::map<std::pair<QString, Position>, bool> pris;   // by a common exam
        for (const Examen& examen : examens) {
            QVERIFY(pris.emplace(std::pair{examen.seine.Nom_Classe(), examen.position}, false).second);
            for (const QString& nom : {examen.Salle(0), examen.Salle(1), examen.seine.Enseignant(0, 0), examen.seine.Enseignant(0, 1)}) {
                const auto [place, libre] = pris.emplace(std::pair{nom, examen.position}, examen.seine.Est_Commune());
                QVERIFY2(nom.isEmpty() || libre || (place->second && examen.seine.Est_Commune()), qPrintable(nom));
            }
        }
    }
};

ESSAI(TestEcole)
#include "test_ecole.moc"
