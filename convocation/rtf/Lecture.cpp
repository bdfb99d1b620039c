#include "convocation/rtf/Etats.h"
#include "convocation/rtf/Mots.h"
#include "convocation/rtf/Rtf.h"
#include "platform/Traduction.h"
#include "platform/Twips.h"

#include <QHash>
#include <QSet>

#include <map>

namespace Convocation::Rtf
{
namespace
{
// Far beyond any letter, and small enough to be laid out in a moment.
constexpr size_t plus_de_groupes = 1000;
constexpr qsizetype plus_de_signes = 500'000, plus_long_paragraphe = 20'000;
constexpr int poids_paragraphe = 25, poids_objet = 1000;   // in signs
constexpr int cellule_etroite = 60, cellule_usuelle = Twips::par_pouce;

bool Est_De_Droite(QChar signe)
{
    return signe.direction() == QChar::DirAL || signe.direction() == QChar::DirR;
}

// Word processors show text without a colour in white on a dark ground. One of them stores no colour with Arabic text.
void Eclaircir(Cellule& cellule)
{
    constexpr int sombre = 70;   // the usual dark red still is
    for (Paragraphe& paragraphe : cellule.paragraphes) {
        const QColor dessous = paragraphe.format.fond.isValid() ? paragraphe.format.fond : cellule.fond;
        const auto eclaircir = [&](Aspect& aspect) {
            const QColor fond = aspect.fond.isValid() ? aspect.fond : dessous;
            if (!aspect.couleur.isValid() && fond.isValid() && qGray(fond.rgb()) < sombre)
                aspect.couleur = Qt::white;
        };
        eclaircir(paragraphe.marque);
        for (Morceau& morceau : paragraphe.morceaux)
            eclaircir(morceau.aspect);
    }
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
        case Lieu::Texte: return Ecrire(tables.Decoder_Texte(ici.caracteres, octets));
        case Lieu::Polices: return tables.Nommer_Police(tables.Decoder_Nom(octets));
        case Lieu::Couleurs: Peser(octets.count(';')); return tables.Noter_Couleurs(octets.count(';'));
        case Lieu::Image: image.chiffres += octets; return;
        case Lieu::Classe_Objet: enveloppe.classe += octets; return;
        case Lieu::Contenu_Objet: enveloppe.contenu += octets; return;
        case Lieu::Champ: champ += octets; return;
        case Lieu::Forme:
        case Lieu::Ignore: return;
        }
    }

    void Ecrire(QString texte)
    {
        if (ici.lieu != Lieu::Texte || ici.caracteres.cache)
            return;
        Peser(texte.size());
        if ((signes_paragraphe += texte.size()) > plus_long_paragraphe)
            throw Demesure();
        Aspect aspect = tables.Aspect_De(ici.caracteres, ici.caracteres.de_droite || std::ranges::any_of(texte, Est_De_Droite));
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
        lue.objet.taille = groupes.back().lieu == Lieu::Forme && !forme.isEmpty() ? forme.size() : lue.Taille();
        lue.objet.classe = enveloppe.classe.trimmed();
        lue.objet.contenu = QByteArray::fromHex(std::exchange(enveloppe, {}).contenu);
        paragraphe.morceaux.push_back({QString(QChar::ObjectReplacementCharacter), tables.Aspect_De(ici.caracteres, false),
            std::make_shared<const Objet>(std::move(lue.objet))});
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
        clos.marque = clos.morceaux.empty() ? tables.Aspect_De(ici.caracteres, clos.format.de_droite) : clos.morceaux.back().aspect;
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
            Eclaircir(faite);
            Peser(i < cellules.size() ? 0 : poids_paragraphe);
            if (i > 0 && i < formes.size() && definition.jointes[i])
                rangee.cellules.back().fin = faite.fin;
            else
                rangee.cellules.push_back(std::move(faite));
        }
        cellules.clear();
        lettre.emplace_back(std::move(rangee));
    }

    // Text behind the last cell is one more cell.
    void Clore_Rangee()
    {
        if (!paragraphe.morceaux.empty())
            Finir_Cellule();
        Finir_Rangee();
    }

    void Sauter_Page()
    {
        if (!paragraphe.morceaux.empty())
            Finir_Paragraphe();
        saut = true;
    }

    // It begins a page, unless it says otherwise.
    void Ouvrir_Section()
    {
        Sauter_Page();
        section_ouverte = true;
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
            if (ici.lieu == Lieu::Polices)
                tables.Nommer_Police(signe);
            else
                Ecrire(signe);
            a_sauter = ici.substituts;
        } else if (nom == "uc") {
            ici.substituts = std::clamp(n, 0, 8);
        } else if (ici.lieu == Lieu::Texte) {
            Suivre(nom, n, mot.nombre.value_or(1) != 0);
        } else {
            Decrire(nom, n);
        }
    }

    // A command in the text. One that nobody knows is passed over.
    void Suivre(const QByteArray& nom, int n, bool oui)
    {
        if (nom == "pard")
            definition.cote.reset();
        if (Structurer(nom) || Orner(ici.caracteres, nom, n, oui, tables) || Disposer(ici.alinea, nom, n, oui, tables))
            return;
        if (!Definir(definition, nom, n, tables) && !Border(definition, nom, n, tables))
            Annoncer(nom, n);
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

    // What holds for the whole document.
    void Annoncer(const QByteArray& nom, int n)
    {
        static const QHash<QByteArray, int Papier::*> mesures{{"paperw", &Papier::largeur}, {"paperh", &Papier::hauteur},
            {"margl", &Papier::gauche}, {"margr", &Papier::droite}, {"margt", &Papier::haut}, {"margb", &Papier::bas}};
        static const QHash<QByteArray, int> pages{{"mac", 10000}, {"pc", 437}, {"pca", 850}};
        if (nom == "deff")
            tables.police_usuelle = n;
        else if (nom == "ansicpg" && n > 0)
            tables.page = n;
        else if (pages.contains(nom))
            tables.page = pages[nom];
        else if (mesures.contains(nom))
            papier.*mesures[nom] = std::abs(Longueur(n));
        else if (nom == "titlepg")
            premiere_a_part |= lettre.empty();   // of the first section
        else if (nom == "chpgn")
            Numeroter("PAGE");
    }

    // The words of the tables of faces and colours, of pictures and of shapes.
    void Decrire(const QByteArray& nom, int n)
    {
        if (ici.lieu == Lieu::Polices) {
            Peser(nom == "f" ? 1 : 0);
            tables.Decrire_Police(nom, n);
        } else if (ici.lieu == Lieu::Couleurs) {
            tables.Decrire_Couleur(nom, n);
        } else if (ici.lieu == Lieu::Image) {
            image.Decrire(nom, n);
        } else if (ici.lieu == Lieu::Forme) {
            Placer_Forme(forme, nom, n);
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
            Clore_Rangee();
        else if (nom == "page")
            Sauter_Page();
        else if (nom == "sect")
            Ouvrir_Section();
        else if (nom == "sbknone")
            saut &= !std::exchange(section_ouverte, false);
        else
            return false;
        return true;
    }

    Mots mots;
    Groupe ici;
    std::vector<Groupe> groupes;
    QByteArray attente;    // bytes that are not decoded yet
    int a_sauter = 0;      // of the substitutes of a Unicode character
    bool etoile = false;   // the command before was \*: the next one is optional
    qsizetype poids = 0, signes_paragraphe = 0;

    Tables tables;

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
        throw Demesure();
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
