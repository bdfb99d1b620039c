#include "controls/output/Serie.h"

#include "common/output/Tirages.h"
#include "controls/output/Sortie.h"
#include "controls/windows/BoiteMessage.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/frmTotale.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QEvent>
#include <QPushButton>
#include <QScopeGuard>
#include <QTimer>

namespace
{
constexpr int raisons_montrees = 5, noms_montres = 8;   // more would not fit a small screen

// Entries that failed for one reason stand together: without a printer that is all of them.
QString Resumer(const Serie::Bilan& bilan, bool& entier)
{
    QStringList raisons;
    QHash<QString, QStringList> noms;
    for (const auto& [nom, raison] : bilan.echecs) {
        if (!noms.contains(raison))
            raisons << raison;
        noms[raison] << bilan.Montrer(nom);
    }
    entier = raisons.size() <= raisons_montrees;
    QStringList paragraphes;
    for (const QString& raison : raisons.mid(0, raisons_montrees)) {
        const bool tous = noms[raison].size() <= noms_montres;
        entier = entier && tous;
        paragraphes << noms[raison].mid(0, noms_montres).join(", ") + (tous ? "" : ", …") + '\n' + raison;
    }
    if (raisons.size() > raisons_montrees)
        paragraphes << "…";
    return paragraphes.join("\n\n");
}

Serie::Bilan Parcourir(const NomMontre& nommer, const QStringList& noms, const Serie::Travail& travail,
    const std::function<void(int, const QString&)>& annoncer, const std::function<bool()>& arret)
{
    Serie::Bilan bilan;
    bilan.nommer = nommer;
    int rang = 0;
    for (const QString& nom : QStringList(noms)) {   // a copy: the work may fill the caller's list again
        annoncer(++rang, nom);
        QApplication::processEvents();
        bilan.arretee = arret();
        if (bilan.arretee) {
            bilan.suivant = nom;
            break;
        }
        try {
            travail(nom);
            ++bilan.reussis;
        } catch (const std::exception& erreur) {
            bilan.echecs.push_back({nom, QString::fromUtf8(erreur.what())});
        }
    }
    return bilan;
}
}

QString Serie::Bilan::Dire_Arret() const
{
    return Traduit("Série arrêtée avant : %1").arg(Montrer(suivant));
}

NomMontre Serie::Noms_De(const Contexte& contexte, Semestre::Qui qui)
{
    return [&contexte, qui](const QString& nom) { return Nom_Montre(contexte, qui, nom); };
}

Serie::Tache::Tache(QWidget* fenetre, std::function<void()> regler) : QObject(fenetre), fenetre(fenetre), regler(std::move(regler))
{
    fenetre->installEventFilter(this);
}

void Serie::Tache::Faire(const std::function<void()>& travail)
{
    if (occupee)
        return travail();
    occupee = true;
    arret = a_fermer = false;
    regler();
    const auto fin = qScopeGuard([this] {
        occupee = arret = false;
        regler();
        if (a_fermer)
            QTimer::singleShot(0, fenetre, &QWidget::close);
    });
    travail();
}

Serie::Bilan Serie::Tache::Derouler(
    const NomMontre& nommer, const QStringList& noms, const Travail& travail, const std::function<void(int, const QString&)>& annoncer)
{
    Bilan bilan;
    Faire([&] {
        arret = false;   // the user may try again what he has stopped
        regler();
        bilan = Parcourir(nommer, noms, travail, annoncer, [this] { return arret; });
    });
    return bilan;
}

bool Serie::Tache::Continuer()
{
    if (occupee)
        QApplication::processEvents();
    return !arret;
}

void Serie::Tache::Arreter()
{
    arret = occupee;
    regler();
}

bool Serie::Tache::eventFilter(QObject*, QEvent* evenement)
{
    if (!occupee || evenement->type() != QEvent::Close)
        return false;
    a_fermer = true;
    Arreter();
    evenement->ignore();
    return true;
}

