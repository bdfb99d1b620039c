#include "controls/week/TitreEmploi.h"

#include "common/output/Entete.h"
#include "common/run/Numerotes.h"
#include "common/school/Calendrier.h"
#include "controls/forms/Conseils.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "platform/Traduction.h"

#include <QGridLayout>
#include <QInputDialog>
#include <QMouseEvent>
#include <QToolButton>

namespace
{
constexpr int titre_pixels = 24, grand_titre_pixels = 27, titre_minimum = 14, ecart = 12;
constexpr int place_minimum = 80;   // of a text that ends in dots
constexpr int place_aide = 16;      // of the window's "?", over the right end
constexpr QPalette::ColorRole doux = Apparence::Role_Doux;

QLabel* Texte(const QString& nom, const QString& texte, int pixels, QFont::Weight graisse, QPalette::ColorRole role)
{
    auto* etiquette = Nomme<QLabel>(nom, texte);
    etiquette->setTextFormat(Qt::PlainText);
    etiquette->setFont(Apparence::Police(pixels, graisse));
    etiquette->setForegroundRole(role);
    return etiquette;
}

// The whole text is told under the pointer.
void Abreger(QLabel* etiquette, const QString& texte, int place)
{
    etiquette->setText(etiquette->fontMetrics().elidedText(texte, Qt::ElideRight, place));
    etiquette->setToolTip(etiquette->text() == texte ? QString() : texte);
}

// "" when there are names to choose from.
QString Rien_A_Montrer(const Base& base, Vue::Genre genre)
{
    static constexpr std::pair<const char*, const char*> tables[]
        = {{"Classe", "Classes"}, {"Enseignant", "Enseignants"}, {"Salle", "Salles"}, {"Matière", "Matières"}};
    const auto& [table, bouton] = tables[genre];
    return base.Lire("SELECT 1 FROM " + Base::Nom(table) + " LIMIT 1").Vide() ? Commencer_Par(bouton) : QString();
}
}

TitreEmploi::TitreEmploi(const Contexte& contexte, Usage usage) : contexte(contexte), usage(usage)
{
    effectif = Creer_Effectif();
    QLayout* milieu = Creer_Titre();
    validite = Creer_Validite();
    for (QLabel* etiquette : {Label4, Label8, Label10}) {
        etiquette->installEventFilter(this);
        etiquette->setCursor(Qt::PointingHandCursor);
    }

    auto* parties = new QGridLayout(this);
    parties->addLayout(effectif, 0, 0, Qt::AlignTop);
    parties->addLayout(milieu, 0, 1);
    parties->addLayout(validite, 0, 2);
    parties->setColumnStretch(0, 1);
    parties->setColumnStretch(1, 2);
    parties->setColumnStretch(2, 1);

    Image9->setVisible(usage == Emplois);
    LabAnnee->setText(Entete::Texte_Annee(contexte, contexte.textes.langue));
}

QLayout* TitreEmploi::Creer_Effectif()
{
    Image_Cap = Nomme<QLabel>("Image_Cap");
    Cap = Texte("Cap", {}, 14, QFont::DemiBold, QPalette::WindowText);
    Image_Email = Nomme<QLabel>("Image_Email");
    Image_Email->setPixmap(Apparence::Icone("courrier").pixmap(16, 16));
    Lab_Email = Texte("Lab_Email", {}, 12, QFont::Normal, doux);

    auto* a_gauche = new QGridLayout;
    a_gauche->setHorizontalSpacing(6);
    a_gauche->setVerticalSpacing(2);
    a_gauche->addWidget(Image_Cap, 0, 0);
    a_gauche->addWidget(Cap, 0, 1, Qt::AlignLeading);
    a_gauche->addWidget(Image_Email, 1, 0);
    a_gauche->addWidget(Lab_Email, 1, 1, Qt::AlignLeading);
    a_gauche->setColumnStretch(1, 1);
    return a_gauche;
}

