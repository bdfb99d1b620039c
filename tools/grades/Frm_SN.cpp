#include "tools/grades/Frm_SN.h"

#include "common/run/Billet.h"
#include "common/school/Listes.h"
#include "common/tables/Schema.h"
#include "controls/forms/Conseils.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Tableau.h"
#include "controls/look/ClavierListes.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/Sortie.h"
#include "controls/windows/Attente.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Retour.h"
#include "controls/windows/Traduction.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "tools/grades/Classeurs.h"
#include "tools/grades/Parties.h"

#include <QApplication>
#include <QCheckBox>
#include <QCloseEvent>
#include <QComboBox>
#include <QKeyEvent>
#include <QScreen>

namespace Notes
{
namespace
{
// The next list goes through other rows.
QStringList Mouvements(const Fiche::Bilan& bilan)
{
    QStringList phrases;
    if (!bilan.partis.isEmpty())
        phrases << Messages::Avec_Liste(Traduit("Ne sont plus dans cette classe :"), bilan.partis);
    if (!bilan.arrives.isEmpty())
        phrases << Messages::Avec_Liste(Traduit("Sont arrivés dans cette classe :"), bilan.arrives);
    return phrases;
}

// The settings that remember which weighting was chosen for a subject before its first mark, with which it is stored.
constexpr char16_t Ponderations[] = u"Ponderations";

QString Cle_De(const Contexte& contexte, const QString& classe, const Periode& periode, const Cours& cours)
{
    return QStringList{Billet::Emploi_Ouvert(contexte), Annee_Scolaire(contexte), QString::number(periode.numero), classe, cours.matiere}
        .join(' ');
}
}

Frm_SN::Frm_SN(Contexte& contexte) : contexte(contexte)
{
    Schema::Remettre_Lignes(contexte.base, "Coefficient");   // weighting sets that were deleted
    Construire();
    setObjectName("Frm_SN");
    Strings::Traduire_Feuille(contexte, this);
    setWindowTitle(contexte.utilisateur.User + "[*]");
    Messages::Proteger(this, [this] { appreciations = Lire_Appreciations(); });
    Charger_Matieres();
    resize(QSize(1040, 820).boundedTo(screen()->availableSize() - QSize(20, 60)));
    move(screen()->availableGeometry().center() - rect().center());

    new Attente(this,
        {.present = [this] { return isVisible() && En_Attente(); },   // the report cards outlive this window
            .enregistrer = [this] { return Enregistrer_Notes(); }});
    A_Chaque_Activation(this, [this] {
        if (!grille->En_Saisie())
            Relire();
    });
}

// A cell that is still open would close after the window's own part, which its list and its marks ask, has gone.
Frm_SN::~Frm_SN()
{
    grille->Finir_Saisie();
}

// Who may only look has nothing to save.
bool Frm_SN::En_Attente() const
{
    return contexte.utilisateur.Pointe() && ((touchee && fiche.A_Valider()) || Refus_A_Dire());
}

void Frm_SN::Aller_Aux_Notes(QWidget* liste)
{
    grille->setFocus();
    if (!grille->hasFocus())
        return;
    if (liste != choix_matiere)
        grille->Choisir(0, Fiche::Nom);
    Verifier_Les_Choix();
    quittee = liste;
}

// What was typed into a list and chose nothing may be the first mark, or another class or subject: the next marks would go astray.
void Frm_SN::Verifier_Les_Choix()
{
    incompris.clear();
    for (auto* liste : choix->findChildren<QComboBox*>())
        if (const QString explication = ClavierListes::Explication(liste); !explication.isEmpty()) {
            incompris = explication + ' ' + Traduit("Pour noter quand même, cliquez sur la case.");
            ClavierListes::Expliquer(liste, {});
            Afficher_Message(incompris);
        }
}

QString Frm_SN::Pourquoi_Fermee(int ligne, int colonne) const
{
    if (!contexte.utilisateur.Pointe())
        return Traduit("Votre privilège ne permet pas de saisir des notes : voyez l'administrateur.");
    if (!incompris.isEmpty())
        return incompris;
    if (fiche.Par_Moyenne() && ligne != cliquee)
        return Traduit("Classe rangée par moyenne : pour une liste, validez, puis cliquez sur « Saisie des Notes ».");
    if (!Fiche::Est_Epreuve(colonne) && colonne != Fiche::Appreciation)
        return Traduit("Rien n'est écrit : cliquez dans une épreuve de « %1 », ou choisissez une autre matière.")
            .arg(choix_matiere->currentText());
    if (Fiche::Est_Epreuve(colonne) && !fiche.Poids_Courant().Compte(Fiche::Epreuve(colonne)))
        return Traduit("Cette colonne est fermée : elle compte 0 % dans la pondération choisie.");
    return {};
}

// Also a click on a list that is closed as long as marks wait.
void Frm_SN::mousePressEvent(QMouseEvent*)
{
    grille->Suspendre();
}

// Marks that are typed on a button belong to the grid. Enter on a list has chosen there.
void Frm_SN::keyPressEvent(QKeyEvent* evenement)
{
    const QString tape = evenement->text();
    const bool note = !tape.isEmpty() && (tape[0].isDigit() || tape == "," || tape == ".");
    const bool entree = evenement->key() == Qt::Key_Return || evenement->key() == Qt::Key_Enter;
    if (auto* liste = qobject_cast<QComboBox*>(focusWidget()); liste && entree) {
        if (liste == choix_matiere)
            Commencer();
        return Aller_Aux_Notes(liste);
    }
    if (!note || !qobject_cast<QAbstractButton*>(focusWidget()) || !grille->isEnabled())
        return QWidget::keyPressEvent(evenement);
    grille->setFocus();
    QApplication::sendEvent(grille, evenement);
}

// Tab leads on from the list in which something has just been chosen, Shift + Tab always to the subjects.
bool Frm_SN::focusNextPrevChild(bool suivant)
{
    if (QWidget* liste = std::exchange(quittee, nullptr); liste && suivant && grille->hasFocus())
        liste->setFocus(Qt::TabFocusReason);
    const bool matiere = choix_matiere->isEnabled() && choix_matiere->hasFocus();   // a list that closes gives the keyboard away, too
    const bool mene = QWidget::focusNextPrevChild(suivant);
    if (matiere && grille->hasFocus()) {
        Commencer();
        Verifier_Les_Choix();
    }
    return mene;
}

// Nobody's list goes to a test that he hasn't chosen: the keyboard waits on a name until he clicks. Only who chooses a subject without any
// mark stands in its first test.
void Frm_SN::Commencer()
{
    Choisir_Matiere();
    bool ancien = false;
    Messages::Proteger(this, [&] { ancien = Quitter_Un_Ancien_Nom(); });
    if (ancien)
        return;
    const auto notee = [](const Fiche::Eleve& eleve) { return eleve.marques != Marques{}; };
    const auto& parts = fiche.Poids_Courant().parts;
    const auto comptee = std::ranges::find_if(parts, [](double part) { return part != 0; }) - parts.begin();
    grille->Choisir(0, std::ranges::any_of(fiche.Eleves(), notee) ? Fiche::Nom : Fiche::Test + int(comptee));
}

QString Frm_SN::Chercher_Appreciation(const QString& montree) const
{
    const auto phrase = std::ranges::find(appreciations, montree, Texte_Appreciation);
    return phrase == appreciations.end() ? montree : *phrase;
}

void Frm_SN::Charger_Matieres()
{
    matieres.clear();
    QStringList noms, enseignants;
    const bool lues = Messages::Proteger(this, [&] {
        matieres = Lire_Matieres(contexte.base, choix->Classe(), choix->Periode_Choisie());
        Ranger_Par(matieres, [this](const Cours& cours) { return contexte.noms.Traduire_Nom(cours.matiere, Noms::Matiere); });
        for (const Cours& cours : matieres) {
            noms << contexte.noms.Nom_Offert(cours.matiere, Noms::Matiere);
            enseignants << contexte.noms.Nom_Enseignant(cours.enseignant);
        }
    });
    Remplir(choix_matiere, noms);
    Remplir(choix_enseignant, enseignants);
    if (lues)
        return Choisir_Matiere();
    Vider_Notes();
    Montrer();
}

// Under the old name of its subject, or its own, the class would seem to have no marks, and new ones could not be stored.
bool Frm_SN::Quitter_Un_Ancien_Nom()
{
    if (fiche.cours.matiere.isEmpty() || fiche.Au_Programme(contexte.base) || En_Attente())
        return false;
    const QString phrase = Traduit("%1 n'est plus dans l'emploi de %2. Les listes du haut ont les nouveaux noms.");
    const QString partie = phrase.arg(fiche.cours.matiere, fiche.classe);
    choix->Renommer(fiche.classe);
    choix->Charger_Classes();
    Charger_Matieres();
    Messages::Avertir(this, partie);
    return true;
}

bool Frm_SN::Relire()
{
    Fiche::Bilan bilan;
    try {
        if (Quitter_Un_Ancien_Nom())
            return false;
        bilan = fiche.Rafraichir(contexte.base);
    } catch (const Erreur& erreur) {
        Afficher_Message(erreur.Texte());   // a box would activate this window again
        return true;                        // what it shows is printed and ranked also without a connection
    }
    Montrer_Cellules();
    // Other students have come into these rows, also under the click that woke the window: it goes nowhere.
    if (const QStringList mouvements = Mouvements(bilan); !mouvements.isEmpty())
        Messages::Avertir(this, mouvements.join("\n\n"));
    return true;
}

void Frm_SN::Vider_Notes()
{
    grille->Poser_Lignes({});
    fiche = {};
    refusees.clear();
    touchee = false;
}

// Marks that cannot be read leave an empty grid, never those of the choice before.
void Frm_SN::Choisir_Matiere()
{
    const int rang = choix_matiere->currentIndex();
    choix_enseignant->setCurrentIndex(rang);
    const Cours cours = rang < 0 ? Cours() : matieres[size_t(rang)];
    Vider_Notes();
    if (!choix->Classe().isEmpty())
        Messages::Proteger(this, [&] {
            Completer_Coefficients(contexte.base);
            const QString cle = Cle_De(contexte, choix->Classe(), choix->Periode_Choisie(), cours);
            const int ponderee = contexte.reglages.Lire(Ponderations, cle).toInt();
            fiche = Fiche(contexte.base, choix->Classe(), choix->Periode_Choisie(), cours, ponderee);
        });
    Montrer();
}

// Back to what is stored.
void Frm_SN::Annuler()
{
    grille->Suspendre();
    grille->setFocus();
    const int nombre = fiche.Nb_Modifiees();
    if (nombre <= 1 || Messages::Confirmer(this, Traduit("%1 saisies pas encore validées seront perdues.").arg(nombre), true))
        Choisir_Matiere();
}

void Frm_SN::Changer_Coefficient(int pas)
{
    grille->Suspendre();
    int numero = fiche.Poids_Courant().numero + pas;
    // The arrows pass over the numbers of deleted rows.
    const std::map<int, Poids> jeux = Lire_Coefficients(contexte.base);
    if (const auto suivant = jeux.lower_bound(numero); pas == 1 && suivant != jeux.end())
        numero = suivant->first;
    if (const auto apres = jeux.upper_bound(numero); pas == -1 && apres != jeux.begin())
        numero = std::prev(apres)->first;
    fiche.Charger_Coefficient(contexte.base, numero);
    Toucher();
    Montrer_Cellules();
    if (contexte.utilisateur.Pointe() && !En_Attente())
        contexte.reglages.Ecrire(Ponderations, Cle_De(contexte, fiche.classe, fiche.periode, fiche.cours), QString::number(numero));
}

void Frm_SN::Reclasser()
{
    if (!Relire())
        return;
    if (std::ranges::all_of(fiche.Lignes(), [](const QStringList& ligne) { return ligne[Fiche::Moy].isEmpty(); }))
        return Afficher_Message(Traduit("Il n'y a encore aucune note à classer."));
    fiche.Reclasser();
    Montrer();
}

// The keyboard stays with its student, or waits.
void Frm_SN::Montrer()
{
    const QString code = grille->Texte(grille->Ligne_Courante(), Fiche::Code);
    const int colonne = grille->Colonne_Courante();
    const bool finie = grille->Liste_Tapee().Attend_Un_Clic();
    cliquee = -1;
    grille->Poser_Lignes(fiche.Lignes());
    const auto place = std::ranges::find(grille->Lignes(), code, [](const QStringList& ligne) { return ligne[Fiche::Code]; });
    if (place != grille->Lignes().end() && !finie)
        grille->Choisir(int(place - grille->Lignes().begin()), colonne);
    else
        grille->Choisir(0, Fiche::Nom);
    Montrer_Etat();
}

void Frm_SN::Montrer_Cellules()
{
    if (const int rang = choix_matiere->currentIndex(); rang >= 0 && !fiche.cours.matiere.isEmpty()) {   // it may have new names
        choix->Renommer(fiche.classe);
        matieres[size_t(rang)].matiere = fiche.cours.matiere;
        choix_matiere->setItemText(rang, contexte.noms.Nom_Offert(fiche.cours.matiere, Noms::Matiere));
    }
    const std::vector<QStringList> lignes = fiche.Lignes();
    const auto code = [](const QStringList& ligne) { return ligne[Fiche::Code]; };
    if (!std::ranges::equal(lignes, grille->Lignes(), {}, code, code))
        return Montrer();
    for (int ligne = 0; ligne < grille->Nb_Lignes(); ++ligne)
        for (int colonne = 0; colonne < Fiche::Nb_Colonnes; ++colonne)
            if (const QString& texte = lignes[size_t(ligne)][colonne]; texte != grille->Texte(ligne, colonne))
                grille->Poser(ligne, colonne, texte);
    Montrer_Etat();
}

void Frm_SN::Montrer_Etat()
{
    const Poids& poids = fiche.Poids_Courant();
    const bool matiere = !fiche.cours.matiere.isEmpty();
    ponderation->setNum(poids.numero);
    coefficient_general->setText(Nombres::Montrer(poids.Coef));
    bande_des_poids->Montrer(poids);
    ponderation_precedente->setEnabled(matiere && poids.numero > Poids::premier);
    ponderation_suivante->setEnabled(matiere && !poids.dernier);
    grille->setEnabled(matiere);
    grille->Redessiner();
    for (KiFlaXP* bouton : {reclasser, imprimer, exporter})
        bouton->setEnabled(matiere);

    const bool en_attente = En_Attente();
    setWindowModified(en_attente);
    choix->Verrouiller(en_attente);
    choix_matiere->setEnabled(!en_attente);
    valider->setEnabled(en_attente || fiche.A_Valider() || fiche.Parts_Corrigees() || grille->En_Saisie());
    annuler->setEnabled(en_attente || grille->En_Saisie());
    grille->Conseiller(!choix->Classe().isEmpty() ? QString()
            : contexte.base.Lire("SELECT 1 FROM `Classe` LIMIT 1").Vide()
            ? Commencer_Par("Classes")
            : Traduit("Aucune classe : seules celles du département choisi sont proposées."));
    QStringList dits;
    if (!matiere && !fiche.classe.isEmpty())
        dits << Traduit("Cette classe n'a aucune matière dans l'emploi de cette période.");
    if (en_attente)
        dits << Traduit("Pas encore enregistré : pressez Valider.");
    // Also while marks are typed: a student who has come with his marks may have brought their coefficient to the whole class.
    if (const std::optional<Poids> propose = fiche.Poids_Propose())
        dits << QStringLiteral("<a href='%1' style='text-decoration:%2'>%3</a>")
                    .arg(QString::number(propose->numero),
                        contexte.textes.Mode_Arabe() ? "none" : "underline",   // a line would hide the dots of letters
                        Traduit("La fiche de la matière a le coefficient %1 : le prendre").arg(Nombres::Montrer(propose->Coef)));
    etat->setText(dits.join("&nbsp;&nbsp; "));
}

// The user has changed a cell.
void Frm_SN::Saisir(int ligne, int colonne)
{
    const QString texte = grille->Texte(ligne, colonne);
    if (Fiche::Est_Epreuve(colonne))
        fiche.Noter(size_t(ligne), Fiche::Epreuve(colonne), Lire_Note(texte));
    else
        fiche.Apprecier(size_t(ligne), Chercher_Appreciation(texte));
    if (const Fiche::Eleve& eleve = fiche.Eleves()[size_t(ligne)]; !eleve.appreciation.isEmpty() && eleve.marques == Marques{})
        Afficher_Message(Traduit("Une appréciation n'est enregistrée qu'avec au moins une note."));
    Toucher();
    Montrer_Cellules();
}

// The list goes on with the next student, and its reader may not look up before the end.
void Frm_SN::Refuser(int ligne, int colonne, const QString& texte)
{
    const Etudiant& etudiant = fiche.Eleves()[size_t(ligne)].etudiant;
    const QString tape = texte.simplified(), nom = fiche.Nommer(etudiant);   // several lines may have been pasted
    refusees[{etudiant.code, colonne}] = nom + " : " + tape;
    feuille_laissee = bulletins_laisses = false;
    Afficher_Message(Traduit("Ce n'est pas une note de 0 à 20 : « %1 ». La case de « %2 » n'a pas changé.").arg(tape, nom));
    Montrer_Etat();
}

bool Frm_SN::Refus_A_Dire() const
{
    return std::ranges::any_of(refusees, [](const auto& refusee) { return !refusee.second.isEmpty(); });
}

bool Frm_SN::Enregistrer_Notes()
{
    if (!contexte.utilisateur.Pointe())
        throw Erreur(Traduit("Votre privilège ne permet pas de saisir des notes : voyez l'administrateur."));
    constexpr int corrections = 3;   // more are a list that was typed over the marks of other tests: in a class of 17, four of one
    // In a second session it comes at each subject: only the semester in it warns who has left the other one chosen.
    const QString question = Traduit("Changer %1 notes déjà enregistrées pour « %2 » ?");
    if (const int changees = fiche.Nb_Remplacees();
        changees > corrections && !Messages::Confirmer(this, question.arg(QString::number(changees), fiche.periode.nom), true))
        return false;
    const QString autres = Traduit("La pondération %1 change aussi la moyenne déjà enregistrée de :").arg(fiche.Poids_Courant().numero);
    if (const QStringList noms = fiche.Repeses(); !noms.isEmpty()
        && !Messages::Confirmer(this, Messages::Avec_Liste(autres, noms) + "\n\n" + Traduit("Faut-il le faire quand même ?"), true))
        return false;
    const Fiche::Bilan bilan = fiche.Enregistrer_Notes(contexte.base);
    touchee = !bilan.Enregistre();
    Montrer_Cellules();
    if (!bilan.Enregistre()) {
        QStringList phrases{bilan.depasses.isEmpty()
                ? Traduit("Rien n'est enregistré : un autre poste a choisi une autre pondération pour ces notes.")
                : Messages::Avec_Liste(
                    Traduit("Rien n'est enregistré : un autre poste a changé le nom, les notes ou la classe de :"), bilan.depasses)};
        phrases << Mouvements(bilan);
        if (valider->isEnabled())
            phrases << Traduit("Validez de nouveau pour enregistrer ce que montre la grille.");
        Messages::Avertir(this, phrases.join("\n\n"));
        return false;
    }
    contexte.reglages.Effacer(Ponderations, Cle_De(contexte, fiche.classe, fiche.periode, fiche.cours));
    if (grille->Liste_Tapee().etat == ListeTapee::Finie)
        grille->Choisir(0, Fiche::Nom);
    if (bulletin && bulletin->isVisible())
        bulletin->Afficher_Bulletin();
    return Dire_Enregistre(bilan);
}

// False when a typed mark is missing: who was about to leave, or to print a report card, can correct it first.
bool Frm_SN::Dire_Enregistre(const Fiche::Bilan& bilan)
{
    const QStringList &sans_note = bilan.sans_note, mouvements = Mouvements(bilan);
    QStringList phrases{sans_note.isEmpty()
            ? Traduit("Notes enregistrées à %1.").arg(QTime::currentTime().toString("HH:mm"))   // also true while the next one waits
            : Messages::Avec_Liste(Traduit("Les notes sont enregistrées, mais pas l'appréciation de qui n'a aucune note :"), sans_note)};
    QStringList lignes;
    for (auto& [place, ligne] : refusees)
        if (!ligne.isEmpty())
            lignes << std::exchange(ligne, {});
    std::ranges::sort(lignes, Dictionnaire());   // as the students stand
    Montrer_Etat();
    if (!lignes.isEmpty())
        phrases << Messages::Avec_Liste(Traduit("Ce n'étaient pas des notes de 0 à 20, et leurs cases n'ont pas changé :"), lignes);
    phrases << mouvements;
    const bool a_lire = !lignes.isEmpty() || !sans_note.isEmpty() || !mouvements.isEmpty();

    const auto [vides, autre_poids] = fiche.Epreuves_Vides(Lire_Coefficients(contexte.base));
    if (!vides.isEmpty())
        phrases << Traduit("Sans aucune note, et comptés 0 pour toute la classe : %1.")
                       .arg(vides.join(contexte.textes.Mode_Arabe() ? "، " : ", "));
    if (autre_poids != 0)
        phrases << Traduit("La pondération %1 s'en passe.").arg(autre_poids);
    else if (!vides.isEmpty() && !vides.contains(Fiche::Titres()[Fiche::EX]))   // before the exam the others may still come
        phrases << Traduit("Aucune pondération ne s'en passe : le manuel dit comment en ajouter une.");
    if (a_lire)
        Messages::Avertir(this, phrases.join("\n\n"));
    else
        Afficher_Message(phrases.join('\n'));
    return lignes.isEmpty();
}

void Frm_SN::closeEvent(QCloseEvent* evenement)
{
    evenement->setAccepted(!bulletin || bulletin->isVisible() || bulletin->Peut_Finir());
}

void Frm_SN::Imprimer()
{
    if (!Regler(feuille_laissee) || !Relire())
        return;
    const Sablier sablier;
    const Sortie sortie(contexte, en_fichier->isChecked());
    const auto [dossier, nom] = sortie.Mode_PDF() ? Place_Fiche(contexte, fiche) : Place();
    Afficher_Message(
        sortie.Annonce(sortie.Emettre(Imprimer_Fiche(contexte, fiche, aspect), dossier, nom, fiche.classe + " - " + fiche.cours.matiere)));
}

void Frm_SN::Exporter()
{
    if (!Regler(feuille_laissee) || !Relire())
        return;
    const Sablier sablier;
    Afficher_Message(Sortie(contexte).Annonce(Exporter_Fiche(contexte, fiche)));
}

// Who prints a class card by card is asked once. But his "no" before a sheet, which shows what waits, is no answer for cards that lack it.
bool Frm_SN::Regler(bool& laisse)
{
    grille->Suspendre();   // a mark in its open cell is a new one, too
    if (!laisse && !Attente::Tout_Regler())
        return false;
    laisse = En_Attente();
    return true;
}

void Frm_SN::Ouvrir_Bulletin()
{
    if (!Regler(bulletins_laisses))
        return;
    if (!bulletin)
        bulletin = std::make_unique<Frm_Bul>(contexte, aspect, *this, [this] { return Regler(bulletins_laisses); });
    bulletin->Suivre(*choix);
    Mettre_Devant(bulletin.get());
}
}
