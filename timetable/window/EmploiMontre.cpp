#include "timetable/window/EmploiMontre.h"

#include "common/school/Etablissement.h"
#include "common/school/Examens.h"
#include "common/school/Horaires.h"
#include "common/sessions/Moment.h"

#include <algorithm>
#include <set>

namespace
{
Horaires::Semaines Semaines_De(const Vue& vue)
{
    return !vue.Mode_Examen() ? Horaires::Ordinaires : Est_Controle(SemaineExamen(vue.Semn)) ? Horaires::Controles : Horaires::Examens;
}
}

EmploiMontre::EmploiMontre(Contexte& contexte, bool rattrapages)
    : vues(contexte), contexte(contexte), tranches(Calendrier::Tranches(contexte.base))
{
    vue.Mode_Rattrapage = rattrapages;
    grille.Duree_Seance = contexte.etablissement.Duree_Seance;
    grille.Mode_Arabe = contexte.textes.Mode_Arabe();
    Charger_Horaires(1);
}

int EmploiMontre::Rang_De(int numero) const
{
    if (!std::ranges::count(tranches, numero, &Calendrier::Tranche::Ident))
        numero = Calendrier::Periode_Courante(tranches, QDate::currentDate(), contexte.etablissement.Premier_Jour, numero);
    const auto trouvee = std::ranges::find(tranches, numero, &Calendrier::Tranche::Ident);
    return trouvee == tranches.end() ? -1 : int(trouvee - tranches.begin());
}

void EmploiMontre::Choisir_Tranche(int nouveau)
{
    if (nouveau < 0 || nouveau >= int(tranches.size()))
        return;
    rang = nouveau;
    semaine_choisie = {};
    const Calendrier::Tranche& tranche = tranches[size_t(rang)];
    vue.tranche = tranche.Ident;
    Charger_Horaires(tranche.Ident);
    Debut_Validite = tranche.Debut;
    Fin_Validite = tranche.Fin;
    if (vue.Mode_Examen()) {
        Afficher_Dates_Examen();
    } else if (vue.Mode_Rattrapage) {
        Debut_Validite = Calendrier::Premiere_Semaine(tranche.Debut, contexte.etablissement.Premier_Jour);
        Afficher_Dates();
        Fin_Validite = semaine.dates.back();
    }
    contexte.dossiers = Dossiers::Creer_Chemin(contexte.Nom_Base, vue.tranche, vue.Mode_Rattrapage, contexte.reglages);
}

void EmploiMontre::Choisir_Semaine(const QDate& date)
{
    if (vue.Mode_Examen())
        return;
    const QDate premier = Debut_Semaine(date, contexte.etablissement.Premier_Jour);
    if (vue.Mode_Rattrapage) {
        const int premier_jour = contexte.etablissement.Premier_Jour;
        const QDate aujourdhui = QDate::currentDate();
        int autre = Calendrier::Ajuster_Periode(tranches, rang, premier, premier_jour);
        if (premier == Debut_Semaine(aujourdhui, premier_jour))   // where two semesters meet: today's, whichever was shown before
            if (const int numero = Calendrier::Periode_De(tranches, aujourdhui, premier_jour, vue.tranche))
                autre = int(std::ranges::find(tranches, numero, &Calendrier::Tranche::Ident) - tranches.begin());
        if (autre >= 0 && autre != rang)
            Choisir_Tranche(autre);
    }
    Debut_Validite = premier;
    if (vue.Mode_Rattrapage)
        Afficher_Dates();
    Fin_Validite = premier.addDays(Semaine::jours - 1);
    semaine_choisie = premier;
}

bool EmploiMontre::Est_Passee(const QDate& aujourdhui)
{
    const int premier_jour = contexte.etablissement.Premier_Jour;
    const QDate avant = Debut_Semaine(std::exchange(dernier_jour, aujourdhui), premier_jour);
    return vue.Mode_Rattrapage && avant == Debut_Validite && avant != Debut_Semaine(aujourdhui, premier_jour);
}

void EmploiMontre::Choisir_Examens(int Semn)
{
    const QDate quittee = semaine_choisie;
    vue.Semn = Semn;
    semaine.dates = {};
    semaine.feries = {};
    rang < 0 ? Charger_Horaires(1) : Choisir_Tranche(rang);
    semaine_choisie = quittee;
    if (quittee.isValid())
        Choisir_Semaine(quittee);
}

