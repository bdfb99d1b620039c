#include "controls/output/PanneauRapport.h"

#include "common/output/Entete.h"
#include "common/output/NomsFichiers.h"
#include "common/output/Remise.h"
#include "common/run/Numerotes.h"
#include "common/school/Etablissement.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Tabulation.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/Sortie.h"
#include "controls/output/VueRapport.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QBoxLayout>
#include <QDesktopServices>
#include <QFileInfo>
#include <QUrl>
#include <QCheckBox>
#include <QLabel>
#include <QMouseEvent>
#include <QScrollArea>

namespace
{
constexpr QSize plus_grande(1180, 560);
constexpr int largeur_commandes = 228, bord = 12;
constexpr int clignotements = 10, demi_seconde = 500;
}

PanneauRapport::PanneauRapport(const Contexte& contexte, QWidget& fenetre, QWidget& grille)
    : QFrame(&fenetre), deux_colonnes(Nomme<QCheckBox>("DColonne", "2 Colonnes")),
      mise_en_forme(Nomme<QCheckBox>("Formatage", "Formatage")), contexte(contexte), grille(grille)
{
    setFocusPolicy(Qt::ClickFocus);   // Tab goes on from there to its controls
    setObjectName("Frame5");
    setLayoutDirection(contexte.textes.Mode_Arabe() ? Qt::RightToLeft : Qt::LeftToRight);
    setFrameShape(StyledPanel);
    setBackgroundRole(Apparence::Role_Surface);
    setAutoFillBackground(true);
    hide();

    auto* parties = new QVBoxLayout(this);
    parties->setContentsMargins(bord, Apparence::Ecart, bord, Apparence::Ecart);
    parties->setSpacing(Apparence::Ecart);
    parties->setSizeConstraint(QLayout::SetNoConstraint);
    parties->addLayout(Tete());
    parties->addLayout(Corps(), 1);
    parties->addLayout(Pied());

    clignotant.setInterval(demi_seconde);
    connect(&clignotant, &QTimer::timeout, this, &PanneauRapport::Clignoter);
    grille.installEventFilter(this);
}

QBoxLayout* PanneauRapport::Tete()
{
    intitule = Apparence::Titre("Label6", {});
    intitule->setFont(Apparence::Police(15, QFont::Bold));
    intitule->setMinimumWidth(1);   // a long title is cut, and pushes nothing out
    progression = Nomme<QLabel>("Label3");
    progression->setForegroundRole(Apparence::Role_Doux);
    avis = Nomme<QLabel>("Message");
    Apparence::Colorer(avis, QPalette::WindowText, QColor(Couleurs::Refus));
    avis->setFont(Apparence::Police(12, QFont::Bold));
    avis->hide();
    auto* tete = new QHBoxLayout;
    for (QLabel* texte : {intitule, progression, avis}) {
        texte->setTextFormat(Qt::PlainText);
        tete->addWidget(texte, texte == intitule);
    }
    return tete;
}

QBoxLayout* PanneauRapport::Corps()
{
    vue_lignes = Nomme<VueRapport>("List1");
    vue_lignes->setToolTip("Cliquer pour Editer ");
    vue_lignes->grasse = [this](const QString& ligne) { return liste.Grasse(ligne); };
    Relier(vue_lignes, &VueRapport::doubleClicked, this, [this] { Editer(); });
    choix = new QHBoxLayout;
    choix->addStretch();
    auto* rapport = new QVBoxLayout;
    rapport->addLayout(choix);
    rapport->addWidget(vue_lignes, 1);

    auto* colonne = new QWidget;
    commandes = new QVBoxLayout(colonne);
    commandes->setContentsMargins(0, 0, 0, 0);
    commandes->setSpacing(Apparence::Pas);
    commandes->addStretch();
    auto* defilement = new QScrollArea;
    defilement->setWidget(colonne);
    defilement->setWidgetResizable(true);
    defilement->setFrameShape(NoFrame);
    defilement->setFocusPolicy(Qt::NoFocus);
    defilement->setFixedWidth(largeur_commandes);
    defilement->setBackgroundRole(Apparence::Role_Surface);
    colonne->setAutoFillBackground(false);

    auto* corps = new QHBoxLayout;
    corps->setSpacing(bord);
    corps->addLayout(rapport, 1);
    corps->addWidget(defilement);
    rapport->setSpacing(Apparence::Ecart);
    return corps;
}

