#include "common/school/Calendrier.h"

#include <QLocale>

namespace
{
QDate Dimanche_Avant(const QDate& date)
{
    return date.addDays(-(date.dayOfWeek() % 7));
}
}

std::vector<Calendrier::Tranche> Calendrier::Tranches(const Base& base)
{
    std::vector<Tranche> tranches;
    for (const Ligne ligne : base.Lire("SELECT `Ident`, `Tranche`, `Tranche_Ar`, `Debut`, `Fin` FROM `Tranche` ORDER BY `Ident`, `Debut`"))
        tranches.push_back({ligne.Entier(0), ligne.Texte(1), ligne.Texte(2), ligne.Date(3), ligne.Date(4)});
    return tranches;
}

QDate Calendrier::Premiere_Semaine(const QDate& debut, int premier_jour)
{
    const bool lundi = premier_jour == 0 || premier_jour == 2;
    return lundi && debut.dayOfWeek() == Qt::Sunday ? debut.addDays(1) : Debut_Semaine(debut, premier_jour);
}

int Calendrier::Ajuster_Periode(const std::vector<Tranche>& tranches, int courante, const QDate& date)
{
    if (courante >= 0 && courante < int(tranches.size()) && tranches[size_t(courante)].Contient(date))
        return courante;
    for (size_t t = 0; t < tranches.size(); ++t)
        if (tranches[t].Contient(date))
            return int(t);
    return -1;
}

int Calendrier::Numero_Semaine(const QDate& semaine, const QDate& debut)
{
    return int(Dimanche_Avant(debut).daysTo(Dimanche_Avant(semaine)) / 7) + 1;
}

void Calendrier::Afficher_Dates(const Base& base, const QDate& premier, Semaine& semaine)
{
    QHash<QString, QString> conges;
    for (const Ligne ligne : base.Lire("SELECT `Jour`, `Nom` FROM `Conges` WHERE `Nom` <> ''"))
        conges.insert(ligne.Texte(0), ligne.Texte(1));
    for (int c = 0; c < Semaine::jours; ++c) {
        const QDate date = premier.addDays(c);
        semaine.dates[size_t(c)] = date;
        semaine.feries[size_t(c)] = conges.value(date.toString("dd/MM"));
    }
}

QString Calendrier::Date_Jour(const QDate& date, Langue langue)
{
    static const QLocale francais(QLocale::French);
    return date.toString("dd ") + Traduire_Mois(francais.monthName(date.month()), langue);
}

QString Calendrier::Date_Longue(const QDate& date, Langue langue)
{
    return date.isValid() ? Date_Jour(date, langue) + date.toString(" yyyy") : QString();
}

QString Calendrier::Mot_Conge(Langue langue)
{
    return langue == Langue::Arabe  ? QStringLiteral("ـ عطلة ـ")
        : langue == Langue::Anglais ? QStringLiteral("- Holly -")
                                    : QStringLiteral("- Congé -");
}
