#include "controls/forms/ListeChoix.h"

#include "common/look/Couleurs.h"
#include "common/school/Alphabet.h"
#include "controls/look/Apparence.h"

#include <QApplication>
#include <QLineEdit>
#include <QListView>
#include <QStringListModel>
#include <QStyleOptionComboBox>
#include <QStyledItemDelegate>

#include <algorithm>

namespace
{
// In an Arabic window the full stop at the end of a Latin name would move before it.
QString Garder_Sens(const QString& nom)
{
    constexpr QChar de_gauche_a_droite(0x200E);
    return nom.isEmpty() || nom.isRightToLeft() ? nom : de_gauche_a_droite + nom + de_gauche_a_droite;
}

struct LignesNoms : QStyledItemDelegate
{
    LignesNoms(const NomMontre& montre, QObject* parent) : QStyledItemDelegate(parent), montre(montre) {}
    QString displayText(const QVariant& valeur, const QLocale&) const override
    {
        return Garder_Sens(montre ? montre(valeur.toString()) : valeur.toString());
    }

    const NomMontre montre;
};
}

void Montrer_Par(QAbstractItemView* liste, const NomMontre& montre)
{
    liste->setItemDelegate(new LignesNoms(montre, liste));
}

QString Choisi_Ou_Tape(const QComboBox* liste)
{
    const QString texte = liste->currentText();
    const int rang = liste->itemText(liste->currentIndex()) == texte ? liste->currentIndex() : liste->findText(texte);
    return rang < 0 ? texte : liste->itemData(rang).toString();
}

ListeChoix::ListeChoix(const QString& nom) : noms(new QStringListModel({QString()}, this))
{
    setObjectName(nom);
    setModel(noms);
    setMaxVisibleItems(18);
}

// Room for a sign and four letters, and no name is measured. The size policy that says the same would build the popup of each list.
QSize ListeChoix::sizeHint() const
{
    QStyleOptionComboBox option;
    initStyleOption(&option);
    const QSize contenu(
        iconSize().width() + 4 + 4 * fontMetrics().horizontalAdvance('X'), std::max(fontMetrics().height(), iconSize().height()) + 2);
    return style()->sizeFromContents(QStyle::CT_ComboBox, &option, contenu, this);
}

void ListeChoix::Remplir(const QStringList& nouveaux)
{
    const QSignalBlocker silence(this);
    noms->setStringList(QStringList{QString()} + nouveaux);
    setCurrentIndex(0);
    ordonnee = false;
}

void ListeChoix::Choisir_Valeur(const QString& texte)
{
    const QSignalBlocker silence(this);
    QStringList liste = noms->stringList();
    int place = int(liste.indexOf(texte));
    if (place < 0) {
        const auto apres
            = std::find_if(liste.begin() + 1, liste.end(), [&](const QString& nom) { return nom.localeAwareCompare(texte) > 0; });
        place = int(apres - liste.begin());
        liste.insert(place, texte);
        noms->setStringList(liste);
        ordonnee = false;
    }
    setCurrentIndex(place);
}

void ListeChoix::Colorer(const QColor& fond, bool nouvelle_alerte)
{
    alerte = nouvelle_alerte;
    QPalette palette;
    if (fond.isValid()) {
        palette.setColor(QPalette::Base, fond);
        palette.setColor(QPalette::Text, QColor(Couleurs::Lisible(qRgb(0, 0, 0), fond.rgb())));
    }
    setPalette(palette);
    QFont police = font();
    police.setWeight(fond.isValid() ? QFont::DemiBold : QFont::Normal);
    if (police.weight() != font().weight()) {
        static_cast<QListView*>(view())->setUniformItemSizes(true);   // or a new font measures every name
        setFont(police);
    }
    update();
}

void ListeChoix::Montrer_Par(const NomMontre& nouveau)
{
    montre = nouveau;
}

// Lists come in the order of the stored names, which Arabic letters don't follow.
void ListeChoix::Ranger()
{
    if (!montre || std::exchange(ordonnee, true))
        return;
    const QSignalBlocker silence(this);
    const QString choisi = currentText();
    QStringList ranges = noms->stringList().mid(1);
    Ranger_Par(ranges, montre);
    noms->setStringList(QStringList{QString()} + ranges);
    setCurrentIndex(std::max(0, int(noms->stringList().indexOf(choisi))));
}

// Only for who uses the list: it takes long to build.
void ListeChoix::Preparer_Vue()
{
    if (!isRightToLeft())
        return;
    Ranger();
    if (std::exchange(vue_prete, true))
        return;
    static_cast<QListView*>(view())->setUniformItemSizes(true);   // or every name is measured
    setItemDelegate(new LignesNoms(montre, this));
}

void ListeChoix::showPopup()
{
    Preparer_Vue();
    view()->setPalette(QApplication::palette(view()));   // the colour is that of the chosen one
    QComboBox::showPopup();
}

void ListeChoix::keyPressEvent(QKeyEvent* evenement)
{
    Preparer_Vue();
    QComboBox::keyPressEvent(evenement);
}

QString ListeChoix::Montre(const QString& nom) const
{
    return montre && isRightToLeft() ? montre(nom) : nom;
}

Frappe::Liste ListeChoix::Noms_Offerts()
{
    Preparer_Vue();
    Frappe::Liste offerts;
    for (const QString& nom : noms->stringList())
        offerts.noms << Montre(nom);
    if (dire_absent)
        offerts.dire_absent
            = [this](const Frappe::Convient& convient) { return dire_absent([&](const QString& nom) { return convient(Montre(nom)); }); };
    return offerts;
}

void ListeChoix::initStyleOption(QStyleOptionComboBox* option) const
{
    QComboBox::initStyleOption(option);
    if (isRightToLeft())
        option->currentText = Garder_Sens(Montre(option->currentText));
    if (alerte)
        option->currentIcon = Apparence::Icone(QStringLiteral("attention"));
}

UpDown::UpDown(const QString& nom)
{
    setObjectName(nom);
    lineEdit()->hide();
    setFixedWidth(22);
}
