#include "tools/import/Titres.h"

#include "common/school/Annuaire.h"

#include <QRegularExpression>

namespace Import
{
namespace
{
QRegularExpression Mots(const QString& motif)
{
    return QRegularExpression(motif, QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption);
}

// All words that this file knows. Who has a number in the list may be called "Total" or "Principal".
const QString une_classe = "\\b((nom de la )?classe|class|division|(ال)?قسم)\\b";
const QRegularExpression intitule = Mots("^\\W*((les )?(pr[ée])?noms?|(\\S+ ){0,2}(sur|fore)?names?|identit[ée]|(ال)?([اأإ]سم|لقب|نسب))"
                                         "\\b(?! ?\\d| de la classe|.*:\\W*\\w|.*signature)");   // but "Nom 1" is somebody
const QRegularExpression compte = Mots(
    "^\\W*((\\w+ ){0,2}(totale?|moyenne(?! section| tension)|average)|effectifs?|nombre|nb|number of|admise?s?|gar[çc]ons|filles?|boys|girls|"
    "redoublants|externes|(ال)?(مجموع|جملة|عدد|معدل|ذكور|إناث))\\b");
const QRegularExpression partie = Mots("^\\W*(groupe?( \\w{1,2})?|" + une_classe + ")$");   // of a class, if it stands among pupils
const QRegularExpression signataire = Mots(
    "^\\W*((l[ea] |the |class )?(direct(eur|rice)|proviseur|principal|professeur|teacher|head|dean|doyen|chef|jury)e?"
    "( (g[ée]n|princ|d(es?|u)? ?\\b|of ).*)?|cachet|(fait|arr[êe]t[ée]e?) (à|le) .*|.*([ée]margement|signature).*|(ال)?(إمضاء|مدير).*|(page|صفحة) ?\\d.*)\\W*$");
const QRegularExpression annonce = Mots("^((liste? .*)?" + une_classe + "(?=\\W*:|\\W*(de )?\\w*\\d)|(liste? .*|.*(?<!\\bde |\\bla )\\b)("
    + une_classe + "|fili[èe]re|groupe?|(ال)?(فوج|فصل|صف))(?= ?:))\\W*(de )?(?<nom>)");   // "Classe : 1re A", "Niveau 1 – Groupe : 1re A"
const QRegularExpression liste = Mots("^\\W*(liste?|(ال)?(قائمة|لائحة))\\b");
const QRegularExpression separation(" *[(|:] *| +[-–—] +| +20\\d\\d");   // what stands behind a class in its title

constexpr auto lettree = [](const QString& texte) { return std::ranges::any_of(texte, [](QChar signe) { return signe.isLetter(); }); };
constexpr auto chiffree = [](const QString& texte) { return std::ranges::any_of(texte, [](QChar signe) { return signe.isDigit(); }); };

// What a row may be: a record, a record that has less than the others, no word, and what isn't one.
enum Genre { Fiche, Courte, Vide, Titre, Fin, Colonnes };   // Fin: a total, who signs, and what stands below; Colonnes: "N°;Nom;Prénom"

// How surely a title names the class of the rows below: "Chimie" may, "1re A – 32 élèves" has one that the school knows.
enum Surete { Aucune, Possible, Connue, Dite };
using Nommee = std::pair<Surete, QString>;

// A list, read as with a pencil: what does a usual row look like, and what is each that isn't like it?
struct Liste
{
    Liste(const Cible& cible, const Liaisons& liaisons, const Rangees& lues)
        : rangees(lues), classes(cible.Position("Classe") < 0 ? Domaine() : cible.Domaine_De(cible.Position("Classe")))
    {
        for (const Rangee& rangee : rangees)
            largeur = std::max(largeur, int(rangee.champs.size()));
        Trouver_Les_Colonnes(cible, liaisons);
        for (size_t n = 0; n < rangees.size(); ++n) {
            formes.emplace_back(largeur + 2, ' ');
            for (int c = debut; c <= largeur; ++c)
                if (const QString texte = rangees[n].Champ(c); lettree(texte) || chiffree(texte))
                    formes[n][c] = lettree(texte) || (c == nom && !personnes) ? 'a' : '1';
            numero = Est_La_Premiere(n) && !std::ranges::count(liaisons, debut, &Liaison::source) ? debut : numero;
        }
        Trouver_La_Forme_Usuelle();
        const auto entier = [&](const Rangee& rangee) { return rangee.Champ(nom).trimmed().contains(' '); };
        entiers = personnes && prenom + classe == 0 && 2 * std::ranges::count_if(rangees, entier) > std::ssize(rangees);
        const auto chiffre = [&](const Rangee& rangee) { return lettree(rangee.Champ(nom)) && chiffree(rangee.Champ(nom)); };
        chiffres = 2 * std::ranges::count_if(rangees, chiffre) > std::ssize(rangees);
    }

