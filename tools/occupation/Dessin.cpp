#include "tools/occupation/Dessin.h"

#include "common/look/Couleurs.h"
#include "common/output/MarquesImprimees.h"
#include "common/output/TexteImprime.h"
#include "common/school/Etablissement.h"
#include "platform/Traduction.h"

#include <QRegularExpression>

namespace Zedara
{
namespace
{
constexpr int ecart = 68;   // between two rows
constexpr int largeur_capacite = 560, hauteur_totaux = 260;
constexpr int largeur_marque = 250, largeur_depassement = 1500;
constexpr int deux_etages = 340;   // from this height on, marks stand above one another and under the text
constexpr QRgb rouge = Couleurs::Fond_Rouge, violet = Couleurs::Absence;

bool Date_Dite(const Planche& planche, const Aspect& aspect)
{
    return aspect.date || planche.periode.Mode_Examen();
}

QString Jour(const Contexte& contexte, const Planche& planche, const Aspect& aspect)
{
    QString jour = Traduire_Jour(Position{planche.date.dayOfWeek(), 1}.Jour(), contexte.textes.langue);
    if (Date_Dite(planche, aspect))
        jour += planche.date.toString(" dd/MM/yy");
    if (planche.periode.Mode_Examen())
        return jour + " - " + Traduit("Examens");
    if (aspect.date && planche.ferie)   // paper has no room for the week, too
        return jour + " - " + Traduit("Congé");
    return planche.details.semaine ? jour + " - " + (planche.details.semaine == 1 ? Traduit("Semaine A") : Traduit("Semaine B")) : jour;
}

QString Texte_Depassement(const Case& une)
{
    const int nombre = std::max(une.Etudiants_Case, une.Effectif_Case);
    return Traduit("Dépassement %1/%2").arg(nombre).arg(une.places.value_or(0));
}

// Cuts a piece off the right end of a place.
QRect Prendre_A_Droite(QRect& place, int largeur)
{
    largeur = std::min(largeur, place.width() / 2);
    place.setWidth(place.width() - largeur);
    return {place.x() + place.width(), place.y(), largeur, place.height()};
}

QRect Prendre_En_Bas(QRect& place, int hauteur)
{
    place.setHeight(place.height() - hauteur);
    return {place.x(), place.y() + place.height(), place.width(), hauteur};
}

constexpr int hauteur_legende = 170;
constexpr int fin_sur_papier = 17 * 60;   // unless a session is later: free hours of the evening would take the room of the others

class Peintre
{
public:
    Peintre(Page& page, const Contexte& contexte, const Planche& planche, const Aspect& aspect, const Mesures& mesures);
    std::vector<Zone> Dessiner();

private:
    void Imprimer_Entetes();
    void Imprimer_Legende(int haut);
    void Imprimer_Totaux(int haut);
    void Imprimer_Grille(int haut, int bas);
    Zone Dessiner_Seance(const QRect& boite, const Case& une, QRgb fond);
    void Marquer_Alerte(QRect& place, Zone& zone);
    void Imprimer_Marque(const QRect& cadre, QRgb fond, const QString& texte);
    void Marquer_Absences(QRect& place, const Case& une);
    QRgb Couleur_Ligne(int rang) const;

