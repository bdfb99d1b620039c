#include "timetable/verification/VerificationTotale.h"

#include "common/run/Numerotes.h"
#include "common/school/Anomalies.h"
#include "common/school/Calendrier.h"
#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "common/school/OccupationExamens.h"
#include "common/tables/Domaine.h"
#include "platform/Traduction.h"
#include "timetable/entry/TablesSaisie.h"

#include <QRandomGenerator>

#include <algorithm>
#include <set>

namespace
{
// A title in another language, or typed in another way, becomes the one that it means.
void Normaliser_Situations(Contexte& contexte)
{
    std::vector<QVariantList> erronees;
    const Domaine civilites(contexte.base, "Enseignant", "Situa");
    for (const Ligne& ligne : contexte.base.Lire("SELECT `Nom`, `Situa` FROM `Enseignant` WHERE `Situa` IS NOT NULL")) {
        const QString situation = ligne.Texte(1), connue = civilites.Trouver(situation);
        if (const QString juste = connue.isEmpty() ? "Mr" : connue; juste != situation)
            erronees.push_back({juste, ligne.Texte(0), situation});
    }
    if (!erronees.empty())
        contexte.base.Ecrire_Tout("UPDATE `Enseignant` SET `Situa`=? WHERE `Nom`=? AND `Situa`=?", erronees);
}

// A name that differs from a known one only by its case or by blanks at its ends is a misspelling: it gets no second record.
void Ajouter_Enseignant(Base& base, const QString& nom)
{
    if (nom.trimmed().isEmpty() || !base.Lire("SELECT 1 FROM `Enseignant` WHERE `Nom` IN (?, ?)", {nom, nom.trimmed()}).Vide())
        return;
    base.Ecrire("INSERT INTO `Enseignant` (`Nom`, `Situa`, `Grade`, `Nature`, `CIN`) VALUES (?, 'Mr', 'A', 'CONtractuel', ?)",
        {nom, QStringLiteral(" %1").arg(QRandomGenerator::global()->bounded(65535))});
}

class Verificateur
{
public:
    Verificateur(Contexte& contexte, const DemandeVerification& demande) : contexte(contexte), demande(demande) {}

    RapportVerification Verifier()
    {
        rapport.lignes << Traduit("Exactitude des données");
        Tenter([&] { Verifier_Categories(); });
        if (demande.Normaliser)
            Tenter([&] { Normaliser_Situations(contexte); });
        Tenter([&] { Verifier_Seances(); });
        Tenter([&] { Verifier_Semestre(); });
        Tenter([&] { datees = SeancesDatees::Lire(contexte.base, demande.tranche, premier_jour); });
        rapport.lignes << Traduit("Vérification des conflits de Salles");
        Tenter([&] { Chercher_Conflits(Semestre::Salle, demande.salles, "Attention Conflit de salle %1 : %2 à la Séance %3 de %4"); });
        rapport.lignes << Traduit("Vérification des conflits d'Enseignants");
        Tenter([&] {
            Chercher_Conflits(Semestre::Enseignant, demande.enseignants, "Attention Conflit d'enseignant %1 : %2 à la Séance %3 de %4");
        });
        rapport.lignes << Traduit("Vérification des conflits de Classes");
        Tenter([&] { Chercher_Conflits(Semestre::Classe, demande.classes, "Attention Conflit de classe %1 : %2 à la Séance %3 de %4"); });
        rapport.lignes << Traduit("Vérification des conflits d'examens");
        Tenter([&] {
            const OccupationExamens::Defauts examens = OccupationExamens::Verifier_Stockes(contexte, demande.tranche);
            rapport.Nb_Conflits += int(examens.conflits.size());
            for (const QString& defaut : examens.conflits + examens.manques)
                Remarquer(defaut);
        });
        const QString bilan = rapport.complet ? Traduit("Vérification Terminée : %1 conflit(s), %2 remarque(s) en tout")
                                              : Traduit("Vérification incomplète : %1 conflit(s), %2 remarque(s) en tout");
        rapport.lignes << bilan.arg(rapport.Nb_Conflits).arg(remarques);
        return rapport;
    }

private:
    void Remarquer(const QString& ligne)
    {
        rapport.lignes << ligne;
        ++remarques;
    }

    void Tenter(const std::function<void()>& partie)
    {
        try {
            partie();
        } catch (const Erreur& erreur) {
            rapport.lignes << Traduit("Echec : %1").arg(erreur.Texte().simplified());
            rapport.complet = false;
        }
    }

    void Verifier_Categories()
    {
        for (const QString& classe : Anomalies::Verifier_Categories(contexte.base, demande.classes))
            Remarquer(Traduit("Catégorie Erronée de la Classe %1").arg(Nom_Montre(contexte, Semestre::Classe, classe)));
    }

