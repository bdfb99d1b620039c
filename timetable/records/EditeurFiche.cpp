#include "timetable/records/EditeurFiche.h"

#include "common/output/Tirages.h"
#include "common/run/Billet.h"
#include "common/run/Suite.h"
#include "common/sessions/TypesSeance.h"
#include "controls/forms/SaisieGrille.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Attente.h"
#include "controls/windows/Entree.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Retour.h"
#include "controls/windows/Suppression.h"
#include "platform/Fichiers.h"
#include "platform/Programmes.h"
#include "platform/Traduction.h"
#include "program/Fenetre.h"
#include "skin/Habillage.h"
#include "timetable/parameters/ActesBase.h"
#include "timetable/records/Coin.h"
#include "controls/forms/Controles.h"

#include <QApplication>
#include <QClipboard>
#include <QCloseEvent>
#include <QComboBox>
#include <QGroupBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QScrollArea>
#include <QScrollBar>
#include <QToolButton>

namespace
{
constexpr int largeur_bouton = 112;
constexpr int rangees = 16;         // fields in a column of the form
constexpr int champs_copies = 30;   // columns 1 to 30 go to the clipboard, a line each
constexpr int hauteur_minimale = 586, hauteur_hors_champs = 166;

void Graisser(QWidget* controle, int pixels = 12)
{
    controle->setFont(Apparence::Police(pixels, QFont::DemiBold));
}

bool Se_Tape(const QObject* controle)
{
    const auto* boite = qobject_cast<const QLineEdit*>(controle);
    const auto* liste = qobject_cast<const QComboBox*>(controle);
    return boite ? !boite->isReadOnly() : liste && liste->isEditable();
}

// Only these tables have Arabic names.
NomMontre Noms_De(const Contexte& contexte, const QString& table)
{
    for (const Noms::Genre genre : {Noms::Enseignant, Noms::Matiere, Noms::Salle, Noms::Classe, Noms::Categorie})
        if (table == QString::fromUtf8(Noms::tables[genre]))
            return [&contexte, genre](const QString& stocke) { return contexte.noms.Traduire_Nom(stocke, genre); };
    return {};
}
}

EditeurFiche::EditeurFiche(Contexte& contexte, const QString& table)
    : contexte(contexte), Legende(contexte), forme(*FormesFiche::Chercher(table)), fiches(contexte.base, contexte.reglages, forme)
{
    new Coin(this, [this] { Vider(); });
    auto* pages = new QHBoxLayout;
    pages->setContentsMargins(Apparence::Marge, Apparence::Marge, Apparence::Marge, Apparence::Marge);
    pages->setSpacing(Apparence::Marge);
    pages->addWidget(Construire_Champs(), 1);
    pages->addWidget(cote = new CoteFiche(fiches, Noms_De(contexte, forme.table)));
    auto* colonne = Sans_Marges<QVBoxLayout>(this, 0);
    colonne->addLayout(pages, 1);
    colonne->addWidget(Construire_Commandes());

    for (QWidget* controle : findChildren<QWidget*>())
        controle->installEventFilter(this);
    Preparer(this, contexte, "XEnseignant", Habillage::Fiches);
    setWindowTitle(Legende(forme.legende));
    Relier(cote, &CoteFiche::Fiche_Choisie, this, [this](int rang) { Aller(rang); });
    Relier(cote, &CoteFiche::Departement_Choisi, this, [this] { Actualiser(); });
    Relier(cote, &CoteFiche::Photo_Demandee, this, [this] { Prendre_Photo(); });
    Relier(cote, &CoteFiche::Copie_Demandee, this, [this] { Copier(); });
    Relier(cote, &CoteFiche::Collage_Demande, this, [this] { Coller(); });
    Au_Retour_D_Un_Programme(this, [this] {   // an import, above all
        if (this->contexte.base.Marque({}) != lu)
            Form_Activate();
    });
    Au_Retour(this, [this] { Form_Activate(); });
    new Attente(this,
        {.present = [this] { return fiches.Etat_Courant() != Fiches::Parcours && fiches.Modifiee(); },
            .enregistrer =
                [this] {
                    Valider();
                    return fiches.Etat_Courant() == Fiches::Parcours;
                },
            .abandonner = [this] { Annuler(); },
            .finir = [this] { return Quitter_La_Fiche(); }});
    Form_Activate();
    champs[0]->setFocus();
}

