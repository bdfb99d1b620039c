#include "common/output/Manuel.h"
#include "common/run/Textes.h"
#include "common/school/Etablissement.h"
#include "common/tables/Schema.h"
#include "tests/Banc.h"
#include "tests/Essai.h"
#include "tests/Pdf.h"

#include <QDirIterator>
#include <QRegularExpression>

namespace
{
// Each source of the product: its path in the tree, and its text.
void Lire_Sources(const std::function<void(const QString& chemin, const QString& texte)>& lire)
{
    for (const char* dossier :
        {"platform", "common", "controls", "program", "skin", "timetable", "exam", "report", "convocation", "tools"}) {
        QDirIterator sources(QStringLiteral(SOURCES "/") + dossier, {"*.cpp", "*.h"}, QDir::Files, QDirIterator::Subdirectories);
        while (sources.hasNext()) {
            const QString chemin = sources.next();
            lire(chemin.mid(qstrlen(SOURCES) + 1), QString::fromUtf8(Fichiers::Lire(chemin)));
        }
    }
}
}

// What no compiler sees in the sources: a text without its words in data/langue/mots, a comparison that is never true, a column that
// stands where programs of the version before look for another one.
class TestLangue : public QObject
{
    Q_OBJECT

private slots:
    void Chaque_Texte_Est_Traduit()
    {
        const Banc banc;
        Textes textes;
        textes.Charger(Base::Fichier(banc.Chemin("Language.mdb")));
        textes.langue = Langue::Arabe;

        // \x22 is a quotation mark. Pieces that stand side by side are one text.
        const QString texte(R"((?:\s*u?\x22(?:[^\x22\\]|\\.)*\x22)+)");
        const QRegularExpression morceau(R"(\x22((?:[^\x22\\]|\\.)*)\x22)"), entier(texte);
        // A text in the call, unless it is the beginning of one that is made while running; texts between which the call chooses; a
        // variable, with the texts that its file gives it.
        const QRegularExpression appel(R"(Traduit\(\s*(?:QStringLiteral\()?()" + texte + R"()(\s*\+)?)");
        const QRegularExpression choix(R"(Traduit\([^\x22;]*\?(\s*\x22[^;]*?)\)\s*[;,:.)+])"), variable(R"(Traduit\((\w+)\))");
        const QString valeurs(R"(const char\*(?: const)? %1(?:\[\w*\])?(?: = | : |\{)([^;]*?)(?:;|\)\n))");
        QStringList sans_mots;
        int lus = 0;
        Lire_Sources([&](const QString& chemin, const QString& source) {
            const auto examiner = [&](const QString& textes_du_code) {
                for (const QRegularExpressionMatch& trouve : entier.globalMatch(textes_du_code)) {
                    QString francais;
                    for (const QRegularExpressionMatch& partie : morceau.globalMatch(trouve.captured()))
                        francais += partie.captured(1).replace("\\n", "\n").replace("\\\"", "\"");
                    ++lus;
                    if (textes.Traduire_Mot(francais).isNull() && francais.contains(QRegularExpression("[a-z]{2}")))
                        sans_mots << chemin + " : " + francais;
                }
            };
            for (const QRegularExpressionMatch& trouve : appel.globalMatch(source))
                if (trouve.captured(2).isEmpty())
                    examiner(trouve.captured(1));
            for (const QRegularExpressionMatch& trouve : choix.globalMatch(source))
                examiner(trouve.captured(1));
            for (const QRegularExpressionMatch& trouve : variable.globalMatch(source))
                for (const QRegularExpressionMatch& sienne : QRegularExpression(valeurs.arg(trouve.captured(1))).globalMatch(source))
                    examiner(sienne.captured(1));
        });
        QVERIFY(lus > 500);
        QVERIFY2(sans_mots.isEmpty(), qPrintable("No line in data/langue/mots for\n" + sans_mots.join('\n')));
    }

