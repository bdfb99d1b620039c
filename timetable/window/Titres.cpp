#include "timetable/window/Titres.h"

namespace
{
int Nombre(const Base& base, const char* sql, const QString& nom)
{
    const Lignes lignes = base.Lire(sql, {nom});
    return lignes.Vide() ? 0 : lignes[0].Entier(0);
}

QString Colonne(const Base& base, const char* sql, const QString& nom)
{
    const Lignes lignes = nom.isEmpty() ? Lignes() : base.Lire(sql, {nom});
    return lignes.Vide() ? QString() : lignes[0].Texte(0);
}

Titres Lire_Enseignant(const Contexte& contexte, const Libelles& libelles, const QString& nom)
{
    const bool arabe = contexte.textes.Mode_Arabe();
    Titres titres;
    titres.Titre = Oter_Point_Final(contexte.noms.Traduire_Nom(nom, Noms::Enseignant)).trimmed();
    const Lignes lignes = contexte.base.Lire("SELECT * FROM `Enseignant` WHERE `Nom` = ? ORDER BY `Ident`", {nom});
    if (lignes.Vide())
        return titres;

    const Ligne fiche = lignes[0];
    const QString prenom_ar = fiche.Texte("Prénom_Ar");
    const QStringList mots{contexte.textes.Traduire_Mot(fiche.Texte("Situa")), titres.Titre, arabe && !prenom_ar.isEmpty() ? prenom_ar : fiche.Texte("Prénom")};
    titres.Titre = mots.join(' ').simplified();
    titres.Email = fiche.Texte("Email");

    const QString grade = Colonne(contexte.base, "SELECT `TitreL` FROM `Grade` WHERE `Titre` = ?", fiche.Texte("Grade").trimmed());
    QStringList parties{contexte.textes.Traduire_Mot(grade), contexte.textes.Traduire_Mot(fiche.Texte("Nature")).toLower()};
    parties.removeAll("");
    titres.Detail = parties.join(" - ");
    const QString departement = libelles.Obtenir_Departement(nom, "Enseignant");
    if (!departement.isEmpty())
        titres.Detail += (arabe ? " من " : " Au ") + contexte.textes.Traduire_Mot("Département:") + ' ' + departement;
    const QString specialite = contexte.noms.Traduire_Nom(fiche.Texte("Spécialité"), Noms::Matiere);
    if (!specialite.isEmpty())
        titres.Detail += " - " + specialite;
    titres.Detail = titres.Detail.trimmed();
    return titres;
}
}

Titres Titres::Lire(const Contexte& contexte, const Libelles& libelles, const Vue& vue)
{
    const Base& base = contexte.base;
    const QString nom = vue.nom.trimmed();
    Titres titres;
    switch (vue.genre) {
    case Vue::Enseignant: return Lire_Enseignant(contexte, libelles, nom);
    case Vue::Salle:
        titres.Titre = contexte.noms.Traduire_Nom(nom, Noms::Salle);
        titres.Effectif = QString::number(Nombre(base, "SELECT `Places` FROM `Salle` WHERE `Nom` = ?", nom));
        break;
    case Vue::Classe:
        titres.Titre = contexte.textes.Mode_Arabe() ? libelles.Obtenir_Libelle_Ar(nom, "Classe") : contexte.noms.Traduire_Nom(nom, Noms::Classe);
        titres.Effectif = QStringLiteral("%1/%2").arg(Nombre(base, "SELECT COUNT(*) FROM `Etudiant` WHERE `Classe` = ?", nom))
                              .arg(Nombre(base, "SELECT `Capacite` FROM `Classe` WHERE `Nom` = ?", nom));
        break;
    case Vue::Matiere: titres.Titre = contexte.noms.Traduire_Nom(nom, Noms::Matiere); break;
    }
    return titres;
}
