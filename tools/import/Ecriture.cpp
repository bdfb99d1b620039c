#include "tools/import/Ecriture.h"

#include "common/run/Utilisateur.h"
#include "common/school/Annuaire.h"
#include "common/tables/FichiersBase.h"
#include "common/tables/Liens.h"
#include "common/tables/Schema.h"
#include "common/tables/TableLue.h"
#include "common/tables/TitreTable.h"

#include <QRegularExpression>
#include <QSet>

namespace Import
{
namespace
{
struct RienAEcrire   // leaves the transaction, so that nothing of it stays
{
};

// One hash or "" for each row; nothing when the user has stopped. Made before the transaction: other stations would wait for minutes.
std::optional<QStringList> Hacher(const Cible& cible, const Rangees& rangees, const Liaisons& liaisons, int premier, const Avancer& avancer)
{
    const int secret = cible.Position(Champs::Secret);
    QStringList mots(qsizetype(rangees.size()));
    for (int r = 0; secret >= 0 && r < mots.size(); ++r)
        mots[r] = cible.Retenir(secret, liaisons[size_t(secret)], rangees[size_t(r)].champs.value(secret), premier + r).trimmed();
    const int total = int(mots.size() - mots.count(QString()));
    for (int r = 0; r < mots.size(); ++r) {
        if (mots[r].isEmpty())
            continue;
        if (avancer && !avancer(total, rangees[size_t(r)].numero))
            return {};
        mots[r] = MotDePasse::Hacher(mots[r]);
    }
    return mots;
}

Lignes Lire_Colonnes(const Base& base, const QString& table, const QStringList& colonnes)
{
    return base.Lire("SELECT " + Base::Liste(colonnes) + " FROM " + Base::Nom(table));
}

// The column that other tables know its records by; -1 for none.
int Colonne_Cle(const Cible& cible)
{
    const std::vector<const Liens::Cle*> cles = Liens::De(cible.Nom_Table());
    return cles.empty() ? -1 : cible.Position(cles.front()->colonne);
}

// The records that a table has, by all their names.
Domaine Fiches_De(const Base& base, const Cible& cible)
{
    for (const Liens::Cle* cle : Liens::De(cible.Nom_Table()))
        for (const Liens::Lien& lien : cle->liens)
            if (lien.Seul())
                return {base, lien.table, lien.colonnes[0]};
    return {};
}

// Whose record it is, for the user: the number of a student's card says little.
QString Designer(const Cible& cible, const Rangee& rangee)
{
    const int cle = std::max(0, Colonne_Cle(cible)), nom = cible.Position("Nom");
    const QString texte = rangee.champs.value(cle);
    if (nom < 0 || nom == cle)
        return texte;
    const QString entier = rangee.champs.value(nom) + ' ' + rangee.champs.value(cible.Position("Prénom"));
    return QStringLiteral("%1 (%2)").arg(entier.trimmed(), texte);
}

// Which rows bring a record back, by its key: a long name is cut as it will be stored, and a pupil may stand under other cards.
QMultiHash<QString, const Rangee*> Rangees_Des_Fiches(const Cible& cible, const Rangees& rangees, const Liaisons& liaisons)
{
    QMultiHash<QString, const Rangee*> siennes;
    const int cle = Colonne_Cle(cible);
    if (cle < 0)
        return siennes;
    const Colonne& colonne = cible.Colonnes()[size_t(cle)];
    const int taille = colonne.type == "TEXT" ? colonne.taille : -1;   // a number stays whole
    for (const Rangee& rangee : rangees) {
        const QString sienne = cible.Retenir(cle, liaisons[size_t(cle)], rangee.champs.value(cle), 0).left(taille).trimmed();
        for (const QString& fiche : rangee.doubles + QStringList(sienne))
            siennes.insert(Base::Plier(fiche), &rangee);
    }
    return siennes;
}

// What the people of a table keep when they are deleted and imported again: no source can bring it back, but for a civility and the day
// when a teacher joined, which many lists don't tell of everybody.
bool Gardee(const Colonne& colonne)
{
    return Champs::Automatique(colonne) || Champs::Secret(colonne)
        || QStringList{"Situa", "Date_Entree"}.contains(colonne.nom, Qt::CaseInsensitive);
}

class Acquis
{
public:
    Acquis() = default;
    Acquis(const Base& base, const Cible& cible) : cle(Colonne_Cle(cible))
    {
        if (cle < 0 || cible.Position(Champs::Secret) < 0)
            return;
        QStringList noms(cible.Colonnes()[size_t(cle)].nom);
        for (int c = 0; c < int(cible.Colonnes().size()); ++c)
            if (const Colonne& colonne = cible.Colonnes()[size_t(c)]; Gardee(colonne)) {
                gardees << c;
                noms << colonne.nom;
            }
        for (const Ligne& ligne : Lire_Colonnes(base, cible.Nom_Table(), noms))
            personnes.insert(Base::Plier(ligne.Texte(0)), ligne.Valeurs().mid(1));
    }

