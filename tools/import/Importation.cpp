#include "tools/import/Importation.h"

#include "common/output/Tableur.h"
#include "common/output/Tirages.h"
#include "common/run/Droits.h"
#include "common/run/Numerotes.h"
#include "common/school/Alphabet.h"
#include "common/tables/TitreTable.h"
#include "controls/forms/Collage.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/ChoixExport.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Suppression.h"
#include "controls/windows/frmLogin.h"
#include "controls/windows/frmTotale.h"
#include "platform/Fichiers.h"
#include "platform/TexteLibre.h"
#include "platform/Traduction.h"
#include "tools/import/CadreDestination.h"
#include "tools/import/CadreSource.h"
#include "tools/import/Commande.h"
#include "tools/import/Enseignants.h"
#include "tools/import/Export.h"
#include "tools/import/FrmBilan.h"
#include "tools/import/Titres.h"

#include <QCheckBox>
#include <QCloseEvent>
#include <QComboBox>
#include <QFileDialog>
#include <QLabel>
#include <QLineEdit>
#include <QRadioButton>
#include <QSet>

namespace Import
{
namespace
{
constexpr size_t lignes_apercu = 20;

QString Changes_Ailleurs()
{
    return Traduit("Un autre poste les a changés depuis votre lecture, et ce travail serait perdu :");
}

// Marks go by the number of the record, and who is entered anew gets another one.
Rangees Avec_Notes(const Base& base, const Cible& cible, Rangees fiches)
{
    QSet<QString> notes;
    if (Base::Egaux(cible.Nom_Table(), "Etudiant"))
        for (const Ligne& ligne : base.Lire("SELECT DISTINCT `Id_Et` FROM `Notes`"))
            notes.insert(ligne.Texte(0));
    std::erase_if(fiches, [&](const Rangee& fiche) { return !notes.contains(fiche.champs.value(cible.Position("Ident"))); });
    return fiches;
}
}

void Importation::Suivre_Commande(const LigneCommande& ligne)
{
    const Commande commande = Commande::Lire(ligne);
    for (QWidget* choix : QWidgetList{lister_tables, choix_table, affecter_table})
        choix->setEnabled(commande.libre);
    if (commande.libre)
        return conseil->setText(Traduit("Pressez « Table », choisissez la table à remplir, puis pressez « Affectation Table »."));

    const QString table = Table_Du_Mot(contexte.base, commande.Table_Commande);
    if (table.isEmpty()) {
        destination->Poser_Titres(commande.titres);
        return conseil->setText(Traduit("Cette liste ne s'importe pas d'ici. Lancé seul, ce programme laisse choisir la table à remplir."));
    }
    setWindowTitle(Titre_Table(table));
    affecter_table->setText(Titre_Table(table));
    Afficher_Champs_Table(table);
}

void Importation::Lister_Tables()
{
    const QVariant choisie = choix_table->currentData();
    choix_table->clear();
    QStringList tables = Tables_Offertes(contexte.base);
    Ranger_Par(tables, Titre_Table);
    for (const QString& table : std::as_const(tables))
        choix_table->addItem(Titre_Table(table), table);
    choix_table->setCurrentIndex(std::max(0, choix_table->findData(choisie)));
}

void Importation::Afficher_Champs_Table(const QString& table)
{
    if (cible && cible->Nom_Table() == table)
        return;
    cible.emplace(Cible(contexte, table));
    effacer_anciens->setChecked(false);   // meant for the table before
    enregistrements.reset();
    destination->Poser_Champs(*cible, LegendesFiche(contexte));
    destination->setTitle(titre_destination.trimmed() + ' ' + Titre_Table(table));
    Montrer({}, {});
    lignes_de_la_table->setNum(cible->Compter());
    tester->setEnabled(true);
    lire_enregistrements->setEnabled(true);
    conseil->setText(Traduit("Sous chaque champ, tapez le numéro de sa colonne source, puis pressez « Tester » et « Valider ».") + ' '
        + Traduit("La ligne verte donne une même valeur à toutes les lignes."));
}

QString Importation::Fichier_Texte() const
{
    const QString fichier = champ_fichier->text().trimmed();
    return Sorte_De(fichier) == Sorte::Texte ? fichier : QString();
}

void Importation::Choisir_Source()
{
    const QString filtres = Traduit("Texte, Excel ou Word") + " (*.txt *.xlsx *.xls *.docx *.doc *.csv *.ods *.odt);;"
        + Traduit("Tous les fichiers") + " (*)";
    const QString fichier = QFileDialog::getOpenFileName(this, {}, Fichiers::Dossier_Programme(), filtres);
    if (fichier.isEmpty())
        return;
    champ_fichier->setText(fichier);
    Ouvrir_Source();
}

void Importation::Ouvrir_Source()
{
    champ_fichier->setModified(false);
    const QString fichier = champ_fichier->text().trimmed();
    const Sorte sorte = Sorte_De(fichier);
    if (fichier.isEmpty() || (sorte == Sorte::Texte && !Peut_Perdre_La_Source()))
        return;
    if (sorte == Sorte::Texte)
        return Apercu_Texte();
    if (!Appli_Source.Montrer(fichier, sorte == Sorte::Classeur ? Visionneuse::Tableur : Visionneuse::Traitement_De_Texte))
        Messages::Avertir(this,
            Traduit("Aucune suite bureautique à fenêtres n'est installée sur ce poste.") + "\n\n"
                + Traduit("Ouvrez le fichier ailleurs, copiez ses lignes et collez-les dans la grille Source (bouton droit).") + '\n'
                + Traduit("Ou enregistrez-le comme texte, avec des tabulations ou des points-virgules, et choisissez ce texte."));
}

void Importation::Apercu_Texte()
{
    const Sablier sablier;
    const QString texte = Lire_Texte_Libre(Fichier_Texte());
    Rangees lignes = Decouper(texte, Choisir_Delimiteur(texte.section('\n', 0, lignes_apercu)));
    const auto entre_guillemets = [](const QString& champ) { return champ.size() > 1 && champ.startsWith('"') && champ.endsWith('"'); };
    if (std::ranges::any_of(lignes, [&](const Rangee& ligne) { return std::ranges::any_of(ligne.champs, entre_guillemets); }))
        sans_guillemets->setChecked(true);   // a spreadsheet wrote them, around values such as "Durand, Anne"
    if (!tout_lire->isChecked() && lignes.size() > lignes_apercu)
        lignes.resize(lignes_apercu);
    source->Montrer_Apercu(lignes);
    enregistrements.reset();
    changements_gardes = source->Changements();
}

// Rows that were changed stay, unless the user gives them up: the box then goes back, so that it tells what the grid holds.
void Importation::Lire_Tout()
{
    source->Finir_Saisie();
    if (Fichier_Texte().isEmpty())
        return;
    if (!source->Retouchee()
        || Messages::Demander(this, Traduit("Relire le fichier ? Les changements faits dans la grille Source seront perdus.")))
        return Apercu_Texte();
    tout_lire->toggle();
}

// What parts the fields of the preview: the sign that parts most lines, which "Tester" then takes too. A text may hold the others.
QString Importation::Choisir_Delimiteur(const QString& debut)
{
    const auto partagees = [&](const auto& delimiteur) {
        return std::ranges::count_if(Decouper(debut, delimiteur.second), [](const Rangee& rangee) { return rangee.champs.size() > 1; });
    };
    const auto choisi = std::ranges::max_element(delimiteurs, {}, partagees);
    if (partagees(*choisi) == 0)
        return QStringLiteral("\t;");
    choisi->first->setChecked(true);
    return choisi->second;
}

// What was typed or pasted into the source grid, and neither imported nor written into a file.
bool Importation::Peut_Perdre_La_Source()
{
    source->Finir_Saisie();
    return source->Nb_Lignes() == 0 || source->Changements() == changements_gardes
        || Messages::Confirmer(this, Traduit("Les lignes de la grille Source n'ont pas été importées et seront perdues."), true);
}

void Importation::closeEvent(QCloseEvent* evenement)
{
    evenement->setAccepted(Peut_Perdre_La_Source());
}

std::optional<Rangees> Importation::Lignes_Source()
{
    const bool Ligne_Depart = sauter_premiere->isChecked();
    const QString fichier = Fichier_Texte();
    Messages::Reponse grille = fichier.isEmpty() ? Messages::Oui : Messages::Non;
    if (!fichier.isEmpty() && source->Retouchee())
        grille = Messages::Proposer(this,
            Traduit("La grille Source a été modifiée. Prendre ses lignes (%1) plutôt que celles du fichier ?").arg(source->Nb_Lignes()));
    if (grille == Messages::Annuler)
        return {};
    if (grille == Messages::Oui)
        return source->Lignes(Ligne_Depart);
    try {
        const auto choisi = std::ranges::find_if(delimiteurs, [](const auto& delimiteur) { return delimiteur.first->isChecked(); });
        Rangees lignes = Decouper(Lire_Texte_Libre(fichier), choisi->second);
        if (Ligne_Depart && !lignes.empty())
            lignes.erase(lignes.begin());
        return lignes;
    } catch (const Erreur& erreur) {
        throw Erreur(Traduit("Erreur de Lecture") + '\n' + erreur.Texte());
    }
}

// "6e1 (28), 6e2 (27)", as they come in the list: a title that was misread shows by its class or by the number.
static QString Compter_Par_Classe(const Rangees& rangees, int classe)
{
    QStringList classes;
    QHash<QString, int> fiches;
    for (const Rangee& rangee : rangees)
        if (++fiches[rangee.champs[classe]] == 1)
            classes << rangee.champs[classe];
    for (QString& sienne : classes)
        sienne = QStringLiteral("%1 (%2)").arg(sienne.isEmpty() ? "?" : sienne).arg(fiches[sienne]);
    for (qsizetype n = 4; n < classes.size(); n += 4)   // what a line of the message has room for, if they have long names
        classes[n].prepend('\n');
    return classes.join(", ");
}

void Importation::Tester()
{
    source->Finir_Saisie();
    if (champ_fichier->isModified() && !Fichier_Texte().isEmpty() && !source->Retouchee())
        Ouvrir_Source();   // its name was typed without Enter: what is imported is what the grid shows
    const Liaisons liaisons = destination->Lire_Liaisons();
    Montrer({}, {});
    if (source->Nb_Lignes() == 0)
        return Messages::Dire(this, Traduit("La source est vide : choisissez un fichier, ou collez des lignes avec le bouton droit."));
    std::optional<Rangees> lignes = Lignes_Source();
    if (!lignes)
        return;
    QStringList avis, alertes;
    {
        const Sablier sablier;
        cible->Relire_Domaines();
        const Rangees toutes = source->Lignes(false);
        const bool sans_premiere = !lignes->empty() && lignes->front().numero > 1;
        std::ptrdiff_t titres = Compter_Les_Titres(*cible, *lignes, liaisons);
        if (titres > 1 && sans_premiere && Compter_Les_Titres(*cible, toutes, liaisons) == 1)
            titres = 0;   // the first line had them, and is left out already: these stand over a second part of the list
        Rangees tete(lignes->begin(), lignes->begin() + titres);
        if (sans_premiere)
            tete.insert(tete.begin(), toutes.front());
        lignes->erase(lignes->begin(), lignes->begin() + titres);
        Liaisons partagees = liaisons;
        Rangees entre_fiches = Ecarter_Les_Titres(*cible, tete, *lignes, partagees);
        Rangees construites = cible->Construire(*lignes, partagees, sans_guillemets->isChecked());
        Partager_Les_Noms(*cible, construites, partagees);
        Separer_Les_Civilites(contexte.base, *cible, construites, partagees);
        const QStringList homonymes = Distinguer_Les_Homonymes(contexte.base, *cible, construites);
        Montrer(std::move(construites), std::move(partagees), std::move(entre_fiches));
        const bool eleves = Base::Egaux(cible->Nom_Table(), "Etudiant"), matieres = Base::Egaux(cible->Nom_Table(), "Matière");
        const int classe = eleves || matieres ? cible->Position("Classe") : -1;
        QStringList sans_classe
            = Nommer(*cible, rangees, [=](const Rangee& rangee) { return classe >= 0 && rangee.champs[classe].isEmpty(); });
        const bool toutes_sans = !sans_classe.isEmpty() && sans_classe.size() == std::ssize(rangees);
        if (toutes_sans && matieres) {
            sans_classe.clear();   // they are everybody's
        } else if (toutes_sans && ecartees.empty()) {
            avis << Traduit("Etudiants sans classe : %1. Une classe tapée dans la ligne verte vaut pour tous.").arg(sans_classe.size());
            sans_classe.clear();
        }
        QStringList communes;   // they may have been meant for the list before
        const LegendesFiche legendes(contexte);
        for (size_t c = 0; c < Colonnes_Source.size(); ++c)
            if (const QString& valeur = Colonnes_Source[c].defaut; !valeur.isEmpty() && int(c) != cible->Position(Champs::Secret))
                communes << legendes.De_Colonne(cible->Nom_Table(), cible->Colonnes()[c].nom) + ' ' + valeur;
        if (!communes.isEmpty())
            avis << Traduit("Même valeur pour toutes les lignes : %1").arg(communes.join(", "));
        if (titres > 0)
            avis << Traduit("Lignes laissées de côté, jusqu'aux titres : %1").arg(titres);
        else if (sans_premiere && Compter_Les_Titres(*cible, {toutes.front()}, liaisons) == 0)   // it may be a record
            avis << Traduit("Première ligne laissée de côté, comme titre : %1").arg(toutes.front().champs.join(' ').simplified().left(60));
        if (!ecartees.empty())
            avis << Traduit("Titres et totaux laissés de côté : %1").arg(ecartees.size());
        if (classe >= 0 && Colonnes_Source[size_t(classe)].source != liaisons[size_t(classe)].source)
            avis << Traduit("Classes lues dans les titres : %1").arg(Compter_Par_Classe(rangees, classe));
        if (const int eleve = cible->Position("Id_Et"); eleve >= 0) {   // who takes the "N°" of a sheet for it marks another class
            QHash<QString, QString> classes;
            for (const Ligne& fiche : contexte.base.Lire("SELECT `Ident`, `Classe` FROM `Etudiant`"))
                classes[fiche.Texte(0)] = fiche.Texte(1);
            Rangees notes = rangees;
            for (Rangee& note : notes)
                note.champs[eleve] = classes.value(note.champs[eleve]);
            avis << Traduit("Classes qui reçoivent ces notes : %1").arg(Compter_Par_Classe(notes, eleve));
        }

        const auto alerter = [&](const QString& phrase, const QStringList& noms) {
            if (!noms.isEmpty())
                alertes << Messages::Avec_Liste(phrase, noms);
        };
        alerter(Traduit("Etudiants de classes qui n'existent pas, et qui ne seront dans aucune liste de classe :"),
            Classes_Manquantes(*cible, rangees, false));
        alerter(Traduit("Vérifiez la classe de ces étudiants (liste / où ils seront), ou choisissez une autre colonne :"),
            Classes_Manquantes(*cible, rangees, true));
        alerter(Traduit("Sans classe (créez d'abord les classes ; « Uniformiser » remplit une cellule fusionnée) :"), sans_classe);
        alerter(Traduit("Fiches plus courtes que les autres (un titre, une signature, une classe à créer d'abord ?) :"),
            Nommer(*cible, rangees, &Rangee::courte));
        alerter(Traduit("Enseignants d'un même nom de famille, distingués par le début de leur prénom :"), homonymes);
        alerter(Traduit("Enseignants qui ont déjà une fiche, sous un autre nom (liste / fiche) :"),
            Sous_Un_Autre_Nom(contexte.base, *cible, rangees));
        QStringList doubles = Sous_Une_Autre_Carte(contexte.base, *cible, rangees, Colonnes_Source);
        if (!Droits::Voit_La_Table(contexte, cible->Nom_Table()))   // then the card of the record is not for him
            for (QString& eleve : doubles)
                eleve = eleve.section(" / ", 0, 0);
        alerter(Traduit("Etudiants qui passeront pour nouveaux, si leur carte n'est pas corrigée (liste / fiche) :"), doubles);
        alerter(Traduit("Etudiants deux fois dans la liste, ou de même nom dans une classe :"),
            Deja_Dans_La_Liste(*cible, rangees, Colonnes_Source));
    }
    if (!alertes.isEmpty())
        Messages::Avertir(this, alertes.join("\n\n"));
    if (!avis.isEmpty())
        Afficher_Message(avis.join('\n'));
}

// Passwords and the settings of the school are given by the administrator alone, and only he replaces those who have a password. Marks
// and attendance are for those who record them elsewhere, too, and whoever may not take back one absence erases no list of them.
bool Importation::Permise(const Liaisons& liaisons)
{
    const auto parmi = [this](const QStringList& tables) { return tables.contains(cible->Nom_Table(), Qt::CaseInsensitive); };
    const QStringList pointages{"Abscence", "AbsenceGlobale", "AbsenceG", "Présence", "Etud_Abs"};
    const bool remplace = effacer_anciens->isChecked() && cible->Compter() > 0;
    if (parmi({"Notes"}) && !contexte.utilisateur.Pointe())
        throw Erreur(Traduit("Votre privilège ne permet pas de saisir des notes : voyez l'administrateur."));
    if (parmi(pointages + QStringList("Retard")) && !contexte.utilisateur.Pointe())
        throw Erreur(Traduit("Votre privilège ne permet pas de noter absences et présences : voyez l'administrateur."));
    if (parmi(pointages + QStringList("Ratrap")) && remplace && !contexte.utilisateur.Corrige())
        throw Erreur(contexte.textes.Texte(Numerote::Retrait_Interdit));
    const int secret = cible->Position(Champs::Secret);
    const auto en_donne = [&](const Rangee& rangee) { return !rangee.champs.value(secret).isEmpty(); };
    const bool secrets = secret >= 0 && (remplace || !liaisons[size_t(secret)].defaut.isEmpty() || std::ranges::any_of(rangees, en_donne));
    return !(secrets || parmi({"Reglages"})) || Droits::Administre(contexte) || frmLogin::Autoriser(contexte, this);
}

void Importation::Lire_Enregistrements()
{
    // What is read back can be kept as a text.
    if (!Droits::Voit_La_Table(contexte, cible->Nom_Table()))
        throw Erreur(Traduit("Ces fiches portent des données privées : l'administrateur et le directeur peuvent les relire."));
    const Sablier sablier;
    const Rangees lues = cible->Relire();
    const bool rien_a_perdre = source->Nb_Lignes() == 0 || source->Changements() == changements_gardes;
    source->Ajouter(lues);
    if (rien_a_perdre)
        changements_gardes = source->Changements();
    enregistrements = lues;
    destination->Oublier_Valeurs();   // the rows are shown as they are stored
    Liaisons chacune;                 // every column feeds itself, so that "Valider" can write the rows back
    for (int c = 0; c < int(cible->Colonnes().size()); ++c) {
        chacune.push_back({.source = c + 1});
        source->Poser_Largeur(c, destination->Largeur(c));
    }
    Montrer(lues, chacune);
    lignes_de_la_table->setNum(int(lues.size()));
}

void Importation::Montrer(Rangees nouvelles, Liaisons faites_avec, Rangees titres)
{
    rangees = std::move(nouvelles);
    ecartees = std::move(titres);
    Colonnes_Source = std::move(faites_avec);
    changements_montres = source->Changements();
    destination->Montrer(rangees);
    numeros_montres = destination->Lire_Liaisons();
    lignes_a_importer->setNum(int(rangees.size()));
    valider->setEnabled(!rangees.empty());
}

// Into the records that were read back, which no test can make. Those of a list ask for another one: it warns of a class that is misspelt.
void Importation::Donner(int colonne, const QString& valeur)
{
    if (!enregistrements || rangees.empty())
        return;
    Liaison& liaison = Colonnes_Source[size_t(colonne)];
    liaison.defaut = valeur;
    for (Rangee& rangee : rangees)
        rangee.champs[colonne] = cible->Retenir(colonne, liaison, {}, 0);
    destination->Montrer(rangees);
}

bool Importation::Est_Perimee(const Liaisons& liaisons) const
{
    for (size_t c = 0; c < liaisons.size(); ++c)
        if (const auto& [numero, defaut] = liaisons[c];
            (numero != Colonnes_Source[c].source && numero != Liaison::Automatique) || defaut != Colonnes_Source[c].defaut)
            return true;
    return source->Changements() != changements_montres;
}

bool Importation::Peut_Effacer(const Rangees& stockees, const Rangees& nouvelles, const Liaisons& liaisons)
{
    if (stockees.empty())
        return true;
    QString question = Traduit("Les %1 enregistrements de la table %2 seront effacés, et %3 lignes prendront leur place.")
                           .arg(stockees.size())
                           .arg(Titre_Table(cible->Nom_Table()))
                           .arg(nouvelles.size())
        + Et_Copie(contexte.base);
    const auto ajouter = [&](const QString& phrase, const QStringList& noms) {
        if (!noms.isEmpty())
            question += "\n\n" + Messages::Avec_Liste(phrase, noms);
    };
    QStringList perdus;
    const LegendesFiche legendes(contexte);
    for (const auto& [champ, valeurs] : Champs_Perdus(*cible, stockees, nouvelles, liaisons))
        perdus << QStringLiteral("%1 (%2)").arg(legendes.De_Colonne(cible->Nom_Table(), champ)).arg(valeurs);
    if (!perdus.isEmpty())   // one after the other: the lists below are long
        question += "\n\n" + Traduit("Valeurs que la liste ne donne pas, et qui seront perdues :") + ' ' + perdus.join(", ");
    if (const qsizetype eleves = Disparus(*cible, Avec_Notes(contexte.base, *cible, stockees), nouvelles, liaisons).size(); eleves > 0)
        question += "\n\n" + Traduit("Etudiants qui perdront leurs notes : %1").arg(eleves);
    ajouter(Traduit("N'y seront plus (un nom corrigé dans sa fiche garde ses séances) :"), Disparus(*cible, stockees, nouvelles, liaisons));
    ajouter(Traduit("Même carte, autre nom (les notes, les absences et le mot de passe suivent la carte) :"),
        Renommes(*cible, stockees, nouvelles));
    ajouter(Traduit("Même nom, autre prénom (séances, souhaits, mot de passe et date d'entrée suivent le nom) :"),
        Remplacants(*cible, stockees, nouvelles));
    if (enregistrements)
        ajouter(Changes_Ailleurs(), Changes_Depuis(*cible, stockees, *enregistrements));
    return Messages::Confirmer(this, question, true);
}

void Importation::Valider()
{
    // A running number that was typed since counts; a number that was taken away does not empty its column.
    Liaisons liaisons = destination->Lire_Liaisons();
    for (size_t c = 0; c < liaisons.size(); ++c)
        if (liaisons[c].source == 0 || liaisons[c].source == numeros_montres[c].source)
            liaisons[c].source = Colonnes_Source[c].source;

    source->Finir_Saisie();
    if (Est_Perimee(liaisons))
        return Messages::Avertir(this, Traduit("La source ou ses colonnes ont changé depuis le test : pressez d'abord « Tester »."));
    if (!Permise(liaisons))
        return;
    cible->Relire_Domaines();
    Rangees nouvelles = rangees;   // who says no below may go back to the cards of the source
    Garder_Les_Numeros(contexte.base, *cible, nouvelles, liaisons, effacer_anciens->isChecked());
    const std::optional<Rangees> remplacees = effacer_anciens->isChecked() ? std::optional(cible->Relire()) : std::nullopt;
    if (remplacees && !Peut_Effacer(*remplacees, nouvelles, liaisons))
        return;
    Bilan bilan;
    {
        const Sablier sablier;
        std::optional<frmTotale> avance;
        bilan = Importer(contexte.base, *cible, nouvelles, liaisons, remplacees, [&](int total, int ligne) {
            if (!avance)
                avance.emplace(contexte, this, Traduit("Protection des mots de passe"), total);
            return avance->Avancer(Traduit("Ligne de la source") + ' ' + QString::number(ligne));
        });
    }
    if (!bilan.changes.isEmpty())
        return Messages::Avertir(this, Messages::Avec_Liste(Changes_Ailleurs(), bilan.changes));
    lignes_de_la_table->setNum(bilan.total);
    if (bilan.ecrites > 0) {
        enregistrements.reset();
        effacer_anciens->setChecked(false);
        fermer->setText(Traduit("Fermer"));   // there is nothing left to cancel
        fermer->setIcon(Apparence::Icone("fermer"));
        valider->setEnabled(false);   // pressed again, it would add the same rows
        lignes_a_importer->setNum(0);
        changements_gardes = source->Changements();
        source->Rendre_Importee();
        for (const Rangee& titre : ecartees)
            bilan.remarques.push_back({titre.numero, Remarque::Titre, {}, {}, titre.champs.join(' ')});
    }
    Montrer_Bilan(contexte, this, cible->Nom_Table(), bilan);
}

void Importation::Enregistrer()
{
    const QString donnees = Fichiers::Trouver("Data"),
                  nom = choix_table->currentText().isEmpty() ? windowTitle() : choix_table->currentText();
    const QString texte = Choisir_Export(this, (donnees.isEmpty() ? Fichiers::Dossier_Programme() : donnees) + '/' + nom);
    if (texte.isEmpty())
        return;
    Fichiers::Ecrire_Texte(texte, Collage::Ecrire(source->Cellules()));
    changements_gardes = source->Changements();

    // The dialog has asked about the text alone, and the workbook of that name may be the user's source.
    const QString classeur = Classeur_Voisin(texte, contexte.reglages);
    const QString texte_seul = Traduit("Seul le texte a été écrit : %1").arg(Montrer_Chemin(texte));
    if (Fichiers::Existe(classeur)
        && !Messages::Demander(this, Traduit("%1 existe déjà. Voulez-vous le remplacer ?").arg(Montrer_Chemin(classeur))))
        return Messages::Dire(this, texte_seul);
    try {
        const Sablier sablier;
        Texte_Vers_Classeur(texte, classeur);
    } catch (const Erreur& erreur) {
        throw Erreur(texte_seul + '\n' + erreur.Texte());
    }
    Afficher_Message(Traduit("Exportation Texte et Excel Terminée"));
}
}
