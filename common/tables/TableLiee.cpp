#include "common/tables/TableLiee.h"

#include "platform/Traduction.h"

TableLiee::TableLiee(Base& base, const QString& table, const QString& tri) : table(base, table), tri(tri)
{
    Relire();
}

void TableLiee::Relire()
{
    const qint64 courante = rang >= 0 && !nouvelle ? table[rang].ident : 0;
    table.Lire();
    table.Trier(tri);
    Oublier();
    const int retrouvee = table.Trouver(courante);
    rang = retrouvee >= 0 ? retrouvee : std::min(std::max(rang, 0), Nombre() - 1);
}

int TableLiee::Indice(const QString& colonne) const
{
    const int indice = table.Position(colonne);
    if (indice < 0)
        throw Erreur(QStringLiteral("Colonne inconnue : %1.%2").arg(table.Nom(), colonne));
    return indice;
}

QString TableLiee::Texte(int ligne, int colonne) const
{
    if (const auto tape = saisie.find(colonne); ligne == rang && tape != saisie.end())
        return tape->second;
    return ligne < table.Nombre() ? table.Texte(ligne, colonne) : QString();
}

QStringList TableLiee::Textes(const QString& colonne) const
{
    QStringList textes;
    for (int ligne = 0; ligne < Nombre(); ++ligne)
        textes << Texte(ligne, Indice(colonne));
    return textes;
}

int TableLiee::Longueur(const QString& colonne) const
{
    return Champs::Longueur(table.Colonnes()[size_t(Indice(colonne))]);
}

bool TableLiee::Renomme() const
{
    return !nouvelle && std::ranges::any_of(saisie, [&](const auto& tape) { return table.Est_Cle(tape.first); });
}

void TableLiee::Changer(const QString& colonne, const QString& texte)
{
    const int indice = Indice(colonne);
    if (rang < 0)
        return;
    if (texte == (nouvelle ? QString() : table.Texte(rang, indice)))
        saisie.erase(indice);
    else
        saisie[indice] = texte;
}

void TableLiee::Oublier()
{
    saisie.clear();
    nouvelle = false;
}

void TableLiee::Modifier(const std::function<void()>& acte)
{
    try {
        acte();
    } catch (const ErreurConcurrence&) {
        QStringList tapes;   // the row may be gone, or be another one by now
        for (const auto& [colonne, texte] : saisie)
            if (!texte.isEmpty() && !Champs::Secret(table.Colonnes()[size_t(colonne)]))
                tapes << texte;
        Relire();
        const QString annonce = Traduit("Cette ligne a été changée par un autre poste entre-temps : elle est relue.");
        throw Erreur(tapes.isEmpty() ? annonce : annonce + '\n' + Traduit("Vous aviez tapé : %1").arg(tapes.join(", ")));
    }
}

void TableLiee::Ecrire()
{
    if (!saisie.empty())
        Modifier([this] {
            const int stockee = nouvelle ? -1 : rang;
            table.Poser(stockee, table.Enregistrer(stockee, saisie));
        });
    Oublier();
    rang = std::min(rang, Nombre() - 1);
}

void TableLiee::Aller(int ligne)
{
    Ecrire();
    rang = std::min(std::max(ligne, 0), Nombre() - 1);
}

void TableLiee::Ajouter()
{
    Ecrire();
    nouvelle = true;
    rang = Nombre() - 1;
}

void TableLiee::Supprimer()
{
    if (rang < 0)
        return;
    if (!nouvelle)
        Modifier([this] {
            table.Supprimer(rang);
            table.Oter(rang);
        });
    Oublier();
    rang = std::min(rang, Nombre() - 1);
}
