#include "timetable/window/TouchesAffichage.h"

#include "common/run/Cles.h"
#include "timetable/window/Pupitre.h"

#include <QApplication>
#include <QColorDialog>
#include <QFontDialog>

namespace
{
void Fixer_Taille_Fonte(Pupitre& pupitre, int taille)
{
    pupitre.affichage.Taille_Fonte = taille <= 0 ? 8 : taille;
    emit pupitre.Disposer();
}

void Changer_Style_Grille(Pupitre& pupitre, int pas)
{
    int& style = pupitre.affichage.Style_Grille;
    style = (style + pas + 10) % 10;
    emit pupitre.Disposer();
}

void Couleurs_Grille_Defaut(Pupitre& pupitre)
{
    Affichage& affichage = pupitre.affichage;
    affichage.Couleur_Grille_H = Cles::GrilleH.defaut;
    affichage.Couleur_Grille_M = Cles::GrilleM.defaut;
    affichage.Couleur_Grille_V = Cles::GrilleV.defaut;
    emit pupitre.Disposer();
}

// Black stands for "no colour chosen".
void Choisir_Couleur_Grille(Pupitre& pupitre, int Affichage::*couleur)
{
    int& valeur = pupitre.affichage.*couleur;
    const QColor choix = QColorDialog::getColor(QColor(Couleurs::De_Valeur(valeur)), &pupitre.fenetre);
    if (!choix.isValid() || choix == Qt::black)
        return;
    valeur = Couleurs::Valeur(choix.rgb());
    emit pupitre.Disposer();
}

void Changer_Largeur_Seances(Pupitre& pupitre, bool serre)
{
    pupitre.affichage.Mode_Serre = serre;
    emit pupitre.Disposer();
}

void Superposer_Semaines(Pupitre& pupitre)
{
    bool& superposees = pupitre.affichage.Semaines_Superposees;
    superposees = !superposees;
    QApplication::beep();
    emit pupitre.Disposer();
}

void Peindre_Faces(Pupitre& pupitre, bool oui)
{
    pupitre.affichage.Rectangle_Transp = oui;
    emit pupitre.Disposer();
}

void Choisir_Police(Pupitre& pupitre)
{
    bool oui = false;
    QString& police = pupitre.affichage.Style_Fonte;
    const QFont choix = QFontDialog::getFont(&oui, QFont(police), &pupitre.fenetre);
    if (oui)
        police = choix.family();
    emit pupitre.Disposer();
}

void Police_Defaut(Pupitre& pupitre)
{
    pupitre.affichage.Style_Fonte = QString::fromUtf16(Cles::Style_Fonte.defaut);
    emit pupitre.Disposer();
}

void Montrer_Titres(Pupitre& pupitre, bool oui)
{
    pupitre.affichage.Montrer_Titre = oui;
    emit pupitre.Raf_Memoire();
}

const struct
{
    QKeyCombination touches;
    void (*acte)(Pupitre&);
} touches_affichage[] = {
    {Qt::KeypadModifier | Qt::Key_Plus, [](Pupitre& p) { Fixer_Taille_Fonte(p, p.affichage.Taille_Fonte + 1); }},
    {Qt::KeypadModifier | Qt::Key_Minus, [](Pupitre& p) { Fixer_Taille_Fonte(p, p.affichage.Taille_Fonte - 1); }},
    {Qt::Key_F5, [](Pupitre& p) { Montrer_Titres(p, true); }},
    {Qt::SHIFT | Qt::Key_F5, [](Pupitre& p) { Montrer_Titres(p, false); }},
    {Qt::Key_F6, [](Pupitre& p) { Changer_Style_Grille(p, 1); }},
    {Qt::SHIFT | Qt::Key_F6, [](Pupitre& p) { Changer_Style_Grille(p, -1); }},
    {Qt::CTRL | Qt::Key_F6, Couleurs_Grille_Defaut},
    {Qt::Key_F7, [](Pupitre& p) { Choisir_Couleur_Grille(p, &Affichage::Couleur_Grille_H); }},
    {Qt::SHIFT | Qt::Key_F7, [](Pupitre& p) { Choisir_Couleur_Grille(p, &Affichage::Couleur_Grille_M); }},
    {Qt::CTRL | Qt::Key_F7, [](Pupitre& p) { Choisir_Couleur_Grille(p, &Affichage::Couleur_Grille_V); }},
    {Qt::Key_F8, Choisir_Police},
    {Qt::SHIFT | Qt::Key_F8, Police_Defaut},
    {Qt::Key_F9, [](Pupitre& p) { Peindre_Faces(p, true); }},
    {Qt::SHIFT | Qt::Key_F9, [](Pupitre& p) { Peindre_Faces(p, false); }},
    {Qt::ALT | Qt::Key_K, Superposer_Semaines},
    {Qt::Key_F11, [](Pupitre& p) { Changer_Largeur_Seances(p, true); }},
    {Qt::SHIFT | Qt::Key_F11, [](Pupitre& p) { Changer_Largeur_Seances(p, false); }},
};
}

void Lier_Touches_Affichage(Pupitre& pupitre)
{
    for (const auto& [touches, acte] : touches_affichage)
        pupitre.clavier.Lier(touches, [&pupitre, acte = acte] { acte(pupitre); });
    for (const auto& [touche, taille] : {std::pair(Qt::Key_F2, 2), {Qt::Key_F3, 1}, {Qt::Key_F4, 0}})
        pupitre.clavier.Lier_Toujours(touche, [&pupitre, taille = taille](auto) { Fixer_Taille_Fonte(pupitre, taille); });
}
