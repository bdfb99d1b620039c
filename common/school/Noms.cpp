#include "common/school/Noms.h"

#include "platform/Traduction.h"

// Folded name → value of a column, without the rows that hold NULL there.
const QHash<QString, QString>& Noms::Colonne(const char* table, const char* colonne) const
{
    const QString nom_table = QString::fromUtf8(table), nom_colonne = QString::fromUtf8(colonne);
    return colonnes[{nom_table, nom_colonne}].Lire(base, {table}, [&] {
        QHash<QString, QString> valeurs;
        for (const Ligne& ligne : base.Lire(QStringLiteral("SELECT `Nom`, %1 FROM %2 WHERE %1 IS NOT NULL ORDER BY rowid")
                                                .arg(Base::Nom(nom_colonne), Base::Nom(nom_table)))) {
            const QString cle = Base::Plier(ligne.Texte(0));
            if (!valeurs.contains(cle))
                valeurs.insert(cle, ligne.Texte(1));
        }
        return valeurs;
    });
}

QString Noms::Traduire_Nom(const QString& nom, Genre genre, bool force) const
{
    if ((!force && !textes.Mode_Arabe()) || nom.isEmpty())
        return nom;
    const QString arabe = Valeur(tables[genre], "Nom_Ar", nom);
    return arabe.isEmpty() ? nom : arabe;
}

QString Noms::Nom_Offert(const QString& nom, Genre genre) const
{
    const QString montre = Traduire_Nom(nom, genre);
    if (montre == nom)
        return nom;
    const QSet<QString>& communs = partages[genre].Lire(base, {tables[genre]}, [&] {
        QSet<QString> lus, plusieurs;
        for (const QString& stocke : Colonne(tables[genre], "Nom"))   // some are stored in Arabic
            for (const QString& nom : QSet<QString>{stocke, Traduire_Nom(stocke, genre)})
                (lus.contains(nom) ? plusieurs : lus).insert(nom);
        return plusieurs;
    });
    constexpr QChar de_gauche_a_droite(0x200E);   // or the full stop at its end would move before it
    return communs.contains(montre) ? montre + " – " + nom + de_gauche_a_droite : montre;
}

QString Noms::Nom_Enseignant(const QString& nom) const
{
    const QString montre = Traduire_Nom(nom, Enseignant);
    if (montre.isEmpty() || !Montrer_Titre)
        return montre;
    return Traduit(Titre(nom)) + ' ' + montre;
}

QString Noms::Categorie_Classe(const QString& classe) const
{
    if (classe.isEmpty())
        return {};
    const QString cle = Base::Plier(classe);
    const QHash<QString, QString>& categories = Colonne("Classe", "Categorie");
    if (categories.contains(cle))
        return categories.value(cle);
    return Colonne("Classe", "Nom").contains(cle) ? QString() : classe;
}
