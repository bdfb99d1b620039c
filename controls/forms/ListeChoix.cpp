#include "controls/forms/ListeChoix.h"

#include "common/look/Couleurs.h"
#include "controls/look/Apparence.h"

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
    using QStyledItemDelegate::QStyledItemDelegate;
    QString displayText(const QVariant& valeur, const QLocale&) const override { return Garder_Sens(valeur.toString()); }
};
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

void ListeChoix::showPopup()
{
    if (isRightToLeft() && !std::exchange(sens_gardes, true))
        setItemDelegate(new LignesNoms(this));
    QComboBox::showPopup();
}

void ListeChoix::initStyleOption(QStyleOptionComboBox* option) const
{
    QComboBox::initStyleOption(option);
    if (isRightToLeft())
        option->currentText = Garder_Sens(option->currentText);
    if (alerte)
        option->currentIcon = Apparence::Icone(QStringLiteral("attention"));
}

UpDown::UpDown(const QString& nom)
{
    setObjectName(nom);
    lineEdit()->hide();
    setFixedWidth(22);
}
