#pragma once

#include "report/viewer/PagesRapport.h"

#include <QWidget>

class Apercu;
class CaseFichier;
class KiFlaXP;
class QAbstractButton;
class QBoxLayout;
class QButtonGroup;
class QLabel;
class QLineEdit;

namespace Rapports
{
// The viewer: one report, a page at a time, with what prints, exports and rearranges it.
class FrmData : public QWidget
{
    Q_OBJECT

public:
    // `refaire` builds the same report once more.
    using Refaire = std::function<Rapport()>;
    FrmData(Contexte& contexte, Rapport rapport, Refaire refaire = {});

    void Ouvrir();   // shows it; a report that lies on its side takes the whole screen

    const GrilleRapport& Grille() const { return *grille; }
    const PagesRapport& Pages() const { return *pages; }

signals:
    void Fermee();

protected:
    void closeEvent(QCloseEvent* evenement) override;
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    enum class Edition { Super, Format };

    QBoxLayout* Barre_Aspect();
    QBoxLayout* Barre_Commandes();
    QAbstractButton* Pastille(const char* nom, QRgb Teintes::*teinte);
    void Relier_Page();

    void Relire();           // before it goes out: what was corrected meanwhile must not be printed as it was
    void Mettre_En_Page();   // after a change of the aspect; the page stays
    void Raf_Raf();          // after a change of the rows or columns: from the first page
    void Afficher_Page(int numero);
    void Tourner(int sens);
    void Choisir_Fonte();

    void Cliquer_Page(const QPoint& point, Qt::MouseButton bouton);
    void Choisir_Champs();
    void Questionner(GrilleRapport::Colonne colonne);
    void Editer(Edition quoi);
    void Finir_Edition(bool appliquer);

    void Imprimer(bool tout);
    void Exporter();
    bool A_Garder() const;   // the administrator has changed what all reports of this kind can show
    void Enregistrer_Modifications();

    Contexte& contexte;
    std::unique_ptr<GrilleRapport> grille;
    const Refaire refaire;
    Aspect aspect;
    std::unique_ptr<PagesRapport> pages;
    int Page_Courante = 1;
    QString Fichier_Export;
    Edition Mode_Edition = Edition::Super;
    bool Entete_Modifie = false, Couleurs_Modifiees = false;

    Apercu* apercu;
    QLineEdit* champ_entete;
    QLabel *numero_page, *etat;
    KiFlaXP *bouton_fonte, *entetes_d_origine;
    CaseFichier* en_fichier;
    QButtonGroup* orientations;
    std::vector<QAbstractButton*> en_arriere, en_avant;
};
}
