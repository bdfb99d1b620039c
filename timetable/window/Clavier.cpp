#include "timetable/window/Clavier.h"

#include "timetable/window/ActesSeances.h"
#include "timetable/window/Emploi2.h"

#include <QApplication>
#include <QColorDialog>
#include <QFontDialog>

namespace
{
using Modifs = Qt::KeyboardModifiers;
constexpr int toutes = -1;   // whatever is held with the key

void Fixer_Taille_Fonte(Emploi2& fenetre, int taille)
{
    fenetre.Reglages_Affichage().Taille_Fonte = taille <= 0 ? 8 : taille;
    fenetre.Disposer();
}

void Changer_Style_Grille(Emploi2& fenetre, int pas)
{
    int& style = fenetre.Reglages_Affichage().Style_Grille;
    style = (style + pas + 10) % 10;
    fenetre.Montrer_Affichage();
}

void Couleurs_Grille_Defaut(Emploi2& fenetre)
{
    Affichage& affichage = fenetre.Reglages_Affichage();
    affichage.Couleur_Grille_H = Cles::GrilleH.defaut;
    affichage.Couleur_Grille_M = Cles::GrilleM.defaut;
    affichage.Couleur_Grille_V = Cles::GrilleV.defaut;
    fenetre.Montrer_Affichage();
}

// Black stands for "no colour chosen".
void Choisir_Couleur_Grille(Emploi2& fenetre, int Affichage::*couleur)
{
    int& valeur = fenetre.Reglages_Affichage().*couleur;
    const QColor choix = QColorDialog::getColor(QColor(Couleurs::De_Valeur(valeur)), &fenetre);
    if (!choix.isValid() || choix == Qt::black)
        return;
    valeur = Couleurs::Valeur(choix.rgb());
    fenetre.Disposer();
}

void Changer_Largeur_Seances(Emploi2& fenetre, bool serre)
{
    fenetre.Reglages_Affichage().Mode_Serre = serre;
    fenetre.Disposer();
}

void Superposer_Semaines(Emploi2& fenetre)
{
    bool& superposees = fenetre.Reglages_Affichage().Semaines_Superposees;
    superposees = !superposees;
    QApplication::beep();
    fenetre.Disposer();
}

void Peindre_Faces(Emploi2& fenetre, bool oui)
{
    fenetre.Reglages_Affichage().Rectangle_Transp = oui;
    fenetre.Disposer();
}

void Choisir_Police(Emploi2& fenetre)
{
    bool oui = false;
    QString& police = fenetre.Reglages_Affichage().Style_Fonte;
    const QFont choix = QFontDialog::getFont(&oui, QFont(police), &fenetre);
    if (oui)
        police = choix.family();
    fenetre.Disposer();
}

void Police_Defaut(Emploi2& fenetre)
{
    fenetre.Reglages_Affichage().Style_Fonte = QString::fromUtf16(Cles::Style_Fonte.defaut);
    fenetre.Disposer();
}

struct Touche
{
    int touche, avec;
    void (*acte)(Emploi2&);
};

constexpr int aucune = Qt::NoModifier, maj = Qt::ShiftModifier, ctrl = Qt::ControlModifier, alt = Qt::AltModifier,
              pave = Qt::KeypadModifier;

// A row acts when exactly its modifiers are held.
const Touche touches[] = {
    {Qt::Key_F1, toutes, [](Emploi2& f) { f.Demander_Aide(); }},
    {Qt::Key_Plus, pave, [](Emploi2& f) { Fixer_Taille_Fonte(f, f.Reglages_Affichage().Taille_Fonte + 1); }},
    {Qt::Key_Minus, pave, [](Emploi2& f) { Fixer_Taille_Fonte(f, f.Reglages_Affichage().Taille_Fonte - 1); }},
    {Qt::Key_F2, toutes, [](Emploi2& f) { Fixer_Taille_Fonte(f, 2); }},
    {Qt::Key_F3, toutes, [](Emploi2& f) { Fixer_Taille_Fonte(f, 1); }},
    {Qt::Key_F4, toutes, [](Emploi2& f) { Fixer_Taille_Fonte(f, 0); }},
    {Qt::Key_F5, aucune, [](Emploi2& f) { f.Montrer_Titres(true); }},
    {Qt::Key_F5, maj, [](Emploi2& f) { f.Montrer_Titres(false); }},
    {Qt::Key_F6, aucune, [](Emploi2& f) { Changer_Style_Grille(f, 1); }},
    {Qt::Key_F6, maj, [](Emploi2& f) { Changer_Style_Grille(f, -1); }},
    {Qt::Key_F6, ctrl, Couleurs_Grille_Defaut},
    {Qt::Key_F7, aucune, [](Emploi2& f) { Choisir_Couleur_Grille(f, &Affichage::Couleur_Grille_H); }},
    {Qt::Key_F7, maj, [](Emploi2& f) { Choisir_Couleur_Grille(f, &Affichage::Couleur_Grille_M); }},
    {Qt::Key_F7, ctrl, [](Emploi2& f) { Choisir_Couleur_Grille(f, &Affichage::Couleur_Grille_V); }},
    {Qt::Key_F8, aucune, Choisir_Police},
    {Qt::Key_F8, maj, Police_Defaut},
    {Qt::Key_F9, aucune, [](Emploi2& f) { Peindre_Faces(f, true); }},
    {Qt::Key_F9, maj, [](Emploi2& f) { Peindre_Faces(f, false); }},
    {Qt::Key_Escape, aucune, [](Emploi2& f) { f.Actes().Basculer_Marques(false); }},
    {Qt::Key_Escape, maj, [](Emploi2& f) { f.Actes().Basculer_Marques(true); }},
    {Qt::Key_X, ctrl, [](Emploi2& f) { f.Actes().Creer_Controle(); }},
    {Qt::Key_K, alt, Superposer_Semaines},
    {Qt::Key_F11, aucune, [](Emploi2& f) { Changer_Largeur_Seances(f, true); }},
    {Qt::Key_F11, maj, [](Emploi2& f) { Changer_Largeur_Seances(f, false); }},
};
}

void Clavier::Agir(Emploi2& fenetre, int touche, Qt::KeyboardModifiers avec)
{
    for (const Touche& t : touches)
        if (t.touche == touche && (t.avec == toutes || Modifs(t.avec) == avec || (t.avec == pave && avec & Qt::KeypadModifier)))
            t.acte(fenetre);
    if (touche == Qt::Key_Delete)
        fenetre.Actes().Effacer_Rattrapage(avec);
}
