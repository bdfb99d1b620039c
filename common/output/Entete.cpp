#include "common/output/Entete.h"

#include "common/run/Cles.h"
#include "common/school/Etablissement.h"
#include "platform/Fichiers.h"
#include "platform/Twips.h"

#include <QImageReader>

namespace
{
constexpr QSize plus_grande_image(800, 280);   // 400 dots an inch at the height of a heading

QString Ou(const QString& texte, const QString& sinon)
{
    return texte.trimmed().isEmpty() ? sinon : texte;
}
}

Logo Logo::Charger(const QString& nom_base)
{
    const QString mot = nom_base.mid(3);
    for (const QString& nom : QStringList{mot + ".bmp", mot + ".jpg", mot + ".gif", "logo.jpg", "logo.gif", "logo.bmp"}) {
        const QString chemin = Fichiers::Trouver(nom);
        if (chemin.isEmpty())
            continue;
        QImageReader lecteur(chemin);
        lecteur.setDecideFormatFromContent(true);   // people rename a picture to make it the logo
        lecteur.setAutoTransform(true);
        QImage image = lecteur.read();
        if (image.isNull())
            continue;
        QSize taille = image.size() * Twips::par_pixel;
        if (taille.height() > cadre.height())
            taille.scale(taille.width(), cadre.height(), Qt::KeepAspectRatio);
        if (image.size().boundedTo(plus_grande_image) != image.size())
            image = image.scaled(plus_grande_image, Qt::KeepAspectRatio, Qt::SmoothTransformation);
        return {image, taille};
    }
    return {};
}

QRect Logo::Dans(const QRect& place, Qt::Alignment alignement) const
{
    if (!Existe())
        return {};
    const QSize montree = taille.scaled(taille.boundedTo(place.size()), Qt::KeepAspectRatio), libre = place.size() - montree;
    const int x = alignement & Qt::AlignLeft ? 0 : alignement & Qt::AlignRight ? libre.width() : libre.width() / 2;
    const int y = alignement & Qt::AlignTop ? 0 : alignement & Qt::AlignBottom ? libre.height() : libre.height() / 2;
    return {place.topLeft() + QPoint(x, y), montree};
}

Entete Entete::Lire(const Contexte& contexte, Langue langue)
{
    const ::Etablissement& ecole = contexte.etablissement;
    const bool arabe = langue == Langue::Arabe;
    return {
        .Ministere = Texte_Ministere(contexte, langue),
        .Universite = arabe ? Ou(ecole.Universite_Ar, ecole.Universite) : Ou(ecole.Universite, ecole.Universite_Ar),
        .Etablissement = ecole.Nom_Montre(arabe),
        .Direction_Etudes = contexte.reglages.Lire(Cles::Titre(Cles::Direc_Etudes, langue)),
        .Annee = Texte_Annee(contexte, langue),
        .logo = Logo::Charger(contexte.Nom_Base),
    };
}

QString Entete::Texte_Ministere(const Contexte& contexte, Langue langue)
{
    const Cles::Texte& cle = langue == Langue::Arabe ? Cles::Ministere_Ar : Cles::Ministere;
    const QString ministere = contexte.reglages.Lire(cle);
    return contexte.etablissement.Est_Superieur() || ministere != QString::fromUtf16(cle.defaut) ? ministere : QString();
}

QString Entete::Texte_Annee(const Contexte& contexte, Langue langue)
{
    constexpr ParLangue scolaire(u"Année Scolaire", u"السنة الدراسية", u"School year");
    const QString legende = contexte.etablissement.Est_Superieur() ? contexte.reglages.Lire(Cles::Titre(Cles::Annee_Univ, langue))
                                                                   : QString::fromUtf16(scolaire[langue]);
    // After Arabic letters the two years would change places: a left-to-right mark holds them together.
    constexpr ParLangue deux_points(u" : ", u" : \u200E", u": ");
    return legende + QString::fromUtf16(deux_points[langue]) + contexte.etablissement.Annee_Universitaire();
}
