#include "timetable/window/ActesSeances.h"

#include "controls/EtudiantDialog.h"
#include "controls/Messages.h"
#include "controls/RetardDialog.h"
#include "platform/Fichiers.h"
#include "timetable/editing/CopieEmploi.h"
#include "timetable/grid/GrilleSemaine.h"
#include "timetable/views/RenduVue.h"
#include "timetable/window/Emploi2.h"
#include "timetable/window/Listes.h"

#include <QApplication>
#include <QClipboard>

namespace
{
const QString fichier_copie = QStringLiteral("Seine.tmp");

QStringList Enseignants(const Seine& seine)
{
    QStringList noms;
    for (int bloc = 0; bloc < 6; ++bloc)
        for (int rang = 0; rang < 3; ++rang)
            noms << seine.Enseignant(bloc, rang);
    noms.removeAll("");
    noms.removeDuplicates();
    return noms;
}
}

ActesSeances::ActesSeances(Contexte& contexte, Emploi2& fenetre, GrilleSemaine& grille, Conflits& conflits)
    : QObject(&grille), contexte(contexte), fenetre(fenetre), grille(grille), conflits(conflits),
      edition(contexte, conflits, fenetre.Montre().vue, fenetre.Montre().grille, fenetre.Montre().semaine)
{
    Relier(&grille, &GrilleSemaine::Deposee, &fenetre, [this](const std::optional<Position>& depart, Position arrivee) { Deposer(depart, arrivee); });
    Relier(&grille, &GrilleSemaine::Duree_Demandee, &fenetre, [this](Position place, int minutes) { Changer_Duree(place, minutes); });
    Relier(&grille, &GrilleSemaine::Duree_Pressee, &fenetre, [this](Position place, bool memes_debuts) { Indiquer_Placements(place, memes_debuts); });
    Relier(&grille, &GrilleSemaine::Demandee, &fenetre, [this](Position place, Seance::Demande demande) { Repondre(place, demande); });
    Relier(&grille, &GrilleSemaine::Duree_Relachee, &fenetre, [this] { this->grille.Marquer(this->fenetre.Montre().semaine.icones); });
}

void ActesSeances::Indiquer_Placements(const Position& place, bool memes_debuts)
{
    const EmploiMontre& emploi = fenetre.Montre();
    grille.Marquer(conflits.Ouvrir(emploi.vue, emploi.semaine).Indiquer_Placements(emploi.semaine, place, memes_debuts));
}

void ActesSeances::Repondre(const Position& place, Seance::Demande demande)
{
    const EmploiMontre& emploi = fenetre.Montre();
    const Cellule& cellule = emploi.semaine[place];
    const SeancePointee seance{cellule.seine.Nom_Classe(), cellule.Matiere, place, emploi.semaine.dates[size_t(emploi.semaine.Colonne(place.jour))],
        cellule.Horaire(), emploi.vue.tranche};
    if (demande == Seance::Emploi_Enseignant && !cellule.seine.Enseignant().isEmpty())
        fenetre.Montrer_Emp_Ens(cellule.seine.Enseignant());
    if (demande == Seance::Absence_Etudiants)
        EtudiantDialog::Ouvrir(contexte, seance, &fenetre);
    if (demande == Seance::Retard)
        RetardDialog::Ouvrir(contexte, seance, Enseignants(cellule.seine), &fenetre);
}

void ActesSeances::Deposer(const std::optional<Position>& depart, const Position& arrivee)
{
    const Depot depot = edition.Deposer_Seance(depart, arrivee, QApplication::keyboardModifiers() & Qt::ShiftModifier);
    if (depot.suite == Depot::Rien)
        return;
    if (depot.suite == Depot::Conflit)
        return Messages::Avertir(&fenetre, depot.message, "Attention");
    Montrer();
}

// An empty place takes the length that it was drawn to, until a session is entered there.
void ActesSeances::Changer_Duree(const Position& place, int minutes)
{
    fenetre.Montre().semaine[place].Duree = minutes;
    fenetre.Montrer_Semaine();
}

void ActesSeances::Aligner(int rangee, bool toutes)
{
    const Semaine& semaine = fenetre.Montre().semaine;
    for (int r = toutes ? 0 : rangee; r <= (toutes ? semaine.Nb_Lignes() - 1 : rangee); ++r)
        for (int c = 0; c < Semaine::jours; ++c)
            if (r < semaine.Nb_Seances[size_t(c)])
                edition.Aligner({semaine.Jour(c), r + 1});
    Montrer();
}

// With Shift for all classes that share it. It goes at once.
void ActesSeances::Effacer_Rattrapage(Qt::KeyboardModifiers touches)
{
    const auto place = grille.Choisie();
    if (!place || !fenetre.Montre().semaine[*place].RattrapageL)
        return;
    const int niveau = contexte.utilisateur.Niveau();
    const bool permis = Listes::Completes(contexte) && (niveau == 0 || niveau == 2);
    if (permis && (touches == Qt::NoModifier || touches == Qt::ShiftModifier))
        edition.Effacer(*place, touches == Qt::ShiftModifier);
    Valider();
}

void ActesSeances::Get_Copie()
{
    const QString copie = CopieEmploi::Ecrire(fenetre.Montre().semaine, contexte.etablissement.Bornes_Seance().Nbr_Seine);
    QGuiApplication::clipboard()->setText(copie);
    Fichiers::Ecrire(Fichiers::Chemin(fichier_copie), copie.toUtf8() + "\r\n");
}

void ActesSeances::Paste_Copie()
{
    EmploiMontre& emploi = fenetre.Montre();
    const QString chemin = Fichiers::Trouver(fichier_copie);
    const QString copie = chemin.isEmpty() ? QString() : QString::fromUtf8(Fichiers::Lire(chemin));
    const auto seances = CopieEmploi::Lire(copie, emploi.semaine, contexte.etablissement.Bornes_Seance().Nbr_Seine);
    if (!seances)
        return Messages::Avertir(&fenetre, contexte.textes.Texte(18));
    RenduVue rendu(contexte, emploi.vues.libelles, emploi.vues.Types(), emploi.vue, {}, emploi.grille, emploi.semaine);
    for (const auto& [place, seine] : *seances) {
        if (seine.Vide()) {
            edition.Effacer(place);
            continue;
        }
        rendu.Afficher_Seance_Classe(place, {seine});
        edition.Modifier(place, Cellule(emploi.semaine[place]));
    }
    Montrer();
}

void ActesSeances::Effacer_Totalite_Classe()
{
    const Semaine& semaine = fenetre.Montre().semaine;
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        for (int rangee = 1; rangee <= semaine.Nb_Seances[size_t(colonne)]; ++rangee)
            edition.Effacer({semaine.Jour(colonne), rangee});
    Montrer();
}

void ActesSeances::Montrer()
{
    if (edition.Changed())
        fenetre.fLock();
    fenetre.Montrer_Semaine();
}

bool ActesSeances::Valider()
{
    const Vue& vue = fenetre.Montre().vue;
    const bool stocker = vue.genre == Vue::Classe && (contexte.Locale || vue.Mode_Rattrapage);
    if (vue.genre != Vue::Classe)
        Messages::Dire(&fenetre, "La Modification n'est possible que sur les Classes");
    if (stocker && !Messages::Proteger(&fenetre, [this] { edition.Valider(); }))
        return false;
    Annuler();
    if (stocker)
        emit fenetre.Enregistre();
    return true;
}

void ActesSeances::Annuler()
{
    fenetre.funLock();
    fenetre.Raf_Memoire();
}
