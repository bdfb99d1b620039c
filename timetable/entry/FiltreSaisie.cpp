#include "timetable/entry/FiltreSaisie.h"

#include "common/run/Lettres.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/forms/ListeChoix.h"
#include "platform/Traduction.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QPainter>
#include <QRadioButton>

#include <algorithm>
#include <numeric>

namespace
{
struct Critere
{
    const char *boite, *texte, *liste;
    QString CriteresSaisie::*valeur;
    std::vector<Listes::Nom> CriteresOfferts::*offerts;
};

struct Panneau
{
    const char *nom, *titre, *tous, *selection, *cadre, *valider, *annuler;
    const char *option, *texte_option;
    bool CriteresSaisie::*actif;
    std::vector<Critere> criteres;
};

const Panneau& Forme(FiltreSaisie::Genre genre)
{
    using C = CriteresSaisie;
    using O = CriteresOfferts;
    static const Panneau panneaux[] = {
        {"Pic_Mat", "Matières", "Option3", "Option4", "Frame10", "Command16", "Command17", "Chk_Mat_Dido", "Selon le Plan",
            &C::Selection_Matiere,
            {{"M_Ch_Dep", "Département", "M_Cb_Dep", &C::Mat_Dep, &O::departements},
                {"M_Ch_Cla", "Classe", "M_Cb_Cla", &C::Mat_Cla, &O::categories},
                {"M_Ch_Per", "Période", "M_Cb_Per", &C::Mat_Per, &O::periodes},
                {"M_Ch_Pan", "Panier", "M_Cb_Pan", &C::Mat_Pan, &O::paniers}}},
        {"Pic_Salle", "Salles", "Option5", "Option6", "Frame11", "Command18", "Command19", nullptr, nullptr, &C::Selection_Salle,
            {{"S_Ch_Cap", "Capacité", "S_Cb_Cap", &C::Salle_Cap, &O::capacites},
                {"S_Ch_Nat", "Nature", "S_Cb_Nat", &C::Salle_Nat, &O::natures_salles},
                {"S_ch_Zone", "Zone", "S_cb_Zone", &C::Salle_Zone, &O::zones}}},
        {"Pic_Ens", "Enseignants", "Option1", "Option2", "Frame9", "Command15", "Command14", "Ch_Souhait",
            "Tenir Compte des Souhaits des Enseignants", &C::Selection_Enseignant,
            {{"Ch_Dep", "Département", "Dep", &C::Ens_Dep, &O::departements}, {"Ch_Grad", "Grade", "Grd", &C::Ens_Grd, &O::grades},
                {"Ch_Nat", "Nature", "Natu", &C::Ens_Natu, &O::statuts}}},
    };
    return panneaux[genre];
}

// "inf" stands for "INF", or nobody would be offered. What isn't the beginning of just one entry stays as typed, and so do numbers.
QString Choisi_Ou_Commence(const QComboBox* liste)
{
    const QString tape = Choisi_Ou_Tape(liste);
    if (tape.trimmed().isEmpty() || !tape.trimmed()[0].isLetter())
        return tape;
    QList<int> rangs(std::max(liste->count() - 1, 0));
    std::iota(rangs.begin(), rangs.end(), 1);
    const QList<int> designes = Designes(tape, rangs, [&](int rang) {
        return QStringList{liste->itemData(rang).toString(), liste->itemText(rang)};
    });
    return designes.size() == 1 ? liste->itemData(designes[0]).toString() : tape;
}
}

FiltreSaisie::FiltreSaisie(Genre genre, OffreSaisie& offre, Reglages& reglages) : genre(genre), offre(offre), reglages(reglages)
{
    const Panneau& forme = Forme(genre);
    setObjectName(forme.nom);

    tous = Nomme<QRadioButton>(forme.tous, "Tous");
    avec_selection = Nomme<QRadioButton>(forme.selection, "Avec Sélection");
    tous->setChecked(true);
    Relier(avec_selection, &QRadioButton::toggled, this, [this] { Activer(); });

    Construire_Criteres();

    valider = new KiFlaXP(forme.valider, "OK", "valider");
    auto* annuler = new KiFlaXP(forme.annuler, "Annuler", "annuler");
    Relier(valider, &KiFlaXP::clicked, this, [this] {
        Enregistrer();
        emit Fini(true);
    });
    Relier(annuler, &KiFlaXP::clicked, this, [this] { emit Fini(false); });

    auto* entonnoir = new QLabel;
    entonnoir->setPixmap(Apparence::Icone("filtrer").pixmap(14, 14));
    auto* choix = new QHBoxLayout;
    choix->setSpacing(Apparence::Marge);
    choix->addWidget(tous);
    choix->addWidget(avec_selection);
    choix->addStretch();
    QList<QWidget*> options;
    if (forme.option)
        options << (option = Nomme<QCheckBox>(forme.option, forme.texte_option));

    auto* colonne = new QVBoxLayout(this);
    colonne->setContentsMargins(Apparence::Marge, Apparence::Ecart, Apparence::Marge, Apparence::Ecart);
    colonne->setSpacing(Apparence::Ecart);
    colonne->addLayout(Cadres::Rang({entonnoir, Apparence::Titre(QString(forme.nom) + "_Titre", forme.titre)}));
    colonne->addLayout(choix);
    colonne->addWidget(cadre);
    colonne->addStretch();
    colonne->addLayout(Cadres::Rang(options, {valider, annuler}));
    Activer();
}

