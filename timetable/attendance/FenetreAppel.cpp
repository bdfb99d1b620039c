#include "timetable/attendance/FenetreAppel.h"

#include "common/run/Droits.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "timetable/attendance/Bascule.h"
#include "timetable/attendance/EnteteSeance.h"
#include "timetable/attendance/FrappeNoms.h"

#include <QGridLayout>
#include <QHeaderView>
#include <QLabel>
#include <QScreen>
#include <QTableWidget>
#include <QToolButton>

namespace
{
bool Cochee(const QTableWidgetItem* ligne)
{
    return ligne->checkState() == Qt::Checked;
}

void Permettre(QTableWidgetItem* ligne, bool oui)
{
    ligne->setFlags(oui ? Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsUserCheckable : Qt::ItemIsSelectable);
}
}

EtudiantDialog::EtudiantDialog(Contexte& contexte, const SeancePointee& seance, QWidget* parent)
    : QDialog(parent), contexte(contexte), appel(Appel::Lire(contexte.base, seance))
{
    corriger = contexte.utilisateur.Corrige();
    setObjectName("Etudiant");
    setWindowTitle("Etudiant");
    Apparence::Fond_Gris(this, true);

    auto* classe = Nomme<QToolButton>("Label_Cl");
    classe->setText(contexte.noms.Traduire_Nom(seance.classe, Noms::Classe));
    classe->setToolTip("choisir la totalité de la classe");
    connect(classe, &QToolButton::clicked, this, &EtudiantDialog::Cocher_Tous);

    Construire_Liste();

    auto* valider = new KiFlaXP("Command1", "Valider", "valider");
    valider->Confirmer();
    Relier(valider, &KiFlaXP::clicked, this, [this] {
        if (Enregistrer())
            accept();
    });
    auto* annuler = new KiFlaXP("Command2", "Annuler", "annuler");
    connect(annuler, &KiFlaXP::clicked, this, [this] { done(Rejected); });

    auto* grille = new QGridLayout(this);
    grille->addWidget(classe, 0, 0, Qt::AlignLeading);
    grille->addLayout(Boutons_Hauteur(), 0, 1);
    int suite = Poser_Entete(grille, 1, seance, contexte);
    grille->addWidget(Apparence::Etiquette("Label1", "Justifs / Absences"), suite++, 0, Qt::AlignLeading);
    grille->addWidget(liste_etudiants, suite, 0, 1, 2);
    grille->setRowStretch(suite, 1);
    auto* boutons = new QHBoxLayout;
    boutons->addStretch();
    boutons->addWidget(valider);
    boutons->addWidget(annuler);
    grille->addLayout(boutons, suite + 1, 0, 1, 2);
    resize(360, 480);
    Strings::Traduire_Feuille(contexte, this);
    liste_etudiants->setFocus();
}

void EtudiantDialog::Construire_Liste()
{
    liste_etudiants = Nomme<QTableWidget>("List1", int(appel.eleves.size()), 2);
    liste_etudiants->setItemDelegate(new Bascule(liste_etudiants));
    new FrappeNoms(liste_etudiants);
    liste_etudiants->setSelectionMode(QAbstractItemView::SingleSelection);
    liste_etudiants->setShowGrid(false);
    liste_etudiants->setAlternatingRowColors(true);
    liste_etudiants->setTabKeyNavigation(false);
    Remplir();
    liste_etudiants->resizeColumnsToContents();
    constexpr int ascenseur = 20;
    liste_etudiants->setMinimumSize(
        std::max(300, liste_etudiants->horizontalHeader()->length() + ascenseur), 100);   // a long number hides no name
    liste_etudiants->horizontalHeader()->setSectionResizeMode(Absences, QHeaderView::Stretch);
    liste_etudiants->horizontalHeader()->setSectionResizeMode(Justifs, QHeaderView::ResizeToContents);
    liste_etudiants->horizontalHeader()->hide();
    liste_etudiants->verticalHeader()->hide();
    liste_etudiants->verticalHeader()->setDefaultSectionSize(23);
    connect(liste_etudiants, &QTableWidget::itemChanged, this, &EtudiantDialog::Suivre);
}

