#include "timetable/parameters/FrmDup.h"

#include "common/school/Calendrier.h"
#include "common/school/Tranches.h"
#include "controls/forms/ChampsLies.h"
#include "controls/forms/Formulaire.h"
#include "controls/forms/Navigateur.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Aide.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Suppression.h"
#include "controls/windows/Traduction.h"
#include "controls/forms/Controles.h"
#include "platform/Traduction.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QScopedValueRollback>
#include <QVBoxLayout>

#include <algorithm>

FrmDup::FrmDup(Contexte& contexte, Mode mode, QWidget* parent) : QDialog(parent), contexte(contexte)
{
    setObjectName("FrmDup");
    setWindowTitle(mode == Supprimer ? Traduit("Supprimer/Vider") : Traduit("Ajouter / Dupliquer"));
    source = Construire("Frame6", "Tranche Source:", "Adodc7", {"Text4", "Text12", "Text13", "Text14", "Text8"});
    destination = Construire("Frame1", "Tranche Destination:", "Adodc1", {"Text5", "Text3", "Text2", "Text1", "Text9"});
    connect(source.fiche, &Fiche::Changee, this, [this] { Suivre(destination.fiche); });
    connect(destination.fiche, &Fiche::Changee, this, [this] { Suivre(source.fiche); });

    ajouter = new KiFlaXP("Command1", "Ajouter", "ajouter");
    valider = new KiFlaXP("Command7", "Valider", "valider");
    dupliquer = new KiFlaXP("Command3", "Dupliquer", "dupliquer");
    supprimer = new KiFlaXP("Command2", "Supprimer", "supprimer");
    vider = new KiFlaXP("Command6", "Vider", "nouveau");
    fermer = new KiFlaXP("Command4", "Ok", "valider");
    consigne = Nomme<QLabel>("Label10", "Introduisez un Numéro de Semestre puis Validez");
    consigne->setWordWrap(true);
    consigne->setForegroundRole(Apparence::Role_Marine);
    for (KiFlaXP* bouton : {ajouter, dupliquer})
        bouton->setVisible(mode == Dupliquer);
    for (KiFlaXP* bouton : {supprimer, vider})
        bouton->setVisible(mode == Supprimer);
    valider->hide();
    consigne->hide();

    auto* gauche = new QVBoxLayout;
    gauche->addWidget(source.cadre);
    gauche->addWidget(consigne);
    gauche->addStretch();
    gauche->addLayout(Cadres::Rang({ajouter, valider, dupliquer, supprimer, vider}, {fermer}));
    Construire_Droite();
    auto* tout = new QHBoxLayout(this);
    tout->setSpacing(Apparence::Marge);
    tout->addLayout(gauche);
    tout->addWidget(droite);
    tout->setSizeConstraint(QLayout::SetFixedSize);   // it widens with its second side

    Lier_Aide(contexte, this);
    if (contexte.textes.langue != Langue::Francais)
        Messages::Proteger(this, [&] { Strings::Traduire_Feuille(contexte, this); });
    Relier(ajouter, &KiFlaXP::clicked, this, [this] { Ajouter(); });
    Relier(valider, &KiFlaXP::clicked, this, [this] { Valider(); });
    Relier(dupliquer, &KiFlaXP::clicked, this, [this] { Ouvrir_Destination(); });
    Relier(vider, &KiFlaXP::clicked, this, [this] { Vider(); });
    Relier(supprimer, &KiFlaXP::clicked, this, [this] { Supprimer_Tranche(); });
    Relier(fermer, &KiFlaXP::clicked, this, [this] { Fermer(); });
    fermer->Confirmer();
}

