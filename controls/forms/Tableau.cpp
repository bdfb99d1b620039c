#include "controls/forms/Tableau.h"

#include "controls/forms/CelluleOuverte.h"
#include "controls/forms/TableauParties.h"
#include "controls/look/Apparence.h"
#include "controls/windows/FrmMess.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>

#include <utility>

namespace
{
constexpr int hauteur_ligne = 24, marge_conseil = 24;
}

Tableau::Tableau(const QString& nom, std::vector<Colonne> colonnes, QWidget* parent)
    : QTableView(parent), modele(new ModeleTableau(this)), titres(new TitresTableau(*modele, this))
{
    setObjectName(nom);
    setHorizontalHeader(titres);
    setModel(modele);
    setItemDelegate(new CelluleTableau(*this));
    setSelectionMode(ContiguousSelection);
    setEditTriggers(EditKeyPressed | AnyKeyPressed);
    setTabKeyNavigation(false);   // Tab leaves the grid; in an editor it leads to the next cell
    setAlternatingRowColors(true);
    setHorizontalScrollMode(ScrollPerPixel);

    // No size is ever taken from the cells: that would read them all.
    verticalHeader()->hide();
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    verticalHeader()->setDefaultSectionSize(hauteur_ligne);
    horizontalHeader()->setMinimumSectionSize(8);
    horizontalHeader()->setSectionsClickable(true);

    connect(this, &QTableView::clicked, this, [this](const QModelIndex& index) { emit Cliquee(index.row(), index.column()); });
    Poser_Colonnes(std::move(colonnes));
}

void Tableau::Poser_Colonnes(std::vector<Colonne> colonnes)
{
    modele->Remplacer([&] { modele->colonnes = std::move(colonnes); });
    liste = {};
    for (int c = 0; c < Nb_Colonnes(); ++c) {
        const Colonne& colonne = Colonnes()[size_t(c)];
        titres->setSectionResizeMode(c, colonne.largeur == Reste ? QHeaderView::Stretch : QHeaderView::Interactive);
        titres->resizeSection(c, colonne.largeur > 0 ? colonne.largeur : titres->Largeur(colonne));
    }
    titres->Mesurer();
}

void Tableau::Poser_Lignes(std::vector<QStringList> lignes)
{
    modele->Remplacer([&] { modele->lignes = std::move(lignes); });
    liste = {};
}

void Tableau::Ajouter_Ligne(const QStringList& ligne)
{
    modele->Ajouter(ligne);
}

void Tableau::Supprimer_Ligne(int ligne)
{
    if (ligne >= 0 && ligne < Nb_Lignes())
        modele->Supprimer(ligne);
}

void Tableau::Poser(int ligne, int colonne, const QString& texte)
{
    if (modele->hasIndex(ligne, colonne))
        modele->Poser(modele->index(ligne, colonne), texte);
}

const std::vector<Tableau::Colonne>& Tableau::Colonnes() const
{
    return modele->colonnes;
}

const std::vector<QStringList>& Tableau::Lignes() const
{
    return modele->lignes;
}

QString Tableau::Texte(int ligne, int colonne) const
{
    return modele->hasIndex(ligne, colonne) ? Lignes()[size_t(ligne)][colonne] : QString();
}

void Tableau::Teinter(std::function<Teinte(int, int)> teinte)
{
    modele->teinte = std::move(teinte);
    Redessiner();
}

void Tableau::Conseiller(const QString& texte)
{
    setAccessibleDescription(texte);
    Redessiner();
}

void Tableau::Colorer_Titres(const QColor& couleur)
{
    for (Colonne& colonne : modele->colonnes)
        colonne.couleur = couleur;
    titres->viewport()->update();
}

void Tableau::Titres_Monochromes(bool blancs)
{
    titres->monochromes = blancs;
    titres->viewport()->update();
}

void Tableau::Permettre(std::function<bool(int, int)> permise)
{
    modele->permise = std::move(permise);
}

QRect Tableau::Selection() const
{
    QRect tout;
    for (const QItemSelectionRange& bloc : selectionModel()->selection())
        tout |= QRect(bloc.left(), bloc.top(), bloc.width(), bloc.height());
    return tout;
}

void Tableau::Choisir(int ligne, int colonne)
{
    liste = {};   // also where this cell was chosen already
    selectionModel()->setCurrentIndex(modele->index(ligne, colonne), QItemSelectionModel::ClearAndSelect);
}