QWidget* EditeurFiche::Construire_Champs()
{
    formulaire = new QWidget;
    auto* grille = new QGridLayout(formulaire);
    grille->setContentsMargins(Apparence::Ecart, Apparence::Pas, Apparence::Marge, Apparence::Pas);
    grille->setHorizontalSpacing(Apparence::Ecart);
    grille->setVerticalSpacing(5);
    const std::vector<Colonne>& colonnes = fiches.Colonnes();
    const TypesSeance types = TypesSeance::Lire(contexte.base);
    for (int n = 0; n < int(colonnes.size()); ++n) {
        const Colonne& colonne = colonnes[size_t(n)];
        const Choix* choix = forme.Choix_De(colonne.nom);
        auto* champ = new ChampFiche(
            choix ? choix->controle : Nom_Element("txtFields", n), colonne, choix, Liens::Nommee_Dans(forme.table, colonne.nom).first);
        const int type = colonne.nom.startsWith("Type") ? colonne.nom.mid(4).toInt() : 0;   // "Type1", "Type2"… of a grade
        const QString texte = type && !types[type].nom.isEmpty() ? Traduit(types[type].nom) : Legende.De_Colonne(forme.table, colonne.nom);
        QLabel* etiquette = Apparence::Etiquette(Nom_Element("lblLabels", n), texte, champ->Controle());
        for (QWidget* partie : {static_cast<QWidget*>(etiquette), champ->Controle()})
            partie->setToolTip(type ? Traduit(types[type].libelle) : Legende.Bulle(colonne.nom));
        if (n == 0 || colonne.nom == forme.identite) {
            Graisser(etiquette);
            etiquette->setForegroundRole(QPalette::WindowText);
            Apparence::Colorer(etiquette, QPalette::WindowText, n == 0 ? Couleurs::Souhait : Couleurs::Refus);
        }
        grille->addWidget(etiquette, n % rangees, n / rangees * 2);
        grille->addWidget(champ, n % rangees, n / rangees * 2 + 1);
        connect(champ, &ChampFiche::Saisi, this, [this, n](const QString& valeur) { Saisir(n, valeur); });
        champs.push_back(champ);
        etiquettes.push_back(etiquette);
    }
    if (const int cle = fiches.Position_De(forme.cle); cle >= 0)
        Graisser(champs[size_t(cle)]->Controle());
    const int paires = (int(colonnes.size()) + rangees - 1) / rangees;
    for (int paire = 0; paire < paires; ++paire) {
        grille->setColumnMinimumWidth(paire * 2, 110);
        grille->setColumnStretch(paire * 2 + 1, 1);
    }
    if (forme.table == "Privileges")
        grille->addWidget(Construire_Droits(), grille->rowCount(), 1);
    grille->setRowStretch(grille->rowCount(), 1);
    formulaire->setMaximumWidth(paires * 600);

    auto* defilement = new QScrollArea;
    defilement->setWidget(formulaire);
    defilement->setWidgetResizable(true);
    defilement->setMinimumWidth(formulaire->minimumSizeHint().width() + defilement->verticalScrollBar()->sizeHint().width());
    defilement->setFrameShape(QFrame::NoFrame);
    defilement->setAlignment(Qt::AlignLeading | Qt::AlignTop);
    defilement->viewport()->setAutoFillBackground(false);
    formulaire->setAutoFillBackground(false);
    auto* cadre = Nomme<QGroupBox>("Picture1");
    auto* dedans = new QVBoxLayout(cadre);
    dedans->setContentsMargins(1, Apparence::Pas, 1, Apparence::Pas);
    dedans->addWidget(defilement);
    return cadre;
}