// The side that "Dupliquer" opens.
void FrmDup::Construire_Droite()
{
    auto* valider_duplication = new KiFlaXP("Command5", "Valider Duplication", "valider");
    auto* renommer = new KiFlaXP("Command8", "Renommer", "modifier");
    ancien_numero = Cadres::Champ("Text7", 44, 5);
    nouveau_numero = Cadres::Champ("Text6", 44, 5);
    for (QLineEdit* champ : {ancien_numero, nouveau_numero})
        champ->setText("1");
    Relier(valider_duplication, &KiFlaXP::clicked, this, [this] { Valider_Duplication(); });
    Relier(renommer, &KiFlaXP::clicked, this, [this] { Renommer(); });

    droite = new QWidget;
    auto* pile = new QVBoxLayout(droite);
    pile->setContentsMargins(0, 0, 0, 0);
    pile->addWidget(destination.cadre);
    pile->addWidget(Cadres::Rangee({valider_duplication}));
    pile->addStretch();
    pile->addWidget(Cadres::Rangee({ancien_numero, renommer, nouveau_numero}));
    droite->hide();
}

FrmDup::Cote FrmDup::Construire(
    const QString& cadre, const QString& titre, const QString& navigateur, const std::array<const char*, 5>& champs)
{
    QGroupBox* groupe = Cadres::Groupe(cadre, titre);
    Cote cote{groupe, new Navigateur(navigateur, "Tranche n° :"), nullptr, Cadres::Champ(champs[0], 60, 5)};
    cote.fiche = new Fiche(contexte.base, "Tranche", this, cote.navigateur);
    cote.champ_numero->setReadOnly(true);
    groupe->setMinimumWidth(300);   // both sides alike
    Cadres::Contenu(groupe)->addWidget(cote.navigateur);
    Cadres::Formulaire tranche(Cadres::Contenu(groupe), cote.fiche);
    tranche.Ajouter("Ident :", cote.champ_numero, "Ident");
    tranche.Ajouter("Tranche :", Cadres::Champ(champs[1]), contexte.textes.Mode_Arabe() ? "Tranche_Ar" : "Tranche");
    tranche.Ajouter("Début:", Cadres::Champ(champs[2], 100), "Debut");
    tranche.Ajouter("fin:", Cadres::Champ(champs[3], 100), "Fin");
    tranche.Ajouter("Partie du n° :", Cadres::Champ(champs[4], 60, 5), "Semestre");
    // Typing into an empty list would begin a semester without a number, which can be neither stored nor left.
    const auto permettre = [groupe, fiche = cote.fiche] { groupe->setEnabled(fiche->Table().Nombre() > 0); };
    connect(cote.fiche, &Fiche::Changee, groupe, permettre);
    permettre();
    return cote;
}

// Both sides show the same rows.
void FrmDup::Suivre(Fiche* autre)
{
    if (suivi || ajout)
        return;
    const QScopedValueRollback garde(suivi, true);
    autre->Ecrire();
    autre->Relire();
}

void FrmDup::Ajouter()
{
    source.fiche->Ecrire();
    const Tranches::Nouvelle proposee = Tranches::Proposer(contexte.base, QDate::currentDate());
    Saisir_Nouvelle(true);
    source.fiche->Ajouter();
    source.fiche->Poser("Tranche", proposee.nom);
    source.fiche->Poser("Tranche_Ar", proposee.nom_arabe);
    source.fiche->Poser("Debut", proposee.debut.toString("dd/MM/yyyy"));
    source.fiche->Poser("Fin", proposee.fin.toString("dd/MM/yyyy"));
    source.champ_numero->setFocus();
}

// Until it is confirmed the new semester is the only subject.
void FrmDup::Saisir_Nouvelle(bool oui)
{
    ajout = oui;
    source.champ_numero->setReadOnly(!oui);
    for (QWidget* autre : std::initializer_list<QWidget*>{source.navigateur, droite, dupliquer})
        autre->setEnabled(!oui);
    ajouter->setVisible(!oui);
    for (QWidget* de_saisie : std::initializer_list<QWidget*>{valider, consigne})
        de_saisie->setVisible(oui);
    (oui ? valider : fermer)->setDefault(true);
}

