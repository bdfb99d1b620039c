#include "tools/distribution/FrRepart.h"

#include "common/school/NomsArabes.h"
#include "common/tables/Domaine.h"
#include "controls/forms/Conseils.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/forms/Tableau.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "tools/distribution/Dialogues.h"
#include "tools/distribution/FrmSpec.h"
#include "tools/distribution/GrilleMarques.h"

#include <QCheckBox>
#include <QCloseEvent>
#include <QComboBox>
#include <QHBoxLayout>
#include <QScreen>
#include <QVBoxLayout>

namespace Distribution
{
namespace
{
constexpr int matiere_au_depart = 3;   // entry of the list
constexpr int largeur_charge = 76;
}

FrRepart::FrRepart(Contexte& contexte) : contexte(contexte), partage(contexte.base)
{
    QWidget* FHoraire = Construire_Grille();
    auto* tout = new QVBoxLayout(this);
    tout->addLayout(Construire_Choix());
    tout->addWidget(FHoraire, 1);
    tout->addLayout(Construire_Commandes());

    choix_matiere->addItem({}, QString());
    for (const Intitule& matiere : Lire_Intitules(contexte.base, "Matière"))
        choix_matiere->addItem(contexte.noms.Nom_Offert(matiere.nom, Noms::Matiere), matiere.nom);
    Choisir(choix_matiere->itemData(std::min(matiere_au_depart, choix_matiere->count() - 1)).toString(), 0);
    grille->cases->setFocus();
    resize(screen()->availableSize().width(), std::max(screen()->size().height() - 240, minimumSizeHint().height()));
    move(screen()->availableGeometry().center() - rect().center());
    Preparer(this, contexte, "FrRepart");
    Afficher_Etablissement(this, contexte);
}

QWidget* FrRepart::Construire_Grille()
{
    grille = new GrilleMarques(contexte);
    Relier(grille->cases, &Tableau::Activee, this, [this](int ligne, int colonne) { Basculer(ligne, colonne); });
    heures = new Tableau("Flex2",
        {{.titre = Traduit("Affectées"), .largeur = largeur_charge, .alignement = Qt::AlignCenter},
            {.titre = Traduit("Dues"), .largeur = Tableau::Reste, .alignement = Qt::AlignCenter}});
    heures->setFixedWidth(2 * largeur_charge);
    grille->Accoler(heures);
    QGroupBox* FHoraire = Cadres::Groupe("FHoraire", {});
    Cadres::Contenu(FHoraire)->addWidget(grille);
    return FHoraire;
}

QLayout* FrRepart::Construire_Choix()
{
    QLabel* Label2 = Cadres::Entete("Label2");
    choix_matiere = Nomme<QComboBox>("Cbcat");
    choix_module = Nomme<QComboBox>("Cb_Detail");
    voir_toutes_les_classes = Nomme<QCheckBox>("Chk_ttclasses");
    auto* Chk_Mono = Nomme<QCheckBox>("Chk_Mono");
    for (QComboBox* liste : {choix_matiere, choix_module}) {
        liste->setFixedWidth(190);
        liste->setMaxVisibleItems(20);
    }
    Relier(choix_matiere, &QComboBox::activated, this, [this] { Choisir(choix_matiere->currentData().toString(), 0); });
    const auto autres_classes = [this] { Choisir(partage.Choisi().matiere, choix_module->currentIndex()); };
    Relier(choix_module, &QComboBox::activated, this, autres_classes);
    Relier(voir_toutes_les_classes, &QCheckBox::clicked, this, autres_classes);
    connect(Chk_Mono, &QCheckBox::toggled, grille->cases, &Tableau::Titres_Monochromes);

    auto* Pict_Affichage = new QHBoxLayout;
    Pict_Affichage->addWidget(Label2);
    Pict_Affichage->addSpacing(2 * Apparence::Marge);
    Pict_Affichage->addWidget(Apparence::Etiquette("Label1", {}, choix_matiere));
    Pict_Affichage->addWidget(choix_matiere);
    Pict_Affichage->addWidget(choix_module);
    Pict_Affichage->addStretch();
    Pict_Affichage->addWidget(voir_toutes_les_classes);
    Pict_Affichage->addWidget(Chk_Mono);
    return Pict_Affichage;
}

QLayout* FrRepart::Construire_Commandes()
{
    auto* barre = new QHBoxLayout;
    const auto commande = [&](const QString& nom, const QString& icone, const std::function<void()>& acte) {
        KiFlaXP* bouton = Bouton_Relie(this, nom, icone, acte);
        barre->addWidget(bouton);
        return bouton;
    };
    commande("Command3", "enseignants", [this] { Ouvrir_Specialites(); });
    commande("Cmd_Ajout", "coller", [this] { Coller_Specialistes(false); });
    commande("Cmd_Rempl", "modifier", [this] { Coller_Specialistes(true); });
    barre->addStretch();
    commande("Command1", "supprimer", [this] {
        if (!Confirmer_Effacement(this, contexte.base, partage.Rangees().size()))
            return;
        partage.Effacer_Grille();
        Montrer_Lignes();
    });
    barre->addSpacing(Apparence::Marge);
    commande("Command6", "valider", [this] {
        partage.Enregistrer();
        Afficher_Message(Traduit("La répartition est enregistrée."));
    })->Confirmer();
    commande("Command2", "annuler", [this] {
        if (!partage.En_Attente() || Confirmer_Annulation(this))
            Charger(Partage::Choix(partage.Choisi()));
    });
    return barre;
}

void FrRepart::closeEvent(QCloseEvent* evenement)
{
    evenement->setAccepted(Quitter_Les_Marques(this, partage.En_Attente(), [this] { partage.Enregistrer(); }));
}

// Whatever happens, the lists tell what the grid holds.
void FrRepart::Choisir(const QString& matiere, int detail)
{
    const std::vector<Intitule> details = Charger_Details(contexte.base, matiere);
    const Partage::Choix choix{
        .matiere = matiere,
        .module = details.empty() ? matiere : details.at(size_t(std::clamp(detail, 0, int(details.size()) - 1))).nom,
        .toutes_les_classes = voir_toutes_les_classes->isChecked(),
    };
    if (Quitter_Les_Marques(this, partage.En_Attente(), [this] { partage.Enregistrer(); }))
        Messages::Proteger(this, [&] { Charger(choix); });
    Montrer_Choix();
}

void FrRepart::Charger(const Partage::Choix& choix)
{
    partage.Charger(choix);
    grille->Dessiner_Titres(partage.Classes());
    Montrer_Lignes();
}

// What the grid lacks, and where it comes from.
QString FrRepart::Conseil() const
{
    if (choix_matiere->count() == 1)
        return Commencer_Par("Matières");
    if (partage.Choisi().matiere.isEmpty())
        return Traduit("Choisissez d'abord une matière.");
    if (partage.Classes().Nombre() == 0)
        return partage.Choisi().toutes_les_classes
            ? Commencer_Par("Classes")
            : Traduit("Aucun plan d'études n'a cette matière : ajoutez-la à un plan, ou cochez « Toutes les classes ».");
    return partage.Rangees().empty() ? Traduit("Aucun enseignant n'a cette matière pour spécialité : pressez « Choix des Spécialistes ».")
                                     : QString();
}

void FrRepart::Montrer_Choix()
{
    const Partage::Choix& choix = partage.Choisi();
    const Colonnes details(Charger_Details(contexte.base, choix.matiere));
    choix_matiere->setCurrentIndex(choix_matiere->findData(choix.matiere));
    Remplir(choix_module, details.Titres(contexte.textes.Mode_Arabe()));
    choix_module->setCurrentIndex(details.Trouver(choix.module));
    choix_module->setVisible(details.Nombre() > 0);
    voir_toutes_les_classes->setChecked(choix.toutes_les_classes);
}

QStringList FrRepart::Marques_De(size_t rang) const
{
    QStringList marques(partage.Classes().Nombre());
    for (const int colonne : partage.Rangees()[rang].marques)
        marques[colonne] = GrilleMarques::Coche;
    return marques;
}

void FrRepart::Montrer_Lignes()
{
    std::vector<QStringList> marques, charges;
    for (size_t rang = 0; rang < partage.Rangees().size(); ++rang) {
        marques.push_back(Marques_De(rang));
        charges.push_back({Nombres::Montrer(partage.Charge_Affectee(rang)), Nombres::Montrer(partage.Rangees()[rang].Charge_Due)});
    }
    heures->Poser_Lignes(std::move(charges));
    grille->Poser_Lignes(partage.Enseignants(), std::move(marques));
    grille->cases->Conseiller(Conseil());
}

bool FrRepart::Exiger_Matiere()
{
    if (partage.Choisi().matiere.isEmpty())
        Afficher_Message(Traduit("Choisissez d'abord une matière."));
    return !partage.Choisi().matiere.isEmpty();
}

void FrRepart::Basculer(int ligne, int colonne)
{
    if (!Exiger_Matiere())
        return;
    partage.Basculer(size_t(ligne), colonne);
    grille->Poser_Ligne(ligne, Marques_De(size_t(ligne)));
    heures->Poser(ligne, 0, Nombres::Montrer(partage.Charge_Affectee(size_t(ligne))));
    const QStringList autres = partage.Autres_Enseignants(size_t(ligne), colonne);
    if (autres.isEmpty() || !partage.Rangees()[size_t(ligne)].marques.contains(colonne))
        return;
    NomsArabes noms;
    noms.Lire(contexte);
    Afficher_Message(Traduit("Cette classe reste aussi à : %1").arg(noms.Montrer(autres, Noms::Enseignant).join(", ")));
}

// A replacement renames the teachers of the grid whose principal speciality it is, line by line; lines past them are added.
void FrRepart::Coller_Specialistes(bool remplacer)
{
    const std::optional<NomsColles> colles = Exiger_Matiere() ? Lire_Noms_Colles(this) : std::nullopt;
    if (!colles)
        return;
    std::vector<Enseignant> remplaces = remplacer ? partage.Enseignants() : std::vector<Enseignant>();
    std::erase_if(remplaces, [&](const Enseignant& e) { return !Base::Egaux(e.specialite, partage.Choisi().matiere); });
    const std::vector<Renommage> renommages = Renommages(colles->noms, remplaces);
    QStringList autres = colles->noms.mid(qsizetype(remplaces.size()));
    NomsArabes noms;
    noms.Lire(contexte);
    const Domaine connus(contexte.base, "Affectations", "Nom");
    for (QString& nom : autres) {
        nom = noms.Comprendre(nom, Noms::Enseignant);
        if (const QString sien = connus.Trouver(nom); !sien.isEmpty())   // "Dr Zouari" has his record
            nom = sien;
    }
    if (!Confirmer_Renommages(this, contexte.base, renommages)
        || !Confirmer_Specialistes(this, contexte.base, autres, choix_matiere->currentText()))
        return;
    partage.Coller_Specialistes(renommages, autres);
    Montrer_Lignes();
    Dire_Collage(this, colles->remarques);
}

// That window may rename teachers and change their subject.
void FrRepart::Ouvrir_Specialites()
{
    FrmSpec(contexte, this).exec();
    partage.Relire_Enseignants();
    Montrer_Lignes();
}
}
