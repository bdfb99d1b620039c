#include "timetable/window/Frm_Selection.h"

#include "common/look/Couleurs.h"
#include "common/school/Annuaire.h"
#include "common/school/LegendesFiche.h"
#include "common/sessions/TypesSeance.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "controls/forms/Controles.h"
#include "platform/Traduction.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QComboBox>
#include <QGroupBox>
#include <QLabel>

Frm_Selection::Frm_Selection(const Contexte& contexte, const FiltreEnseignants& depart, QWidget* parent)
    : QDialog(parent), contexte(contexte), filtre(depart)
{
    setObjectName("Frm_Selection");
    setWindowTitle("Etendre la Sélection");

    choix_grade = Nomme<QComboBox>("CbGrade");
    choix_grade->addItem(Traduit("Tout"), "");
    for (const Ligne& grade : contexte.base.Lire("SELECT `Titre`, `TitreL` FROM `Grade` ORDER BY rowid"))
        choix_grade->addItem(Traduit(grade.Texte(grade.Texte(1).isEmpty() ? 0 : 1)), grade.Texte(0));
    choix_statut = Nomme<QComboBox>("CbStatut");
    choix_statut->addItem(Traduit("Tout"), "");
    for (const QString& statut : statuts_enseignant)
        choix_statut->addItem(Nom_Statut(statut), statut);

    auto* valider = new KiFlaXP("Command1", "Valider", "valider");
    valider->Confirmer();
    Relier(valider, &KiFlaXP::clicked, this, [this] { Valider(); });

    auto* droite = new QVBoxLayout;
    droite->addWidget(Cadre("Frame1", "Grade", choix_grade));
    droite->addWidget(Cadre("Frame2", "Statut", choix_statut));
    droite->addStretch();
    droite->addWidget(valider, 0, Qt::AlignTrailing);
    auto* tout = new QHBoxLayout(this);
    tout->setSizeConstraint(QLayout::SetFixedSize);
    tout->addWidget(Types());
    tout->addLayout(droite);
    Strings::Traduire_Feuille(contexte, this);
    choix_grade->setFocus();
}

QWidget* Frm_Selection::Cadre(const QString& nom, const QString& titre, QComboBox* choix)
{
    auto* cadre = Nomme<QGroupBox>(nom, titre);
    choix->setMinimumWidth(180);
    auto* contenu = new QVBoxLayout(cadre);
    contenu->addWidget(choix);
    return cadre;
}

QWidget* Frm_Selection::Types()
{
    auto* cadre = Nomme<QGroupBox>("Frame7", "Types de Séances");
    auto* grille = new QGridLayout(cadre);
    const TypesSeance types = TypesSeance::Lire(contexte.base).Traduits();
    for (int i = 0; i < TypesSeance::nombre; ++i) {
        const TypeSeance& type = types[i + 1];
        auto* couleur = Nomme<QLabel>(Nom_Element("Picture1", i));
        couleur->setPixmap(Apparence::Pastille(type.couleur));
        auto* court = Nomme<QLabel>(Nom_Element("Text15", i), type.nom);
        court->setAlignment(Qt::AlignCenter);
        court->setAutoFillBackground(true);
        court->setMinimumSize(44, 20);
        Apparence::Colorer(court, QPalette::Window, type.couleur2);
        Apparence::Colorer(court, QPalette::WindowText, Couleurs::Lisible(Couleurs::Encre, type.couleur2));
        types_voulus[size_t(i)]
            = Nomme<QCheckBox>(Nom_Element("Chk_Type", i), type.libelle.isEmpty() ? QString::number(i + 1) : type.libelle);
        types_voulus[size_t(i)]->setChecked(true);
        grille->addWidget(couleur, i, 0);
        grille->addWidget(court, i, 1);
        grille->addWidget(types_voulus[size_t(i)], i, 2);
    }
    auto* boutons = new QHBoxLayout;
    for (const auto& [nom, texte, oui] : {std::tuple{"Command3", "Sélec. Tout", true}, {"Command4", "Désélec. Tout", false}}) {
        auto* bouton = new KiFlaXP(nom, texte);
        Apparence::Hauteur_Champs(bouton, 26);
        connect(bouton, &KiFlaXP::clicked, this, [this, oui] { Cocher(oui); });
        boutons->addWidget(bouton);
    }
    grille->addLayout(boutons, TypesSeance::nombre, 0, 1, 3);
    return cadre;
}

void Frm_Selection::Cocher(bool oui)
{
    for (QCheckBox* type : types_voulus)
        type->setChecked(oui);
}

void Frm_Selection::Valider()
{
    filtre.grade = choix_grade->currentData().toString();
    filtre.statut = choix_statut->currentData().toString();
    filtre.types.clear();
    for (int i = 0; i < TypesSeance::nombre; ++i)
        if (types_voulus[size_t(i)]->isChecked())
            filtre.types.push_back(i + 1);
    if (filtre.types.size() == types_voulus.size())
        filtre.types.clear();
    noms = filtre.Chercher(contexte.base);
    accept();
}
