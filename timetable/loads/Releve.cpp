#include "timetable/loads/Releve.h"

#include "timetable/loads/TextesCharge.h"

#include <algorithm>

namespace
{
QString Cle_De(const QDate& date, const QStringList& noms)
{
    return QString::number(date.toJulianDay()) + '\t' + Base::Plier(noms.join('\t'));
}

// A semester that starts on a Sunday has its first week the day after.
QDate Lundi(const QDate& debut)
{
    return debut.addDays(1 - debut.dayOfWeek() % 7);
}

QString Salle_De(const Seine& seine, const QString& enseignant)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (seine.Enseignant_Du_Bloc(bloc, enseignant))
            return seine.Salle(bloc);
    return {};
}

// Nothing for a row that tells no hours.
std::optional<SeanceTenue> Prevue(const DossierCharge& dossier, const Seine& seine, const QDate& date)
{
    const std::optional<Creneau> horaire = seine.Horaire();
    if (!horaire)
        return {};
    return SeanceTenue{date, seine.Matiere(), seine.Nom_Classe(), *horaire, dossier.bareme.Conversion(seine.Numero_Type())};
}
}

QString SeanceTenue::Texte_Marque() const
{
    constexpr const char* textes[] = {"", "Absence Col.", "Absence Col.R", "Rattrapage", "Absence Col. Rt."};
    return QString::fromUtf8(textes[marque]);
}

QStringList Lignes_Releve(const Releve& releve, const Contexte& contexte)
{
    const Textes& textes = contexte.textes;
    QStringList titres;
    for (const char* titre : {"Date", "Matière", "Classe", "H. Debut", "H. Fin", "Nbre H.", "C", "TD", "TP"})
        titres << textes.Traduire_Mot(QString::fromUtf8(titre));
    QStringList lignes{titres.join('\t'), QString()};
    // These lines become a workbook, by French rules.
    const auto nombre = [](double valeur) { return Texte_Nombre(valeur, Langue::Francais); };
    for (const SeanceTenue& s : releve)
        lignes << QStringList{Calendrier::Date_Longue(s.date, textes.langue), s.Matiere(contexte.noms), s.Classe(contexte.noms),
            Texte_Minutes(s.horaire.debut), Texte_Minutes(s.horaire.fin()), nombre(s.Heures()), nombre(s.conversion.C),
            nombre(s.conversion.TD), nombre(s.conversion.TP), textes.Traduire_Mot(s.Texte_Marque())}
                      .join('\t');
    return lignes;
}

