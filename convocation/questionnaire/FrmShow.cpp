#include "convocation/questionnaire/FrmShow.h"

#include "controls/forms/Controles.h"
#include "controls/forms/TexteLong.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/Apercu.h"
#include "controls/output/Sortie.h"
#include "controls/windows/Attente.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "convocation/questionnaire/FrmGr.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "platform/Twips.h"
#include "program/Fenetre.h"

#include <QApplication>
#include <QCheckBox>
#include <QClipboard>
#include <QComboBox>
#include <QGuiApplication>
#include <QHBoxLayout>
#include <QLineEdit>
#include <QMimeData>
#include <QPainter>
#include <QPlainTextEdit>
#include <QScopedValueRollback>
#include <QScreen>
#include <QScrollBar>
#include <QStyleOptionButton>
#include <QToolButton>

namespace Convocation
{
namespace
{
constexpr Cle<int> Modele_Graph{u"Modele_Graph", Graphe::Barres};
constexpr int pas_page = 25;                                                                     // of the bar that turns the pages
constexpr int remarque_saisie = 212 * Twips::par_pixel, remarque_lue = 116 * Twips::par_pixel;   // heights, twips
constexpr int largeur_avec_graphe = 820, pied_decouvert = 37;                                    // pixels

// A tick in the middle of an answer cell; the whole cell takes the click.
class CaseReponse : public QCheckBox
{
protected:
    bool hitButton(const QPoint&) const override { return true; }

    void paintEvent(QPaintEvent*) override
    {
        QPainter peintre(this);
        if (hasFocus())
            peintre.fillRect(rect(), QColor(Couleurs::Focus));
        QStyleOptionButton option;
        initStyleOption(&option);
        const int cote = style()->pixelMetric(QStyle::PM_IndicatorWidth, &option, this);
        option.rect = QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, {cote, cote}, rect());
        style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &option, &peintre, this);
    }
};

Fiche::Cases Cochees(const std::vector<QCheckBox*>& boites)
{
    Fiche::Cases cases;
    for (const QCheckBox* boite : boites)
        cases.push_back(boite->isChecked());
    return cases;
}

QLineEdit* Compteur(const QString& nom)
{
    auto* compteur = Nomme<QLineEdit>(nom);
    compteur->setReadOnly(true);
    compteur->setFocusPolicy(Qt::NoFocus);
    compteur->setAlignment(Qt::AlignCenter);
    compteur->setFixedWidth(90);
    return compteur;
}

// A questionnaire is French or Arabic: with an English interface all of its page is French.
template <typename F>
auto Comme_Le_Modele(Contexte& contexte, F faire)
{
    const Langue parlee = contexte.textes.langue;
    const QScopedValueRollback langue(contexte.textes.langue, parlee == Langue::Anglais ? Langue::Francais : parlee);
    return faire();
}
}

FrmShow::FrmShow(Contexte& contexte, int tranche, Questionnaire premier, const QString& Texte_Transfert, bool Mode_Stat,
    const bool& en_fichier, QWidget* parent)
    : QWidget(parent, Qt::Window), Mode_Stat(Mode_Stat), contexte(contexte), en_fichier(en_fichier), questionnaire(std::move(premier)),
      fiches(contexte.base, tranche),
      Modele_Lu(contexte.reglages.Lire(Modele_Graph)), graphe{{}, Modele_Lu, Comme_Le_Modele(contexte, Graphe::Set_Legende)}
{
    setAttribute(Qt::WA_DeleteOnClose);
    apercu = Nomme<Apercu>("PictR");
    suggestions = Nomme<TexteLong>("TxtS", apercu->viewport());
    suggestions->setReadOnly(Mode_Stat);
    suggestions->setTabChangesFocus(true);
    auto* tout = new QVBoxLayout(this);
    tout->addLayout(Construire_Choix());
    tout->addWidget(apercu, 1);
    tout->addLayout(Construire_Pied());
    Relier(apercu, &Apercu::Bout_Depasse, this, [this](int sens) { Tourner(sens); });
    if (Mode_Stat)
        Construire_Graphe();
    new Attente(this,
        {.present = [this] { return Est_Commencee(); },
            .enregistrer = [this] { return Enregistrer_Fiche(); },
            .abandonner = [this] { Construire_Cases(); },
            .question = Traduit("La fiche commencée n'est pas enregistrée. Faut-il l'enregistrer ?")});
    Preparer(this, contexte, "FrmShow");
    Poser(questionnaire, Texte_Transfert);
}

