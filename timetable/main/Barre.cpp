#include "timetable/main/Barre.h"

const std::vector<EntreeMenu> entrees_menu = {
    {"File", "Open", u"Ouvrir un Emploi"},
    {"File", "Nouveau", u"Nouvel Emploi", Editeurs},
    {"File", "Sauvegarder", u"Copier l'Emploi Actuel", Editeurs},
    {"File", "Effacer_Base", u"Vider l'Emploi Actuel", Editeurs},
    {"File", "Assistant", u"Assistant de création d'Emplois", Editeurs},
    {"File", "", u""},
    {"File", "Backup", u"Backup Base", Editeurs},
    {"File", "Compact", u"Compacter Base", Editeurs},
    {"File", "Status", u"Mise à Jour de la Base", Editeurs},
    {"File", "", u""},
    {"File", "Set_Printer", u"Configuration de l'impression", Toujours, false, "", true},
    {"Set_Printer", "Chx_Printer", u"Choix Imprimante"},
    {"Set_Printer", "Frm_Fichier", u"Format Fichiers", Toujours, false, "", true},
    {"Frm_Fichier", "XDefault(0)", u"PDF", Toujours, true},
    {"Frm_Fichier", "XDefault(1)", u"PNG", Toujours, true},
    {"Frm_Fichier", "XDefault(2)", u"JPEG", Toujours, true},
    {"Frm_Fichier", "XDefault(3)", u"BMP", Toujours, true},
    {"Frm_Fichier", "XDefault(4)", u"PCX", Toujours, true},
    {"Frm_Fichier", "XDefault(5)", u"TIFF", Toujours, true},
    {"Frm_Fichier", "XDefault(6)", u"PS", Toujours, true},
    {"Frm_Fichier", "XDefault(7)", u"EPS", Toujours, true},
    {"Frm_Fichier", "XDefault(8)", u"Par défaut", Toujours, true},
    {"File", "", u""},
    {"File", "Exit", u"Quitter"},
    {"File", "", u""},
    {"File", "NomBase", u"Rien"},

    {"Edit", "Copier", u"&Copier Une Classe", Editeurs, false, "Ctrl+C"},
    {"Edit", "Coller", u"Coller Une Classe", Editeurs, false, "Ctrl+V"},
    {"Edit", "Effacer", u"Effacer Une Classe", Editeurs, false, "Ctrl+E"},
    {"Edit", "", u""},
    {"Edit", "Vid_Sem", u"Vider/Supprimer Semestre", Editeurs},
    {"Edit", "Dup_Sem", u"Ajouter/Dupliquer Semestre", Editeurs},
    {"Edit", "", u""},
    {"Edit", "Liberer", u"Libérer Enseignants Vacataires", Editeurs},
    {"Edit", "Liberer_Salles", u"Libérer les Salles", Editeurs},

    {"View", "ModeU", u"Mode Unique", Editeurs, true},
    {"View", "Horizon", u"Mode Horizontal", Toujours, true, "Ctrl+H"},
    {"View", "", u""},
    {"View", "WsKin", u"Avec Skins", Toujours, true},
    {"View", "Wconcordance", u"Concordance Fenêtres", Toujours, true},
    {"View", "ConcordanceC", u"Concordance Couleurs/Matières", Toujours, true},
    {"View", "Palette", u"Palette", Toujours, false, "", true},
    {"View", "Styles", u"Styles", Toujours, false, "", true},
    {"View", "", u""},
    {"View", "Language", u"Langue", Toujours, false, "", true},
    {"Language", "ArabicL", u"Arabe", Toujours, true},
    {"Language", "English", u"Anglais", Toujours, true},
    {"Language", "French", u"Français", Toujours, true},

    {"Utils", "Aff_Groupe", u"Groupes de Classes", Editeurs | Personnel},
    {"Utils", "Occupation", u"Occupation des Salles", Editeurs | Personnel},
    {"Utils", "Dido_Cong", u"Plan des Congés", Editeurs | Personnel},
    {"Utils", "Plavorindes", u"Création de Styles", Editeurs | Personnel},
    {"Utils", "JPd", u"Journées Pédagogiques", Editeurs | Personnel | Scolaire},
    {"Utils", "RepPed", u"Répartitions Pédagogiques", Editeurs | Personnel | Scolaire},
    {"Utils", "eMail", u"Envoyer des eMails", Editeurs | Personnel},
    {"Utils", "sNote", u"Saisie de Notes", Editeurs | Personnel | Scolaire},

    {"Help", "Emplois_Hlp", u"Aide Emplois"},
    {"Help", "Apropos", u"A propos"},
};

namespace
{
template <typename F>
void Pour_Chaque(F travail)
{
    for (const BoutonBarre& b : boutons_barre)
        travail(QString::fromUtf8(b.nom), b.reserve);
    for (const EntreeMenu& e : entrees_menu)
        travail(QString::fromUtf8(e.nom), e.reserve);
}
}

void EtatBarre::Noter(QSet<QString>& noms, const QString& nom, bool present)
{
    if (present)
        noms.insert(nom);
    else
        noms.remove(nom);
}

void EtatBarre::Masquer(bool quoi)
{
    Pour_Chaque([&](const QString& nom, unsigned reserve) {
        if (reserve & Editeurs)
            Noter(inactifs, nom, !quoi);
    });
    Noter(caches, "Image1", !quoi);
}

void EtatBarre::Masquer2(bool quoi)
{
    Pour_Chaque([&](const QString& nom, unsigned reserve) {
        if (reserve & (Superieur | Scolaire))
            Noter(caches, nom, reserve & Superieur ? !quoi : quoi);
    });
}

void EtatBarre::Suivre(const Contexte& contexte)
{
    verrouillee = contexte.Connexion_Due() || !contexte.base.Ouverte();
    Masquer(contexte.Locale);
    Pour_Chaque([&](const QString& nom, unsigned reserve) {
        if (reserve & Local)
            Noter(caches, nom, !contexte.Installation_Locale);
        if (reserve & Personnel && contexte.utilisateur.Priviligie())
            Noter(inactifs, nom, false);
    });
}

bool EtatBarre::Active(const QString& nom) const
{
    static const QSet<QString> sans_connexion = {"Open", "Exit", "NomBase", "KiFlaXP11", "Emplois_Hlp", "Apropos"};
    return verrouillee ? sans_connexion.contains(nom) : !inactifs.contains(nom);
}

PositionBarre PositionBarre::Calculer(const std::vector<int>& largeurs, int ecart, int place, int fleche, bool fin)
{
    const int nombre = int(largeurs.size());
    int total = -ecart;
    for (int largeur : largeurs)
        total += largeur + ecart;
    if (total <= place)
        return {0, nombre - 1, false};
    int libre = place - fleche, montres = 0;
    while (montres < nombre) {
        const int largeur = largeurs[size_t(fin ? nombre - 1 - montres : montres)];
        if (largeur > libre)
            break;
        libre -= largeur + ecart;
        ++montres;
    }
    return fin ? PositionBarre{nombre - montres, nombre - 1, true} : PositionBarre{0, montres - 1, true};
}
