#include "tools/ramadan/FrRam.h"

#include "common/run/Cles.h"
#include "common/school/Calendrier.h"
#include "common/school/PlansEtudes.h"
#include "common/school/Tranches.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/forms/Tableau.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Suppression.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"

#include <QCloseEvent>
#include <QComboBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QVBoxLayout>

namespace Ramadan
{
namespace
{
const QString forme_date = QStringLiteral("dd/MM/yyyy");
constexpr int minutes_du_jour = 24 * 60;

using Accepter = decltype(Tableau::Colonne::accepter);

// "8h30" and "08:30" are both taken.
std::optional<QString> Heure(int, const QString& texte)
{
    const std::optional<int> minutes = Minutes(texte);
    return minutes ? std::optional(Texte_Minutes(*minutes)) : std::nullopt;
}

std::optional<QString> Duree(int, const QString& texte)
{
    const int minutes = Duree_Tapee(texte).value_or(0);
    return minutes > 0 && minutes < minutes_du_jour ? std::optional(QString::number(minutes)) : std::nullopt;
}

Tableau::Colonne Colonne(const QString& titre, const Accepter& accepter = {})
{
    return {.titre = titre,
        .largeur = Tableau::Reste,
        .alignement = Qt::AlignCenter,
        .saisie = accepter ? Tableau::Libre : Tableau::Aucune,
        .accepter = accepter};
}

// The grid of old and new values under a list that leads to each one.
QGroupBox* Conversion(const char* cadre, QComboBox* liste, Tableau* grille)
{
    QObject::connect(liste, &QComboBox::activated, grille, [grille](int ligne) { grille->Choisir(ligne, 1); });
    QGroupBox* groupe = Cadres::Groupe(cadre, {});
    Cadres::Contenu(groupe)->addWidget(liste);
    Cadres::Contenu(groupe)->addWidget(grille, 1);
    return groupe;
}

QDate Date(const QLineEdit* champ)
{
    return QDate::fromString(champ->text().trimmed(), "d/M/yyyy");
}
}

FrRam::FrRam(Contexte& contexte)
    : contexte(contexte), ajouter(new KiFlaXP("CmdAdd", {}, "ajouter")), retirer(new KiFlaXP("CmdDel", {}, "supprimer"))
{
    const int tranche = Source_Proposee(contexte.base, contexte.reglages.Lire(Cles::Tranche));
    auto* boutons = new QHBoxLayout;
    boutons->addStretch();
    boutons->addWidget(ajouter);
    boutons->addWidget(retirer);
    auto* tout = new QVBoxLayout(this);
    tout->addLayout(Construire_Periode());
    semestre_copie->setText(QString::number(tranche));
    tout->addLayout(Construire_Grilles(tranche), 1);
    tout->addLayout(boutons);
    ajouter->Confirmer();
    Relier(ajouter, &KiFlaXP::clicked, this, [this] { Ajouter(); });
    Relier(retirer, &KiFlaXP::clicked, this, [this] { Retirer(); });

    const std::optional<Periode> ramadan = Chercher(contexte.base);
    presente = ramadan.has_value();
    const Periode periode = ramadan.value_or(Periode{QDate::currentDate(), QDate::currentDate().addMonths(1)});
    champ_debut->setText(periode.debut.toString(forme_date));
    champ_fin->setText(periode.fin.toString(forme_date));
    champ_debut->selectAll();   // the first date typed takes the place of today's
    ajouter->setEnabled(!presente);
    retirer->setEnabled(presente);
    resize(740, 430);
    Preparer(this, contexte, "FrRam");
}

QLayout* FrRam::Construire_Periode()
{
    auto* rangee = new QHBoxLayout;
    const auto champ = [&](const QString& nom, int largeur) {
        QLineEdit* saisie = Cadres::Champ(nom, largeur);
        rangee->addWidget(Apparence::Etiquette("Lbl_" + nom, {}, saisie));
        rangee->addWidget(saisie);
        rangee->addSpacing(Apparence::Ecart);
        return saisie;
    };
    champ_debut = champ("TDebut", 100);
    champ_fin = champ("TFin", 100);
    semestre_copie = champ("TxtDep", 50);
    Relier(semestre_copie, &QLineEdit::textEdited, this, [this](const QString& numero) { Montrer_Semestre(numero.toInt()); });
    for (QLineEdit* date : {champ_debut, champ_fin})
        connect(date, &QLineEdit::textEdited, this, [this] { touchee = true; });
    rangee->addStretch();
    return rangee;
}

// A cell that is still open is stored in its grid while that goes, after the window.
FrRam::~FrRam()
{
    for (Tableau* grille : {table_debuts, table_durees, table_horaires})
        grille->disconnect(this);
}

QLayout* FrRam::Construire_Grilles(int tranche)
{
    table_durees = new Tableau("Flex2", {Colonne(Traduit("Initiale")), Colonne(Traduit("Finale"), Duree)});
    table_debuts = new Tableau("Flex1", {Colonne(Traduit("Initial")), Colonne(Traduit("Final"), Heure)});
    table_horaires = new Tableau("Flex3", {Colonne(Traduit("Début"), Heure), Colonne(Traduit("Fin"), Heure)});
    for (Tableau* grille : {table_debuts, table_durees, table_horaires}) {
        Relier(grille, &Tableau::Modifiee, this, [this, grille](int ligne, int) {
            touchee = true;
            if (grille == table_horaires)
                horaires_tapes.insert(ligne);
            else
                Suivre_Seances();
        });
        Relier(grille, &Tableau::Refusee, this, [this, grille](int, int, const QString& texte) {
            const QString raison = grille == table_durees ? Traduit("« %1 » n'est pas une durée en minutes.")
                                                          : Traduit("« %1 » n'est pas une heure de la journée.");
            Messages::Avertir(this, raison.arg(texte));
        });
    }

    QGroupBox* horaires = Cadres::Groupe("Frame3", {});
    auto* explication = Nomme<QLabel>("Lbl_Flex3");
    explication->setMinimumHeight(QComboBox().sizeHint().height());   // the three grids begin on one line
    Cadres::Contenu(horaires)->addWidget(explication);
    Cadres::Contenu(horaires)->addWidget(table_horaires, 1);
    auto* grilles = new QHBoxLayout;
    grilles->addWidget(Conversion("Frame2", choix_duree = Nomme<QComboBox>("CbDur"), table_durees), 1);
    grilles->addWidget(Conversion("Frame1", choix_heure = Nomme<QComboBox>("CbHeur"), table_debuts), 1);
    grilles->addWidget(horaires, 1);
    Montrer_Semestre(tranche);
    return grilles;
}

// Its lengths and starts, each with what was typed for it, whichever semester was shown then.
void FrRam::Montrer_Semestre(int tranche)
{
    const auto montrer = [this](Tableau* grille, QComboBox* liste, const QStringList& valeurs) {
        grille->Finir_Saisie();
        for (const QStringList& ligne : grille->Lignes())
            tapees[grille][ligne[0]] = ligne[1];
        std::vector<QStringList> lignes;
        for (const QString& valeur : valeurs)
            lignes.push_back({valeur, tapees[grille].value(valeur, valeur)});
        grille->Poser_Lignes(std::move(lignes));
        grille->Choisir(0, 1);   // where somebody who comes by Tab types
        grille->Conseiller(valeurs.isEmpty() ? Traduit("Ce semestre n'a aucune séance.") : QString());
        Remplir(liste, valeurs);
    };
    montrer(table_durees, choix_duree, Charger_Durees(contexte.base, tranche));
    montrer(table_debuts, choix_heure, Charger_Debuts(contexte.base, tranche));
    Suivre_Seances();
}

// The rows of the week go with the sessions that begin and end with them, but for hours that were typed.
void FrRam::Suivre_Seances()
{
    const Demande demande = Lire_Demande();
    const std::vector<Horaire> horaires = Charger_Horaires_Defaut(contexte.base, demande.source);
    for (int ligne = 0; ligne < int(horaires.size()); ++ligne) {
        const Horaire& horaire = horaires[size_t(ligne)];
        if (ligne == table_horaires->Nb_Lignes())
            table_horaires->Ajouter_Ligne({Heure_Texte(horaire.debut), Heure_Texte(horaire.fin)});
        const std::optional<int> debut = Minutes(horaire.debut), fin = Minutes(horaire.fin);
        if (!debut || !fin || horaires_tapes.contains(ligne))
            continue;
        const auto suivi = demande.debuts.find(Texte_Minutes(*debut));
        const auto duree = demande.durees.find(*fin - *debut);
        const int nouveau = suivi == demande.debuts.end() ? *debut : Minutes(suivi->second).value_or(*debut);
        table_horaires->Poser(ligne, 0, Texte_Minutes(nouveau));
        table_horaires->Poser(ligne, 1, Texte_Minutes(nouveau + (duree == demande.durees.end() ? *fin - *debut : duree->second)));
    }
}

Demande FrRam::Lire_Demande() const
{
    Demande demande{.periode = {Date(champ_debut), Date(champ_fin)}, .source = semestre_copie->text().toInt()};
    for (const QStringList& ligne : table_durees->Lignes())
        demande.durees[ligne[0].toInt()] = ligne[1].toInt();
    for (const QStringList& ligne : table_debuts->Lignes())
        demande.debuts[ligne[0]] = ligne[1];
    for (const QStringList& ligne : table_horaires->Lignes())
        demande.horaires.push_back({Seances::Heure_Ecrite(ligne[0]), Seances::Heure_Ecrite(ligne[1])});
    return demande;
}

void FrRam::closeEvent(QCloseEvent* evenement)
{
    for (Tableau* grille : {table_debuts, table_durees, table_horaires})
        grille->Finir_Saisie();
    const QString question = presente ? Traduit("La tranche Ramadan existe déjà et reste comme elle est : ce qui est tapé sera perdu.")
                                      : Traduit("La tranche Ramadan n'est pas ajoutée : ce qui est tapé sera perdu.");
    evenement->setAccepted(!touchee || Messages::Confirmer(this, question, true));
}

void FrRam::Ajouter()
{
    for (Tableau* grille : {table_debuts, table_durees, table_horaires})
        grille->Finir_Saisie();
    Demande demande = Lire_Demande();
    demande.source = Tranches::Numero(semestre_copie->text());
    const auto& [debut, fin] = demande.periode;
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
    const auto source = std::ranges::find(tranches, demande.source, &Calendrier::Tranche::Ident);
    // On these days the copy takes the place of the semester around them, and is what is paid. It may end in the next one.
    const auto dehors
        = [&](const QDate& jour) { return source != tranches.end() && jour.isValid() && (jour < source->Debut || source->Fin < jour); };
    if ((dehors(debut) || dehors(fin))
        && !Messages::Demander(this,
            Traduit("Le %1 n'est pas dans le semestre %2. Copier quand même ses séances ?")
                .arg((dehors(debut) ? debut : fin).toString(forme_date), QString::number(demande.source))))
        return;
    const int numero = Construire(contexte.base, demande);
    ajouter->setEnabled(false);
    touchee = false;
    presente = true;
    QString texte = Traduit("La tranche Ramadan est ajoutée, sous le numéro %1.").arg(numero);
    if (numero > tranches_a_horaires)
        texte += '\n' + Traduit("Après la sixième, une tranche est montrée avec les horaires de la première.");
    Messages::Dire(this, texte);
}

void FrRam::Retirer()
{
    const QString question
        = Traduit("Détruire la tranche Ramadan et ses %1 séances ?").arg(Compter_Seances(contexte.base)) + Et_Copie(contexte.base);
    if (!Messages::Confirmer(this, question, true))
        return;
    Detruire(contexte.base);
    retirer->setEnabled(false);
    presente = false;
    Messages::Dire(this, Traduit("La tranche Ramadan est détruite. Pour en ajouter une autre, ouvrez de nouveau ce programme."));
}
}
