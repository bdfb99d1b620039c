#include "tools/import/Ecriture.h"

#include "common/run/Utilisateur.h"
#include "common/tables/Liens.h"
#include "common/tables/TableLue.h"

#include <QSet>

namespace Import
{
namespace
{
struct RienAEcrire   // leaves the transaction, so that the deletion is undone
{
};

int Position(const Cible& cible, const std::function<bool(const Colonne&)>& critere)
{
    const auto trouvee = std::ranges::find_if(cible.Colonnes(), critere);
    return trouvee == cible.Colonnes().end() ? -1 : int(trouvee - cible.Colonnes().begin());
}

int Position(const Cible& cible, const QString& nom)
{
    return Position(cible, [&](const Colonne& colonne) { return Base::Egaux(colonne.nom, nom); });
}

// One hash or "" for each row; nothing when the user has stopped. Made before the transaction: other stations would wait for minutes.
std::optional<QStringList> Hacher(const Cible& cible, const Rangees& rangees, const Liaisons& liaisons, int premier, const Avancer& avancer)
{
    const int secret = Position(cible, Champs::Secret);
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

// What the people of a table keep when they are deleted and imported again: no source can bring it back.
class Acquis
{
public:
    Acquis() = default;
    Acquis(const Base& base, const Cible& cible) : compteur(Position(cible, Champs::Automatique)), secret(Position(cible, Champs::Secret))
    {
        const std::vector<const Liens::Cle*> cles = Liens::De(cible.Nom_Table());
        cle = cles.empty() ? -1 : Position(cible, cles.front()->colonne);
        if (compteur < 0 || secret < 0 || cle < 0)
            return;
        const auto nom = [&](int colonne) { return Base::Nom(cible.Colonnes()[size_t(colonne)].nom); };
        for (const Ligne& ligne :
            base.Lire(QStringLiteral("SELECT %1, %2, %3 FROM %4").arg(nom(cle), nom(compteur), nom(secret), Base::Nom(cible.Nom_Table()))))
            personnes.insert(Base::Plier(ligne.Texte(0)), {ligne.Valeur(1), ligne.Valeur(2)});
    }

    void Rendre(QVariantList& valeurs)
    {
        if (personnes.isEmpty())
            return;
        const auto [numero, mot_de_passe] = personnes.take(Base::Plier(valeurs[cle].toString()));
        valeurs[compteur] = numero;
        if (valeurs[secret].isNull())
            valeurs[secret] = mot_de_passe;
    }

private:
    int compteur = -1, secret = -1, cle = -1;
    QHash<QString, std::pair<QVariant, QVariant>> personnes;
};

QSet<QString> Noms(const Base& base, const Liens::Cle& cle)
{
    QSet<QString> noms;
    for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT %1 FROM %2").arg(Base::Nom(cle.colonne), Base::Nom(cle.table))))
        noms.insert(Base::Plier(ligne.Texte(0)));
    return noms;
}

// Empties a table and has it filled. What is part of a record (refusals, wishes, loads) goes with those that do not come back.
void Remplacer_Tout(Base& base, const QString& table, const std::function<void()>& remplir)
{
    struct Dependance
    {
        const Liens::Cle& cle;
        const Liens::Lien& lien;
        Lignes noms;
    };
    std::vector<Dependance> dependances;
    for (const Liens::Cle* cle : Liens::De(table))
        for (const Liens::Lien& lien : cle->liens)
            if (lien.sort == Liens::Propre && base.Colonne_Existe(lien.table, lien.colonnes[0]))
                dependances.push_back(
                    {*cle, lien, base.Lire(QStringLiteral("SELECT %1 FROM %2").arg(Base::Nom(cle->colonne), Base::Nom(table)))});
    base.Ecrire("DELETE FROM " + Base::Nom(table));
    remplir();
    for (const auto& [cle, lien, anciens] : dependances) {
        const QSet<QString> presents = Noms(base, cle);
        for (const Ligne& ancien : anciens)
            if (!presents.contains(Base::Plier(ancien.Texte(0))))
                base.Ecrire(QStringLiteral("DELETE FROM %1 WHERE %2=?").arg(Base::Nom(lien.table), Base::Nom(lien.colonnes[0])),
                    {ancien.Valeur(0)});
    }
}

QString Couper(const QString& texte, int taille)
{
    return texte.left(texte[taille].isLowSurrogate() ? taille - 1 : taille).trimmed();
}

// One run over the rows, inside the transaction.
class Ecrivain
{
public:
    Ecrivain(Base& base, const Cible& cible, const Liaisons& liaisons, Acquis acquis)
        : base(base), cible(cible), liaisons(liaisons), acquis(std::move(acquis)), Numero_Auto(cible.Compter())
    {
    }

    void Ecrire(const Rangee& rangee, const QString& hache)
    {
        const size_t avant = bilan.remarques.size();
        try {
            QVariantList valeurs = Convertir(rangee, hache);
            acquis.Rendre(valeurs);
            Inserer(valeurs);
            ++bilan.ecrites;
        } catch (const ErreurChamp& refus) {
            const int c = Position(cible, refus.colonne);
            const QString valeur = c < 0 || cible.Secret(c) ? QString() : Texte(rangee, c);
            bilan.remarques.resize(avant);   // what was cut in a refused row is of no interest
            bilan.remarques.push_back({rangee.numero, Remarque::Refusee, refus.colonne, valeur, refus.raison});
            ++bilan.refusees;
        }
        ++Numero_Auto;
    }

    Bilan bilan;

private:
    QString Texte(const Rangee& rangee, int c) const { return cible.Retenir(c, liaisons[size_t(c)], rangee.champs.value(c), Numero_Auto); }

    // A null value leaves the column to the table's own default.
    QVariantList Convertir(const Rangee& rangee, const QString& hache)
    {
        QVariantList valeurs(qsizetype(liaisons.size()));
        for (int c = 0; c < valeurs.size(); ++c) {
            const Colonne& colonne = cible.Colonnes()[size_t(c)];
            if (Champs::Secret(colonne))
                valeurs[c] = hache.isEmpty() ? QVariant() : hache;
            else if (const QString texte = Texte(rangee, c); !texte.isEmpty() || (colonne.obligatoire && colonne.defaut.isEmpty()))
                valeurs[c] = Champs::Automatique(colonne) ? QVariant() : Convertir(rangee.numero, colonne, texte);
        }
        return valeurs;
    }

    QVariant Convertir(int ligne, const Colonne& colonne, const QString& texte)
    {
        if (colonne.taille > 0 && texte.size() > colonne.taille) {
            bilan.remarques.push_back({ligne, Remarque::Coupee, colonne.nom, texte, Traduit("%1 caractères au plus.").arg(colonne.taille)});
            return Champs::Valeur(colonne, Couper(texte, colonne.taille));
        }
        try {
            return Champs::Valeur(colonne, texte);
        } catch (const ErreurChamp& erreur) {
            if (colonne.obligatoire)
                throw;
            bilan.remarques.push_back({ligne, Remarque::Ignoree, colonne.nom, texte, erreur.raison});
            return {};
        }
    }

    void Inserer(const QVariantList& valeurs)
    {
        QStringList noms;
        QVariantList donnees;
        for (int c = 0; c < valeurs.size(); ++c)
            if (!valeurs[c].isNull()) {
                noms << cible.Colonnes()[size_t(c)].nom;
                donnees << valeurs[c];
            }
        if (noms.isEmpty())
            throw ErreurChamp({}, Traduit("la ligne ne donne aucune valeur."));
        try {
            base.Ecrire(Base::Insertion(cible.Nom_Table(), noms), donnees);
        } catch (const ErreurBase& erreur) {
            switch (erreur.cause) {
            case ErreurBase::Doublon: throw ErreurChamp(erreur.objet, Traduit("cette valeur existe déjà."));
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
    int Numero_Auto;
};
}

Bilan Importer(Base& base, const Cible& cible, const Rangees& rangees, const Liaisons& liaisons, bool effacer, const Avancer& avancer)
{
    const std::optional<QStringList> haches = Hacher(cible, rangees, liaisons, effacer ? 0 : cible.Compter(), avancer);
    if (!haches)
        return {.total = cible.Compter(), .arrete = true};

    Bilan bilan;
    const auto remplir = [&](const Acquis& acquis) {
        Ecrivain ecrivain(base, cible, liaisons, acquis);
        for (size_t r = 0; r < rangees.size(); ++r)
            ecrivain.Ecrire(rangees[r], haches->at(qsizetype(r)));
        bilan = std::move(ecrivain.bilan);
        if (bilan.ecrites == 0)
            throw RienAEcrire();
        bilan.total = cible.Compter();
    };
    try {
        base.Transaction([&] {
            if (!effacer)
                return remplir({});
            const Acquis acquis(base, cible);
            Remplacer_Tout(base, cible.Nom_Table(), [&] { remplir(acquis); });
        });
    } catch (const RienAEcrire&) {
        bilan.total = cible.Compter();
    }
    return bilan;
}
}
