#include "tools/duplicator/FenetreCopie.h"

#include "common/output/Tirages.h"
#include "common/tables/Exportation.h"
#include "common/tables/FichiersBase.h"
#include "common/tables/TitreTable.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Depart.h"
#include "controls/forms/Formulaire.h"
#include "controls/forms/ListeChoix.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Attente.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/MotDePasseCible.h"
#include "controls/windows/Suppression.h"
#include "platform/Fichiers.h"
#include "program/Fenetre.h"
#include "tools/duplicator/Copies.h"
#include "tools/duplicator/frmData.h"

#include <QCloseEvent>
#include <QComboBox>
#include <QFileDialog>
#include <QFileInfo>
#include <QGridLayout>

namespace Veriruruv
{
FenetreCopie::FenetreCopie(Contexte& contexte) : contexte(contexte)
{
    auto* cases = new QGridLayout(this);
    const auto rangee = [&](int rang, const char* etiquette, QWidget* champ, QWidget* choix = nullptr, QWidget* vue = nullptr) {
        cases->addWidget(Apparence::Etiquette(etiquette, {}, champ), rang, 0);
        cases->addWidget(champ, rang, 1);
        if (!choix)
            return;
        choix->setFixedWidth(36);
        cases->addWidget(choix, rang, 2);
        cases->addWidget(vue, rang, 3);
    };
    champ_source = Cadres::Champ("Text1");
    champ_destination = Cadres::Champ("Text2");
    choix_table = Nomme<QComboBox>("Combo1");
    choix_table->setEditable(true);
    choix_table->setInsertPolicy(QComboBox::NoInsert);
    choix_table->setMaxVisibleItems(20);
    Au_Depart(champ_source, [this] { Suivre_Source_Tapee(); });
    rangee(0, "Label1", champ_source, Bouton_Relie(this, "Command1", "", [this] { Choisir_Source(); }),
        Bouton_Relie(this, "Command5", "visibilite", [this] { Montrer(champ_source->text()); }));
    rangee(1, "Label2", choix_table);
    rangee(2, "Label3", champ_destination, Bouton_Relie(this, "Command2", "", [this] { Choisir_Destination(); }),
        Bouton_Relie(this, "Command6", "visibilite", [this] { Montrer(champ_destination->text()); }));
    cases->setColumnMinimumWidth(1, 420);
    cases->setColumnStretch(1, 1);

    cases->setRowMinimumHeight(3, Apparence::Marge);
    cases->setRowStretch(3, 1);
    KiFlaXP* transferer = Bouton_Relie(this, "Command3", "dupliquer", [this] { Copier_Table(); });
    transferer->Confirmer();
    cases->addLayout(Cadres::Rang({Bouton_Relie(this, "Command7", "exporter", [this] { Compacter_Source(); })},
                         {transferer, Bouton_Relie(this, "Command4", "fermer", [this] { close(); })}),
        4, 0, 1, 4);
    Preparer(this, contexte, "Veriruruv");
}

FenetreCopie::~FenetreCopie()
{
    delete grille;
}

// "" when the user gives up.
QString FenetreCopie::Choisir_Fichier(bool existant)
{
    QFileDialog Dlg1(this, {}, dernier_choisi.isEmpty() ? Fichiers::Dossier_Programme() : dernier_choisi, QStringLiteral(" (*.mdb)"));
    Dlg1.setObjectName("Dlg1");
    Dlg1.setDefaultSuffix(QStringLiteral("mdb"));
    Dlg1.setFileMode(existant ? QFileDialog::ExistingFile : QFileDialog::AnyFile);
    if (Dlg1.exec() != QDialog::Accepted)
        return {};
    return dernier_choisi = Dlg1.selectedFiles().value(0);
}

void FenetreCopie::Offrir_Tables(const QString& fichier)
{
    const QStringList tables = Tables_De(fichier);
    const QString choisie = Choisi_Ou_Tape(choix_table);
    choix_table->clear();
    for (const QString& table : tables)
        choix_table->addItem(Titre_Table(table), table);
    choix_table->setCurrentIndex(std::max(0, int(tables.indexOf(choisie))));
}

void FenetreCopie::Choisir_Source()
{
    const QString fichier = Choisir_Fichier(true);
    if (fichier.isEmpty())
        return;
    Offrir_Tables(fichier);
    champ_source->setText(fichier);
}

void FenetreCopie::Suivre_Source_Tapee()
{
    if (!champ_source->isModified())
        return;
    champ_source->setModified(false);
    try {
        Offrir_Tables(champ_source->text());
    } catch (const Erreur&) {
        // Leaving a half typed name is no mistake. The buttons tell what is wrong with it.
    }
}

// Giving up counts as naming the file that was chosen last.
void FenetreCopie::Choisir_Destination()
{
    const QString fichier = Choisir_Fichier(false);
    if (dernier_choisi.isEmpty() || Meme_Fichier(dernier_choisi, champ_source->text()))
        Messages::Dire(this, Traduit("Source et Destination Identiques"));
    else if (!fichier.isEmpty())
        champ_destination->setText(fichier);
}

// False when the user keeps it open. It shows rows that are about to go, and holds the file.
bool FenetreCopie::Fermer_Grille_De(const QString& fichier)
{
    if (grille && Meme_Fichier(grille->Fichier(), fichier)) {
        if (!grille->close())
            return false;
        delete grille;
    }
    return true;
}

void FenetreCopie::Copier_Table()
{
    if (!Attente::Tout_Regler())   // what is stored is copied
        return;
    const QString source = champ_source->text(), destination = champ_destination->text(), table = Choisi_Ou_Tape(choix_table);
    if (source.isEmpty() || destination.isEmpty() || table.isEmpty())
        throw Erreur(Traduit("Choisissez d'abord les deux fichiers et une table."));
    if (Meme_Fichier(source, destination))
        return Messages::Dire(this, Traduit("Source et Destination Identiques"));
    const int lignes = Exportation::Compter_Lignes(destination, {table});
    const QString question = Traduit("Les %1 enregistrements de la table %2 seront effacés, et %3 lignes prendront leur place.");
    if ((lignes == 0
            || Messages::Confirmer(this,
                question.arg(QString::number(lignes), QStringLiteral("%1 (%2)").arg(Titre_Table(table), Montrer_Chemin(destination)),
                    QString::number(Exportation::Compter_Lignes(source, {table})))
                    + Et_Copie(contexte.base),
                true))
        && Fermer_Grille_De(destination))
        Operer({table}, [&](const QString& mot_de_passe) { Transferer(source, destination, table, mot_de_passe); });
}

void FenetreCopie::Compacter_Source()
{
    if (!Attente::Tout_Regler())
        return;
    const QString source = champ_source->text();
    if (source.isEmpty())
        throw Erreur(Traduit("Choisissez d'abord le fichier source."));
    if (champ_destination->text().isEmpty())
        champ_destination->setText(FichiersBase::Sans_Extension(source) + ".tmp");
    const QString destination = champ_destination->text();
    const bool meme = Meme_Fichier(source, destination);   // refused below, with no password asked
    if (!meme && !Fermer_Grille_De(destination))
        return;
    if (!meme && QFileInfo::exists(destination)
        && !Messages::Confirmer(this,
            Traduit("%1 existe déjà. Voulez-vous le remplacer ?").arg(Montrer_Chemin(destination))
                + Et_Fiches(Exportation::Compter_Lignes(destination))
                + (destination.endsWith(".mdb", Qt::CaseInsensitive) ? Et_Copie(contexte.base) : QString()),
            true))
        return;
    Operer(meme ? QStringList() : utilisateurs, [&](const QString& mot_de_passe) { Compacter(source, destination, mot_de_passe); });
}

// `tables`: those of the destination that will give way.
void FenetreCopie::Operer(const QStringList& tables, const std::function<void(const QString&)>& operation)
{
    const std::optional<QString> mot_de_passe = Mot_De_Passe_De(this, champ_destination->text(), tables);
    if (!mot_de_passe)
        return;
    {
        const Sablier sablier;
        operation(*mot_de_passe);
    }
    Afficher_Message(Traduit("Opération Réussie"));
}

void FenetreCopie::Montrer(const QString& fichier)
{
    const QString table = Choisi_Ou_Tape(choix_table);
    if (fichier.isEmpty() || table.isEmpty())
        throw Erreur(Traduit("Choisissez d'abord un fichier et une table."));
    // The source and the destination look alike: who asks for one must not correct the other.
    if (grille && grille->isVisible() && !(Meme_Fichier(grille->Fichier(), fichier) && Base::Egaux(grille->Table(), table))
        && !grille->close())
        return;
    if (!grille || !grille->isVisible())
        grille = new frmData(contexte, fichier, table);
    Mettre_Devant(grille);
}

void FenetreCopie::closeEvent(QCloseEvent* evenement)
{
    evenement->setAccepted(!grille || grille->close());
}
}
