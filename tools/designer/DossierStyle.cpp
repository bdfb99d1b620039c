#include "tools/designer/DossierStyle.h"

#include "common/look/StyleSeance.h"
#include "platform/EcritureSure.h"
#include "platform/Fichiers.h"
#include "skin/ImageSkin.h"
#include "tools/designer/GIF.h"

#include <QBuffer>
#include <QDir>

using namespace FichierStyle;

namespace Createur
{
namespace
{
const QString fin_style = QStringLiteral(".qzv"), fin_image = QStringLiteral(".bmp"), suites = QStringLiteral("0123456789xy");

QByteArray En_Bmp(const QImage& image)
{
    QByteArray contenu;
    QBuffer tampon(&contenu);
    image.save(&tampon, "BMP");
    return contenu;
}
}

DossierStyle::DossierStyle(const QString& nom) : Nom_Style(QString(nom).replace('\\', '/').section('/', -1))
{
    if (Nom_Style.endsWith(fin_style, Qt::CaseInsensitive))
        Nom_Style.chop(fin_style.size());
}

bool DossierStyle::Sans_Nom() const
{
    return Nom_Style.trimmed().isEmpty() || Nom_Style.compare(sans_nom, Qt::CaseInsensitive) == 0;
}

bool DossierStyle::Existe() const
{
    return Fichiers::Existe(Chemin(fin_style));
}

QString DossierStyle::Dossier()
{
    return Fichiers::Situer("Styles");
}

QString DossierStyle::Chemin(const QString& fin) const
{
    const QString present = Fichiers::Trouver_Dans(Dossier(), Nom_Style + fin);
    return present.isEmpty() ? Dossier() + '/' + Nom_Style + fin : present;
}

QImage DossierStyle::Lire_Image(const QString& suite) const
{
    return FichierStyle::Lire_Image(Chemin(suite + fin_image));
}

void DossierStyle::Lire_Options_Style(Dessin& dessin) const
{
    Drapeaux drapeaux{};
    drapeaux[Plusieurs_Fichiers] = dessin.Plusieurs_Fichiers;
    drapeaux[Peau] = dessin.Modif;
    drapeaux[Fond] = 1;
    try {
        Lire(Fichiers::Lire(Chemin(fin_style)), drapeaux);
        dessin.peau.Lire(Chemin(fin_style));
        dessin.image_peau = {};
        if (!dessin.peau.Picture.isEmpty())
            dessin.image_peau = ImageSkin::Lire(dessin.peau.Picture);
    } catch (const Erreur&) {
        // A new style has no file yet; of a damaged one holds what could be read.
    }
    dessin.Plusieurs_Fichiers = drapeaux[Plusieurs_Fichiers] == 1;
    dessin.Modif = drapeaux[Peau];
    dessin.fond = drapeaux[Fond] ? Lire_Image({}) : QImage();
}

void DossierStyle::Charger_Style(Dessin& dessin) const
{
    Lire_Options_Style(dessin);
    const QImage commune = Lire_Image("x");
    dessin.couleurs = Lire_Couleurs(commune, Place(Couleurs).topLeft(), Dessin::Couleurs_Defaut());
    dessin.couleurs = Lire_Couleurs(Lire_Image("0"), {}, dessin.couleurs);
    if (!commune.isNull())
        dessin.Transp = commune.hasAlphaChannel();
    for (const Element element : elements) {
        // As the timetable window takes them
        const bool decoupee = !dessin.Plusieurs_Fichiers && !commune.isNull();
        const QImage image = decoupee ? commune.copy(Place(element)) : Lire_Image(QString::number(element));
        if (!image.isNull())
            dessin[element].image = dessin[element].chargee = StyleSeance::Detourer(image);
    }
    if (const QImage titre = Lire_Image("y"); !titre.isNull())
        dessin.titre = StyleSeance::Detourer(titre);
    dessin.ecran.motif = dessin.papier.motif = Hachure::Sans;   // a saved hatch is part of its picture
}

QString DossierStyle::Fichier_Pris(const Dessin& dessin) const
{
    const auto existe = [](const QString& nom, const QString& fin) { return !Fichiers::Trouver_Dans(Dossier(), nom + fin).isEmpty(); };
    for (const QChar suite : suites)
        if (existe(Nom_Style + suite, fin_style) && existe(Nom_Style + suite, fin_image) && !existe(Nom_Style, fin_style))
            return Nom_Style + suite + fin_image;
    const bool image_voisine = suites.contains(Nom_Style.right(1), Qt::CaseInsensitive) && existe(Nom_Style.chopped(1), fin_style);
    const bool peau_livree = Nom_Style.compare("Skin", Qt::CaseInsensitive) == 0;
    return !dessin.fond.isNull() && (image_voisine || peau_livree) ? Nom_Style + fin_image : QString();
}

QString DossierStyle::Construire_Texte_Style(const Dessin& dessin)
{
    Drapeaux drapeaux;
    drapeaux.fill(1);
    drapeaux[Fond] = !dessin.fond.isNull();
    drapeaux[Peau] = dessin.Modif;
    drapeaux[Plusieurs_Fichiers] = dessin.Plusieurs_Fichiers;
    return Fichiers::Decoder(Texte(drapeaux, dessin.peau)).remove('\r').chopped(1);
}

void DossierStyle::Enregistrer_Style(const Dessin& dessin, const QString& texte) const
{
    const QRgb cle = dessin.Cle();
    const auto coder = [&](const QImage& plate) { return dessin.Transp ? GIF::SaveGIF(plate, cle) : En_Bmp(plate); };
    std::map<QString, QByteArray> fichiers;
    for (const Element element : elements)
        if (dessin[element].cochee)
            fichiers[Chemin(QString::number(element) + fin_image)] = coder(Dessin::Aplatir(dessin.Image(element), cle));
    fichiers[Chemin('x' + fin_image)] = coder(dessin.Image_Commune(cle));
    fichiers[Chemin('0' + fin_image)] = En_Bmp(Dessiner_Couleurs(dessin.couleurs));
    if (!dessin.titre.isNull())
        fichiers[Chemin('y' + fin_image)] = En_Bmp(Dessin::Aplatir(dessin.titre, cle));
    if (!dessin.fond.isNull())
        fichiers[Chemin(fin_image)] = En_Bmp(dessin.fond);
    fichiers[Chemin(fin_style)] = Fichiers::Encoder(QString(texte + '\n').replace("\n", "\r\n"));
    QDir().mkpath(Dossier());
    EcritureSure::Ecrire_Ensemble(fichiers);
}

bool DossierStyle::Est_Enregistre(Element element) const
{
    return QFile::exists(Chemin(QString::number(element) + fin_image));
}

void DossierStyle::Supprimer_Fichier(Element element) const
{
    QFile::remove(Chemin(QString::number(element) + fin_image));
}

QStringList DossierStyle::Essentiels() const
{
    return {Chemin(fin_style), Chemin('x' + fin_image)};
}

QStringList DossierStyle::Images() const
{
    QStringList images;
    for (const QChar suite : suites.chopped(1))
        if (const QString image = Chemin(suite + fin_image); QFile::exists(image))
            images << image;
    return images;
}
}
