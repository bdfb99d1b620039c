#include "common/school/Pointages.h"

#include "common/run/Cles.h"
#include "common/run/Contexte.h"
#include "common/school/Etablissement.h"
#include "common/school/JourTenu.h"
#include "common/sessions/Partage.h"
#include "common/sessions/SeancesDonnees.h"

#include <algorithm>
#include <map>
#include <ranges>

namespace
{
const QString classe_entiere = QStringLiteral(" FROM `Etud_Abs` WHERE `Classe`=? AND `Nom`=? AND `Jour`=? AND `HeureD`=?");

bool Sans_Seance(const Seine& seance)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (!seance.Matiere(bloc).trimmed().isEmpty())
            return false;
    return seance.Salles().isEmpty() && seance.Enseignants().isEmpty();
}

Seine Garder(Seine seance, const std::vector<int>& blocs)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (std::ranges::count(blocs, bloc) == 0)
            seance.Poser_Bloc(bloc, {});
    return seance;
}

// Whether two classes attend these groups of their sessions together. Two groups may share a gym, each with its own teacher.
bool Suivent_Ensemble(const Seine& seance, int bloc, const Seine& autre, int autre_bloc)
{
    const Seine::Bloc ici = seance.Lire_Bloc(bloc), la = autre.Lire_Bloc(autre_bloc);
    return (Partage::Meme_Enseignant(ici, la) || Partage::Sans_Enseignant(ici) || Partage::Sans_Enseignant(la))
        && Garder(autre, {autre_bloc}).Partage(Garder(seance, {bloc}));
}

QString Nom_Table(Pointages::Table table)
{
    return table == Pointages::AbsenceGlobale ? QStringLiteral("AbsenceGlobale") : QStringLiteral("Abscence");
}

QString Absence_De_Classe(Pointages::Table table)
{
    return QStringLiteral(" FROM %1 WHERE `Classe`=? AND `Seance`=? AND `DateX`=?").arg(Base::Nom(Nom_Table(table)));
}

void Inserer_Absence(Base& base, Pointages::Table table, const SeancePointee& ou, const Seine& absente, int Choix_Abs)
{
    base.Ecrire(ColonnesSeance::Insertion(Nom_Table(table), {"DateX", "Choix"}),
        ColonnesSeance::Valeurs(absente, ou.classe, ou.position, ou.tranche) << ou.jour << Choix_Abs);
}

// What stands in a row of the grid on a date, to find the sessions that marks of `AbsenceG` are about: these tell a room, its teachers and
// the hours. A teacher's fee (timetable/loads/Releve.cpp) reads them the same way.
class SeancesDuJour
{
public:
    explicit SeancesDuJour(const Contexte& contexte) : contexte(contexte), tranches(Calendrier::Tranches(contexte.base)) {}

