#include "common/output/PageSemaine.h"

#include "common/look/Couleurs.h"
#include "common/output/MarquesImprimees.h"
#include "common/output/TexteImprime.h"
#include "common/output/PlanImprime.h"
#include "common/output/TourPage.h"
#include "common/run/Cles.h"
#include "common/run/Contexte.h"
#include "common/school/Calendrier.h"
#include "platform/Traduction.h"
#include "platform/Twips.h"

namespace
{
constexpr int haut_bandeau = 900;   // on the page, before the distance that a short day keeps
constexpr int sous_seances = 70;    // between the last session and the frame

// The thinnest ink that looks like this colour on white paper; a strong colour comes out paler.
QColor Translucide(QRgb couleur)
{
    const int force = std::max(1, 255 - std::min({qRed(couleur), qGreen(couleur), qBlue(couleur)}));
    const auto canal = [force](int valeur) { return 255 - (255 - valeur) * 255 / force; };
    return {canal(qRed(couleur)), canal(qGreen(couleur)), canal(qBlue(couleur)), std::min(force, 110)};
}

// Prints the grid of one page.
struct GrilleImprimee
{
    Page& page;
    PlanImprime& plan;
    const Grille& grille;
    const Semaine& semaine;
    const MiseEnPage& mise;

    bool Noir_Blanc() const { return mise.seances.Noir_Blanc; }
    bool Arabe() const { return mise.seances.Mode_Arabe(); }

    // The strip of the style, or the suite's own. `pale`: as a band across the page, where the dark one would outweigh the sessions.
    void Imprimer_Bande(const QRect& cadre, bool pale) const
    {
        if (mise.bandeau.isNull()) {
            const QRgb claire = Noir_Blanc() ? qRgb(0xE6, 0xE6, 0xE6) : qRgb(0xD9, 0xE4, 0xF0);
            return Imprimer_Plaque(page, cadre, pale ? 0 : 70,
                QColor(pale            ? claire
                        : Noir_Blanc() ? Couleurs::Bandeau_Gris
                                       : Couleurs::Marine));
        }
        const bool debout = cadre.height() > cadre.width();
        const QSize taille(std::max(cadre.width(), cadre.height()) / Twips::par_pixel, mise.bandeau.height());
        QImage image = StyleSeance::Peindre_Neuf_Parties(mise.bandeau, taille);
        if (debout)
            image = image.transformed(QTransform().rotate(Arabe() ? 90 : -90));
        page.Image(cadre, Noir_Blanc() ? StyleSeance::En_Gris(image) : image);
    }

    // In the middle of a place, turned by a quarter; smaller where it is too long.
    void Imprimer_Tourne(const QRect& cadre, const QString& texte, bool vers_le_bas) const
    {
        const double taille = page.encre.FontSize;
        page.encre.FontSize *= std::min(1.0, 0.92 * cadre.height() / std::max(1, page.TextWidth(texte)));
        const QPoint demi(page.TextHeight() / 2, -page.TextWidth(texte) / 2), coin = cadre.center() + (vers_le_bas ? demi : -demi);
        page.CurrentX = coin.x();
        page.CurrentY = coin.y();
        page.Imprimer_Tourne(texte, vers_le_bas ? -90 : 90);
        page.encre.FontSize = taille;
    }

