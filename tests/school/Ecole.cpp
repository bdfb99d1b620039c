#include "tests/school/Ecole.h"

#include "common/school/PlansEtudes.h"
#include "common/sessions/Seine.h"
#include "common/sessions/Temps.h"

#include <random>
#include <set>

namespace
{
struct Nom
{
    const char *francais, *arabe;
};

constexpr Nom familles[] = {{"Trabelsi", "الطرابلسي"}, {"Ben Amor", "بن عمر"}, {"Haddad", "حداد"}, {"N'Diaye", "نداي"},
    {"Gharbi", "الغربي"}, {"Khelifi", "الخليفي"}, {"D'Almeida", "دالميدا"}, {"Jaziri", "الجزيري"}, {"Mansour", "منصور"},
    {"Zouari", "الزواري"}, {"Cherif", "الشريف"}, {"Sassi", "الساسي"}, {"Baccar", "بكار"}, {"El Ouafi", "الوافي"}, {"Mrad", "مراد"},
    {"Keller", "كلر"}, {"Ayari", "العياري"}, {"L'Hermite", "لرميت"}};
constexpr Nom prenoms[] = {{"Amel", "أمل"}, {"Sami", "سامي"}, {"Leïla", "ليلى"}, {"Karim", "كريم"}, {"Inès", "إيناس"}, {"Hédi", "الهادي"},
    {"Rym", "ريم"}, {"Nabil", "نبيل"}, {"Zoé", "زوي"}, {"Omar", "عمر"}};

struct Discipline
{
    const char *nom, *long_nom, *arabe, *departement;
};
constexpr Discipline disciplines[] = {{"Analyse", "Analyse mathématique", "التحليل", "MAT"},
    {"Algèbre", "Algèbre linéaire", "الجبر", "MAT"}, {"Probabilités", "Probabilités et statistique", "الاحتمالات", "MAT"},
    {"Algorithmique", "Algorithmique et structures", "الخوارزميات", "INF"}, {"Réseaux", "Réseaux d'ordinateurs", "الشبكات", "INF"},
    {"Bases de données", "Bases de données relationnelles", "قواعد البيانات", "INF"}, {"Compilation", "Compilation", "الترجمة", "INF"},
    {"Syst. d'exploit.", "Systèmes d'exploitation", "أنظمة التشغيل", "INF"}, {"Physique", "Physique générale", "الفيزياء", "PHY"},
    {"Chimie", "Chimie générale", "الكيمياء", "PHY"}, {"Français", "Techniques d'expression", "الفرنسية", "LAN"},
    {"Anglais", "Anglais de spécialité", "الإنجليزية", "LAN"}, {"Droit", "Droit de l'entreprise", "القانون", "GES"},
    {"Gestion", "Gestion et comptabilité", "التصرف", "GES"}};
constexpr int nombre_disciplines = int(std::size(disciplines));
constexpr const char* filieres[] = {"GL", "RT", "IM", "MP", "PC", "SI"};

constexpr int debuts[] = {480, 585, 690, 810, 915};   // 08:00 09:45 11:30 13:30 15:15
constexpr int rangees_du_jour[] = {0, 5, 5, 5, 5, 5, 3};

struct Personne
{
    QString nom;
    int discipline;
    int jour_pedagogique;   // no session that day, 0 for none
};

// One semester being filled: what is taken at each place.
class Remplissage
{
public:
    Remplissage(const Ecole& ecole, const std::vector<QString>& classes, const std::vector<Personne>& enseignants,
        const QStringList& salles, std::mt19937& hasard)
        : ecole(ecole), classes(classes), enseignants(enseignants), salles(salles), hasard(hasard)
    {
    }

    std::vector<QVariantList> Faire(int tranche)
    {
        // Common lectures first: two classes of a category at once.
        for (size_t c = 0; c + 1 < classes.size(); c += 5)
            Poser(tranche, c, Place_Libre(c, c + 1), CodeSemaine::Entiere, {c + 1});
        for (size_t c = 0; c < classes.size(); ++c)
            for (int essai = 0; essai < 3 * ecole.seances_par_classe && Posees(c) < ecole.seances_par_classe; ++essai) {
                const Position place = Place_Libre(c, c);   // one draw a statement: compilers order arguments differently
                Poser(tranche, c, place, Code(), {});
            }
        return std::move(lignes);
    }

private:
    int Tirer(int nombre) { return int(hasard() % unsigned(nombre)); }

