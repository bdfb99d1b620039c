#include "common/run/Frappe.h"

#include "common/run/Lettres.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace
{
constexpr int arret = Frappe::pause / 2;   // long enough to look up

// The name itself before those that are longer; -1 when there is none.
int Trouver(const QStringList& noms, const QString& debut)
{
    if (const auto entier = noms.indexOf(debut); entier >= 0)
        return int(entier);
    const auto place = std::ranges::find_if(noms, [&](const QString& nom) { return nom.startsWith(debut); });
    return place == noms.end() ? -1 : int(place - noms.begin());
}

bool Repete(const QString& lettres)
{
    return !lettres.isEmpty() && lettres[0].isLetter() && lettres.count(lettres[0]) == lettres.size();
}

// "ttt" is the third name with a "t", but "aaa" is the one after "Aaron".
int Parcourir(const QStringList& noms, const QString& lettres)
{
    qsizetype du_nom = lettres.size();
    while (du_nom > 1 && Trouver(noms, lettres.first(du_nom)) < 0)
        --du_nom;
    int ligne = Trouver(noms, lettres.first(du_nom));
    for (; ligne >= 0 && du_nom < lettres.size(); ++du_nom)
        do
            ligne = int((ligne + 1) % noms.size());
        while (!noms[ligne].startsWith(lettres[0]));
    return ligne;
}

std::optional<Frappe::Reponse> Comprendre(const QStringList& noms, const Frappe::DireAbsent& dire_absent, const QString& texte)
{
    QString debut = Lettres(texte);
    while (debut.endsWith(' '))   // alone it chooses nobody: "Haddad " isn't "Haddad Sami" yet
        debut.chop(1);
    if (debut.isEmpty())
        return {};
    int ligne = Trouver(noms, debut);
    // "Haddad", who exists but isn't offered, is not "Haddad Sami".
    QString absent;
    if (dire_absent && (ligne < 0 || noms[ligne] != debut))
        absent = dire_absent([&](const QString& nom) { return Lettres(nom) == debut; });
    if (dire_absent && ligne < 0 && absent.isEmpty())
        absent = dire_absent([&](const QString& nom) { return Lettres(nom).startsWith(debut); });
    if (!absent.isEmpty())
        return Frappe::Reponse{0, absent};
    if (ligne < 0 && Repete(debut))
        ligne = Parcourir(noms, debut);
    return ligne < 0 ? std::nullopt : std::optional(Frappe::Reponse{ligne});
}

bool Continue(const Frappe::Liste& liste, const QString& texte)
{
    const auto convient = [debut = Lettres(texte)](const QString& nom) { return Lettres(nom).startsWith(debut); };
    return std::ranges::any_of(liste.noms, convient) || (liste.dire_absent && !liste.dire_absent(convient).isEmpty());
}

// After a look at the keys the name goes on, if it can; after a pause another one begins, if there is one.
QStringList Debuts(const QString& avant, const QString& lettre, bool longue)
{
    if (avant.isEmpty() || lettre[0].isSpace())
        return {avant};
    const bool suite = !longue || avant.endsWith(' ') || Repete(Lettres(avant + lettre));
    QStringList debuts = suite ? QStringList{avant, QString()} : QStringList{QString(), avant};
    if (lettre[0].isLetter())
        debuts << avant + ' ';   // "Ben" … "Ali"
    return debuts;
}

// A mark that is meant for another field: "ana12", where no name that begins with "ana" has a figure next.
bool Est_Une_Note(const QStringList& noms, const QString& avant, QChar signe)
{
    const auto a_un_chiffre = [&](const QString& nom) {
        const QString suite = nom.startsWith(avant) ? nom.sliced(avant.size()).trimmed() : QString();
        return !suite.isEmpty() && suite[0].isDigit();
    };
    return (signe.isDigit() || signe == ',' || signe == '.') && !avant.isEmpty() && (avant.back().isLetter() || avant.back().isSpace())
        && std::ranges::none_of(noms, a_un_chiffre);
}
}

std::optional<Frappe::Reponse> Frappe::Taper(const Liste& liste, const QString& lettre, qint64 depuis)
{
    const bool arrete = depuis > arret;
    if (lettre[0].isSpace() && (comprise.isEmpty() || ((arrete || comprise.endsWith(' ')) && !Continue(liste, comprise + lettre))))
        return {};
    if (comprise.isEmpty())
        origine = liste.ici;
    if (comprise.isEmpty() || arrete) {
        depart = liste.ici;
        debuts = Debuts(comprise, lettre, depuis > pause);
        tape.clear();
    }
    tape += lettre;
    return Repondre(liste);
}

std::optional<Frappe::Reponse> Frappe::Effacer(const Liste& liste)
{
    if (comprise.isEmpty())
        return {};
    if (tape.isEmpty()) {   // on to the letters before the stop
        Recommencer(comprise);
        depart = origine;
    }
    tape.chop(1);
    return Repondre(liste);
}

Frappe::Reponse Frappe::Repondre(const Liste& liste)
{
    QStringList noms = liste.noms;
    std::ranges::transform(noms, noms.begin(), Lettres);
    for (const QString& debut : std::as_const(debuts))
        if (const std::optional<Reponse> reponse = Comprendre(noms, liste.dire_absent, debut + tape)) {
            comprise = debut + tape;
            if (debut.isEmpty())   // another name
                origine = depart;
            return *reponse;
        }
    comprise = debuts.first() + tape;
    if (Lettres(comprise).isEmpty())
        return {depart};
    const QString avant = Lettres(comprise.chopped(1)), signe = comprise.last(1);
    if (!liste.dire_absent && avant.size() == 1 && avant[0].isDigit() && noms.contains(avant)) {
        Recommencer(signe);   // "3" corrects a "2", but "CM" isn't "MP"
        if (const std::optional<Reponse> reponse = Comprendre(noms, {}, signe))
            return *reponse;
    } else if (!liste.dire_absent && Est_Une_Note(noms, avant, signe[0])) {
        depart = liste.ici;   // the choice stays
    }
    return {liste.dire_absent ? 0 : depart, Traduit("Rien dans cette liste ne commence par « %1 ».").arg(tape.isEmpty() ? comprise : tape)};
}