    // `doubles`: under which other cards he may stand.
    void Rendre(QVariantList& valeurs, const QStringList& doubles)
    {
        if (personnes.isEmpty())
            return;
        QString sienne = Base::Plier(valeurs[cle].toString());
        for (const QString& autre : doubles)
            if (!personnes.contains(sienne))
                sienne = Base::Plier(autre);
        const QVariantList siennes = personnes.take(sienne);
        for (qsizetype n = 0; n < siennes.size(); ++n)
            if (QVariant& valeur = valeurs[gardees[n]]; valeur.isNull())
                valeur = siennes[n];
    }

private:
    int cle = -1;
    QList<int> gardees;
    QHash<QString, QVariantList> personnes;   // what they have in these columns
};

// Empties a table and has it filled. What is part of a record (refusals, wishes, loads) goes with those that do not come back.
void Remplacer_Tout(Base& base, const QString& table, const std::function<void()>& remplir)
{
    std::vector<std::pair<const Liens::Cle*, Lignes>> avant;
    for (const Liens::Cle* cle : Liens::De(table))
        avant.emplace_back(cle, Lire_Colonnes(base, table, {cle->colonne}));
    base.Ecrire("DELETE FROM " + Base::Nom(table));
    remplir();
    for (const auto& [cle, anciens] : avant) {
        QSet<QString> presents;
        for (const Ligne& present : Lire_Colonnes(base, table, {cle->colonne}))
            presents.insert(Base::Plier(present.Texte(0)));
        for (const Ligne& ancien : anciens)
            for (const Liens::Lien& lien : cle->liens)
                if (lien.sort == Liens::Propre && !presents.contains(Base::Plier(ancien.Texte(0))))
                    base.Ecrire(QStringLiteral("DELETE FROM %1 WHERE %2=?").arg(Base::Nom(lien.table), Base::Nom(lien.colonnes[0])),
                        {ancien.Valeur(0)});
    }
}

QString Couper(const QString& texte, int taille)
{
    return texte.left(texte[taille].isLowSurrogate() ? taille - 1 : taille).trimmed();
}

// The names that are too long for their column and would become one, by column and what is left of them.
using Confondus = QHash<std::pair<int, QString>, QSet<QString>>;

Confondus Chercher_Confondus(const Cible& cible, const Rangees& rangees, const Liaisons& liaisons)
{
    Confondus noms;
    for (int c = 0; c < int(cible.Colonnes().size()); ++c) {
        const int taille = cible.Colonnes()[size_t(c)].taille;
        if (taille == 0 || liaisons[size_t(c)].source == 0 || !cible.Nomme(c))
            continue;
        for (const Rangee& rangee : rangees)
            if (const QString nom = rangee.champs.value(c); nom.size() >= taille)
                noms[{c, Base::Plier(nom.size() > taille ? Couper(nom, taille) : nom)}].insert(Base::Plier(nom));
    }
    return noms;
}

// The columns that tell one record from another where the database lets their names repeat: all, unless fewer do.
std::vector<int> Chercher_Identite(const Cible& cible)
{
    static const QHash<QString, QStringList> connues{{"Matière", {"Nom", "Classe", "Catégorie", "Période"}},
        {"Pl_Etude", {"Module", "Catégorie", "Type", "Tranche"}}, {"Notes", {"Id_Et", "Ident", "Matiere"}}};
    std::vector<int> identite;
    for (const QString& colonne : connues.value(cible.Nom_Table()))
        identite.push_back(cible.Position(colonne));
    for (const Schema::Table& table : Schema::Tables())
        if (identite.empty() && Base::Egaux(table.nom, cible.Nom_Table())
            && std::ranges::none_of(table.colonnes, &Schema::Colonne_Modele::unique))
            for (int c = 0; c < int(cible.Colonnes().size()); ++c)
                if (!Champs::Automatique(cible.Colonnes()[size_t(c)]))
                    identite.push_back(c);
    return identite;
}

// One run over the rows, inside the transaction.
class Ecrivain
{
public:
    Ecrivain(Base& base, const Cible& cible, const Rangees& rangees, const Liaisons& liaisons, Acquis acquis, const Rangees& remplacees)
        : base(base), cible(cible), liaisons(liaisons), acquis(std::move(acquis)), confondus(Chercher_Confondus(cible, rangees, liaisons)),
          fiches(Fiches_De(base, cible)), cle(Colonne_Cle(cible)),
          prenom(Base::Egaux(cible.Nom_Table(), "Enseignant") ? cible.Position("Prénom") : -1),
          carte(prenom < 0 ? -1 : cible.Position("CIN")), identite(Chercher_Identite(cible)), Numero_Auto(cible.Compter())
    {
        if (!identite.empty()) {
            for (const Rangee& stockee : cible.Relire())
                ++stockees[Identifier([&](int c) { return stockee.champs[c]; })];
            for (const Rangee& remplacee : remplacees)
                ++effacees[Identifier([&](int c) { return remplacee.champs[c]; })];
        }
        const auto nom = [&](int c) { return cible.Colonnes()[size_t(c < 0 ? cle : c)].nom; };
        if (cle >= 0)
            for (const Ligne& ligne : Lire_Colonnes(base, cible.Nom_Table(), {nom(cle), nom(prenom), nom(carte)}))
                Comparer(0, [&](int c) { return ligne.Texte(nom(c)); });
        bilan.remarques.clear();   // what was there already is not of this import
        for (size_t c = 0; c < liaisons.size(); ++c)
            if (liaisons[c].source == Liaison::Automatique)
                for (const Ligne& ligne : Lire_Colonnes(base, cible.Nom_Table(), {cible.Colonnes()[c].nom}))
                    numeros_pris.insert(ligne.Texte(0));
    }

