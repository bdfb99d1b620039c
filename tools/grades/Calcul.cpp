#include "tools/grades/Calcul.h"

#include "platform/Nombres.h"

#include <QRegularExpression>

#include <algorithm>
#include <cmath>

namespace Notes
{
QString Poids::Part(size_t epreuve) const
{
    return Nombres::Montrer(parts[epreuve]) + '%';
}

bool Poids::Compte_Juste(const std::array<bool, epreuves>& notees) const
{
    return std::ranges::equal(parts, notees, {}, [](double part) { return part != 0; });
}

Marques Poids::Retenir(Marques marques) const
{
    for (size_t e = 0; e < epreuves; ++e)
        if (!Compte(e))
            marques[e].reset();
    return marques;
}

int En_Centiemes(double valeur)
{
    constexpr double poussiere = 1e-7;   // 10.005 is a hair less as a binary number
    return int(std::floor(std::clamp(valeur, -1e6, 1e6) * 100 + 0.5 + poussiere));
}

QString Texte_Note(const Note& note)
{
    if (!note)
        return {};
    const QString texte = QString::asprintf("%05.2f", *note / 100.0);
    return Nombres::Montrer(texte.endsWith('0') ? texte.chopped(1) : texte);
}

QVariant Valeur_De(const Note& note)
{
    return note ? QVariant(*note / 100.0) : QVariant();
}

QString Texte_Rang(const Rang& rang)
{
    return rang ? QString::number(*rang) : QString();
}

QVariant Valeur_Rang(const Rang& rang)
{
    return rang ? QVariant(*rang) : QVariant();
}

Note Lire_Note(const QString& texte)
{
    static const QRegularExpression nombre("^([0-9]+[.,]?[0-9]*|[.,][0-9]+)$");
    if (!nombre.match(texte).hasMatch())
        return {};
    const int note = En_Centiemes(Nombres::Valeur('0' + texte));
    return note <= note_maximale ? Note(note) : Note();
}

Note Calculer_Moyenne(const Marques& marques, const Poids& poids)
{
    const Marques retenues = poids.Retenir(marques);
    double somme = 0;
    for (size_t e = 0; e < epreuves; ++e)
        somme += poids.parts[e] * retenues[e].value_or(0);
    return retenues == Marques{} ? Note() : Note(En_Centiemes(somme / (100 * 100)));
}

int Poids_Commun(const std::map<int, int>& porteurs)
{
    const auto commun = std::ranges::max_element(porteurs, {}, &std::pair<const int, int>::second);
    return commun == porteurs.end() ? 0 : commun->first;
}

std::vector<Rang> Rangs(const std::vector<Note>& moyennes)
{
    std::vector<Rang> rangs;
    for (const Note& moyenne : moyennes) {
        const auto meilleures = std::ranges::count_if(moyennes, [&](const Note& autre) { return autre > moyenne; });
        rangs.push_back(moyenne.value_or(0) > 0 ? Rang(int(meilleures) + 1) : Rang());
    }
    return rangs;
}
}
