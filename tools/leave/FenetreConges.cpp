#include "tools/leave/FenetreConges.h"

#include "common/look/Couleurs.h"
#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/CaseFichier.h"
#include "controls/output/Sortie.h"
#include "controls/windows/Attente.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "tools/leave/FrmColorier.h"
#include "tools/leave/Moi.h"
#include "tools/leave/TConge.h"

#include <QApplication>
#include <QCheckBox>
#include <QDateEdit>
#include <QGridLayout>
#include <QLabel>
#include <QMouseEvent>
#include <QScreen>

namespace Conges
{
namespace
{
constexpr int septembre = 9, largeur_commandes = 184, hauteur = 620;

QLabel* Icone(const QString& nom, const QString& icone)
{
    auto* image = Nomme<QLabel>(nom);
    image->setPixmap(Apparence::Icone(icone).pixmap(24));
    return image;
}
}

FenetreConges::FenetreConges(Contexte& contexte) : contexte(contexte), plan(contexte.base, QDate::currentDate())
{
    auto* tout = new QGridLayout(this);
    tout->setContentsMargins(Apparence::Marge, Apparence::Ecart, Apparence::Marge, Apparence::Ecart);
    tout->setHorizontalSpacing(Apparence::Marge);
    tout->addLayout(Construire_Tete(), 0, 0);
    tout->addLayout(Construire_Bandes(), 1, 0);
    tout->addLayout(Construire_Commandes(), 0, 1, 2, 1);
    tout->setColumnStretch(0, 1);
    tout->setRowStretch(1, 1);
    Configurer_Mois(Aspect::Lire_Couleurs());
    Afficher_Annee();

    const QRect ecran = screen()->availableGeometry();
    resize(ecran.width(), std::min(hauteur, ecran.height()));
    move(ecran.topLeft());
    Preparer(this, contexte, "Dido");
    premier_mois->setFocus();
    new Attente(this,
        {.present = [this] { return plan.Modifie(); },
            .enregistrer = [this] { return Sauvegarder(); },
            .question = Traduit("Voulez-vous enregistrer le plan des congés ?")});
}

QLayout* FenetreConges::Construire_Tete()
{
    titre_annee = Cadres::Entete("Label1");
    QLabel* Image2 = Icone("Image2", "rentree");
    auto *Label40 = Nomme<QLabel>("Label40"), *Label20 = Nomme<QLabel>("Label20");
    couleur_conge = Nomme<QLabel>("Shape1", "00");
    couleur_conge->setAlignment(Qt::AlignCenter);
    couleur_conge->setFixedSize(26, 18);
    couleur_conge->setAutoFillBackground(true);
    for (const auto& [etiquette, couleur] : {std::pair(Label40, Couleurs::Fond_Vert), std::pair(Label20, Couleurs::Fond_Orange)}) {
        etiquette->setFont(Apparence::Police(13, QFont::Bold));
        Apparence::Colorer(etiquette, QPalette::WindowText, QColor(couleur));
    }
    for (QLabel* a_glisser : {Image2, Label40}) {   // the start of the year; the other ones only explain a colour
        a_glisser->setCursor(Qt::OpenHandCursor);
        a_glisser->installEventFilter(this);
    }

    auto* tete = new QHBoxLayout;
    tete->setSpacing(Apparence::Pas);
    tete->addWidget(titre_annee, 1);
    QLabel* Label21 = Nomme<QLabel>("Label21", Calendrier::Date_Longue(QDate::currentDate(), contexte.textes.langue));
    for (const auto& [signe, mot] :
        {std::pair(Icone("Image1", "semaine-actuelle"), Label21), {Image2, Label40}, {couleur_conge, Label20}}) {
        tete->addSpacing(2 * Apparence::Marge);
        tete->addWidget(signe);
        tete->addWidget(mot);
    }
    return tete;
}

QLayout* FenetreConges::Construire_Bandes()
{
    auto* grille = new QGridLayout;
    grille->setVerticalSpacing(Apparence::Pas);
    grille->setHorizontalSpacing(Apparence::Ecart);
    for (size_t rang = 0; rang < bandes.size(); ++rang) {
        Moi* bande = bandes[rang] = new Moi(QStringLiteral("Moi%1").arg(rang + 1), contexte.textes.langue);
        bande->setFocusPolicy(Qt::TabFocus);
        Relier(bande, &Moi::Efface, this, [this, bande](const QDate& date) { Set_Caption(*bande, {}, date); });
        Relier(bande, &Moi::Ouvert, this, [this, bande](const QDate& date) { Nommer(*bande, date); });
        noms_des_mois[rang] = Nomme<QLabel>(Nom_Element("Label3", qsizetype(rang)));
        noms_des_mois[rang]->setFont(Apparence::Police(15, QFont::Bold));
        Apparence::Colorer(noms_des_mois[rang], QPalette::WindowText, QColor(Couleurs::Refus));
        grille->addWidget(noms_des_mois[rang], int(rang), 0);
        grille->addWidget(bande, int(rang), 1);
    }
    return grille;
}

QLayout* FenetreConges::Construire_Commandes()
{
    auto* colonne = new QVBoxLayout;
    colonne->setSpacing(Apparence::Ecart);
    colonne->addStrut(largeur_commandes);
    const auto bouton = [&](const char* nom, const char* icone, const std::function<void()>& acte) {
        KiFlaXP* commande = Bouton_Relie(this, nom, icone, acte);
        colonne->addWidget(commande);
        return commande;
    };
    bouton("Command3", "imprimer", [this] { Imprimer(); });
    colonne->addWidget(en_fichier = new CaseFichier(contexte.reglages));
    valider = bouton("Command2", "valider", [this] { Sauvegarder(); });
    valider->Confirmer();
    annuler = bouton("Command1", "annuler", [this] { Annuler(); });

    premier_mois = Nomme<QDateEdit>("DTPicker1", QDate(contexte.etablissement.Annee_Scolaire, septembre, 1));
    premier_mois->setDisplayFormat(isRightToLeft() ? "yyyy MMMM" : "MMMM yyyy");   // the picker turns its sections round in Arabic
    premier_mois->setWrapping(true);
    Relier(premier_mois, &QDateEdit::dateChanged, this, [this](const QDate& date) {
        if (date.day() == 1)
            Afficher_Annee();
        else
            premier_mois->setDate(date.addDays(1 - date.day()));
    });
    auto* Check1 = Nomme<QCheckBox>("Check1");
    Check1->setChecked(true);
    connect(Check1, &QCheckBox::toggled, this, [this](bool fleches) {
        premier_mois->setCalendarPopup(!fleches);
        premier_mois->update();
    });
    auto* choix = new QHBoxLayout;
    choix->addWidget(premier_mois, 1);
    choix->addWidget(Check1);
    colonne->addSpacing(Apparence::Marge);
    colonne->addWidget(Apparence::Titre("Lab_Premier", {}));
    colonne->addLayout(choix);

    auto* gestes = Nomme<QLabel>("Lab_Gestes",
        Traduit("Double clic sur un jour : lui donner un congé.") + "\n\n" + Traduit("Clic droit : l'effacer.") + "\n\n"
            + Traduit("Glissez le drapeau sur le jour de la rentrée."));
    gestes->setWordWrap(true);
    gestes->setFixedWidth(largeur_commandes);
    gestes->setForegroundRole(Apparence::Role_Doux);
    colonne->addSpacing(Apparence::Marge);
    colonne->addWidget(gestes);
    colonne->addStretch();
    bouton("Command4", "couleurs", [this] { Colorier(); });
    return colonne;
}

void FenetreConges::Afficher_Annee()
{
    const Annee annee = Disposer_Mois(premier_mois->date(), plan);
    titre_annee->setText(Titre_Annee(annee));
    for (size_t rang = 0; rang < bandes.size(); ++rang) {
        bandes[rang]->Afficher_Mois(annee[rang]);
        noms_des_mois[rang]->setText(annee[rang].Abreviation(contexte.textes.langue));
    }
    Placer_Rentree();
    Marquer_Modifie();
}

void FenetreConges::Configurer_Mois(const Aspect& nouveau)
{
    aspect = nouveau;
    aspect.repos = Horaires::Jour_Absent(contexte.etablissement.Premier_Jour);
    for (Moi* bande : bandes)
        bande->Configurer_Mois(aspect);
    const QRgb conge = aspect.couleurs[Aspect::Marque_Conge];
    Apparence::Colorer(couleur_conge, QPalette::Window, QColor(conge));
    Apparence::Colorer(couleur_conge, QPalette::WindowText, QColor(Couleurs::Lisible(aspect.couleurs[Aspect::Numeros], conge)));
}

void FenetreConges::Placer_Rentree()
{
    const Annee annee = Disposer_Mois(premier_mois->date(), plan);
    const auto sien = std::ranges::max_element(annee, {}, &Mois::rentree);
    for (size_t rang = 0; rang < bandes.size(); ++rang)
        bandes[rang]->Set_Init2(annee[rang].rentree, sien->Value.addDays(sien->rentree - 1));
}

void FenetreConges::Deposer(const QPoint& ecran)
{
    for (const Moi* bande : bandes) {
        const QPoint point = bande->mapFromGlobal(ecran);
        if (!bande->rect().contains(point))
            continue;
        if (const int jour = bande->Jour_Sous(point.x()))
            plan.Date_Rentree = {bande->Montre().Value.month(), jour};
        else
            QApplication::beep();
    }
    Placer_Rentree();
    Marquer_Modifie();
}

void FenetreConges::Nommer(Moi& bande, const QDate& date)
{
    TConge dialogue(contexte, date, plan.Texte(Jour::De(date)), this);
    if (dialogue.exec() == QDialog::Accepted)
        Set_Caption(bande, dialogue.Texte(), date);
}

void FenetreConges::Set_Caption(Moi& bande, const QString& texte, const QDate& date)
{
    plan.Set_Caption(texte, Jour::De(date));
    bande.Set_Vacc(date.day(), texte);
    Marquer_Modifie();
}

void FenetreConges::Marquer_Modifie()
{
    annuler->setEnabled(plan.Modifie());
    valider->setEnabled(plan.Modifie());
}

bool FenetreConges::Sauvegarder()
{
    const QStringList depasses = plan.Sauver_Dido();
    Afficher_Annee();
    if (depasses.isEmpty())
        Afficher_Message(Traduit("Le plan des congés est enregistré."));
    else
        Messages::Avertir(this,
            Traduit("Rien n'est enregistré : un autre poste a changé les jours %1.").arg(depasses.join(", ")) + '\n'
                + Traduit("Enregistrez de nouveau pour les remplacer."));
    return depasses.isEmpty();
}

void FenetreConges::Annuler()
{
    if (!Messages::Demander(this, Traduit("Abandonner les Modifications en Attente ?")))
        return;
    plan.Charger_Conges();
    Afficher_Annee();
}

void FenetreConges::Imprimer()
{
    Annee annee;
    std::ranges::transform(bandes, annee.begin(), &Moi::Montre);
    const Sablier sablier;
    Afficher_Message(Sortie::Imprimer(
        contexte, Imprimer_Plan(contexte, annee, aspect, QDateTime::currentDateTime()), titre_annee->text(), en_fichier->isChecked()));
}

// The dialog stands in the lower corner, by its button, and leaves the strips in sight.
void FenetreConges::Colorier()
{
    FrmColorier dialogue(contexte, aspect, this);
    connect(&dialogue, &FrmColorier::Choisi, this, &FenetreConges::Configurer_Mois);
    dialogue.adjustSize();
    const QPoint coin(isRightToLeft() ? 0 : width() - dialogue.width(), height() - dialogue.height() - 5 * Apparence::Marge);
    Apparence::Placer(&dialogue, mapToGlobal(coin));
    dialogue.exec();
}

// The signs of the legend are dragged onto a day.
bool FenetreConges::eventFilter(QObject* objet, QEvent* evenement)
{
    auto* signe = static_cast<QWidget*>(objet);
    if (evenement->type() == QEvent::MouseButtonPress) {
        signe->setCursor(QCursor(Apparence::Icone("rentree").pixmap(24)));
        return true;
    }
    if (evenement->type() == QEvent::MouseButtonRelease) {
        signe->setCursor(Qt::OpenHandCursor);
        Deposer(static_cast<QMouseEvent*>(evenement)->globalPosition().toPoint());
    }
    return false;
}
}
