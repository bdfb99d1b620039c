#include "tools/import/Titres.h"

#include "common/tables/Liens.h"
#include "common/tables/TableLue.h"

#include <QRegularExpression>
#include <QSet>

namespace Import
{
namespace
{
constexpr QRegularExpression::PatternOptions sans_casse
    = QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption;
constexpr auto est_chiffre = [](QChar signe) { return signe.isDigit(); };
constexpr auto est_lettre = [](QChar signe) { return signe.isLetter(); };

// "Nom;Prénom", "12;Trabelsi": the filled cells of a row, without the number that the grid sets before pasted ones. If the first column is
// imported, it has cards or rooms.
using Cellules = std::vector<QStringList>;

Cellules Lire(const Rangees& rangees, bool premiere_liee)
{
    const auto numerotee = [](const Rangee& rangee) { return std::ranges::all_of(rangee.Champ(1), est_chiffre); };
    const bool collees = !premiere_liee && std::ranges::all_of(rangees, numerotee);
    Cellules cellules;
    for (const Rangee& rangee : rangees) {
        QStringList& siennes = cellules.emplace_back();
        for (const QString& champ : rangee.champs.mid(collees ? 1 : 0))
            if (const QString texte = Soustraire_Guillemets(champ).simplified(); !texte.isEmpty())
                siennes << texte;
    }
    return cellules;
}

bool A_Un_Nombre(const QStringList& cellules)
{
    return std::ranges::any_of(cellules, [](const QString& cellule) { return std::ranges::all_of(cellule, est_chiffre); });
}

QRegularExpression Mots(const QString& mots, const QString& suite = {})
{
    return QRegularExpression("\\b(" + mots + ")\\b" + suite, sans_casse);
}

// Whether a text has one of the words, and beside them some others at most, but no name.
bool N_A_Que(QString texte, const QRegularExpression& mots, const QRegularExpression& autour)
{
    return texte.contains(mots) && std::ranges::none_of(texte.remove(mots).remove(autour), est_lettre);
}

// "Nom et prénom de l'élève", "اسم ولقب التلميذ"; but "Enseignant 1" is one who has no name yet.
bool Nomme_Les_Noms(const QString& champ)
{
    static const QRegularExpression noms
        = Mots("noms?|(sur)?names?|[ée]l[èe]ves?|[ée]tudiants?|enseignants?|professeurs?|pupils?|students?|teachers?|"
               "و?(ال)?([اإ]سم|لقب)|(ال)?(تلميذ|طالب|مدرس|أستاذ)");
    static const QRegularExpression autour
        = Mots("et|de|des|du|la|les?|l|d|s|pr[ée]noms?|famille|complets?|and|of|the|first|last|full|family|"
               "given|ال(شخصي|عائلي|كامل|ثلاثي)");
    return std::ranges::none_of(champ, est_chiffre) && N_A_Que(champ, noms, autour);
}

// "Effectif : 32", "Garçons 14 Filles 18", and what else stands below: "Page 2/4", but not Mr Page and his telephone, or "Le Directeur".
bool Est_Total(const QStringList& cellules, bool personnes)
{
    const QString ligne = cellules.join(' ');
    static const QRegularExpression long_numero("\\d{5}");
    static const QRegularExpression pied(
        "^((page|صفحة) \\d.*|(le |la )?(directeur|directrice|proviseure?)|المديرة?|(ann[ée]e scolaire|السنة الدراسية)[\\W\\d]*|fait (à|le) .*|"
        "arr[êe]t[ée]e? .* liste .*|signatures?|حرر ب.*|(ال)?[إا]مضاء)$",
        sans_casse);
    if (cellules.size() == 1 && ligne.contains(pied))
        return true;
    static const QRegularExpression totaux
        = Mots("(sous-)?tota(l|ux)|effectifs?|nombre|number|gar[çc]ons?\\W+\\d+\\W+filles?|filles?\\W+\\d+\\W+gar[çc]ons?|"
               "(ال)?(مجموع|جملة|عدد)|(ال)?ذكور\\W+\\d+\\W+(ال)?إناث");
    static const QRegularExpression autour
        = Mots("g[ée]n[ée]ral|de|des|d|sur|[ée]l[èe]ves?|[ée]tudiants?|enseignants?|professeurs?|salles?|places?|mati[èe]res?|heures?|"
               "classes?|of|pupils?|students?|teachers?|rooms?|seats?|subjects?|hours?|من|تلميذا?|"
               "(ال)?(عام|تلاميذ|طلبة|مدرسين|أساتذة|قاعات|مقاعد|مواد|ساعات)");
    static const QRegularExpression partiel("^((sous-)?total|(ال)?مجموع)\\b", sans_casse);   // "Total Physique 9": nobody is called so
    return std::ranges::any_of(ligne, est_chiffre) && !ligne.contains(long_numero)
        && ((personnes && ligne.contains(partiel)) || N_A_Que(ligne, totaux, autour));
}

// Rows that name the columns of the list.
class Entete
{
public:
    Entete(const Cible& cible, const Liaisons& liaisons)
        : personnes(cible.Position("Nom") >= 0 && cible.Position("Prénom") >= 0), salles(Base::Egaux(cible.Nom_Table(), "Salle")),
          premiere_liee(std::ranges::count(liaisons, 1, &Liaison::source) > 0), du_record(cible.Legendes(cible.Nom_Table()))
    {
        const std::vector<const Liens::Cle*> cles = Liens::De(cible.Nom_Table());
        for (int c = 0; c < int(cible.Colonnes().size()); ++c) {
            const Colonne& colonne = cible.Colonnes()[size_t(c)];
            if (liaisons[size_t(c)].source == 0)
                continue;
            const bool nomme = cible.Nomme(c) && c != cible.Colonne_Type();   // the session type has many headings
            const bool sien = std::ranges::any_of(cles, [&](const Liens::Cle* cle) { return Base::Egaux(cle->colonne, colonne.nom); });
            (nomme ? titres : autres).push_back({liaisons[size_t(c)].source, cible.Legendes(colonne.nom), sien, colonne.type != "TEXT"});
        }
    }

