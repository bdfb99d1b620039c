#include "timetable/editing/Sauvegarde.h"

#include "common/sessions/Partage.h"
#include "platform/Traduction.h"
#include "timetable/conflicts/SeancesPrevues.h"

#include <algorithm>

namespace
{
constexpr const char* tables[] = {"Emplois", "Ratrap", "Propositions"};   // by Ecriture::Table

// One table of sessions: finds the row of a place and writes it.
class Ecrivain
{
public:
    Ecrivain(Base& base, Ecriture::Table table) : base(base), table(tables[table]), avec_date(table == Ecriture::Ratrap)
    {
        if (avec_date)
            noms += {"DateX", "ControlC"};
    }

    // The first row of this place counts: its number stands after the session.
    std::optional<Ligne> Trouver(const Ecriture::Cle& cle) const
    {
        const QString sql = QStringLiteral("SELECT %1, rowid FROM %2 WHERE %3=? AND `Classe`=? AND `Seance`=? ORDER BY rowid")
                                .arg(ColonnesSeance::Liste(), Base::Nom(table), Base::Nom(avec_date ? "DateX" : "Tranche"));
        const QVariantList valeurs{avec_date ? QVariant(cle.date) : QVariant(cle.tranche), cle.classe, cle.position.Code()};
        for (const Ligne& ligne : base.Lire(sql, valeurs))
            if (cle.enseignant.isEmpty() || ColonnesSeance::Lire(ligne).Nomme_Enseignant(cle.enseignant))
                return ligne;
        return {};
    }

    std::optional<Seine> Lire(const Ecriture::Cle& cle) const
    {
        const std::optional<Ligne> ligne = Trouver(cle);
        return ligne ? std::optional(ColonnesSeance::Lire(*ligne)) : std::nullopt;
    }

    void Ecrire(const Ecriture::Cle& cle, const Ecriture& ecriture)
    {
        const std::optional<Ligne> ligne = Trouver(cle);
        const QVariant rang = ligne ? ligne->Valeur(int(ColonnesSeance::colonnes.size())) : QVariant();
        if (!ecriture.seine) {
            if (ligne)
                base.Ecrire(QStringLiteral("DELETE FROM %1 WHERE rowid=?").arg(Base::Nom(table)), {rang});
            return;
        }
        QVariantList valeurs = ColonnesSeance::Valeurs(*ecriture.seine, cle.classe, cle.position, cle.tranche);
        if (avec_date)
            valeurs << cle.date << (ecriture.Controlc ? 1 : 0);
        if (ligne)
            base.Ecrire(Base::Modification(table, noms), valeurs << rang);
        else
            base.Ecrire(Base::Insertion(table, noms), valeurs);
    }

    // Nothing else of its row: what an older file leaves open, like a type, would become 0.
    void Marquer_Commune(const Ecriture::Cle& cle, const Seine& seine)
    {
        if (const std::optional<Ligne> ligne = Trouver(cle); ligne && Partage::Pareilles(ColonnesSeance::Lire(*ligne), seine))
            base.Ecrire(QStringLiteral("UPDATE %1 SET `Commune`=1 WHERE rowid=?").arg(Base::Nom(table)),
                {ligne->Valeur(int(ColonnesSeance::colonnes.size()))});
    }

private:
    Base& base;
    const QString table;
    const bool avec_date;
    QStringList noms = ColonnesSeance::Noms();
};

// A name of the session that was renamed or deleted, and that the save would bring back; "" when there is none.
QString Nom_Disparu(const QString& classe, const Seine& seine, const Repertoire& repertoire, const Semestre& semestre)
{
    std::vector<SeancesPrevues::Qui> noms{{Semestre::Classe, classe}};
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        noms.push_back({Semestre::Matiere, seine.Matiere(bloc)});
    for (const QString& salle : seine.Salles())
        noms.push_back({Semestre::Salle, salle});
    for (const QString& enseignant : seine.Enseignants())
        noms.push_back({Semestre::Enseignant, enseignant});
    for (const auto& [qui, nom] : noms)
        if (repertoire.Disparu(qui, nom) && semestre.De(qui, nom).empty())
            return nom;
    return {};
}

// The class has a session in another row that runs into this one, and that nobody here has seen or checked.
bool Devenue_Occupee(const Ecriture::Cle& cle, const Ecriture& ecriture, const Semaine& semaine, const SeancesPrevues& prevues)
{
    const std::optional<Creneau> horaire = ecriture.seine->Horaire();
    if (cle.table != Ecriture::Emplois || !horaire)
        return false;
    const auto nouvelle = [&](const SeancesPrevues::Prise& prise) {
        if (!prise.Stockee() || prevues.Stockees()->Trouver(cle.classe, prise.position) != prise.numero)
            return false;   // our own edit, or a second row of a place, which no class view shows
        const std::optional<Seine> connue = ecriture.verifiee ? SeancesPrevues(ecriture.verifiee, {}).Stockee(cle.classe, prise.position)
                                                              : semaine.Ligne_Lue({cle.table, cle.classe, cle.tranche, prise.position, {}});
        return !connue || connue->Horaire() != prevues.Lire(prise).Horaire();
    };
    return std::ranges::any_of(prevues.Occupations({{Semestre::Classe, cle.classe}}, cle.position.jour, *horaire), nouvelle);
}

// One save, inside its transaction.
class Sauvegarde
{
public:
    Sauvegarde(Contexte& contexte, const Semaine& semaine, const Repertoire& repertoire)
        : contexte(contexte), semaine(semaine), repertoire(repertoire)
    {
    }

