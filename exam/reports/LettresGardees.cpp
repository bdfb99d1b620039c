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

// The later letter tells him all that the earlier one does.
bool Remplace(const QRegularExpressionMatch& apres, const QRegularExpressionMatch& avant)
{
    return apres.captured("nom") == avant.captured("nom")
        && (apres.captured("tranche") == "0" || apres.captured("tranche") == avant.captured("tranche"))
        && apres.captured("faite") > avant.captured("faite")
        && std::ranges::equal(avant.captured("cochees"), apres.captured("cochees"), std::less_equal());
}
}

QString LettresGardees::Filigrane_Pour(const Contexte& contexte, const QString& enseignant, const ChoixDevoirs& choix)
{
    return QStringList{"Convocation", QString::fromLatin1(QUrl::toPercentEncoding(enseignant)),
        contexte.etablissement.Annee_Universitaire(), QString::number(choix.tranche), Cochees(choix.Chk_SS),
        Cochees(std::array{choix.Chk_Sur, choix.Chk_Res}), QDateTime::currentDateTime().toString(Qt::ISODateWithMs)}
        .join('/');
}

LettresGardees LettresGardees::Trier(const Contexte& contexte, const QString& dossier, int tranche, const QString& seul)
{
    const QRegularExpression forme("^Convocation/(?<nom>[^/]+)/" + contexte.etablissement.Annee_Universitaire()
        + "/(?<tranche>\\d+)/(?<cochees>[01]{4}/[01]{2})/(?<faite>[-\\d]{10}\\S*)$");
    std::vector<std::pair<QFileInfo, QRegularExpressionMatch>> lettres;
    for (QDirIterator fichiers(dossier, {"*.pdf"}, QDir::Files, QDirIterator::Subdirectories); fichiers.hasNext();) {
        const QFileInfo fichier = fichiers.nextFileInfo();
        if (seul.isEmpty() || Base::Egaux(fichier.completeBaseName(), Corriger_Nom_Lettre(seul.simplified())))
            lettres.emplace_back(fichier, forme.match(Filigrane::Lire(fichier.filePath()).replace("/0000/", "/1111/")));
    }
    LettresGardees triees;
    std::map<QString, Devoirs> lus;   // by semester, weeks, duties and day
    for (const auto& [fichier, dit] : lettres) {
        const QString nom = QUrl::fromPercentEncoding(dit.captured("nom").toLatin1());
        const int sienne = dit.captured("tranche").toInt();
        if (!dit.hasMatch() || (sienne != 0 && sienne != tranche))
            continue;
        const QString cochees = dit.captured("cochees"), jour = dit.captured("faite").first(10), place = fichier.path().mid(dossier.size());
        ChoixDevoirs choix{.tranche = sienne,
            .Chk_Sur = cochees[5] == '1',
            .Chk_Res = cochees[6] == '1',
            .depuis = QDate::fromString(jour, Qt::ISODate)};   // what was over then isn't in the letter
        std::ranges::transform(cochees.first(4), choix.Chk_SS.begin(), [](QChar semaine) { return semaine == '1'; });
        if (fichier.completeBaseName() != Corriger_Nom_Lettre(nom.simplified()) || (!place.isEmpty() && place != choix.Dossier()))
            continue;   // a copy that somebody keeps
        const bool remplacee = std::ranges::any_of(lettres, [&](const auto& autre) { return Remplace(autre.second, dit); });
        const Devoirs& devoirs = lus.try_emplace(dit.captured("tranche") + cochees + jour, contexte, choix).first->second;
        if (!remplacee && !devoirs.Construire_Texte_Convocation(nom).lignes.isEmpty())
            continue;
        const QString montre = Nom_Montre(contexte, Semestre::Enseignant, nom);
        if (!QFile::remove(fichier.filePath()))
            triees.restees << montre;
        else if (!remplacee)
            triees.retirees << montre;
    }
    return triees;
}
}
