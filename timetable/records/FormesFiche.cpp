#include "timetable/records/FormesFiche.h"

#include "common/school/Annuaire.h"
#include "common/school/LegendesFiche.h"
#include "common/sessions/Position.h"
#include "common/tables/Liens.h"
#include "platform/Traduction.h"

namespace
{
const QStringList vide{""};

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
    {.colonne = "Situa", .controle = "Combo1", .fixes = {"Mr", "Mme", "Mlle"}, .depart = 0},
    {.colonne = "Département", .controle = "Combo3", .depart = 0},
    {.colonne = "Grade", .controle = "ComboBox1", .fixes = vide, .depart = 1},
    {.colonne = "Nature", .controle = "Combo2", .fixes = statuts_enseignant, .depart = 0, .en_mots = true},
    {.colonne = "Zone", .controle = "ComboBox2", .fixes = vide, .depart = 1},
    {.colonne = "Etabli_Attache", .controle = "Combo4"},
    {.colonne = "Spécialité", .controle = "Combo8"},
};

const std::vector<Choix> choix_etudiants{
    {.colonne = "Situa", .controle = "Combo1", .fixes = {"Mr", "Mme", "Mlle"}, .depart = 0},
    {.colonne = "Classe", .controle = "Combo3", .depart = 0},
    {.colonne = "Nationalité", .controle = "ComboBox1", .fixes = {"Autre"}, .depart = 0, .reglage = &Cles::Nationalite},
    {.colonne = "Nature",
        .controle = "Combo2",
        .fixes = {"Nouveau", "Redoublant", "Dérogataire", "Externe", "1/2Pension", "Pension"},
        .depart = 0},
    {.colonne = "Boursier", .controle = "ComboBox2", .fixes = {"0", "100"}, .depart = 0, .unite = "%"},
    {.colonne = "Etabli_Attache", .controle = "Combo4"},
    {.colonne = "Groupe", .controle = "Combo5", .fixes = Groupes(), .depart = 0},
    {.colonne = "Professionnel", .controle = "Chk_Profes", .genre = Choix::Coche},
};

const std::vector<Choix> choix_matieres{
    {.colonne = "Panier", .controle = "ComboBox3"},
    {.colonne = "Classe", .controle = "Combo3", .fixes = vide, .depart = 0},
    {.colonne = "Département", .controle = "Combo6", .fixes = vide},
    {.colonne = "Période", .controle = "Combo5", .depart = 0},
    {.colonne = "Type", .controle = "ComboBox2", .depart = 0},
    {.colonne = "Catégorie", .controle = "Combo4", .fixes = vide},
    {.colonne = "Id_SCM", .controle = "ComboBox4"},
};

const std::vector<Choix> choix_salles{
    {.colonne = "Nature", .controle = "ComboBox2", .depart = 0},
    {.colonne = "Département", .controle = "Combo6", .fixes = vide},
};

const std::vector<Choix> choix_classes{
    {.colonne = "Département", .controle = "Combo6", .fixes = vide},
    {.colonne = "Categorie", .controle = "Combo2", .fixes = vide, .depart = 0},
};

const std::vector<Choix> choix_categories{
    {.colonne = "Département", .controle = "Combo6", .fixes = vide},
};

// A new user starts with the fewest rights.
const std::vector<Choix> choix_privileges{
    {.colonne = "Privilège",
        .controle = "Combo7",
        .fixes = {"Administrateur", "Directeur", "Chef", "Agent", "Invité"},
        .depart = 4,
        .genre = Choix::Rang,
        .en_mots = true},
};

