#include "tools/import/FrmBilan.h"

#include "common/school/ChargeEnseignant.h"
#include "common/school/LegendesFiche.h"
#include "common/tables/TitreTable.h"
#include "controls/forms/Controles.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "platform/Traduction.h"
#include "tools/import/Teintes.h"

#include <QDialog>
#include <QLabel>
#include <QVBoxLayout>

namespace Import
{
namespace
{
// Whom no session can be given to before his record is complete.
int Incomplets(const Contexte& contexte)
{
    int nombre = 0;
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Nom` FROM `Enseignant`"))
        nombre += Fiche_Incomplete(contexte.annuaire, ligne.Texte(0));
    return nombre;
}

QString Resume(const Contexte& contexte, const QString& table, const Bilan& bilan)
{
    if (bilan.arrete)
        return Traduit("L'importation est arrêtée : la table %1 n'a pas changé.").arg(Titre_Table(table));
    QString texte = bilan.ecrites == 0 ? Traduit("Aucune ligne n'a pu être importée : la table %1 n'a pas changé.").arg(Titre_Table(table))
                                       : Traduit("Lignes importées dans la table %1 : %2").arg(Titre_Table(table)).arg(bilan.ecrites);
    const auto compter = [&](Remarque::Sort sort) { return int(std::ranges::count(bilan.remarques, sort, &Remarque::sort)); };
    const int incomplets = Base::Egaux(table, "Enseignant") ? Incomplets(contexte) : 0;
    for (const auto& [phrase, nombre] :
        {std::pair(Traduit("Lignes refusées : %1"), bilan.refusees), {Traduit("Valeurs ignorées : %1"), compter(Remarque::Ignoree)},
            {Traduit("Valeurs coupées : %1"), compter(Remarque::Coupee)}, {Traduit("Noms à vérifier : %1"), compter(Remarque::A_Verifier)},
            {Traduit("Titres et totaux laissés de côté : %1"), compter(Remarque::Titre)},
            {Traduit("Anciens enregistrements effacés : %1"), bilan.effacees},
            {Traduit("Fiches sans civilité, grade ou nature : %1"), incomplets}})
        if (nombre > 0)
            texte += '\n' + phrase.arg(nombre);
    return texte;
}

QString Mot(Remarque::Sort sort)
{
    switch (sort) {
    case Remarque::Refusee: return Traduit("Ligne refusée");
    case Remarque::Coupee: return Traduit("Valeur coupée");
    case Remarque::A_Verifier: return Traduit("A vérifier");
    case Remarque::Titre: return Traduit("Titre ou total");
    case Remarque::Ignoree: break;
    }
    return Traduit("Valeur ignorée");
}

// What was refused comes first: many values may have been cut.
Tableau* Liste(const QString& table, std::vector<Remarque> remarques, const LegendesFiche& legendes)
{
    auto* liste = new Tableau("Remarques",
        {{.titre = Traduit("Ligne de la source")}, {.titre = Traduit("Résultat"), .largeur = 110},
            {.titre = Traduit("Champ"), .largeur = 150}, {.titre = Traduit("Valeur"), .largeur = 200},
            {.titre = Traduit("Raison"), .largeur = Tableau::Reste}});
    std::ranges::stable_sort(remarques, {}, &Remarque::sort);
    std::vector<QStringList> lignes;
    for (const Remarque& remarque : remarques)
        lignes.push_back({QString::number(remarque.ligne), Mot(remarque.sort), legendes.De_Colonne(table, remarque.colonne),
            remarque.valeur, remarque.raison});
    liste->Poser_Lignes(std::move(lignes));
    liste->Teinter([remarques](int ligne, int colonne) {
        return Teintes::Cellule(colonne == 1 && remarques[size_t(ligne)].sort == Remarque::Refusee, false);
    });
    return liste;
}
}

void Montrer_Bilan(const Contexte& contexte, QWidget* fenetre, const QString& table, const Bilan& bilan)
{
    if (bilan.remarques.empty())
        return Messages::Dire(fenetre, Resume(contexte, table, bilan));

    QDialog dialogue(fenetre);
    dialogue.setObjectName("FrmBilan");
    auto* resume = Nomme<QLabel>("Resume", Resume(contexte, table, bilan));
    resume->setTextFormat(Qt::PlainText);
    resume->setFont(Apparence::Police(13, QFont::DemiBold));
    auto* fermer = new KiFlaXP("Fermer", {}, "fermer");
    QObject::connect(fermer, &KiFlaXP::clicked, &dialogue, &QDialog::accept);
    auto* tout = new QVBoxLayout(&dialogue);
    tout->addWidget(resume);
    tout->addWidget(Liste(table, bilan.remarques, LegendesFiche(contexte)), 1);
    tout->addWidget(fermer, 0, Qt::AlignTrailing);
    fermer->Confirmer();
    fermer->setFocus();
    dialogue.resize(1080, 380);   // the reasons are sentences
    Strings::Traduire_Feuille(contexte, &dialogue);
    dialogue.exec();
}
}
