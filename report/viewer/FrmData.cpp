#include "report/viewer/FrmData.h"

#include "common/output/ListeRapport.h"
#include "common/output/Tableur.h"
#include "common/output/Tirages.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Depart.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/Apercu.h"
#include "controls/output/CaseFichier.h"
#include "controls/output/ChoixExport.h"
#include "controls/windows/Attente.h"
#include "controls/output/EnvoiSuivi.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/frmTotale.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "report/viewer/Dialogues.h"
#include "report/viewer/Expedition.h"
#include "report/viewer/Exportation.h"

#include <QApplication>
#include <QBoxLayout>
#include <QButtonGroup>
#include <QCheckBox>
#include <QColorDialog>
#include <QFileInfo>
#include <QFontDialog>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QRadioButton>
#include <QScreen>
#include <QScrollBar>
#include <QToolButton>

namespace Rapports
{
namespace
{
constexpr QSize taille_voulue(900, 1250);   // pixels, where the screen has them
constexpr int hauteur_saisie = 480;         // twips
constexpr int pages_sans_attente = 20;

// Progress in a window that can stop the work. It opens with the first step, and goes when the result of this call does.
Suivi Avec_Fenetre(const Contexte& contexte, QWidget* parent, const QString& titre)
{
    return [&contexte, parent, titre, avance = std::shared_ptr<frmTotale>()](int, int total, const QString& nom) mutable {
        if (!avance)
            avance = std::make_shared<frmTotale>(contexte, parent, titre, total);
        return avance->Avancer(nom);
    };
}
}

FrmData::FrmData(Contexte& contexte, Rapport rapport, Refaire refaire)
    : contexte(contexte), grille(std::make_unique<GrilleRapport>(contexte, std::move(rapport))), refaire(std::move(refaire)),
      aspect(Aspect::De(grille->Source())), Fichier_Export(Fichiers::Chemin("Rapports.txt")), apercu(Nomme<Apercu>("Picture1")),
      champ_entete(Nomme<QLineEdit>("Text2", apercu->viewport()))
{
    champ_entete->setLayoutDirection(layoutDirection());
    champ_entete->hide();
    champ_entete->installEventFilter(this);
    Au_Depart(champ_entete, [this] { Finir_Edition(true); });

    auto* tout = new QVBoxLayout(this);
    tout->setContentsMargins(0, 0, 0, 0);
    tout->setSpacing(0);
    tout->addLayout(Barre_Aspect());
    tout->addWidget(apercu, 1);
    tout->addLayout(Barre_Commandes());
    Relier_Page();
    apercu->setFocus();

    resize(taille_voulue.boundedTo(screen()->availableSize() - QSize(20, 60)));
    new Attente(this,
        {.present = [this] { return A_Garder(); },
            .enregistrer =
                [this] {
                    Enregistrer_Modifications();
                    return true;
                },
            .question = Traduit("Est-ce qu'il faut sauvegarder les Modifications ?"),
            .finir =
                [this] {
                    Finir_Edition(true);
                    return true;
                }});
    Preparer(this, contexte, "FrmData");
    Mettre_En_Page();
    if (Fiche_De(grille->Source().demande.code).liste == Liste::Enseignants)
        Afficher_Page(pages->Nbr_Pages());   // the sums of a teacher's load stand there
}

void FrmData::Ouvrir()
{
    const QRect ecran = screen()->availableGeometry();
    move(ecran.center().x() - width() / 2, ecran.top());
    if (pages->En_Paysage())
        showMaximized();
    else
        show();
    activateWindow();
}

QAbstractButton* FrmData::Pastille(const char* nom, QRgb Teintes::*teinte)
{
    auto* pastille = Nomme<QToolButton>(nom);
    pastille->setIcon(Carre_De_Couleur(aspect.teintes.*teinte));
    Relier(pastille, &QToolButton::clicked, this, [=, this] {
        const QColor choisie = QColorDialog::getColor(aspect.teintes.*teinte, this);
        if (!choisie.isValid() || choisie.rgb() == aspect.teintes.*teinte)
            return;
        aspect.teintes.*teinte = choisie.rgb();
        pastille->setIcon(Carre_De_Couleur(choisie));
        Couleurs_Modifiees = true;
        Mettre_En_Page();
    });
    return pastille;
}

QBoxLayout* FrmData::Barre_Aspect()
{
    auto* barre = new QHBoxLayout;
    barre->setContentsMargins(Apparence::Ecart, Apparence::Pas, Apparence::Ecart, Apparence::Pas);
    barre->setSpacing(Apparence::Pas);

    orientations = new QButtonGroup(this);
    for (const bool paysage : {false, true}) {
        QToolButton* bouton = Bouton_Icone(paysage ? "Picture3" : "Picture2", paysage ? "paysage" : "portrait");
        bouton->setCheckable(true);
        orientations->addButton(bouton, paysage);
        barre->addWidget(bouton);
        Relier(bouton, &QToolButton::clicked, this, [=, this] {
            aspect.Paysage = paysage;
            Raf_Raf();
        });
    }
    barre->addSpacing(Apparence::Marge);
    barre->addWidget(Pastille("Picture8", &Teintes::entetes));
    barre->addWidget(Pastille("Picture11", &Teintes::separateurs));
    barre->addWidget(Pastille("Picture7", &Teintes::alternee));
    barre->addWidget(Pastille("Picture4", &Teintes::titres));

    auto* alterne = Nomme<QRadioButton>("Grilles", "Fond Alterné");
    auto* verticales = Nomme<QCheckBox>("LignesV", "Lignes Verticales");
    const auto suivre = [this](QAbstractButton* coche, bool Aspect::*option) {
        coche->setChecked(aspect.*option);
        Relier(coche, &QAbstractButton::toggled, this, [=, this](bool oui) {
            aspect.*option = oui;
            Mettre_En_Page();
        });
    };
    suivre(alterne, &Aspect::Fond_Alterne);
    suivre(verticales, &Aspect::Lignes_Verticales);
    bouton_fonte = new KiFlaXP("LabFonte", aspect.fonte);
    Relier(bouton_fonte, &KiFlaXP::clicked, this, [this] { Choisir_Fonte(); });
    for (QWidget* controle : std::initializer_list<QWidget*>{
             alterne, Nomme<QRadioButton>("Lignes", "Fond Fixe"), verticales, Apparence::Etiquette("Fonte", "Fonte", bouton_fonte)}) {
        barre->addSpacing(Apparence::Ecart);
        barre->addWidget(controle);
    }
    barre->addWidget(bouton_fonte);
    barre->addStretch();

    entetes_d_origine = new KiFlaXP("Command3", "Entêtes d'origine", "restaurer");
    entetes_d_origine->setFocusPolicy(Qt::NoFocus);   // it goes away with the focus of the edit box
    entetes_d_origine->hide();
    Relier(entetes_d_origine, &KiFlaXP::clicked, this, [this] {
        Finir_Edition(false);
        Oublier_Disposition(contexte, grille->Source());
        Entete_Modifie = false;
        etat->setText(Traduit("Ce rapport retrouvera ses entêtes à sa prochaine ouverture."));
    });
    barre->addWidget(entetes_d_origine);
    return barre;
}

QBoxLayout* FrmData::Barre_Commandes()
{
    auto* barre = new QHBoxLayout;
    barre->setContentsMargins(Apparence::Ecart, Apparence::Ecart, Apparence::Ecart, Apparence::Ecart);
    barre->setSpacing(Apparence::Pas);
    const auto ajouter = [&](QAbstractButton* bouton, const std::function<void()>& acte) {
        Relier(bouton, &QAbstractButton::clicked, this, acte);
        barre->addWidget(bouton);
        return bouton;
    };

    numero_page = Nomme<QLabel>("Text1");
    numero_page->setAlignment(Qt::AlignCenter);
    numero_page->setMinimumWidth(64);
    barre->addWidget(Apparence::Etiquette("Frame1", "Pages :"));
    en_arriere = {ajouter(Bouton_Icone("Image3", "premier"), [this] { Afficher_Page(1); }),
        ajouter(Bouton_Icone("Image4", "gauche"), [this] { Afficher_Page(Page_Courante - 1); })};
    barre->addWidget(numero_page);
    en_avant = {ajouter(Bouton_Icone("Image5", "droite"), [this] { Afficher_Page(Page_Courante + 1); }),
        ajouter(Bouton_Icone("Image6", "dernier"), [this] { Afficher_Page(pages->Nbr_Pages()); })};

    etat = Nomme<QLabel>("Etat");
    etat->setTextFormat(Qt::PlainText);
    etat->setWordWrap(true);
    etat->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    etat->setForegroundRole(Apparence::Role_Doux);
    barre->addSpacing(Apparence::Ecart);
    barre->addWidget(etat, 1);

    ajouter(new KiFlaXP("EXporter", "Exporter", "exporter"), [this] { Exporter(); });
    barre->addWidget(en_fichier = new CaseFichier(contexte.reglages));
    en_fichier->setHidden(grille->Source().demande.acheminement.Avec_EMail);   // whose pages are a file anyway
    ajouter(new KiFlaXP("Command1", "Impression", "imprimer"), [this] { Imprimer(false); });
    ajouter(new KiFlaXP("Command2", "Tout Imprimer", "imprimer"), [this] { Imprimer(true); });
    return barre;
}

void FrmData::Relier_Page()
{
    const auto editable
        = [this](const QPoint& point) { return pages->Place_Titres().contains(point) || pages->Place_Super().contains(point); };
    apercu->curseur = [=](const QPoint& point) { return editable(point) ? Qt::PointingHandCursor : Qt::ArrowCursor; };
    apercu->bulle = [=, this](const QPoint& point) {
        const char* aide = pages->Colonne_A(Page_Courante, point)
            ? "Clic droit : trier, regrouper ou cacher la colonne. Double clic : changer les entêtes."
            : "";
        return Traduit(editable(point) ? "Cliquer Pour Editer" : aide);
    };
    Relier(apercu, &Apercu::Clic, this, [this](const QPoint& point, Qt::MouseButton bouton) { Cliquer_Page(point, bouton); });
    Relier(apercu, &Apercu::Double_Clic, this, [this](const QPoint& point) {
        if (pages->Place_Grille().contains(point))
            Editer(Edition::Format);
    });
    Relier(apercu, &Apercu::Bout_Depasse, this, [this](int sens) { Tourner(sens); });
}

void FrmData::Relire()
{
    if (!refaire)
        return;
    const Sablier sablier;
    contexte.Relire_Etablissement();
    auto relue = std::make_unique<GrilleRapport>(contexte, refaire());
    relue->Reprendre(*grille);
    pages.reset();   // which shows the old one
    grille = std::move(relue);
    Mettre_En_Page();
}

void FrmData::Mettre_En_Page()
{
    const Sablier sablier;
    pages = std::make_unique<PagesRapport>(contexte, *grille, aspect);
    orientations->button(pages->En_Paysage())->setChecked(true);
    Afficher_Page(Page_Courante);
}

void FrmData::Raf_Raf()
{
    Page_Courante = 1;
    Mettre_En_Page();
}

void FrmData::Afficher_Page(int numero)
{
    Page_Courante = std::clamp(numero, 1, pages->Nbr_Pages());
    apercu->Montrer(pages->Une(Page_Courante));
    numero_page->setText(QStringLiteral("%1/%2").arg(Page_Courante).arg(pages->Nbr_Pages()));
    for (QAbstractButton* fleche : en_arriere)
        fleche->setEnabled(Page_Courante > 1);
    for (QAbstractButton* fleche : en_avant)
        fleche->setEnabled(Page_Courante < pages->Nbr_Pages());
}

// Reading goes on beyond the end of the sheet.
void FrmData::Tourner(int sens)
{
    if (Page_Courante + sens < 1 || Page_Courante + sens > pages->Nbr_Pages())
        return;
    Afficher_Page(Page_Courante + sens);
    QScrollBar* barre = apercu->verticalScrollBar();
    barre->setValue(sens > 0 ? barre->minimum() : barre->maximum());
}

void FrmData::Choisir_Fonte()
{
    QFont actuelle(aspect.fonte);
    actuelle.setPointSizeF(aspect.taille);
    bool choisie = false;
    const QFont police = QFontDialog::getFont(&choisie, actuelle, this);
    if (!choisie)
        return;
    aspect.fonte = police.family();
    aspect.taille = police.pointSizeF();
    bouton_fonte->setText(aspect.fonte);
    Mettre_En_Page();
}

void FrmData::Cliquer_Page(const QPoint& point, Qt::MouseButton bouton)
{
    const GrilleRapport::Colonne* colonne = pages->Colonne_A(Page_Courante, point);
    if (bouton == Qt::RightButton && colonne && (colonne->tete || colonne->donnee))
        Questionner(*colonne);
    else if (bouton == Qt::LeftButton && pages->Place_Titres().contains(point))
        Choisir_Champs();
    else if (bouton == Qt::LeftButton && pages->Place_Super().contains(point))
        Editer(Edition::Super);
}

void FrmData::Choisir_Champs()
{
    Selection selection(contexte, grille->Source(), this);
    if (selection.exec() != QDialog::Accepted)
        return;
    grille->Choisir_Champs(selection.Champs());
    Entete_Modifie = true;
    Raf_Raf();
}

void FrmData::Questionner(GrilleRapport::Colonne colonne)
{
    const std::optional<SortColonne> sort = Rapports::Questionner(contexte, colonne.titre, colonne.donnee.has_value(), this);
    if (!sort)
        return;
    const auto [cachee, triee, groupee] = *sort;
    if (triee && colonne.donnee)
        grille->Trier(*colonne.donnee);
    if (cachee) {
        grille->Cacher(colonne);
        Entete_Modifie = true;
    } else {
        grille->Regrouper(colonne, groupee);
    }
    if (triee || groupee)
        Page_Courante = 1;
    Mettre_En_Page();
}

void FrmData::Editer(Edition quoi)
{
    Mode_Edition = quoi;
    champ_entete->setText(quoi == Edition::Super ? grille->Mise().Super : grille->Mise().Format_Grille);
    champ_entete->setCursorPosition(0);
    const QRect super = pages->Place_Super(), place(super.left(), super.bottom() - hauteur_saisie, super.width(), hauteur_saisie);
    apercu->Poser(champ_entete, place);
    apercu->Rendre_Visible(place);
    champ_entete->setFocus();
    entetes_d_origine->show();
    etat->setText(Traduit("Entrée ou un double clic applique ce texte ; Échap l'abandonne."));
}

void FrmData::Finir_Edition(bool appliquer)
{
    if (entetes_d_origine->isHidden())
        return;
    entetes_d_origine->hide();
    apercu->setFocus();
    champ_entete->hide();
    etat->clear();
    if (!appliquer || !champ_entete->isModified())
        return;
    if (Mode_Edition == Edition::Super)
        grille->Changer_Super(champ_entete->text());
    else if (!champ_entete->text().trimmed().isEmpty())
        grille->Changer_Format(champ_entete->text());
    Entete_Modifie = true;
    Raf_Raf();
}

bool FrmData::eventFilter(QObject* objet, QEvent* evenement)
{
    if (objet != champ_entete)
        return QWidget::eventFilter(objet, evenement);
    const QEvent::Type type = evenement->type();
    const int touche = type == QEvent::KeyPress ? static_cast<QKeyEvent*>(evenement)->key() : 0;
    const bool applique = type == QEvent::MouseButtonDblClick || touche == Qt::Key_Return || touche == Qt::Key_Enter;
    if (applique || touche == Qt::Key_Escape)
        Messages::Proteger(this, [&] { Finir_Edition(applique); });
    return applique;
}

void FrmData::Imprimer(bool tout)
{
    etat->clear();
    Relire();
    const Rapport& rapport = grille->Source();
    const bool par_mail = rapport.demande.acheminement.Avec_EMail;
    const int premiere = tout || par_mail ? 1 : Page_Courante, derniere = tout || par_mail ? pages->Nbr_Pages() : Page_Courante;
    const std::optional<QByteArray> pdf = pages->En_Pdf(
        premiere, derniere, derniere - premiere < pages_sans_attente ? Suivi() : Avec_Fenetre(contexte, this, rapport.Titre));
    if (!pdf) {
        etat->setText(Traduit("Le rapport est arrêté."));
        return;
    }
    const Sablier sablier;
    const Sortie sortie(contexte, en_fichier->isChecked() || par_mail);
    const bool entier = premiere == 1 && derniere == pages->Nbr_Pages();
    const QString fichier = Emettre_Rapport(
        contexte, rapport, *pdf, sortie, entier ? QString() : Traduit("Page %1/%2").arg(premiere).arg(pages->Nbr_Pages()));
    etat->setText(fichier.isEmpty() ? sortie.Annonce({}) : Montrer_Chemin(fichier));
    if (par_mail)
        Envoyer_Et_Dire(contexte.reglages, Courriel_Rapport(rapport, fichier));
}

void FrmData::Exporter()
{
    Relire();
    const QString choisi = Choisir_Export(this, Fichier_Export);
    if (choisi.isEmpty())
        return;
    Fichier_Export = choisi;

    // The dialog has asked about an older text, which stands for its workbook too, unless that was changed since.
    const QString classeur = Classeur_Voisin(Fichier_Export, contexte.reglages);
    if (QFileInfo(classeur).lastModified() > QFileInfo(Fichier_Export).lastModified()
        && !Messages::Demander(this, Traduit("%1 existe déjà. Voulez-vous le remplacer ?").arg(Montrer_Chemin(classeur))))
        return;
    const auto exporter_texte = [this] {   // last, so that its workbook is not newer
        const Sablier sablier;
        Exporter_Texte(*grille, Fichier_Export);
    };
    const QString sans_classeur = Traduit("Le texte est exporté, mais pas le classeur.");
    bool entier = false;
    try {
        entier = Exporter_Classeur(*grille, classeur, Avec_Fenetre(contexte, this, grille->Source().Titre));
    } catch (const Erreur& erreur) {
        exporter_texte();
        throw Erreur(sans_classeur + '\n' + erreur.Texte());
    }
    exporter_texte();
    entier ? Afficher_Message(Traduit("Exportation Texte et Excel Terminée")) : Messages::Dire(this, sans_classeur);
}

bool FrmData::A_Garder() const
{
    const Utilisateur& qui = contexte.utilisateur;
    return qui.Priviligie() && qui.User == "Administrateur" && (Couleurs_Modifiees || (Entete_Modifie && grille->Mise().Enregistrable));
}

void FrmData::Enregistrer_Modifications()
{
    if (Entete_Modifie && grille->Mise().Enregistrable)
        Ecrire_Disposition(contexte, grille->Source(), grille->Mise());
    if (Couleurs_Modifiees)
        Ecrire_Teintes(aspect.teintes);
}

void FrmData::closeEvent(QCloseEvent*)
{
    Entete_Modifie = Couleurs_Modifiees = false;
    emit Fermee();
}
}