    void Ecrire(const Rangee& rangee, const QString& hache)
    {
        while (numeros_pris.contains(QString::number(Numero_Auto)))
            ++Numero_Auto;
        const size_t avant = bilan.remarques.size();
        try {
            Exiger_Des_Heures(rangee);
            QVariantList valeurs = Convertir(rangee, hache);
            acquis.Rendre(valeurs, rangee.doubles);
            Exiger_Nouveau(valeurs);
            Inserer(valeurs);
            ++bilan.ecrites;
            if (cle >= 0)
                Comparer(rangee.numero, [&](int c) { return valeurs[c].toString(); });
            Chercher_Inconnus(rangee.numero, valeurs);
        } catch (const ErreurChamp& refus) {
            const int c = cible.Position(refus.colonne);
            const QString valeur = c < 0 || Champs::Secret(cible.Colonnes()[size_t(c)]) ? QString() : Texte(rangee, c);
            const bool sans_cartes = refus.colonne == "CIN_Passeport" && liaisons[size_t(c)].source == 0;
            bilan.remarques.resize(avant);   // what was cut in a refused row is of no interest
            bilan.remarques.push_back({rangee.numero, Remarque::Refusee, refus.colonne, valeur,
                sans_cartes ? Traduit("ce champ est obligatoire. Si la liste n'a pas de cartes, tapez-y 99 : il les numérote.")
                            : refus.raison});
            ++bilan.refusees;
        }
        ++Numero_Auto;
    }

    Bilan bilan;

private:
    QString Texte(const Rangee& rangee, int c) const { return cible.Retenir(c, liaisons[size_t(c)], rangee.champs.value(c), Numero_Auto); }

