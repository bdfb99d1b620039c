#pragma once

#include "controls/Apparence.h"
#include "tests/Banc.h"

#include <QAbstractButton>
#include <QApplication>
#include <QLineEdit>
#include <QMessageBox>
#include <QTest>
#include <QTimer>

// A window over a fresh timetable file, driven by the names of its controls.
template <typename Fenetre>
class FenetreEssai
{
public:
    FenetreEssai() { banc.Ouvrir(contexte); }

    void Ouvrir(const QString& table)
    {
        fenetre = std::make_unique<Fenetre>(contexte, table);
        fenetre->show();
        QVERIFY(QTest::qWaitForWindowActive(fenetre.get()));
    }
    template <typename T = QLineEdit>
    T* Trouver(const char* nom) const
    {
        T* controle = fenetre->template findChild<T*>(nom);
        if (!controle)
            qFatal("no control %s", nom);
        return controle;
    }
    void Cliquer(const char* nom) const { QTest::mouseClick(Trouver<QAbstractButton>(nom), Qt::LeftButton); }
    void Taper(const char* nom, const QString& texte) const
    {
        auto* champ = Trouver(nom);
        champ->setFocus();
        champ->selectAll();
        QTest::keyClicks(champ, texte);
    }
    int Compter(const QString& table, const QString& condition = "1") const
    {
        return contexte.base.Lire("SELECT count(*) FROM `" + table + "` WHERE " + condition)[0].Entier(0);
    }

    // Answers the next message; its words come through `texte`.
    static void Repondre(QMessageBox::StandardButton reponse, QString* texte = nullptr)
    {
        QTimer::singleShot(200, qApp, [=] {
            auto* boite = qobject_cast<QMessageBox*>(QApplication::activeModalWidget());
            if (!boite)
                qFatal("no message");
            if (texte)
                *texte = boite->text();
            QTest::mouseClick(boite->button(reponse), Qt::LeftButton);
        });
    }

    Banc banc;
    Contexte contexte;
    std::unique_ptr<Fenetre> fenetre;
};
