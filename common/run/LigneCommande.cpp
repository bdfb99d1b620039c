#include "common/run/LigneCommande.h"

#include <QRegularExpression>

namespace
{
bool Egaux(QStringView a, QStringView b)
{
    return a.compare(b, Qt::CaseInsensitive) == 0;
}

QStringView Sans_Signe(QStringView mot)
{
    return mot.startsWith('/') || mot.startsWith('-') ? mot.mid(1) : mot;
}

// One key with what it holds, or one word. The first alternative that fits is taken.
const QRegularExpression element(R"re((?|(Nom=|Enseignant=|Table=)(.*))re"
                                 R"re(|(Path=)([^\t]*))re"
                                 R"re(|[/-]?(Client)\s+(\S+))re"
                                 R"re(|([^\s=]+=)(\S*))re"
                                 R"re()|\S+)re",
    QRegularExpression::CaseInsensitiveOption | QRegularExpression::DotMatchesEverythingOption);
}

LigneCommande::LigneCommande(const QString& texte) : texte(texte)
{
    for (const QRegularExpressionMatch& trouve : element.globalMatch(texte)) {
        if (trouve.hasCaptured(1))
            valeurs.emplace_back(trouve.captured(1), trouve.captured(2));
        else
            mots.push_back(trouve.captured());
    }
}

bool LigneCommande::Contient(const QString& mot) const
{
    return std::ranges::any_of(mots, [&](const QString& ecrit) { return Egaux(ecrit, mot) || Egaux(Sans_Signe(ecrit), mot); });
}

std::optional<QString> LigneCommande::Apres(const QString& cle) const
{
    for (const auto& [ecrite, valeur] : valeurs)
        if (Egaux(ecrite, cle))
            return valeur;
    return {};
}

std::optional<Langue> LigneCommande::Langue() const
{
    for (::Langue langue : {::Langue::Francais, ::Langue::Arabe, ::Langue::Anglais})
        if (Contient('/' + Mot_Langue(langue)))
            return langue;
    return {};
}

std::optional<bool> LigneCommande::Skin() const
{
    if (Contient("NoSkin"))
        return false;
    return Contient("Skin") ? std::optional(true) : std::nullopt;
}