    // Nobody would see that one teacher with two records is booked twice.
    void Comparer(int ligne, const std::function<QString(int)>& texte)
    {
        const auto dit = [&](int c) { return c < 0 ? QString() : texte(c); };
        const QString nom = texte(cle), connu = ligne > 0 ? fiches.Trouver(nom) : QString();   // by his Arabic name
        QStringList autres;
        if (!connu.isEmpty() && !Base::Egaux(connu, nom))
            autres << connu;
        for (const QString& lui : Noms_Entiers(nom, dit(prenom)) + QStringList(dit(carte))) {
            const QString racine = Racine(lui);
            QStringList& connus = par_racine[racine];
            if (racine.isEmpty() || racine == "0" || connus.contains(nom, Qt::CaseInsensitive))   // "0" is no card
                continue;
            autres << connus;
            connus << nom;
        }
        if (!autres.isEmpty())
            bilan.remarques.push_back({ligne, Remarque::A_Verifier, cible.Colonnes()[size_t(cle)].nom, nom,
                Traduit("« %1 » existe aussi. Si c'est le même, supprimez l'une des deux fiches.").arg(autres.front())});
    }

    // A student of a class that is misspelt is in none. Each name is told once.
    void Chercher_Inconnus(int ligne, const QVariantList& valeurs)
    {
        for (int c = 0; c < valeurs.size(); ++c) {
            const Domaine& domaine = cible.Domaine_De(c);
            const Colonne& colonne = cible.Colonnes()[size_t(c)];
            const QString nom = valeurs[c].toString().trimmed();
            if (domaine.Vide() || nom.isEmpty()
                || (colonne.type != "TEXT" && !Base::Egaux(cible.Nom_Table(), "Notes"))   // a number is a code
                || !domaine.Trouver(nom).isEmpty() || inconnus.contains({c, Base::Plier(nom)}))
                continue;
            inconnus.insert({c, Base::Plier(nom)});
            const QString confondu = domaine.Confondre(nom);
            bilan.remarques.push_back({ligne, Remarque::A_Verifier, colonne.nom, nom,
                !confondu.isEmpty()              ? Traduit("Pris pour « %1 ».").arg(confondu)
                    : domaine.Fiches().isEmpty() ? Traduit("Ce mot manque dans la liste de la fiche.")
                                                 : Traduit("Ce nom manque dans la table %1.").arg(Titre_Table(domaine.Fiches()))});
        }
    }

    QStringList Identifier(const std::function<QString(int)>& texte) const
    {
        QStringList identifiee;
        for (const int c : identite)
            if (const QString valeur = texte(c); !valeur.isEmpty() && valeur != "0")   // the whole year may be told by nothing
                identifiee << QString::number(c) + Base::Plier(valeur);
        return identifiee;
    }

    // A list that comes a second time. What it holds twice itself is meant so, and is there twice.
    void Exiger_Nouveau(const QVariantList& valeurs)
    {
        const auto texte = [&](int c) {
            const Colonne& colonne = cible.Colonnes()[size_t(c)];
            return valeurs[c].isValid() ? Champs::Texte(colonne, valeurs[c]) : QString(colonne.defaut).remove('\'');
        };
        if (identite.empty())
            return;
        const bool notes = Base::Egaux(cible.Nom_Table(), "Notes");
        const QStringList qui = Identifier(texte);
        int& connues = stockees[qui];
        // A pupil has one row of marks in a subject, also if a list holds two. Older imports may have made more: as many can come back.
        if (notes ? connues++ >= std::max(1, effacees.value(qui)) : connues-- > 0)
            throw ErreurChamp(cible.Colonnes()[size_t(identite.front())].nom,
                notes ? Traduit("ses notes dans cette matière existent déjà : corrigez-les dans « Saisie de Notes ».")
                      : Traduit("cette valeur existe déjà."));
    }

