// The menus of the main window, and what each button and entry does.

#include "common/look/Palette.h"
#include "common/run/Cles.h"
#include "timetable/main/MainFrm.h"

#include "common/look/TitreApparence.h"
#include "common/school/Alphabet.h"
#include "common/tables/TitreTable.h"
#include "controls/look/Apparence.h"
#include "controls/output/ChoixImprimante.h"
#include "controls/windows/Attente.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "controls/windows/frmLogin.h"
#include "platform/Programmes.h"
#include "platform/Traduction.h"
#include "skin/Habillage.h"
#include "timetable/main/About.h"
#include "controls/windows/Aide.h"
#include "timetable/main/BarreBoutons.h"
#include "timetable/parameters/ActesBase.h"
#include "timetable/records/EditeurTable.h"
#include "timetable/window/ActesSeances.h"
#include "timetable/window/Emploi2.h"
#include "controls/forms/Controles.h"

#include <QApplication>
#include <QFileInfo>
#include <QKeyEvent>
#include <QMenuBar>

namespace
{
struct Menu
{
    const char* nom;
    const char16_t* legende;
};
constexpr Menu menus[] = {{"File", u"Emplois"}, {"Edit", u"Edition"}, {"View", u"Affichage"}, {"Utils", u"Outils"}, {"Help", u"Aide"}};

// Buttons that open a record editor, and how the editor is called.
constexpr std::pair<const char*, const char16_t*> fiches[] = {
    {"KiFlaXP1", u"Enseignants"},
    {"KiFlaXP13", u"Etudiants"},
    {"KiFlaXP3", u"Salles"},
    {"KiFlaXP4", u"Classes"},
    {"KiFlaXP2", u"Matières"},
    {"KiFlaXP15", u"Catclasse"},
    {"KiFlaXP16", u"Dido_Primaire"},
};

// What the menu "Edition" does with the whole timetable that is shown.
constexpr std::pair<const char*, void (ActesSeances::*)()> actes_classe[] = {
    {"Copier", &ActesSeances::Get_Copie},
    {"Coller", &ActesSeances::Paste_Copie},
    {"Effacer", &ActesSeances::Effacer_Totalite_Classe},
};

// What works on the timetable file, and which windows must be closed before. What stays open must have nothing unsaved.
enum Fermeture { Aucune, Fenetres, Tout };

struct ActeFichier
{
    const char* nom;
    Fermeture avant;
    void (*acte)(QWidget*, Contexte&);
};

constexpr ActeFichier actes_fichier[] = {
    {"Sauvegarder", Tout, ActesBase::Sauvegarder},
    {"Effacer_Base", Aucune, ActesBase::Effacer_Base},
    {"Backup", Fenetres, ActesBase::Backup},
    {"Compact", Fenetres, ActesBase::Compact},
    {"Dup_Sem", Tout, ActesBase::Dup_Sem},
    {"Vid_Sem", Tout, ActesBase::Vid_Sem},
    {"Liberer", Aucune, ActesBase::Liberer},
    {"Liberer_Salles", Aucune, ActesBase::Liberer_Salles},
};
}

void MainFrm::Construire_Menus()
{
    for (const Menu& m : menus)
        menuBar()->addMenu(QString::fromUtf16(m.legende))->setObjectName(m.nom);
    for (const EntreeMenu& e : entrees_menu) {
        auto* menu = findChild<QMenu*>(e.menu);
        if (!*e.nom) {
            menu->addSeparator();
            continue;
        }
        if (e.sous_menu) {
            menu->addMenu(QString::fromUtf16(e.legende))->setObjectName(e.nom);
            continue;
        }
        QAction* entree = menu->addAction(QString::fromUtf16(e.legende));
        entree->setObjectName(e.nom);
        entree->setCheckable(e.cochee);
        entree->setShortcut(QKeySequence(e.touches));
        Relier(entree, &QAction::triggered, this, [this, nom = entree->objectName()] { Agir(nom); });
    }
    for (QMenu* menu : findChildren<QMenu*>())
        menu->setToolTipsVisible(true);
    menuBar()->addAction("Pas d'Emploi")->setObjectName("Emp_An");
}

QAction* MainFrm::Entree(const QString& nom) const
{
    return findChild<QAction*>(nom);
}

void MainFrm::Agir(const QString& nom)
{
    const QWidget* avant = fenetre;
    if (const auto acte = actes.find(nom); acte != actes.end() && etat.Active(nom))
        Messages::Proteger(this, acte->second);
    if (fenetre && fenetre != avant) {
        barre->Marquer(nom);
        connect(fenetre.data(), &QObject::destroyed, barre, [this](const QObject* fermee) {
            if (!fenetre || fenetre.data() == fermee)   // no other one took its place
                barre->Marquer({});
        });
    }
    Exiger_Connexion();
}

