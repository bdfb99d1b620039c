#include "exam/printing/Impression.h"

#include "common/output/Tirages.h"
#include "common/run/Numerotes.h"
#include "controls/forms/Controles.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/EnvoiSuivi.h"
#include "controls/output/Serie.h"
#include "controls/week/BarreEmploi.h"
#include "controls/week/GrilleSemaine.h"
#include "controls/week/TitreEmploi.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "exam/printing/PageExamens.h"
#include "exam/printing/PanneauImpression.h"
#include "exam/printing/Tirage.h"
#include "exam/window/PanneauChoix.h"
#include "exam/window/Pupitre.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QClipboard>
#include <QLayout>
#include <QPainter>

namespace Vodura
{
namespace
{
// With the hours that a low window has scrolled out of sight.
QPixmap Capturer_Entiere(GrilleSemaine& grille)
{
    const QSize avant = grille.size();
    grille.resize(avant.expandedTo(grille.Taille()));
    const QPixmap image = grille.grab();
    grille.resize(avant);
    return image;
}
}

Impression::Impression(Pupitre& pupitre) : pupitre(pupitre), contexte(pupitre.contexte), panneau(new PanneauImpression(contexte))
{
    auto* KiFlaXP3 = new KiFlaXP("KiFlaXP3", "Imprimer", "imprimer");
    pupitre.barre.Ajouter(KiFlaXP3, BarreEmploi::Apres_Annuler);
    pupitre.barre.layout()->addWidget(panneau);
    Relier(KiFlaXP3, &KiFlaXP::clicked, &pupitre.fenetre, [this] { Imprimer(); });
    connect(
        &pupitre, &Pupitre::Semaine_Montree, KiFlaXP3, [KiFlaXP3, &pupitre] { KiFlaXP3->setEnabled(!pupitre.emploi.vue.nom.isEmpty()); });
    if (pupitre.Voit_Tout())
        pupitre.clavier.Lier(Qt::SHIFT | Qt::Key_F10, [this] { Imprimer_Totalite(); });
}

bool Impression::Avec_Mail() const
{
    return panneau->Avec_Mail() && pupitre.emploi.vue.genre == Vue::Enseignant;
}

// Titles and grid draw themselves into the picture: nothing that covers them on the screen gets into it.
QImage Impression::Capturer_Fenetre() const
{
    QApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
    const QPixmap titre = pupitre.titre.grab(), grille = Capturer_Entiere(pupitre.grille);
    QImage image(grille.width(), titre.height() + grille.height(), QImage::Format_RGB32);
    image.fill(pupitre.fenetre.palette().color(QPalette::Window));
    QPainter peintre(&image);
    peintre.drawPixmap(titre.rect(), titre);
    peintre.drawPixmap(grille.rect().translated(0, titre.height()), grille);
    return image;
}

// Gives the file written, "" on paper.
QString Impression::Tirer(const Tirage& tirage) const
{
    const ExamensMontres& emploi = pupitre.emploi;
    if (!emploi.semaine.Lue)
        throw Erreur(Traduit("Cet emploi n'a pas pu être lu"));
    const TourExamens tour{.titre = pupitre.titre.Titre(), .message = pupitre.titre.Message(), .departement = pupitre.choix.Departement()};
    try {
        return tirage.Emettre(Imprimer_Examens(contexte, emploi, pupitre.affichage, tour), emploi.vue.nom);
    } catch (const Erreur& erreur) {
        throw Erreur(contexte.textes.Texte(Numerote::Erreur_Impression) + erreur.Texte());
    }
}

// Unsaved exams are printed as they are shown, but never mailed.
void Impression::Imprimer()
{
    if (Avec_Mail())
        pupitre.Exiger_Enregistre();
    if (pupitre.Changed() || pupitre.emploi.brouillon.En_Attente())
        emit pupitre.Montrer_Semaine();
    else
        emit pupitre.Afficher_Examens();

    const Sablier sablier;
    const QString nom = pupitre.emploi.vue.nom;
    const Tirage tirage(contexte, pupitre.emploi, panneau->En_Fichier());
    const QString fichier = Tirer(tirage);
    if (fichier.isEmpty())
        return Afficher_Message(tirage.sortie.Annonce(fichier));
    const QImage image = Capturer_Fenetre();
    QApplication::clipboard()->setImage(image);
    tirage.Garder_Image(image, nom, panneau->Avec_Bmp());
    if (!Avec_Mail())
        return Afficher_Message(tirage.sortie.Annonce(fichier));
    Envoyer_Et_Dire(contexte.reglages, tirage.Courriel_Examens(nom, fichier), Liaison::Selon_Compte);
}

void Impression::Imprimer_Totalite()
{
    const Vue avant = pupitre.emploi.vue;
    pupitre.Exiger_Enregistre();
    if (pupitre.choix.Noms().isEmpty())
        return Afficher_Message(Traduit("La liste est vide"));
    const QString mot = QString::fromUtf8(mots_vues[avant.genre]);
    const QString courrier = Avec_Mail() ? '\n' + Traduit("Chacun recevra le sien par courrier.") : QString();
    if (!Messages::Demander(&pupitre.fenetre, Traduit("Est-ce qu'il faut imprimer la Totalité des " + mot + " ?") + courrier))
        return;

    pupitre.titre.Montrer({}, {});                  // a typed title is for one page
    emit pupitre.Choisir(avant.genre, avant.nom);   // another station may have added some since the list was filled
    const QStringList noms = pupitre.choix.Noms();
    const Tirage tirage(contexte, pupitre.emploi, panneau->En_Fichier());
    const auto imprimer = [&](const QString& nom) {
        // Without the network this fails, for the list at the end. The window would ask for an OK at each class.
        pupitre.emploi.Charger_Dates();
        emit pupitre.Choisir(avant.genre, nom);
        if (pupitre.emploi.vue.nom != nom)   // renamed or deleted meanwhile
            throw Erreur(Traduit("Cet emploi n'a pas pu être lu"));
        const QString fichier = Tirer(tirage);
        if (fichier.isEmpty())
            return;
        tirage.Garder_Image(Capturer_Fenetre(), nom, panneau->Avec_Bmp());
        if (Avec_Mail())
            Envoyer_Mail_Et_Attendre(contexte.reglages, tirage.Courriel_Examens(nom, fichier), Liaison::Selon_Compte);
    };
    const Serie::Bilan bilan
        = Serie::Pour_Chacun(contexte, &pupitre.fenetre, Traduit("Impression des: " + mot), Semestre::Qui(avant.genre), noms, imprimer);
    emit pupitre.Choisir(avant.genre, avant.nom);
    Serie::Dire_Imprimes(&pupitre.fenetre, bilan, panneau->En_Fichier() ? tirage.Dossier() : QString());
}
}
