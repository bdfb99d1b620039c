#include "report/viewer/Disposition.h"

#include "common/school/Bareme.h"
#include "common/school/LegendesFiche.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <cmath>

// Columns of stored tables are named; those of work tables are given by their position in data/tables.txt.
namespace Rapports
{
namespace
{
using enum Conversion;

const QString ecart_bande(8, ' ');   // between the pieces of a band

// French has one word where other languages have two. The word table tells these from "Nom", "Nature" and "Civilité" by their last blank.
constexpr const char *Nom_De_Famille = "Nom ", *Nom_Et_Prenom = "Nom  ", *Sorte = "Nature ", *Titre_Abrege = "Civilité ";

struct Colonne
{
    // A French heading of data/langue/mots. It asks for the width of so many letters.
    Colonne(const char* mot, int largeur) : francais(QString::fromUtf8(mot)), titre(Traduit(mot)), largeur(largeur) {}
    Colonne(const char* mot, int largeur, const Donnee& donnee, QChar marque = '<') : Colonne(mot, largeur)
    {
        this->donnee = donnee;
        this->marque = marque;
    }
    // A heading that is already in the language of the page
    Colonne(const QString& titre, int largeur, const Donnee& donnee, QChar marque = '<')
        : francais(titre), titre(titre), largeur(largeur), donnee(donnee), marque(marque)
    {
    }

    QString Segment() const { return (marque == '<' ? QString() : marque) + QString(titre).replace('|', '/').leftJustified(largeur); }

    QString francais, titre;
    int largeur;
    std::optional<Donnee> donnee = {};   // none in a column for the pen, which stands after the others
    QChar marque = '<';
};
using Colonnes = std::vector<Colonne>;

void Ajouter(Colonnes& colonnes, const Colonnes& suite)
{
    colonnes.insert(colonnes.end(), suite.begin(), suite.end());
}

// Headings over the first fields, in their order: work tables hold texts for the page, under names that may be those of other reports.
Colonnes Premieres(std::initializer_list<std::pair<const char*, int>> titres)
{
    Colonnes colonnes;
    for (const auto& [titre, largeur] : titres)
        colonnes.emplace_back(titre, largeur, Donnee{int(colonnes.size())});
    return colonnes;
}

// As every report shows a column of this name.
Donnee Donnee_Usuelle(const Rangees& rangees, int champ)
{
    static const QHash<QString, Conversion> conversions{{"Situa", Traduction}, {"Grade", Grade}, {"GradeL", Grade_Prefixe},
        {"Statut", Nature}, {"Nature", Nature}, {"Département", Nom_Departement}, {"Enseignant", Nom_Enseignant}, {"Matière", Nom_Matiere},
        {"Matiere", Nom_Matiere}, {"Classe", Nom_Classe}, {"Categorie", Nom_Classe}, {"Catégorie", Nom_Classe}, {"Salle", Nom_Salle},
        {"Type", Libelle_Type}, {"Panier", Nom_Panier}, {"Id_SCM", Nom_Sous_Categorie}, {"Seance", Place}};
    return {champ, conversions.value(rangees.colonnes.value(champ), Aucune)};
}

// One method a family of reports.
struct Maquettes
{
    const Contexte& contexte;
    const Rapport& rapport;
    int tranche;
    const Demande& demande = rapport.demande;
    const Rangees& rangees = rapport.rangees;

    int Champ(const QString& colonne) const { return rangees.Colonne_Exigee(colonne); }
    std::vector<int> Champs(const QStringList& colonnes) const
    {
        std::vector<int> champs;
        std::ranges::transform(colonnes, std::back_inserter(champs), [this](const QString& colonne) { return Champ(colonne); });
        return champs;
    }
    Donnee D(const char* colonne) const { return Donnee_Usuelle(rangees, Champ(QString::fromUtf8(colonne))); }
    Donnee D(const char* colonne, Conversion conversion, int decimales = 0) const
    {
        return {Champ(QString::fromUtf8(colonne)), conversion, decimales};
    }

    // What the reader may not see has no column.
    Disposition Composer(Colonnes colonnes, bool Avec_Tete = true) const
    {
        std::erase_if(colonnes, [this](const Colonne& c) { return c.donnee && rangees.fermees.contains(c.donnee->champ); });
        if (Avec_Tete)
            colonnes.insert(colonnes.begin(), {"N°", 6});
        Disposition d{.Avec_Tete = Avec_Tete};
        QStringList segments, formes;
        for (const Colonne& colonne : colonnes) {
            segments << colonne.Segment();
            formes << QString(colonne.francais).remove(' ');
            if (colonne.donnee)
                d.donnees.push_back(*colonne.donnee);
        }
        d.Format_Grille = segments.join('|');
        d.Forme = formes.join('|');
        return d;
    }

