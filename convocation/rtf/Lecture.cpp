#include "convocation/rtf/Etats.h"
#include "convocation/rtf/Mots.h"
#include "convocation/rtf/Rtf.h"
#include "platform/Erreur.h"
#include "platform/Traduction.h"

#include <QHash>
#include <QSet>

#include <map>

namespace Convocation::Rtf
{
namespace
{
// Far beyond any letter, and small enough to be laid out in a moment.
constexpr size_t plus_de_groupes = 1000, plus_de_cellules = 63, plus_de_taquets = 64;
constexpr qsizetype plus_de_signes = 500'000, plus_long_paragraphe = 20'000;
constexpr int poids_paragraphe = 25, poids_objet = 1000;   // in signs
constexpr int cellule_etroite = 60, cellule_usuelle = 1440;

int Longueur(int twips)
{
    return std::clamp(twips, -largeur_papier, 2 * hauteur_papier);
}

bool Est_De_Droite(QChar signe)
{
    return signe.direction() == QChar::DirAL || signe.direction() == QChar::DirR;
}

class Lecteur : private Recit
{
public:
    explicit Lecteur(const QByteArray& octets) : mots(octets) {}

    Lettre Lire()
    {
        do {
            const Mot mot = mots.Suivant();
            if (mot.genre != Mot::Octets)
                Vider_Octets();
            switch (mot.genre) {
            case Mot::Fin: throw Erreur(Traduit("Le fichier RTF est incomplet"));
            case Mot::Ouvre: Ouvrir(); break;
            case Mot::Ferme: Fermer(); break;
            case Mot::Commande: Executer(mot); break;
            case Mot::Octets: Prendre(mot.texte); break;
            }
        } while (!groupes.empty());
        return Assembler();
    }

    Papier papier;

private:
    // A first page that has no header or footer of its own is told by an empty one, where the other pages have one.
    Lettre Assembler()
    {
        const auto vide = [&](Zone z) { return Texte_De(zones[z]).trimmed().isEmpty(); };
        for (const auto& [premiere, autres] : {std::pair{Zone::Premier_Entete, Zone::Entete}, {Zone::Premier_Pied, Zone::Pied}}) {
            if (vide(autres))
                zones[autres].clear();
            if (!premiere_a_part || vide(premiere))
                zones[premiere] = Lettre(premiere_a_part && !vide(autres), Paragraphe{.format = {.zone = premiere}});
        }
        zones[Zone::Corps] = std::move(lettre);
        Lettre entiere;
        for (auto& [z, blocs] : zones)
            std::ranges::move(blocs, std::back_inserter(entiere));
        return entiere;
    }

    void Ouvrir_Marge(Zone marge)
    {
        if (zone != Zone::Corps || ici.lieu != Lieu::Texte || groupes.size() < 2 || !Texte_De(zones[marge]).trimmed().isEmpty()) {
            ici.lieu = Lieu::Ignore;
            return;
        }
        suspendu = std::exchange<Recit>(*this, Recit{.zone = marge});
        profondeur_marge = groupes.size();
        ici.alinea = {};
    }

    void Finir_Recit()
    {
        if (!paragraphe.morceaux.empty() || lettre.empty())
            Finir_Paragraphe();
        Finir_Rangee();
        if (const Zone finie = zone; finie != Zone::Corps)
            zones[finie] = std::exchange<Recit>(*this, std::move(suspendu)).lettre;
    }

    static Erreur Demesure() { return Erreur(Traduit("Le document est trop grand ou trop complexe")); }

    void Peser(qsizetype signes)
    {
        if ((poids += signes) > plus_de_signes)
            throw Demesure();
    }

    void Ouvrir()
    {
        if (groupes.size() >= plus_de_groupes)
            throw Demesure();
        groupes.push_back(ici);
        a_sauter = 0;
    }

    void Fermer()
    {
        if (ici.lieu == Lieu::Image && groupes.back().lieu != Lieu::Image)
            Poser_Image();
        if (groupes.size() == (zone == Zone::Corps ? 1 : profondeur_marge))
            Finir_Recit();
        ici = std::move(groupes.back());
        groupes.pop_back();
        a_sauter = 0;
        if (groupes.size() < profondeur_objet)
            enveloppe = {};
    }