    CodeSemaine Code()
    {
        const int sort = Tirer(100);
        return sort < 68 ? CodeSemaine::Entiere
            : sort < 80  ? CodeSemaine::Deux_Groupes
            : sort < 82  ? CodeSemaine::Trois_Groupes
            : sort < 91  ? CodeSemaine::Semaines_AB
            : sort < 97  ? CodeSemaine::AB_Deux_Groupes
            : sort < 99  ? CodeSemaine::AB_Trois_Groupes
                         : CodeSemaine::Fusionnee;
    }

    int Posees(size_t classe) { return int(prises_classe[classe].size()); }

    Position Place_Libre(size_t a, size_t b)
    {
        std::vector<Position> libres;
        for (int jour = 1; jour <= 6; ++jour)
            for (int rangee = 1; rangee <= rangees_du_jour[jour]; ++rangee)
                if (!prises_classe[a].contains({jour, rangee}) && !prises_classe[b].contains({jour, rangee}))
                    libres.push_back({jour, rangee});
        return libres.empty() ? Position{} : libres[size_t(Tirer(int(libres.size())))];
    }

    // A free teacher, of the subject when there is one; -1 when all are busy.
    int Enseignant(int discipline, const Position& p, const std::set<int>& sauf)
    {
        const int depart = Tirer(int(enseignants.size()));
        int autre = -1;
        for (size_t i = 0; i < enseignants.size(); ++i) {
            const int e = int((size_t(depart) + i) % enseignants.size());
            if (sauf.contains(e) || enseignants[size_t(e)].jour_pedagogique == p.jour || prises_enseignant.contains({e, p}))
                continue;
            if (enseignants[size_t(e)].discipline == discipline)
                return e;
            autre = e;
        }
        return autre;
    }

    int Salle(const Position& p, const std::set<int>& sauf)
    {
        const int depart = Tirer(int(salles.size()));
        for (int i = 0; i < salles.size(); ++i) {
            const int s = (depart + i) % int(salles.size());
            if (!sauf.contains(s) && !prises_salle.contains({s, p}))
                return s;
        }
        return -1;
    }

    void Poser(int tranche, size_t classe, const Position& p, CodeSemaine code, const std::vector<size_t>& communes)
    {
        if (!p.Valide())
            return;
        const FormeSemaine& forme = Forme(code);
        const bool alternee = forme.parties[size_t(forme.nombre - 1)].semaine == 2;
        const int groupes = alternee ? forme.nombre / 2 : forme.nombre;
        std::set<int> choisis, prises;
        std::vector<int> matieres, profs, lieux;
        for (int g = 0; g < groupes; ++g) {
            matieres.push_back(Tirer(nombre_disciplines));
            profs.push_back(Enseignant(matieres.back(), p, choisis));
            lieux.push_back(Salle(p, prises));
            if (profs.back() < 0 || lieux.back() < 0)
                return;
            choisis.insert(profs.back());
            prises.insert(lieux.back());
        }

        Seine seine;
        seine.Poser_Forme(code);
        for (int i = 0; i < forme.nombre; ++i) {
            const Partie& partie = forme.parties[size_t(i)];
            const int g = partie.semaine == 2 ? (i + 1) % groupes : i % groupes;   // in week B the groups change places
            seine.Poser_Matiere(partie.bloc, QString::fromUtf8(disciplines[matieres[size_t(g)]].nom));
            seine.Poser_Salle(partie.bloc, salles[lieux[size_t(g)]]);
            seine.Poser_Enseignant(partie.bloc, 0, enseignants[size_t(profs[size_t(g)])].nom);
        }
        if (groupes == 1 && Tirer(10) == 0) {
            const int second = Enseignant(matieres[0], p, choisis);
            if (second >= 0) {
                choisis.insert(second);
                seine.Poser_Enseignant(0, 1, enseignants[size_t(second)].nom);
            }
        }
        const int type = groupes > 1 ? 2 + Tirer(2) : communes.empty() ? 1 + Tirer(3) : 1;
        seine.Poser_Type(type);
        if (code == CodeSemaine::Semaines_AB)
            seine.Poser_Type_B(1 + Tirer(3));
        seine.Poser_Duree(Tirer(12) == 0 ? 60 : 90);
        seine.Poser_Commune(!communes.empty());
        seine.Poser_Debut(debuts[p.rangee - 1]);

        for (const int e : choisis)
            prises_enseignant.insert({e, p});
        for (const int s : prises)
            prises_salle.insert({s, p});
        std::vector<size_t> toutes{classe};
        toutes.insert(toutes.end(), communes.begin(), communes.end());
        for (const size_t c : toutes) {
            prises_classe[c].insert(p);
            lignes.push_back(ColonnesSeance::Valeurs(seine, classes[c], p, tranche));
        }
    }

