#include "timetable/loads/GrillePedagogie.h"

#include "controls/forms/Tableau.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Attente.h"
#include "controls/windows/Messages.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "timetable/loads/TextesCharge.h"

#include <QBoxLayout>
#include <QLabel>
#include <QRegularExpression>

namespace
{
enum ColonneGrille { Quantite, Annuel, Classe, Titre, Coordinateur1, Coordinateur2 };
constexpr int lignes_minimum = 5, longueur_titre = 125;
constexpr double plus_grande_charge = 40;   // a week; more is asked about

// "2h30" is 2.5. Nothing for what is no number.
std::optional<QString> Lire_Quantite(const QString& texte, Langue langue)
{
    static const QRegularExpression nombre(R"(^\s*(-?\d{0,4}([.,]\d{0,3})?)\s*$)");
    if (const auto lu = nombre.match(texte); lu.hasMatch())
        return lu.captured(1);
    const std::optional<int> minutes = Minutes(texte);
    return minutes ? std::optional(Texte_Nombre(Nombres::Simple(*minutes / 60.0), langue)) : std::nullopt;
}

QStringList Classes_Et_Categories(const Base& base)
{
    QStringList noms{QString()};
    for (const char* sql : {"SELECT `Nom` FROM `Classe` ORDER BY rowid", "SELECT `Nom` FROM `CatClasse` ORDER BY rowid"})
        for (const Ligne& ligne : base.Lire(sql))
            noms << ligne.Texte("Nom");
    noms.removeDuplicates();
    return noms;
}

// Back from the Arabic name of a class or, if none has it, of a category.
QString Comprendre_Groupe(const NomsArabes& arabes, const QString& montre)
{
    const QString classe = arabes.Comprendre(montre, Noms::Classe);
    return classe != montre ? classe : arabes.Comprendre(montre, Noms::Categorie);
}

QString Montrer_Groupe(const NomsArabes& arabes, const QString& nom)
{
    const QString classe = arabes.Montrer(nom, Noms::Classe), montre = classe != nom ? classe : arabes.Montrer(nom, Noms::Categorie);
    return Comprendre_Groupe(arabes, montre) == nom ? montre : nom;
}
}

GrillePedagogie::GrillePedagogie(Contexte& contexte, QWidget* fenetre)
    : QFrame(fenetre), contexte(contexte), tableau(new Tableau("Grid1")), nom_enseignant(Apparence::Titre("Lab_Enseignant", {})),
      attente(new Attente(fenetre,
          {.present = [this] { return En_Attente(); },
              .enregistrer =
                  [this] {
                      Valider();
                      return true;
                  },
              .abandonner = [this] { hide(); }}))
{
    setObjectName("Pict_Grid");
    setLayoutDirection(contexte.textes.Mode_Arabe() ? Qt::RightToLeft : Qt::LeftToRight);
    setFrameStyle(QFrame::Box | QFrame::Plain);
    setAutoFillBackground(true);
    resize(760, 228);
    hide();
    tableau->setToolTip(Traduit("Dbl Clic Editer/Valider"));

    auto* boutons = new QHBoxLayout;
    const auto ajouter = [&](const char* nom, const char* texte, const char* icone, void (GrillePedagogie::*acte)()) {
        auto* bouton = new KiFlaXP(nom, texte, icone);
        boutons->addWidget(bouton);
        Relier(bouton, &KiFlaXP::clicked, fenetre, [this, acte] { (this->*acte)(); });
        return bouton;
    };
    ajouter("Command8", "Effacer", "supprimer", &GrillePedagogie::Effacer);
    boutons->addStretch();
    boutons->addWidget(nom_enseignant);
    boutons->addStretch();
    ajouter("ValiderX", "Valider", "valider", &GrillePedagogie::Valider)->Confirmer();
    ajouter("Command7", "Annuler", "annuler", &GrillePedagogie::Remplir_Grille_Pedagogie);
    connect(tableau, &Tableau::Modifiee, this, &GrillePedagogie::Garder_Une_Ligne_Libre);
    Relier(tableau, &Tableau::Refusee, fenetre,
        [this] { Messages::Avertir(this, Traduit("%1 : %2").arg(Traduit("Quantité"), Traduit("un nombre est attendu."))); });

    auto* parties = new QVBoxLayout(this);
    parties->setContentsMargins(Apparence::Ecart, Apparence::Ecart, Apparence::Ecart, Apparence::Ecart);
    parties->addWidget(tableau, 1);
    parties->addLayout(boutons);
}

void GrillePedagogie::Ouvrir(const Pedagogie::Choix& nouveau, const QStringList& enseignants, const QColor& fond)
{
    hide();   // a failure must not leave the rows of one choice under another
    choix = nouveau;
    arabes.Lire(contexte);
    Poser_Colonnes(enseignants);
    Remplir_Grille_Pedagogie();
    Apparence::Colorer(this, QPalette::Window, fond);
    show();
    raise();
    tableau->setFocus();
}

