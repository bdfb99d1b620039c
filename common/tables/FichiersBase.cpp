#include "common/tables/FichiersBase.h"

#include "common/run/Cles.h"
#include "common/school/Annuaire.h"
#include "common/tables/Schema.h"
#include "platform/AttenteBase.h"
#include "platform/EcritureSure.h"
#include "platform/FichierBase.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QDir>
#include <QFileInfo>
#include <QRegularExpression>
#include <QScopeGuard>
#include <QUuid>

#include <filesystem>
#include <span>

namespace
{
constexpr int dernier_backup = 998, copies_d_actes = 50;

constexpr const char* tables_videes[]
    = {"Emplois", "EXAMEN", "Ratrap", "Pédagogie", "Abscence", "AbsenceGlobale", "AbsenceG", "Présence", "Etud_Abs", "Retard", "Charges"};

constexpr const char* tables_des_notes[] = {"Notes", "Quest1"};

int Compter(const Base& base, std::span<const char* const> tables)
{
    int nombre = 0;
    for (const char* table : tables)
        nombre += base.Lire(QStringLiteral("SELECT count(*) FROM `%1`").arg(table))[0].Entier(0);
    return nombre;
}

void Sauver_Base(Reglages& reglages, const QString& source, const QString& chemin)
{
    reglages.Ecrire(Cles::Base, source);
    reglages.Ecrire(Cles::Path, chemin);
}

// "Brox.Bak" beside "Brox.mdb", but never the open file itself: a user may well open a copy.
QString Fichier_Voisin(const Base& base, const QString& extension)
{
    const QString voisin = FichiersBase::Sans_Extension(base.Chemin()) + extension;
    return FichiersBase::Est_Ouvert(base, voisin) ? voisin + extension : voisin;
}

// The old copy outlives a failure. Another station may have it open, so it gets the new content and keeps its place;
// only a file in which nobody can be working is replaced. `protegee`: also one that is write-protected here; others may write to it.
void Copier_Entiere(const Base& base, const QString& chemin, bool protegee = true)
{
    try {
        if (const QFileInfo ancienne(chemin); ancienne.isFile() && ancienne.size() > 0)
            return base.Copier_Vers(chemin);
    } catch (const ErreurBase& erreur) {
        if (erreur.cause != ErreurBase::Etrangere && erreur.cause != ErreurBase::Endommagee
            && !(protegee && erreur.cause == ErreurBase::Protegee))
            throw;
    }
    FichierBase::Remplacer(base, chemin);
}

// Its row tells the version of a timetable. One that has lost it is no old one when its sessions have their hours.
bool Sans_Fiche(const Base& base)
{
    return base.Lire("SELECT 1 FROM `Etablissement` LIMIT 1").Vide() && base.Colonne_Existe("Emplois", "Debut");
}

// Beside a copy of the folder "Backup": where its timetable lies, for others may have the same name.
QString Note(const QString& copie)
{
    return FichiersBase::Sans_Extension(copie) + ".origine";
}

void Noter(const QString& copie, const QString& original)
{
    const QString ici = Fichiers::Chemin({});   // another station may know this folder by another path
    Fichiers::Ecrire(Note(copie), (original.startsWith(ici) ? original.mid(ici.size()) : original).toUtf8());
}

QString Numerotee(const QString& chemin, const QString& suite, int numero)
{
    return QStringLiteral("%1/%2%3_%4.mdb")
        .arg(Fichiers::Chemin(QStringLiteral("Backup")), QFileInfo(chemin).completeBaseName(), suite)
        .arg(numero, 3, 10, QChar('0'));
}

// "Backup/Brox_acte_000.mdb" …: the first free name, or else the oldest copy.
QString Nom_D_Acte(const QString& chemin)
{
    QFileInfo ancienne;
    for (int n = 0; n < copies_d_actes; ++n) {
        const QFileInfo copie(Numerotee(chemin, QStringLiteral("_acte"), n));
        if (!copie.exists())
            return copie.filePath();
        if (n == 0 || copie.lastModified() < ancienne.lastModified())
            ancienne = copie;
    }
    return ancienne.filePath();
}

// A free name is taken before the copy is made: another station may look for one in the same moment. Without any, the same comes twice.
QString Copier_Sous(const Base& base, QString (*nommer)(const QString&))
{
    EcritureSure::Faire_Dossier(Fichiers::Chemin(QStringLiteral("Backup")));
    QString nom = nommer(base.Chemin()), suivant;
    while (!QFile(nom).open(QIODevice::NewOnly) && (suivant = nommer(base.Chemin())) != nom)
        nom = suivant;
    const auto rendre = qScopeGuard([&] {
        if (QFileInfo(nom).size() == 0)
            QFile::remove(nom);
    });
    Copier_Entiere(base, nom);
    Noter(nom, base.Chemin());
    return nom;
}

// A backup of the timetable that `source` is about to replace.
QString Garder(const Base& source, const QString& remplace)
{
    using namespace FichiersBase;
    if (Est_Ouvert(source, Nom_Backup(remplace)))
        throw Erreur(Traduit("Le dossier « Backup » est plein : enlevez-en d'anciennes copies."));
    try {
        const Base ancien = Base::Fichier(remplace);
        Empreinte avant = ancien.Marque({});
        const QString gardee = Backup_Base(ancien);
        for (Empreinte apres = ancien.Marque({}); !(apres == avant); apres = ancien.Marque({})) {   // another station has just saved
            avant = apres;
            ancien.Copier_Vers(gardee);
        }
        return gardee;
    } catch (const ErreurBase& erreur) {
        if (erreur.cause != ErreurBase::Etrangere && erreur.cause != ErreurBase::Endommagee)
            throw;
        const QString gardee = Nom_Backup(remplace);   // a damaged file is kept as it is: somebody may save something out of it
        Fichiers::Ecrire(gardee, Fichiers::Lire(remplace));
        Noter(gardee, remplace);
        return gardee;
    }
}
}

