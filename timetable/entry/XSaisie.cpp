#include "timetable/entry/XSaisie.h"

#include "controls/look/Apparence.h"
#include "controls/look/ClavierListes.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "skin/Habillage.h"
#include "timetable/editing/Edition.h"
#include "timetable/entry/FiltreSaisie.h"
#include "timetable/entry/PagePartie.h"
#include "common/run/Numerotes.h"
#include "controls/week/DialogueSeance.h"

#include <QApplication>
#include <QCheckBox>
#include <QElapsedTimer>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QRegularExpression>
#include <QStackedWidget>
#include <QTabWidget>
#include <QToolButton>
#include <QToolTip>

#include <algorithm>

namespace
{
constexpr int pas_minutes = 5, duree_minimale = 30, duree_maximale = 480;

// While it is typed, a start counts from its last figure on: "8:30", "08h30".
std::optional<int> Debut_Tape(const QString& texte)
{
    static const QRegularExpression entier(QStringLiteral("^\\s*\\d{1,2}[:hH]\\d\\d\\s*$"));
    return entier.match(texte).hasMatch() ? Minutes(texte) : std::nullopt;
}
}

bool XSaisie::Ouvrir(
    Contexte& contexte, OffreSaisie& offre, Edition& edition, const DemandeSaisie& demande, Semaine& semaine, QWidget* parent)
{
    XSaisie dialogue(contexte, offre, demande, semaine, parent);
    if (dialogue.exec() != Accepted)
        return false;
    if (!demande.position) {
        semaine.SeanceTmp = dialogue.Effacee() ? Cellule() : dialogue.Resultat();
        semaine.SeanceTmp.seine.Poser_Commune(false);   // nobody shares it until it is placed
        return true;
    }
    const Position& position = *demande.position;
    const QString avis = dialogue.Effacee()
        ? edition.Saisir(position, edition.Cellule_Vide(position), dialogue.Toutes() ? dialogue.Communes() : QStringList())
        : edition.Saisir(position, dialogue.Resultat(), dialogue.Communes(), dialogue.Partantes());
    if (!avis.isEmpty())
        Messages::Avertir(parent, avis, Traduit("Attention"));
    return true;
}

XSaisie::XSaisie(Contexte& contexte, OffreSaisie& offre, const DemandeSaisie& demande, const Semaine& semaine, QWidget* parent)
    : QDialog(parent), contexte(contexte), offre(offre), demande(demande), semaine(semaine),
      cellule(demande.position ? semaine[*demande.position] : semaine.SeanceTmp)
{
    QElapsedTimer chrono;
    chrono.start();
    setObjectName("XSaisie");
    Construire();
    for (PagePartie* page : pages) {
        DialogueSeance::Montrer_Noms(contexte, {page->matiere}, Noms::Matiere);
        DialogueSeance::Montrer_Noms(contexte, {page->salle}, Noms::Salle);
        DialogueSeance::Montrer_Noms(contexte, {page->enseignants.begin(), page->enseignants.end()}, Noms::Enseignant);
    }
    DialogueSeance::Montrer_Noms(contexte, {pages[0]->choix_specialiste}, Noms::Enseignant);
    DialogueSeance::Montrer_Classes(contexte, {choix_classe, classe_proposee}, liste_classes);
    Apparence::Fond_Gris(this, demande.vue.Mode_Rattrapage);
    Charger_Textes();
    PagePartie::Aligner(pages);

    const TypesSeance& types = offre.Types();
    QStringList noms;
    for (int type = 1; type <= types.Nombre_Lus(); ++type)
        noms << types[type].nom;
    for (ListeChoix* liste : {type_a, type_b, type_debut})
        liste->Remplir(noms);

    // A proposal is a whole session of the shown teacher, for a class to be chosen.
    const bool propositions = demande.vue.Montre_Propositions();
    const auto& [premier, deuxieme, troisieme] = pages[0]->enseignants;
    for (QWidget* controle : std::initializer_list<QWidget*>{seance_commune, toutes_les_semaines, titre_groupes, groupes[0], premier,
             deuxieme, troisieme, pages[0]->ouvreurs[PagePartie::Enseignants], pages[0]->nombre_enseignants, pages[0]->autres_enseignants,
             pages[0]->avec_specialistes})
        controle->setVisible(!propositions);
    classe_proposee->setVisible(propositions);
    devoir_surveille->setVisible(demande.vue.Mode_Rattrapage);
    devoir_surveille->setChecked(cellule.Controlc);
    numero_seance->setText(demande.position ? QString::number(demande.position->Numero()) : cellule.seine[Seine::Numero]);

    Remplir_Depuis_Cellule();
    seance_commune->setChecked(saisie.commune);
    if (propositions || saisie.commune)
        Remplir_Liste_Classes();
    Relever_Communes();
    Choisir_Commune();
    Expliquer_Absents();
    Relever();
    type_usuel = Type_Usuel();
    a_l_ouverture = saisie;
    communes_a_l_ouverture = communes;
    secondes->setText(QTime(0, 0).addMSecs(int(chrono.elapsed())).toString("ss"));
    Habillage::Habiller(this, contexte);
}