    static void Poser_Bande(Disposition& d, const std::vector<std::pair<const char*, std::vector<int>>>& morceaux)
    {
        QStringList textes, francais;
        for (const auto& [texte, champs] : morceaux) {
            textes << Traduit(texte);
            francais << QString::fromUtf8(texte);
            d.sous_bande.push_back(champs);
        }
        d.Super = textes.join(ecart_bande);
        d.Super_Francais = francais.join(ecart_bande);
    }

    Disposition Des_Enseignants() const
    {
        const bool tous = demande.code == Code::Tous_Enseignants;
        Colonnes colonnes{{tous ? "Ident." : "Identification", 10, D("Ident")}, {Titre_Abrege, 10, D("Situa")},
            {Nom_De_Famille, 42, D("Nom", Nom_Enseignant)}, {"Prénom", 30, D("Prénom", Prenom)}, {"Grade", 9, D("Grade")}};
        if (tous)
            colonnes.emplace_back("Statut", 16, D("Nature"));
        if (!demande.generales.departement)
            colonnes.emplace_back("Département", 13, D("Département"));
        return Des_Seances(std::move(colonnes));
    }

    // Lists of teachers and subjects may tell where each is taught.
    Disposition Des_Seances(Colonnes colonnes, bool Avec_Tete = true) const
    {
        if (rapport.Avec_Classes)
            Ajouter(colonnes, {{"Classes", 18, D("Classe")}, {"Type Séance", 14, D("Type", Libelle_Type)}});
        return Composer(std::move(colonnes), Avec_Tete);
    }

    Disposition Des_Matieres() const
    {
        const ChoixMatieres& choix = demande.matieres;
        const auto nom = [&] { return Colonne{"Nom", 32, D("Nom", Nom_Matiere)}; };
        if (choix.Une_Colonne())
            return Des_Seances({nom()});
        switch (choix.lesquelles) {
        case ChoixMatieres::Toutes:
            return Composer({{"Identifiant", 13, D("Ident")}, nom(), {"Classe", 26, D("Classe")}, {"Département", 14, D("Département")},
                {"Libellé Long", 22, D(contexte.textes.Mode_Arabe() ? "Libellélong_Ar" : "Libellélong")}});
        case ChoixMatieres::Une_Matiere: {
            Colonnes colonnes{{"Nombre", 13, D("Jour")}};
            for (int rangee = 1; rangee <= 10; ++rangee)
                colonnes.emplace_back(Traduit("Séance%1").arg(rangee), 14, Donnee{rangee, Nom_Classe}).francais
                    = QStringLiteral("Séance%1").arg(rangee);
            return Composer(std::move(colonnes), false);
        }
        default:
            return Des_Seances(
                {nom(), {"Enseignant", 24, D("Enseignant")}, {"Salle", 20, D("Salle")}}, choix.lesquelles != ChoixMatieres::Distribuees);
        }
    }

    static Colonnes Heures(const std::vector<int>& champs)
    {
        return {{"C", 9, Donnee{champs[0]}}, {"TD", 9, Donnee{champs[1]}}, {"TP", 9, Donnee{champs[2]}}};
    }

    // Between the name and the amounts stands what the status has of hours done, due and extra.
    Disposition Des_Charges() const
    {
        const bool semestre = tranche >= 1 && tranche <= 4;
        const QString fin = semestre ? QString::number(tranche) : QString(), debut = semestre ? "Charge" : "ChargeT";
        const std::vector<int> faites = Champs({debut + 'C' + fin, debut + "TD" + fin, debut + "TP" + fin}),
                               en_plus = Champs({"ChargeSupC", "ChargeSupTD", "ChargeSupTP"});
        const bool vacataires = demande.code == Code::Charges_Vacataires;
        const bool avec_due = !vacataires && demande.code != Code::Charges_Contractuels;

        Colonnes colonnes{
            {Titre_Abrege, 10, D("Situa"), '>'}, {Nom_De_Famille, 40, D("Nom", Nom_Enseignant), '^'}, {"Grade", 26, D("GradeL")}};
        if (demande.code == Code::Charges)
            colonnes.emplace_back("Statut", 18, D("Statut"));
        if (vacataires)
            Ajouter(colonnes, {{"Etablissement", 53, D("Etabli_Attach")}, {"Zone", 7, D("Zone"), '^'}});
        else
            Ajouter(colonnes, Heures(faites));
        if (avec_due)
            colonnes.emplace_back("Due", 9, D("ChargeDue"), '^');
        Ajouter(colonnes, Heures(vacataires && semestre ? faites : en_plus));
        Ajouter(colonnes,
            {{"Montant Brut", 17, D("Somme", Aucune, 3)}, {"Retenue", 11, D("Retenue_15", Aucune, 3)},
                {"Montant Net", 14, D("Montant_Net", Aucune, 3)}});

        Disposition d = Composer(std::move(colonnes));
        if (vacataires)
            Poser_Bande(d, {{"Charge Supplémentaire", semestre ? faites : en_plus}});
        else if (avec_due)
            Poser_Bande(d, {{"Charge Effectuée", faites}, {"Charge", Champs({"ChargeDue"})}, {"Charge Supplémentaire", en_plus}});
        else
            Poser_Bande(d, {{"Charge Effectuée", faites}, {"Charge Supplémentaire", en_plus}});
        d.note = Total_Charges();
        return d;
    }