    void Prendre(const QByteArray& octets)
    {
        const qsizetype sautes = std::min<qsizetype>(a_sauter, octets.size());
        a_sauter -= int(sautes);
        attente += octets.mid(sautes);
    }

    // Bytes are decoded together, because a character may take several.
    void Vider_Octets()
    {
        const QByteArray octets = std::exchange(attente, {});
        if (octets.isEmpty())
            return;
        switch (ici.lieu) {
        case Lieu::Texte: return Ecrire(Decoder_Texte(octets));
        case Lieu::Polices: return Nommer_Police(Decoder(octets, polices[police_decrite].page ? polices[police_decrite].page : page));
        case Lieu::Couleurs: return Noter_Couleurs(octets.count(';'));
        case Lieu::Image: image.chiffres += octets; return;
        case Lieu::Classe_Objet: enveloppe.classe += octets; return;
        case Lieu::Contenu_Objet: enveloppe.contenu += octets; return;
        case Lieu::Champ: champ += octets; return;
        case Lieu::Forme:
        case Lieu::Ignore: return;
        }
    }

    void Nommer_Police(const QString& texte)
    {
        if (QString& nom = polices[police_decrite].nom; !nom.contains(';'))
            nom = (nom + texte).left(100);
    }

    void Noter_Couleurs(qsizetype nombre)
    {
        Peser(nombre);
        while (nombre-- > 0)
            couleurs.push_back(std::exchange(couleur_decrite, QColor()));
    }

    QColor Couleur(int rang) const { return couleurs.value(rang); }

    Police Police_De(bool de_droite) const
    {
        const Caracteres& c = ici.caracteres;
        Police police = polices.value((de_droite && c.associe.police ? c.associe.police : c.police).value_or(police_usuelle));
        police.nom = police.nom.section(';', 0, 0).trimmed();
        return police;
    }

    QString Decoder_Texte(const QByteArray& octets) const
    {
        const Police police = Police_De(ici.caracteres.de_droite);
        if (Est_Symbolique(police.nom))
            return QString::fromLatin1(octets);
        // Arabic word processors leave a Western face on the text of their own code page.
        const bool du_document = police.page == 0 || page == 65001 || (police.page == 1252 && ici.caracteres.de_droite);
        return Decoder(octets, du_document ? page : police.page);
    }

    Aspect Aspect_De(bool de_droite) const
    {
        static const Associe aucun;
        const Associe& associe = de_droite ? ici.caracteres.associe : aucun;
        Aspect aspect = ici.caracteres.aspect;
        if (const QString nom = Police_De(de_droite).nom; !nom.isEmpty())
            aspect.police = nom;
        aspect.demi_points = associe.demi_points.value_or(aspect.demi_points);
        aspect.gras = associe.gras.value_or(aspect.gras);
        aspect.italique = associe.italique.value_or(aspect.italique);
        return aspect;
    }

    void Ecrire(QString texte)
    {
        if (ici.lieu != Lieu::Texte || ici.caracteres.cache)
            return;
        Peser(texte.size());
        if ((signes_paragraphe += texte.size()) > plus_long_paragraphe)
            throw Demesure();
        Aspect aspect = Aspect_De(ici.caracteres.de_droite || std::ranges::any_of(texte, Est_De_Droite));
        if (Est_Symbolique(aspect.police))
            texte = Lire_Signes(texte, std::exchange(aspect.police, Aspect().police));
        // The last three would cut a QTextDocument into paragraphs and frames of their own.
        texte.removeIf([](QChar c) {
            return (c.unicode() < ' ' && c != '\t') || c == QChar::ObjectReplacementCharacter || c == QChar::ParagraphSeparator
                || c.unicode() == 0xFDD0 || c.unicode() == 0xFDD1;
        });
        paragraphe.Ajouter(texte, aspect);
    }

