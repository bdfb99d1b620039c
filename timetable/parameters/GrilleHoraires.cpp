#include "timetable/parameters/GrilleHoraires.h"

#include "common/school/Etablissement.h"
#include "common/school/PlansEtudes.h"
#include "common/sessions/Temps.h"
#include "controls/forms/ChampsLies.h"
#include "controls/forms/Depart.h"
#include "controls/forms/Formulaire.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "platform/Nombres.h"
#include "controls/forms/Controles.h"
#include "platform/Traduction.h"

#include <QGridLayout>
#include <QLabel>
#include <QRegularExpressionValidator>

namespace
{
constexpr int lignes_au_plus = 10, horaires_au_plus = 6;
constexpr int signes_heure = 8;   // "03:10 pm" is refused; without its end it would be in the night

QLabel* Texte(const QString& nom, const QString& texte)
{
    auto* etiquette = Nomme<QLabel>(nom, texte);
    etiquette->setForegroundRole(Apparence::Role_Doux);
    return etiquette;
}
}

GrilleHoraires::GrilleHoraires(Contexte& contexte, Fiche* etablissement)
    : QGroupBox("Séances : "), base(contexte.base), etablissement(etablissement), table(contexte.base, "Seances")
{
    setObjectName("Frame_Seances");
    auto* contenu = new QVBoxLayout(this);
    contenu->setSpacing(Apparence::Pas);
    contenu->addWidget(Texte("Lbl_Nombres", "Nombre de Séances par Jour"));
    contenu->addWidget(Nombres_Par_Jour());

    choix_horaire = new KiFlaXP("Label14", "1");
    choix_horaire->setToolTip("Choix d'un Horaire");
    choix_horaire->setFixedWidth(27);
    auto* grille = new QGridLayout;
    grille->setHorizontalSpacing(Apparence::Pas);
    grille->setVerticalSpacing(Apparence::Pas);
    grille->setColumnStretch(0, 1);
    for (int r = 0; r < lignes_au_plus; ++r) {
        const QString index = QStringLiteral("(%1)").arg(r);
        const Ligne ligne{Texte("Label55" + index, QStringLiteral("Séance %1").arg(r + 1)),
            Cadres::Champ("Seance" + index, 56, signes_heure), Cadres::Champ("XSeance" + index, 56, signes_heure), new QLabel("–")};
        for (QLineEdit* champ : {ligne.champ_debut, ligne.champ_fin}) {
            champ->setAlignment(Qt::AlignCenter);
            Au_Depart(champ, [this, champ] { Verifier_Heure(champ); });
            connect(champ, &QLineEdit::textEdited, this, [this] { retouchee = true; });
        }
        int colonne = 0;
        for (QWidget* partie : ligne.Parties())
            grille->addWidget(partie, r, colonne++);
        lignes.push_back(ligne);
    }
    grille->addWidget(choix_horaire, 0, 4);
    contenu->addLayout(grille);

    duree_seances = Cadres::Champ("Dur_S", 44);
    apres_midi = Cadres::Champ("S_AM", 58);
    Cadres::Formulaire duree(contenu);
    duree.Ajouter("Durée des Séances :", duree_seances, {Texte("Lbl_Min", "Min")});
    duree.Ajouter("Séance de l'Après-Midi :", apres_midi);
    etablissement->Lier(duree_seances, "Durée", QString::number(contexte.etablissement.Duree_Seance));
    etablissement->Lier(apres_midi, "SAM", contexte.etablissement.Debut_Apres_Midi);
    apres_midi->setMaxLength(signes_heure);   // its column has room for five

    for (QLineEdit* champ : {duree_seances, apres_midi})
        Au_Depart(champ, [this] { Comprendre(); });
    Relier(choix_horaire, &KiFlaXP::clicked, this, [this] { Horaire_Suivant(); });
    Montrer_Lignes();
    Lire_Horaires();
}