    QString Total_Charges() const
    {
        if (rangees.lignes.empty())
            return {};
        double brut = 0;
        for (size_t ligne = 0; ligne < rangees.lignes.size(); ++ligne)
            brut += rangees.Valeur(ligne, "Somme").toDouble();
        const double retenue = std::round(brut * part_retenue * 1000) / 1000;
        const auto montant = [](double valeur) { return Nombres::Montrer(QString::number(valeur, 'f', 3)); };
        return Traduit("Total Montant Brut : %1 DT   Total Retenu Source : %2 DT   Total Montant Net à payer : %3 DT")
            .arg(montant(brut), montant(retenue), montant(brut - retenue));
    }

    // Field 3 is the subject, 5 the teacher in the report of a class, else the classes; 6 the other way round.
    Disposition Des_Absences() const
    {
        const bool par_enseignant = demande.code == Code::Absences_Enseignant;
        Colonnes colonnes{{Sorte, 25, Donnee{0}}, {"Date", 18, Donnee{1}}, {"Heure", 18, Donnee{2}},
            {"Matière", 36, Donnee{3, Nom_Matiere}}, {"Salle", 22, Donnee{4}},
            {par_enseignant ? "Classe/Catégorie" : "Enseignant", 22, Donnee{5}}};
        if (!demande.Condense)
            Ajouter(colonnes,
                {{par_enseignant ? "Enseignant" : "Classe", 19, Donnee{6, par_enseignant ? Nom_Enseignant : Nom_Classe}},
                    {"Durée", 8, Donnee{7, Minutes_En_Heures}}, {"Spécialité", 13, Donnee{8}}, {"Niveau", 9, Donnee{9}},
                    {"Groupe", 9, Donnee{10}}});
        if (par_enseignant)
            colonnes.emplace_back("Panier", 11, Donnee{3, Panier});
        return Composer(std::move(colonnes));
    }

    Disposition Des_Paires() const
    {
        const bool par_enseignant = demande.code == Code::Paires_Enseignant;
        Disposition d = Composer(Premieres({{"Date", 17}, {"Heure", 18}, {par_enseignant ? "Matière" : "Matière / Classe", 32},
            {"Salle", 14}, {par_enseignant ? "Classe/Catégorie" : "Enseignant", 34}, {"Date", 16}, {"Heure", 16}, {"Salle", 11},
            {par_enseignant ? "Enseignant" : "Classe", 12}}));
        Poser_Bande(d, {{"Absences", {0, 1, 2, 3, 4}}, {"Rattrapages/Remplacements", {5, 6, 7}}});
        return d;
    }

    Disposition Du_Jour() const
    {
        Disposition d = Composer({{"Enseignant", 31, D("Enseignant")}, {"Horaire", 19, D("Horaire"), '^'}, {"Matière", 22, D("Matiere")},
            {"Classe", 27, D("Classe")}, {"Salle", 31, D("Salle")}, {"Retard", 16}, {"Signature Entrée", 28}, {"Sortie Avancée", 18},
            {"Signature Sortie", 32}, {"Observation", 12}});
        d.note = QStringList{Traduit("Date de Vérification"), Traduit("Observation"), Traduit("Signature")}.join(ecart_bande);
        return d;
    }

