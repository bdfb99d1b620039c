#include "timetable/parameters/GrilleTypes.h"

#include "common/look/Couleurs.h"
#include "common/school/HorairesEtTypes.h"
#include "controls/forms/Formulaire.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"
#include "platform/Nombres.h"

#include <QAbstractButton>
#include <QColorDialog>
#include <QGridLayout>
#include <QLabel>
#include <QMouseEvent>
#include <QPainter>

// A field full of one colour, to click on.
class Pastille : public QAbstractButton
{
public:
    explicit Pastille(const QString& nom)
    {
        setObjectName(nom);
        setFixedSize(23, 23);
    }
    QColor couleur;

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter peintre(this);
        peintre.setRenderHint(QPainter::Antialiasing);
        peintre.setPen(palette().color(hasFocus() ? Apparence::Role_Marine : Apparence::Role_Bord));
        peintre.setBrush(couleur);
        peintre.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
    }
};

GrilleTypes::GrilleTypes(Base& base) : QGroupBox("Type de Seances"), base(base)
{
    setObjectName("Frame_Types");
    auto* grille = new QGridLayout(this);
    grille->setHorizontalSpacing(3);
    grille->setVerticalSpacing(Apparence::Pas);
    grille->setColumnStretch(3, 1);
    const TypesSeance types = TypesSeance::Lire(base);
    lignes.resize(TypesSeance::nombre);
    for (int r = 0; r < TypesSeance::nombre; ++r) {
        const QString index = QStringLiteral("(%1)").arg(r);
        Ligne& ligne = lignes[size_t(r)];
        ligne.type = types[r + 1];
        ligne.Picture1 = new Pastille("Picture1" + index);
        ligne.Text15 = Cadres::Champ("Text15" + index, 38, 6);
        ligne.Text16 = Cadres::Champ("Text16" + index, 0, 20);
        ligne.Text24 = Cadres::Champ("Text24" + index, 26);
        QFont gras = ligne.Text15->font();
        gras.setBold(true);
        ligne.Text15->setFont(gras);
        ligne.Text15->setText(ligne.type.nom);
        ligne.Text16->setText(ligne.type.libelle);
        ligne.Text16->setCursorPosition(0);
        ligne.Text24->setText(Nombres::Texte(ligne.type.coefficient));
        ligne.Text15->installEventFilter(this);
        for (QLineEdit* champ : {ligne.Text15, ligne.Text16, ligne.Text24})
            connect(champ, &QLineEdit::textEdited, this, &GrilleTypes::Retouchee);
        Colorer(ligne);
        Relier(ligne.Picture1, &Pastille::clicked, this, [this, r] { Choisir_Couleur(lignes[size_t(r)], &TypeSeance::couleur); });

        auto* numero = new QLabel(QString::number(r + 1));
        numero->setForegroundRole(Apparence::Role_Doux);
        int colonne = 0;
        for (QWidget* partie : QList<QWidget*>{numero, ligne.Picture1, ligne.Text15, ligne.Text16, ligne.Text24})
            grille->addWidget(partie, r, colonne++);
    }
}

// The ground of the short name is the second colour; a click on it asks for another one.
bool GrilleTypes::eventFilter(QObject* objet, QEvent* evenement)
{
    if (evenement->type() == QEvent::MouseButtonRelease)
        for (Ligne& ligne : lignes)
            if (objet == ligne.Text15)
                Choisir_Couleur(ligne, &TypeSeance::couleur2);
    return false;
}

void GrilleTypes::Choisir_Couleur(Ligne& ligne, QRgb TypeSeance::*couleur)
{
    const QColor choisie = QColorDialog::getColor(QColor(ligne.type.*couleur), this);
    if (!choisie.isValid())
        return;
    ligne.type.*couleur = choisie.rgb();
    Colorer(ligne);
    emit Retouchee();
}

void GrilleTypes::Colorer(const Ligne& ligne)
{
    ligne.Picture1->couleur = QColor(ligne.type.couleur);
    ligne.Picture1->update();
    QPalette palette = ligne.Text15->palette();
    palette.setColor(QPalette::Base, QColor(ligne.type.couleur2));
    palette.setColor(QPalette::Text, QColor(Couleurs::Lisible(Couleurs::Encre, ligne.type.couleur2)));
    ligne.Text15->setPalette(palette);
}

void GrilleTypes::Enregistrer_Types_Seances()
{
    std::vector<TypeSeance> types;
    for (Ligne& ligne : lignes) {
        ligne.type.nom = ligne.Text15->text();
        ligne.type.libelle = ligne.Text16->text();
        ligne.type.coefficient = Nombres::Valeur(ligne.Text24->text());
        types.push_back(ligne.type);
    }
    Seances::Enregistrer_Types_Seances(base, types);
}
