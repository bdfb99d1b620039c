#include "tools/leave/DessinMois.h"

#include "common/look/Couleurs.h"
#include "common/output/Entete.h"
#include "common/output/MarquesImprimees.h"
#include "common/output/TexteImprime.h"
#include "common/school/Calendrier.h"
#include "platform/Traduction.h"

namespace Conges
{
namespace
{
constexpr QRgb vert_rentree = qRgb(0x2E, 0xC2, 0x5E);
constexpr int twips_par_point = 20;

// From Monday on.
QStringList Abreviations(Langue langue)
{
    constexpr ParLangue noms("Lu Ma Me Je Ve Sa Di", "إث ثل أر خم جم سب أح", "Mo Tu We Th Fr Sa Su");
    return QString::fromUtf8(noms[langue]).split(' ');
}

QString Nom_Mois(const QDate& date, Langue langue)
{
    return Calendrier::Date_Jour(date, langue).section(' ', 1);
}

bool Est_Repos(const Aspect& aspect, int colonne)
{
    return colonne % 7 == aspect.repos - 1;
}

QImage Fond(const Bande& bande, const QImage& image)
{
    const QImage montree = image.copy(0, 0, image.width() * bande.colonnes / Mois::colonnes, image.height());
    return montree.mirrored(bande.langue == Langue::Arabe, false);
}

void Ecrire(Page& page, const QRect& place, const QString& texte, QRgb couleur)
{
    page.encre.ForeColor = QColor(couleur);
    page.Imprimer_Dans(place, texte, Qt::AlignCenter);
}

// A day that was only clicked has no name and will not be stored: its mark is hollow.
void Dessiner_Jour(Page& page, const Bande& bande, const Mois& mois, int colonne, const Aspect& aspect)
{
    const int jour = mois.Jour_En(colonne);
    const QRect place = bande.Case(Aspect::Pieds, colonne);
    const int bord = place.height() / 9, rayon = place.height() / 4;
    const QRect marque = place.adjusted(bord, bord, -bord, -bord);
    const bool marquee = mois.marques[size_t(jour)], nommee = marquee && !mois.Textes_Jours[size_t(jour)].isEmpty();
    QRgb encre = aspect.couleurs[Aspect::Numeros];
    if (nommee || (jour != 0 && Est_Repos(aspect, colonne))) {
        const QRgb fond = aspect.couleurs[nommee ? Aspect::Marque_Conge : Aspect::Marque_Dimanche];
        Imprimer_Plaque(page, marque, rayon, QColor(fond));
        encre = Couleurs::Lisible(encre, fond);
    }
    if (marquee && !nommee)
        Imprimer_Plaque(page, marque, rayon, {}, QColor(aspect.couleurs[Aspect::Marque_Conge]), 5);
    if (jour == 0)
        return;
    if (jour == mois.aujourdhui)
        Imprimer_Plaque(page, place.adjusted(15, 15, -15, -15), rayon, {}, QColor(Couleurs::Blanc), 6);
    Ecrire(page, place, QString::asprintf("%02d", jour), encre);
}

// Names may be in either script. A mark of the page's direction before each keeps its number by it, and the days in their order.
QString Ligne_Conges(const Mois& mois, Langue langue)
{
    const QChar sens = langue == Langue::Arabe ? u'\u200F' : u'\u200E';
    QString ligne;
    for (const QString& conge : mois.Liste_Conges())
        ligne += sens + conge + sens + "  ";
    return ligne;
}

// A green frame around the whole column.
void Dessiner_Rentree(Page& page, const Bande& bande, int colonne)
{
    const QRect place = bande.Case(Aspect::Entete, colonne) | bande.Case(Aspect::Pieds, colonne);
    Imprimer_Plaque(page, place.adjusted(0, 20, 0, -20), place.height() / 8, {}, QColor(vert_rentree), 9);
}
}

Mois::Mois(const QDate& date, const PlanConges& plan) : Value(date.year(), date.month(), 1)
{
    for (int jour = 1; jour <= Nombre_Jours(); ++jour) {
        Textes_Jours[size_t(jour)] = plan.Texte({Value.month(), jour});
        marques[size_t(jour)] = !Textes_Jours[size_t(jour)].isEmpty();
    }
    if (plan.Date_Rentree.mois == Value.month())
        rentree = std::min(plan.Date_Rentree.jour, Nombre_Jours());
}

int Mois::Jour_En(int colonne) const
{
    const int jour = colonne - Colonne(0);
    return jour >= 1 && jour <= Nombre_Jours() ? jour : 0;
}

QString Mois::Abreviation(Langue langue) const
{
    const QString nom = Nom_Mois(Value, langue);
    return langue == Langue::Arabe ? nom : nom.left(nom.startsWith("jui") ? 4 : 3).toUpper();   // "juin", "juillet"
}

QStringList Mois::Liste_Conges() const
{
    QStringList liste;
    for (size_t jour = 1; jour < Textes_Jours.size(); ++jour)
        if (!Textes_Jours[jour].isEmpty() && Textes_Jours[jour] != Textes_Jours[jour - 1])
            liste << QString::asprintf("%02d:", int(jour)) + Montrer_Conge(Textes_Jours[jour]);
    return liste;
}

int Numero_Semaine(const Mois& mois, int colonne, const QDate& rentree)
{
    const QDate lundi = mois.Value.addDays(colonne / 7 * 7 - mois.Colonne(1));
    const int numero = int(rentree.addDays(1 - rentree.dayOfWeek()).daysTo(lundi) / 7) + 1;
    return numero > 0 ? numero : std::max(1, numero + 52);
}

Annee Disposer_Mois(const QDate& premier, const PlanConges& plan)
{
    Annee annee;
    for (size_t rang = 0; rang < annee.size(); ++rang)
        annee[rang] = Mois(premier.addMonths(int(rang)), plan);
    return annee;
}

QString Titre_Annee(const Annee& annee)
{
    const int premiere = annee.front().Value.year();
    return Traduit("Année : %1 - %2").arg(premiere).arg(premiere + 1);
}

QRect Bande::Rangee(Aspect::Rangee rangee) const
{
    const int limite = place.height() * 17 / 38;
    return rangee == Aspect::Entete ? place.adjusted(0, 0, 0, limite - place.height()) : place.adjusted(0, limite, 0, 0);
}

QRect Bande::Case(Aspect::Rangee rangee, int colonne) const
{
    const int rang = langue == Langue::Arabe ? colonnes - 1 - colonne : colonne;
    QRect cadre = Rangee(rangee);
    cadre.setLeft(place.left() + rang * place.width() / colonnes);
    cadre.setRight(place.left() + (rang + 1) * place.width() / colonnes - 1);
    return cadre;
}

int Bande::Colonne_Sous(int x) const
{
    if (x < place.left() || x > place.right())
        return -1;
    const int rang = ((x - place.left() + 1) * colonnes - 1) / place.width();   // Case rounds: not all are equally wide
    return langue == Langue::Arabe ? colonnes - 1 - rang : rang;
}

void Dessiner_Mois(Page& page, const Bande& bande, const Mois& mois, const Aspect& aspect)
{
    const Encre avant = page.encre;
    const QStringList noms = Abreviations(bande.langue);
    const QRect numero = bande.Case(Aspect::Pieds, 0);
    const double taille = std::min(0.58 * numero.height(), 0.48 * numero.width()) / twips_par_point;
    for (const Aspect::Rangee rangee : {Aspect::Entete, Aspect::Pieds})
        page.Image(bande.Rangee(rangee), Fond(bande, aspect.images[rangee]));
    for (int colonne = 0; colonne < bande.colonnes; ++colonne) {
        page.encre.FontSize = 0.85 * taille;
        page.encre.FontBold = Est_Repos(aspect, colonne);
        Ecrire(page, bande.Case(Aspect::Entete, colonne), noms[colonne % 7],
            aspect.couleurs[Est_Repos(aspect, colonne) ? Aspect::Nom_Dimanche : Aspect::Noms_Jours]);
        page.encre.FontSize = taille;
        page.encre.FontBold = true;
        Dessiner_Jour(page, bande, mois, colonne, aspect);
    }
    if (mois.rentree)
        Dessiner_Rentree(page, bande, mois.Colonne(mois.rentree));
    page.encre = avant;
}

Page Imprimer_Plan(const Contexte& contexte, const Annee& annee, const Aspect& aspect, const QDateTime& maintenant)
{
    constexpr int Marge_Gauche = 1000, largeur_nom = 900, haut = 1075, pas = 810, hauteur_bande = 570;
    const Langue langue = contexte.textes.langue;
    const bool arabe = langue == Langue::Arabe;
    Page page(Page::Paysage);
    const int largeur = page.ScaleWidth() - 2 * Marge_Gauche;
    const auto cadre = [&](int x, int y, int l, int h) { return QRect(Marge_Gauche + (arabe ? largeur - x - l : x), y, l, h); };
    const Qt::Alignment debut = arabe ? Qt::AlignRight : Qt::AlignLeft, fin = arabe ? Qt::AlignLeft : Qt::AlignRight;
    const auto ecrire = [&](const QRect& place, const QString& texte, Qt::Alignment alignement, double taille, Qt::GlobalColor couleur) {
        page.encre.FontSize = taille;
        page.encre.FontBold = couleur != Qt::black;
        page.encre.ForeColor = couleur;
        Imprimer_Ligne(page, place, texte, alignement);
    };

    const Entete entete = Entete::Lire(contexte);
    const QDate date = maintenant.date();
    const QString jour
        = arabe ? Calendrier::Date_Longue(date, langue) : date.toString("dd/") + Nom_Mois(date, langue) + date.toString("/yyyy");
    ecrire(cadre(0, 0, largeur * 2 / 3, 240), entete.Etablissement, debut, 8, Qt::black);
    ecrire(cadre(largeur * 2 / 3, 0, largeur / 3, 240), jour + maintenant.toString("  hh:mm:ss"), fin, 8, Qt::black);
    ecrire(cadre(0, 300, largeur, 600), Titre_Annee(annee), Qt::AlignHCenter, 21.75, Qt::blue);
    for (int y = haut; Mois mois : annee) {
        mois.rentree = mois.aujourdhui = 0;
        const Bande bande{cadre(largeur_nom, y, largeur - largeur_nom, hauteur_bande), langue};
        const QRect numeros = bande.Rangee(Aspect::Pieds);
        ecrire(cadre(0, numeros.top(), largeur_nom - 100, numeros.height()), mois.Abreviation(langue), debut, 12, Qt::red);
        Dessiner_Mois(page, bande, mois, aspect.Sur_Papier());
        ecrire(cadre(largeur_nom, y + hauteur_bande + 10, largeur - largeur_nom, 190), Ligne_Conges(mois, langue), debut, 7, Qt::black);
        y += pas;
    }
    ecrire(cadre(0, page.ScaleHeight() - 600, largeur, 200), entete.Universite, fin, 7, Qt::black);
    return page;
}
}