void XSaisie::showEvent(QShowEvent* evenement)
{
    QDialog::showEvent(evenement);
    if (std::exchange(montree, true))
        return;
    setFixedSize(sizeHint().expandedTo({630, 0}));
    DialogueSeance::Placer_Au_Pointeur(this);
    Commencer_Par_La_Matiere();
}

// Of the group and the week that are shown.
PagePartie* XSaisie::Page_Montree() const
{
    const size_t semaine_montree = size_t(onglets_semaines->currentIndex());
    return pages[semaine_montree * Seine::premier_bloc_B + size_t(pages_groupes[semaine_montree]->currentIndex())];
}

void XSaisie::Montrer_Page(int bloc)
{
    onglets_semaines->setCurrentIndex(bloc / Seine::premier_bloc_B);
    pages_groupes[size_t(bloc / Seine::premier_bloc_B)]->setCurrentIndex(bloc % Seine::premier_bloc_B);
}

// Under open criteria the letters would change it unseen.
void XSaisie::Commencer_Par_La_Matiere()
{
    if (ListeChoix* matiere = Page_Montree()->matiere; matiere->isVisible())
        matiere->setFocus();
}

bool XSaisie::eventFilter(QObject* objet, QEvent* evenement)
{
    if (evenement->type() == QEvent::MouseButtonDblClick && objet->objectName() == "Label22") {
        champ_debut->setFocus();
    }
    return QDialog::eventFilter(objet, evenement);
}

void XSaisie::Remplir_Depuis_Cellule()
{
    const Vue& vue = demande.vue;
    // An empty cell keeps the length that it was drawn to.
    Creneau rangee = demande.grille.Rangee(demande.position ? demande.position->rangee : 1);
    if (demande.position && cellule.Vide())
        rangee = {cellule.Debut, std::clamp(cellule.Duree, pas_minutes, duree_maximale)};
    saisie = Saisie::Lire(cellule.seine, rangee);
    if (saisie.classe.isEmpty() && vue.genre == Vue::Classe)
        saisie.classe = vue.nom;
    // A date lies in one week. What only week B has can be made up in a week A, too.
    const bool rien_en_a = std::all_of(saisie.parties.begin(), saisie.parties.begin() + Seine::premier_bloc_B,
        [](const Seine::Bloc& partie) { return partie.matiere.isEmpty(); });
    ajustee = vue.Mode_Rattrapage && !saisie.toutes;
    if (ajustee && rien_en_a)
        saisie.Garder_Semaine(true);

    // In the shown week another session may have taken the room. A session that stays in its place keeps its own.
    const Verification verification = offre.Verifications().Ouvrir(vue, semaine);
    const bool semaine_b = !saisie.toutes
        && (rien_en_a
            || (demande.position && !saisie.parties[Seine::premier_bloc_B].matiere.isEmpty()
                && verification.Alternance(demande.position->jour) == 2));
    const size_t sienne = semaine_b ? Seine::premier_bloc_B : 0;
    if (vue.Mode_Rattrapage && demande.position) {
        const Placement placement = verification.Preparer_Saisie(*demande.position, cellule, Ecrite(), {});
        for (size_t bloc = 0; bloc < pages.size(); ++bloc)
            if (QString& salle = saisie.parties[bloc].salle;
                !(demande.Nouveau_Rattrapage && bloc == sienne) && !verification.Prise_Par(Semestre::Salle, salle, placement).isEmpty()) {
                salle.clear();
                ajustee = true;
            }
    }

    Remplir_Listes();
    Montrer();
    Refaire_Liste_Classes();
    int groupe = 0;   // the session may be that of another one alone
    while (groupe + 1 < (semaine_b ? saisie.groupes_B : saisie.groupes) && saisie.parties[sienne + size_t(groupe)].matiere.isEmpty())
        ++groupe;
    Montrer_Page(demande.bloc.value_or(int(sienne) + groupe));
}