QString FichiersBase::Sans_Extension(const QString& chemin)
{
    const QFileInfo fichier(chemin);
    return fichier.path() + '/' + fichier.completeBaseName();
}

bool FichiersBase::Est_Ouvert(const Base& base, const QString& chemin)
{
    std::error_code absent;
    return std::filesystem::equivalent(base.Chemin().toStdString(), chemin.toStdString(), absent);
}

void FichiersBase::Changer_Base(Contexte& contexte, const QString& chemin)
{
    // A missing or foreign file is refused before anything changes.
    if (!Base::Fichier(chemin).Table_Existe(QStringLiteral("Etablissement")))
        throw Erreur(Traduit("%1 n'est pas un emploi.").arg(chemin));
    Reglages& reglages = contexte.reglages;
    const QString source = Contexte::Nom_Source(chemin).trimmed(), complet = QFileInfo(chemin).absoluteFilePath();
    const QString ancien = Sources::Fichier(source), ancienne_base = reglages.Lire(Cles::Base), ancien_chemin = reglages.Lire(Cles::Path);
    // The file is opened last: whatever fails, the program still works in the old one, as the user is then told.
    try {
        Sources::Definir(source, complet);
        Sauver_Base(reglages, source, complet);
        Dossiers dossiers = Dossiers::Creer_Chemin(source, 1, false, reglages);
        contexte.Ouvrir_Base(source);
        contexte.dossiers = std::move(dossiers);
    } catch (const Erreur&) {
        Sources::Definir(source, ancien);
        Sauver_Base(reglages, ancienne_base, ancien_chemin);
        if (contexte.base.Ouverte())
            contexte.dossiers = Dossiers::Creer_Chemin(contexte.Nom_Base, 1, false, reglages);
        throw;
    }
}

QString FichiersBase::Chemin_Nouveau(const QString& nom)
{
    const QString propre = nom.trimmed();
    if (propre.isEmpty() || propre.startsWith('.') || propre.contains('/') || propre.contains('\\'))
        throw Erreur(Traduit("« %1 » ne peut pas être le nom d'un emploi.").arg(nom) + ' '
            + Traduit("Écrivez-le sans barre (/) ni point au début."));
    return Fichiers::Chemin(propre + ".mdb");
}

