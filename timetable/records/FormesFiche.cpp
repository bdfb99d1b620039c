#include "timetable/records/FormesFiche.h"

#include "common/run/Cles.h"
#include "common/run/Lettres.h"
#include "common/school/Annuaire.h"
#include "common/school/LegendesFiche.h"
#include "common/sessions/Position.h"
#include "platform/Traduction.h"

namespace
{
const QString separateur = QStringLiteral(" = ");

const QStringList civilites{"Mr", "Mme", "Mlle"}, vide{""};
// What is stored, what it means (a name means itself), and that in Arabic.
const QString departements = "SELECT `Ident`, `Ident`, `Nom_Ar` FROM `Département` ORDER BY rowid";
const QString departements_par_nom = "SELECT `Ident`, `Ident`, `Nom_Ar` FROM `Département` ORDER BY `Nom`";
const QString classes = "SELECT `Nom`, `Nom`, `Nom_Ar` FROM `Classe` ORDER BY `Nom`";
const QString categories = "SELECT `Nom`, `Nom`, `Nom_Ar` FROM `CatClasse` ORDER BY `Nom`";
const QString etablissements = "SELECT `Etablissement` FROM `ATTache` ORDER BY `Etablissement`";
const QString grades = "SELECT `Titre`, `TitreL` FROM `Grade` ORDER BY `Titre`";
const QString tranches = "SELECT `Ident`, `Tranche`, `Tranche_Ar` FROM `Tranche` ORDER BY `Ident`";
const QString types = "SELECT `Ref`, `Libellelong`, NULL, `NomCourt` FROM `TypeSeance` ORDER BY `Ref`";

// As many as a session can have.
QStringList Groupes()
{
    QStringList groupes;
    for (const FormeSemaine& forme : formes_semaine)
        for (const Partie& partie : forme.parties)
            if (partie.groupe > groupes.size())
                groupes << QString::number(partie.groupe);
    return groupes;
}

const std::vector<Choix> choix_enseignants{
    {.colonne = "Situa", .controle = "Combo1", .fixes = civilites, .depart = 0},
    {.colonne = "Département", .controle = "Combo3", .requete = departements, .depart = 0},
    {.colonne = "Grade", .controle = "ComboBox1", .fixes = vide, .requete = grades, .depart = 1},
    {.colonne = "Nature", .controle = "Combo2", .fixes = statuts_enseignant, .depart = 0, .statuts = true},
    {.colonne = "Zone", .controle = "ComboBox2", .fixes = vide, .requete = "SELECT `ref`, `Zone` FROM `zone` ORDER BY rowid", .depart = 1},
    {.colonne = "Etabli_Attache", .controle = "Combo4", .requete = etablissements},
    {.colonne = "Spécialité",
        .controle = "Combo8",
        .requete = "SELECT `Nom`, `Nom`, max(`Nom_Ar`) FROM `Matière` GROUP BY `Nom` ORDER BY `Nom`"},
};

const std::vector<Choix> choix_etudiants{
    {.colonne = "Situa", .controle = "Combo1", .fixes = civilites, .depart = 0},
    {.colonne = "Classe", .controle = "Combo3", .requete = classes, .depart = 0},
    {.colonne = "Nationalité", .controle = "ComboBox1", .fixes = {"Autre"}, .depart = 0, .reglage = &Cles::Nationalite},
    {.colonne = "Nature",
        .controle = "Combo2",
        .fixes = {"Nouveau", "Redoublant", "Dérogataire", "Externe", "1/2Pension", "Pension"},
        .depart = 0},
    {.colonne = "Boursier", .controle = "ComboBox2", .fixes = {"0", "100"}, .depart = 0, .unite = "%"},
    {.colonne = "Etabli_Attache", .controle = "Combo4", .requete = etablissements},
    {.colonne = "Groupe", .controle = "Combo5", .fixes = Groupes(), .depart = 0},
    {.colonne = "Professionnel", .controle = "Chk_Profes", .genre = Choix::Coche},
};

const std::vector<Choix> choix_matieres{
    {.colonne = "Panier", .controle = "ComboBox3", .requete = "SELECT `Ident`, `Nom`, `Nom_Ar` FROM `Panier` ORDER BY rowid"},
    {.colonne = "Classe", .controle = "Combo3", .fixes = vide, .requete = classes, .depart = 0},
    {.colonne = "Département", .controle = "Combo6", .fixes = vide, .requete = departements},
    {.colonne = "Période", .controle = "Combo5", .fixes = {" 0 = Toute l'Année"}, .requete = tranches, .depart = 0},
    {.colonne = "Type", .controle = "ComboBox2", .requete = types, .depart = 0},
    {.colonne = "Catégorie", .controle = "Combo4", .fixes = vide, .requete = categories},
    {.colonne = "Id_SCM", .controle = "ComboBox4", .requete = "SELECT `Id_SCM`, `Nom`, `Nom_Ar` FROM `SCategorieM` ORDER BY rowid"},
};

const std::vector<Choix> choix_salles{
    {.colonne = "Nature", .controle = "ComboBox2", .requete = types, .depart = 0},
    {.colonne = "Département", .controle = "Combo6", .fixes = vide, .requete = departements_par_nom},
};

const std::vector<Choix> choix_classes{
    {.colonne = "Département", .controle = "Combo6", .fixes = vide, .requete = departements_par_nom},
    {.colonne = "Categorie", .controle = "Combo2", .fixes = vide, .requete = categories, .depart = 0},
};

const std::vector<Choix> choix_categories{
    {.colonne = "Département", .controle = "Combo6", .fixes = vide, .requete = departements_par_nom},
};

// A new user starts with the fewest rights.
const std::vector<Choix> choix_privileges{
    {.colonne = "Privilège",
        .controle = "Combo7",
        .fixes = {"Administrateur", "Directeur", "Chef", "Agent", "Invité"},
        .depart = 4,
        .genre = Choix::Rang},
};

const Meneur matiere_suit_classe{.colonne = "Classe", .table = "Classe", .ferme = true}, classe_suit_categorie{"Categorie", "CatClasse"};

// clang-format off
const std::vector<FormeFiche> formes{
    {.legende = "Enseignants", .table = "Enseignant", .tri = "Nom", .cle = "Nom", .verrous = {"Nom"},
        .par_departement = true,
        .identite = "CIN", .photos = &Dossiers::Chemin_Photos_Enseignants, .choix = choix_enseignants},
    {.legende = "Etudiants", .table = "Etudiant", .tri = "Nom", .cle = "Nom", .verrous = {"Nom"},
        .identite = "CIN_Passeport", .photos = &Dossiers::Chemin_Photos_Etudiants, .choix = choix_etudiants},
    {.legende = "Matières", .table = "Matière", .tri = "Nom", .cle = "Nom", .verrous = {"Nom"},
        .par_departement = true, .suit = &matiere_suit_classe, .choix = choix_matieres},
    {.legende = "Salles", .table = "Salle", .tri = "Nom", .cle = "Nom", .verrous = {"Nom"},
        .par_departement = true, .choix = choix_salles},
    {.legende = "Classes", .table = "Classe", .tri = "Nom", .cle = "Nom", .verrous = {"Nom"}, .par_departement = true,
        .suit = &classe_suit_categorie, .choix = choix_classes},
    {.legende = "Catclasse", .table = "CatClasse", .tri = "Nom", .cle = "Nom", .verrous = {"Chaire", "Nom"},
        .par_departement = true, .choix = choix_categories},
    {.legende = "Dido_Primaire", .table = "Pl_Et_Prim", .verrous = {"Catégorie"}, .recherche = false},
    {.legende = "Divers", .table = "Grade", .tri = "Titre", .tri_grille = "Ref", .cle = "Titre",
        .recherche = false, .vidable = false, .types_seance = true,
        .depart = {{"Conversion", "1/1/1"}, {"Vers", "1"}, {"Type1", "1/0/0"}, {"Type2", "0/1/0"}, {"Type3", "0/0/1"}, {"Type4", "0/1/0"},
            {"Type5", "0/1/0"}, {"Type6", "0/1/0"}, {"Type7", "0/1/0"}, {"Type8", "0/1/0"}, {"Type9", "0/1/0"}, {"Type10", "0/1/0"}}},
    {.legende = "Privilèges", .table = "Privileges", .tri = "Nom", .tri_grille = "Ident", .cle = "Nom",
        .vidable = false, .choix = choix_privileges},
};
// clang-format on
}