    void Trouver_Les_Colonnes(const Cible& cible, const Liaisons& liaisons)
    {
        const auto source = [&](int c) { return c < 0 || liaisons[size_t(c)].source > largeur ? 0 : liaisons[size_t(c)].source; };
        prenom = source(cible.Position("Prénom")), classe = source(cible.Position("Classe"));
        nom = std::max(source(cible.Position("Nom")), source(cible.Position("Module")));
        personnes = cible.Position("Prénom") >= 0 && nom + prenom > 0;   // a list may have their cards alone
        eleves = personnes && cible.Position("Classe") >= 0;
        legendes = cible.Legendes(cible.Nom_Table()) + QStringList{"Élève", "Elève", "Pupil", "التلميذ"};
        for (int c = 0; c < int(liaisons.size()); ++c)
            if (source(c) > 0 && (nom == 0 ? cible.Nomme(c) && c != cible.Colonne_Type() : nom == source(c))) {
                nom = source(c);
                legendes << cible.Legendes(cible.Colonnes()[size_t(c)].nom);
            }
        const auto ecrite = [](const Rangee& rangee) { return lettree(rangee.Champ(1)); };
        debut = std::ranges::count(liaisons, 1, &Liaison::source) || std::ranges::any_of(rangees, ecrite) ? 1 : 2;
    }

    // The most frequent one; a name alone counts less, for titles look like it.
    void Trouver_La_Forme_Usuelle()
    {
        QHash<QByteArray, int> rangs;
        usuelle.fill(' ', largeur + 2);
        for (size_t n = 0; n < formes.size(); ++n)
            if (formes[n][nom] != ' ' && (numero ? formes[n][numero] == '1' : !Nomme_Les_Colonnes(n))) {
                rangs[formes[n]] += Remplies(formes[n]) > 1 ? 5 : 1;
                usuelle = rangs[formes[n]] >= rangs[usuelle] ? formes[n] : usuelle;
            }
    }

