#include "data/modeles/fabrique/Source.h"

#include "platform/Cellules.h"
#include "platform/Fichiers.h"

#include <QHash>
#include <QRegularExpression>
#include <QSqlDatabase>
#include <QSqlQuery>

#include <span>

namespace
{
using Valeurs = QHash<QString, QString>;

// Whole numbers and named values, with + - * / % and brackets. SQLite does the sum.
int Calculer(const QString& somme, const Valeurs& valeurs)
{
    static const QRegularExpression nom(R"([A-Za-z]\w*)"), chiffres(R"(^[-+*/%()\d ]+$)");
    static const QSqlDatabase calculatrice = [] {
        QSqlDatabase memoire = QSqlDatabase::addDatabase("QSQLITE", "calculatrice");
        memoire.setDatabaseName(":memory:");
        memoire.open();
        return memoire;
    }();
    QString texte = somme;
    for (QRegularExpressionMatch trouve; (trouve = nom.match(texte)).hasMatch();)
        texte.replace(trouve.capturedStart(), trouve.capturedLength(), '(' + valeurs.value(trouve.captured(), "?") + ')');
    QSqlQuery resultat(calculatrice);
    if (!chiffres.match(texte).hasMatch() || !resultat.exec("SELECT " + texte) || !resultat.next() || resultat.isNull(0))
        throw Erreur("cannot reckon " + somme);
    return resultat.value(0).toInt();
}

class Derouleur
{
public:
    Derouleur(const QString& variante, bool arabe) : variante(variante.isEmpty() ? "-" : variante), arabe(arabe) {}

    void Lire(std::span<const Source::Ligne> lignes)
    {
        while (!lignes.empty()) {
            const Ordre ordre = Decouper(lignes.front());
            const size_t longueur = Ouvre(lignes.front()) ? Longueur_Bloc(lignes) : 1;
            if (longueur > 1)
                Repeter(ordre, lignes.subspan(1, longueur - 2));
            else
                Suivre({ordre}, [this](const Ordre& simple) { Noter(simple); });
            lignes = lignes.subspan(longueur);
        }
    }

    std::vector<Ordre> ordres;

private:
    static bool Ouvre(const Source::Ligne& ligne) { return ligne.texte.startsWith("si ") || ligne.texte.startsWith("pour "); }

    static size_t Longueur_Bloc(std::span<const Source::Ligne> lignes)
    {
        int ouverts = 0;
        for (size_t i = 0; i < lignes.size(); ++i)
            if ((ouverts += Ouvre(lignes[i]) - (lignes[i].texte == "fin")) == 0)
                return i + 1;
        throw Erreur(lignes.front().lieu + ": its \"fin\" is missing");
    }

    QString Valeur(const QString& expression) const
    {
        if (expression.startsWith('@'))
            return Cellules::Lettre_Colonne(std::max(1, Calculer(expression.mid(1), valeurs)) - 1);
        return valeurs.contains(expression) ? valeurs[expression] : QString::number(Calculer(expression, valeurs));
    }

    Ordre Decouper(const Source::Ligne& ligne) const
    {
        static const QRegularExpression accolades(R"(\{([^{}]*)\})"), mot(R"re("((?:[^"]|"")*)"|(\S+))re");
        Ordre ordre{{}, ligne.lieu};
        QString texte = ligne.texte;
        Suivre({ordre}, [&](const Ordre&) {
            for (QRegularExpressionMatch trouve; (trouve = accolades.match(texte)).hasMatch();)
                texte.replace(trouve.capturedStart(), trouve.capturedLength(), Valeur(trouve.captured(1)));
        });
        for (const QRegularExpressionMatch& trouve : mot.globalMatch(texte)) {
            if (trouve.captured(2).startsWith('#'))
                break;
            const QStringList langues = trouve.captured(1).replace("\"\"", "\"").split(" | ");
            if (trouve.hasCaptured(2))
                ordre.mots.push_back({trouve.captured(2)});
            else
                ordre.mots.push_back({arabe ? langues.last() : langues.first(), true});
        }
        return ordre;
    }

    void Repeter(const Ordre& tete, std::span<const Source::Ligne> corps)
    {
        if (tete[0] == "si")
            return tete.Dit(variante) ? Lire(corps) : void();
        for (size_t i = 2; i < tete.mots.size(); ++i) {
            QStringList suite{tete[i]};
            if (const QStringList bornes = tete[i].split(".."); bornes.size() == 2) {
                suite.clear();
                for (int n = bornes[0].toInt(); n <= bornes[1].toInt(); ++n)
                    suite << QString::number(n);
            }
            for (const QString& valeur : suite) {
                valeurs[tete[1]] = valeur;
                Lire(corps);
            }
        }
    }

    void Noter(const Ordre& ordre)
    {
        if (ordre[0] == "soit") {
            valeurs[ordre[1]] = ordre[2];
            return;
        }
        const size_t tete = ordre[0] == "style" ? 2 : 1;
        std::vector<Ordre::Mot> suite;
        for (size_t i = tete; i < ordre.mots.size(); ++i) {
            const std::vector<Ordre::Mot> seul{ordre.mots[i]};
            for (const Ordre::Mot& mot : ordre.mots[i].cite ? seul : styles.value(ordre[i], seul))
                suite.push_back(mot);
        }
        if (ordre[0] == "style") {
            styles[ordre[1]] = suite;
            return;
        }
        suite.insert(suite.begin(), ordre.mots.front());
        ordres.push_back({suite, ordre.lieu});
    }

    QString variante;
    bool arabe;
    Valeurs valeurs;
    QHash<QString, std::vector<Ordre::Mot>> styles;
};
}

const QString& Ordre::operator[](size_t rang) const
{
    if (rang >= mots.size())
        throw Erreur("a word is missing");
    return mots[rang].texte;
}

double Ordre::Nombre(size_t rang) const
{
    bool lu = false;
    const double nombre = (*this)[rang].toDouble(&lu);
    if (!lu)
        throw Erreur("not a number: " + (*this)[rang]);
    return nombre;
}

bool Ordre::Dit(const QString& mot) const
{
    return std::ranges::any_of(mots, [&](const Mot& dit) { return !dit.cite && dit.texte == mot; });
}

void Suivre(const std::vector<Ordre>& ordres, const std::function<void(const Ordre&)>& executer)
{
    for (const Ordre& ordre : ordres) {
        try {
            executer(ordre);
        } catch (const Erreur& erreur) {
            throw Erreur(ordre.lieu + ": " + erreur.Texte());
        }
    }
}

Source::Source(const QString& styles, const QString& fichier)
{
    for (const QString& chemin : {styles, fichier}) {
        int numero = 0;
        for (const QString& brute : QString::fromUtf8(Fichiers::Lire(chemin)).split('\n')) {
            ++numero;
            const QString texte = brute.trimmed();
            if (texte.startsWith("variantes "))
                variantes = texte.section('#', 0, 0).simplified().split(' ').mid(1).replaceInStrings(QRegularExpression("^-$"), "");
            else if (!texte.isEmpty() && !texte.startsWith('#'))
                lignes.push_back({texte, chemin + ':' + QString::number(numero)});
        }
    }
}

bool Source::Bilingue() const
{
    return std::ranges::any_of(lignes, [](const Ligne& ligne) { return ligne.texte.contains(" | "); });
}

std::vector<Ordre> Source::Derouler(const QString& variante, bool arabe) const
{
    Derouleur derouleur(variante, arabe);
    derouleur.Lire(lignes);
    return derouleur.ordres;
}
