#include "timetable/records/ChampFiche.h"

#include "common/run/Lettres.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Depart.h"
#include "controls/look/Apparence.h"
#include "platform/Traduction.h"

#include <QAction>
#include <QApplication>
#include <QCheckBox>
#include <QComboBox>
#include <QAbstractItemView>
#include <QCompleter>
#include <QGuiApplication>
#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QMouseEvent>
#include <QPainter>
#include <QTimer>
#include <QWindow>

#include <algorithm>
#include <utility>

namespace
{
constexpr int largeur_code = 90, largeur_courte = 110, largeur_moyenne = 160, largeur_pleine = 220, largeur_extreme = 325;

int Largeur(const Colonne& colonne)
{
    if (Champs::Secret(colonne))
        return largeur_moyenne;
    if (colonne.type != "TEXT")
        return colonne.type == "DATE" ? largeur_courte : largeur_code;
    return colonne.taille <= 10 ? largeur_courte : colonne.taille <= 15 ? largeur_moyenne : largeur_pleine;
}

// What is typed takes the place of a value: by Tab, by a click, after a look at the entries. A second click places the cursor.
class ListeFiche : public QComboBox
{
public:
    explicit ListeFiche(bool libre)
    {
        setEditable(libre);
        if (!libre)
            return;
        connect(lineEdit(), &QLineEdit::textEdited, this, [this] { entame = true; });
        completer()->setCompletionMode(QCompleter::PopupCompletion);
        for (QWidget* partie : {static_cast<QWidget*>(lineEdit()), static_cast<QWidget*>(completer()->popup())})
            partie->installEventFilter(this);
    }

    void Poser(const QString& valeur)
    {
        if (!isEditable())
            return;
        setEditText(valeur);
        entame = false;
        if (window()->focusWidget() == this)   // an arrow has led to another record, or the desktop still has to give the keyboard back
            lineEdit()->selectAll();
    }

protected:
    bool eventFilter(QObject* partie, QEvent* evenement) override
    {
        if (partie != lineEdit())
            return evenement->type() == QEvent::MouseButtonPress && Cliquer_A_Cote(static_cast<QMouseEvent*>(evenement));
        const bool relache
            = evenement->type() == QEvent::MouseButtonRelease && static_cast<QMouseEvent*>(evenement)->button() == Qt::LeftButton;
        if (!relache || std::exchange(entame, true) || lineEdit()->hasSelectedText())
            return false;
        lineEdit()->selectAll();
        return true;   // the line would keep the selection for the middle button
    }

    void focusInEvent(QFocusEvent* evenement) override
    {
        QComboBox::focusInEvent(evenement);
        const bool de_ses_lignes = evenement->reason() == Qt::PopupFocusReason;
        entame = entame && (de_ses_lignes || evenement->reason() == Qt::ActiveWindowFocusReason);
        if (de_ses_lignes && lineEdit() && !lineEdit()->isModified())
            lineEdit()->selectAll();
    }

    // Left by the keyboard, Qt picks the entry that differs from the text by its case only: "PERmanent" for "Permanent".
    void focusOutEvent(QFocusEvent* evenement) override
    {
        const QSignalBlocker silence(lineEdit() && !lineEdit()->isModified() ? lineEdit() : nullptr);
        QComboBox::focusOutEvent(evenement);
    }

private:
    // A click beside the suggestions closes them, and does what it was made for.
    bool Cliquer_A_Cote(const QMouseEvent* clic)
    {
        if (completer()->popup()->rect().contains(clic->position().toPoint()))
            return false;
        completer()->popup()->hide();
        if (QWidget* vise = QApplication::widgetAt(clic->globalPosition().toPoint())) {
            if (!vise->isActiveWindow())
                vise->activateWindow();
            QWindow* fenetre = vise->window()->windowHandle();
            QMouseEvent sien(clic->type(), fenetre->mapFromGlobal(clic->globalPosition()), clic->globalPosition(), clic->button(),
                clic->buttons(), clic->modifiers());
            QApplication::sendEvent(fenetre, &sien);
        }
        return true;
    }

    bool entame = false;   // by a click or a key, since it was entered or shows this value
};

// Short of room it ends in "…".
class Explication : public QLabel
{
protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter peintre(this);
        peintre.setPen(palette().color(foregroundRole()));
        peintre.setLayoutDirection(text().isRightToLeft() ? Qt::RightToLeft : Qt::LeftToRight);
        peintre.drawText(rect(), int(alignment()), fontMetrics().elidedText(text(), Qt::ElideRight, width()));
    }
};