    std::vector<SeanceNonTenue> Non_Tenues(const Ligne& marque) const
    {
        JourTenu jour(tranches, marque.Date("Jour"), contexte.etablissement.Premier_Jour);
        const QString code = marque.Texte("Seance");
        const Position place = Position::De_Code(code);
        const SalleVide vide{
            marque.Texte("Salle"), {marque.Texte("Enseignant1"), marque.Texte("Enseignant2"), marque.Texte("Enseignant3")}};
        std::vector<SeanceNonTenue> rangee;
        const auto lire = [&](const char* depuis, const QVariant& quand) {
            return contexte.base.Lire(
                "SELECT " + ColonnesSeance::Liste() + QString::fromUtf8(depuis) + "=? AND `Seance`=? ORDER BY rowid", {quand, code});
        };
        const auto ajouter = [&](const Seine& entiere) {
            const Seine seine = vide.Part_De(entiere);
            if (const std::optional<Creneau> horaire = seine.Horaire(); horaire && Pointages::Blocs_Absents(seine) != 0)
                rangee.push_back({{.classe = seine.Nom_Classe(),
                                      .matiere = {},
                                      .position = place,
                                      .jour = jour.date,
                                      .horaire = *horaire,
                                      .tranche = jour.periode},
                    seine});
        };
        for (const Ligne& ligne : lire(" FROM `Ratrap` WHERE `DateX`", jour.date)) {
            jour.Noter_Rattrapage(ligne.Texte("Classe"), place);
            ajouter(ColonnesSeance::Lire(ligne));
        }
        // The groups as they were when they were marked, today's only where no copy tells them. An older copy holds the whole lesson.
        const size_t rattrapages = rangee.size();
        for (const Ligne& ligne : lire(", `Choix` FROM `AbsenceGlobale` WHERE `DateX`", jour.date)) {
            const Seine copie = ColonnesSeance::Lire(ligne);
            const bool exacte = Pointages::Blocs_Absents(copie) == ligne.Entier("Choix");
            if (!jour.Est_Remplacee(copie.Nom_Classe(), place))
                ajouter(exacte ? copie : De_La_Semaine(copie, jour.semaine));
        }
        if (rangee.size() == rattrapages)
            for (const Ligne& ligne : lire(" FROM `Emplois` WHERE `Tranche`", jour.periode))
                if (!jour.Est_Remplacee(ligne.Texte("Classe"), place))
                    ajouter(De_La_Semaine(ColonnesSeance::Lire(ligne), jour.semaine));
        return Les_Siennes(rangee, Repere::De(marque));
    }

    // Who is recorded absent there has his line already.
    void Retirer_Les_Absents(SeanceNonTenue& seance) const
    {
        const SeancePointee& ou = seance.ou;
        for (const Ligne& ligne : contexte.base.Lire(
                 "SELECT " + ColonnesSeance::Liste() + Absence_De_Classe(Pointages::Abscence), {ou.classe, ou.position.Code(), ou.jour})) {
            const Seine absence = ColonnesSeance::Lire(ligne);
            for (int bloc = 0; bloc < Seine::blocs && ou.Se_Tient_A(absence.Horaire()); ++bloc) {
                Seine::Bloc partie = seance.seine.Lire_Bloc(bloc);
                const bool sans_enseignant = Partage::Sans_Enseignant(partie);
                std::ranges::fill(
                    std::ranges::remove_if(partie.enseignants, [&](const QString& nom) { return absence.Nomme_Enseignant(nom); }),
                    QString());
                const bool notee = sans_enseignant ? absence.Nomme_Salle(partie.salle) : Partage::Sans_Enseignant(partie);
                seance.seine.Poser_Bloc(bloc, notee ? Seine::Bloc{} : partie);
            }
        }
    }

private:
    // Several sessions of a teacher may stand in one row. One that several classes attend stands there for each of them.
    static std::vector<SeanceNonTenue> Les_Siennes(const std::vector<SeanceNonTenue>& rangee, const Repere& marque)
    {
        std::map<int, QStringList> classes;   // by start
        for (const SeanceNonTenue& seance : rangee)
            classes[seance.ou.horaire.debut] << seance.ou.classe;
        std::vector<Repere> reperes;
        for (const SeanceNonTenue& seance : rangee)
            reperes.push_back(Repere::De(classes[seance.ou.horaire.debut].join('\\'), seance.ou.horaire));
        std::vector<SeanceNonTenue> siennes;
        for (size_t rang = 0; rang < rangee.size(); ++rang)
            if (marque.Concerne(reperes[rang], reperes))
                siennes.push_back(rangee[rang]);
        return siennes;
    }

    const Contexte& contexte;
    const std::vector<Calendrier::Tranche> tranches;
};
}

Seine SalleVide::Part_De(Seine seance) const
{
    const Seine::Bloc vide{{}, salle, enseignants};
    for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
        const Seine::Bloc partie = seance.Lire_Bloc(bloc);
        if (!(Partage::Sans_Enseignant(vide) ? Base::Egaux(partie.salle, salle) : Partage::Meme_Enseignant(partie, vide)))
            seance.Poser_Bloc(bloc, {});
    }
    return seance;
}