QWidget* GrilleHoraires::Nombres_Par_Jour()
{
    struct Jour
    {
        const char *champ, *colonne, *lettre;
    };
    static constexpr Jour jours[] = {{"NbrS", "Lundi", "L"}, {"Text7", "Mardi", "M"}, {"Text8", "Mercredi", "M"}, {"Text9", "Jeudi", "J"},
        {"Text10", "Vendredi", "V"}, {"Text11", "Samedi", "S"}};
    std::vector<QLabel*> lettres;
    auto* partie = new QWidget;
    auto* grille = new QGridLayout(partie);
    grille->setContentsMargins(0, 0, 0, 0);
    grille->setVerticalSpacing(0);
    grille->setHorizontalSpacing(Apparence::Pas);
    int colonne = 0;
    for (const Jour& jour : jours) {
        QLineEdit* champ = Cadres::Champ(jour.champ, 32, 2);
        champ->setAlignment(Qt::AlignCenter);
        champ->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9]*"), champ));
        QLabel* lettre = Texte(QStringLiteral("Lbl_") + jour.champ, jour.lettre);
        lettre->setAlignment(Qt::AlignCenter);
        grille->addWidget(lettre, 0, colonne);
        lettres.push_back(lettre);
        grille->addWidget(champ, 1, colonne);
        const QString nom = jour.colonne;
        etablissement->Lier(champ, nom);
        Relier(champ, &QLineEdit::textEdited, this, [this, champ, nom] { Limiter(champ, nom); });
        if (colonne == 0)
            nombre_lundi = champ;
        grille->setColumnStretch(colonne++, 1);
    }

    // Sunday has the field of the day that the week does not show.
    QLabel* dimanche = Texte("Lbl_Dimanche", "D");
    dimanche->setAlignment(Qt::AlignCenter);
    const auto situer = [this, grille, lettres, dimanche] {
        const int absent = Horaires::Jour_Absent(Nombres::Entier(etablissement->Texte("FirstDay")));
        for (size_t jour = 0; jour < lettres.size(); ++jour)
            lettres[jour]->setVisible(int(jour) + 1 != absent);
        grille->addWidget(dimanche, 0, absent - 1);
        dimanche->setVisible(absent <= int(lettres.size()));
    };
    situer();
    for (const auto signal : {&Fiche::Changee, &Fiche::Tapee})
        connect(etablissement, signal, this, situer);
    return partie;
}

void GrilleHoraires::Limiter(QLineEdit* champ, const QString& jour)
{
    if (champ->text().toInt() > lignes_au_plus)
        etablissement->Poser(jour, QString::number(lignes_au_plus));
    Montrer_Lignes();
}

// As many rows as Monday has sessions.
void GrilleHoraires::Montrer_Lignes()
{
    const int nombre = nombre_lundi->text().toInt();
    for (int r = 0; r < lignes_au_plus; ++r)
        for (QWidget* partie : lignes[size_t(r)].Parties())
            partie->setVisible(r < nombre);
}

void GrilleHoraires::Horaire_Suivant()
{
    const auto enregistrer = [this] {
        Verifier_Horaires();
        base.Transaction([this] { Ecrire(); });
    };
    if (retouchee && !Messages::Peut_Quitter(this, enregistrer, Traduit("Voulez-vous enregistrer ces horaires ?")))
        return;
    horaire = horaire % horaires_au_plus + 1;
    choix_horaire->setText(QString::number(horaire));
    Lire_Horaires();
}

void GrilleHoraires::Lire_Horaires()
{
    retouchee = false;
    table.Lire();
    std::vector<Horaire> horaires;
    for (const Ligne& ligne : lignes)
        horaires.push_back({ligne.champ_debut->text(), ligne.champ_fin->text()});
    Seances::Lire_Horaires(base, horaire, horaires);
    for (size_t r = 0; r < lignes.size(); ++r) {
        lignes[r].champ_debut->setText(horaires[r].debut);
        lignes[r].champ_fin->setText(horaires[r].fin);
    }
    lus = std::move(horaires);
}

// The grid passes over such a row, so every later one would move up to the hours of its neighbour.
void GrilleHoraires::Verifier_Horaires()
{
    const auto vide = [](const Ligne& ligne) { return ligne.champ_debut->text().isEmpty() && ligne.champ_fin->text().isEmpty(); };
    int nombre = std::min(nombre_lundi->text().toInt(), lignes_au_plus);
    while (nombre > 0 && vide(lignes[size_t(nombre - 1)]))
        --nombre;   // last rows without hours follow the others
    for (int r = 0; r < nombre; ++r) {
        const Ligne& ligne = lignes[size_t(r)];
        const auto debut = Minutes(ligne.champ_debut->text()), fin = Minutes(ligne.champ_fin->text());
        if (debut && fin && *fin > *debut)
            continue;
        for (const Ligne& autre : lignes)   // one message is enough
            for (QLineEdit* champ : {autre.champ_debut, autre.champ_fin})
                champ->setModified(false);
        QLineEdit* fautif = debut ? ligne.champ_fin : ligne.champ_debut;
        fautif->setFocus();
        fautif->selectAll();   // what is typed next takes its place
        throw Erreur(Traduit("Séance %1 : il faut un début et une fin plus tardive, comme 08h00 et 09h30.").arg(r + 1));
    }
}