// Who is free differs between the two weeks of an alternating session: each page has the lists of its own week.
void XSaisie::Remplir_Listes()
{
    horaire_liste = {Minutes(saisie.debut).value_or(horaire_liste.debut), saisie.duree};
    const auto offerts = [&](int alternance) { return offre.Chercher(demande, semaine, alternance, celon_dido, horaire_liste); };
    const Offre premiers = offerts(saisie.toutes ? 0 : 1), seconds = saisie.toutes ? premiers : offerts(2);
    for (size_t bloc = 0; bloc < pages.size(); ++bloc)
        pages[bloc]->Remplir(bloc < Seine::premier_bloc_B ? premiers : seconds);
}

void XSaisie::Refaire_Listes()
{
    Relever();
    Remplir_Listes();
    for (size_t bloc = 0; bloc < pages.size(); ++bloc)
        pages[bloc]->Montrer(saisie.parties[bloc]);
    Refaire_Liste_Classes();
}

void XSaisie::Montrer()
{
    for (size_t bloc = 0; bloc < pages.size(); ++bloc) {
        pages[bloc]->Montrer(saisie.parties[bloc]);
        for (ListeChoix* enseignant : pages[bloc]->enseignants)
            Marquer_Charge(enseignant);
    }
    Montrer_Libelle();
    toutes_les_semaines->setChecked(saisie.toutes);
    Choisir_Semaine(saisie.toutes);
    groupes[0]->setCurrentIndex(saisie.groupes - 1);
    groupes[1]->setCurrentIndex(saisie.groupes_B - 1);
    Choisir_Groupes(0);
    Choisir_Groupes(1);

    Montrer_Type(type_a, saisie.Type_Seance);
    Montrer_Type(type_b, saisie.Type_SeanceB);
    Montrer_Type(type_debut, saisie.Type_Mitige);

    choix_classe->Choisir_Valeur(saisie.classe);
    choix_classe->setEnabled(demande.vue.genre != Vue::Classe);
    if (demande.vue.genre != Vue::Classe)
        for (PagePartie* page : pages)
            page->Interdire_Enseignants();

    champ_duree->setText(QString::number(saisie.duree));
    champ_debut->setText(saisie.debut);
    champ_minutes->setText(QString::number(saisie.minutes_mitige));
    Changer_Minutes();
}

void XSaisie::Relever()
{
    for (size_t bloc = 0; bloc < pages.size(); ++bloc)
        saisie.parties[bloc] = pages[bloc]->Lire();
    saisie.toutes = toutes_les_semaines->isChecked();
    saisie.groupes = groupes[0]->currentIndex() + 1;
    saisie.groupes_B = groupes[1]->currentIndex() + 1;
    saisie.Type_Seance = Type_De(type_a);
    saisie.Type_SeanceB = Type_De(type_b);
    saisie.minutes_mitige = Nombres::Entier(champ_minutes->text());
    // Without minutes a type would hold for half of the session: only one that was stored so stays.
    const bool a_moitie = cellule.seine.Minutes_Debut() == 0 && cellule.seine.Numero_Type_Debut() != 0;
    saisie.Type_Mitige = saisie.minutes_mitige > 0 || a_moitie ? Type_De(type_debut) : 0;
    saisie.duree = Nombres::Entier(champ_duree->text());
    saisie.debut = champ_debut->text();
    saisie.classe = choix_classe->currentText();
    saisie.commune = seance_commune->isChecked();
    saisie.controle = devoir_surveille->isChecked();
}