    // How many of the first rows are titles.
    std::ptrdiff_t Compter(const Rangees& source) const
    {
        constexpr std::ptrdiff_t au_plus = 20;
        const auto fin = source.begin() + std::min(std::ssize(source), au_plus);
        auto titre = std::find_if(source.begin(), fin, [this](const Rangee& rangee) { return Est_Titre(rangee); });
        if (titre == fin) {
            // No class is called "Classe" either. But the first row with a name and a class must tell it: below it stands no title.
            titre = std::find_if(source.begin(), fin, [&](const Rangee& rangee) {
                return std::ranges::all_of(titres, [&](const Titre& t) {
                    return (t.noms[0] != "Nom" && t.noms[0] != "Classe") || !rangee.Champ(t.source).trimmed().isEmpty();
                });
            });
            if (titre != fin && !Nomme_La_Classe(*titre))
                titre = fin;
        }
        if (titre == fin)
            titre = Chercher_Les_Noms(source, fin);
        return titre == fin ? 0 : titre - source.begin() + 1;
    }

    // Between the records, where such a row has nothing but titles.
    bool Revient(const Rangee& rangee) const { return Est_Titre(rangee) || Nomme_La_Classe(rangee) || Nomme_Les_Fiches(rangee); }

    bool De_Personnes() const { return personnes; }
    // Whether a row may begin with its place in the list, rather than with a card or a group.
    bool Peut_Numeroter() const { return !premiere_liee; }
    bool Donne(const Rangee& rangee) const   // something that is imported
    {
        const auto remplie = [&](const Titre& titre) { return !titre.Lire(rangee).isEmpty(); };
        return std::ranges::any_of(titres, remplie) || std::ranges::any_of(autres, remplie);
    }
    bool A_Une_Classe() const   // a column of its own
    {
        return std::ranges::any_of(titres, [](const Titre& titre) { return titre.noms[0] == "Classe"; });
    }
    // With the first name: "طالب" alone may be a heading, "طالب محمد" is somebody.
    QString Nom(const Rangee& rangee) const
    {
        QString nom;
        for (const std::vector<Titre>* colonnes : {&titres, &autres})
            for (const Titre& titre : *colonnes)
                if (titre.noms[0] == "Nom" || titre.noms[0] == "Prénom")
                    nom += ' ' + titre.Lire(rangee);
        return nom.trimmed();
    }
    Cellules Lire(const Rangees& rangees) const { return Import::Lire(rangees, premiere_liee); }

private:
    struct Titre
    {
        int source;
        QStringList noms;   // of the column, in each language
        bool sien;          // of the record's own name
        bool nombre;