    void Poser_Image()
    {
        ImageLue lue = std::exchange(image, {});
        lue.objet.octets += QByteArray::fromHex(lue.chiffres);
        if (lue.objet.genre.isEmpty() || lue.objet.octets.isEmpty() || groupes.back().lieu == Lieu::Ignore)
            return;
        Peser(poids_objet);
        const double twips = lue.objet.genre.startsWith("wmetafile") || lue.objet.genre == "emfblip" ? 1440 / 2540.0 : 15;
        const auto etendue = [&](int voulue, int points, int echelle) {
            const double longueur = (voulue > 0 ? voulue : points > 0 ? points * twips : 1440) * echelle / 100;
            return int(std::clamp<double>(longueur, 15, 2 * hauteur_papier));
        };
        lue.objet.taille = groupes.back().lieu == Lieu::Forme && !forme.isEmpty()
            ? forme.size()
            : QSize(etendue(lue.voulue.width(), lue.points.width(), lue.echelle.width()),
                etendue(lue.voulue.height(), lue.points.height(), lue.echelle.height()));
        lue.objet.classe = enveloppe.classe.trimmed();
        lue.objet.contenu = QByteArray::fromHex(std::exchange(enveloppe, {}).contenu);
        paragraphe.morceaux.push_back(
            {QString(QChar::ObjectReplacementCharacter), Aspect_De(false), std::make_shared<const Objet>(std::move(lue.objet))});
    }

    Paragraphe Clore_Paragraphe()
    {
        Peser(poids_paragraphe);
        signes_paragraphe = 0;
        const Alinea& alinea = ici.alinea;
        Paragraphe clos = std::exchange(paragraphe, {});
        clos.format = alinea.format;
        clos.format.zone = zone;
        clos.format.saut = (std::exchange(saut, false) || clos.format.saut) && zone == Zone::Corps;
        clos.format.interligne = alinea.multiple || alinea.interligne < 0 ? alinea.interligne : 0;
        if (!alinea.aligne && alinea.format.de_droite)
            clos.format.alignement = Alignement::Droite;
        clos.marque = clos.morceaux.empty() ? Aspect_De(clos.format.de_droite) : clos.morceaux.back().aspect;
        if (Est_Symbolique(clos.marque.police))
            clos.marque.police = Aspect().police;
        return clos;
    }

    void Finir_Paragraphe()
    {
        if (ici.alinea.en_table)
            return cellule.push_back(Clore_Paragraphe());
        Finir_Rangee();
        lettre.emplace_back(Clore_Paragraphe());
    }

    void Finir_Cellule()
    {
        cellule.push_back(Clore_Paragraphe());
        cellules.push_back(std::exchange(cellule, {}));
    }

    // Text and shape meet: cells without a shape get a usual one, shapes without text are empty.
    void Finir_Rangee()
    {
        if (!cellule.empty())
            cellules.push_back(std::exchange(cellule, {}));
        if (cellules.empty())
            return;
        const std::vector<Cellule>& formes = definition.rangee.cellules;
        if (cellules.size() > plus_de_cellules)
            throw Demesure();
        Rangee rangee = definition.rangee;
        rangee.cellules.clear();
        for (size_t i = 0; i < std::max(formes.size(), cellules.size()); ++i) {
            const int debut = rangee.cellules.empty() ? rangee.debut : rangee.cellules.back().fin;
            Cellule faite = i < formes.size() ? formes[i] : Cellule{.fin = debut + cellule_usuelle};
            faite.fin = std::max(faite.fin, debut + cellule_etroite);
            faite.marge = faite.marge > 0 ? faite.marge : definition.marge;
            faite.paragraphes = i < cellules.size() ? std::move(cellules[i]) : std::vector{Paragraphe{.format = {.zone = zone}}};
            Peser(i < cellules.size() ? 0 : poids_paragraphe);
            if (i > 0 && i < formes.size() && definition.jointes[i])
                rangee.cellules.back().fin = faite.fin;
            else
                rangee.cellules.push_back(std::move(faite));
        }
        cellules.clear();
        lettre.emplace_back(std::move(rangee));
    }

    void Sauter_Page()
    {
        if (!paragraphe.morceaux.empty())
            Finir_Paragraphe();
        saut = true;
    }

