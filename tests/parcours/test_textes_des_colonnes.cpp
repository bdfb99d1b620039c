#include "common/tables/TableGrille.h"
#include "tests/Essai.h"
#include "tests/FenetreEssai.h"
#include "timetable/records/EditeurFiche.h"
#include "tools/import/Ecriture.h"
#include "tools/studies/Dido.h"

namespace
{
const QString refuse = QStringLiteral("refusé"), rien;

// What is stored of a text, whichever way it comes into a column.
struct Essai : FenetreEssai<EditeurFiche>
{
    // A new row needs these, too.
    static std::map<QString, QString> Autres(const QString& table, const QString& colonne)
    {
        static int numero = 0;
        const QString qui = "Z" + QString::number(++numero);
        std::map<QString, QString> autres{{"Nom", qui}};
        if (table == "Etudiant")
            autres["CIN_Passeport"] = qui;
        if (table == "Pl_Etude")
            autres = {{"Module", qui}, {"Catégorie", qui}};
        autres.erase(colonne);
        return autres;
    }
    QString Stocke(const QString& table, const QString& colonne) const
    {
        return contexte.base.Lire("SELECT " + Base::Nom(colonne) + " FROM " + Base::Nom(table) + " ORDER BY rowid DESC LIMIT 1")[0].Texte(
            0);
    }
    // Typed into its window, and stored at once.
    QString Dans_La_Fiche(const QString& table, const QString& colonne, const QString& texte)
    {
        if (!fenetre || table != ouverte)
            Ouvrir(ouverte = table);
        Cliquer("cmdAdd");
        const QList<ChampFiche*> champs = fenetre->findChildren<ChampFiche*>();
        const auto taper = [&](const QString& ou, const QString& quoi) {
            QWidget* champ = champs[TableLue(contexte.base, table).Position(ou)]->Controle();
            champ->setFocus(Qt::TabFocusReason);
            Ecrire(champ, quoi);
        };
        for (const auto& [autre, sien] : Autres(table, colonne))
            taper(autre, sien);
        taper(colonne, texte);
        const Reponses reponses;
        Cliquer("cmdUpdate");
        if (reponses.dites.isEmpty())
            return Stocke(table, colonne);
        Cliquer("CmdCancel");
        return refuse;
    }
    QString Dans_La_Grille(const QString& table, const QString& colonne, const QString& texte)
    {
        TableGrille grille(contexte.base, table);
        grille.Lire();
        const int ligne = grille.rowCount() - 1;
        const auto saisir = [&](const QString& ou, const QString& quoi) {
            return grille.setData(
                grille.index(ligne, int(std::ranges::find(grille.Colonnes(), ou, &Colonne::nom) - grille.Colonnes().begin())), quoi);
        };
        for (const auto& [autre, sien] : Autres(table, colonne))
            saisir(autre, sien);
        try {
            if (!saisir(colonne, texte))
                return refuse;
            grille.Valider();
        } catch (const ErreurChamp&) {
            return refuse;
        }
        return Stocke(table, colonne);
    }
    // With " ?" for what the summary tells.
    QString Par_L_Import(const QString& table, const QString& colonne, const QString& texte)
    {
        const Import::Cible cible(contexte, table);
        Import::Liaisons liaisons(cible.Colonnes().size());
        liaisons[size_t(cible.Position(colonne))].source = 1;
        for (const auto& [autre, sien] : Autres(table, colonne))
            liaisons[size_t(cible.Position(autre))].defaut = sien;
        const Import::Bilan bilan
            = Import::Importer(contexte.base, cible, cible.Construire({{1, {texte}}}, liaisons, true), liaisons, std::nullopt);
        return Stocke(table, colonne) + (std::ranges::count(bilan.remarques, colonne, &Import::Remarque::colonne) ? " ?" : "");
    }
    QString Dans_Le_Plan(int colonne, const QString& texte)
    {
        Etudes::Dido dido(contexte);
        dido.Ajouter();
        dido.Saisir(0, colonne, texte);
        return dido.Defaut(0, colonne).isEmpty() ? dido.Rangees()[0].cellules[colonne] : refuse;
    }

    QString ouverte;
};
}

