#include "tools/grades/Parties.h"

#include "common/output/Entete.h"
#include "common/school/Listes.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Tableau.h"
#include "controls/look/Apparence.h"
#include "controls/look/ClavierListes.h"
#include "controls/windows/Messages.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"
#include "tools/grades/Fiche.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QCheckBox>
#include <QComboBox>
#include <QHBoxLayout>
#include <QHeaderView>
#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>

namespace Notes
{
namespace
{
// A list above a grid. What was meant for the grid chooses nothing here.
class ListeDuHaut : public QComboBox
{
public:
    explicit ListeDuHaut(const std::function<void(QWidget*)>& apres) : apres(apres)
    {
        connect(model(), &QAbstractItemModel::rowsInserted, this, [this] { ClavierListes::Expliquer(this, {}); });   // other names
    }

    void showPopup() override
    {
        ClavierListes::Expliquer(this, {});   // now it is chosen by hand
        QComboBox::showPopup();
        ouverte = view()->isVisible();   // an empty list doesn't open
    }

protected:
    bool event(QEvent* evenement) override
    {
        if (evenement->type() == QEvent::ShortcutOverride)   // the key itself will take the explanation away
            sans_suite = ClavierListes::Explication(this);
        return QComboBox::event(evenement);
    }

    void keyPressEvent(QKeyEvent* evenement) override
    {
        const int touche = evenement->key();
        const bool fleche = touche == Qt::Key_Down || touche == Qt::Key_Up || touche == Qt::Key_PageDown || touche == Qt::Key_PageUp;
        if (!fleche || sans_suite.isEmpty())
            return QComboBox::keyPressEvent(evenement);
        QApplication::beep();   // "12↓" is a mark, and others follow
        if (!apres)
            return;
        ClavierListes::Expliquer(this, std::exchange(sans_suite, {}));
        apres(this);
        ClavierListes::Expliquer(this, {});   // where no marks can be typed, the next arrow chooses
    }