void FichiersBase::Copier_Emploi(const Base& base, const QString& chemin)
{
    if (Est_Ouvert(base, chemin))
        throw Erreur(Traduit("L'emploi ouvert ne peut pas être copié sur lui-même."));
    if (QFileInfo::exists(chemin) && !Base::Fichier(chemin).Table_Existe(QStringLiteral("Etablissement")))
        throw Erreur(Traduit("%1 n'est pas un emploi : il reste comme il est.").arg(chemin));
    // In a program folder, also in that of a share, others may have recorded absences since somebody took the timetable home.
    if (QFileInfo::exists(chemin) && QFileInfo::exists(QFileInfo(chemin).path() + "/Language.mdb"))
        Garder(base, chemin);
    base.Copier_Vers(chemin);
}

void FichiersBase::Copier_Securite(const Base& base, Acte acte)
{
    if (base.Sur_Serveur())
        return;
    try {
        if (acte == Courant) {
            Copier_Sous(base, &Nom_D_Acte);
            return;
        }
        // It would take the place of the copy before. Another name may be taken by another station in this moment.
        const QString nom = Nom_Backup(base.Chemin());
        if (nom == Numerotee(base.Chemin(), {}, dernier_backup) && QFileInfo::exists(nom))
            throw Erreur(Traduit("Le dossier « Backup » est plein : enlevez-en d'anciennes copies."));
        if (acte == Rare)
            Copier_Entiere(base, Fichier_Voisin(base, QStringLiteral(".Bak")));
        Backup_Base(base);
    } catch (const Erreur& erreur) {
        throw Erreur(Traduit("La copie de sécurité a échoué : rien n'est changé.") + '\n' + erreur.Texte());
    }
}

void FichiersBase::Accorder_Statuts(Base& base)
{
    for (const Ligne& ligne : base.Lire("SELECT DISTINCT `Nature` FROM `Enseignant` WHERE `Nature`<>''"))
        if (const QString statut = Statut_Enseignant(ligne.Texte(0)); statut != ligne.Texte(0))
            base.Ecrire("UPDATE `Enseignant` SET `Nature`=? WHERE `Nature`=?", {statut, ligne.Texte(0)});
}

bool FichiersBase::Completer(Base& base, const Version& version)
{
    constexpr Version premiere{3, 5, 7};   // before it, sessions lacked their hours and types too: that takes the whole upgrade
    if (version >= version_suite && Schema::Incompletes(base).isEmpty())
        return false;
    const auto completer = [&] {
        for (const QString& table : Schema::Incompletes(base)) {   // another station may have been quicker
            Schema::Assurer(base, table);
            if (!base.Sur_Serveur())
                Schema::Creer_Index(base, Schema::Trouver(table));
        }
        Accorder_Statuts(base);
        if (version < version_suite)
            base.Ecrire("UPDATE `Etablissement` SET `Major`=?, `Minor`=?, `version`=?",
                {version_suite.Major, version_suite.Minor, version_suite.version});
    };
    if (base.Sur_Serveur()) {
        try {
            return completer(), true;
        } catch (const ErreurBase&) {   // this account may not make tables: another one will, and until then a missing one is told
            return false;
        }
    }
    // When it lacks nothing but room in a column, long texts are refused as before, and all else works.
    const auto suffit = [&] { return version >= version_suite && Schema::Incompletes(base, false).isEmpty(); };
    try {
        if (QFileInfo(base.Chemin()).isWritable() && (version >= premiere || Sans_Fiche(base))) {
            const auto redire = qScopeGuard([usuel = AttenteBase::Dire(Traduit("Un instant : l'emploi est mis à jour, une seule fois."))] {
                AttenteBase::Dire(usuel);
            });
            const AttenteBase attente;   // from the first to the last step
            // All others wait for the transaction: the safety copy is made before it. It takes the place of yesterday's once the file is
            // complete, for one that cannot be completed is opened every day.
            const QString copie = Fichier_Voisin(base, QStringLiteral(".Bak")),
                          provisoire = copie + '.' + QUuid::createUuid().toString(QUuid::Id128);
            const auto ranger = qScopeGuard([&] { QFile::remove(provisoire); });
            const Empreinte avant = base.Marque({});
            if (!Schema::Incompletes(base).isEmpty())
                FichierBase::Remplacer(base, provisoire);
            base.Transaction([&] {
                const bool incomplete = !Schema::Incompletes(base).isEmpty();
                if (incomplete && !(base.Marque({}) == avant))   // somebody has saved; nothing is copied out of the connection that writes
                    FichierBase::Remplacer(Base::Fichier(base.Chemin()), provisoire);
                completer();
                if (Sans_Fiche(base))
                    Schema::Remettre_Lignes(base, QStringLiteral("Etablissement"));
                if (incomplete)
                    FichierBase::Placer(provisoire, copie);
            });
            return true;
        }
    } catch (const ErreurBase& erreur) {
        if (erreur.cause == ErreurBase::Occupee && !suffit())
            throw;
    } catch (const Erreur&) {   // no place for the safety copy
    }
    if (suffit())
        return false;
    Schema::Suppleer(base);
    return true;
}