QLayout* FrmShow::Construire_Choix()
{
    choix_classe = Nomme<QComboBox>("CbClasse");
    choix_classe->setMinimumWidth(130);
    Relier(choix_classe, &QComboBox::activated, this, [this](int rang) {
        const QString classe = choix_classe->itemData(rang).toString();
        choix_classe->setCurrentIndex(choix_classe->findData(questionnaire.classe));   // until the other questionnaire is there
        if (classe != questionnaire.classe)
            emit Classe_Choisie(classe);
    });
    choix_etudiant = Nomme<QComboBox>("CbEtudiant");
    const auto fleche = [this](const char* nom, const char* icone, int sens) {
        QToolButton* bouton = Bouton_Icone(nom, icone);
        Relier(bouton, &QToolButton::clicked, this, [this, sens] {
            if (const int rang = choix_etudiant->currentIndex() + sens; rang >= 0 && rang < choix_etudiant->count())
                choix_etudiant->setCurrentIndex(rang);
        });
        return bouton;
    };
    precedent = fleche("ImgG", "gauche", -1);
    suivant = fleche("ImgD", "droite", 1);
    auto* valider = new KiFlaXP("Command1", {}, "valider");
    valider->Confirmer();
    Relier(valider, &KiFlaXP::clicked, this, [this] { Valider(); });
    bouton_valider = valider;
    QToolButton* Img_Pr = Bouton_Icone("Img_Pr", "imprimer");
    Relier(Img_Pr, &QToolButton::clicked, this, [this] { Imprimer_Page(); });

    auto* choix = new QHBoxLayout;
    choix->addWidget(Apparence::Etiquette("Label1", {}, choix_classe));
    choix->addWidget(choix_classe);
    choix->addWidget(compte_classe = Compteur("Text2"));
    choix->addStretch(1);
    for (QWidget* controle : std::initializer_list<QWidget*>{
             Apparence::Etiquette("Label2", {}, choix_etudiant), precedent, choix_etudiant, suivant, bouton_valider}) {
        choix->addWidget(controle, controle == choix_etudiant ? 6 : 0);
        if (Mode_Stat)
            controle->hide();
    }
    choix->addWidget(Img_Pr);
    return choix;
}

QLayout* FrmShow::Construire_Pied()
{
    defilement = Nomme<QScrollBar>("VScroll1", Qt::Horizontal);
    defilement->setSingleStep(pas_page);
    defilement->setPageStep(pas_page);
    defilement->setFixedWidth(130);
    Relier(defilement, &QScrollBar::valueChanged, this, [this](int valeur) {
        if (const int page = Nombres::Arrondir(double(valeur) / pas_page); std::exchange(Page_Actuelle, page) != page) {
            Montrer_Page();
            apercu->Aller_A(0);
        }
    });
    QToolButton *avant = Bouton_Icone("Page_Avant", "gauche"), *apres = Bouton_Icone("Page_Apres", "droite");
    Relier(avant, &QToolButton::clicked, this, [this] { Tourner(-1); });
    Relier(apres, &QToolButton::clicked, this, [this] { Tourner(1); });
    numero = Apparence::Titre("Numero", {});
    conseil = Nomme<QLabel>("Conseil");
    conseil->setForegroundRole(Apparence::Role_Doux);
    conseil->setWordWrap(true);
    conseil->setAlignment(Qt::AlignCenter);
    compte_global = Compteur("Text1");

    auto* pied = new QHBoxLayout;
    for (QWidget* controle : std::initializer_list<QWidget*>{
             avant, defilement, apres, numero, conseil, Apparence::Etiquette("Label4", {}, compte_global), compte_global})
        pied->addWidget(controle, controle == conseil);
    return pied;
}

