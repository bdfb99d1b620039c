#include "common/tables/TableGrille.h"

#include "common/school/Annuaire.h"
#include "common/school/LegendesFiche.h"
#include "common/tables/Domaine.h"
#include "common/tables/FichiersBase.h"

#include <QFont>
#include <QScopeGuard>

#include <algorithm>

namespace
{
const QString mot_de_passe_pose = QStringLiteral("••••••");
}

TableGrille::TableGrille(Base& base, const QString& table, const QString& tri) : base(base), table(base, table), tri(tri) {}

void TableGrille::Lire()
{
    beginResetModel();
    const auto finir = qScopeGuard([this] { endResetModel(); });
    table.Lire();   // first: when it fails, the edits still wait
    saisies.clear();
    nouvelles = 0;
    table.Trier(tri);
}

void TableGrille::Trier(const QString& colonne)
{
    tri = colonne;
    Lire();
}

void TableGrille::Valider(const QStringList& fusions)
{
    if (!fusions.isEmpty())
        FichiersBase::Copier_Securite(base);   // no new name parts the two again
    std::vector<std::pair<int, TableLue::Rangee>> ecrites;
    int ligne = -1;
    try {
        base.Transaction([&] {
            for (const auto& [l, saisie] : saisies) {
                ligne = l;
                const int rang = l < table.Nombre() ? l : -1;
                ecrites.emplace_back(rang, table.Enregistrer(rang, saisie, fusions));
            }
        });
    } catch (const ErreurChamp& erreur) {
        const int colonne = table.Position(erreur.colonne);
        refusee = index(ligne, colonne);
        if (titres.contains(colonne))
            throw ErreurChamp(titres[colonne].texte, erreur.raison);
        throw;
    } catch (const Erreur&) {
        refusee = index(ligne, 0);
        throw;
    }
    for (auto& [rang, rangee] : ecrites)
        table.Poser(rang, std::move(rangee));
    saisies.clear();
    nouvelles = 0;
    emit dataChanged(index(0, 0), index(rowCount() - 1, columnCount() - 1));
    emit headerDataChanged(Qt::Vertical, 0, rowCount() - 1);
}

void TableGrille::Supprimer(int ligne)
{
    if (ligne < 0 || ligne >= table.Nombre() + nouvelles)
        return;
    if (ligne < table.Nombre())
        table.Supprimer(ligne);
    beginRemoveRows({}, ligne, ligne);
    if (ligne < table.Nombre())
        table.Oter(ligne);
    else
        --nouvelles;
    std::map<int, TableLue::Saisie> restantes;
    for (auto& [l, saisie] : saisies)
        if (l != ligne)
            restantes[l - (l > ligne)] = std::move(saisie);
    saisies = std::move(restantes);
    endRemoveRows();
}

int TableGrille::rowCount(const QModelIndex& parent) const
{
    return parent.isValid() ? 0 : table.Nombre() + nouvelles + 1;
}

int TableGrille::columnCount(const QModelIndex& parent) const
{
    return parent.isValid() ? 0 : int(table.Colonnes().size());
}

QString TableGrille::Texte(int ligne, int colonne) const
{
    if (const auto saisie = saisies.find(ligne); saisie != saisies.end())
        if (const auto tapee = saisie->second.find(colonne); tapee != saisie->second.end())
            return tapee->second;
    return ligne < table.Nombre() ? table.Montrer(ligne, colonne) : QString();
}

