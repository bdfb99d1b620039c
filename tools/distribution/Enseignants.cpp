#include "tools/distribution/Enseignants.h"

#include "common/school/Alphabet.h"
#include "common/school/RetouchesPlans.h"
#include "common/tables/Domaine.h"
#include "common/tables/TableLue.h"
#include "controls/forms/Collage.h"

#include <QSet>

namespace Distribution
{
namespace
{
constexpr int nom_au_moins = 3, nom_au_plus = 20;

int Rang_De(const TableLue& table, const QString& nom)
{
    const int colonne = table.Position("Nom");
    for (int rang = 0; rang < table.Nombre(); ++rang)
        if (Cle_Enseignant(table.Texte(rang, colonne)) == Cle_Enseignant(nom))
            return rang;
    return -1;
}

// Through the table of the record editors, which carries a new name everywhere.
void Ecrire(TableLue& table, int rang, const std::map<QString, QString>& valeurs)
{
    TableLue::Saisie saisie;
    for (const auto& [colonne, texte] : valeurs)
        if (const int position = table.Position(colonne); position >= 0)
            saisie[position] = texte;
    table.Poser(rang, table.Enregistrer(rang, saisie));
}

// His principal speciality so far joins the others, which the new one leaves: he still teaches both.
void Garder_Specialite(Base& base, const QString& nom, const QString& ancienne, const QString& nouvelle)
{
    std::vector<Retouche<Specialites>> retouches(1);
    auto& [avant, apres, depassee] = retouches[0];
    if (const auto lues = Specialites_Par_Enseignant(base); lues.contains(Cle_Enseignant(nom)))
        avant = lues[Cle_Enseignant(nom)];
    apres = avant.value_or(Specialites{.Nom = nom});
    const auto l_une = [&](const QString& m) { return Base::Egaux(m, ancienne) || Base::Egaux(m, nouvelle); };
    std::ranges::replace_if(apres->Matieres, l_une, QString());
    const auto place = std::ranges::find(apres->Matieres, QString());
    if (place == apres->Matieres.end())
        throw Erreur(Traduit("%1 ne peut pas avoir plus de %2 spécialités en plus de la principale.")
                         .arg(nom, QString::number(apres->Matieres.size())));
    *place = ancienne;
    Retoucher(base, retouches);
}

// The first number above the count of teachers that nobody has.
QString Cin_Libre(const TableLue& table)
{
    QSet<qint64> pris;
    for (int rang = 0; rang < table.Nombre(); ++rang)
        pris << table.Texte(rang, table.Position("CIN")).toLongLong();
    qint64 numero = table.Nombre() + 1;
    while (pris.contains(numero))
        ++numero;
    return QString::number(numero);
}
}

std::vector<Enseignant> Lire_Enseignants(const Base& base)
{
    std::vector<Enseignant> enseignants;
    for (const Ligne& ligne :
        base.Lire("SELECT `Ident`, `Nom`, `Nom_Ar`, `Spécialité`, `Grade`, `Module1`, `Module2`, `Module3` FROM `Enseignant`")) {
        Enseignant& enseignant = enseignants.emplace_back();
        enseignant.ident = ligne.Entier("Ident");
        enseignant.nom = ligne.Texte("Nom");
        enseignant.nom_arabe = ligne.Texte("Nom_Ar");
        enseignant.specialite = ligne.Texte("Spécialité");
        enseignant.grade = ligne.Texte("Grade");
        for (const char* module : {"Module1", "Module2", "Module3"})
            enseignant.matieres << ligne.Texte(module).trimmed();
    }
    Ranger_Par(enseignants, Montre_Ici);
    return enseignants;
}

NomsColles::NomsColles(const QString& texte)
{
    const std::vector<QStringList> lignes = Collage::Lire(texte, {});
    QHash<QString, QSet<QString>> confondus;   // whole names, by what is left of them
    for (const QStringList& ligne : lignes)
        if (const QString ecrit = Champs::Nom(ligne.value(0)); !ecrit.isEmpty())
            confondus[Cle_Enseignant(ecrit.left(nom_au_plus))] << Cle_Enseignant(ecrit);
    const bool finie = texte.endsWith('\n') || texte.endsWith('\r');
    for (const QStringList& ligne : lignes) {
        const QString numero = QString::number(noms.size() + 1), ecrit = Champs::Nom(ligne.value(0));
        QString nom = ecrit.left(nom_au_plus).trimmed();
        if (!ecrit.isEmpty() && !finie && &ligne == &lignes.back()) {
            remarques << Traduit("Ligne %1 : « %2 » n'est pas suivi d'une fin de ligne, et n'est pas pris.").arg(numero, nom);
            nom.clear();
        } else if (!ecrit.isEmpty() && ecrit.size() < nom_au_moins) {
            remarques << Traduit("Ligne %1 : « %2 » est trop court pour un nom.").arg(numero, nom);
            nom.clear();
        } else if (nom != ecrit && confondus[Cle_Enseignant(nom)].size() > 1) {
            remarques << Traduit("Ligne %1 : réduit à « %2 », le nom serait aussi celui d'un autre.").arg(numero, nom);
            nom.clear();
        } else if (nom != ecrit) {
            remarques << Traduit("Ligne %1 : le nom est réduit à « %2 ».").arg(numero, nom);
        }
        noms << nom;
    }
}

std::vector<Renommage> Renommages(const QStringList& noms, const std::vector<Enseignant>& rangees)
{
    std::vector<Renommage> renommages;
    for (int rang = 0; rang < std::min(int(noms.size()), int(rangees.size())); ++rang) {
        const Enseignant& enseignant = rangees[size_t(rang)];
        if (const QString& nom = noms[rang]; !nom.isEmpty() && nom != enseignant.nom && nom != enseignant.nom_arabe)
            renommages.push_back({.ligne = rang + 1, .enseignant = enseignant, .nom = nom});
    }
    return renommages;
}

void Renommer(Base& base, const std::vector<Renommage>& renommages)
{
    base.Transaction([&] {
        TableLue table(base, "Enseignant");
        table.Lire();
        for (const auto& [ligne, enseignant, nom] : renommages) {
            const int rang = Rang_De(table, enseignant.nom), homonyme = Rang_De(table, nom);
            if (rang < 0)
                throw Erreur(Traduit("Rien n'est enregistré : l'enseignant « %1 » a été renommé ou supprimé.").arg(enseignant.nom));
            if (homonyme >= 0 && homonyme != rang)
                throw Erreur(Traduit("Rien n'est changé. Ligne %1 : « %2 » est déjà le nom d'un autre enseignant.")
                                 .arg(QString::number(ligne), nom));
            Ecrire(table, rang, {{"Nom", nom}, {"Nom_Ar", nom}});
        }
    });
}

void Nommer_Specialistes(Base& base, const QStringList& noms, const QString& matiere)
{
    const Domaine grades(base, "Enseignant", "Grade");   // a faculty may have no such one
    const QString grade = grades.Ferme() ? grades.Trouver("PES") : "PES";
    base.Transaction([&] {
        TableLue table(base, "Enseignant");
        table.Lire();
        for (const QString& nom : noms) {
            if (nom.isEmpty())
                continue;
            const int rang = Rang_De(table, nom);
            const QString ancienne = rang < 0 ? QString() : table.Texte(rang, table.Position("Spécialité"));
            if (!ancienne.isEmpty() && !Base::Egaux(ancienne, matiere))
                Garder_Specialite(base, table.Texte(rang, table.Position("Nom")), ancienne, matiere);
            std::map<QString, QString> valeurs{{"Spécialité", matiere}};
            if (rang < 0)
                valeurs.insert(
                    {{"Nom", nom}, {"Nom_Ar", nom}, {"CIN", Cin_Libre(table)}, {"Zone", "1"}, {"Groupe_Ped", "1"}, {"Grade", grade}});
            Ecrire(table, rang, valeurs);
        }
    });
}
}
