// Draws every shared control in all its states into one picture: galerie <French|Arabic|English> <picture.png>

#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/look/LblRotateAngle.h"
#include "controls/week/Bandeau.h"
#include "controls/windows/FrmInterval.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/XDate.h"
#include "controls/windows/frmTotale.h"
#include "tests/Banc.h"
#include "timetable/attendance/ChoixAbsents.h"
#include "timetable/attendance/FenetreAppel.h"
#include "timetable/attendance/RetardDialog.h"
#include "timetable/window/Frm_Selection.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QBoxLayout>
#include <QCalendarWidget>
#include <QCheckBox>
#include <QComboBox>
#include <QDateEdit>
#include <QEventLoop>
#include <QFormLayout>
#include <QGroupBox>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QMenuBar>
#include <QPainter>
#include <QProgressBar>
#include <QRadioButton>
#include <QSpinBox>
#include <QStyleOption>
#include <QTableWidget>
#include <QTimer>
#include <QToolButton>

namespace
{
QString T(const char* francais, const char* arabe)
{
    return QString::fromUtf8(QGuiApplication::isRightToLeft() ? arabe : francais);
}

// A button as it looks under the pointer or pressed, without a pointer.
class BoutonFige : public KiFlaXP
{
public:
    BoutonFige(const QString& texte, const QString& icone, QStyle::State etat) : KiFlaXP("fige", texte, icone), etat(etat) {}

protected:
    void initStyleOption(QStyleOptionButton* option) const override
    {
        KiFlaXP::initStyleOption(option);
        option->state |= etat;
    }

private:
    QStyle::State etat;
};

QWidget* Boutons()
{
    auto* groupe = new QGroupBox(T("Boutons", "الأزرار"));
    auto* colonne = new QVBoxLayout(groupe);
    auto* rangee = new QHBoxLayout;
    auto* valider = new KiFlaXP("Valider", T("Valider", "تأكيد"), "valider");
    valider->Confirmer();
    auto* eteint = new KiFlaXP("Annuler", T("Annuler", "إلغاء"), "annuler");
    eteint->setEnabled(false);
    for (QWidget* bouton : std::initializer_list<QWidget*>{valider, new KiFlaXP("Annuler", T("Annuler", "إلغاء"), "annuler"),
             new BoutonFige(T("Survol", "مرور"), "emplois", QStyle::State_MouseOver),
             new BoutonFige(T("Enfoncé", "مضغوط"), "imprimer", QStyle::State_Sunken), eteint, new KiFlaXP("Aide", {}, "aide")})
        rangee->addWidget(bouton);
    colonne->addLayout(rangee);
    auto* petits = new QHBoxLayout;
    for (const char* nom : {"premier", "gauche", "droite", "dernier"}) {
        auto* bouton = new QToolButton;
        bouton->setIcon(Apparence::Icone(nom));
        petits->addWidget(bouton);
    }
    petits->addStretch();
    auto* liste = new QWidget;
    Apparence::Hauteur_Champs(liste, 23);
    auto* dans_liste = new QHBoxLayout(liste);
    dans_liste->setContentsMargins({});
    dans_liste->addWidget(new KiFlaXP("Ajouter", T("Ajouter", "إضافة"), "ajouter"));
    dans_liste->addWidget(new KiFlaXP("Supprimer", T("Supprimer", "حذف"), "supprimer"));
    petits->addWidget(liste);
    colonne->addLayout(petits);
    return groupe;
}

QWidget* Champs()
{
    auto* groupe = new QGroupBox(T("Champs", "الحقول"));
    auto* lignes = new QFormLayout(groupe);
    const auto ligne = [&](const char* francais, const char* arabe, QWidget* champ) {
        lignes->addRow(Apparence::Etiquette("Label", T(francais, arabe), champ), champ);
    };
    auto* saisie = new QLineEdit(T("12, rue de l'Étoile", "نهج النجمة"));
    saisie->setObjectName("focus");
    auto* fixe = new QLineEdit("05418827");
    fixe->setReadOnly(true);
    auto* eteint = new QLineEdit(T("Informatique", "الإعلامية"));
    eteint->setEnabled(false);
    auto* choix = new QComboBox;
    choix->addItems({T("Trabelsi", "الطرابلسي"), "Khelifi"});
    auto* alerte = new QComboBox;
    alerte->addItem(Apparence::Icone("attention"), "Khelifi");
    QPalette rouge = alerte->palette();
    rouge.setColor(QPalette::Base, Qt::red);
    alerte->setPalette(rouge);
    auto* editable = new QComboBox;
    editable->setEditable(true);
    editable->setEditText("GL2 A");
    auto* choix_eteint = new QComboBox;
    choix_eteint->addItem("GL2 A");
    choix_eteint->setEnabled(false);
    auto* nombre = new QSpinBox;
    nombre->setMaximum(500);
    nombre->setValue(90);
    auto* date = new QDateEdit(QDate(2026, 9, 14));
    date->setCalendarPopup(true);
    ligne("Nom :", "اللقب :", new QLineEdit("Trabelsi"));
    ligne("Adresse :", "العنوان :", saisie);
    ligne("CIN :", "ب ت و :", fixe);
    ligne("Chaire :", "القسم :", eteint);
    ligne("Enseignant :", "المدرس :", choix);
    ligne("Dépassement :", "تجاوز :", alerte);
    ligne("Classe :", "القسم :", editable);
    ligne("Classe :", "القسم :", choix_eteint);
    ligne("Durée :", "المدة :", nombre);
    ligne("Début :", "البداية :", date);
    return groupe;
}

QWidget* Coches()
{
    auto* groupe = new QGroupBox(T("Options", "الخيارات"));
    auto* grille = new QGridLayout(groupe);
    for (int i = 0; i < 4; ++i) {
        auto* coche = new QCheckBox(T("Présence Réelle", "الحضور الفعلي"));
        coche->setTristate(i == 2);
        coche->setCheckState(i == 2 ? Qt::PartiallyChecked : i % 2 ? Qt::Checked : Qt::Unchecked);
        coche->setEnabled(i < 3);
        grille->addWidget(coche, i, 0);
        auto* choix = new QRadioButton(T("Enseignant", "المدرس"));
        choix->setAutoExclusive(false);
        choix->setChecked(i % 2);
        choix->setEnabled(i < 2);
        grille->addWidget(choix, i, 1);
    }
    auto* avance = new QProgressBar;
    avance->setValue(40);
    avance->setTextVisible(false);
    grille->addWidget(avance, 4, 0, 1, 2);
    return groupe;
}

QWidget* Listes()
{
    auto* onglets = new QTabWidget;
    auto* page = new QWidget;
    auto* rangee = new QHBoxLayout(page);
    auto* liste = new QListWidget;
    for (int i = 1; i < 15; ++i)
        liste->addItem(T("Classe GL", "إع ") + QString::number(i));
    liste->item(1)->setSelected(true);
    liste->item(2)->setCheckState(Qt::Checked);
    rangee->addWidget(liste);
    auto* table = new QTableWidget(12, 3);
    table->setAlternatingRowColors(true);
    table->setHorizontalHeaderLabels({T("Nom", "اللقب"), T("Prénom", "الاسم"), T("Classe", "القسم")});
    table->setItem(0, 0, new QTableWidgetItem("Trabelsi"));
    table->setItem(1, 0, new QTableWidgetItem("Ben Amor"));
    table->item(1, 0)->setSelected(true);
    rangee->addWidget(table, 2);
    onglets->addTab(page, T("Toutes les Semaines", "كل الأسابيع"));
    onglets->addTab(new QWidget, T("Semaines Paires", "الأسابيع الزوجية"));
    onglets->addTab(new QWidget, T("Groupe 3", "الفوج 3"));
    onglets->setTabEnabled(2, false);
    return onglets;
}

QMenuBar* Menus()
{
    auto* barre = new QMenuBar;
    for (const auto& nom : {T("Emplois", "الجداول"), T("Edition", "تحرير"), T("Outils", "أدوات")})
        barre->addMenu(nom)->addAction(Apparence::Icone("imprimer"), nom);
    return barre;
}

// A small window with its title, as a picture.
QWidget* Cliche(QWidget& fenetre)
{
    fenetre.ensurePolished();
    fenetre.adjustSize();
    auto* cliche = new QWidget;
    auto* colonne = new QVBoxLayout(cliche);
    colonne->setSpacing(0);
    if (!fenetre.windowTitle().isEmpty()) {
        auto* titre = new QLabel(fenetre.windowTitle());
        titre->setAlignment(Qt::AlignCenter);
        titre->setStyleSheet("background:#2B3440; color:white; padding:6px; font-weight:600");
        colonne->addWidget(titre);
    }
    auto* image = new QLabel;
    image->setPixmap(fenetre.grab());
    colonne->addWidget(image);
    colonne->addStretch();
    return cliche;
}

QWidget* Bandeaux()
{
    auto* planche = new QWidget;
    auto* colonne = new QVBoxLayout(planche);
    Bandeau bandeau;
    bandeau.Font = Apparence::Police(16, QFont::Bold);
    const QStringList jours{"Lundi", "Mardi", "Mercredi", "Jeudi", "Vendredi", "Samedi"};
    for (int i = 0; i < 6; ++i)
        bandeau.titres.push_back({Traduire_Jour(jours[i], QGuiApplication::isRightToLeft() ? Langue::Arabe : Langue::Francais),
            65.0 + 130 * (QGuiApplication::isRightToLeft() ? 5 - i : i)});
    QPixmap image(780, 30);
    image.fill(Qt::transparent);
    QPainter peintre(&image);
    bandeau.Peindre(peintre, image.rect());
    peintre.end();
    auto* entete = new QLabel;
    entete->setPixmap(image);
    colonne->addWidget(entete);
    auto* rangee = new QHBoxLayout;
    for (const auto& [angle, contour, bord] : {std::tuple{270, true, 3}, {0, false, 3}, {90, false, -2}, {30, true, 2}}) {
        auto* conge = new LblRotateAngle;
        conge->Montrer({T("Congé", "عطلة"), Apparence::Police(40, QFont::Bold), QColor(0xffC0C0C0), Qt::white, angle, bord, contour});
        conge->setFixedSize(conge->size());
        rangee->addWidget(conge);
    }
    colonne->addLayout(rangee);
    return planche;
}

QWidget* Dialogues(Contexte& contexte)
{
    auto* planche = new QWidget;
    auto* rangee = new QHBoxLayout(planche);
    const Intervalle tranche{{2026, 9, 14}, {2027, 1, 30}};
    XDate semaine(contexte, {2026, 10, 14});
    FrmInterval intervalle(contexte, tranche);
    Frm_Selection selection(contexte, {});
    frmTotale avance(contexte, nullptr, T("Impression des: Classes", "طباعة الأقسام"), 61);
    for (int i = 0; i < 37; ++i)
        avance.Avancer(T("Licence 2 Informatique B", "إجازة 2 إعلامية ب"));
    QCalendarWidget mois;
    FrmMess avis(T("Le courrier est parti.", "تم إرسال البريد."));
    rangee->addWidget(Cliche(semaine));
    auto* colonne = new QVBoxLayout;
    colonne->addWidget(Cliche(intervalle));
    colonne->addWidget(Cliche(avance));
    colonne->addWidget(Cliche(avis));
    colonne->addWidget(Cliche(mois));
    rangee->addLayout(colonne);
    rangee->addWidget(Cliche(selection));
    return planche;
}

// What opens over a window: lists, menus, messages.
QWidget* Ouverts()
{
    auto* planche = new QWidget;
    auto* rangee = new QHBoxLayout(planche);
    const QStringList noms{T("Ayari", "العياري"), "Ben l'Amor", "Cherif", "Gharbi", "Haddad"};
    QComboBox liste;
    liste.addItems(noms);
    liste.setCurrentIndex(2);
    liste.resize(200, 26);
    liste.show();
    liste.showPopup();
    auto* ouverte = new QLabel;
    ouverte->setPixmap(liste.view()->window()->grab());
    rangee->addWidget(ouverte, 0, Qt::AlignTop);
    QMenu menu;
    for (const char* icone : {"ajouter", "modifier", "supprimer"})
        menu.addAction(Apparence::Icone(icone), noms[menu.actions().size()])->setShortcut(Qt::CTRL | Qt::Key_N);
    menu.addSeparator();
    for (const bool coche : {true, false}) {
        QAction* choix = menu.addAction(noms[3 + coche]);
        choix->setCheckable(true);
        choix->setChecked(coche);
        choix->setEnabled(coche);
    }
    menu.addMenu(noms[0])->addAction(noms[1]);
    menu.setActiveAction(menu.actions().at(1));
    rangee->addWidget(Cliche(menu));
    auto* messages = new QVBoxLayout;
    for (const bool question : {false, true})
        QTimer::singleShot(0, [messages, question] {
            QTimer::singleShot(100, [messages] {
                QWidget* boite = QApplication::activeModalWidget();
                messages->addWidget(Cliche(*boite));
                boite->close();
            });
            if (question)
                Messages::Demander(nullptr, T("Voulez-vous enregistrer les changements ?", "هل تريد حفظ التغييرات؟"), "Attention");
            else
                Messages::Avertir(
                    nullptr, T("Enseignant occupé à cette heure avec la classe\nRT2 B", "المدرس مشغول في هذه الساعة"), "Attention");
        });
    rangee->addLayout(messages);
    QEventLoop attente;
    QTimer::singleShot(800, &attente, &QEventLoop::quit);
    attente.exec();
    return planche;
}

QWidget* Presences(Contexte& contexte)
{
    auto* planche = new QWidget;
    auto* rangee = new QHBoxLayout(planche);
    const SeancePointee seance{"GL2 A", "Analyse 2", {1, 1}, {2026, 10, 12}, {480, 90}, 1};
    const char* noms[] = {"Ayari", "Ben l'Amor", "Cherif", "Gharbi", "Haddad", "Jaziri", "Khelifi", "Mansour", "Trabelsi", "Zouari"};
    for (int i = 0; i < 10; ++i)
        contexte.base.Ecrire("INSERT INTO `Etudiant` (`CIN_Passeport`, `Nom`, `Prénom`, `Classe`) VALUES (?, ?, 'Nour', 'GL2 A')",
            {QString::number(5418827 + 731 * i), noms[i]});
    Appel appel = Appel::Lire(contexte.base, seance);
    appel.eleves[1].absent = appel.eleves[1].excuse = appel.eleves[4].absent = true;
    appel.Enregistrer_Absences(contexte.base, true);
    EtudiantDialog etudiants(contexte, seance);
    RetardDialog retard(contexte, seance, {"Trabelsi"});
    Abs_Ens enseignants(contexte, {"Trabelsi", "Ben Amor", "Cherif"}, {"Ben Amor"});
    for (QWidget* fenetre : std::initializer_list<QWidget*>{&etudiants, &retard, &enseignants})
        rangee->addWidget(Cliche(*fenetre));
    return planche;
}

QWidget* Planche(bool gris)
{
    auto* planche = new QWidget;
    auto* colonnes = new QHBoxLayout(planche);
    auto* gauche = new QVBoxLayout;
    gauche->addWidget(Boutons());
    gauche->addWidget(Coches());
    gauche->addWidget(Listes(), 1);
    colonnes->addLayout(gauche, 2);
    colonnes->addWidget(Champs(), 1);
    planche->setAutoFillBackground(true);
    if (gris)
        Apparence::Fond_Gris(planche, true);
    return planche;
}
}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() != 3)
        return std::fputs("galerie <French|Arabic|English> <picture.png>\n", stderr), 2;
    Appliquer_Apparence(application, Langue_De(arguments[1]));
    Banc banc;
    Contexte contexte;
    banc.Ouvrir(contexte);
    contexte.textes.langue = Langue_De(arguments[1]);
    QWidget fenetre;
    auto* tout = new QVBoxLayout(&fenetre);
    tout->setContentsMargins({});
    tout->setSpacing(0);
    tout->setMenuBar(Menus());
    tout->addWidget(Planche(false));
    tout->addWidget(Planche(true));
    tout->addWidget(Bandeaux());
    tout->addWidget(Dialogues(contexte));
    tout->addWidget(Presences(contexte));
    tout->addWidget(Ouverts());
    fenetre.show();
    fenetre.findChild<QLineEdit*>("focus")->setFocus();
    QTimer::singleShot(300, [&] {
        fenetre.grab().save(arguments[2]);
        application.quit();
    });
    return application.exec();
}
