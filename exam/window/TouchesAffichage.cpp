#include "exam/window/TouchesAffichage.h"

#include "controls/look/Apparence.h"
#include "controls/week/GrilleSemaine.h"
#include "exam/main/Cles.h"
#include "exam/window/Pupitre.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <QFontDialog>
#include <QInputDialog>

namespace Vodura
{
namespace
{
constexpr int pas_decalage = 60;   // of every second row at each repeat of the key, in twips

constexpr std::pair<Qt::Key, int> tailles[] = {{Qt::Key_F2, 2}, {Qt::Key_F3, 1}, {Qt::Key_F4, 8}};

// Only the face is taken.
void Choisir_Fonte_Titre(Pupitre& pupitre)
{
    Affichage& affichage = pupitre.affichage;
    bool choisie = false;
    const QFont proposee = affichage.Style_Fonte.isEmpty() ? Apparence::Police() : QFont(affichage.Style_Fonte);
    const QFont police = QFontDialog::getFont(&choisie, proposee, &pupitre.fenetre);
    if (choisie)
        affichage.Style_Fonte = police.family();
    affichage.Grand_Titre = true;
    emit pupitre.Disposer();
}
}

void Lier_Touches_Affichage(Pupitre& pupitre)
{
    Clavier& clavier = pupitre.clavier;
    for (const auto& [touche, taille] : tailles)
        clavier.Lier_Toujours(touche, [&pupitre, taille = taille](auto) {
            pupitre.affichage.Taille_Fonte = taille;
            emit pupitre.Disposer();
        });
    clavier.Lier(Qt::Key_F8, [&pupitre] { Choisir_Fonte_Titre(pupitre); });
    clavier.Lier(Qt::SHIFT | Qt::Key_F8, [&pupitre] {
        pupitre.affichage.Style_Fonte.clear();
        emit pupitre.Disposer();
    });
    clavier.Tenir(Qt::Key_F10, [&pupitre, decalage = 0](bool tenue) mutable {
        decalage = tenue ? decalage + pas_decalage : 0;
        pupitre.grille.Decaler_Rangees(decalage);
    });
}

void ZoomX_Click(Pupitre& pupitre)
{
    const std::optional<double> zoom = Lire_Zoom(QInputDialog::getText(&pupitre.fenetre, Traduit("Facteur de Zoom"),
        Traduit("Introduisez Une Nouvelle Valeur de Zoom"), QLineEdit::Normal, Nombres::Montrer(pupitre.affichage.Zoom)));
    if (!zoom)
        return;
    pupitre.contexte.reglages.Ecrire(ClesExamens::Zoom, Nombres::Texte(*zoom));
    pupitre.affichage.Zoom = *zoom;
    emit pupitre.Disposer();
}
}