QLayout* TitreEmploi::Creer_Titre()
{
    Label2 = Texte("Label2", "Emploi du Temps de:", 14, QFont::Normal, doux);
    Label4 = Texte("Label4", {}, titre_pixels, QFont::Bold, QPalette::WindowText);
    Label13 = Texte("Label13", {}, 13, QFont::Normal, doux);
    Lab_Ram = Texte(usage == Examens ? "Label14" : "Lab_Ram", {}, 12, QFont::DemiBold, doux);

    auto* haut = new QHBoxLayout;
    haut->setSpacing(8);
    haut->addStretch();
    haut->addWidget(Label2, 0, Qt::AlignVCenter);
    haut->addWidget(Label4);
    haut->addStretch();
    sous_titre = new QWidget;   // the whole line can be pressed, also while there is no message
    sous_titre->setToolTip(Traduit("Ajout de Message"));
    sous_titre->setCursor(Qt::PointingHandCursor);
    sous_titre->installEventFilter(this);
    auto* bas = new QHBoxLayout(sous_titre);
    bas->setContentsMargins(0, 0, 0, 0);
    bas->setSpacing(ecart);
    bas->addStretch();
    bas->addWidget(Label13);
    bas->addWidget(Lab_Ram);
    bas->addStretch();
    auto* milieu = new QVBoxLayout;
    milieu->setSpacing(0);
    milieu->addLayout(haut, 1);
    milieu->addWidget(sous_titre);
    return milieu;
}

QLayout* TitreEmploi::Creer_Validite()
{
    Label7 = Texte("Label7", "valable du :", 12, QFont::Normal, doux);
    Label8 = Texte("Label8", {}, 12, QFont::DemiBold, QPalette::WindowText);
    Label9 = Texte("Label9", "au :", 12, QFont::Normal, doux);
    Label10 = Texte("Label10", {}, 12, QFont::DemiBold, QPalette::WindowText);
    LabAnnee = Texte("LabAnnée", {}, 12, QFont::Normal, doux);
    Image9 = Bouton_Icone("Image9", "visibilite", Traduit("Visibilité des Dates"));
    Image9->setIconSize({16, 16});
    Image9->setAutoRaise(true);
    Image9->setFocusPolicy(Qt::NoFocus);
    connect(Image9, &QToolButton::clicked, this, &TitreEmploi::Dates_Pressees);

    auto* dates = new QGridLayout;
    dates->setSpacing(0);
    dates->setHorizontalSpacing(4);
    dates->setColumnStretch(0, 1);
    const Qt::Alignment fin_ligne = Qt::AlignTrailing | Qt::AlignVCenter;
    dates->addWidget(Label7, 0, 0, fin_ligne);
    dates->addWidget(Label8, 0, 1, fin_ligne);
    dates->addWidget(Label9, 1, 0, fin_ligne);
    dates->addWidget(Label10, 1, 1, fin_ligne);
    dates->addWidget(LabAnnee, 2, 0, 1, 2, fin_ligne);
    auto* a_droite = new QHBoxLayout;
    a_droite->addStretch();
    a_droite->addWidget(Image9, 0, Qt::AlignTop);
    a_droite->addLayout(dates);
    return a_droite;
}

// Exams are told on a green ground: they must not be taken for the timetable.
void TitreEmploi::Annoncer(const Titres& titres)
{
    if (Legende_Titre.isEmpty())
        Legende_Titre = Label2->text();
    Label2->setText(titres.Annonce.isEmpty() ? Legende_Titre : titres.Annonce);
    Label2->setMargin(titres.Examens ? 3 : 0);
    Label2->setAutoFillBackground(titres.Examens);
    Label2->setPalette({});
    if (titres.Examens) {
        Apparence::Colorer(Label2, QPalette::Window, Couleurs::Fond_Vert);
        Apparence::Colorer(Label2, Label2->foregroundRole(), Qt::white);
    }
}

void TitreEmploi::Montrer(const Titres& titres, Vue::Genre genre, bool meme_nom)
{
    Annoncer(titres);
    if (std::exchange(lu, titres.Titre) != titres.Titre || !meme_nom)
        titre = titres.Titre;
    detail = titre.isEmpty() ? Rien_A_Montrer(contexte.base, genre) : titres.Detail;
    Label13->setVisible(!detail.isEmpty());
    Lab_Email->setText(titres.Email);
    for (QLabel* courriel : {Image_Email, Lab_Email})
        courriel->setVisible(!titres.Email.isEmpty());
    places = titres.Effectif;
    icone_places = genre == Vue::Salle ? "salles" : "effectif";
    Montrer_Compte({});
}

void TitreEmploi::Montrer_Compte(const QString& compte)
{
    Cap->setText(compte.isEmpty() ? places : compte);
    for (QLabel* partie : {Image_Cap, Cap})
        partie->setVisible(!Cap->text().isEmpty());
    Image_Cap->setPixmap(Apparence::Icone(compte.isEmpty() ? icone_places : "dido-etude").pixmap(16, 16));
    Ajuster();
}

