#include "tools/grades/Frm_Bul.h"

#include "common/school/PlansEtudes.h"
#include "controls/forms/Controles.h"
#include "controls/forms/Formulaire.h"
#include "controls/forms/Tableau.h"
#include "controls/forms/TexteLong.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/output/CaseFichier.h"
#include "controls/output/Sortie.h"
#include "controls/windows/FrmMess.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Retour.h"
#include "controls/windows/Traduction.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "tools/grades/Classeurs.h"
#include "tools/grades/Parties.h"

#include <QApplication>
#include <QCheckBox>
#include <QCloseEvent>
#include <QComboBox>
#include <QHBoxLayout>
#include <QPlainTextEdit>
#include <QScreen>

namespace Notes
{
namespace
{
// A result in a frame, after its label.
QLabel* Ajouter_Resultat(QHBoxLayout* ligne, const QString& etiquette, const QString& nom, QRgb couleur)
{
    auto *titre = Nomme<QLabel>(etiquette), *valeur = Nomme<QLabel>(nom);
    valeur->setFrameShape(QFrame::Box);
    valeur->setAlignment(Qt::AlignCenter);
    valeur->setFixedSize(84, 28);
    for (QLabel* partie : {titre, valeur}) {
        partie->setFont(Apparence::Police(14, QFont::Bold));
        Apparence::Colorer(partie, QPalette::WindowText, couleur);
        ligne->addWidget(partie);
    }
    return valeur;
}

// "1er", "2e": only French has endings that fit every number.
QString Texte_Classement(const Rang& rang, Langue langue)
{
    if (!rang || langue != Langue::Francais)
        return Texte_Rang(rang);
    return Texte_Rang(rang) + (rang == 1 ? "er" : "e");
}
}

Frm_Bul::Frm_Bul(Contexte& contexte, const Aspect& aspect, const QWidget& saisie, std::function<bool()> regler)
    : contexte(contexte), aspect(aspect), saisie(saisie), regler(std::move(regler))
{
    intitule = Cadres::Entete("Titre");
    exporter = Bouton_Relie(this, "Command1", "exporter", [this] { Exporter(); });
    imprimer = Bouton_Relie(this, "Command2", "imprimer", [this] { Imprimer(); });
    QHBoxLayout* haut = Ligne_Etablissement(contexte, intitule);
    haut->addWidget(exporter);
    haut->addWidget(imprimer);
    haut->addWidget(en_fichier = new CaseFichier(contexte.reglages, Notes_Fichier));

    choix = new ChoixClasse(contexte, [this] { Charger_Etudiants(); });
    choix_etudiant = choix->Ajouter("Cb_Etudiant", Traduit("Nom Prénom"), 5);
    choix_code = choix->Ajouter("Cb_Ident", Traduit("Code"), 2);

    auto* tout = new QVBoxLayout(this);
    tout->addLayout(haut);
    tout->addWidget(choix);
    tout->addWidget(Construire_Bulletin(), 1);

    for (QComboBox* liste : {choix_etudiant, choix_code})
        Relier(liste, &QComboBox::currentIndexChanged, this, [this](int rang) { Choisir_Etudiant(rang); });

    setObjectName("Frm_Bul");
    Strings::Traduire_Feuille(contexte, this);
    Charger_Etudiants();
    choix_etudiant->setFocus();   // not "Excel", which the blank in a typed name would press
    resize(QSize(1040, 820).boundedTo(screen()->availableSize() - QSize(20, 60)));
    move(screen()->availableGeometry().center() - rect().center());
    A_Chaque_Activation(this, [this] { Relire_Classe(); });
}

QWidget* Frm_Bul::Construire_Bulletin()
{
    std::vector<Tableau::Colonne> colonnes;
    for (const QString& titre : Bulletin::Titres())
        colonnes.push_back({.titre = titre, .largeur = 60, .alignement = Qt::AlignCenter});
    for (const size_t texte : {Bulletin::Matiere, Bulletin::Appreciation}) {
        colonnes[texte].largeur = Tableau::Reste;
        colonnes[texte].alignement = Qt::AlignLeading;
    }
    matieres_notees = new Tableau("Grid1", colonnes);
    matieres_notees->Teinter([this](int ligne, int) { return Tableau::Teinte{.fond = aspect.Fond(ligne)}; });

    QGroupBox *Frame1 = Cadres::Groupe("Frame1", {}), *Frame2 = Cadres::Groupe("Frame2", {});
    avis_du_conseil = Nomme<TexteLong>("Text1");
    avis_du_conseil->setFixedHeight(44);
    avis_du_conseil->setTabChangesFocus(true);
    Relier(avis_du_conseil, &QPlainTextEdit::textChanged, this, [this] {
        bulletin.conseil = avis_du_conseil->toPlainText().trimmed();
        Conseil_Montre() = {.texte = bulletin.conseil, .etudiant = bulletin.etudiant.nom};
    });
    Cadres::Contenu(Frame1)->addWidget(avis_du_conseil);
    auto* conseil = new QHBoxLayout;
    conseil->addWidget(Frame1, 3);
    conseil->addWidget(Frame2, 2);

    auto* table = new QVBoxLayout;
    table->setSpacing(0);
    table->addWidget(new Bande(matieres_notees));
    table->addWidget(matieres_notees);
    QGroupBox* FHoraire = Cadres::Groupe("FHoraire", {});
    Cadres::Contenu(FHoraire)->addLayout(table, 1);
    Cadres::Contenu(FHoraire)->addLayout(Construire_Resultats());
    Cadres::Contenu(FHoraire)->addLayout(conseil);
    return FHoraire;
}

QLayout* Frm_Bul::Construire_Resultats()
{
    auto* ligne = new QHBoxLayout;
    ligne->setSpacing(Apparence::Ecart);
    ligne->setContentsMargins(0, Apparence::Pas, 0, Apparence::Pas);
    ligne->addStretch();
    moyenne_generale = Ajouter_Resultat(ligne, "Label1", "Label_Moy", Couleurs::Marine);
    ligne->addSpacing(2 * Apparence::Marge);
    classement_general = Ajouter_Resultat(ligne, "Label3", "Label4", Couleurs::Fond_Vert);
    ligne->addStretch();
    return ligne;
}

// Another period keeps the student; another class begins with its first.
void Frm_Bul::Charger_Etudiants()
{
    etudiants.clear();
    Messages::Proteger(this, [this] { etudiants = Lire_Etudiants(contexte.base, choix->Classe()); });
    QStringList noms, codes;
    for (const Etudiant& etudiant : etudiants) {
        noms << etudiant.nom;
        codes << QString::number(etudiant.code);
    }
    Remplir(choix_etudiant, noms);
    Remplir(choix_code, codes, choix_code->currentText());
    Choisir_Etudiant(choix_code->currentIndex());
}

// Under the old name of a class, or for who has left it, cards would be empty.
void Frm_Bul::Relire_Classe()
{
    choix->Renommer(Nom_Actuel(contexte.base, choix->Classe(), etudiants));
    if (Lire_Etudiants(contexte.base, choix->Classe()) == etudiants)
        return;
    const QString montre = choix_code->currentText();
    Charger_Etudiants();
    if (choix_code->currentText() != montre)
        Choisir_Etudiant(-1);   // another's card in place of his would be printed unnoticed
}

void Frm_Bul::Choisir_Etudiant(int rang)
{
    for (QComboBox* liste : {choix_etudiant, choix_code}) {
        const QSignalBlocker muette(liste);
        liste->setCurrentIndex(rang);
    }
    Afficher_Bulletin();
}

void Frm_Bul::Suivre(const ChoixClasse& autre)
{
    choix->Suivre(autre);
    Charger_Etudiants();
}

// A card that cannot be read shows as none, never as the one before.
void Frm_Bul::Afficher_Bulletin()
{
    bulletin = {};
    if (const int rang = choix_code->currentIndex(); rang >= 0 && choix->Periode_Choisie().numero > 0)
        Messages::Proteger(this, [&] {
            Completer_Coefficients(contexte.base);   // subjects and marks may have been imported since the entry window did
            bulletin = Bulletin::Lire(contexte.base, choix->Classe(), choix->Periode_Choisie(), etudiants[size_t(rang)]);
        });
    const QSignalBlocker muet(avis_du_conseil);
    bulletin.conseil = Conseil_Montre().texte;
    avis_du_conseil->setPlainText(bulletin.conseil);
    Montrer();
}

void Frm_Bul::Montrer()
{
    const bool quelqu_un = bulletin.etudiant.code != 0;
    intitule->setText(quelqu_un ? bulletin.etudiant.nom : windowTitle());
    moyenne_generale->setText(Texte_Note(bulletin.moyenne));
    classement_general->setText(Texte_Classement(bulletin.rang, contexte.textes.langue));
    avis_du_conseil->setEnabled(quelqu_un);
    exporter->setEnabled(quelqu_un);
    imprimer->setEnabled(quelqu_un);
    std::vector<QStringList> lignes = bulletin.Lignes(contexte.noms);
    lignes.resize(std::max(lignes.size(), size_t(Bulletin::lignes_minimales)));
    matieres_notees->Poser_Lignes(std::move(lignes));
}

bool Frm_Bul::Peut_Finir()
{
    QStringList noms;
    for (const auto& [carte, conseil] : conseils)
        if (!conseil.texte.isEmpty() && !conseil.imprime)
            noms << conseil.etudiant;
    const QString phrase = Traduit("L'appréciation du conseil n'est pas imprimée et sera perdue pour :");
    return noms.isEmpty() || Messages::Confirmer(this, Messages::Avec_Liste(phrase, noms), true);
}

void Frm_Bul::closeEvent(QCloseEvent* evenement)
{
    evenement->setAccepted(saisie.isVisible() || Peut_Finir());
}

// False when the user would rather save his marks or choose a weighting first. Who prints a class card by card is asked once.
bool Frm_Bul::Est_Complet()
{
    if (!regler())
        return false;
    if (!isActiveWindow())   // the entry window came forward with its question
        Mettre_Devant(this);
    Relire_Classe();   // another station may have moved him, or corrected a mark since
    Afficher_Bulletin();
    if (bulletin.etudiant.code == 0)   // it shows nobody, or it could not be read, which was said
        return false;
    const auto accepte = [this](const QString& phrase, const QStringList& matieres) {
        const QString question = Messages::Avec_Liste(phrase, matieres) + "\n\n" + Traduit("Faire les bulletins quand même ?");
        const QString ici = bulletin.classe + '\n' + bulletin.periode.nom + '\n' + question;
        if (!matieres.isEmpty() && !acceptees.contains(ici) && !Messages::Confirmer(this, question, true))
            return false;
        acceptees.insert(ici);
        return true;
    };
    const auto nommer = [this](QStringList matieres) {
        for (QString& matiere : matieres)
            matiere = contexte.noms.Traduire_Nom(matiere, Noms::Matiere);
        return matieres;
    };
    QStringList notes_manquantes, sans_note, autre_coefficient;
    for (const auto& [matiere, coefficients] : bulletin.coefficients) {
        if (bulletin.sans_moyenne.contains(matiere))
            continue;
        const QString nom = contexte.noms.Traduire_Nom(matiere, Noms::Matiere);
        QStringList manquantes;
        for (size_t e = 0; e < epreuves; ++e)
            if (const int nombre = bulletin.manquantes[matiere][e]; nombre != 0)
                manquantes << QStringLiteral("%1 (%2)").arg(Fiche::Titres()[Fiche::Test + int(e)]).arg(nombre);
        if (!manquantes.isEmpty())
            notes_manquantes << Traduit("%1 : %2").arg(nom, manquantes.join(" / "));
        if (const int nombre = bulletin.sans_note[matiere]; nombre > 0)
            sans_note << QStringLiteral("%1 (%2)").arg(nom).arg(nombre);
        const double prevu = Coefficient_Matiere(contexte.base, matiere, bulletin.classe, bulletin.periode.numero).toDouble();
        for (const double coefficient : coefficients)
            if (prevu > 0 && prevu != coefficient)
                autre_coefficient << Traduit("%1 : %2 au lieu de %3").arg(nom, Nombres::Montrer(coefficient), Nombres::Montrer(prevu));
    }
    return accepte(Traduit("Ces matières importées comptent 0, faute de pondération (à choisir dans « Saisie de Notes ») :"),
               nommer(bulletin.sans_moyenne))
        && accepte(Traduit("Moyennes d'une ancienne pondération ou d'une autre classe, que « Saisie de Notes » peut refaire :"),
            nommer(bulletin.anciennes_parts))
        && accepte(Traduit("Notes qui manquent et comptent 0, avec le nombre d'étudiants :"), notes_manquantes)
        && accepte(
            Traduit("Etudiants sans aucune note dans ces matières, qui ne comptent pas pour eux (donnez 0 à un absent) :"), sans_note)
        && accepte(
            Traduit("Ces matières n'ont pas ici le coefficient de leur fiche (à choisir dans « Saisie de Notes ») :"), autre_coefficient);
}

void Frm_Bul::Exporter()
{
    if (!Est_Complet())
        return;
    const Sablier sablier;
    Afficher_Message(Sortie(contexte).Annonce(Exporter_Bulletin(contexte, bulletin)));
    Conseil_Montre().imprime = true;
}

void Frm_Bul::Imprimer()
{
    if (!Est_Complet())
        return;
    const Sablier sablier;
    Afficher_Message(Traduit("Le bulletin se prépare…"));
    QApplication::processEvents(QEventLoop::ExcludeUserInputEvents);   // the office suite takes seconds
    const auto [dossier, nom] = Place_Bulletin(contexte, bulletin);
    const Sortie sortie(contexte, en_fichier->isChecked());
    Afficher_Message(sortie.Annonce(sortie.Emettre(Remplir_Bulletin(contexte, bulletin), dossier, nom, bulletin.etudiant.nom)));
    Conseil_Montre().imprime = true;
}
}