// In the Arabic interface every value stands at its label, whatever its letters; Arabic names always begin at the right.
Qt::Alignment Cote(const Colonne& colonne)
{
    const bool droite = QGuiApplication::isRightToLeft() || colonne.nom.endsWith("_Ar");
    return Qt::AlignVCenter | Qt::AlignAbsolute | (droite ? Qt::AlignRight : Qt::AlignLeft);
}
}

QAction* Saisir_Secret(QLineEdit* boite, std::function<void()> retirer)
{
    boite->setEchoMode(QLineEdit::Password);
    QAction* retrait = boite->addAction(Apparence::Icone("supprimer"), QLineEdit::TrailingPosition);
    retrait->setObjectName("Retrait");
    QObject::connect(retrait, &QAction::triggered, boite, retirer);
    return retrait;
}

ChampFiche::ChampFiche(const QString& nom, const Colonne& colonne, const Choix* choix, const Liens::Cle* nommees)
    : choix(choix), nommees(nommees)
{
    auto* rangee = Sans_Marges<QHBoxLayout>(this, Apparence::Ecart);
    if (!choix) {
        Construire_Boite(colonne);
    } else if (choix->genre == Choix::Coche) {
        coche = new QCheckBox;
        connect(coche, &QCheckBox::clicked, this, [this](bool oui) { emit Saisi(oui ? "1" : "0"); });
        Placer(coche, largeur_code);
    } else {
        Construire_Liste(colonne);
        rangee->addWidget(sens, 1);
    }
    rangee->addStretch();
    Controle()->setObjectName(nom);
    setFocusProxy(Controle());
}

ChampFiche::~ChampFiche()
{
    if (liste)
        liste->disconnect(this);   // it tells what was chosen while the keyboard leaves it, also when it goes itself
}

void ChampFiche::Construire_Boite(const Colonne& colonne)
{
    boite = new QLineEdit;
    boite->setAlignment(Cote(colonne));
    boite->setMaxLength(Champs::Longueur(colonne));
    if (Champs::Secret(colonne))
        retrait = Saisir_Secret(boite, [this] {
            Montrer(Secret_Retire, false);
            emit Saisi(Secret_Retire);
        });
    connect(boite, &QLineEdit::textEdited, this, &ChampFiche::Changer);
    Dire_Le_Plein(boite);
    Placer(boite, Largeur(colonne));
}

void ChampFiche::Construire_Liste(const Colonne& colonne)
{
    liste = new ListeFiche(choix->genre == Choix::Libre);
    liste->setInsertPolicy(QComboBox::NoInsert);
    if (liste->lineEdit()) {
        liste->lineEdit()->setAlignment(Cote(colonne));
        liste->lineEdit()->setMaxLength(std::max(Champs::Longueur(colonne), 60));   // an entry is longer than its code
        connect(liste->lineEdit(), &QLineEdit::textEdited, this, [this](const QString& texte) {
            Changer(Valeur(texte));
            // A name that is typed out needs no suggestions: open, they would take the next Enter.
            QTimer::singleShot(0, liste, [this] {
                const QCompleter* noms = liste->completer();
                if (noms->completionCount() == 1 && Valeur(noms->currentCompletion()) == Valeur(liste->currentText()))
                    noms->popup()->hide();
            });
        });
        Au_Depart(liste->lineEdit(), [this] { Completer(); });
    }
    connect(liste, &QComboBox::activated, this, [this](int rang) {
        const Entree entree = entrees[size_t(rang)];
        Prendre(entree);
        // A suggestion writes its whole line there afterwards. An arrow may have led to another record meanwhile.
        QTimer::singleShot(0, this, [this, entree] {
            if (liste->currentText() == entree.texte)
                Poser(entree);
        });
    });
    const bool code = nommees && nommees->code;   // it stands in a short list, what it means beside it
    Placer(liste, code ? largeur_code : choix->genre == Choix::Rang ? largeur_moyenne : std::max(Largeur(colonne), largeur_courte));
    sens = new Explication;
    sens->setAlignment(Cote(colonne));
    sens->setForegroundRole(Apparence::Role_Doux);
    sens->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
}

void ChampFiche::Placer(QWidget* nouveau, int largeur)
{
    controle = nouveau;
    controle->setMinimumWidth(largeur);
    controle->setMaximumWidth(largeur == largeur_pleine ? largeur_extreme : largeur);
    static_cast<QHBoxLayout*>(layout())->addWidget(controle, largeur == largeur_pleine);
}

void ChampFiche::Lister(const std::vector<Entree>& nouvelles, const Domaine& dites)
{
    entrees = nouvelles;
    domaine = dites;
    liste->clear();
    for (const Entree& entree : entrees)
        liste->addItem(entree.texte);
}