void FrmShow::Construire_Graphe()
{
    graphiques = new FrmGr(contexte, graphe, this);
    Relier(graphiques, &FrmGr::Representation_Changee, graphiques, [this] { Montrer_Page(); });
    Relier(graphiques, &FrmGr::Autre_Modele_Demande, graphiques, [this] {
        QApplication::beep();
        graphe.Changer_Modele();
        Montrer_Page();
    });
    Relier(graphiques, &FrmGr::Impression_Demandee, graphiques, [this] {
        Imprimer(Comme_Le_Modele(this->contexte, [this] { return Page_Graphe(choix_classe->currentText(), graphe); }), "Graphique");
    });
    Relier(apercu, &Apercu::Double_Clic, this, [this] { graphiques->show(); });
}

// Side by side where the screen is wide enough; else the chart lies over the foot of the page.
void FrmShow::Ouvrir_Sur(const QWidget* fenetre)
{
    const QRect ecran = fenetre->screen()->availableGeometry();
    resize(graphiques ? largeur_avec_graphe : fenetre->width(), fenetre->height());
    move(fenetre->x(), ecran.top());
    if (!graphiques)
        return show();
    const int libre = std::min(graphiques->width(), ecran.width() - width() - Apparence::Marge);
    if (libre >= graphiques->minimumSizeHint().width()) {
        move(std::clamp(x(), ecran.left(), ecran.right() + 1 - width() - libre - Apparence::Marge), y());
        graphiques->resize(libre, graphiques->height());
        graphiques->move(x() + width() + Apparence::Ecart, y());
    } else {
        graphiques->move(x() + (width() - graphiques->width()) / 2, y() + height() - graphiques->height() - pied_decouvert);
    }
    show();
    graphiques->show();
}

void FrmShow::Poser(Questionnaire nouveau, const QString& texte)
{
    questionnaire = std::move(nouveau);
    Texte_Transfert = texte;
    QStringList classes = Lister_Classes(contexte.base);
    if (!classes.contains(questionnaire.classe))
        classes.prepend(questionnaire.classe);
    choix_classe->clear();
    for (const QString& classe : classes)
        choix_classe->addItem(contexte.noms.Traduire_Nom(classe, Noms::Classe), classe);
    choix_classe->setCurrentIndex(int(classes.indexOf(questionnaire.classe)));
    Lister_Etudiants();
    if (!Mode_Stat)
        Construire_Cases();

    const QSignalBlocker muette(defilement);
    defilement->setRange(0, pas_page * questionnaire.Nbr_Tableaux());
    Page_Actuelle = Mode_Stat ? std::min(Page_Actuelle, questionnaire.Nbr_Tableaux()) : 0;
    defilement->setValue(pas_page * Page_Actuelle);
    Montrer_Page();
}

void FrmShow::Lister_Etudiants()
{
    const std::vector<Fiches::Etudiant> restants = fiches.Etudiants_Sans_Fiche(questionnaire.classe);
    const int effectif = fiches.Nbr_Etudiants_Classe(questionnaire.classe), Fiches_Classe = effectif - int(restants.size());
    choix_etudiant->clear();
    for (const auto& [ident, nom] : restants)
        choix_etudiant->addItem(nom, ident);
    compte_global->setText(QStringLiteral("%1/%2").arg(fiches.Nbr_Fiches()).arg(fiches.Nbr_Etudiants()));
    compte_classe->setText(QStringLiteral("%1/%2").arg(Fiches_Classe).arg(effectif));
}