    // An empty QString is bound as NULL, which equals nothing: "(?='' OR `Classe`=?)" would leave out every row.
    void Aucune_Valeur_Liee_N_Est_Comparee_Au_Texte_Vide()
    {
        const QRegularExpression comparaison(R"(\?\s*(=|<>|!=)\s*''|''\s*\)?\s*(=|<>|!=)\s*\?)");
        QVERIFY(comparaison.match("WHERE ? = '' OR").hasMatch() && comparaison.match("WHERE coalesce(`Nom`, '')=?").hasMatch());
        QStringList fautes;
        Lire_Sources([&](const QString& chemin, const QString& source) {
            if (comparaison.match(source).hasMatch())
                fautes << chemin;
        });
        QCOMPARE(fautes.join(' '), "");
    }

    // Where events run during a work, its user may start another one, or close the window under it. Serie and frmTotale prevent that.
    void Aucune_Fenetre_Ne_Laisse_Passer_D_Autres_Actes()
    {
        const QRegularExpression passage(R"(processEvents\((?!QEventLoop::ExcludeUserInputEvents))");
        QStringList passages;
        Lire_Sources([&](const QString& chemin, const QString& source) {
            if (passage.match(source).hasMatch())
                passages << chemin;
        });
        passages.sort();
        QCOMPARE(passages.join(' '), "controls/output/Serie.cpp controls/windows/frmTotale.cpp");
    }

    // Stations that still run the published version read and write rows by the places of their columns.
    void Les_Nouvelles_Colonnes_Viennent_En_Dernier()
    {
        QStringList publiees = QString::fromUtf8(Fichiers::Lire(SOURCES "/tests/data/tables_publiees.txt")).split('\n', Qt::SkipEmptyParts);
        QString presentes("\n");
        for (const Schema::Table& table : Schema::Tables()) {
            if (table.de_langue)
                continue;
            QStringList mots{table.nom};
            for (const Schema::Colonne_Modele& colonne : table.colonnes)
                mots << colonne.nom;
            presentes += mots.join(' ') + " \n";
        }
        const QString version = publiees.takeFirst();
        QVERIFY2(version == version_suite.Texte(),
            qPrintable("The version has risen. tests/data/tables_publiees.txt becomes:\n" + version_suite.Texte() + '\n' + presentes));
        QVERIFY(publiees.size() > 40);
        for (const QString& publiee : publiees)
            QVERIFY2(presentes.contains('\n' + publiee.trimmed() + ' '),
                qPrintable("Columns of data/tables.txt have moved or gone: " + publiee));
    }

    void Le_Manuel_A_Les_Memes_Parties_Dans_Chaque_Langue()
    {
        const auto parties = [](Langue langue) {
            QStringList parties;
            for (const Manuel::Chapitre& chapitre : Manuel::Lire(Banc::Suite() + "Manuel", langue)) {
                parties << '\n' + chapitre.sujet;
                for (const QString& ligne : chapitre.texte.split('\n').filter(QRegularExpression("^(#|\\d+\\. )")))
                    parties << ligne.section(' ', 0, 0);   // a heading, or the number of a step
            }
            return parties.join(' ');
        };
        QVERIFY(parties(Langue::Francais).contains("\nsemaine # ## 1. 2. 3. ##"));
        QCOMPARE(parties(Langue::Anglais), parties(Langue::Francais));
        QCOMPARE(parties(Langue::Arabe), parties(Langue::Francais));
    }

    void La_Notice_A_Toutes_Ses_Pages()
    {
        const auto serrer = [](QString texte) { return texte.removeIf([](QChar lettre) { return lettre.isSpace() || lettre == '#'; }); };
        const QString notice = serrer(Lire_Fichier_Pdf(Banc::Suite() + "notice.pdf"));
        const std::vector<Manuel::Chapitre> chapitres = Manuel::Lire(Banc::Suite() + "Manuel", Langue::Francais);
        for (const Manuel::Chapitre& chapitre : chapitres)
            for (const QString& ligne : chapitre.texte.split('\n'))
                QVERIFY2(!ligne.startsWith('#') || notice.contains(serrer(ligne)), qPrintable(ligne));
        QVERIFY(notice.contains(serrer(chapitres.back().texte.trimmed().right(20))));
    }
};

ESSAI(TestLangue)
#include "test_langue.moc"
