#include "tools/import/FrmBilan.h"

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
QString Resume(const QString& table, const Bilan& bilan)
{
    if (bilan.arrete)
        return Traduit("L'importation est arrêtée : la table %1 n'a pas changé.").arg(table);
    QString texte = bilan.ecrites == 0 ? Traduit("Aucune ligne n'a pu être importée : la table %1 n'a pas changé.").arg(table)
                                       : Traduit("Lignes importées dans la table %1 : %2").arg(table).arg(bilan.ecrites);
    if (bilan.refusees > 0)
        texte += '\n' + Traduit("Lignes refusées : %1").arg(bilan.refusees);
    return texte;
}

QString Mot(Remarque::Sort sort)
{
    switch (sort) {
    case Remarque::Refusee: return Traduit("Ligne refusée");
    case Remarque::Coupee: return Traduit("Valeur coupée");
    case Remarque::Ignoree: break;
    }
    return Traduit("Valeur ignorée");
}

Tableau* Liste(const std::vector<Remarque>& remarques)
{
    auto* liste = new Tableau("Remarques",
        {{.titre = Traduit("Ligne de la source")}, {.titre = Traduit("Résultat"), .largeur = 110},
            {.titre = Traduit("Champ"), .largeur = 110}, {.titre = Traduit("Valeur"), .largeur = 200},
            {.titre = Traduit("Raison"), .largeur = Tableau::Reste}});
    std::vector<QStringList> lignes;
    for (const Remarque& remarque : remarques)
        lignes.push_back({QString::number(remarque.ligne), Mot(remarque.sort), remarque.colonne, remarque.valeur, remarque.raison});
    liste->Poser_Lignes(std::move(lignes));
    liste->Teinter([&remarques](int ligne, int colonne) {
        return Teintes::Cellule(colonne == 1 && remarques[size_t(ligne)].sort == Remarque::Refusee, false);
    });
    return liste;
}
}

void Montrer_Bilan(const Contexte& contexte, QWidget* fenetre, const QString& table, const Bilan& bilan)
{
    if (bilan.remarques.empty())
        return Messages::Dire(fenetre, Resume(table, bilan));

    QDialog dialogue(fenetre);
    dialogue.setObjectName("FrmBilan");
    auto* resume = Nomme<QLabel>("Resume", Resume(table, bilan));
    resume->setTextFormat(Qt::PlainText);
    resume->setFont(Apparence::Police(13, QFont::DemiBold));
    auto* fermer = new KiFlaXP("Fermer", {}, "fermer");
    QObject::connect(fermer, &KiFlaXP::clicked, &dialogue, &QDialog::accept);
    auto* tout = new QVBoxLayout(&dialogue);
    tout->addWidget(resume);
    tout->addWidget(Liste(bilan.remarques), 1);
    tout->addWidget(fermer, 0, Qt::AlignTrailing);
    fermer->Confirmer();
    fermer->setFocus();
    dialogue.resize(880, 380);
    Strings::Traduire_Feuille(contexte, &dialogue);
    dialogue.exec();
}
}