    // The questions that a person asks, in their order, each with a row that it finds. `dessus`: what the row above is.
    Genre Juger(size_t n, Genre dessus)
    {
        const QByteArray& forme = formes[n];
        const QString ecrit = Texte(n, nom);   // where the others have their name
        const int remplies = Remplies(forme), toutes = Remplies(usuelle), pareilles = Pareilles(forme);
        const bool nom_seul = remplies == (forme[nom] != ' ') + (forme[classe] != ' ');
        const bool comme_les_autres = 2 * pareilles > toutes && forme[nom] == 'a' && forme[numero] == usuelle[numero];

        if (remplies == 0 || (remplies == 1 && forme[numero] == '1' && Texte(n, numero).size() < 3))   // "12;;", but "601" is a class
            return Vide;
        if (Nomme_Les_Colonnes(n))   // "N°;Nom;Prénom"
            return Colonnes;
        if (dessus > Vide && !forme.contains('1') && usuelle.contains('1') && remplies >= toutes)
            return Titre;   // "Désignation;Places" above "Amphi 1;250"
        // "Total : 28" ends a part of the list, "Filles" opens one. Below codes the whole row tells it: "Total;;12".
        const QString dit = personnes || lettree(ecrit) ? ecrit : Titre_De(n);
        if (forme[numero] != '1' && (dit.contains(compte) || (personnes && dit.contains(partie))))
            return chiffree(Titre_De(n)) ? Fin : Titre;
        if (ecrit.contains(liste) || (personnes && ecrit.contains(':')))   // "Liste des salles", "Classe : 1re A"
            return Titre;
        if (eleves && !classe && (forme != usuelle || !forme.contains('1')) && forme[numero] != '1' && Commence_Par_Une_Classe(n))
            return Titre;   // "CP", "CP;Mme Tazi", "601 – 5 élèves"
        if (eleves && !chiffres && forme[numero] != '1' && chiffree(ecrit)
            && (nom_seul || forme != usuelle || (!forme.contains('1') && !classes.Trouver(ecrit).isEmpty())))
            return Titre;   // "1re A;;Salle 2", "1re A;1re B"
        if (!personnes && !classe && nom_seul && !classes.Vide() && ecrit.contains(annonce))
            return Titre;   // "Classe : 6e1" above names alone
        if (!personnes && !classe && nom_seul && (chiffree(ecrit) || !comme_les_autres) && !Nommer(ecrit).isEmpty())
            return Titre;   // "1re A" above its subjects; but "Chimie" among names alone is one of them

        if (comme_les_autres && !nom_seul)   // "3;Sassi;Ida;" where others have a telephone; "Le Directeur;M. Tazi" may sign
            return !numero && ecrit.contains(signataire) ? Courte : Fiche;
        if (!personnes && forme[nom] == ' ' && 2 * pareilles >= toutes)   // ";30": a room without a name will be refused, and told
            return Fiche;

        if (ecrit.contains(signataire) || (dessus == Fin && !comme_les_autres))   // "Le Directeur", then "M. Tazi"
            return Fin;
        if (personnes && nom_seul && Nomme_Une_Classe(n, ecrit))   // "Terminale S"
            return Titre;
        if (comme_les_autres)   // "Sassi Ida" among others who have nothing but a name; "Papillons" may be a class that the school lacks
            return dessus == Fin || (entiers && !ecrit.contains(' ')) ? Courte : Fiche;
        return Est_Un_Titre(n, dessus) ? Titre : Courte;
    }

    // "CP – M. Tazi", but "3 - Abid Eva" isn't in 3e. "CP;Mme Tazi", but "Blanc;Marie" is a pupil, whatever the classes are called.
    bool Commence_Par_Une_Classe(size_t n) const
    {
        const QString debut_du_nom = Texte(n, nom).section(separation, 0, 0), suite = Texte(n, prenom);
        const bool prenomme = !suite.isEmpty() && !chiffree(debut_du_nom + suite) && !suite.contains(':') && Sans_Titre(suite) == suite;
        return !prenomme && (lettree(debut_du_nom) || debut_du_nom.size() > 2) && !classes.Trouver(debut_du_nom).isEmpty();
    }

    // A name alone: of a class that is known or said to be one. Where all others have their first name beside it, "Terminale S" is one,
    // too, but "Sassi" is somebody.
    bool Nomme_Une_Classe(size_t n, const QString& ecrit) const
    {
        static const QRegularExpression dite = Mots("^(" + une_classe + "|\\w+ section$)"), lettre(" \\pL$");
        const bool sans_prenom = !classe && formes[n][prenom] != usuelle[prenom] && ecrit.contains(lettre);
        return sans_prenom || ecrit.contains(dite) || !classes.Trouver(ecrit).isEmpty() || Commence_Par_Une_Classe(n);
    }

