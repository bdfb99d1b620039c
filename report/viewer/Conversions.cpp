#include "report/viewer/Conversions.h"

#include "platform/Nombres.h"
#include "report/main/Vocabulaire.h"
#include "platform/Traduction.h"

#include <QLocale>

#include <cmath>

namespace Rapports
{
namespace
{
constexpr int type_inconnu = 9;

QString Ou(const QVariant& voulu, const QVariant& sinon)
{
    const QString texte = voulu.toString();
    return texte.trimmed().isEmpty() ? sinon.toString() : texte;
}

QString Cle_Seance(const QString& classe, int tranche, const QString& position)
{
    return Base::Plier(classe + '\t' + QString::number(tranche) + '\t' + position);
}

QVariant Duree_Heures(const QVariant& fin, const QVariant& debut)
{
    const std::optional<int> a = Minutes(fin.toString().left(5)), de = Minutes(debut.toString().left(5));
    return a && de ? QVariant((*a - *de) / 60.0) : QVariant();
}
}

QString Formater_Valeur(const Contexte& contexte, const QVariant& valeur, int decimales)
{
    switch (valeur.typeId()) {
    case QMetaType::UnknownType: return QStringLiteral(" ");
    case QMetaType::QDate: return Texte_Date(valeur.toDate());
    case QMetaType::Bool: return valeur.toBool() ? En_Langue(contexte, "Oui", "نعم") : En_Langue(contexte, "Non", "لا");
    case QMetaType::Double: break;
    default: return valeur.toString();
    }
    const double nombre = valeur.toDouble();
    if (nombre == 0)
        return QStringLiteral("0");
    return QLocale().toString(nombre, 'f', decimales > 0 ? decimales : nombre == std::round(nombre) ? 0 : 2);
}

QVariant Conversions::Valeur(const Rangees& rangees, size_t ligne, const Donnee& donnee) const
{
    const QVariant valeur = rangees.lignes[ligne].value(donnee.champ);
    switch (donnee.conversion) {
    case Conversion::Aucune: break;
    case Conversion::Traduction: return Mot_Rapport(contexte, valeur.toString());
    case Conversion::Grade: return Libelle_Grade(valeur.toString());
    case Conversion::Grade_Prefixe: return Libelle_Grade_Prefixe(valeur.toString());
    case Conversion::Departement: return Departement_Arabe(valeur);
    case Conversion::Nom_Arabe: return Nom_Arabe_Enseignant(valeur);
    case Conversion::Prenom_Arabe: return Ou(rangees.Valeur(ligne, QStringLiteral("Prénom_Ar")), valeur);
    case Conversion::Matiere_Arabe: return Ou(Chercher("Matière", "Nom", valeur, "Nom_Ar"), valeur);
    case Conversion::Classe_Arabe:
        return Ou(Chercher("Classe", "Nom", valeur, "Nom_Ar"), Ou(Chercher("CatClasse", "Nom", valeur, "Nom_Ar"), valeur));
    case Conversion::Salle_Arabe: return Ou(Chercher("Salle", "Nom", valeur, "Nom_Ar"), valeur);
    case Conversion::Nature_Salle: return Ou(Libelle_Type(Nombres::Entier(valeur.toString())), valeur);
    case Conversion::Statut: return Libelle_Statut(valeur.toString());
    case Conversion::Sinon_Nom: return Ou(valeur, rangees.Valeur(ligne, QStringLiteral("Nom")));
    case Conversion::Heure: return valeur.toString().left(5);
    case Conversion::Minutes_En_Heures: return valeur.isValid() ? QVariant(valeur.toDouble() / 60) : valeur;
    case Conversion::Libelle_Type: return Libelle_Type(Nombres::Entier(valeur.toString()));
    case Conversion::Chaire_Classe: return Chercher("Classe", "Nom", valeur, "Chaire");
    case Conversion::Annee_Classe: return Chercher("Classe", "Nom", valeur, "Année");
    case Conversion::NGroupe_Classe: return Chercher("Classe", "Nom", valeur, "NGroupe");
    case Conversion::Libelle_Long: return Libelle_Long_Matiere(valeur);
    case Conversion::Panier: return Panier_Matiere(valeur);
    case Conversion::Categorie: return Categorie_Matiere(valeur);
    case Conversion::Sous_Categorie: return Sous_Categorie_Matiere(valeur);
    case Conversion::Enseignants: return Enseignants_Seance(rangees, ligne);
    case Conversion::Type_Seance: return Type_Seance(rangees, ligne);
    case Conversion::Duree: return Duree_Heures(valeur, rangees.Valeur(ligne, QStringLiteral("HeureD")));
    }
    return valeur;
}

QVariant Conversions::Chercher(const char* table, const char* colonne_cle, const QVariant& cle, const char* colonne) const
{
    auto connue = colonnes.find({table, colonne});
    if (connue == colonnes.end()) {
        QHash<QString, QVariant> valeurs;
        const Rangees lues = contexte.base.Table_Existe(table) ? Rangees::Lire(contexte.base, table) : Rangees::Vides(table);
        const int de = lues.Colonne(colonne_cle), vers = lues.Colonne(colonne);
        for (auto ligne = lues.lignes.rbegin(); ligne != lues.lignes.rend(); ++ligne)
            valeurs.insert(Base::Plier(ligne->at(de).toString().trimmed()), ligne->at(vers));
        connue = colonnes.emplace(std::pair{table, colonne}, valeurs).first;
    }
    return cle.isValid() ? connue->second.value(Base::Plier(cle.toString().trimmed())) : QVariant();
}

// The weekly session at the place of an absence; without one, a make-up session there.
const Conversions::SeanceLue* Conversions::Seance_De(const Rangees& absences, size_t ligne) const
{
    if (!seances) {
        QHash<QString, SeanceLue> lues;
        for (const QString table : {"Emplois", "Ratrap"}) {
            if (!contexte.base.Table_Existe(table))
                continue;
            for (const Ligne& l : contexte.base.Lire(
                     "SELECT `Classe`, `Tranche`, `Seance`, `Enseignant1`, `Enseignant1B`, `TypeS1` FROM " + Base::Nom(table))) {
                const QString cle = Cle_Seance(l.Texte("Classe"), l.Entier("Tranche"), l.Texte("Seance"));
                if (lues.contains(cle))
                    continue;
                const auto nom = [&](const char* colonne) {
                    return contexte.textes.Mode_Arabe() ? Nom_Arabe_Enseignant(l.Texte(colonne)) : l.Texte(colonne);
                };
                const bool type_connu = table == "Emplois" && !l.Nulle("TypeS1");
                const QString premier = nom("Enseignant1"), second = nom("Enseignant1B");   // one teacher may have both weeks
                lues.insert(cle,
                    {second == premier                              ? premier
                            : premier.isEmpty() || second.isEmpty() ? premier + second
                                                                    : premier + '/' + second,
                        type_connu ? std::optional(l.Entier("TypeS1")) : std::nullopt});
            }
        }
        seances = std::move(lues);
    }
    const auto champ = [&](const QString& nom) { return absences.Valeur(ligne, nom); };
    const auto trouvee = seances->constFind(Cle_Seance(champ("Classe").toString(), champ("Tranche").toInt(), champ("Seance").toString()));
    return trouvee == seances->constEnd() ? nullptr : &*trouvee;
}

QString Conversions::Enseignants_Seance(const Rangees& absences, size_t ligne) const
{
    const SeanceLue* seance = Seance_De(absences, ligne);
    return seance ? seance->enseignants : QString();
}

QString Conversions::Type_Seance(const Rangees& absences, size_t ligne) const
{
    const SeanceLue* seance = Seance_De(absences, ligne);
    const QString& nom = types[seance ? seance->type.value_or(type_inconnu) : type_inconnu].nom;
    return Mot_Rapport(contexte, nom);
}

QString Conversions::Libelle_Type(int numero) const
{
    return Mot_Rapport(contexte, types[numero].libelle);
}

// It is stored with the capitals of its abbreviation.
QString Conversions::Libelle_Statut(const QString& statut) const
{
    return contexte.textes.Mode_Arabe() ? Traduit(statut) : statut.left(1) + statut.mid(1).toLower();
}

QString Conversions::Libelle_Grade(const QString& code) const
{
    return Mot_Rapport(contexte, Chercher("Grade", "Titre", code, "TitreL").toString());
}

QString Conversions::Libelle_Grade_Prefixe(const QString& texte) const
{
    return texte.startsWith('(') && texte.contains(')') ? Libelle_Grade(texte.mid(1, texte.indexOf(')') - 1)) : QString();
}

QString Conversions::Departement_Arabe(const QVariant& ident) const
{
    return Ou(Chercher("Département", "Ident", ident, "Nom_Ar"), ident);
}

QString Conversions::Nom_Arabe_Enseignant(const QVariant& nom) const
{
    return Ou(Chercher("Enseignant", "Nom", nom, "Nom_Ar"), nom);
}

QString Conversions::Libelle_Long_Matiere(const QVariant& matiere) const
{
    return Ou(Chercher("Matière", "Nom", matiere, "Libellélong"), matiere);
}

QString Conversions::Panier_Matiere(const QVariant& matiere) const
{
    const QVariant panier = Chercher("Matière", "Nom", matiere, "Panier");
    const int ident = Nombres::Entier(panier.toString());
    const QVariant arabe = contexte.textes.Mode_Arabe() ? Chercher("Panier", "Ident", ident, "Nom_Ar") : QVariant();
    return Ou(arabe, Ou(Chercher("Panier", "Ident", ident, "Nom"), panier));
}

QString Conversions::Sous_Categorie_Matiere(const QVariant& matiere) const
{
    return Chercher("SCategorieM", "Id_SCM", Chercher("Matière", "Nom", matiere, "Id_SCM"), "Nom").toString();
}

QString Conversions::Categorie_Matiere(const QVariant& matiere) const
{
    const QVariant categorie = Chercher("SCategorieM", "Id_SCM", Chercher("Matière", "Nom", matiere, "Id_SCM"), "Id_CM");
    return Chercher("CategorieM", "Id_CM", categorie, "Nom").toString();
}
}
