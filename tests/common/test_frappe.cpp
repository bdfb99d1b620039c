#include "common/run/Frappe.h"
#include "tests/Essai.h"

#include <algorithm>

namespace
{
// Types into a list that stands on its first line, and gives its name and what is told. "·" is a look at the keys, "…" a pause, "\b"
// Backspace. Names in brackets are busy; a list that begins with an empty line has it for nobody.
QString Taper(const QString& noms, const QString& touches)
{
    Frappe::Liste liste{.noms = {}, .ici = 0};
    QStringList pris;
    for (const QString& nom : noms.split(", "))
        nom.startsWith('(') ? pris << nom.sliced(1).chopped(1) : liste.noms << nom;
    if (liste.noms[0].isEmpty())
        liste.dire_absent = [&](const Frappe::Convient& convient) {
            const auto nom = std::ranges::find_if(pris, convient);
            return nom == pris.end() ? QString() : *nom + " est pris";
        };
    Frappe frappe;
    QString dit;
    int depuis = 100;
    for (const QChar touche : touches) {
        if (touche == u'·' || touche == u'…') {
            depuis += touche == u'·' ? 1100 : 4900;
            continue;
        }
        const auto reponse = touche == '\b' ? frappe.Effacer(liste) : frappe.Taper(liste, touche, depuis);
        liste.ici = reponse ? reponse->ligne : liste.ici;
        dit = reponse ? reponse->explication : "s'ouvre";
        depuis = 100;
    }
    return QString(liste.noms[liste.ici] + ' ' + dit.remove("Rien dans cette liste ne commence par ")).trimmed();
}
}