class TestTextesDesColonnes : public QObject
{
    Q_OBJECT

private slots:
    // A record, a grid and a list take a text for the same. But a list is never refused for an unknown name, which is told; nor is a
    // beginning completed there: a whole level would be in one class. Where a new text may be meant, a grid doesn't complete it either; a
    // record does, and takes it when it is typed again. A study plan wants names that have a record.
    void Un_Texte_Dit_La_Meme_Chose_Partout()
    {
        Essai e;
        QCOMPARE(e.Dans_La_Fiche("Etudiant", "Classe", "GL1 "), "GL1");   // while there are no classes
        QCOMPARE(e.Par_L_Import("Etudiant", "Classe", "GL1"), "GL1");
        for (const char* fiches : {"`Département` (`Ident`, `Nom`, `Nom_Ar`) VALUES ('INF', 'Informatique', 'إعلامية')",
                 "`Grade` (`Titre`, `TitreL`) VALUES ('MA', 'Maître Assistant')", "`CatClasse` (`Nom`) VALUES ('GL1'), ('6e')",
                 "`Classe` (`Nom`, `Nom_Ar`) VALUES ('GL1 A', NULL), ('1re A', '1 أ'), ('6E', NULL), ('2nde3', NULL), ('2E1', NULL)",
                 "`Matière` (`Nom`, `Nom_Ar`, `Classe`) VALUES ('Réseaux', 'شبكات', 'GL1 A'), ('Réseaux', 'شبكات', '1re A')",
                 "`Salle` (`Nom`) VALUES ('Labo 1')",
                 "`Enseignant` (`Nom`, `Prénom`) VALUES ('Ben Ali M.', 'Mona'), ('Ben Ali S.', 'Sami')"})
            e.contexte.base.Ecrire(QStringLiteral("INSERT INTO ") + fiches);

        const struct
        {
            QString table, colonne, texte, saisi, importe, complete = {};   // by the record, where that differs
        } cas[] = {
            {"Enseignant", "Nature", "permanent", "PERmanent", "PERmanent"},
            {"Enseignant", "Nature", "عرضي", "VACataire", "VACataire"},
            {"Enseignant", "Nature", "Part-time", "VACataire", "VACataire"},
            {"Enseignant", "Nature", "Full time", "PERmanent", "PERmanent"},
            {"Enseignant", "Nature", "vac", "VACataire", "vac ?"},
            {"Enseignant", "Nature", "Vacatairep", refuse, "Vacatairep ?"},   // would be paid as "Permanent"
            {"Enseignant", "Situa", "Madame", "Mme", "Mme"},
            {"Enseignant", "Grade", "maitre assistant", "MA", "MA"},
            {"Enseignant", "Grade", "مساعد", "A", "A"},
            {"Enseignant", "Grade", "Assist", "A", "Assist ?"},
            {"Enseignant", "Grade", "Asistant", refuse, "Asistant ?"},
            {"Enseignant", "Département", "informatique", "INF", "INF"},   // longer than the column
            {"Enseignant", "Département", "إعلامية", "INF", "INF"},
            {"Enseignant", "Département", "Info", "Info", "Info ?", "INF"},   // another one, perhaps
            {"Enseignant", "Département", "Informatik", "Informatik", "Informatik ?"},
            {"Enseignant", "Zone", "Zone 2", "2", "2"},
            {"Salle", "Zone", "٢", "2", "2"},
            {"Enseignant", "Zone", "Centre", refuse, " ?"},
            {"Etudiant", "Classe", "1ère A", "1re A", "1re A"},
            {"Etudiant", "Classe", "١ أ", "1re A", "1re A"},
            {"Etudiant", "Classe", "gl1-a", "GL1 A", "GL1 A"},
            {"Etudiant", "Classe", "2nde 3", "2nde3", "2nde3"},
            {"Etudiant", "Classe", "2ème E1", "2E1", "2E1"},
            {"Etudiant", "Classe", "2e1", "2E1", "2E1"},
            {"Etudiant", "Classe", "GL1", "GL1 A", "GL1 ?"},
            {"Etudiant", "Classe", "6ème", refuse, "6ème ?"},
            {"Etudiant", "Classe", "6e", "6E", "6e ?"},   // a list has all of the level so
            {"Matière", "Période", "Semestre 2", "2", "2"},
            {"Matière", "Période", "السداسي 2", "2", "2"},
            {"Matière", "Période", "0", "0", "0"},
            {"Matière", "Période", "Toute l'année", "0", "0"},   // longer than the column
            {"Matière", "Période", "Whole year", "0", "0"},
            {"Matière", "Période", "1s", refuse, "1s ?"},
            {"Matière", "Type", "Tutorial", "2", "2"},
            {"Matière", "Type", "td", "2", "2"},
            {"Matière", "Type", "Travaux prat", "3", " ?"},
            {"Matière", "Type", "Atelier", refuse, " ?"},
            {"Matière", "Panier", "Fondamentale", "3", "3"},
            {"Matière", "Id_SCM", "الفرنسية", "2", "2"},
            {"Salle", "Nature", "travaux pratiques", "3", "3"},
            {"Salle", "Nature", "تطبيقية", "3", "3"},
            {"Salle", "Nature", "Travaux", "Travaux", "Travaux ?"},   // one of two
            {"Salle", "Nature", "Atelier", "Atelier", "Atelier ?"},
        };
        const auto dit = [](const auto&... textes) { return QStringList{textes...}.join(" / "); };
        for (const auto& c : cas)
            QCOMPARE(dit(c.texte, e.Dans_La_Fiche(c.table, c.colonne, c.texte), e.Dans_La_Grille(c.table, c.colonne, c.texte),
                         e.Par_L_Import(c.table, c.colonne, c.texte)),
                dit(c.texte, c.complete.isEmpty() ? c.saisi : c.complete, c.saisi, c.importe));

        using namespace Etudes;
        const struct
        {
            int place;
            QString colonne, texte, grille, importe, plan;
        } du_plan[] = {
            {Col::Tranche, "Tranche", "Semestre 2", "2", "2", "2"},
            {Col::Tranche, "Tranche", "٢", "2", "2", "2"},
            {Col::Type, "Type", "travaux pratiques", "3", "3", "TP"},
            {Col::Type, "Type", "تطبيقية", "3", "3", "TP"},
            {Col::Type, "Type", "Atelier", refuse, "1 ?", refuse},
            {Col::Categorie, "Catégorie", "6ème", "6e", "6e", "6e"},
            {Col::Categorie, "Catégorie", "6E", "6e", "6e", "6e"},
            {Col::Categorie, "Catégorie", "GL", "GL", "GL ?", "GL1"},
            {Col::Module, "Module", "reseaux", "Réseaux", "Réseaux", "Réseaux"},
            {Col::Module, "Module", "شبكات", "Réseaux", "Réseaux", "Réseaux"},
            {Col::Module, "Module", "Droit", "Droit", "Droit ?", refuse},
            {Col::Enseignant0, "Enseignant", "Mme BEN ALI Mona", "Ben Ali M.", "Ben Ali M.", "Ben Ali M."},
            {Col::Enseignant0, "Enseignant", "Ben Ali", "Ben Ali", "Ben Ali ?", refuse},   // one of two
            {Col::Salle, "Salle", "labo 1", "Labo 1", "Labo 1", "Labo 1"},
            {Col::PrefJ, "PrefJ", "jeudi", "Jeudi", "Jeudi", "Jeudi"},
            {Col::PrefJ, "PrefJ", "Thursday", "Jeudi", "Jeudi", "Jeudi"},
            {Col::PrefJ, "PrefJ", "الخميس", "Jeudi", "Jeudi", "Jeudi"},
            {Col::PrefJ, "PrefJ", "jeu", "Jeudi", "jeu ?", "Jeudi"},
            {Col::PrefJ, "PrefJ", "un jour", refuse, "un jour ?", refuse},
        };
        for (const auto& c : du_plan)
            QCOMPARE(dit(c.texte, e.Dans_La_Grille("Pl_Etude", c.colonne, c.texte), e.Par_L_Import("Pl_Etude", c.colonne, c.texte),
                         e.Dans_Le_Plan(c.place, c.texte)),
                dit(c.texte, c.grille, c.importe, c.plan));

        e.contexte.base.Ecrire("INSERT INTO `Chaire` (`Nom`) VALUES ('Informatique')");   // it has no room in a student's record
        QCOMPARE(e.Dans_La_Grille("Etudiant", "Chaire", "informatique"), refuse);
        e.contexte.textes.langue = Langue::Arabe;   // a beginning is one of the words that the window shows
        QCOMPARE(e.Dans_La_Grille("Enseignant", "Grade", "أستاذ"), "PES");
        QCOMPARE(e.Dans_La_Grille("Enseignant", "Nature", "عر"), "VACataire");

        e.contexte.base.Ecrire("ALTER TABLE `Classe` DROP COLUMN `Nom_Ar`");   // an older file
        QCOMPARE(e.Dans_La_Grille("Etudiant", "Classe", "1ère A"), "1re A");
    }
};

ESSAI(TestTextesDesColonnes)
#include "test_textes_des_colonnes.moc"
