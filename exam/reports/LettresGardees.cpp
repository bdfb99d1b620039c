#include "exam/reports/LettresGardees.h"

#include "common/output/Filigrane.h"
#include "common/output/NomsFichiers.h"
#include "common/school/Etablissement.h"
#include "common/school/Repertoire.h"

#include <QDirIterator>
#include <QRegularExpression>
#include <QUrl>

#include <algorithm>

namespace Vodura
{
namespace
{
template <typename Cases>
QString Cochees(const Cases& cases)
{
    QString texte;
    for (const bool cochee : cases)
        texte += cochee ? '1' : '0';
    return texte;
}

// Also when the capitals of his name were corrected in between.
bool Au_Meme(const QRegularExpressionMatch& lettre, const QRegularExpressionMatch& autre)
{
    return Base::Egaux(lettre.captured("nom"), autre.captured("nom"));
}

// The later letter tells him all that the earlier one does. One that was written into may leave some out.
bool Remplace(const QRegularExpressionMatch& apres, const QRegularExpressionMatch& avant)
{
    return Au_Meme(apres, avant) && !apres.hasCaptured("retouchee")
        && (apres.captured("tranche") == "0" || apres.captured("tranche") == avant.captured("tranche"))
        && apres.captured("faite") > avant.captured("faite")
        && std::ranges::equal(avant.captured("cochees"), apres.captured("cochees"), std::less_equal());
}
}

QString LettresGardees::Filigrane_Pour(const Contexte& contexte, const Convocation& convocation, const ChoixDevoirs& choix)
{
    return QStringList{"Convocation", QString::fromLatin1(QUrl::toPercentEncoding(convocation.nom)),
        contexte.etablissement.Annee_Universitaire(), QString::number(choix.tranche), Cochees(choix.Chk_SS),
        Cochees(std::array{choix.Chk_Sur, choix.Chk_Res}), QDateTime::currentDateTime().toString(Qt::ISODateWithMs),
        convocation.marques.join('.')}
        .join('/');
}

LettresGardees LettresGardees::Trier(const Contexte& contexte, const QString& dossier, int tranche, bool tous)
{
    const QRegularExpression forme("^(?<retouchee>" + Filigrane::Retouchee + ")?Convocation/(?<nom>[^/]+)/"
        + contexte.etablissement.Annee_Universitaire()
        + "/(?<tranche>\\d+)/(?<cochees>[01]{4}/[01]{2})/(?<faite>[-\\d]{10}[^/]*)/?(?<marques>\\S*)$");
    std::vector<std::pair<QFileInfo, QRegularExpressionMatch>> lettres;
    for (QDirIterator fichiers(dossier, {"*.pdf"}, QDir::Files, QDirIterator::Subdirectories); fichiers.hasNext();) {
        const QFileInfo fichier = fichiers.nextFileInfo();
        lettres.emplace_back(fichier, forme.match(Filigrane::Lire(fichier.filePath()).replace("/0000/", "/1111/")));
    }
    LettresGardees triees;
    const QString aujourdhui = QDate::currentDate().toString(Qt::ISODate);
    std::map<QString, QHash<QString, QStringList>> lues;   // marks by semester, weeks and kinds of duty
    for (const auto& [fichier, dit] : lettres) {
        const QString nom = QUrl::fromPercentEncoding(dit.captured("nom").toLatin1());
        const int sienne = dit.captured("tranche").toInt();
        if (!dit.hasMatch() || (sienne != 0 && sienne != tranche))
            continue;
        const QString cochees = dit.captured("cochees"), place = fichier.path().mid(dossier.size());
        ChoixDevoirs choix{.tranche = sienne, .Chk_Sur = cochees[5] == '1', .Chk_Res = cochees[6] == '1'};
        std::ranges::transform(cochees.first(4), choix.Chk_SS.begin(), [](QChar semaine) { return semaine == '1'; });
        if (fichier.completeBaseName() != Corriger_Nom_Lettre(nom.simplified()) || (!place.isEmpty() && place != choix.Dossier()))
            continue;   // a copy that somebody keeps
        if (!tous && !contexte.annuaire.Enseignant(nom))
            continue;   // under his new name he may have no letter yet
        const bool remplacee = std::ranges::any_of(lettres, [&](const auto& autre) { return Remplace(autre.second, dit); });
        const QString quoi = dit.captured("tranche") + cochees;
        if (!lues.contains(quoi))
            lues[quoi] = Devoirs::Marques(contexte.base, choix);
        const QStringList siens = lues[quoi].value(Base::Plier(nom));
        QStringList dits;   // by this letter and his later ones
        for (const auto& [_, autre] : lettres)
            if (Au_Meme(autre, dit) && autre.captured("faite") >= dit.captured("faite"))
                dits << autre.captured("marques").split('.');
        const auto manque = [&](const QStringList& connus) {
            return [&](const QString& devoir) { return devoir >= aujourdhui && !connus.contains(devoir); };
        };
        const QString marques = dit.captured("marques");   // letters of an earlier version have none
        const bool perimee
            = !marques.isEmpty() && (std::ranges::any_of(marques.split('.'), manque(siens)) || std::ranges::any_of(siens, manque(dits)));
        const QString depuis = perimee ? aujourdhui : dit.captured("faite").first(10);   // what was over then isn't in the letter
        const QString montre = Nom_Montre(contexte, Semestre::Enseignant, nom);
        const bool appele = std::ranges::any_of(siens, [&](const QString& devoir) { return devoir >= depuis; });
        if (dit.hasCaptured("retouchee") || (appele && !remplacee)) {
            if (perimee)
                triees.perimees << (place + '/' + montre).mid(1);
            continue;
        }
        if (!QFile::remove(fichier.filePath()))
            triees.restees << montre;
        else if (!remplacee && !triees.retirees.contains(montre))   // he may have had several
            triees.retirees << montre;
    }
    return triees;
}
}
