#include "controls/week/Seance.h"

#include <QApplication>
#include <QHelpEvent>
#include <QMouseEvent>
#include <QPainter>
#include <QToolTip>

namespace
{
constexpr int touche_alt_droite = 0xffea;   // X11 key symbol

// Qt tells the modifier keys of an event, but neither whether Tab is held nor which Alt is.
class Guetteur : public QObject
{
public:
    static Guetteur& Suivre()
    {
        static Guetteur* clavier = [] {
            auto* nouveau = new Guetteur(qApp);
            qApp->installEventFilter(nouveau);
            return nouveau;
        }();
        return *clavier;
    }

    bool tab = false, alt_droite = false;

protected:
    using QObject::QObject;

    bool eventFilter(QObject*, QEvent* evenement) override
    {
        if (evenement->type() == QEvent::ApplicationDeactivate)
            tab = alt_droite = false;
        if (evenement->type() != QEvent::KeyPress && evenement->type() != QEvent::KeyRelease)
            return false;
        const auto* touche = static_cast<QKeyEvent*>(evenement);
        const bool tenue = evenement->type() == QEvent::KeyPress || touche->isAutoRepeat();
        if (touche->key() == Qt::Key_Tab || touche->key() == Qt::Key_Backtab)
            tab = tenue;
        if (touche->nativeVirtualKey() == touche_alt_droite)
            alt_droite = tenue;
        return false;
    }
};

bool Maj_Seule(Qt::KeyboardModifiers touches)
{
    return (touches & (Qt::ShiftModifier | Qt::ControlModifier | Qt::AltModifier)) == Qt::ShiftModifier;
}

// Of groups that alternate, a cell leaves out the third, and the second where it has the subject of the first.
QString Dire_Parties(const Cellule& cellule, const AffichageSeance& affichage)
{
    QStringList lignes;
    for (const Partie& partie : cellule.seine.Forme().Parties()) {
        const LignesPartie dites = Lire_Partie(cellule, affichage, partie.bloc);
        QStringList textes{dites.matiere, dites.enseignant, dites.salle};
        textes.removeAll({});
        const char* const semaine = affichage.Mode_Arabe() ? (partie.semaine == 1 ? "أ" : "ب") : (partie.semaine == 1 ? "A" : "B");
        // Of several classes in the cell of a teacher, each has groups of its own.
        const QString groupe = cellule.Classes_Jointes.isEmpty() ? ' ' + QString::number(partie.groupe) : QString();
        if (!dites.Vide())
            lignes << semaine + groupe + " : " + textes.join(" – ");
    }
    return lignes.join('\n');
}
}

Seance::Touches Seance::Touches::Tenues(Qt::MouseButton bouton)
{
    const Guetteur& clavier = Guetteur::Suivre();
    const Qt::KeyboardModifiers touches = QGuiApplication::keyboardModifiers();
    return {clavier.tab, bouton == Qt::MiddleButton || (touches & Qt::AltModifier && !clavier.alt_droite),
        bool(touches & Qt::ControlModifier), bool(touches & Qt::ShiftModifier)};
}

std::optional<Seance::Demande> Seance::Decider_Clic(const Cellule& cellule, const AffichageSeance& affichage, const Droits& droits,
    const Touches& touches, bool flottante, bool sur_absence)
{
    if (!droits.Locale && !droits.Priviligie)
        return {};
    const bool retirable = affichage.vue.genre == Vue::Classe || affichage.vue.genre == Vue::Salle;
    if (sur_absence && retirable && droits.Pointer && touches.Maj && !touches.Ctrl)
        return Absence_Enseignants;
    if (cellule.Groupe)
        return {};
    const bool occupee = affichage.vue.genre == Vue::Classe && !flottante && !cellule.Vide();
    if (occupee && touches.Alt && droits.Pointer)
        return Emploi_Enseignant;
    if (!affichage.vue.Mode_Rattrapage)
        return droits.Locale ? std::optional(Saisie) : std::nullopt;
    const bool appel = touches.Ctrl && !touches.Maj && !touches.Alt && !touches.Tab && droits.Pointer;
    if (!occupee)   // a roll may have been called for a session that has moved since
        return appel && affichage.vue.genre == Vue::Classe && !flottante ? std::optional(Absence_Etudiants) : std::nullopt;
    if (touches.Tab)
        return Rattrapage;
    if (!droits.Pointer || (!touches.Ctrl && !touches.Maj))
        return {};
    if (touches.Ctrl)
        return touches.Maj ? Retard : Absence_Etudiants;
    return Absence_Enseignants;
}