// Escape leaves the criteria, not the dialog with all that was entered.
void FiltreSaisie::keyPressEvent(QKeyEvent* evenement)
{
    if (evenement->key() == Qt::Key_Escape)
        emit Fini(false);
    else
        QWidget::keyPressEvent(evenement);
}

// A sheet of its own over the page.
void FiltreSaisie::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.setPen(QColor(Couleurs::Marine));
    peintre.setBrush(Qt::white);
    peintre.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 5, 5);
}

void FiltreSaisie::Construire_Criteres()
{
    const Panneau& forme = Forme(genre);
    cadre = Nomme<QFrame>(forme.cadre);
    auto* grille = new QGridLayout(cadre);
    grille->setContentsMargins(0, 0, 0, 0);
    grille->setSpacing(Apparence::Ecart);
    grille->setColumnStretch(1, 1);
    for (const Critere& critere : forme.criteres) {
        // The tick shows whether the criterion counts; taking it away empties it.
        auto* boite = Nomme<QCheckBox>(critere.boite, critere.texte);
        auto* liste = Nomme<QComboBox>(critere.liste);
        liste->setAccessibleName(critere.texte);
        Relier(liste, &QComboBox::currentTextChanged, this, [boite](const QString& texte) { boite->setChecked(!texte.isEmpty()); });
        Relier(boite, &QCheckBox::clicked, this, [liste](bool coche) {
            if (!coche)
                liste->setCurrentText({});
            liste->setFocus();
        });
        grille->addWidget(boite, int(criteres.size()), 0);
        grille->addWidget(liste, int(criteres.size()), 1);
        criteres.push_back(liste);
        boites.push_back(boite);
    }
}

void FiltreSaisie::Activer()
{
    cadre->setEnabled(avec_selection->isChecked());
}

void FiltreSaisie::Preparer()
{
    const Panneau& forme = Forme(genre);
    const CriteresOfferts offerts = offre.Criteres();
    for (size_t c = 0; c < criteres.size(); ++c) {
        const QString& valeur = offre.choix.*forme.criteres[c].valeur;
        criteres[c]->setEditable(true);   // only now: it is costly, and most dialogs never show their criteria
        criteres[c]->setInsertPolicy(QComboBox::NoInsert);
        criteres[c]->setCompleter(nullptr);   // 20 places must not become 200 because the list has them
        criteres[c]->clear();
        criteres[c]->addItem({}, QString());
        for (const auto& [nom, montre] : offerts.*forme.criteres[c].offerts)
            criteres[c]->addItem(montre, nom);
        const int rang = criteres[c]->findData(valeur);
        criteres[c]->setCurrentIndex(rang);
        if (rang < 0)   // a typed criterion may be in no list
            criteres[c]->setEditText(valeur);
        boites[c]->setChecked(!valeur.isEmpty());
    }
    if (option)
        option->setChecked(genre == Matieres ? offre.choix.Mat_Dido : offre.Verifications().RefEns);
    QRadioButton* choisi = offre.choix.*forme.actif ? avec_selection : tous;
    valider->setDefault(true);
    choisi->setChecked(true);
    choisi->setFocus();
}

// What another window has stored of the other criteria meanwhile stays.
void FiltreSaisie::Enregistrer()
{
    const Panneau& forme = Forme(genre);
    CriteresSaisie stockes = CriteresSaisie::Lire(reglages);
    for (CriteresSaisie* choix : {&offre.choix, &stockes}) {
        choix->*forme.actif = avec_selection->isChecked();
        for (size_t c = 0; c < criteres.size(); ++c)
            choix->*forme.criteres[c].valeur = Choisi_Ou_Commence(criteres[c]);
        if (genre == Matieres)
            choix->Mat_Dido = option->isChecked();
    }
    stockes.Ecrire(reglages);
}
