#include "timetable/parameters/ActesBase.h"

#include "common/output/ListeRapport.h"
#include "common/output/Tirages.h"
#include "common/run/Cles.h"
#include "common/run/Droits.h"
#include "platform/Classeur.h"
#include "common/school/LegendesFiche.h"
#include "common/tables/Exportation.h"
#include "common/tables/FichiersBase.h"
#include "common/tables/TitreTable.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/MotDePasseCible.h"
#include "controls/windows/Suppression.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"
#include "timetable/parameters/FrmDup.h"
#include "timetable/parameters/Liberation.h"
#include "timetable/parameters/MiseAJour.h"
#include "controls/forms/Controles.h"

#include <QFileDialog>
#include <QInputDialog>

namespace
{
const QString filtre_emplois = QStringLiteral("*.mdb (*.mdb)");

// Some work that takes a moment.
void Travailler(const std::function<void()>& travail)
{
    const Sablier sablier;
    travail();
}

// Failures are told with the words of the act and the reason.
bool Essayer(QWidget* fenetre, const QString& echec, const std::function<void()>& travail)
{
    try {
        Travailler(travail);
        return true;
    } catch (const Erreur& erreur) {
        Messages::Avertir(fenetre, echec + "\n\n" + erreur.Texte());
        return false;
    }
}

bool Peut_Ecrire(QWidget* fenetre, const QString& chemin)
{
    return !QFile::exists(chemin)
        || Messages::Demander(fenetre, Traduit("%1 existe déjà. Voulez-vous le remplacer ?").arg(Montrer_Chemin(chemin)));
}

// A file to write to; without an ending it takes that of the chosen filter. Whoever writes asks what becomes of an older one: the
// dialog would say of a timetable that gets a table that it will be replaced.
QString Choisir_Cible(QWidget* fenetre, const QString& depart, const QString& filtres)
{
    QString filtre;
    const QString chemin = QFileDialog::getSaveFileName(fenetre, {}, depart, filtres, &filtre, QFileDialog::DontConfirmOverwrite);
    const bool entier = chemin.isEmpty() || !QFileInfo(chemin).suffix().isEmpty();
    return entier ? chemin : chemin + filtre.section('*', -1).section(')', 0, 0);
}

// What a question about an export into another timetable says besides.
QString Et_Remplacees(const QString& cible, const QStringList& tables)
{
    const int lignes = ::Exportation::Compter_Lignes(cible, tables);
    return lignes == 0
        ? QString()
        : "\n\n" + Traduit("Lignes qui y seront remplacées : %1").arg(lignes) + '\n' + Traduit("L'emploi d'avant reste dans « Backup ».");
}

void Exporter_Classeur(Base& base, const QString& table, const QString& tri, const QString& chemin)
{
    Classeur classeur;
    classeur.Ecrire(QStringLiteral("A1"), Exportation::Cellules(base, table, tri));
    classeur.Ajuster_Largeurs();
    classeur.Enregistrer(chemin);
}
}

QString ActesBase::Choisir_Emploi(QWidget* fenetre)
{
    return QFileDialog::getOpenFileName(fenetre, {}, Fichiers::Dossier_Programme(), QStringLiteral("*.mdb *.Bak (*.mdb *.Bak)"));
}

// Whoever opens a safety copy wants his timetable back: work that went on in the copy would leave him without one, and with two timetables.
bool ActesBase::Open(QWidget* fenetre, Contexte& contexte, const QString& chemin)
{
    if (!contexte.Installation_Locale && !FichiersBase::Original_De(chemin).isEmpty()) {   // the other stations would keep the timetable
        Messages::Avertir(fenetre, Traduit("C'est une copie de sécurité. Remettez l'emploi dans cet état depuis l'installation locale."));
        return false;
    }
    const bool modifiable = contexte.base.Ouverte() ? contexte.Locale : contexte.Installation_Locale;
    const QString original = modifiable ? FichiersBase::Original_De(chemin) : QString();
    const QString date = QFileInfo(chemin).lastModified().toString("dd/MM/yyyy hh:mm");
    const Messages::Reponse retablir = original.isEmpty()
        ? Messages::Non
        : Messages::Proposer(fenetre,
            Traduit("Cette copie de sécurité est du %1. Remettre dans cet état l'emploi suivant ?").arg(date) + '\n'
                + Montrer_Chemin(original) + "\n\n" + Traduit("Son contenu actuel est d'abord gardé. « Non » ouvre la copie elle-même."));
    if (retablir == Messages::Annuler)
        return false;
    QString gardee;
    const bool ouvert = Essayer(fenetre, Traduit("Erreur dans la Lecture de la Nouvelle Base\nL'ancienne Base est Maintenue"), [&] {
        if (retablir == Messages::Oui)
            gardee = FichiersBase::Retablir(chemin);
        FichiersBase::Changer_Base(contexte, retablir == Messages::Oui ? original : chemin);
    });
    if (ouvert && retablir == Messages::Oui)
        Messages::Dire(fenetre,
            Traduit("L'emploi est remis dans l'état du %1.").arg(date)
                + (gardee.isEmpty() ? QString() : "\n\n" + Traduit("Ce qu'il contenait est gardé dans") + '\n' + Montrer_Chemin(gardee)));
    return ouvert;
}

