#include "common/run/Frappe.h"

#include "common/run/Lettres.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace
{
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

// Who is called so, or else whose name only begins so: "Haddad", who exists but isn't offered, is not "Haddad Sami".
std::optional<Frappe::Reponse> Comprendre(const Frappe::Liste& liste, const QStringList& noms, const QString& texte, bool en_entier)
{
    QString lettres = Lettres(texte);
    while (lettres.endsWith(' '))   // alone it chooses nobody: "Haddad " isn't "Haddad Sami" yet
        lettres.chop(1);
    if (lettres.isEmpty())
        return {};
    const auto tel_quel = [&](const QString& nom) { return en_entier && nom.compare(texte.trimmed(), Qt::CaseInsensitive) == 0; };
    if (const auto nom = std::ranges::find_if(liste.noms, tel_quel); nom != liste.noms.end())
        return Frappe::Reponse{int(nom - liste.noms.begin())};   // "Chérif" isn't "Cherif", who stands before him
    const auto convient = [&](const QString& nom) { return en_entier ? nom == lettres : nom.startsWith(lettres); };
    if (const auto nom = std::ranges::find_if(noms, convient); nom != noms.end())
        return Frappe::Reponse{int(nom - noms.begin())};
    const QString absent = liste.dire_absent ? liste.dire_absent([&](const QString& nom) { return convient(Lettres(nom)); }) : QString();
    if (!absent.isEmpty())
        return Frappe::Reponse{0, absent};
    const int ligne = !en_entier && Repete(lettres) ? Parcourir(noms, lettres) : -1;
    return ligne < 0 ? std::nullopt : std::optional(Frappe::Reponse{ligne});
}

bool Continue(const Frappe::Liste& liste, const QString& texte)
{
    const auto convient = [debut = Lettres(texte)](const QString& nom) { return Lettres(nom).startsWith(debut); };
    return std::ranges::any_of(liste.noms, convient) || (liste.dire_absent && !liste.dire_absent(convient).isEmpty());
}

// What letters behind a stop may mean, the likeliest first: the rest of the name, another one, or the next word of the same.
QStringList Lectures(const QString& avant, const QString& tape, bool apres_pause)
{
    const QString suite = avant + tape;
    if (avant.isEmpty() || tape.isEmpty() || tape[0].isSpace() || Repete(Lettres(suite)))
        return {suite};
    if (apres_pause && avant.size() == 1)   // which had chosen already: "1" … "2"
        return {tape, suite};
    if (!tape[0].isLetter())
        return {suite, tape};
    return {suite, tape, avant + ' ' + tape};   // "Ben" … "Ali"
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
    if (depuis > oubli && !Repete(Lettres(comprise + lettre)))   // "t" … "t" goes on to the next one
        *this = {};
    const bool arrete = depuis > arret;
    if (lettre[0].isSpace() && (comprise.isEmpty() || ((arrete || comprise.endsWith(' ')) && !Continue(liste, comprise + lettre))))
        return {};
    if (comprise.isEmpty())
        origine = liste.ici;
    if (comprise.isEmpty() || depuis > (seule ? pause : arret)) {
        depart = liste.ici;
        avant = comprise;
        apres_pause = depuis > pause;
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
        avant.clear();
        tape = comprise;
        depart = origine;
    }
    tape.chop(1);
    return Repondre(liste);
}

bool Frappe::Attend_Un_Blanc(const Liste& liste) const
{
    const auto entier = [&](const QString& nom) { return Lettres(nom) == Lettres(comprise); };
    return !comprise.isEmpty() && std::ranges::none_of(liste.noms, entier) && Continue(liste, comprise + ' ');
}

Frappe::Reponse Frappe::Repondre(const Liste& liste)
{
    QStringList noms = liste.noms;
    std::ranges::transform(noms, noms.begin(), Lettres);
    const QStringList lectures = Lectures(avant, tape, apres_pause);
    // One letter behind those of nobody is their end, unless it is a whole name: "haddax" … "i" isn't Ibrahim. Where nobody can be chosen,
    // it is also the end of a name that was only begun: "hadd" … "s" isn't Sami.
    seule = tape.size() == 1 && avant.size() > 1 && !Comprendre(liste, noms, avant, bool(liste.dire_absent));
    const QStringList debuts = seule ? QStringList{avant + tape} : lectures;
    for (const auto& [possibles, en_entier] : {std::pair(lectures, true), {debuts, false}})
        for (const QString& lecture : possibles)
            if (const std::optional<Reponse> reponse = Comprendre(liste, noms, lecture, en_entier)) {
                comprise = lecture;
                seule = false;
                if (lecture == tape)   // another name
                    origine = depart;
                return *reponse;
            }
    comprise = debuts.first();
    if (Lettres(comprise).isEmpty())
        return {depart};
    if (!liste.dire_absent && Est_Une_Note(noms, Lettres(comprise.chopped(1)), comprise.back()))
        depart = liste.ici;   // the choice stays
    return {liste.dire_absent ? 0 : depart,
        Traduit("Rien dans cette liste ne commence par « %1 ».").arg(debuts.contains(tape) ? tape : comprise)};
}
