#include "timetable/reports/Occupation.h"

#include "common/output/ListeRapport.h"
#include "common/run/Numerotes.h"

namespace
{
void Lignes_Occupation(const Noms& noms, const QString& classe, const Seine& seine, QStringList& lignes)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
        if (seine.Matiere(bloc).trimmed().isEmpty())
            continue;
        const QString matiere = noms.Traduire_Nom(seine.Matiere(bloc), Noms::Matiere);
        const QString tete = classe + '\t' + noms.Traduire_Nom(seine.Salle(bloc), Noms::Salle) + '\t' + matiere;
        for (int rang = 0; rang < 3; ++rang) {
            const QString& enseignant = seine.Enseignant(bloc, rang);
            const QString ligne = tete + Aligner_Tab(noms.Traduire_Nom(enseignant, Noms::Enseignant), matiere);
            if (rang == 0 ? ligne != lignes.constLast() : !enseignant.isEmpty())   // a common lecture stands there once
                lignes << ligne;
        }
    }
}
}

QString Occupation::Titre(const Textes& textes) const
{
    return textes.Texte(Numerote::Occupation_Du) + ' ' + Traduire_Jour(Position{jour, 1}.Jour(), textes.langue);
}

QStringList Occupation::Occupation_Salles(const Contexte& contexte, const Semestre& semestre, const Grille& grille) const
{
    const Noms& noms = contexte.noms;
    QStringList lignes;
    for (int rangee = premiere; rangee <= derniere; ++rangee) {
        const Creneau horaire = grille.Rangee(rangee);
        const QString heures = Texte_Minutes(horaire.debut) + " - " + Texte_Minutes(horaire.fin());
        lignes << QString() << contexte.textes.Texte(Numerote::Rangee) + QString::number(rangee) + '\t' + heures;
        for (int i = 0; i < int(semestre.Seances().size()); ++i) {
            const Semestre::Seance& seance = semestre[i];
            if (seance.position != Position{jour, rangee})
                continue;
            const Seine seine = semestre.Lire(i);
            const QString categorie = grouper && seine.Est_Commune() ? noms.Categorie_Classe(seance.classe) : QString();
            const QString classe
                = categorie.isEmpty() ? noms.Traduire_Nom(seance.classe, Noms::Classe) : noms.Traduire_Nom(categorie, Noms::Categorie);
            Lignes_Occupation(noms, classe, seine, lignes);
        }
    }
    return lignes;
}
