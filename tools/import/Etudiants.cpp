#include "tools/import/Etudiants.h"

#include "common/tables/TableLue.h"
#include "platform/Traduction.h"

#include <QRegularExpression>
#include <QSet>

#include <set>

namespace Import
{
namespace
{
// A name by its roots: capitals, accents, blanks and signs make no other name.
struct Nom
{
    Nom(const QString& nom, const QString& prenom) : nom(Racine(nom)), prenom(Racine(prenom)), entier(Racine(nom + prenom)) {}

    QString nom, prenom, entier;
};

// What the name of a row may mean: as it stands, or turned round, for some lists write the first name first. Two columns tell where the
// family name ends; "Ben Salah Ali" in one column may be parted at any blank.
struct Lectures
{
    Lectures(const Cible& cible, const Liaisons& liaisons, const Rangee& rangee)
    {
        const int nom = cible.Position("Nom"), prenom = cible.Position("Prénom");
        const auto lire = [&](const QString& debut, const QString& suite) {
            droites.emplace_back(debut, suite);
            tournees.emplace_back(suite, debut);
        };
        if (!rangee.champs[prenom].isEmpty() && liaisons[size_t(prenom)].source != liaisons[size_t(nom)].source) {
            lire(rangee.champs[nom], rangee.champs[prenom]);
            return;
        }
        const QString entier = QString(rangee.champs[nom] + ' ' + rangee.champs[prenom]).simplified();
        droites.emplace_back(entier, QString());
        for (qsizetype blanc = entier.indexOf(' '); blanc > 0; blanc = entier.indexOf(' ', blanc + 1))
            lire(entier.left(blanc), entier.mid(blanc + 1));
    }

    std::vector<Nom> droites, tournees;
};

// A record, as it is stored.
struct Fiche
{
    QString carte, numero, classe;
    QString ecrit;   // the whole name, with its accents and signs
    Nom nom;
    bool nom_coupe, prenom_coupe;         // maybe: they fill their columns
    enum { Rien, Suivi, Notes } acquis;   // what hangs on it: marks, else absences or a password