    void focusInEvent(QFocusEvent* evenement) override
    {
        QComboBox::focusInEvent(evenement);
        if (!std::exchange(ouverte, false) || !apres)
            return;
        const auto suivre = [this] {
            if (hasFocus())   // Tab has gone on by itself
                apres(this);
        };
        QMetaObject::invokeMethod(this, suivre, Qt::QueuedConnection);   // the line is chosen after its list has closed
    }

private:
    const std::function<void(QWidget*)>& apres;
    bool ouverte = false;
    QString sans_suite;   // why what was typed last chose nothing
};
}

QHBoxLayout* Ligne_Etablissement(const Contexte& contexte, QWidget* titre)
{
    const Entete entete = Entete::Lire(contexte);
    auto* noms = new QVBoxLayout;
    noms->setSpacing(0);
    for (const auto& [nom, texte] :
        {std::pair("Ministere", entete.Ministere), {"Université", entete.Universite}, {"Etablissement", entete.Etablissement}}) {
        auto* ligne = Nomme<QLabel>(nom, texte);
        ligne->setTextFormat(Qt::PlainText);
        ligne->setFont(Apparence::Police(11));
        ligne->setForegroundRole(Apparence::Role_Doux);
        ligne->setAlignment(QStyle::visualAlignment(QApplication::layoutDirection(), Qt::AlignLeading | Qt::AlignVCenter));
        noms->addWidget(ligne);
    }

    auto* Image1 = Nomme<QLabel>("Image1");
    if (const QImage& logo = entete.logo.image; !logo.isNull()) {
        const QSize place = logo.size().boundedTo({101, 46});   // a small one keeps its size
        Image1->setPixmap(QPixmap::fromImage(logo.scaled(place, Qt::KeepAspectRatio, Qt::SmoothTransformation)));
    }

    auto* tout = new QHBoxLayout;
    tout->addLayout(noms);
    tout->addStretch();
    tout->addWidget(titre);
    tout->addStretch();
    tout->addWidget(Image1);
    return tout;
}

ChoixClasse::ChoixClasse(const Contexte& contexte, std::function<void()> choisie) : contexte(contexte), periodes(Lire_Periodes(contexte))
{
    auto* grille = new QGridLayout(this);
    grille->setContentsMargins({});
    grille->setVerticalSpacing(2);
    choix_departement = Ajouter("Cb_Dep", Traduit("Département"), 4);
    setFocusProxy(choix_departement);
    choix_classe = Ajouter("Cb_Classe", Traduit("Classe"), 4);
    choix_periode = Ajouter("Cb_Periode", Traduit("Période"), 3);
    for (const Listes::Nom& departement : Listes::Departements(contexte))
        choix_departement->addItem(departement.montre, departement.nom);
    if (!Lire_Classes(contexte.base, {}).isEmpty())
        choix_departement->addItem(Traduit("Sans département"), QString());
    for (const Periode& periode : periodes)
        choix_periode->addItem(periode.nom);
    for (int rang = 0; rang < choix_departement->count() && choix_classe->count() == 0; ++rang) {
        choix_departement->setCurrentIndex(rang);
        Charger_Classes();
    }

    auto* LabP = static_cast<QLabel*>(grille->itemAtPosition(0, 2)->widget());
    LabP->setObjectName("LabP");
    const auto numeroter = [this, LabP] { LabP->setText(Traduit("Période") + ' ' + QString::number(Periode_Choisie().numero)); };
    numeroter();
    connect(choix_periode, &QComboBox::currentIndexChanged, this, numeroter);
    Relier(choix_departement, &QComboBox::currentIndexChanged, this, [this, choisie] {
        Messages::Proteger(this, [this] { Charger_Classes(); });
        choisie();
    });
    for (QComboBox* liste : {choix_classe, choix_periode})
        Relier(liste, &QComboBox::currentIndexChanged, this, [choisie] { choisie(); });
}

QComboBox* ChoixClasse::Ajouter(const QString& nom, const QString& etiquette, int part)
{
    auto* grille = static_cast<QGridLayout*>(layout());
    const int colonne = grille->count() / 2;
    auto* liste = new ListeDuHaut(apres);
    liste->setObjectName(nom);
    liste->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    liste->setMinimumContentsLength(4);
    liste->setMaxVisibleItems(20);
    QLabel* titre = Apparence::Etiquette("Lbl_" + nom, etiquette, liste);
    titre->setAlignment(QStyle::visualAlignment(layoutDirection(), Qt::AlignLeading | Qt::AlignVCenter));
    grille->addWidget(titre, 0, colonne);
    grille->addWidget(liste, 1, colonne);
    grille->setColumnStretch(colonne, part);
    return liste;
}

void ChoixClasse::Verrouiller(bool verrou)
{
    for (QComboBox* liste : {choix_departement, choix_classe, choix_periode})
        liste->setEnabled(!verrou);
}

void ChoixClasse::Suivre(const ChoixClasse& autre)
{
    choix_departement->setCurrentIndex(choix_departement->findData(autre.choix_departement->currentData()));
    Charger_Classes();   // it may have other names since
    choix_classe->setCurrentIndex(choix_classe->findData(autre.choix_classe->currentData()));
    choix_periode->setCurrentIndex(autre.choix_periode->currentIndex());
}

void ChoixClasse::Charger_Classes()
{
    const QSignalBlocker muette(choix_classe);
    const QVariant avant = choix_classe->currentData();
    choix_classe->clear();
    QStringList classes = Lire_Classes(contexte.base, choix_departement->currentData().toString());
    Listes::Ranger(contexte, classes, Noms::Classe);
    for (const QString& classe : std::as_const(classes))
        choix_classe->addItem(contexte.noms.Nom_Offert(classe, Noms::Classe), classe);
    choix_classe->setCurrentIndex(std::max(0, choix_classe->findData(avant)));
}

void ChoixClasse::Renommer(const QString& classe)
{
    choix_classe->setItemData(choix_classe->currentIndex(), classe);
    choix_classe->setItemText(choix_classe->currentIndex(), contexte.noms.Nom_Offert(classe, Noms::Classe));
}

QString ChoixClasse::Classe() const
{
    return choix_classe->currentData().toString();
}

Periode ChoixClasse::Periode_Choisie() const
{
    return choix_periode->currentIndex() < 0 ? Periode() : periodes[size_t(choix_periode->currentIndex())];
}

Bande::Bande(Tableau* grille) : grille(grille)
{
    setObjectName("SuPer");
    setFixedHeight(24);
    setFont(Apparence::Police(12, QFont::Bold));
    connect(grille->horizontalHeader(), &QHeaderView::sectionResized, this, [this] { update(); });
    connect(grille->horizontalScrollBar(), &QScrollBar::valueChanged, this, [this] { update(); });
}

void Bande::Montrer(const Poids& poids)
{
    parts.clear();
    for (size_t e = 0; e < epreuves; ++e)
        parts << poids.Part(e);
    setText(parts.join(' '));   // for screen readers
}

void Bande::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    peintre.fillRect(rect(), QColor(Couleurs::Fond_Orange));
    peintre.setPen(Qt::white);
    if (parts.isEmpty())
        return peintre.drawText(rect(), Qt::AlignCenter, text());
    const int origine = mapFromGlobal(grille->viewport()->mapToGlobal(QPoint())).x();
    for (int colonne = Fiche::Test; colonne <= Fiche::EX; ++colonne) {
        const QRect place(origine + grille->columnViewportPosition(colonne), 0, grille->columnWidth(colonne), height());
        peintre.drawText(place, Qt::AlignCenter, parts[colonne - Fiche::Test]);
    }
}
}