void GrilleHoraires::Comprendre()
{
    if (const std::optional<int> minutes = duree_seances->isModified() ? Duree_Tapee(duree_seances->text()) : std::nullopt)
        etablissement->Poser("Durée", QString::number(*minutes));
    if (apres_midi->isModified() && Minutes(apres_midi->text()))
        etablissement->Poser("SAM", Seances::Heure_Ecrite(apres_midi->text()));
}

void GrilleHoraires::Verifier_Apres_Midi() const
{
    if (!apres_midi->isModified() || apres_midi->text().isEmpty() || Minutes(apres_midi->text()))
        return;
    apres_midi->setFocus();
    apres_midi->selectAll();
    throw Erreur(Traduit("Heure erronée : écrivez-la comme 08:30."));
}

// A new timetable has the same hours for all semesters: they stay together until somebody gives one of them others, or places a session.
std::vector<int> GrilleHoraires::Ensemble() const
{
    std::vector<int> ensemble{horaire};
    if (!base.Lire("SELECT 1 FROM `Emplois` LIMIT 1").Vide())
        return ensemble;
    for (int autre = 2; horaire == 1 && autre <= horaires_au_plus; ++autre) {
        std::vector<Horaire> siens = lus;   // what it lacks comes from the first
        Seances::Lire_Horaires(base, autre, siens);
        if (siens == lus)
            ensemble.push_back(autre);
    }
    return ensemble;
}

void GrilleHoraires::Ecrire()
{
    for (const int numero : Ensemble())
        Ecrire(numero);
}

void GrilleHoraires::Ecrire(int numero)
{
    const int code = table.Position("Seance");
    for (int r = 0; r < std::min(nombre_lundi->text().toInt(), lignes_au_plus); ++r) {
        const QString place = Position{numero, r + 1}.Code();
        int rang = table.Nombre() - 1;
        while (rang >= 0 && table.Texte(rang, code) != place)
            --rang;
        TableLue::Saisie saisie;
        for (const auto& [colonne, champ, lu] : {std::tuple{"Horaire1", lignes[size_t(r)].champ_debut, lus[size_t(r)].debut},
                 {"Horaire2", lignes[size_t(r)].champ_fin, lus[size_t(r)].fin}})
            if (rang < 0 && numero == horaire ? !champ->text().isEmpty() : champ->text() != lu)
                saisie[table.Position(colonne)] = Seances::Heure_Ecrite(champ->text());
        if (saisie.empty())
            continue;
        if (rang < 0)
            saisie[code] = place;
        try {
            table.Enregistrer(rang, saisie);
        } catch (const ErreurChamp& erreur) {
            throw ErreurChamp(lignes[size_t(r)].titre->text(), erreur.raison);
        }
    }
}

// Once for each text that was typed; the message itself takes the focus, too.
void GrilleHoraires::Verifier_Heure(QLineEdit* champ)
{
    if (!champ->isModified())
        return;
    champ->setText(Seances::Heure_Ecrite(champ->text()));
    if (Minutes(champ->text()))
        return;
    Messages::Avertir(this, Traduit("Heure erronée : écrivez-la comme 08:30."));
    champ->setFocus();   // what is typed next is meant for it
    champ->selectAll();
}

int GrilleHoraires::Duree_Seance() const
{
    return Nombres::Entier(duree_seances->text());
}

int GrilleHoraires::Duree_Des_Lignes() const
{
    QSet<int> durees;
    for (const Ligne& ligne : lignes)
        if (const auto debut = Minutes(ligne.champ_debut->text()), fin = Minutes(ligne.champ_fin->text());
            !ligne.champ_debut->isHidden() && debut && fin)
            durees << *fin - *debut;
    return horaire == 1 && durees.size() == 1 ? *durees.begin() : 0;
}

QString GrilleHoraires::Debut_Apres_Midi() const
{
    return apres_midi->text();
}