        QString Lire(const Rangee& rangee) const { return Soustraire_Guillemets(rangee.Champ(source)).trimmed(); }
        bool Est_Dans(const Rangee& rangee) const { return noms.contains(Lire(rangee), Qt::CaseInsensitive); }
    };

    const Titre* Du_Nom() const
    {
        const auto trouve = std::ranges::find(titres, "Nom", [](const Titre& titre) { return titre.noms[0]; });
        return trouve == titres.end() ? nullptr : &*trouve;
    }

    bool Est_Titre(const Rangee& rangee) const
    {
        int nommes = 0;   // more than the others: a room may well be called "Salle", but nobody "Nom"
        for (const Titre& titre : titres) {
            if (titre.Lire(rangee).isEmpty())
                continue;
            const bool nomme = titre.Est_Dans(rangee);
            if (nomme && titre.sien)
                return true;
            nommes += nomme ? 1 : -1;
        }
        return nommes > 0;
    }

    bool Nomme_La_Classe(const Rangee& rangee) const
    {
        return std::ranges::any_of(titres, [&](const Titre& titre) { return titre.noms[0] == "Classe" && titre.Est_Dans(rangee); });
    }

    // "Elève", "Salle;Capacité": the word for all of them in the place of a name. A room may be called so, but has no "Capacité" places.
    bool Nomme_Les_Fiches(const Rangee& rangee) const
    {
        if (personnes)
            return Nomme_Les_Noms(Nom(rangee));
        const auto nomme = [&](const Titre& titre) { return titre.Est_Dans(rangee); };
        const auto mot = [&](const Titre& titre) {
            const QString texte = titre.Lire(rangee);
            return titre.nombre && std::ranges::none_of(texte, est_chiffre) && std::ranges::any_of(texte, est_lettre);
        };
        if (du_record.contains(Nom(rangee), Qt::CaseInsensitive))
            return !salles || std::ranges::any_of(autres, nomme) || std::ranges::any_of(autres, mot);
        return std::ranges::count_if(autres, nomme) > 1;
    }

    // Nobody is called "Noms et prénoms" or "اللقب والاسم". But it is a heading only under lines of title, which fill one cell, or lack the
    // number that each record has; in a list of nothing but names these look like people, so there it must be the first.
    Rangees::const_iterator Chercher_Les_Noms(const Rangees& source, Rangees::const_iterator fin) const
    {
        const Titre* du_nom = Du_Nom();
        if (!du_nom)
            return fin;
        const QString mots = QRegularExpression::escape(du_nom->noms.join('|')).replace("\\|", "|");
        const QRegularExpression un_nom = Mots("و?(" + mots + "|الإسم|اللقب)s?");
        const auto titre = std::find_if(source.begin(), fin,
            [&](const Rangee& rangee) { return Nomme_Les_Fiches(rangee) || (personnes && rangee.Champ(du_nom->source).contains(un_nom)); });
        if (titre == fin)
            return fin;
        const Cellules cellules = Lire(source);
        const auto numerotee = [&](std::ptrdiff_t n) { return n < std::ssize(cellules) && A_Un_Nombre(cellules[size_t(n)]); };
        const std::ptrdiff_t rang = titre - source.begin();
        const bool numerotees = numerotee(rang + 1);
        for (std::ptrdiff_t n = 0; n < rang; ++n) {
            const qsizetype remplies = cellules[size_t(n)].size();
            if (!Nom(source[size_t(n)]).isEmpty() && (remplies > 1 || cellules[size_t(rang)].size() == 1) && (!numerotees || numerotee(n)))
                return fin;
        }
        return titre;
    }

