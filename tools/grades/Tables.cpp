#include "tools/grades/Tables.h"

#include <cstdlib>

namespace Notes
{
namespace
{
constexpr const char* colonnes_epreuves[epreuves] = {"Test", "TP", "DS", "Autre", "EX"};   // of `Notes` and `Coefficient`

Note Note_De(const Ligne& ligne, const QString& colonne)
{
    return ligne.Nulle(colonne) ? Note() : Note(En_Centiemes(ligne.Reel(colonne)));
}
}

// Older versions rounded halves the other way at times, which nobody has to store again.
bool Releve::Est_Perime(const Poids& poids) const
{
    return marques != Marques{} && std::abs(Calculer_Moyenne(marques, poids).value_or(0) - Moy.value_or(0)) > 1;
}

std::map<int, Poids> Lire_Coefficients(const Base& base)
{
    std::map<int, Poids> jeux;
    for (const Ligne ligne : base.Lire("SELECT * FROM `Coefficient`")) {
        Poids poids{.numero = ligne.Entier("Id_C"), .Coef = ligne.Reel("Coef")};
        for (size_t e = 0; e < epreuves; ++e)
            poids.parts[e] = ligne.Reel(colonnes_epreuves[e]);
        jeux[poids.numero] = poids;
    }
    if (!jeux.empty())
        jeux.rbegin()->second.dernier = true;
    return jeux;
}

void Completer_Coefficients(Base& base)
{
    constexpr int ponderations = 6;   // the first sets: they come again with each coefficient
    const auto manquants = [&] {
        return base.Lire("SELECT DISTINCT `Coefficient` FROM `Matière` WHERE `Coefficient`>0 AND `Coefficient` NOT IN "
                         "(SELECT `Coef` FROM `Coefficient` WHERE `Coef` IS NOT NULL) ORDER BY 1");
    };
    if (manquants().Vide())
        return;
    try {
        base.Transaction([&] {
            for (const Ligne ligne : manquants()) {   // another station may have added them
                const std::map<int, Poids> jeux = Lire_Coefficients(base);
                for (auto jeu = jeux.begin(); jeu != jeux.end() && jeu->first <= ponderations; ++jeu) {
                    QVariantList valeurs{jeux.rbegin()->first + jeu->first, ligne.Valeur(0)};
                    for (const double part : jeu->second.parts)
                        valeurs << part;
                    base.Ecrire(Base::Insertion("Coefficient", {"Id_C", "Coef", "TEST", "TP", "DS", "Autre", "Ex"}), valeurs);
                }
            }
        });
    } catch (const ErreurBase& erreur) {
        if (erreur.cause != ErreurBase::Protegee)   // marks that are only looked at have their set
            throw;
    }
}

std::vector<Releve> Lire_Releves(const Base& base, const QString& classe, int periode, const std::optional<QString>& matiere)
{
    if (classe.isEmpty() || (matiere && matiere->isEmpty()))
        return {};
    QString sql = "SELECT * FROM `Notes` WHERE `Ident`=? AND `Id_Et` IN (SELECT `Ident` FROM `Etudiant` WHERE `Classe`=?)";
    QVariantList valeurs{periode, classe};
    if (matiere) {
        sql += " AND `Matiere`=?";
        valeurs << *matiere;
    }
    std::vector<Releve> releves;
    for (const Ligne ligne : base.Lire(sql + " ORDER BY `Id_N`", valeurs)) {
        Releve releve{
            .Id_N = ligne.Entier("Id_N"),
            .Id_Et = ligne.Entier("Id_Et"),
            .Matiere = ligne.Texte("Matiere"),
            .Id_Coeff = ligne.Entier("Id_Coeff"),
            .Moy = Note_De(ligne, "Moy"),
            .rang = ligne.Nulle("Rang") ? Rang() : Rang(ligne.Entier("Rang")),
            .Apprecia = ligne.Texte("Apprecia"),
        };
        for (size_t e = 0; e < epreuves; ++e)
            releve.marques[e] = Note_De(ligne, colonnes_epreuves[e]);
        releves.push_back(std::move(releve));
    }
    return releves;
}

void Ecrire_Releve(Base& base, int periode, const Releve& releve)
{
    const QStringList colonnes{"Test", "TP", "DS", "Autre", "EX", "Id_Coeff", "Moy", "Rang", "Apprecia"};
    QVariantList valeurs;
    for (const Note& note : releve.marques)
        valeurs << Valeur_De(note);
    valeurs << releve.Id_Coeff << Valeur_De(releve.Moy) << Valeur_Rang(releve.rang)
            << (releve.Apprecia.isEmpty() ? QString("") : releve.Apprecia);   // a null text would be stored as NULL
    if (releve.Id_N != 0)
        base.Ecrire(Base::Modification("Notes", colonnes), valeurs << releve.Id_N);
    else
        base.Ecrire(Base::Insertion("Notes", colonnes + QStringList{"Ident", "Id_Et", "Matiere"}),
            valeurs << periode << releve.Id_Et << releve.Matiere);
}

void Supprimer_Releve(Base& base, const Releve& releve)
{
    base.Ecrire("DELETE FROM `Notes` WHERE `Id_N`=?", {releve.Id_N});
}
}
