#include "timetable/printing/TextesPage.h"

#include "common/run/Cles.h"
#include "common/school/LegendesFiche.h"
#include "common/school/Titres.h"
#include "common/sessions/Semestre.h"
#include "platform/Traduction.h"

#include <set>

namespace
{
QString Joindre(QStringList parties, const QString& lien)
{
    parties.removeIf([](const QString& partie) { return partie.trimmed().isEmpty(); });
    return parties.join(lien);
}

QString Periode(const Textes& textes, const EmploiMontre& emploi)
{
    const std::map<int, double> semestres = Calendrier::Semestres(emploi.Tranches());
    const size_t nombre = semestres.size();
    // The number of a part of a semester would be taken for that of a whole one.
    const bool coupes = std::ranges::any_of(semestres, [](const auto& semestre) { return semestre.second != 1; });
    if (!emploi.Tranches().empty() && (coupes || emploi.Tranche().Est_Ramadan()))
        return emploi.Tranche().Nom_Montre(textes.langue);
    return nombre <= 1 ? QString() : Traduit("%1 : %2").arg(Traduit(nombre == 3 ? "Trimestre" : "Semestre")).arg(emploi.vue.tranche);
}

QString Unites_Charge(bool arabe, bool TP_Visible)
{
    if (arabe)
        return TP_Visible ? QStringLiteral(" ات / ام/ د ") : QStringLiteral(" ام/ د");
    return Oter_Groupe(" C / TD / TP ", TP_Visible);
}

void Lire_Charge(
    TextesPage& page, const Contexte& contexte, const LegendesFiche& legende, const EmploiMontre& emploi, const ChargeImprimee& charge)
{
    const auto periode
        = [&](int numero, const QString& defaut) { return Nom_Periode_Chargee(emploi, numero, contexte.textes.langue, defaut); };
    const bool TP_Visible = contexte.reglages.Lire(Cles::TPVisible);
    const QString unites = Unites_Charge(contexte.textes.Mode_Arabe(), TP_Visible);
    // Hours run from left to right in every language.
    const auto heures = [&](const QString& texte) { return QChar(0x202D) + Oter_Groupe(texte, TP_Visible).trimmed() + QChar(0x202C); };
    if (contexte.reglages.Lire(Cles::CVisible)) {
        page.charge = {legende("CTxt1(1)", "Charge Due"), heures(charge.Due), legende("CTxt1(3)", "Charge effectuée") + unites,
            periode(1, legende("CTxt1(4)", "Semestre 1")), periode(2, legende("CTxt1(5)", "Semestre 2")), heures(charge.Semestre1),
            heures(charge.Semestre2), legende("CTxt1(8)", "Charge An. Effectuée"), heures(charge.Annuelle),
            legende("CTxt1(10)", "Charge An. Suppl."), heures(charge.Annuelle_Supplementaire)};
        if (!charge.note.isEmpty())
            page.legende << charge.note;
    }
    if (charge.Pedagogique.isEmpty() || charge.Pedagogique == "0")
        return;
    const QString titre
        = Traduit(charge.Toute_Annee ? "Charge Pédagogique Supplémentaire Annuelle" : "Charge Pédagogique Supplémentaire Semestrielle");
    page.charge_pedagogique = Traduit("%1 : %2").arg((titre + unites).simplified(), heures(charge.Pedagogique));
}

// Only of what the page shows.
void Lire_Legende(TextesPage& page, const EmploiMontre& emploi, const MiseEnPage& mise)
{
    const AffichageSeance& affichage = mise.seances;
    for (const auto& [icone, sens] : {std::pair{Icone::Refus, "Place refusée"}, {Icone::Souhait, "Place souhaitée"},
             {Icone::Journee_Ped, "Journée pédagogique"}, {Icone::Absence, "Enseignant absent"}})
        if (mise.Marques
            && std::ranges::any_of(emploi.semaine.icones, [icone](const auto& jour) { return std::ranges::count(jour, icone); }))
            page.signes.emplace_back(icone, Traduit(sens));
    std::set<int> types;
    bool commune = false, semaines = false, groupes = false, en_rang = false, rattrapage = false, non_tenue = false;
    for (const auto& jour : emploi.semaine.cellules) {
        for (const Cellule& cellule : jour) {
            non_tenue |= cellule.Absence_Globale;
            if (cellule.Vide())
                continue;
            const Seine& seine = cellule.seine;
            const FormeSemaine& forme = seine.Forme();
            commune |= affichage.Commune && seine.Est_Commune();
            const bool fusionnee_en_rang = forme.code == CodeSemaine::Fusionnee && emploi.grille.Mode_Horizontal;
            semaines |= forme.parties[0].semaine != 0 || cellule.Alternee;
            groupes |= forme.parties[0].groupe != 0 && !fusionnee_en_rang;
            en_rang |= fusionnee_en_rang;
            rattrapage |= cellule.RattrapageL;
            types.insert({cellule.XType, forme.parties[0].semaine != 0 ? seine.Type_Semaine_B() : 0, seine.Numero_Type_Debut()});
        }
    }
    if (non_tenue)
        page.signes.emplace_back(Icone::Non_Tenue, Traduit("Non tenue"));
    if (commune)
        page.signes.emplace_back(Icone::Aucune, Traduit("Séance commune"));
    for (const int type : types)
        if (affichage.Type && !affichage.types[type].nom.isEmpty() && !affichage.types[type].libelle.isEmpty()
            && affichage.types[type].nom != affichage.types[type].libelle)
            page.legende << Traduit("%1 : %2").arg(affichage.types[type].nom, affichage.types[type].libelle);
    if (semaines)
        page.legende << Traduit("A, B : une semaine sur deux");
    if (groupes)
        page.legende << Traduit("Groupes de haut en bas");
    if (en_rang)
        page.legende << Traduit("A sur B : groupes de gauche à droite");
    if (rattrapage)
        page.legende << Traduit("R : rattrapage, Ds : devoir surveillé");
}
}

