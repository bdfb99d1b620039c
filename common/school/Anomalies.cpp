#include "common/school/Anomalies.h"

#include <QSet>

#include <algorithm>
#include <map>
#include <set>

namespace
{
constexpr int rangees_verifiees = 6;

// By Anomalie::Genre. The place comes last.
constexpr const char16_t* phrases[] = {
    u"Enseignant %1 Non Identifié pour %2",
    u"Matière %1 Non Identifiée pour %2",
    u"Salle %1 Non Identifiée pour %2",
    u"pas d'Enseignant pour %1",
    u"pas de Matière pour %1",
    u"pas de Salle pour %1",
};

// Where the parts of a session stand in the rows that Verifier_Seances reads: subject, room, three teachers.
enum Colonne { Classe, Place, Tranche, Code, Premiere_Partie, Groupe_2 = Premiere_Partie + 5, Semaine_B = Groupe_2 + 5 };
constexpr auto selection = "SELECT `Classe`, `Seance`, `Tranche`, `NewNature`, "
                           "`Matière`, `Salle`, `Enseignant1`, `Enseignant2`, `Enseignant3`, "
                           "`XMatière`, `XSalle`, `XEnseignant1`, `XEnseignant2`, `XEnseignant3`, "
                           "`MatièreB`, `SalleB`, `Enseignant1B`, `Enseignant2B`, `Enseignant3B` "
                           "FROM `Emplois` WHERE `NewNature` IN ('00', '01/02', '10/20') ORDER BY rowid";

// One kind of name in a part.
struct Sorte
{
    const char* table;
    int premiere, nombre;   // its columns
    bool (*inconnu)(const QString& nom, const QSet<QString>& connus);
    Anomalie::Genre nom_inconnu, sans_nom;
};

constexpr Sorte sortes[] = {
    {"Enseignant", 2, 3, [](const QString& nom, const QSet<QString>& connus) { return !connus.contains(nom); },
        Anomalie::Enseignant_Inconnu, Anomalie::Sans_Enseignant},
    // A blank stands for the subject of a first part that is free.
    {"Matière", 0, 1, [](const QString& nom, const QSet<QString>& connus) { return !connus.contains(nom) && !nom.trimmed().isEmpty(); },
        Anomalie::Matiere_Inconnue, Anomalie::Sans_Matiere},
    {"Salle", 1, 1,
        [](const QString& nom, const QSet<QString>& connus) { return !connus.contains(nom.trimmed()) && !nom.trimmed().isEmpty(); },
        Anomalie::Salle_Inconnue, Anomalie::Sans_Salle},
};

// Letter for letter: a name that the database takes for the same one is still told.
QSet<QString> Lire_Noms(const Base& base, const char* table)
{
    QSet<QString> noms;
    for (const Ligne& ligne : base.Lire("SELECT `Nom` FROM " + Base::Nom(QString::fromUtf8(table))))
        noms.insert(ligne.Texte(0));
    return noms;
}

struct NomsLus
{
    bool aucun = true;
    QString inconnu;
};

NomsLus Examiner(const Ligne& ligne, const QString& code, const Sorte& sorte, const QSet<QString>& connus)
{
    NomsLus lus;
    const auto examiner = [&](int partie) {
        for (int rang = 0; rang < sorte.nombre; ++rang) {
            const QString nom = ligne.Texte(partie + sorte.premiere + rang);
            if (nom.isEmpty())
                continue;
            lus.aucun = false;
            if (sorte.inconnu(nom, connus))
                lus.inconnu = nom;
        }
    };
    examiner(Premiere_Partie);
    if (code != u"00")
        examiner(code == u"01/02" ? Groupe_2 : Semaine_B);
    return lus;
}

std::optional<int> Debut(const Semestre::Seance& seance)
{
    return seance.horaire ? std::optional(seance.horaire->debut) : std::nullopt;
}

// The classes that are in each other's way, or none.
QStringList En_Conflit(const Semestre& semestre, const std::vector<int>& lignes)
{
    if (lignes.size() < 2)
        return {};
    QStringList classes;
    for (const int ligne : lignes) {
        if (semestre.Lire(ligne).Est_Commune())
            return {};
        classes << semestre[ligne].classe;
    }
    return classes;
}

// Blanks at the ends of a name make no other room or teacher.
bool Meme_Nom(const QString& a, const QString& b)
{
    return Base::Egaux(a.trimmed(), b.trimmed());
}

// The rows of each teacher or room, by folded name without those blanks.
QHash<QString, std::set<int>> Lignes_Par_Nom(const Semestre& semestre, Semestre::Qui qui)
{
    QHash<QString, std::set<int>> lignes;
    for (const QString& nom : semestre.Noms(qui))
        lignes[nom.trimmed()].insert(semestre.De(qui, nom).begin(), semestre.De(qui, nom).end());
    return lignes;
}

// A room or teachers that one of the two has not been given yet do not tell them apart.
bool Meme_Cours(const Seine::Bloc& a, const Seine::Bloc& b)
{
    const auto vide = [](const QString& nom) { return nom.trimmed().isEmpty(); };
    const auto enseigne_aux_deux = [&](const QString& nom) {
        return !vide(nom) && std::ranges::any_of(b.enseignants, [&](const QString& autre) { return Meme_Nom(nom, autre); });
    };
    return Meme_Nom(a.matiere, b.matiere) && (vide(a.salle) || vide(b.salle) || Meme_Nom(a.salle, b.salle))
        && (std::ranges::all_of(a.enseignants, vide) || std::ranges::all_of(b.enseignants, vide)
            || std::ranges::any_of(a.enseignants, enseigne_aux_deux));
}

// The parts of a session that have this teacher or room.
std::vector<Partie> Parties_De(const Seine& seine, Semestre::Qui qui, const QString& nom)
{
    const FormeSemaine& forme = seine.Forme();
    std::vector<Partie> parties(forme.parties.begin(), forme.parties.begin() + forme.nombre);
    std::erase_if(parties, [&](const Partie& partie) {
        const auto enseigne = [&](int rang) { return Meme_Nom(seine.Enseignant(partie.bloc, rang), nom); };
        return qui == Semestre::Salle ? !Meme_Nom(seine.Salle(partie.bloc), nom) : !enseigne(0) && !enseigne(1) && !enseigne(2);
    });
    return parties;
}

bool Se_Genent(const Semestre& semestre, int une, int autre, Semestre::Qui qui, const QString& nom)
{
    const Semestre::Seance &a = semestre[une], &b = semestre[autre];
    if (a.position.jour != b.position.jour || !(a.horaire && b.horaire ? a.horaire->Chevauche(*b.horaire) : a.position == b.position))
        return false;
    const Seine seine_a = semestre.Lire(une), seine_b = semestre.Lire(autre);
    const bool commune = (seine_a.Est_Commune() || seine_b.Est_Commune()) && (a.position == b.position || Debut(a) == Debut(b));
    for (const Partie& de_a : Parties_De(seine_a, qui, nom))
        for (const Partie& de_b : Parties_De(seine_b, qui, nom)) {
            const bool meme_semaine = de_a.semaine == 0 || de_b.semaine == 0 || de_a.semaine == de_b.semaine;
            const bool ensemble = commune && Meme_Cours(seine_a.Lire_Bloc(de_a.bloc), seine_b.Lire_Bloc(de_b.bloc));
            if (meme_semaine && !ensemble)
                return true;
        }
    return false;
}
}

