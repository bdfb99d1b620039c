#include "timetable/entry/XSaisie.h"

#include "common/run/Numerotes.h"
#include "common/school/Repertoire.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"
#include "timetable/entry/PagePartie.h"

#include <QApplication>
#include <QCheckBox>
#include <QLabel>
#include <QListWidget>
#include <QStackedWidget>
#include <QToolButton>

// The common session: which other classes share it, and whether the room is large enough for all of them.

void XSaisie::Remplir_Liste_Classes()
{
    if (classes_listees)
        return;
    Relever();
    const ClassesCommunes trouvees = offre.Chercher_Communes(demande, semaine, saisie);
    Lister_Classes(trouvees, trouvees.partagent);
    classes_listees = true;
}

// For other hours. A ticked class stays, busy or not: "Valider" will tell.
void XSaisie::Refaire_Liste_Classes()
{
    if (classes_listees)
        Lister_Classes(offre.Chercher_Communes(demande, semaine, saisie), Cochees());
}

void XSaisie::Lister_Classes(const ClassesCommunes& trouvees, const QStringList& cochees)
{
    QStringList classes = trouvees.partagent + cochees + trouvees.libres;
    classes.removeDuplicates();
    classes.removeAll(saisie.classe);
    liste_classes->clear();
    for (const QString& classe : classes) {
        auto* element = new QListWidgetItem(classe, liste_classes);
        element->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsUserCheckable);
        element->setCheckState(cochees.contains(classe) ? Qt::Checked : Qt::Unchecked);
        element->setData(Qt::UserRole, contexte.noms.Nom_Offert(classe, Noms::Classe));   // which is typed
    }
    nombre_listees->setText("/ " + QString::number(liste_classes->count()));
    if (demande.vue.Montre_Propositions()) {
        const QString choisie = classe_proposee->currentText();
        classe_proposee->Remplir(classes);
        classe_proposee->Choisir_Valeur(choisie);
    }
}

QStringList XSaisie::Cochees() const
{
    QStringList classes;
    for (int i = 0; i < liste_classes->count(); ++i)
        if (liste_classes->item(i)->checkState() == Qt::Checked)
            classes << liste_classes->item(i)->text();
    return classes;
}

void XSaisie::Decocher_Classes()
{
    for (int i = 0; i < liste_classes->count(); ++i)
        liste_classes->item(i)->setCheckState(Qt::Unchecked);
}

void XSaisie::Choisir_Commune()
{
    if (!seance_commune->isChecked() && montree && !classes_listees) {
        Remplir_Liste_Classes();
        seance_commune->setChecked(!Cochees().isEmpty());
        Relever_Communes();
    }
    // While other classes share it the session stays common: the number of subjects parts it from them.
    if (!communes.isEmpty())
        seance_commune->setChecked(true);

    const bool commune = seance_commune->isChecked();
    // The hours of one that was ticked just now wait for its teacher or room.
    const bool nouvelle = commune && montree && communes.isEmpty();
    if (nouvelle && (pas_duree->hasFocus() || pas_debut->hasFocus()))   // or the minutes of a mixed start would take what is typed next
        Commencer_Par_La_Matiere();
    pas_duree->setEnabled(!nouvelle);
    pas_debut->setEnabled(!nouvelle);
    QToolButton* nombre_matieres = pages[0]->nombre_matieres;
    nombre_matieres->setToolTip(commune ? Traduit("Cliquer pour dissocier la séance des autres classes") : QString());
    QPalette palette;
    if (commune)
        palette.setColor(QPalette::ButtonText, Couleurs::Refus);
    nombre_matieres->setPalette(palette);
    ouvrir_classes->setVisible(commune);
    nombre_communes->setVisible(commune);
    nombre_listees->setVisible(commune);
    if (!commune) {
        Decocher_Classes();
        Montrer_Liste_Classes(false);
    }
}

