#include "common/school/Libelles.h"

#include "common/look/Palette.h"
#include "common/school/Annuaire.h"

#include <algorithm>

QString Libelles::Reunir_Classes(const QStringList& classes, bool grouper) const
{
    const QHash<QString, QSet<QString>>& toutes = categories.Lire(contexte.base, {"Classe"}, [this] {
        QHash<QString, QSet<QString>> lues;
        for (const Ligne& classe : contexte.base.Lire("SELECT `Nom`, `Categorie` FROM `Classe`"))
            lues[Base::Plier(classe.Texte(1))] << Base::Plier(classe.Texte(0));
        return lues;
    });
    QSet<QString> presentes;
    for (const QString& classe : classes)
        presentes << Base::Plier(classe);
    QStringList noms;
    bool entieres = true;
    for (const QString& classe : classes) {
        const QString categorie = contexte.noms.Categorie_Classe(classe);
        const bool entiere = grouper && !categorie.isEmpty() && presentes.contains(toutes.value(Base::Plier(categorie)));
        entieres &= entiere;
        noms << (entiere ? contexte.noms.Traduire_Nom(categorie, Noms::Categorie) : contexte.noms.Traduire_Nom(classe, Noms::Classe));
    }
    noms.removeDuplicates();
    noms.removeAll(QString());
    QString reunies = noms.value(0);
    bool abreger = true;   // "B" behind "RT1 A" would be a class of RT1
    for (const QString& nom : noms.mid(1)) {
        const QString suffixe = abreger ? Suffixe_Classe(reunies, nom, entieres) : nom;   // "2" behind a class isn't category GL2
        abreger = suffixe != nom;
        reunies += "/ " + suffixe;
    }
    return reunies;
}

QString Libelles::Suffixe_Classe(const QString& liste, const QString& classe, bool categories) const
{
    const QString premiere = liste.section('/', 0, 0);
    const QString reste = liste.mid(premiere.size() + 2);
    // A number stays whole: GL12 joined to "GL1" gives "GL1/ 12", for "GL1/ 2" would be another class. So does a word.
    const auto dedans = [](const QString& nom, qsizetype rang) {
        if (rang <= 0 || rang >= nom.size())
            return false;
        const QChar avant = nom[rang - 1], ici = nom[rang];
        return (avant.isDigit() && ici.isDigit()) || (avant.isLetter() && ici.isLetter() && !ici.isUpper());
    };
    if (categories) {
        const auto [fin, difference] = std::mismatch(premiere.begin(), premiere.end(), classe.begin(), classe.end());
        qsizetype debut = difference - classe.begin();
        while (dedans(classe, debut) || dedans(premiere, debut))
            --debut;
        const QString suffixe = classe.mid(debut);
        // "GL" after "GL A" has no end of its own, "GL1 Soir" after "GL1" replaces none, and that of another class may be taken: such
        // names stand whole.
        const bool entier = suffixe.isEmpty() || suffixe[0].isSpace() || debut == premiere.size() || reste.split("/ ").contains(suffixe);
        return entier ? classe : suffixe;
    }
    const QString categorie = contexte.noms.Categorie_Classe(classe);
    const bool abregee = categorie == contexte.noms.Categorie_Classe(premiere) && classe.startsWith(categorie) && classe != categorie
        && !dedans(classe, categorie.size());
    return abregee ? classe.mid(categorie.size()).trimmed() : classe;
}

QString Libelles::Obtenir_Departement(const QString& nom, const char* table) const
{
    return Nom_Departement(contexte.noms.Valeur(table, "Département", nom));
}

QString Libelles::Nom_Departement(const QString& code) const
{
    if (code.isEmpty())
        return {};
    const Lignes departement = contexte.base.Lire(QStringLiteral("SELECT `Nom`, `Nom_Ar` FROM `Département` WHERE `Ident`=?"), {code});
    const QString libelle = departement.Vide() ? QString() : departement[0].Texte(contexte.textes.Mode_Arabe() ? 1 : 0);
    return libelle.isEmpty() ? code : libelle;
}

QString Libelles::Obtenir_Libelle_Ar(const QString& nom, const char* table) const
{
    for (const char* colonne : {"LibelléLong_Ar", "Nom_Ar"})
        if (const QString arabe = contexte.noms.Valeur(table, colonne, nom.trimmed()); !arabe.trimmed().isEmpty())
            return arabe;
    return nom;
}

int Libelles::Ident_Matiere(const QString& matiere) const
{
    return std::abs(contexte.noms.Valeur("Matière", "Ident", matiere).toInt() % 255) + 1;
}

QRgb Libelles::Couleur_Matiere(const QString& matiere) const
{
    return matiere.trimmed().isEmpty() ? 0 : contexte.palette[Ident_Matiere(matiere)];
}

QString Libelles::Libelle_Long_Matiere(const QString& matiere, const QString& classe) const
{
    const QHash<QStringList, QString>& tous = longs.Lire(contexte.base, {"Matière"}, [this] {
        QHash<QStringList, QString> lus;
        for (const Ligne& fiche : contexte.base.Lire("SELECT `Nom`, coalesce(nullif(`Classe`, ''), `Catégorie`), `Libellélong`, "
                                                     "`Libellélong_Ar` FROM `Matière` ORDER BY `Ident`"))
            for (const auto& [colonne, texte] : {std::pair{"Libellélong", fiche.Texte(2)}, {"Libellélong_Ar", fiche.Texte(3)}})
                if (QString& libelle = lus[{colonne, Base::Plier(fiche.Texte(0)), Base::Plier(fiche.Texte(1))}]; libelle.isEmpty())
                    libelle = texte.trimmed();
        return lus;
    });
    const char* colonne = contexte.textes.Mode_Arabe() ? "Libellélong_Ar" : "Libellélong";
    for (const QString& pour : {classe, contexte.noms.Categorie_Classe(classe), QString()})
        if (const QString sien = tous.value({colonne, Base::Plier(matiere), Base::Plier(pour)}); !sien.isEmpty())
            return sien;
    return contexte.noms.Valeur("Matière", colonne, matiere).trimmed();
}

QString Oter_Groupe(const QString& charge, bool TP_Visible)
{
    return TP_Visible || !charge.contains('/') ? charge : charge.left(charge.lastIndexOf('/'));
}

QString Prenom_A_Part(const FicheEnseignant& fiche, const QString& nom, bool arabe)
{
    const QString& prenom = arabe && !fiche.Nom_Ar.isEmpty() ? fiche.Prenom_Ar : fiche.Prenom;
    return Base::Plier(' ' + nom + ' ').contains(Base::Plier(' ' + prenom.trimmed() + ' ')) ? QString() : prenom;
}

QString Avec_Prenom(const FicheEnseignant& fiche, const QString& nom, bool arabe)
{
    const QString prenom = Prenom_A_Part(fiche, nom, arabe).trimmed();
    return ((prenom.isEmpty() ? nom : Sans_Initiale(nom)) + ' ' + prenom).trimmed();
}
