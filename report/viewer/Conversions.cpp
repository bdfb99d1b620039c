#include "report/viewer/Conversions.h"

#include "common/run/Numerotes.h"
#include "common/school/Etablissement.h"
#include "common/school/LegendesFiche.h"
#include "common/sessions/Position.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"
#include "report/main/Vocabulaire.h"

#include <cmath>

namespace Rapports
{
namespace
{
QString Ou(const QVariant& voulu, const QVariant& sinon)
{
    const QString texte = voulu.toString();
    return texte.trimmed().isEmpty() ? sinon.toString() : texte;
}

QVariant Duree_Heures(const QVariant& fin, const QVariant& debut)
{
    const std::optional<int> a = Minutes(fin.toString().left(5)), de = Minutes(debut.toString().left(5));
    return a && de ? QVariant((*a - *de) / 60.0) : QVariant();
}

// Where a class has a session, as a key.
QString Place(const QString& classe, const QString& code)
{
    return Base::Plier(classe + '\t' + code);
}
}

QString Formater_Valeur(const QVariant& valeur, int decimales)
{
    switch (valeur.typeId()) {
    case QMetaType::UnknownType: return QStringLiteral(" ");
    case QMetaType::QDate: return Texte_Date(valeur.toDate());
    case QMetaType::Bool: return valeur.toBool() ? Traduit("Oui") : Traduit("Non");
    case QMetaType::Double: break;
    default: return valeur.toString();
    }
    const double nombre = valeur.toDouble();
    if (nombre == 0)
        return QStringLiteral("0");
    return Nombres::Montrer(QString::number(nombre, 'f', decimales > 0 ? decimales : nombre == std::round(nombre) ? 0 : 2));
}

QVariant Conversions::Valeur(const Rangees& rangees, size_t ligne, const Donnee& donnee) const
{
    const QVariant valeur = rangees.lignes[ligne].value(donnee.champ);
    switch (donnee.conversion) {
    case Conversion::Aucune: break;
    case Conversion::Traduction: return Traduit(valeur.toString());
    case Conversion::Grade:   // one without a record is shown as it was entered
        return arabe ? Traduit(Ou(Chercher("Grade", "Titre", valeur, "TitreL"), valeur)) : valeur;
    case Conversion::Grade_Prefixe: return Nom_Grade(valeur.toString(), arabe);
    case Conversion::Nature: return Libelle_Nature(valeur);
    case Conversion::Libelle_Type: return types[Nombres::Entier(valeur.toString())].libelle;
    case Conversion::Nom_Departement: return En_Arabe("Département", valeur, "Ident");
    case Conversion::Nom_Enseignant: return En_Arabe("Enseignant", valeur);
    case Conversion::Nom_Matiere: return En_Arabe("Matière", valeur);
    case Conversion::Nom_Classe: return En_Arabe("CatClasse", En_Arabe("Classe", valeur));
    case Conversion::Nom_Salle: return En_Arabe("Salle", valeur);
    case Conversion::Nom_Panier: return Libelle_Panier(valeur);
    case Conversion::Nom_Sous_Categorie: return Nom_Famille("SCategorieM", "Id_SCM", valeur);
    case Conversion::Prenom: return arabe ? Ou(rangees.Valeur(ligne, QStringLiteral("Prénom_Ar")), valeur) : valeur;
    case Conversion::Place: return Nom_Place(valeur.toString());
    case Conversion::Heure: return valeur.toString().left(5);
    case Conversion::Minutes_En_Heures: return valeur.isValid() ? QVariant(valeur.toDouble() / 60) : valeur;
    case Conversion::Chaire_Classe: return Chercher("Classe", "Nom", valeur, "Chaire");
    case Conversion::Annee_Classe: return Chercher("Classe", "Nom", valeur, "Année");
    case Conversion::NGroupe_Classe: return Chercher("Classe", "Nom", valeur, "NGroupe");
    case Conversion::Libelle_Long:
        return Ou(Chercher("Matière", "Nom", valeur, arabe ? "Libellélong_Ar" : "Libellélong"), En_Arabe("Matière", valeur));
    case Conversion::Panier: return Libelle_Panier(Chercher("Matière", "Nom", valeur, "Panier"));
    case Conversion::Categorie:
        return Nom_Famille("CategorieM", "Id_CM", Chercher("SCategorieM", "Id_SCM", Chercher("Matière", "Nom", valeur, "Id_SCM"), "Id_CM"));
    case Conversion::Sous_Categorie: return Nom_Famille("SCategorieM", "Id_SCM", Chercher("Matière", "Nom", valeur, "Id_SCM"));
    case Conversion::Enseignants: {
        QStringList noms;
        for (const Partie& partie : Parties_Manquees(rangees, ligne))
            noms << En_Arabe("Enseignant", partie.enseignant).toString();
        noms.removeDuplicates();
        noms.removeAll(QString());
        return noms.join('/');
    }
    case Conversion::Type_Seance: {
        const std::vector<Partie> parties = Parties_Manquees(rangees, ligne);
        return parties.empty() ? QString() : types[parties[0].type].nom;
    }
    case Conversion::Duree: return Duree_Heures(valeur, rangees.Valeur(ligne, QStringLiteral("HeureD")));
    }
    return valeur;
}

QVariant Conversions::Chercher(const char* table, const char* colonne_cle, const QVariant& cle, const char* colonne) const
{
    auto connue = colonnes.find({table, colonne});
    if (connue == colonnes.end()) {
        QHash<QString, QVariant> valeurs;
        const Rangees lues = Rangees::Lire(contexte.base, table);
        const int de = lues.Colonne(colonne_cle), vers = lues.Colonne(colonne);
        for (auto ligne = lues.lignes.rbegin(); ligne != lues.lignes.rend(); ++ligne)
            valeurs.insert(Base::Plier(ligne->at(de).toString().trimmed()), ligne->at(vers));
        connue = colonnes.emplace(std::pair{table, colonne}, valeurs).first;
    }
    return cle.isValid() ? connue->second.value(Base::Plier(cle.toString().trimmed())) : QVariant();
}

void Conversions::Lire_Seances() const
{
    seances.emplace();
    const Condition manquees = Condition().Et("(`Classe`, `Seance`) IN (SELECT `Classe`, `Seance` FROM `Etud_Abs`)");
    for (const Lecture::Table table : {Lecture::Emplois, Lecture::Ratrap})
        for (SeanceLue& seance : Lecture(contexte, {}).Seances(table, manquees))
            (*seances)[{Place(seance.seine.Nom_Classe(), seance.code), seance.date}].push_back(std::move(seance));

    // Of a year's presences, few were noted where a student was absent; those of several classes at once are all read. The date is
    // compared as a text to keep from its index, by which a whole year takes longer.
    for (const Ligne& presence : contexte.base.Lire(
             "SELECT `Jour`, `Nom`, `Matière`, `TypeS`, `Classe`, `Seance` FROM `Présence` WHERE `Jour`||'' BETWEEN ? AND ? AND `TypeS`>0 "
             "AND (instr(`Classe`, ?)>0 OR (`Jour`, `Classe`, `Seance`) IN (SELECT `Jour`, `Classe`, `Seance` FROM `Etud_Abs`)) "
             "ORDER BY `Nom`",
             {dates.debut, dates.fin, "\\"}))
        for (const QString& classe : presence.Texte("Classe").split('\\'))
            presences[{Place(classe, presence.Texte("Seance")), presence.Date("Jour")}].emplace_back(
                presence.Texte("Matière"), Partie{presence.Texte("Nom"), presence.Entier("TypeS")});
}

// The absence tells its subject; where both weeks have it, its date tells which part was missed. A make-up session of that date comes
// before the lesson whose place it took. Where two groups have it at once, nothing tells the student's: both teachers are named. A lesson
// may have moved or changed its teacher since: then those who were noted present on that date had the class.
std::vector<Conversions::Partie> Conversions::Parties_Manquees(const Rangees& absences, size_t ligne) const
{
    if (!seances)
        Lire_Seances();
    const auto champ = [&](const QString& nom) { return absences.Valeur(ligne, nom); };
    const QDate date = champ("Jour").toDate();
    const JourTenu jour(tranches, date, contexte.etablissement.Premier_Jour);
    const int periode = Lecture(contexte, {}).Periode_Notee(tranches, date, champ("Tranche").toInt());
    const QString place = Place(champ("Classe").toString(), champ("Seance").toString());
    const auto manquee = [matiere = champ("Matière").toString()](const QString& autre) {
        return matiere.isEmpty() || Base::Egaux(autre, matiere);   // a roll of an older program tells none
    };

    // By whether they are held in the week of that date, and whether they are a make-up session: the last fit best.
    std::map<std::pair<bool, bool>, std::vector<Partie>> trouvees{{{false, false}, {}}};
    for (const bool datee : {false, true})
        for (const SeanceLue& seance : (*seances)[{place, datee ? date : QDate()}])
            for (int bloc = 0; bloc < Seine::blocs; ++bloc)
                if ((datee || seance.tranche == periode) && seance.A_Matiere(bloc) && manquee(seance.seine.Matiere(bloc)))
                    for (const QString& enseignant : seance.seine.Lire_Bloc(bloc).enseignants)
                        trouvees[{jour.Tient(seance.seine, bloc), datee}].push_back({enseignant, Type_Du_Bloc(seance.seine, bloc)});
    const auto& [convient, parties] = *trouvees.rbegin();
    if (convient.second)   // stored for this date: presences add nothing to it
        return parties;

    std::vector<Partie> notees;
    for (const auto& [matiere, notee] : presences[{place, date}])
        if (manquee(matiere))
            notees.push_back(notee);
    const auto changee = [&](const Partie& notee) { return std::ranges::find(parties, notee) == parties.end(); };
    return std::ranges::any_of(notees, changee) ? notees : parties;
}

QVariant Conversions::En_Arabe(const char* table, const QVariant& nom, const char* colonne_cle) const
{
    return arabe ? Ou(Chercher(table, colonne_cle, nom, "Nom_Ar"), nom) : nom;
}

QString Conversions::Nom_Place(const QString& code) const
{
    const Position position = Position::De_Code(code);
    const Textes& textes = contexte.textes;
    return !position.Valide()
        ? code
        : Traduire_Jour(position.Jour(), textes.langue) + textes.Texte(Numerote::Semestre_Abrege) + QString::number(position.rangee);
}

// The status of a teacher; a room tells the type of its sessions by its number.
QString Conversions::Libelle_Nature(const QVariant& nature) const
{
    const QString texte = nature.toString();
    bool numero = false;
    if (const int type = texte.toInt(&numero); numero)
        return Ou(types[type].libelle, nature);
    return Nom_Statut(texte);
}

QString Conversions::Nom_Famille(const char* table, const char* colonne_cle, const QVariant& ident) const
{
    return Ou(arabe ? Chercher(table, colonne_cle, ident, "Nom_Ar") : QVariant(), Chercher(table, colonne_cle, ident, "Nom"));
}

QString Conversions::Libelle_Panier(const QVariant& panier) const
{
    return Ou(Nom_Famille("Panier", "Ident", Nombres::Entier(panier.toString())), panier);
}
}
