#include "controls/forms/TableauParties.h"

#include "common/look/Couleurs.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/TexteTourne.h"
#include "controls/windows/Messages.h"

#include <QApplication>
#include <QComboBox>
#include <QHelpEvent>
#include <QLineEdit>
#include <QPainter>
#include <QTimer>
#include <QToolTip>

#include <numbers>

namespace
{
constexpr int marge = 6;                       // beside a text
constexpr QRgb Voile_Selection = 0x503C82DC;   // lets the colour of a cell show through

constexpr int hauteur_titres = 26;
// Slanted titles: their column, the band of its colour under them, and the longest text
constexpr int largeur_inclinee = 26, hauteur_bande = 8, longueur_inclinee = 150;
constexpr double pente = std::numbers::sqrt2 / 2;   // of 45 degrees
constexpr QRgb Fond_Incline = Couleurs::Conflit;

QFont Police_Titres(QFont police)
{
    police.setWeight(QFont::DemiBold);
    return police;
}

// Narrow columns of marks keep their room for the text.
QRect Place_Texte(const QRect& cellule)
{
    const int bord = cellule.width() < 40 ? 1 : marge;
    return cellule.adjusted(bord, 0, -bord, 0);
}

// The column says where a text stands, the text itself which way it runs: "-3" and "08:30 - 10:00" stay as they are in Arabic.
void Ecrire(QPainter& peintre, const QRect& cellule, const QString& texte, Qt::Alignment alignement, Qt::LayoutDirection sens)
{
    const QRect place = Place_Texte(cellule);
    QTextOption option(QStyle::visualAlignment(sens, alignement & Qt::AlignHorizontal_Mask) | Qt::AlignVCenter);
    option.setTextDirection(texte.isRightToLeft() ? Qt::RightToLeft : Qt::LeftToRight);
    option.setWrapMode(QTextOption::NoWrap);
    peintre.drawText(place, peintre.fontMetrics().elidedText(texte, Qt::ElideRight, place.width()), option);
}

QString Texte_Saisi(const QWidget* editeur)
{
    const auto* liste = qobject_cast<const QComboBox*>(editeur);
    return liste ? liste->currentText() : static_cast<const QLineEdit*>(editeur)->text();
}
}

QLineEdit* Champ_De(QWidget* editeur)
{
    const auto* liste = qobject_cast<QComboBox*>(editeur);
    return liste ? liste->lineEdit() : qobject_cast<QLineEdit*>(editeur);
}

bool Proteger_Saisie(QWidget* tableau, const std::function<void()>& travail)
{
    try {
        travail();
        return true;
    } catch (...) {
        QTimer::singleShot(0, tableau,
            [tableau, echec = std::current_exception()] { Messages::Proteger(tableau, [&] { std::rethrow_exception(echec); }); });
        return false;
    }
}

QVariant ModeleTableau::data(const QModelIndex& index, int role) const
{
    if (index.isValid() && (role == Qt::DisplayRole || role == Qt::EditRole))   // Ctrl+C asks even without a current cell
        return lignes[size_t(index.row())][index.column()];
    return {};
}

QVariant ModeleTableau::headerData(int section, Qt::Orientation sens, int role) const
{
    if (sens == Qt::Horizontal && role == Qt::DisplayRole && section >= 0 && section < columnCount())
        return colonnes[size_t(section)].titre;
    return {};
}

Qt::ItemFlags ModeleTableau::flags(const QModelIndex& index) const
{
    if (!index.isValid())
        return {};
    const bool ouverte = colonnes[size_t(index.column())].saisie != Tableau::Aucune && (!permise || permise(index.row(), index.column()));
    return Qt::ItemIsEnabled | Qt::ItemIsSelectable | (ouverte ? Qt::ItemIsEditable : Qt::NoItemFlags);
}

void ModeleTableau::Completer(QStringList& ligne) const
{
    if (ligne.size() < columnCount())
        ligne.resize(columnCount());
}

void ModeleTableau::Remplacer(const std::function<void()>& changer)
{
    beginResetModel();
    changer();
    for (QStringList& ligne : lignes)
        Completer(ligne);
    endResetModel();
}

