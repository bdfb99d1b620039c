#include "tools/import/Etudiants.h"

#include "platform/Traduction.h"

#include <QRegularExpression>
#include <QSet>

namespace Import
{
namespace
{
// One way to read a name, by its roots: capitals, accents, blanks and signs make no other name.
struct Nom
{
    Nom(const QString& nom, const QString& prenom) : nom(Racine(nom)), prenom(Racine(prenom)), entier(Racine(nom + prenom)) {}

    QString nom, prenom, entier;
};

// The ways to read the name of a row: as it stands, and turned round, for some lists write the first name first. Where one column has the
// whole name, it may be parted at any blank.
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

struct Fiche
{
    QString carte, classe;
    QString entier;   // the name as it is stored
    Nom nom;
    bool nom_coupe, prenom_coupe;   // maybe, when they were stored
    int acquis;                     // 2: marks hang on it; 1: absences or a password

    // Whether the name is his, or what was cut of it. Who only shares the beginning of a family name is a brother.
    bool Est(const Nom& lu) const
    {
        const auto meme = [](const QString& sien, bool coupe, const QString& lu) { return coupe ? lu.startsWith(sien) : lu == sien; };
        return meme(nom.entier, nom.prenom.isEmpty() ? nom_coupe : prenom_coupe, lu.entier)
            || (meme(nom.nom, nom_coupe, lu.nom) && meme(nom.prenom, prenom_coupe, lu.prenom));
    }
    // Near enough for who has the number of his card as well: a list may lack his second name, or have one more.
    bool Ressemble(const Nom& lu) const
    {
        return nom.entier.startsWith(lu.entier) || (lu.entier.startsWith(nom.nom) && lu.entier.indexOf(nom.prenom, nom.nom.size()) >= 0);
    }
};

QString Entier(const QString& nom, const QString& prenom)
{
    return Base::Plier(QString(nom + ' ' + prenom).simplified());
}

std::vector<Fiche> Lire_Les_Fiches(const Base& base, int taille)
{
    std::vector<Fiche> fiches;
    for (const Ligne& ligne :
        base.Lire("SELECT `CIN_Passeport`, `Classe`, `Nom`, `Prénom`, `Ident` IN (SELECT `Id_Et` FROM `Notes`), "
                  "`MotPasse`<>'' OR `CIN_Passeport` IN (SELECT `Ident` FROM `Etud_Abs`) FROM `Etudiant` ORDER BY `Ident`")) {
        const QString nom = ligne.Texte(2), prenom = ligne.Texte(3);
        const auto coupe = [&](const QString& texte) { return texte.size() >= taille - 1; };   // a blank at its end is gone
        fiches.push_back({ligne.Texte(0), Base::Plier(ligne.Texte(1)), Entier(nom, prenom), Nom(nom, prenom), coupe(nom), coupe(prenom),
            ligne.Vrai(4) ? 2 : int(ligne.Vrai(5))});
    }
    return fiches;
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
        const QString &lue = rangee.champs[carte], eleve = Entier(rangee.champs[nom], rangee.champs[prenom]);
        if (lue.contains(abregee) || (lue.contains(arrondie) && arrondies.emplace(lue, eleve).first->second != eleve))
            throw Erreur(Traduit("Ligne %1 : un tableur a abrégé la carte « %2 ». Reprenez-la dans le classeur d'origine.")
                             .arg(QString::number(rangee.numero), lue));
    }
}

// A spreadsheet writes the card 08123456 as 8123456: the record of that number and of his name is his all the same. Of more than 15 digits
// it keeps 15, as earlier versions did: there the name must be just his, for some neighbours share them.
void Reconnaitre_Par_La_Carte(
    const Cible& cible, const std::vector<Fiche>& fiches, Rangees& rangees, const Liaisons& liaisons, bool remplacees)
{
    constexpr int gardes = 15;
    const int carte = cible.Position("CIN_Passeport");
    QMultiHash<QString, const Fiche*> par_numero;
    for (const Fiche& fiche : fiches)
        par_numero.insert(Racine(fiche.carte).left(gardes), &fiche);
    QHash<QString, QString> prises;   // by a stored card: the card of the list that has its record
    QSet<QString> debuts;
    for (const Rangee& rangee : rangees) {
        const QString& lue = rangee.champs[carte];
        prises[lue] = lue;
        debuts.insert(lue.left(gardes));
    }
    const bool sans_voisins = remplacees && debuts.size() == prises.size();   // in the whole list
    for (Rangee& rangee : rangees) {
        const QString lue = rangee.champs[carte], numero = Racine(lue), debut = Racine(lue.left(gardes));
        QList<const Fiche*> siennes = par_numero.values(numero.left(gardes));
        if (debut != numero.left(gardes))
            siennes += par_numero.values(debut);
        if (siennes.isEmpty())
            continue;
        const Lectures lectures(cible, liaisons, rangee);
        const auto abregee = [](const QString& une) { return une.size() <= gardes || une.endsWith('0'); };   // maybe
        const auto est_lui = [&](const Fiche* fiche) {
            const bool meme_numero = Racine(fiche->carte) == numero;
            const auto nomme = [&](const Nom& lu) { return meme_numero ? fiche->Ressemble(lu) : fiche->Est(lu); };
            return prises.value(fiche->carte, lue) == lue && (meme_numero || abregee(fiche->carte) || abregee(lue))
                && (std::ranges::any_of(lectures.droites, nomme) || std::ranges::any_of(lectures.tournees, nomme));
        };
        const auto prouvee = [&](const Fiche* fiche) {   // whatever his name
            return fiche->carte == lue ? lue.startsWith('0') : sans_voisins && lue.size() > gardes && fiche->carte == lue.left(gardes);
        };
        siennes.removeIf([&](const Fiche* fiche) { return !prouvee(fiche) && !est_lui(fiche); });
        if (siennes.isEmpty())
            continue;
        // An older import may have entered him twice: he keeps the record with marks, else absences or a password, else the whole card. So
        // a card that was stored without its zeros, or without its end, gets them from the list, unless he would lose what he has.
        std::ranges::sort(
            siennes, std::greater(), [](const Fiche* fiche) { return std::tuple(fiche->acquis, fiche->carte.size(), fiche->carte); });
        const Fiche* sienne = siennes.takeFirst();
        for (const Fiche* autre : siennes)
            if (est_lui(autre))
                rangee.doubles << autre->carte;
        if (!remplacees || sienne->acquis > 0 || std::pair(sienne->carte.size(), sienne->carte) > std::pair(lue.size(), lue))
            rangee.champs[carte] = sienne->carte;
        prises[sienne->carte] = lue;
    }
}

// The roll call of one class, where the import only numbers the cards: its records, and its pupils in the list. The record of his name is
// his; in doubt it is nobody's.
class Appel
{
public:
    void Ajouter(const Fiche& fiche) { fiches.push_back(&fiche); }
    // `entier`: the name as it will be stored.
    void Ajouter(const QString& entier, const Lectures& lectures, Rangee& rangee)
    {
        eleves[entier].push_back(&rangee);
        for (const Nom& lu : lectures.droites)
            droites.emplace(lu.entier, std::pair(lu, entier));
        for (const Nom& lu : lectures.tournees)
            tournees.emplace(lu.entier, std::pair(lu, entier));
    }