void FrmDup::Valider()
{
    const auto date = [this](const char* colonne) { return QDate::fromString(source.fiche->Texte(colonne).trimmed(), "d/M/yyyy"); };
    const QString partie = source.fiche->Texte("Semestre");
    const std::vector<Calendrier::Tranche> avant = Calendrier::Tranches(contexte.base);
    Tranches::Ajouter_Tranche(contexte.base, Tranches::Numero(source.champ_numero->text()),
        {source.fiche->Texte("Tranche"), date("Debut"), date("Fin"), source.fiche->Texte("Tranche_Ar"),
            partie.isEmpty() ? QVariant() : Tranches::Numero(partie)});
    Saisir_Nouvelle(false);
    source.fiche->Relire();
    source.fiche->Aller(source.fiche->Table().Nombre() - 1);
    // The window shows the new one alone, and a Master's may have ended a Licence's.
    const auto montre = [this](const Calendrier::Tranche& t) { return std::pair(t.Fin, t.Nom_Montre(contexte.textes.langue)); };
    for (const Calendrier::Tranche& t : Calendrier::Tranches(contexte.base))
        if (const auto a = std::ranges::find(avant, t.Ident, &Calendrier::Tranche::Ident); a != avant.end() && montre(*a) != montre(t))
            Messages::Dire(this,
                Traduit("Désormais, le semestre %1 finit le %2 et s'appelle « %3 ».")
                    .arg(QString::number(t.Ident), t.Fin.toString("dd/MM/yyyy"), t.Nom_Montre(contexte.textes.langue)));
}

void FrmDup::Ouvrir_Destination()
{
    droite->show();
    destination.fiche->Aller(destination.fiche->Table().Nombre() - 1);
}

std::pair<QString, QString> FrmDup::Choisies() const
{
    return {source.champ_numero->text(), destination.champ_numero->text()};
}

// Whoever has typed two numbers, or chosen two semesters, and presses "Ok" wants it done.
void FrmDup::Fermer()
{
    const bool ouverte = !ajout && !droite->isHidden(), renommer = ancien_numero->text() != nouveau_numero->text();
    if (!ouverte || (renommer ? Renommer() : Choisies() == faites || Valider_Duplication()))
        accept();
}

bool FrmDup::Valider_Duplication()
{
    for (const Cote* cote : {&source, &destination})   // a part of the same semester takes its refusals along
        cote->fiche->Ecrire();
    const int de = Tranches::Numero(source.champ_numero->text()), vers = Tranches::Numero(destination.champ_numero->text());
    if (de == vers) {
        Messages::Avertir(this, Traduit("Les Tranches Doivent Etre Différentes"));
        return false;
    }
    const int copiees = Nombre(de), remplacees = Nombre(vers);
    const int refus
        = Calendrier::Meme_Semestre(Calendrier::Tranches(contexte.base), de, vers) ? Nombre(de, "Refus") + Nombre(de, "Souhaits") : 0;
    if (copiees == 0 && remplacees > 0) {   // it would only empty the other
        Messages::Avertir(this, Traduit("Le semestre %1 n'a aucune séance à copier.").arg(de));
        return false;
    }
    if (!Messages::Demander(this,
            Traduit("Etes-Vous sûr de Vouloir Dupliquer le Semestre %1 ?\n"
                    "Si Vous Confirmez par OUI, La Totalité de l'Emploi du Semestre %2 sera remplacée")
                    .arg(de)
                    .arg(vers)
                + "\n\n" + Traduit("Séances à copier : %1").arg(copiees) + '\n' + Traduit("Séances remplacées : %1").arg(remplacees)
                + (refus > 0 ? '\n' + Traduit("Refus et souhaits repris aussi : %1").arg(refus) : QString()) + Et_Copie(contexte.base)))
        return false;
    Tranches::Dupliquer_Sub_Semestre(contexte.base, de, vers);
    faites = Choisies();
    Afficher_Message(Traduit("Séances copiées : %1").arg(Nombre(vers)));
    return true;
}