// Ticks one entry of an array of entries and no other.
void MainFrm::Cocher(const QString& tableau, int index)
{
    for (int i = 0; QAction* entree = Entree(Nom_Element(tableau, i)); ++i)
        entree->setChecked(i == index);
}

void MainFrm::Relier_Actes()
{
    Relier_Fenetres();
    Relier_Fichier();
    Relier_Tables();
    Relier_Affichage();
    for (const Lancement& lancement : Lancement::Tous())
        actes[lancement.commande] = [this, &lancement] { Lancer_Programme(lancement); };
}

void MainFrm::Relier_Fenetres()
{
    for (const auto& [bouton, legende] : fiches)
        actes[bouton] = [this, legende = QString::fromUtf16(legende)] { Ouvrir_Fiches(legende); };
    actes["KiFlaXP6"] = [this] { Ouvrir_Emploi2(false); };
    actes["KiFlaXP12"] = [this] { Ouvrir_Emploi2(true); };
    actes["KiFlaXP5"] = [this] { Ouvrir_Protegee(Parametres); };
    actes["KiFlaXP9"] = [this] { Ouvrir_Protegee(Privileges); };
    actes["KiFlaXP8"] = [this] { Ouvrir_Protegee(Divers); };

    for (const char* aide : {"KiFlaXP11", "Emplois_Hlp"})
        actes[aide] = [this] { Ouvrir_Aide(contexte, this, fenetre); };
    actes["Exit"] = [this] {
        if (Fermer_Fenetres())
            close();
    };
    actes["Apropos"] = [this] {
        if (a_propos)
            a_propos->close();
        a_propos.clear();
        Ouvrir_About(false);
    };
}

// The menus "Emplois" and "Edition".
void MainFrm::Relier_Fichier()
{
    for (const auto& [nom, acte] : actes_classe)
        actes[nom] = [this, nom, acte] {
            auto* emplois = qobject_cast<Emploi2*>(fenetre);
            if (!contexte.Locale)
                return;
            if (!emplois)
                return Messages::Dire(this, Traduit("Pressez d'abord « Emplois » et choisissez une classe."));
            (emplois->Actes().*acte)();
            if (nom == QLatin1String("Copier"))
                Entree("Coller")->setEnabled(true);
        };

    for (const ActeFichier& a : actes_fichier)
        actes[a.nom] = [this, a] {
            if (!(a.avant == Tout ? Fermer_Tout() : a.avant == Fenetres ? Fermer_Fenetres() : Attente::Tout_Regler()))
                return;
            a.acte(this, contexte);
            if (auto* emplois = qobject_cast<Emploi2*>(fenetre))
                emplois->Raf_Memoire();   // what was just taken away must not stay in sight
        };
    // The windows stay open when the choice is cancelled.
    actes["Open"] = [this] {
        if (const QString chemin = ActesBase::Choisir_Emploi(this); !chemin.isEmpty())
            Changer_Base([&] { return ActesBase::Open(this, contexte, chemin); });
    };
    actes["Nouveau"] = [this] {
        const QString chemin = Attente::Tout_Regler() ? ActesBase::Nommer_Emploi(this) : QString();
        if (!chemin.isEmpty())
            Changer_Base([&] { return ActesBase::Nouveau(this, contexte, chemin); });
    };
    actes["Status"] = [this] {
        if (!Fermer_Fenetres())
            return;
        ActesBase::Status(this, contexte);
        Montrer_Etablissement();
    };
}

// The list of all tables, in the place of "Rapports".
void MainFrm::Relier_Tables()
{
    actes["Image1"] = [this] {
        if (barre->choix_table->isVisible())
            return barre->Montrer_Tables(false);
        if (contexte.utilisateur.domaine == Utilisateur::Aucun) {
            if (Fermer_Fenetres())   // they were opened with other rights
                Ouvrir_Connexion(Tables);
            return;
        }
        Lancer(Tables);
    };
    actes["Label3"] = [this] { Lister_Tables(contexte.base.Tables()); };
    actes["Label2"] = [this] {
        const QStringList tables = Tables_Listees();
        barre->Montrer_Tables(false);
        if (Attente::Tout_Regler())
            ActesBase::Exporter_Tables(this, contexte, tables);
    };
    Relier(barre->choix_table, &QComboBox::activated, this, [this](int rang) {
        const QString table = barre->choix_table->itemData(rang).toString();
        barre->Montrer_Tables(false);
        if (Base::Egaux(table, "Privileges") && !frmLogin::Autoriser(contexte, this))
            return;
        if (Fermer_Fenetres())
            Montrer(new EditeurTable(contexte, table));
    });
}