    // "Ould Cheikh Sidi Moh", "Ali" is Ould Cheikh Sidi Mohamed, Ali, but not his brother Amine.
    bool Est(const Nom& lu) const
    {
        const auto meme = [](const QString& sien, bool coupe, const QString& lu) { return coupe ? lu.startsWith(sien) : lu == sien; };
        return meme(nom.entier, nom.prenom.isEmpty() ? nom_coupe : prenom_coupe, lu.entier)
            || (meme(nom.nom, nom_coupe, lu.nom) && meme(nom.prenom, prenom_coupe, lu.prenom));
    }
    // Near enough where the number of the card is his as well: the list may lack his second name, or have one more.
    bool Ressemble(const Nom& lu) const
    {
        return nom.entier.startsWith(lu.entier) || (lu.entier.startsWith(nom.nom) && lu.entier.indexOf(nom.prenom, nom.nom.size()) >= 0);
    }
    // One of the two is in Arabic letters: the names tell nothing.
    bool Est_Transcrit(const Nom& lu) const
    {
        const auto arabe = [](const QString& racine) { return racine >= QChar(0x0600); };
        return arabe(nom.entier) != arabe(lu.entier);
    }
    // Maybe his own, corrected: most of it has stayed.
    bool Rappelle(const Nom& lu) const
    {
        const QString &sien = nom.entier, &autre = lu.entier;
        const auto debut = std::ranges::mismatch(sien, autre).in1 - sien.begin();
        const auto fin = std::mismatch(sien.rbegin(), sien.rend(), autre.rbegin(), autre.rend()).first - sien.rbegin();
        return 3 * (debut + fin) >= 2 * std::min(sien.size(), autre.size());
    }
};

// The number of a card, however it is written: a list may have ٢٠٢٦, and a spreadsheet shows 53653599074 as 53 653 599 074,00.
QString Numero(const QString& carte)
{
    static const QRegularExpression montant(R"(^(\d+|\d{1,3}([ ,.\x{66C}]\d{3})+)[,.]00$)"), signes(R"([,.]00$|\D)");
    const QString numero = Champs::En_Chiffres(carte);
    return numero.contains(montant) ? QString(numero).remove(signes) : numero;
}

QString Ecrit(const QString& nom, const QString& prenom)
{
    return Base::Plier(QString(nom + ' ' + prenom).simplified());
}

std::vector<Fiche> Lire_Les_Fiches(const Base& base, const Cible& cible)
{
    const int taille = cible.Colonnes()[size_t(cible.Position("Nom"))].taille;
    std::vector<Fiche> fiches;
    for (const Ligne& ligne :
        base.Lire("SELECT `CIN_Passeport`, `Classe`, `Nom`, `Prénom`, `Ident` IN (SELECT `Id_Et` FROM `Notes`), "
                  "`MotPasse`<>'' OR `CIN_Passeport` IN (SELECT `Ident` FROM `Etud_Abs`) FROM `Etudiant` ORDER BY `Ident`")) {
        const QString nom = ligne.Texte(2), prenom = ligne.Texte(3);
        const auto coupe = [&](const QString& texte) { return texte.size() >= taille - 1; };   // a blank at its end is gone
        fiches.push_back({ligne.Texte(0), Numero(ligne.Texte(0)), Base::Plier(ligne.Texte(1)), Ecrit(nom, prenom), Nom(nom, prenom),
            coupe(nom), coupe(prenom),
            ligne.Vrai(4)       ? Fiche::Notes
                : ligne.Vrai(5) ? Fiche::Suivi
                                : Fiche::Rien});
    }
    return fiches;
}

void Lire_Les_Montants(Rangees& rangees, int carte)
{
    static const QRegularExpression decimales(R"([,.](?!00)\d\d$)");
    const auto code = [&](const Rangee& rangee) { return rangee.champs[carte].contains(decimales); };   // 12.00 beside 12.01
    if (std::ranges::any_of(rangees, code))
        return;
    for (Rangee& rangee : rangees)
        if (const QString numero = Numero(rangee.champs[carte]); numero.size() < rangee.champs[carte].size())
            rangee.champs[carte] = numero;
}

// A spreadsheet shows 212131234567 as 2,12131E+11, or as #### in a narrow column; asked for all digits, it makes 212131000000 of that
// text. Of more than 15 digits it keeps 15. Were such rows alone refused, the others would replace the whole list.
void Refuser_Les_Cartes_Abregees(const Cible& cible, const Rangees& rangees)
{
    static const QRegularExpression abregee(R"(^(\d[.,\d]*E\+\d+|#+)$)", QRegularExpression::CaseInsensitiveOption),
        arrondie(R"(^([1-9]\d{5,}0{6}|[1-9]\d{14}0+)$)");
    const int carte = cible.Position("CIN_Passeport"), nom = cible.Position("Nom"), prenom = cible.Position("Prénom");
    std::map<QString, QString> arrondies;   // whose they are: a list may hold somebody twice
    for (const Rangee& rangee : rangees) {
        const QString &lue = rangee.champs[carte], eleve = Ecrit(rangee.champs[nom], rangee.champs[prenom]);
        if (lue.contains(abregee) || (lue.contains(arrondie) && arrondies.emplace(lue, eleve).first->second != eleve))
            throw Erreur(Traduit("Ligne %1 : un tableur a abrégé la carte « %2 ». Reprenez-la dans le classeur d'origine.")
                             .arg(QString::number(rangee.numero), lue));
    }
}

// A list with cards: a record is his if it bears his name, and the number of his card or what may be left of it. A spreadsheet writes
// 08123456 as 8123456, and 2010160050120231 as 2010160050120230; earlier versions stored 201016005012023.
void Reconnaitre_Par_La_Carte(
    const Cible& cible, const std::vector<Fiche>& fiches, Rangees& rangees, const Liaisons& liaisons, bool remplacees)
{
    constexpr int gardes = 15;
    const int carte = cible.Position("CIN_Passeport");
    // Two cards that may be one number share one of these.
    const auto cles = [](const QString& numero) { return QSet{Racine(numero), numero.left(gardes)}; };
    QMultiHash<QString, const Fiche*> par_numero;
    for (const Fiche& fiche : fiches)
        for (const QString& cle : cles(fiche.numero))
            par_numero.insert(cle, &fiche);
    QHash<QString, QString> prises;           // by the number of a record: that of the row whose it is
    QHash<QString, QSet<QString>> voisines;   // the cards of the list, by their first 15 digits
    for (const Rangee& rangee : rangees) {
        const QString lue = Numero(rangee.champs[carte]);
        prises[lue] = lue;
        voisines[lue.left(gardes)].insert(lue);
    }
    const bool sans_voisins = voisines.size() == prises.size();   // 15 digits tell all pupils of the list apart

    const auto est_lui = [&](const Fiche& fiche, const QString& lue, const Lectures& lectures) {
        const auto abregee = [](const QString& numero) { return numero.size() <= gardes || numero.endsWith('0'); };   // maybe
        const bool meme_numero = Racine(fiche.numero) == Racine(lue);
        if (!meme_numero && !abregee(fiche.numero) && !abregee(lue))
            return false;   // two whole cards are two pupils
        // An earlier version has cut it, and no other card of the list begins so: his name may have been corrected.
        const bool seule = remplacees && fiche.numero.size() == gardes && voisines.value(fiche.numero).size() == 1;
        const auto nomme = [&](const Nom& lu) {
            if (fiche.Est_Transcrit(lu))
                return meme_numero;   // what is left of a card may also be a newcomer's
            return meme_numero ? fiche.Ressemble(lu) : fiche.Est(lu) || (seule && (sans_voisins || fiche.Rappelle(lu)));
        };
        return std::ranges::any_of(lectures.droites, nomme) || std::ranges::any_of(lectures.tournees, nomme);
    };
    const auto entiere = [](const QString& numero) { return std::pair(numero.size(), numero); };   // the greater has more of its digits
    for (Rangee& rangee : rangees) {
        const QString lue = Numero(rangee.champs[carte]);
        if (std::ranges::none_of(cles(lue), [&](const QString& cle) { return par_numero.contains(cle); }))
            continue;   // a newcomer
        const Lectures lectures(cible, liaisons, rangee);
        QSet<const Fiche*> siennes;   // several, if an older import has entered him twice
        for (const QString& cle : cles(lue))
            for (const Fiche* fiche : par_numero.values(cle))
                if (prises.value(fiche->numero, lue) == lue && est_lui(*fiche, lue, lectures))
                    siennes.insert(fiche);
        if (siennes.isEmpty())   // whatever his name, if the whole number is his, in other figures or as an amount
            for (const Fiche* fiche : par_numero.values(Racine(lue)))
                if (fiche->numero == lue)
                    siennes.insert(fiche);
        if (siennes.isEmpty())
            continue;
        // He keeps the one with marks, else absences or a password, else the whole card.
        const Fiche* sienne
            = *std::ranges::max_element(siennes, {}, [&](const Fiche* fiche) { return std::pair(fiche->acquis, entiere(fiche->numero)); });
        for (const Fiche* fiche : siennes) {
            prises[fiche->numero] = lue;
            if (fiche != sienne)
                rangee.doubles << fiche->carte;
        }
        // Where nothing hangs on his record, he may get the whole card from the list.
        if (!remplacees || sienne->acquis != Fiche::Rien || entiere(sienne->numero) >= entiere(lue))
            rangee.champs[carte] = sienne->carte;
        else
            rangee.doubles << sienne->carte;
    }
}

// A list whose cards the import only numbers: the roll call of one class, its records and its pupils in the list. A record is his if it
// bears his name and can't be anybody else's.
class Appel
{
public:
    void Ajouter(const Fiche& fiche) { fiches.push_back(&fiche); }
    // `ecrit`: his name, as a record has it if there is one.
    void Ajouter(const QString& ecrit, const Lectures& lectures, Rangee& rangee)
    {
        eleves[ecrit].push_back(&rangee);
        for (const Nom& lu : lectures.droites)
            droites.emplace(lu.entier, std::pair(lu, ecrit));
        for (const Nom& lu : lectures.tournees)
            tournees.emplace(lu.entier, std::pair(lu, ecrit));
    }