// clang-format off
const std::vector<FormeFiche> formes{
    {.legende = "Enseignants", .table = "Enseignant", .tri = "Nom", .cle = "Nom", .verrous = {"Nom"},
        .identite = "CIN", .photos = &Dossiers::Chemin_Photos_Enseignants, .choix = choix_enseignants},
    {.legende = "Etudiants", .table = "Etudiant", .tri = "Nom", .cle = "Nom", .verrous = {"Nom"},
        .identite = "CIN_Passeport", .photos = &Dossiers::Chemin_Photos_Etudiants, .choix = choix_etudiants},
    {.legende = "Matières", .table = "Matière", .tri = "Nom", .cle = "Nom", .verrous = {"Nom"},
        .suit = "Classe", .suit_toujours = true, .choix = choix_matieres},
    {.legende = "Salles", .table = "Salle", .tri = "Nom", .cle = "Nom", .verrous = {"Nom"}, .choix = choix_salles},
    {.legende = "Classes", .table = "Classe", .tri = "Nom", .cle = "Nom", .verrous = {"Nom"},
        .suit = "Categorie", .choix = choix_classes},
    {.legende = "Catclasse", .table = "CatClasse", .tri = "Nom", .cle = "Nom", .verrous = {"Chaire", "Nom"}, .choix = choix_categories},
    {.legende = "Dido_Primaire", .table = "Pl_Et_Prim", .verrous = {"Catégorie"}, .recherche = false},
    {.legende = "Divers", .table = "Grade", .tri = "Titre", .tri_grille = "Ref", .cle = "Titre",
        .recherche = false, .vidable = false, .depart = depart_grade},
    {.legende = "Privilèges", .table = "Privileges", .tri = "Nom", .tri_grille = "Ident", .cle = "Nom",
        .vidable = false, .choix = choix_privileges},
};
// clang-format on
}

const Choix* FormeFiche::Choix_De(const QString& colonne) const
{
    const auto trouve = std::ranges::find(choix, colonne, &Choix::colonne);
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

std::vector<Entree> FormesFiche::Lister(const QString& table, const Choix& choix, const Base& base, const Reglages& reglages)
{
    const bool arabe = Langue_De(reglages.Lire(Cles::Langue)) == Langue::Arabe;
    std::vector<Entree> entrees;
    const auto ajouter = [&](const QString& valeur, QString sens, const QString& signe = {}) {
        if (sens == valeur)
            sens.clear();
        if (choix.en_mots)
            entrees.push_back({choix.genre == Choix::Rang ? QString::number(entrees.size()) : valeur, sens.isEmpty() ? valeur : sens});
        else
            entrees.push_back({valeur, sens.isEmpty() ? valeur : signe + valeur + " = " + sens, sens});
    };
    if (choix.reglage)
        ajouter(reglages.Lire(*choix.reglage), {});
    for (const QString& fixe : choix.fixes)
        ajouter(fixe, fixe.isEmpty() ? fixe : choix.en_mots ? Nom_Statut(fixe) : Traduit(fixe));
    const Liens::Cle* cle = Liens::Nommee_Dans(table, choix.colonne).first;
    if (!cle)
        return entrees;
    // Numbers begin with the place of their sign, so that lists line up.
    if (cle->table == "Tranche")
        ajouter("0", Traduit("Toute l'Année"), " ");
    const QStringList noms = cle->Noms(base);
    const QString ordre = cle->rangee || choix.depart < 0 ? " ORDER BY 1" : "";
    for (const Ligne& fiche : base.Lire("SELECT " + Base::Liste(noms) + " FROM " + Base::Nom(cle->table) + ordre)) {
        const QString valeur = fiche.Texte(0);
        QString sens;
        for (int nom = 1; nom < noms.size(); ++nom)
            if (const QString texte = fiche.Texte(nom); !texte.isEmpty() && (noms[nom].endsWith("_Ar") ? arabe : cle->code))
                sens = noms[nom].endsWith("_Ar") ? texte : Traduit(texte);
        if (entrees.empty() || entrees.back().valeur != valeur)   // several classes have a subject of this name
            ajouter(valeur, sens, fiche.Valeur(0).typeId() == QMetaType::QString ? "" : " ");
    }
    return entrees;
}