    Disposition Des_Absents() const
    {
        const bool un_seul = demande.code == Code::Absences_Etudiant, toutes = !un_seul && demande.nom.isEmpty();
        Colonnes colonnes{{"Jour", 17, D("Jour"), '^'}};
        if (!un_seul)
            Ajouter(colonnes, {{Nom_De_Famille, 21, D("Nom")}, {"Prénom", 16, D("Prénom")}});
        Ajouter(colonnes, {{"Début", 7, D("HeureD", Heure), '^'}, {"Fin", 6, D("HeureF", Heure), '^'}, {"Matière", 29, D("Matière"), '^'}});
        colonnes.push_back(un_seul ? Colonne{"Motif", 32, D("Motif"), '^'} : Colonne{"Enseignant", 20, D("Seance", Enseignants), '^'});
        if (toutes)
            colonnes.emplace_back("Classe", 14, D("Classe")).donnee->groupee = demande.generales.Grouper;
        if (toutes && !demande.Condense)
            Ajouter(colonnes,
                {{"Durée", 8, D("HeureF", Duree)}, {"Spécialité", 13, D("Classe", Chaire_Classe)}, {"Niveau", 9, D("Classe", Annee_Classe)},
                    {"Groupe", 9, D("Classe", NGroupe_Classe)}});
        Ajouter(colonnes,
            {{"Excusé", 7, D("Excusé")}, {"Panier", 13, D("Matière", Panier)}, {"Type", 5, D("Seance", Type_Seance)},
                {"Catégorie", 10, D("Matière", Categorie)}, {"Sous-Catégorie", 16, D("Matière", Sous_Categorie)}});
        return Composer(std::move(colonnes));
    }

    // Nom, a column for each subject, Total, Autorisations
    Disposition Du_Bilan() const
    {
        const int total = int(rangees.colonnes.size()) - 2;
        Colonnes colonnes{{Nom_Et_Prenom, 26, Donnee{0}}};
        for (int champ = 1; champ < total; ++champ)
            colonnes.emplace_back(
                demande.bilan.Noms_Matieres ? rapport.Matieres_Bilan.value(champ - 1) : rangees.colonnes[champ], 2, Donnee{champ}, '^');
        Ajouter(colonnes, {{"Total", 8, Donnee{total}, '^'}, {"Autorisations", 14, Donnee{total + 1}}});
        Disposition d = Composer(std::move(colonnes));
        d.Super = Traduit("Séances");
        return d;
    }

    Disposition De_La_Realisation() const
    {
        Colonnes colonnes = Premieres({{"Enseignant", 15}, {"Classe", 10}, {"Matière", 11}});
        for (const QString& titre : rapport.Entetes_Taux)
            colonnes.emplace_back(titre, 9, Donnee{int(colonnes.size())});
        for (const char* titre : {"Total Prévu", "Total Réalisé", "Taux Réal. %", "H. Manquées", "H. Rattrapées", "Taux Total %"})
            colonnes.emplace_back(titre, 13, Donnee{int(colonnes.size())});
        return Composer(std::move(colonnes));
    }

    std::vector<ChampOffert> Champs_Offerts() const
    {
        const LegendesFiche legendes(contexte);
        const QString de_qui = rangees.colonnes.contains(QStringLiteral("Prénom")) ? "Enseignant" : "";   // people have a surname
        const Disposition propre = Du_Rapport();
        const QStringList segments = propre.Format_Grille.split('|');
        std::vector<ChampOffert> offerts;
        for (int champ = 0; champ < rangees.colonnes.size(); ++champ) {
            const QString& colonne = rangees.colonnes[champ];   // a control value says nothing to people
            if (Base::Egaux(colonne, "MotPasse") || Base::Egaux(colonne, "Sceau") || rangees.fermees.contains(champ))
                continue;
            const auto sienne = propre.Trouver(champ);
            const Donnee donnee = propre.Donnee_De(rangees, champ);
            if (sienne == propre.donnees.end()) {
                offerts.push_back({donnee, legendes.De_Colonne(de_qui, colonne)});
                continue;
            }
            QString titre = Segment(segments[sienne - propre.donnees.begin() + propre.Avec_Tete]).texte.trimmed();
            for (size_t m = 0; m < propre.sous_bande.size(); ++m)   // without the band, "C" stands for several things
                if (std::ranges::count(propre.sous_bande[m], champ) > 0)
                    titre = Traduit("%1 : %2").arg(propre.Super.split(ecart_bande)[qsizetype(m)], titre);
            offerts.push_back({donnee, titre});
        }
        return offerts;
    }

    Disposition De_Tous_Les_Champs() const
    {
        Colonnes colonnes;
        for (const auto& [donnee, titre] : Champs_Offerts())
            colonnes.emplace_back(titre, int(titre.size()) + 4, donnee);
        return Composer(std::move(colonnes));
    }

