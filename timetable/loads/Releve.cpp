#include "timetable/loads/Releve.h"

#include "common/run/Cles.h"
#include "common/sessions/SeancesDonnees.h"
#include "platform/Traduction.h"
#include "timetable/loads/TextesCharge.h"

#include <algorithm>

namespace
{
QString Cle_De(const QDate& date, const QStringList& noms)
{
    return QString::number(date.toJulianDay()) + '\t' + Base::Plier(noms.join('\t'));
}

// The group that he has in a session: of this week, and else, when he was seen there, of the other. −1 for none.
int Bloc_De(const Seine& seine, const QString& enseignant, int semaine, bool vu)
{
    const int sien = Bloc_Donne(seine, enseignant, semaine);
    return sien < 0 && vu ? Bloc_Donne(seine, enseignant, 3 - semaine) : sien;
}

// Nothing for a row that tells no hours.
std::optional<SeanceTenue> Prevue(const DossierCharge& dossier, const Seine& seine, int bloc, const QDate& date)
{
    const std::optional<Creneau> horaire = seine.Horaire();
    if (!horaire)
        return {};
    const int type = bloc < Seine::premier_bloc_B ? seine.Numero_Type() : seine.Type_Semaine_B();
    return SeanceTenue{date, seine.Matiere(bloc), seine.Nom_Classe(), *horaire, dossier.bareme.Conversion(type)};
}
}

QString SeanceTenue::Texte_Marque() const
{
    constexpr const char* textes[] = {"", "Absent", "Absence Col.", "Absence Col.R", "Rattrapage", "Absence Col. Rt."};
    return QString::fromUtf8(textes[marque]);
}

QStringList Lignes_Releve(const Releve& releve, const Contexte& contexte)
{
    const Textes& textes = contexte.textes;
    QStringList titres;
    for (const char* titre : {"Date", "Matière", "Classe", "H. Début", "H. Fin", "Nbre H.", "C", "TD", "TP"})
        titres << Traduit(titre);
    QStringList lignes{titres.join('\t'), QString()};
    // These lines become a workbook, by French rules.
    const auto nombre = [](double valeur) { return Texte_Nombre(valeur, Langue::Francais); };
    for (const SeanceTenue& s : releve)
        lignes << QStringList{Calendrier::Date_Longue(s.date, textes.langue), s.Matiere(contexte.noms), s.Classe(contexte.noms),
            Texte_Minutes(s.horaire.debut), Texte_Minutes(s.horaire.fin()), nombre(s.Heures()), nombre(s.conversion.C),
            nombre(s.conversion.TD), nombre(s.conversion.TP), Traduit(s.Texte_Marque())}
                      .join('\t');
    return lignes;
}

Releves::Releves(const Contexte& contexte, const Intervalle& intervalle, int tranche)
    : intervalle(intervalle), Presence_Reelle(contexte.reglages.Lire(Cles::Presence_Reelle)),
      Absence_Globale_Reelle(contexte.reglages.Lire(Cles::Absence_Globale_Reelle))
{
    Lire_Jours(contexte, tranche);
    Lire_Pointages(contexte.base);
    Lire_Classes_Absentes(contexte.base);
    Lire_Rattrapages(contexte.base);
}

