#include "timetable/attendance/PresencesTenues.h"

#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "common/school/Repertoire.h"
#include "common/school/SeancePointee.h"
#include "common/sessions/SeancesDonnees.h"
#include "platform/Traduction.h"

namespace
{
// The dates of a session, whole weeks at both ends of the semester. Presences are found by their date: there are thousands.
QVariantList Dates_De(const std::vector<Calendrier::Tranche>& tranches, const Ecriture::Cle& cle, int premier_jour)
{
    QVariantList dates;
    const auto sienne = std::ranges::find(tranches, cle.tranche, &Calendrier::Tranche::Ident);
    if (sienne != tranches.end() && sienne->Debut.isValid())
        for (QDate jour = Calendrier::Date_Du_Jour(sienne->Debut.addDays(-6), cle.position.jour); jour <= sienne->Fin.addDays(6);
             jour = jour.addDays(7))
            if (Calendrier::Periode_De(tranches, jour, premier_jour, cle.tranche) == cle.tranche)
                dates << jour;
    return dates;
}

// It stands in another place now: what took its old place is another session, not this one with another type or length.
bool Est_Deplacee(const Semaine& semaine, const Ecriture::Cle& cle, const Seine& avant)
{
    return std::ranges::any_of(semaine.a_ecrire, [&](const auto& autre) {
        const auto& [place, ecriture] = autre;
        if (place.table != cle.table || place.position == cle.position || !ecriture.seine || !Base::Egaux(place.classe, cle.classe))
            return false;
        Seine arrivee = *ecriture.seine;
        arrivee.Set_Seine(Seine::Debut, avant[Seine::Debut]);
        return arrivee == avant;
    });
}
}

PresencesTenues::PresencesTenues(const Contexte& contexte, const Semaine& semaine)
{
    std::vector<Calendrier::Tranche> tranches;
    const auto noter = [&](const Ecriture::Cle& cle, const Seine& avant, const Seine& apres, int bloc) {
        const std::optional<Creneau> ancien = avant.Horaire(), nouveau = apres.Horaire();
        const int type = Type_Du_Bloc(avant, bloc), nouveau_type = Type_Du_Bloc(apres, bloc);
        const QString matiere = avant.Matiere(bloc);
        if (!ancien || !nouveau || matiere.isEmpty() || !Base::Egaux(matiere, apres.Matiere(bloc))
            || (type == nouveau_type && ancien->duree == nouveau->duree))
            return;
        if (tranches.empty())
            tranches = Calendrier::Tranches(contexte.base);
        const QVariantList dates = Dates_De(tranches, cle, contexte.etablissement.Premier_Jour);
        if (dates.isEmpty())
            return;
        const QString sql = QStringLiteral("SELECT `Ident`, `Debut`, `Durée`, `Classe` FROM `Présence` WHERE `Jour` IN (%1) "
                                           "AND `Nom`=? AND `Seance`=? AND `Matière`=? AND `TypeS`=?")
                                .arg(QStringList(dates.size(), "?").join(", "));
        for (const QString& enseignant : avant.Lire_Bloc(bloc).enseignants) {
            if (enseignant.isEmpty() || !apres.Nomme_Enseignant(enseignant))
                continue;
            for (const Ligne& presence : contexte.base.Lire(sql, dates + QVariantList{enseignant, cle.position.Code(), matiere, type})) {
                const Repere notee = Repere::De(presence);   // in the other week, or before, he may have had another class there
                if (notee.horaire == ancien && (notee.classes.isEmpty() || notee.classes.contains(Base::Plier(cle.classe))))
                    suites.try_emplace(presence.Entier("Ident"), Suite{*nouveau, nouveau_type});
            }
        }
    };
    for (const auto& [cle, ecriture] : semaine.a_ecrire) {
        if (cle.table != Ecriture::Emplois || !ecriture.avant || !ecriture.seine || Est_Deplacee(semaine, cle, *ecriture.avant))
            continue;
        const size_t connues = suites.size();
        for (int bloc = 0; bloc < Seine::blocs; ++bloc)
            noter(cle, *ecriture.avant, *ecriture.seine, bloc);
        if (suites.size() > connues)   // the other classes of a common session share its presences
            seances << Traduit("%1 (présences : %2)")
                           .arg(Dire_Place(contexte, cle.classe, cle.position), QString::number(suites.size() - connues));
    }
}

void PresencesTenues::Suivre(Base& base) const
{
    for (const auto& [ident, suite] : suites)
        base.Ecrire("UPDATE `Présence` SET `Debut`=?, `Durée`=?, `TypeS`=? WHERE `Ident`=?",
            {Texte_Minutes(suite.horaire.debut), suite.horaire.duree, suite.type, ident});
}