    QString Traduire_Code_Seance(const QString& code) const
    {
        const Position position = Position::De_Code(code);
        if (contexte.textes.langue == Langue::Francais || !position.Valide())
            return code;
        return Traduire_Jour(position.Jour(), contexte.textes.langue) + contexte.textes.Texte(Numerote::Semestre_Abrege)
            + QString::number(position.rangee);
    }

    QString Place(const Anomalie& anomalie) const
    {
        const auto periode = std::ranges::find(tranches, anomalie.tranche, &Calendrier::Tranche::Ident);
        if (periode != tranches.end() && !periode->Nom.isEmpty())
            return Traduit("%1, %2, %3")
                .arg(anomalie.Classes(contexte), Traduire_Code_Seance(anomalie.code), periode->Nom_Montre(contexte.textes.langue));
        return Traduit("%1, %2, Semestre %3")
            .arg(anomalie.Classes(contexte), Traduire_Code_Seance(anomalie.code), QString::number(anomalie.tranche));
    }

    void Verifier_Seances()
    {
        QStringList inconnus;
        for (const Anomalie& anomalie : Anomalies::Verifier_Seances(contexte)) {
            Remarquer(anomalie.Texte(contexte, Place(anomalie)));
            if (demande.Chk_Corection && anomalie.genre == Anomalie::Enseignant_Inconnu)
                inconnus << anomalie.nom;
        }
        inconnus.removeDuplicates();
        if (!inconnus.isEmpty())
            contexte.base.Transaction([&] {
                for (const QString& nom : inconnus)
                    Ajouter_Enseignant(contexte.base, nom);
            });
    }

    // Of the rooms where several classes attend a session together.
    std::vector<Anomalie> Verifier_Places(const Semestre& semestre) const
    {
        std::vector<Anomalie> anomalies;
        const TablesSaisie tables(contexte.base);
        for (const TablesSaisie::Salle& salle : tables.salles) {
            std::set<int> vues;
            for (const int rang : semestre.De(Semestre::Salle, salle.nom)) {
                const Seine seine = semestre.Lire(rang);
                QStringList classes;
                for (const int autre : semestre.De(Semestre::Salle, salle.nom))
                    if (semestre[autre].position == semestre[rang].position && seine.Partage(semestre.Lire(autre))
                        && vues.insert(autre).second)
                        classes << semestre[autre].classe;
                if (classes.size() > 1 && seine.Forme().parties[0].groupe == 0 && tables.Trop_Petite(salle.nom, classes))
                    anomalies.push_back(
                        {Anomalie::Salle_Trop_Petite, salle.nom, classes, semestre[rang].position.Code(), semestre.Tranche()});
            }
        }
        return anomalies;
    }

    // What may be meant.
    void Verifier_Semestre()
    {
        const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, demande.tranche);
        const Disponibilites disponibilites(contexte.base, demande.tranche, Horaires::Jour_Absent(premier_jour));
        for (const auto& anomalies :
            {Anomalies::Verifier_Groupes(*semestre), Verifier_Places(*semestre), Anomalies::Verifier_Refus(*semestre, disponibilites)})
            for (const Anomalie& anomalie : anomalies)
                Remarquer(anomalie.Texte(contexte, Place(anomalie)));
    }

    void Chercher_Conflits(Semestre::Qui qui, const QStringList& noms, const char* phrase)
    {
        const std::shared_ptr<const Semestre> semestre = contexte.semestres.Lire(contexte.base, demande.tranche);
        const QStringList tous = Anomalies::Avec_Inconnus(contexte.base, *semestre, qui, noms);
        for (const Chevauchement& trouve : Anomalies::Chercher_Chevauchements(*semestre, datees, qui, tous, premier_jour)) {
            QString jour = Traduire_Jour(trouve.position.Jour(), contexte.textes.langue);
            if (trouve.date.isValid())
                jour += trouve.date.toString(" dd/MM/yyyy");
            Remarquer(Traduit(phrase).arg(Nom_Montre(contexte, qui, trouve.nom), trouve.Decrire(contexte, qui).join(", "),
                QString::number(trouve.position.rangee), jour));
            ++rapport.Nb_Conflits;
        }
    }

    Contexte& contexte;
    const DemandeVerification& demande;
    const int premier_jour = contexte.etablissement.Premier_Jour;
    const std::vector<Calendrier::Tranche> tranches = Calendrier::Tranches(contexte.base);
    SeancesDatees datees;
    RapportVerification rapport;
    int remarques = 0;
};
}

RapportVerification Verification_Totale(Contexte& contexte, const DemandeVerification& demande)
{
    return Verificateur(contexte, demande).Verifier();
}
