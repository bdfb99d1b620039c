#include "tools/import/Titres.h"

#include "common/tables/Liens.h"
#include "common/tables/TableLue.h"

#include <QRegularExpression>

namespace Import
{
namespace
{
constexpr QRegularExpression::PatternOptions sans_casse
    = QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption;
constexpr auto est_chiffre = [](QChar signe) { return signe.isDigit(); };
constexpr auto est_lettre = [](QChar signe) { return signe.isLetter(); };
const QString eleves = QStringLiteral("[ée]l[èe]ves?|[ée]tudiants?|pupils?|students?|(ال)?(تلميذا?|تلاميذ|طالبا?|طلبة)");
const QString groupes = QStringLiteral(   // of a class, which a list may have apart
    "gar[çc]ons|filles?|hommes|femmes|boys|girls|(ال)?(ذكور|إناث)|redoublante?s|boursi(er|[èe]re)s|externes|internes|demi-pensionnaires");
const QString liste = "(liste|قائمة|لائحة) .*?(" + eleves + ")\\b";
const QString somme = QStringLiteral("^((sous-)?total|(ال)?مجموع)");   // nobody and nothing is called so
const QRegularExpression pas_un_nom(":|\\d+ *(" + eleves + ")|^" + liste, sans_casse);

// The filled cells of each row: "Nom;Prénom", "12;Trabelsi".
using Cellules = std::vector<QStringList>;

bool A_Un_Nombre(const QStringList& cellules)
{
    return std::ranges::any_of(cellules, [](const QString& cellule) { return std::ranges::all_of(cellule, est_chiffre); });
}

QRegularExpression Mots(const QString& mots, const QString& suite = {})
{
    return QRegularExpression("\\b(" + mots + ")\\b" + suite, sans_casse);
}

// "Nom et prénom de l'élève", "Élève : nom", "Full name", "الأستاذ": nobody is called so. But "Enseignant 1" is one who has no name yet.
bool Nomme_Les_Noms(const QString& champ)
{
    static const QString gens = "identit[ée]|candidats?|enseignants?|professeurs?|teachers?|(ال)?(مدرس|أستاذ)|" + eleves;
    static const QRegularExpression porteur("^((les?|l|the)\\W+)?(" + gens + ")\\b(\\W*[^\\w\\s](s|es?|ة)\\b)?\\W*", sans_casse);
    static const QRegularExpression nom(   // not "Nom 1", "Nom de la classe;602" or "Nom du lycée : Ibn Sina"
        "^([\\W\\d]*(les |civilit[ée]\\W+)?(pr[ée])?noms?|(ال)?([اأإ]سم|لقب|نسب)|(.*\\W)?(sur)?names?)\\b(?! ?\\d| de la classe\\b| القسم\\b|.*:\\W*\\w)",
        sans_casse);
    const QString reste = QString(champ).remove(porteur);
    return reste.contains(nom) || (reste.isEmpty() && !champ.isEmpty());
}

// What else stands below a list: "Page 2/4", "Fait à Tunis;Le Directeur"; but not Mr Page and his telephone, or a grade "Directeur;المدير".
bool Est_Un_Pied(const QStringList& cellules, bool personnes, bool sans_numero)
{
    static const QString chef   // "Dean" and "عميد" alone are names
        = "directeur|directrice|proviseure?|professeure? principale?|chef(fe)? d[eu] (d[ée]partement|service)( .*)?|(head|dean) of .*|"
          "headmaster|ال(مديرة?|عميدة?)|مديرة? ال.*|عميدة? (ال)?كلية( .*)?|رئيسة? (ال)?قسم( .*)?|ال(قيم|كاتب|حارس) العام";
    static const QRegularExpression grade("^(" + chef + ")\\W*$", sans_casse);
    static const QRegularExpression pied("^((page|(ال)?صفحة) \\d.*|(le |la |the )?(" + chef
            + ")|(l[ea]|the) (principale?|director|head( ?teacher)?|dean|(vice-)?doyen(ne)?|censeure?|cpe|chef(fe)? d['’][ée]tablissement|"
              "(surveillante?|secr[ée]taire)( g[ée]n[ée]rale?)?)|"
              "(ann[ée]e scolaire|السنة الدراسية)[\\W\\d]*|fait (à|le) .*|arr[êe]t[ée]e? .* liste .*|حرر ب.*|"
              "(.*\\b(noms?|names?|(ال)?([اإ]سم|لقب))\\b.*)?(signatures?|(ال)?([إا]مضاء|توقيع))( .*)?)\\W*$",
        sans_casse);
    const qsizetype connus = cellules.filter(pied).size(), grades = cellules.filter(grade).size();
    return connus == cellules.size() ? personnes || connus == 1 || grades < connus : sans_numero && connus > grades;
}

// "Effectif : 32", "Garçons 14 Filles 18"; below people also "Filles 18" or "Boursiers 7", which may be a room or a class.
bool Est_Total(const QStringList& cellules, bool personnes)
{
    const QString ligne = cellules.join('\n');
    static const QRegularExpression long_numero("(?<![\\d.,])\\d{5}");
    static const QString mots
        = "(sous-)?tota(l|ux)|effectifs?|nombre|nb(?!\\s*\\d)|number|gar[çc]ons?\\W+\\d+\\W+filles?|filles?\\W+\\d+\\W+gar[çc]ons?|"
          "(ال)?(مجموع|جملة|عدد)|(ال)?ذكور\\W+\\d+\\W+(ال)?إناث";
    static const QString d_eleves
        = "nb(?! ?\\d)|moyennes?(?! ?(\\d+(?![\\d.,])|\\())|(class )?average|(ال)?معدل( (ال)?قسم)?";   // not "Moyenne 1"
    static const QRegularExpression totaux = Mots(mots), de_personnes = Mots(mots + '|' + d_eleves + '|' + groupes);
    static const QRegularExpression autour   // "Classe : 602" beside a number names a class
        = Mots("g[ée]n[ée]rale?|de|des|d|la|sur|enseignants?|professeurs?|salles?|places?|mati[èe]res?|heures?|(?<!^|\n)classes?|of|"
               "teachers?|rooms?|seats?|subjects?|hours?|من|(ال)?(عام|جملي|مدرسين|أساتذة|قاعات|مقاعد|مواد|ساعات)|gar[çc]on|"
            + groupes + '|' + eleves);
    static const QRegularExpression partiel(somme + "\\b(?! (quality|station))", sans_casse);   // "Total Physique 9"
    const QRegularExpression& total = personnes ? de_personnes : totaux;
    const auto sans_nom = [&] { return std::ranges::none_of(QString(ligne).remove(total).remove(autour), est_lettre); };
    return std::ranges::any_of(ligne, est_chiffre) && !ligne.contains(long_numero)
        && (ligne.contains(partiel) || (ligne.contains(total) && sans_nom()));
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
            const bool nom = colonne.nom == "Nom";
            const bool nomme = (nom || cible.Nomme(c)) && c != cible.Colonne_Type();   // the session type has many headings
            const bool sien
                = nom || std::ranges::any_of(cles, [&](const Liens::Cle* cle) { return Base::Egaux(cle->colonne, colonne.nom); });
            (nomme ? titres : autres).push_back({liaisons[size_t(c)].source, cible.Legendes(colonne.nom), sien});
        }
    }

