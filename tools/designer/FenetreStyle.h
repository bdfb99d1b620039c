#pragma once

#include "common/run/Contexte.h"
#include "common/run/LigneCommande.h"
#include "controls/windows/FichiersLus.h"
#include "tools/designer/DossierStyle.h"

#include <QMainWindow>

class Attente;
class KiFlaXP;
class QCheckBox;
class QComboBox;
class QPlainTextEdit;
class QRadioButton;
class SKin;

namespace Createur
{
class Echantillons;

// The designer's window. It wears the skin from which the cells are drawn.
class FenetreStyle : public QMainWindow
{
    Q_OBJECT

public:
    FenetreStyle(Contexte& contexte, const LigneCommande& ligne);

protected:
    void contextMenuEvent(QContextMenuEvent* evenement) override;

private:
    // Form1Construction.cpp
    void Construire_Menus();
    QWidget* Construire_Scene();
    QWidget* Construire_Commandes();
    QWidget* Construire_Hachures();
    QWidget* Construire_Fichiers();
    QLayout* Construire_Boutons();
    KiFlaXP* Bouton(const char* nom, const char* icone, const std::function<void()>& acte);
    template <typename Emetteur, typename Signal, typename F>
    void Au_Changement(Emetteur* emetteur, Signal signal, F changement);

    void Montrer();   // the drawing, in every control
    void Ouvrir(const DossierStyle& autre);
    void Nouveau();
    std::optional<DossierStyle> Demander_Style(bool enregistrer);
    void Enregistrer_Style(const DossierStyle& sous);
    bool Modifie() const;
    QString Empreinte() const;   // changes with whatever of the drawing is saved
    void Construire_Texte_Style();
    bool Peut_Retablir(std::initializer_list<Element> elements);
    void Retablir(Element element);
    void Supprimer_Images();
    void Choisir_Couleur(QRgb& couleur);
    void Choisir_Fond();
    void Copier_Element();
    void Coller_Element();

    Contexte& contexte;
    DossierStyle style{sans_nom};
    FichiersLus fichiers;   // of that style
    Dessin dessin;
    QString enregistree;   // its mark as it was opened or saved last
    Attente* attente;

    SKin* skin = nullptr;
    Echantillons* echantillons = nullptr;
    QMenu* menu_fond = nullptr;
    QComboBox *motif_ecran = nullptr, *motif_papier = nullptr;
    QCheckBox *poser_icone = nullptr, *teinter_skin = nullptr, *avec_transparence = nullptr;
    QRadioButton *un_seul_fichier = nullptr, *plusieurs_fichiers = nullptr;
    QPlainTextEdit* texte_style = nullptr;
};
}