void FrmShow::Construire_Cases()
{
    for (int bloc = 0; Boites & boites : blocs) {
        qDeleteAll(boites);
        boites
            = Faire_Boites("Check" + QString::number(bloc + 2), bloc < questionnaire.Nbr_Tableaux() ? questionnaire.Nombre_Cases(bloc) : 0);
        ++bloc;
    }
    qDeleteAll(generales);
    generales = Faire_Boites("Check1", questionnaire.Nombre_Cases(questionnaire.Nbr_Tableaux()));
    suggestions->clear();
    Verifier_Fiche();
    for (QWidget* controle : std::initializer_list<QWidget*>{choix_etudiant, precedent, suivant})
        controle->setEnabled(true);   // until the first tick
    bouton_valider->setEnabled(false);
}

// A tick takes that of the three other boxes of its question.
FrmShow::Boites FrmShow::Faire_Boites(const QString& nom, int nombre)
{
    Boites boites;
    for (int i = 0; i < nombre; ++i) {
        boites.push_back(Nomme<CaseReponse>(Nom_Element(nom, i)));
        boites.back()->setParent(apercu->viewport());
    }
    for (int i = 0; i < nombre; ++i) {
        const int premiere = i - i % niveaux;
        const Boites groupe(boites.begin() + premiere, boites.begin() + std::min(nombre, premiere + niveaux));
        Relier(boites[size_t(i)], &QCheckBox::clicked, this, [this, groupe, cliquee = boites[size_t(i)]] {
            for (QCheckBox* boite : groupe)
                if (boite != cliquee)
                    boite->setChecked(false);
            Verifier_Fiche();
        });
    }
    return boites;
}

void FrmShow::Tourner(int pages)
{
    defilement->setValue(pas_page * (Page_Actuelle + pages));
}

Feuillet FrmShow::Faire_Statistiques()
{
    return Comme_Le_Modele(contexte, [this] {
        return Page_Statistiques(questionnaire, choix_classe->currentText(), Page_Actuelle, graphe, QDateTime::currentDateTime());
    });
}

void FrmShow::Montrer_Page()
{
    if (Mode_Stat)
        Montrer_Tableau();
    const Feuillet feuillet = Mode_Stat ? Faire_Statistiques() : questionnaire.FormPreviewPage(Page_Actuelle);
    Cacher_Reponses();
    apercu->Montrer(feuillet.page);
    Placer_Reponses(feuillet);
    numero->setText(QStringLiteral("%1/%2").arg(Page_Actuelle + 1).arg(questionnaire.Nbr_Tableaux() + 1));
    if (!Mode_Stat)
        return;
    suggestions->setPlainText(graphe.statistiques.observations);
    graphiques->Remplir_Graphe();
    if (Page_Actuelle < questionnaire.Nbr_Tableaux())   // the chart of a question is ready
        QApplication::beep();
    auto* copie = new QMimeData;
    copie->setImageData(graphiques->Copy_To_Picture());
    copie->setText(Texte_Transfert);
    QGuiApplication::clipboard()->setMimeData(copie);
}

void FrmShow::Cacher_Reponses()
{
    apercu->setFocus();   // or it would wander through the boxes as they go
    for (QWidget* controle : apercu->viewport()->findChildren<QWidget*>(Qt::FindDirectChildrenOnly))
        controle->hide();
}

void FrmShow::Placer_Reponses(const Feuillet& feuillet)
{
    const Boites aucune;
    const Boites& boites = Page_Actuelle == questionnaire.Nbr_Tableaux() ? generales
        : Page_Actuelle < questions_par_matiere                          ? blocs[size_t(Page_Actuelle)]
                                                                         : aucune;
    for (size_t i = 0; i < boites.size(); ++i)
        apercu->Poser(boites[i], feuillet.cases.at(i));
    if (feuillet.Position_Remarque.isEmpty())
        return;
    QRect remarque = feuillet.Position_Remarque.adjusted(-105, -60, 105, 60);   // over the lines of its cell
    remarque.setHeight(std::max(remarque.height(), Mode_Stat ? remarque_lue : remarque_saisie));
    apercu->Poser(suggestions, Mode_Stat ? remarque.intersected(feuillet.texte.adjusted(-105, 0, 105, 60)) : remarque);
}

