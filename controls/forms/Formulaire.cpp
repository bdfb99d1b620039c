#include "controls/forms/Formulaire.h"

#include "controls/forms/ChampsLies.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/forms/Controles.h"

#include <QComboBox>
#include <QGridLayout>
#include <QLabel>

QLabel* Cadres::Entete(const QString& nom)
{
    QLabel* entete = Apparence::Titre(nom, {});
    entete->setFont(Apparence::Police(18, QFont::Bold));
    entete->setTextFormat(Qt::PlainText);
    return entete;
}

QGroupBox* Cadres::Groupe(const QString& nom, const QString& titre)
{
    auto* groupe = Nomme<QGroupBox>(nom, titre);
    auto* contenu = new QVBoxLayout(groupe);
    contenu->setSpacing(Apparence::Pas);
    return groupe;
}

QVBoxLayout* Cadres::Contenu(QGroupBox* groupe)
{
    return static_cast<QVBoxLayout*>(groupe->layout());
}

QLineEdit* Cadres::Champ(const QString& nom, int largeur, int longueur)
{
    auto* champ = Nomme<QLineEdit>(nom);
    champ->setMaxLength(longueur);
    Dire_Le_Plein(champ);
    if (largeur > 0)
        champ->setFixedWidth(largeur);
    else
        champ->setMinimumWidth(40);
    return champ;
}

QLineEdit* Cadres::Champ_Arabe(const QString& nom, int longueur)
{
    QLineEdit* champ = Champ(nom, 0, longueur);
    champ->setLayoutDirection(Qt::RightToLeft);
    return champ;
}

KiFlaXP* Cadres::Bouton(const QString& nom, const QString& texte, const QString& icone)
{
    auto* bouton = new KiFlaXP(nom, texte, icone);
    bouton->setIconSize({14, 14});
    return bouton;
}

Cadres::Formulaire::Formulaire(QVBoxLayout* parent, Fiche* fiche) : grille(new QGridLayout), fiche(fiche)
{
    grille->setHorizontalSpacing(Apparence::Ecart);
    grille->setVerticalSpacing(Apparence::Pas);
    grille->setColumnStretch(1, 1);
    parent->addLayout(grille);
}

void Cadres::Formulaire::Ajouter(const QString& texte, QWidget* champ, const QList<QWidget*>& suite)
{
    const int ligne = grille->rowCount();
    grille->addWidget(Apparence::Etiquette("Lbl_" + champ->objectName(), texte, champ), ligne, 0);
    if (suite.isEmpty() && champ->minimumWidth() != champ->maximumWidth())
        grille->addWidget(champ, ligne, 1);
    else
        grille->addWidget(Rangee(QList<QWidget*>{champ} + suite), ligne, 1);
}

void Cadres::Formulaire::Ajouter(const QString& texte, QLineEdit* champ, const char* colonne, const QList<QWidget*>& suite)
{
    Ajouter(texte, champ, suite);
    fiche->Lier(champ, colonne);
}

void Cadres::Formulaire::Ajouter(const QString& texte, QComboBox* liste, const char* colonne, const QList<QWidget*>& suite)
{
    Ajouter(texte, liste, suite);
    fiche->Lier(liste, colonne);
}

QHBoxLayout* Cadres::Rang(const QList<QWidget*>& debut, const QList<QWidget*>& fin)
{
    auto* rang = new QHBoxLayout;
    rang->setSpacing(Apparence::Ecart);
    for (QWidget* controle : debut)
        rang->addWidget(controle);
    rang->addStretch();
    for (QWidget* controle : fin)
        rang->addWidget(controle);
    return rang;
}

QWidget* Cadres::Rangee(const QList<QWidget*>& parties)
{
    auto* rangee = new QWidget;
    auto* ligne = Sans_Marges<QHBoxLayout>(rangee, Apparence::Pas);
    bool pleine = false;
    for (QWidget* partie : parties) {
        ligne->addWidget(partie);
        pleine |= qobject_cast<QLineEdit*>(partie) && partie->minimumWidth() != partie->maximumWidth();
    }
    if (!pleine)
        ligne->addStretch();
    return rangee;
}

QWidget* Cadres::Filet()
{
    auto* filet = new QWidget;
    filet->setFixedHeight(1);
    filet->setAutoFillBackground(true);
    filet->setBackgroundRole(Apparence::Role_Filet);
    return filet;
}