void ModeleTableau::Ajouter(const QStringList& ligne)
{
    beginInsertRows({}, rowCount(), rowCount());
    Completer(lignes.emplace_back(ligne));
    endInsertRows();
}

void ModeleTableau::Supprimer(int ligne)
{
    beginRemoveRows({}, ligne, ligne);
    lignes.erase(lignes.begin() + ligne);
    endRemoveRows();
}

void ModeleTableau::Poser(const QModelIndex& index, const QString& texte)
{
    lignes[size_t(index.row())][index.column()] = texte;
    emit dataChanged(index, index);
}

int TitresTableau::Largeur(const Tableau::Colonne& colonne) const
{
    return colonne.incline ? largeur_inclinee
                           : std::max(40, QFontMetrics(Police_Titres(font())).horizontalAdvance(colonne.titre) + 2 * marge + 4);
}

void TitresTableau::Mesurer()
{
    const QFontMetrics mesures(Police_Titres(font()));
    int longueur = 0;
    for (const Tableau::Colonne& colonne : modele.colonnes)
        if (colonne.incline)
            longueur = std::max(longueur, std::min(mesures.horizontalAdvance(colonne.titre) + 1, longueur_inclinee));
    const bool debout = QGuiApplication::isRightToLeft();
    const int montee = debout ? longueur : int((longueur + mesures.height()) * pente);
    debord = longueur > 0 && !debout ? montee : 0;
    Poser_Hauteur(longueur > 0 ? std::max(montee + hauteur_bande + 2 * marge, hauteur_titres) : hauteur_titres);
}

void TitresTableau::Poser_Hauteur(int pixels)
{
    if (pixels == minimumHeight())
        return;
    setFixedHeight(pixels);
    emit geometriesChanged();
}

// Slanted titles lean over their neighbours, so they come after all sections.
void TitresTableau::paintEvent(QPaintEvent* evenement)
{
    QHeaderView::paintEvent(evenement);
    if (std::ranges::none_of(modele.colonnes, &Tableau::Colonne::incline))
        return;
    QPainter peintre(viewport());
    const QRect reste(length() - offset(), 0, viewport()->width(), height());
    peintre.fillRect(QStyle::visualRect(layoutDirection(), viewport()->rect(), reste), QColor(Fond_Incline));
    peintre.setFont(Police_Titres(font()));
    std::vector<int> en_vue;
    for (int colonne = 0; colonne < count(); ++colonne) {
        const QRect place(sectionViewportPosition(colonne), 0, sectionSize(colonne), height());
        if (modele.colonnes[size_t(colonne)].incline && place.adjusted(0, 0, debord, 0).intersects(evenement->rect())) {
            paintSection(&peintre, place, colonne);   // Qt leaves a pixel out when it redraws a part from right to left
            en_vue.push_back(colonne);
        }
    }
    for (const int colonne : en_vue)
        Dessiner_Titre(peintre, colonne);
}

// The middle of its letters meets the middle of the column.
void TitresTableau::Dessiner_Titre(QPainter& peintre, int colonne) const
{
    const Tableau::Colonne& forme = modele.colonnes[size_t(colonne)];
    const QFontMetrics mesures = peintre.fontMetrics();
    const QString titre = mesures.elidedText(forme.titre, Qt::ElideRight, longueur_inclinee);
    const QPointF pied(sectionViewportPosition(colonne) + sectionSize(colonne) / 2.0, height() - hauteur_bande - marge);
    const double demi = mesures.height() / 2.0;
    peintre.setPen(
        monochromes || !forme.couleur.isValid() ? QColor(Qt::white) : QColor(Couleurs::Lisible(forme.couleur.rgb(), Fond_Incline)));
    if (isRightToLeft())
        Rotor::Draw(peintre, pied + QPointF(demi, -mesures.horizontalAdvance(titre)), 270, titre);
    else
        Rotor::Draw(peintre, pied - QPointF(demi, demi) * pente, 45, titre);
}

