#include "convocation/rtf/Rtf.h"

#include <QRegularExpression>

namespace Convocation::Rtf
{
namespace
{
QByteArray Mot(const char* nom, qsizetype nombre)
{
    return '\\' + QByteArray(nom) + QByteArray::number(nombre);
}

QByteArray Si(bool condition, const QByteArray& mots)
{
    return condition ? mots : QByteArray();
}

QByteArray Sauf_Zero(const char* nom, int nombre)
{
    return Si(nombre != 0, Mot(nom, nombre));
}

// The file is plain ASCII, whatever the text.
QByteArray Coder(const QString& texte)
{
    QByteArray code;
    for (const QChar signe : texte) {
        const char16_t numero = signe.unicode();
        if (numero == '\\' || numero == '{' || numero == '}')
            code += '\\' + QByteArray(1, char(numero));
        else if (numero == '\t')
            code += "\\tab ";
        else if (numero == QChar::LineSeparator || numero == '\n')
            code += "\\line ";
        else if (numero >= ' ' && numero < 127)
            code += char(numero);
        else if (numero >= 0xA0 && numero <= 0xFF)
            code += "\\'" + QByteArray::number(numero, 16);
        else if (numero > 0xFF)
            code += Mot("u", qint16(numero)) + "\\'3f";
    }
    return code;
}

QByteArray Chiffres(const QByteArray& octets)
{
    QByteArray lignes;
    for (qsizetype debut = 0; debut < octets.size(); debut += 64)
        lignes += "\r\n" + octets.mid(debut, 64).toHex();
    return lignes;
}

QByteArray Coder(const Objet& objet)
{
    const QSize points = objet.taille / objet.Twips_Par_Point();
    const QByteArray image = "{\\pict\\" + objet.genre + Mot("picw", points.width()) + Mot("pich", points.height())
        + Mot("picwgoal", objet.taille.width()) + Mot("pichgoal", objet.taille.height()) + Chiffres(objet.octets) + '}';
    if (objet.contenu.isEmpty())
        return image;
    return "{\\object\\objemb" + Mot("objw", objet.taille.width()) + Mot("objh", objet.taille.height()) + "{\\*\\objclass "
        + Coder(QString::fromLatin1(objet.classe)) + "}{\\*\\objdata" + Chiffres(objet.contenu) + "}{\\result" + image + "}}";
}

class Ecrivain
{
public:
    QByteArray Ecrire(const Lettre& lettre, const Papier& papier)
    {
        // A file has one word for a first page that differs, at its head and at its foot alike.
        const bool premiere_a_part = std::ranges::any_of(
            lettre, [](const Bloc& bloc) { return Zone_De(bloc) == Zone::Premier_Entete || Zone_De(bloc) == Zone::Premier_Pied; });
        corps = "\\sectd" + Si(premiere_a_part, "\\titlepg") + "\r\n";
        for (const auto& [mot, premiere, autres] :
            {std::tuple{"{\\header", Zone::Premier_Entete, Zone::Entete}, {"{\\footer", Zone::Premier_Pied, Zone::Pied}}) {
            const Lettre usuelle = Extraire_Zone(lettre, autres), a_part = Extraire_Zone(lettre, premiere);
            Ecrire_Marge(mot, usuelle);
            if (premiere_a_part)
                Ecrire_Marge(mot + QByteArray("f"), a_part.empty() ? usuelle : a_part);
        }
        Ecrire(Extraire_Zone(lettre, Zone::Corps));
        return "{\\rtf1\\ansi\\ansicpg1252\\deff0\\stshfdbch0\\uc1\r\n" + Tables() + Mot("paperw", papier.largeur)
            + Mot("paperh", papier.hauteur) + Si(papier.largeur > papier.hauteur, "\\landscape") + Mot("margl", papier.gauche)
            + Mot("margr", papier.droite) + Mot("margt", papier.haut) + Mot("margb", papier.bas) + "\r\n" + corps + "}\r\n";
    }

private:
    void Ecrire(const Lettre& blocs)
    {
        for (size_t i = 0; i < blocs.size(); ++i) {
            if (const auto* rangee = std::get_if<Rangee>(&blocs[i]))
                Ecrire(*rangee, i + 1 < blocs.size() ? std::get_if<Rangee>(&blocs[i + 1]) : nullptr);
            else
                Ecrire(std::get<Paragraphe>(blocs[i]), false, "\\par");
        }
    }

    void Ecrire_Marge(const QByteArray& debut, const Lettre& blocs)
    {
        if (blocs.empty())
            return;
        const QByteArray avant = std::exchange(corps, {});
        Ecrire(blocs);
        corps.replace(Coder(champ_page), "{\\field{\\*\\fldinst PAGE}{\\fldrslt 1}}");
        corps.replace(Coder(champ_pages), "{\\field{\\*\\fldinst NUMPAGES}{\\fldrslt 1}}");
        corps = avant + debut + corps + "}\r\n";
    }

    template <typename T>
    static qsizetype Rang(QList<T>& connus, const T& valeur)
    {
        if (!connus.contains(valeur))
            connus << valeur;
        return connus.indexOf(valeur);
    }

    QByteArray Couleur(const char* nom, const QColor& couleur)
    {
        return couleur.isValid() ? Mot(nom, 1 + Rang(couleurs, couleur.rgb())) : QByteArray();
    }

    QByteArray Tables() const
    {
        QByteArray tables = "{\\fonttbl";
        for (qsizetype rang = 0; const QString& police : polices)
            tables += '{' + Mot("f", rang++) + "\\fnil" + Mot("fcharset", police == "Wingdings" ? 2 : 0) + ' '
                + Coder(QString(police).remove(';')) + ";}";
        tables += "}\r\n{\\colortbl;";
        for (const QRgb couleur : couleurs)
            tables += Mot("red", qRed(couleur)) + Mot("green", qGreen(couleur)) + Mot("blue", qBlue(couleur)) + ';';
        return tables + "}\r\n";
    }