void Tableau::Editer(int ligne, int colonne)
{
    Finir_Saisie();
    if (!modele->hasIndex(ligne, colonne))
        return;
    Choisir(ligne, colonne);
    edit(currentIndex(), AllEditTriggers, nullptr);
}

void Tableau::Nommer_Saisie(const QString& nom, QRgb fond)
{
    modele->nom_saisie = nom;
    modele->fond_saisie = fond;
}

void Tableau::Finir_Saisie()
{
    if (QWidget* editeur = En_Saisie() ? indexWidget(currentIndex()) : nullptr) {
        commitData(editeur);
        closeEditor(editeur, QAbstractItemDelegate::NoHint);
    }
}

void Tableau::Suspendre()
{
    const QLineEdit* champ = En_Saisie() ? Champ_De(indexWidget(currentIndex())) : nullptr;
    const bool tapee = champ && champ->isModified();
    if (Quitter_Saisie() && tapee)
        liste = {ListeTapee::Due};
}

bool Tableau::edit(const QModelIndex& index, EditTrigger cause, QEvent* evenement)
{
    if (cause == AnyKeyPressed && !liste.Prendre()) {
        QApplication::beep();
        Afficher_Message(liste.etat == ListeTapee::Due
                ? Traduit("Il manquait Bas ou Entrée : rien n'est écrit. Cliquez sur la case où vous continuez.")
                : Traduit("C'était la dernière case : ce qui suit n'est écrit nulle part. Pour la corriger, cliquez dessus."));
        return true;
    }
    if (cause == AnyKeyPressed)
        scrollTo(index);   // who has looked further down by the wheel sees where he types
    const bool avant = En_Saisie(), prise = QTableView::edit(index, cause, evenement);
    if (En_Saisie() != avant)
        emit Saisie_Changee();
    else if (!prise && cause == AnyKeyPressed)
        return liste.sourde = Dire_Fermee(index.row(), index.column());   // or Qt writes into a cell that begins so
    return prise;
}

void Tableau::closeEditor(QWidget* editeur, QAbstractItemDelegate::EndEditHint suite)
{
    const int pas = suite == QAbstractItemDelegate::EditNextItem ? 1 : suite == QAbstractItemDelegate::EditPreviousItem ? -1 : 0;
    const bool ici = window()->focusWidget() == editeur;   // though a message may have the keys right now
    QTableView::closeEditor(editeur, pas == 0 ? suite : QAbstractItemDelegate::NoHint);
    if (ici)
        setFocus();
    emit Saisie_Changee();
    if (pas != 0 && !std::exchange(refusee, false))
        Avancer(pas);
}

void Tableau::Avancer(int pas)
{
    const auto enchaine = [this](const QModelIndex& ici) { return Colonnes()[size_t(ici.column())].enchaine; };
    QModelIndex suivante = Case_Suivante(currentIndex(), pas);
    while (suivante.isValid() && enchaine(suivante) != enchaine(currentIndex()))
        suivante = Case_Suivante(suivante, pas);
    if (suivante.isValid())
        Editer(suivante.row(), suivante.column());
    else if (pas > 0 && enchaine(currentIndex()) && !Derniere())
        Choisir(Ligne_Courante() + 1, Colonne_Courante());   // it is closed: who types on there is told why
    else if (pas > 0)
        liste = {ListeTapee::Finie};
}

void Tableau::currentChanged(const QModelIndex& courante, const QModelIndex& quittee)
{
    liste = {};
    QTableView::currentChanged(courante, quittee);
}

// Who comes back by Tab has left the typed list, and corrects the cell.
void Tableau::focusInEvent(QFocusEvent* evenement)
{
    if (evenement->reason() == Qt::TabFocusReason || evenement->reason() == Qt::BacktabFocusReason)
        liste = {};
    QTableView::focusInEvent(evenement);
}

// Where Tab leads on from a text, it does so too when a button has ended it.
bool Tableau::focusNextPrevChild(bool suivant)
{
    const bool due = suivant && liste.Touche_Due() && Colonnes()[size_t(Colonne_Courante())].enchaine;
    if (due)
        Mener();
    return due || QTableView::focusNextPrevChild(suivant);
}