Seance::Seance(QWidget* parent) : QWidget(parent)
{
    setFocusPolicy(Qt::ClickFocus);
    setMouseTracking(true);
    Guetteur::Suivre();
}

void Seance::Changer()
{
    disposition.reset();
    update();
}

void Seance::Montrer(const Cellule& nouvelle)
{
    if (nouvelle == cellule)
        return;
    cellule = nouvelle;
    Changer();
}

void Seance::Regler(const AffichageSeance& nouveau)
{
    affichage = nouveau;
    Placer(place);
    Changer();
}

void Seance::Placer(const QRect& twips)
{
    if (twips.size() != place.size())
        Changer();
    place = twips;
    const double pixel = affichage.twips_par_pixel;
    setGeometry(Pixels({place.x() / pixel, place.y() / pixel, place.width() / pixel, place.height() / pixel}));
}

void Seance::Selectionner(bool oui)
{
    etat.selectionnee = oui;
    update();
}

void Seance::Marquer(Icone icone)
{
    if (etat.icone == icone)
        return;
    etat.icone = icone;
    update();
}

const DispositionSeance& Seance::Disposition() const
{
    if (!disposition) {
        AffichageSeance options = affichage;
        options.Heure |= geste == Etirement;
        disposition = Disposer(cellule, options, place.size());
    }
    return *disposition;
}

std::optional<int> Seance::Bloc_Clique() const
{
    if (!clic)
        return {};
    return Bloc_Sous(cellule, affichage, {double(clic->x()) / width(), double(clic->y()) / height()});
}

void Seance::paintEvent(QPaintEvent*)
{
    QPainter peintre(this);
    Peindre(peintre, rect(), cellule, affichage, etat, Disposition());
}

const DispositionSeance::Texte* Seance::Heure_Sous(const QPoint& point) const
{
    const DispositionSeance& d = Disposition();
    const QPointF twips = QPointF(point) * affichage.twips_par_pixel;
    for (const Texte* heure : {&d.debut, &d.duree, &d.fin}) {
        constexpr double autour = 45, hauteur = 150;
        // A recorded presence, or a session that was not held, shows its hour whatever is chosen.
        const bool pointee = (heure == &d.debut && cellule.Presence) || (heure == &d.fin && cellule.Absence_Globale);
        const double signe = pointee && d.semaine_a.isNull() ? 180 : 0;   // its tick or cross; of two weeks, a name may stand there
        const bool a_droite = heure->alignement == DispositionSeance::Droite;
        if ((heure->montre || pointee)
            && QRectF(heure->gauche - (a_droite ? signe : 0), heure->haut, heure->largeur + signe, hauteur)
                   .adjusted(-autour, -autour, autour, autour)
                   .contains(twips))
            return heure;
    }
    return nullptr;
}

bool Seance::Sur_Absence(const QPoint& point) const
{
    constexpr double autour = 30;
    return etat.icone == Icone::Absence && std::ranges::any_of(Disposition().absences, [&](const QRectF& absence) {
        return absence.adjusted(-autour, -autour, autour, autour).contains(QPointF(point) * affichage.twips_par_pixel);
    });
}

void Seance::mousePressEvent(QMouseEvent* evenement)
{
    depart = evenement->position().toPoint();
    geste = evenement->button() == Qt::LeftButton || evenement->button() == Qt::MiddleButton ? Clic : Aucun;
    const bool retrait = Sur_Absence(depart) && Maj_Seule(evenement->modifiers());   // in a short session the mark meets the hours
    if (const Texte* heure = evenement->button() == Qt::LeftButton && !retrait && !affichage.Epreuves ? Heure_Sous(depart) : nullptr) {
        geste = heure == &Disposition().duree ? Duree : Heure;
        if (geste == Duree && !Flottante())
            emit Duree_Pressee();
        return;
    }
    if (geste == Clic && etat.selectionnee && !affichage.vue.Mode_Rattrapage && Maj_Seule(evenement->modifiers())) {
        geste = Etirement;
        setCursor(affichage.Mode_Horizontal ? Qt::SizeHorCursor : Qt::SizeVerCursor);
        Changer();
        return;
    }
    emit Pressee(evenement->button(), evenement->modifiers());
}