    const Ecole& ecole;
    const std::vector<QString>& classes;
    const std::vector<Personne>& enseignants;
    const QStringList& salles;
    std::mt19937& hasard;
    std::map<size_t, std::set<Position>> prises_classe;
    std::set<std::pair<int, Position>> prises_enseignant, prises_salle;
    std::vector<QVariantList> lignes;
};

void Remplir_Listes(Base& base)
{
    base.Ecrire(
        "INSERT INTO `Département` (`Ident`, `Nom`, `Nom_Ar`) VALUES ('INF', 'Informatique', 'الإعلامية'), ('MAT', 'Mathématiques', 'الرياضيات'), "
        "('PHY', 'Sciences Physiques', 'العلوم الفيزيائية'), ('LAN', 'Langues', 'اللغات'), ('GES', 'Gestion', 'التصرف')");
    for (const Discipline& d : disciplines)
        base.Ecrire(
            "INSERT INTO `Matière` (`Nom`, `Département`, `Libellélong`, `Type`, `Nom_Ar`, `Panier`, `Id_SCM`) VALUES (?, ?, ?, 1, ?, '3', 1)",
            {QString::fromUtf8(d.nom), d.departement, QString::fromUtf8(d.long_nom), QString::fromUtf8(d.arabe)});
    // Two subjects have pedagogical days: Wednesday for the first group of their teachers, Friday for the second.
    for (int d : {4, 10})
        base.Ecrire(
            "INSERT INTO `Refus_Ped` (`Nom`, `Lundi`, `Mardi`, `Mercredi`, `Jeudi`, `Vendredi`, `Samedi`, `Tranche`) VALUES (?, 0, 0, 1023, 0, 1023, 0, 1)",
            {QString::fromUtf8(disciplines[d].nom)});
}

std::vector<QString> Remplir_Classes(Base& base, int nombre, int etudiants)
{
    std::vector<QString> noms;
    for (int i = 0; i < nombre; ++i) {
        const int categorie = i / 5, section = i % 5;
        const QString nom_categorie = QString::fromUtf8(filieres[categorie % 6]) + QString::number(1 + categorie / 6);
        if (section == 0)
            base.Ecrire("INSERT INTO `CatClasse` (`Département`, `Année`, `Nom`, `Nom_Ar`, `LibelléLong`) VALUES ('INF', ?, ?, ?, ?)",
                {1 + categorie / 6, nom_categorie, QString::fromUtf8("شعبة ") + QString::number(categorie + 1),
                    QString::fromUtf8("Filière ") + nom_categorie});
        const QString nom = nom_categorie + ' ' + QChar('A' + section);
        noms.push_back(nom);
        base.Ecrire(
            "INSERT INTO `Classe` (`Nom`, `Année`, `NGroupe`, `Département`, `Categorie`, `Nom_Ar`, `Capacite`, `Ordre`) VALUES (?, ?, 2, 'INF', ?, ?, 30, ?)",
            {nom, 1 + categorie / 6, nom_categorie, QString::fromUtf8("قسم ") + QString::number(i + 1), i + 1});
        for (int e = 0; e < etudiants; ++e)
            base.Ecrire(
                "INSERT INTO `Etudiant` (`Nom`, `Prénom`, `Classe`, `CIN_Passeport`, `Groupe`, `Nature`) VALUES (?, ?, ?, ?, ?, 'Normal')",
                {QString::fromUtf8(familles[(i + e) % 18].francais), QString::fromUtf8(prenoms[e % 10].francais), nom,
                    QString::number(10000000 + i * 1000 + e), 1 + e % 2});
    }
    return noms;
}

std::vector<Personne> Remplir_Enseignants(Base& base, int nombre)
{
    constexpr const char* natures[] = {"PERmanent", "PERmanent", "CONtractuel", "VACataire"};
    std::vector<Personne> tous;
    for (int i = 0; i < nombre; ++i) {
        const Nom &famille = familles[i % 18], &prenom = prenoms[i / 18 % 10];
        const int serie = i / 180;
        QString nom = QString::fromUtf8(famille.francais), arabe = QString::fromUtf8(famille.arabe);
        if (i >= 18) {
            nom += ' ' + QString::fromUtf8(prenom.francais).left(5) + (serie ? QString::number(serie) : QString());
            arabe += ' ' + QString::fromUtf8(prenom.arabe) + (serie ? QString::number(serie) : QString());
        }
        const int discipline = i % nombre_disciplines, groupe = 1 + i / nombre_disciplines % 2;
        const QString matiere = QString::fromUtf8(disciplines[discipline].nom);
        tous.push_back({nom, discipline, discipline == 4 || discipline == 10 ? (groupe == 1 ? 3 : 5) : 0});
        base.Ecrire(
            "INSERT INTO `Enseignant` (`Nom`, `Situa`, `Prénom`, `Département`, `Grade`, `Nature`, `Zone`, `Nom_Ar`, `Spécialité`, `Groupe_Ped`, `Email`) "
            "VALUES (?, ?, ?, ?, ?, ?, 1, ?, ?, ?, ?)",
            {nom, i % 3 ? "Mr" : "Mme", QString::fromUtf8(prenom.francais), disciplines[discipline].departement, i % 4 ? "A" : "PES",
                natures[i % 4], arabe, matiere, groupe, QStringLiteral("enseignant%1@ecole.example").arg(i)});
        const QString seconde = QString::fromUtf8(disciplines[(discipline + 1) % nombre_disciplines].nom);
        Ajouter_Lignes(base, std::vector{Specialites{.Nom = nom, .Matieres = {matiere, seconde}}});
    }
    return tous;
}

QStringList Remplir_Salles(Base& base, int nombre)
{
    QStringList noms;
    for (int i = 0; i < nombre; ++i) {
        const int genre = i % 6 == 0 ? 1 : i % 3 == 0 ? 3 : 2;   // lecture hall, laboratory, classroom
        const QString nom = genre == 1 ? (i % 12 ? "Amphi " : "L'Amphi ") + QString::number(i / 6 + 1)
            : genre == 3               ? "Labo " + QString::number(i / 3 + 1)
                                       : "S " + QString::number(i + 1);
        noms << nom;
        base.Ecrire("INSERT INTO `Salle` (`Nom`, `Places`, `Nature`, `Nom_Ar`, `Zone`, `Département`) VALUES (?, ?, ?, ?, 1, 'INF')",
            {nom,
                genre == 1       ? 120
                    : genre == 3 ? 20
                                 : 36,
                QString::number(genre), QString::fromUtf8("قاعة ") + QString::number(i + 1)});
    }
    return noms;
}

// The teachers of a subject take turns: `tour` may be any number. "" in a school too small to have one.
QString Titulaire(const std::vector<Personne>& enseignants, int discipline, int tour)
{
    const int nombre = (int(enseignants.size()) - discipline + nombre_disciplines - 1) / nombre_disciplines;
    return nombre == 0 ? QString() : enseignants[size_t(discipline + tour % nombre * nombre_disciplines)].nom;
}

constexpr int chimie = 9, droit = 12, gestion = 13;

// Study plans that the sessions could have come from. "Chimie" is split in two groups and has its laboratory, "Gestion" runs
// every other week and prefers Thursday, "Droit" names nobody.
void Remplir_Plans(Base& base, const std::vector<Personne>& enseignants, const QStringList& salles)
{
    const QStringList labos = salles.filter("Labo");
    std::vector<LigneEtude> lignes;
    for (const Ligne& categorie : base.Lire("SELECT `Nom` FROM `CatClasse` ORDER BY rowid"))
        for (int d = 0; d < nombre_disciplines; ++d) {
            LigneEtude ligne{.Tranche = d % 3,
                .Categorie = categorie.Texte(0),
                .Type = 1 + d % 3,
                .Module = QString::fromUtf8(disciplines[d].nom),
                .NombreSS = 1 + d % 2,
                .TSemaine = d != gestion,
                .Groupes = d == chimie};
            if (d == gestion) {
                ligne.NombreSS = 1;
                ligne.PrefJ = "Jeudi";
            }
            if (d == chimie && !labos.isEmpty())
                ligne.Salle = labos[categorie.Rang() % labos.size()];
            for (int e = 0; e < 3 && d != droit; ++e)
                if (const QString nom = Titulaire(enseignants, d, categorie.Rang() + e); !ligne.Nommes().contains(nom))
                    ligne.Enseignants[size_t(e)] = nom;
            lignes.push_back(ligne);
        }
    Ajouter_Lignes(base, lignes);
}

// Each subject of each class is assigned to one of its teachers, nine classes at most to a row.
void Remplir_Affectations(Base& base, const std::vector<Personne>& enseignants, const std::vector<QString>& classes)
{
    std::vector<Affectation> affectations;
    for (int d = 0; d < nombre_disciplines; ++d) {
        std::map<QString, QStringList> confiees;
        for (size_t c = 0; c < classes.size(); ++c)
            confiees[Titulaire(enseignants, d, int(c))] << classes[c];
        confiees.erase(QString());
        for (const auto& [nom, siennes] : confiees)
            for (int c = 0; c < siennes.size(); ++c) {
                if (c % 9 == 0)
                    affectations.push_back({.Nom = nom, .Matiere = QString::fromUtf8(disciplines[d].nom)});
                affectations.back().Classes[size_t(c % 9)] = siennes[c];
            }
    }
    Ajouter_Lignes(base, affectations);
}

// `masques`: the teacher's name, then a number for each of the six days.
void Poser_Masques(Base& base, const char* table, QVariantList masques, int tranche)
{
    base.Ecrire(
        QStringLiteral(
            "INSERT INTO `%1` (`Nom`, `Lundi`, `Mardi`, `Mercredi`, `Jeudi`, `Vendredi`, `Samedi`, `Tranche`) VALUES (?, ?, ?, ?, ?, ?, ?, ?)")
            .arg(table),
        masques << tranche);
}

// Before anything is planned. One refused place in two is wished as well: the refusal must win.
void Remplir_Voeux(Base& base, const std::vector<Personne>& enseignants, int tranche, std::mt19937& hasard)
{
    for (const Personne& enseignant : enseignants) {
        QVariantList refus{enseignant.nom}, souhaits{enseignant.nom};
        for (int jour = 1; jour <= 6; ++jour) {
            int refusees = 0, souhaitees = 0;
            for (int rang = 0; rang < rangees_du_jour[jour]; ++rang) {
                const auto sort = hasard() % 20;
                refusees |= int(sort < 2) << rang;
                souhaitees |= int(sort == 0 || sort >= 4) << rang;
            }
            refus << refusees;
            souhaits << souhaitees;
        }
        Poser_Masques(base, "Refus", refus, tranche);
        Poser_Masques(base, "Souhaits", souhaits, tranche);
    }
}

// Some teachers refuse a place where they have no session, and wish another.
void Remplir_Refus(Base& base, const std::vector<Personne>& enseignants, int tranche)
{
    std::map<QString, std::set<QString>> occupes;
    for (const QString& colonne : ColonnesSeance::Enseignants())
        for (const Ligne& ligne :
            base.Lire(QStringLiteral("SELECT %1, `Seance` FROM `Emplois` WHERE `Tranche`=? AND %1<>''").arg(Base::Nom(colonne)), {tranche}))
            occupes[ligne.Texte(0)].insert(ligne.Texte(1));
    for (size_t e = 0; e < enseignants.size(); e += 5) {
        QVariantList refus{enseignants[e].nom}, souhaits{enseignants[e].nom};
        for (int jour = 1; jour <= 6; ++jour) {
            std::vector<int> libres;
            for (int rangee = 1; rangee <= rangees_du_jour[jour]; ++rangee)
                if (!occupes[enseignants[e].nom].contains(Position{jour, rangee}.Code()))
                    libres.push_back(rangee);
            refus << (libres.size() > 1 ? 1 << (libres[0] - 1) : 0);
            souhaits << (libres.size() > 1 ? 1 << (libres[1] - 1) : 0);
        }
        Poser_Masques(base, "Refus", refus, tranche);
        Poser_Masques(base, "Souhaits", souhaits, tranche);
    }
}

// In the second week of the semester some sessions are missed, and made up on the next day at 17:00.
void Remplir_Absences(Base& base, int tranche)
{
    const QDate lundi = Debut_Semaine(base.Lire("SELECT `Debut` FROM `Tranche` WHERE `Ident`=?", {tranche})[0].Date(0), 0).addDays(7);
    std::set<QString> rattrapages;
    for (const Ligne& ligne : base.Lire("SELECT " + ColonnesSeance::Liste()
                 + " FROM `Emplois` WHERE `Tranche`=? AND `NewNature`='00' AND `Commune`=0 AND rowid % 20=0 ORDER BY rowid",
             {tranche})) {
        Seine seine = ColonnesSeance::Lire(ligne);
        const Position p = Position::De_Code(ligne.Texte(1));
        base.Ecrire(ColonnesSeance::Insertion("Abscence", {"DateX", "Choix"}),
            ColonnesSeance::Valeurs(seine, ligne.Texte(0), p, tranche) << lundi.addDays(p.jour - 1) << 1);
        const Position apres{p.jour % 5 + 1, 6};
        const QStringList pris{ligne.Texte(0) + apres.Code(), seine.Salle() + apres.Code(), seine.Enseignant() + apres.Code(),
            seine.Enseignant(0, 1) + apres.Code()};
        if (std::any_of(pris.begin(), pris.end(), [&](const QString& cle) { return rattrapages.contains(cle); }))
            continue;
        rattrapages.insert(pris.begin(), pris.end());
        seine.Poser_Debut(17 * 60);
        base.Ecrire(ColonnesSeance::Insertion("Ratrap", {"DateX", "ControlC"}),
            ColonnesSeance::Valeurs(seine, ligne.Texte(0), apres, tranche) << lundi.addDays(apres.jour - 1) << 0);
    }
}
}

Ecole Ecole::A_Planifier() const
{
    Ecole ecole = *this;
    ecole.a_planifier = true;
    return ecole;
}

void Ecole::Remplir(Base& base) const
{
    std::mt19937 hasard(graine);
    base.Transaction([&] {
        Remplir_Listes(base);
        const std::vector<QString> noms_classes = Remplir_Classes(base, classes, etudiants_par_classe);
        const std::vector<Personne> personnes = Remplir_Enseignants(base, enseignants);
        const QStringList noms_salles = Remplir_Salles(base, salles);
        Remplir_Plans(base, personnes, noms_salles);
        Remplir_Affectations(base, personnes, noms_classes);
        for (int tranche = 1; tranche <= tranches; ++tranche) {
            if (a_planifier) {
                Remplir_Voeux(base, personnes, tranche, hasard);
                continue;
            }
            base.Ecrire_Tout(
                ColonnesSeance::Insertion("Emplois"), Remplissage(*this, noms_classes, personnes, noms_salles, hasard).Faire(tranche));
            Remplir_Refus(base, personnes, tranche);
            Remplir_Absences(base, tranche);
        }
    });
}