    // A row that has less than the others: a title, or a pupil who has no telephone?
    bool Est_Un_Titre(size_t n, Genre dessus)
    {
        const QString ecrit = Texte(n, nom);
        if (formes[n][nom] == ' ' || formes[n][numero] == 'a' || ecrit.contains(':'))
            return true;
        const bool seul = Remplies(formes[n]) == 1 || (personnes && Pareilles(formes[n]) <= 1);
        if (!seul)   // "Lycée;;Classe de 5E3"
            return !classe && Lire_La_Classe(Titre_De(n)).first > Possible;
        if (dessus == Vide || (!personnes && classes.Vide() && dessus >= Titre && !chiffree(ecrit)))   // "Bloc B" above its rooms
            return true;
        return n + 1 < formes.size() && (Nomme_Les_Colonnes(n + 1) || (numero && Est_La_Premiere(n + 1)));
    }

    QString Titre_De(size_t n) const   // its cells, and what wide gaps part: "Classe : 1re A | Effectif : 32"
    {
        static const QRegularExpression blancs("\\s{2,}");
        return rangees[n].champs.mid(debut - 1).join("  ").remove('"').trimmed().replace(blancs, " | ");
    }

    Nommee Lire_La_Classe(const QString& titre)
    {
        const QString commencement = titre.section(separation, 0, 0);
        if (titre.contains(compte) || titre.contains(partie))   // "Filles 1 : 28" may be a class, "Total 1re A : 28" is none
            return {Nommer(commencement).isEmpty() ? Aucune : Connue, Nommer(commencement)};

        // One that the school has, at the end of a part: "Liste des élèves de la 1re A – 32 élèves". Behind "Classe :", only there.
        static const QRegularExpression cellule(" \\| "), mot = Mots("(?<=^| )(?=\\w)");
        const qsizetype annoncee = annonce.match(titre).capturedStart("nom");
        const QString lu = annoncee < 0 ? titre : titre.left(annoncee) + titre.mid(annoncee).section(cellule, 0, 0);
        for (const QRegularExpressionMatch& premier : mot.globalMatch(lu, std::max<qsizetype>(0, annoncee)))
            for (const QRegularExpression& fin : {cellule, separation})
                if (const QString nommee = Nommer(lu.mid(premier.capturedStart()).section(fin, 0, 0)); !nommee.isEmpty()) {
                    debuts << lu.left(premier.capturedStart());
                    return {annoncee < 0 ? Connue : Dite, nommee};
                }

        if (annoncee >= 0)   // "Classe : Chimie", which is still to come
            return {Dite, titre.mid(annoncee).section(separation, 0, 0)};
        for (const QString& avant : std::as_const(debuts))   // "Section : Chimie" below "Section : 1re A"
            if (!avant.isEmpty() && titre.startsWith(avant))
                return {Connue, titre.mid(avant.size()).section(separation, 0, 0)};
        static const QRegularExpression propos("^[^(|–—\\d-]*:|\\d:\\d");   // "Professeur : M. Tazi", "à 10:32", but "5e1 : M. Tazi" is one
        if (commencement.isEmpty() || titre.contains(propos) || titre.contains(signataire))   // "(suite)"
            return {};
        return {Possible, classes.Vide() ? QString() : commencement};   // of a school without classes, pupils have none
    }

    // The school's class of that name, or the name itself if the school lacks it, but has others that begin so: "1re C" beside "1re A".
    QString Nommer(const QString& texte) const
    {
        const QString connue = classes.Trouver(texte);
        if (texte.size() < 3 && !lettree(texte))   // "Trimestre : 3" isn't the class 3e
            return connue == texte ? connue : QString();
        static const QRegularExpression dernier("(\\d+|(?<= )\\pL|(?<=\\d)\\pL)$");
        const QString commencement = QString(texte).remove(dernier);
        return connue.isEmpty() && commencement != texte && !classes.Possibles(commencement).isEmpty() ? texte : connue;
    }