QBoxLayout* PanneauRapport::Pied()
{
    auto* imprimer = new KiFlaXP("KiFlaXP4", "Imprimer", "imprimer");
    auto* exporter = new KiFlaXP("KiFlaXP8", "Exporter", "exporter");
    auto* fermer = new KiFlaXP("KiflaXp2", "OK", "valider");
    Relier(imprimer, &KiFlaXP::clicked, this, [this] { Imprimer_Liste_Rapport(); });
    Relier(exporter, &KiFlaXP::clicked, this, [this] { Exporter(); });
    connect(fermer, &KiFlaXP::clicked, this, &QWidget::hide);
    mise_en_forme->setChecked(true);

    options = new QHBoxLayout;
    auto* pied = new QHBoxLayout;
    pied->addWidget(mise_en_forme);
    pied->addWidget(deux_colonnes);
    pied->addStretch();
    pied->addLayout(options);
    for (KiFlaXP* bouton : {imprimer, exporter, fermer}) {
        bouton->setMinimumWidth(94);
        pied->addWidget(bouton);
    }
    return pied;
}

void PanneauRapport::Montrer_Liste(const ListeRapport& nouvelle)
{
    liste = nouvelle;
    Remplacer_Lignes(std::exchange(liste.lignes, {}));
    Intituler(nouvelle.titre);
    progression->clear();
    show();
}

void PanneauRapport::Intituler(const QString& titre)
{
    liste.titre = titre;
    intitule->setText(titre);
}

ListeRapport PanneauRapport::Liste() const
{
    ListeRapport entiere = liste;
    entiere.lignes = Lignes();
    return entiere;
}

QStringList PanneauRapport::Lignes() const
{
    return vue_lignes->Lignes();
}

void PanneauRapport::Remplacer_Lignes(const QStringList& lignes)
{
    vue_lignes->Montrer(lignes);
    avis->clear();   // it spoke of the list before
}

void PanneauRapport::Ajouter_Lignes(const QStringList& lignes)
{
    vue_lignes->Ajouter(lignes);
}

void PanneauRapport::Aller_A(int rang)
{
    vue_lignes->Aller_A(rang);
}

void PanneauRapport::Avancement(const QString& texte)
{
    progression->setText(texte);
    layout()->activate();
    repaint();
}

void PanneauRapport::Signaler(const QString& texte)
{
    avis->setText(texte);
    avis->show();
    Compteur_Clignotement = clignotements;
    QApplication::beep();
    clignotant.start();
}

void PanneauRapport::Signaler_Fichier(const QString& nom)
{
    const Textes& textes = contexte.textes;
    Signaler(textes.Texte(Numerote::Le_Fichier) + '\'' + nom + '\'' + textes.Texte(Numerote::Est_Enregistre));
}

QString PanneauRapport::Ecrire_Contenu(bool ligne_vide, Tableur tableur)
{
    const QString chemin = Contenu::Ecrire(Lignes(), ligne_vide);
    if (chemin.isEmpty()) {
        Signaler(Traduit("La liste est vide"));
        return {};
    }
    QStringList ecrits{Contenu::Nom};
    if (tableur)   // the text is there, and can be opened, even when no workbook can be made of it
        Messages::Proteger(this, [&] {
            const Sablier sablier;
            ecrits << QFileInfo(tableur(chemin, Fichiers::Chemin("Contenu.xls"), contexte.reglages)).fileName();
        });
    Signaler_Fichier(ecrits.join(", "));
    return chemin;
}

