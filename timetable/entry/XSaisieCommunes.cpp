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
    List1->clear();
    for (const QString& classe : classes) {
        auto* element = new QListWidgetItem(classe, List1);
        element->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsUserCheckable);
        element->setCheckState(cochees.contains(classe) ? Qt::Checked : Qt::Unchecked);
    }
    Label23->setText("/ " + QString::number(List1->count()));
    if (demande.vue.Montre_Propositions()) {
        const QString choisie = Cb_liste_Classe->currentText();
        Cb_liste_Classe->Remplir(classes);
        Cb_liste_Classe->Choisir_Valeur(choisie);
    }
}

QStringList XSaisie::Cochees() const
{
    QStringList classes;
    for (int i = 0; i < List1->count(); ++i)
        if (List1->item(i)->checkState() == Qt::Checked)
            classes << List1->item(i)->text();
    return classes;
}

void XSaisie::Decocher_Classes()
{
    for (int i = 0; i < List1->count(); ++i)
        List1->item(i)->setCheckState(Qt::Unchecked);
}

void XSaisie::Choisir_Commune()
{
    if (!Chk_Com->isChecked() && montree && !classes_listees) {
        Remplir_Liste_Classes();
        Chk_Com->setChecked(!Cochees().isEmpty());
        Relever_Communes();
    }
    // While other classes share it the session stays common: "NM" parts it from them.
    if (!communes.isEmpty())
        Chk_Com->setChecked(true);

    const bool commune = Chk_Com->isChecked();
    UpDown1->setEnabled(!commune);
    UpDown2->setEnabled(!commune);
    QToolButton* NM = pages[0]->nombre_matieres;
    NM->setToolTip(commune ? Traduit("Cliquer pour dissocier la séance des autres classes") : QString());
    QPalette palette;
    if (commune)
        palette.setColor(QPalette::ButtonText, Couleurs::Refus);
    NM->setPalette(palette);
    Cmd1->setVisible(commune);
    Label24->setVisible(commune);
    Label23->setVisible(commune);
    if (!commune) {
        Decocher_Classes();
        Montrer_Liste_Classes(false);
    }
}

void XSaisie::Montrer_Liste_Classes(bool ouverte)
{
    const bool etait_ouverte = corps->currentWidget() == List1;
    if (ouverte)
        Remplir_Liste_Classes();
    corps->setCurrentIndex(ouverte ? 1 : 0);
    static_cast<QStackedWidget*>(Cmd1->parentWidget())->setCurrentIndex(ouverte ? 1 : 0);
    if (ouverte)
        List1->setFocus();
    else if (etait_ouverte)
        Relever_Communes();
}

void XSaisie::Relever_Communes()
{
    communes = Chk_Com->isChecked() ? Cochees() : QStringList();
    if (!communes.isEmpty() && montree)
        QApplication::beep();
    Label24->setText(QString::number(communes.size() + 1));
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
    Chk_Com->setChecked(false);
    Choisir_Commune();
    Label24->setText("1");
    Verifier_Places();
}

void XSaisie::Inverser_Categorie(const QString& classe)
{
    const QString categorie = contexte.noms.Categorie_Classe(classe);
    for (int i = 0; i < List1->count(); ++i)
        if (contexte.noms.Categorie_Classe(List1->item(i)->text()) == categorie)
            List1->item(i)->setCheckState(List1->item(i)->checkState() == Qt::Checked ? Qt::Unchecked : Qt::Checked);
}

void XSaisie::Verifier_Places()
{
    const Effectif effectif = offre.Tables().Compter(QStringList{CbCl2->currentText()} + communes);
    Lb_Cap_Eleves->setText(QString::number(effectif.etudiants));
    Lb_cap_Classe->setText(QString::number(effectif.capacite));
    if (effectif.Depasse(places)) {
        Timer1.start();
        return;
    }
    Timer1.stop();
    Lab_Depassement->hide();
}