std::optional<QString> Tableau::Accepter(int ligne, int colonne, const QString& texte) const
{
    const Colonne& forme = Colonnes()[size_t(colonne)];
    if (forme.saisie == Liste && !texte.isEmpty() && forme.choix && !forme.choix(ligne).contains(texte))
        return {};
    return forme.accepter ? forme.accepter(ligne, texte) : texte;
}

bool Tableau::Saisir(const QModelIndex& index, const QString& texte)
{
    const int ligne = index.row(), colonne = index.column();
    const QString avant = Texte(ligne, colonne);
    std::optional<QString> accepte = avant;
    if (texte != avant && !Proteger_Saisie(this, [&] { accepte = Accepter(ligne, colonne, texte); }))
        return false;
    refusee = !accepte && !Colonnes()[size_t(colonne)].enchaine;
    if (!accepte) {
        QApplication::beep();
        emit Refusee(ligne, colonne, texte);
    } else if (*accepte != avant) {
        Poser(ligne, colonne, *accepte);
        emit Modifiee(ligne, colonne);
    }
    return accepte.has_value();
}

void Tableau::Suivre(Tableau* guide, Qt::Orientation sens)
{
    const bool colonnes = sens == Qt::Horizontal;
    QScrollBar* sienne = colonnes ? guide->horizontalScrollBar() : guide->verticalScrollBar();
    QScrollBar* mienne = colonnes ? horizontalScrollBar() : verticalScrollBar();
    colonnes ? setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff) : setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);

    // Scrolled by rows, each grid would end at its own lower edge, and the guide's lies higher by its horizontal bar.
    if (!colonnes)
        for (Tableau* grille : {this, guide})
            grille->setVerticalScrollMode(ScrollPerPixel);

    // The guide may scroll further, because its own scroll bar takes room.
    const auto suivre = [=] {
        mienne->setMaximum(sienne->maximum());
        mienne->setValue(sienne->value());
    };
    connect(sienne, &QScrollBar::valueChanged, this, suivre);
    connect(sienne, &QScrollBar::rangeChanged, this, suivre);
    connect(mienne, &QScrollBar::rangeChanged, this, suivre, Qt::QueuedConnection);
    connect(mienne, &QScrollBar::actionTriggered, guide, [=] { sienne->setValue(mienne->sliderPosition()); });   // the wheel
    connect(selectionModel(), &QItemSelectionModel::currentChanged, guide, [=] { sienne->setValue(mienne->value()); });
    if (!colonnes) {
        connect(
            guide->titres, &QHeaderView::geometriesChanged, this, [this, guide] { titres->Poser_Hauteur(guide->titres->minimumHeight()); });
        return titres->Poser_Hauteur(guide->titres->minimumHeight());
    }
    const auto aligner = [this, guide] {
        for (int c = 0; c < std::min(Nb_Colonnes(), guide->Nb_Colonnes()); ++c)
            setColumnWidth(c, guide->columnWidth(c));
    };
    connect(guide->horizontalHeader(), &QHeaderView::sectionResized, this, [this](int c, int, int largeur) { setColumnWidth(c, largeur); });
    connect(modele, &ModeleTableau::modelReset, guide, aligner, Qt::QueuedConnection);
    aligner();
}

void Tableau::Activer(int ligne, int colonne)
{
    emit Activee(ligne, colonne);
    if (modele->flags(modele->index(ligne, colonne)) & Qt::ItemIsEditable)
        Editer(ligne, colonne);
    else
        Dire_Fermee(ligne, colonne);
}

bool Tableau::Dire_Fermee(int ligne, int colonne)
{
    const bool a_dire = modele->hasIndex(ligne, colonne) && Colonnes()[size_t(colonne)].saisie != Aucune;
    if (a_dire)
        emit Fermee(ligne, colonne);
    return a_dire;
}

void Tableau::mousePressEvent(QMouseEvent* evenement)
{
    Finir_Saisie();
    liste = {};
    if (evenement->button() != Qt::RightButton || !currentIndex().isValid())
        QTableView::mousePressEvent(evenement);
}

void Tableau::mouseDoubleClickEvent(QMouseEvent* evenement)
{
    const QModelIndex index = indexAt(evenement->position().toPoint());
    if (evenement->button() != Qt::LeftButton || !index.isValid())
        return;
    Choisir(index.row(), index.column());
    Activer(index.row(), index.column());
}