QString ActesBase::Nommer_Emploi(QWidget* fenetre)
{
    const QString nom = QInputDialog::getText(fenetre, Traduit("Création d'Emploi"), Traduit("Donnez un Nom\nAu Nouvel Emploi"));
    const QString chemin = nom.trimmed().isEmpty() ? QString() : FichiersBase::Chemin_Nouveau(nom);
    return chemin.isEmpty() || !Peut_Ecrire(fenetre, chemin) ? QString() : chemin;
}

bool ActesBase::Nouveau(QWidget* fenetre, Contexte& contexte, const QString& chemin)
{
    return Essayer(fenetre, Traduit(" Erreur de Création d'un Nouvel Emploi "), [&] { FichiersBase::Copier_Emploi(contexte.base, chemin); })
        && Open(fenetre, contexte, chemin);
}

void ActesBase::Sauvegarder(QWidget* fenetre, Contexte& contexte)
{
    const QString chemin = Choisir_Cible(fenetre, contexte.base.Chemin(), filtre_emplois);
    if (!chemin.isEmpty() && FichiersBase::Est_Ouvert(contexte.base, chemin))
        return Messages::Avertir(fenetre, Traduit("C'est l'emploi ouvert : donnez un autre nom à sa copie."));
    if (!chemin.isEmpty() && Peut_Ecrire(fenetre, chemin)
        && Essayer(fenetre, Traduit(" Erreur d'Enregistrement "), [&] { FichiersBase::Copier_Emploi(contexte.base, chemin); }))
        Afficher_Message(Traduit("L'emploi est copié dans") + '\n' + Montrer_Chemin(chemin));
}

void ActesBase::Effacer_Base(QWidget* fenetre, Contexte& contexte)
{
    const int suites = FichiersBase::Compter_Suites(contexte.base);
    if (!Messages::Demander(fenetre,
            Traduit("Etes-Vous sûr de Vouloir Vider l'Emploi du Temps Actuel ?\n"
                    "Si Vous Confirmez par OUI, La Totalité de l'Emploi est Effacée et pas le reste\n"
                    " Pour plus de Précaution Effectuez une Copie Avant")
                + Et_Seances(contexte.base.Lire("SELECT count(*) FROM `Emplois`")[0].Entier(0))
                + (suites > 0 ? '\n' + Traduit("Examens, rattrapages, absences, présences et charges effacés aussi : %1").arg(suites)
                              : QString())
                + Et_Copie(contexte.base)))
        return;
    const int notes = FichiersBase::Compter_Notes(contexte.base);
    const Messages::Reponse effacer = notes == 0
        ? Messages::Non
        : Messages::Proposer(fenetre,
            Traduit("Effacer aussi notes et questionnaires ? Sinon, un semestre du même numéro les montrera.") + "\n\n"
                + Traduit("Lignes concernées : %1").arg(notes) + '\n' + Traduit("« Annuler » : l'emploi n'est pas vidé non plus."),
            {}, true);
    if (effacer == Messages::Annuler)
        return;
    Travailler([&] { FichiersBase::Vider_Emploi_Actuel(contexte.base, effacer == Messages::Oui); });
    Afficher_Message(Traduit("L'emploi est vide"));
    Contenu::Vider_Charges(contexte);   // the reports would show last year's
}

void ActesBase::Backup(QWidget* fenetre, Contexte& contexte)
{
    QString copie;
    Travailler([&] { copie = FichiersBase::Backup_Base(contexte.base); });
    Messages::Dire(fenetre,
        Traduit("Opération Réussie\n%1\nEst Sauvegardé en:\n%2").arg(Montrer_Chemin(contexte.base.Chemin()), Montrer_Chemin(copie)));
}

void ActesBase::Compact(QWidget* fenetre, Contexte& contexte)
{
    QString copie;
    Travailler([&] { copie = FichiersBase::Compacter_Base(contexte.base); });
    Messages::Dire(fenetre,
        Traduit("Opération Réussie\n%1 Compacté\nUne copie est Créée en :\n%2")
            .arg(Montrer_Chemin(contexte.base.Chemin()), Montrer_Chemin(copie)));
}

void ActesBase::Status(QWidget* fenetre, Contexte& contexte)
{
    QStringList restes;
    Droits::Exiger_Ecriture(contexte);
    Travailler([&] {
        // On a connection of its own: beside that of the program may stand what the file lacks.
        Base fichier = Base::Fichier(contexte.base.Chemin());
        restes = MiseAJour::Mettre_A_Jour_Base(fichier, LegendesFiche(contexte));
        const Utilisateur qui = contexte.utilisateur;
        contexte.Ouvrir_Base(contexte.Nom_Base);
        if (qui.domaine != Utilisateur::Aucun)
            contexte.Connecter(qui);
    });
    QString message = Traduit("la Base est Mise à Jour");
    if (!restes.isEmpty())
        message += "\n\n" + Traduit("A vérifier :") + '\n' + restes.join('\n');
    Messages::Dire(fenetre, message);
}