Cellule XSaisie::Ecrite() const
{
    return Ecrire_Seance(cellule, saisie, demande.vue);
}

void XSaisie::Valider()
{
    if (!Verifier_Debut())
        return;
    if (seance_commune->isChecked()) {
        Remplir_Liste_Classes();
        Relever_Communes();
    }
    Relever();
    if (DialogueSeance::Reste_Vide(this))
        return;
    if (Inchangee())
        return reject();
    const bool en_semaine_b = demande.vue.Mode_Rattrapage && !saisie.toutes && onglets_semaines->currentIndex() == 1;
    if (demande.vue.Mode_Rattrapage && !saisie.toutes)   // a dated session takes place in one week
        saisie.Garder_Semaine(en_semaine_b);
    const Vue& vue = demande.vue;
    const bool modifiable
        = vue.genre == Vue::Classe || vue.Montre_Propositions() || (vue.Enseignant_Modifiable() && !saisie.Renomme(cellule.seine));
    if (!modifiable) {   // it would be dropped unseen
        Messages::Dire(this, Traduit("La Modification n'est possible que sur les Classes"));
        return reject();
    }
    if (Manque_Matiere(en_semaine_b) || !Relever_Partantes() || (!Ecrite().Vide() && Seance_Occupee()))
        return;
    cellule = Ecrite();
    // Week B has the type of week A, or else its own.
    const bool en_semaine_a = std::any_of(saisie.parties.begin(), saisie.parties.begin() + Seine::premier_bloc_B,
        [](const Seine::Bloc& partie) { return !partie.matiere.isEmpty(); });
    if (!cellule.Vide() && saisie.Type_Seance == 0 && (en_semaine_a || saisie.Type_SeanceB == 0))
        Afficher_Message(Traduit("Cette séance n'a pas de type : aucune charge ne la compte."));
    accept();
}

// What waits to be stored at this place, a proposal or a new make-up session, is confirmed as it is.
bool XSaisie::Inchangee() const
{
    const auto attend = [&](const auto& attente) { return demande.position && attente.first.position == *demande.position; };
    return saisie == a_l_ouverture && communes == communes_a_l_ouverture && !ajustee && !demande.Nouveau_Rattrapage
        && std::ranges::none_of(semaine.a_ecrire, attend);
}

// Without a subject the rest would go unseen. `en_semaine_b`: the second week alone is entered.
bool XSaisie::Manque_Matiere(bool en_semaine_b)
{
    const bool proposition = demande.vue.Montre_Propositions();
    if (demande.vue.genre != Vue::Classe && !proposition)
        return false;
    const std::optional<int> bloc = saisie.Bloc_Sans_Matiere(cellule.seine, proposition);
    if (!bloc)
        return false;
    const int page = *bloc + (en_semaine_b ? Seine::premier_bloc_B : 0);
    Montrer_Page(page);
    Montrer_Liste_Classes(false);
    Messages::Avertir(this, Traduit("Choisissez la matière, ou pressez « Effacer »"), Traduit("Attention"));
    pages[size_t(page)]->matiere->setFocus();
    return true;
}

