#include "common/run/Textes.h"

#include "platform/Traduction.h"

namespace
{
// "Liste des Etudiants" gives "Liste des Elèves".
QString Des_Eleves(QString texte)
{
    static const std::pair<QString, QString> mots[] = {{"Etudiant", "Elève"}, {"étudiant", "élève"}, {"Student", "Pupil"},
        {"student", "pupil"}, {"طلبة", "تلاميذ"}, {"طلبـة", "تلاميذ"}, {"طالب", "تلميذ"}};
    for (const auto& [etudiant, eleve] : mots)
        texte.replace(etudiant, eleve);
    return texte;
}
}

QString Textes::Dire(const QString& texte) const
{
    return eleves ? Des_Eleves(texte) : texte;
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

QString Textes::Traductions(const QString& mot) const
{
    const auto trouve = mots.constFind(mot);
    return trouve == mots.constEnd() ? QString() : QStringList{trouve->francais, trouve->arabe, trouve->anglais}.join('\n');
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