    Page& page;
    const Contexte& contexte;
    const Planche& planche;
    const Aspect& aspect;
    const Mesures& mesures;
    Frise frise;
    std::vector<Zone> zones;
};

Peintre::Peintre(Page& page, const Contexte& contexte, const Planche& planche, const Aspect& aspect, const Mesures& mesures)
    : page(page), contexte(contexte), planche(planche), aspect(aspect), mesures(mesures), frise{.Largeur_Creneau = mesures.Largeur_Creneau}
{
    if (mesures.En_Impression)
        frise.fin = fin_sur_papier;
    frise.gauche = mesures.cadre.x() + mesures.cadre.width() - largeur_capacite - ecart - frise.Longueur();
    if (contexte.textes.Mode_Arabe())
        frise.somme_des_bords = 2 * mesures.cadre.x() + mesures.cadre.width();
    for (const Rangee& rangee : planche.rangees)
        for (const Case& une : rangee.cases)
            frise.Couvrir(une.Horaire());
    for (const Total& total : planche.totaux)
        frise.Couvrir(total.creneau);
}

// The totals stand above the hours on paper, and under the rows on the screen.
std::vector<Zone> Peintre::Dessiner()
{
    page.encre.FontName = aspect.police;
    Imprimer_Entetes();
    const int totaux = planche.totaux.empty() ? 0 : hauteur_totaux + ecart;
    const int haut = mesures.cadre.y() + TeteFrise::hauteur, bas = mesures.cadre.y() + mesures.cadre.height();
    if (mesures.En_Impression) {
        Imprimer_Totaux(haut);
        Imprimer_Grille(haut + totaux, bas);
        Imprimer_Legende(bas);
    } else {
        Imprimer_Totaux(bas - hauteur_totaux);
        Imprimer_Grille(haut, bas - totaux);
    }
    return zones;
}

void Peintre::Imprimer_Entetes()
{
    const Textes& textes = contexte.textes;
    // A sheet for one date is not valid for its whole period.
    const auto date = [&](const char* legende, const QDate& jour) {
        return Date_Dite(planche, aspect) ? QString() : Traduit(legende).trimmed() + ' ' + TeteFrise::Date(jour, textes.langue);
    };
    const TeteFrise tete{
        .etablissement = {contexte.etablissement.Nom_Montre(textes.Mode_Arabe())},
        .titre = Traduit("Occupation des Salles du"),
        .sujet = Jour(contexte, planche, aspect),
        .du = date("Du :", planche.periode.du),
        .au = date("Au :", planche.periode.au),
        .arabe = textes.Mode_Arabe(),
    };
    tete.Imprimer_Entetes(page, {mesures.cadre.topLeft(), QSize(mesures.cadre.width(), TeteFrise::hauteur)});
}

void Peintre::Imprimer_Legende(int haut)
{
    const auto une_case = [this](const auto& est) {
        return std::ranges::any_of(planche.rangees, [&](const Rangee& rangee) { return std::ranges::any_of(rangee.cases, est); });
    };
    QStringList legende;
    if (une_case([](const Case& une) { return une.Texte_Case.contains('='); }))
        legende << Traduit("Le signe = sépare la semaine A de la semaine B");
    if (une_case([](const Case& une) { return une.rattrapage; }))
        legende << Traduit("Hachures : rattrapage");
    if (aspect.groupees && aspect.capacites && une_case([](const Case& une) { return une.Alerte(); }))
        legende << Traduit("Sur fond bleu : classes dans la salle, sur fond rouge : étudiants");
    if (const Details& details = planche.details; planche.periode.Mode_Examen() && (details.enseignant || details.responsable))
        legende << (!details.responsable ? Traduit("Enseignants : les surveillants")
                : !details.enseignant    ? Traduit("Enseignants : les responsables")
                                         : Traduit("Enseignants : les surveillants, puis les responsables"));
    if (!planche.totaux.empty())
        legende << Traduit("En haut : places des salles occupées");
    legende << Traduit("Au bout de la ligne : places de la salle");
    page.encre.FontSize = 7;
    Imprimer_Ligne(page, {mesures.cadre.x(), haut, mesures.cadre.width(), hauteur_legende}, legende.join("    "));
}

void Peintre::Imprimer_Totaux(int haut)
{
    for (const Total& total : planche.totaux)
        Dessiner_Case(
            page, frise.Boite(total.creneau, haut, hauteur_totaux).adjusted(10, 0, -10, 0), qRgb(0xBD, 0xD7, 0xF7), total.Texte());
}

void Peintre::Imprimer_Grille(int haut, int bas)
{
    int y = haut + Frise::hauteur_heures;
    // Paper is filled, unless it is the short end of a list.
    const int plein = (bas - y) / std::max({1, int(planche.rangees.size()), planche.par_page / 2});
    const int pas = mesures.En_Impression ? plein : std::min(planche.regle.hauteur + ecart, (bas - y) / planche.par_page);
    const int hauteur = pas - std::min(ecart, pas / 8);
    frise.Placer_Heures(page, haut, contexte.textes.langue == Langue::Francais ? Texte_Heure : Texte_Minutes);
    if (planche.rangees.empty())
        Ecrire_Ajuste(page, frise.Tourner({frise.gauche, y, frise.Longueur(), 6 * pas}),
            Traduit("Aucune salle à montrer : voyez les fiches des salles, et la zone choisie."), {.taille = 14});
    else if (aspect.grille)
        frise.Tracer_Grille(page, haut, y + pas * int(planche.rangees.size() - 1) + hauteur, true);

    for (int rang = 0; const Rangee& rangee : planche.rangees) {
        const QRgb fond = Couleur_Ligne(rang++);
        if (aspect.grille && !mesures.En_Impression)
            frise.Tracer_Rangee(page, y, qRgb(125, 125, 125));
        Dessiner_Case(page, frise.Tourner({mesures.cadre.x(), y, frise.gauche - ecart - mesures.cadre.x(), hauteur}), fond, rangee.nom);
        Dessiner_Case(page, frise.Tourner({frise.Droite() + ecart, y, largeur_capacite, hauteur}), fond,
            rangee.places ? QString::number(*rangee.places) : "");
        for (const Case& une : rangee.cases)
            zones.push_back(Dessiner_Seance(frise.Boite(une.Horaire(), y, hauteur), une, fond));
        y += pas;
    }
}

QRgb Peintre::Couleur_Ligne(int rang) const
{
    if (aspect.couleurs)
        return Fond_De_Boite(aspect.couleurs->De_Rangee(rang));
    return mesures.En_Impression ? qRgb(240, 240, 240) : qRgb(215, 215, 215);
}

// The marks take their places first; the text gets what is left.
Zone Peintre::Dessiner_Seance(const QRect& boite, const Case& une, QRgb fond)
{
    Dessiner_Boite(page, boite, fond, une.rattrapage);
    Zone zone{boite, &une};
    QRect place = boite;
    if (aspect.groupees && une.Alerte() && (aspect.capacites || !mesures.En_Impression))
        Marquer_Alerte(place, zone);
    if (!mesures.En_Impression)
        Marquer_Absences(place, une);

    static const QRegularExpression blancs(R"(\s{2,})");
    QString texte = Nettoyer_Texte(une.Texte_Case);
    const double taille = mesures.En_Impression ? 8 : 9;
    if (planche.regle.une_ligne)
        Ecrire_Ajuste(page, place, texte.replace(blancs, "  "), {.taille = taille});
    else
        Ecrire_Ajuste(page, place, texte, {.taille = taille, .alignement = Qt::AlignLeft | Qt::AlignTop, .joindre = true});
    return zone;
}

// How many sessions share the room, and how many students they have.
void Peintre::Marquer_Alerte(QRect& place, Zone& zone)
{
    const Case& une = *zone.contenu;
    const bool haute = place.height() >= deux_etages;
    QRect &seances = zone.alerte, &etudiants = zone.etudiants;
    if (haute && une.Depasse()) {
        etudiants = Prendre_En_Bas(place, std::min(place.height() * 2 / 5, 200));
        seances = Prendre_A_Droite(etudiants, largeur_marque);
        etudiants.setLeft(std::max(etudiants.left(), etudiants.right() - largeur_depassement));
    } else {
        seances = Prendre_A_Droite(place, largeur_marque);
        etudiants = haute ? Prendre_En_Bas(seances, seances.height() / 2)
                          : Prendre_A_Droite(place, une.Depasse() ? largeur_depassement : largeur_marque);
    }
    Imprimer_Marque(seances, Couleurs::Marine, QString::number(une.Sessions_Case()));
    if (une.Depasse())
        Imprimer_Marque(etudiants, rouge, Texte_Depassement(une));
    else
        Imprimer_Marque(etudiants, mesures.En_Impression ? rouge : Couleurs::Doux, QString::number(une.Etudiants_Case));
}

void Peintre::Imprimer_Marque(const QRect& cadre, QRgb fond, const QString& texte)
{
    Imprimer_Plaque(page, cadre, 0, fond);
    Ecrire_Ajuste(page, cadre.adjusted(-25, 0, 25, 0), texte, {.taille = 7.5, .gras = true, .couleur = Couleurs::Blanc});
}

// The diamond of the main program for a session that was not held, a figure for a class that has not come.
void Peintre::Marquer_Absences(QRect& place, const Case& une)
{
    const auto prendre = [&] {
        const QRect colonne = Prendre_A_Droite(place, std::min(place.height(), 300));
        const int cote = std::min(colonne.width(), colonne.height()) - 30;
        return QRect(colonne.center() - QPoint(cote, cote) / 2, QSize(cote, cote));
    };
    if (!une.Absentes(&Occupant::absence_etudiants).isEmpty()) {
        const QRect disque = prendre();
        const int c = disque.width();
        Imprimer_Plaque(page, disque, c / 2, violet);
        Imprimer_Plaque(page, {disque.x() + c * 36 / 100, disque.y() + c * 18 / 100, c * 28 / 100, c * 28 / 100}, c, Couleurs::Blanc);
        Imprimer_Plaque(page, {disque.x() + c * 24 / 100, disque.y() + c * 52 / 100, c * 52 / 100, c * 24 / 100}, c / 9, Couleurs::Blanc);
    }
    if (!une.Absentes(&Occupant::Enseignant_Absent).isEmpty())
        Imprimer_Icone(page, prendre(), Icone::Absence, false);
}
}

Mesures Mesures::Mesures_Ecran(int hauteur)
{
    constexpr int marge = 120;
    return {false, {marge, 0, largeur_ecran - 2 * marge, hauteur - marge / 2}, Frise::sur_ecran};
}

Mesures Mesures::Mesures_Imprimante()
{
    constexpr int marge = 240;
    const Page feuille(Page::Paysage);
    return {true, {marge, 0, feuille.ScaleWidth() - 2 * marge, feuille.ScaleHeight() - hauteur_legende}, Frise::sur_papier};
}

std::vector<Zone> Dessiner(Page& page, const Contexte& contexte, const Planche& planche, const Aspect& aspect, const Mesures& mesures)
{
    return Peintre(page, contexte, planche, aspect, mesures).Dessiner();
}

QString Titre(const Contexte& contexte, const Planche& planche, const Aspect& aspect)
{
    return Traduit("Occupation des Salles du") + ' ' + Jour(contexte, planche, aspect);
}

QString Bulle(const Contexte& contexte, const Case& une)
{
    const Details tous{.responsable = true};
    const TypesSeance sans_types;
    QStringList lignes{Texte_Minutes(une.Horaire().debut) + " - " + Texte_Minutes(une.Horaire().fin())};
    if (une.rattrapage)
        lignes[0] += "  " + Traduit("Rattrapage");
    for (const Occupant& occupant : une.occupants)
        lignes << Redaction{tous, contexte.noms, Libelles(contexte), sans_types, " "}.Contenu_Case({occupant}).simplified();
    if (une.Depasse())
        lignes << Texte_Depassement(une);
    const auto absentes = [&](const char* texte, const auto& absence) {
        for (const QString& classe : une.Absentes(absence))
            lignes << Traduit(texte).arg(contexte.noms.Traduire_Nom(classe, Noms::Classe));
    };
    absentes("%1 : l'enseignant est absent", &Occupant::Enseignant_Absent);
    absentes("%1 Absent", &Occupant::absence_etudiants);
    lignes << Traduit("Maj + clic : absence de l'enseignant. Ctrl + clic : absence des étudiants.");
    return lignes.join('\n');
}
}