// Three heights at one click; the window can also be drawn to any size.
QLayout* EtudiantDialog::Boutons_Hauteur()
{
    auto* hauteurs = new QHBoxLayout;
    hauteurs->setSpacing(4);
    hauteurs->addStretch();
    for (const auto& [nom, icone, aide, hauteur] : {std::tuple{"Image1", "taille-reduite", "Taille Réduite", 300},
             {"Image8", "taille-mediane", "Taille Médiane", 480}, {"Image7", "taille-maximale", "Taille Maximale", 0}}) {
        auto* bouton = Bouton_Icone(nom, icone, aide);
        connect(bouton, &QToolButton::clicked, this, [this, hauteur = hauteur] {
            const QRect ecran = screen()->availableGeometry();
            resize(width(), hauteur ? hauteur : ecran.height() - 40);
            Apparence::Placer(this, hauteur ? pos() : QPoint(x(), ecran.top()));
        });
        hauteurs->addWidget(bouton);
    }
    return hauteurs;
}

void EtudiantDialog::Ouvrir(Contexte& contexte, const SeancePointee& seance, QWidget* parent, const Enregistreur& enregistrer)
{
    EtudiantDialog fenetre(contexte, seance, parent);
    fenetre.enregistrer = enregistrer;
    Apparence::Placer(&fenetre, QCursor::pos());
    fenetre.exec();
}

void EtudiantDialog::Remplir()
{
    const bool avec_numero = Droits::Voit_Les_Etudiants(contexte);
    for (int i = 0; i < liste_etudiants->rowCount(); ++i) {
        const Appel::Eleve& eleve = appel.eleves[size_t(i)];
        auto* absence = new QTableWidgetItem(appel.Texte(eleve, avec_numero));
        absence->setCheckState(eleve.absent ? Qt::Checked : Qt::Unchecked);
        Permettre(absence, corriger || !eleve.connu);
        auto* justif = new QTableWidgetItem;
        for (QTableWidgetItem* ligne : {absence, justif})
            ligne->setData(Qt::UserRole, appel.Texte(eleve, false));
        justif->setCheckState(eleve.excuse ? Qt::Checked : Qt::Unchecked);
        Permettre(justif, corriger && eleve.absent);
        liste_etudiants->setItem(i, Absences, absence);
        liste_etudiants->setItem(i, Justifs, justif);
    }
    liste_etudiants->setCurrentCell(0, Absences);
}

// Only who is absent can be excused.
void EtudiantDialog::Suivre(QTableWidgetItem* touche)
{
    if (touche->column() != Absences)
        return;
    QTableWidgetItem* justif = liste_etudiants->item(touche->row(), Justifs);
    if (!Cochee(touche))
        justif->setCheckState(Qt::Unchecked);
    Permettre(justif, corriger && Cochee(touche));
}

void EtudiantDialog::Cocher_Tous()
{
    bool tous = true;   // who is absent already stays so
    for (int i = 0; i < liste_etudiants->rowCount(); ++i)
        tous &= Cochee(liste_etudiants->item(i, Absences));
    const Qt::CheckState etat = tous ? Qt::Unchecked : Qt::Checked;
    for (int i = 0; i < liste_etudiants->rowCount(); ++i)
        if (QTableWidgetItem* absence = liste_etudiants->item(i, Absences); absence->flags() & Qt::ItemIsUserCheckable)
            absence->setCheckState(etat);
}

void EtudiantDialog::reject()
{
    if (Coche().eleves == appel.eleves || Messages::Peut_Quitter(this, [this] { return Enregistrer(); }))
        QDialog::reject();
}

Appel EtudiantDialog::Coche() const
{
    Appel coche = appel;
    for (int i = 0; i < liste_etudiants->rowCount(); ++i) {
        coche.eleves[size_t(i)].absent = Cochee(liste_etudiants->item(i, Absences));
        coche.eleves[size_t(i)].excuse = Cochee(liste_etudiants->item(i, Justifs));
    }
    return coche;
}

bool EtudiantDialog::Enregistrer()
{
    const Appel coche = Coche();
    if (coche.eleves != appel.eleves && !enregistrer([&] { coche.Enregistrer_Absences(contexte.base, corriger); }))
        return false;
    appel = coche;   // until it is stored, the ticks are changes
    return true;
}