    void Rendre_Les_Cartes(int carte, bool remplacees, bool en_double)
    {
        // A list turns many names round, or none. Else a newcomer Ahmed Mohamed would get the record of Mohamed Ahmed, who has left.
        const size_t beaucoup = 1 + std::min(fiches.size(), eleves.size()) / 4;
        const auto rendre = [&](const Siennes& siennes) { Rendre(siennes, carte, remplacees, en_double); };
        const auto rendre_les_tournees = [&] {
            if (const Siennes siennes = Chercher(tournees); siennes.size() > beaucoup)
                rendre(siennes);
        };
        if (Chercher(tournees).size() > 2 * Chercher(droites).size())   // both of them may have stayed
            rendre_les_tournees();
        Siennes telles_quelles;
        for (const Fiche* fiche : fiches)
            if (eleves.contains(fiche->entier))
                telles_quelles[fiche->entier].push_back(fiche);
        rendre(telles_quelles);
        rendre(Chercher(droites));   // with other accents, or cut when it was stored
        rendre_les_tournees();       // of a class whose records came from two sources
    }

private:
    using Noms = std::multimap<QString, std::pair<Nom, QString>>;   // by the whole name: whose it is
    using Siennes = std::map<QString, std::vector<const Fiche*>>;   // the records of a pupil, or of several namesakes