    void Executer(const Mot& mot)
    {
        const QByteArray& nom = mot.texte;
        const int n = mot.nombre.value_or(0);
        const bool facultatif = std::exchange(etoile, nom == "*");
        if (nom == "bin") {
            const QByteArray octets = mots.Prendre(n);
            if (ici.lieu == Lieu::Image)
                image.objet.octets += octets;
        } else if (ici.lieu == Lieu::Ignore || Changer_De_Lieu(nom, facultatif)) {
            return;
        } else if (a_sauter > 0) {
            --a_sauter;
        } else if (nom == "u") {
            const QString signe(QChar(char16_t(n & 0xFFFF)));
            ici.lieu == Lieu::Polices ? Nommer_Police(signe) : Ecrire(signe);
            a_sauter = ici.substituts;
        } else if (nom == "uc") {
            ici.substituts = std::clamp(n, 0, 8);
        } else if (ici.lieu == Lieu::Texte) {
            const bool oui = mot.nombre.value_or(1) != 0;
            (void)(Structurer(nom) || Orner(nom, n, oui) || Disposer(nom, n, oui) || Definir(nom, n) || Border(nom, n) || Annoncer(nom, n));
        } else {
            Decrire(nom, n);
        }
    }

    // What is marked as optional and is not known here is passed over, with all that it holds.
    bool Changer_De_Lieu(const QByteArray& nom, bool facultatif)
    {
        static const QHash<QByteArray, Lieu> lieux{{"fonttbl", Lieu::Polices}, {"colortbl", Lieu::Couleurs}, {"pict", Lieu::Image},
            {"shp", Lieu::Forme}, {"shpinst", Lieu::Forme}, {"shptxt", Lieu::Texte}, {"objclass", Lieu::Classe_Objet},
            {"objdata", Lieu::Contenu_Objet}, {"fldinst", Lieu::Champ}};
        static const QHash<QByteArray, Zone> marges{{"header", Zone::Entete}, {"headerr", Zone::Entete}, {"headerf", Zone::Premier_Entete},
            {"footer", Zone::Pied}, {"footerr", Zone::Pied}, {"footerf", Zone::Premier_Pied}};
        static const QSet<QByteArray> passes{
            "stylesheet", "info", "headerl", "footerl", "footnote", "nonshppict", "shprslt", "nonesttables", "listtable", "xe", "tc"};
        if (nom == "object")
            profondeur_objet = groupes.size();
        if (nom == "shp")
            forme = {};
        if (nom == "fldrslt" && Numeroter(std::exchange(champ, {}).simplified().split(' ').constFirst()))
            ici.lieu = Lieu::Ignore;
        else if (marges.contains(nom))
            Ouvrir_Marge(marges[nom]);
        else if (lieux.contains(nom))
            ici.lieu = lieux[nom];
        else if (passes.contains(nom) || (facultatif && nom != "shppict"))
            ici.lieu = Lieu::Ignore;
        else
            return false;
        return true;
    }

    // What such a field last showed would be wrong on every other page.
    bool Numeroter(const QByteArray& instruction)
    {
        const bool numero = zone != Zone::Corps && (instruction == "PAGE" || instruction == "NUMPAGES");
        if (numero)
            Ecrire(instruction == "PAGE" ? champ_page : champ_pages);
        return numero;
    }

    bool Annoncer(const QByteArray& nom, int n)
    {
        static const QHash<QByteArray, int Papier::*> mesures{{"paperw", &Papier::largeur}, {"paperh", &Papier::hauteur},
            {"margl", &Papier::gauche}, {"margr", &Papier::droite}, {"margt", &Papier::haut}, {"margb", &Papier::bas}};
        static const QHash<QByteArray, int> pages{{"mac", 10000}, {"pc", 437}, {"pca", 850}};
        if (nom == "deff")
            police_usuelle = n;
        else if (nom == "ansicpg" && n > 0)
            page = n;
        else if (pages.contains(nom))
            page = pages[nom];
        else if (mesures.contains(nom))
            papier.*mesures[nom] = std::abs(Longueur(n));
        else if (nom == "titlepg")
            premiere_a_part |= lettre.empty();   // of the first section
        else if (nom == "chpgn")
            Numeroter("PAGE");
        else
            return false;
        return true;
    }

