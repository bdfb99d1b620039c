#include "timetable/printing/CaptureEmploi.h"

#include "controls/windows/Traduction.h"
#include "timetable/window/Disposition.h"
#include "timetable/window/PanneauAffichage.h"
#include "timetable/window/Pupitre.h"
#include "controls/week/TitreEmploi.h"

#include <QApplication>
#include <QClipboard>
#include <QScreen>

namespace
{
constexpr int hauteur_titre = 56, bord = 8;
}

CaptureEmploi::CaptureEmploi(Pupitre& pupitre)
    : pupitre(pupitre), titre(new TitreEmploi(pupitre.contexte)), grille(new GrilleSemaine(&feuille))
{
    titre->setParent(&feuille);
    feuille.setObjectName(pupitre.fenetre.objectName());   // it takes the window's captions
    Strings::Traduire_Feuille(pupitre.contexte, &feuille);
    feuille.setPalette(pupitre.fenetre.palette());
    titre->setLayoutDirection(pupitre.titre.layoutDirection());
    titre->Montrer_Dates(pupitre.affichage.Visibilite_Dates);
    titre->Montrer_Message(pupitre.titre.Message());
    titre->Regler_Police(pupitre.affichage.Police());
    for (const char* commande : {"Image9", "Command2", "Cap", "Image_Cap", "Lab_Email", "Image_Email", "Signe_Aide"})
        for (QWidget* controle : feuille.findChildren<QWidget*>(commande))
            controle->setFixedSize(0, 0);   // not merely hidden: the titles show their own again
}

QImage CaptureEmploi::Capturer(EmploiMontre& emploi)
{
    const QSize ecran = pupitre.fenetre.screen()->size();
    grille->Disposer(Disposer_Vue(pupitre.contexte, pupitre.affichage, pupitre.style, emploi, emploi.vue, ecran, 0, false));
    grille->Montrer(emploi.semaine, pupitre.vues.Marques_Montrees(emploi.vue));
    grille->setGeometry({{0, hauteur_titre}, grille->Taille()});
    feuille.resize(grille->width() + bord, hauteur_titre + grille->height());
    titre->resize(feuille.width(), hauteur_titre);
    titre->Montrer_Validite(emploi.Debut_Validite, emploi.Fin_Validite);
    titre->Montrer(Titres::Lire(pupitre.contexte, emploi.vues.libelles, emploi.vue), emploi.vue);
    titre->Aligner(grille->Bords().first, grille->Bords().second);
    QApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
    return feuille.grab().toImage().convertToFormat(QImage::Format_RGB32);
}

QImage Capturer_Fenetre(Pupitre& pupitre)
{
    const QImage image = CaptureEmploi(pupitre).Capturer(pupitre.emploi);
    QApplication::clipboard()->setImage(image);
    return image;
}
