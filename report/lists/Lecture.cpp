#include "report/lists/Lecture.h"

#include "common/school/Etablissement.h"
#include "platform/Traduction.h"

namespace Rapports
{
namespace
{
template <typename Chercher>
const QString& Retenu(std::unordered_map<QString, QString>& connus, const QString& nom, Chercher chercher)
{
    const auto connu = connus.find(nom);
    return connu != connus.end() ? connu->second : connus.emplace(nom, chercher()).first->second;
}
}

QString SeanceLue::Horaire() const
{
    const std::optional<Creneau> horaire = seine.Horaire();
    const QString& debut = seine[Seine::Debut];
    return horaire && !seine[Seine::Duree].isEmpty() ? debut + " - " + Texte_Minutes(horaire->fin()) : debut;
}

unsigned SeanceLue::Blocs_De(const QString& enseignant) const
{
    unsigned blocs = 0;
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (A_Matiere(bloc) && seine.Enseignant_Du_Bloc(bloc, enseignant))
            blocs |= 1u << bloc;
    return blocs;
}

std::vector<SeanceLue> Lecture::Seances(Table table, const Condition& condition) const
{
    const QString nom = table == Emplois ? "Emplois" : table == Abscence ? "Abscence" : "Ratrap";
    const QString en_plus = table == Emplois ? "" : table == Abscence ? ", `DateX`, `Choix`" : ", `DateX`, `ControlC`";
    const Lignes lignes = condition.Lire(contexte.base, ColonnesSeance::Liste() + en_plus, nom);
    const int code = lignes.Position("Seance"), tranche = lignes.Position("Tranche"), date = lignes.Position("DateX"), marque = date + 1;

    const std::vector<Calendrier::Tranche> periodes
        = table == Emplois ? std::vector<Calendrier::Tranche>() : Calendrier::Tranches(contexte.base);
    std::vector<SeanceLue> seances;
    seances.reserve(size_t(lignes.Nombre()));
    for (const Ligne& ligne : lignes) {
        SeanceLue& seance = seances.emplace_back(SeanceLue{ColonnesSeance::Lire(ligne), ligne.Texte(code), ligne.Entier(tranche)});
        if (table == Emplois)
            continue;
        seance.date = ligne.Date(date);
        seance.tranche = Periode_Notee(periodes, seance.date, seance.tranche);
        if (ligne.Nulle(marque))
            continue;
        if (table == Abscence)
            seance.Choix = ligne.Entier(marque);
        else
            seance.ControlC = ligne.Vrai(marque);
    }
    return seances;
}

int Lecture::Periode_Notee(const std::vector<Calendrier::Tranche>& tranches, const QDate& date, int stockee) const
{
    const int sienne = Calendrier::Periode_De(tranches, date, contexte.etablissement.Premier_Jour, stockee);
    return sienne ? sienne : stockee;
}

QStringList Lecture::Colonne(const QString& table, const QString& colonne, const Condition& condition) const
{
    QStringList textes;
    for (const Ligne& ligne : condition.Lire(contexte.base, Base::Nom(colonne), table))
        textes << ligne.Texte(0);
    return textes;
}

// Hours and absences are put together by the names that are shown: two classes of one Arabic name stay apart.
const QString& Lecture::Traduire_Nom(const QString& nom, Noms::Genre genre)
{
    const Noms& noms = contexte.noms;
    const auto montrer = [&] { return genre == Noms::Classe ? noms.Nom_Offert(nom, genre) : noms.Traduire_Nom(nom, genre); };
    return Retenu(traduits[genre], nom, montrer);
}

const QString& Lecture::Nom_Classe(const QString& classe)
{
    const QString& nom = Traduire_Nom(classe, Noms::Classe);
    return nom != classe ? nom : Traduire_Nom(classe, Noms::Categorie);
}

const QString& Lecture::Titre(const QString& enseignant)
{
    return Retenu(titres, enseignant, [&] { return Traduit(contexte.noms.Titre(enseignant.trimmed())); });
}

const QString& Lecture::Categorie_Classe(const QString& classe)
{
    return Retenu(categories, classe, [&] { return contexte.noms.Categorie_Classe(classe); });
}

QString Lecture::Categorie_Groupe(const QString& classe, int type)
{
    return type == 1 && (generales.Grouper || generales.Gr_Classe) ? Categorie_Classe(classe) : classe;
}

QStringList Colonnes_Matieres()
{
    return {"Matière", "XMatière", "YMatière", "MatièreB", "XMatièreB", "YMatièreB"};
}
}