    Disposition Du_Rapport() const
    {
        switch (demande.code) {
        case Code::Tous_Enseignants:
        case Code::Permanents:
        case Code::Vacataires:
        case Code::Contractuels: return Des_Enseignants();
        case Code::Classes:
            return Composer({{"Année", 8, D("Année"), '^'}, {"Nom", 40, D("Nom", Nom_Classe)}, {"Groupes", 12, D("NGroupe"), '^'},
                {"Département", 15, D("Département")}, {"Catégorie", 26, D("Categorie")}, {"Chaire", 8, D("Chaire")}});
        case Code::Matieres: return Des_Matieres();
        case Code::Salles:
            return Composer({{"Identifiant", 13, D("Ident")}, {"Nom", 33, D("Nom", Nom_Salle)}, {"Places", 11, D("Places"), '^'},
                {Sorte, 10, D("Nature")}});
        case Code::Charges:
        case Code::Charges_Vacataires:
        case Code::Charges_Permanents:
        case Code::Charges_Contractuels: return Des_Charges();
        case Code::Charge_Enseignant:
        case Code::Charge_Vacataire:
        case Code::Charge_Permanent:
        case Code::Charge_Contractuel: {
            Disposition d = Composer(Premieres({{"Période", 11}, {"Séance", 21}, {"Classe", 52}, {Sorte, 25}, {"Matière", 20}}));
            d.donnees.front().groupee = true;
            return d;
        }
        case Code::Absences_Classe:
        case Code::Absences_Enseignant: return Des_Absences();
        case Code::Paires_Classe:
        case Code::Paires_Enseignant: return Des_Paires();
        case Code::Plan_Jour: return Du_Jour();
        case Code::Plan_Total:
            return Composer({{"Jour", 14, D("Jour")}, {"Horaire", 18, D("Horaire")}, {"Enseignant", 34, D("Enseignant")},
                {"Matière", 35, D("Matiere", Libelle_Long)}, {Sorte, 26, D("Nature")}, {"Salle", 16, D("Salle")},
                {"Classe", 15, D("Classe")}});
        case Code::Etudiants:
            return Composer(
                {{"Ident.", 11, D("Ident")}, {Titre_Abrege, 9, D("Situa")}, {Nom_De_Famille, 25, D("Nom")}, {"Prénom", 25, D("Prénom")},
                    {"CIN", 18, D("CIN_Passeport")}, {"Tel", 14, D("Tél")}, {"Adresse", 18, D("Adresse")}, {"Email", 8, D("Email")}});
        case Code::Absences_Etudiants:
        case Code::Absences_Etudiant: return Des_Absents();
        case Code::Bilan_Etudiants: return Du_Bilan();
        case Code::Bilan_Enseignant: return De_La_Realisation();
        case Code::Notes_Classe:
        case Code::Feuille_Presence: break;   // workbooks
        }
        return {};
    }
};
}

Segment::Segment(const QString& segment) : texte(segment)
{
    if (!texte.isEmpty() && QStringView(u"<^>").contains(texte[0])) {
        marque = texte[0];
        texte.remove(0, 1);
    }
}

std::vector<Donnee>::const_iterator Disposition::Trouver(int champ) const
{
    return std::ranges::find_if(donnees, [&](const Donnee& d) { return d.champ == champ && d.conversion < Chaire_Classe; });
}

Donnee Disposition::Donnee_De(const Rangees& rangees, int champ) const
{
    const auto sienne = Trouver(champ);
    Donnee donnee = sienne == donnees.end() ? Donnee_Usuelle(rangees, champ) : *sienne;
    donnee.groupee = false;
    return donnee;
}

Disposition Colonnes_Rapport(const Contexte& contexte, const Rapport& rapport, std::optional<int> tranche)
{
    const Maquettes maquettes{contexte, rapport, tranche.value_or(rapport.demande.generales.Tranche_Choisie)};
    if (!rapport.demande.presentation.Par_Defaut)
        return maquettes.De_Tous_Les_Champs();
    Disposition disposition = maquettes.Du_Rapport();
    disposition.Enregistrable = rapport.demande.code <= Code::Charges_Contractuels || rapport.demande.code == Code::Plan_Jour;
    return disposition;
}

std::vector<ChampOffert> Champs_Offerts(const Contexte& contexte, const Rapport& rapport)
{
    return Maquettes{contexte, rapport, rapport.demande.generales.Tranche_Choisie}.Champs_Offerts();
}
}
