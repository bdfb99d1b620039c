#pragma once

#include "common/output/Entete.h"
#include "platform/Page.h"
#include "report/main/Rapport.h"

namespace Rapports
{
// What stands above the grid on every page of a report: the institution in two languages, its logo, the year and the titles.
class EntetePage
{
public:
    static constexpr int hauteur = 3000;   // twips

    EntetePage(const Contexte& contexte, const Rapport& rapport);   // it refers to both

    // Between x = 0 and `largeur`.
    void Imprimer(Page& page, int largeur, QRgb couleur_titre) const;
    static QRect Place_Titres(int largeur);

private:
    const Contexte& contexte;
    const Rapport& rapport;
    const Logo logo;
    QStringList francais, arabe;   // none when they are not wanted
};

// A name of more than `longueur` letters on two lines, cut at the last blank among its first 50.
QStringList Couper_Nom(const QString& nom, int longueur);
}