void ActesBase::Dup_Sem(QWidget* fenetre, Contexte& contexte)
{
    FrmDup(contexte, FrmDup::Dupliquer, fenetre).exec();
}

void ActesBase::Vid_Sem(QWidget* fenetre, Contexte& contexte)
{
    FrmDup(contexte, FrmDup::Supprimer, fenetre).exec();
}

void ActesBase::Liberer(QWidget* fenetre, Contexte& contexte)
{
    const int tranche = std::max(1, contexte.reglages.Lire(Cles::Tranche));
    if (!Messages::Demander(fenetre,
            Traduit("Etes-Vous sûr de Vouloir Libérer Les Enseignants Vacataires du Semestre Actuel %1 ?\n"
                    "Si Vous Confirmez par OUI, ils seront déchargés d'Emploi du Semestre Actuel")
                    .arg(tranche)
                + Et_Seances(Liberation::Compter_Vacataires(contexte.base, tranche)) + Et_Copie(contexte.base)))
        return;
    Travailler([&] { Liberation::Liberer_Enseignants(contexte.base, tranche); });
    Afficher_Message(Traduit("Enseignants Vacataires Libérés"));
}

void ActesBase::Liberer_Salles(QWidget* fenetre, Contexte& contexte)
{
    if (!Messages::Demander(fenetre,
            Traduit("Etes-Vous sûr de Vouloir Libérer Les Salles des Emplois Actuels ?")
                + Et_Seances(Liberation::Compter_Salles(contexte.base)) + Et_Copie(contexte.base)))
        return;
    Travailler([&] { Liberation::Liberer_Salles(contexte.base); });
    Afficher_Message(Traduit("Salles Libérées"));
}

void ActesBase::Exportation(QWidget* fenetre, Contexte& contexte, const QString& table, const QString& tri)
{
    using ::Exportation::Cible;
    const QString choisi = Choisir_Cible(fenetre, Fichiers::Dossier_Programme(), QStringLiteral("(*.txt);;(*.xls);;(*.mdb)"));
    if (choisi.isEmpty())
        return;
    const Cible cible = ::Exportation::Cible_De(choisi, contexte.reglages.Lire(Cles::Office2007));
    const bool autre_nom = cible.chemin != choisi;   // the user knows only the one that he chose
    if (cible.sorte == Cible::Emploi) {
        const QString question = Traduit("Vous Voulez Enregistrer :%1\n Dans : %2").arg(Titre_Table(table), Montrer_Chemin(cible.chemin));
        if (!Messages::Demander(fenetre, question + Et_Remplacees(cible.chemin, {table})))
            return;
        const std::optional<QString> mot_de_passe = Mot_De_Passe_De(fenetre, cible.chemin, {table});
        if (!mot_de_passe)
            return;
        Travailler([&] { ::Exportation::Exporter_Table_Base(contexte.base, cible.chemin, table, *mot_de_passe); });
    } else {
        if (!Peut_Ecrire(fenetre, cible.chemin))
            return;
        const auto exporter = cible.sorte == Cible::Classeur ? Exporter_Classeur : ::Exportation::Exporter_Table_Texte;
        Travailler([&] { exporter(contexte.base, table, tri, cible.chemin); });
    }
    Messages::Dire(fenetre, Traduit("Opération Réussie") + (autre_nom ? '\n' + Montrer_Chemin(cible.chemin) : QString()));
}

void ActesBase::Exporter_Tables(QWidget* fenetre, Contexte& contexte, const QStringList& tables)
{
    const QString cible = QFileDialog::getOpenFileName(fenetre, {}, Fichiers::Dossier_Programme(), QStringLiteral("(*.mdb)"));
    const QString question = Traduit("Vous Voulez Exporter la Base Actuelle Vers une Autre ?") + '\n' + Montrer_Chemin(cible);
    const bool voulu = !cible.isEmpty() && Messages::Demander(fenetre, question + Et_Remplacees(cible, tables));
    const std::optional<QString> mot_de_passe = voulu ? Mot_De_Passe_De(fenetre, cible, tables) : std::nullopt;
    if (!mot_de_passe)
        return Messages::Dire(fenetre, Traduit("Opération d'Exportation Annulée"));
    QStringList echecs;
    Travailler([&] { echecs = ::Exportation::Exporter_Tables(contexte.base, cible, tables, *mot_de_passe); });
    if (echecs.isEmpty())
        Afficher_Message(Traduit("Opération d'Exportation Réussie"));
    else
        Messages::Avertir(fenetre, Traduit("Ces tables n'ont pas été exportées :") + '\n' + echecs.join('\n'));
}