    // How many of the first rows are titles.
    std::ptrdiff_t Compter(const Rangees& source) const
    {
        const auto fin = source.begin() + std::min<std::ptrdiff_t>(std::ssize(source), 20);   // more than a school writes above them
        auto titre = std::find_if(source.begin(), fin, [this](const Rangee& rangee) { return Est_Titre(rangee); });
        // No class is called "Classe" either. But the first row with a name and a class must tell it: below it stands no title.
        if (const Titre* classe = De_Colonne("Classe"); classe && titre == fin) {
            titre = std::find_if(
                source.begin(), fin, [&](const Rangee& rangee) { return !classe->Lire(rangee).isEmpty() && !Nom(rangee).isEmpty(); });
            if (titre != fin && !classe->Est_Dans(*titre))
                titre = fin;
        }
        if (titre == fin)
            titre = Chercher_Les_Noms(source, fin);
        return titre == fin ? 0 : titre - source.begin() + 1;
    }

    // Between the records, where such a row has nothing but titles.
    bool Revient(const Rangee& rangee) const { return Est_Titre(rangee) || Nomme_Les_Fiches(rangee); }

    bool De_Personnes() const { return personnes; }
    // Its place in the list, which a row may begin with; 0 for a title.
    int Numero(const QStringList& cellules) const
    {
        return premiere_liee || cellules.size() < 2 ? 0 : Champs::En_Chiffres(cellules[0]).toInt();
    }
    bool Donne(const Rangee& rangee) const   // something that is imported
    {
        const auto remplie = [&](const Titre& titre) { return !titre.Lire(rangee).isEmpty(); };
        return std::ranges::any_of(titres, remplie) || std::ranges::any_of(autres, remplie);
    }
    bool A_Une_Classe() const { return De_Colonne("Classe"); }   // a column of its own
    // "Total;23;4e" is no subject of the fourth form.
    bool Nomme_Un_Total(const Rangee& rangee) const
    {
        static const QRegularExpression total(somme + "\\W*$", sans_casse);
        return std::ranges::any_of(titres, [&](const Titre& titre) { return titre.Lire(rangee).contains(total); });
    }
    // Without the class or subject that the row names: a merged cell that was filled in tells it beside titles and totals, too.
    QStringList Sans_Renvois(const Rangee& rangee, const QStringList& cellules) const
    {
        QStringList siennes = cellules;
        for (const Titre& titre : titres)
            if (const QString texte = titre.Lire(rangee).simplified(); !titre.sien && std::ranges::any_of(texte, est_lettre))
                siennes.removeOne(texte);
        return siennes.isEmpty() ? cellules : siennes;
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
    // Without the number that the grid sets before pasted rows. If the first column is imported, it has cards or rooms.
    Cellules Lire(const Rangees& rangees) const
    {
        const auto numerotee = [](const Rangee& rangee) { return std::ranges::all_of(rangee.Champ(1), est_chiffre); };
        const bool collees = !premiere_liee && std::ranges::all_of(rangees, numerotee);
        Cellules cellules;
        for (const Rangee& rangee : rangees) {
            QStringList& siennes = cellules.emplace_back();
            for (const QString& champ : rangee.champs.mid(collees ? 1 : 0))
                if (const QString texte = Soustraire_Guillemets(champ).simplified(); !texte.isEmpty()) {
                    const bool nommee = !siennes.isEmpty() && siennes.last().endsWith(':');   // "Filière :" and "GL1"
                    siennes << (nommee ? siennes.takeLast() + ' ' + texte : texte);
                }
        }
        return cellules;
    }

private:
    struct Titre
    {
        int source;
        QStringList noms;   // of the column, in each language
        bool sien;          // of the record's own name

        QString Lire(const Rangee& rangee) const { return Soustraire_Guillemets(rangee.Champ(source)).trimmed(); }
        bool Est_Dans(const Rangee& rangee) const { return noms.contains(Lire(rangee), Qt::CaseInsensitive); }
    };

    const Titre* De_Colonne(const char* nom) const   // null if the list has none
    {
        const auto trouve = std::ranges::find(titres, nom, [](const Titre& titre) { return titre.noms[0]; });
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

    // "Elève", "Salle;Capacité": the word for all of them in the place of a name. A room may be called so, if it has a number beside it or
    // stands alone below others.
    bool Nomme_Les_Fiches(const Rangee& rangee) const
    {
        const QString nom = Nom(rangee);
        if (personnes)
            return Nomme_Les_Noms(nom);
        if (nom.endsWith('s') && du_record.contains(nom.chopped(1), Qt::CaseInsensitive))   // "Salles" is none
            return true;
        if (!du_record.contains(nom, Qt::CaseInsensitive))
            return std::ranges::count_if(autres, [&](const Titre& titre) { return titre.Est_Dans(rangee); }) > 1;
        const QStringList cellules = Lire({rangee}).front();
        return !salles || (!A_Un_Nombre(cellules) && (rangee.numero == 1 || cellules.size() > 1));
    }

    // Nobody is called "Noms et prénoms" or "اللقب والاسم". But it is a heading only under lines of title, which fill one cell, or lack the
    // number that each record has; in a list of nothing but names these look like people, so there it must be the first.
    Rangees::const_iterator Chercher_Les_Noms(const Rangees& source, Rangees::const_iterator fin) const
    {
        const auto titre = std::find_if(source.begin(), fin, [this](const Rangee& rangee) { return Nomme_Les_Fiches(rangee); });
        if (titre == fin)
            return fin;
        const Cellules cellules = Lire(source);
        const size_t rang = size_t(titre - source.begin());
        const bool numerotees = rang + 1 < cellules.size() && A_Un_Nombre(cellules[rang + 1]);
        for (size_t n = 0; n < rang; ++n)
            if (!Nom(source[n]).isEmpty() && (cellules[n].size() > 1 || cellules[rang].size() == 1)
                && (!numerotees || A_Un_Nombre(cellules[n])))
                return fin;
        return titre;
    }

    const bool personnes, salles, premiere_liee;
    const QStringList du_record;   // what a record is called
    std::vector<Titre> titres;     // of the columns that name something
    std::vector<Titre> autres;
};

// "Terminale S", "2e C", "السابعة أساسي": so begins a class, also one that the school lacks, and nobody's name.
const QRegularExpression un_niveau(
    "^((\\d{1,2} ?([èe]?re|er?|nde?|[èe]me|st|rd|th)|premi[èe]re|seconde|(trois|quatr|cinqu|six|sept|huit|neuv)i[èe]me|السنة|"
    "(ال)?([أا]ولى|ثانية|ثالثة|خامسة|سادسة|سابعة|ثامنة|تاسعة)|الرابعة)\\b(?! (groupe|trimestre|semestre|p[ée]riode|session|partie|الدراسية))|"
    "(terminale|tle|baccalaur[ée]at|bac (\\d|math|sc|tech|[ée]co|lettres|info|pro)\\w*|(petite|moyenne|grande) section|licence|bts|pr[ée]pa|"
    "tronc commun|cp|c[em]\\d|(master|year|grade) \\d+|"
    "(first|second|third|fourth|fifth|sixth) (year|form|grade)|(ال)?با?كالوريا|(ال)?جذع (ال)?مشترك|(ال)?تحضيري)\\b)",
    sans_casse);

enum Genre {
    Vide,
    Fiche,
    Titre,
    Total,
    Pied,   // "Le Directeur", and his name
    Colonnes,
    Groupe,   // "Filière : GL1": names the class of the rows below, unless "Classe : …" does
    Classe,
};

// The classes that a line above their pupils may name.
struct Classes
{
    const Domaine& connues;

    // "Niveau : 1re;Classe : 1re A (32 élèves)", "Classe;1re A", "Terminale S;;Salle 12"; a Fiche for any other line. `nom`: of the pupil,
    // if it is one.
    std::pair<Genre, QString> Annoncee(const QStringList& cellules, const QString& nom) const
    {
        static const QRegularExpression annonce = Mots("classe|class|division|(ال)?قسم", "\\W*(?-i:de )?(?<nom>.*)$");
        static const QRegularExpression de_la_classe   // who leads it, where it sits, and its average
            = Mots("(salle|principale?|d[ée]l[ée]gu[ée]e?s?|titulaire|responsable|moyenne) de (la )?classe|class (teacher|tutor|room)|"
                   "(أستاذة?|مدرسة?|رئيسة?|قاعة|معدل) (ال)?قسم");
        const QString& premiere = cellules[0];
        if (cellules.size() > 1 && std::ranges::all_of(premiere, est_chiffre))   // his place in the list
            return {Fiche, {}};
        QString autre;   // "Filière : GL1 A": by whatever word, if the school has that class, and nothing better names one
        for (qsizetype c = 0; c < cellules.size(); ++c) {
            // But "Salle : 301" isn't the class 301, nor "Groupe : 3" the class 3e.
            static const QRegularExpression groupe = Mots("classe|class|division|groupe?|section|homeroom|(ال)?(قسم|فوج|فصل|صف)", ".*:");
            const QString cellule = QString(cellules[c]).remove(de_la_classe);
            const QString texte = premiere.contains(':') ? Seule(cellules[c].section(':', 1).trimmed()) : QString();
            const QString sienne = connues.Trouver(texte);
            const bool lettree = std::ranges::any_of(texte, est_lettre);
            if (!sienne.isEmpty() && (lettree || sienne == texte) && cellule.contains(groupe))
                return {Classe, sienne};
            if (autre.isEmpty() && lettree)
                autre = sienne;
            const QRegularExpressionMatch trouvee = annonce.match(cellule);
            if (!trouvee.hasMatch() || (c > 0 && trouvee.capturedStart() > 0))
                continue;
            const QString dite = trouvee.captured("nom"), classe = dite.isEmpty() ? cellules.value(c + 1) : dite;
            const bool seule = dite.isEmpty() || cellules.size() == 1;
            const bool d_abord = trouvee.capturedStart() == 0 && trouvee.captured(1) != "قسم";   // "قسم الله" is somebody
            if (cellules[c].contains(':') || (seule && (d_abord || Est_Une_Classe(classe) || std::ranges::any_of(classe, est_chiffre))))
                return {Classe, Nommer(classe)};
        }
        if (!autre.isEmpty())
            return {Groupe, autre};
        const bool sans_nom = cellules.size() == 1 || std::ranges::all_of(nom, est_chiffre);
        if ((sans_nom && Est_Une_Classe(premiere)) || (nom == premiere && Connue(nom)))
            return {Classe, Nommer(premiere)};
        return {Fiche, {}};
    }
    bool Connue(const QString& ligne) const { return !connues.Trouver(ligne).isEmpty(); }
    bool Une_Commence_Par(const QString& mot) const { return !mot.isEmpty() && !connues.Possibles(mot).isEmpty(); }
    QString Nommer(const QString& ligne) const   // as the school writes it
    {
        const QString seule = Seule(ligne), entiere = connues.Trouver(ligne), sienne = entiere.isEmpty() ? connues.Trouver(seule) : entiere;
        return sienne.isEmpty() ? seule : sienne;
    }

private:
    bool Est_Une_Classe(const QString& texte) const
    {
        const QString nom = Nommer(texte);
        const bool comptee = nom != texte && texte.startsWith(nom) && std::ranges::any_of(nom, est_chiffre);
        return comptee || nom.contains(un_niveau) || Connue(nom);
    }
    static QString Seule(QString ligne)   // "Liste des élèves de 1re A – 32 élèves"
    {
        static const QRegularExpression debut('^' + liste + "\\W*(?-i:(de|du|la|classe) )*", sans_casse),
            nombre("\\W*\\(\\d+\\)$", sans_casse),
            suite("\\W*\\b(effectifs?|année scolaire|20\\d\\d\\W20\\d\\d|العدد|السنة الدراسية|\\d+ *(" + eleves + "))\\b.*$", sans_casse);
        return ligne.remove(debut).remove(suite).remove(nombre);
    }
};

struct Ligne
{
    Genre genre;
    QStringList cellules;
    QString classe = {};   // of the rows below; of a mere title, if nothing else names theirs
    bool courte = false;   // a record that may be something else: it has less than the others, is an average, or stands below who signs
};

// What a row is by itself. `classes`: null if the records have none.
Ligne Lire_Ligne(const Entete& entete, const Rangee& rangee, const QStringList& cellules, const Classes* classes, bool sans_numero)
{
    static const QRegularExpression partie(   // of the same class
        "^(" + groupes + "|(?<groupe>groupe?|(ال)?(فوج|مجموعة)) *:? *\\w{1,2})$", sans_casse);
    static const QRegularExpression moyenne("moyenne|average|معدل", sans_casse);
    static const QRegularExpression page("^(page|(ال)?صفحة|ann[ée]e scolaire|السنة)\\b", sans_casse);   // the next one may go on
    // Above subjects; "Vie de classe : débats" and "Maths : GL1" are some.
    static const QRegularExpression annonce(
        "^(classe|class|fili[èe]re|niveau|section|division|groupe?|level|grade|(ال)?(قسم|شعبة|مستوى|فصل|صف|فوج)) *:", sans_casse);
    const bool personnes = entete.De_Personnes(), seule = cellules.size() == 1, chiffree = A_Un_Nombre(cellules);
    if (cellules.isEmpty() || (seule && chiffree && !entete.Donne(rangee)))   // numbered in advance
        return {Vide, cellules};
    const QStringList siennes = personnes ? entete.Sans_Renvois(rangee, cellules) : cellules;
    if (!chiffree && entete.Revient(rangee))
        return {Est_Un_Pied(siennes, personnes, false) ? Pied : Colonnes, cellules};   // "Nom et signature"
    const QString nom = entete.Nom(rangee);
    const bool total = Est_Total(cellules, personnes) || Est_Total(siennes, personnes);   // "Total" may stand in the place of a class
    if ((total && !(seule && classes && classes->Connue(classes->Nommer(cellules[0]))))   // "Filles 1"
        || ((!personnes || (siennes.size() == 2 && siennes[0] == nom)) && entete.Nomme_Un_Total(rangee)))
        return {Total, cellules};
    if (classes && (seule || !entete.A_Une_Classe()) && (personnes || cellules[0].contains(annonce))) {
        if (const auto [genre, classe] = classes->Annoncee(cellules, nom); genre != Fiche)
            return {genre, cellules, classe};
        if (!personnes && seule)
            return {Titre, cellules};
    }
    if (Est_Un_Pied(siennes, personnes, sans_numero))
        return {cellules[0].contains(page) ? Titre : Pied, cellules};
    const QRegularExpressionMatch trouvee = partie.match(personnes && siennes.size() == 1 ? siennes[0] : QString());
    if (classes && classes->Une_Commence_Par(trouvee.captured("groupe")))   // "Groupe 3", where "Groupe 2" is a class
        return {Classe, cellules, siennes[0]};
    return {trouvee.hasMatch() ? Titre : Fiche, cellules, {}, personnes && nom.contains(moyenne)};   // "Meilleure moyenne"
}

// What each row is among the others. Where but one cell is filled, or lacks the number that the others have, it may be a title above
// records, a record, or who signs below them. `tete`: how many stand above the first record.
std::vector<Ligne> Classer(const Entete& entete, const Rangees& rangees, size_t tete, const Classes* classes)
{
    const Cellules lues = entete.Lire(rangees);
    const bool personnes = entete.De_Personnes(), eleves = classes && personnes;
    const bool numerotee = std::ranges::any_of(lues, [&](const QStringList& cellules) { return entete.Numero(cellules) == 1; });
    std::vector<Ligne> lignes;
    for (const QStringList& cellules : lues)
        lignes.push_back(Lire_Ligne(entete, rangees[lignes.size()], cellules, classes, numerotee && entete.Numero(cellules) == 0));
    // Where "Filière : GL1" names a class, so does "Filière : RS1", which is still to come; but not "Section : sciences".
    const auto mot = [](const Ligne& ligne) { return ligne.cellules.value(0).section(':', 0, 0).trimmed().toLower(); };
    for (Ligne& ligne : lignes)
        if (classes && (ligne.genre == Fiche || ligne.genre == Titre) && ligne.cellules[0].contains(':')
            && std::ranges::any_of(lignes, [&](const Ligne& autre) { return autre.genre >= Groupe && mot(autre) == mot(ligne); }))
            ligne = {Titre, ligne.cellules, classes->Nommer(ligne.cellules[0].section(':', 1).trimmed())};
    const auto haut = lignes.begin() + std::ptrdiff_t(tete);
    const auto premiere = std::find_if(haut, lignes.end(), [](const Ligne& ligne) { return ligne.genre != Vide; });
    const auto nom_seul = [](const Ligne& ligne) { return ligne.cellules.size() == 1 && !A_Un_Nombre(ligne.cellules); };
    // Where all records are such, one more below a total may be another.
    const bool noms_seuls = std::all_of(haut, lignes.end(), [&](const Ligne& ligne) { return ligne.genre != Fiche || nom_seul(ligne); });
    // The most that stands above since the last record or headings: below "Classe : 602", "Effectif : 32" ends nothing.
    Genre dessus = Fiche;
    // One of two at least.
    const auto signe = [&](const Ligne& ligne) { return ligne.genre == Fiche && Est_Un_Pied(ligne.cellules, personnes, true); };
    for (size_t n = 0; n < lignes.size(); ++n) {
        auto& [genre, cellules, classe, courte] = lignes[n];
        if (genre == Vide || (genre == Classe && n > 0 && lignes[n - 1].cellules.contains(cellules[0])))   // whose merged cell goes on
            continue;
        // The next page has the same titles; the last one may be a class that nobody knows, if none is named below the headings.
        const std::ptrdiff_t du_haut = haut - std::ranges::find(lignes.begin(), haut, cellules, &Ligne::cellules);
        if (genre == Fiche && n >= tete && du_haut > 0 && (du_haut != 2 || premiere->genre >= Groupe)) {
            genre = Titre;
        } else if (genre == Fiche && entete.Numero(cellules) == 0) {
            const auto dessous = [&](const auto& cherchee) {   // the end of the list is like the next class
                const auto trouvee = std::find_if(lignes.begin() + std::ptrdiff_t(n) + 1, lignes.end(), cherchee);
                return trouvee == lignes.end() ? Ligne{Classe, {}} : *trouvee;
            };
            const Ligne suite
                = dessous([](const Ligne& ligne) { return ligne.genre != Vide && ligne.genre != Titre && ligne.genre != Colonnes; });
            const bool sur_des_colonnes = suite.genre == Fiche
                && (n == 0 || lignes[n - 1].genre != Fiche || entete.Nom(rangees[n]).isEmpty())   // else he is the last of his page
                && dessous([](const Ligne& ligne) { return ligne.genre != Vide; }).genre == Colonnes;
            const bool sur_le_premier   // else a pupil who has no number yet
                = suite.genre == Fiche && entete.Numero(suite.cellules) == 1 && dessus < Colonnes;
            const auto colonnes_ou_eleve = [&](const Ligne& ligne) { return ligne.genre >= Colonnes || entete.Numero(ligne.cellules) > 0; };
            const bool entre_classe_et_colonnes   // "Professeur principal;Mme Ayari"
                = dessus >= Groupe && dessous(colonnes_ou_eleve).genre == Colonnes;
            // Below the last record and total of a class, or of all, stands who signs; elsewhere what the list says again.
            const auto total_ou_fiche
                = [](const Ligne& ligne) { return ligne.genre >= Total || (ligne.genre == Fiche && ligne.cellules.size() > 1); };
            const auto finit = [&] { return dessous(total_ou_fiche).genre > Pied; };
            const bool sous_total = dessus == Total || dessus == Pied, seul = nom_seul(lignes[n]);
            const auto revient = [&] { return std::ranges::count(lignes, cellules, &Ligne::cellules) > 1; };
            if (!entete.Donne(rangees[n]) || du_haut == 2 || (personnes && entete.Nom(rangees[n]).contains(pas_un_nom))
                || (cellules.size() == 1 && (sur_des_colonnes || sur_le_premier)) || (numerotee && entre_classe_et_colonnes)) {
                genre = Titre;
                if (n >= tete && eleves)
                    classe = classes->Nommer(cellules[0]);
            } else if ((seul ? !noms_seuls : dessus == Pied)
                && (sous_total ? (numerotee && seul) || finit() || revient() : numerotee && revient())) {
                genre = Pied;
            } else {   // a name alone, unless all have no more; but "GL2" is no pupil
                courte |= numerotee || dessus == Pied || signe(lignes[n]) || (n > 0 && signe(lignes[n - 1])) || entre_classe_et_colonnes
                    || (cellules.size() == 1 && (!noms_seuls || (eleves && std::ranges::any_of(cellules[0], est_chiffre))));
            }
        }
        dessus = genre == Fiche || genre == Colonnes ? genre : std::max(dessus, genre);
    }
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
    const Entete entete(cible, liaisons);
    const int colonne = cible.Position("Classe");
    const Domaine connues = colonne >= 0 ? cible.Domaine_De(colonne) : Domaine();
    const Classes classes{connues};
    const std::vector<Ligne> classees = Classer(entete, toutes, tete.size(), colonne >= 0 ? &classes : nullptr);

    const bool dite = colonne >= 0 && liaisons[size_t(colonne)].source == 0 && liaisons[size_t(colonne)].defaut.isEmpty()
        && std::ranges::any_of(classees, [](const Ligne& ligne) { return ligne.genre >= Groupe; });
    qsizetype champ = 0;   // a new one, behind all others
    if (dite) {
        for (const Rangee& rangee : toutes)
            champ = std::max(champ, rangee.champs.size());
        champ += champ + 1 == Liaison::Automatique ? 2 : 1;
        liaisons[size_t(colonne)].source = int(champ);
    }

    Rangees ecartees;
    QString sienne;           // the class of the next rows
    Genre annoncee = Fiche;   // by the best of the titles that we are in
    lignes.clear();
    for (size_t n = 0; n < toutes.size(); ++n) {
        const auto& [genre, cellules, classe, courte] = classees[n];
        if (genre == Fiche)
            annoncee = Fiche;
        if (classe.isEmpty() ? genre == Classe && annoncee < Groupe : genre >= annoncee) {   // "Classe :" left blank names none
            sienne = genre == Classe || !connues.Vide() ? classe : QString();   // what a school without classes lacks isn't told
            annoncee = genre;
        }
        if (n < tete.size())
            continue;
        if (genre > Fiche) {
            ecartees.push_back({toutes[n].numero, cellules});
            continue;
        }
        toutes[n].courte = courte;
        if (dite && genre == Fiche) {
            toutes[n].champs.resize(champ);
            toutes[n].champs.last() = sienne;
        }
        lignes.push_back(std::move(toutes[n]));
    }
    return ecartees;
}
}
