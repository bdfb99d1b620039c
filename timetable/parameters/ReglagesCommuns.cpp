#include "timetable/parameters/ReglagesCommuns.h"

#include "common/run/Cles.h"
#include "common/run/Contexte.h"
#include "common/school/CalculCharges.h"
#include "controls/windows/Messages.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QFileInfo>

void Partager_Reglages(Contexte& contexte)
{
    const Reglages neuf("Neuf", &contexte.base);   // a station where nobody has changed any
    bool siens = false;
    const auto passer = [&](const Reglages* donnes) {
        // What was never changed here isn't given to others: there it may have been.
        const auto a_donner = [&](bool sien) {
            siens |= sien;
            return donnes && (sien || donnes == &neuf);
        };
        const auto voir = [&](const auto&... cles) {
            if (a_donner(((contexte.reglages.Lire(cles) != neuf.Lire(cles)) || ...)))
                (contexte.reglages.Ecrire(cles, donnes->Lire(cles)), ...);
        };
        voir(Cles::Presence_Reelle);
        voir(Cles::Absence_Globale_Reelle);
        voir(Cles::Nbr_Semaines);
        for (const Cles::Texte& cle : {Cles::Taux_G, Cles::Taux_PM, Cles::Ministere, Cles::Ministere_Ar, Cles::Mail_From, Cles::Mail_Cc})
            voir(cle);
        voir(Cles::Mail_Smtp, Cles::Mail_Port, Cles::Mail_Proxxy);   // the port of one server is not another's
        for (const Langue langue : {Langue::Francais, Langue::Arabe, Langue::Anglais})
            for (int titre = Cles::Secretaire; titre <= Cles::Chef_Departement; ++titre)
                voir(Cles::Titre(Cles::Legende(titre), langue));
        const CalculCharges ici = CalculCharges::Lire(contexte.base, contexte.reglages),
                            ailleurs = CalculCharges::Lire(contexte.base, neuf);
        for (const auto& [colonne, sien, origine] : {std::tuple("Methode", ici.Methode, ailleurs.Methode),
                 {"MethodeH", ici.En_Heures, ailleurs.En_Heures}, {"Difference_Ens", ici.Difference, ailleurs.Difference}})
            if (a_donner(sien != origine))
                contexte.base.Ecrire("UPDATE `Etablissement` SET " + Base::Nom(colonne) + "=?", {donnes == &neuf ? origine : sien});
    };
    passer(nullptr);
    if (!siens || !QFileInfo(contexte.base.Chemin()).isWritable())
        return;
    const Messages::Reponse reponse = Messages::Proposer(QApplication::activeWindow(),   // the one that asks may not be shown yet
        Traduit("Ce poste a des réglages à lui (présences, taux, titres, courrier…). Les donner à toute l'école ?") + '\n'
            + Traduit("« Non » remet partout les réglages d'origine, sauf ceux déjà donnés à toute l'école."));
    if (reponse != Messages::Annuler)
        contexte.base.Transaction([&] { passer(reponse == Messages::Oui ? &contexte.reglages : &neuf); });
}
