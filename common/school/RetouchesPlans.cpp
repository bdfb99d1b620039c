#include "common/school/RetouchesPlans.h"

#include "platform/Traduction.h"

#include <QSet>

namespace
{
QString Cle(const LigneEtude& ligne)
{
    return QString::number(ligne.Ident);
}

QString Cle(const Specialites& ligne)
{
    return Cle_Enseignant(ligne.Nom);
}

QString Cle(const Affectation& ligne)
{
    return Cle_Enseignant(ligne.Nom) + '\n' + Base::Plier(ligne.Matiere.trimmed());
}

template <typename T>
struct Stockee
{
    std::optional<T> premiere;
    QVariantList numeros;   // rowid of each row with this key
};

template <typename T>
QHash<QString, Stockee<T>> Lire_Stockees(const Base& base)
{
    const Lignes numeros = base.Lire("SELECT rowid FROM " + Base::Nom(T::table) + " ORDER BY rowid");
    std::vector<T> lignes = T::Lire(base);
    if (int(lignes.size()) != numeros.Nombre())   // a server lets single statements of other stations through
        throw Erreur(Texte_Depassement({T::table}));
    QHash<QString, Stockee<T>> stockees;
    for (int rang = 0; T & ligne : lignes) {
        Stockee<T>& stockee = stockees[Cle(ligne)];
        stockee.numeros << numeros[rang++].Valeur(0);
        if (!stockee.premiere)
            stockee.premiere = std::move(ligne);
    }
    return stockees;
}

template <typename T>
void Modifier(Base& base, const T& avant, const T& apres, const QVariant& numero)
{
    const QVariantList anciennes = avant.Valeurs(), nouvelles = apres.Valeurs();
    QStringList colonnes;
    QVariantList valeurs;
    for (int c = 0; c < nouvelles.size(); ++c)
        if (nouvelles[c] != anciennes[c]) {
            colonnes << T::Colonnes()[c];
            valeurs << nouvelles[c];
        }
    if (!colonnes.isEmpty())
        base.Ecrire(Base::Modification(T::table, colonnes), valeurs << numero);
}

template <typename T>
void Exiger_Enseignants(const Base& base, const std::vector<Retouche<T>>& retouches)
{
    QSet<QString> connus;
    for (const Ligne& ligne : base.Lire("SELECT `Nom` FROM `Enseignant`"))
        connus << Cle_Enseignant(ligne.Texte(0));
    for (const Retouche<T>& retouche : retouches)
        if (retouche.apres && !connus.contains(Cle_Enseignant(retouche.apres->Nom)))
            throw Erreur(Traduit("Rien n'est enregistré : l'enseignant « %1 » a été renommé ou supprimé.").arg(retouche.apres->Nom));
}
}

template <typename T>
bool Retoucher(Base& base, std::vector<Retouche<T>>& retouches)
{
    if (retouches.empty())
        return true;
    bool ecrites = false;
    base.Transaction([&] {
        if constexpr (!std::is_same_v<T, LigneEtude>)
            Exiger_Enseignants(base, retouches);
        const QHash<QString, Stockee<T>> stockees = Lire_Stockees<T>(base);
        const auto stockee = [&](const Retouche<T>& r) { return stockees.value(Cle(r.avant ? *r.avant : r.apres.value())); };
        std::vector<Stockee<T>> visees;
        for (Retouche<T>& retouche : retouches) {
            const std::optional<T>& presente = visees.emplace_back(stockee(retouche)).premiere;
            retouche.depassee = presente != retouche.avant && presente != retouche.apres;
            if (retouche.depassee)
                retouche.avant = presente;
        }
        if (std::ranges::any_of(retouches, &Retouche<T>::depassee))
            return;

        std::vector<T> nouvelles;
        for (size_t r = 0; r < retouches.size(); ++r) {
            const auto& [presente, numeros] = visees[r];
            const std::optional<T>& voulue = retouches[r].apres;
            if (voulue && presente)
                Modifier(base, *presente, *voulue, numeros.first());
            else if (voulue)
                nouvelles.push_back(*voulue);
            else
                for (const QVariant& numero : numeros)
                    base.Ecrire("DELETE FROM " + Base::Nom(T::table) + " WHERE rowid=?", {numero});
        }
        Ajouter_Lignes(base, nouvelles);
        ecrites = true;
    });
    return ecrites;
}

template bool Retoucher(Base& base, std::vector<Retouche<LigneEtude>>& retouches);
template bool Retoucher(Base& base, std::vector<Retouche<Specialites>>& retouches);
template bool Retoucher(Base& base, std::vector<Retouche<Affectation>>& retouches);

QString Texte_Depassement(const QStringList& ou)
{
    constexpr int nommees = 8;
    return Traduit("Rien n'est enregistré : un autre poste a modifié %1.\nRecommencez pour remplacer ce qu'il a écrit.")
        .arg(ou.mid(0, nommees).join(", ") + (ou.size() > nommees ? ", …" : ""));
}

QString Cle_Enseignant(const QString& nom)
{
    return Base::Plier(nom.trimmed());
}

QHash<QString, Specialites> Specialites_Par_Enseignant(const Base& base)
{
    QHash<QString, Specialites> premieres;
    for (const Specialites& ligne : Specialites::Lire(base))
        if (!premieres.contains(Cle(ligne)))
            premieres.insert(Cle(ligne), ligne);
    return premieres;
}

QHash<QString, Affectation> Affectations_Par_Enseignant(const Base& base, const QString& matiere)
{
    QHash<QString, Affectation> premieres;
    for (const Affectation& ligne : Affectation::Lire(base))
        if (Base::Egaux(ligne.Matiere.trimmed(), matiere.trimmed()) && !premieres.contains(Cle_Enseignant(ligne.Nom)))
            premieres.insert(Cle_Enseignant(ligne.Nom), ligne);
    return premieres;
}
