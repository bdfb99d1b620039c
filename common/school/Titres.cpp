#include "common/school/Titres.h"

#include "common/school/Annuaire.h"
#include "platform/Traduction.h"

namespace
{
Titres Lire_Enseignant(const Contexte& contexte, const Libelles& libelles, const QString& nom)
{
    const bool arabe = contexte.textes.Mode_Arabe();
    Titres titres;
    titres.Titre = contexte.noms.Traduire_Nom(nom, Noms::Enseignant).trimmed();
    const std::optional<FicheEnseignant> fiche = contexte.annuaire.Enseignant(nom);
    if (!fiche)
        return titres;

    titres.Titre = QString(Traduit(fiche->Situa) + ' ' + Avec_Prenom(*fiche, titres.Titre, arabe)).simplified();
    titres.Email = fiche->Email;

    const QString grade = contexte.annuaire.Obtenir_Titre_Grade(fiche->Grade);
    QStringList parties{Traduit(grade), Traduit(fiche->Nature).toLower()};
    parties.removeAll("");
    if (const QString departement = libelles.Obtenir_Departement(nom, "Enseignant"); !departement.isEmpty()) {
        const QString sien = Traduit("Département:") + ' ' + departement;
        if (arabe && !parties.isEmpty())
            parties.last() += " من " + sien;
        else
            parties << sien;
    }
    parties << contexte.noms.Traduire_Nom(fiche->Specialite, Noms::Matiere);
    parties.removeAll("");
    titres.Detail = parties.join(" - ");
    return titres;
}
}

Titres Titres::Lire(const Contexte& contexte, const Libelles& libelles, const Vue& vue)
{
    const QString nom = vue.nom.trimmed();
    Titres titres;
    switch (vue.genre) {
    case Vue::Enseignant:
        titres = Lire_Enseignant(contexte, libelles, nom);
        if (vue.Montre_Propositions())
            titres.Annonce = Traduit("Propositions d'Emploi de:");
        break;
    case Vue::Salle:
        titres.Titre = contexte.noms.Traduire_Nom(nom, Noms::Salle);
        titres.Effectif = QString::number(contexte.noms.Valeur("Salle", "Places", nom).toInt());
        break;
    case Vue::Classe:
        titres.Titre
            = contexte.textes.Mode_Arabe() ? libelles.Obtenir_Libelle_Ar(nom, "Classe") : contexte.noms.Traduire_Nom(nom, Noms::Classe);
        titres.Effectif
            = QStringLiteral("%1/%2")
                  .arg(nom.isEmpty() ? 0 : contexte.base.Lire("SELECT count(*) FROM `Etudiant` WHERE `Classe`=?", {nom})[0].Entier(0))
                  .arg(contexte.noms.Valeur("Classe", "Capacite", nom).toInt());
        break;
    case Vue::Matiere: titres.Titre = contexte.noms.Traduire_Nom(nom, Noms::Matiere); break;
    }
    titres.Examens = vue.Mode_Examen();
    if (titres.Examens)
        titres.Annonce = Traduit("Examens de:");
    return titres;
}
