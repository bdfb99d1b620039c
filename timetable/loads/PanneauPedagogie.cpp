#include "timetable/loads/PanneauPedagogie.h"

#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "timetable/loads/GrillePedagogie.h"
#include "timetable/loads/TextesCharge.h"
#include "timetable/window/PanneauChoix.h"
#include "timetable/window/Pupitre.h"

#include <QBoxLayout>
#include <QComboBox>
#include <QHideEvent>
#include <QLabel>
#include <QLineEdit>
#include <QToolButton>

namespace
{
double Supplement_Type(const Supplements& supplements, int type, int tranche)
{
    double somme = 0;
    for (const Supplement& supplement : supplements)
        if (supplement.type == type && supplement.Vaut_En(tranche))
            somme += supplement.charge;
    return somme;
}

int Premier_Type(const Supplements& supplements, int tranche)
{
    for (int type = 1; type <= TypesSeance::nombre; ++type)
        if (Supplement_Type(supplements, type, tranche) != 0)
            return type;
    return 1;
}

// Pale, so that the red of lectures is not taken for a warning.
QColor Fond(const TypeSeance& type)
{
    const auto palir = [](int canal) { return (canal + 2 * 255) / 3; };
    return {palir(qRed(type.couleur2)), palir(qGreen(type.couleur2)), palir(qBlue(type.couleur2))};
}
}

PanneauPedagogie::PanneauPedagogie(Pupitre& pupitre)
    : pupitre(pupitre), grille(new GrillePedagogie(pupitre.contexte, &pupitre.fenetre)), charge_du_type(Nomme<QLineEdit>("ChT_Sup", "0")),
      choix_type(Nomme<QComboBox>("CbNat")), equivalent(Nomme<QLabel>("Lab44", "0")),
      titre_total(Nomme<QLabel>("Label24", "Supplémentaire")), total(Nomme<QLabel>("Label44", "0"))
{
    Construire();
    pupitre.clavier.Laisser(grille);
    Relier(choix_type, &QComboBox::activated, &pupitre.fenetre, [this] {
        const bool ouverte = grille->isVisible();
        const int voulu = choix_type->currentData().toInt(), type = grille->Regler() ? voulu : grille->Choix().type;
        choix_type->setCurrentIndex(choix_type->findData(type));   // a save has filled the list anew
        Choisir_Type();
        if (ouverte && type == voulu)
            Ouvrir_Grille();
    });
    connect(grille, &GrillePedagogie::Enregistree, this, [&pupitre] {
        emit pupitre.Raf_Memoire();
        emit pupitre.Enregistre();
    });
    // What is stored here could not be shown while the week holds edits.
    connect(&pupitre, &Pupitre::Verrou_Change, this, [this](bool verrou) {
        setEnabled(!verrou);
        grille->setEnabled(!verrou);
    });
}

void PanneauPedagogie::Construire()
{
    QToolButton* etendre = Bouton_Plat("Imgdob", "bas", "Etendre l'aperçu");
    QToolButton* restreindre = Bouton_Plat("Imupa", "haut", "Restreindre l'aperçu");
    Relier(etendre, &QToolButton::clicked, &pupitre.fenetre, [this] {
        if (!grille->isVisible())
            Ouvrir_Grille();
    });
    Relier(restreindre, &QToolButton::clicked, &pupitre.fenetre, [this] {
        if (grille->Regler())
            grille->hide();
    });
    for (QWidget* controle : std::initializer_list<QWidget*>{etendre, restreindre, charge_du_type, choix_type})
        controle->setEnabled(pupitre.contexte.Locale);
    charge_du_type->setReadOnly(true);
    charge_du_type->setFocusPolicy(Qt::NoFocus);
    charge_du_type->setAlignment(Qt::AlignCenter);
    charge_du_type->setFixedWidth(42);
    choix_type->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    choix_type->setMinimumContentsLength(2);
    titre_total->setForegroundRole(Apparence::Role_Doux);
    for (QLabel* petit : {equivalent, titre_total, total})
        petit->setFont(Apparence::Police(10, petit == titre_total ? QFont::Normal : QFont::DemiBold));
    titre_total->setMinimumWidth(1);
    equivalent->setMaximumWidth(60);

    auto* lignes = new QVBoxLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(2);
    lignes->addLayout(Cote_A_Cote({Apparence::Titre("Frame8", "Pédagogie :"), etendre, restreindre}, 0));
    lignes->addLayout(Cote_A_Cote({charge_du_type, choix_type, equivalent}, 1));
    lignes->addLayout(Cote_A_Cote({titre_total, total}, 0));
}

Pedagogie::Choix PanneauPedagogie::Choix() const
{
    return {montre.nom, choix_type->currentData().toInt(), pupitre.emploi.vue.tranche};
}

void PanneauPedagogie::Afficher_Charge_Pedagogie(const DossierCharge& dossier, const ChargeImprimee& cadre)
{
    const int tranche = pupitre.emploi.vue.tranche;
    montre = dossier;
    titre_total->setText(Traduit(cadre.Toute_Annee ? "Supplémentaire An." : "Supplémentaire Sem."));
    total->setText(cadre.Pedagogique);

    // The week is also drawn again when another station has stored something: that must not take away what is being typed.
    if (grille->isVisible() && grille->Choix() == Choix())
        return Choisir_Type();
    grille->Ranger();
    choix_type->clear();
    for (int type = 1; type <= dossier.types.Nombre_Lus(); ++type)
        if (!dossier.types[type].nom.isEmpty() || Supplement_Type(dossier.supplements, type, tranche) != 0)
            choix_type->addItem(Traduit(dossier.types[type].nom), type);
    choix_type->setCurrentIndex(std::max(0, choix_type->findData(Premier_Type(dossier.supplements, tranche))));
    Choisir_Type();
}

void PanneauPedagogie::Choisir_Type()
{
    const TextesCharge textes(pupitre.contexte);
    const Pedagogie::Choix choix = Choix();
    const QColor fond = Fond(montre.types[choix.type]);
    Apparence::Colorer(choix_type, QPalette::Base, fond);
    Apparence::Colorer(charge_du_type, QPalette::Base, fond);
    equivalent->setText(textes.Heures(Arrondir_Decimales(montre.bareme.Equivalent(choix.type), 2), "/"));
    charge_du_type->setText(textes.Nombre(Supplement_Type(montre.supplements, choix.type, choix.tranche)));
}

void PanneauPedagogie::Ouvrir_Grille()
{
    const Pedagogie::Choix choix = Choix();
    if (choix.enseignant.isEmpty() || choix.type == 0)
        return;
    grille->Ouvrir(choix, pupitre.choix.Noms(), Fond(montre.types[choix.type]));

    // Under this section and wholly in the window; where there is no room for that, over it.
    const QWidget& fenetre = pupitre.fenetre;
    const QRect section(mapTo(&fenetre, QPoint()), size());
    const int gauche = std::clamp(section.right() - grille->width(), 0, std::max(0, fenetre.width() - grille->width()));
    const bool dessous = section.bottom() + Apparence::Pas + grille->height() <= fenetre.height();
    grille->move(gauche, dessous ? section.bottom() + Apparence::Pas : std::max(0, section.top() - Apparence::Pas - grille->height()));
}

void PanneauPedagogie::hideEvent(QHideEvent* evenement)
{
    if (!evenement->spontaneous())
        grille->Ranger();
}