// Printing, and the menu "Affichage".
void MainFrm::Relier_Affichage()
{
    actes["Chx_Printer"] = [this] { Choisir_Imprimante(contexte, this, Entree("Chx_Printer")->text()); };
    for (int format = 0; format <= 8; ++format)
        actes[Nom_Element("XDefault", format)] = [this, format] {
            Cocher("XDefault", format);
            contexte.reglages.Ecrire(Cles::Type_Fichier, format);
        };

    actes["ModeU"] = [this] {
        const bool unique = Entree("ModeU")->isChecked();
        if (!Fermer_Fenetres())
            return Entree("ModeU")->setChecked(!unique);
        contexte.reglages.Ecrire(Cles::ModeU, unique);
    };
    actes["Horizon"] = [this] {
        const bool horizontal = Entree("Horizon")->isChecked();
        if (!Fermer_Fenetres())
            return Entree("Horizon")->setChecked(!horizontal);
        contexte.reglages.Ecrire(Cles::Horizontal, horizontal);
        Ouvrir_Emploi2(Mode_Rattrapage);
    };
    actes["WsKin"] = [this] {
        const bool avec = Entree("WsKin")->isChecked();
        if (!Fermer_Fenetres())
            return Entree("WsKin")->setChecked(!avec);
        contexte.skins.Skin_Actif = avec;
        contexte.reglages.Ecrire(Cles::SKin, avec);
        Ouvrir_Emploi2(Mode_Rattrapage);
    };
    actes["Wconcordance"] = [this] {
        contexte.skins.Concordance = Entree("Wconcordance")->isChecked();
        contexte.reglages.Ecrire(Cles::ConCordance, contexte.skins.Concordance);
        Habillage::Concorder(this, contexte);
    };
    actes["ConcordanceC"] = [this] {
        contexte.reglages.Ecrire(Cles::ConCordanceC, Entree("ConcordanceC")->isChecked());
        if (auto* emplois = qobject_cast<Emploi2*>(fenetre))
            emplois->activateWindow();
    };
    actes["ArabicL"] = [this] { Choisir_Langue(Langue::Arabe); };
    actes["English"] = [this] { Choisir_Langue(Langue::Anglais); };
    actes["French"] = [this] { Choisir_Langue(Langue::Francais); };
}

// Another timetable: its users log in, its institution gives the bar its title.
void MainFrm::Changer_Base(const std::function<bool()>& ouvrir)
{
    if (!Fermer_Tout())
        return;
    if (!Programmes::Quitter_Emploi())
        return Messages::Avertir(this, Traduit("Un autre programme travaille encore dans cet emploi : finissez-y d'abord."));
    const int annee = contexte.etablissement.Annee_Scolaire;   // 0 while none could be read
    const int montre = contexte.reglages.Lire(Cles::Tranche);
    semestres_montres[annee] = montre;
    if (!ouvrir())
        return;
    pointage = {};
    Get_Etablissement([] {});
    if (!demarre)
        Finir_Demarrage();
    // Between two timetables of one year the semester stays: it may be one that is prepared. Another year's opens on the running one, or on
    // the one shown last in that year.
    Choisir_Semestre(semestres_montres.value(contexte.etablissement.Annee_Scolaire, annee == 0 ? montre : -1));
}

QStringList MainFrm::Tables_Listees() const
{
    QStringList tables;
    for (int i = 0; i < barre->choix_table->count(); ++i)
        tables << barre->choix_table->itemData(i).toString();
    return tables;
}

void MainFrm::Lister_Tables(QStringList tables)
{
    Ranger_Par(tables, Titre_Table);
    barre->choix_table->clear();
    for (const QString& table : std::as_const(tables))
        barre->choix_table->addItem(Titre_Table(table), table);
}

void MainFrm::Lancer_Programme(const Lancement& lancement)
{
    if (lancement.ferme_fenetres && !Fermer_Fenetres())
        return;
    const QString style = contexte.reglages.Lire(Cles::Styles);
    const bool lance = lancement.Lancer(
        {contexte.textes.langue, contexte.skins.Skin_Actif, style, contexte.Locale, contexte.utilisateur}, Billet::Emettre(contexte));
    if (lancement.ancre)
        ancrage.Demarrer();
    if (!lance) {
        const QAction* entree = Entree(lancement.commande);
        const QString legende = entree ? entree->text() : barre->Bouton(lancement.commande)->text();
        Messages::Dire(this, Traduit("%1 : le programme « %2 » n'est pas installé.").arg(legende, lancement.programme));
    }
}

