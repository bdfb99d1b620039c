#include "timetable/loads/CadreCharge.h"

#include "common/school/Libelles.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"

#include <QGridLayout>
#include <QLabel>
#include <QPainter>

namespace
{
constexpr QRgb fond = qRgb(192, 192, 255), trait = qRgb(150, 150, 225);
constexpr int ecart = 13;

// Places in the array of labels CTxt1.
constexpr struct
{
    int titre, valeur;
    const char* texte;
} cases[] = {
    {1, 2, "Charge Due"},
    {4, 6, "Semestre 1"},
    {5, 7, "Semestre 2"},
    {8, 9, "Charge An. Effectuée"},
    {10, 11, "Charge An. Suppl."},
};

QLabel* Texte(int rang, const QString& texte, const QFont& police)
{
    auto* label = Nomme<QLabel>(Nom_Element("CTxt1", rang), texte);
    label->setFont(police);
    label->setAlignment(Qt::AlignCenter);
    label->setTextFormat(Qt::PlainText);
    Apparence::Colorer(label, QPalette::WindowText, QColor(Couleurs::Encre));
    return label;
}
}

CadreCharge::CadreCharge()
{
    setObjectName("Frm_Charge");
    setFixedHeight(38);
    auto* grille = new QGridLayout(this);
    grille->setContentsMargins(Apparence::Ecart, 2, Apparence::Ecart, 2);
    grille->setHorizontalSpacing(ecart);
    grille->setVerticalSpacing(0);
    for (size_t i = 0; i < valeurs.size(); ++i) {
        valeurs[i] = Texte(cases[i].valeur, "0 / 0 / 0", Apparence::Police(12, QFont::DemiBold));
        grille->addWidget(Texte(cases[i].titre, QString::fromUtf8(cases[i].texte), Apparence::Police(10)), 0, int(i));
        grille->addWidget(valeurs[i], 1, int(i));
    }
}

void CadreCharge::Montrer(const ChargeImprimee& charge, bool TP_Visible, const QString& anomalie)
{
    const QString textes[] = {charge.Due, charge.Semestre1, charge.Semestre2, charge.Annuelle, charge.Annuelle_Supplementaire};
    for (size_t i = 0; i < valeurs.size(); ++i)
        valeurs[i]->setText(Oter_Groupe(textes[i], TP_Visible).trimmed());
    if (!anomalie.isEmpty())
        valeurs.front()->setText(anomalie);
    Apparence::Colorer(
        valeurs.front(), QPalette::WindowText, anomalie.isEmpty() ? QColor(Couleurs::Encre) : QColor(Couleurs::Refus).darker(130));
    setToolTip(charge.note);
    update();
}

void CadreCharge::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    peintre.setPen(QColor(trait));
    peintre.setBrush(QColor(fond));
    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 4, 4);
    for (size_t i = 1; i < valeurs.size(); ++i) {
        const int x = isRightToLeft() ? valeurs[i]->geometry().right() + 1 + ecart / 2 : valeurs[i]->x() - 1 - ecart / 2;
        peintre.fillRect(x, 4, 1, height() - 8, QColor(trait));
    }
}