std::vector<int> Pointages::Blocs_Communs(const Seine& seance, const Seine& autre)
{
    std::vector<int> communs;
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (std::ranges::any_of(std::views::iota(0, Seine::blocs), [&](int la) { return Suivent_Ensemble(seance, bloc, autre, la); }))
            communs.push_back(bloc);
    return communs;
}

// The shown class first, then the others that share this session, or this part of one, at this place in that week: each with what it has of
// it, in its own groups.
std::vector<std::pair<QString, Seine>> Pointages::Classes(const SeancePointee& ou, const Seine& seance, bool rattrapage) const
{
    std::vector<std::pair<QString, Seine>> classes{{ou.classe, seance}};
    const QString sql = "SELECT " + ColonnesSeance::Liste()
        + (rattrapage ? " FROM `Ratrap` WHERE `DateX`=?" : " FROM `Emplois` WHERE `Tranche`=?") + " AND `Seance`=? ORDER BY `Classe`";
    for (const Ligne& ligne : base.Lire(sql, {rattrapage ? QVariant(ou.jour) : QVariant(ou.tranche), ou.position.Code()})) {
        const Seine tenue = De_La_Semaine(ColonnesSeance::Lire(ligne), ou.semaine);
        if (Base::Egaux(ligne.Texte("Classe"), ou.classe) || !seance.Partage(tenue))
            continue;
        Seine sienne = Garder(tenue, {});
        for (int groupe = 0; groupe < Seine::blocs; ++groupe)
            for (int bloc = 0; bloc < Seine::blocs; ++bloc)
                if (Suivent_Ensemble(tenue, groupe, seance, bloc))
                    Joindre(sienne, groupe, seance.Lire_Bloc(bloc));
        if (Blocs_Absents(sienne) != 0)
            classes.emplace_back(ligne.Texte("Classe"), sienne);
    }
    return classes;
}

bool Pointages::Nvalider_Abscence(const SeancePointee& ou, const Seine& seance, bool rattrapage, bool marquer, int Choix_Abs, Table table)
{
    base.Transaction([&] {
        const Seine notee = table == Abscence ? Sans_Les_Presents(ou, seance) : seance;
        for (const auto& [classe, sienne] : Classes(ou, notee, rattrapage))
            if (marquer)
                Noter_Absence(ou.De(classe), sienne, Base::Egaux(classe, ou.classe) ? Choix_Abs : Blocs_Absents(sienne), table);
            else
                Oublier_Absences(ou, {classe}, {table}, sienne);
    });
    return !Absences_Notees(ou, table).isEmpty();
}

bool Pointages::Noter_Absence(const SeancePointee& ou, const Seine& seance, int Choix_Abs, Table table)
{
    bool notee = false;
    base.Transaction([&] {
        const Seine absente = table == Abscence ? Sans_Les_Presents(ou, seance) : seance;
        notee = !Sans_Seance(absente);
        if (notee && Absences_Notees(ou, table, absente).isEmpty())
            Inserer_Absence(base, table, ou, absente, Choix_Abs);
    });
    return notee;
}

std::vector<SeanceNonTenue> Pointages::Non_Tenues(
    const Contexte& contexte, const QDate& premier, const QDate& dernier, const QString& enseignant)
{
    std::vector<SeanceNonTenue> toutes;
    if (!contexte.reglages.Lire(Cles::Absence_Globale_Reelle))
        return toutes;
    const QString les_siennes = enseignant.isEmpty() ? "" : " AND (`Enseignant1`=? OR `Enseignant2`=? OR `Enseignant3`=?)";
    const Lignes marques = contexte.base.Lire("SELECT * FROM `AbsenceG` WHERE `Jour` BETWEEN ? AND ?" + les_siennes + " ORDER BY `Ident`",
        QVariantList{premier, dernier} + QVariantList(enseignant.isEmpty() ? 0 : 3, enseignant));
    if (marques.Vide())
        return toutes;
    const SeancesDuJour du_jour(contexte);
    for (const Ligne& marque : marques)
        for (SeanceNonTenue& seance : du_jour.Non_Tenues(marque)) {
            du_jour.Retirer_Les_Absents(seance);
            const auto la_meme = [&](const SeanceNonTenue& autre) {   // a room and a teacher may each have been marked
                return autre.ou.jour == seance.ou.jour && autre.seine == seance.seine;
            };
            if (Blocs_Absents(seance.seine) != 0 && std::ranges::none_of(toutes, la_meme))
                toutes.push_back(std::move(seance));
        }
    return toutes;
}

