#include "tools/distribution/FrmSpec.h"

#include "controls/forms/Conseils.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/forms/Tableau.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "tools/distribution/Dialogues.h"
#include "tools/distribution/GrilleMarques.h"

#include <QApplication>
#include <QCheckBox>
#include <QHBoxLayout>
#include <QScreen>
#include <QShortcut>
#include <QVBoxLayout>

namespace Distribution
{
FrmSpec::FrmSpec(Contexte& contexte, QWidget* parent)
    : QDialog(parent), contexte(contexte), competences(contexte.base), Texte_Principale(Traduit("SP"))
{
    QWidget* FHoraire = Construire_Grille();
    auto* tout = new QVBoxLayout(this);
    tout->addLayout(Construire_Entete());
    tout->addWidget(FHoraire, 1);
    tout->addLayout(Construire_Commandes());
    Charger(false);
    grille->cases->setFocus();
    resize(screen()->availableSize() - QSize(40, 80));
    Preparer(this, contexte, "FrmSpec");
    Afficher_Etablissement(this, contexte);
}

QWidget* FrmSpec::Construire_Grille()
{
    grille = new GrilleMarques(contexte);
    Relier(grille->cases, &Tableau::Activee, this, [this](int ligne, int colonne) { Basculer(ligne, colonne); });
    Relier(grille->noms_enseignants, &Tableau::Activee, this, [this](int ligne, int) {
        if (ligne == 0)
            Coller_Noms();
    });
    auto* supprimer = new QShortcut(Qt::Key_Delete, grille->cases);
    supprimer->setContext(Qt::WidgetShortcut);
    Relier(supprimer, &QShortcut::activated, this, [this] { Effacer_Ligne(); });
    QGroupBox* FHoraire = Cadres::Groupe("FHoraire", {});
    Cadres::Contenu(FHoraire)->addWidget(grille);
    return FHoraire;
}

QLayout* FrmSpec::Construire_Entete()
{
    QLabel* Label2 = Cadres::Entete("Label2");
    specialites_principales = Nomme<QCheckBox>("Chk_ttSpecialites");
    auto* Chk_Mono = Nomme<QCheckBox>("Chk_Mono");
    Relier(specialites_principales, &QCheckBox::clicked, this, [this](bool seules) { Choisir_Mode(seules); });
    connect(Chk_Mono, &QCheckBox::toggled, grille->cases, &Tableau::Titres_Monochromes);
    auto* Pict_Affichage = new QHBoxLayout;
    Pict_Affichage->addWidget(Label2);
    Pict_Affichage->addStretch();
    Pict_Affichage->addWidget(specialites_principales);
    Pict_Affichage->addWidget(Chk_Mono);
    return Pict_Affichage;
}

QLayout* FrmSpec::Construire_Commandes()
{
    QLabel* Lab_Spec = Apparence::Titre("Lab_Spec", Texte_Principale);
    Apparence::Colorer(Lab_Spec, Lab_Spec->foregroundRole(), Couleurs::Refus);
    KiFlaXP* Command6 = Bouton_Relie(this, "Command6", "valider", [this] { Enregistrer(); });
    Command6->Confirmer();
    KiFlaXP* Command1 = Bouton_Relie(this, "Command1", "supprimer", [this] {
        if (!Confirmer_Effacement(this, contexte.base, competences.Rangees().size()))
            return;
        competences.Effacer_Grille();
        Afficher_Specialites();
    });
    KiFlaXP* Command2 = Bouton_Relie(this, "Command2", "annuler", [this] {
        if (!competences.En_Attente() || Confirmer_Annulation(this))
            Charger(competences.Principales_Seules());
    });
    auto* barre = new QHBoxLayout;
    barre->addWidget(Lab_Spec);
    barre->addWidget(Nomme<QLabel>("Lab_specialite"));
    barre->addStretch();
    barre->addWidget(Command1);
    barre->addSpacing(Apparence::Marge);
    barre->addWidget(Command6);
    barre->addWidget(Command2);
    return barre;
}

void FrmSpec::reject()
{
    if (Quitter_Les_Marques())
        QDialog::reject();
}

bool FrmSpec::Quitter_Les_Marques()
{
    return Distribution::Quitter_Les_Marques(this, competences.En_Attente(), [this] { competences.Enregistrer_Specialites(); });
}

void FrmSpec::Choisir_Mode(bool principales_seules)
{
    if (Quitter_Les_Marques())
        Messages::Proteger(this, [&] { Charger(principales_seules); });
    specialites_principales->setChecked(competences.Principales_Seules());
}

void FrmSpec::Charger(bool principales_seules)
{
    competences.Charger_Specialites(principales_seules);
    grille->Dessiner_Titres(competences.Matieres());
    Afficher_Specialites();
}

QStringList FrmSpec::Marques_De(size_t rang) const
{
    QStringList textes(competences.Matieres().Nombre());
    for (int colonne = 0; const Competences::Marque marque : competences.Marques_De(rang)) {
        if (marque != Competences::Aucune)
            textes[colonne] = marque == Competences::Principale ? Texte_Principale : GrilleMarques::Coche;
        ++colonne;
    }
    return textes;
}

void FrmSpec::Afficher_Specialites()
{
    std::vector<QStringList> marques;
    for (size_t rang = 0; rang < competences.Rangees().size(); ++rang)
        marques.push_back(Marques_De(rang));
    grille->Poser_Lignes(competences.Enseignants(), std::move(marques));
    grille->cases->Conseiller(competences.Matieres().Nombre() == 0 ? Commencer_Par("Matières")
            : competences.Rangees().empty()                        ? Commencer_Par("Enseignants")
                                                                   : QString());
}

void FrmSpec::Basculer(int ligne, int colonne)
{
    competences.Basculer(size_t(ligne), colonne);
    grille->Poser_Ligne(ligne, Marques_De(size_t(ligne)));
}

void FrmSpec::Effacer_Ligne()
{
    const int ligne = grille->cases->Ligne_Courante();
    if (ligne < 0)
        return;
    competences.Effacer_Ligne(size_t(ligne));
    grille->Poser_Ligne(ligne, Marques_De(size_t(ligne)));
}

void FrmSpec::Enregistrer()
{
    {
        const Sablier sablier;
        competences.Enregistrer_Specialites();
    }
    QApplication::beep();
    Afficher_Message(Traduit("Les spécialités sont enregistrées."));
}

void FrmSpec::Coller_Noms()
{
    std::optional<NomsColles> colles = Lire_Noms_Colles(this);
    if (!colles)
        return;
    const std::vector<Renommage> renommages = Renommages(colles->noms, competences.Enseignants());
    if (!Confirmer_Renommages(this, contexte.base, renommages))
        return;
    competences.Coller_Noms(renommages);
    Afficher_Specialites();
    for (qsizetype rang = qsizetype(competences.Rangees().size()); rang < colles->noms.size(); ++rang)
        if (!colles->noms[rang].isEmpty())
            colles->remarques
                << Traduit("Ligne %1 : il n'y a plus d'enseignant pour « %2 ».").arg(QString::number(rang + 1), colles->noms[rang]);
    Dire_Collage(this, colles->remarques);
}
}
