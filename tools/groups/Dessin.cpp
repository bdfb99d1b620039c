#include "tools/groups/Dessin.h"

#include "common/look/Couleurs.h"
#include "common/output/MarquesImprimees.h"
#include "common/output/TexteImprime.h"
#include "common/school/Etablissement.h"
#include "controls/forms/Conseils.h"
#include "platform/Nombres.h"
#include "platform/Twips.h"
#include "tools/groups/Mots.h"

namespace Quindor
{
namespace
{
constexpr int largeur_jour = 420, ecart = 60, entre_jours = 110, hauteur_pied = 240;
constexpr int lettres_lisibles = 5;   // of a word: rather than cut it shorter, the days are spread over more sheets
constexpr QRgb gris_titre = qRgb(125, 125, 125), gris_clair = qRgb(225, 225, 225), rouge = qRgb(255, 0, 0);

class Peintre
{
public:
    Peintre(Page& page, const Feuille& feuille, const Aspect& aspect, const Mesures& mesures);
    Zones Dessiner();
    bool Tout_Tient() const;

private:
    void Regler_Frise();
    QRect Cadre(const Boite& boite, int haut) const;
    QString Dire(const QString& texte) const;
    void Imprimer_Entetes();
    void Imprimer_Jour(int jour);
    void Titrer_Jour(const QRect& cadre, const QString& nom, QRgb couleur);
    void Dessiner_Seance(const QRect& cadre, const Boite& boite);
    int Haut(int jour) const { return Mesures::tete + (jour - mesures.premier_jour) * pas - mesures.defilement; }
    QRect En_Vue(const QRect& cadre) const
    {
        return cadre & QRect(0, Mesures::tete, Mesures::largeur_ecran, mesures.visible - Mesures::tete);
    }

