#pragma once

#include "common/sessions/Temps.h"
#include "platform/Reglages.h"

#include <array>

// The settings that programs share: key, type and value when nothing is stored, one line each. Those of one program stand with it.
// What decides on money, on exams or on what stands above a signature is the school's: `de_l_ecole`.
namespace Cles
{
using Texte = Cle<const char16_t*>;

// Which database, which language
inline constexpr Texte Base{u"Base", u"MonBrox"};
inline constexpr Texte Path{u"Path", u""};
inline constexpr Cle<bool> Mysql{u"Mysql", false};         // programs that can work on a MariaDB server do so
inline constexpr Texte Base_Sql{u"Base_Sql", u"SaBrox"};   // app_data/SaBrox.php tells which one
inline constexpr Texte LangueBase{u"LangueBase", u""};
inline constexpr Texte Langue{u"Langue", u"French"};
inline constexpr Cle<bool> Setup{u"Setup", false};   // the data source of the timetable file was defined once
inline constexpr Cle<bool> ODBC_Sys{u"ODBC_Sys", false};

// Who logged in last
inline constexpr Texte User{u"User", u""};
inline constexpr Texte Domaine{u"Domaine", u""};

// What the menus of the main window choose
inline constexpr Cle<bool> ModeU{u"ModeU", true};              // table editors show one record at a time
inline constexpr Cle<bool> Horizontal{u"Horizontal", false};   // the week grid runs from left to right
inline constexpr Cle<bool> SKin{u"SKin", false};
inline constexpr Cle<bool> ConCordance{u"ConCordance", false};     // skins follow the style
inline constexpr Cle<bool> ConCordanceC{u"ConCordanceC", false};   // a session has the colour of its subject
inline constexpr Texte Styles{u"Styles", u"Default"};
inline constexpr Texte Palette{u"Palette", u""};              // path of the palette file
inline constexpr Cle<int> Type_Fichier{u"Type_Fichier", 8};   // 0 PDF, 1 PNG … 8 as the printer likes

// Where the window with a teacher's week was left, in twips
inline constexpr Cle<int> xFen{u"xFen", 0};
inline constexpr Cle<int> yFen{u"yFen", 0};

// Text colours of the cells: subject, teacher, room. -1: as the style has them.
inline constexpr std::array<Cle<int>, 3> Couleurs_Texte = {{{u"CouleurM", -1}, {u"CouleurE", -1}, {u"CouleurS", -1}}};

// The institution, while its record does not tell
inline constexpr Cle<int> Seance_Typique{u"Seance_Typique", 90};
inline constexpr Texte Seance_AM{u"Seance_AM", u"14h00"};
inline constexpr Cle<int> FirstDay{u"FirstDay", 0};
inline constexpr Cle<int> Nbr_Semaines{u"Nbr_Semaines", 14, de_l_ecole};
inline constexpr Texte Taux_G{u"Taux_G", u"10", de_l_ecole};   // percent, with decimals: Nombres::Valeur
inline constexpr Texte Taux_PM{u"Taux_PM", u"20", de_l_ecole};
inline constexpr Cle<bool> Office2007{u"Office2007", true};
inline constexpr Texte Nationalite{u"Nationalité", u"Nationale"};   // of students from here

// What the lists of the session entry dialog are narrowed to
inline constexpr char16_t Choix[] = u"Choix";
inline constexpr Cle<bool> Selection_Enseignant{u"Selection_Enseignant", false, Choix};
inline constexpr Texte Select_Ens_Dep{u"Select_Ens_Dep", u"", Choix};
inline constexpr Texte Select_Ens_Grd{u"Select_Ens_Grd", u"", Choix};
inline constexpr Texte Select_Ens_Natu{u"Select_Ens_Natu", u"", Choix};
inline constexpr Cle<bool> Selection_Matiere{u"Selection_Matiere", false, Choix};
inline constexpr Texte Select_Mat_Dep{u"Select_Mat_Dep", u"", Choix};
inline constexpr Texte Select_Mat_Cla{u"Select_Mat_Cla", u"", Choix};
inline constexpr Texte Select_Mat_Per{u"Select_Mat_Per", u"", Choix};
inline constexpr Texte Select_Mat_Pan{u"Select_Mat_Pan", u"", Choix};
inline constexpr Cle<int> Select_Mat_Dido{u"Select_Mat_Dido", 0, Choix};   // 1: from the study plan
inline constexpr Cle<bool> Selection_Salle{u"Selection_Salle", false, Choix};
inline constexpr Texte Select_Salle_Cap{u"Select_Salle_Cap", u"", Choix};
inline constexpr Texte Select_Salle_Nat{u"Select_Salle_Nat", u"", Choix};
inline constexpr Texte Select_Salle_Zone{u"Select_Salle_Zone", u"", Choix};

// How loads are computed and shown
inline constexpr Cle<int> Methode{u"Methode", 1};
inline constexpr Cle<int> MethodeH{u"MethodeH", 1};
inline constexpr Cle<bool> TPVisible{u"TPVisible", true};
inline constexpr Cle<bool> CVisible{u"CVisible", true};

// When the loads that `Charges` has of the last day were computed, "2026-10-05 11:24", or from when to when: each row tells its day alone
inline constexpr Texte Heure_Charges{u"Heure_Charges", u"", de_l_ecole};

// What the timetable window shows. Boxes are stored as 0 and 1.
inline constexpr Cle<int> Tranche{u"Tranche", 1};             // number of the semester shown last
inline constexpr Cle<int> Mode{u"Mode", 0};                   // the midday gap takes the room of 15 minutes
inline constexpr Cle<int> Taille_Fonte{u"Taille_Fonte", 0};   // 1 small, 2 smallest, else points; 0 is 8
inline constexpr Cle<bool> Refus{u"Refus", true};             // marks of a teacher: refusals, else wishes
inline constexpr Cle<bool> Serre{u"Serré", false};            // neighbouring sessions touch
inline constexpr Texte Color_Themes{u"Color_Themes", u"Default"};
inline constexpr Cle<int> Montrer_Vide{u"Montrer_Vide", 1};
inline constexpr Cle<int> Montrer_Heure{u"Montrer_Heure", 0};
inline constexpr Cle<int> Montrer_Type{u"Montrer_Type", 1};
inline constexpr Cle<int> Montrer_Groupe{u"Montrer_Groupe", 1};   // classes are shown by their category
inline constexpr Cle<int> Commun_Visible{u"Commun_Visible", 1};
inline constexpr Cle<int> Imprimante_NB{u"Imprimante_NB", 0};
inline constexpr Cle<int> Imprimante_ATYPE{u"Imprimante_ATYPE", 1};   // faces take the colour of the type
inline constexpr Cle<int> Grille_Visible{u"Grille_Visible", 1};
inline constexpr Cle<int> Style_Grille{u"Style_Grille", 1};   // 0 to 9
inline constexpr Cle<int> GrilleH{u"GrilleH", 180 * 65536};   // colours: red + 256 green + 65536 blue
inline constexpr Cle<int> GrilleM{u"GrilleM", 180 * 256};
inline constexpr Cle<int> GrilleV{u"GrilleV", 125 * 65793};
inline constexpr Texte Style_Fonte{u"Style_Fonte", u"Tahoma"};
inline constexpr Cle<bool> Renforce{u"Renforcé", false};   // hour labels are bold
inline constexpr Cle<bool> Afficher_Monsieur{u"Afficher_Monsieur", false};
inline constexpr Cle<bool> Visibilite_Dates{u"Visibilite_Dates", true};
inline constexpr Cle<bool> Rectangle_Transp{u"Rectangle_Transp", true};

// Printed timetables
inline constexpr Cle<int> WPrinter{u"WPrinter", 1};        // line width
inline constexpr Cle<bool> WBordure{u"WBordure", false};   // framed background

inline constexpr Texte Ministere{u"Ministere", u"Ministère de l'Enseignement Supérieur et de la Recherche Scientifique", de_l_ecole};
inline constexpr Texte Ministere_Ar{u"Ministere_Ar", u"وزارة التعليم العالي و البحث العلمي", de_l_ecole};

// What the session statement of a teacher counts: recorded presences, recorded absences of whole sessions
inline constexpr Cle<bool> Presence_Reelle{u"Présence_Réelle", true, de_l_ecole};
inline constexpr Cle<bool> Absence_Globale_Reelle{u"Absence_Globale_Réelle", true, de_l_ecole};

// Mail. The password is read with Lire_Secret, and written with Garder_Mot_De_Passe (common/output/Envoi.h).
inline constexpr Texte Mail_From{u"Mail_From", u"emplois@localhost", de_l_ecole};
inline constexpr Texte Mail_Smtp{u"Mail_Smtp", u"localhost", de_l_ecole};
inline constexpr Texte Mail_Port{u"Mail_Port", u"465", de_l_ecole};
inline constexpr Texte Mail_Pw{u"Mail_Pw", u""};
inline constexpr Texte Mail_Pw_Pour{u"Mail_Pw_Pour", u""};   // the account and the server that it is for; "" after an earlier version
inline constexpr Texte Mail_Proxxy{u"Mail_Proxxy", u"", de_l_ecole};
inline constexpr Texte Mail_Cc{u"Mail_Cc", u"", de_l_ecole};

// Data folders, for the programs that read or write there
inline constexpr Texte Chemin7{u"Chemin7", u""};
inline constexpr Texte Chemin77{u"Chemin77", u""};
inline constexpr Texte Chemin11{u"Chemin11", u""};
inline constexpr Texte Chemin12{u"Chemin12", u""};

// Captions that the institution words itself, in each language of the interface: Cles::Titre(Cles::Directeur, langue).
enum Legende { Secretaire, Directeur, Signature, Annee_Univ, Direc_Etudes, Chef_Departement };

constexpr Texte Titre(Legende legende, ::Langue langue)
{
    constexpr ParLangue<Texte> titres[] = {
        {{u"Secrétaire", u"Secrétaire Général"}, {u"Secrétaire_Ar", u"الكاتب العام"}, {u"Secrétaire_En", u"General Secretary"}},
        {{u"Directeur", u"le Directeur"}, {u"Directeur_Ar", u"المدير"}, {u"Directeur_En", u"Director"}},
        {{u"Signature", u"Enseignant"}, {u"Signature_Ar", u"المدرس"}, {u"Signature_En", u"Teacher"}},
        {{u"Année_Univ", u"Année Universitaire"}, {u"Année_Univ_Ar", u"السنة الجامعية"}, {u"Année_Univ_En", u"Academic year"}},
        {{u"Direc_Etudes", u"Direction des Etudes"}, {u"Direc_Etudes_Ar", u"إدارة الدراسات"},
            {u"Direc_Etudes_En", u"Directorate of studies"}},
        {{u"Chef_Département", u"Chef du Département"}, {u"Chef_Département_Ar", u"رئيس القسم"},
            {u"Chef_Département_En", u"Head of Department"}},
    };
    Texte titre = titres[legende][langue];
    titre.section = de_l_ecole;
    return titre;
}
}