void XSaisie::Montrer_Liste_Classes(bool ouverte)
{
    const bool etait_ouverte = corps->currentWidget() == liste_classes;
    if (ouverte)
        Remplir_Liste_Classes();
    corps->setCurrentIndex(ouverte ? 1 : 0);
    static_cast<QStackedWidget*>(ouvrir_classes->parentWidget())->setCurrentIndex(ouverte ? 1 : 0);
    if (ouverte) {
        liste_classes->setFocus();
    } else if (etait_ouverte) {
        Relever_Communes();
        Commencer_Par_La_Matiere();
    }
}

void XSaisie::Relever_Communes()
{
    communes = seance_commune->isChecked() ? Cochees() : QStringList();
    if (!communes.isEmpty() && montree)
        QApplication::beep();
    nombre_communes->setText(QString::number(communes.size() + 1));
    Verifier_Places();
}

// The classes that were unticked have nothing at this hour from then on. False when the user thinks better of it.
bool XSaisie::Relever_Partantes()
{
    partantes.clear();
    if (!demande.position || demande.vue.genre != Vue::Classe || !saisie.commune)
        return true;
    const Cellule& avant = semaine[*demande.position];
    const bool rattrapage = demande.vue.Mode_Rattrapage;
    if (!avant.seine.Est_Commune() || avant.RattrapageL != rattrapage)
        return true;
    const Verification verification = offre.Verifications().Ouvrir(demande.vue, semaine);
    const auto rattrape = [&](const QString& classe) {   // or it has the lesson of every week there
        return std::ranges::any_of(verification.Rattrapages(),
            [&](const SeanceDeDate& autre) { return autre.position == *demande.position && Base::Egaux(autre.classe, classe); });
    };
    QStringList noms;
    for (const QString& classe : verification.Tenantes(*demande.position, avant.seine))
        if (!Contient(communes, classe) && (!rattrapage || rattrape(classe))) {
            partantes << classe;
            noms << Nom_Montre(contexte, Semestre::Classe, classe);
        }
    if (noms.isEmpty())
        return true;
    if (rattrapage && !contexte.utilisateur.Corrige()) {
        Messages::Dire(this, contexte.textes.Texte(Numerote::Retrait_Interdit));
        return false;
    }
    return Messages::Demander(this, Traduit("Ces classes quittent la séance commune : %1. Continuer ?").arg(noms.join(", ")));
}

void XSaisie::Dissocier()
{
    communes.clear();
    Remplir_Liste_Classes();   // or unticking the box would find the classes again
    Decocher_Classes();
    seance_commune->setChecked(false);
    Choisir_Commune();
    nombre_communes->setText("1");
    Verifier_Places();
}

void XSaisie::Inverser_Categorie(const QString& classe)
{
    const QString categorie = contexte.noms.Categorie_Classe(classe);
    for (int i = 0; i < liste_classes->count(); ++i)
        if (contexte.noms.Categorie_Classe(liste_classes->item(i)->text()) == categorie)
            liste_classes->item(i)->setCheckState(liste_classes->item(i)->checkState() == Qt::Checked ? Qt::Unchecked : Qt::Checked);
}

void XSaisie::Verifier_Places()
{
    const TablesSaisie::Salle* salle = offre.Tables().Trouver_Salle(Page_Montree()->salle->currentText());
    const int places = salle ? salle->places : 0;
    places_salle->setNum(places);
    const Effectif effectif = offre.Tables().Compter(QStringList{choix_classe->currentText()} + communes);
    nombre_etudiants->setText(QString::number(effectif.etudiants));
    capacite_classes->setText(QString::number(effectif.capacite));
    const bool entiere = groupes[size_t(onglets_semaines->currentIndex())]->currentIndex() == 0;   // how many a group has is not known
    if (entiere && effectif.Depasse(places)) {
        clignotement.start();
        return;
    }
    clignotement.stop();
    depassement->hide();
}
