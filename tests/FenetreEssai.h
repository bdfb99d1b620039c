#pragma once

#include "controls/look/Apparence.h"
#include "tests/Banc.h"
#include "tests/Gestes.h"

// A window over a fresh timetable file, driven by the names of its controls.
template <typename Fenetre>
class FenetreEssai
{
public:
    FenetreEssai() { banc.Ouvrir(contexte); }

    template <typename... Reste>
    void Ouvrir(const Reste&... reste)
    {
        fenetre.reset();   // the one before stores its settings
        fenetre = std::make_unique<Fenetre>(contexte, reste...);
        fenetre->show();
        QVERIFY(QTest::qWaitForWindowActive(fenetre.get()));
    }
    template <typename T = QWidget>
    T* Trouver(const QString& nom) const
    {
        return Controle<T>(fenetre.get(), nom);
    }
    void Cliquer(const QString& nom) const { ::Cliquer(fenetre.get(), nom); }
    void Taper(const QString& nom, const QString& texte) const { Remplir(fenetre.get(), nom, texte); }
    void Choisir(const QString& nom, const QString& entree) const { ::Choisir(fenetre.get(), nom, entree); }
    int Compter(const QString& table, const QString& condition = "1") const
    {
        return ::Compter(contexte.base, Base::Nom(table) + " WHERE " + condition);
    }

    Banc banc;
    Contexte contexte;
    std::unique_ptr<Fenetre> fenetre;
};
