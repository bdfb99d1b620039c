#include "exam/main/HorairesExamens.h"

#include "common/sessions/Temps.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace Vodura
{
namespace
{
constexpr int lundi = 1, longueur_heure = 5;

QString Table_Nombres(bool controle)
{
    return Base::Nom(controle ? "Heure_Dev" : "Heure_Exam");
}

QString Table_Horaires(bool controle)
{
    return Base::Nom(controle ? "Seances_Dev" : "Seances_Exam");
}
}

QString Dire_Devance(const QString& quoi)
{
    return Traduit("Rien n'est enregistré : un autre poste a modifié %1.\nRecommencez pour remplacer ce qu'il a écrit.").arg(quoi);
}

bool HorairesExamens::Concilier(HorairesExamens& lus, const HorairesExamens& stockes)
{
    bool accord = true;
    const auto concilier = [&](auto& saisi, auto& lu, const auto& stocke) {
        if (saisi == lu)
            saisi = stocke;
        else if (std::exchange(lu, stocke) != stocke && saisi != stocke)
            accord = false;
    };
    for (size_t jour = 0; jour < nombres.size(); ++jour)
        concilier(nombres[jour], lus.nombres[jour], stockes.nombres[jour]);
    for (size_t r = 0; r < heures.size(); ++r) {
        concilier(heures[r].debut, lus.heures[r].debut, stockes.heures[r].debut);
        concilier(heures[r].fin, lus.heures[r].fin, stockes.heures[r].fin);
    }
    concilier(apres_midi, lus.apres_midi, stockes.apres_midi);
    return accord;
}

HorairesExamens HorairesExamens::Lire(const Base& base, bool controle)
{
    HorairesExamens horaires;
    for (const Ligne ligne : base.Lire("SELECT * FROM " + Table_Nombres(controle) + " ORDER BY rowid LIMIT 1")) {
        for (size_t jour = 0; jour < horaires.nombres.size(); ++jour)
            horaires.nombres[jour] = std::clamp(ligne.Entier(QString::fromUtf16(jours_francais[jour + 1])), 0, rangees);
        horaires.apres_midi = ligne.Texte("SAM");
    }
    horaires.heures.fill({"08h30", "08h30"});
    for (const Ligne ligne : base.Lire("SELECT * FROM " + Table_Horaires(controle) + " ORDER BY rowid DESC")) {   // the first row counts
        const Position place = Position::De_Code(ligne.Texte("Seance"));
        if (place.jour == lundi && place.rangee >= 1 && place.rangee <= rangees && !ligne.Texte("Horaire1").isEmpty())
            horaires.heures[size_t(place.rangee - 1)] = {ligne.Texte("Horaire1"), ligne.Texte("Horaire2")};
    }
    return horaires;
}

std::optional<int> HorairesExamens::Rangee_Fausse() const
{
    for (int r = 0; r < rangees; ++r) {
        const Horaire& heure = heures[size_t(r)];
        const auto debut = Minutes(heure.debut), fin = Minutes(heure.fin);
        if (heure.debut.size() < longueur_heure || heure.fin.size() < longueur_heure
            || (r < nombres[0] && !(debut && fin && *debut < *fin)))
            return r;
    }
    return {};
}

void HorairesExamens::Enregistrer(Base& base, bool controle) const
{
    base.Transaction([&] {
        QVariantList valeurs(nombres.begin(), nombres.end());
        valeurs << apres_midi;
        const QString table = Table_Nombres(controle);
        if (base.Lire("SELECT 1 FROM " + table + " LIMIT 1").Vide())
            base.Ecrire("INSERT INTO " + table + " DEFAULT VALUES");
        base.Ecrire("UPDATE " + table + " SET `Lundi`=?, `Mardi`=?, `Mercredi`=?, `Jeudi`=?, `Vendredi`=?, `Samedi`=?, `SAM`=?", valeurs);
        for (int r = 0; r < nombres[0]; ++r) {
            const QVariantList rangee{heures[size_t(r)].debut, heures[size_t(r)].fin, Position{lundi, r + 1}.Code()};
            if (base.Ecrire("UPDATE " + Table_Horaires(controle) + " SET `Horaire1`=?, `Horaire2`=? WHERE `Seance`=?", rangee) == 0)
                base.Ecrire("INSERT INTO " + Table_Horaires(controle) + " (`Horaire1`, `Horaire2`, `Seance`) VALUES (?, ?, ?)", rangee);
        }
    });
}
}
