#include "tools/import/Cible.h"

#include "common/school/Annuaire.h"
#include "common/school/Etablissement.h"
#include "common/school/PlansEtudes.h"
#include "common/tables/Liens.h"
#include "common/tables/TableLue.h"
#include "platform/Nombres.h"

namespace Import
{
int Liaison::Numero(const QString& tape)
{
    constexpr int plus_grand = 32767;
    return std::clamp(Nombres::Entier(tape.section(',', 0, 0)), 0, plus_grand);
}

Cible::Cible(Contexte& contexte, const QString& table) : contexte(contexte), nom(table)
{
    const TableLue lue(contexte.base, table);
    colonnes = lue.Colonnes();
    for (const auto& [typee, colonne] : {std::pair{"Matière", "Type"}, {"Pl_Etude", "Type"}, {"Salle", "Nature"}})
        if (Base::Egaux(table, typee))
            colonne_type = lue.Position(colonne);
    // Without one of these a mark is seen nowhere, and a line of a plan could only be deleted: its editor changes neither.
    static const QHash<QString, QStringList> obligatoires{{"Notes", {"Ident", "Id_Et", "Matiere"}}, {"Pl_Etude", {"Catégorie", "Module"}}};
    for (Colonne& colonne : colonnes)
        colonne.obligatoire |= obligatoires.value(table).contains(colonne.nom);
    colonne_duree = Base::Egaux(table, "Pl_Etude") ? lue.Position("Durée") : -1;
    if (colonne_duree >= 0) {
        colonnes[size_t(colonne_duree)].type = "SMALLINT";   // kept as a text, but every reader takes it for a number
        colonnes[size_t(colonne_duree)].defaut
            = QString::number(contexte.etablissement.Duree_Seance);   // as the plan's own window gives it
    }
}

int Cible::Position(const std::function<bool(const Colonne&)>& critere) const
{
    const auto trouvee = std::ranges::find_if(colonnes, critere);
    return trouvee == colonnes.end() ? -1 : int(trouvee - colonnes.begin());
}

int Cible::Position(const QString& colonne) const
{
    return Position([&](const Colonne& c) { return Base::Egaux(c.nom, colonne); });
}

bool Cible::Nomme(int colonne) const
{
    const QString& champ = colonnes[size_t(colonne)].nom;
    const auto lie
        = [&](const Liens::Lien& lien) { return Base::Egaux(lien.table, nom) && lien.colonnes.contains(champ, Qt::CaseInsensitive); };
    return std::ranges::any_of(Liens::Toutes(), [&](const Liens::Cle& cle) {
        return (Base::Egaux(cle.table, nom) && Base::Egaux(cle.colonne, champ)) || std::ranges::any_of(cle.liens, lie);
    });
}

QString Cible::Depart(int colonne) const
{
    if (nom != "Grade")
        return {};
    const auto valeur = depart_grade.find(colonnes[size_t(colonne)].nom);
    return valeur == depart_grade.end() ? QString() : valeur->second;
}

const Domaine& Cible::Domaine_De(int colonne) const
{
    const auto connu = domaines.find(colonne);
    return connu != domaines.end() ? connu->second
                                   : domaines.emplace(colonne, Domaine(contexte.base, nom, colonnes[size_t(colonne)].nom)).first->second;
}

QString Cible::Coder(int colonne, const QString& texte) const
{
    if (texte.isEmpty())
        return texte;
    if (colonne == colonne_duree)
        if (const std::optional<int> minutes = Minutes_Duree(texte))
            return QString::number(*minutes);
    if (colonnes[size_t(colonne)].type == "DATE")
        if (const QDate date = Date_Ecrite(texte); date.isValid())
            return Champs::Texte(colonnes[size_t(colonne)], date);
    const QString valeur = Domaine_De(colonne).Trouver(texte);
    return valeur.isEmpty() ? texte : valeur;
}

QString Cible::Retenir(int colonne, const Liaison& liaison, const QString& cellule, int Numero_Auto) const
{
    if (Champs::Automatique(colonnes[size_t(colonne)]))
        return {};
    if (!liaison.defaut.isEmpty())
        return Coder(colonne, liaison.defaut);
    if (liaison.source == Liaison::Automatique)
        return QString::number(Numero_Auto);
    return liaison.source == 0 ? QString() : Coder(colonne, cellule);
}

QStringList Cible::Legendes(const QString& nom_colonne) const
{
    QStringList legendes(nom_colonne);
    if (contexte.langue.Ouverte())
        for (const Ligne& ligne :
            contexte.langue.Lire("SELECT `Value` FROM `Strings` WHERE `Form`='XEnseignant' AND `ControlName` IN (?, ?)",
                {nom_colonne, nom + '.' + nom_colonne}))
            legendes << ligne.Texte(0);
    return legendes;
}

Rangees Cible::Construire(const Rangees& source, const Liaisons& liaisons, bool guillemets) const
{
    const bool premier_lie = std::ranges::count(liaisons, 1, &Liaison::source) > 0;
    std::vector<bool> noms, mois_d_abord;
    for (int c = 0; c < int(colonnes.size()); ++c) {
        noms.push_back(Nomme(c));
        QStringList dates;
        if (colonnes[size_t(c)].type == "DATE")
            for (const Rangee& lue : source)
                dates << Soustraire_Guillemets(lue.Champ(liaisons[size_t(c)].source));
        mois_d_abord.push_back(Mois_D_Abord(dates));
    }
    Rangees construites;
    construites.reserve(source.size());
    const auto vide = [](const QString& champ) { return champ.trimmed().isEmpty(); };
    for (const Rangee& lue : source) {
        // The first field does not count unless it is imported: in a pasted row it is the row's number.
        if (std::ranges::all_of(lue.champs.mid(premier_lie || lue.champs.size() == 1 ? 0 : 1), vide))
            continue;
        QStringList valeurs;
        valeurs.reserve(qsizetype(colonnes.size()));
        for (int c = 0; c < int(colonnes.size()); ++c) {
            const Liaison& liaison = liaisons[size_t(c)];
            QString champ = lue.Champ(liaison.source);
            if (guillemets)
                champ = Soustraire_Guillemets(champ);
            if (const QDate date = mois_d_abord[size_t(c)] ? Date_Ecrite(champ, true) : QDate(); date.isValid())
                champ = Champs::Texte(colonnes[size_t(c)], date);
            valeurs << Retenir(c, liaison, noms[size_t(c)] ? Champs::Nom(champ) : champ.trimmed(), int(construites.size()));
        }
        construites.push_back({.numero = lue.numero, .champs = valeurs, .courte = lue.courte});
    }
    return construites;
}

Rangees Cible::Relire() const
{
    TableLue lue(contexte.base, nom);
    lue.Lire();
    Rangees rangees;
    for (int r = 0; r < lue.Nombre(); ++r) {
        Rangee& rangee = rangees.emplace_back(Rangee{r + 1, {}});
        for (int c = 0; c < int(lue.Colonnes().size()); ++c)
            rangee.champs << lue.Texte(r, c);
    }
    return rangees;
}

int Cible::Compter() const
{
    return contexte.base.Lire("SELECT count(*) FROM " + Base::Nom(nom))[0].Entier(0);
}
}
