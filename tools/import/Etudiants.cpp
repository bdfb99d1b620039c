#include "tools/import/Etudiants.h"

#include "platform/Traduction.h"

#include <QRegularExpression>
#include <QSet>

#include <ranges>

namespace Import
{
namespace
{
// Who was there twice, with the first zeros of his card and without, has one record now: the absences of both are his.
void Reunir_Les_Absences(Base& base, const Cible& cible, const Rangees& anciennes)
{
    const int carte = cible.Position("CIN_Passeport"), nom = cible.Position("Nom"), prenom = cible.Position("Prénom");
    const auto eleve = [&](const QStringList& champs) { return QStringList{Racine(champs[carte]), Racine(champs[nom] + champs[prenom])}; };
    QHash<QStringList, QString> cartes;
    QSet<QString> presentes;
    for (const Rangee& fiche : cible.Relire())
        presentes.insert(cartes[eleve(fiche.champs)] = fiche.champs[carte]);
    QSet<QString> absents;   // each statement below reads the whole table, maybe over a network
    for (const Ligne& absence : base.Lire("SELECT DISTINCT `Ident` FROM `Etud_Abs`"))
        absents.insert(Base::Plier(absence.Texte(0)));
    for (const auto& [numero, champs] : anciennes)
        if (const QString sienne = cartes.value(eleve(champs));
            !sienne.isEmpty() && !presentes.contains(champs[carte]) && absents.contains(Base::Plier(champs[carte])))
            base.Ecrire("UPDATE `Etud_Abs` SET `Ident`=? WHERE `Ident`=?", {sienne, champs[carte]});
}

// Reports find the absences of a pupil by the name that they bear: it follows his card, as when his record is corrected. A class that did
// not come stands among them under its own name.
void Renommer_Les_Absences(Base& base)
{
    const QString de_sa_fiche = QStringLiteral("(SELECT %1 FROM `Etudiant` WHERE `CIN_Passeport`=`Etud_Abs`.`Ident`)");
    base.Ecrire("UPDATE `Etud_Abs` SET `Nom`=" + de_sa_fiche.arg("`Nom`") + ", `Prénom`=" + de_sa_fiche.arg("`Prénom`")
        + " WHERE `Ident` IN (SELECT `CIN_Passeport` FROM `Etudiant`) AND `Nom`<>coalesce(`Classe`, '')");
}

// A spreadsheet writes the card 08123456 as 8123456: the row of that number and of his name is his all the same. If it was stored so,
// the next list may have the zeros: they are taken only where it replaces the records, and no marks, absences or password hang on the card.
void Rendre_Les_Zeros(const Cible& cible, int carte, Rangees& rangees, Rangees stockees, const QSet<QString>& notees,
    const QSet<QString>& suivies, bool remplacees)
{
    const int nom = cible.Position("Nom"), prenom = cible.Position("Prénom");
    const auto meme_nom = [&](const QStringList& lus, const QStringList& connus) {
        const QString lu = Racine(lus[nom] + lus[prenom]), debut = Racine(connus[nom]), suite = Racine(connus[prenom]);
        return (debut + suite).startsWith(lu)
            || (lu.startsWith(debut) && lu.indexOf(suite, debut.size()) >= 0);   // joined, cut, or without the second
    };
    const auto acquis = [&](const QString& sienne) { return std::pair(notees.contains(sienne), suivies.contains(sienne)); };
    QMultiHash<QString, Rangee*> par_carte;
    for (Rangee& rangee : rangees) {
        const QString &lue = rangee.champs[carte], courte = QString::number(lue.toLongLong());
        const bool garder = remplacees ? acquis(courte) > acquis(lue) : !suivies.contains(lue);
        par_carte.insert(lue.startsWith('0') && garder ? courte : lue, &rangee);
    }
    // An earlier import may have entered him twice. The last takes the row: who has marks, else absences or a password, else the card
    // with its zeros.
    std::ranges::sort(stockees, {}, [&](const Rangee& r) { return std::pair(acquis(r.champs[carte]), r.champs[carte].size()); });
    for (const Rangee& stockee : stockees) {
        const QString& sienne = stockee.champs[carte];
        bool nombre = false;
        const QString sans_zeros = QString::number(sienne.toLongLong(&nombre));
        if (!nombre || (sienne != sans_zeros && par_carte.contains(sienne)))
            continue;
        for (Rangee* rangee : par_carte.values(sans_zeros))
            if (meme_nom(rangee->champs, stockee.champs))
                rangee->champs[carte] = sienne;
    }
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
    // A spreadsheet shows 212131234567 as 2,12131E+11, or as #### in a narrow column; asked for all digits, it makes 212131000000 of that
    // text. Were such rows alone refused, the others would replace the whole list.
    static const QRegularExpression abregee(R"(^(\d[.,\d]*E\+\d+|#+)$)", QRegularExpression::CaseInsensitiveOption),
        arrondie(R"(^[1-9]\d{5,}0{6}$)");
    QHash<QString, int> arrondies;
    for (const Rangee& rangee : rangees)
        if (const QString& lue = rangee.champs[carte]; lue.contains(abregee) || (lue.contains(arrondie) && arrondies[lue]++ > 0))
            throw Erreur(Traduit("Ligne %1 : un tableur a abrégé la carte « %2 ». Reprenez-la dans le classeur d'origine.")
                             .arg(QString::number(rangee.numero), lue));
    const Rangees stockees = cible.Relire();
    QSet<QString> notees;
    for (const Ligne& notee : base.Lire("SELECT `CIN_Passeport` FROM `Etudiant` WHERE `Ident` IN (SELECT `Id_Et` FROM `Notes`)"))
        notees.insert(notee.Texte(0));
    QSet<QString> suivies = notees;   // absences or a password hang on them, too
    for (const Ligne& suivie : base.Lire("SELECT `CIN_Passeport` FROM `Etudiant` WHERE `MotPasse`<>'' OR `CIN_Passeport` IN "
                                         "(SELECT `Ident` FROM `Etud_Abs`)"))
        suivies.insert(suivie.Texte(0));
    if (liaisons[size_t(carte)].source != Liaison::Automatique)
        return Rendre_Les_Zeros(cible, carte, rangees, stockees, notees, suivies, remplacees);
    const auto nommer = [&](const std::function<QString(int)>& texte) {   // a list may join name and first name
        const auto champ = [&](const char* colonne) { return texte(cible.Position(QString::fromUtf8(colonne))); };
        return QStringList{Base::Plier(QString(champ("Nom") + ' ' + champ("Prénom")).trimmed()), Base::Plier(champ("Classe"))};
    };
    QMultiHash<QStringList, QString> cartes;
    QSet<QString> prises;
    for (const Rangee& stockee : stockees | std::views::reverse) {   // of two who share a name, the first is taken first
        cartes.insert(nommer([&](int c) { return stockee.champs[c]; }), stockee.champs[carte]);
        prises.insert(stockee.champs[carte]);
    }
    for (const Ligne& absence : base.Lire("SELECT DISTINCT `Ident` FROM `Etud_Abs`"))   // also of those who have left
        prises.insert(absence.Texte(0));

    std::map<int, QHash<QString, QString>> arabes = cible.Noms_Connus();
    std::vector<QStringList> noms;
    QHash<QStringList, int> nombres;
    for (const Rangee& rangee : rangees)
        ++nombres[noms.emplace_back(nommer([&](int c) {   // as it is stored
            const QString texte = cible.Retenir(c, liaisons[size_t(c)], rangee.champs[c], 0);
            return arabes[c].value(Base::Plier(texte), texte).left(cible.Colonnes()[size_t(c)].taille).trimmed();
        }))];

    // Whose name isn't there may be stored with other accents, or cut: if nobody else can be meant, he is known by what is stored.
    const int col_nom = cible.Position("Nom"), col_prenom = cible.Position("Prénom"),
              pleine = cible.Colonnes()[size_t(col_nom)].taille - 1;   // a blank at its end is gone
    std::multimap<QString, size_t> inconnus;                           // by class and whole name
    for (size_t r = 0; r < rangees.size(); ++r)
        if (!cartes.contains(noms[r]))
            inconnus.emplace(noms[r][1] + '\n' + Racine(rangees[r].champs[col_nom] + rangees[r].champs[col_prenom]), r);
    for (const Rangee& stockee : stockees | std::views::reverse) {
        const QStringList &champs = stockee.champs, connu = nommer([&](int c) { return champs[c]; });
        if (nombres.contains(connu))
            continue;
        const QString debut = connu[1] + '\n' + Racine(champs[col_nom]), suite = Racine(champs[col_prenom]);
        const bool coupe = std::max(champs[col_nom].size(), champs[col_prenom].size()) >= pleine;
        std::vector<size_t> possibles;
        for (auto lu = inconnus.lower_bound(debut); lu != inconnus.end() && lu->first.startsWith(debut); ++lu)
            if (lu->first == debut + suite || (coupe && lu->first.indexOf(suite, debut.size()) >= 0))
                possibles.push_back(lu->second);
        if (possibles.size() == 1)
            ++nombres[noms[possibles[0]] = connu];
    }
    const bool en_double = cartes.size() * 2 > cartes.uniqueKeys().size() * 3;   // a list was imported twice
    for (const auto& [nom, nombre] : nombres.asKeyValueRange()) {
        if (!remplacees || cartes.count(nom) == nombre)
            continue;
        // One of two namesakes has left or come, or all pupils were there twice: only marks can tell who is meant, and in the second case
        // absences or a password.
        const auto garder = [&](const QSet<QString>& preuves) {
            QStringList siennes = cartes.values(nom);
            siennes.removeIf([&](const QString& sienne) { return !preuves.contains(sienne); });
            return siennes;
        };
        QStringList siennes = garder(notees);
        if (en_double && siennes.size() != nombre)
            siennes = garder(suivies);
        cartes.remove(nom);
        if (siennes.size() == nombre)
            for (const QString& sienne : siennes | std::views::reverse)
                cartes.insert(nom, sienne);
    }
    int libre = int(stockees.size());
    for (size_t r = 0; r < rangees.size(); ++r) {
        QString& sienne = rangees[r].champs[carte] = cartes.take(noms[r]);
        for (; sienne.isEmpty(); ++libre)
            if (const QString numero = QString::number(libre); !prises.contains(numero))
                sienne = numero;
    }
    liaisons[size_t(carte)].source = carte + 1;   // the rows tell it now
}

void Suivre_Les_Absences(Base& base, const Cible& cible, const Rangees& anciennes)
{
    Reunir_Les_Absences(base, cible, anciennes);
    Renommer_Les_Absences(base);
}
}
