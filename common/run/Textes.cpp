#include "common/run/Textes.h"

#include "platform/Traduction.h"

// "قائمة الطلبة" gives "قائمة التلاميذ".
QString Textes::Dire(const QString& texte) const
{
    return eleves && Mode_Arabe() ? QString(texte).replace("طلبة", "تلاميذ").replace("طالب", "تلميذ") : texte;
}

void Textes::Charger(const Base& base_langue)
{
    mots.clear();
    for (const Ligne& ligne : base_langue.Lire(QStringLiteral("SELECT `French`, `Arabic`, `English` FROM `Traduction` ORDER BY rowid")))
        if (!mots.contains(ligne.Texte(0)))
            mots.insert(ligne.Texte(0), {ligne.Texte(0), ligne.Texte(1), ligne.Texte(2)});
    numerotes.clear();
    for (const Ligne& ligne :
        base_langue.Lire(QStringLiteral("SELECT `Ident`, `French`, `Arabic`, `English` FROM `Ressource` ORDER BY `Ident`")))
        numerotes.insert(ligne.Entier(0), {ligne.Texte(1), ligne.Texte(2), ligne.Texte(3)});
}

QString Textes::Traduire_Mot(const QString& mot) const
{
    const auto trouve = mots.constFind(mot);
    if (trouve == mots.constEnd()) {   // a message too long for one row of the table has a row for each line
        const qsizetype fin = mot.indexOf('\n');
        const auto ligne = [](const QString& texte) { return Traduit(texte.toUtf8().constData()); };
        return fin < 0 ? QString() : ligne(mot.left(fin)) + '\n' + ligne(mot.mid(fin + 1));
    }
    return Dire((*trouve)[langue]);
}

bool Textes::Veut_Dire(const QString& texte, const QString& mot) const
{
    const auto [francais, arabe, anglais] = mots.value(mot, {mot, {}, {}});
    const QString des_etudiants
        = QString(texte).replace("تلاميذ", "طلبة").replace("تلميذ", "طالب");   // what a lycée has exported comes back
    return !texte.isEmpty() && (Base::Egaux(texte, francais) || Base::Egaux(des_etudiants, arabe) || Base::Egaux(texte, anglais));
}

QString Textes::Texte(Numerote ident) const
{
    return Dire(numerotes.value(int(ident), {{}, {}, {}})[langue]);
}

std::vector<Textes::Legende> Textes::Feuille(const Base& base_langue, const QString& feuille) const
{
    std::vector<Legende> legendes;
    for (const Ligne& ligne : base_langue.Lire(
             QStringLiteral("SELECT `ControlName`, `Index`, `Value`, `Fonte` FROM `Strings` WHERE `Lang`=? AND `Form`=? ORDER BY rowid"),
             {Mot_Langue(langue), feuille}))
        legendes.push_back({ligne.Texte(0), ligne.Texte(1).trimmed(), Dire(ligne.Texte(2)), ligne.Entier(3)});
    return legendes;
}