// What each role may do, beside the choice of one.
QWidget* EditeurFiche::Construire_Droits()
{
    static const char* const lignes[][4] = {
        {"", "Calcul Charges", "Ajout Abs", "Suppr. Abs"},
        {"Administrateur", "Oui", "Oui", "Oui"},
        {"Directeur", "Oui", "Non", "Non"},
        {"Chef", "Non", "Oui", "Oui"},
        {"Agent", "Non", "Oui", "Non"},
        {"Invité", "Non", "Non", "Non"},
    };
    auto* droits = Nomme<QFrame>("Text1");
    droits->setFrameShape(QFrame::StyledPanel);
    droits->setAutoFillBackground(true);
    droits->setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Maximum);
    Apparence::Colorer(droits, QPalette::Window, Couleurs::Champ_Eteint);
    auto* grille = new QGridLayout(droits);
    grille->setVerticalSpacing(0);
    grille->setHorizontalSpacing(Apparence::Marge);
    for (int l = 0; l < int(std::size(lignes)); ++l)
        for (int c = 0; c < 4; ++c) {
            auto* mot = new QLabel(*lignes[l][c] ? Traduit(lignes[l][c]) : QString());
            Apparence::Colorer(mot, QPalette::WindowText, qRgb(0, 0, 192));
            grille->addWidget(mot, l, c);
        }
    return droits;
}

QLayout* EditeurFiche::Construire_Navigation()
{
    auto* position = new QHBoxLayout;
    position->setSpacing(6);
    position->addStretch();
    etat_montre = Nomme<QLabel>("lblStatus");
    etat_montre->setFixedSize(260, 30);
    etat_montre->setFrameShape(QFrame::StyledPanel);
    etat_montre->setAutoFillBackground(true);
    etat_montre->setBackgroundRole(QPalette::Base);
    etat_montre->setAlignment(Qt::AlignCenter);
    Graisser(etat_montre, 13);
    const struct
    {
        const char *nom, *icone;
        std::function<void()> acte;
    } pas[] = {
        {"cmdFirst", "premier", [this] { Aller(0); }},
        {"cmdPrevious", "gauche", [this] { Aller(fiches.Rang() - 1); }},
        {"cmdNext", "droite", [this] { Aller(fiches.Rang() + 1); }},
        {"cmdLast", "dernier", [this] { Aller(fiches.Nombre() - 1); }},
    };
    for (const auto& p : pas) {
        auto* bouton = Bouton_Icone(p.nom, p.icone);
        bouton->setFixedSize(35, 30);
        Relier(bouton, &QToolButton::clicked, this, p.acte);
        navigation.push_back(bouton);
        position->addWidget(bouton);
        if (navigation.size() == 2)
            position->addWidget(etat_montre);
    }
    position->addStretch();
    return position;
}

QWidget* EditeurFiche::Construire_Commandes()
{
    auto* barre = new QFrame;
    barre->setAutoFillBackground(true);
    barre->setBackgroundRole(Apparence::Role_Surface);
    auto* colonne = new QVBoxLayout(barre);
    colonne->setContentsMargins(Apparence::Marge, 10, Apparence::Marge, 14);
    colonne->setSpacing(12);

    colonne->addLayout(Construire_Navigation());

    de_parcours = {
        Bouton_Relie(this, "cmdAdd", "ajouter", [this] { Ajouter(); }),
        Bouton_Relie(this, "CmdEdit", "modifier", [this] { Modifier(); }),
        Bouton_Relie(this, "cmdDelete", "supprimer", [this] { Supprimer(); }),
        Bouton_Relie(this, "cmdRefresh", "actualiser", [this] { Actualiser(); }),
        Bouton_Relie(this, "cmdClose", "fermer", [this] { close(); }),
    };
    de_saisie = {
        Bouton_Relie(this, "cmdUpdate", "valider", [this] { Valider(); }),
        Bouton_Relie(this, "CmdCancel", "annuler", [this] { Renoncer(); }),
    };
    de_saisie[0]->Confirmer();
    Confirmer_Par_Entree(this, de_saisie[0]);
    auto* commandes = new QHBoxLayout;
    commandes->setSpacing(Apparence::Ecart);
    commandes->addStretch();
    for (const auto& groupe : {de_saisie, de_parcours})
        for (KiFlaXP* bouton : groupe)
            commandes->addWidget(bouton);
    commandes->addSpacing(28);
    commandes->addWidget(Bouton_Relie(this, "KiFlaXP1", "importer", [this] { Importer(); }));
    commandes->addWidget(Bouton_Relie(this, "Cmd_Export", "exporter", [this] { Exporter(); }));
    commandes->addStretch();
    colonne->addLayout(commandes);
    for (KiFlaXP* bouton : barre->findChildren<KiFlaXP*>())
        bouton->setMinimumWidth(largeur_bouton);
    return barre;
}