void PanneauRapport::Editer()
{
    const QString chemin = Exporter();
    if (!chemin.isEmpty() && !QDesktopServices::openUrl(QUrl::fromLocalFile(chemin)))
        throw Erreur(Traduit("Aucun éditeur de texte n'a pu ouvrir %1").arg(chemin));
}

// The notice is there from the first moment, and stays after the last step: who looked elsewhere finds the name of his file.
void PanneauRapport::Clignoter()
{
    --Compteur_Clignotement;
    avis->setVisible(Compteur_Clignotement % 2 == 0);
    if (Compteur_Clignotement == 0)
        clignotant.stop();
}

void PanneauRapport::Imprimer_Liste_Rapport()
{
    const Textes& textes = contexte.textes;
    if (Lignes().isEmpty())
        return Signaler(Traduit("La liste est vide"));
    QString annonce;
    try {
        const Sablier sablier;
        const FormeListe forme{
            .deux_colonnes = deux_colonnes->isChecked(),
            .formatage = mise_en_forme->isChecked(),
            .etablissement = Entete::Lire(contexte).Etablissement,
            .langue = textes.langue,
        };
        const Sortie sortie(contexte, contexte.reglages.Lire(Remise::Choix_Fichier));
        const QString nom = Nettoyer_Nom_Fichier(liste.titre + ' ' + liste.sous_titre).simplified();
        annonce = sortie.Annonce(sortie.Emettre(Imprimer_Liste(Liste(), forme), Dossier_Fichiers(), nom, liste.titre));
    } catch (const Erreur& erreur) {
        emit Pas_Imprime();
        throw Erreur(textes.Texte(Numerote::Erreur_Impression) + erreur.Texte());
    }
    Afficher_Message(annonce);
}

QString PanneauRapport::Dossier_Fichiers() const
{
    return QFileInfo(contexte.dossiers.Chemin_Classes).path();
}

void PanneauRapport::Placer()
{
    const QRect libre = QRect(grille.mapTo(parentWidget(), QPoint()), grille.size()) - QMargins(0, 0, Apparence::Ecart, 0);
    const QSize taille = libre.size().boundedTo(plus_grande).expandedTo(layout()->minimumSize()).boundedTo(parentWidget()->size());
    const QPoint place(libre.left() + (libre.width() - taille.width()) / 2, libre.bottom() + 1 - taille.height());
    setGeometry({deplace ? pos() : QPoint(std::max(0, place.x()), std::max(0, place.y())), taille});
}

bool PanneauRapport::eventFilter(QObject* objet, QEvent* evenement)
{
    if (evenement->type() == QEvent::Resize) {
        deplace = false;
        if (isVisible())
            Placer();
    }
    return QFrame::eventFilter(objet, evenement);
}

void PanneauRapport::showEvent(QShowEvent* evenement)
{
    Ordonner_Tabulation(this);   // the rooms have added their controls one after the other
    QFrame::showEvent(evenement);
    Placer();
    raise();
    if (grille.isAncestorOf(window()->focusWidget()))   // or the next key would change the session that it hides
        setFocus();
}

void PanneauRapport::mousePressEvent(QMouseEvent* evenement)
{
    prise = evenement->pos();
}

// It may be pushed aside to see the grid, but never so far that its title could not be taken again.
void PanneauRapport::mouseMoveEvent(QMouseEvent* evenement)
{
    if (evenement->buttons() == Qt::NoButton)
        return;
    constexpr int reste = 60;
    const QPoint place = mapToParent(evenement->pos()) - prise;
    const QSize fenetre = parentWidget()->size();
    move(qBound(reste - width(), place.x(), fenetre.width() - reste), qBound(0, place.y(), fenetre.height() - reste));
    deplace = true;
}
