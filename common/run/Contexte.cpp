#include "common/run/Contexte.h"

#include "common/look/Palette.h"
#include "common/run/Cles.h"
#include "common/run/Droits.h"
#include "common/run/Installation.h"
#include "common/school/Annuaire.h"
#include "common/school/Etablissement.h"
#include "common/sessions/Semestre.h"
#include "common/tables/FichiersBase.h"
#include "common/tables/Schema.h"
#include "platform/AccesServeur.h"
#include "platform/AttenteBase.h"
#include "platform/FichierBase.h"
#include "platform/Traduction.h"

#include <QFileInfo>
#include <QScopedValueRollback>

struct Contexte::Parties
{
    Annuaire annuaire;
    Etablissement etablissement;
    Semestres semestres;
    Palette palette;
};

Contexte::Contexte()
    : parties(new Parties{.annuaire = Annuaire(base), .etablissement = {}, .semestres = {}, .palette = {}}), annuaire(parties->annuaire),
      etablissement(parties->etablissement), semestres(parties->semestres), palette(parties->palette)
{
}

Contexte::~Contexte() = default;

void Contexte::Ouvrir_Base(const QString& nom_base)
{
    // The first station after an update of the suite brings the file up to date, and holds it for longer than a save does.
    const QScopedValueRollback patience(AttenteBase::patience, 300'000);
    Base nouvelle = Installation::Ouvrir_Source(reglages, nom_base.trimmed());
    FichierBase::Partager(nouvelle);
    Adopter(std::move(nouvelle), nom_base);
}

bool Contexte::Ouvrir_Serveur()
{
    if (!reglages.Lire(Cles::Mysql))
        return false;
    const QString nom_base = reglages.Lire(Cles::Base_Sql);
    Base nouvelle = Base::Serveur(AccesServeur::Lire(nom_base));
    Schema::Preparer_Serveur(nouvelle);
    Adopter(std::move(nouvelle), nom_base);
    try {
        fichier = Installation::Ouvrir_Source(reglages, reglages.Lire(Cles::Base));
        if (!fichier.Table_Existe("Reglages"))
            fichier = Base();
    } catch (const Erreur&) {   // a station may have none
    }
    reglages = Reglages(QStringLiteral("Kestrav"), &fichier);
    return true;
}

void Contexte::Adopter(Base nouvelle, const QString& nom_base)
{
    Etablissement lu = Etablissement::Lire(nouvelle, reglages);
    if (lu.version_base.Major > version_suite.Major)
        throw Erreur(Traduit("Cet emploi vient d'une version plus récente du programme, qu'il faut installer pour l'ouvrir."));
    if (FichiersBase::Completer(nouvelle, lu.version_base))
        lu = Etablissement::Lire(nouvelle, reglages);
    base = std::move(nouvelle);
    etablissement = std::move(lu);
    textes.eleves = !etablissement.Est_Superieur();
    Nom_Base = nom_base;
    utilisateur = {};
    Locale = Installation_Locale && !Connexion_Exigee;
    Droits::Proteger(base, !Droits::Peut_Ecrire(*this));
    semestres.Oublier();
}

void Contexte::Connecter(const Utilisateur& qui)
{
    utilisateur = qui;
    Locale = Installation_Locale && qui.Enregistre();
    Droits::Proteger(base, !Droits::Peut_Ecrire(*this));
}

void Contexte::Relire_Etablissement()
{
    etablissement = Etablissement::Lire(base, reglages);
    textes.eleves = !etablissement.Est_Superieur();
}

void Contexte::Ouvrir_Langue(const QString& chemin)
{
    Base nouvelle = Base::Fichier(chemin);
    textes.Charger(nouvelle);
    langue = std::move(nouvelle);
    textes.langue = Langue_De(reglages.Lire(Cles::Langue));
}

QString Contexte::Nom_Source(const QString& chemin)
{
    const QFileInfo fichier(chemin);   // "Brox.Bak" is not "Brox.mdb"
    return "Mon" + (Base::Egaux(fichier.suffix(), "Bak") ? fichier.fileName() : fichier.completeBaseName());
}