    void Imprimer_Noms_Jours() const
    {
        const Langue langue = mise.seances.langue;
        const auto ecrire = [&](const QRect& bande, int colonne, const QString& texte) {
            const QRect jour = plan.Jour(colonne);
            if (plan.Horizontal())
                Imprimer_Tourne({bande.left(), jour.top(), bande.width(), jour.height()}, texte, Arabe());
            else
                Imprimer_Ligne(page, {jour.left(), bande.top(), jour.width(), bande.height()}, texte);
        };
        Imprimer_Bande(plan.Bandeau().adjusted(-10, 0, 10, 0), false);   // over the ends of the frame
        const QRgb fond = mise.bandeau.isNull() ? Couleurs::Marine : mise.bandeau.pixel(mise.bandeau.rect().center());
        QRgb couleur
            = Couleurs::Lisible(mise.seances.style.Couleurs_Lab[plan.Horizontal() ? StyleSeance::Jours_Ecran : StyleSeance::Jours_Papier],
                qAlpha(fond) ? fond : qRgb(255, 255, 255));
        if (Noir_Blanc())
            couleur = qRgb(qGray(couleur), qGray(couleur), qGray(couleur));
        for (int colonne = 0; colonne < Semaine::jours; ++colonne) {
            Prendre_Lettres(page, plan.Horizontal() ? 11.5 : 14, true, couleur);
            ecrire(plan.Bandeau(), colonne, Traduire_Jour(Position{semaine.Jour(colonne), 1}.Jour(), langue));
            if (plan.Dates().isEmpty())
                continue;
            Prendre_Lettres(page, plan.Horizontal() ? 8 : 9, true, QColor(90, 90, 90));
            ecrire(plan.Dates(), colonne, Date_Imprimee(semaine.dates[size_t(colonne)], langue));
        }
    }

    // Between the end of the morning and the start of the afternoon; empty when they meet.
    QRect Pause() const
    {
        const size_t reprise = size_t(std::max(0, grille.Ligne_Apres_Midi));
        if (reprise == 0 || reprise >= grille.lignes.size())
            return {};
        const int haut = plan.Position(grille.lignes[reprise - 1].fin()), bas = plan.Position(grille.lignes[reprise].debut);
        return {plan.Corps().left(), haut, plan.Corps().width(), std::max(0, bas - haut)};
    }

    void Dessiner_Heures() const
    {
        const auto tracer = [&](int minutes, bool heure) {
            // Thinned with white: on paper a full line weighs more than the dotted one of the screen.
            const QColor couleur(Noir_Blanc() ? qRgb(0, 0, 0) : heure ? mise.Couleur_Grille_H : mise.Couleur_Grille_M);
            const auto eclaircir = [&](int canal) { return 255 - (255 - canal) * (heure ? 45 : 25) / 100; };
            page.encre.ForeColor = QColor(eclaircir(couleur.red()), eclaircir(couleur.green()), eclaircir(couleur.blue()));
            page.Ligne(plan.Corps().left(), plan.Position(minutes), plan.Corps().right(), plan.Position(minutes));
        };
        if (mise.Style_Grille >= 6) {
            for (const Creneau& ligne : grille.lignes)
                tracer(ligne.debut, true);
            return;
        }
        const Creneau journee = plan.Journee();
        for (int minutes = (journee.debut + 14) / 15 * 15; minutes <= journee.fin(); minutes += 15)
            if (minutes % 60 == 0 || mise.Style_Grille == 1)
                tracer(minutes, minutes % 60 == 0);
    }

    // Lines of the hours or the lunch band, and the frame of the days. The horizontal page has none.
    void Dessiner_Grille_Impression() const
    {
        if (plan.Horizontal() || !mise.Grille)
            return;
        const QRect corps = plan.Corps(), pause = mise.Style_Grille == 0 ? Pause() : QRect();
        if (mise.Style_Grille != 0)
            Dessiner_Heures();
        page.encre.ForeColor = Qt::black;
        page.encre.DrawWidth = std::max(1, mise.papier.Epaisseur_Trait);
        const int haut = plan.Bandeau().center().y(), bas = corps.bottom() + sous_seances;
        for (int colonne = 0; colonne < Semaine::jours; ++colonne)
            if (const int x = plan.Jour(colonne).left(); x != corps.left())
                page.Ligne(x, haut, x, bas);
        if (!pause.isEmpty())
            Imprimer_Bande(pause, true);
        page.encre.DrawWidth += 1;
        for (const QLine& bord : {QLine(corps.left(), haut, corps.left(), bas), QLine(corps.left(), bas, corps.right(), bas),
                 QLine(corps.right(), bas, corps.right(), haut)})
            page.Ligne(bord.x1(), bord.y1(), bord.x2(), bord.y2());
        page.encre.DrawWidth = 1;
    }