    // A study plan may have a column each for lectures, tutorials and practicals, imported one by one under a type that is typed, or one
    // for each level with its sessions. Where such a column has nothing, "0" or "-", the subject has no session there: the table's default
    // would give it one.
    void Exiger_Des_Heures(const Rangee& rangee) const
    {
        if (!Base::Egaux(cible.Nom_Table(), "Pl_Etude")
            || (liaisons[size_t(cible.Colonne_Type())].defaut.isEmpty() && liaisons[size_t(cible.Position("NombreSS"))].source == 0))
            return;
        const auto compte = [](QChar c) { return c.digitValue() > 0; };
        QString vide;
        for (const char* colonne : {"Heures", "NombreSS", "Durée"})
            if (const int c = cible.Position(QString::fromUtf8(colonne)); liaisons[size_t(c)].source > 0) {
                if (std::ranges::any_of(Texte(rangee, c), compte))
                    return;
                vide = cible.Colonnes()[size_t(c)].nom;
            }
        if (!vide.isEmpty())
            throw ErreurChamp(vide, Traduit("ce champ est obligatoire."));
    }

    // A null value leaves the column to the table's own default.
    QVariantList Convertir(const Rangee& rangee, const QString& hache)
    {
        QVariantList valeurs(qsizetype(liaisons.size()));
        for (int c = 0; c < valeurs.size(); ++c) {
            const Colonne& colonne = cible.Colonnes()[size_t(c)];
            const QString lu = Texte(rangee, c), texte = lu.isEmpty() ? cible.Depart(c) : lu;
            if (Champs::Secret(colonne))
                valeurs[c] = hache.isEmpty() ? QVariant() : hache;
            else if (!texte.isEmpty() || (colonne.obligatoire && colonne.defaut.isEmpty()))
                valeurs[c] = Champs::Automatique(colonne) ? QVariant() : Convertir(rangee.numero, c, texte);
        }
        // A subject without a type leaves a session the one that the user has chosen, and where other rooms have one, a workshop is none
        // for lectures.
        if (const int type = cible.Colonne_Type(); type >= 0 && !valeurs[type].isValid() && !Base::Egaux(cible.Nom_Table(), "Matière")
            && (!Base::Egaux(cible.Nom_Table(), "Salle") || liaisons[size_t(type)].source == 0))
            valeurs[type] = 1;
        if (const int duree = cible.Colonne_Duree(); duree >= 0 && !valeurs[duree].isValid())
            valeurs[duree] = cible.Colonnes()[size_t(duree)].defaut;
        return valeurs;
    }

    QVariant Convertir(int ligne, int c, const QString& texte)
    {
        const Colonne& colonne = cible.Colonnes()[size_t(c)];
        try {
            if (colonne.type != "TEXT" || colonne.taille == 0 || texte.size() <= colonne.taille)
                return Plausible(colonne, Champs::Valeur(colonne, texte));
            // A bank account may be written in groups, "08 006 0210112345678 12": without its end it would be nobody's.
            static const QRegularExpression entre_groupes("[\\s.-]", QRegularExpression::UseUnicodePropertiesOption);
            if (const QString serre = QString(texte).remove(entre_groupes); colonne.nom == "RIB" && serre.size() <= colonne.taille)
                return Champs::Valeur(colonne, serre);
            const QString coupe = Couper(texte, colonne.taille);
            const bool confondu = confondus.value({c, Base::Plier(coupe)}).size() > 1;
            const QString raison
                = (confondu ? Traduit("coupé à %1 caractères, ce nom serait aussi celui d'un autre.") : Traduit("%1 caractères au plus."))
                      .arg(colonne.taille);
            // A pupil is known by his card: without his record he would lose his marks.
            const bool d_un_eleve = Base::Egaux(cible.Nom_Table(), "Etudiant") && (colonne.nom == "Nom" || colonne.nom == "Prénom");
            if (confondu && !d_un_eleve)
                throw ErreurChamp(colonne.nom, raison);
            bilan.remarques.push_back({ligne, confondu ? Remarque::A_Verifier : Remarque::Coupee, colonne.nom, texte, raison});
            // A class whose Arabic name had no more room either; but a subject that begins like another isn't that one.
            const Domaine& domaine = cible.Domaine_De(c);
            const QString connu = domaine.Fiches() == "Classe" ? domaine.Trouver(coupe) : QString();
            return Champs::Valeur(colonne, connu.isEmpty() ? coupe : connu);
        } catch (const ErreurChamp& erreur) {
            if (colonne.obligatoire)
                throw;
            bilan.remarques.push_back({ligne, Remarque::Ignoree, colonne.nom, texte, erreur.raison});
            return colonne.type == "DATE" ? QVariant(QMetaType::fromType<QDate>()) : QVariant();   // today would be a date, too
        }
    }