    const bool personnes, salles, premiere_liee;
    const QStringList du_record;   // what a record is called
    std::vector<Titre> titres;     // of the columns that name something
    std::vector<Titre> autres;
};

// "Terminale S", "2e C", "السابعة أساسي": so begins a class, also one that the school lacks, and nobody's name.
bool Est_Un_Niveau(const QString& ligne)
{
    static const QRegularExpression niveau(
        "^((\\d{1,2} ?([èe]?re|er?|nde?|[èe]me|st|rd|th)|premi[èe]re|seconde|(trois|quatr|cinqu|six|sept|huit|neuv)i[èe]me|السنة|"
        "(ال)?([أا]ولى|ثانية|ثالثة|خامسة|سادسة|سابعة|ثامنة|تاسعة)|الرابعة)\\b(?! (groupe|trimestre|semestre|p[ée]riode|session|partie|الدراسية))|"
        "(terminale|tle|baccalaur[ée]at|bac (\\d|math|sc|tech|[ée]co|lettres|info|pro)\\w*|(petite|moyenne|grande) section|licence|bts|pr[ée]pa|"
        "tronc commun|cp|c[em]\\d|(master|year|grade) \\d+|"
        "(first|second|third|fourth|fifth|sixth) (year|form|grade)|(ال)?با?كالوريا|(ال)?جذع (ال)?مشترك|(ال)?تحضيري)\\b)",
        sans_casse);
    return ligne.contains(niveau);
}

// The classes that a line above their pupils may name.
class Classes
{
public:
    Classes(const Cible& cible, bool eleves) : eleves(eleves)
    {
        const int colonne = cible.Position("Classe");
        if (colonne < 0)
            return;
        taille = cible.Colonnes()[size_t(colonne)].taille;
        if (const auto siennes = cible.Noms_Connus(); siennes.contains(colonne))
            connues = siennes.at(colonne);
    }

    // "Classe : 1re A", and for pupils "1ère A – 32 élèves", "Terminale S" or nothing but a class of the school. "" for any other line.
    QString Annoncee(const QStringList& cellules) const
    {
        static const QRegularExpression annonce = Mots("classe|class|(ال)?قسم", "\\W*(?-i:de )?(?<nom>.*)$");
        const QString& ligne = cellules[0];
        const QRegularExpressionMatch trouvee = annonce.match(ligne);
        if (const QString debut = eleves && taille > 0 ? Avant_L_Effectif(cellules) : QString(); !debut.isEmpty()) {
            const bool comptee = !trouvee.hasMatch() && Compte(cellules) && std::ranges::any_of(debut, est_chiffre);
            if (Est_Un_Niveau(debut) || (debut.size() <= taille && (comptee || !Connue(debut).isEmpty())))
                return Nommer(debut);
        }
        if (!trouvee.hasMatch() || (!eleves && trouvee.capturedStart() > 0))   // "Vie de classe : débats" is a subject
            return {};
        // Without the colon it may be a subject, or a pupil: his class stands in the first column, or he is called "قسم الله".
        const QString nom = trouvee.captured("nom");
        const bool sans_doute = ligne.contains(':')
            || (eleves
                && (cellules.size() == 1 ? std::ranges::any_of(nom, est_chiffre) || Est_Un_Niveau(nom)
                                         : nom.isEmpty() && !Connue(cellules[1]).isEmpty()));
        return !sans_doute ? QString() : Nommer(nom.isEmpty() ? cellules.value(1) : nom);
    }
    // "Terminale S" beside "Salle 12". `nom`: what the row has for the name of a pupil.
    QString Annoncee_Parmi_D_Autres(const QString& premiere, const QString& nom) const
    {
        if (!eleves || std::ranges::all_of(premiere, est_chiffre))
            return {};
        return nom.isEmpty() ? Annoncee({premiere}) : nom == premiere ? Connue(premiere) : QString();
    }
    // Whether a line says in words how many pupils there are: "Chimie – 32 élèves".
    bool Compte(const QStringList& cellules) const
    {
        const QString debut = Avant_L_Effectif(cellules);
        return !debut.isEmpty() && std::ranges::any_of(cellules.join(' ').mid(debut.size()), est_lettre);
    }
    QString Nommer(const QString& ligne) const
    {
        for (const QString& classe : {ligne, Sans_Suite(ligne)})
            if (const QString connue = Connue(classe); !connue.isEmpty())
                return connue;
        return Sans_Suite(ligne);
    }

private:
    static QString Sans_Suite(QString ligne)
    {
        static const QRegularExpression nombre("\\W*\\(\\d+\\)$", sans_casse),
            suite = QRegularExpression("\\W*\\b(effectifs?|année scolaire|العدد|السنة الدراسية|"
                                       "\\d+ *([ée]l[èe]ves?|[ée]tudiants?|pupils?|students?|تلميذا?|تلاميذ|طالبا?|طلبة))\\b.*$",
                sans_casse);
        return ligne.remove(suite).remove(nombre);
    }
    QString Connue(const QString& classe) const { return connues.Trouver(classe); }
    // What such a line begins with. The number may stand in cells of its own; "" if anything else does.
    static QString Avant_L_Effectif(const QStringList& cellules)
    {
        if (cellules.size() > 3)
            return {};
        QStringList textes = cellules;
        while (textes.size() > 1 && textes.last().size() <= 3 && std::ranges::all_of(textes.last(), est_chiffre))
            textes.removeLast();
        const QString debut = Sans_Suite(textes.join(' '));
        return debut.size() <= cellules[0].size() ? debut : QString();
    }