bool FrmDup::Renommer()
{
    const int ancienne = Tranches::Numero(ancien_numero->text()), nouvelle = Tranches::Numero(nouveau_numero->text());
    if (ancienne == nouvelle) {
        Messages::Avertir(this, Traduit("Les Tranches Doivent Etre Différentes"));
        return false;
    }
    if (!Messages::Demander(this,
            Traduit("Etes-Vous sûr de Vouloir Renommer le Semestre %1 ?\n"
                    "Si Vous Confirmez par OUI, La Totalité de l'Emploi du Semestre %1 sera remplacée par %2")
                    .arg(ancienne)
                    .arg(nouvelle)
                + Et_Seances(Nombre(ancienne)) + Et_Copie(contexte.base)))
        return false;
    Tranches::Renommer_Sub_Semestre(contexte.base, ancienne, nouvelle);
    faites = Choisies();
    ancien_numero->setText(nouveau_numero->text());
    Afficher_Message(Traduit("Tranches Renommées"));
    return true;
}

int FrmDup::Nombre(int tranche, const QString& table) const
{
    return contexte.base.Lire("SELECT count(*) FROM " + Base::Nom(table) + " WHERE `Tranche`=?", {tranche})[0].Entier(0);
}

bool FrmDup::Confirmer_Vidage(int tranche, const QString& question)
{
    return Messages::Demander(this,
        (question + '\n' + Traduit("Si Vous Confirmez par OUI, La Totalité de l'Emploi du Semestre %1 sera Effacée et pas le reste"))
                .arg(tranche)
            + Et_Seances(Nombre(tranche)) + Et_Copie(contexte.base));
}

void FrmDup::Vider()
{
    const int tranche = Tranches::Numero(source.champ_numero->text());
    if (!Confirmer_Vidage(tranche, Traduit("Etes-Vous sûr de Vouloir Vider le Semestre %1 ?")))
        return;
    Tranches::Vider_Sub_Semestre(contexte.base, tranche);
    Afficher_Message(Traduit("Le semestre est vide"));
}

void FrmDup::Supprimer_Tranche()
{
    const int tranche = Tranches::Numero(source.champ_numero->text());
    if (!Confirmer_Vidage(tranche, Traduit("Etes-Vous sûr de Vouloir Supprimer le Semestre %1 ?")))
        return;
    const QDate veille = QDate::fromString(source.fiche->Texte("Debut").trimmed(), "d/M/yyyy").addDays(-1);
    Tranches::Supprimer_Tranche(contexte.base, tranche);
    source.fiche->Relire();
    // It may have been shortened for this one, and nobody knows from which date.
    for (const Ligne& avant : contexte.base.Lire("SELECT `Tranche` FROM `Tranche` WHERE `Fin`=?", {veille}))
        Messages::Dire(this,
            Traduit("« %1 » finit toujours le %2 : s'il dure plus longtemps, corrigez sa fin.")
                .arg(avant.Texte(0), veille.toString("dd/MM/yyyy")));
}

void FrmDup::done(int resultat)
{
    const auto ecrire = [this] {
        source.fiche->Ecrire();
        destination.fiche->Ecrire();
    };
    // Esc, or the frame: whoever thinks better of a date does not want it stored.
    if (resultat == Rejected && !ajout && (source.fiche->Table().En_Saisie() || destination.fiche->Table().En_Saisie())) {
        if (Messages::Peut_Quitter(this, [&] {
                ecrire();
                return true;
            }))
            QDialog::done(resultat);
        return;
    }
    const bool neuve = ajout && !source.champ_numero->text().isEmpty();   // begun and not confirmed
    if ((ajout ? !neuve : Messages::Proteger(this, ecrire)) || Messages::Confirmer(this, Traduit("Fermer sans enregistrer ?"), true))
        QDialog::done(resultat);
}
