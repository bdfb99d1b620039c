#pragma once

#include "common/run/Contexte.h"
#include "common/sessions/Vue.h"
#include "program/Demarrage.h"
#include "timetable/main/Barre.h"
#include "timetable/main/Lancement.h"
#include "timetable/main/Lien.h"

#include <QDate>
#include <QMainWindow>
#include <QPointer>
#include <QTimer>

#include <functional>

class About;
class BarreBoutons;
class Emploi2;
class frmLogin;
class QLabel;

// The main window: a bar at the top of the screen from which every other window and program is opened.
class MainFrm : public QMainWindow
{
    Q_OBJECT

public:
    static inline const Demarrage demarrage{.seule = true, .domaines = Demarrage::tous, .grand_ecran = true, .principal = true};

    MainFrm(Contexte& contexte, const LigneCommande& ligne);
    ~MainFrm() override;

    // Closes what is open below the bar, or that and the login. False when the user keeps a window because of what waits there.
    bool Fermer_Fenetres();
    bool Fermer_Tout();

protected:
    void changeEvent(QEvent* evenement) override;
    void childEvent(QChildEvent* evenement) override;
    void closeEvent(QCloseEvent* evenement) override;
    bool eventFilter(QObject* objet, QEvent* evenement) override;
    void keyPressEvent(QKeyEvent* evenement) override;
    void moveEvent(QMoveEvent* evenement) override;
    void resizeEvent(QResizeEvent* evenement) override;

private:
    enum Action { Rien, Tables, Divers, Privileges, Parametres };   // what follows a login

    void Construire_Menus();
    void Relier_Actes();
    void Relier_Fenetres();
    void Relier_Fichier();
    void Relier_Tables();
    void Relier_Affichage();
    QAction* Entree(const QString& nom) const;
    void Agir(const QString& nom);
    void Cocher(const QString& tableau, int index);
    void Appliquer_Etat();
    void Appliquer_Droits();

    void Form_Load();
    bool Get_Etablissement(const std::function<void()>& lire);
    void Montrer_Etablissement();
    void Finir_Demarrage();
    void Choisir_Semestre(int numero);
    void Form_Activate();
    void Relier_Stations();

    void Ouvrir_Fiches(const QString& legende);
    void Ouvrir_Emploi2(bool rattrapages);
    void Lancer_Programme(const Lancement& lancement);
    void Changer_Base(const std::function<bool()>& ouvrir);
    QStringList Tables_Listees() const;
    void Lister_Tables(QStringList tables);
    void Ouvrir_Protegee(Action action);
    void Lancer(Action action);
    void Exiger_Connexion();
    void Ouvrir_Connexion(Action action = Rien);
    void Fermer_Connexion();
    void Ouvrir_About(bool aide);
    void Montrer(QWidget* fenetre);
    void Placer();
    void Replacer(int essais = 20);   // once the desktop has done its own part

    void Choisir_Langue(Langue langue);
    void Cocher_Langue();
    void Appliquer_Langue(Langue langue);
    QMenu* Lister_Fichiers(const QString& nom_menu, const QString& tableau, const QStringList& noms, void (MainFrm::*choisir)(int));
    void Lister_Styles();
    void Lister_Palettes();
    void Cocher_Style();
    void Cocher_Palette();
    void Choisir_Style(int index);
    void Choisir_Palette(int index);

    Contexte& contexte;
    const LigneCommande ligne;
    std::map<QString, std::function<void()>> actes;   // by name of button or entry
    BarreBoutons* barre;
    QLabel* duree_demarrage;   // in seconds
    EtatBarre etat;
    QPointer<QWidget> fenetre;   // the one window below the bar
    QPointer<About> a_propos;
    QPointer<frmLogin> connexion;
    QTimer attente_connexion;   // a login that is owed comes a moment later
    Lien lien;
    Ancrage ancrage;
    QHash<int, int> semestres_montres;   // the one shown last in each school year that was left
    Action Action_Login = Rien;
    QPoint quittee;   // where the bar was last moved back from
    struct
    {
        Vue::Genre genre = Vue::Classe;
        QString nom;
        QDate semaine;   // none where it was the present one
    } pointage;          // what the attendance window showed when another took its place
    bool Mode_Rattrapage = false;
    bool demarre = false;
};