    // Only tables of weeks hold patterns, whose highest bit makes them negative.
    QVariant Plausible(const Colonne& colonne, const QVariant& valeur) const
    {
        if (colonne.type != "TEXT" && valeur.toDouble() < 0 && cible.Position("Lundi") < 0)
            throw ErreurChamp(colonne.nom, Traduit("un nombre positif est attendu."));
        constexpr int au_moins = 15;   // below these minutes a plan has given hours
        if (cible.Colonne_Duree() >= 0 && colonne.nom == "Durée" && valeur.toInt() > 0 && valeur.toInt() < au_moins)
            throw ErreurChamp(colonne.nom, Traduit("une durée se donne en minutes, ou comme « 1h30 »."));
        if (Base::Egaux(cible.Nom_Table(), "Grade"))
            Champs::Verifier_Conversion(colonne, valeur.toString());
        // 12.5 without its comma would be 125, and report cards take marks as they are imported.
        const bool decimale = colonne.type == "SINGLE" || colonne.type == "DOUBLE";   // as a server has it
        if (Base::Egaux(cible.Nom_Table(), "Notes") && decimale && valeur.toDouble() > 20)
            throw ErreurChamp(colonne.nom, Traduit("une note va de 0 à 20."));
        return valeur;
    }

    void Inserer(const QVariantList& valeurs)
    {
        QStringList noms;
        QVariantList donnees;
        for (int c = 0; c < valeurs.size(); ++c)
            if (valeurs[c].isValid()) {
                noms << cible.Colonnes()[size_t(c)].nom;
                donnees << valeurs[c];
            }
        if (noms.isEmpty())
            throw ErreurChamp({}, Traduit("la ligne ne donne aucune valeur."));
        try {
            base.Ecrire(Base::Insertion(cible.Nom_Table(), noms), donnees);
        } catch (const ErreurBase& erreur) {
            switch (erreur.cause) {
            case ErreurBase::Doublon:
                throw ErreurChamp(erreur.objet,
                    Base::Egaux(cible.Nom_Table(), "Enseignant")
                        ? Traduit("ce nom existe déjà. Si c'est un autre enseignant, ajoutez-y l'initiale de son prénom.")
                        : Traduit("cette valeur existe déjà."));
            case ErreurBase::Valeur_Requise: throw ErreurChamp(erreur.objet, Traduit("ce champ est obligatoire."));
            case ErreurBase::Valeur_Refusee: throw ErreurChamp(erreur.objet, erreur.Texte());
            default: throw;
            }
        }
    }