void TitresTableau::paintSection(QPainter* peintre, const QRect& place, int colonne) const
{
    const Tableau::Colonne& forme = modele.colonnes[size_t(colonne)];
    const QColor fond = forme.couleur.isValid() ? forme.couleur : QColor(Couleurs::Toile);
    peintre->fillRect(place, fond);
    peintre->fillRect(isRightToLeft() ? place.left() : place.right(), place.top(), 1, place.height(), QColor(Couleurs::Filet));
    peintre->fillRect(place.left(), place.bottom(), place.width(), 1, QColor(Couleurs::Bord));
    if (forme.incline)
        return peintre->fillRect(place.adjusted(0, 0, 0, -hauteur_bande), QColor(Fond_Incline));
    peintre->setFont(Police_Titres(font()));
    peintre->setPen(QColor(Couleurs::Lisible(isEnabled() ? Couleurs::Marine : Couleurs::Eteint, fond.rgb())));
    Ecrire(*peintre, place.adjusted(0, place.height() - hauteur_titres, 0, 0), forme.titre, forme.alignement, layoutDirection());
}

void CelluleTableau::paint(QPainter* peintre, const QStyleOptionViewItem& option, const QModelIndex& index) const
{
    const auto& teinter = tableau.modele->teinte;
    const Tableau::Teinte teinte = teinter && tableau.isEnabled() ? teinter(index.row(), index.column()) : Tableau::Teinte();
    peintre->save();
    const auto fond = option.features & QStyleOptionViewItem::Alternate ? QPalette::AlternateBase : QPalette::Base;
    peintre->fillRect(option.rect, teinte.fond.isValid() ? teinte.fond : option.palette.color(fond));   // over the style's dark selection
    if (option.state & QStyle::State_Selected)
        peintre->fillRect(option.rect, QColor::fromRgba(Voile_Selection));
    if (const QString texte = index.data().toString(); !texte.isEmpty()) {
        const QColor encre = teinte.texte.isValid() ? teinte.texte : option.palette.color(QPalette::Text);
        peintre->setPen(teinte.fond.isValid() ? QColor(Couleurs::Lisible(encre.rgb(), teinte.fond.rgb())) : encre);
        peintre->setFont(option.font);
        Ecrire(*peintre, option.rect, teinte.secret ? QString(6, u'•') : texte, Colonne(index).alignement, option.direction);
    }
    if (option.state & QStyle::State_HasFocus) {
        peintre->setPen(QPen(QColor(Couleurs::Marine), 2, Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
        peintre->drawRect(option.rect.adjusted(1, 1, -1, -1));
    }
    peintre->restore();
}

bool CelluleTableau::Secret(const QModelIndex& index) const
{
    const auto& teinter = tableau.modele->teinte;
    return teinter && index.isValid() && teinter(index.row(), index.column()).secret;
}

// A text that is cut is told whole; else the grid's own tooltip shows.
bool CelluleTableau::helpEvent(QHelpEvent* aide, QAbstractItemView* vue, const QStyleOptionViewItem& option, const QModelIndex& index)
{
    const QString texte = index.data().toString();
    if (aide->type() != QEvent::ToolTip || Secret(index) || option.fontMetrics.horizontalAdvance(texte) <= Place_Texte(option.rect).width())
        return QStyledItemDelegate::helpEvent(aide, vue, option, index);
    QToolTip::showText(aide->globalPos(), "<nobr>" + texte.toHtmlEscaped() + "</nobr>", vue->viewport(), option.rect);
    return true;
}

QWidget* CelluleTableau::Creer_Liste(QWidget* parent, const QModelIndex& index) const
{
    const Tableau::Colonne& colonne = Colonne(index);
    QStringList choix;
    if (!Proteger_Saisie(&tableau, [&] { choix = colonne.choix(index.row()); }))
        return nullptr;
    auto* liste = Nomme<QComboBox>(tableau.modele->nom_saisie, parent);
    if (colonne.saisie == Tableau::Libre) {
        liste->setEditable(true);
        liste->setInsertPolicy(QComboBox::NoInsert);
        liste->setCompleter(nullptr);   // "1" must not become "10" because the list has it
    } else {
        if (const QString texte = index.data().toString(); !choix.contains(texte))
            choix.prepend(texte);   // looking at the list changes nothing
        QTimer::singleShot(0, liste, &QComboBox::showPopup);
    }
    connect(liste, &QComboBox::activated, this, [this, liste] {
        const QWidget* lignes = QApplication::activePopupWidget();
        const bool s_ouvre = lignes && lignes->parentWidget() == liste;   // a free text tells its line then, and once more as it goes
        if (!s_ouvre && tableau.indexWidget(tableau.currentIndex()) == liste)
            Confirmer(liste);
    });
    liste->addItems(choix);
    liste->setMaxVisibleItems(20);
    return liste;
}

QWidget* CelluleTableau::createEditor(QWidget* parent, const QStyleOptionViewItem&, const QModelIndex& index) const
{
    const Tableau::Colonne& colonne = Colonne(index);
    QWidget* editeur = nullptr;
    if (colonne.choix) {
        editeur = Creer_Liste(parent, index);
    } else {
        auto* champ = Nomme<QLineEdit>(tableau.modele->nom_saisie, parent);
        champ->setEchoMode(Secret(index) ? QLineEdit::Password : QLineEdit::Normal);
        champ->setAlignment(colonne.alignement | Qt::AlignVCenter);
        editeur = champ;
    }
    if (editeur)
        Apparence::Colorer(editeur, QPalette::Base, tableau.modele->fond_saisie);
    return editeur;
}

void CelluleTableau::setEditorData(QWidget* editeur, const QModelIndex& index) const
{
    const QString texte = index.data().toString();
    auto* liste = qobject_cast<QComboBox*>(editeur);
    if (liste)
        liste->setCurrentIndex(liste->findText(texte));
    if (QLineEdit* champ = Champ_De(editeur)) {
        champ->setText(texte);
        champ->selectAll();
    }
}

// The cell is left some other way than by Enter.
void CelluleTableau::setModelData(QWidget* editeur, QAbstractItemModel*, const QModelIndex& index) const
{
    tableau.Saisir(index, Texte_Saisi(editeur));
}

// A list needs room for its arrow.
void CelluleTableau::updateEditorGeometry(QWidget* editeur, const QStyleOptionViewItem& option, const QModelIndex&) const
{
    const QSize taille = option.rect.size().expandedTo({qobject_cast<QComboBox*>(editeur) ? 72 : 40, 0});
    editeur->setGeometry(QStyle::alignedRect(option.direction, Qt::AlignLeading, taille, option.rect));
}

// The editor goes first, so that whoever hears of the new text may open another one, or a message.
void CelluleTableau::Confirmer(QWidget* editeur) const
{
    const QModelIndex index = tableau.currentIndex();
    const QString texte = Texte_Saisi(editeur);
    tableau.closeEditor(editeur, NoHint);
    if (!index.isValid())
        return;
    tableau.Saisir(index, texte);   // a window may add a row then
    if (!tableau.refusee)
        tableau.Mener();
}

// Enter ends with the cell: it never reaches the confirming button of the window.
bool CelluleTableau::eventFilter(QObject* objet, QEvent* evenement)
{
    const int touche = evenement->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(evenement)->key() : 0;
    auto* liste = qobject_cast<QComboBox*>(objet);
    const bool fleche = touche == Qt::Key_Down || touche == Qt::Key_Up || touche == Qt::Key_PageDown || touche == Qt::Key_PageUp;
    if (fleche && liste && static_cast<QKeyEvent*>(evenement)->modifiers() != Qt::AltModifier) {
        if (liste->isEditable() && liste->lineEdit()->isModified()) {   // what was typed stands here: the key leads on, and chooses nothing
            tableau.keyPressEvent(static_cast<QKeyEvent*>(evenement));
        } else {   // it goes through the choices: none is taken yet
            const QSignalBlocker silence(liste);
            liste->event(evenement);
        }
        return true;
    }
    const bool suivante = touche == Qt::Key_Tab && Colonne(tableau.currentIndex()).enchaine;
    if (touche != Qt::Key_Return && touche != Qt::Key_Enter && !suivante)
        return CelluleReprise::eventFilter(objet, evenement);
    Confirmer(static_cast<QWidget*>(objet));
    return true;
}
