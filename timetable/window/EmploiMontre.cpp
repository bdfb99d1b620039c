#include "timetable/window/EmploiMontre.h"

#include "common/school/Horaires.h"

EmploiMontre::EmploiMontre(Contexte& contexte, bool rattrapages)
    : vues(contexte), contexte(contexte), tranches(Calendrier::Tranches(contexte.base))
{
    vue.Mode_Rattrapage = rattrapages;
    grille.Duree_Seance = contexte.etablissement.Duree_Seance;
    grille.Mode_Arabe = contexte.textes.Mode_Arabe();
    semaine.Premier = Horaires::Premiere_Colonne(contexte.etablissement.Premier_Jour);
    Horaires::Charger_Grille(contexte.base, semaine);
    Charger_Horaires(1);
}

void EmploiMontre::Choisir_Tranche(int nouveau)
{
    if (nouveau < 0 || nouveau >= int(tranches.size()))
        return;
    rang = nouveau;
    const Calendrier::Tranche& tranche = tranches[size_t(rang)];
    vue.tranche = tranche.Ident;
    Charger_Horaires(tranche.Ident);
    Debut_Validite = tranche.Debut;
    Fin_Validite = tranche.Fin;
    if (vue.Mode_Rattrapage) {
        Debut_Validite = Calendrier::Premiere_Semaine(tranche.Debut, contexte.etablissement.Premier_Jour);
        Calendrier::Afficher_Dates(contexte.base, Debut_Validite, semaine);
        Fin_Validite = semaine.dates.back();
    }
    contexte.dossiers = Dossiers::Creer_Chemin(contexte.Nom_Base, vue.tranche, vue.Mode_Rattrapage, contexte.reglages);
}

void EmploiMontre::Choisir_Semaine(const QDate& date)
{
    const QDate premier = Debut_Semaine(date, contexte.etablissement.Premier_Jour);
    if (vue.Mode_Rattrapage) {
        const int autre = Calendrier::Ajuster_Periode(tranches, rang, premier, contexte.etablissement.Premier_Jour);
        if (autre >= 0 && autre != rang)
            Choisir_Tranche(autre);
        Calendrier::Afficher_Dates(contexte.base, premier, semaine);
    }
    Debut_Validite = premier;
    Fin_Validite = premier.addDays(Semaine::jours - 1);
}

int EmploiMontre::Numero_Semaine() const
{
    return rang < 0 ? 1 : Calendrier::Numero_Semaine(Date_Semaine(), tranches[size_t(rang)].Debut, contexte.etablissement.Premier_Jour);
}

void EmploiMontre::Charger_Horaires(int horaire)
{
    Horaires::Charger_Horaires(contexte.base, semaine, horaire, contexte.etablissement.Debut_Apres_Midi, grille);
}

bool EmploiMontre::Apres_Midi_Existe() const
{
    const size_t ligne = size_t(grille.Ligne_Apres_Midi);
    return ligne < grille.lignes.size() && Minutes(contexte.etablissement.Debut_Apres_Midi) == grille.lignes[ligne].debut;
}

void EmploiMontre::Afficher_Emploi(const OptionsVue& options)
{
    if (Date_Semaine().isValid())   // holidays may have been entered meanwhile
        Calendrier::Afficher_Dates(contexte.base, Date_Semaine(), semaine);
    vues.Afficher_Emploi(vue, options, grille, semaine);
}
