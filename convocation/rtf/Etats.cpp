#include "convocation/rtf/Etats.h"

#include "convocation/rtf/Mots.h"
#include "platform/Twips.h"

#include <QSet>

namespace Convocation::Rtf
{
namespace
{
constexpr size_t plus_de_taquets = 64;

void Clore_Forme(Definition& definition, int fin)
{
    if (definition.rangee.cellules.size() >= plus_de_cellules)
        throw Demesure();
    definition.prochaine.fin = Longueur(fin);
    definition.rangee.cellules.push_back(std::exchange(definition.prochaine, {}));
    definition.jointes.push_back(std::exchange(definition.jointe, false));
    definition.cote.reset();
}
}

int Longueur(int twips)
{
    return std::clamp(twips, -largeur_papier, 2 * hauteur_papier);
}

void Tables::Decrire_Police(const QByteArray& nom, int n)
{
    if (nom == "f")
        police_decrite = n;
    else if (nom == "fcharset" || nom == "cpg")
        polices[police_decrite].page = nom == "cpg" ? n : Page_Du_Jeu(n);
}

QString Tables::Decoder_Nom(const QByteArray& octets) const
{
    const int sienne = polices.value(police_decrite).page;
    return Decoder(octets, sienne ? sienne : page);
}

void Tables::Nommer_Police(const QString& texte)
{
    if (QString& nom = polices[police_decrite].nom; !nom.contains(';'))
        nom = (nom + texte).left(100);
}

void Tables::Decrire_Couleur(const QByteArray& nom, int n)
{
    const QColor avant = couleur_decrite.isValid() ? couleur_decrite : QColor(Qt::black);
    const auto part = [&](const char* mot, int sinon) { return nom == mot ? std::clamp(n, 0, 255) : sinon; };
    couleur_decrite = QColor(part("red", avant.red()), part("green", avant.green()), part("blue", avant.blue()));
}

void Tables::Noter_Couleurs(qsizetype nombre)
{
    while (nombre-- > 0)
        couleurs.push_back(std::exchange(couleur_decrite, QColor()));
}

Police Tables::Police_De(const Caracteres& c, bool de_droite) const
{
    Police police = polices.value((de_droite && c.associe.police ? c.associe.police : c.police).value_or(police_usuelle));
    police.nom = police.nom.section(';', 0, 0).trimmed();
    return police;
}

QString Tables::Decoder_Texte(const Caracteres& c, const QByteArray& octets) const
{
    const Police police = Police_De(c, c.de_droite);
    if (Est_Symbolique(police.nom))
        return QString::fromLatin1(octets);
    // Arabic word processors leave a Western face on the text of their own code page.
    const bool du_document = police.page == 0 || page == 65001 || (police.page == 1252 && c.de_droite);
    return Decoder(octets, du_document ? page : police.page);
}

Aspect Tables::Aspect_De(const Caracteres& c, bool de_droite) const
{
    static const Associe aucun;
    const Associe& associe = de_droite ? c.associe : aucun;
    Aspect aspect = c.aspect;
    if (const QString nom = Police_De(c, de_droite).nom; !nom.isEmpty())
        aspect.police = nom;
    aspect.demi_points = associe.demi_points.value_or(aspect.demi_points);
    aspect.gras = associe.gras.value_or(aspect.gras);
    aspect.italique = associe.italique.value_or(aspect.italique);
    return aspect;
}

void ImageLue::Decrire(const QByteArray& nom, int n)
{
    const std::pair<const char*, int&> mesures[] = {{"picw", points.rwidth()}, {"pich", points.rheight()}, {"picwgoal", voulue.rwidth()},
        {"pichgoal", voulue.rheight()}, {"picscalex", echelle.rwidth()}, {"picscaley", echelle.rheight()}};
    for (const auto& [mot, mesure] : mesures)
        if (nom == mot)
            mesure = n;
    if (nom == "pngblip" || nom == "jpegblip" || nom == "emfblip")
        objet.genre = nom;
    else if (nom == "wmetafile" || nom == "dibitmap")
        objet.genre = nom + QByteArray::number(std::clamp(n, 0, 8));
}

QSize ImageLue::Taille() const
{
    const auto etendue = [this](int en_twips, int en_points, int pour_cent) {
        const double entiere = en_twips > 0 ? en_twips : en_points > 0 ? en_points * objet.Twips_Par_Point() : Twips::par_pouce;
        return int(std::clamp<double>(entiere * pour_cent / 100, Twips::par_pixel, 2 * hauteur_papier));
    };
    return {etendue(voulue.width(), points.width(), echelle.width()), etendue(voulue.height(), points.height(), echelle.height())};
}

void Placer_Forme(QRect& forme, const QByteArray& nom, int n)
{
    const std::pair<const char*, void (QRect::*)(int)> cotes[]
        = {{"shpleft", &QRect::setLeft}, {"shptop", &QRect::setTop}, {"shpright", &QRect::setRight}, {"shpbottom", &QRect::setBottom}};
    for (const auto& [mot, poser] : cotes)
        if (nom == mot)
            (forme.*poser)(Longueur(n));
}

bool Orner(Caracteres& c, const QByteArray& nom, int n, bool oui, const Tables& tables)
{
    static const QSet<QByteArray> soulignes{"ul", "uld", "uldash", "uldb", "ulth", "ulw", "ulwave"};
    Associe perdu;
    Associe& associe = c.autre_ecriture ? perdu : c.associe;
    const int corps = std::clamp(n, 4, 400);
    // clang-format off
    if (nom == "plain")                           c = {};
    else if (nom == "f")                          c.police = n;
    else if (nom == "fs")                         c.aspect.demi_points = corps;
    else if (nom == "b")                          c.aspect.gras = oui;
    else if (nom == "i")                          c.aspect.italique = oui;
    else if (nom == "af")                         associe.police = n;
    else if (nom == "afs")                        associe.demi_points = corps;
    else if (nom == "ab")                         associe.gras = oui;
    else if (nom == "ai")                         associe.italique = oui;
    else if (soulignes.contains(nom))             c.aspect.souligne = oui;
    else if (nom == "ulnone")                     c.aspect.souligne = false;
    else if (nom == "strike")                     c.aspect.barre = oui;
    else if (nom == "super")                      c.aspect.niveau = Aspect::Exposant;
    else if (nom == "sub")                        c.aspect.niveau = Aspect::Indice;
    else if (nom == "nosupersub")                 c.aspect.niveau = Aspect::Normal;
    else if (nom == "cf")                         c.aspect.couleur = tables.Couleur(n);
    else if (nom == "highlight" || nom == "chcbpat") c.aspect.fond = tables.Couleur(n);
    else if (nom == "v" || nom == "deleted")      c.cache = oui;
    else if (nom == "rtlch" || nom == "ltrch")    c.de_droite = nom == "rtlch", c.autre_ecriture = !c.de_droite;
    else if (nom == "loch" || nom == "hich" || nom == "dbch") c.autre_ecriture = true;
    else return false;
    // clang-format on
    return true;
}

bool Disposer(Alinea& a, const QByteArray& nom, int n, bool oui, const Tables& tables)
{
    using enum Alignement;
    static const QHash<QByteArray, Alignement> alignements{{"ql", Gauche}, {"qc", Centre}, {"qr", Droite}, {"qj", Justifie}};
    Format& f = a.format;
    const int retrait = std::clamp(n, -largeur_ligne * 9 / 10, largeur_ligne * 9 / 10), espace = std::clamp(n, 0, hauteur_corps / 2);
    // clang-format off
    if (nom == "pard")                            a = {};
    else if (alignements.contains(nom))           f.alignement = alignements[nom], a.aligne = true;
    else if (nom == "rtlpar" || nom == "ltrpar")  f.de_droite = nom == "rtlpar";
    else if (nom == "intbl")                      a.en_table = true;
    else if (nom == "pagebb")                     f.saut = oui;
    else if (nom == "li")                         f.gauche = retrait;
    else if (nom == "ri")                         f.droite = retrait;
    else if (nom == "fi")                         f.alinea = retrait;
    else if (nom == "sb")                         f.avant = espace;
    else if (nom == "sa")                         f.apres = espace;
    else if (nom == "sl")                         a.interligne = std::clamp(n, -2400, 2400);
    else if (nom == "slmult")                     a.multiple = oui;
    else if (nom == "cbpat")                      f.fond = tables.Couleur(n);
    else if (nom == "tqc")                        a.prochain_taquet = Centre;
    else if (nom == "tqr" || nom == "tqdec")      a.prochain_taquet = Droite;
    else if (nom == "tx" && f.taquets.size() < plus_de_taquets) f.taquets.push_back({Longueur(n), std::exchange(a.prochain_taquet, Gauche)});
    else return false;
    // clang-format on
    return true;
}

bool Definir(Definition& d, const QByteArray& nom, int n, const Tables& tables)
{
    // clang-format off
    if (nom == "trowd")                           d = {};
    else if (nom == "trleft")                     d.rangee.debut = Longueur(n);
    else if (nom == "trrh")                       d.rangee.hauteur = std::min(std::abs(n), hauteur_corps / 2);
    else if (nom == "trhdr")                      d.rangee.entete = true;
    else if (nom == "trqc")                       d.rangee.centree = true;
    else if (nom == "rtlrow" || nom == "ltrrow")  d.rangee.de_droite = nom == "rtlrow";
    else if (nom == "trgaph" || nom == "trpaddl") d.marge = std::clamp(n, 0, 720);
    else if (nom == "clpadr")                     d.prochaine.marge = std::clamp(n, 0, 720);
    else if (nom == "clcbpat")                    d.prochaine.fond = tables.Couleur(n);
    else if (nom == "clvertalc")                  d.prochaine.aplomb = Cellule::Milieu;
    else if (nom == "clvertalb")                  d.prochaine.aplomb = Cellule::Dessous;
    else if (nom == "clvmrg")                     d.prochaine.prolonge = true;
    else if (nom == "clmrg")                      d.jointe = true;
    else if (nom == "cellx")                      Clore_Forme(d, n);
    else return false;
    // clang-format on
    return true;
}

// Every kind of line is drawn as a plain one.
bool Border(Definition& definition, const QByteArray& nom, int n, const Tables& tables)
{
    static const QHash<QByteArray, Cellule::Cote> cotes{
        {"clbrdrt", Cellule::Haut}, {"clbrdrl", Cellule::Debut}, {"clbrdrb", Cellule::Bas}, {"clbrdrr", Cellule::Fin}};
    if (cotes.contains(nom) || nom.startsWith("trbrdr")) {
        definition.cote = cotes.contains(nom) ? std::optional(cotes[nom]) : std::nullopt;
        return true;
    }
    if (!definition.cote || !nom.startsWith("brdr"))
        return false;
    Trait& trait = definition.prochaine.traits[*definition.cote];
    if (nom == "brdrnone" || nom == "brdrnil" || nom == "brdrtbl") {
        trait = {};
        definition.cote.reset();
    } else if (nom == "brdrcf") {
        trait.couleur = tables.Couleur(n);
    } else if (nom == "brdrw") {
        trait.epaisseur = std::clamp(n, 5, 120);
    } else if (trait.epaisseur == 0) {
        trait.epaisseur = 10;
    }
    return true;
}
}
