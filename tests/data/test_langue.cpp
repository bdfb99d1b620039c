#include "common/output/Manuel.h"
#include "common/run/Textes.h"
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

// What no compiler sees in the sources: a text without its words in data/langue/mots, a comparison that is never true.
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

        // \x22 is a quotation mark.
        const QRegularExpression appel(R"(Traduit\(\s*(?:QStringLiteral\()?((?:\s*u?\x22(?:[^\x22\\]|\\.)*\x22)+)(\s*\+)?)");
        const QRegularExpression morceau(R"(\x22((?:[^\x22\\]|\\.)*)\x22)");
        QStringList sans_mots;
        int lus = 0;
        Lire_Sources([&](const QString& chemin, const QString& source) {
            for (const QRegularExpressionMatch& trouve : appel.globalMatch(source)) {
                if (!trouve.captured(2).isEmpty())   // the beginning of a text that is made while running
                    continue;
                QString texte;
                for (const QRegularExpressionMatch& partie : morceau.globalMatch(trouve.captured(1)))
                    texte += partie.captured(1).replace("\\n", "\n").replace("\\\"", "\"");
                ++lus;
                for (const QString& ligne : textes.Traduire_Mot(texte) == texte ? texte.split('\n') : QStringList())
                    if (textes.Traduire_Mot(ligne) == ligne && ligne.contains(QRegularExpression("[a-z]{2}")))
                        sans_mots << chemin + " : " + ligne;
            }
        });
        QVERIFY(lus > 500);
        QVERIFY2(sans_mots.isEmpty(), qPrintable("No line in data/langue/mots for\n" + sans_mots.join('\n')));
    }

    // An empty QString is bound as NULL, which equals nothing: "(?='' OR `Classe`=?)" would leave out every row.
    void Aucune_Valeur_Liee_N_Est_Comparee_Au_Texte_Vide()
    {
        const QRegularExpression comparaison(R"(\?\s*(=|<>|!=)\s*''|''\s*(=|<>|!=)\s*\?)");
        QVERIFY(comparaison.match("WHERE ? = '' OR").hasMatch());
        QStringList fautes;
        Lire_Sources([&](const QString& chemin, const QString& source) {
            if (comparaison.match(source).hasMatch())
                fautes << chemin;
        });
        QCOMPARE(fautes, QStringList());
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