// Letters lead to nobody rather than to a neighbour: the lists tell why.
void XSaisie::Expliquer_Absents()
{
    const auto expliquer = [this](ListeChoix* liste, Noms::Genre genre, auto elements, const std::function<bool(const QString&)>& pris) {
        liste->Expliquer_Absents([=, this](const Frappe::Convient& convient) {
            for (const auto& element : offre.Tables().*elements)
                if (!element.nom.isEmpty() && convient(element.nom))
                    return DialogueSeance::Dire_Absent(contexte, genre, element.nom, pris(Base::Plier(element.nom)));
            return QString();
        });
    };
    for (PagePartie* page : pages) {
        expliquer(page->matiere, Noms::Matiere, &TablesSaisie::matieres, [](const QString&) { return false; });
        expliquer(page->salle, Noms::Salle, &TablesSaisie::salles,
            [page](const QString& nom) { return page->Offerte().salles_prises.contains(nom); });
        for (ListeChoix* enseignant : page->enseignants)
            expliquer(enseignant, Noms::Enseignant, &TablesSaisie::enseignants,
                [page](const QString& nom) { return page->Offerte().enseignants_pris.contains(nom); });
    }
    expliquer(classe_proposee, Noms::Classe, &TablesSaisie::classes, [](const QString&) { return true; });
    pages[0]->choix_specialiste->Expliquer_Absents([](const Frappe::Convient&) { return QString(); });
}

void XSaisie::Effacer()
{
    if (seance_commune->isChecked())
        Relever_Communes();
    effacee = true;
    accept();
}

bool XSaisie::Toutes() const
{
    return toutes_les_classes->isChecked();
}

void XSaisie::Choisir_Semaine(bool toutes)
{
    if (toutes && onglets_semaines->currentIndex() != 0) {
        onglets_semaines->setCurrentIndex(0);
        if (onglets_semaines->isAncestorOf(focusWidget()))   // the field that was being typed is gone
            Commencer_Par_La_Matiere();
    }
    onglets_semaines->setTabEnabled(1, !toutes);
    onglets_semaines->setTabText(0, contexte.textes.Texte(toutes ? Numerote::Toutes_Les_Semaines : Numerote::Semaines_Impaires));
}

void XSaisie::Choisir_Groupes(int rang_semaine)
{
    const int nombre = groupes[size_t(rang_semaine)]->currentIndex() + 1;
    QTabWidget* onglets = pages_groupes[size_t(rang_semaine)];
    onglets->setTabEnabled(1, nombre >= 2);
    onglets->setTabEnabled(2, nombre >= 3);
    onglets->setTabText(0, contexte.textes.Texte(nombre == 1 ? Numerote::Toute_La_Classe : Numerote::Groupe_1));
    if (nombre == 1)
        onglets->setCurrentIndex(0);
    Verifier_Places();
}

// Weeks A and B have the same groups: those that were chosen for one of them, and those that have a lesson in the other. A dated session
// takes place in one week.
void XSaisie::Accorder_Groupes(int rang_semaine)
{
    if (toutes_les_semaines->isChecked() || demande.vue.Mode_Rattrapage)
        return;
    const int autre = 1 - rang_semaine, voulus = groupes[size_t(rang_semaine)]->currentIndex();
    int groupe = groupes[size_t(autre)]->currentIndex();
    while (groupe > voulus && pages[size_t(autre * Seine::premier_bloc_B + groupe)]->Lire() == Seine::Bloc())
        --groupe;
    if (groupe > voulus) {
        const QString avis = Traduit("L'autre semaine a une séance pour le groupe %1 : videz d'abord ses champs.").arg(groupe + 1);
        if (ClavierListes::Choisit())   // "Trois Groupes" has the first letter of "Toute la Classe": the next one takes it back
            ClavierListes::Expliquer(groupes[size_t(rang_semaine)], avis);
        else
            Afficher_Message(avis);
    }
    for (QComboBox* choix : groupes)
        choix->setCurrentIndex(std::max(groupe, voulus));
}

// A stored type that the table of types lacks gets an entry of its own, its number, and so stays until another is chosen.
void XSaisie::Montrer_Type(ListeChoix* liste, int type)
{
    const int connus = offre.Types().Nombre_Lus();
    liste->removeItem(connus + 1);
    if (type > connus)
        liste->addItem(QString::number(type));
    liste->setCurrentIndex(std::min(type, connus + 1));
    Choisir_Type(liste);
}

int XSaisie::Type_De(const ListeChoix* liste) const
{
    return liste->currentIndex() > offre.Types().Nombre_Lus() ? liste->currentText().toInt() : liste->currentIndex();
}

