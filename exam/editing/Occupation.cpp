#include "exam/editing/Occupation.h"

#include <algorithm>

namespace Vodura
{
namespace
{
constexpr Semestre::Qui genres[] = {Semestre::Classe, Semestre::Enseignant, Semestre::Salle};

QStringList Noms_De(Semestre::Qui qui, const Examen& examen)
{
    QStringList noms;
    if (qui == Semestre::Classe)
        noms << examen.seine.Nom_Classe();
    for (int rang = 0; qui == Semestre::Enseignant && rang < 3; ++rang)
        noms << examen.seine.Enseignant(0, rang);
    for (int rang = 0; qui == Semestre::Salle && rang < Examen::salles; ++rang)
        noms << examen.Salle(rang);
    noms.removeAll(QString());
    noms.removeDuplicates();
    return noms;
}

// Several classes sit it together.
bool Est_Le_Meme(const Examen& un, const Moment& quand, const Examen& autre, const Moment& alors)
{
    return un.seine.Est_Commune() && autre.seine.Est_Commune() && quand.horaire.debut == alors.horaire.debut
        && Base::Egaux(un.seine.Matiere(), autre.seine.Matiere()) && !Base::Egaux(un.seine.Nom_Classe(), autre.seine.Nom_Classe());
}
}

Occupation::Occupation(const Contexte& contexte, const ExamensMontres& emploi)
    : contexte(contexte), emploi(emploi), brouillon(emploi.brouillon), simultanees(emploi.Semaines_Simultanees())
{
    brouillon.Relire(contexte.base);
    for (const Examen& examen : brouillon.Examens())
        Retenir(examen, emploi);
    for (const ExamensMontres& autre : simultanees)
        for (const Examen& examen : autre.brouillon.Examens())
            Retenir(examen, autre);
}

void Occupation::Ajouter(const Examen& examen)
{
    Retenir(ajoutes.emplace_back(examen), emploi);
}

void Occupation::Oter(const QString& classe, const Position& place)
{
    for (const size_t rang : Par_Nom(Semestre::Classe).value(Base::Plier(classe)))
        if (prises[rang].semaine == &emploi && prises[rang].examen->position == place)
            prises[rang].otee = true;
}

// One whose subject was deleted keeps its row, but nobody sits it.
void Occupation::Retenir(const Examen& examen, const ExamensMontres& semaine)
{
    if (examen.seine.Vide())
        return;
    for (auto& [qui, rangs] : par_nom)
        for (const QString& nom : Noms_De(qui, examen))
            rangs[Base::Plier(nom)].push_back(prises.size());
    prises.push_back({&examen, &semaine});
}

const Occupation::Rangs& Occupation::Par_Nom(Semestre::Qui qui) const
{
    const auto [trouve, nouveau] = par_nom.try_emplace(qui);
    for (size_t rang = 0; nouveau && rang < prises.size(); ++rang)
        for (const QString& nom : Noms_De(qui, *prises[rang].examen))
            trouve->second[Base::Plier(nom)].push_back(rang);
    return trouve->second;
}

std::vector<const Occupation::Prise*> Occupation::Rivaux(Semestre::Qui qui, const QString& nom, const Examen& pour) const
{
    const Moment quand = emploi.Quand(pour);
    std::vector<const Prise*> rivaux;
    for (const size_t rang : Par_Nom(qui).value(Base::Plier(nom))) {
        const Prise& prise = prises[rang];
        if (const Moment alors = prise.Quand();
            !prise.otee && alors.Rencontre(quand) && *prise.examen != pour && !Est_Le_Meme(pour, quand, *prise.examen, alors))
            rivaux.push_back(&prise);
    }
    return rivaux;
}

QSet<QString> Occupation::Pris(Semestre::Qui qui, const Moment& quand) const
{
    QSet<QString> noms;
    for (const Prise& prise : prises)
        if (!prise.otee && prise.examen->position.jour == quand.jour && prise.Quand().Rencontre(quand))
            for (const QString& nom : Noms_De(qui, *prise.examen))
                noms << Base::Plier(nom);
    return noms;
}

QStringList Occupation::Classes(const Examen& examen) const
{
    QStringList classes{examen.seine.Nom_Classe()};
    const Moment quand = emploi.Quand(examen);
    for (const Prise& prise : prises)
        if (prise.examen->seine.Est_Commune() && Est_Le_Meme(examen, quand, *prise.examen, prise.Quand()) && prise.Quand().Rencontre(quand))
            classes << prise.examen->seine.Nom_Classe();
    return classes;
}

QStringList Occupation::Conflits(const Examen& examen) const
{
    QStringList lignes;
    for (const Semestre::Qui qui : genres)
        lignes += Conflits(qui, examen);
    return lignes;
}

QStringList Occupation::Conflits(Semestre::Qui qui, const Examen& examen) const
{
    QStringList lignes;
    for (const QString& nom : examen.seine.Vide() ? QStringList() : Noms_De(qui, examen))
        for (const Prise* rivale : Rivaux(qui, nom, examen))
            lignes << Dire(qui, nom, Decrire(qui, *rivale));
    return lignes;
}

QStringList Occupation::Conflits(Semestre::Qui qui) const
{
    QStringList lignes;
    for (const Prise& prise : prises)
        for (const QString& nom : prise.semaine == &emploi ? Noms_De(qui, *prise.examen) : QStringList())
            for (const Prise* rivale : Rivaux(qui, nom, *prise.examen)) {
                QStringList deux{Decrire(qui, prise), Decrire(qui, *rivale)};
                deux.sort();
                lignes << Dire(qui, nom, deux.join("  /  "));
            }
    lignes.removeDuplicates();
    return lignes;
}

QString Occupation::Decrire(Semestre::Qui qui, const Prise& prise) const
{
    const auto traduire = [this](const QString& nom, Noms::Genre genre) { return contexte.noms.Traduire_Nom(nom, genre); };
    const Examen& examen = *prise.examen;
    const auto [jour, horaire, semaine, date] = prise.Quand();
    QStringList details;
    if (qui != Semestre::Classe)
        details << traduire(examen.seine.Nom_Classe(), Noms::Classe);
    details << traduire(examen.seine.Matiere(), Noms::Matiere);
    if (qui != Semestre::Salle && !examen.Salle(0).isEmpty())
        details << traduire(examen.Salle(0), Noms::Salle);
    details << Traduire_Jour(examen.position.Jour(), contexte.textes.langue) + ' ' + date.toString("dd/MM/yyyy");
    details << Texte_Minutes(horaire.debut) + " - " + Texte_Minutes(horaire.fin());
    return details.join(", ");
}

QString Occupation::Dire(Semestre::Qui qui, const QString& nom, const QString& rivale) const
{
    const Textes& textes = contexte.textes;
    switch (qui) {
    case Semestre::Enseignant:
        return textes.Traduire_Mot("Enseignant %1 occupé par :%2").arg(contexte.noms.Traduire_Nom(nom, Noms::Enseignant), rivale);
    case Semestre::Salle: return textes.Traduire_Mot("Salle %1 occupée par :%2").arg(contexte.noms.Traduire_Nom(nom, Noms::Salle), rivale);
    default: return textes.Traduire_Mot("Classe : %1 occupée").arg(contexte.noms.Traduire_Nom(nom, Noms::Classe)) + " : " + rivale;
    }
}
}