QString Anomalie::Texte(const Textes& textes, const QString& place) const
{
    const QString phrase = textes.Traduire_Mot(QString::fromUtf16(phrases[genre]));
    return nom.isEmpty() ? phrase.arg(place) : phrase.arg(nom, place);
}

Decompte Decompte::De(const Semestre& semestre, const std::vector<int>& lignes)
{
    Decompte decompte;
    for (const int ligne : lignes) {
        const Seine seine = semestre.Lire(ligne);
        decompte.memes_debuts &= Debut(semestre[ligne]) == Debut(semestre[lignes.front()]);
        decompte.alternance |= seine.Forme().code == CodeSemaine::Semaines_AB;
        if (!decompte.memes_debuts)
            continue;
        decompte.classes << semestre[ligne].classe;
        decompte.commune |= seine.Est_Commune();
    }
    return decompte;
}

std::vector<Anomalie> Anomalies::Verifier_Seances(const Base& base)
{
    std::array<QSet<QString>, std::size(sortes)> connus;
    for (size_t s = 0; s < connus.size(); ++s)
        connus[s] = Lire_Noms(base, sortes[s].table);

    std::vector<Anomalie> inconnus, manques;
    for (const Ligne& ligne : base.Lire(QString::fromUtf8(selection))) {
        const QString code = ligne.Texte(Code);
        const auto anomalie = [&](Anomalie::Genre genre, const QString& nom) {
            return Anomalie{genre, nom, ligne.Texte(Classe), ligne.Texte(Place), ligne.Entier(Tranche)};
        };
        for (size_t s = 0; s < connus.size(); ++s) {
            const NomsLus lus = Examiner(ligne, code, sortes[s], connus[s]);
            if (lus.aucun)
                manques.push_back(anomalie(sortes[s].sans_nom, {}));
            else if (!lus.inconnu.isEmpty())
                inconnus.push_back(anomalie(sortes[s].nom_inconnu, lus.inconnu));
        }
    }
    inconnus.insert(inconnus.end(), manques.begin(), manques.end());
    return inconnus;
}

