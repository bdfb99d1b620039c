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
    for (QLabel* etiquette : {texte_titre, date_debut, date_fin}) {
        etiquette->installEventFilter(this);
        etiquette->setCursor(Qt::PointingHandCursor);
    }

    auto* parties = new QGridLayout(this);
    parties->addLayout(effectif, 0, 0, Qt::AlignTop);
    parties->addLayout(milieu, 0, 1);
    parties->addLayout(validite, 0, 2, Qt::AlignTop);
    parties->setColumnStretch(0, 1);
    parties->setColumnStretch(1, 2);
    parties->setColumnStretch(2, 1);

    oeil->setVisible(usage == Emplois);
    annee->setText(Entete::Texte_Annee(contexte, contexte.textes.langue));
}

QLayout* TitreEmploi::Creer_Effectif()
{
    image_effectif = Nomme<QLabel>("Image_Cap");
    texte_effectif = Texte("Cap", {}, 14, QFont::DemiBold, QPalette::WindowText);
    image_courriel = Nomme<QLabel>("Image_Email");
    image_courriel->setPixmap(Apparence::Icone("courrier").pixmap(16, 16));
    texte_courriel = Texte("Lab_Email", {}, 12, QFont::Normal, doux);

    auto* a_gauche = new QGridLayout;
    a_gauche->setHorizontalSpacing(6);
    a_gauche->setVerticalSpacing(2);
    a_gauche->addWidget(image_effectif, 0, 0);
    a_gauche->addWidget(texte_effectif, 0, 1, Qt::AlignLeading);
    a_gauche->addWidget(image_courriel, 1, 0);
    a_gauche->addWidget(texte_courriel, 1, 1, Qt::AlignLeading);
    a_gauche->setColumnStretch(1, 1);
    return a_gauche;
}

QLayout* TitreEmploi::Creer_Titre()
{
    mot_avant = Texte("Label2", "Emploi du Temps de:", 14, QFont::Normal, doux);
    texte_titre = Texte("Label4", {}, titre_pixels, QFont::Bold, QPalette::WindowText);
    texte_detail = Texte("Label13", {}, 13, QFont::Normal, doux);
    texte_message = Texte(usage == Examens ? "Label14" : "Lab_Ram", {}, 12, QFont::DemiBold, doux);

    auto* haut = new QHBoxLayout;
    haut->setSpacing(8);
    haut->addStretch();
    haut->addWidget(mot_avant, 0, Qt::AlignVCenter);
    haut->addWidget(texte_titre);
    haut->addStretch();
    sous_titre = new QWidget;   // the whole line can be pressed, also while there is no message
    sous_titre->setToolTip(Traduit("Ajout de Message"));
    sous_titre->setCursor(Qt::PointingHandCursor);
    sous_titre->installEventFilter(this);
    auto* bas = new QHBoxLayout(sous_titre);
    bas->setContentsMargins(0, 0, 0, 0);
    bas->setSpacing(ecart);
    bas->addStretch();
    bas->addWidget(texte_detail);
    bas->addWidget(texte_message);
    bas->addStretch();
    auto* milieu = new QVBoxLayout;
    milieu->setSpacing(0);
    milieu->addLayout(haut, 1);
    milieu->addWidget(sous_titre);
    return milieu;
}

QLayout* TitreEmploi::Creer_Validite()
{
    mot_du = Texte("Label7", "valable du :", 12, QFont::Normal, doux);
    date_debut = Texte("Label8", {}, 12, QFont::DemiBold, QPalette::WindowText);
    mot_au = Texte("Label9", "au :", 12, QFont::Normal, doux);
    date_fin = Texte("Label10", {}, 12, QFont::DemiBold, QPalette::WindowText);
    annee = Texte("LabAnnée", {}, 12, QFont::Normal, doux);
    oeil = Bouton_Icone("Image9", "visibilite", Traduit("Visibilité des Dates"));
    oeil->setIconSize({16, 16});
    oeil->setAutoRaise(true);
    oeil->setFocusPolicy(Qt::NoFocus);
    connect(oeil, &QToolButton::clicked, this, &TitreEmploi::Dates_Pressees);

    auto* dates = new QGridLayout;
    dates->setSpacing(0);
    dates->setHorizontalSpacing(4);
    dates->setColumnStretch(0, 1);
    const Qt::Alignment fin_ligne = Qt::AlignTrailing | Qt::AlignVCenter;
    dates->addWidget(mot_du, 0, 0, fin_ligne);
    dates->addWidget(date_debut, 0, 1, fin_ligne);
    dates->addWidget(mot_au, 1, 0, fin_ligne);
    dates->addWidget(date_fin, 1, 1, fin_ligne);
    dates->addWidget(annee, 2, 0, 1, 2, fin_ligne);
    auto* a_droite = new QHBoxLayout;
    a_droite->addStretch();
    a_droite->addWidget(oeil, 0, Qt::AlignTop);
    a_droite->addLayout(dates);
    return a_droite;
}

