#include "tools/leave/FrmColorier.h"

#include "common/run/Droits.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "tools/leave/Moi.h"

#include <QCheckBox>
#include <QColorDialog>
#include <QGridLayout>
#include <QLabel>
#include <QMouseEvent>
#include <QSlider>
#include <QToolTip>

namespace Conges
{
namespace
{
constexpr int jours_echantillon = 9, jour_de_conge = 2, dimanche = 7;

// By Aspect::Couleur.
constexpr const char* bulles[] = {"Couleur du nom des Dimanches", "Couleur des noms des Jours", "Couleurs des Jours",
    "Couleur des Dimanches", "Couleur des Jours Fériés"};

// A month that begins on a Monday.
Mois Echantillon()
{
    Mois mois;
    mois.Value = QDate(2001, 1, 1);
    mois.Textes_Jours[jour_de_conge] = " ";
    mois.marques[jour_de_conge] = true;
    mois.rentree = 4;
    return mois;
}
}

FrmColorier::FrmColorier(const Contexte& contexte, const Aspect& aspect, QWidget* parent)
    : QDialog(parent), contexte(contexte), aspect(aspect),
      mois_essai(new Moi("Picture3", contexte.textes.langue, jours_echantillon)), cochees{Nomme<QCheckBox>("Check1"),
                                                                                      Nomme<QCheckBox>("Check2")}
{
    this->aspect.repos = dimanche;
    mois_essai->Afficher_Mois(Echantillon());
    mois_essai->Configurer_Mois(this->aspect);
    mois_essai->setFixedSize(36 * jours_echantillon, 52);
    mois_essai->setCursor(Qt::PointingHandCursor);
    mois_essai->installEventFilter(this);
    auto* echantillon = new QGridLayout;
    echantillon->setVerticalSpacing(0);
    echantillon->addWidget(mois_essai, 0, 0, 2, 1);
    for (int rangee = 0; QCheckBox * boite : cochees) {
        boite->setChecked(true);
        echantillon->addWidget(boite, rangee++, 1);
    }

    auto* tout = new QVBoxLayout(this);
    tout->setSizeConstraint(QLayout::SetFixedSize);
    tout->addLayout(echantillon);
    tout->addWidget(Apparence::Etiquette("Conseil", {}), 0, Qt::AlignLeading);
    tout->addWidget(Apparence::Titre("Filtre", {}));
    tout->addLayout(Construire_Filtres());
    tout->addLayout(Construire_Boutons());
    Preparer_Dialogue(this, contexte, "FrmColorier");
}

QSlider* FrmColorier::Curseur(QGridLayout& grille, const QString& nom, int fin, int valeur)
{
    auto* curseur = Nomme<QSlider>(nom, Qt::Horizontal);
    curseur->setRange(0, fin);
    curseur->setValue(valeur);
    const int rangee = grille.rowCount();
    grille.addWidget(Apparence::Etiquette("Lab_" + nom, {}, curseur), rangee, 0);
    grille.addWidget(curseur, rangee, 1);
    return curseur;
}

QLayout* FrmColorier::Construire_Filtres()
{
    auto* grille = new QGridLayout;
    grille->setColumnMinimumWidth(2, 32);
    teinte = Curseur(*grille, "Hue", 600, 0);
    saturation = Curseur(*grille, "Saturation", 100, 0);
    for (QSlider* curseur : {teinte, saturation})
        connect(curseur, &QSlider::valueChanged, this, &FrmColorier::Appliquer_Teinte);
    for (size_t i = 0; const char* nom : {"Rouge", "Vert", "Bleu"}) {
        canaux[i] = Curseur(*grille, nom, 100, 50);
        canaux[i]->setTracking(false);   // each move adds to the last: one for a drag
        connect(canaux[i], &QSlider::valueChanged, this, &FrmColorier::Appliquer_RGB);
        facteurs[i] = Nomme<QLabel>(QStringLiteral("Label%1").arg(8 + i), "0");
        grille->addWidget(facteurs[i++], grille->rowCount() - 1, 2);
    }
    couleur_essai = Nomme<QLabel>("Picture4");
    couleur_essai->setFixedWidth(32);
    couleur_essai->setFrameShape(QFrame::Box);
    couleur_essai->setAutoFillBackground(true);
    Apparence::Colorer(couleur_essai, QPalette::Window, QColor(128, 128, 128));
    grille->addWidget(couleur_essai, grille->rowCount() - int(canaux.size()), 3, int(canaux.size()), 1);
    return grille;
}

QLayout* FrmColorier::Construire_Boutons()
{
    auto* boutons = new QHBoxLayout;
    const auto ajouter = [&](const char* nom, const char* icone, const std::function<void()>& acte) {
        KiFlaXP* bouton = Bouton_Relie(this, nom, icone, acte);
        boutons->addWidget(bouton);
        return bouton;
    };
    ajouter("Command5", "", [this] { mois_essai->Configurer_Mois(aspect = Aspect::Defaut()); });
    ajouter("Command3", "", [this] { Pour_Les_Cochees([this](Aspect::Rangee r) { aspect.images[r] = Aspect::Defaut().images[r]; }); });
    boutons->addSpacing(Apparence::Marge);
    ajouter("Command1", "", [this] { emit Choisi(aspect); });
    ajouter("Command4", "valider", [this] {
        Droits::Exiger_Le_Dossier(contexte);
        emit Choisi(aspect);
        aspect.Enregistrer();
        accept();
    })->Confirmer();
    ajouter("Command2", "annuler", [this] { reject(); });
    return boutons;
}

void FrmColorier::Pour_Les_Cochees(const std::function<void(Aspect::Rangee)>& travail)
{
    for (const Aspect::Rangee rangee : {Aspect::Entete, Aspect::Pieds})
        if (cochees[rangee]->isChecked())
            travail(rangee);
    mois_essai->Configurer_Mois(aspect);
}

void FrmColorier::Appliquer_Teinte()
{
    Pour_Les_Cochees([this](Aspect::Rangee rangee) { aspect.Appliquer_Teinte(rangee, teinte->value(), saturation->value()); });
}

void FrmColorier::Appliquer_RGB()
{
    const int r = canaux[0]->value(), v = canaux[1]->value(), b = canaux[2]->value();
    const auto canal = [](int part) { return Nombres::Arrondir(part * 255 / 100.0); };
    Apparence::Colorer(couleur_essai, QPalette::Window, QColor(canal(r), canal(v), canal(b)));
    for (size_t i = 0; i < canaux.size(); ++i)
        facteurs[i]->setText(Nombres::Montrer(canaux[i]->value() / 100.0));
    Pour_Les_Cochees([=, this](Aspect::Rangee rangee) { aspect.Appliquer_RGB(rangee, r, v, b); });
}

Aspect::Couleur FrmColorier::Couleur_Sous(const QPoint& point) const
{
    const int jour = mois_essai->Jour_Sous(point.x());
    if (mois_essai->Plan().Rangee(Aspect::Entete).contains(point))
        return jour == dimanche ? Aspect::Nom_Dimanche : Aspect::Noms_Jours;
    return jour == dimanche ? Aspect::Marque_Dimanche : jour == jour_de_conge ? Aspect::Marque_Conge : Aspect::Numeros;
}

void FrmColorier::Choisir_Couleur(Aspect::Couleur couleur)
{
    const QColor choix = QColorDialog::getColor(QColor(aspect.couleurs[couleur]), this, Traduit(bulles[couleur]));
    if (choix.isValid())
        aspect.couleurs[couleur] = choix.rgb();
    mois_essai->Configurer_Mois(aspect);
}

// The sample is no month to be marked: its parts stand for their colours.
bool FrmColorier::eventFilter(QObject*, QEvent* evenement)
{
    switch (evenement->type()) {
    case QEvent::ToolTip: {
        const auto* aide = static_cast<QHelpEvent*>(evenement);
        QToolTip::showText(aide->globalPos(), Traduit(bulles[Couleur_Sous(aide->pos())]), mois_essai, QRect(aide->pos(), QSize(1, 1)));
        return true;
    }
    case QEvent::MouseButtonRelease:
        if (const QPoint point = static_cast<QMouseEvent*>(evenement)->pos(); mois_essai->rect().contains(point))
            Choisir_Couleur(Couleur_Sous(point));
        return true;
    default: return evenement->type() == QEvent::MouseButtonPress || evenement->type() == QEvent::MouseButtonDblClick;
    }
}
}
