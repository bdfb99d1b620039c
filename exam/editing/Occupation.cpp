#include "exam/editing/Occupation.h"

#include <algorithm>

namespace Vodura
{
namespace
{
std::vector<Examen> Examens_Du_Semestre(const Base& base, Brouillon semaine, const Position& position)
{
    semaine.Relire(base);
    std::vector<Examen> examens = semaine.Examens(position);
    const std::vector<Examen> autres
        = Examens::De_Lignes(base.Lire("SELECT * FROM `EXAMEN` WHERE `Tranche`=? AND `Semaine`<>? AND `Seance`=? ORDER BY rowid",
            {semaine.Tranche(), int(semaine.Semn()), position.Code()}));
    examens.insert(examens.end(), autres.begin(), autres.end());
    return examens;
}

// One exam against those that stand at its position. Of each kind of conflict the last one is told.
class Verification
{
public:
    Verification(const Textes& textes, std::vector<Examen> presents, QString classe)
        : textes(textes), presents(std::move(presents)), classe(std::move(classe))
    {
    }

    void Verifier_Enseignant(const QString& nom)
    {
        if (const auto autre = Autre_Classe([&](const Examen& e) { return e.Surveille_Par(nom); }))
            Message_Enseignant = textes.Traduire_Mot("Enseignant %1 occupé par :%2").arg(nom, *autre);
    }

    // The further rooms of an exam may be shared: only its first one is taken.
    void Verifier_Salle(const QString& nom)
    {
        if (const auto autre = Autre_Classe([&](const Examen& e) { return Base::Egaux(e.Salle(0), nom); }))
            Message_Occupation = textes.Traduire_Mot("Salle %1 occupée par :%2").arg(nom, *autre);
    }

    void Verifier_Classe()
    {
        if (std::ranges::any_of(presents, [&](const Examen& e) { return Base::Egaux(e.seine.Nom_Classe(), classe); }))
            Message_Occupation = Classe_Occupee(textes, classe);
    }

    QString Message_Enseignant, Message_Occupation;

private:
    std::optional<QString> Autre_Classe(const std::function<bool(const Examen&)>& occupe) const
    {
        for (const Examen& examen : presents)
            if (!Base::Egaux(examen.seine.Nom_Classe(), classe) && occupe(examen))
                return examen.seine.Nom_Classe();
        return {};
    }

    const Textes& textes;
    const std::vector<Examen> presents;
    const QString classe;
};
}

bool Enseignant_Occupe(const Brouillon& semaine, const QString& enseignant, const Position& position)
{
    return std::ranges::any_of(
        semaine.Examens(), [&](const Examen& examen) { return examen.position == position && examen.Surveille_Par(enseignant); });
}

std::optional<QString> Verifier_Deplacement(const Contexte& contexte, const Brouillon& semaine, const Vue& vue, const Examen& examen)
{
    std::vector<Examen> presents;
    try {
        presents = Examens_Du_Semestre(contexte.base, semaine, examen.position);
    } catch (const Erreur& erreur) {
        return contexte.textes.Traduire_Mot("Le déplacement n'a pas pu être vérifié : l'examen reste à sa place.") + '\n' + erreur.Texte();
    }
    Verification verification(contexte.textes, std::move(presents), examen.seine.Nom_Classe());
    const auto a_verifier = [&](Vue::Genre genre, const QString& nom) {
        return !nom.isEmpty() && !(vue.genre == genre && Base::Egaux(nom, vue.nom.trimmed()));
    };
    for (const QString& surveillant : examen.seine.Lire_Bloc(0).enseignants)
        if (a_verifier(Vue::Enseignant, surveillant))
            verification.Verifier_Enseignant(surveillant);
    for (int rang = 0; rang < Examen::salles; ++rang)
        if (a_verifier(Vue::Salle, examen.Salle(rang)))
            verification.Verifier_Salle(examen.Salle(rang));
    if (vue.genre != Vue::Classe)
        verification.Verifier_Classe();

    if (verification.Message_Enseignant.isEmpty() && verification.Message_Occupation.isEmpty())
        return {};
    return verification.Message_Enseignant + '\n' + verification.Message_Occupation;
}

QString Classe_Occupee(const Textes& textes, const QString& classe)
{
    return textes.Traduire_Mot("Classe : %1 occupée").arg(classe);
}
}