    // The words of the tables of faces and colours, of pictures and of shapes.
    void Decrire(const QByteArray& nom, int n)
    {
        if (ici.lieu == Lieu::Polices) {
            if (nom == "f")
                police_decrite = n, Peser(1);
            else if (nom == "fcharset" || nom == "cpg")
                polices[police_decrite].page = nom == "cpg" ? n : Page_Du_Jeu(n);
        } else if (ici.lieu == Lieu::Couleurs) {
            const QColor avant = couleur_decrite.isValid() ? couleur_decrite : QColor(Qt::black);
            const auto part = [&](const char* mot, int sinon) { return nom == mot ? std::clamp(n, 0, 255) : sinon; };
            couleur_decrite = QColor(part("red", avant.red()), part("green", avant.green()), part("blue", avant.blue()));
        } else if (ici.lieu == Lieu::Image) {
            const std::pair<const char*, int&> mesures[]
                = {{"picw", image.points.rwidth()}, {"pich", image.points.rheight()}, {"picwgoal", image.voulue.rwidth()},
                    {"pichgoal", image.voulue.rheight()}, {"picscalex", image.echelle.rwidth()}, {"picscaley", image.echelle.rheight()}};
            for (const auto& [mot, mesure] : mesures)
                if (nom == mot)
                    mesure = n;
            if (nom == "pngblip" || nom == "jpegblip" || nom == "emfblip")
                image.objet.genre = nom;
            else if (nom == "wmetafile" || nom == "dibitmap")
                image.objet.genre = nom + QByteArray::number(std::clamp(n, 0, 8));
        } else if (ici.lieu == Lieu::Forme) {
            const std::pair<const char*, void (QRect::*)(int)> cotes[] = {
                {"shpleft", &QRect::setLeft}, {"shptop", &QRect::setTop}, {"shpright", &QRect::setRight}, {"shpbottom", &QRect::setBottom}};
            for (const auto& [mot, poser] : cotes)
                if (nom == mot)
                    (forme.*poser)(Longueur(n));
        }
    }

    // A table inside a cell becomes lines of that cell.
    bool Structurer(const QByteArray& nom)
    {
        static const QHash<QByteArray, char16_t> signes{{"tab", u'\t'}, {"nestcell", u'\t'}, {"line", QChar::LineSeparator},
            {"~", QChar::Nbsp}, {"_", u'‑'}, {"emdash", u'—'}, {"endash", u'–'}, {"lquote", u'‘'}, {"rquote", u'’'}, {"ldblquote", u'“'},
            {"rdblquote", u'”'}, {"bullet", u'•'}, {"emspace", 0x2003}, {"enspace", 0x2002}, {"zwj", 0x200D}, {"zwnj", 0x200C},
            {"ltrmark", 0x200E}, {"rtlmark", 0x200F}};
        if (signes.contains(nom))
            Ecrire(QString(QChar(signes[nom])));
        else if (nom == "par")
            Finir_Paragraphe();
        else if (nom == "cell")
            Finir_Cellule();
        else if (nom == "row")
            paragraphe.morceaux.empty() ? void() : Finir_Cellule(), Finir_Rangee();
        else if (nom == "page")
            Sauter_Page();
        else if (nom == "sect")
            Sauter_Page(), section_ouverte = true;
        else if (nom == "sbknone")
            saut &= !std::exchange(section_ouverte, false);
        else
            return false;
        return true;
    }

    bool Orner(const QByteArray& nom, int n, bool oui)
    {
        static const QSet<QByteArray> soulignes{"ul", "uld", "uldash", "uldb", "ulth", "ulw", "ulwave"};
        Caracteres& c = ici.caracteres;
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
        else if (nom == "cf")                         c.aspect.couleur = Couleur(n);
        else if (nom == "highlight" || nom == "chcbpat") c.aspect.fond = Couleur(n);
        else if (nom == "v" || nom == "deleted")      c.cache = oui;
        else if (nom == "rtlch" || nom == "ltrch")    c.de_droite = nom == "rtlch", c.autre_ecriture = !c.de_droite;
        else if (nom == "loch" || nom == "hich" || nom == "dbch") c.autre_ecriture = true;
        else return false;
        // clang-format on
        return true;
    }

    bool Disposer(const QByteArray& nom, int n, bool oui)
    {
        using enum Alignement;
        static const QHash<QByteArray, Alignement> alignements{{"ql", Gauche}, {"qc", Centre}, {"qr", Droite}, {"qj", Justifie}};
        Alinea& a = ici.alinea;
        Format& f = a.format;
        const int retrait = std::clamp(n, -largeur_ligne * 9 / 10, largeur_ligne * 9 / 10), espace = std::clamp(n, 0, hauteur_corps / 2);
        // clang-format off
        if (nom == "pard")                            a = {}, definition.cote.reset();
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
        else if (nom == "cbpat")                      f.fond = Couleur(n);
        else if (nom == "tqc")                        a.prochain_taquet = Centre;
        else if (nom == "tqr" || nom == "tqdec")      a.prochain_taquet = Droite;
        else if (nom == "tx" && f.taquets.size() < plus_de_taquets) f.taquets.push_back({Longueur(n), std::exchange(a.prochain_taquet, Gauche)});
        else return false;
        // clang-format on
        return true;
    }