bool Pointages::Vise(const Seine& absence, const Seine& seance)
{
    const QStringList absents = absence.Enseignants();
    return absents.isEmpty() || seance.Enseignants().isEmpty()
        || std::ranges::any_of(absents, [&](const QString& nom) { return seance.Nomme_Enseignant(nom); });
}

QVariantList Pointages::Absences_Notees(const SeancePointee& ou, Table table, const std::optional<Seine>& seance) const
{
    QVariantList notees;
    for (const Ligne& ligne : base.Lire("SELECT " + ColonnesSeance::Liste() + ", rowid AS `Rang`" + Absence_De_Classe(table),
             {ou.classe, ou.position.Code(), ou.jour}))
        if (!seance || Vise(ColonnesSeance::Lire(ligne), *seance))
            notees << ligne.Valeur("Rang");
    return notees;
}

int Pointages::Blocs_Absents(const Seine& absence)
{
    int blocs = 0;
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (absence.Lire_Bloc(bloc) != Seine::Bloc{})
            blocs |= 1 << bloc;
    return blocs;
}

void Pointages::Effacer_Absences(const SeancePointee& ou, Table table, const std::optional<Seine>& seance)
{
    for (const QVariant& rang : Absences_Notees(ou, table, seance))
        base.Ecrire(QStringLiteral("DELETE FROM %1 WHERE rowid=?").arg(Base::Nom(Nom_Table(table))), {rang});
}

void Pointages::Joindre(Seine& seance, int bloc, const Seine::Bloc& partie)
{
    if (seance.Lire_Bloc(bloc) == Seine::Bloc{})
        seance.Poser_Bloc(bloc, partie);
    for (const QString& nom : partie.enseignants)
        for (int rang = 0; rang < 3 && !seance.Enseignant_Du_Bloc(bloc, nom); ++rang)
            if (seance.Enseignant(bloc, rang).isEmpty())
                seance.Poser_Enseignant(bloc, rang, nom);
}

void Pointages::Joindre(Seine& absence, const Seine& autre)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        Joindre(absence, bloc, autre.Lire_Bloc(bloc));
}

std::optional<Seine> Pointages::Lire_Absence(const SeancePointee& ou, const Seine& entiere) const
{
    std::optional<Seine> toute;
    for (const Ligne& ligne : base.Lire("SELECT " + ColonnesSeance::Liste() + Absence_De_Classe(Abscence) + " ORDER BY rowid",
             {ou.classe, ou.position.Code(), ou.jour})) {
        const Seine absence = ColonnesSeance::Lire(ligne);
        if (!Vise(absence, entiere))
            continue;
        if (toute)
            Joindre(*toute, absence);
        else
            toute = absence;
    }
    return toute;
}

// A record that names no group any more is deleted.
void Pointages::Remplacer_Absence(const SeancePointee& ou, const Seine& entiere, const Seine& absence)
{
    Effacer_Absences(ou, Abscence, entiere);
    if (const int blocs = Blocs_Absents(absence))
        Inserer_Absence(base, Abscence, ou, absence, blocs);
}

bool Pointages::Noter_Absence_Groupe(const SeancePointee& ou, const Seine& entiere, const Seine& absente, int bloc)
{
    bool notee = false;
    base.Transaction([&] {
        std::optional<Seine> absence = Lire_Absence(ou, entiere);
        notee = Noter_Absence(ou, absente, 1 << bloc);
        if (!notee || !absence || (Blocs_Absents(*absence) & 1 << bloc))
            return;
        absence->Poser_Bloc(bloc, Sans_Les_Presents(ou, absente).Lire_Bloc(bloc));
        Remplacer_Absence(ou, entiere, *absence);
    });
    return notee;
}