void TitreEmploi::Editer_Titre()
{
    QString annonce = contexte.textes.Texte(Numerote::Titre_Message), question = Traduit("Modification");
    if (usage == Examens) {   // the frame has no room for the question
        annonce = question;
        question = Traduit("Introduisez Une Nouvelle Chaine");
    }
    const QString texte = QInputDialog::getText(this, annonce, question, QLineEdit::Normal, titre);
    if (!texte.isEmpty())
        titre = texte;
    Ajuster();
}

void TitreEmploi::Montrer_Validite(const QDate& du, const QDate& au)
{
    debut = du;
    fin = au;
    Label8->setText(Calendrier::Date_Longue(debut, contexte.textes.langue));
    if (usage == Examens && !debut.isValid())
        Label8->setText("…");   // the date is set by a click on it
    Label10->setText(Calendrier::Date_Longue(fin, contexte.textes.langue));
    Ajuster();
}

void TitreEmploi::Montrer_Dates(bool oui)
{
    for (QLabel* date : {Label7, Label8, Label9, Label10})
        date->setVisible(oui);
}

void TitreEmploi::Regler_Police(const QString& nouvelle, bool plus_grande)
{
    famille = nouvelle;
    grande = plus_grande;
}

void TitreEmploi::Aligner(int du, int au)
{
    gauche = du;
    droite = au;
    Ajuster();
}

// The middle takes what the sides leave. A long title shrinks, then ends in dots; what a teacher is makes room for the message.
// No text may be wider than its place: it would push the panel and the buttons off the screen.
void TitreEmploi::Ajuster()
{
    const int marge = std::max(place_aide, width() - droite);
    layout()->setContentsMargins(gauche, 2, marge, 5);
    const int cote = std::max(effectif->sizeHint().width(), validite->sizeHint().width()) + ecart;
    const int milieu = width() - marge - gauche - 2 * cote, place = std::max(place_minimum, milieu - Label2->sizeHint().width() - ecart);
    QFont police = Apparence::Police(grande ? grand_titre_pixels : titre_pixels, QFont::Bold);
    if (!famille.isEmpty())
        police.setFamilies(QStringList{famille} + police.families());
    while (police.pixelSize() > titre_minimum && QFontMetrics(police).horizontalAdvance(titre) > place)
        police.setPixelSize(police.pixelSize() - 1);
    Label4->setFont(police);
    Abreger(Label4, titre, place);
    if (usage == Examens && Label4->toolTip().isEmpty())
        Label4->setToolTip(Traduit("Cliquer pour Editer"));
    Abreger(Lab_Ram, message, std::max(place_minimum, milieu - (detail.isEmpty() ? 0 : place_minimum + ecart)));
    if (usage == Examens && Lab_Ram->toolTip().isEmpty())
        Lab_Ram->setToolTip(Traduit("Message"));
    Abreger(Label13, detail, std::max(place_minimum, milieu - (message.isEmpty() ? 0 : Lab_Ram->sizeHint().width() + ecart)));
}

void TitreEmploi::Editer_Message()
{
    if (usage == Examens)   // no answer takes the message away
        return Montrer_Message(
            QInputDialog::getText(this, Traduit("Message"), Traduit("Introduisez Une Nouvelle Chaine"), QLineEdit::Normal, message));
    bool oui = false;
    const QString texte = QInputDialog::getText(this, contexte.textes.Texte(Numerote::Titre_Message),
        contexte.textes.Texte(Numerote::Message_Au_Dessus), QLineEdit::Normal, message, &oui);
    if (oui)
        Montrer_Message(texte);
}

void TitreEmploi::Montrer_Message(const QString& texte)
{
    message = texte;
    Ajuster();
}

bool TitreEmploi::eventFilter(QObject* objet, QEvent* evenement)
{
    if (evenement->type() != QEvent::MouseButtonRelease)
        return QWidget::eventFilter(objet, evenement);
    if (objet == sous_titre)
        Editer_Message();
    else if (objet == Label4)
        emit Titre_Presse(static_cast<QMouseEvent*>(evenement)->modifiers());
    else
        emit Semaine_Demandee(objet == Label8 ? debut : fin, Label10->mapToGlobal(Label10->rect().bottomLeft()));
    return true;
}