QStringList Anomalies::Verifier_Categories(const Base& base, const QStringList& classes)
{
    const QSet<QString> connues = Lire_Noms(base, "CatClasse");
    QHash<QString, QString> categories;
    for (const Ligne& ligne : base.Lire("SELECT `Nom`, `Categorie` FROM `Classe`"))
        categories.insert(Base::Plier(ligne.Texte(0)), ligne.Texte(1));

    QStringList erronees;
    for (const QString& classe : classes)
        if (const QString categorie = categories.value(Base::Plier(classe)); categorie.isEmpty() || !connues.contains(categorie))
            erronees << classe;
    return erronees;
}

std::vector<DoubleEmploi> Anomalies::Chercher_Chevauchements(
    const Semestre& semestre, Semestre::Qui qui, const QStringList& noms, const std::array<int, 6>& jours)
{
    const QHash<QString, std::set<int>> par_nom = Lignes_Par_Nom(semestre, qui);
    std::vector<DoubleEmploi> doubles;
    for (const QString& nom : noms) {
        std::map<std::pair<int, size_t>, std::set<int>> places;   // by the earlier row, then by place of the day in the week
        const std::set<int> lignes = par_nom.value(Base::Plier(nom.trimmed()));
        for (auto une = lignes.begin(); une != lignes.end(); ++une) {
            const Position& position = semestre[*une].position;
            const size_t jour = size_t(std::ranges::find(jours, position.jour) - jours.begin());
            for (auto autre = std::next(une); autre != lignes.end() && jour < jours.size(); ++autre)
                if (Se_Genent(semestre, *une, *autre, qui, nom))
                    places[{std::min(position.rangee, semestre[*autre].position.rangee), jour}].insert({*une, *autre});
        }
        for (const auto& [place, genees] : places) {
            DoubleEmploi& trouve = doubles.emplace_back(DoubleEmploi{nom, {jours[place.second], place.first}, {}});
            for (const int ligne : genees)
                trouve.classes << semestre[ligne].classe;
        }
    }
    return doubles;
}

std::vector<DoubleEmploi> Anomalies::Chercher_Doubles(
    const Semestre& semestre, Semestre::Qui qui, const QStringList& noms, const std::array<int, 6>& jours, int seances_dernier_jour)
{
    std::vector<DoubleEmploi> doubles;
    for (const QString& nom : noms) {
        std::map<std::pair<int, size_t>, std::vector<int>> places;   // by row, then by place of the day in the week
        for (const int ligne : semestre.De(qui, nom)) {
            const Position& position = semestre[ligne].position;
            const auto jour = std::ranges::find(jours, position.jour);
            const int derniere = position.jour == jours.back() ? std::min(seances_dernier_jour + 1, rangees_verifiees) : rangees_verifiees;
            if (jour != jours.end() && position.Valide() && position.rangee <= derniere)
                places[{position.rangee, size_t(jour - jours.begin())}].push_back(ligne);
        }
        for (const auto& [place, lignes] : places)
            if (const QStringList classes = En_Conflit(semestre, lignes); !classes.isEmpty())
                doubles.push_back({nom, semestre[lignes.front()].position, classes});
    }
    return doubles;
}