void Pointages::Oublier_Absence_Groupes(const SeancePointee& ou, const Seine& entiere, const std::vector<int>& blocs)
{
    if (!corriger || blocs.empty())
        return;
    base.Transaction([&] {
        Seine absence = Lire_Absence(ou, entiere).value_or(Seine());
        for (const int bloc : blocs)
            absence.Poser_Bloc(bloc, {});
        Remplacer_Absence(ou, entiere, absence);
    });
}

void Pointages::Oublier_Absences(
    const SeancePointee& ou, const QStringList& classes, const std::vector<Table>& tables, const std::optional<Seine>& seance)
{
    if (!corriger)
        return;
    base.Transaction([&] {
        for (const Table table : tables)
            for (const QString& classe : classes)
                Effacer_Absences(ou.De(classe), table, seance);
    });
}

Pointages::Oubliees Pointages::Oublier_Rattrapage(
    const SeancePointee& ou, const Seine& rattrapage, int semaine, const std::optional<SeancePointee>& vers)
{
    Oubliees oubliees;
    if (!corriger)
        return oubliees;
    const QString code = ou.position.Code(), selection = "SELECT " + ColonnesSeance::Liste();
    std::vector<Seine> lecons;
    for (const Ligne& ligne : base.Lire(selection + " FROM `Emplois` WHERE `Tranche`=? AND `Seance`=?", {ou.tranche, code}))
        if (const Seine lecon = De_La_Semaine(ColonnesSeance::Lire(ligne), semaine); !Sans_Seance(lecon))
            lecons.push_back(lecon);
    const auto d_une_lecon = [&](const auto& choisie) {
        return std::ranges::any_of(lecons, [&](const Seine& lecon) { return ou.Se_Tient_A(lecon.Horaire()) && choisie(lecon); });
    };

    base.Transaction([&] {
        // The lesson and the make-up session may both have had their roll, and either have begun at another hour then.
        for (const Ligne& absence :
            base.Lire("SELECT `Ref`, `HeureD`, `Matière` FROM `Etud_Abs` WHERE `Classe`=? AND `Jour`=? AND (`Seance`=? OR `HeureD`=?)",
                {ou.classe, ou.jour, code, ou.Debut()})) {
            const std::optional<int> debut = Minutes(absence.Texte("HeureD"));
            const auto enseigne = [&, matiere = absence.Texte("Matière")](const Seine& seance) {
                return std::ranges::any_of(
                    Partage::Parties(seance), [&](const Seine::Bloc& partie) { return Base::Egaux(partie.matiere, matiere); });
            };
            const bool du_rattrapage = enseigne(rattrapage);
            const bool de_la_lecon = std::ranges::any_of(lecons, [&](const Seine& lecon) {
                return Base::Egaux(lecon.Nom_Classe(), ou.classe)
                    && (enseigne(lecon) != du_rattrapage || debut != ou.horaire.debut
                        || lecon.Horaire().value_or(ou.horaire).debut == debut)
                    && (enseigne(lecon) || !du_rattrapage);
            });
            if (de_la_lecon || (!du_rattrapage && debut != ou.horaire.debut))
                continue;
            if (vers)
                base.Ecrire("UPDATE `Etud_Abs` SET `Jour`=?, `HeureD`=?, `HeureF`=?, `Seance`=? WHERE `Ref`=?",
                    {vers->jour, vers->Debut(), vers->Fin(), vers->position.Code(), absence.Valeur("Ref")});
            else
                oubliees.absents += base.Ecrire("DELETE FROM `Etud_Abs` WHERE `Ref`=?", {absence.Valeur("Ref")});
        }
        for (const Ligne& autre : base.Lire(selection + " FROM `Ratrap` WHERE `DateX`=? AND `Seance`=?", {ou.jour, code}))
            if (ColonnesSeance::Lire(autre).Partage(rattrapage))
                return;   // other classes still attend it
        for (const QString& enseignant : rattrapage.Enseignants()) {
            const bool enseigne_la = d_une_lecon([&](const Seine& lecon) { return lecon.Nomme_Enseignant(enseignant); });
            for (const QVariant& presence : Marques("Présence", "Nom", enseignant, ou))   // one at his lesson names its subject
                if (base.Ecrire("DELETE FROM `Présence` WHERE `Ident`=? AND (NOT ? OR ifnull(`Matière`, '')='')", {presence, enseigne_la})
                    > 0)
                    oubliees.presents << enseignant;
            if (enseigne_la)
                continue;
            Effacer("AbsenceG", Marques("AbsenceG", "Enseignant1", enseignant, ou));
            const bool a_une_lecon = std::ranges::any_of(lecons, [&](const Seine& lecon) { return lecon.Nomme_Enseignant(enseignant); });
            base.Ecrire("DELETE FROM `Retard` WHERE `Nom`=? AND `Seance`=? AND `Jour`=? AND (`HeureD`=? OR (`Classe`=? AND NOT ?))",
                {enseignant, code, ou.jour, ou.Debut(), ou.classe, a_une_lecon});
        }
        for (const QString& salle : rattrapage.Salles())
            if (!d_une_lecon([&](const Seine& lecon) { return lecon.Nomme_Salle(salle); }))
                Effacer("AbsenceG", Marques("AbsenceG", "Salle", salle, ou));
    });
    return oubliees;
}

