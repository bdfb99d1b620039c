#include "platform/ErreurBase.h"

#include "platform/Traduction.h"

namespace
{
QString Mots(ErreurBase::Cause cause, const QString& objet)
{
    const QString conseil = '\n' + Traduit("S'il est ancien, choisissez « Mise à Jour de la Base » dans le menu « Emplois ».");
    switch (cause) {
    case ErreurBase::Table_Absente: return Traduit("Ce fichier n'a pas de table %1.").arg(objet) + conseil;
    case ErreurBase::Colonne_Absente: return Traduit("Ce fichier n'a pas de colonne %1.").arg(objet) + conseil;
    case ErreurBase::Doublon: return Traduit("%1 : cette valeur existe déjà.").arg(objet);
    case ErreurBase::Valeur_Requise: return Traduit("%1 : il faut une valeur.").arg(objet);
    case ErreurBase::Valeur_Refusee: return Traduit("%1 : la valeur est trop longue ou n'est pas du bon type.").arg(objet);
    case ErreurBase::Protegee:
        return Traduit("Rien n'a été enregistré : le fichier est protégé en écriture, ou vous pouvez seulement le lire.");
    case ErreurBase::Occupee: return Traduit("Un autre poste occupe le fichier : réessayez dans un instant.");
    case ErreurBase::Disque_Plein: return Traduit("Le disque est plein : rien n'a été enregistré.");
    case ErreurBase::Endommagee: return Traduit("Le fichier est endommagé.");
    case ErreurBase::Etrangere: return Traduit("Ce n'est pas une base de données de la suite.");
    case ErreurBase::Autre: break;
    }
    return Traduit("La base de données a refusé l'opération (%1).").arg(objet);
}
}

ErreurBase::ErreurBase(Cause cause, const QString& objet) : ErreurBase(cause, objet, Mots(cause, objet)) {}
