#include "common/school/CalculCharges.h"

#include "common/run/Cles.h"
#include "common/school/Repertoire.h"
#include "platform/Traduction.h"

namespace
{
constexpr Cle<int> Difference_Ens_Cl{u"Difference_Ens_Cl", 0};

// Less is a week of holidays, of exams or of a training period.
bool Compte(double manque, double annee)
{
    return manque * 8 >= annee;
}

QString Premiers(const QStringList& noms, int nombre)
{
    return noms.mid(0, nombre).join(", ") + (noms.size() > nombre ? ", …" : "");
}
}

CalculCharges CalculCharges::Lire(const Base& base, const Reglages& reglages)
{
    const Lignes lignes = base.Lire("SELECT * FROM `Etablissement` ORDER BY rowid LIMIT 1");
    const auto lire = [&](const QString& colonne, int sinon) {
        return !lignes.Vide() && !lignes[0].Nulle(colonne) ? lignes[0].Entier(colonne) : sinon;
    };
    const int methode = lire("Methode", reglages.Lire(Cles::Methode));
    return {
        .Methode = methode >= 1 && methode <= 6 ? methode : 1,
        .En_Heures = lire("MethodeH", reglages.Lire(Cles::MethodeH)) != 0,
        .Difference = lire("Difference_Ens", reglages.Lire(Difference_Ens_Cl)) != 0,
    };
}

std::vector<Calendrier::Tranche> Semestres_Vides(const Base& base)
{
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(base);
    const std::map<int, double> semestres = Calendrier::Semestres(tranches);
    std::vector<Calendrier::Tranche> vides;
    double annee = 0, manque = 0;
    for (const Calendrier::Tranche& t : tranches) {
        const auto semestre = semestres.find(t.Ident);
        if (semestre == semestres.end())
            continue;
        annee += semestre->second;
        if (!base.Lire("SELECT 1 FROM `Emplois` WHERE `Tranche`=? LIMIT 1", {t.Ident}).Vide())
            continue;
        manque += semestre->second;
        vides.push_back(t);
    }
    return Compte(manque, annee) ? vides : std::vector<Calendrier::Tranche>();
}

QString Dire_Annee_Incomplete(const std::vector<Calendrier::Tranche>& vides, Langue langue)
{
    QStringList noms;
    for (const Calendrier::Tranche& vide : vides)
        noms << vide.Nom_Montre(langue);
    // Where each week is a period of its own, most may be empty.
    return noms.isEmpty() ? QString() : Traduit("Charge de l'année incomplète, faute de séances : %1").arg(Premiers(noms, 2));
}

QStringList Classes_Vides(const Base& base, int periode)
{
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(base);
    const std::map<int, double> semestres = Calendrier::Semestres(tranches);
    std::map<QString, double> manques;
    double annee = 0;
    for (const Calendrier::Tranche& t : tranches) {
        const auto semestre = semestres.find(t.Ident);
        if (semestre == semestres.end())
            continue;
        const auto [numero, part] = *semestre;
        annee += part;
        if (periode != 0 && numero != periode)
            continue;
        // A Master's semesters may lie beside a Licence's: who has sessions in the one waits for none in the other.
        QStringList ensemble{QString::number(numero)};
        const QDate milieu = t.Debut.addDays(t.Debut.daysTo(t.Fin) / 2);
        for (const Calendrier::Tranche& autre : tranches)
            if (milieu.isValid() && semestres.contains(autre.Ident) && autre.Debut <= milieu && milieu <= autre.Fin)
                ensemble << QString::number(autre.Ident);
        for (const Ligne& classe : base.Lire("SELECT `Nom` FROM `Classe` WHERE EXISTS (SELECT 1 FROM `Emplois` WHERE `Tranche`=?) "
                                             "AND NOT EXISTS (SELECT 1 FROM `Emplois` WHERE `Tranche` IN ("
                     + ensemble.join(", ")
                     + ") AND `Emplois`.`Classe`=`Classe`.`Nom`) "
                       "AND `Categorie` IN (SELECT `Catégorie` FROM `Pl_Etude` WHERE `Catégorie`<>'' AND coalesce(`Tranche`, 0) IN (0, ?))",
                 {numero, Calendrier::Semestre_Du_Plan(tranches, numero)}))
            manques[classe.Texte(0)] += part;
    }
    QStringList vides;
    for (const auto& [classe, manque] : manques)
        if (Compte(manque, annee))
            vides << classe;
    return vides;
}

QString Dire_Classes_Vides(const Contexte& contexte, const QStringList& vides)
{
    QStringList noms;
    for (const QString& classe : vides)
        noms << Nom_Montre(contexte, Semestre::Classe, classe);
    return noms.isEmpty() ? QString() : Traduit("Heures absentes des charges, faute de séances : %1").arg(Premiers(noms, 3));
}
