#include "report/chooser/PanneauOptions.h"

#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "common/sessions/TypesSeance.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "report/chooser/OptionsGenerales.h"
#include "report/chooser/Panneau.h"
#include "report/main/Cles.h"
#include "report/main/Vocabulaire.h"

#include <QCheckBox>
#include <QComboBox>
#include <QDateEdit>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>
#include <QRadioButton>
#include <QRegularExpression>
#include <QSpinBox>

#include <cmath>

namespace Rapports
{
namespace
{
constexpr int role_adresse = Qt::UserRole + 1;
constexpr int dernier_type = 9, zones = 10;
constexpr std::initializer_list<const char*> tables_listees = {"Enseignant", "Classe", "CatClasse", "Etudiant"};

// In the order of ChoixEnseignants::Lesquels and ChoixMatieres::Lesquelles.
constexpr const char* choix_enseignants[] = {"Tous", "Enseignant ", "Groupe de Classes", "Classe"};
constexpr const char* choix_matieres[]
    = {"Toutes", "Enseignées", "Non Enseignées", "Affectées", "Non Affectées", "Groupe de Classes", "Classe", "Distribuées", "Une Matière"};

// Shows a number as the other windows do. Qt's own takes one decimal sign only: with the other, 12.5 was typed as 125.
class ChampReel : public QDoubleSpinBox
{
    QString textFromValue(double valeur) const override { return Nombres::Montrer(valeur); }
    double valueFromText(const QString& texte) const override { return Nombres::Valeur(texte); }
    QValidator::State validate(QString& texte, int&) const override
    {
        static const QRegularExpression nombre("^[0-9]*[.,]?[0-9]{0,2}$");
        texte = Nombres::Montrer(Nombres::Tape(texte));
        if (!nombre.match(texte).hasMatch() || Nombres::Valeur(texte) > maximum())
            return QValidator::Invalid;
        return texte.isEmpty() ? QValidator::Intermediate : QValidator::Acceptable;
    }
};

// Its entries keep the stored name behind the shown one. A long name does not widen it.
QComboBox* Nouvelle_Liste(const char* nom)
{
    auto* liste = Nomme<QComboBox>(nom);
    liste->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    liste->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    liste->setMaxVisibleItems(20);
    return liste;
}

QString Valeur(const QComboBox* liste)
{
    return liste->currentData().toString();
}

void Ajouter_Noms(QComboBox* liste, const Contexte& contexte, const QStringList& noms, Noms::Genre genre)
{
    for (const QString& nom : noms)
        liste->addItem(contexte.noms.Nom_Offert(nom, genre), nom);
}

QCheckBox* Coche(const char* nom, const char* texte, bool cochee = false)
{
    auto* coche = Nomme<QCheckBox>(nom, texte);
    coche->setChecked(cochee);
    return coche;
}

QRadioButton* Radio(const char* nom, const char* texte, bool choisi = false)
{
    auto* bouton = Nomme<QRadioButton>(nom, texte);
    bouton->setChecked(choisi);
    return bouton;
}
}

PanneauOptions::PanneauOptions(Contexte& contexte, OptionsGenerales& generales)
    : contexte(contexte), generales(generales), rangees(new QFormLayout(this))
{
    setObjectName("Options");
    rangees->setLabelAlignment(Qt::AlignTrailing | Qt::AlignVCenter);
    Creer_Listes();
    Creer_Absences();
    Creer_Plans();
    Creer_Bilan();
    Creer_Tournee();
    sans_option = Apparence::Etiquette("Sans_Option", {});
    sans_option->setAlignment(Qt::AlignCenter);
    rangees->addRow(sans_option);
    Remplir_Choix();
    Relier_Controles();
    for (QAbstractButton* bouton : findChildren<QAbstractButton*>())
        if (bouton->isCheckable() && bouton != ecriture_condensee)   // which is a setting
            premiers_choix.emplace_back(bouton, bouton->isChecked());
}

// The label takes its text from the captions of the window.
QLabel* PanneauOptions::Ajouter(unsigned options, const char* etiquette, std::initializer_list<QWidget*> controles)
{
    auto* champ = new QWidget;   // which also keeps the option buttons of a row together
    auto* ligne = new QHBoxLayout(champ);
    ligne->setContentsMargins(0, 0, 0, 0);
    for (QWidget* controle : controles)
        ligne->addWidget(controle);
    if ((*controles.begin())->sizePolicy().horizontalPolicy() != QSizePolicy::Expanding)
        ligne->addStretch();
    QLabel* label = Apparence::Etiquette(etiquette, {}, *controles.begin());
    label->setMinimumWidth(130);
    rangees->addRow(label, champ);
    options_rangees.push_back(options);
    return label;
}

void PanneauOptions::Creer_Listes()
{
    using namespace Option;
    titre_entree = Ajouter(Entree, "", {choix_entree = Nouvelle_Liste("Combo10")});
    Ajouter(Option::Etudiant, "Lab_Etudiant", {choix_etudiant = Nouvelle_Liste("Combo12")});
    Ajouter(Filtres_Enseignants, "Label5", {quels_enseignants = Nouvelle_Liste("Combo4")});
    Ajouter(Choix_Matieres, "Label6", {quelles_matieres = Nouvelle_Liste("Combo3")});
    Ajouter(Distribution, "", {regroupement = Nouvelle_Liste("Combo16")});
    titre_groupe = Ajouter(Categorie | Classe, "", {choix_groupe = Nouvelle_Liste("Combo11")});
    Ajouter(Departement_Distribue, "Lab_Departement", {departement_distribue = Nouvelle_Liste("Cb_Dep2")});
    Ajouter(Distribution, "Lab_Distribue", {choix_type_distribue = Nouvelle_Liste("Combo15")});
    Ajouter(Distribution, "Frame1",
        {Radio("OptEmplois", "Emplois", true), selon_plan = Radio("OptEtude", "Plan d'étude"),
            selon_matieres = Radio("OptMatiere", "Matières")});
    Ajouter(Matiere, "Lab_Matiere", {choix_matiere = Nouvelle_Liste("Combo17")});
    Ajouter(Plan_Groupe, "Lab_Matiere", {matiere_du_plan = Nouvelle_Liste("Combo4Bis")});
    Ajouter(Type, "Lab_Type", {choix_type = Nouvelle_Liste("Combo8")});
    Ajouter(Noms_Seuls, "", {noms_seuls = Coche("Chk_MatOnly", "Nom Matière Uniquement")});
    Ajouter(Grade, "Label7", {choix_grade = Nouvelle_Liste("Combo5")});
    Ajouter(Filtres_Enseignants, "",
        {selon_sexe = Coche("Check2", "Sexe"), choix_feminin = Radio("Option1", "Féminin"),
            choix_masculin = Radio("Option2", "Masculin", true)});
    Ajouter(Filtres_Enseignants, "", {seances_groupees = Coche("CheckG", "Séances Groupées", true)});
    Ajouter(Supplementaires, "", {supplementaires_seuls = Coche("ChK_Pos", "Ayant des Charges Supplémentaires")});
}

void PanneauOptions::Creer_Absences()
{
    using namespace Option;
    condense_lu = contexte.reglages.Lire(Cles::Ecriture_Condense) != 0;
    Ajouter(Dates, "Lab_Periode", {sorte_periode = Nouvelle_Liste("CbNotes")});
    titre_debut = Ajouter(Dates | Jour, "", {champ_debut = Champ_Date("Text1"), nom_du_jour = Apparence::Titre("Cjour", {})});
    Ajouter(Dates, "Lab_Fin", {champ_fin = Champ_Date("Text2")});
    Ajouter(Cases_Absences, "",
        {absences = Coche("Chk_Absence", "Absences", true), rattrapages = Coche("Chk_Ratrapage", "Rattrapages", true),
            devoirs = Coche("Chk_Ds", "DS", true)});
    Ajouter(Condense, "", {ecriture_condensee = Coche("Chk_Condense", "Ecriture Condensée", condense_lu)});
}

void PanneauOptions::Creer_Plans()
{
    using namespace Option;
    Ajouter(Filtres_Jour, "LabZone", {choix_zone = Nouvelle_Liste("CbZone")});
    Ajouter(Filtres_Jour, "", {par_salle = Coche("Check3", "Classer Par Salle")});
    Ajouter(Filtres_Jour, "", {masquer_sans_enseignant = Coche("Chk_SENS", "Masquer les Séances sans Enseignants")});
    Ajouter(Filtres_Jour, "", {masquer_classes = Coche("Chk_Nom_Classes", "Masquer Nom des Classes")});
    Ajouter(Plan_Groupe, "", {avec_enseignant = Coche("Chk_Ens", "Afficher Enseignant", true)});
}

void PanneauOptions::Creer_Bilan()
{
    // What is typed here holds while the window is open: the settings of the school decide who is barred.
    champ_semaines = Nomme<QSpinBox>("Nbr_SemT2");
    champ_taux = Nomme<ChampReel>("Taux_PMT2");
    champ_taux->setMaximum(999);
    titre_seuil = Apparence::Etiquette("Label11", "Séan:", champ_taux);
    Lire_Seuils();
    Apparence::Colorer(champ_semaines, QPalette::Text, Couleurs::Fond_Rouge);
    Apparence::Colorer(champ_taux, QPalette::Text, Couleurs::Fond_Vert);

    Ajouter(Option::Seuils, "Frm_Aff_Mat", {Radio("Option5", "Réduit", true), forme_normale = Radio("Option4", "Normal")});
    Ajouter(Option::Seuils, "Label12", {champ_semaines, titre_seuil, champ_taux});
}

void PanneauOptions::Creer_Tournee()
{
    Ajouter(Option::Tournee, "", {pour_tous = Coche("Chk_Tous", "Tous"), par_courriel = Coche("ChK_Mail", "Avec EMail")});
    Ajouter(Option::Adresse, "Lab_Adresse", {champ_adresse = Nomme<QLineEdit>("Adresse")});
    champ_adresse->setLayoutDirection(Qt::LeftToRight);
}

// The lists that stay as they are for the whole run.
void PanneauOptions::Remplir_Choix()
{
    const QStringList matieres = Noms_Matieres(contexte);
    for (const char* choix : choix_enseignants)
        quels_enseignants->addItem(Traduit(choix));
    matiere_du_plan->addItem({});
    for (QComboBox* liste : {quels_enseignants, matiere_du_plan, choix_matiere})
        Ajouter_Noms(liste, contexte, matieres, Noms::Matiere);

    for (const char* choix : choix_matieres)
        quelles_matieres->addItem(Traduit(choix));
    for (const Destinataire& enseignant : Remplir_Enseignants(contexte, {}, {}))
        Ajouter_Noms(quelles_matieres, contexte, {enseignant.Nom}, Noms::Enseignant);

    choix_grade->addItem(Traduit("Tout"));
    for (const Ligne& grade : contexte.base.Lire("SELECT `Titre`, `TitreL` FROM `Grade` ORDER BY `Titre`"))
        choix_grade->addItem('(' + grade.Texte("Titre") + ") " + Traduit(grade.Texte("TitreL")), grade.Texte("Titre"));

    choix_type->addItem(Traduit("Tout Type"), 0);
    const TypesSeance types = TypesSeance::Lire(contexte.base).Traduits();
    for (int numero = 1; numero <= dernier_type; ++numero) {
        if (types[numero].nom.isEmpty())
            continue;
        choix_type->addItem(types[numero].nom, numero);
        choix_type_distribue->addItem(types[numero].libelle, numero);
    }

    regroupement->addItems({Traduit("Selon Catégorie"), Traduit("Selon Département")});
    for (const QString& code : Codes_Departements(contexte))
        departement_distribue->addItem(Nom_Departement(contexte, code), code);
    choix_zone->addItem("TZ");
    for (int zone = 0; zone < zones; ++zone)
        choix_zone->addItem(QString::number(zone), zone);
    for (const char* sorte : {"Semaine", "Mois", "Semestre", "Année", "Tout Temps", "Ce Jour"})
        sorte_periode->addItem(Traduit(sorte));
}

void PanneauOptions::Relier_Controles()
{
    const auto actualiser = [this] { Actualiser(); };
    Relier(quels_enseignants, &QComboBox::currentIndexChanged, this, actualiser);
    Relier(regroupement, &QComboBox::currentIndexChanged, this, actualiser);
    Relier(selon_plan, &QRadioButton::toggled, this, actualiser);
    Relier(selon_sexe, &QCheckBox::toggled, this, actualiser);
    Relier(par_courriel, &QCheckBox::toggled, this, actualiser);
    Relier(champ_debut, &QDateEdit::dateChanged, this, [this](const QDate& tapee) {
        if (std::exchange(date_montree, tapee) == tapee)   // Enter tells an unchanged date again
            return;
        date_tapee = tapee;
        Suivre_Date();
        Actualiser();
    });
    Relier(quelles_matieres, &QComboBox::currentIndexChanged, this, [this](int rang) {
        noms_seuls->setChecked(rang == ChoixMatieres::Non_Enseignees);
        Actualiser();
    });
    Relier(choix_entree, &QComboBox::currentIndexChanged, this, [this] { Choisir_Entree(); });
    Relier(sorte_periode, &QComboBox::activated, this, [this] { Fixer_Periode(); });   // also the same kind again, after another first day
}

void PanneauOptions::Choisir_Rapport(Code choisi)
{
    code = choisi;
    Remplir_Listes();
}

void PanneauOptions::Commencer(Code choisi)
{
    code = choisi;
    for (QComboBox* liste : findChildren<QComboBox*>()) {
        const QSignalBlocker silence(liste);
        liste->setCurrentIndex(liste == sorte_periode ? int(Premiere_Periode(code)) : 0);
    }
    for (const auto& [bouton, coche] : premiers_choix) {
        const QSignalBlocker silence(bouton);
        bouton->setChecked(coche);
    }
    const QDate aujourdhui = QDate::currentDate();
    date_tapee = {};
    Poser_Dates({aujourdhui, aujourdhui});
    Suivre_Date();
    if (Fiche_De(code).Offre(Option::Dates))
        Fixer_Periode();
}

void PanneauOptions::Remplir_Listes()
{
    lues = contexte.base.Marque(tables_listees);
    contenu_groupe = 0;
    Remplir_Entrees();
    Choisir_Entree();
}

void PanneauOptions::Relire_Listes()
{
    if (lues == contexte.base.Marque(tables_listees))
        return;
    const Demande avant = Demandee();
    const int entree = choix_entree->currentIndex(), groupe = choix_groupe->currentIndex();
    const QString nom = Valeur(choix_entree), nom_groupe = Valeur(choix_groupe);
    Remplir_Listes();
    QString disparu;
    const auto reprendre = [&](QComboBox* liste, const QString& choisi, int rang) {   // the entries that stand for several have no name
        if (!choisi.isEmpty() && (rang = liste->findData(choisi)) < 0)
            disparu = choisi;
        liste->setCurrentIndex(rang < 0 && liste->count() > 0 ? 0 : rang);
    };
    reprendre(choix_entree, nom, entree);
    reprendre(choix_groupe, nom_groupe, groupe);
    if (const auto present = std::ranges::find(etudiants, avant.etudiant.Ident, &Etudiant::Ident); present != etudiants.end())
        choix_etudiant->setCurrentIndex(int(present - etudiants.begin()));
    else if (!avant.etudiant.Nom.isEmpty())
        disparu = avant.etudiant.Nom_Entier();
    if (!avant.acheminement.De_La_Fiche && disparu.isEmpty())
        champ_adresse->setText(avant.acheminement.adresse);
    if (!disparu.isEmpty())
        throw Erreur(Traduit("%1 n'est plus dans la liste : choisissez de nouveau.").arg(disparu));
}

void PanneauOptions::Remplir_Entrees()
{
    const Fiche& fiche = Fiche_De(code);
    const QSignalBlocker silence(choix_entree);
    choix_entree->clear();
    if (fiche.liste == Liste::Classes_Ou_Toutes || fiche.liste == Liste::Plans)
        choix_entree->addItem(Traduit("Toutes les Classes"));
    if (fiche.liste == Liste::Enseignants_Ou_Tous || fiche.liste == Liste::Plans)
        choix_entree->addItem(Traduit("Tous les Enseignants"));
    if (fiche.liste == Liste::Plans)
        choix_entree->addItem(Traduit("Groupe de Classes"));
    const Noms::Genre genre = fiche.Par_Enseignant() ? Noms::Enseignant : Noms::Classe;
    for (const Destinataire& entree : Entrees(contexte, Demandee())) {
        choix_entree->addItem(contexte.noms.Nom_Offert(entree.Nom, genre), entree.Nom);
        choix_entree->setItemData(choix_entree->count() - 1, entree.Email, role_adresse);
    }
    titre_entree->setText(Traduit("%1 :").arg(fiche.Par_Enseignant() ? Traduit("Enseignant") : Traduit("Classe")));
    champ_adresse->clear();
}

void PanneauOptions::Choisir_Entree()
{
    const Fiche& fiche = Fiche_De(code);
    if (fiche.Par_Enseignant())
        champ_adresse->setText(choix_entree->currentData(role_adresse).toString());
    choix_etudiant->clear();
    etudiants = fiche.Offre(Option::Etudiant) ? Remplir_Etudiants(contexte, Valeur(choix_entree)) : std::vector<Etudiant>();
    for (const Etudiant& etudiant : etudiants)
        choix_etudiant->addItem(etudiant.Nom_Entier());
    Actualiser();
}

// The lessons of a day are those of its semester.
void PanneauOptions::Suivre_Date()
{
    if (Fiche_De(code).Offre(Option::Jour))
        generales.Suivre_Date(champ_debut->date());
}

void PanneauOptions::Fixer_Periode()
{
    const Demande demande = Demandee();
    if (Fiche_De(code).Offre(Option::Jour)) {
        const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
        const int numero = demande.Numero_Tranche, premier_jour = contexte.etablissement.Premier_Jour;
        const std::optional<Periode> semestre = Dates_Tranche(contexte, numero);
        if (!semestre || Calendrier::Periode_De(tranches, champ_debut->date(), premier_jour) == numero)
            return;
        QDate jour = semestre->debut;
        while (jour < semestre->fin && Calendrier::Periode_De(tranches, jour, premier_jour, numero) != numero)
            jour = jour.addDays(1);   // one between two periods has the lessons of the first
        champ_debut->setDate(jour);
        return;
    }
    const QDate jour = date_tapee.isValid() ? date_tapee : QDate::currentDate();
    Poser_Dates(Dates_Periode(contexte, demande.sorte, {jour, demande.periode.fin}, demande.Numero_Tranche));
}

void PanneauOptions::Poser_Dates(const Periode& periode)
{
    const QDate tapee = date_tapee;
    champ_debut->setDate(periode.debut);
    champ_fin->setDate(periode.fin);
    date_tapee = tapee;
}

void PanneauOptions::Actualiser()
{
    const Textes& textes = contexte.textes;
    const Demande demande = Demandee();
    const unsigned options = Options_Montrees(demande);
    if (const unsigned voulu = options & (Option::Categorie | Option::Classe); std::exchange(contenu_groupe, voulu) != voulu) {
        choix_groupe->clear();
        if (voulu == Option::Classe) {
            choix_groupe->addItem(Traduit("Toutes les Classes"));
            Ajouter_Noms(choix_groupe, contexte, Remplir_Classes(contexte, demande.generales.departement), Noms::Classe);
        } else if (voulu == Option::Categorie) {
            Ajouter_Noms(choix_groupe, contexte, Remplir_Categories(contexte, demande.generales.departement), Noms::Categorie);
        }
        titre_groupe->setText(Traduit("%1 :").arg(voulu == Option::Classe ? Traduit("Classe") : Traduit("Groupe de Classes")));
    }

    choix_feminin->setEnabled(selon_sexe->isChecked());
    choix_masculin->setEnabled(selon_sexe->isChecked());
    titre_debut->setText(options & Option::Jour ? Traduit("%1 :").arg(Traduit("Date")) : Traduit("Du :"));
    nom_du_jour->setText(options & Option::Jour ? Nom_Du_Jour(champ_debut->date(), textes.langue) : QString());
    for (size_t rang = 0; rang < options_rangees.size(); ++rang)
        rangees->setRowVisible(int(rang), options & options_rangees[rang]);
    rangees->setRowVisible(sans_option, options == 0);
}

// Which teachers, which subjects, which plan.
void PanneauOptions::Lire_Choix(Demande& demande) const
{
    ChoixEnseignants& enseignants = demande.enseignants;
    enseignants.lesquels = ChoixEnseignants::Lesquels(std::min<int>(quels_enseignants->currentIndex(), ChoixEnseignants::De_Matiere));
    enseignants.nom = Valeur(enseignants.lesquels == ChoixEnseignants::De_Matiere ? quels_enseignants : choix_groupe);
    enseignants.masculin = selon_sexe->isChecked() ? std::optional(choix_masculin->isChecked()) : std::nullopt;
    enseignants.Seances_Groupees = seances_groupees->isChecked();

    ChoixMatieres& matieres = demande.matieres;
    matieres.lesquelles = ChoixMatieres::Lesquelles(std::min<int>(quelles_matieres->currentIndex(), ChoixMatieres::D_Enseignant));
    matieres.nom = Valeur(matieres.lesquelles == ChoixMatieres::D_Enseignant ? quelles_matieres
            : matieres.lesquelles == ChoixMatieres::Une_Matiere              ? choix_matiere
                                                                             : choix_groupe);
    matieres.type = choix_type->currentData().toInt();
    matieres.Noms_Seuls = noms_seuls->isChecked();
    matieres.type_distribue = choix_type_distribue->currentData().toInt();
    matieres.selon_departement = regroupement->currentIndex() == 1 ? std::optional(Valeur(departement_distribue)) : std::nullopt;
    matieres.source = selon_plan->isChecked() ? ChoixMatieres::Plan_Etudes
        : selon_matieres->isChecked()         ? ChoixMatieres::Table_Matieres
                                              : ChoixMatieres::Emplois;

    demande.jour.zone = choix_zone->currentIndex() > 0 ? std::optional(choix_zone->currentData().toInt()) : std::nullopt;
    demande.jour.Masquer_Sans_Enseignant = masquer_sans_enseignant->isChecked();
    demande.jour.Masquer_Classes = masquer_classes->isChecked();
    demande.jour.Par_Salle = par_salle->isChecked();

    const auto plan = ChoixSemaine::Lesquelles(std::clamp<int>(choix_entree->currentIndex(), 0, ChoixSemaine::De_Classe));
    demande.semaine = {plan, Valeur(choix_entree)};
    if (plan == ChoixSemaine::De_Categorie)
        demande.semaine = {plan, Valeur(choix_groupe), matieres.type, Valeur(matiere_du_plan), avec_enseignant->isChecked()};
}

// A box that the report does not show has no say in it.
Demande PanneauOptions::Demandee() const
{
    const Fiche& fiche = Fiche_De(code);
    Demande demande{.code = code,
        .nom = Valeur(choix_entree),
        .grade = Valeur(choix_grade),
        .periode = {champ_debut->date(), champ_fin->date()},
        .sorte = SortePeriode(sorte_periode->currentIndex()),
        .Supplementaires = supplementaires_seuls->isChecked(),
        .Absences = absences->isChecked(),
        .Rattrapages = rattrapages->isChecked(),
        .DS = devoirs->isChecked() || !fiche.Offre(Option::Cases_Absences),
        .Condense = ecriture_condensee->isChecked() || !fiche.Offre(Option::Condense),
        .etudiant = choix_etudiant->currentIndex() < 0 ? Etudiant() : etudiants.at(size_t(choix_etudiant->currentIndex())),
        .bilan = {.classe = {},
            .Nbr_Semaines2 = champ_semaines->value(),
            .Taux_PM2 = champ_taux->value(),
            .Noms_Matieres = forme_normale->isChecked()}};
    generales.Lire(demande);
    Lire_Choix(demande);
    demande.acheminement.Avec_EMail = par_courriel->isChecked() && fiche.Offre(Option::Tournee);
    demande.acheminement.adresse = champ_adresse->text();
    demande.acheminement.De_La_Fiche
        = fiche.Par_Enseignant() && champ_adresse->text() == choix_entree->currentData(role_adresse).toString();
    return demande;
}

bool PanneauOptions::Pour_Tous() const
{
    return pour_tous->isChecked() && Fiche_De(code).Offre(Option::Tournee);
}

void PanneauOptions::Lire_Seuils()
{
    const auto suivre = [](auto* champ, auto& lu, auto present) {
        if (champ->value() != lu)
            return;
        champ->setValue(present);
        lu = champ->value();
    };
    suivre(champ_semaines, semaines_lues, contexte.reglages.Lire(Cles::Nbr_Semaines));
    suivre(champ_taux, taux_lu, Lire_Taux(contexte.reglages, Cles::Taux_PM));
    // One number is a rate, and all others are not.
    const QString taux = Nombres::Montrer(taux_lu), autre = QString::number(std::max(1, int(std::ceil(taux_lu)) - 1));
    const QStringList bulle{Traduit("Seuil d'absences par matière"),
        Traduit("%1, le taux des Paramètres : refus au-delà de %1 % des séances").arg(taux),
        Traduit("Tout autre nombre est un nombre de séances : avec %1, refus dès %1 absences").arg(autre)};
    for (QWidget* controle : std::initializer_list<QWidget*>{titre_seuil, champ_taux})
        controle->setToolTip(bulle.join('\n'));
}

void PanneauOptions::Enregistrer()
{
    if (ecriture_condensee->isChecked() != condense_lu)
        contexte.reglages.Ecrire(Cles::Ecriture_Condense, int(ecriture_condensee->isChecked()));
}
}
