#include "report/viewer/Dialogues.h"

#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/look/KiFlaXP.h"
#include "controls/windows/Traduction.h"
#include "program/Fenetre.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QLabel>
#include <QListWidget>
#include <QShortcut>

namespace Rapports
{
Selection::Selection(const Contexte& contexte, const Rapport& rapport, QWidget* parent)
    : QDialog(parent), offerts(Champs_Offerts(contexte, rapport)), liste_offerts(Nomme<QListWidget>("List1")),
      liste_choisis(Nomme<QListWidget>("List2"))
{
    for (size_t rang = 0; rang < offerts.size(); ++rang)
        (new QListWidgetItem(offerts[rang].titre, liste_offerts))->setData(Qt::UserRole, int(rang));
    liste_offerts->setCurrentRow(0);
    connect(liste_offerts, &QListWidget::itemDoubleClicked, this, &Selection::Prendre);
    connect(liste_choisis, &QListWidget::itemDoubleClicked, this, &Selection::Rendre);

    const auto bouton
        = [this](QBoxLayout* place, const char* nom, const char* texte, const char* icone, const std::function<void()>& acte) {
              auto* nouveau = new KiFlaXP(nom, texte, icone);
              connect(nouveau, &KiFlaXP::clicked, this, acte);
              place->addWidget(nouveau);
              return nouveau;
          };
    auto* passages = new QVBoxLayout;
    bouton(passages, "Droite", ">", "", [this] { Prendre(); });
    bouton(passages, "Gauche", "<", "", [this] { Rendre(); });
    passages->addSpacing(Apparence::Marge);
    bouton(passages, "TDroite", ">>", "", [this] { Prendre_Tout(); });
    bouton(passages, "TGauche", "<<", "", [this] { liste_choisis->clear(); });
    passages->addStretch();
    auto* ordre = new QVBoxLayout;
    bouton(ordre, "Up", "Monter", "haut", [this] { Deplacer(-1); });
    bouton(ordre, "Down", "Descendre", "bas", [this] { Deplacer(1); });
    ordre->addStretch();
    auto* reponses = new QHBoxLayout;
    reponses->addStretch();
    auto* appliquer = bouton(reponses, "Command1", "Appliquer", "valider", [this] { accept(); });
    appliquer->Confirmer();
    const QAbstractItemModel* choisis = liste_choisis->model();
    const auto regler = [=] { appliquer->setEnabled(choisis->rowCount() > 0); };   // or Enter would leave no column at all
    for (const auto change : {&QAbstractItemModel::rowsInserted, &QAbstractItemModel::rowsRemoved})
        connect(choisis, change, appliquer, regler);
    connect(choisis, &QAbstractItemModel::modelReset, appliquer, regler);
    regler();
    bouton(reponses, "Command2", "Annuler", "annuler", [this] { reject(); });
    bouton(reponses, "Command3", "Quitter", "fermer", [this] { reject(); });

    auto* listes = new QHBoxLayout;
    listes->addWidget(liste_offerts);
    listes->addLayout(passages);
    listes->addWidget(liste_choisis);
    listes->addLayout(ordre);
    auto* tout = new QVBoxLayout(this);
    tout->addLayout(listes);
    tout->addLayout(reponses);
    resize(580, 380);
    Preparer(this, contexte, "Selection");
}

std::vector<ChampOffert> Selection::Champs() const
{
    std::vector<ChampOffert> champs;
    for (int rang = 0; rang < liste_choisis->count(); ++rang)
        champs.push_back(offerts[liste_choisis->item(rang)->data(Qt::UserRole).toUInt()]);
    return champs;
}

void Selection::Prendre()
{
    if (!liste_offerts->currentItem())
        return;
    liste_choisis->addItem(liste_offerts->currentItem()->clone());
    liste_choisis->setCurrentRow(liste_choisis->count() - 1);
    liste_offerts->setCurrentRow(std::min(liste_offerts->currentRow() + 1, liste_offerts->count() - 1));
}

void Selection::Prendre_Tout()
{
    liste_choisis->clear();
    for (int rang = 0; rang < liste_offerts->count(); ++rang)
        liste_choisis->addItem(liste_offerts->item(rang)->clone());
    liste_choisis->setCurrentRow(0);
}

void Selection::Rendre()
{
    delete liste_choisis->currentItem();
    liste_choisis->setCurrentRow(0);
}

void Selection::Deplacer(int pas)
{
    const int de = liste_choisis->currentRow(), vers = de + pas;
    if (de < 0 || vers < 0 || vers >= liste_choisis->count())
        return;
    liste_choisis->insertItem(vers, liste_choisis->takeItem(de));
    liste_choisis->setCurrentRow(vers);
}

std::optional<SortColonne> Questionner(const Contexte& contexte, const QString& colonne, bool avec_champ, QWidget* parent)
{
    constexpr int abandon = -1;
    QDialog question(parent);
    question.setObjectName("Question");
    auto* cacher = Nomme<QCheckBox>("Check3", "Non Visible");
    auto* trier = Nomme<QCheckBox>("Check1", "Avec Tri");
    auto* regrouper = Nomme<QCheckBox>("Check2", "Avec Regroupement");
    trier->setEnabled(avec_champ);
    regrouper->setEnabled(avec_champ);
    QLabel* titre = Apparence::Titre("Colonne", colonne);
    titre->setTextFormat(Qt::PlainText);
    titre->setMinimumWidth(240);
    auto* ok = new KiFlaXP("Command1", "Ok", "valider");
    ok->Confirmer();
    QObject::connect(ok, &KiFlaXP::clicked, &question, &QDialog::accept);

    auto* tout = new QVBoxLayout(&question);
    tout->setSizeConstraint(QLayout::SetFixedSize);
    for (QWidget* controle : std::initializer_list<QWidget*>{titre, cacher, trier, regrouper})
        tout->addWidget(controle);
    tout->addWidget(ok, 0, Qt::AlignTrailing);
    Strings::Traduire_Feuille(contexte, &question);
    QObject::connect(new QShortcut(Qt::Key_Escape, &question), &QShortcut::activated, &question, [&] { question.done(abandon); });
    if (question.exec() == abandon)
        return {};
    return SortColonne{cacher->isChecked(), trier->isChecked(), regrouper->isChecked()};
}
}
