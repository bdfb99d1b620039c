#include "timetable/window/TouchesAffichage.h"

#include "common/run/Cles.h"
#include "timetable/window/Pupitre.h"

#include <QApplication>
#include <QColorDialog>
#include <QFontDialog>

namespace
{
void Fixer_Taille_Fonte(Affichage& affichage, int taille)
{
    affichage.Taille_Fonte = taille <= 0 ? 8 : taille;
}

void Changer_Style_Grille(Affichage& affichage, int pas)
{
    affichage.Style_Grille = (affichage.Style_Grille + pas + 10) % 10;
}

void Couleurs_Grille_Defaut(Pupitre& pupitre)
{
    Affichage& affichage = pupitre.affichage;
    affichage.Couleur_Grille_H = Cles::GrilleH.defaut;
    affichage.Couleur_Grille_M = Cles::GrilleM.defaut;
    affichage.Couleur_Grille_V = Cles::GrilleV.defaut;
}

// Black stands for "no colour chosen".
void Choisir_Couleur_Grille(Pupitre& pupitre, int Affichage::*couleur)
{
    int& valeur = pupitre.affichage.*couleur;
    const QColor choix = QColorDialog::getColor(QColor(Couleurs::De_Valeur(valeur)), &pupitre.fenetre);
    if (choix.isValid() && choix != Qt::black)
        valeur = Couleurs::Valeur(choix.rgb());
}

void Superposer_Semaines(Pupitre& pupitre)
{
    bool& superposees = pupitre.affichage.Semaines_Superposees;
    superposees = !superposees;
    QApplication::beep();
}

void Choisir_Police(Pupitre& pupitre)
{
    bool oui = false;
    QString& police = pupitre.affichage.Style_Fonte;
    const QFont choix = QFontDialog::getFont(&oui, QFont(police), &pupitre.fenetre);
    if (oui)
        police = choix.family();
}

void Montrer_Titres(Pupitre& pupitre, bool oui)
{
    pupitre.affichage.Montrer_Titre = oui;
    emit pupitre.Raf_Memoire();
}

// The grid is laid out again after each.
const struct
{
    QKeyCombination touches;
    void (*acte)(Pupitre&);
} touches_affichage[] = {
    {Qt::KeypadModifier | Qt::Key_Plus, [](Pupitre& p) { Fixer_Taille_Fonte(p.affichage, p.affichage.Taille_Fonte + 1); }},
    {Qt::KeypadModifier | Qt::Key_Minus, [](Pupitre& p) { Fixer_Taille_Fonte(p.affichage, p.affichage.Taille_Fonte - 1); }},
    {Qt::Key_F5, [](Pupitre& p) { Montrer_Titres(p, true); }},
    {Qt::SHIFT | Qt::Key_F5, [](Pupitre& p) { Montrer_Titres(p, false); }},
    {Qt::Key_F6, [](Pupitre& p) { Changer_Style_Grille(p.affichage, 1); }},
    {Qt::SHIFT | Qt::Key_F6, [](Pupitre& p) { Changer_Style_Grille(p.affichage, -1); }},
    {Qt::CTRL | Qt::Key_F6, Couleurs_Grille_Defaut},
    {Qt::Key_F7, [](Pupitre& p) { Choisir_Couleur_Grille(p, &Affichage::Couleur_Grille_H); }},
    {Qt::SHIFT | Qt::Key_F7, [](Pupitre& p) { Choisir_Couleur_Grille(p, &Affichage::Couleur_Grille_M); }},
    {Qt::CTRL | Qt::Key_F7, [](Pupitre& p) { Choisir_Couleur_Grille(p, &Affichage::Couleur_Grille_V); }},
    {Qt::Key_F8, Choisir_Police},
    {Qt::SHIFT | Qt::Key_F8, [](Pupitre& p) { p.affichage.Style_Fonte = QString::fromUtf16(Cles::Style_Fonte.defaut); }},
    {Qt::Key_F9, [](Pupitre& p) { p.affichage.Rectangle_Transp = true; }},
    {Qt::SHIFT | Qt::Key_F9, [](Pupitre& p) { p.affichage.Rectangle_Transp = false; }},
    {Qt::ALT | Qt::Key_K, Superposer_Semaines},
    {Qt::Key_F11, [](Pupitre& p) { p.affichage.Mode_Serre = true; }},
    {Qt::SHIFT | Qt::Key_F11, [](Pupitre& p) { p.affichage.Mode_Serre = false; }},
};
}

void Lier_Touches_Affichage(Pupitre& pupitre)
{
    for (const auto& [touches, acte] : touches_affichage)
        pupitre.clavier.Lier(touches, [&pupitre, acte = acte] {
            acte(pupitre);
            emit pupitre.Disposer();
        });
    for (const auto& [touche, taille] : {std::pair(Qt::Key_F2, 2), {Qt::Key_F3, 1}, {Qt::Key_F4, 0}})
        pupitre.clavier.Lier_Toujours(touche, [&pupitre, taille = taille](auto) {
            Fixer_Taille_Fonte(pupitre.affichage, taille);
            emit pupitre.Disposer();
        });
}
