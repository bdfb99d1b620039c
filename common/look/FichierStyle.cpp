#include "common/look/FichierStyle.h"

#include "platform/Fichiers.h"

#include <QImageReader>
#include <QLocale>
#include <QPainter>

namespace
{
struct Ligne
{
    FichierStyle::Drapeau drapeau;
    const char* cle;
    const char* commentaire;
};

// In the order of the file. The comments are part of the format, blanks included.
constexpr Ligne lignes[] = {
    {FichierStyle::Fond, "Pict_Back", ""},
    {FichierStyle::Peau, "Modify_Skin", ""},
    {FichierStyle::Plusieurs_Fichiers, "Multiple Files", "Utliser un seul Graphique commun Stylex ou plusieurs  fichiers style0, stylexx"},
    {FichierStyle::Couleurs, "Style0", "Couleurs des Labels"},
    {FichierStyle::Normale, "Style1", "Etiquette Séance  Ecran Normale"},
    {FichierStyle::Trait_H, "Style2", "Trait Hor Séance  Ecran"},
    {FichierStyle::Trait_V, "Style3", "Trait Ver Séance  Ecran"},
    {FichierStyle::Enfoncee, "Style4", "Etiquette Séance  Ecran Sélectionnée"},
    {FichierStyle::Rattrapage, "Style5", "Etiquette Séance  Ratrapage Ecran"},
    {FichierStyle::Trait_H_Papier, "Style6", "Trait Hor Séance  Imprimante"},
    {FichierStyle::Trait_V_Papier, "Style7", "Trait Ver Séance  Imprimante"},
    {FichierStyle::Normale_Papier, "Style8", "Etiquette Séance  Imprimante Normale"},
    {FichierStyle::Rattrapage_Papier, "Style9", "Etiquette Séance  Imprimante Ratrapage"},
    {FichierStyle::Titre, "Styley", "Titre"},
};

// Top of each swatch.
constexpr int hauts[] = {4, 20, 36, 70, 88, 104, 140, 156, 172, 236, 252, 268, 296, 312, 328, 362, 378, 394, 196, 212};
}

void FichierStyle::Lire(const QByteArray& texte, Drapeaux& drapeaux)
{
    for (const QByteArray& ligne : texte.split('\n'))
        for (const auto& [drapeau, cle, commentaire] : lignes) {
            const QByteArray debut = QByteArray(cle) + " =";
            const char valeur = ligne.startsWith(debut) && ligne.size() > debut.size() + 1 ? ligne[debut.size() + 1] : ' ';
            if (valeur >= '0' && valeur <= '9')
                drapeaux[drapeau] = valeur - '0';
        }
}

QString FichierStyle::Texte_Peau(const ReglagesPeau& peau)
{
    const auto nombre = [](double valeur) {
        QLocale locale;
        locale.setNumberOptions(QLocale::OmitGroupSeparator);
        return locale.toString(valeur, 'g', 7);
    };
    const auto mot = [](bool oui) { return oui ? QStringLiteral("True") : QStringLiteral("False"); };
    QString texte;
    for (const auto& [cle, valeur] : {std::pair("Hue", nombre(peau.Hue)), {"Saturation", nombre(peau.Saturation)},
             {"adRGB", mot(peau.adRGB)}, {"Coulorise", mot(peau.Coulorise)}, {"EnableControls", mot(peau.EnableControls)},
             {"EnableBackColor", mot(peau.EnableBackColor)}, {"Red", QString::number(peau.Red)}, {"Green", QString::number(peau.Green)},
             {"Blue", QString::number(peau.Blue)}, {"Picture", peau.Picture}})
        texte += QString::fromLatin1(cle) + " = " + valeur + "\r\n";
    return texte;
}

QByteArray FichierStyle::Texte(const Drapeaux& drapeaux, const ReglagesPeau& peau)
{
    QString texte = Texte_Peau(peau);
    for (const auto& [drapeau, cle, commentaire] : lignes)
        texte += QStringLiteral("%1 = %2%3\r\n")
                     .arg(cle)
                     .arg(drapeaux[drapeau])
                     .arg(*commentaire ? " ; " + QString::fromUtf8(commentaire) : QString());
    return Fichiers::Encoder(texte);
}

QRect FichierStyle::Place(Drapeau element)
{
    static const QRect places[] = {{4, 28, 21, 413}, {50, 16, 128, 70}, {62, 2, 109, 12}, {34, 32, 12, 39}, {50, 88, 128, 70},
        {50, 168, 128, 70}, {64, 244, 129, 12}, {34, 268, 12, 55}, {50, 262, 148, 79}, {50, 344, 148, 79}};
    return element == Titre ? QRect(16, 446, 200, 30) : element <= Rattrapage_Papier ? places[element] : QRect();
}

QRect FichierStyle::Place_Couleur(int index)
{
    return {3, hauts[index], 15, 15};
}

QImage FichierStyle::Lire_Image(const QString& chemin)
{
    QImageReader lecteur(chemin);
    lecteur.setDecideFormatFromContent(true);
    return lecteur.read();
}

QImage FichierStyle::Dessiner_Couleurs(const std::array<QRgb, 20>& couleurs)
{
    QImage image(Place(Couleurs).size(), QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter peintre(&image);
    for (size_t i = 0; i < couleurs.size(); ++i)
        peintre.fillRect(Place_Couleur(int(i)), QColor(couleurs[i]));
    return image;
}

std::array<QRgb, 20> FichierStyle::Lire_Couleurs(const QImage& image, const QPoint& coin, const std::array<QRgb, 20>& defaut)
{
    std::array<QRgb, 20> couleurs = defaut;
    for (size_t i = 0; i < couleurs.size(); ++i)
        if (const QPoint point = coin + Place_Couleur(int(i)).center(); image.valid(point))
            couleurs[i] = image.pixel(point);
    return couleurs;
}
