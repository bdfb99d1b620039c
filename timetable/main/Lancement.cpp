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

struct Depart
{
    const char* commande;
    const QString& programme;
    QString (*ligne)(const EtatLancement&);
    bool ferme_fenetres, ancre;
    QString fenetre;
};

QString Rien(const EtatLancement&)
{
    return {};
}

const std::vector<Depart>& Departs()
{
    // clang-format off
    static const std::vector<Depart> departs = {
        // command       program                          command line    closes docked  unless this window exists
        {"Aff_Groupe",   Suite::Fiches_Groupes,           Ligne_Groupes,  true,  false,  {}},
        {"Assistant",    Suite::Assistant,                Rien,           true,  false,  {}},
        {"eMail",        Suite::Courrier,                 Rien,           false, false,  {}},
        {"Plavorindes",  Suite::Createur_Styles,          [](const EtatLancement& e) { return e.Style_Courant; }, true, false, {}},
        {"JPd",          Suite::Journees_Pedagogiques,    Rien,           false, false,  {}},
        {"KiFlaXP17",    Suite::Plan_Etudes,              [](const EtatLancement&) { return QStringLiteral("Enseignant="); }, false, false, {}},
        {"KiFlaXP10",    Suite::Rapports,                 Ligne_Rapports, true,  false,  {}},
        {"KiFlaXP14",    Suite::Plan_Etudes,              Rien,           true,  true,   {}},
        {"KiFlaXP7",     Suite::Examens,                  Ligne_Examens,  true,  true,   {}},
        {"Occupation",   Suite::Occupation_Salles,        Rien,           true,  false,  {}},
        {"RepPed",       Suite::Repartition_Pedagogique,  Rien,           false, false,  {}},
        {"sNote",        Suite::Saisie_Notes,             Rien,           true,  false,  {}},
        {"Dido_Cong",    Suite::Plan_Conges,              Rien,           true,  true,   Suite::Fenetre_Plan_Conges},
    };
    // clang-format on
    return departs;
}
}

QStringList Lancement::Commandes()
{
    QStringList commandes;
    for (const Depart& d : Departs())
        commandes << d.commande;
    return commandes;
}

Lancement Lancement::De(const QString& commande, const EtatLancement& etat)
{
    for (const Depart& d : Departs())
        if (commande == d.commande)
            return {d.programme, d.ligne(etat), d.ferme_fenetres, d.ancre, d.fenetre};
    throw Erreur(commande);
}

bool Lancement::Lancer(const QString& billet) const
{
    if (!fenetre.isEmpty() && Programmes::Fenetre_Existe(fenetre))
        return true;
    return Programmes::Demarrer(programme, ligne, billet);
}

Ancrage::Ancrage(std::function<QRect()> place, std::function<void()> ancree, QObject* parent)
    : QObject(parent), place(std::move(place)), ancree(std::move(ancree))
{
    Timer1.setInterval(1000);
    connect(&Timer1, &QTimer::timeout, this, &Ancrage::Timer1_Timer);
}

void Ancrage::Timer1_Timer()
{
    bool plan = false;
    for (const QString& fenetre : {Suite::Fenetre_Plan_Conges, Suite::Fenetre_Plan_Etudes})
        plan |= Programmes::Placer_Fenetre(fenetre, place());
    if (!Programmes::Placer_Fenetre(fenetre_examens, place()) && !plan)
        return;
    Timer1.stop();
    if (plan)
        ancree();
}