// The others move up in their groups. A group that none of them has is no part of the absence, unless the session has no teachers at all.
Seine Pointages::Sans_Les_Presents(const SeancePointee& ou, const Seine& seance) const
{
    const SeancePointee ici = ou.Sans_Les_Parties();
    const auto present = [&](const QString& nom) { return !nom.isEmpty() && Presence_Existe(nom, ici); };
    Seine absente = seance;
    for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
        Seine::Bloc contenu = seance.Lire_Bloc(bloc);
        std::ranges::fill(std::ranges::remove_if(contenu.enseignants, present), QString());
        if (Partage::Sans_Enseignant(contenu) && !seance.Enseignants().isEmpty())
            contenu = {};
        absente.Poser_Bloc(bloc, contenu);
    }
    return absente;
}

void Pointages::Noter_Etudiant(const SeancePointee& ou, const QString& ident, const QString& nom, const QString& prenom, int effectif)
{
    base.Ecrire(
        "INSERT INTO `Etud_Abs` (`Ident`, `Jour`, `HeureD`, `HeureF`, `Nom`, `Prénom`, `Classe`, `Matière`, `Tranche`, `Seance`, `Excusé`, "
        "`Effectif`) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, 0, ?)",
        {ident, ou.jour, ou.Debut(), ou.Fin(), nom, prenom, ou.classe, ou.matiere, ou.tranche, ou.position.Code(), effectif});
}

void Pointages::Noter_Classe_Entiere(const SeancePointee& ou)
{
    constexpr int longueur_ident = 15;
    base.Transaction([&] {
        if (base.Lire("SELECT 1" + classe_entiere + " LIMIT 1", {ou.classe, ou.classe, ou.jour, ou.Debut()}).Vide())
            Noter_Etudiant(ou, ou.classe.left(longueur_ident), ou.classe);
    });
}

void Pointages::Oublier_Classe_Entiere(const SeancePointee& ou)
{
    if (corriger)
        base.Ecrire("DELETE" + classe_entiere, {ou.classe, ou.classe, ou.jour, ou.Debut()});
}

bool Pointages::Set_Presence(const Moments& moments, const QString& personne, bool present)
{
    std::vector<Marque> siennes;
    for (const SeancePointee& ou : moments)
        if (!Enseignant_Absent(personne, ou) || Presence_Existe(personne, ou))
            siennes.push_back({ou, {{"Nom", personne}}, {ou.matiere, ou.salle, ou.type}});
    return Noter("Présence", siennes, {"Matière", "Salle", "TypeS"}, present);
}