void XSaisie::Choisir_Type(ListeChoix* liste)
{
    const int type = Type_De(liste);
    liste->Colorer(type > 0 ? QColor(offre.Types()[type].couleur) : QColor());
    (liste == type_a ? numero_type_a : liste == type_b ? numero_type_b : numero_type_debut)->setText(QString::number(type));
}

void XSaisie::Changer_Minutes()
{
    const int minutes = Nombres::Entier(champ_minutes->text());
    if (minutes < 0 || minutes > Nombres::Entier(champ_duree->text()))
        return champ_minutes->setText("0");   // and comes back here
    type_debut->setVisible(minutes > 0);
    numero_type_debut->setVisible(minutes > 0);
    if (minutes == 0)
        numero_type_debut->setText("0");
}

void XSaisie::Changer_Duree(int pas)
{
    if (!Verifier_Debut())
        return;
    Relever();
    const int duree = saisie.duree + pas * pas_minutes;
    saisie.duree = pas > 0 ? std::min(duree, duree_maximale) : std::max(duree, duree_minimale);
    const bool allongee = saisie.duree > horaire_liste.duree;
    if (allongee && (horaire_liste.debut + saisie.duree > Creneau::minuit || Seance_Occupee()))
        return;
    champ_duree->setText(QString::number(saisie.duree));
    Refaire_Listes();
}

void XSaisie::Changer_Debut(int pas)
{
    if (!Verifier_Debut())
        return;
    Relever();
    const Creneau nouveau{horaire_liste.debut + pas * pas_minutes, horaire_liste.duree};
    if (nouveau.debut < 0 || nouveau.fin() > Creneau::minuit)
        return;
    saisie.debut = Texte_Minutes(nouveau.debut);
    if (Seance_Occupee())
        return;
    champ_debut->setText(saisie.debut);
    Refaire_Listes();
}

// The lists follow a typed start as soon as it is a time. What was chosen before is checked at "Valider".
void XSaisie::Suivre_Debut()
{
    const std::optional<int> debut = Debut_Tape(champ_debut->text());
    if (debut && *debut != horaire_liste.debut)
        Refaire_Listes();
}

// What is no start of a session stays in its field, and the user hears why.
bool XSaisie::Verifier_Debut()
{
    const std::optional<int> debut = Minutes(champ_debut->text());
    if (!debut || *debut + Nombres::Entier(champ_duree->text()) > Creneau::minuit) {
        Messages::Avertir(
            this, Traduit(debut ? "La séance finirait après minuit." : "Heure erronée : écrivez-la comme 08:30."), Traduit("Attention"));
        champ_debut->setFocus();
        return false;
    }
    champ_debut->setText(Texte_Minutes(*debut));
    Suivre_Debut();
    return true;
}

// Tests the session as it is entered, and tells the user of a conflict that it had not before.
bool XSaisie::Seance_Occupee()
{
    if (!demande.position)
        return false;
    const Verification verification = offre.Verifications().Ouvrir(demande.vue, semaine);
    Placement placement = verification.Preparer_Saisie(*demande.position, semaine[*demande.position], Ecrite(), communes, partantes);
    placement.creneau = {Minutes(saisie.debut).value_or(cellule.Debut), saisie.duree};
    const Conflit conflit = verification.Verifier_Placement(placement);
    if (conflit)
        Messages::Avertir(this, conflit.Texte(), Traduit("Attention"));
    return bool(conflit);
}

// The long name of the subject.
void XSaisie::Montrer_Libelle()
{
    const TablesSaisie::Matiere* matiere = offre.Tables().Trouver_Matiere(pages[0]->matiere->currentText());
    pages[0]->matiere->setToolTip(!matiere ? QString() : contexte.textes.Mode_Arabe() ? matiere->libelle_ar : matiere->libelle);
}

