#include "timetable/attendance/ActesPointage.h"

#include "timetable/attendance/ChoixAbsents.h"
#include "common/run/Numerotes.h"

#include <QApplication>
#include <QCursor>
#include <QMenu>

namespace
{
constexpr Numerote groupes[] = {Numerote::Groupe_1, Numerote::Groupe_2, Numerote::Groupe_3};

// The entry that was chosen at the pointer, −1 for none.
int Choisir(QWidget* fenetre, const QStringList& entrees)
{
    QMenu menu(fenetre);
    for (const QString& entree : entrees)
        menu.addAction(entree);
    return int(menu.actions().indexOf(menu.exec(QCursor::pos())));
}

bool Plusieurs(const PartAbsente::Enseignants& noms)
{
    return std::count_if(noms.begin(), noms.end(), [](const QString& nom) { return !nom.isEmpty(); }) > 1;
}
}

int ActesPointage::Demander_Semaine() const
{
    return Choisir(fenetre, {contexte.textes.Texte(Numerote::Semaines_Impaires), contexte.textes.Texte(Numerote::Semaines_Paires)}) == 1
        ? 2
        : 1;
}

int ActesPointage::Demander_Groupe(const Seine& seance, bool classe_entiere) const
{
    QStringList entrees;
    if (classe_entiere)
        entrees << contexte.textes.Texte(Numerote::Toute_La_Classe);
    const CodeSemaine code = seance.Forme().code;
    const int nombre = code == CodeSemaine::Trois_Groupes || code == CodeSemaine::AB_Trois_Groupes ? 3 : 2;
    for (int g = 0; g < nombre; ++g)
        entrees << contexte.textes.Texte(groupes[g]);
    const int choix = Choisir(fenetre, entrees);
    return choix < 0 || classe_entiere ? choix : choix + 1;
}

PartAbsente ActesPointage::Demander_Part(const Seine& seance) const
{
    const QuestionsPart questions = QuestionsPart::Presence(seance);
    const int semaine = questions.semaine ? Demander_Semaine() : 1;
    return Part_Choisie(semaine, questions.groupe ? Demander_Groupe(seance, false) : -1);
}

QString ActesPointage::Matiere_Appelee(const Seine& seance) const
{
    return Matiere_Choisie(seance, Demander_Part(seance));
}

void ActesPointage::Absence(const SeancePointee& ou, const Cellule& cellule, bool absente)
{
    if (absente) {
        Ecrire().Nvalider_Abscence(ou, cellule, cellule.seine, false, 1);
        return;
    }
    const QuestionsPart questions = QuestionsPart::Absence(cellule.seine);
    const int semaine = questions.semaine ? Demander_Semaine() : 1;
    const PartAbsente part = Part_Choisie(semaine, questions.groupe ? Demander_Groupe(cellule.seine, true) : -1);
    Seine seance = cellule.seine;
    std::optional<PartAbsente::Enseignants> absents;
    const bool fusionnee = seance.Forme().code == CodeSemaine::Fusionnee;   // recorded whole
    if (const auto proposes = part.Proposer(seance); Plusieurs(proposes) && !fusionnee) {
        absents = Abs_Ens::Demander(contexte, proposes, QCursor::pos(), fenetre);
        if (!absents)
            return;
    }
    if (questions.groupe || absents)
        seance = Restreindre_Seance(seance, part, absents);
    Ecrire().Nvalider_Abscence(ou, cellule, seance, true, part.Choix_Abs);
}

void ActesPointage::Oublier_Absence(const SeancePointee& ou, const Cellule& cellule)
{
    for (const Pointages::Table table : {Pointages::Abscence, Pointages::AbsenceGlobale})
        Ecrire().Nvalider_Abscence(ou, cellule, cellule.seine, false, 1, table);
}

void ActesPointage::Presence(const SeancePointee& ou, const Cellule& cellule, const Vue& vue)
{
    const PartAbsente part = Demander_Part(cellule.seine);
    QStringList personnes{Personne_Presente(cellule.seine, vue, part)};
    if (const auto proposes = part.Proposer(cellule.seine); Plusieurs(proposes)) {
        const auto presents = Abs_Ens::Demander(contexte, proposes, QCursor::pos(), fenetre);
        if (!presents)
            return;
        personnes = QStringList(presents->begin(), presents->end());
    }
    Ecrire().Set_Presence(ou, personnes);
    QApplication::beep();
}

void ActesPointage::Absence_Globale(const SeancePointee& ou, const Cellule& cellule, const Vue& vue)
{
    const PartAbsente part = vue.genre == Vue::Salle ? Part_Choisie(1, -1) : Demander_Part(cellule.seine);
    contexte.base.Transaction([&] {
        const bool notee = Ecrire().Set_Absence_Globale(ou, Salle_Absente(cellule.seine, vue, part));
        Ecrire().Nvalider_Abscence(ou, cellule, cellule.seine, notee, 1, Pointages::AbsenceGlobale);
    });
    QApplication::beep();
}