    void Verifier()
    {
        QStringList obstacles;
        for (const auto& [cle, ecriture] : semaine.a_ecrire)
            if (const QString obstacle = Obstacle(cle, ecriture); !obstacle.isEmpty())
                obstacles << obstacle;
        if (!obstacles.isEmpty())
            Refuser_Sauvegarde(obstacles);
    }

    // Gives the stored rows of the week as they are afterwards.
    std::map<Ecriture::Cle, Seine> Ecrire()
    {
        for (const auto& [cle, ecriture] : semaine.a_ecrire) {
            try {
                De(cle).Ecrire(cle, ecriture);
            } catch (const Erreur& erreur) {
                throw Erreur(Dire_Place(contexte, cle.classe, cle.position) + '\n' + erreur.Texte());
            }
        }
        // Last: a session that waits may still be dragged away, and the lessons of these classes stay. Edits may have changed them, too.
        for (const auto& [cle, ecriture] : semaine.a_ecrire)
            for (Ecriture::Cle sienne = cle; const QString& classe : ecriture.rejointes) {
                sienne.classe = classe;
                if (ecriture.seine && ecriture.seine->Est_Commune())
                    De(sienne).Marquer_Commune(sienne, *ecriture.seine);
            }
        std::map<Ecriture::Cle, Seine> lues = semaine.lues;
        for (const auto& [cle, ecriture] : semaine.a_ecrire) {
            lues.erase(cle);
            if (const std::optional<Seine> stockee = De(cle).Lire(cle))
                lues.emplace(cle, *stockee);
        }
        return lues;
    }

private:
    QString Obstacle(const Ecriture::Cle& cle, const Ecriture& ecriture)
    {
        if (ecriture.seine && cle.classe.trimmed().isEmpty())   // entered in a teacher's week
            return Traduit("%1, séance %2 : choisissez la classe.")
                .arg(Traduire_Jour(cle.position.Jour(), contexte.textes.langue), QString::number(cle.position.rangee));
        const QString place = Dire_Place(contexte, cle.classe, cle.position);
        if (De(cle).Lire(cle) != ecriture.avant)
            return Dire_Place_Modifiee(place);
        if (!ecriture.seine)
            return {};
        const SeancesPrevues& prevues = Prevues(cle.tranche);
        if (const QString nom = Nom_Disparu(cle.classe, *ecriture.seine, repertoire, *prevues.Stockees()); !nom.isEmpty())
            return Dire_Nom_Disparu(place, nom);
        if (Devenue_Occupee(cle, ecriture, semaine, prevues))
            return Traduit("%1 : un autre poste a occupé la classe à cette heure.").arg(place);
        return {};
    }

    Ecrivain& De(const Ecriture::Cle& cle) { return ecrivains.try_emplace(cle.table, contexte.base, cle.table).first->second; }
    const SeancesPrevues& Prevues(int tranche)
    {
        return semestres.try_emplace(tranche, contexte.semestres.Lire(contexte.base, tranche), semaine).first->second;
    }

    Contexte& contexte;
    const Semaine& semaine;
    const Repertoire& repertoire;
    std::map<Ecriture::Table, Ecrivain> ecrivains;
    std::map<int, SeancesPrevues> semestres;
};
}

void Enregistrer(
    Contexte& contexte, Semaine& semaine, Repertoire& repertoire, const std::function<void()>& aussi, const std::function<void()>& verifier)
{
    if (semaine.a_ecrire.empty())
        return aussi();
    std::vector<Semestre::Place> places;
    for (const auto& [cle, ecriture] : semaine.a_ecrire)
        for (const QString& classe : cle.table == Ecriture::Emplois ? QStringList{cle.classe} + ecriture.rejointes : QStringList())
            places.push_back({cle.tranche, classe, cle.position});

    Sauvegarde sauvegarde(contexte, semaine, repertoire);
    std::map<Ecriture::Cle, Seine> lues;
    contexte.semestres.Ecrire(contexte.base, places, [&] {
        repertoire.Relever(contexte.base);
        sauvegarde.Verifier();
        verifier();
        lues = sauvegarde.Ecrire();
        aussi();
    });
    semaine.lues = std::move(lues);
    semaine.a_ecrire.clear();
}
