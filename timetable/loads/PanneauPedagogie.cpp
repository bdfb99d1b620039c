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
    : pupitre(pupitre), grille(new GrillePedagogie(pupitre.contexte, &pupitre.fenetre)), ChT_Sup(Nomme<QLineEdit>("ChT_Sup", "0")),
      CbNat(Nomme<QComboBox>("CbNat")), Lab44(Nomme<QLabel>("Lab44", "0")), Label24(Nomme<QLabel>("Label24", "Supplémentaire")),
      Label44(Nomme<QLabel>("Label44", "0"))
{
    Construire();
    pupitre.clavier.Laisser(grille);
    Relier(CbNat, &QComboBox::activated, &pupitre.fenetre, [this] {
        const bool ouverte = grille->isVisible();
        const int voulu = CbNat->currentData().toInt(), type = grille->Regler() ? voulu : grille->Choix().type;
        CbNat->setCurrentIndex(CbNat->findData(type));   // a save has filled the list anew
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
    QToolButton* Imgdob = Bouton_Plat("Imgdob", "bas", "Etendre l'aperçu");
    QToolButton* Imupa = Bouton_Plat("Imupa", "haut", "Restreindre l'aperçu");
    Relier(Imgdob, &QToolButton::clicked, &pupitre.fenetre, [this] {
        if (!grille->isVisible())
            Ouvrir_Grille();
    });
    Relier(Imupa, &QToolButton::clicked, &pupitre.fenetre, [this] {
        if (grille->Regler())
            grille->hide();
    });
    for (QWidget* controle : std::initializer_list<QWidget*>{Imgdob, Imupa, ChT_Sup, CbNat})
        controle->setEnabled(pupitre.contexte.Locale);
    ChT_Sup->setReadOnly(true);
    ChT_Sup->setFocusPolicy(Qt::NoFocus);
    ChT_Sup->setAlignment(Qt::AlignCenter);
    ChT_Sup->setFixedWidth(42);
    CbNat->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    CbNat->setMinimumContentsLength(2);
    Label24->setForegroundRole(Apparence::Role_Doux);
    for (QLabel* petit : {Lab44, Label24, Label44})
        petit->setFont(Apparence::Police(10, petit == Label24 ? QFont::Normal : QFont::DemiBold));
    Label24->setMinimumWidth(1);
    Lab44->setMaximumWidth(60);

    auto* lignes = new QVBoxLayout(this);
    lignes->setContentsMargins(0, 0, 0, 0);
    lignes->setSpacing(2);
    lignes->addLayout(Cote_A_Cote({Apparence::Titre("Frame8", "Pédagogie :"), Imgdob, Imupa}, 0));
    lignes->addLayout(Cote_A_Cote({ChT_Sup, CbNat, Lab44}, 1));
    lignes->addLayout(Cote_A_Cote({Label24, Label44}, 0));
}

Pedagogie::Choix PanneauPedagogie::Choix() const
{
    return {montre.nom, CbNat->currentData().toInt(), pupitre.emploi.vue.tranche};
}

void PanneauPedagogie::Afficher_Charge_Pedagogie(const DossierCharge& dossier, const ChargeImprimee& cadre)
{
    const int tranche = pupitre.emploi.vue.tranche;
    montre = dossier;
    Label24->setText(Traduit(cadre.Toute_Annee ? "Supplémentaire An." : "Supplémentaire Sem."));
    Label44->setText(cadre.Pedagogique);

    // The week is also drawn again when another station has stored something: that must not take away what is being typed.
    if (grille->isVisible() && grille->Choix() == Choix())
        return Choisir_Type();
    grille->Ranger();
    CbNat->clear();
    for (int type = 1; type <= dossier.types.Nombre_Lus(); ++type)
        if (!dossier.types[type].nom.isEmpty() || Supplement_Type(dossier.supplements, type, tranche) != 0)
            CbNat->addItem(Traduit(dossier.types[type].nom), type);
    CbNat->setCurrentIndex(std::max(0, CbNat->findData(Premier_Type(dossier.supplements, tranche))));
    Choisir_Type();
}

void PanneauPedagogie::Choisir_Type()
{
    const TextesCharge textes(pupitre.contexte);
    const Pedagogie::Choix choix = Choix();
    const QColor fond = Fond(montre.types[choix.type]);
    Apparence::Colorer(CbNat, QPalette::Base, fond);
    Apparence::Colorer(ChT_Sup, QPalette::Base, fond);
    Lab44->setText(textes.Heures(Arrondir_Decimales(montre.bareme.Equivalent(choix.type), 2), "/"));
    ChT_Sup->setText(textes.Nombre(Supplement_Type(montre.supplements, choix.type, choix.tranche)));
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
