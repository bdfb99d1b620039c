#include "timetable/entry/FiltreSaisie.h"

#include "common/school/LegendesFiche.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/forms/Controles.h"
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

namespace
{
struct Critere
{
    const char *boite, *texte, *liste;
};

struct Panneau
{
    const char *nom, *titre, *tous, *selection, *cadre, *valider, *annuler;
    const char *option, *texte_option;
    std::vector<Critere> criteres;
};

const Panneau& Forme(FiltreSaisie::Genre genre)
{
    static const Panneau panneaux[] = {
        {"Pic_Mat", "Matières", "Option3", "Option4", "Frame10", "Command16", "Command17", "Chk_Mat_Dido", "Selon le Plan",
            {{"M_Ch_Dep", "Département", "M_Cb_Dep"}, {"M_Ch_Cla", "Classe", "M_Cb_Cla"}, {"M_Ch_Per", "Période", "M_Cb_Per"},
                {"M_Ch_Pan", "Panier", "M_Cb_Pan"}}},
        {"Pic_Salle", "Salles", "Option5", "Option6", "Frame11", "Command18", "Command19", nullptr, nullptr,
            {{"S_Ch_Cap", "Capacité", "S_Cb_Cap"}, {"S_Ch_Nat", "Nature", "S_Cb_Nat"}, {"S_ch_Zone", "Zone", "S_cb_Zone"}}},
        {"Pic_Ens", "Enseignants", "Option1", "Option2", "Frame9", "Command15", "Command14", "Ch_Souhait",
            "Tenir Compte des Souhaits des Enseignants",
            {{"Ch_Dep", "Département", "Dep"}, {"Ch_Grad", "Grade", "Grd"}, {"Ch_Nat", "Nature", "Natu"}}},
    };
    return panneaux[genre];
}

std::vector<Listes::Nom> Montres(const QStringList& stockes)
{
    std::vector<Listes::Nom> noms;
    for (const QString& stocke : stockes)
        noms.push_back({stocke, Nom_Statut(stocke)});
    return noms;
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
    auto* titre = new QHBoxLayout;
    titre->setSpacing(Apparence::Ecart);
    titre->addWidget(entonnoir);
    titre->addWidget(Apparence::Titre(QString(forme.nom) + "_Titre", forme.titre), 1);
    auto* choix = new QHBoxLayout;
    choix->setSpacing(Apparence::Marge);
    choix->addWidget(tous);
    choix->addWidget(avec_selection);
    choix->addStretch();
    auto* boutons = new QHBoxLayout;
    boutons->setSpacing(Apparence::Ecart);
    if (forme.option) {
        option = Nomme<QCheckBox>(forme.option, forme.texte_option);
        boutons->addWidget(option);
    }
    boutons->addStretch();
    boutons->addWidget(valider);
    boutons->addWidget(annuler);

    auto* colonne = new QVBoxLayout(this);
    colonne->setContentsMargins(Apparence::Marge, Apparence::Ecart, Apparence::Marge, Apparence::Ecart);
    colonne->setSpacing(Apparence::Ecart);
    colonne->addLayout(titre);
    colonne->addLayout(choix);
    colonne->addWidget(cadre);
    colonne->addStretch();
    colonne->addLayout(boutons);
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
    const CriteresOfferts offerts = offre.Criteres();
    const auto& [enseignants, matieres, salles] = offre.choix;
    std::vector<std::vector<Listes::Nom>> listes;
    std::vector<QString> valeurs;
    bool actif = false;
    switch (genre) {
    case Matieres:
        listes = {offerts.departements, offerts.categories, offerts.periodes, {}};
        valeurs = {matieres.departement, matieres.categorie, matieres.periode, matieres.panier};
        actif = matieres.actif;
        option->setChecked(matieres.dido);
        break;
    case Salles:
        listes = {offerts.capacites, offerts.natures_salles, Montres({"0", "1", "2", "3", "4", "5"})};
        valeurs = {salles.capacite, salles.nature, salles.zone};
        actif = salles.actif;
        break;
    case Enseignants:
        listes = {offerts.departements, offerts.grades, Montres(statuts_enseignant)};
        valeurs = {enseignants.departement, enseignants.grade, enseignants.nature};
        actif = enseignants.actif;
        option->setChecked(offre.Verifications().RefEns);
        break;
    }
    for (size_t c = 0; c < criteres.size(); ++c) {
        criteres[c]->setEditable(true);   // only now: it is costly, and most dialogs never show their criteria
        criteres[c]->setInsertPolicy(QComboBox::NoInsert);
        criteres[c]->setCompleter(nullptr);   // 20 places must not become 200 because the list has them
        criteres[c]->clear();
        criteres[c]->addItem({}, QString());
        for (const auto& [nom, montre] : listes[c])
            criteres[c]->addItem(montre, nom);
        const int rang = criteres[c]->findData(valeurs[c]);
        criteres[c]->setCurrentIndex(rang);
        if (rang < 0)   // a typed criterion may be in no list
            criteres[c]->setEditText(valeurs[c]);
        boites[c]->setChecked(!valeurs[c].isEmpty());
    }
    valider->setDefault(true);
    (actif ? avec_selection : tous)->setChecked(true);
    (actif ? avec_selection : tous)->setFocus();
}

void FiltreSaisie::Enregistrer()
{
    const bool actif = avec_selection->isChecked();
    const auto texte = [&](size_t c) { return Choisi_Ou_Tape(criteres[c]); };
    switch (genre) {
    case Matieres:
        offre.choix.Ecrire(reglages, CriteresSaisie::Matieres{actif, texte(0), texte(1), texte(2), texte(3), option->isChecked()});
        break;
    case Salles: offre.choix.Ecrire(reglages, CriteresSaisie::Salles{actif, texte(0), texte(1), texte(2)}); break;
    case Enseignants: offre.choix.Ecrire(reglages, CriteresSaisie::Enseignants{actif, texte(0), texte(1), texte(2)}); break;
    }
}
