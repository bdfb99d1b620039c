// Brings a program folder up to the build: installer <folder of the suite> <program folder>
// Programs and the manual follow the build. What the user may edit (styles, palettes, templates, letters, interface texts) is
// replaced only while it is as it was installed; his timetable is never replaced.

#include "platform/Base.h"
#include "platform/EcritureSure.h"
#include "platform/Fichiers.h"
#include "platform/Inventaire.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QDateTime>
#include <QDirIterator>
#include <QScopeGuard>
#include <QUuid>

#include <cstdio>

#include <unistd.h>

namespace
{
const QString emplois = QStringLiteral("Brox.mdb"), langue = QStringLiteral("Language.mdb");

bool Essayer(const std::function<void()>& travail)
{
    try {
        travail();
        return true;
    } catch (const Erreur& erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return false;
    }
}

// Beside the old file, then in its place: a program that runs keeps its own. Another station may bring the same folder up to date, so
// that `preparer` works on the copy before it has its name.
void Copier(const QFileInfo& source, const QString& cible, const std::function<void(const QString&)>& preparer = {})
{
    EcritureSure::Faire_Dossier(QFileInfo(cible).path());
    const QString provisoire = cible + '.' + QUuid::createUuid().toString(QUuid::Id128) + ".part";
    const auto ranger = qScopeGuard([&] { QFile::remove(provisoire); });
    Fichiers::Ecrire(provisoire, Fichiers::Lire(source.filePath()));
    if (source.isExecutable())
        QFile::setPermissions(provisoire, source.permissions());
    if (preparer)
        preparer(provisoire);
    if (preparer && !QFileInfo::exists(cible))
        QFile::remove(cible + "-journal");   // of a timetable that is gone: it would be played back into this one
    // Another station may have been quicker, and its timetable be in use: a link, unlike a new name, never replaces it.
    if (preparer
        && (::link(QFile::encodeName(provisoire).constData(), QFile::encodeName(cible).constData()) == 0 || QFileInfo::exists(cible)))
        return;
    EcritureSure::Mettre_En_Place(provisoire, cible);
}

// A new school begins with the present year, from August on with the coming one; Mondays stay Mondays.
void Dater(const QString& emploi)
{
    Base base = Base::Fichier(emploi);
    base.Ecrire("PRAGMA journal_mode=MEMORY");
    base.Transaction([&] {
        const int annee = QDate::currentDate().addMonths(-7).year();
        const int ecart = annee - base.Lire("SELECT `Année` FROM `Etablissement`")[0].Entier(0);
        if (ecart == 0)
            return;
        base.Ecrire("UPDATE `Etablissement` SET `Année`=?", {annee});
        for (const Ligne& tranche : base.Lire("SELECT `Ident`, `Debut`, `Fin` FROM `Tranche`")) {
            const int jours = 7 * qRound(ecart * 365.2425 / 7);
            base.Ecrire("UPDATE `Tranche` SET `Debut`=?, `Fin`=? WHERE `Ident`=?",
                {tranche.Date("Debut").addDays(jours), tranche.Date("Fin").addDays(jours), tranche.Valeur(0)});
        }
    });
}

bool Suit_La_Construction(const QFileInfo& source, const QString& nom)
{
    return source.isExecutable() || nom.startsWith("notice") || nom.startsWith("Lisezmoi") || nom.startsWith("Manuel/");
}

QByteArray Somme(const QVariantList& ligne)
{
    QCryptographicHash somme(QCryptographicHash::Sha256);
    for (const QVariant& valeur : ligne)
        somme.addData(valeur.toString().toUtf8() + '\0');
    return somme.result().toHex().left(8);
}

// Interface texts that the user has edited stay. New ones come, and those that still read as the version before shipped them follow the
// build: `livres` keeps the sums of these.
void Completer_Textes(const QString& source, const QString& cible, const QString& livres)
{
    const std::pair<const char*, QStringList> tables[]
        = {{"Traduction", {"French"}}, {"Ressource", {"Ident"}}, {"Strings", {"Lang", "Form", "ControlName", "Index"}}};
    const QByteArrayList anciens = Fichiers::Lire(Fichiers::Existe(livres) ? livres : ":/anciens_textes.txt").simplified().split(' ');
    QSet<QByteArray> perimes(anciens.begin(), anciens.end());
    QByteArrayList actuels;
    const Base livree = Base::Fichier(source);
    Base editee = Base::Fichier(cible);
    for (const auto& [table, colonnes_cle] : tables) {
        const auto cle = [&colonnes = colonnes_cle](const Ligne& ligne) {
            QStringList parties;
            for (const QString& colonne : colonnes)
                parties << ligne.Texte(colonne);
            return parties;
        };
        const Lignes lignes = livree.Lire("SELECT * FROM " + Base::Nom(table) + " ORDER BY rowid");
        for (const Ligne& ligne : lignes) {
            actuels << Somme(ligne.Valeurs());
            perimes.remove(actuels.last());
        }
        const auto accorder = [&](bool ecrire) {
            QSet<QStringList> presentes;
            std::vector<QVariantList> a_enlever, manquantes;
            for (const Ligne& ligne : editee.Lire("SELECT *, rowid FROM " + Base::Nom(table))) {
                QVariantList valeurs = ligne.Valeurs();
                const QVariant rang = valeurs.takeLast();
                if (perimes.contains(Somme(valeurs)))
                    a_enlever.push_back({rang});
                else
                    presentes << cle(ligne);
            }
            for (const Ligne& ligne : lignes)
                if (!presentes.contains(cle(ligne)))
                    manquantes.push_back(ligne.Valeurs());
            if (ecrire) {
                editee.Ecrire_Tout(QStringLiteral("DELETE FROM %1 WHERE rowid=?").arg(Base::Nom(table)), a_enlever);
                editee.Ecrire_Tout(Base::Insertion(table, lignes.Colonnes()), manquantes);
            }
            return !a_enlever.empty() || !manquantes.empty();
        };
        if (accorder(false))
            editee.Transaction([&] { accorder(true); });   // another station may have been quicker
    }
    if (actuels != anciens)
        EcritureSure::Remplacer(livres, actuels.join(' '));
}

// A damaged or protected file of texts must not keep the suite from starting: the programs work without it.
void Tenter_De_Completer(const QString& source, const QString& cible, const QString& livres)
{
    try {
        Completer_Textes(source, cible, livres);
    } catch (const Erreur& erreur) {
        std::fprintf(stderr, "%s could not be given the new texts (%s)\nMove it away to get the shipped file again.\n",
            qUtf8Printable(cible), qUtf8Printable(erreur.Texte().section('\n', 0, 0)));
    }
}

void Installer(const QFileInfo& source, const QString& nom, const QDir& dossier, Inventaire& inventaire)
{
    const QString trouve = Fichiers::Trouver_Dans(dossier.path(), nom),
                  sous = Fichiers::Trouver_Dans(dossier.path(), nom.section('/', 0, -2));
    // "styles" will do: a "Styles" beside it would hide it.
    const QString cible = !trouve.isEmpty() ? trouve : sous.isEmpty() ? dossier.filePath(nom) : sous + '/' + source.fileName();
    if (nom == emplois) {
        if (trouve.isEmpty())
            Copier(source, cible, Dater);
        return;
    }
    if (Suit_La_Construction(source, nom)) {
        const QFileInfo installe(cible);
        if (trouve.isEmpty() || installe.size() != source.size() || installe.lastModified() < source.lastModified()
            || installe.lastModified() > QDateTime::currentDateTime() || installe.isExecutable() != source.isExecutable())
            Copier(source, cible);
        return;
    }
    if (nom == langue && !trouve.isEmpty())
        Essayer([&] { Base::Fichier(cible); });   // a save that was cut off is undone before it could get into the new file
    const QString livree = Inventaire::Calculer(source.filePath()), presente = trouve.isEmpty() ? QString() : Inventaire::Calculer(cible);
    const bool changee = presente != livree && !trouve.isEmpty() && presente != inventaire.Somme(nom);
    if (!changee && presente != livree)
        Copier(source, cible);
    if (nom == langue)
        Tenter_De_Completer(source.filePath(), cible, dossier.filePath(".textes.sha256"));
    if (!changee)
        inventaire.Noter(nom, livree);
}
}

int main(int argc, char** argv)
{
    QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() != 3)
        return std::fputs("installer <suite> <dossier>\n", stderr), 2;
    const QDir suite(QFileInfo(arguments[1]).absoluteFilePath()), dossier(arguments[2]);
    bool complet = true;
    const bool commence = Essayer([&] {
        // Earlier versions remembered the interface texts alone.
        Inventaire inventaire(dossier.filePath(".livraison.sha256"), dossier.filePath(".Language.sha256"));
        for (QDirIterator fichiers(suite.path(), QDir::Files, QDirIterator::Subdirectories); fichiers.hasNext();) {
            const QFileInfo source = fichiers.nextFileInfo();
            if (source.fileName().endsWith("-journal"))   // it belongs to the database beside it
                continue;
            complet &= Essayer([&] { Installer(source, suite.relativeFilePath(source.filePath()), dossier, inventaire); });
        }
        Essayer([&] { inventaire.Enregistrer(); });   // without it the suite is whole
    });
    return complet && commence ? 0 : 1;
}