void Seance::mouseMoveEvent(QMouseEvent* evenement)
{
    const QPoint point = evenement->position().toPoint(), ecran = evenement->globalPosition().toPoint();
    if (evenement->buttons() == Qt::NoButton) {
        const Texte* heure = affichage.vue.Mode_Rattrapage && droits.Pointer ? Heure_Sous(point) : nullptr;
        setCursor(heure && heure != &Disposition().duree ? Qt::PointingHandCursor : Qt::ArrowCursor);
    }
    if (geste == Etirement && Maj_Seule(evenement->modifiers()))
        Etirer(point);
    if (geste == Clic && evenement->buttons() & Qt::LeftButton && (point - depart).manhattanLength() >= QApplication::startDragDistance()) {
        geste = Glissement;
        etat.glissee = true;
        update();
        emit Glissement_Commence(mapToGlobal(depart));
    }
    if (geste == Glissement)
        emit Glissee(ecran);
}

// The far edge follows the pointer.
void Seance::Etirer(const QPoint& point)
{
    if (!Etirable())
        return;
    const int x = qRound(point.x() * affichage.twips_par_pixel), y = qRound(point.y() * affichage.twips_par_pixel);
    QRect nouvelle = place;
    if (!affichage.Mode_Horizontal)
        nouvelle.setHeight(y);
    else if (affichage.Mode_Arabe())
        nouvelle.setLeft(place.left() + x);
    else
        nouvelle.setWidth(x);
    const int minutes = Duree_Etiree(affichage.Mode_Horizontal ? nouvelle.width() : nouvelle.height(), affichage.Taille_90);
    if (nouvelle.isEmpty() || minutes <= 0)
        return;
    cellule.Duree = minutes;
    Placer(nouvelle);
    raise();   // over the free places that it grows into
    Changer();
}

void Seance::mouseReleaseEvent(QMouseEvent* evenement)
{
    const QPoint point = evenement->position().toPoint();
    const Geste fini = std::exchange(geste, Aucun);
    switch (fini) {
    case Aucun: break;
    case Clic:
        if (rect().contains(point))
            Cliquer(evenement->button(), point);
        break;
    case Heure:
        if (const Texte* heure = Heure_Sous(point); heure && heure == Heure_Sous(depart))
            Cliquer_Heure(heure);
        break;
    case Glissement:
        etat.glissee = false;
        update();
        emit Deposee(evenement->globalPosition().toPoint());
        break;
    case Etirement:
        unsetCursor();
        Changer();
        if (Etirable())
            emit Duree_Choisie(cellule.Duree);
        break;
    case Duree:
        if (!Flottante())
            emit Duree_Relachee();
        break;
    }
}

// Attendance is stored at the first click: the second one of a double click would take it back.
void Seance::mouseDoubleClickEvent(QMouseEvent* evenement)
{
    const bool pointage = affichage.vue.Mode_Rattrapage
        && (evenement->modifiers() & (Qt::ShiftModifier | Qt::ControlModifier) || Heure_Sous(evenement->position().toPoint()));
    if (!pointage)
        mousePressEvent(evenement);
}

void Seance::Cliquer(Qt::MouseButton bouton, const std::optional<QPoint>& point)
{
    clic = point;
    const bool sur_absence = point && Sur_Absence(*point);
    Touches touches = Touches::Tenues(bouton);
    const std::optional<Demande> demande = Decider_Clic(cellule, affichage, droits, touches, Flottante(), sur_absence);
    if (cellule.Groupe && !demande)
        QApplication::beep();
    if (!demande && (touches.Ctrl || touches.Maj))   // the advice tells why nothing is recorded
        QToolTip::showText(QCursor::pos(), conseils.seance, this);
    if (!demande || (bouton == Qt::MiddleButton && demande != Emploi_Enseignant))
        return;
    emit Demandee(*demande);
    if (demande != Rattrapage)
        return;
    // The keys still held after the dialog of the make-up session ask for more.
    touches = Touches::Tenues(bouton);
    touches.Tab = false;
    if (const auto suite = Decider_Clic(cellule, affichage, droits, touches, Flottante()))
        emit Demandee(*suite);
}