void MainFrm::Choisir_Langue(Langue langue)
{
    if (!Fermer_Fenetres())
        return Cocher_Langue();   // the tick goes back
    Fermer_Connexion();           // it speaks the old language
    contexte.reglages.Ecrire(Cles::Langue, Mot_Langue(langue));
    qunsetenv(Demarrage::langue_demandee);
    Appliquer_Langue(langue);
    Get_Etablissement([this] { contexte.Relire_Etablissement(); });
}

void MainFrm::Cocher_Langue()
{
    for (const auto& [entree, langue] : {std::pair{"ArabicL", Langue::Arabe}, {"English", Langue::Anglais}, {"French", Langue::Francais}})
        Entree(entree)->setChecked(langue == contexte.textes.langue);
}

void MainFrm::Appliquer_Langue(Langue langue)
{
    contexte.textes.langue = langue;
    Appliquer_Apparence(*qApp, langue);
    Messages::Proteger(this, [this] { Strings::Traduire_Feuille(contexte, this); });
    Cocher_Langue();
    Lister_Tables(Tables_Listees());
    barre->Inverser_Barre();
}

// An entry for each of these files, in an array of entries. Its data is the name; in its caption "&" would be no letter.
QMenu* MainFrm::Lister_Fichiers(const QString& nom_menu, const QString& tableau, const QStringList& noms, void (MainFrm::*choisir)(int))
{
    auto* menu = findChild<QMenu*>(nom_menu);
    menu->clear();
    for (int i = 0; i < noms.size(); ++i) {
        QAction* entree = menu->addAction(Titre_Apparence(noms[i]).replace('&', "&&"));
        entree->setObjectName(Nom_Element(tableau, i));
        entree->setData(noms[i]);
        entree->setCheckable(true);
        Relier(entree, &QAction::triggered, this, [this, choisir, i] { (this->*choisir)(i); });
    }
    return menu;
}

// "Default" and one entry for each style of the program folder. The menu is there when there is a choice.
void MainFrm::Lister_Styles()
{
    const QStringList styles = QStringList{"Default"} + Palette::Lister_Styles();
    Lister_Fichiers("Styles", "Default", styles, &MainFrm::Choisir_Style)->menuAction()->setVisible(styles.size() > 1);
    Cocher_Style();
}

void MainFrm::Cocher_Style()
{
    Cocher("Default", int(Palette::Lister_Styles().indexOf(contexte.reglages.Lire(Cles::Styles))) + 1);
}

void MainFrm::Choisir_Style(int index)
{
    auto* emplois = index > 0 ? qobject_cast<Emploi2*>(fenetre) : nullptr;   // "Default" opens the window anew
    if (!emplois && !Fermer_Fenetres())
        return Cocher_Style();   // the tick goes back
    Cocher("Default", index);
    contexte.reglages.Ecrire(Cles::Styles, Entree(Nom_Element("Default", index))->data().toString());
    for (const Cle<int>& couleur : Cles::Couleurs_Texte)
        contexte.reglages.Effacer(couleur.section, couleur.nom);   // the texts take the colours of the new style
    if (emplois)
        emplois->Rendre_Style();
    else
        Ouvrir_Emploi2(false);
}

void MainFrm::Lister_Palettes()
{
    const QStringList palettes = Palette::Lister_Palettes();
    Lister_Fichiers("Palette", "PaletteP", palettes, &MainFrm::Choisir_Palette)->menuAction()->setVisible(!palettes.isEmpty());
    Cocher_Palette();
}

void MainFrm::Cocher_Palette()
{
    const QString choisie = contexte.reglages.Lire(Cles::Palette);
    const QString nom = choisie.isEmpty() ? QStringLiteral("Pastels") : QFileInfo(choisie).completeBaseName();
    Cocher("PaletteP", int(Palette::Lister_Palettes().indexOf(nom)));
}

void MainFrm::Choisir_Palette(int index)
{
    const QString chemin = Palette::Fichier(Entree(Nom_Element("PaletteP", index))->data().toString());
    if (!Fermer_Fenetres())
        return Cocher_Palette();   // the tick goes back
    Cocher("PaletteP", index);
    contexte.reglages.Ecrire(Cles::Palette, chemin);
    contexte.palette.Charger_Palette(chemin);
    Ouvrir_Emploi2(Mode_Rattrapage);
}

void MainFrm::keyPressEvent(QKeyEvent* evenement)
{
    if (evenement->key() != Qt::Key_F1 || evenement->isAutoRepeat())
        return QMainWindow::keyPressEvent(evenement);
    const Qt::KeyboardModifiers touches = evenement->modifiers();
    if (touches == Qt::NoModifier)
        return Ouvrir_About(true);
    // The bar of higher education, or that of a school.
    if (touches & Qt::ShiftModifier)
        etat.Masquer2(contexte.Locale);
    if (touches & Qt::ControlModifier)
        etat.Masquer2(false);
    Appliquer_Etat();
}
