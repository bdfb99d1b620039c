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

namespace Rapports
{
namespace
{
constexpr int role_adresse = Qt::UserRole + 1;
constexpr int dernier_type = 9, zones = 10;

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
        liste->addItem(contexte.noms.Traduire_Nom(nom, genre), nom);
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
    Sans_Option = Apparence::Etiquette("Sans_Option", {});
    Sans_Option->setAlignment(Qt::AlignCenter);
    rangees->addRow(Sans_Option);
    Remplir_Choix();
    Relier_Controles();
    Fixer_Periode();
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
    Lab_Entree = Ajouter(Entree, "", {Combo10 = Nouvelle_Liste("Combo10")});
    Ajouter(Option::Etudiant, "Lab_Etudiant", {Combo12 = Nouvelle_Liste("Combo12")});
    Ajouter(Filtres_Enseignants, "Label5", {Combo4 = Nouvelle_Liste("Combo4")});
    Ajouter(Choix_Matieres, "Label6", {Combo3 = Nouvelle_Liste("Combo3")});
    Ajouter(Distribution, "", {Combo16 = Nouvelle_Liste("Combo16")});
    Lab_Groupe = Ajouter(Categorie | Classe, "", {Combo11 = Nouvelle_Liste("Combo11")});
    Ajouter(Departement_Distribue, "Lab_Departement", {Cb_Dep2 = Nouvelle_Liste("Cb_Dep2")});
    Ajouter(Distribution, "Lab_Distribue", {Combo15 = Nouvelle_Liste("Combo15")});
    Ajouter(Distribution, "Frame1",
        {Radio("OptEmplois", "Emplois", true), OptEtude = Radio("OptEtude", "Plan d'étude"), OptMatiere = Radio("OptMatiere", "Matières")});
    Ajouter(Matiere, "Lab_Matiere", {Combo17 = Nouvelle_Liste("Combo17")});
    Ajouter(Plan_Groupe, "Lab_Matiere", {Combo4Bis = Nouvelle_Liste("Combo4Bis")});
    Ajouter(Type, "Lab_Type", {Combo8 = Nouvelle_Liste("Combo8")});
    Ajouter(Noms_Seuls, "", {Chk_MatOnly = Coche("Chk_MatOnly", "Nom Matière Uniquement")});
    Ajouter(Grade, "Label7", {Combo5 = Nouvelle_Liste("Combo5")});
    Ajouter(Filtres_Enseignants, "",
        {Check2 = Coche("Check2", "Sexe"), Option1 = Radio("Option1", "Féminin"), Option2 = Radio("Option2", "Masculin", true)});
    Ajouter(Filtres_Enseignants, "", {CheckG = Coche("CheckG", "Séances Groupées", true)});
    Ajouter(Supplementaires, "", {ChK_Pos = Coche("ChK_Pos", "Ayant des Charges Supplémentaires")});
}

void PanneauOptions::Creer_Absences()
{
    using namespace Option;
    condense_lu = contexte.reglages.Lire(Cles::Ecriture_Condense) != 0;
    Ajouter(Dates, "Lab_Periode", {CbNotes = Nouvelle_Liste("CbNotes")});
    Lab_Debut = Ajouter(Dates | Jour, "", {Text1 = Champ_Date("Text1"), Cjour = Apparence::Titre("Cjour", {})});
    Ajouter(Dates, "Lab_Fin", {Text2 = Champ_Date("Text2")});
    Ajouter(Cases_Absences, "",
        {Chk_Absence = Coche("Chk_Absence", "Absences", true), Chk_Ratrapage = Coche("Chk_Ratrapage", "Rattrapages", true),
            Chk_Ds = Coche("Chk_Ds", "DS", true)});
    Ajouter(Condense, "", {Chk_Condense = Coche("Chk_Condense", "Ecriture Condensée", condense_lu)});
}

void PanneauOptions::Creer_Plans()
{
    using namespace Option;
    Ajouter(Filtres_Jour, "LabZone", {CbZone = Nouvelle_Liste("CbZone")});
    Ajouter(Filtres_Jour, "", {Check3 = Coche("Check3", "Classer Par Salle")});
    Ajouter(Filtres_Jour, "", {Chk_SENS = Coche("Chk_SENS", "Masquer les Séances sans Enseignants")});
    Ajouter(Filtres_Jour, "", {Chk_Nom_Classes = Coche("Chk_Nom_Classes", "Masquer Nom des Classes")});
    Ajouter(Plan_Groupe, "", {Chk_Ens = Coche("Chk_Ens", "Afficher Enseignant", true)});
}

void PanneauOptions::Creer_Bilan()
{
    // What is typed here holds while the window is open: the settings of the school decide who is barred.
    Nbr_SemT2 = Nomme<QSpinBox>("Nbr_SemT2");
    Taux_PMT2 = Nomme<ChampReel>("Taux_PMT2");
    Taux_PMT2->setMaximum(999);
    Lire_Seuils();
    Apparence::Colorer(Nbr_SemT2, QPalette::Text, Couleurs::Fond_Rouge);
    Apparence::Colorer(Taux_PMT2, QPalette::Text, Couleurs::Fond_Vert);

    Ajouter(Option::Seuils, "Frm_Aff_Mat", {Radio("Option5", "Réduit", true), Option4 = Radio("Option4", "Normal")});
    Ajouter(Option::Seuils, "Label12", {Nbr_SemT2, Apparence::Etiquette("Label11", "Séan:", Taux_PMT2), Taux_PMT2});
}

void PanneauOptions::Creer_Tournee()
{
    Ajouter(Option::Tournee, "", {Chk_Tous = Coche("Chk_Tous", "Tous"), ChK_Mail = Coche("ChK_Mail", "Avec EMail")});
    Ajouter(Option::Adresse, "Lab_Adresse", {Adresse = Nomme<QLineEdit>("Adresse")});
    Adresse->setLayoutDirection(Qt::LeftToRight);
}

// The lists that stay as they are for the whole run.
void PanneauOptions::Remplir_Choix()
{
    const QStringList matieres = Noms_Matieres(contexte);
    for (const char* choix : choix_enseignants)
        Combo4->addItem(Traduit(choix));
    Combo4Bis->addItem({});
    for (QComboBox* liste : {Combo4, Combo4Bis, Combo17})
        Ajouter_Noms(liste, contexte, matieres, Noms::Matiere);

    for (const char* choix : choix_matieres)
        Combo3->addItem(Traduit(choix));
    for (const Destinataire& enseignant : Remplir_Enseignants(contexte, {}, {}))
        Ajouter_Noms(Combo3, contexte, {enseignant.Nom}, Noms::Enseignant);

    Combo5->addItem(Traduit("Tout"));
    for (const Ligne& grade : contexte.base.Lire("SELECT `Titre`, `TitreL` FROM `Grade` ORDER BY `Titre`"))
        Combo5->addItem('(' + grade.Texte("Titre") + ") " + Traduit(grade.Texte("TitreL")), grade.Texte("Titre"));

    Combo8->addItem(Traduit("Tout Type"), 0);
    const TypesSeance types = TypesSeance::Lire(contexte.base).Traduits();
    for (int numero = 1; numero <= dernier_type; ++numero) {
        if (types[numero].nom.isEmpty())
            continue;
        Combo8->addItem(types[numero].nom, numero);
        Combo15->addItem(types[numero].libelle, numero);
    }

    Combo16->addItems({Traduit("Selon Catégorie"), Traduit("Selon Département")});
    for (const QString& code : Codes_Departements(contexte))
        Cb_Dep2->addItem(Nom_Departement(contexte, code), code);
    CbZone->addItem("TZ");
    for (int zone = 0; zone < zones; ++zone)
        CbZone->addItem(QString::number(zone), zone);
    for (const char* sorte : {"Semaine", "Mois", "Semestre", "Année", "Tout Temps", "Ce Jour"})
        CbNotes->addItem(Traduit(sorte));
}

void PanneauOptions::Relier_Controles()
{
    const auto actualiser = [this] { Actualiser(); };
    Relier(Combo4, &QComboBox::currentIndexChanged, this, actualiser);
    Relier(Combo16, &QComboBox::currentIndexChanged, this, actualiser);
    Relier(OptEtude, &QRadioButton::toggled, this, actualiser);
    Relier(Check2, &QCheckBox::toggled, this, actualiser);
    Relier(ChK_Mail, &QCheckBox::toggled, this, actualiser);
    Relier(Text1, &QDateEdit::dateChanged, this, [this] {
        Suivre_Date();
        Actualiser();
    });
    Relier(Combo3, &QComboBox::currentIndexChanged, this, [this](int rang) {
        Chk_MatOnly->setChecked(rang == ChoixMatieres::Non_Enseignees);
        Actualiser();
    });
    Relier(Combo10, &QComboBox::currentIndexChanged, this, [this] { Choisir_Entree(); });
    Relier(CbNotes, &QComboBox::activated, this, [this] { Fixer_Periode(); });   // also the same kind again, after another first day
}

void PanneauOptions::Choisir_Rapport(Code choisi)
{
    code = choisi;
    Chk_Absence->setChecked(true);
    Chk_Ratrapage->setChecked(true);
    if (const std::optional<SortePeriode> sorte = Periode_Imposee(code); sorte && CbNotes->currentIndex() != int(*sorte)) {
        CbNotes->setCurrentIndex(int(*sorte));
        Fixer_Periode();
    }
    Suivre_Date();
    contenu_combo11 = 0;   // the department may be another
    Remplir_Entrees();
    Choisir_Entree();
}

void PanneauOptions::Remplir_Entrees()
{
    const Fiche& fiche = Fiche_De(code);
    const QSignalBlocker silence(Combo10);
    Combo10->clear();
    if (fiche.liste == Liste::Classes_Ou_Toutes || fiche.liste == Liste::Plans)
        Combo10->addItem(Traduit("Toutes les Classes"));
    if (fiche.liste == Liste::Enseignants_Ou_Tous || fiche.liste == Liste::Plans)
        Combo10->addItem(Traduit("Tous les Enseignants"));
    if (fiche.liste == Liste::Plans)
        Combo10->addItem(Traduit("Groupe de Classes"));
    const Noms::Genre genre = fiche.Par_Enseignant() ? Noms::Enseignant : Noms::Classe;
    for (const Destinataire& entree : Entrees(contexte, Demandee())) {
        Combo10->addItem(contexte.noms.Traduire_Nom(entree.Nom, genre), entree.Nom);
        Combo10->setItemData(Combo10->count() - 1, entree.Email, role_adresse);
    }
    Lab_Entree->setText(Traduit("%1 :").arg(fiche.Par_Enseignant() ? Traduit("Enseignant") : Traduit("Classe")));
    Adresse->clear();
}

void PanneauOptions::Choisir_Entree()
{
    const Fiche& fiche = Fiche_De(code);
    if (fiche.Par_Enseignant())
        Adresse->setText(Combo10->currentData(role_adresse).toString());
    Combo12->clear();
    etudiants = fiche.Offre(Option::Etudiant) ? Remplir_Etudiants(contexte, Valeur(Combo10)) : std::vector<Etudiant>();
    for (const Etudiant& etudiant : etudiants)
        Combo12->addItem(etudiant.Nom + ' ' + etudiant.Prenom);
    Actualiser();
}

// The lessons of a day are those of its semester.
void PanneauOptions::Suivre_Date()
{
    if (Fiche_De(code).Offre(Option::Jour))
        generales.Suivre_Date(Text1->date());
}

void PanneauOptions::Fixer_Periode()
{
    const Demande demande = Demandee();
    if (Fiche_De(code).Offre(Option::Jour)) {
        const std::optional<Periode> semestre = Dates_Tranche(contexte, demande.Numero_Tranche);
        if (semestre
            && Calendrier::Periode_De(Calendrier::Tranches(contexte.base), Text1->date(), contexte.etablissement.Premier_Jour)
                != demande.Numero_Tranche)
            Text1->setDate(semestre->debut);
        return;
    }
    const Periode periode = Dates_Periode(contexte, demande.sorte, demande.periode, demande.Numero_Tranche);
    Text1->setDate(periode.debut);
    Text2->setDate(periode.fin);
}

void PanneauOptions::Actualiser()
{
    const Textes& textes = contexte.textes;
    const Demande demande = Demandee();
    const unsigned options = Options_Montrees(demande);
    if (const unsigned voulu = options & (Option::Categorie | Option::Classe); std::exchange(contenu_combo11, voulu) != voulu) {
        Combo11->clear();
        if (voulu == Option::Classe) {
            Combo11->addItem(Traduit("Toutes les Classes"));
            Ajouter_Noms(Combo11, contexte, Remplir_Classes(contexte, demande.generales.departement), Noms::Classe);
        } else if (voulu == Option::Categorie) {
            Ajouter_Noms(Combo11, contexte, Remplir_Categories(contexte, demande.generales.departement), Noms::Categorie);
        }
        Lab_Groupe->setText(Traduit("%1 :").arg(voulu == Option::Classe ? Traduit("Classe") : Traduit("Groupe de Classes")));
    }

    Option1->setEnabled(Check2->isChecked());
    Option2->setEnabled(Check2->isChecked());
    Lab_Debut->setText(options & Option::Jour ? Traduit("%1 :").arg(Traduit("Date")) : Traduit("Du :"));
    Cjour->setText(options & Option::Jour ? Nom_Du_Jour(Text1->date(), textes.langue) : QString());
    for (size_t rang = 0; rang < options_rangees.size(); ++rang)
        rangees->setRowVisible(int(rang), options & options_rangees[rang]);
    rangees->setRowVisible(Sans_Option, options == 0);
}

// Which teachers, which subjects, which plan.
void PanneauOptions::Lire_Choix(Demande& demande) const
{
    ChoixEnseignants& enseignants = demande.enseignants;
    enseignants.lesquels = ChoixEnseignants::Lesquels(std::min<int>(Combo4->currentIndex(), ChoixEnseignants::De_Matiere));
    enseignants.nom = Valeur(enseignants.lesquels == ChoixEnseignants::De_Matiere ? Combo4 : Combo11);
    enseignants.masculin = Check2->isChecked() ? std::optional(Option2->isChecked()) : std::nullopt;
    enseignants.Seances_Groupees = CheckG->isChecked();

    ChoixMatieres& matieres = demande.matieres;
    matieres.lesquelles = ChoixMatieres::Lesquelles(std::min<int>(Combo3->currentIndex(), ChoixMatieres::D_Enseignant));
    matieres.nom = Valeur(matieres.lesquelles == ChoixMatieres::D_Enseignant ? Combo3
            : matieres.lesquelles == ChoixMatieres::Une_Matiere              ? Combo17
                                                                             : Combo11);
    matieres.type = Combo8->currentData().toInt();
    matieres.Noms_Seuls = Chk_MatOnly->isChecked();
    matieres.type_distribue = Combo15->currentData().toInt();
    matieres.selon_departement = Combo16->currentIndex() == 1 ? std::optional(Valeur(Cb_Dep2)) : std::nullopt;
    matieres.source = OptEtude->isChecked() ? ChoixMatieres::Plan_Etudes
        : OptMatiere->isChecked()           ? ChoixMatieres::Table_Matieres
                                            : ChoixMatieres::Emplois;

    demande.jour.zone = CbZone->currentIndex() > 0 ? std::optional(CbZone->currentData().toInt()) : std::nullopt;
    demande.jour.Masquer_Sans_Enseignant = Chk_SENS->isChecked();
    demande.jour.Masquer_Classes = Chk_Nom_Classes->isChecked();
    demande.jour.Par_Salle = Check3->isChecked();

    const auto plan = ChoixSemaine::Lesquelles(std::clamp<int>(Combo10->currentIndex(), 0, ChoixSemaine::De_Classe));
    demande.semaine = {plan, Valeur(Combo10)};
    if (plan == ChoixSemaine::De_Categorie)
        demande.semaine = {plan, Valeur(Combo11), matieres.type, Valeur(Combo4Bis), Chk_Ens->isChecked()};
}

// A box that the report does not show has no say in it.
Demande PanneauOptions::Demandee() const
{
    const Fiche& fiche = Fiche_De(code);
    Demande demande{.code = code,
        .nom = Valeur(Combo10),
        .grade = Valeur(Combo5),
        .periode = {Text1->date(), Text2->date()},
        .sorte = SortePeriode(CbNotes->currentIndex()),
        .Supplementaires = ChK_Pos->isChecked(),
        .Absences = Chk_Absence->isChecked(),
        .Rattrapages = Chk_Ratrapage->isChecked(),
        .DS = Chk_Ds->isChecked() || !fiche.Offre(Option::Cases_Absences),
        .Condense = Chk_Condense->isChecked() || !fiche.Offre(Option::Condense),
        .etudiant = Combo12->currentIndex() < 0 ? Etudiant() : etudiants.at(size_t(Combo12->currentIndex())),
        .bilan
        = {.classe = {}, .Nbr_Semaines2 = Nbr_SemT2->value(), .Taux_PM2 = Taux_PMT2->value(), .Noms_Matieres = Option4->isChecked()}};
    generales.Lire(demande);
    Lire_Choix(demande);
    demande.acheminement.Avec_EMail = ChK_Mail->isChecked() && fiche.Offre(Option::Tournee);
    demande.acheminement.adresse = Adresse->text();
    return demande;
}

bool PanneauOptions::Pour_Tous() const
{
    return Chk_Tous->isChecked() && Fiche_De(code).Offre(Option::Tournee);
}

void PanneauOptions::Lire_Seuils()
{
    const auto suivre = [](auto* champ, auto& lu, auto present) {
        if (champ->value() != lu)
            return;
        champ->setValue(present);
        lu = champ->value();
    };
    suivre(Nbr_SemT2, semaines_lues, contexte.reglages.Lire(Cles::Nbr_Semaines));
    suivre(Taux_PMT2, taux_lu, Lire_Taux(contexte.reglages, Cles::Taux_PM));
}

void PanneauOptions::Enregistrer()
{
    if (Chk_Condense->isChecked() != condense_lu)
        contexte.reglages.Ecrire(Cles::Ecriture_Condense, int(Chk_Condense->isChecked()));
}
}