void ChampFiche::Montrer(const QString& texte, bool mot_de_passe_pose)
{
    Controle()->setPalette({});
    complete.clear();
    if (boite) {
        const bool retire = retrait && texte == Secret_Retire;
        mot_de_passe_pose = mot_de_passe_pose && !retire;
        if (retrait)
            retrait->setVisible(mot_de_passe_pose);
        boite->setPlaceholderText(mot_de_passe_pose ? QStringLiteral("••••••") : QString());
        // What is selected may be about to be pasted over.
        if (const QString montre = retire ? QString() : texte; boite->isModified() || boite->text() != montre) {
            boite->setText(montre);
            boite->setCursorPosition(0);
        }
    } else if (coche) {
        coche->setChecked(texte == "1");
    } else {
        const auto entree = std::ranges::find(entrees, texte, &Entree::valeur);
        liste->setCurrentIndex(entree == entrees.end() ? -1 : int(entree - entrees.begin()));
        Poser(entree == entrees.end() ? Entree{texte, texte} : *entree);
        Expliquer();
    }
}

void ChampFiche::Changer(const QString& texte)
{
    Controle()->setPalette({});
    if (liste)
        Expliquer();
    emit Saisi(texte);
}

void ChampFiche::Poser(const Entree& entree)
{
    static_cast<ListeFiche*>(liste)->Poser(choix->en_mots ? entree.texte : entree.valeur);
}

void ChampFiche::Prendre(const Entree& entree)
{
    Poser(entree);
    Changer(entree.valeur);
}

QList<Entree> ChampFiche::Designees() const
{
    const QString tape = liste->currentText();
    const QStringList possibles = domaine.Possibles(tape);
    QList<Entree> designees;
    std::ranges::copy_if(entrees, std::back_inserter(designees), [&](const Entree& entree) { return possibles.contains(entree.valeur); });
    const auto textes = [](const Entree& entree) { return QStringList{entree.valeur, entree.texte, entree.sens}; };
    return designees.isEmpty() ? Designes(tape, entrees, textes) : designees;   // words of the list, or a whole line of it
}

// The list has the names or codes of records, or words that are counted by: the beginning of one of them stands for it, "phy", but "1re1"
// isn't "1re10". Typed again, it stays, where it can be stored.
void ChampFiche::Completer()
{
    QLineEdit* texte = liste ? liste->lineEdit() : nullptr;
    if (!texte || !texte->isModified())
        return;
    texte->setModified(false);
    if (nommees && nommees->aussi.isEmpty())
        return;
    if (texte->text().trimmed() == std::exchange(complete, texte->text().trimmed()) && !domaine.Ferme())
        return;
    if (const QList<Entree> designees = Designees(); designees.size() == 1)
        Prendre(designees[0]);
    else
        Expliquer();
}

void ChampFiche::Expliquer()
{
    const QString valeur = Valeur(liste->currentText());
    const auto entree = std::ranges::find_if(entrees, [&](const Entree& e) { return Base::Egaux(e.valeur, valeur); });
    const bool tapee = liste->lineEdit() && liste->lineEdit()->isModified();   // still: it may be the beginning of several
    const bool inconnue = !valeur.trimmed().isEmpty() && (tapee ? Designees().isEmpty() : entree == entrees.end());
    if (choix->en_mots && inconnue)
        sens->setText(Traduit("vaut « Permanent »"));
    else if (nommees && !nommees->aussi.isEmpty() && inconnue)
        sens->setText(Traduit("nom sans fiche"));
    else
        sens->setText(entree == entrees.end() || entree->sens.isEmpty() ? choix->unite : entree->sens);
    if (inconnue && !tapee && domaine.Ferme())   // a narrow window has no room for the words
        Apparence::Colorer(controle, QPalette::Base, Couleurs::Refus_Pale);
    setToolTip(sens->text());
    sens->setVisible(!sens->text().isEmpty());
}

// What is stored for a text of the list.
QString ChampFiche::Valeur(const QString& texte) const
{
    const auto entree = std::ranges::find_if(entrees, [&](const Entree& e) { return e.texte.compare(texte, Qt::CaseInsensitive) == 0; });
    return entree == entrees.end() ? texte : entree->valeur;
}

void ChampFiche::Verrouiller(bool verrou)
{
    if (boite)
        boite->setReadOnly(verrou);
    else
        Controle()->setEnabled(!verrou);
}

void ChampFiche::Refuser()
{
    Apparence::Colorer(Controle(), QPalette::Base, Couleurs::Refus_Pale);
    Apparence::Colorer(Controle(), Apparence::Role_Bord, Couleurs::Refus);
    Controle()->setFocus();
    if (QLineEdit* texte = liste ? liste->lineEdit() : boite)   // what is typed next takes its place
        texte->selectAll();
}