void EditeurFiche::Form_Activate()
{
    if (fiches.Etat_Courant() != Fiches::Parcours || fiches.Modifiee())
        return;
    QStringList departements;
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Ident` FROM `Département` ORDER BY `Ident`"))
        departements << ligne.Texte(0);
    cote->Lister_Departements(departements);
    for (const Choix& choix : forme.choix)
        if (choix.genre != Choix::Coche)
            champs[size_t(fiches.Position_De(choix.colonne))]->Lister(
                fiches.Liste(choix), Domaine(contexte.base, forme.table, choix.colonne));
    Lire();
    Montrer();
}

void EditeurFiche::Lire()
{
    fiches.Quitter();
    lu = contexte.base.Marque({});
    fiches.Lire(cote->Departement());
}

void EditeurFiche::Montrer()
{
    for (int n = 0; n < int(champs.size()); ++n) {
        champs[size_t(n)]->Montrer(fiches.Texte(n), fiches.Mot_De_Passe_Pose(n));
        champs[size_t(n)]->Verrouiller(fiches.Verrouillee(n));
    }
    cote->Montrer_Departement(fiches.Departement());   // another one was refused with what had been typed
    cote->Montrer(fiches.Noms(), fiches.Rang());
    Afficher_Photo();
    Montrer_Etat();
}

void EditeurFiche::Montrer_Etat()
{
    const bool parcours = fiches.Etat_Courant() == Fiches::Parcours;
    for (KiFlaXP* bouton : de_parcours)
        bouton->setVisible(parcours);
    for (KiFlaXP* bouton : de_saisie)
        bouton->setVisible(!parcours);
    for (QToolButton* bouton : navigation)
        bouton->setEnabled(parcours);
    for (const char* de_fiche : {"CmdEdit", "cmdDelete"})
        findChild<QWidget*>(de_fiche)->setEnabled(fiches.Rang() >= 0);
    cote->Ouvrir(parcours);
    QString place = QStringLiteral("%1 / %2").arg(fiches.Rang() + 1).arg(fiches.Nombre());
    if (contexte.textes.Mode_Arabe())   // one run from left to right, or the two numbers change places
        place = QChar(0x202a) + place + QChar(0x202c);
    etat_montre->setText(fiches.Etat_Courant() == Fiches::Ajout ? Legende("lblStatus(1)", "Ajouter un enregistrement")
            : fiches.Etat_Courant() == Fiches::Modification     ? Legende("lblStatus(2)", "Modifier l'enregistrement")
                                                                : Traduit("Enregistrement n° : ") + place);
}

void EditeurFiche::Tenter(const std::function<void()>& acte)
{
    for (ChampFiche* champ : champs)   // an arrow leaves the keyboard there
        champ->Completer();
    try {
        acte();
    } catch (const ErreurChamp& erreur) {
        Montrer();
        const int colonne = fiches.Position_De(erreur.colonne);
        Messages::Avertir(this, colonne < 0 ? erreur.Texte() : Traduit("%1 : %2").arg(etiquettes[size_t(colonne)]->text(), erreur.raison));
        if (colonne >= 0)
            champs[size_t(colonne)]->Refuser();
        return;
    } catch (const Erreur&) {
        Montrer();
        throw;
    }
    Montrer();
}

void EditeurFiche::Saisir(int colonne, const QString& texte)
{
    fiches.Saisir(colonne, texte);
    Montrer_Etat();
    if (const int suite = forme.suit.isEmpty() ? -1 : fiches.Position_De("Département"); suite >= 0 && suite != colonne) {
        champs[size_t(suite)]->Montrer(fiches.Texte(suite));
        champs[size_t(suite)]->Verrouiller(fiches.Verrouillee(suite));
    }
}

// In the field that names the record, or else behind its number, which can't be typed. What is typed takes the place of the old name.
void EditeurFiche::Commencer()
{
    champs[size_t(std::max(forme.cle.isEmpty() ? 1 : 0, fiches.Position_De(forme.cle)))]->setFocus(Qt::TabFocusReason);
}

void EditeurFiche::Ajouter()
{
    Tenter([this] { fiches.Ajouter(); });
    Commencer();
}

void EditeurFiche::Modifier()
{
    Tenter([this] { fiches.Modifier(); });
    Commencer();
}

void EditeurFiche::Renoncer()
{
    const int saisies = fiches.Nombre_Saisies();
    if (saisies <= 1 || Messages::Confirmer(this, Traduit("%1 saisies pas encore validées seront perdues.").arg(saisies), true))
        Annuler();
}

// Esc stores nothing: the field that has the focus gets its old value back, then the others; with nothing typed the window closes.
void EditeurFiche::Reculer(const QWidget* controle)
{
    const auto champ = std::ranges::find(champs, controle, &ChampFiche::Controle);
    if (champ != champs.end() && fiches.Reprendre(int(champ - champs.begin())))
        return Montrer();
    if (fiches.Etat_Courant() != Fiches::Parcours || fiches.Modifiee())
        Renoncer();
    else
        close();
}

void EditeurFiche::Annuler()
{
    Tenter([this] { fiches.Annuler(); });
    champs[0]->setFocus();   // as in Valider
}

void EditeurFiche::Valider()
{
    try {
        Tenter([this] { fiches.Valider(); });
    } catch (const ErreurFusion& fusion) {
        if (Confirmer_Fusion(this, fusion))
            Tenter([&] { fiches.Valider({fusion.nom}); });
    }
    if (fiches.Etat_Courant() == Fiches::Parcours)
        champs[0]->setFocus();   // not the button that takes the place of the hidden one: a second Enter would press it
}

void EditeurFiche::Supprimer()
{
    if (fiches.Rang() >= 0 && Confirmer_Suppression(this, fiches.Nom_Courant(), fiches.Suites()))
        Tenter([this] { fiches.Supprimer(); });
}

void EditeurFiche::Actualiser()
{
    Tenter([this] { Lire(); });
}

void EditeurFiche::Aller(int rang)
{
    Tenter([this, rang] {
        if (!fiches.Aller(rang))
            QApplication::beep();
    });
}

void EditeurFiche::Afficher_Photo()
{
    if (forme.identite.isEmpty())
        return;
    // Records without a number have no photo: they would share one. A number is no way into other folders.
    const QString numero = fiches.Texte(forme.identite), fichier = 'P' + numero + ".jpg";
    const bool sans = numero.isEmpty() || numero.contains('/') || numero.contains('\\');
    cote->Montrer_Photo(sans ? QString() : Fichiers::Trouver_Dans(contexte.dossiers.*forme.photos, fichier));
}

void EditeurFiche::Copier()
{
    QString texte;
    for (int n = 1; n <= champs_copies; ++n)
        texte += (n < int(champs.size()) && !Champs::Secret(fiches.Colonnes()[size_t(n)]) ? fiches.Texte(n) : QString()) + "\r\n";
    QApplication::clipboard()->setText(texte);
}

void EditeurFiche::Coller()
{
    const QStringList lignes = QApplication::clipboard()->text().replace("\r\n", "\n").split('\n');
    const int derniere = std::min({int(lignes.size()) - 1, champs_copies, int(champs.size()) - 1});   // the last line has no end
    for (int n = 1; n <= derniere; ++n) {
        const QString& ligne = lignes[n - 1];
        if (!ligne.isEmpty() || !Champs::Secret(fiches.Colonnes()[size_t(n)]))
            fiches.Saisir(n, ligne);
    }
    Montrer();
}

void EditeurFiche::Prendre_Photo()
{
    if (Programmes::Demarrer("Zolmerantics", {}, {}))
        return;
    const QString numero = fiches.Texte(forme.identite);
    if (numero.isEmpty())
        return Tenter([this] { throw ErreurChamp(forme.identite, Traduit("ce champ est obligatoire.")); });
    const QString fichier = contexte.dossiers.*forme.photos + "/P" + numero + ".jpg";
    Messages::Dire(
        this, Traduit("Aucun programme de photos n'est installé. Enregistrez la photo sous ce nom :") + '\n' + Montrer_Chemin(fichier));
}

// What is typed while browsing is written when the record is left. False when it is refused: it is then being edited.
bool EditeurFiche::Quitter_La_Fiche()
{
    return fiches.Etat_Courant() != Fiches::Parcours
        || (Messages::Proteger(this, [this] { Tenter([this] { fiches.Quitter(); }); }) && fiches.Etat_Courant() == Fiches::Parcours);
}

void EditeurFiche::Importer()
{
    if (!Attente::Tout_Regler())
        return;
    QString ligne = "Table=" + forme.legende + ' ';
    for (const QLabel* etiquette : etiquettes)
        ligne += '^' + etiquette->text() + '|';
    if (!Programmes::Demarrer(Suite::Importation, ligne, Billet::Emettre(contexte)))
        Messages::Avertir(
            this, Traduit("%1 : le programme « %2 » n'est pas installé.").arg(findChild<KiFlaXP*>("KiFlaXP1")->text(), Suite::Importation));
}

void EditeurFiche::Exporter()
{
    if (Attente::Tout_Regler())
        ActesBase::Exportation(this, contexte, forme.table, forme.tri);
}

void EditeurFiche::Vider()
{
    if (!forme.vidable
        || !Messages::Confirmer(this,
            Traduit("Etes-vous sûr de vouloir supprimer la totalité des enregistrements ?") + Et_Toute_La_Liste(contexte.base, forme.table),
            true))
        return;
    fiches.Vider();
    close();
}

// No higher than its fields need, of the room that it is given.
void EditeurFiche::setVisible(bool visible)
{
    const int cadre = contentsMargins().top() + contentsMargins().bottom();   // of a skin
    if (visible && !testAttribute(Qt::WA_WState_Created) && testAttribute(Qt::WA_Resized))
        resize(width(), std::min(height(), cadre + std::max(hauteur_minimale, formulaire->sizeHint().height() + hauteur_hors_champs)));
    QWidget::setVisible(visible);
}

// Keys of the window, whatever has the focus.
bool EditeurFiche::eventFilter(QObject* objet, QEvent* evenement)
{
    if (evenement->type() == QEvent::Shortcut)   // a button that is pressed by its letter ends what is typed, as a click does
        static_cast<QWidget*>(objet)->setFocus(Qt::ShortcutFocusReason);
    if (evenement->type() != QEvent::KeyPress || objet != QApplication::focusWidget() || QApplication::activePopupWidget())
        return false;   // an open list has its own keys
    const auto* frappe = static_cast<QKeyEvent*>(evenement);
    if (frappe->key() == Qt::Key_Escape) {
        Messages::Proteger(this, [&] { Reculer(static_cast<QWidget*>(objet)); });
        return true;
    }
    const bool jusqu_au_bout = (frappe->modifiers() & ~Qt::KeypadModifier) == Qt::ControlModifier;
    const bool dans_le_texte = !jusqu_au_bout && (frappe->key() == Qt::Key_Home || frappe->key() == Qt::Key_End) && Se_Tape(objet);
    const bool ouvre_la_liste = frappe->modifiers() & Qt::AltModifier;
    if (fiches.Etat_Courant() != Fiches::Parcours || dans_le_texte || ouvre_la_liste)
        return false;
    const int premier = 0, dernier = fiches.Nombre() - 1;
    int vers = fiches.Rang();
    switch (frappe->key()) {
    case Qt::Key_Home: vers = premier; break;
    case Qt::Key_End: vers = dernier; break;
    case Qt::Key_Up:
    case Qt::Key_PageUp: vers = jusqu_au_bout ? premier : vers - 1; break;
    case Qt::Key_Down:
    case Qt::Key_PageDown: vers = jusqu_au_bout ? dernier : vers + 1; break;
    default: return false;
    }
    Messages::Proteger(this, [&] { Aller(vers); });
    // The cursor of a text box moves too; a list would change the record that has just come up.
    return !qobject_cast<QLineEdit*>(objet);
}