    void Imprimer_Heures() const
    {
        const QRect regle = plan.Regle();
        page.encre.FontSize = mise.Heures_Renforcees ? 9 : 8.25;
        page.encre.FontBold = true;
        const int etendue = plan.Horizontal() ? page.TextWidth("00h00") + 50 : page.TextHeight();
        for (const PlanImprime::Heure& heure : plan.Placer_Heures_Impression(etendue)) {
            page.encre.FontBold = !heure.fin || mise.Heures_Renforcees;
            page.encre.ForeColor = heure.fin && !Noir_Blanc() ? QColor(Couleurs::Doux) : QColor(Qt::black);
            const QString texte = mise.seances.langue == Langue::Francais ? Texte_Heure(heure.minutes) : Texte_Minutes(heure.minutes);
            if (plan.Horizontal())
                Imprimer_Ligne(page, {heure.position - etendue / 2, regle.top(), etendue, regle.height()}, texte);
            else
                Imprimer_Ligne(page, {regle.left() + 70, heure.position - etendue / 2, regle.width() - 140, etendue}, texte,
                    Arabe() ? Qt::AlignLeft : Qt::AlignRight);
        }
    }

    // The hours beside the grid are those of its rows: a session that begins or ends at another time tells its own.
    int Imprimer_Seance(SeanceImprimee& seances, const QRect& cadre, int colonne, int rangee) const
    {
        const Cellule& cellule = semaine.cellules[size_t(colonne)][size_t(rangee)];
        const Icone icone = mise.Marques ? semaine.icones[size_t(colonne)][size_t(rangee)] : Icone::Aucune;
        const bool de_la_grille = std::ranges::count(grille.lignes, cellule.Debut, &Creneau::debut)
            && std::ranges::count(grille.lignes, cellule.Horaire().fin(), &Creneau::fin);
        return seances.Imprimer_Seance(cadre, cellule, icone, !cellule.Vide() && !de_la_grille);
    }

    // Sessions whose names would be cut get more of the page where that helps: height first, then width.
    void Donner_Place(SeanceImprimee&& essai) const
    {
        const int tours = plan.Horizontal() ? 6 : 12;   // or the names of the other days would shrink
        const auto agrandir = [&](double largeur, double hauteur, void (PlanImprime::*agrandissement)(const PlanImprime::Seances&)) {
            for (int tour = 0; tour < tours; ++tour) {
                PlanImprime::Seances serrees;
                for (int colonne = 0; colonne < Semaine::jours; ++colonne)
                    for (int rangee = 0; rangee < Semaine::rangees; ++rangee) {
                        const Cellule& cellule = semaine.cellules[size_t(colonne)][size_t(rangee)];
                        const QRect cadre = plan.Seance(colonne, rangee);
                        const QRect grand(cadre.topLeft(), QSize(int(cadre.width() * largeur), int(cadre.height() * hauteur)));
                        const auto perte = [&](const QRect& ou) { return Imprimer_Seance(essai, ou, colonne, rangee); };
                        if (const int perdues = cellule.Vide() ? 0 : perte(cadre); perdues > 0 && perte(grand) < perdues)
                            serrees.emplace_back(colonne, rangee);
                    }
                if (serrees.empty())
                    return;
                (plan.*agrandissement)(serrees);
            }
        };
        agrandir(1, 2, plan.Horizontal() ? &PlanImprime::Rehausser_Jours : &PlanImprime::Etirer_Heures);
        if (plan.Horizontal())
            agrandir(2, 1, &PlanImprime::Etirer_Heures);
    }

    // Its empty places, or its sessions.
    void Imprimer_Jour(SeanceImprimee& seances, int colonne, bool vides) const
    {
        const size_t jour = size_t(colonne);
        for (int rangee = 0; rangee < Semaine::rangees; ++rangee) {
            const Cellule& cellule = semaine.cellules[jour][size_t(rangee)];
            if (vides ? cellule.Vide() && rangee < semaine.Nb_Seances[jour] : !cellule.Vide())
                Imprimer_Seance(seances, plan.Seance(colonne, rangee), colonne, rangee);
        }
        if (!vides && !semaine.feries[jour].isEmpty())
            Imprimer_Conge(colonne);
    }