    Page& page;
    const Feuille& feuille;
    const Aspect& aspect;
    const Mesures& mesures;
    const Mots& mots;
    Frise frise;
    int pas;   // from one day to the next
    int lignes, Hauteur_Ligne;
    Zones zones;
};

Peintre::Peintre(Page& page, const Feuille& feuille, const Aspect& aspect, const Mesures& mesures)
    : page(page), feuille(feuille), aspect(aspect), mesures(mesures),
      mots(Mots::De(aspect.langue)), frise{.Largeur_Creneau = mesures.Largeur_Creneau},
      pas((mesures.cadre.height() - Mesures::tete) / mesures.jours), lignes(std::max(1, feuille.Lignes_Par_Page)),
      Hauteur_Ligne((pas - entre_jours) / lignes)
{
    frise.gauche = mesures.cadre.x() + mesures.cadre.width() - frise.Longueur();
    if (aspect.langue == Langue::Arabe)
        frise.somme_des_bords = 2 * mesures.cadre.x() + mesures.cadre.width();
    page.encre.FontName = QStringLiteral("Inter");
    Regler_Frise();
}

// Paper has no tooltips: where a text would be cut there, the free hours of the evening are left out and the others widen.
void Peintre::Regler_Frise()
{
    Frise courte = frise;
    courte.fin = 13 * 60;
    bool serree = false;
    for (const std::vector<Boite>& bande : feuille.bandes)
        for (const Boite& boite : bande) {
            frise.Couvrir(boite.horaire);
            courte.Couvrir(boite.horaire);
            serree = serree || (mesures.Impression && !boite.commune && !Texte_Tient(page, Cadre(boite, 0).size(), boite.texte));
        }
    if (serree)
        frise = courte;
}

QRect Peintre::Cadre(const Boite& boite, int haut) const
{
    return frise.Boite(boite.horaire, haut + boite.ligne * Hauteur_Ligne, Hauteur_Ligne * (boite.commune ? lignes : 1));
}

// On paper the weeks stand side by side in a low box, and once when they are alike.
QString Peintre::Dire(const QString& texte) const
{
    if (!mesures.Impression)
        return texte;
    QStringList semaines = texte.split("\r\n");
    semaines.removeDuplicates();
    return semaines.join("\n= ");
}

// Whether every box can be read, with its words cut a little at most.
bool Peintre::Tout_Tient() const
{
    const auto tient = [this](const Boite& boite) {
        return boite.commune || Texte_Tient(page, Cadre(boite, 0).size(), Dire(boite.texte_court), lettres_lisibles);
    };
    return std::ranges::all_of(feuille.bandes, [&](const std::vector<Boite>& bande) { return std::ranges::all_of(bande, tient); });
}

// The head comes last, over what has scrolled under it.
Zones Peintre::Dessiner()
{
    const auto tracer = [this](int bas) {
        if (aspect.verticales)
            frise.Tracer_Grille(page, TeteFrise::hauteur, bas, aspect.couleurs.has_value());
    };
    const int fin = mesures.premier_jour + mesures.jours;
    tracer(std::min(mesures.visible, Haut(fin - 1) + lignes * Hauteur_Ligne));
    for (int jour = mesures.premier_jour; jour < fin; ++jour)
        Imprimer_Jour(jour);
    if (mesures.defilement > 0) {
        Imprimer_Plaque(page, {0, 0, Mesures::largeur_ecran, Mesures::tete}, 0, Qt::white);
        tracer(Mesures::tete);
    }
    if (feuille.classes.empty())
        Ecrire_Ajuste(page, frise.Tourner({frise.gauche, Mesures::tete, frise.Longueur(), 6 * pas}),
            feuille.categorie.isEmpty() ? Commencer_Par("Paramètres") : mots.sans_classe, {.taille = 14});
    Imprimer_Entetes();
    frise.Placer_Heures(page, TeteFrise::hauteur, Texte_Minutes);
    return zones;
}

void Peintre::Imprimer_Entetes()
{
    const TeteFrise tete{
        .etablissement = {aspect.entete.Universite, aspect.entete.Etablissement},
        .titre = aspect.titre.trimmed(),
        .sujet = feuille.categorie,
        .du = mots.du + TeteFrise::Date(feuille.periode.du, aspect.langue),
        .au = mots.au + TeteFrise::Date(feuille.periode.au, aspect.langue),
        .logo = aspect.entete.logo,
        .arabe = aspect.langue == Langue::Arabe,
    };
    tete.Imprimer_Entetes(page, {mesures.cadre.topLeft(), QSize(mesures.cadre.width(), TeteFrise::hauteur)});
}

void Peintre::Imprimer_Jour(int jour)
{
    const size_t j = size_t(jour);
    const QRgb Couleur_Ligne = aspect.couleurs ? Fond_De_Boite((*aspect.couleurs)[j]) : gris_clair;
    const QRect PJour = frise.Tourner({mesures.cadre.x(), Haut(jour), largeur_jour, lignes * Hauteur_Ligne});
    zones.PJour[j] = En_Vue(PJour);
    if (zones.PJour[j].isEmpty())
        return;
    Titrer_Jour(
        PJour, mots.jours[(j + size_t(feuille.periode.premier_jour) - 1) % 7], aspect.couleurs ? (*aspect.couleurs)[j] : gris_titre);

    const int x = mesures.cadre.x() + largeur_jour + ecart;
    for (int y = Haut(jour); const Classe& classe : feuille.classes) {
        if (aspect.horizontales)
            frise.Tracer_Rangee(page, y, gris_clair);
        Dessiner_Case(page, frise.Tourner({x, y + 8, frise.gauche - ecart - x, Hauteur_Ligne - 16}), Couleur_Ligne, classe.etiquette);
        y += Hauteur_Ligne;
    }
    for (const Boite& boite : feuille.bandes[j]) {
        const QRect cadre = Cadre(boite, Haut(jour));
        if (En_Vue(cadre).isEmpty())
            continue;
        Dessiner_Boite(page, cadre, boite.en_avance ? rouge : Couleur_Ligne);
        if (boite.commune)
            Ecrire_Ajuste(page, cadre, Couper_Lignes(boite.texte), {.gras = !mesures.Impression});
        else
            Dessiner_Seance(cadre, boite);
        zones.boites.emplace_back(En_Vue(cadre), boite.texte);
    }
}

// Its name is read upwards.
void Peintre::Titrer_Jour(const QRect& cadre, const QString& nom, QRgb couleur)
{
    constexpr int retrait = 10 * Twips::par_pixel;
    page.Image(cadre, Degrade(couleur, Couleurs::Toile, std::max(1, cadre.height() / Twips::par_pixel)));
    const Encre avant = page.encre;
    page.encre.FontBold = true;
    page.encre.FontSize = 12;
    const int longueur = std::max(1, page.TextWidth(nom)), place = cadre.height() - 2 * retrait;
    page.encre.FontSize *= std::min(1.0, double(place) / longueur);
    const double milieu = (retrait + std::min(longueur, place) / 2.0) / cadre.height();
    page.encre.ForeColor = Couleurs::Lisible(Couleurs::Encre, Couleurs::Meler(couleur, Couleurs::Toile, milieu));
    page.CurrentX = cadre.x() + (cadre.width() - page.TextHeight()) / 2;
    page.CurrentY = cadre.y() + cadre.height() - retrait;
    page.Imprimer_Tourne(nom, 90);
    page.encre = avant;
}

// A full box rather loses its teachers than its end, where the room of the second group stands.
void Peintre::Dessiner_Seance(const QRect& cadre, const Boite& boite)
{
    const QString* texte = &boite.texte;
    if (!Texte_Tient(page, cadre.size(), Dire(*texte)))
        texte = boite.texte_minimal.isEmpty() || Texte_Tient(page, cadre.size(), Dire(boite.texte_court), lettres_au_moins)
            ? &boite.texte_court
            : &boite.texte_minimal;
    Ecrire_Ajuste(page, cadre, Dire(*texte), {.taille = mesures.Impression ? 8.0 : 9.0, .joindre = true});
}

// An exam has neither groups nor weeks.
QString Legende(const Feuille& feuille, const Mots& mots)
{
    QStringList legende;
    if (!feuille.periode.Mode_Examen())
        legende << mots.legende;
    else if (feuille.details.enseignant)
        legende << (feuille.details.surveillant ? mots.surveillants : mots.responsables);
    const auto en_avance = [](const std::vector<Boite>& bande) { return std::ranges::any_of(bande, &Boite::en_avance); };
    if (std::ranges::any_of(feuille.bandes, en_avance))
        legende << mots.en_avance;
    return legende.join(" ; ");
}

bool Tout_Tient(const Feuille& feuille, const Mesures& mesures)
{
    Page page;
    return Peintre(page, feuille, {}, mesures).Tout_Tient();
}
}

// As many lines a row as the fullest box needs.
Mesures Mesures::Mesures_Ecran(int hauteur_visible, const Feuille& feuille)
{
    constexpr int marge = 120, ligne = 140, lignes_au_moins = 2, lignes_au_plus = 8;
    Mesures mesures{false, {marge, 0, largeur_ecran - 2 * marge, 0}, Frise::sur_ecran, hauteur_visible};
    for (int lignes = lignes_au_moins; lignes <= lignes_au_plus; ++lignes) {
        const int hauteur = feuille.Lignes_Par_Page * (60 + lignes * ligne) + entre_jours;
        mesures.cadre.setHeight(std::max(hauteur_visible, tete + Feuille::jours * hauteur));
        if (Tout_Tient(feuille, mesures))
            break;
    }
    return mesures;
}

Mesures Mesures::Mesures_Imprimante()
{
    constexpr int marge = 600;
    const Page papier(Page::Paysage);
    return {true, {marge, 0, papier.ScaleWidth() - 2 * marge, papier.ScaleHeight() - hauteur_pied + entre_jours}, Frise::sur_papier,
        papier.ScaleHeight()};
}

// At most 255 steps are told apart, so a high strip has bands of several dots. The two lowest have the start colour.
QImage Degrade(QRgb bas, QRgb haut, int hauteur)
{
    QImage image(1, hauteur, QImage::Format_RGB32);
    const int bande = std::max(1, hauteur / 255);
    for (int y = 0; y < hauteur; ++y) {
        const int montee = std::max(0, y / bande - 1) * bande;
        const auto part = [&](int (*composante)(QRgb)) {
            return Nombres::Arrondir(composante(bas) + double(montee) * (composante(haut) - composante(bas)) / hauteur);
        };
        image.setPixel(0, hauteur - 1 - y, qRgb(part(qRed), part(qGreen), part(qBlue)));
    }
    return image;
}

Zones Dessiner(Page& page, const Feuille& feuille, const Aspect& aspect, const Mesures& mesures)
{
    return Peintre(page, feuille, aspect, mesures).Dessiner();
}

// On one sheet, unless its boxes can't be read there.
Page Page_Imprimee(const Feuille& feuille, const Aspect& aspect, const QDateTime& quand)
{
    Mesures mesures = Mesures::Mesures_Imprimante();
    for (const int jours : {Feuille::jours, Feuille::jours / 2, Feuille::jours / 3}) {
        mesures.jours = jours;
        if (Tout_Tient(feuille, mesures))
            break;
    }
    Page page(Page::Paysage);
    const QRect pied(mesures.cadre.x(), page.ScaleHeight() - hauteur_pied, mesures.cadre.width(), hauteur_pied);
    for (; mesures.premier_jour < Feuille::jours; mesures.premier_jour += mesures.jours) {
        if (mesures.premier_jour > 0)
            page.Nouvelle_Page();
        Dessiner(page, feuille, aspect, mesures);
        page.encre.FontSize = 6;
        constexpr int blanc = 150;
        const int date = Imprimer_Ligne(page, pied, quand.toString("dd/MM/yyyy hh:mm:ss"), Qt::AlignLeft);
        const int notice = Imprimer_Ligne(page, pied, aspect.entete.Etablissement + " · " + feuille.categorie, Qt::AlignRight);
        Imprimer_Ligne(page, pied.adjusted(date + blanc, 0, -notice - blanc, 0), Legende(feuille, Mots::De(aspect.langue)));
    }
    return page;
}
}
