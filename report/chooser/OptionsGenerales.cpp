#include "report/chooser/OptionsGenerales.h"

#include "common/output/Remise.h"
#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "controls/forms/Controles.h"
#include "report/main/Cles.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QComboBox>
#include <QGroupBox>

namespace Rapports
{
OptionsGenerales::OptionsGenerales(Contexte& contexte)
    : contexte(contexte), Combo9(Nomme<QComboBox>("Combo9")), Combo2(Nomme<QComboBox>("Combo2")),
      double_initial(contexte.reglages.Lire(Cles::Ecriture_DoubleH) != 0)
{
    auto* tout = new QVBoxLayout(this);
    tout->setContentsMargins(0, 0, 0, 0);
    QVBoxLayout* groupe = nullptr;
    const auto grouper = [&](const char* nom) {
        auto* cadre = Nomme<QGroupBox>(nom);
        tout->addWidget(cadre);
        groupe = new QVBoxLayout(cadre);
        groupe->setSpacing(2);
    };
    const auto cocher = [&](const char* nom, const char* texte, bool cochee, QComboBox* liste = nullptr) {
        auto* coche = Nomme<QCheckBox>(nom, texte);
        coche->setChecked(cochee);
        auto* ligne = new QHBoxLayout;
        ligne->addWidget(coche, 1);
        if (liste) {
            liste->setFixedWidth(130);
            ligne->addWidget(liste);
        }
        groupe->addLayout(ligne);
        return coche;
    };
    grouper("Portee");
    Check1 = cocher("Check1", "Toute l'Année", true, Combo9);
    Chk_Dep = cocher("Chk_Dep", "Au Département", false, Combo2);
    Chk_Gr = cocher("Chk_Gr", "Gr. Classe", true);
    Chk_Group = cocher("Chk_Group", "Grouper", true);
    grouper("Presentation");
    ChK_Fr = cocher("ChK_Fr", "Entête en Français", true);
    ChK_Ar = cocher("ChK_Ar", "Entête en Arabe", true);
    Chk_Rep = cocher("Chk_Rep", "Logo Repub.", false);
    Chk_Def = cocher("Chk_Def", "Affichage par Défaut", true);
    Chk_Double = cocher("Chk_Double", "Double Hauteur", double_initial);
    grouper("Acheminement");
    Chk_Auto = cocher("Chk_Auto", "Impression automatique", false);
    Chk_PDF = cocher("Chk_PDF", "Imprimer en PDF", contexte.reglages.Lire(Remise::Choix_Fichier));
    connect(Chk_PDF, &QCheckBox::toggled, this, [&contexte](bool oui) { contexte.reglages.Ecrire(Remise::Choix_Fichier, oui); });

    Remplir_Listes();
    Garder_Place(Combo9);
    Combo9->hide();
    Combo2->setEnabled(false);
    Chk_Dep->setEnabled(Combo2->count() > 0);
    connect(Check1, &QCheckBox::toggled, Combo9, &QWidget::setHidden);
    connect(Combo9, &QComboBox::currentIndexChanged, this, &OptionsGenerales::Tranche_Changee);
    connect(Chk_Dep, &QCheckBox::toggled, Combo2, &QWidget::setEnabled);
    connect(Chk_Dep, &QCheckBox::toggled, this, &OptionsGenerales::Departement_Change);
    connect(Combo2, &QComboBox::currentIndexChanged, this, &OptionsGenerales::Departement_Change);
}

void OptionsGenerales::Remplir_Listes()
{
    const int derniere = contexte.reglages.Lire(Cles::Tranche);
    for (const Calendrier::Tranche& tranche : Calendrier::Tranches(contexte.base)) {
        Combo9->addItem(tranche.Nom_Montre(contexte.textes.langue), tranche.Ident);
        if (tranche.Ident == derniere)
            Combo9->setCurrentIndex(Combo9->count() - 1);
    }

    for (const QString& code : Codes_Departements(contexte))
        Combo2->addItem(Nom_Departement(contexte, code), code);
}

void OptionsGenerales::Lire(Demande& demande) const
{
    demande.Numero_Tranche = Combo9->currentData().toInt();
    demande.tranche = Combo9->currentText();
    demande.generales = {.Tranche_Choisie = Check1->isChecked() ? 0 : demande.Numero_Tranche,
        .departement = Chk_Dep->isChecked() ? std::optional(Combo2->currentData().toString().trimmed()) : std::nullopt,
        .Grouper = Chk_Group->isChecked(),
        .Par_Categorie = Chk_Gr->isChecked()};
    demande.presentation = {.Embleme = Chk_Rep->isChecked(),
        .Entete_Francais = ChK_Fr->isChecked(),
        .Entete_Arabe = ChK_Ar->isChecked(),
        .Double_Hauteur = Chk_Double->isChecked(),
        .Par_Defaut = Chk_Def->isChecked()};
    demande.acheminement.Auto_Impression = Chk_Auto->isChecked();
    demande.acheminement.En_PDF = Chk_PDF->isChecked();
}

void OptionsGenerales::Choisir_Un_Semestre()
{
    Check1->setChecked(false);
}

void OptionsGenerales::Suivre_Date(const QDate& jour)
{
    const QSignalBlocker silence(this);   // the date is not to follow in its turn
    if (const int rang
        = Combo9->findData(Calendrier::Periode_De(Calendrier::Tranches(contexte.base), jour, contexte.etablissement.Premier_Jour));
        rang >= 0)
        Combo9->setCurrentIndex(rang);
}

void OptionsGenerales::Enregistrer()
{
    if (Chk_Double->isChecked() != double_initial)
        contexte.reglages.Ecrire(Cles::Ecriture_DoubleH, int(Chk_Double->isChecked()));
}
}
