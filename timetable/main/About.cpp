#include "timetable/main/About.h"

#include "common/school/Etablissement.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Traduction.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QGroupBox>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QLabel>
#include <QPainter>
#include <QTextEdit>
#include <QScreen>
#include <QVBoxLayout>

namespace
{
constexpr int pas_ms = 400, pas_opacite = 10;

QLabel* Texte(const QString& nom, const QString& texte, int pixels, QRgb couleur)
{
    auto* ligne = new QLabel(texte);
    ligne->setObjectName(nom);
    ligne->setFont(Apparence::Police(pixels, QFont::Bold));
    ligne->setAttribute(Qt::WA_TransparentForMouseEvents);
    Apparence::Colorer(ligne, QPalette::WindowText, couleur);
    return ligne;
}

// The file is plain text: a paragraph begins with its heading, and a tab stands between a key and what it does.
QString Mettre_En_Page(const QString& texte)
{
    const QString sens = QGuiApplication::isRightToLeft() ? "rtl" : "ltr", marine = QColor(Couleurs::Marine).name();
    QString page;
    bool titre = true;
    for (const QString& ligne : texte.toHtmlEscaped().remove('\r').split('\n')) {
        if (ligne.contains('\t')) {
            const QString touche = QStringLiteral("<td width=200><p dir=%1><b>%2</b></td>").arg(sens, ligne.section('\t', 0, 0));
            const QString effet = QStringLiteral("<td><p dir=%1>%2</td>").arg(sens, ligne.section('\t', 1));
            page += "<table width=100%><tr>" + (sens == "rtl" ? effet + touche : touche + effet) + "</tr></table>";   // Qt mirrors no table
        } else if (titre && !ligne.isEmpty())
            page += QStringLiteral("<h4 dir=%1 style='color:%2'>%3</h4>").arg(sens, marine, ligne);
        else if (!ligne.isEmpty())
            page += QStringLiteral("<p dir=%1 style='margin:2px'>%2</p>").arg(sens, ligne);
        titre = ligne.isEmpty();
    }
    return page;
}

std::optional<QString> Lire_Lisezmoi(Langue langue)
{
    const QString chemin = Fichiers::Trouver(ParLangue("Lisezmoi.txt", "Lisezmoi_Ar.txt", "Lisezmoi_En.txt")[langue]);
    try {
        return chemin.isEmpty() ? std::nullopt : std::optional(QString::fromUtf8(Fichiers::Lire(chemin)));
    } catch (const Erreur&) {
        return {};
    }
}
}

About::About(const Contexte& contexte, bool aide, QWidget* parent) : QWidget(parent, Qt::Dialog | Qt::FramelessWindowHint), Mode_Aide(aide)
{
    setObjectName("About");
    setWindowTitle(Traduit("A Propos"));
    setAttribute(Qt::WA_DeleteOnClose);
    setAttribute(Qt::WA_ShowWithoutActivating, !aide);
    setMouseTracking(true);

    auto* tout = new QVBoxLayout(this);
    tout->setContentsMargins(32, 20, 32, 28);
    tout->addWidget(etablissement = Texte("lblEtablissement", {}, 14, Couleurs::Encre));
    etablissement->setWordWrap(true);
    const std::optional<QString> lisezmoi = aide ? Lire_Lisezmoi(contexte.textes.langue) : std::nullopt;
    Mode_Aide = lisezmoi.has_value();
    if (Mode_Aide)
        tout->addWidget(Page_Aide(*lisezmoi), 1);
    else {
        setLayoutDirection(Qt::LeftToRight);   // one picture in two languages, which begins before the interface has one
        tout->addLayout(Page_Titre(), 1);
    }
    setFixedSize(Mode_Aide ? QSize(780, 560) : QSize(560, 300));
    if (Mode_Aide)
        Strings::Traduire_Feuille(contexte, this);
    Titrer(contexte.etablissement.Nom_Montre(contexte.textes.Mode_Arabe()));
    const QRect ecran = QGuiApplication::primaryScreen()->geometry();
    move(ecran.center() - rect().center());
}

QLayout* About::Page_Titre()
{
    auto* logo = new QLabel;
    logo->setPixmap(Apparence::Icone("emplois").pixmap(96, 96));
    logo->setAttribute(Qt::WA_TransparentForMouseEvents);
    auto* textes = new QVBoxLayout;
    textes->setSpacing(0);
    textes->addWidget(Texte("lblProductName", "Trevalmora", 43, Couleurs::Marine));
    textes->addWidget(Texte("lblTitreArabe", "جداول أوقات", 36, Couleurs::Eteint));
    textes->addSpacing(Apparence::Marge);
    textes->addWidget(Texte("lblVersion", Traduit("Version %1").arg(version_suite.Texte()), 21, Couleurs::Encre));
    textes->addWidget(Texte("lblPlatform", Traduit("06 Décembre 2013"), 19, Couleurs::Fond_Orange));
    auto* milieu = new QHBoxLayout;
    milieu->setSpacing(28);
    milieu->addWidget(logo);
    milieu->addLayout(textes, 1);
    return milieu;
}

QWidget* About::Page_Aide(const QString& texte)
{
    auto* cadre = new QGroupBox(Traduit("Aide "));
    cadre->setObjectName("Frame1");
    auto* zone_texte = new QTextEdit;
    zone_texte->setObjectName("Text1");
    zone_texte->setReadOnly(true);
    zone_texte->setHtml(Mettre_En_Page(texte));
    auto* fermer = new KiFlaXP("Command1", "Ok", "valider");
    fermer->Confirmer();
    connect(fermer, &KiFlaXP::clicked, this, &QWidget::close);
    auto* page = new QVBoxLayout(cadre);
    page->addWidget(zone_texte, 1);
    page->addWidget(fermer, 0, Qt::AlignTrailing);
    return cadre;
}

void About::Titrer(const QString& nom)
{
    etablissement->setText(nom);
}

void About::keyPressEvent(QKeyEvent* evenement)
{
    if (evenement->key() == Qt::Key_Escape)
        close();
}

void About::mouseMoveEvent(QMouseEvent*)
{
    if (fondu == 0 && !Mode_Aide)
        fondu = startTimer(pas_ms);
}

void About::mousePressEvent(QMouseEvent*)
{
    close();
}

void About::timerEvent(QTimerEvent*)
{
    opacite -= pas_opacite;
    if (opacite < 0)
        close();
    else
        setWindowOpacity(opacite / 255.0);
}

void About::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    peintre.fillRect(rect(), Qt::white);
    peintre.setPen(QColor(Couleurs::Bord));
    peintre.drawRect(rect().adjusted(0, 0, -1, -1));
}
