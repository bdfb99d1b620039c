#include "report/loads/Absences.h"

#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "report/loads/Releve.h"

namespace Rapports
{
namespace
{
// Turns the listings of one class or teacher after the other into the rows of `chargeu`.
class Ecriture
{
public:
    Ecriture(Lecture& lecture, const ChoixAbsences& choix) : lecture(lecture), contexte(lecture.contexte), choix(choix)
    {
        if (!choix.Condense && (!De_Classe() || choix.Liste_Complete))
            Lire_Classes(contexte.base);
    }

    void Ecrire_Lignes_Absences(const QString& nom, const std::vector<Constat>& constats)
    {
        if (choix.Condense && !constats.empty())
            chargeu.Ajouter({De_Classe() ? lecture.Nom_Classe(nom) : lecture.Traduire_Nom(nom, Noms::Enseignant) + Comptes(constats)});
        for (const Constat& constat : constats)
            chargeu.Ajouter(QVariantList{constat.seance->non_tenue ? Traduit("Non tenue") : genres[constat.genre], constat.seance->date,
                                constat.horaire, constat.matiere, constat.salle, constat.autre}
                + Suite(nom, constat));
    }

    Rangees chargeu = Rangees::Vides("chargeu");

private:
    bool De_Classe() const { return choix.qui == ChoixAbsences::Classes; }

    void Lire_Classes(const Base& base)
    {
        const Rangees fiches = Rangees::Lire(base, "Classe");
        for (size_t i = 0; i < fiches.lignes.size(); ++i)
            classes[Base::Plier(fiches.Valeur(i, "Nom").toString())]
                = {fiches.Valeur(i, "Chaire"), fiches.Valeur(i, "Année"), fiches.Valeur(i, "NGroupe")};
    }

    QString Comptes(const std::vector<Constat>& constats) const
    {
        int absences = 0, non_tenues = 0, autres = 0;
        for (const Constat& constat : constats)
            ++(constat.genre != Constat::Absence ? autres : constat.seance->non_tenue ? non_tenues : absences);
        QString comptes = " : " + Traduit("%1 Abs").arg(absences);
        for (const auto& [nombre, texte] : {std::pair{non_tenues, Traduit("%1 non tenue(s)")}, {autres, Traduit("%1 Remp")}})
            if (nombre > 0)
                comptes += " - " + texte.arg(nombre);
        return comptes;
    }

    // The columns from `Nom` on.
    QVariantList Suite(const QString& nom, const Constat& constat) const
    {
        const Seine& seine = constat.seance->seine;
        const QString &duree = seine[Seine::Duree], &classe = seine.Nom_Classe();
        const QVariant minutes = duree.isEmpty() ? QVariant() : Nombres::Entier(duree);
        if (choix.Condense)
            return De_Classe() ? QVariantList{QString("")} : QVariantList{QString(' ' + duree), minutes};
        if (De_Classe() && !choix.Liste_Complete)
            return {nom};
        const bool seule = De_Classe() || constat.autre == lecture.Nom_Classe(classe);   // a teacher may have several, or their category
        return QVariantList{nom, minutes} + (seule ? classes.value(Base::Plier(classe)) : QVariantList());
    }

    Lecture& lecture;
    const Contexte& contexte;
    const ChoixAbsences& choix;
    const QString genres[3] = {Traduit("Absence "), Traduit("Remplacement "), Traduit("Devoir Surveillé ")};
    QHash<QString, QVariantList> classes;   // speciality, year and number of groups
};

QString Classe_Apres_Matiere(Lecture& lecture, const ChoixAbsences& choix, const QString& classe)
{
    if (choix.qui != ChoixAbsences::Classes || !choix.Liste_Complete || !choix.Condense)
        return {};
    return " / " + lecture.Nom_Classe(lecture.generales.Grouper ? lecture.Categorie_Groupe(classe) : classe);
}

QVariantList Ligne_Associee(Lecture& lecture, const Rattrapee<Constat>& paire, const QString& marque, const QString& nom)
{
    const auto& [absence, rattrapage] = paire;
    const Constat& premier = absence ? *absence : *rattrapage;
    const QString matiere = lecture.Traduire_Nom(premier.matiere, Noms::Matiere) + marque;
    const QVariantList manque = absence ? QVariantList{absence->seance->date, absence->horaire, matiere, absence->salle}
                                        : QVariantList{{}, QString(""), matiere, QString("")};
    const QVariantList remplace
        = rattrapage ? QVariantList{rattrapage->seance->date, rattrapage->horaire, rattrapage->salle} : QVariantList(3);
    const QString non_tenue = premier.seance->non_tenue ? " – " + Traduit("Non tenue") : QString();
    return manque + QVariantList{premier.autre + non_tenue} + remplace + QVariantList{nom};
}
}

std::optional<Rangees> Liste_Absences(const Contexte& contexte, const Generales& generales, const ChoixAbsences& choix, const Suivi& suivi)
{
    Lecture lecture(contexte, generales);
    Releve releve(lecture, choix);
    Ecriture ecriture(lecture, choix);
    if (!releve.Parcourir(suivi, [&](const QString& nom) { ecriture.Ecrire_Lignes_Absences(nom, releve.Lister(nom)); }))
        return {};
    return std::move(ecriture.chargeu);
}

std::optional<Rangees> Liste_Associee(const Contexte& contexte, const Generales& generales, const ChoixAbsences& choix, const Suivi& suivi)
{
    Lecture lecture(contexte, generales);
    Releve releve(lecture, choix);
    Rangees chargeu2 = Rangees::Vides("chargeu2");
    const auto associer = [&](const QString& nom) {
        const std::vector<Constat> constats = releve.Lister(nom);
        if (constats.empty())
            return;
        const QString montre = choix.qui == ChoixAbsences::Classes ? lecture.Nom_Classe(nom) : lecture.Traduire_Nom(nom, Noms::Enseignant);
        if (choix.Liste_Complete)
            chargeu2.Ajouter({montre});
        const QString marque = Classe_Apres_Matiere(lecture, choix, nom);
        for (const Rattrapee<Constat>& paire : Associer_Rattrapages(constats))
            chargeu2.Ajouter(Ligne_Associee(lecture, paire, marque, montre));
    };
    if (!releve.Parcourir(suivi, associer))
        return {};
    return chargeu2;
}
}