    // `en_ordre`: namesakes who have all come back take their records in the order of the list.
    void Rendre_Les_Cartes(int carte, bool remplacees, bool en_double, bool en_ordre)
    {
        // The same row again, maybe with a field less, is hardly a namesake, unless two records bear the name.
        const auto meme = [](const Rangee* rangee, const Rangee* autre) {
            return std::ranges::equal(
                rangee->champs, autre->champs, [](const QString& a, const QString& b) { return a == b || a.isEmpty() || b.isEmpty(); });
        };
        for (auto& [ecrit, les_leurs] : eleves)
            if (en_ordre && les_leurs.size() > 1 && std::ranges::count(fiches, ecrit, &Fiche::ecrit) < 2)
                les_leurs.erase(std::ranges::unique(les_leurs, meme).begin(), les_leurs.end());
        const auto rendre = [&](const Siennes& siennes) { Rendre(siennes, carte, remplacees, en_double, en_ordre); };
        // A list turns many names round, or none: the newcomer Ahmed Mohamed isn't Mohamed Ahmed, who has left.
        const size_t beaucoup = 1 + std::min(fiches.size(), eleves.size()) / 4;
        const auto rendre_les_tournees = [&] {
            if (const Siennes siennes = Chercher(tournees); siennes.size() > beaucoup)
                rendre(siennes);
        };
        // If Salah Ali and Ali Salah have both stayed, a list that is turned round has each under the name of the other.
        if (Chercher(tournees).size() > 2 * Chercher(droites).size())
            rendre_les_tournees();
        rendre(Chercher_Tels_Quels());
        rendre(Chercher(droites));   // with other accents, or cut when they were stored
        rendre_les_tournees();       // some of the records may come from a list that was turned round
    }

private:
    using Noms = std::multimap<QString, std::pair<Nom, QString>>;   // by the whole name: what is read, and of whom
    using Siennes = std::map<QString, std::vector<const Fiche*>>;   // the records of a pupil, or of several namesakes

