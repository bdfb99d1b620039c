#include "report/viewer/GrilleRapport.h"

#include "platform/Traduction.h"
#include "report/viewer/FichierRapports.h"

#include <QRegularExpression>

#include <set>
#include <unordered_set>

namespace Rapports
{
QStringList Morceaux(const QString& ligne)
{
    static const QRegularExpression ecart(QStringLiteral(" {3,}"));
    return ligne.trimmed().split(ecart, Qt::SkipEmptyParts);
}

GrilleRapport::GrilleRapport(const Contexte& contexte, Rapport construit)
    : contexte(contexte), rapport(std::move(construit)), disposition(Lire_Disposition(contexte, rapport)),
      titre_des_suivantes(Colonnes_Rapport(contexte, rapport).Donnee_De(rapport.rangees, 0)), conversions(contexte, rapport.demande.periode)
{
    // Lists come in the order of the stored names.
    if (const int nom = rapport.rangees.Colonne("Nom");
        contexte.textes.Mode_Arabe() && rapport.demande.code <= Code::Charges_Contractuels && !rapport.Intertitres && nom >= 0)
        Trier(disposition.Donnee_De(rapport.rangees, nom));
}

std::vector<GrilleRapport::Colonne> GrilleRapport::Colonnes() const
{
    std::vector<Colonne> colonnes;
    const QStringList segments = disposition.Format_Grille.split('|');
    for (int rang = 0; rang < segments.size(); ++rang) {
        const Segment segment(segments[rang]);
        const int place = disposition.Avec_Tete ? rang - 1 : rang;
        const bool remplie = place >= 0 && place < std::ssize(disposition.donnees);
        colonnes.push_back({.rang = rang,
            .segment = segment.texte,
            .titre = segment.texte.simplified(),
            .marque = segment.marque,
            .tete = place < 0,
            .donnee = remplie ? std::optional(disposition.donnees[size_t(place)]) : std::nullopt});
    }
    return colonnes;
}

std::vector<GrilleRapport::Morceau> GrilleRapport::Bande() const
{
    const QStringList textes = Morceaux(disposition.Super);
    if (textes.isEmpty())
        return {};
    if (textes.size() != std::ssize(disposition.sous_bande))
        return {{disposition.Super}};
    const std::vector<Colonne> colonnes = Colonnes();
    std::vector<Morceau> morceaux;
    for (qsizetype m = 0; m < textes.size(); ++m) {
        const auto dessous
            = [&](const Colonne& c) { return c.donnee && std::ranges::count(disposition.sous_bande[size_t(m)], c.donnee->champ) > 0; };
        const auto premiere = std::ranges::find_if(colonnes, dessous), suivante = std::find_if_not(premiere, colonnes.end(), dessous);
        if (premiere != suivante)
            morceaux.push_back({textes[m], int(premiere - colonnes.begin()), int(suivante - colonnes.begin()) - 1});
    }
    return morceaux;
}

bool GrilleRapport::Est_Intertitre(int numero) const
{
    const QVariantList& ligne = rapport.rangees.lignes[size_t(numero - 1)];
    return rapport.Intertitres && std::none_of(ligne.begin() + 1, ligne.end(), [](const QVariant& valeur) { return valeur.isValid(); });
}

std::vector<QVariantList> GrilleRapport::Valeurs(int premier, int fin, Usage usage) const
{
    const std::vector<Colonne> colonnes = Colonnes();
    const QVariant vide = QString();
    std::vector<QVariantList> lignes;
    std::map<int, QVariant> Valeurs_Groupe;
    int rang = 0;   // of a row below its heading
    for (int numero = 1; numero < premier; ++numero)
        rang = Est_Intertitre(numero) ? 0 : rang + 1;
    for (int numero = std::max(1, premier); numero < std::min(fin, Nbr_Lignes() + 1); ++numero) {
        QVariantList& cellules = lignes.emplace_back();
        cellules.reserve(std::ssize(colonnes));
        if (Est_Intertitre(numero)) {
            rang = 0;
            Valeurs_Groupe.clear();
            cellules.fill(vide, std::ssize(colonnes));
            if (const auto premiere = std::ranges::find_if(colonnes, [](const Colonne& c) { return !c.tete; }); premiere != colonnes.end())
                cellules[premiere - colonnes.begin()] = conversions.Valeur(rapport.rangees, size_t(numero - 1), titre_des_suivantes);
            continue;
        }
        ++rang;
        for (const Colonne& colonne : colonnes) {
            QVariant valeur = vide;
            if (colonne.donnee)
                valeur = conversions.Valeur(rapport.rangees, size_t(numero - 1), *colonne.donnee);
            else if (colonne.tete && (rapport.Numeroter_Lignes || usage == Export))
                valeur = rang;
            if (colonne.donnee && colonne.donnee->groupee && valeur != vide) {
                const auto [derniere, nouvelle] = Valeurs_Groupe.try_emplace(colonne.rang, valeur);
                if (!nouvelle && std::exchange(derniere->second, valeur) == valeur)
                    valeur = vide;
            }
            cellules << valeur;
        }
    }
    return lignes;
}

std::vector<QStringList> GrilleRapport::Remplir_Grille(int premier, int fin, Usage usage) const
{
    const std::vector<Colonne> colonnes = Colonnes();
    std::vector<QStringList> lignes;
    for (const QVariantList& valeurs : Valeurs(premier, fin, usage)) {
        QStringList& textes = lignes.emplace_back();
        textes.reserve(valeurs.size());
        for (size_t c = 0; c < colonnes.size(); ++c)
            textes << Texte(colonnes[c], valeurs[qsizetype(c)]);
    }
    return lignes;
}

QString GrilleRapport::Texte(const Colonne& colonne, const QVariant& valeur) const
{
    QString texte = Formater_Valeur(valeur, colonne.donnee ? colonne.donnee->decimales : 0);
    return texte.replace('\t', ' ').replace('\n', ' ').remove('\r');
}

QStringList GrilleRapport::Plus_Longs(const Colonne& colonne, size_t nombre) const
{
    if (!colonne.donnee)
        return {colonne.tete && rapport.Numeroter_Lignes ? QString(QString::number(Nbr_Lignes()).size(), '0') : QString()};
    std::set<std::pair<qsizetype, QString>> longs;
    std::unordered_set<double> vus;   // writing a number or a date takes longer than all the rest
    for (size_t ligne = 0; ligne < rapport.rangees.lignes.size(); ++ligne) {
        if (Est_Intertitre(int(ligne) + 1))   // it has the whole width
            continue;
        const QVariant valeur = conversions.Valeur(rapport.rangees, ligne, *colonne.donnee);
        const bool date = valeur.typeId() == QMetaType::QDate;
        if ((date || valeur.typeId() == QMetaType::Double) && !vus.insert(date ? valeur.toDate().toJulianDay() : valeur.toDouble()).second)
            continue;
        const QString texte = Formater_Valeur(valeur, colonne.donnee->decimales);
        if (longs.size() == nombre && texte.size() <= longs.begin()->first)
            continue;
        longs.emplace(texte.size(), texte);
        if (longs.size() > nombre)
            longs.erase(longs.begin());
    }
    QStringList textes;
    for (const auto& [longueur, texte] : longs)
        textes << texte.trimmed();
    return textes;
}

void GrilleRapport::Choisir_Champs(const std::vector<ChampOffert>& champs)
{
    disposition.Avec_Tete = Colonnes_Rapport(contexte, rapport).Avec_Tete;
    QStringList titres;
    if (disposition.Avec_Tete)
        titres << Traduit("N°") + "   ";
    disposition.donnees.clear();
    for (const auto& [donnee, titre] : champs) {
        titres << QString(titre).replace('|', '/');
        disposition.donnees.push_back(donnee);
    }
    disposition.Format_Grille = titres.join('|');
}

void GrilleRapport::Cacher(const Colonne& colonne)
{
    QStringList segments = disposition.Format_Grille.split('|');
    segments.remove(colonne.rang);
    disposition.Format_Grille = segments.join('|');
    if (colonne.donnee)
        disposition.donnees.erase(disposition.donnees.begin() + (colonne.rang - disposition.Avec_Tete));
    disposition.Avec_Tete &= !colonne.tete;
}

void GrilleRapport::Regrouper(const Colonne& colonne, bool groupee)
{
    if (colonne.donnee)
        disposition.donnees[size_t(colonne.rang - disposition.Avec_Tete)].groupee = groupee;
}

void GrilleRapport::Reprendre(const GrilleRapport& autre)
{
    // The columns of a summary are named after the subjects.
    if (rapport.rangees.colonnes != autre.rapport.rangees.colonnes || disposition.Forme != autre.disposition.Forme)
        return;
    const QString note = autre.disposition.note.isEmpty() ? QString() : disposition.note;   // its sums are those of these rows
    disposition = autre.disposition;
    disposition.note = note;
    tris.clear();
    for (const Donnee& donnee : autre.tris)
        Trier(donnee);
}

void GrilleRapport::Trier(const Donnee& donnee)
{
    tris.push_back(donnee);
    Rangees cles{{"Partie", "Valeur", "Ligne"}};
    int partie = 0;   // headings stay, each with its own rows below it
    for (int ligne = 0; ligne < Nbr_Lignes(); ++ligne) {
        const bool intertitre = Est_Intertitre(ligne + 1);
        partie += intertitre;
        cles.Ajouter({partie, intertitre ? QVariant() : conversions.Valeur(rapport.rangees, size_t(ligne), donnee), ligne});
    }
    cles.Trier({"Partie", "Valeur"});
    std::vector<QVariantList> triees;
    for (const QVariantList& cle : cles.lignes)
        triees.push_back(std::move(rapport.rangees.lignes[cle[2].toUInt()]));
    rapport.rangees.lignes = std::move(triees);
}
}