Serie::Bilan Serie::Avec_Reprises(
    QWidget* fenetre, const QString& titre, const QStringList& noms, const std::function<Bilan(const QStringList&)>& passe)
{
    Bilan bilan;
    for (QStringList restants = noms; !restants.isEmpty();) {
        const LotImprime lot;
        Bilan tour = passe(restants);
        try {
            if (const QString annonce = lot.Remettre(titre); !annonce.isEmpty())
                bilan.annonce = annonce;
        } catch (const Erreur& erreur) {   // nobody's page has been printed
            const QStringList faits = restants.mid(0, tour.reussis + qsizetype(tour.echecs.size()));
            tour.reussis = 0;
            for (const QString& nom : faits)
                if (std::ranges::none_of(tour.echecs, [&](const Bilan::Echec& echec) { return echec.nom == nom; }))
                    tour.echecs.push_back({nom, erreur.Texte()});
        }
        bilan.nommer = tour.nommer;
        bilan.reussis += tour.reussis;
        bilan.echecs = tour.echecs;
        if (tour.arretee && !std::exchange(bilan.arretee, true))
            bilan.suivant = tour.suivant;
        restants.clear();
        if (Dire_Echecs(fenetre, titre, bilan))
            for (const Bilan::Echec& echec : bilan.echecs)
                restants << echec.nom;
    }
    return bilan;
}

Serie::Bilan Serie::Pour_Chacun(
    const Contexte& contexte, QWidget* fenetre, const QString& titre, Semestre::Qui qui, const QStringList& noms, const Travail& travail)
{
    const NomMontre nommer = Noms_De(contexte, qui);
    return Avec_Reprises(fenetre, titre, noms, [&](const QStringList& restants) {
        frmTotale avance(contexte, fenetre, titre, int(restants.size()));
        const Bilan bilan = Parcourir(
            nommer, restants, travail, [&](int, const QString& nom) { avance.Avancer(nommer(nom)); },
            [&] { return avance.Arret_Demande(); });
        QApplication::processEvents();   // clicks made during the last entry meet the progress window, and do nothing
        return bilan;
    });
}

bool Serie::Dire_Echecs(QWidget* fenetre, const QString& titre, const Bilan& bilan)
{
    if (bilan.echecs.empty())
        return false;
    bool entier = true;
    QString comptes = Traduit("Échecs : %1 sur %2").arg(bilan.echecs.size()).arg(bilan.reussis + bilan.echecs.size());
    if (bilan.arretee)
        comptes += '\n' + bilan.Dire_Arret();
    BoiteMessage boite(fenetre, "attention", comptes + "\n\n" + Resumer(bilan, entier), titre);
    if (!entier) {
        QStringList lignes;
        for (const auto& [nom, raison] : bilan.echecs)
            lignes << Traduit("%1 : %2").arg(bilan.Montrer(nom), raison);
        boite.setDetailedText(lignes.join('\n'));
    }
    const QPushButton* reprise = boite.addButton(Traduit("Recommencer pour ceux-ci"), QMessageBox::ActionRole);
    boite.setDefaultButton(QMessageBox::Ok);
    boite.setEscapeButton(QMessageBox::Ok);
    boite.exec();
    return boite.clickedButton() == reprise;
}

void Serie::Dire_Imprimes(QWidget* fenetre, const Bilan& bilan, const QString& dossier)
{
    const QString ou = dossier.isEmpty() ? bilan.annonce : Montrer_Chemin(dossier);
    const QString faits = Traduit("Emplois remis : %1").arg(bilan.reussis) + (ou.isEmpty() ? QString() : '\n' + ou);
    if (bilan.Complet())
        Afficher_Message(faits);
    else if (bilan.echecs.empty())   // in a box that stays: it tells who has had his timetable
        Messages::Dire(fenetre, faits + '\n' + bilan.Dire_Arret());
}