void EmploiMontre::Afficher_Dates()
{
    Calendrier::Afficher_Dates(contexte.base, Debut_Validite, semaine);
    vue.du_jour = {};
    for (int colonne = 0; colonne < Semaine::jours && !vue.Mode_Examen(); ++colonne)
        vue.du_jour[size_t(semaine.Jour(colonne))]
            = Calendrier::Periode_De(tranches, semaine.dates[size_t(colonne)], contexte.etablissement.Premier_Jour, vue.tranche);
}

void EmploiMontre::Afficher_Dates_Examen()
{
    if (rang < 0)
        return;
    Debut_Validite = Examens::Charger_Dates_Examen(contexte.base, tranches[size_t(rang)])[SemaineExamen(vue.Semn)];
    Afficher_Dates();
    Fin_Validite = std::ranges::max(semaine.dates);   // the week need not begin on the day of the first column
}

int EmploiMontre::Alternance(const QDate& date) const
{
    return std::max(1, Calendrier::Alternance(tranches, date, contexte.etablissement.Premier_Jour));
}

QString EmploiMontre::Texte_Semaine() const
{
    const std::set<QDate> jours(semaine.dates.begin(), semaine.dates.end());   // in order: the first column need not begin the week
    QStringList textes;
    for (const QDate& jour : jours)
        if (const int numero = Calendrier::Numero_Semaine(tranches, jour, contexte.etablissement.Premier_Jour))
            textes << QStringLiteral("%1 %2").arg(numero).arg(
                QString(contexte.textes.Mode_Arabe() ? "أب" : "AB")[Alternance_De(numero) - 1]);
    textes.removeDuplicates();
    return textes.isEmpty() ? QStringLiteral("–")
                            : textes.join(contexte.textes.Mode_Arabe() ? QStringLiteral("، ") : QStringLiteral(" · "));
}

void EmploiMontre::Charger_Jours()
{
    const int premier_jour = contexte.etablissement.Premier_Jour;
    semaine.Premier = vue.Mode_Examen() ? Examens::Premiere_Colonne(contexte.base, vue.tranche, SemaineExamen(vue.Semn), premier_jour)
                                        : Horaires::Premiere_Colonne(premier_jour);
    Horaires::Charger_Grille(contexte.base, semaine, Semaines_De(vue));
}

void EmploiMontre::Charger_Horaires(int numero)
{
    Charger_Jours();
    horaire = numero >= 1 && numero <= Semaine::jours ? numero : 1;
    Horaires::Charger_Horaires(contexte.base, semaine, horaire, contexte.etablissement.Debut_Apres_Midi, grille, Semaines_De(vue));
}

bool EmploiMontre::Apres_Midi_Existe() const
{
    const size_t ligne = size_t(grille.Ligne_Apres_Midi);
    return ligne < grille.lignes.size() && Minutes(contexte.etablissement.Debut_Apres_Midi) == grille.lignes[ligne].debut;
}

bool EmploiMontre::Perime() const
{
    if (vue.Mode_Examen())
        return false;
    EmploiMontre present = *this;
    present.tranches = Calendrier::Tranches(contexte.base);
    present.Charger_Horaires(horaire);
    if (!vue.Mode_Rattrapage)
        return present.tranches != tranches || present.grille.lignes != grille.lignes;
    present.Afficher_Dates();
    const auto alternances = [](const EmploiMontre& emploi) {
        return Calendrier::Alternances(emploi.tranches, emploi.semaine, emploi.contexte.etablissement.Premier_Jour);
    };
    return present.vue.du_jour != vue.du_jour || present.grille.lignes != grille.lignes || alternances(present) != alternances(*this);
}

void EmploiMontre::Relire_Periodes()
{
    const int tranche = vue.tranche, choisi = horaire;
    tranches = Calendrier::Tranches(contexte.base);
    rang = Rang_De(vue.tranche);
    if (vue.Mode_Rattrapage)
        semaine_choisie = Debut_Validite;
    Choisir_Examens(0);
    if (vue.tranche == tranche)
        Charger_Horaires(choisi);
}

void EmploiMontre::Afficher_Emploi(const OptionsVue& options)
{
    if (vue.Mode_Examen())   // exams may have moved to the day that it lacks
        Charger_Jours();
    if (Date_Semaine().isValid())   // holidays may have been entered meanwhile
        Afficher_Dates();
    vues.Afficher_Emploi(vue, options, grille, semaine);
    Occupation = false;
}
