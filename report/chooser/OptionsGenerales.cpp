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
    : contexte(contexte), choix_semestre(Nomme<QComboBox>("Combo9")), choix_departement(Nomme<QComboBox>("Combo2")),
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
    toute_l_annee = cocher("Check1", "Toute l'Année", true, choix_semestre);
    du_departement = cocher("Chk_Dep", "Au Département", false, choix_departement);
    par_groupe_de_classes = cocher("Chk_Gr", "Gr. Classe", true);
    grouper_seances = cocher("Chk_Group", "Grouper", true);
    grouper("Presentation");
    entete_francais = cocher("ChK_Fr", "Entête en Français", true);
    entete_arabe = cocher("ChK_Ar", "Entête en Arabe", true);
    logo_republique = cocher("Chk_Rep", "Logo Repub.", false);
    par_defaut = cocher("Chk_Def", "Affichage par Défaut", true);
    double_hauteur = cocher("Chk_Double", "Double Hauteur", double_initial);
    grouper("Acheminement");
    impression_automatique = cocher("Chk_Auto", "Impression automatique", false);
    en_pdf = cocher("Chk_PDF", "Imprimer en PDF", contexte.reglages.Lire(Remise::Choix_Fichier));
    connect(en_pdf, &QCheckBox::toggled, this, [&contexte](bool oui) { contexte.reglages.Ecrire(Remise::Choix_Fichier, oui); });

    Remplir_Listes();
    semestre_initial = choix_semestre->currentIndex();
    Garder_Place(choix_semestre);
    choix_semestre->hide();
    choix_departement->setEnabled(false);
    du_departement->setEnabled(choix_departement->count() > 0);
    connect(toute_l_annee, &QCheckBox::toggled, choix_semestre, &QWidget::setHidden);
    connect(choix_semestre, &QComboBox::currentIndexChanged, this, &OptionsGenerales::Tranche_Changee);
    connect(du_departement, &QCheckBox::toggled, choix_departement, &QWidget::setEnabled);
    connect(du_departement, &QCheckBox::toggled, this, &OptionsGenerales::Departement_Change);
    connect(choix_departement, &QComboBox::currentIndexChanged, this, &OptionsGenerales::Departement_Change);
}

void OptionsGenerales::Remplir_Listes()
{
    const int derniere = contexte.reglages.Lire(Cles::Tranche);
    for (const Calendrier::Tranche& tranche : Calendrier::Tranches(contexte.base)) {
        choix_semestre->addItem(tranche.Nom_Montre(contexte.textes.langue), tranche.Ident);
        if (tranche.Ident == derniere)
            choix_semestre->setCurrentIndex(choix_semestre->count() - 1);
    }

    for (const QString& code : Codes_Departements(contexte))
        choix_departement->addItem(Nom_Departement(contexte, code), code);
}

void OptionsGenerales::Lire(Demande& demande) const
{
    demande.Numero_Tranche = choix_semestre->currentData().toInt();
    demande.tranche = choix_semestre->currentText();
    demande.generales = {.Tranche_Choisie = toute_l_annee->isChecked() ? 0 : demande.Numero_Tranche,
        .departement = du_departement->isChecked() ? std::optional(choix_departement->currentData().toString().trimmed()) : std::nullopt,
        .Grouper = grouper_seances->isChecked(),
        .Par_Categorie = par_groupe_de_classes->isChecked()};
    demande.presentation = {.Embleme = logo_republique->isChecked(),
        .Entete_Francais = entete_francais->isChecked(),
        .Entete_Arabe = entete_arabe->isChecked(),
        .Double_Hauteur = double_hauteur->isChecked(),
        .Par_Defaut = par_defaut->isChecked()};
    demande.acheminement.Auto_Impression = impression_automatique->isChecked();
    demande.acheminement.En_PDF = en_pdf->isChecked();
}

void OptionsGenerales::Commencer(bool un_semestre)
{
    const QSignalBlocker silence(this);
    toute_l_annee->setChecked(!un_semestre);
    choix_semestre->setCurrentIndex(semestre_initial);
}

void OptionsGenerales::Suivre_Date(const QDate& jour)
{
    const QSignalBlocker silence(this);   // the date is not to follow in its turn
    if (const int rang
        = choix_semestre->findData(Calendrier::Periode_De(Calendrier::Tranches(contexte.base), jour, contexte.etablissement.Premier_Jour));
        rang >= 0)
        choix_semestre->setCurrentIndex(rang);
}

void OptionsGenerales::Relire_Sortie()
{
    en_pdf->setChecked(contexte.reglages.Lire(Remise::Choix_Fichier));
}

void OptionsGenerales::Enregistrer()
{
    if (double_hauteur->isChecked() != double_initial)
        contexte.reglages.Ecrire(Cles::Ecriture_DoubleH, int(double_hauteur->isChecked()));
}
}
