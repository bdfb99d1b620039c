#include "timetable/main/Lancement.h"

#include "common/run/Suite.h"
#include "platform/Programmes.h"

namespace
{
// Domain, level and name on these lines give no rights: the ticket does.
QString Ligne_Rapports(const EtatLancement& etat)
{
    const Utilisateur& u = etat.utilisateur;
    const QString domaine = u.domaine == Utilisateur::Aucun ? QString() : u.Priviligie() ? "Etendu" : "Normal";
    const int niveau = u.domaine == Utilisateur::Aucun ? 0 : u.Niveau_Privilege;
    return QStringLiteral("%1 /%2 %3 N_P %4").arg(etat.Skin_Actif ? "" : "/NoSkin", Mot_Langue(etat.langue), domaine).arg(niveau);
}

QString Ligne_Groupes(const EtatLancement& etat)
{
    return QStringLiteral("%1 /%2").arg(etat.Skin_Actif ? "" : " /NoSkin", Mot_Langue(etat.langue));
}

QString Ligne_Examens(const EtatLancement& etat)
{
    if (etat.Locale)
        return {};
    return "Net " + (etat.utilisateur.Priviligie() ? QStringLiteral("1") : etat.utilisateur.User);
}

const QString fenetre_examens = QStringLiteral("Examen2");
}

const std::vector<Lancement>& Lancement::Tous()
{
    // clang-format off
    static const std::vector<Lancement> tous = {
        // command       program                          closes docked  command line
        {"Aff_Groupe",   Suite::Fiches_Groupes,           true,  false,  Ligne_Groupes},
        {"Assistant",    Suite::Assistant,                true,  false},
        {"eMail",        Suite::Courrier,                 false, false},
        {"Plavorindes",  Suite::Createur_Styles,          true,  false,  [](const EtatLancement& e) { return e.Style_Courant; }},
        {"JPd",          Suite::Journees_Pedagogiques,    false, false},
        {"KiFlaXP17",    Suite::Plan_Etudes,              false, false,  [](const EtatLancement&) { return QStringLiteral("Enseignant="); }},
        {"KiFlaXP10",    Suite::Rapports,                 true,  false,  Ligne_Rapports},
        {"KiFlaXP14",    Suite::Plan_Etudes,              true,  true},
        {"KiFlaXP7",     Suite::Examens,                  true,  true,   Ligne_Examens},
        {"Occupation",   Suite::Occupation_Salles,        true,  false},
        {"RepPed",       Suite::Repartition_Pedagogique,  false, false},
        {"sNote",        Suite::Saisie_Notes,             true,  false},
        {"Dido_Cong",    Suite::Plan_Conges,              true,  true},
    };
    // clang-format on
    return tous;
}

bool Lancement::Lancer(const EtatLancement& etat, const QString& billet) const
{
    return Programmes::Demarrer(programme, ligne ? ligne(etat) : QString(), billet);
}

Ancrage::Ancrage(std::function<QRect()> place, std::function<void()> ancree, QObject* parent)
    : QObject(parent), place(std::move(place)), ancree(std::move(ancree))
{
    horloge.setInterval(1000);
    connect(&horloge, &QTimer::timeout, this, &Ancrage::Ancrer);
}

void Ancrage::Ancrer()
{
    bool plan = false;
    for (const QString& fenetre : {Suite::Fenetre_Plan_Conges, Suite::Fenetre_Plan_Etudes})
        plan |= Programmes::Placer_Fenetre(fenetre, place());
    if (!Programmes::Placer_Fenetre(fenetre_examens, place()) && !plan)
        return;
    horloge.stop();
    if (plan)
        ancree();
}