// The sheets are read anew each time: other stations enter them too.
void FrmShow::Montrer_Tableau()
{
    const Lignes saisies = fiches.De(questionnaire.classe);
    const bool pourcentage = graphiques && graphiques->En_Pourcentage();
    graphe.statistiques = Page_Actuelle == questionnaire.Nbr_Tableaux()
        ? Statistiques::Generales(saisies, pourcentage)
        : Statistiques::Des_Matieres(saisies, questionnaire.matieres, Page_Actuelle + 1, pourcentage);
    for (QString& libelle : graphe.statistiques.libelles)
        libelle = contexte.noms.Traduire_Nom(libelle, Noms::Matiere);
    if (Mode_Stat)
        Lister_Etudiants();
}

void FrmShow::Imprimer_Page()
{
    if (!Mode_Stat)
        Montrer_Tableau();
    Imprimer(Faire_Statistiques().page, "Questionnaire");
}

// Each page of a class has a file of its own.
void FrmShow::Imprimer(const Page& page, const char* quoi)
{
    const QString titre = QStringList{questionnaire.classe, Traduit(quoi), QString::number(Page_Actuelle + 1)}.join(' ');
    Afficher_Message(Sortie::Imprimer(contexte, page, titre, en_fichier));
}

Fiche FrmShow::Lire_Fiche() const
{
    Fiche fiche{.etudiant = choix_etudiant->currentData().toInt(),
        .matieres = questionnaire.matieres,
        .generales = Cochees(generales),
        .remarque = suggestions->toPlainText()};
    std::ranges::transform(blocs, fiche.blocs.begin(), Cochees);
    return fiche;
}

void FrmShow::Verifier_Fiche()
{
    const bool complete = Lire_Fiche().Complete();
    for (QWidget* controle : std::initializer_list<QWidget*>{choix_etudiant, bouton_valider, precedent, suivant})
        controle->setEnabled(complete);
    conseil->setText(choix_etudiant->count() == 0 ? Traduit("Aucun étudiant de la classe n'est sans fiche.")
            : complete                            ? QString()
                                                  : Traduit("Page 1 : cochez une réponse pour chaque matière."));
}

bool FrmShow::Est_Commencee() const
{
    const auto cochee = [](const Boites& boites) { return std::ranges::any_of(boites, &QCheckBox::isChecked); };
    return !Mode_Stat && (std::ranges::any_of(blocs, cochee) || cochee(generales) || !suggestions->toPlainText().isEmpty());
}

bool FrmShow::Enregistrer_Fiche()
{
    if (!conseil->text().isEmpty()) {   // why it can't be stored
        Messages::Dire(this, conseil->text());
        return false;
    }
    if (!fiches.Enregistrer(questionnaire.classe, Lire_Fiche())) {
        Messages::Avertir(
            this, Traduit("Fiche Non Enregistrée") + '\n' + Traduit("Cet étudiant a déjà une fiche ce semestre."), "Saisie de Fiche");
        return false;
    }
    Construire_Cases();   // nothing waits any more
    return true;
}

void FrmShow::Valider()
{
    if (!Enregistrer_Fiche())
        return;
    Afficher_Message(Traduit("Fiche Enregistrée"));
    close();
}

void FrmShow::closeEvent(QCloseEvent*)
{
    if (graphiques)
        graphiques->hide();
    if (graphe.Modele_Actuel != Modele_Lu)
        Messages::Proteger(this, [&] { contexte.reglages.Ecrire(Modele_Graph, graphe.Modele_Actuel); });
}
}
