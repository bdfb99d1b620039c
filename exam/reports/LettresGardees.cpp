#include "exam/reports/LettresGardees.h"

#include "common/output/Filigrane.h"
#include "common/output/NomsFichiers.h"
#include "common/school/Etablissement.h"
#include "common/school/Repertoire.h"

#include <QDir>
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
}

QString LettresGardees::Filigrane_Pour(const Contexte& contexte, const QString& enseignant, const ChoixDevoirs& choix)
{
    return QStringList{"Convocation", QString::fromLatin1(QUrl::toPercentEncoding(enseignant)),
        contexte.etablissement.Annee_Universitaire(), QString::number(choix.tranche), Cochees(choix.Chk_SS),
        Cochees(std::array{choix.Chk_Sur, choix.Chk_Res}), QDate::currentDate().toString(Qt::ISODate)}
        .join('/');
}

LettresGardees LettresGardees::Trier(const Contexte& contexte, const QString& dossier, int tranche, const QString& seul)
{
    static const QRegularExpression forme("^Convocation/([^/]+)/([^/]+)/(\\d+)/([01]{4})/([01]{2})/([-\\d]+)$");
    LettresGardees triees;
    std::map<QString, Devoirs> lus;   // by semester, weeks, duties and day
    for (const QFileInfo& fichier : QDir(dossier).entryInfoList({"*.pdf"}, QDir::Files)) {
        const QRegularExpressionMatch dit = forme.match(Filigrane::Lire(fichier.filePath()));
        const QString nom = QUrl::fromPercentEncoding(dit.captured(1).toLatin1());
        const int sienne = dit.captured(3).toInt();
        if (!dit.hasMatch() || dit.captured(2) != contexte.etablissement.Annee_Universitaire() || (sienne != 0 && sienne != tranche)
            || (!seul.isEmpty() && !Base::Egaux(nom, seul))
            || fichier.completeBaseName() != Corriger_Nom_Lettre(nom.simplified()))   // a copy that somebody keeps
            continue;
        const QString semaines = dit.captured(4), taches = dit.captured(5), jour = dit.captured(6);
        ChoixDevoirs choix{.tranche = sienne,
            .Chk_Sur = taches[0] == '1',
            .Chk_Res = taches[1] == '1',
            .depuis = QDate::fromString(jour, Qt::ISODate)};   // what was over then isn't in the letter
        std::ranges::transform(semaines, choix.Chk_SS.begin(), [](QChar semaine) { return semaine == '1'; });
        const Devoirs& devoirs = lus.try_emplace(dit.captured(3) + semaines + taches + jour, contexte, choix).first->second;
        if (devoirs.Construire_Texte_Convocation(nom).lignes.isEmpty())
            (QFile::remove(fichier.filePath()) ? triees.retirees : triees.restees) << Nom_Montre(contexte, Semestre::Enseignant, nom);
    }
    return triees;
}
}