    // Records that can be those of one pupil only.
    Siennes Chercher(const Noms& noms) const
    {
        Siennes siennes;
        for (const Fiche* fiche : fiches) {
            const QString& debut = fiche->nom_coupe ? fiche->nom.nom : fiche->nom.entier;
            QSet<QString> possibles;
            for (auto lu = noms.lower_bound(debut); lu != noms.end() && lu->first.startsWith(debut); ++lu)
                if (const auto& [nom, entier] = lu->second; eleves.contains(entier) && fiche->Est(nom))
                    possibles.insert(entier);
            if (possibles.size() == 1 && eleves.at(*possibles.begin()).size() == 1)
                siennes[*possibles.begin()].push_back(fiche);
        }
        return siennes;
    }

    void Rendre(const Siennes& trouvees, int carte, bool remplacees, bool en_double)
    {
        QSet<const Fiche*> connues;
        for (const auto& [entier, toutes] : trouvees) {
            connues.unite(QSet(toutes.begin(), toutes.end()));
            const std::vector<Rangee*> les_leurs = eleves.extract(entier).mapped();
            // One of two namesakes has left or come: only marks tell who is meant, or absences and passwords if all were there twice.
            std::vector<const Fiche*> siennes = toutes;
            for (int preuve = en_double ? 1 : 2; remplacees && siennes.size() > les_leurs.size() && preuve <= 2; ++preuve)
                std::erase_if(siennes, [&](const Fiche* fiche) { return fiche->acquis < preuve; });
            if (remplacees && siennes.size() != les_leurs.size())
                continue;
            for (size_t n = 0; n < std::min(siennes.size(), les_leurs.size()); ++n) {
                les_leurs[n]->champs[carte] = siennes[n]->carte;
                for (const Fiche* autre : toutes)
                    if (std::ranges::count(siennes, autre) == 0 && Racine(autre->carte) == Racine(siennes[n]->carte))
                        les_leurs[n]->doubles << autre->carte;
            }
        }
        std::erase_if(fiches, [&](const Fiche* fiche) { return connues.contains(fiche); });
    }

    std::vector<const Fiche*> fiches;                 // whose they are is still to be found
    std::map<QString, std::vector<Rangee*>> eleves;   // whose record is still to be found, by name
    Noms droites, tournees;
};

void Reconnaitre_Par_Le_Nom(
    const Cible& cible, const std::vector<Fiche>& fiches, Rangees& rangees, const Liaisons& liaisons, bool remplacees)
{
    const int carte = cible.Position("CIN_Passeport"), nom = cible.Position("Nom"), prenom = cible.Position("Prénom"),
              classe = cible.Position("Classe"), taille = cible.Colonnes()[size_t(nom)].taille;
    std::map<QString, Appel> classes;
    std::set<std::pair<QString, QString>> eleves;
    for (const Fiche& fiche : fiches) {
        classes[fiche.classe].Ajouter(fiche);
        eleves.emplace(fiche.classe, fiche.entier);
    }
    const QHash<QString, QString> arabes = cible.Noms_Connus()[classe];
    for (Rangee& rangee : rangees) {
        QStringList& champs = rangee.champs;
        const QString ecrite = cible.Retenir(classe, liaisons[size_t(classe)], champs[classe], 0),
                      sienne = arabes.value(Base::Plier(ecrite), ecrite).left(taille).trimmed();
        champs[carte].clear();
        classes[Base::Plier(sienne)].Ajouter(
            Entier(champs[nom].left(taille), champs[prenom].left(taille)), Lectures(cible, liaisons, rangee), rangee);
    }
    for (auto& [nom_classe, appel] : classes)
        appel.Rendre_Les_Cartes(carte, remplacees, fiches.size() * 2 > eleves.size() * 3);   // in the latter case a list was imported twice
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
    Refuser_Les_Cartes_Abregees(cible, rangees);
    const std::vector<Fiche> fiches = Lire_Les_Fiches(base, cible.Colonnes()[size_t(cible.Position("Nom"))].taille);
    if (liaisons[size_t(carte)].source != Liaison::Automatique)
        return Reconnaitre_Par_La_Carte(cible, fiches, rangees, liaisons, remplacees);

    Reconnaitre_Par_Le_Nom(cible, fiches, rangees, liaisons, remplacees);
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