QString Nom_Periode_Chargee(const EmploiMontre& emploi, int numero, Langue langue, const QString& defaut)
{
    const auto periode = std::ranges::find(emploi.Tranches(), numero, &Calendrier::Tranche::Ident);
    const bool nommee = periode != emploi.Tranches().end() && Calendrier::Semestres(emploi.Tranches()).size() > 2;
    return nommee ? periode->Nom_Montre(langue) : defaut;
}

TextesPage Lire_Textes_Page(const Contexte& contexte, const Entete& entete, const EmploiMontre& emploi, const MiseEnPage& mise,
    const std::optional<ChargeImprimee>& charge, const QDateTime& maintenant)
{
    const Textes& textes = contexte.textes;
    const Vue& vue = emploi.vue;
    const Libelles& libelles = emploi.vues.libelles;
    const LegendesFiche legende(contexte, "Emploi2");   // the page says what the window says
    const Titres titres = Titres::Lire(contexte, libelles, vue);
    const auto nommer
        = [&](const QString& departement) { return departement.isEmpty() ? QString() : Traduit("Département:") + ' ' + departement; };
    const auto dater = [&](const QDate& date) { return ' ' + Date_Imprimee(date, textes.langue) + date.toString(" yyyy"); };
    const QString de_la_classe = vue.genre == Vue::Classe ? nommer(libelles.Obtenir_Departement(vue.nom.trimmed(), "Classe")) : QString();

    TextesPage page;
    page.langue = textes.langue;
    page.institution = {Joindre({entete.Ministere, entete.Universite}, " / "), entete.Etablissement,
        Joindre({entete.Direction_Etudes, de_la_classe}, " - ")};
    page.logo = entete.logo;
    page.annee = entete.Annee;
    page.periode = Periode(textes, emploi);
    if (vue.Mode_Rattrapage && !vue.Mode_Examen())   // which half of a session is held
        page.periode = Joindre({page.periode, Traduit("Semaine") + ' ' + emploi.Texte_Semaine()}, " - ");
    if (mise.Dates_Visibles)
        page.imprime_le = Date_Impression(maintenant, textes.langue);
    if (mise.Dates_Visibles && emploi.Debut_Validite.isValid())
        page.validite
            = {legende("Label7", "valable du :") + dater(emploi.Debut_Validite), legende("Label9", "au :") + dater(emploi.Fin_Validite)};
    if (mise.departement)
        page.departement = vue.genre == Vue::Classe ? de_la_classe : nommer(libelles.Nom_Departement(*mise.departement));
    page.annonce = titres.Annonce.isEmpty() ? legende("Label2", "Emploi du Temps de:") : titres.Annonce;
    page.titre = mise.titre.isEmpty() ? titres.Titre : mise.titre;
    page.detail = titres.Detail;
    page.message = mise.message.trimmed();
    page.notice = Joindre({entete.Etablissement, titres.Titre}, " · ");
    if (vue.Mode_Examen())
        page.legende << Legende_Examens(vue);
    else
        Lire_Legende(page, emploi, mise);
    if (vue.genre != Vue::Enseignant)
        return page;

    page.signatures = Signatures_Enseignant(contexte);
    if (charge)
        Lire_Charge(page, contexte, legende, emploi, *charge);
    return page;
}

Page Imprimer_Emploi(const Contexte& contexte, const Entete& entete, const EmploiMontre& emploi, const MiseEnPage& mise,
    const std::optional<ChargeImprimee>& charge)
{
    MiseEnPage de_la_vue = mise;
    de_la_vue.seances.vue = emploi.vue;
    const TextesPage textes = Lire_Textes_Page(contexte, entete, emploi, mise, charge);
    return Imprimer_Emploi(textes, emploi.grille, emploi.semaine, de_la_vue, &emploi.vues.libelles);
}