    // Word processors keep a face, a size and a weight for each direction; the direction named last is that of the text.
    QByteArray Orner(const Aspect& a, bool de_droite)
    {
        const qsizetype police = Rang(polices, a.police);
        const QByteArray latin = "\\ltrch" + Mot("f", police) + Mot("fs", a.demi_points) + Si(a.gras, "\\b") + Si(a.italique, "\\i");
        const QByteArray arabe = "\\rtlch" + Mot("af", police) + Mot("afs", a.demi_points) + Si(a.gras, "\\ab") + Si(a.italique, "\\ai");
        return (de_droite ? latin + arabe : arabe + latin) + Si(a.souligne, "\\ul") + Si(a.barre, "\\strike")
            + Si(a.niveau == Aspect::Exposant, "\\super") + Si(a.niveau == Aspect::Indice, "\\sub") + Couleur("cf", a.couleur)
            + Couleur("chcbpat", a.fond);
    }

    void Ecrire(const Morceau& morceau)
    {
        if (morceau.objet) {
            corps += Coder(*morceau.objet);
            return;
        }
        const auto ecrire = [&](const QString& texte, const Aspect& aspect, bool de_droite) {
            if (!texte.isEmpty())
                corps += '{' + Orner(aspect, de_droite) + ' ' + Coder(texte) + '}';
        };
        static const QRegularExpression a_part(R"(\x{2752}|[\p{Arabic}\p{Hebrew}][^\p{Latin}\x{2752}\[]*)");
        qsizetype apres = 0;
        for (const QRegularExpressionMatch& trouve : a_part.globalMatch(morceau.texte)) {
            ecrire(morceau.texte.mid(apres, trouve.capturedStart() - apres), morceau.aspect, false);
            apres = trouve.capturedEnd();
            Aspect dessin = morceau.aspect;
            dessin.police = "Wingdings";
            if (trouve.captured() == case_vide)
                ecrire("r", dessin, false);
            else
                ecrire(trouve.captured(), morceau.aspect, true);
        }
        ecrire(morceau.texte.mid(apres), morceau.aspect, false);
    }

    void Ecrire(const Paragraphe& paragraphe, bool en_table, const char* fin)
    {
        constexpr const char* alignements[] = {"\\ql", "\\qc", "\\qr", "\\qj"};
        constexpr const char* taquets[] = {"", "\\tqc", "\\tqr", ""};
        const Format& f = paragraphe.format;
        corps += "\\pard\\plain" + Si(en_table, "\\intbl") + (f.de_droite ? "\\rtlpar" : "\\ltrpar") + alignements[int(f.alignement)]
            + Si(f.saut, "\\pagebb") + Sauf_Zero("li", f.gauche) + Sauf_Zero("ri", f.droite) + Sauf_Zero("fi", f.alinea)
            + Sauf_Zero("sb", f.avant) + Sauf_Zero("sa", f.apres)
            + Si(f.interligne, Mot("sl", f.interligne) + Mot("slmult", f.interligne > 0)) + Couleur("cbpat", f.fond);
        for (const Taquet& taquet : f.taquets)
            corps += taquets[int(taquet.alignement)] + Mot("tx", taquet.position);
        for (const Morceau& morceau : paragraphe.morceaux)
            Ecrire(morceau);
        corps += Orner(paragraphe.marque, false) + fin + "\r\n";
    }

    void Ecrire(const Rangee& rangee, const Rangee* suivante)
    {
        constexpr const char* cotes[] = {"\\clbrdrt", "\\clbrdrl", "\\clbrdrb", "\\clbrdrr"};
        constexpr const char* aplombs[] = {"", "\\clvertalc", "\\clvertalb"};
        corps += QByteArray(rangee.de_droite ? "\\trowd\\rtlrow" : "\\trowd\\ltrrow") + Mot("trgaph", rangee.cellules.front().marge)
            + Mot("trleft", rangee.debut) + Sauf_Zero("trrh", rangee.hauteur) + Si(rangee.centree, "\\trqc") + Si(rangee.entete, "\\trhdr")
            + "\r\n";
        for (const Cellule& cellule : rangee.cellules) {
            const auto la_prolonge = [&](const Cellule& dessous) { return dessous.prolonge && dessous.fin == cellule.fin; };
            corps += cellule.prolonge ? "\\clvmrg" : Si(suivante && std::ranges::any_of(suivante->cellules, la_prolonge), "\\clvmgf");
            corps += aplombs[cellule.aplomb];
            for (size_t cote = 0; cote < cellule.traits.size(); ++cote)
                if (const Trait& trait = cellule.traits[cote]; trait.epaisseur > 0)
                    corps += cotes[cote] + QByteArray("\\brdrs") + Mot("brdrw", trait.epaisseur) + Couleur("brdrcf", trait.couleur);
            corps += Couleur("clcbpat", cellule.fond) + Mot("cellx", cellule.fin) + "\r\n";
        }
        for (const Cellule& cellule : rangee.cellules)
            for (const Paragraphe& paragraphe : cellule.paragraphes)
                Ecrire(paragraphe, true, &paragraphe == &cellule.paragraphes.back() ? "\\cell" : "\\par");
        corps += "\\row\r\n";
    }

    QByteArray corps;
    QStringList polices{Aspect().police};
    QList<QRgb> couleurs;
};
}

QByteArray Ecrire(const Lettre& lettre, const Papier& papier)
{
    return Ecrivain().Ecrire(lettre, papier);
}
}