    // Whose name is written just so: namesakes, too.
    Siennes Chercher_Tels_Quels() const
    {
        Siennes siennes;
        for (const Fiche* fiche : fiches)
            if (eleves.contains(fiche->ecrit))
                siennes[fiche->ecrit].push_back(fiche);
        return siennes;
    }

    // The records that can be those of one pupil only.
    Siennes Chercher(const Noms& noms) const
    {
        Siennes siennes;
        for (const Fiche* fiche : fiches) {
            const QString& debut = fiche->nom_coupe ? fiche->nom.nom : fiche->nom.entier;
            QSet<QString> possibles;
            for (auto lu = noms.lower_bound(debut); lu != noms.end() && lu->first.startsWith(debut); ++lu)
                if (const auto& [nom, ecrit] = lu->second; eleves.contains(ecrit) && fiche->Est(nom))
                    possibles.insert(ecrit);
            if (possibles.size() == 1 && eleves.at(*possibles.begin()).size() == 1)
                siennes[*possibles.begin()].push_back(fiche);
        }
        return siennes;
    }

    void Rendre(const Siennes& trouvees, int carte, bool remplacees, bool en_double, bool en_ordre)
    {
        for (const auto& [ecrit, toutes] : trouvees) {
            std::erase_if(fiches, [&](const Fiche* fiche) { return std::ranges::count(toutes, fiche) > 0; });
            const std::vector<Rangee*> les_leurs = eleves.extract(ecrit).mapped();
            // One of two namesakes has left: only marks tell who, or absences and passwords if all were there twice.
            std::vector<const Fiche*> siennes = toutes;
            for (const auto preuve : {Fiche::Suivi, Fiche::Notes})
                if (remplacees && siennes.size() > les_leurs.size() && (en_double || preuve == Fiche::Notes))
                    std::erase_if(siennes, [&](const Fiche* fiche) { return fiche->acquis < preuve; });
            if (remplacees && (siennes.size() != les_leurs.size() || (siennes.size() > 1 && !en_ordre)))
                continue;
            for (size_t n = 0; n < std::min(siennes.size(), les_leurs.size()); ++n) {
                les_leurs[n]->champs[carte] = siennes[n]->carte;
                for (const Fiche* autre : toutes)   // with the first zeros of his card, and without
                    if (autre != siennes[n] && Racine(autre->carte) == Racine(siennes[n]->carte))
                        les_leurs[n]->doubles << autre->carte;
            }
        }
    }