void Releves::Lire_Jours(const Contexte& contexte, int tranche)
{
    QSet<QString> conges;
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Jour` FROM `Conges` WHERE `Nom` <> '' AND `Nom` <> 'Non'"))
        conges << ligne.Texte("Jour");
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
    const int premier_jour = contexte.etablissement.Premier_Jour;
    for (QDate date = intervalle.debut; date <= intervalle.fin; date = date.addDays(1)) {
        const auto periode = std::ranges::find(tranches, Calendrier::Periode_De(tranches, date, premier_jour), &Calendrier::Tranche::Ident);
        if (periode == tranches.end() || conges.contains(date.toString("dd/MM"))
            || (tranche != Charge::Annee && !Calendrier::Compte_Dans(tranches, tranche, date, premier_jour)))
            continue;
        const int numero = Calendrier::Numero_Semaine(date, periode->Debut, premier_jour);
        jours.push_back({date, periode->Ident, numero % 2 == 0 ? 2 : 1});
    }
}

void Releves::Lire_Pointages(const Base& base)
{
    const auto lire = [&](const QString& selection) {
        return base.Lire(selection + " WHERE `Jour` BETWEEN ? AND ?", {intervalle.debut, intervalle.fin});
    };
    for (const Ligne& l : lire("SELECT `Jour`, `Seance`, `Nom` FROM `Présence`"))
        presences << Cle_De(l.Date("Jour"), {l.Texte("Seance"), l.Texte("Nom")});
    for (const Ligne& l : lire("SELECT `Jour`, `Seance`, `Nom`, `Apres`, `Avant` FROM `Retard`"))
        if (const QString cle = Cle_De(l.Date("Jour"), {l.Texte("Seance"), l.Texte("Nom")}); !retards.contains(cle))
            retards.insert(cle, {l.Entier("Apres"), l.Entier("Avant")});
    for (const Ligne& l : lire("SELECT `Jour`, `Seance`, `Salle`, `Enseignant1`, `Enseignant2`, `Enseignant3` FROM `AbsenceG`"))
        for (const char* colonne : {"Enseignant1", "Enseignant2", "Enseignant3"})
            non_tenues << Cle_De(l.Date("Jour"), {l.Texte("Seance"), l.Texte("Salle"), l.Texte(colonne)});
    const QString sql = "SELECT " + ColonnesSeance::Liste() + ", `DateX` FROM `Abscence` WHERE `DateX` BETWEEN ? AND ?";
    for (const Ligne& l : base.Lire(sql, {intervalle.debut, intervalle.fin}))
        for (const QString& enseignant : ColonnesSeance::Lire(l).Enseignants())
            absences << Cle_De(l.Date("DateX"), {l.Texte("Seance"), enseignant});
}

void Releves::Lire_Classes_Absentes(const Base& base)
{
    QHash<QString, int> effectifs;
    for (const Ligne& l : base.Lire("SELECT `Classe`, COUNT(*) AS `Nombre` FROM `Etudiant` GROUP BY `Classe`"))
        effectifs.insert(Base::Plier(l.Texte("Classe")), l.Entier("Nombre"));
    // A class that has not come stands there under its own name.
    for (const Ligne& l :
        base.Lire("SELECT `Classe`, `Jour`, `HeureD`, COUNT(*) AS `Nombre`, SUM(`Nom`=`Classe`) AS `Entiere` FROM `Etud_Abs` "
                  "WHERE `Jour` BETWEEN ? AND ? GROUP BY `Classe`, `Jour`, `HeureD`",
            {intervalle.debut, intervalle.fin}))
        if (l.Entier("Entiere") > 0 || l.Entier("Nombre") == effectifs.value(Base::Plier(l.Texte("Classe"))))
            classes_absentes << Cle_De(l.Date("Jour"), {l.Texte("Classe"), Heure_Texte(l.Texte("HeureD"))});
}

void Releves::Lire_Rattrapages(const Base& base)
{
    const QString selection = "SELECT " + ColonnesSeance::Liste() + ", `DateX` FROM `Ratrap` WHERE `DateX` BETWEEN ? AND ? ORDER BY rowid";
    for (const Ligne& l : base.Lire(selection, {intervalle.debut, intervalle.fin})) {
        Rattrapage rattrapage{l.Date("DateX"), {l.Entier("Tranche"), Position::De_Code(l.Texte("Seance")), ColonnesSeance::Lire(l)}};
        rattrapage.seance.seine.Poser_Classe(l.Texte("Classe"));
        remplacees << Cle_De(rattrapage.date, {l.Texte("Seance"), l.Texte("Classe")});
        for (const QString& enseignant : rattrapage.seance.seine.Enseignants())
            rattrapages[Base::Plier(enseignant)].push_back(rattrapage);
    }
    for (std::vector<Rattrapage>& siens : rattrapages)
        std::ranges::stable_sort(
            siens, {}, [](const Rattrapage& r) { return std::pair(r.date, r.seance.seine.Horaire().value_or(Creneau()).debut); });
}

bool Releves::Absence_Collective(const Seine& seine, const QDate& date) const
{
    return classes_absentes.contains(Cle_De(date, {seine.Nom_Classe(), Heure_Texte(seine[Seine::Debut])}));
}

// `commune`: one session, stored for each of its classes.
std::optional<SeanceTenue> Releves::Tenue(const DossierCharge& dossier, const Seances& commune, const Jour& jour) const
{
    const QString code = commune[0]->position.Code(), sienne = Cle_De(jour.date, {code, dossier.nom});
    const bool present = presences.contains(sienne), absent = !present && absences.contains(sienne);
    if (Presence_Reelle && !present && !absent)
        return {};
    std::optional<SeanceTenue> tenue;
    bool non_tenue = false, sans_classe = true;
    for (const DossierCharge::Seance* seance : commune) {
        const Seine& seine = seance->seine;
        const int bloc = Bloc_De(seine, dossier.nom, jour.semaine, present || absent);
        if (bloc < 0 || remplacees.contains(Cle_De(jour.date, {code, seine.Nom_Classe()})))
            continue;
        if (!tenue)
            tenue = Prevue(dossier, seine, bloc, jour.date);
        non_tenue |= non_tenues.contains(Cle_De(jour.date, {code, seine.Salle(bloc), dossier.nom}));
        sans_classe &= Absence_Collective(seine, jour.date);
    }
    if (!tenue)
        return {};
    const Retard retard = retards.value(sienne);
    tenue->horaire = {tenue->horaire.debut + retard.apres, std::max(0, tenue->horaire.duree - retard.apres - retard.avant)};
    if (absent)
        tenue->marque = SeanceTenue::Absent;
    else if (Absence_Globale_Reelle ? non_tenue : sans_classe)
        tenue->marque = Absence_Globale_Reelle ? SeanceTenue::Non_Tenue : SeanceTenue::Classe_Absente;
    return tenue;
}

void Releves::Detailler_Charge(Releve& releve, const DossierCharge& dossier) const
{
    // The sessions of a weekday of a period, each with those that are stored for its other classes.
    std::map<std::pair<int, int>, std::vector<Seances>> semaine;
    for (const DossierCharge::Seance& seance : dossier.seances) {
        std::vector<Seances>& du_jour = semaine[{seance.tranche, seance.position.jour}];
        const auto commune = std::ranges::find_if(du_jour, [&](const Seances& autre) {
            return autre[0]->position == seance.position && autre[0]->seine[Seine::Debut] == seance.seine[Seine::Debut];
        });
        commune == du_jour.end() ? du_jour.push_back({&seance}) : commune->push_back(&seance);
    }
    for (const Jour& jour : jours)
        if (const auto du_jour = semaine.find({jour.periode, jour.date.dayOfWeek()}); du_jour != semaine.end())
            for (const Seances& commune : du_jour->second)
                if (const std::optional<SeanceTenue> tenue = Tenue(dossier, commune, jour))
                    releve.push_back(*tenue);
}

void Releves::Detailler_Rattrapages(Releve& releve, const DossierCharge& dossier) const
{
    std::pair<QDate, int> precedent;   // a common one is stored for each of its classes
    for (const auto& [date, seance] : rattrapages.value(Base::Plier(dossier.nom))) {
        const int bloc = std::max(0, Bloc_De(seance.seine, dossier.nom, 1, true));
        std::optional<SeanceTenue> tenue = Prevue(dossier, seance.seine, bloc, date);
        if (!tenue)
            continue;
        const bool sans_classe = Absence_Collective(seance.seine, date);
        const std::pair moment(date, tenue->horaire.debut);
        if (std::exchange(precedent, moment) == moment) {
            if (releve.back().marque == SeanceTenue::Rattrapage_Sans_Classe && !sans_classe)
                releve.back().marque = SeanceTenue::Rattrapage;
            continue;
        }
        tenue->marque = absences.contains(Cle_De(date, {seance.position.Code(), dossier.nom})) ? SeanceTenue::Absent
            : sans_classe                                                                      ? SeanceTenue::Rattrapage_Sans_Classe
                                                                                               : SeanceTenue::Rattrapage;
        releve.push_back(*tenue);
    }
}

Releve Releves::Etablir(const DossierCharge& dossier) const
{
    Releve releve;
    Detailler_Charge(releve, dossier);
    Detailler_Rattrapages(releve, dossier);
    return releve;
}