    const bool eleves;
    int taille = 0;
    NomsConnus connues{true};
};

enum Genre {
    Vide,
    Seule,      // one cell is filled, maybe by a title
    Douteuse,   // it stands right above records that fill more
    Fiche,
    Colonnes,   // their headings
    Titre,      // it has stood there before, or parts a class
    Autre,      // another title: it may name a class that nobody knows
    Inconnue,   // it does, unless it stands right below one
    Classe,     // it names that of the rows below
    Total,
};
struct Ligne
{
    Genre genre;
    QStringList cellules;
    QString classe = {};
};

// What each row is. `tete`: how many stand above the records.
std::vector<Ligne> Classer(const Cible& cible, const Entete& entete, const Rangees& rangees, size_t tete)
{
    static const QRegularExpression groupe("^(gar[çc]ons|filles|boys|girls|(ال)?(ذكور|إناث))$", sans_casse);   // of the same class
    const Classes classes(cible, entete.De_Personnes());
    std::vector<Ligne> lignes;
    QSet<QStringList> connus;          // the next page has the same titles
    std::vector<qsizetype> remplies;   // how many cells the records fill
    size_t numerotees = 0;             // those that begin with a number
    for (const QStringList& cellules : entete.Lire(rangees)) {
        const Rangee& rangee = rangees[lignes.size()];
        Ligne& ligne = lignes.emplace_back(Ligne{cellules.size() > 1 ? Fiche : Seule, cellules});
        const bool chiffree = A_Un_Nombre(cellules);
        if (cellules.isEmpty() || (ligne.genre == Seule && chiffree && !entete.Donne(rangee)))   // a form may be numbered in advance
            ligne.genre = Vide;
        else if (!chiffree && entete.Revient(rangee))
            ligne.genre = Colonnes;
        else if (Est_Total(cellules, entete.De_Personnes()))
            ligne.genre = Total;
        else if (ligne.classe = classes.Annoncee(cellules); !ligne.classe.isEmpty())
            ligne.genre = Classe;
        else if (!entete.A_Une_Classe() && !(ligne.classe = classes.Annoncee_Parmi_D_Autres(cellules[0], entete.Nom(rangee))).isEmpty())
            ligne.genre = Classe;
        else if (connus.contains(cellules) || (entete.De_Personnes() && ligne.genre == Seule && cellules[0].contains(groupe)))
            ligne.genre = Titre;
        else if (entete.De_Personnes() && lignes.size() > tete && classes.Compte(cellules))
            ligne.genre = Inconnue;
        else if (entete.De_Personnes() && entete.Nom(rangee).contains(':'))
            ligne.genre = Autre;
        else if (lignes.size() > tete) {
            remplies.push_back(cellules.size());
            numerotees += A_Un_Nombre({cellules[0]});
        }
        if (ligne.genre != Vide && (lignes.size() <= tete || ligne.genre == Autre))
            connus.insert(cellules);
    }

    // One cell is a title if it isn't imported, or lacks the number of all others. Else it is one right above headings, where a single row
    // stands or a blank one before it, and below a total; unless most records fill no more.
    std::ranges::sort(remplies);
    const bool pleines = !remplies.empty() && remplies[remplies.size() / 2] > 1;
    const auto est_titre = [&](size_t n) {
        size_t avant = n, apres = n;
        while (avant > 0 && lignes[avant].genre <= Seule)
            --avant;
        while (apres + 1 < lignes.size() && lignes[apres].genre <= Seule)
            ++apres;
        const Genre dessus = lignes[avant].genre, dessous = lignes[apres].genre;
        if (!entete.Donne(rangees[n]))
            return true;
        if (2 * numerotees > remplies.size())
            return dessus >= Autre || (dessous > Fiche && dessous != Total);
        const bool detachee = apres - avant == 2 || lignes[std::min(avant + 1, n)].genre == Vide;
        return pleines && (dessus == Total || (dessous == Colonnes && detachee));
    };
    // Above pupils it names a class, if only one that nobody knows. Right above those who fill more it is a title, too, if their numbers
    // begin again; else it may be a pupil of whom the list has nothing but his name.
    const bool eleves = entete.De_Personnes() && cible.Position("Classe") >= 0;
    const auto lire = [&](size_t n) {
        const auto dessous = std::find_if(lignes.begin() + std::ptrdiff_t(n) + 1, lignes.end(),
            [](const Ligne& ligne) { return ligne.genre != Vide && ligne.genre != Colonnes; });
        if (n < tete || !eleves || !pleines || dessous == lignes.end() || dessous->genre != Fiche)
            return est_titre(n) ? Autre : Seule;
        const auto dessus = std::find_if(std::make_reverse_iterator(lignes.begin() + std::ptrdiff_t(n)), lignes.rend(),
            [](const Ligne& ligne) { return ligne.genre != Vide; });
        const bool recommence = entete.Peut_Numeroter() && (dessus == lignes.rend() || dessus->genre <= Fiche)
            && Champs::En_Chiffres(dessous->cellules[0]).toInt() == 1;
        return est_titre(n) || recommence ? Inconnue : Douteuse;
    };
    std::vector<std::pair<size_t, Genre>> lues;
    for (size_t n = 0; n < lignes.size(); ++n)
        if (lignes[n].genre == Seule)
            lues.emplace_back(n, lire(n));
    for (const auto& [n, genre] : lues)
        lignes[n].genre = genre;
    for (Ligne& ligne : lignes)
        if (ligne.genre == Inconnue)
            ligne.classe = classes.Nommer(ligne.cellules[0]);
    return lignes;
}
}

std::ptrdiff_t Compter_Les_Titres(const Cible& cible, const Rangees& source, const Liaisons& liaisons)
{
    return Entete(cible, liaisons).Compter(source);
}

Rangees Ecarter_Les_Titres(const Cible& cible, const Rangees& tete, Rangees& lignes, Liaisons& liaisons)
{
    Rangees toutes = tete;
    toutes.insert(toutes.end(), lignes.begin(), lignes.end());
    const std::vector<Ligne> classees = Classer(cible, Entete(cible, liaisons), toutes, tete.size());

    const int colonne = cible.Position("Classe");
    const bool dite = colonne >= 0 && liaisons[size_t(colonne)].source == 0 && liaisons[size_t(colonne)].defaut.isEmpty()
        && std::ranges::count(classees, Classe, &Ligne::genre) > 0;
    qsizetype champ = 0;   // a new one, behind all others
    if (dite) {
        for (const Rangee& rangee : toutes)
            champ = std::max(champ, rangee.champs.size());
        champ += champ + 1 == Liaison::Automatique ? 2 : 1;
        liaisons[size_t(colonne)].source = int(champ);
    }

    Rangees ecartees;
    QString sienne;          // the class of the next rows
    bool annoncee = false;   // by the title that we are in
    lignes.clear();
    for (size_t n = 0; n < toutes.size(); ++n) {
        const auto& [genre, cellules, classe] = classees[n];
        const bool dans_la_tete = n < tete.size();
        if (genre == Classe || (genre == Inconnue && !annoncee))
            sienne = classe;
        else if ((genre == Autre && !annoncee && !dans_la_tete)
            || (genre != Vide && genre < Fiche && std::ranges::any_of(cellules[0], est_chiffre)))
            sienne.clear();   // "2e C", which the school lacks: its pupils aren't in the class above
        if (genre != Vide)
            annoncee = genre == Classe || genre == Inconnue || (annoncee && genre > Fiche);
        if (dans_la_tete)
            continue;
        Rangee& rangee = toutes[n];
        if (genre > Fiche) {
            ecartees.push_back({rangee.numero, cellules});
            continue;
        }
        if (dite && genre != Vide) {
            rangee.champs.resize(champ);
            rangee.champs.last() = sienne;
            rangee.seule = genre == Douteuse;
        }
        lignes.push_back(std::move(rangee));
    }
    return ecartees;
}
}