void FichiersBase::Vider_Emploi_Actuel(Base& base, bool notes)
{
    Copier_Securite(base);
    base.Transaction([&] {
        for (const char* table : tables_videes)
            base.Ecrire(QStringLiteral("DELETE FROM `%1`").arg(table));
        for (const char* table : tables_des_notes)
            if (notes)
                base.Ecrire(QStringLiteral("DELETE FROM `%1`").arg(table));
    });
}

int FichiersBase::Compter_Suites(const Base& base)
{
    return Compter(base, tables_videes) - base.Lire("SELECT count(*) FROM `Emplois`")[0].Entier(0);
}

int FichiersBase::Compter_Notes(const Base& base)
{
    return Compter(base, tables_des_notes);
}

QString FichiersBase::Nom_Backup(const QString& chemin)
{
    int n = 0;
    while (n < dernier_backup && QFileInfo::exists(Numerotee(chemin, {}, n)))
        ++n;
    return Numerotee(chemin, {}, n);
}

QString FichiersBase::Backup_Base(const Base& base)
{
    return Copier_Sous(base, &Nom_Backup);
}

QString FichiersBase::Compacter_Base(Base& base)
{
    const QString copie = Backup_Base(base), travail = Fichier_Voisin(base, QStringLiteral(".tmp"));
    const auto fermer = qScopeGuard([&] { FichierBase::Garder_Droits(base, travail); });   // also where the disk is full
    base.Compacter(travail);
    return copie;
}

QString FichiersBase::Original_De(const QString& copie)
{
    static const QRegularExpression voisine("^(.+?)(\\.Bak)+$", QRegularExpression::CaseInsensitiveOption), numerotee("^(.+)_\\d{3}$");
    const QFileInfo fichier(copie);
    if (const auto trouve = voisine.match(fichier.fileName()); trouve.hasMatch())
        return fichier.absolutePath() + '/' + trouve.captured(1) + ".mdb";
    const auto trouve = numerotee.match(fichier.completeBaseName());
    const QDir dossier = fichier.absoluteDir();
    const bool ici = dossier == QDir(Fichiers::Chemin(QStringLiteral("Backup")));
    const QString note = QFileInfo::exists(Note(copie)) ? QString::fromUtf8(Fichiers::Lire(Note(copie))) : QString();
    // In that of a share, only a copy of its own timetable: elsewhere the paths of other stations lead to other files.
    if (!trouve.hasMatch() || (!ici && (dossier.dirName() != "Backup" || note.isEmpty() || QDir::isAbsolutePath(note))))
        return {};
    QString original;
    if (!note.isEmpty()) {
        original = (ici ? QDir(Fichiers::Dossier_Programme()) : QFileInfo(dossier.path()).dir()).filePath(note);
    } else {   // an old copy: of two timetables that have its name it may be the wrong one
        const QString nom = trouve.captured(1) + ".mdb", sien = Fichiers::Chemin(nom), source = Sources::Fichier(Contexte::Nom_Source(nom));
        original = source.isEmpty() ? sien : source;
        if (original != sien && QFileInfo::exists(sien))
            return {};
    }
    const QString premier = Original_De(original);   // a copy of a copy
    return premier.isEmpty() ? original : premier;
}

QString FichiersBase::Retablir(const QString& copie)
{
    const Base source = Base::Fichier(copie);
    if (!source.Table_Existe(QStringLiteral("Etablissement")))
        throw Erreur(Traduit("%1 n'est pas un emploi.").arg(copie));
    const QString original = Original_De(copie);
    const QString gardee = QFileInfo::exists(original) ? Garder(source, original) : QString();
    Copier_Entiere(source, original, false);
    return gardee;
}