Releves::Releves(const Contexte& contexte, const Intervalle& intervalle, int tranche)
    : intervalle(intervalle), Presence_Reelle(contexte.reglages.Lire(Cles::Presence_Reelle)),
      Absence_Globale_Reelle(contexte.reglages.Lire(Cles::Absence_Globale_Reelle)), tranches(Calendrier::Tranches(contexte.base))
{
    std::erase_if(tranches, [&](const auto& t) { return (tranche != Charge::Annee && t.Ident != tranche) || !t.Debut.isValid(); });
    std::ranges::sort(tranches, {}, &Calendrier::Tranche::Ident);
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Jour` FROM `Conges` WHERE `Nom` <> '' AND `Nom` <> 'Non'"))
        conges << ligne.Texte("Jour");
    Lire_Pointages(contexte.base);
    Lire_Classes_Absentes(contexte.base);
    Lire_Rattrapages(contexte.base);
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
}

void Releves::Lire_Classes_Absentes(const Base& base)
{
    QHash<QString, int> effectifs;
    for (const Ligne& l : base.Lire("SELECT `Classe`, COUNT(*) AS `Nombre` FROM `Etudiant` GROUP BY `Classe`"))
        effectifs.insert(Base::Plier(l.Texte("Classe")), l.Entier("Nombre"));
    for (const Ligne& l : base.Lire("SELECT `Classe`, `Jour`, `HeureD`, COUNT(*) AS `Nombre` FROM `Etud_Abs` WHERE `Jour` BETWEEN ? AND ? "
                                    "GROUP BY `Classe`, `Jour`, `HeureD`",
             {intervalle.debut, intervalle.fin}))
        if (l.Entier("Nombre") == effectifs.value(Base::Plier(l.Texte("Classe"))))
            classes_absentes << Cle_De(l.Date("Jour"), {l.Texte("Classe"), Heure_Texte(l.Texte("HeureD"))});
}

void Releves::Lire_Rattrapages(const Base& base)
{
    const QString selection
        = "SELECT " + ColonnesSeance::Liste(base, "Ratrap") + ", `DateX` FROM `Ratrap` WHERE `DateX` BETWEEN ? AND ? ORDER BY rowid";
    for (const Ligne& l : base.Lire(selection, {intervalle.debut, intervalle.fin})) {
        Rattrapage rattrapage{l.Date("DateX"), {l.Entier("Tranche"), Position::De_Code(l.Texte("Seance")), ColonnesSeance::Lire(l)}};
        rattrapage.seance.seine.Poser_Classe(l.Texte("Classe"));
        for (const QString& enseignant : rattrapage.seance.seine.Enseignants())
            rattrapages[Base::Plier(enseignant)].push_back(rattrapage);
    }
    for (std::vector<Rattrapage>& siens : rattrapages)
        std::ranges::stable_sort(siens, {}, [](const Rattrapage& r) { return std::pair(r.date, r.seance.position); });
}

bool Releves::Absence_Collective(const Seine& seine, const QDate& date) const
{
    return classes_absentes.contains(Cle_De(date, {seine.Nom_Classe(), Heure_Texte(seine[Seine::Debut])}));
}

std::optional<SeanceTenue> Releves::Tenue(const DossierCharge& dossier, const DossierCharge::Seance& seance, const QDate& date) const
{
    const QString code = seance.position.Code(), sienne = Cle_De(date, {code, dossier.nom});
    if (date < intervalle.debut || date > intervalle.fin || conges.contains(date.toString("dd/MM"))
        || (Presence_Reelle && !presences.contains(sienne)))
        return {};
    std::optional<SeanceTenue> tenue = Prevue(dossier, seance.seine, date);
    if (!tenue)
        return {};
    const Retard retard = retards.value(sienne);
    tenue->horaire = {tenue->horaire.debut + retard.apres, std::max(0, tenue->horaire.duree - retard.apres - retard.avant)};
    if (Absence_Globale_Reelle && non_tenues.contains(Cle_De(date, {code, Salle_De(seance.seine, dossier.nom), dossier.nom})))
        tenue->marque = SeanceTenue::Non_Tenue;
    if (!Absence_Globale_Reelle && Absence_Collective(seance.seine, date))
        tenue->marque = SeanceTenue::Classe_Absente;
    return tenue;
}

// Whole weeks are walked, and a session of every other week stands in each of them.
void Releves::Detailler_Charge(Releve& releve, const DossierCharge& dossier, const Calendrier::Tranche& tranche) const
{
    if (tranche.Fin < intervalle.debut)
        return;
    for (QDate lundi = Lundi(tranche.Debut); lundi <= std::min(tranche.Fin, intervalle.fin); lundi = lundi.addDays(7)) {
        Position precedente;   // a common session is stored once for each class
        for (const DossierCharge::Seance& seance : dossier.seances)
            if (seance.tranche == tranche.Ident && seance.position.Valide()
                && std::exchange(precedente, seance.position) != seance.position)
                if (const std::optional<SeanceTenue> tenue = Tenue(dossier, seance, lundi.addDays(seance.position.jour - 1)))
                    releve.push_back(*tenue);
    }
}

void Releves::Detailler_Rattrapages(Releve& releve, const DossierCharge& dossier) const
{
    std::pair<QDate, Position> precedent;
    for (const auto& [date, seance] : rattrapages.value(Base::Plier(dossier.nom))) {
        const std::pair place(date, seance.position);
        std::optional<SeanceTenue> tenue = Prevue(dossier, seance.seine, date);
        if (std::exchange(precedent, place) == place || !tenue)
            continue;
        tenue->marque = Absence_Collective(seance.seine, date) ? SeanceTenue::Rattrapage_Sans_Classe : SeanceTenue::Rattrapage;
        releve.push_back(*tenue);
    }
}

Releve Releves::Etablir(const DossierCharge& dossier) const
{
    Releve releve;
    for (const Calendrier::Tranche& tranche : tranches)
        Detailler_Charge(releve, dossier, tranche);
    Detailler_Rattrapages(releve, dossier);
    return releve;
}
