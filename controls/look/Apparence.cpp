#include "controls/look/Apparence.h"

#include "common/run/Frappe.h"
#include "controls/look/DessinControles.h"

#include <QApplication>
#include <QDialog>
#include <QLabel>
#include <QLibraryInfo>
#include <QLocale>
#include <QPainter>
#include <QScreen>
#include <QTranslator>

namespace
{
QPalette Palette(bool gris = false)
{
    const auto tous = [](QPalette& palette, QPalette::ColorRole role, QRgb normal, QRgb eteint) {
        palette.setColor(QPalette::Active, role, QColor(normal));
        palette.setColor(QPalette::Inactive, role, QColor(normal));
        palette.setColor(QPalette::Disabled, role, QColor(eteint));
    };
    using namespace Couleurs;
    const QRgb blanc = 0xffffffff;
    const QRgb toile = gris ? Gris_Absences : Toile, surface = gris ? Gris_Absences : Surface;
    const QRgb doux = gris ? Doux_Absences : Doux, eteint = gris ? 0xff56606B : Eteint;
    QPalette p;
    tous(p, QPalette::Window, toile, toile);
    tous(p, QPalette::WindowText, Encre, eteint);
    tous(p, QPalette::Base, blanc, Champ_Eteint);
    tous(p, QPalette::AlternateBase, Surface, Champ_Eteint);
    tous(p, QPalette::Text, Encre, Eteint);
    tous(p, QPalette::PlaceholderText, Eteint, Eteint);
    tous(p, QPalette::Button, blanc, blanc);
    tous(p, QPalette::ButtonText, Encre, 0xff8A95A3);
    tous(p, QPalette::BrightText, blanc, blanc);
    tous(p, QPalette::Light, blanc, blanc);
    tous(p, Apparence::Role_Surface, surface, surface);
    tous(p, Apparence::Role_Filet, gris ? 0xff8E959D : Filet, gris ? 0xff8E959D : Filet);
    tous(p, Apparence::Role_Bord, gris ? Eteint : Bord, Filet);
    tous(p, Apparence::Role_Doux, doux, eteint);
    tous(p, Apparence::Role_Marine, Marine, eteint);
    tous(p, QPalette::LinkVisited, Marine, eteint);
    tous(p, QPalette::Highlight, Marine, Signe_Eteint);
    tous(p, QPalette::HighlightedText, blanc, blanc);
    tous(p, QPalette::ToolTipBase, Encre, Encre);
    tous(p, QPalette::ToolTipText, blanc, blanc);
    return p;
}

// The texts of standard buttons and dialogs. In Arabic Qt has other words for "OK" and "Annuler" than our own dialogs.
class TraducteurQt : public QTranslator
{
public:
    QString translate(const char* contexte, const char* texte, const char* precision, int nombre) const override
    {
        static const QHash<QByteArray, QString> arabe = {{"OK", "موافق"}, {"Cancel", "إلغاء"}};
        if (qstrcmp(contexte, "QPlatformTheme") == 0 && QLocale().language() == QLocale::Arabic && arabe.contains(texte))
            return arabe[texte];
        return QTranslator::translate(contexte, texte, precision, nombre);
    }
};

void Traduire_Qt(QApplication& application, const QString& code)
{
    static TraducteurQt traducteur;
    application.removeTranslator(&traducteur);
    if (traducteur.load("qtbase_" + code, QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
        application.installTranslator(&traducteur);
}
}

void Appliquer_Apparence(QApplication& application, Langue langue)
{
    // Tunisian Arabic writes Latin digits and the month names in use here.
    QLocale locale = ParLangue(QLocale(QLocale::French, QLocale::France), QLocale(QLocale::Arabic, QLocale::Tunisia),
        QLocale(QLocale::English, QLocale::UnitedKingdom))[langue];
    locale.setNumberOptions(QLocale::OmitGroupSeparator);
    QLocale::setDefault(locale);
    Traduire_Qt(application, locale.name().left(2));

    application.setKeyboardInputInterval(Frappe::arret);
    if (!qobject_cast<DessinControles*>(application.style()))
        application.setStyle(new DessinControles);
    application.setPalette(Palette());
    application.setFont(Apparence::Police(langue == Langue::Arabe ? 13 : 12));
    application.setLayoutDirection(langue == Langue::Arabe ? Qt::RightToLeft : Qt::LeftToRight);
}

QPixmap Apparence::Pastille(QRgb couleur)
{
    QPixmap image(16, 12);
    image.fill(Qt::transparent);
    QPainter peintre(&image);
    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.setPen(QColor(Couleurs::Encre));
    peintre.setBrush(QColor(couleur));
    peintre.drawEllipse(QRectF(1.5, 1.5, 13, 9));
    return image;
}

QFont Apparence::Police(int pixels, QFont::Weight graisse)
{
    QFont police;
    police.setFamilies({"Inter", "Noto Sans Arabic UI"});
    police.setPixelSize(pixels);
    police.setWeight(graisse);
    return police;
}

QFont Apparence::Police_Arabe(int points)
{
    return Police(qRound(points * 96 / 72.0), QFont::Bold);
}

void Apparence::Colorer(QWidget* controle, QPalette::ColorRole role, const QColor& couleur)
{
    QPalette palette = controle->palette();
    palette.setColor(role, couleur);
    controle->setPalette(palette);
}

void Apparence::Fond_Gris(QWidget* partie, bool gris)
{
    QPalette palette = Palette(gris);
    if (!gris && qobject_cast<QDialog*>(partie))
        palette.setColor(QPalette::Window, Couleurs::Surface);
    partie->setPalette(palette);
}

void Apparence::Placer(QWidget* fenetre, const QPoint& ecran)
{
    constexpr int barre = 32;   // the title bar, which the window manager adds
    const QScreen* affichage = QGuiApplication::screenAt(ecran);
    const QRect place = (affichage ? affichage : QGuiApplication::primaryScreen())->availableGeometry();
    const QSize taille = fenetre->size().expandedTo(fenetre->sizeHint()) + QSize(0, barre);
    fenetre->move(qMax(place.left(), qMin(ecran.x(), place.right() - taille.width())),
        qMax(place.top(), qMin(ecran.y(), place.bottom() - taille.height())));
}

void Apparence::Hauteur_Champs(QWidget* partie, int pixels)
{
    partie->setProperty(DessinControles::hauteur_champs, pixels);
}

QLabel* Apparence::Etiquette(const QString& nom, const QString& texte, QWidget* champ)
{
    auto* etiquette = new QLabel(texte);
    etiquette->setObjectName(nom);
    etiquette->setForegroundRole(Role_Doux);
    etiquette->setAlignment(Qt::AlignTrailing | Qt::AlignVCenter);
    etiquette->setBuddy(champ);
    return etiquette;
}

QLabel* Apparence::Titre(const QString& nom, const QString& texte)
{
    auto* titre = new QLabel(texte);
    titre->setObjectName(nom);
    titre->setForegroundRole(Role_Marine);
    QFont gras = titre->font();
    gras.setBold(true);
    titre->setFont(gras);
    return titre;
}
