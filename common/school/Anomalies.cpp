#include "common/school/Anomalies.h"

#include <QSet>

#include <algorithm>
#include <map>

namespace
{
constexpr int rangees_verifiees = 6;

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
QStringList En_Conflit(const Semestre& semestre, const std::vector<int>& lignes, Anomalies::Regle regle)
{
    if (lignes.size() < 2)
        return {};
    if (regle == Anomalies::Memes_Debuts) {
        const Decompte decompte = Decompte::De(semestre, lignes);
        return !decompte.commune && decompte.classes.size() > (decompte.alternance ? 2 : 1) ? decompte.classes : QStringList();
    }
    QStringList classes;
    for (const int ligne : lignes) {
        if (semestre.Lire(ligne).Est_Commune())
            return {};
        classes << semestre[ligne].classe;
    }
    return classes;
}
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

std::vector<DoubleEmploi> Anomalies::Chercher_Doubles(const Semestre& semestre, Semestre::Qui qui, const QStringList& noms, Regle regle,
    const std::array<int, 6>& jours, int seances_dernier_jour)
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
            if (const QStringList classes = En_Conflit(semestre, lignes, regle); !classes.isEmpty())
                doubles.push_back({nom, semestre[lignes.front()].position, classes});
    }
    return doubles;
}