    bool Definir(const QByteArray& nom, int n)
    {
        Definition& d = definition;
        // clang-format off
        if (nom == "trowd")                           d = {};
        else if (nom == "trleft")                     d.rangee.debut = Longueur(n);
        else if (nom == "trrh")                       d.rangee.hauteur = std::min(std::abs(n), hauteur_corps / 2);
        else if (nom == "trhdr")                      d.rangee.entete = true;
        else if (nom == "trqc")                       d.rangee.centree = true;
        else if (nom == "rtlrow" || nom == "ltrrow")  d.rangee.de_droite = nom == "rtlrow";
        else if (nom == "trgaph" || nom == "trpaddl") d.marge = std::clamp(n, 0, 720);
        else if (nom == "clpadr")                     d.prochaine.marge = std::clamp(n, 0, 720);
        else if (nom == "clcbpat")                    d.prochaine.fond = Couleur(n);
        else if (nom == "clvertalc")                  d.prochaine.aplomb = Cellule::Milieu;
        else if (nom == "clvertalb")                  d.prochaine.aplomb = Cellule::Dessous;
        else if (nom == "clvmrg")                     d.prochaine.prolonge = true;
        else if (nom == "clmrg")                      d.jointe = true;
        else if (nom == "cellx")                      Clore_Forme(n);
        else return false;
        // clang-format on
        return true;
    }

    void Clore_Forme(int fin)
    {
        if (definition.rangee.cellules.size() >= plus_de_cellules)
            throw Demesure();
        definition.prochaine.fin = Longueur(fin);
        definition.rangee.cellules.push_back(std::exchange(definition.prochaine, {}));
        definition.jointes.push_back(std::exchange(definition.jointe, false));
        definition.cote.reset();
    }

    // Every kind of line is drawn as a plain one.
    bool Border(const QByteArray& nom, int n)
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
        if (nom == "brdrnone" || nom == "brdrnil" || nom == "brdrtbl")
            trait = {}, definition.cote.reset();
        else if (nom == "brdrcf")
            trait.couleur = Couleur(n);
        else if (nom == "brdrw")
            trait.epaisseur = std::clamp(n, 5, 120);
        else if (trait.epaisseur == 0)
            trait.epaisseur = 10;
        return true;
    }

    Mots mots;
    Groupe ici;
    std::vector<Groupe> groupes;
    QByteArray attente;
    int a_sauter = 0;
    bool etoile = false;
    qsizetype poids = 0, signes_paragraphe = 0;

    int page = 1252, police_usuelle = 0, police_decrite = 0;
    QHash<int, Police> polices;
    QList<QColor> couleurs;
    QColor couleur_decrite;

    ImageLue image;
    QRect forme;       // the place of a picture that floats; it is set into the text
    Objet enveloppe;   // the embedded file that the next picture stands for, still in hexadecimal
    size_t profondeur_objet = 0;

    bool section_ouverte = false, premiere_a_part = false;
    QByteArray champ;               // the instruction of the last field
    Recit suspendu;                 // the body, while a header or a footer is read
    size_t profondeur_marge = 0;    // of its group
    std::map<Zone, Lettre> zones;   // those that are read to their end
};
}

Lettre Lire(const QByteArray& octets, Papier* papier)
{
    if (octets.size() > plus_gros_fichier)
        throw Erreur(Traduit("Le document est trop grand ou trop complexe"));
    const qsizetype debut = octets.left(16).indexOf("{\\rtf");   // an editor may have put a mark or a blank line first
    if (debut < 0)
        throw Erreur(Traduit("Ce n'est pas un fichier RTF"));
    Lecteur lecteur(octets.mid(debut));
    Lettre lettre = lecteur.Lire();
    if (papier)
        *papier = lecteur.papier;
    return lettre;
}
}