QVariant TableGrille::data(const QModelIndex& index, int role) const
{
    if (!index.isValid())   // Ctrl+C asks even without a current cell
        return {};
    const int ligne = index.row(), c = index.column();
    const Colonne& colonne = table.Colonnes()[size_t(c)];
    const bool bit = colonne.type == "BIT";
    const auto en_attente = [&] {
        const auto saisie = saisies.find(ligne);
        return saisie != saisies.end() && saisie->second.count(c);
    };
    const bool statut = table.Nom() == "Enseignant" && colonne.nom == "Nature";   // "CONtractuel" is stored, "Contractuel" shown
    const auto montre = [&] { return statut ? Nom_Statut(Texte(ligne, c)) : Texte(ligne, c); };
    switch (role) {
    case Qt::DisplayRole:
        if (Champs::Secret(colonne)) {
            const bool pose = en_attente() ? !Texte(ligne, c).trimmed().isEmpty() : ligne < table.Nombre() && table.Rempli(ligne, c);
            return pose ? mot_de_passe_pose : QString();
        }
        return bit ? QString() : montre();
    case Qt::EditRole: return Champs::Secret(colonne) || bit ? QString() : montre();
    case Qt::CheckStateRole:
        return bit && ligne < rowCount() - 1 ? QVariant(Texte(ligne, c) == "1" ? Qt::Checked : Qt::Unchecked) : QVariant();
    case Qt::TextAlignmentRole:
        return int(Qt::AlignVCenter | (colonne.type == "TEXT" || colonne.type == "DATE" ? Qt::AlignLeading : Qt::AlignTrailing));
    case Qt::FontRole:
        if (en_attente()) {
            QFont police;
            police.setBold(true);
            return police;
        }
        return {};
    default: return {};
    }
}

bool TableGrille::setData(const QModelIndex& index, const QVariant& valeur, int role)
{
    const int ligne = index.row(), c = index.column();
    const Colonne& colonne = table.Colonnes()[size_t(c)];
    QString texte = role == Qt::CheckStateRole ? (valeur.toInt() == Qt::Checked ? "1" : "0") : valeur.toString();
    const Domaine domaine(base, table.Nom(), colonne.nom);
    if (texte != Texte(ligne, c))   // a cell that is only looked at keeps what it has
        if (const QString compris = domaine.Comprendre(texte); !compris.isEmpty())
            texte = compris;
    // The cell of a password always opens empty, and what Ctrl+C takes from it isn't the password.
    if (texte == Texte(ligne, c) || (Champs::Secret(colonne) && (texte.isEmpty() || texte == mot_de_passe_pose)))
        return true;
    if (!Champs::Secret(colonne)) {
        try {
            Champs::Valeur(colonne, texte);
        } catch (const Erreur& erreur) {
            // "Cours Int", where only a number can stand.
            if (const QStringList possibles = domaine.Possibles(texte); possibles.size() == 1 && possibles[0] != texte)
                return setData(index, possibles[0]);
            refusee = index;
            emit Valeur_Refusee(erreur.Texte());
            return false;
        }
    }
    if (ligne == rowCount() - 1) {
        beginInsertRows({}, ligne + 1, ligne + 1);
        ++nouvelles;
        endInsertRows();
    }
    if (ligne < table.Nombre() && texte == table.Montrer(ligne, c))   // typed back
        saisies[ligne].erase(c);
    else
        saisies[ligne][c] = texte;
    if (saisies[ligne].empty())
        saisies.erase(ligne);
    emit dataChanged(index, index);
    emit headerDataChanged(Qt::Vertical, ligne, ligne);
    return true;
}

QVariant TableGrille::headerData(int section, Qt::Orientation sens, int role) const
{
    if (role == Qt::ToolTipRole && sens == Qt::Horizontal)
        return titres.value(section).bulle;
    if (role != Qt::DisplayRole)
        return {};
    if (sens == Qt::Horizontal)
        return titres.value(section, {table.Colonnes()[size_t(section)].nom, {}}).texte;
    return section == rowCount() - 1 ? QStringLiteral("+") : saisies.count(section) ? QStringLiteral("*") : QString::number(section + 1);
}

Qt::ItemFlags TableGrille::flags(const QModelIndex& index) const
{
    if (!index.isValid())
        return {};
    const Colonne& colonne = table.Colonnes()[size_t(index.column())];
    Qt::ItemFlags droits = Qt::ItemIsSelectable | Qt::ItemIsEnabled;
    if (Champs::Automatique(colonne) || (secrets_fermes && Champs::Secret(colonne)))
        return droits;
    return droits | (colonne.type == "BIT" ? Qt::ItemIsUserCheckable : Qt::ItemIsEditable);
}
