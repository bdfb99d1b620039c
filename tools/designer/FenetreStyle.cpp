#include "tools/designer/FenetreStyle.h"

#include "common/look/TitreApparence.h"
#include "common/run/Cles.h"
#include "controls/forms/Controles.h"
#include "controls/windows/Attente.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Erreur.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "skin/SKin.h"
#include "tools/designer/Echantillons.h"

#include <QApplication>
#include <QCheckBox>
#include <QClipboard>
#include <QColorDialog>
#include <QComboBox>
#include <QContextMenuEvent>
#include <QDialog>
#include <QFileDialog>
#include <QHBoxLayout>
#include <QMenu>
#include <QPainter>
#include <QPlainTextEdit>
#include <QProcess>
#include <QRadioButton>
#include <QRandomGenerator>
#include <QStandardPaths>

#include <algorithm>

namespace Createur
{
namespace
{
QString Nom_Demande(const LigneCommande& ligne, const Reglages& reglages)
{
    if (!ligne.Texte().isEmpty())
        return ligne.Texte();
    const QString courant = reglages.Lire(Cles::Styles);
    return courant == "Default" ? sans_nom : courant;
}

// The first one that the desktop has.
bool Demarrer_Programme_De_Dessin()
{
    for (const char* nom : {"kolourpaint", "pinta", "drawing", "mtpaint", "gimp", "krita"})
        if (const QString programme = QStandardPaths::findExecutable(nom); !programme.isEmpty())
            return QProcess::startDetached(programme, {});
    return false;
}

// A style that was just saved, as its files hold it: the combined picture over the ground picture. A click tries another ground.
class Form2 : public QDialog
{
public:
    Form2(const DossierStyle& style, QWidget* parent) : QDialog(parent), Image1(style.Lire_Image("x"))
    {
        style.Charger_Style(relu);
        setObjectName("Form2");
        setWindowTitle(style.Nom_Style + "x.bmp");
        setFixedSize(FichierStyle::taille_commune);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter peintre(this);
        peintre.fillRect(rect(), couleur);
        if (!relu.fond.isNull())
            peintre.fillRect(rect(), QBrush(relu.fond));   // repeated, as behind the timetable
        peintre.drawImage(0, 0, Image1);
    }
    void mousePressEvent(QMouseEvent*) override
    {
        static QRandomGenerator hasard;   // the same colours in every run
        couleur = QColor::fromRgb(hasard.generate());
        update();
    }

private:
    const QImage Image1;
    Dessin relu;
    QColor couleur{255, 128, 255};
};
}

FenetreStyle::FenetreStyle(Contexte& contexte, const LigneCommande& ligne) : contexte(contexte)
{
    Construire_Menus();
    auto* parties = new QHBoxLayout;
    parties->addWidget(Construire_Scene());
    parties->addWidget(Construire_Commandes());
    parties->addWidget(Construire_Fichiers(), 1);
    setCentralWidget(new QWidget);
    auto* tout = new QVBoxLayout(centralWidget());
    tout->addLayout(parties, 1);
    tout->addLayout(Construire_Boutons());
    Preparer(this, contexte, "Plavorinde");

    skin = findChild<SKin*>();   // there is one already where the suite wears skins
    if (!skin)
        skin = new SKin(this);
    Relier(skin, &SKin::Change, this, [this] {
        dessin.peau = skin->reglages;
        dessin.image_peau = skin->Picture;
        Montrer();
    });
    Ouvrir(DossierStyle(Nom_Demande(ligne, contexte.reglages)));
    findChild<QWidget*>("Command11")->setFocus();   // the first step
    const auto enregistrer = [this] {
        if (const auto sous = style.Sans_Nom() ? Demander_Style(true) : std::optional(style))
            Enregistrer_Style(*sous);
        return !Modifie();
    };
    attente = new Attente(this, {.present = [this] { return Modifie(); }, .enregistrer = enregistrer});
}

bool FenetreStyle::Modifie() const
{
    return texte_style->document()->isModified() || Empreinte() != enregistree;
}

QString FenetreStyle::Empreinte() const
{
    QString empreinte = DossierStyle::Construire_Texte_Style(dessin);
    const auto noter = [&](qint64 valeur) { empreinte += ' ' + QString::number(valeur); };
    for (const Element element : elements)
        noter(dessin[element].image.cacheKey());
    noter(dessin.titre.cacheKey());
    noter(dessin.fond.cacheKey());
    for (const QRgb couleur : dessin.couleurs)
        noter(couleur);
    for (const Hachure& hachure : {dessin.ecran, dessin.papier}) {
        noter(hachure.motif);
        noter(hachure.couleur);
        noter(hachure.retrait);
    }
    return empreinte;
}

void FenetreStyle::Montrer()
{
    setWindowTitle(Titre_Apparence(style.Nom_Style));
    motif_ecran->setCurrentIndex(dessin.ecran.motif);
    motif_papier->setCurrentIndex(dessin.papier.motif);
    teinter_skin->setChecked(dessin.Modif);
    avec_transparence->setChecked(dessin.Transp);
    (dessin.Plusieurs_Fichiers ? plusieurs_fichiers : un_seul_fichier)->setChecked(true);
    if (!texte_style->document()->isEmpty())
        Construire_Texte_Style();
    echantillons->Montrer();
    centralWidget()->update();
}

void FenetreStyle::Ouvrir(const DossierStyle& autre)
{
    style = autre;
    fichiers.Relever(style.Essentiels());
    style.Charger_Style(dessin);
    texte_style->clear();
    texte_style->document()->setModified(false);
    skin->reglages = dessin.peau;
    skin->Picture = dessin.image_peau;
    skin->Appliquer_Skin();
    Montrer();
    enregistree = Empreinte();
}

// The skin's colours, the printed rules and the strip stay.
void FenetreStyle::Nouveau()
{
    dessin.image_peau = {};
    dessin.peau.Picture.clear();
    for (const Element element : elements)
        if (element != FichierStyle::Trait_H_Papier && element != FichierStyle::Trait_V_Papier)
            dessin[element].image = dessin[element].chargee = Dessin::Image_Defaut(element);
    Ouvrir(DossierStyle(sans_nom));
}

// A style is known by its name alone, whatever folder the user has browsed to.
std::optional<DossierStyle> FenetreStyle::Demander_Style(bool enregistrer)
{
    const QString filtre = Traduit("Styles") + " (*.qzv *.Qzv)";
    const QString choisi = enregistrer
        ? QFileDialog::getSaveFileName(this, {}, DossierStyle::Dossier(), filtre, nullptr, QFileDialog::DontConfirmOverwrite)
        : QFileDialog::getOpenFileName(this, {}, DossierStyle::Dossier(), filtre);
    if (choisi.isEmpty())
        return {};
    const DossierStyle autre(choisi);
    if (enregistrer && autre.Existe() && !Messages::Demander(this, Traduit("Remplacer le style %1 ?").arg(autre.Nom_Style)))
        return {};
    return autre;
}

// What the user has typed into the box is saved as it stands.
void FenetreStyle::Construire_Texte_Style()
{
    if (texte_style->document()->isModified() && !texte_style->document()->isEmpty())
        return;
    texte_style->setPlainText(DossierStyle::Construire_Texte_Style(dessin));
    texte_style->document()->setModified(false);
}

void FenetreStyle::Enregistrer_Style(const DossierStyle& sous)
{
    if (sous.Sans_Nom()) {
        QApplication::beep();
        return Afficher_Message(Traduit("Donnez un nom au style : « Enregistrer sous »"));
    }
    if (const QString pris = sous.Fichier_Pris(dessin); !pris.isEmpty())
        return Messages::Avertir(this, Traduit("%1 appartient à un autre style : choisissez un autre nom.").arg(pris));
    if (sous.Nom_Style == style.Nom_Style && !fichiers.Peut_Remplacer(this))
        return;
    Construire_Texte_Style();
    {
        const Sablier sablier;
        sous.Enregistrer_Style(dessin, texte_style->toPlainText());
    }
    style = sous;
    fichiers.Relever(style.Essentiels());
    texte_style->document()->setModified(false);
    enregistree = Empreinte();
    Montrer();
    Form2(style, this).exec();
}

// Their files go at once, even when the user then leaves the style as it was.
bool FenetreStyle::Peut_Retablir(std::initializer_list<Element> elements)
{
    const auto images = std::ranges::count_if(elements, [this](Element element) { return style.Est_Enregistre(element); });
    return images == 0 || Messages::Confirmer(this, Traduit("Images de ce style qui seront supprimées : %1").arg(images), true);
}

void FenetreStyle::Retablir(Element element)
{
    dessin.Retablir(element);
    style.Supprimer_Fichier(element);
}

void FenetreStyle::Supprimer_Images()
{
    const QStringList images = style.Images();
    if (images.size() > 1
        && !Messages::Confirmer(this, Traduit("Supprimer les %1 images enregistrées de ce style ?").arg(images.size()), true))
        return;
    for (const QString& image : images)
        QFile::remove(image);
    fichiers.Relever(style.Essentiels());
}

void FenetreStyle::Choisir_Couleur(QRgb& couleur)
{
    if (const QColor choix = QColorDialog::getColor(QColor(couleur), this); choix.isValid())
        couleur = choix.rgb();
}

void FenetreStyle::Choisir_Fond()
{
    const QString fichier = QFileDialog::getOpenFileName(
        this, {}, {}, Traduit("Images") + " (*.bmp *.ico *.png *.jpg *.gif);;" + Traduit("Tous les fichiers") + " (*)");
    if (fichier.isEmpty())
        return;
    const QImage image = FichierStyle::Lire_Image(fichier);
    if (image.isNull())
        throw Erreur(Traduit("%1 n'est pas une image.").arg(fichier));
    dessin.Poser_Fond(image);
}

void FenetreStyle::Copier_Element()
{
    if (!echantillons->Element_Choisi)
        return Afficher_Message(Traduit("Cliquez d'abord sur un élément du style."));
    QGuiApplication::clipboard()->setImage(Dessin::Aplatir(dessin[*echantillons->Element_Choisi].image, dessin.Cle()));
    if (!Demarrer_Programme_De_Dessin())
        Afficher_Message(Traduit("L'image est dans le presse-papiers : collez-la dans un programme de dessin."));
}

void FenetreStyle::Coller_Element()
{
    const QImage image = QGuiApplication::clipboard()->image();
    if (!echantillons->Element_Choisi)
        Afficher_Message(Traduit("Cliquez d'abord sur un élément du style."));
    else if (image.isNull())
        Afficher_Message(Traduit("Le presse-papiers ne contient pas d'image."));
    else
        dessin.Coller(*echantillons->Element_Choisi, image);
}

void FenetreStyle::contextMenuEvent(QContextMenuEvent* evenement)
{
    menu_fond->popup(evenement->globalPos());
}
}