Pointages::Marque Pointages::Marque_De(const SeancePointee& ou, const SalleVide& vide)
{
    Marque marque{ou, {{"Salle", vide.salle}}, {}};
    for (const QString& enseignant : vide.enseignants) {
        marque.autres << enseignant;
        marque.porteurs.emplace_back("Enseignant1", enseignant);   // it may have had another room when it was marked, in the week of any
    }
    return marque;
}

bool Pointages::Set_Absence_Globale(const Vides& vides, bool non_tenues)
{
    std::vector<Marque> marques;
    for (const auto& [ou, vide] : vides)
        marques.push_back(Marque_De(ou, vide));
    return Noter("AbsenceG", marques, {"Enseignant1", "Enseignant2", "Enseignant3"}, non_tenues);
}

// The records of people or rooms. Those of sessions that have gone only when the present ones have none.
QVariantList Pointages::Notees(const QString& table, const std::vector<Marque>& marques) const
{
    QVariantList notees;
    for (const bool parties : {false, true})
        if (notees.isEmpty())
            for (const auto& [ou, porteurs, valeurs] : marques)
                for (const auto& [colonne, nom] : porteurs)
                    if (!nom.isEmpty())
                        notees += Marques(table, colonne, nom, parties ? ou : ou.Sans_Les_Parties());
    return notees;
}

bool Pointages::Noter(const QString& table, const std::vector<Marque>& marques, const QStringList& autres, bool voulue)
{
    bool notee = false;
    base.Transaction([&] {
        const QVariantList notees = Notees(table, marques);
        notee = notees.isEmpty() ? voulue && !marques.empty() : voulue || !corriger;
        if (!notee)
            Effacer(table, notees);
        else if (notees.isEmpty())
            for (const auto& [ou, porteurs, valeurs] : marques)
                base.Ecrire(Base::Insertion(
                                table, QStringList{porteurs[0].first, "Seance", "Jour", "Tranche", "Debut", "Durée", "Classe"} + autres),
                    QVariantList{porteurs[0].second, ou.position.Code(), ou.jour, ou.tranche, ou.Debut(), ou.horaire.duree, ou.classe}
                        + valeurs);
    });
    return notee;
}

QVariantList Pointages::Marques(const QString& table, const QString& qui, const QString& nom, const SeancePointee& ou) const
{
    QVariantList marques;
    const QString sql = QStringLiteral("SELECT `Ident`, `Debut`, `Durée`, `Classe` FROM %1 WHERE %2=? AND `Seance`=? AND `Jour`=?")
                            .arg(Base::Nom(table), Base::Nom(qui));
    for (const Ligne& ligne : base.Lire(sql, {nom, ou.position.Code(), ou.jour}))
        if (ou.Concernee(nom, Repere::De(ligne)))
            marques << ligne.Valeur(0);
    return marques;
}

void Pointages::Effacer(const QString& table, const QVariantList& marques)
{
    for (const QVariant& marque : marques)
        base.Ecrire(QStringLiteral("DELETE FROM %1 WHERE `Ident`=?").arg(Base::Nom(table)), {marque});
}

bool Pointages::Presence_Existe(const QString& personne, const SeancePointee& ou) const
{
    return !Marques("Présence", "Nom", personne, ou).isEmpty();
}

bool Pointages::Enseignant_Absent(const QString& enseignant, const SeancePointee& ou) const
{
    const QString sql = "SELECT " + ColonnesSeance::Liste() + " FROM `Abscence` WHERE `DateX`=? AND `Seance`=?";
    for (const Ligne& ligne : base.Lire(sql, {ou.jour, ou.position.Code()}))
        if (const Seine absence = ColonnesSeance::Lire(ligne); absence.Nomme_Enseignant(enseignant.trimmed())
            && ou.Sans_Les_Parties().Concernee(enseignant, Repere::De(ligne.Texte("Classe"), absence.Horaire())))
            return true;
    return false;
}

bool Pointages::Absence_Globale_Existe(const SeancePointee& ou, const SalleVide& vide) const
{
    return !Notees("AbsenceG", {Marque_De(ou, vide)}).isEmpty();
}
