#pragma once

#include "tests/FenetreEssai.h"
#include "tests/Seances.h"
#include "tests/school/Ecole.h"
#include "timetable/window/Emploi2.h"

#include <QAbstractItemView>

// The timetable window, open on a small school.
struct FenetreEmplois : FenetreEssai<Emploi2>
{
    explicit FenetreEmplois(bool rattrapages = false, const std::function<void(Contexte&)>& preparer = {})
    {
        Ecole().Remplir(contexte.base);
        if (rattrapages)
            Dater(contexte.base);
        if (preparer)
            preparer(contexte);
        Appliquer_Apparence(*qApp, contexte.textes.langue);
        Ouvrir(rattrapages);
    }

    // As a user does: the list is opened and an entry is clicked.
    void Choisir(const QString& nom, const QString& entree) const
    {
        auto* liste = Trouver<QComboBox>(nom);
        const int rang = liste->findText(entree);
        QVERIFY2(rang >= 0, qPrintable(entree));
        QTest::mouseClick(liste, Qt::LeftButton);
        QTRY_VERIFY(liste->view()->isVisible());
        QTest::qWait(QApplication::doubleClickInterval() + 50);   // the list ignores the release of the click that opened it
        const QModelIndex place = liste->model()->index(rang, 0);
        liste->view()->scrollTo(place);
        QTest::mouseClick(liste->view()->viewport(), Qt::LeftButton, {}, liste->view()->visualRect(place).center());
        QTRY_COMPARE(liste->currentIndex(), rang);
    }
    QString Texte(const QString& nom) const { return Trouver<QLabel>(nom)->text(); }
    QString Matiere(const char* nom) const { return Trouver<Seance>(nom)->Montree().Matiere; }
    // Taken near its lower edge.
    void Glisser(const char* de, const char* vers) const
    {
        const auto* source = Trouver<Seance>(de);
        ::Glisser(source, {25, source->height() - 8}, Trouver<Seance>(vers));
    }

    // How many sessions are shown; 0 when one of them is not stored for `qui`.
    int Montrees(Semestre::Qui genre, const QString& qui)
    {
        const auto semestre = contexte.semestres.Lire(contexte.base, fenetre->Montre().vue.tranche);
        int nombre = 0;
        for (const Seance* seance : fenetre->findChildren<Seance*>()) {
            if (!seance->isVisible() || seance->Montree().Vide())
                continue;
            const int jour = seance->objectName()[6].digitValue();
            if (semestre->Occupations(genre, qui, jour, seance->Montree().Horaire()).empty())
                return 0;
            ++nombre;
        }
        return nombre;
    }
};

// The only session of the school.
inline void Poser(Contexte& contexte)
{
    for (const char* table : {"Emplois", "Ratrap", "Abscence"})
        contexte.base.Ecrire("DELETE FROM " + Base::Nom(table));
    Poser(contexte.base, "GL1 A", "Lundi1", Seance_De("Analyse", "S 1", "L'Hermite", "08:00"));
}