    int Pareilles(const QByteArray& forme) const   // columns that are filled as usual
    {
        int pareilles = 0;
        for (int c = 1; c <= largeur; ++c)
            pareilles += forme[c] != ' ' && forme[c] == usuelle[c];
        return pareilles;
    }
    static int Remplies(const QByteArray& forme) { return int(forme.size() - forme.count(' ')); }
    QString Texte(size_t n, int source) const { return Soustraire_Guillemets(rangees[n].Champ(source)).simplified(); }
    bool Est_La_Premiere(size_t n) const { return formes[n][debut] == '1' && Champs::En_Chiffres(Texte(n, debut)) == "1"; }
    bool Nomme_Les_Colonnes(size_t n) const
    {
        const QString sien = Texte(n, nom), suite = Texte(n, prenom);   // "طالب" is a heading, "طالب محمد" somebody
        const bool legende
            = legendes.contains(sien, Qt::CaseInsensitive) || legendes.contains(sien.chopped(sien.endsWith('s')), Qt::CaseInsensitive);
        return (personnes && sien.contains(intitule))
            || (legende && !formes[n].contains('1') && (suite.isEmpty() || suite.contains(intitule)));
    }

    const Rangees& rangees;
    const Domaine classes;
    bool personnes = false, eleves = false, entiers = false;   // `entiers`: the names have their first names with them
    bool chiffres = false;                                     // most names have some: "12. Sassi Ida"
    QStringList legendes;                                      // of the column with the name
    std::vector<QByteArray> formes;   // " 1a 1": whether each column, from the first, has figures, words or nothing
    QByteArray usuelle;               // what most records look like
    QSet<QString> debuts;             // "Section : " names a class if it once stood before one that the school knows
    int nom = 0, prenom = 0, classe = 0, numero = 0, debut = 1, largeur = 0;   // `debut`: after the number of pasted rows
};
}

std::ptrdiff_t Compter_Les_Titres(const Cible& cible, const Rangees& source, const Liaisons& liaisons)
{
    Liste liste(cible, liaisons, source);
    std::ptrdiff_t titres = 0;
    Genre genre = Vide;
    for (size_t n = 0; n < source.size() && genre > Courte && (titres == 0 || genre == Colonnes); ++n) {
        genre = liste.Juger(n, genre);
        titres = genre == Colonnes ? std::ptrdiff_t(n) + 1 : titres;
    }
    return titres;
}

Rangees Ecarter_Les_Titres(const Cible& cible, const Rangees& tete, Rangees& lignes, Liaisons& liaisons)
{
    Rangees toutes = tete, ecartees;
    toutes.insert(toutes.end(), lignes.begin(), lignes.end());
    lignes.clear();
    Liste liste(cible, liaisons, toutes);
    const int colonne = cible.Position("Classe");
    const bool cherchee = colonne >= 0 && liaisons[size_t(colonne)].source == 0 && liaisons[size_t(colonne)].defaut.isEmpty();
    const int champ = liste.largeur + (liste.largeur + 1 == Liaison::Automatique ? 2 : 1);   // a new one, behind all others
    Nommee sienne;          // the class of the next records: of the titles above them, the surest one names it
    QSet<QString> autres;   // titles that stood beside surer ones, such as the school's name
    Genre genre = Vide;
    for (size_t n = 0; n < toutes.size(); ++n) {
        genre = liste.Juger(n, genre);
        if (n >= tete.size() && genre <= Courte) {
            sienne.first = Aucune;
            toutes[n].courte = genre == Courte;
            toutes[n].champs.resize(champ);
            toutes[n].champs.last() = sienne.second;
            lignes.push_back(toutes[n]);
        } else if (genre > Vide) {
            const QString titre = liste.Titre_De(n);
            if (n >= tete.size())
                ecartees.push_back({toutes[n].numero, titre.split(" | ")});
            const Nommee lue = cherchee && genre != Colonnes ? liste.Lire_La_Classe(titre) : Nommee();
            if (lue.first == Aucune || (lue.first == Possible && (!liste.eleves || autres.contains(lue.second))))
                continue;
            if (lue.first > Possible)   // before that, "Chimie" may be anything
                liaisons[size_t(colonne)].source = champ;
            if (sienne.first > Aucune)
                autres << std::min(lue, sienne).second;
            sienne = lue.first >= sienne.first ? lue : sienne;
        }
    }
    return ecartees;
}
}
