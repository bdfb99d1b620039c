#include "timetable/parameters/GrilleTypes.h"

#include "common/look/Couleurs.h"
#include "controls/forms/Formulaire.h"
#include "controls/look/Apparence.h"
#include "controls/windows/Messages.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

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

GrilleTypes::GrilleTypes(Base& base) : QGroupBox("Types de Séances"), base(base), table(base, "TypeSeance")
{
    setObjectName("Frame_Types");
    auto* grille = new QGridLayout(this);
    grille->setHorizontalSpacing(3);
    grille->setVerticalSpacing(Apparence::Pas);
    grille->setColumnStretch(3, 1);
    lignes.resize(TypesSeance::nombre);
    for (int r = 0; r < TypesSeance::nombre; ++r) {
        const QString index = QStringLiteral("(%1)").arg(r);
        Ligne& ligne = lignes[size_t(r)];
        ligne.pastille = new Pastille("Picture1" + index);
        ligne.champ_nom = Cadres::Champ("Text15" + index, 34, 6);
        ligne.champ_libelle = Cadres::Champ("Text16" + index, 0, 20);
        ligne.champ_coefficient = Cadres::Champ("Text24" + index, 36);
        ligne.champ_coefficient->setToolTip(Traduit("Coefficient : ce qu'une heure de ce type pèse dans une charge"));
        QFont gras = ligne.champ_nom->font();
        gras.setBold(true);
        ligne.champ_nom->setFont(gras);
        ligne.champ_nom->installEventFilter(this);
        for (const auto& [champ, colonne] :
            {std::pair{ligne.champ_nom, "NomCourt"}, {ligne.champ_libelle, "Libellelong"}, {ligne.champ_coefficient, "coefficient"}})
            connect(champ, &QLineEdit::textEdited, this, [this, r, colonne = colonne](const QString& texte) { Saisir(r, colonne, texte); });
        Relier(ligne.pastille, &Pastille::clicked, this, [this, r] { Choisir_Couleur(r, &TypeSeance::couleur, "Couleur"); });

        auto* numero = new QLabel(QString::number(r + 1));
        numero->setForegroundRole(Apparence::Role_Doux);
        int colonne = 0;
        for (QWidget* partie : QList<QWidget*>{numero, ligne.pastille, ligne.champ_nom, ligne.champ_libelle, ligne.champ_coefficient})
            grille->addWidget(partie, r, colonne++);
    }
    Relire();
}

void GrilleTypes::Relire()
{
    saisies.clear();
    table.Lire();
    const TypesSeance types = TypesSeance::Lire(base);
    for (int r = 0; r < TypesSeance::nombre; ++r) {
        Ligne& ligne = lignes[size_t(r)];
        ligne.type = types[r + 1];
        ligne.champ_nom->setText(ligne.type.nom);
        ligne.champ_libelle->setText(ligne.type.libelle);
        ligne.champ_libelle->setCursorPosition(0);
        ligne.champ_coefficient->setText(Nombres::Montrer(ligne.type.coefficient));
        Colorer(ligne);
    }
}

void GrilleTypes::Saisir(int rang, const QString& colonne, const QString& texte)
{
    TableLue::Saisie& saisie = saisies[rang];
    saisie[table.Position(colonne)] = texte;
    // A type that the school begins to use weighs as much as the others.
    const Ligne& ligne = lignes[size_t(rang)];
    if (const int poids = table.Position("coefficient");
        colonne == "NomCourt" && ligne.type.nom.isEmpty() && ligne.type.coefficient == 0 && !saisie.contains(poids)) {
        ligne.champ_coefficient->setText("1");
        saisie[poids] = "1";
    }
}

// The ground of the short name is the second colour; a click on it asks for another one.
bool GrilleTypes::eventFilter(QObject* objet, QEvent* evenement)
{
    if (evenement->type() == QEvent::MouseButtonRelease)
        for (int r = 0; r < TypesSeance::nombre; ++r)
            if (objet == lignes[size_t(r)].champ_nom)
                Choisir_Couleur(r, &TypeSeance::couleur2, "Couleur2");
    return false;
}

void GrilleTypes::Choisir_Couleur(int rang, QRgb TypeSeance::*couleur, const QString& colonne)
{
    Ligne& ligne = lignes[size_t(rang)];
    const QColor choisie = QColorDialog::getColor(QColor(ligne.type.*couleur), this);
    if (!choisie.isValid())
        return;
    ligne.type.*couleur = choisie.rgb();
    Colorer(ligne);
    Saisir(rang, colonne, QString::number(Couleurs::Valeur(ligne.type.*couleur)));
}

void GrilleTypes::Colorer(const Ligne& ligne)
{
    ligne.pastille->couleur = QColor(ligne.type.couleur);
    ligne.pastille->update();
    QPalette palette = ligne.champ_nom->palette();
    palette.setColor(QPalette::Base, QColor(ligne.type.couleur2));
    palette.setColor(QPalette::Text, QColor(Couleurs::Lisible(Couleurs::Encre, ligne.type.couleur2)));
    ligne.champ_nom->setPalette(palette);
}

TableLue::Saisie GrilleTypes::Entiere(int rang) const
{
    const Ligne& ligne = lignes[size_t(rang)];
    TableLue::Saisie saisie;
    for (const auto& [colonne, texte] : {std::pair{"Ref", QString::number(rang + 1)}, {"NomCourt", ligne.champ_nom->text()},
             {"Libellelong", ligne.champ_libelle->text()}, {"Couleur", QString::number(Couleurs::Valeur(ligne.type.couleur))},
             {"coefficient", ligne.champ_coefficient->text()}, {"Couleur2", QString::number(Couleurs::Valeur(ligne.type.couleur2))}})
        if (const int position = table.Position(colonne); position >= 0)
            saisie[position] = texte;
    return saisie;
}

// A type is known by its number.
void GrilleTypes::Ecrire()
{
    for (const auto& [r, saisie] : saisies) {
        int rang = 0;
        while (rang < table.Nombre() && table.Texte(rang, table.Position("Ref")) != QString::number(r + 1))
            ++rang;
        const bool neuve = rang == table.Nombre();
        try {
            table.Enregistrer(neuve ? -1 : rang, neuve ? Entiere(r) : saisie);
        } catch (const ErreurChamp& erreur) {
            lignes[size_t(r)].champ_coefficient->setFocus();
            lignes[size_t(r)].champ_coefficient->selectAll();
            throw ErreurChamp(title() + ' ' + QString::number(r + 1), erreur.raison);
        }
    }
}
