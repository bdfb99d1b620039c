#include "controls/week/DialogueSeance.h"

#include "common/run/Numerotes.h"
#include "controls/forms/ListeChoix.h"
#include "controls/look/Apparence.h"
#include "controls/look/ClavierListes.h"
#include "controls/look/Touche.h"
#include "controls/week/PanneauCommandes.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"

#include <QAbstractButton>
#include <QGuiApplication>
#include <QListWidget>
#include <QScreen>
#include <QTabWidget>
#include <QToolTip>

namespace
{
class LettresSurBouton : public QObject
{
public:
    LettresSurBouton(QAbstractButton* ouvreur, QComboBox* liste) : QObject(ouvreur), ouvreur(ouvreur), liste(liste) {}

protected:
    bool eventFilter(QObject*, QEvent* evenement) override
    {
        auto* frappe = evenement->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(evenement) : nullptr;
        if (!frappe || Lire_Touche(frappe) != Touche::Lettre || !frappe->text()[0].isLetter())
            return false;
        if (!liste->currentText().isEmpty())   // what is typed may be meant for the next field
            return false;
        if (!liste->isEnabled())
            ouvreur->click();
        Panneau::Taper_Nom(liste, frappe);
        return true;
    }

private:
    QAbstractButton* ouvreur;
    QComboBox* liste;
};
}

QString DialogueSeance::Titre(const Textes& textes, Vue::Genre genre)
{
    return textes.Texte(genre == Vue::Enseignant ? Numerote::Enseignant : genre == Vue::Salle ? Numerote::Salle : Numerote::Classe);
}

void DialogueSeance::Montrer_Noms(const Contexte& contexte, const std::vector<ListeChoix*>& listes, Noms::Genre genre)
{
    for (ListeChoix* liste : listes)
        liste->Montrer_Par([&noms = contexte.noms, genre](const QString& nom) { return noms.Nom_Offert(nom, genre); });
}

void DialogueSeance::Montrer_Classes(const Contexte& contexte, const std::vector<ListeChoix*>& listes, QListWidget* a_cocher)
{
    Montrer_Noms(contexte, listes, Noms::Classe);
    Montrer_Par(a_cocher, [&noms = contexte.noms](const QString& nom) { return noms.Nom_Offert(nom, Noms::Classe); });
}

void DialogueSeance::Marquer_Enseignant(const Contexte& contexte, ListeChoix* liste, ChargeEnseignant::Depassement depassement)
{
    const QString incomplet = Dire_Manques(contexte, liste->currentText());
    QStringList conseils;
    switch (depassement) {
    case ChargeEnseignant::Aucun: liste->Colorer({}, !incomplet.isEmpty()); break;
    case ChargeEnseignant::Semestriel:
        liste->Colorer(QColor(255, 128, 0), true);
        conseils << Traduit("Charge due dépassée ce semestre");
        break;
    case ChargeEnseignant::Annuel:
        liste->Colorer(QColor(255, 0, 0), true);
        conseils << Traduit("Charge due dépassée sur l'année");
        break;
    }
    if (!incomplet.isEmpty())
        conseils << incomplet;
    liste->setToolTip(conseils.join('\n'));
    if (!incomplet.isEmpty() && liste->hasFocus())
        QToolTip::showText(liste->mapToGlobal(QPoint(0, liste->height())), liste->toolTip(), liste);
}

void DialogueSeance::Taper_Le_Suivant(QAbstractButton* ouvreur, ListeChoix* deuxieme)
{
    ouvreur->setFocusPolicy(Qt::StrongFocus);   // after a click, too
    ouvreur->installEventFilter(new LettresSurBouton(ouvreur, deuxieme));
}

QString DialogueSeance::Dire_Absent(const Contexte& contexte, Noms::Genre genre, const QString& nom, bool pris)
{
    return Traduit(pris ? "%1 n'est pas libre à cette heure" : "Les critères de la liste écartent %1")
        .arg(contexte.noms.Traduire_Nom(nom, genre));
}

bool DialogueSeance::Reste_Vide(QWidget* dialogue)
{
    QStringList explications;
    ListeChoix* premiere = nullptr;
    for (ListeChoix* liste : dialogue->findChildren<ListeChoix*>()) {
        const QString explication = ClavierListes::Explication(liste);
        if (explication.isEmpty() || !liste->currentText().isEmpty() || !liste->isEnabled() || !liste->isVisibleTo(liste->parentWidget()))
            continue;
        explications << explication;
        ClavierListes::Expliquer(liste, {});
        premiere = premiere ? premiere : liste;
    }
    if (!premiere)
        return false;
    explications.removeDuplicates();
    for (QWidget* page = premiere; page != dialogue; page = page->parentWidget())   // it may be that of another group or week
        for (QTabWidget* onglets : dialogue->findChildren<QTabWidget*>())
            onglets->setCurrentWidget(page);
    premiere->setFocus();
    Messages::Avertir(dialogue, explications.join('\n'));
    return true;
}

void DialogueSeance::Placer_Au_Pointeur(QWidget* dialogue)
{
    constexpr int marge_basse = 30;
    QPoint coin = QCursor::pos();
    const QScreen* sous = QGuiApplication::screenAt(coin);
    const QRect ecran = (sous ? sous : dialogue->screen())->geometry();
    if (coin.x() + dialogue->width() > ecran.right())
        coin.setX(ecran.center().x());
    coin.setY(std::min(coin.y(), ecran.bottom() - marge_basse - dialogue->height()));
    Apparence::Placer(dialogue, coin);
}