class TestFrappe : public QObject
{
    Q_OBJECT

private slots:
    void Les_Lettres_Menent_Au_Nom_Ou_A_Personne()
    {
        const char* enseignants = "Omar Ali, Ben Ali, Ben Salah, Élie, Hamdi, Mohamed, N'Diaye, Toumi, Touati, Zouari";
        const char* libres = ", Haddad Sami, Mrad, Rezgui, Sami, Toumi, (Trabelsi), (Haddad), (Mrad Sami)";
        const char *classes = "2nde, 1re10, 1re1, GL 1, GL 2", *matieres = "Chimie, Analyse 1, Analyse 2, Anglais";
        const char *nombres = "1, 2, 3, 10, 11, 12", *arabes = "نحو, الكيمياء, سلمى, فاطمة";
        const struct
        {
            const char *noms, *touches, *mene;
        } cas[] = {
            {enseignants, "toua", "Touati"},
            {enseignants, "elie", "Élie"},
            {enseignants, "n'd", "N'Diaye"},
            {enseignants, "ben s", "Ben Salah"},
            {enseignants, "toumi ", "Toumi"},
            {enseignants, "toumi ali", "Omar Ali « toumi ali »."},
            {enseignants, " ", "Omar Ali s'ouvre"},
            {"TD, C, MP", "cm", "TD « cm »."},
            // of two with the same letters, who was typed with his accents
            {"Ali, Cherif, Chérif", "chérif", "Chérif"},
            {"Ali, Chérif, Cherif", "cherif", "Cherif"},
            {", Algèbre, (Algebre)", "algebre", "Algèbre"},
            {arabes, "الكيميا", "الكيمياء"},
            {arabes, "سلمي", "سلمى"},
            {arabes, "فاطمه", "فاطمة"},
            // one letter again and again
            {enseignants, "tt", "Touati"},
            {enseignants, "ttt", "Toumi"},
            {enseignants, "t…t", "Touati"},
            // typing errors
            {enseignants, "toux\bmi", "Toumi"},
            {enseignants, "toumi x\b", "Toumi"},
            {enseignants, "zou\b\b\b", "Omar Ali"},
            {enseignants, "toum·i\b\b\b\b\b", "Omar Ali"},
            {enseignants, "toumi…z·o\b\b", "Toumi"},
            {enseignants, "xy·q\b", "Omar Ali « xy »."},
            {enseignants, "toumu·toumi", "Toumi"},
            {enseignants, "zou·toumu·toumi", "Toumi"},
            {enseignants, "toumx…t…toumi", "Toumi"},
            {enseignants, "ben…x\bham", "Hamdi"},
            {enseignants, "ben…x\b\bn s", "Ben Salah"},
            {enseignants, "hamdx·t", "Omar Ali « hamdxt »."},
            {enseignants, "hamdx·to", "Toumi"},
            {"TD, C, MP", "tx·c", "C"},
            // then another name
            {enseignants, "toumi·zou", "Zouari"},
            {enseignants, "toumi…zou", "Zouari"},
            {enseignants, "t…o", "Omar Ali"},
            {"1A1, 2A1, 3B1, 3B2", "3b………2", "2A1"},
            {enseignants, "toumi…xy", "Toumi « xy »."},
            // then the rest of the name
            {enseignants, "t·o·u·a", "Touati"},
            {enseignants, "m…ohamed", "Mohamed"},
            {enseignants, "mo…hamed", "Mohamed"},
            {enseignants, "moham…e", "Mohamed"},
            {enseignants, "ben…ali", "Ben Ali"},
            {"Ali Omar, Ben Ali", "ben·ali", "Ben Ali"},
            {enseignants, "ben …s", "Ben Salah"},
            {enseignants, "ben… s", "Ben Salah"},
            {"Haddad Sami, Haddad", "haddad… ", "Haddad"},
            {"Haddad Sami, Haddad", "haddad…  ", "Haddad s'ouvre"},
            {enseignants, "toumi… ", "Toumi s'ouvre"},
            // figures
            {nombres, "10", "10"},
            {nombres, "23", "1 « 23 »."},
            {nombres, "23·3", "3"},
            {nombres, "1…2", "2"},
            {classes, "1re1", "1re1"},
            {classes, "1re10", "1re10"},
            {classes, "1re1·0", "1re10"},
            {classes, "1re12", "2nde « 1re12 »."},
            {classes, "gl 3", "2nde « gl 3 »."},
            // a mark that is meant for the next field
            {matieres, "ang12,5", "Anglais « ang12,5 »."},
            {matieres, "ang12\b\b\b\b", "Analyse 1"},
            {matieres, "ana,5", "Analyse 1 « ana,5 »."},
            {matieres, "analyse 2·15", "Analyse 2 « 15 »."},
            {matieres, "analyse 2…15", "Analyse 2 « 15 »."},
            // who isn't offered is not his neighbour
            {libres, "t", "Toumi"},
            {libres, "t·r", "Trabelsi est pris"},
            {libres, "toumi…trabelsi", "Trabelsi est pris"},
            {libres, "trabelsi·sam", "Sami"},
            {libres, "haddad", "Haddad est pris"},
            {libres, "haddad ", "Haddad est pris"},
            {libres, "haddad s", "Haddad Sami"},
            {libres, "mrad… sami", "Mrad Sami est pris"},
            {libres, "toum·s", "« toums »."},
            {libres, "toum·sa", "Sami"},
            {libres, "toum·s·a", "Sami"},
            {libres, "toumx…s·a", "Sami"},
            {libres, "toumi5", "« toumi5 »."},
            {libres, "sami\b\b\b\b", ""},
            {libres, "x·y\b\b", ""},
        };
        for (const auto& [noms, touches, mene] : cas)
            QCOMPARE(QString(touches) + " : " + Taper(noms, touches), QString(touches) + " : " + mene);
    }

    void Un_Blanc_Continue_Le_Nom_Compris()
    {
        const Frappe::Liste classes{.noms = {"GL1", "MP5 C"}};
        Frappe frappe;
        for (const auto& [lettre, depuis] : {std::pair("g", 0), {"m", 1500}, {"p", 100}, {"5", 100}})
            frappe.Taper(classes, lettre, depuis);
        QVERIFY(frappe.Attend_Un_Blanc(classes));
    }
};

ESSAI(TestFrappe)
#include "test_frappe.moc"