// Of the subject that is shown; under an imported one without a type, that of the stored session. Nothing when the types lack it.
std::optional<int> XSaisie::Type_Usuel() const
{
    const TablesSaisie::Matiere* matiere = offre.Tables().Trouver_Matiere(pages[0]->matiere->currentText());
    const int type = matiere ? matiere->type.value_or(std::max(1, a_l_ouverture.Type_Seance)) : -1;
    return type >= 0 && type <= offre.Types().Nombre_Lus() ? std::optional(type) : std::nullopt;
}

// A session has its subject's usual type until somebody chooses another.
void XSaisie::Choisir_Matiere()
{
    const std::optional<int> usuel = Type_Usuel();
    if (usuel && (Type_De(type_a) == 0 || Type_De(type_a) == type_usuel)) {
        type_usuel = usuel;
        Montrer_Type(type_a, *usuel);
    }
    Montrer_Libelle();
    Lister_Specialistes();
}

void XSaisie::Lister_Specialistes()
{
    if (!pages[0]->avec_specialistes->isChecked())
        return;
    ListeChoix* specialistes = pages[0]->choix_specialiste;
    specialistes->Remplir(offre.Specialistes(demande, pages[0]->matiere->currentText()));
    if (specialistes->Nombre() == 0)
        return;
    // The first one is only proposed: if he isn't free, the teacher stays.
    specialistes->setCurrentIndex(1);
    const QString propose = specialistes->currentText();
    if (pages[0]->enseignants[0]->findText(propose, Qt::MatchExactly | Qt::MatchCaseSensitive) > 0)
        return Choisir_Specialiste();
    specialistes->setCurrentIndex(0);
    QToolTip::showText(specialistes->mapToGlobal(QPoint(0, specialistes->height())), Dire_Occupe(propose), specialistes);
}

// Letters and arrows lead past other subjects: the teacher that those brought along doesn't stay.
void XSaisie::Passer_A_La_Matiere()
{
    ListeChoix* premier = pages[0]->enseignants[0];
    if (premier->currentText() == enseignant_avec && premier->currentText() != enseignant_avant) {
        premier->Choisir_Valeur(enseignant_avant);
        Marquer_Charge(premier);
    }
    enseignant_avant = premier->currentText();
    Choisir_Matiere();
    enseignant_avec = premier->currentText();
}

// Who is busy or refuses is not among the teachers: then nobody is the first one.
void XSaisie::Choisir_Specialiste()
{
    ListeChoix* premier = pages[0]->enseignants[0];
    const QString choisi = pages[0]->choix_specialiste->currentText();
    const int place = std::max(0, premier->findText(choisi, Qt::MatchExactly | Qt::MatchCaseSensitive));
    premier->setCurrentIndex(place);
    Marquer_Charge(premier);
    if (place == 0 && !choisi.isEmpty())
        ClavierListes::Expliquer(premier, Dire_Occupe(choisi));
}

QString XSaisie::Dire_Occupe(const QString& enseignant) const
{
    return DialogueSeance::Dire_Absent(
        contexte, Noms::Enseignant, enseignant, pages[0]->Offerte().enseignants_pris.contains(Base::Plier(enseignant)));
}

void XSaisie::Choisir_Salle()
{
    pas_duree->setEnabled(true);
    pas_debut->setEnabled(true);
    Relever_Communes();
}

void XSaisie::Copier_Partie(int de, int vers)
{
    PagePartie* cible = pages[size_t(vers)];
    cible->Montrer(Reprendre(cible->Lire(), pages[size_t(de)]->Lire()));
    for (ListeChoix* enseignant : cible->enseignants)
        Marquer_Charge(enseignant);
    Verifier_Places();
}

void XSaisie::Marquer_Charge(ListeChoix* liste)
{
    const QString nom = liste->currentText();
    DialogueSeance::Marquer_Enseignant(
        contexte, liste, nom.isEmpty() ? ChargeEnseignant::Aucun : offre.Charge().Depasse_Charge(nom, demande.vue.tranche));
}

void XSaisie::Ouvrir_Filtre(int genre)
{
    filtres[size_t(genre)]->Preparer();
    page_semaine_a->setCurrentIndex(1 + genre);
}
