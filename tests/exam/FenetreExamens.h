#pragma once

#include "controls/week/GrilleSemaine.h"
#include "exam/main/TablesExamens.h"
#include "exam/window/Examen2.h"
#include "tests/FenetreEssai.h"
#include "tests/school/Ecole.h"
#include "tests/school/Epreuves.h"

// The exam window over the small school, which has no exams yet: Poser them, then Ouvrir. Places are told by their code, "Lundi2".
class FenetreExamens : public FenetreEssai<Vodura::Examen2>
{
public:
    FenetreExamens()
    {
        Ecole().Remplir(contexte.base);
        Vodura::Mettre_A_Jour_Examen(contexte.base);
    }

    void Poser(const ExamenEssai& examen) { Poser_Examen(contexte.base, examen); }
    // Before opening: as on a network, after this login.
    void En_Reseau(const Utilisateur& qui)
    {
        contexte.Installation_Locale = false;
        contexte.Connecter(qui);
    }
    void Ouvrir()
    {
        FenetreEssai::Ouvrir();
        QVERIFY(QTest::qWaitFor([this] { return fenetre->isMaximized() && Prete(fenetre.get()); }));
    }

    Vodura::Pupitre& Bureau() const { return fenetre->Bureau(); }
    Seance* Case(const QString& code) const { return &Bureau().grille.Seance_De(Position::De_Code(code)); }
    // What a cell shows, "Analyse | Haddad/Mrad | S 2"; "" for an empty one.
    QString Lignes(const QString& code) const
    {
        const auto& lignes = Case(code)->Disposition().lignes;
        QStringList textes;
        for (size_t i = 0; i < 3 && !Case(code)->Montree().Vide(); ++i)
            if (lignes[i].montre)
                textes << lignes[i].texte;
        return textes.join(" | ");
    }

    void Cliquer_Case(const QString& code, Qt::KeyboardModifiers touches = {}) const
    {
        ::Cliquer(Case(code), {Case(code)->width() / 2, Case(code)->height() / 2}, touches);
    }
    void Glisser(const QString& de, const QString& vers) const { ::Glisser(Case(de), {60, Case(de)->height() / 2}, Case(vers)); }
    // A key as the window gets it, wherever the focus is.
    void Touche(Qt::Key touche, Qt::KeyboardModifiers avec = {}) const { QTest::keyClick(fenetre->windowHandle(), touche, avec); }
};
