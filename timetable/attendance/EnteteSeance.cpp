#include "timetable/attendance/EnteteSeance.h"

#include "controls/look/Apparence.h"

#include <QGridLayout>
#include <QLabel>
#include <QLocale>

int Poser_Entete(QGridLayout* grille, int rangee, const SeancePointee& seance, const Contexte& contexte)
{
    const auto poser = [&](const char* nom, const QString& texte, int ligne, int colonne, bool fort = false) {
        auto* etiquette = fort ? Apparence::Titre(nom, texte) : Apparence::Etiquette(nom, texte);
        etiquette->setTextFormat(Qt::PlainText);
        grille->addWidget(etiquette, ligne, colonne, colonne == 0 ? Qt::AlignLeading : Qt::AlignTrailing);
    };
    poser("Label_M", contexte.noms.Traduire_Nom(seance.matiere, Noms::Matiere), rangee, 0, true);
    poser("Label_Seance", Traduire_Jour(seance.position.Jour(), contexte.textes.langue) + ' ' + QString::number(seance.position.rangee),
        rangee, 1);
    poser("Label_J", QLocale().toString(seance.jour, "dd MMMM yyyy"), rangee + 1, 0);
    auto* heures = new QHBoxLayout;
    heures->setSpacing(4);
    heures->addStretch();
    for (const auto& [nom, texte] : {std::pair{"Label_S", seance.Debut()}, {"", QStringLiteral("–")}, {"Label_S2", seance.Fin()}})
        heures->addWidget(Apparence::Etiquette(nom, texte));
    grille->addLayout(heures, rangee + 1, 1);
    return rangee + 2;
}