    Base& base;
    const Cible& cible;
    const Liaisons& liaisons;
    Acquis acquis;
    const Confondus confondus;
    QSet<std::pair<int, QString>> inconnus;   // by column: each is told once
    const Domaine fiches;                     // those of the table
    const int cle, prenom, carte;             // of a teacher, whom lists name with or without his first name
    const std::vector<int> identite;
    QHash<QStringList, int> stockees;         // how many records before this import, by what tells them apart
    QHash<QStringList, int> effacees;         // of those that it replaces
    QHash<QString, QStringList> par_racine;   // the names that the table holds
    QSet<QString> numeros_pris;               // in the columns that take the running number
    int Numero_Auto;
};
}

QStringList Classes_Manquantes(const Cible& cible, const Rangees& rangees, bool confondues)
{
    const int classe = cible.Position("Classe");
    if (!Base::Egaux(cible.Nom_Table(), "Etudiant"))
        return {};
    const Domaine& classes = cible.Domaine_De(classe);
    const int taille = cible.Colonnes()[size_t(classe)].taille;
    Liaisons de_la_classe(cible.Colonnes().size());
    de_la_classe[size_t(classe)].source = 1;
    const Confondus coupees = Chercher_Confondus(cible, rangees, de_la_classe);
    std::map<QString, std::pair<QString, int>> manquantes;
    for (const Rangee& rangee : rangees)
        if (const QString lue = rangee.champs.value(classe).trimmed(); !lue.isEmpty() && classes.Trouver(lue).isEmpty()) {
            const QString coupee = lue.size() > taille ? Couper(lue, taille) : lue;   // it may be another class that begins so
            const bool de_deux = coupees.value({classe, Base::Plier(coupee)}).size() > 1;
            const QString sienne = coupee == lue ? classes.Confondre(lue) : de_deux ? QString() : classes.Trouver(coupee);
            if (sienne.isEmpty() != confondues)
                ++manquantes.try_emplace(Base::Plier(lue), confondues ? lue + " / " + sienne : lue, 0).first->second.second;
        }
    QStringList lignes;
    for (const auto& [cle, manquante] : manquantes)
        lignes << QStringLiteral("%1 (%2)").arg(manquante.first).arg(manquante.second);
    return lignes;
}

QStringList Disparus(const Cible& cible, const Rangees& stockees, const Rangees& rangees, const Liaisons& liaisons)
{
    const int cle = Colonne_Cle(cible);
    if (cle < 0)
        return {};
    const QMultiHash<QString, const Rangee*> reviennent = Rangees_Des_Fiches(cible, rangees, liaisons);
    QStringList disparus;
    for (const Rangee& stockee : stockees)
        if (!reviennent.contains(Base::Plier(stockee.champs.value(cle))))
            disparus << Designer(cible, stockee);
    return disparus;
}

std::vector<std::pair<QString, qsizetype>> Champs_Perdus(
    const Cible& cible, const Rangees& stockees, const Rangees& rangees, const Liaisons& liaisons)
{
    std::vector<std::pair<QString, qsizetype>> perdus;
    const int cle = Colonne_Cle(cible);
    const QMultiHash<QString, const Rangee*> reviennent = Rangees_Des_Fiches(cible, rangees, liaisons);
    const bool eleves = Base::Egaux(cible.Nom_Table(), "Etudiant"), salles = Base::Egaux(cible.Nom_Table(), "Salle");
    for (int c = 0; c < int(cible.Colonnes().size()); ++c) {
        const Colonne& colonne = cible.Colonnes()[size_t(c)];
        if (Gardee(colonne) || (eleves && colonne.nom == "Prénom"))   // it may stand in "Nom": Renommes tells who loses his
            continue;
        const bool nature = salles && colonne.nom == "Nature";   // without one a room is imported for lectures
        const QStringList rien{
            "", "0", cible.Depart(c), nature ? "1" : QString(colonne.defaut).remove('\'')};   // also what nobody has typed
        const auto donne
            = [&](const Rangee* rangee) { return !cible.Retenir(c, liaisons[size_t(c)], rangee->champs.value(c), 0).isEmpty(); };
        const bool un_seul = std::ranges::any_of(rangees, donne, [](const Rangee& rangee) { return &rangee; });
        const auto perdu = [&](const Rangee& stockee) {
            if (rien.contains(stockee.champs.value(c)))
                return false;
            const auto [premiere, fin] = reviennent.equal_range(Base::Plier(stockee.champs.value(cle)));
            return premiere == fin ? !un_seul : std::none_of(premiere, fin, donne);   // who doesn't come back is named apart
        };
        if (const qsizetype valeurs = std::ranges::count_if(stockees, perdu); valeurs > 0)
            perdus.emplace_back(colonne.nom, valeurs);
    }
    return perdus;
}

QStringList Renommes(const Cible& cible, const Rangees& stockees, const Rangees& rangees)
{
    const int carte = cible.Position("CIN_Passeport"), nom = cible.Position("Nom"), prenom = cible.Position("Prénom");
    if (carte < 0)
        return {};
    const auto entier = [&](const QStringList& champs) { return QString(champs[nom] + ' ' + champs[prenom]).trimmed(); };
    const auto qui = [&](const QStringList& champs) { return Base::Plier(champs[carte] + ' ' + entier(champs)); };
    const auto mots = [&](const QStringList& champs) {   // many lists turn all names round
        QStringList racines;
        for (const QString& mot : entier(champs).split(' '))
            racines << Racine(mot);
        racines.sort();
        return racines;
    };
    QHash<QString, QStringList> par_carte;
    QSet<QString> presents;
    for (const Rangee& rangee : rangees) {
        presents << qui(rangee.champs);
        if (QStringList& champs = par_carte[Base::Plier(rangee.champs[carte])]; champs.isEmpty())   // of two, the first is stored
            champs = rangee.champs;
    }
    QStringList renommes;
    for (const Rangee& stockee : stockees) {
        const QStringList champs = par_carte.value(Base::Plier(stockee.champs[carte]), stockee.champs);
        if ((champs[prenom].isEmpty() || presents.contains(qui(stockee.champs))   // his own row comes behind this one
                || (!Base::Egaux(champs[nom], stockee.champs[nom]) && !Base::Egaux(champs[prenom], stockee.champs[prenom])))
            && !Base::Plier(entier(champs)).startsWith(Base::Plier(entier(stockee.champs)))   // joined, or cut when it was stored
            && mots(champs) != mots(stockee.champs))
            renommes << Designer(cible, stockee) + " / " + entier(champs);
    }
    return renommes;
}

QStringList Remplacants(const Cible& cible, const Rangees& stockees, const Rangees& rangees)
{
    const int nom = cible.Position("Nom"), prenom = cible.Position("Prénom");
    QStringList remplacants;
    if (!Base::Egaux(cible.Nom_Table(), "Enseignant"))
        return remplacants;
    QHash<QString, QString> prenoms;
    for (const Rangee& rangee : rangees)
        prenoms.insert(Base::Plier(rangee.champs[nom]), rangee.champs[prenom]);
    for (const Rangee& stockee : stockees)
        if (const QString ancien = stockee.champs[prenom], nouveau = prenoms.value(Base::Plier(stockee.champs[nom]));
            !ancien.isEmpty() && !nouveau.isEmpty() && Racine(ancien) != Racine(nouveau))
            remplacants << QStringLiteral("%1 %2 / %3").arg(stockee.champs[nom], ancien, nouveau);
    return remplacants;
}

QStringList Changes_Depuis(const Cible& cible, const Rangees& stockees, const Rangees& lues)
{
    QStringList changes;
    const auto comparer = [&](const Rangees& celles_ci, const Rangees& autres) {
        QSet<QStringList> connues;
        for (const Rangee& rangee : autres)
            connues.insert(rangee.champs);
        for (const Rangee& rangee : celles_ci)
            if (!connues.contains(rangee.champs))
                changes << Designer(cible, rangee);
    };
    comparer(stockees, lues);
    comparer(lues, stockees);
    changes.removeDuplicates();
    return changes;
}

Bilan Importer(Base& base, const Cible& cible, const Rangees& rangees, const Liaisons& liaisons, const std::optional<Rangees>& remplacees,
    const Avancer& avancer)
{
    const std::optional<QStringList> haches = Hacher(cible, rangees, liaisons, remplacees ? 0 : cible.Compter(), avancer);
    if (!haches)
        return {.total = cible.Compter(), .arrete = true};

    if (remplacees)
        FichiersBase::Copier_Securite(base);
    Bilan bilan;
    const auto remplir = [&](const Acquis& acquis) {
        Ecrivain ecrivain(base, cible, rangees, liaisons, acquis, remplacees.value_or(Rangees()));
        for (size_t r = 0; r < rangees.size(); ++r)
            ecrivain.Ecrire(rangees[r], haches->at(qsizetype(r)));
        bilan = std::move(ecrivain.bilan);
        if (bilan.ecrites == 0)
            throw RienAEcrire();
        bilan.total = cible.Compter();   // a failure after the commit would have the user import them again
    };
    try {
        base.Transaction([&] {
            if (!remplacees)
                return remplir({});
            bilan.changes = Changes_Depuis(cible, cible.Relire(), *remplacees);
            if (!bilan.changes.isEmpty())
                throw RienAEcrire();
            const Acquis acquis(base, cible);
            const int avant = cible.Compter();
            Remplacer_Tout(base, cible.Nom_Table(), [&] { remplir(acquis); });
            if (Base::Egaux(cible.Nom_Table(), "Etudiant"))
                Suivre_Les_Absences(base, cible, rangees);
            bilan.effacees = avant;
        });
    } catch (const RienAEcrire&) {
        bilan.total = cible.Compter();
    }
    return bilan;
}
}
