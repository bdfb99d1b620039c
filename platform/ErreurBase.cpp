#include "platform/ErreurBase.h"

namespace
{
QString Mots(ErreurBase::Cause cause, const QString& objet)
{
    const QString mettre_a_jour
        = QStringLiteral("\nChoisissez « Mise à Jour de la Base » dans le menu « Emplois » du programme principal.");
    switch (cause) {
    case ErreurBase::Table_Absente:
        return QStringLiteral("Cet emploi vient d'une version plus ancienne : il lui manque la table %1.").arg(objet) + mettre_a_jour;
    case ErreurBase::Colonne_Absente:
        return QStringLiteral("Cet emploi vient d'une version plus ancienne : il lui manque la colonne %1.").arg(objet) + mettre_a_jour;
    case ErreurBase::Doublon: return QStringLiteral("%1 : cette valeur existe déjà.").arg(objet);
    case ErreurBase::Valeur_Requise: return QStringLiteral("%1 : il faut une valeur.").arg(objet);
    case ErreurBase::Valeur_Refusee: return QStringLiteral("%1 : la valeur est trop longue ou n'est pas du bon type.").arg(objet);
    case ErreurBase::Protegee: return QStringLiteral("Le fichier est protégé en écriture : rien n'a été enregistré.");
    case ErreurBase::Occupee: return QStringLiteral("Un autre poste occupe le fichier : réessayez dans un instant.");
    case ErreurBase::Disque_Plein: return QStringLiteral("Le disque est plein : rien n'a été enregistré.");
    case ErreurBase::Endommagee: return QStringLiteral("Le fichier est endommagé.");
    case ErreurBase::Etrangere: return QStringLiteral("Ce n'est pas une base de données de la suite.");
    case ErreurBase::Autre: break;
    }
    return QStringLiteral("La base de données a refusé l'opération (%1).").arg(objet);
}
}

ErreurBase::ErreurBase(Cause cause, const QString& objet) : ErreurBase(cause, objet, Mots(cause, objet)) {}