// Exams are told on a green ground: they must not be taken for the timetable.
void TitreEmploi::Annoncer(const Titres& titres)
{
    if (Legende_Titre.isEmpty())
        Legende_Titre = mot_avant->text();
    mot_avant->setText(titres.Annonce.isEmpty() ? Legende_Titre : titres.Annonce);
    mot_avant->setMargin(titres.Examens ? 3 : 0);
    mot_avant->setAutoFillBackground(titres.Examens);
    mot_avant->setPalette({});
    if (titres.Examens) {
        Apparence::Colorer(mot_avant, QPalette::Window, Couleurs::Fond_Vert);
        Apparence::Colorer(mot_avant, mot_avant->foregroundRole(), Qt::white);
    }
}

void TitreEmploi::Montrer(const Titres& titres, const Vue& vue)
{
    Annoncer(titres);
    const std::tuple sien(vue.genre, vue.nom, titres.Titre);
    if (std::exchange(lu, sien) != sien)
        titre = titres.Titre;
    detail = titre.isEmpty() ? Rien_A_Montrer(contexte.base, vue.genre) : titres.Detail;
    texte_detail->setVisible(!detail.isEmpty());
    texte_courriel->setText(titres.Email);
    for (QLabel* courriel : {image_courriel, texte_courriel})
        courriel->setVisible(!titres.Email.isEmpty());
    places = titres.Effectif;
    icone_places = vue.genre == Vue::Salle ? "salles" : "effectif";
    Montrer_Compte({});
}

void TitreEmploi::Montrer_Compte(const QString& compte)
{
    texte_effectif->setText(compte.isEmpty() ? places : compte);
    for (QLabel* partie : {image_effectif, texte_effectif})
        partie->setVisible(!texte_effectif->text().isEmpty());
    image_effectif->setPixmap(Apparence::Icone(compte.isEmpty() ? icone_places : "dido-etude").pixmap(16, 16));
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
    date_debut->setText(Calendrier::Date_Longue(debut, contexte.textes.langue));
    if (usage == Examens && !debut.isValid())
        date_debut->setText("…");   // the date is set by a click on it
    date_fin->setText(Calendrier::Date_Longue(fin, contexte.textes.langue));
    Ajuster();
}

void TitreEmploi::Montrer_Dates(bool oui)
{
    for (QLabel* date : {mot_du, date_debut, mot_au, date_fin})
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
    layout()->setContentsMargins(gauche, 2, marge, 1);
    const int cote = std::max(effectif->sizeHint().width(), validite->sizeHint().width()) + ecart;
    const int milieu = width() - marge - gauche - 2 * cote, place = std::max(place_minimum, milieu - mot_avant->sizeHint().width() - ecart);
    QFont police = Apparence::Police(grande ? grand_titre_pixels : titre_pixels, QFont::Bold);
    if (!famille.isEmpty())
        police.setFamilies(QStringList{famille} + police.families());
    while (police.pixelSize() > titre_minimum && QFontMetrics(police).horizontalAdvance(titre) > place)
        police.setPixelSize(police.pixelSize() - 1);
    texte_titre->setFont(police);
    Abreger(texte_titre, titre, place);
    if (usage == Examens && texte_titre->toolTip().isEmpty())
        texte_titre->setToolTip(Traduit("Cliquer pour Editer"));
    Abreger(texte_message, message, std::max(place_minimum, milieu - (detail.isEmpty() ? 0 : place_minimum + ecart)));
    if (usage == Examens && texte_message->toolTip().isEmpty())
        texte_message->setToolTip(Traduit("Message"));
    Abreger(texte_detail, detail, std::max(place_minimum, milieu - (message.isEmpty() ? 0 : texte_message->sizeHint().width() + ecart)));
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
    else if (objet == texte_titre)
        emit Titre_Presse(static_cast<QMouseEvent*>(evenement)->modifiers());
    else
        emit Semaine_Demandee(objet == date_debut ? debut : fin, date_fin->mapToGlobal(date_fin->rect().bottomLeft()));
    return true;
}
