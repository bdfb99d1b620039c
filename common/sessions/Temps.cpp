#include "common/sessions/Temps.h"

namespace
{
constexpr ParLangue<const char16_t*> jours[] = {
    {u"lundi", u"الإثنين", u"Monday"},
    {u"mardi", u"الثلاثاء", u"Tuesday"},
    {u"mercredi", u"الأربعاء", u"Wednesday"},
    {u"jeudi", u"الخميس", u"Thursday"},
    {u"vendredi", u"الجمعة", u"Friday"},
    {u"samedi", u"السبت", u"Saturday"},
    {u"dimanche", u"الأحد", u"Sunday"},
};

constexpr ParLangue<const char16_t*> mois[] = {
    {u"janvier", u"جانفي", u"January"},
    {u"février", u"فيفري", u"February"},
    {u"mars", u"مارس", u"March"},
    {u"avril", u"أفريل", u"April"},
    {u"mai", u"ماي", u"May"},
    {u"juin", u"جوان", u"June"},
    {u"juillet", u"جويلية", u"July"},
    {u"août", u"أوت", u"August"},
    {u"septembre", u"سبتمبر", u"September"},
    {u"octobre", u"أكتوبر", u"October"},
    {u"novembre", u"نوفمبر", u"November"},
    {u"décembre", u"ديسمبر", u"December"},
};

template <size_t N>
QString Traduire(const ParLangue<const char16_t*> (&noms)[N], const QString& mot, Langue langue)
{
    if (langue == Langue::Francais)
        return mot;   // with the capital that it may have
    for (const auto& nom : noms)
        if (mot.toLower() == QStringView(nom.francais))
            return QString::fromUtf16(nom[langue]);
    return mot;
}
}

Langue Langue_De(const QString& mot)
{
    return mot == "Arabic" ? Langue::Arabe : mot == "English" ? Langue::Anglais : Langue::Francais;
}

QString Mot_Langue(Langue langue)
{
    return ParLangue("French", "Arabic", "English")[langue];
}

std::optional<int> Minutes(const QString& heure)
{
    // As it is stored, "08:30", which is read for every session of a school.
    const auto chiffre = [&](int rang) { return heure[rang].unicode() - '0'; };
    const auto est_chiffre = [&](int rang) { return chiffre(rang) >= 0 && chiffre(rang) <= 9; };
    if (heure.size() == 5 && heure[2] == ':' && est_chiffre(0) && est_chiffre(1) && est_chiffre(3) && est_chiffre(4)) {
        const int heures = 10 * chiffre(0) + chiffre(1), minutes = 10 * chiffre(3) + chiffre(4);
        return heures < 24 && minutes < 60 ? std::optional(60 * heures + minutes) : std::nullopt;
    }

    const QStringList parties = Heure_Texte(heure.trimmed()).split(':');
    bool heures_lues = false, minutes_lues = true;
    const int heures = parties[0].toInt(&heures_lues);
    const int minutes = parties.size() > 1 ? parties[1].toInt(&minutes_lues) : 0;
    if (!heures_lues || !minutes_lues || parties.size() > 3 || heures < 0 || heures > 23 || minutes < 0 || minutes > 59)
        return {};
    return heures * 60 + minutes;
}

QString Texte_Minutes(int minutes)
{
    const int du_jour = (minutes % 1440 + 1440) % 1440, heures = du_jour / 60, reste = du_jour % 60;
    const auto chiffre = [](int valeur) { return QChar('0' + valeur % 10); };
    const QChar texte[] = {chiffre(heures / 10), chiffre(heures), ':', chiffre(reste / 10), chiffre(reste)};
    return QString(texte, std::size(texte));
}

QString Texte_Heure(int minutes)
{
    return Texte_Minutes(minutes).replace(':', 'h');
}

QString Heure_Texte(const QString& heure)
{
    QString texte = heure.toUpper().replace('H', ':');
    if (texte.endsWith(':'))
        texte.chop(1);
    return texte;
}

QString Traduire_Jour(const QString& jour, Langue langue)
{
    return Traduire(jours, jour, langue);
}

QString Traduire_Mois(const QString& nom, Langue langue)
{
    return Traduire(mois, nom, langue);
}

QDate Debut_Semaine(const QDate& date, int premier_jour)
{
    const int premier = premier_jour == 0 ? Qt::Monday : premier_jour == 1 ? Qt::Sunday : premier_jour - 1;
    return date.addDays(-((date.dayOfWeek() - premier + 7) % 7));
}