bool Tableau::Quitter_Saisie()
{
    refusee = false;
    Finir_Saisie();
    return !refusee;
}

void Tableau::Mener()
{
    if (liste.Entrer(Derniere()) && Colonnes()[size_t(Colonne_Courante())].enchaine)
        Avancer(1);
}

// Under the last row there is no cell: the open one would take what is typed next, too.
void Tableau::Descendre(QKeyEvent* touche)
{
    const bool tapee = En_Saisie();
    if (!Quitter_Saisie() || !liste.Descendre(tapee, Derniere()))
        return;
    const ListeTapee suite = liste;
    QTableView::keyPressEvent(touche);
    liste = suite;
}

void Tableau::keyPressEvent(QKeyEvent* evenement)
{
    const int touche = evenement->key();
    const bool entree = touche == Qt::Key_Return || touche == Qt::Key_Enter;
    if (entree && liste.Touche_Due())
        return Mener();
    if (touche == Qt::Key_Down)
        return Descendre(evenement);
    if ((touche == Qt::Key_Up || touche == Qt::Key_PageUp || touche == Qt::Key_PageDown) && !Quitter_Saisie())
        return;
    if (touche == Qt::Key_Up && !liste.Remonter())
        return;
    const bool ouverte = modele->flags(currentIndex()) & Qt::ItemIsEditable, espace = touche == Qt::Key_Space && !ouverte;
    const bool efface = ouverte && !En_Saisie() && (touche == Qt::Key_Delete || touche == Qt::Key_Backspace);
    const bool colle = currentIndex().isValid() && !En_Saisie() && evenement->matches(QKeySequence::Paste);
    const Colonne forme = efface ? Colonnes()[size_t(Colonne_Courante())] : Colonne();
    if (forme.saisie == Liste && !liste.Attend_Un_Clic())   // nothing can be typed there
        return void(Saisir(currentIndex(), {}));
    const bool sans_texte = currentIndex().isValid() && Texte(Ligne_Courante(), Colonne_Courante()).isEmpty();
    if (entree && ouverte && sans_texte && !En_Saisie() && !liste.Attend_Un_Clic() && Colonnes()[size_t(Colonne_Courante())].enchaine)
        return Mener();   // nothing stands there in the list, as in a cell that is open
    // Qt opens no cell by these keys. An empty one with a list stays closed: the next arrow would choose in it.
    const bool vide = efface && !(forme.choix && sans_texte);
    if ((entree && liste.Attend_Un_Clic()) || vide || (colle && Colonnes()[size_t(Colonne_Courante())].saisie == Libre))
        edit(currentIndex(), AnyKeyPressed, evenement);
    else if ((entree || espace) && currentIndex().isValid() && !En_Saisie())
        Activer(Ligne_Courante(), Colonne_Courante());
    else
        QTableView::keyPressEvent(evenement);
}

void Tableau::contextMenuEvent(QContextMenuEvent* evenement)
{
    Finir_Saisie();
    emit Menu_Demande(evenement->globalPos());
}

// The grid scrolls on as far as the last slanted titles lean.
void Tableau::updateGeometries()
{
    QScrollBar* barre = horizontalScrollBar();
    const int avant = barre->value();
    QTableView::updateGeometries();
    if (titres->Debord() > 0) {
        barre->setMaximum(std::max(0, titres->length() + titres->Debord() - viewport()->width()));
        barre->setValue(avant);
    }
}

void Tableau::paintEvent(QPaintEvent* evenement)
{
    QTableView::paintEvent(evenement);
    const QRect libre = viewport()->rect().adjusted(marge_conseil, verticalHeader()->length(), -marge_conseil, 0);
    if (accessibleDescription().isEmpty() || libre.height() < hauteur_ligne)
        return;
    QPainter peintre(viewport());
    peintre.setFont(Apparence::Police(14));
    peintre.setPen(palette().color(Apparence::Role_Doux));
    peintre.drawText(libre, Qt::AlignCenter | Qt::TextWordWrap, accessibleDescription());
}

// Nothing is typed out of sight.
void Tableau::scrollContentsBy(int dx, int dy)
{
    QTableView::scrollContentsBy(dx, dy);
    if (!viewport()->rect().intersects(visualRect(currentIndex())))
        Finir_Saisie();
}