    std::vector<const Fiche*> fiches;                 // whose they are is still to be found
    std::map<QString, std::vector<Rangee*>> eleves;   // whose record is still to be found, by name
    Noms droites, tournees;
};

void Reconnaitre_Par_Le_Nom(
    const Cible& cible, const std::vector<Fiche>& fiches, Rangees& rangees, const Liaisons& liaisons, bool remplacees, bool en_ordre)
{
    const int carte = cible.Position("CIN_Passeport"), nom = cible.Position("Nom"), prenom = cible.Position("Prénom"),
              classe = cible.Position("Classe"), taille = cible.Colonnes()[size_t(nom)].taille;
    std::map<QString, Appel> classes;
    std::set<std::pair<QString, QString>> eleves;
    const auto de_la_classe = [&](const QString& lue) {   // whose Arabic name may have been cut, too
        return Racine(cible.Coder(classe, cible.Coder(classe, lue).left(taille)));
    };
    for (const Fiche& fiche : fiches) {
        const QString sienne = de_la_classe(fiche.classe);
        classes[sienne].Ajouter(fiche);
        eleves.emplace(sienne, fiche.ecrit);
    }
    const bool en_double = fiches.size() * 2 > eleves.size() * 3;   // a list was imported twice
    for (Rangee& rangee : rangees) {
        QStringList& champs = rangee.champs;
        const QString sienne = de_la_classe(cible.Retenir(classe, liaisons[size_t(classe)], champs[classe], 0));
        champs[carte].clear();
        // Who isn't there as he will be stored goes by his whole name: cut, he could be taken for a namesake of his brother.
        const QString coupe = Ecrit(champs[nom].left(taille), champs[prenom].left(taille));
        classes[sienne].Ajouter(
            eleves.contains({sienne, coupe}) ? coupe : Ecrit(champs[nom], champs[prenom]), Lectures(cible, liaisons, rangee), rangee);
    }
    for (auto& [nom_classe, appel] : classes)
        appel.Rendre_Les_Cartes(carte, remplacees, en_double, en_ordre);
}

// Cards were too long once, and the import has numbered them. Who has only such a number is known by his name, and gets his card now.
void Reconnaitre_Les_Numerotes(
    const Cible& cible, const std::vector<Fiche>& fiches, Rangees& rangees, const Liaisons& liaisons, bool remplacees)
{
    constexpr int chiffres = 5;   // such a number has no more
    const int carte = cible.Position("CIN_Passeport");
    QSet<QString> connues, lues;
    for (const Fiche& fiche : fiches)
        connues.insert(fiche.carte);
    Rangees inconnues;
    for (const Rangee& rangee : rangees) {
        const QString& lue = rangee.champs[carte];
        if (lue.size() > chiffres && !connues.contains(lue) && !lues.contains(lue))   // who stands there twice is no namesake
            inconnues.push_back(rangee);
        lues.insert(lue);
    }
    std::vector<Fiche> numerotees = fiches;
    std::erase_if(numerotees, [&](const Fiche& fiche) { return fiche.carte.size() > chiffres || lues.contains(fiche.carte); });
    if (numerotees.empty())
        return;
    Rangees reconnues = inconnues;
    Reconnaitre_Par_Le_Nom(cible, numerotees, reconnues, liaisons, remplacees, false);
    QHash<QString, const Rangee*> trouvees;
    for (size_t n = 0; n < inconnues.size(); ++n)
        if (!reconnues[n].champs[carte].isEmpty())
            trouvees[inconnues[n].champs[carte]] = &reconnues[n];
    for (Rangee& rangee : rangees)
        if (const Rangee* trouvee = trouvees.value(rangee.champs[carte]); trouvee && remplacees)
            rangee.doubles = QStringList(trouvee->champs[carte]) + trouvee->doubles;
        else if (trouvee)
            rangee.champs[carte] = trouvee->champs[carte];
}

QString Nommer(const Cible& cible, const Rangee& rangee)
{
    const QString nom = rangee.champs.value(cible.Position("Nom")) + ' ' + rangee.champs.value(cible.Position("Prénom"));
    return QStringLiteral("%1 : %2").arg(QString::number(rangee.numero), nom.simplified());
}
}

void Partager_Les_Noms(const Cible& cible, Rangees& rangees, Liaisons& liaisons)
{
    if (!Base::Egaux(cible.Nom_Table(), "Etudiant"))
        return;
    const int nom = cible.Position("Nom"), prenom = cible.Position("Prénom"), taille = cible.Colonnes()[size_t(nom)].taille;
    const Liaison& du_nom = liaisons[size_t(nom)];
    Liaison& du_prenom = liaisons[size_t(prenom)];
    if (du_prenom.source != 0 || !du_prenom.defaut.isEmpty() || !du_nom.defaut.isEmpty())
        return;
    static const QRegularExpression particule(
        "(^| )(mr?\\.?|mme|mlle|melle|ben|bin|el|al|ould|abou|السيد|السيدة|الآنسة|بن|ابن|بنت|عبد|أبو|ابو|ولد)$",
        QRegularExpression::CaseInsensitiveOption);
    // Who is too long is parted as late as he can be, but not within "Ben Ali". All of his family are parted there, or lists would not be
    // in their order.
    QSet<QString> familles;
    for (const Rangee& rangee : rangees) {
        const QString& entier = rangee.champs[nom];
        const qsizetype dernier = entier.size() > taille ? entier.lastIndexOf(' ', taille) : -1;
        qsizetype fin = dernier;
        while (fin > 0 && entier.left(fin).contains(particule))
            fin = entier.lastIndexOf(' ', fin - 1);
        if (fin > 0 && (fin == dernier || entier.size() - fin - 1 <= taille))
            familles.insert(Base::Plier(entier.left(fin)));
    }
    for (Rangee& rangee : rangees) {
        QString& entier = rangee.champs[nom];
        qsizetype fin = entier.indexOf(' ');
        while (fin > 0 && (entier.size() - fin - 1 > taille || !familles.contains(Base::Plier(entier.left(fin)))))
            fin = entier.indexOf(' ', fin + 1);
        if (fin < 0 && entier.size() > taille)   // there is no good place
            fin = entier.lastIndexOf(' ', taille);
        if (fin < 0)
            continue;
        du_prenom.source = du_nom.source;
        rangee.champs[prenom] = entier.mid(fin + 1);
        entier.truncate(fin);
    }
}

void Garder_Les_Numeros(const Base& base, const Cible& cible, Rangees& rangees, Liaisons& liaisons, bool remplacees)
{
    const int carte = cible.Position("CIN_Passeport");
    if (carte < 0 || !liaisons[size_t(carte)].defaut.isEmpty())
        return;
    Lire_Les_Montants(rangees, carte);
    Refuser_Les_Cartes_Abregees(cible, rangees);
    const std::vector<Fiche> fiches = Lire_Les_Fiches(base, cible);
    if (liaisons[size_t(carte)].source != Liaison::Automatique) {
        if (fiches.empty())
            return;
        Reconnaitre_Par_La_Carte(cible, fiches, rangees, liaisons, remplacees);
        return Reconnaitre_Les_Numerotes(cible, fiches, rangees, liaisons, remplacees);
    }

    Reconnaitre_Par_Le_Nom(cible, fiches, rangees, liaisons, remplacees, true);
    QSet<QString> prises;
    for (const Fiche& fiche : fiches)
        prises.insert(fiche.carte);
    for (const Ligne& absence : base.Lire("SELECT DISTINCT `Ident` FROM `Etud_Abs`"))   // also of those who have left
        prises.insert(absence.Texte(0));
    int libre = int(fiches.size());
    for (Rangee& rangee : rangees)
        for (QString& sienne = rangee.champs[carte]; sienne.isEmpty(); ++libre)
            if (const QString numero = QString::number(libre); !prises.contains(numero))
                sienne = numero;
    liaisons[size_t(carte)].source = carte + 1;   // the rows tell it now
}

QStringList Nommer(const Cible& cible, const Rangees& rangees, const std::function<bool(const Rangee&)>& lesquelles)
{
    QStringList noms;
    for (const Rangee& rangee : rangees)
        if (cible.Position("Nom") >= 0 && lesquelles(rangee))
            noms << Nommer(cible, rangee);
    return noms;
}

QStringList Sous_Une_Autre_Carte(const Base& base, const Cible& cible, Rangees rangees, Liaisons liaisons)
{
    const int carte = cible.Position("CIN_Passeport"), classe = cible.Position("Classe");
    if (carte < 0 || liaisons[size_t(carte)].source == 0 || liaisons[size_t(carte)].source == Liaison::Automatique
        || !liaisons[size_t(carte)].defaut.isEmpty())
        return {};
    Garder_Les_Numeros(base, cible, rangees, liaisons, false);
    QSet<QString> lues, connues;
    for (const Rangee& rangee : rangees)
        lues.insert(rangee.champs[carte]);
    std::vector<Fiche> fiches = Lire_Les_Fiches(base, cible);
    for (const Fiche& fiche : fiches)
        connues.insert(fiche.carte);
    std::erase_if(fiches, [&](const Fiche& fiche) { return lues.contains(fiche.carte); });
    std::erase_if(rangees, [&](const Rangee& rangee) { return connues.contains(rangee.champs[carte]); });
    if (fiches.empty() || rangees.empty())
        return {};
    Liaison& de_la_classe = liaisons[size_t(classe)];
    if ((de_la_classe.source == 0 && de_la_classe.defaut.isEmpty()) || std::ranges::all_of(fiches, &QString::isEmpty, &Fiche::classe)) {
        de_la_classe = {};   // only one of the two tells it
        for (Fiche& fiche : fiches)
            fiche.classe.clear();
    }
    Rangees reconnues = rangees;
    Reconnaitre_Par_Le_Nom(cible, fiches, reconnues, liaisons, false, false);
    QStringList noms;
    for (size_t n = 0; n < rangees.size(); ++n)
        if (const QString& sienne = reconnues[n].champs[carte]; !sienne.isEmpty())
            noms << QStringLiteral("%1 : %2 / %3").arg(Nommer(cible, rangees[n]), rangees[n].champs[carte], sienne);
    return noms;
}

QStringList Deja_Dans_La_Liste(const Cible& cible, const Rangees& rangees, const Liaisons& liaisons)
{
    const int carte = cible.Position("CIN_Passeport");
    if (carte < 0)
        return {};
    const bool numerotees = liaisons[size_t(carte)].source == Liaison::Automatique;
    std::set<std::pair<QString, QString>> lus;
    return Nommer(cible, rangees, [&](const Rangee& rangee) {
        const auto champ = [&](const char* nom) { return rangee.champs.value(cible.Position(nom)); };
        const QString eleve = Racine(champ("Nom") + champ("Prénom"));
        const bool sans_carte = numerotees || rangee.champs[carte].isEmpty();   // two cards are two people
        return sans_carte && !eleve.isEmpty() && !lus.emplace(eleve, Base::Plier(champ("Classe"))).second;
    });
}

void Suivre_Les_Absences(Base& base, const Cible& cible, const Rangees& rangees)
{
    QHash<QString, QString> cartes;
    for (const Rangee& rangee : rangees)
        for (const QString& autre : rangee.doubles)
            cartes[Base::Plier(autre)] = rangee.champs[cible.Position("CIN_Passeport")];
    std::vector<QVariantList> absences;   // by their own key: by cards, each statement would read the whole table
    for (const Ligne& absence : base.Lire("SELECT `Ident`, `Ref` FROM `Etud_Abs`"))
        if (const QString sienne = cartes.value(Base::Plier(absence.Texte(0))); !sienne.isEmpty())
            absences.push_back({sienne, absence.Valeur(1)});
    base.Ecrire_Tout("UPDATE `Etud_Abs` SET `Ident`=? WHERE `Ref`=?", absences);
    // Reports find the absences of a pupil by the name that they bear: it follows his card, as when his record is corrected. A class that
    // did not come stands among them under its own name.
    const QString de_sa_fiche = QStringLiteral("(SELECT %1 FROM `Etudiant` WHERE `CIN_Passeport`=`Etud_Abs`.`Ident`)");
    base.Ecrire("UPDATE `Etud_Abs` SET `Nom`=" + de_sa_fiche.arg("`Nom`") + ", `Prénom`=" + de_sa_fiche.arg("`Prénom`")
        + " WHERE `Ident` IN (SELECT `CIN_Passeport` FROM `Etudiant`) AND `Nom`<>coalesce(`Classe`, '')");
}
}