const Choix* FormeFiche::Choix_De(const QString& colonne) const
{
    const auto trouve = std::find_if(choix.begin(), choix.end(), [&](const Choix& c) { return c.colonne == colonne; });
    return trouve == choix.end() ? nullptr : &*trouve;
}

const std::vector<FormeFiche>& FormesFiche::Toutes()
{
    return formes;
}

const FormeFiche* FormesFiche::Chercher(const QString& mot)
{
    for (const FormeFiche& forme : formes)
        if (forme.legende == mot || forme.table.compare(mot, Qt::CaseInsensitive) == 0)
            return &forme;
    return nullptr;
}

std::vector<Entree> FormesFiche::Lister(const Choix& choix, const Base& base, const Reglages& reglages)
{
    const Langue langue = Langue_De(reglages.Lire(Cles::Langue));
    std::vector<Entree> entrees;
    const auto ajouter = [&](const QString& texte) {
        const QString valeur = Garder_Code(texte), sens = texte.isEmpty() ? texte : Traduit(texte.section(separateur, -1));
        if (choix.genre == Choix::Rang)
            entrees.push_back({QString::number(entrees.size()), sens});
        else if (choix.statuts)
            entrees.push_back({texte, Nom_Statut(texte)});
        else   // what is stored is French in every language
            entrees.push_back({valeur, sens == texte ? texte : texte.section(separateur, 0, 0) + separateur + sens});
        for (const auto& [mot, civilite] : mots_civilite)
            if (choix.colonne == "Situa" && civilite == valeur)
                entrees.back().autres << mot;
    };
    if (choix.reglage)
        ajouter(reglages.Lire(*choix.reglage));
    for (const QString& fixe : choix.fixes)
        ajouter(fixe);
    if (choix.requete.isEmpty())
        return entrees;
    const Lignes lignes = base.Lire(choix.requete);
    for (const Ligne& ligne : lignes) {
        const QString valeur = ligne.Texte(0);
        if (lignes.Colonnes().size() == 1) {
            entrees.push_back({valeur, valeur});
            continue;
        }
        // Numbers begin with the place of their sign, so that lists line up.
        const bool nombre = ligne.Valeur(0).typeId() != QMetaType::QString && !valeur.startsWith('-');
        const QString arabe = langue == Langue::Arabe && lignes.Colonnes().size() == 3 ? ligne.Texte(2) : QString();
        const QString sens = !arabe.isEmpty() ? arabe : ligne.Texte(1) == valeur ? QString() : Traduit(ligne.Texte(1));
        entrees.push_back({valeur, (nombre ? " " : "") + valeur + (sens.isEmpty() ? sens : separateur + sens)});
        if (lignes.Contient("NomCourt"))
            entrees.back().autres << ligne.Texte("NomCourt");
    }
    return entrees;
}

QList<Entree> FormesFiche::Designees(const std::vector<Entree>& entrees, const QString& tape)
{
    if (const auto code = std::ranges::find(entrees, tape, &Entree::valeur); code != entrees.end())
        return {*code};   // whatever another one is called
    const auto mots = [](const Entree& e) { return QStringList{e.valeur, e.texte, e.texte.section(separateur, 1)} + e.autres; };
    return Designes(tape, entrees, mots);
}

QString FormesFiche::Garder_Code(const QString& texte)
{
    const qsizetype place = texte.indexOf(separateur);
    return place < 0 ? texte : texte.left(place).trimmed();
}

QString Meneur::Departement(const Base& base, const QString& nom) const
{
    const Lignes lignes = base.Lire(QStringLiteral("SELECT `Département` FROM %1 WHERE `Nom`=?").arg(Base::Nom(table)), {nom});
    return lignes.Vide() ? QString() : lignes[0].Texte(0);
}