void GrillePedagogie::Poser_Colonnes(QStringList enseignants)
{
    enseignants.removeIf([this](const QString& nom) { return Base::Egaux(nom.trimmed(), choix.enseignant); });
    enseignants = QStringList{QString()} + arabes.Montrer(enseignants, Noms::Enseignant);
    QStringList groupes = Classes_Et_Categories(contexte.base);
    for (QString& groupe : groupes)
        groupe = Montrer_Groupe(arabes, groupe);
    // A stored name stays on offer when the list no longer has it.
    const auto liste = [this](ColonneGrille colonne, const char* titre, int largeur, const QStringList& noms) {
        const auto offerts = [this, colonne, noms](int ligne) {
            const QString actuel = tableau->Texte(ligne, colonne);
            return noms.contains(actuel) || actuel.isEmpty() ? noms : QStringList{actuel} + noms;
        };
        return Tableau::Colonne{.titre = Traduit(titre), .largeur = largeur, .saisie = Tableau::Liste, .choix = offerts};
    };
    const auto couper = [](int, const QString& texte) { return std::optional(texte.trimmed().left(longueur_titre)); };
    const auto lire = [langue = contexte.textes.langue](int, const QString& texte) { return Lire_Quantite(texte, langue); };
    tableau->Poser_Colonnes({
        {.titre = Traduit("Quantité"), .largeur = 72, .alignement = Qt::AlignCenter, .saisie = Tableau::Libre, .accepter = lire},
        liste(Annuel, "Annuel", 68, {Traduit("Oui"), Traduit("Non")}),
        liste(Classe, "Classe", 110, groupes),
        {.titre = Traduit("Titre"), .largeur = Tableau::Reste, .saisie = Tableau::Libre, .accepter = couper},
        liste(Coordinateur1, "Coordinateur1", 130, enseignants),
        liste(Coordinateur2, "Coordinateur2", 130, enseignants),
    });
}

void GrillePedagogie::Remplir_Grille_Pedagogie()
{
    lus = Pedagogie::Lire(contexte.base, choix);
    std::vector<QStringList> lignes;
    for (const Supplement& s : lus)
        lignes.push_back(
            {Texte_Nombre(s.charge, contexte.textes.langue), Traduit(s.tranche == 0 ? "Oui" : "Non"), Montrer_Groupe(arabes, s.classe),
                s.titre, arabes.Montrer(s.coordi1, Noms::Enseignant), arabes.Montrer(s.coordi2, Noms::Enseignant)});
    lignes.resize(std::max<size_t>(lignes.size(), lignes_minimum));
    tableau->Poser_Lignes(lignes);
    lignes_lues = tableau->Lignes();
    nom_enseignant->setText(contexte.noms.Traduire_Nom(choix.enseignant, Noms::Enseignant));
    Garder_Une_Ligne_Libre();
    tableau->Choisir(0, Quantite);
}

void GrillePedagogie::Garder_Une_Ligne_Libre()
{
    const auto vide = [this](int ligne) { return tableau->Lignes()[size_t(ligne)].join(QString()).isEmpty(); };
    for (int derniere; (derniere = tableau->Nb_Lignes() - 1) >= int(lignes_lues.size()) && vide(derniere) && vide(derniere - 1);)
        tableau->Supprimer_Ligne(derniere);   // what had asked for it is gone again
    if (!tableau->Texte(tableau->Nb_Lignes() - 1, Quantite).isEmpty())
        tableau->Ajouter_Ligne();
}

bool GrillePedagogie::En_Attente() const
{
    if (isHidden())
        return false;
    tableau->Finir_Saisie();
    std::vector<QStringList> lignes = tableau->Lignes();
    lignes.resize(lignes_lues.size(), QStringList(tableau->Nb_Colonnes()));   // the free row at the end
    return lignes != lignes_lues || tableau->Nb_Lignes() > int(lignes_lues.size()) + 1;
}

bool GrillePedagogie::Regler()
{
    return attente->Regler();
}

void GrillePedagogie::Ranger()
{
    if (!En_Attente())
        hide();
}

void GrillePedagogie::Effacer()
{
    tableau->Finir_Saisie();
    for (const int colonne : {Quantite, Annuel, Classe, Titre})
        tableau->Poser(tableau->Ligne_Courante(), colonne, {});
}

void GrillePedagogie::Valider()
{
    tableau->Finir_Saisie();
    Supplements saisis;
    QStringList douteuses;
    size_t rang = 0;
    for (const QStringList& ligne : tableau->Lignes()) {
        const bool neuve = rang++ >= lus.size();
        if (const double charge = Nombres::Valeur(ligne[Quantite]); charge != 0) {
            if (charge < 0 || charge > plus_grande_charge)
                douteuses << ligne[Quantite] + "  " + ligne[Titre];
            saisis.push_back({
                .type = choix.type,
                .tranche = ligne[Annuel] == Traduit("Oui") ? 0 : choix.tranche,
                .charge = charge,
                .classe = Comprendre_Groupe(arabes, ligne[Classe]),
                .titre = ligne[Titre],
                .coordi1 = arabes.Comprendre(ligne[Coordinateur1], Noms::Enseignant),
                .coordi2 = arabes.Comprendre(ligne[Coordinateur2], Noms::Enseignant),
            });
        } else if (neuve && !(ligne[Classe] + ligne[Titre]).trimmed().isEmpty()) {
            throw Erreur(Traduit("%1 : %2").arg(Traduit("Quantité"), Traduit("ce champ est obligatoire.")));   // the row would be dropped
        }
    }
    if (!douteuses.isEmpty()
        && !Messages::Demander(this, Messages::Avec_Liste(Traduit("Enregistrer cette charge par semaine ?"), douteuses)))
        return;
    contexte.annuaire.Exiger_Enseignant(choix.enseignant);
    Pedagogie::Enregistrer_Pedagogie(contexte.base, choix, lus, saisis);
    hide();
    emit Enregistree();
}