void Seance::Cliquer_Heure(const Texte* heure)
{
    const bool permis = (droits.Locale || droits.Priviligie) && droits.Pointer;
    if (affichage.vue.Mode_Rattrapage && affichage.vue.genre != Vue::Matiere && permis && !Flottante()
        && (!cellule.Vide() || cellule.Presence || cellule.Absence_Globale))
        emit Demandee(heure == &Disposition().debut ? Presence : Absence_Globale);
    else if (!droits.Pointer)
        QToolTip::showText(QCursor::pos(), conseils.seance, this);
}

void Seance::keyPressEvent(QKeyEvent* evenement)
{
    constexpr int pas = 30, plus_court = 60, plus_long = 240;
    const bool signe = evenement->key() == Qt::Key_Plus || evenement->key() == Qt::Key_Minus;
    const int touche = evenement->modifiers() & Qt::KeypadModifier && !(affichage.Epreuves && signe) ? 0 : evenement->key();
    int minutes = cellule.Duree;
    if (touche == Qt::Key_Escape && geste == Glissement)
        return Abandonner_Glissement();
    if (touche == Qt::Key_Return || evenement->key() == Qt::Key_Enter || touche == Qt::Key_Space) {
        if (!evenement->isAutoRepeat())   // a key that is still held from "Valider" opens nothing
            Cliquer(Qt::LeftButton);
        return;
    }
    if (touche == Qt::Key_Equal || touche == Qt::Key_Plus)
        minutes = minutes + pas > plus_long ? plus_court : minutes + pas;
    else if (touche == Qt::Key_Minus)
        minutes = minutes - pas < plus_court ? plus_long : minutes - pas;
    else
        return QWidget::keyPressEvent(evenement);
    emit Duree_Choisie(minutes);
    QApplication::beep();
}

void Seance::Abandonner_Glissement()
{
    geste = Aucun;
    etat.glissee = false;
    update();
    emit Glissement_Abandonne();
}

void Seance::focusInEvent(QFocusEvent*)
{
    etat.focus = true;
    update();
}

void Seance::focusOutEvent(QFocusEvent* evenement)
{
    etat.focus = false;
    update();
    if (geste == Glissement && evenement->reason() == Qt::ActiveWindowFocusReason)
        Abandonner_Glissement();
}

// The whole text of a line, for a long name may be cut; under it, what a click does.
QString Seance::Bulle(const QPoint& point) const
{
    if (Sur_Absence(point) && !conseils.absence.isEmpty())
        return conseils.absence;
    const DispositionSeance& d = Disposition();
    if (const Texte* heure = Heure_Sous(point); heure && heure != &d.duree)
        return heure == &d.debut ? conseils.debut : conseils.fin;
    QString texte;
    for (const Texte& ligne : d.lignes)
        if (ligne.montre && QRectF(ligne.gauche, ligne.haut, ligne.largeur, d.pas).contains(QPointF(point) * affichage.twips_par_pixel))
            texte = ligne.texte;
    if (!texte.isEmpty() && cellule.seine.Forme().code >= CodeSemaine::AB_Deux_Groupes)
        texte = Dire_Parties(cellule, affichage);
    if (texte.isEmpty() || conseils.seance.isEmpty())
        return texte + conseils.seance;
    const QChar sens(affichage.Mode_Arabe() ? 0x200F : 0x200E);   // the tooltip runs as the interface does, whatever the name's alphabet
    return sens + texte + "\n\n" + conseils.seance;
}

bool Seance::event(QEvent* evenement)
{
    if (evenement->type() != QEvent::ToolTip)
        return QWidget::event(evenement);
    const auto* aide = static_cast<QHelpEvent*>(evenement);
    QToolTip::showText(aide->globalPos(), Bulle(aide->pos()), this);
    return true;
}
