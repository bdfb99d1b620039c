#include "controls/forms/ListeTapee.h"
#include "tests/Essai.h"

// Keys are typed into a column of three cells: ↓, ↑, ⏎, a pressed button (□), a click on a cell (a, b, c). A cell shows what it holds.
class test_liste_tapee : public QObject
{
    Q_OBJECT

private slots:
    void Chaque_Texte_Va_Dans_Sa_Case_data()
    {
        QTest::addColumn<QString>("cases");
        for (const auto& [touches, cases] : std::initializer_list<std::pair<const char*, const char*>>{
                 {"1↓2↓3↓", "1 2 3"},
                 {"1↓↓3↓", "1 - 3"},        // an absent student
                 {"1↓2↓3↓4↓5↓", "1 2 3"},   // a list that is too long
                 {"1↓2↓3⏎4⏎", "1 2 3"},
                 {"1↓2↓↓4", "1 2 -"},
                 {"1↓2↓3↓4c5", "1 2 5"},
                 {"1↓2↓↑3", "1 3 -"},   // corrected
                 {"1↓2↓3↓↑4", "1 2 4"},
                 {"1↓2□↓3", "1 2 3"},   // "Valider" within the list
                 {"1□2↓3↓", "1 - -"},   // … in place of the arrow: who doesn't look shifts nothing
                 {"1□2↓b3", "1 3 -"},
                 {"1⏎2", "2 - -"},
                 {"c1⏎2", "- - 2"},
             })
            QTest::newRow(touches) << cases;
    }
    void Chaque_Texte_Va_Dans_Sa_Case()
    {
        ListeTapee liste;
        QStringList cases(3, "-");
        int ligne = 0;
        bool ouverte = false;
        for (const QChar touche : QString(QTest::currentDataTag())) {
            const bool derniere = ligne == 2, tapee = touche.isDigit() ? ouverte : std::exchange(ouverte, false);
            if (touche.isDigit() && (tapee || liste.Prendre()))
                cases[ligne] = touche, ouverte = true;
            else if (touche == u'↓')
                ligne += liste.Descendre(tapee, derniere);
            else if (touche == u'↑')
                ligne -= liste.Remonter();
            else if (touche == u'⏎')
                liste.Entrer(derniere);
            else if (touche == u'□')
                liste = {ListeTapee::Due};
            else if (touche.isLetter())
                liste = {}, ligne = touche.unicode() - 'a';
        }
        QTEST(cases.join(' '), "cases");
    }
};

ESSAI(test_liste_tapee)
#include "test_liste_tapee.moc"
