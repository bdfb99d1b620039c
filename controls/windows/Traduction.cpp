#include "controls/windows/Traduction.h"

#include "controls/look/Apparence.h"
#include "controls/windows/Aide.h"

#include <QAbstractButton>
#include <QAction>
#include <QGroupBox>
#include <QLabel>
#include <QMenu>
#include <QMultiHash>
#include <QTabWidget>

namespace
{
void Legender(QObject* objet, const QString& texte)
{
    if (auto* bouton = qobject_cast<QAbstractButton*>(objet))
        bouton->setText(texte);
    else if (auto* etiquette = qobject_cast<QLabel*>(objet))
        etiquette->setText(texte);
    else if (auto* groupe = qobject_cast<QGroupBox*>(objet))
        groupe->setTitle(texte);
    else if (auto* menu = qobject_cast<QMenu*>(objet))
        menu->setTitle(texte);
    else if (auto* action = qobject_cast<QAction*>(objet))
        action->setText(texte);
    else if (auto* partie = qobject_cast<QWidget*>(objet)) {
        // The pages of tabs lie in a stack inside the tab widget.
        auto* onglets = partie->parentWidget() ? qobject_cast<QTabWidget*>(partie->parentWidget()->parentWidget()) : nullptr;
        if (onglets && onglets->indexOf(partie) >= 0)
            onglets->setTabText(onglets->indexOf(partie), texte);
        else if (partie->isWindow())
            partie->setWindowTitle(texte);
    }
}

void Poser_Bulle(QObject* objet, const QString& texte)
{
    objet->setProperty("toolTip", texte);
    if (const auto* etiquette = qobject_cast<QLabel*>(objet); etiquette && etiquette->buddy())
        etiquette->buddy()->setToolTip(texte);
}

void Appliquer_Texte(QObject* objet, const Textes::Legende& legende, Langue langue)
{
    static constexpr int points[] = {0, 12, 16, 10};
    if (auto* controle = qobject_cast<QWidget*>(objet); controle && langue == Langue::Arabe && legende.fonte >= 1 && legende.fonte <= 3)
        controle->setFont(Apparence::Police_Arabe(points[legende.fonte]));
    Legender(objet, legende.texte);
}

QMultiHash<QString, QObject*> Index(QWidget* feuille)
{
    QMultiHash<QString, QObject*> index{{feuille->objectName().toLower(), feuille}};
    for (QObject* objet : feuille->findChildren<QObject*>())
        if (!objet->objectName().isEmpty())
            index.insert(objet->objectName().toLower(), objet);
    return index;
}

void Traduire(const Contexte& contexte, QWidget* feuille, bool bulles_seules)
{
    if (!contexte.langue.Ouverte())
        return;   // the start of the program has told so
    const auto index = Index(feuille);
    for (const Textes::Legende& legende : contexte.textes.Feuille(contexte.langue, feuille->objectName())) {
        const bool bulle = legende.controle.startsWith('?');
        // Names that differ in letter case only name the same control.
        for (QObject* objet : index.values(legende.Nom().toLower().mid(bulle ? 1 : 0)))
            if (bulle)
                Poser_Bulle(objet, legende.texte);
            else if (!bulles_seules)
                Appliquer_Texte(objet, legende, contexte.textes.langue);
    }
}
}

void Strings::Traduire_Feuille(const Contexte& contexte, QWidget* feuille)
{
    Lier_Aide(contexte, feuille);
    Traduire(contexte, feuille, false);
}

void Strings::Poser_Bulles(const Contexte& contexte, QWidget* feuille)
{
    Traduire(contexte, feuille, true);
}