    // The sessions of a holiday fade under the word: they can be read, but are not held.
    void Imprimer_Conge(int colonne) const
    {
        const Encre avant = page.encre;
        page.encre.DrawStyle = Qt::NoPen;
        page.encre.FillColor = QColor(255, 255, 255, 170);
        page.Pave(plan.Jour(colonne).adjusted(20, 0, -20, 0));
        page.encre = avant;
        const QString mot = Calendrier::Mot_Conge(mise.seances.langue);
        Prendre_Lettres(
            page, plan.Horizontal() ? 48 : 64, true, Translucide(Noir_Blanc() ? MiseEnPage().Couleur_Conge : mise.Couleur_Conge));
        if (plan.Horizontal())
            Imprimer_Ligne(page, plan.Jour(colonne), mot + "   " + mot);
        else
            Imprimer_Tourne(plan.Jour(colonne), mot, true);
    }
};
}

QString Legende_Examens(const Vue& vue)
{
    if (vue.genre == Vue::Enseignant)
        return vue.OpResp ? Traduit("Responsabilité") : Traduit("Surveillance");
    return vue.OpResp ? Traduit("Enseignants : les responsables") : Traduit("Enseignants : les surveillants");
}

QStringList Signatures_Enseignant(const Contexte& contexte)
{
    QStringList signatures;
    for (const Cles::Legende qui : {Cles::Signature, Cles::Chef_Departement, Cles::Secretaire, Cles::Directeur})
        signatures << Traduit("%1 :").arg(contexte.reglages.Lire(Cles::Titre(qui, contexte.textes.langue)));
    return signatures;
}

Page Imprimer_Emploi(
    const TextesPage& textes, const Grille& grille, const Semaine& semaine, const MiseEnPage& mise, const Libelles* libelles)
{
    Page page(Page::Paysage);
    if (!mise.fond.isNull())
        page.Image({-Page::Marge, -Page::Marge, page.Width(), page.Height()},
            mise.seances.Noir_Blanc ? StyleSeance::En_Gris(mise.fond) : mise.fond);
    const int haut
        = Imprimer_Entete(page, textes, mise, haut_bandeau + PlanImprime::Hauteur_Ligne(semaine.Nb_Lignes(), grille.Duree_Seance));
    const QRect place(QPoint(bord_page, haut), QPoint(page.ScaleWidth() - bord_page, page.ScaleHeight() - Hauteur_Pied(page, textes)));
    PlanImprime plan(grille, semaine, place, mise.Mode_Serre, mise.Zoom);
    AffichageSeance affichage = mise.seances;
    affichage.Mode_Horizontal = grille.Mode_Horizontal;

    const GrilleImprimee imprimee{page, plan, grille, semaine, mise};
    Page brouillon(Page::Paysage);
    imprimee.Donner_Place(SeanceImprimee(brouillon, affichage, mise.papier, libelles));
    imprimee.Dessiner_Grille_Impression();
    imprimee.Imprimer_Noms_Jours();
    imprimee.Imprimer_Heures();
    SeanceImprimee seances(page, affichage, mise.papier, libelles);
    for (const bool vides : {true, false})   // a session may lie over an empty place
        for (int colonne = 0; colonne < Semaine::jours; ++colonne)
            imprimee.Imprimer_Jour(seances, colonne, vides);
    Imprimer_Pied(page, textes, plan.Corps().bottom(), mise.seances.Noir_Blanc);
    return page;
}

QString Date_Imprimee(const QDate& date, Langue langue)
{
    return langue == Langue::Anglais ? QLocale(QLocale::English).toString(date, "d MMMM") : Calendrier::Date_Jour(date, langue);
}

QString Date_Impression(const QDateTime& moment, Langue langue)
{
    const QLocale usage(langue == Langue::Anglais ? QLocale::English : QLocale::French);
    return usage.toString(moment, langue == Langue::Arabe ? "dd/MM/yyyy hh:mm:ss" : "dd/MMMM/yyyy hh:mm:ss");
}
