#pragma once

#include "tests/FenetreEssai.h"
#include "timetable/window/Emploi2.h"

#include <QLabel>
#include <QListWidget>

constexpr QPoint debut(14, 8), milieu(70, 35);   // of a session: its hour, and where it is clicked itself

// What bubbles have told: a slow desktop takes one away before anybody looks.
struct Bulles : QObject
{
    Bulles() { qApp->installEventFilter(this); }
    bool eventFilter(QObject* objet, QEvent* evenement) override
    {
        if ((evenement->type() == QEvent::Show || evenement->type() == QEvent::Paint) && objet->inherits("QTipLabel"))
            dites << static_cast<const QLabel*>(objet)->text();
        return false;
    }
    QStringList dites;
};

// The attendance mode, and what is clicked on its sessions.
struct FenetrePointage : FenetreEssai<Emploi2>
{
    void Montrer(const char* genre, const QString& nom) const
    {
        Cliquer(genre);
        Choisir("Combo2", nom);
    }
    void Toucher(const char* nom, const QPoint& point, Qt::KeyboardModifiers touches = {}) const
    {
        QVERIFY(QTest::qWaitForWindowActive(fenetre.get()));
        ::Cliquer(Trouver<Seance>(nom), point, touches);
    }
    // Ticks or unticks these teachers in the question that a click brings up; gives who was ticked.
    QStringList Cocher(const char* nom, const QPoint& point, Qt::KeyboardModifiers touches, const QStringList& noms) const
    {
        QStringList coches;
        Dans(
            "Abs_Ens", [&] { Toucher(nom, point, touches); },
            [&](QWidget* choix) {
                auto* liste = Controle<QListWidget>(choix, "List1");
                for (int i = 0; i < liste->count(); ++i) {
                    const QListWidgetItem* ligne = liste->item(i);
                    if (ligne->checkState() == Qt::Checked)
                        coches << ligne->text();
                    if (noms.contains(ligne->text()))
                        ::Cliquer(liste->viewport(), liste->visualItemRect(ligne).center());
                }
                ::Cliquer(choix, "Command1");
            });
        return coches;
    }
};
