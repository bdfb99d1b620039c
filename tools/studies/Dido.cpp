#include "tools/studies/Dido.h"

#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "common/school/RetouchesPlans.h"
#include "common/tables/FichiersBase.h"
#include "controls/forms/Collage.h"
#include "platform/Traduction.h"

#include <QCollator>

namespace Etudes
{
namespace
{
// By category, then by subject.
void Trier(std::vector<Dido::Rangee>& rangees)
{
    const QCollator lettres{QLocale(QLocale::French)};
    std::ranges::stable_sort(rangees, [&](const Dido::Rangee& a, const Dido::Rangee& b) {
        const int colonne = a.cellules[Col::Categorie] == b.cellules[Col::Categorie] ? Col::Module : Col::Categorie;
        return lettres(a.cellules[colonne], b.cellules[colonne]);
    });
}

QString Nommer(const Cellules& cellules, const Noms& noms)
{
    return (noms.Traduire_Nom(cellules[Col::Module], Noms::Matiere) + ' ' + Traduit(cellules[Col::Type])).trimmed();
}

QString Texte_Defaut(int colonne, const QString& texte, const QString& raison)
{
    return texte.isEmpty() ? Traduit("colonne %1 : %2").arg(Titre(colonne), raison)
                           : Traduit("colonne %1, « %2 » : %3").arg(Titre(colonne), texte.left(40), raison);
}
}

bool Filtre::Retient(const QString& sa_categorie, int sa_periode) const
{
    return tout || ((periode == 0 || sa_periode == periode) && Base::Egaux(sa_categorie.trimmed(), categorie.trimmed()));
}

Dido::Dido(Contexte& contexte)
    : contexte(contexte), types(TypesSeance::Lire(contexte.base)), Nbr_Semaines(contexte.reglages.Lire(Cles::Nbr_Semaines))
{
}

Cellules Dido::Remplir_Defauts(Cellules cellules) const
{
    const std::pair<int, int> defauts[] = {{Col::Duree, contexte.etablissement.Duree_Seance}, {Col::Heures, Nbr_Semaines}};
    for (const auto& [colonne, valeur] : defauts)
        if (cellules[colonne].isEmpty())
            cellules[colonne] = QString::number(valeur);
    return cellules;
}

void Dido::Charger_Dido(const Filtre& voulu)
{
    lu = contexte.base.Marque({});
    std::vector<Rangee> lues;
    int aussi = 0;
    for (LigneEtude& ligne : LigneEtude::Lire(contexte.base)) {
        if (voulu.Retient(ligne.Categorie, ligne.Tranche)) {
            const Cellules cellules = Remplir_Defauts(En_Cellules(ligne, types));
            lues.push_back({.cellules = cellules, .lue = std::move(ligne), .montrees = cellules});
        } else if (ligne.Tranche == 0 && voulu.Retient(ligne.Categorie, voulu.periode)) {
            ++aussi;
        }
    }
    de_l_annee = aussi;
    Trier(lues);
    rangees = std::move(lues);
    remplacees.clear();
    reconstruit = false;
    filtre = voulu;
}

QString Dido::Nom(size_t rang) const
{
    const Cellules& cellules = rangees.at(rang).cellules;
    return QStringLiteral("%1 (%2)").arg(
        Nommer(cellules, contexte.noms), contexte.noms.Traduire_Nom(cellules[Col::Categorie], Noms::Categorie));
}

int Dido::Retrouver(const Rangee& autrefois) const
{
    const auto est_elle = [&](const Rangee& rangee) {
        if (autrefois.lue)
            return rangee.lue && rangee.lue->Ident == autrefois.lue->Ident;
        return rangee.cellules.mid(Col::Tranche, Col::NombreSS) == autrefois.cellules.mid(Col::Tranche, Col::NombreSS);
    };
    const auto trouvee = std::find_if(rangees.rbegin(), rangees.rend(), est_elle);   // of equal ones the newest
    return int(rangees.rend() - trouvee) - 1;
}

void Dido::Remplacer(const std::vector<Cellules>& nouvelles, bool effacer)
{
    reconstruit = !rangees.empty();
    remplacees = effacer ? rangees : std::vector<Rangee>();
    rangees.clear();
    for (const Cellules& cellules : nouvelles)
        rangees.push_back({.cellules = Remplir_Defauts(cellules)});
}

QString Dido::Reconnaitre(int colonne, const Domaine& domaine, const QString& tape) const
{
    const QString valeur = domaine.Trouver(tape);
    if (valeur.isEmpty())
        return Comprendre(colonne, tape, contexte.textes.langue);
    const QString type = colonne == Col::Type ? types[valeur.toInt()].nom : QString();   // a row has its short name
    return type.isEmpty() ? valeur : type;
}

NomTape Dido::Comprendre_Nom(int colonne, const QString& tape) const
{
    const Domaine domaine = Domaine_De(colonne);
    const QString texte = Reconnaitre(colonne, domaine, tape);
    if (colonne == Col::Tranche && texte.toInt() > 0 && !domaine.Vide() && domaine.Trouver(texte).isEmpty())
        return {texte, Traduit("ce semestre n'existe pas.")};
    const std::optional<Noms::Genre> genre = Forme_De(colonne).fiches;
    return genre ? Completer_Nom(contexte, texte, domaine, *genre) : NomTape{texte};
}

QString Dido::Saisir(size_t rang, int colonne, const QString& texte)
{
    Rangee& rangee = rangees.at(rang);
    const bool reprise = rangee.lue && texte == rangee.montrees[colonne];   // back to what is stored, be it odd
    const NomTape nom = reprise ? NomTape{texte} : Comprendre_Nom(colonne, texte);
    rangee.cellules[colonne] = nom.nom;
    rangee.refus.erase(colonne);
    if (nom.refus.isEmpty())
        return {};
    rangee.refus[colonne] = nom.refus;
    return Traduit("« %1 » : %2").arg(texte, nom.refus);
}

void Dido::Ajouter()
{
    Cellules cellules = En_Cellules({.Tranche = filtre.periode, .Categorie = filtre.categorie, .Duree = {}}, types);
    cellules[Col::Type] = "C";
    cellules = Remplir_Defauts(cellules);
    rangees.push_back({.cellules = cellules, .montrees = cellules});
}

QStringList Dido::Coller(const QString& texte)
{
    std::vector<Cellules> collees = Lignes_Collees(texte, filtre.categorie, filtre.periode);
    for (int colonne = Col::Type; colonne < Col::Nombre; ++colonne)
        for (const Domaine domaine = Domaine_De(colonne); Cellules & cellules : collees)
            cellules[colonne] = Reconnaitre(colonne, domaine, cellules[colonne]);
    QStringList defauts;
    for (int numero = 1; const Cellules& cellules : collees) {
        rangees.push_back({.cellules = cellules});
        if (const QString defaut = Premier_Defaut(rangees.size() - 1); !defaut.isEmpty())
            defauts << Traduit("Ligne %1, %2").arg(QString::number(numero), defaut);
        ++numero;
    }
    return defauts;
}

QString Dido::Copier() const
{
    std::vector<QStringList> lignes;
    for (const Rangee& rangee : rangees)
        lignes.push_back(rangee.cellules.mid(Col::Type));
    return Collage::Ecrire(lignes);
}

// An odd value that is stored already does not bar its row; a missing one does.
QString Dido::Defaut(size_t rang, int colonne) const
{
    const Rangee& rangee = rangees.at(rang);
    const QString& texte = rangee.cellules[colonne];
    if (const auto refus = rangee.refus.find(colonne); refus != rangee.refus.end())
        return refus->second;
    return rangee.En_Attente() && (rangee.Retouchee(colonne) || texte.isEmpty()) ? Etudes::Defaut(colonne, texte, types) : QString();
}

QString Dido::Premier_Defaut(size_t rang) const
{
    for (int colonne = Col::Tranche; colonne < Col::Nombre; ++colonne)
        if (const QString raison = Defaut(rang, colonne); !raison.isEmpty())
            return Texte_Defaut(colonne, rangees[rang].cellules[colonne], raison);
    return {};
}

// Only the cells that the user has changed stand against the other station's: a name that was replaced there must not come back.
void Dido::Reprendre(Rangee& rangee, const std::optional<LigneEtude>& presente) const
{
    const Cellules stockees = presente ? Remplir_Defauts(En_Cellules(*presente, types)) : Cellules();
    for (int colonne = 0; colonne < stockees.size(); ++colonne)
        if (!rangee.Retouchee(colonne))
            rangee.cellules[colonne] = stockees[colonne];
    rangee.lue = presente;
    rangee.montrees = stockees;
}

void Dido::Ecrire(std::vector<Rangee*> voulues, std::span<Rangee> effacees)
{
    std::vector<Retouche<LigneEtude>> retouches;
    for (const Rangee* rangee : voulues)
        retouches.push_back({.avant = rangee->lue, .apres = En_Ligne(rangee->cellules, rangee->lue.value_or(LigneEtude()), types)});
    for (Rangee& rangee : effacees)
        if (rangee.lue) {
            voulues.push_back(&rangee);
            retouches.push_back({.avant = rangee.lue});
        }
    if (Retoucher(contexte.base, retouches))
        return;
    QStringList depassees;
    for (size_t r = 0; r < retouches.size(); ++r)
        if (retouches[r].depassee) {
            Reprendre(*voulues[r], retouches[r].avant);
            depassees << Nommer(voulues[r]->cellules, contexte.noms);
        }
    throw Erreur(Texte_Depassement(depassees));
}

// The defaults that the grid shows in empty cells are stored too, unless somebody has filled these meanwhile.
void Dido::Completer_Stockees()
{
    for (const Rangee& rangee : rangees) {
        if (!rangee.lue || rangee.En_Attente())
            continue;
        if (!rangee.lue->Heures)
            contexte.base.Ecrire(
                "UPDATE `Pl_Etude` SET `Heures`=? WHERE `Ident`=? AND `Heures` IS NULL", {Nbr_Semaines, rangee.lue->Ident});
        if (rangee.lue->Duree.isEmpty())
            contexte.base.Ecrire("UPDATE `Pl_Etude` SET `Durée`=? WHERE `Ident`=? AND coalesce(`Durée`, '')=''",
                {rangee.cellules[Col::Duree], rangee.lue->Ident});
    }
}

QStringList Dido::Sans_Fiche(const std::vector<Rangee*>& voulues) const
{
    QStringList inconnus;
    Domaine connus;
    for (int colonne = Col::Categorie; colonne < Col::Regime_Ex && !voulues.empty(); ++colonne) {
        if (colonne <= Col::Enseignant0)   // the other teachers' columns name the same records
            connus = Domaine_De(colonne);
        for (const Rangee* rangee : voulues)
            if (const QString& nom = rangee->cellules[colonne];
                Forme_De(colonne).fiches && !nom.isEmpty() && rangee->Retouchee(colonne) && connus.Trouver(nom).isEmpty())
                inconnus << nom;
    }
    inconnus.removeDuplicates();
    return inconnus;
}

Dido::Bilan Dido::Enregistrer()
{
    std::vector<Rangee*> justes;
    std::vector<Rangee> fautives;
    for (size_t rang = 0; rang < rangees.size(); ++rang) {
        for (const auto& [colonne, refus] : std::map(rangees[rang].refus))   // the record may have been made since
            Saisir(rang, colonne, rangees[rang].cellules[colonne]);
        if (!rangees[rang].En_Attente())
            continue;
        if (Premier_Defaut(rang).isEmpty())
            justes.push_back(&rangees[rang]);
        else
            fautives.push_back(rangees[rang]);
    }
    Bilan bilan{.enregistrees = int(justes.size()), .sans_fiche = Sans_Fiche(justes)};
    if (!justes.empty() && reconstruit)
        FichiersBase::Copier_Securite(contexte.base);
    Dido relu = *this;   // the grid changes once all is stored
    contexte.base.Transaction([&] {
        if (!justes.empty())
            Ecrire(justes, remplacees);   // they take the place of these
        Completer_Stockees();
        relu.Charger_Dido(filtre);   // inside, so that a failure to read cannot leave stored rows in the grid as new ones
    });
    if (!justes.empty()) {
        remplacees.clear();
        reconstruit = false;
    }
    rangees = remplacees.empty() ? relu.rangees : std::vector<Rangee>();   // else nothing has taken their place yet
    de_l_annee = relu.de_l_annee;
    lu = relu.lu;
    for (const Rangee& fautive : fautives) {
        auto place
            = std::ranges::find_if(rangees, [&](const Rangee& r) { return r.lue && fautive.lue && r.lue->Ident == fautive.lue->Ident; });
        if (place == rangees.end())
            place = rangees.insert(place, fautive);
        else
            *place = fautive;
        const size_t rang = size_t(place - rangees.begin());
        const QString nom = Nommer(fautive.cellules, contexte.noms);
        if (fautive.Modifiee())
            bilan.defauts
                << Traduit("Ligne %1, %2").arg(QString::number(rang + 1) + (nom.isEmpty() ? "" : " (" + nom + ')'), Premier_Defaut(rang));
    }
    return bilan;
}

Dido::Bilan Dido::Remplir_Colonne(int colonne, const QString& texte)
{
    const NomTape nom = Comprendre_Nom(colonne, texte);
    if (const QString raison = nom.refus.isEmpty() ? Etudes::Defaut(colonne, nom.nom, types) : nom.refus; !raison.isEmpty())
        throw Erreur(Traduit("Rien n'est changé : %1").arg(Texte_Defaut(colonne, texte, raison)));
    FichiersBase::Copier_Securite(contexte.base, FichiersBase::Courant);
    for (Rangee& rangee : rangees) {
        rangee.cellules[colonne] = nom.nom;
        rangee.refus.erase(colonne);
    }
    return Enregistrer();
}

void Dido::Supprimer(size_t premiere, size_t nombre)
{
    const std::span<Rangee> supprimees = std::span(rangees).subspan(premiere, nombre);
    if (std::ranges::count_if(supprimees, [](const Rangee& rangee) { return rangee.lue.has_value(); }) > 1)
        FichiersBase::Copier_Securite(contexte.base, FichiersBase::Courant);
    Ecrire({}, supprimees);
    const auto debut = rangees.begin() + std::ptrdiff_t(premiere);
    rangees.erase(debut, debut + std::ptrdiff_t(nombre));
    if (!En_Attente())
        Charger_Dido(filtre);
}
}
