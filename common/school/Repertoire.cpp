#include "common/school/Repertoire.h"

#include "common/school/Calendrier.h"
#include "platform/Traduction.h"

void Repertoire::Relever(const Base& base)
{
    const std::initializer_list<const char*> tables = {"Classe", "Enseignant", "Salle", "Matière"};
    const Empreinte actuelle = base.Marque(tables);
    if (actuelle == marque)
        return;
    Noms lus;
    for (size_t qui = 0; qui < lus.size(); ++qui) {
        for (const Ligne& ligne : base.Lire("SELECT `Nom` FROM " + Base::Nom(QString::fromUtf8(std::data(tables)[qui]))))
            lus[qui].insert(Base::Plier(ligne.Texte(0).trimmed()));
        rencontres[qui].unite(lus[qui]);
    }
    presents = std::move(lus);
    marque = actuelle;
}

bool Repertoire::Disparu(Semestre::Qui qui, const QString& nom) const
{
    const QString plie = Base::Plier(nom.trimmed());
    return !plie.isEmpty() && rencontres[qui].contains(plie) && !presents[qui].contains(plie);
}

QString Nom_Montre(const Contexte& contexte, Semestre::Qui qui, const QString& nom)
{
    constexpr Noms::Genre genres[] = {Noms::Classe, Noms::Enseignant, Noms::Salle, Noms::Matiere};
    return contexte.noms.Traduire_Nom(nom, genres[qui]);
}

QString Dire_Place(const Contexte& contexte, const QString& classe, const Position& position)
{
    return Traduit("Classe %1, %2, séance %3")
        .arg(Nom_Montre(contexte, Semestre::Classe, classe), Traduire_Jour(position.Jour(), contexte.textes.langue),
            QString::number(position.rangee));
}

QString Dire_Place_Modifiee(const QString& place)
{
    return Traduit("%1 : un autre poste a modifié cette place entre-temps.").arg(place);
}

QString Dire_Nom_Disparu(const QString& place, const QString& nom)
{
    return Traduit("%1 : « %2 » a été renommé ou supprimé entre-temps.").arg(place, nom);
}

QString Question_Autre_Semaine(const Contexte& contexte, const QString& matiere, int semaine, const QDate& jour)
{
    const QString question = semaine == 1 ? Traduit("%1 a lieu en semaine A ; le %2 est en semaine B. Noter quand même ?")
                                          : Traduit("%1 a lieu en semaine B ; le %2 est en semaine A. Noter quand même ?");
    return question.arg(contexte.noms.Traduire_Nom(matiere, Noms::Matiere), Calendrier::Date_Jour(jour, contexte.textes.langue));
}

void Refuser_Sauvegarde(QStringList obstacles)
{
    constexpr int dits_au_plus = 8;
    if (obstacles.size() > dits_au_plus)
        obstacles = obstacles.first(dits_au_plus) << QStringLiteral("…");
    throw Erreur(
        obstacles.join('\n') + "\n\n" + Traduit("Rien n'a été enregistré. Corrigez, ou pressez « Annuler » pour voir l'emploi actuel."));
}
