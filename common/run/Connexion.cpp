#include "common/run/Connexion.h"

#include "common/run/Droits.h"
#include "common/run/Lettres.h"
#include "platform/Traduction.h"

#include <algorithm>
#include <iterator>

const DomaineConnexion& Domaine_Connexion(Utilisateur::Domaine domaine)
{
    for (const DomaineConnexion& d : domaines_connexion)
        if (d.domaine == domaine)
            return d;
    throw Erreur(QStringLiteral("Domaine inconnu"));
}

Utilisateur::Domaine Domaine_De(const QString& mot)
{
    for (const DomaineConnexion& d : domaines_connexion)
        if (mot == QStringView(d.mot))
            return d.domaine;
    return Utilisateur::Aucun;
}

namespace
{
bool Est_Administrateur(Utilisateur::Domaine domaine, const QString& nom)
{
    return domaine == Utilisateur::Etendu && Base::Plier(nom) == "administrateur";
}

// As it was typed where the key "لا" gave one sign for its two letters.
QString Avec_Signes(QString mot_de_passe)
{
    for (const QChar signe : {u'\uFEF5', u'\uFEF7', u'\uFEF9', u'\uFEFB'})
        mot_de_passe.replace(QString(signe).normalized(QString::NormalizationForm_KC), signe);
    return mot_de_passe;
}
}

std::vector<Connexion::Compte> Connexion::Lire_Comptes(Utilisateur::Domaine domaine, const QString& nom) const
{
    if (nom.isEmpty())
        return {};
    const DomaineConnexion& d = Domaine_Connexion(domaine);
    QString sql = QStringLiteral("SELECT rowid, `motpasse`, %1 AS `Droit`, `Nom` FROM %2 WHERE `Nom`=? ");
    QVariantList noms{nom};
    if (domaine == Utilisateur::Etudiant) {   // an imported list may have parted what he takes for his name, or an older one have cut it
        sql += "OR ? COLLATE NOCASE IN (`Nom` || ' ' || `Prénom`, rtrim(substr(`Nom` || ' ' || `Prénom`, 1, 20))) ";
        noms << nom;
    }
    const Lignes lignes
        = base.Lire(sql.arg(Base::Nom(QString::fromUtf16(d.droit)), Base::Nom(QString::fromUtf16(d.table))) + "ORDER BY rowid", noms);
    // Without its row "Administrateur" has no password, like in a new file: nobody is locked out for ever.
    if (lignes.Vide() && Est_Administrateur(domaine, nom))
        return {Compte{0, {}, {QStringLiteral("Administrateur"), domaine, 0, {}}}};
    std::vector<Compte> comptes;
    for (const Ligne& ligne : lignes) {
        Compte& compte = comptes.emplace_back(Compte{ligne.Entier(0), ligne.Texte("motpasse"), {}});
        compte.utilisateur.User = ligne.Texte("Nom");   // as it is written there, however it was typed
        compte.utilisateur.domaine = domaine;
        if (domaine == Utilisateur::Etendu && !ligne.Nulle("Droit"))
            compte.utilisateur.Niveau_Privilege = ligne.Entier("Droit");
        if (domaine == Utilisateur::Etudiant)
            compte.utilisateur.Classe = ligne.Texte("Droit");
    }
    return comptes;
}

// Who is called أيّوب seldom types his shadda.
std::vector<Connexion::Compte> Connexion::Lire_Semblables(Utilisateur::Domaine domaine, const QString& nom) const
{
    QString sql = "SELECT `Nom` FROM " + Base::Nom(QString::fromUtf16(Domaine_Connexion(domaine).table));
    if (domaine == Utilisateur::Etudiant)
        sql += " UNION SELECT `Nom` || ' ' || `Prénom` FROM `Etudiant`";
    std::vector<Compte> comptes;
    for (const Ligne& ligne : base.Lire(sql))
        if (Lettres(ligne.Texte(0)) == Lettres(nom))
            std::ranges::move(Lire_Comptes(domaine, ligne.Texte(0)), std::back_inserter(comptes));
    return comptes;
}

std::optional<Connexion::Compte> Connexion::Reconnaitre(
    Utilisateur::Domaine domaine, const QString& nom, const QString& mot_de_passe, bool* ancien) const
{
    std::vector<Compte> comptes = Lire_Comptes(domaine, nom.trimmed());
    if (comptes.empty())
        comptes = Lire_Semblables(domaine, nom.trimmed());
    const QString signes = Avec_Signes(mot_de_passe);
    std::optional<Compte> trouve;
    for (const Compte& compte : comptes) {
        bool clair = false;
        if (!MotDePasse::Verifier(mot_de_passe, compte.stocke, &clair)
            && (signes == mot_de_passe || !MotDePasse::Verifier(signes, compte.stocke, &clair)))
            continue;
        if (trouve && trouve->ligne != compte.ligne)
            throw Erreur(Traduit("Plusieurs ont ce nom et ce mot de passe : ajoutez le prénom, ou demandez un autre mot de passe."));
        trouve = compte;
        if (ancien)
            *ancien = clair;
    }
    return trouve;
}

void Connexion::Ecrire_Mot_De_Passe(const Compte& compte, const QString& mot_de_passe)
{
    const QString hache = MotDePasse::Hacher(mot_de_passe), table = QString::fromUtf16(Domaine_Connexion(compte.utilisateur.domaine).table);
    // In the file itself, not in what may stand beside one that can only be read.
    const QString ou = base.Sur_Serveur() ? QString() : QStringLiteral("main.");
    int ecrites = 0;
    Droits::D_Office(base, [&] {
        ecrites = compte.ligne == 0
            ? base.Ecrire("INSERT INTO " + ou + "`Privileges` (`Nom`, `motpasse`, `Privilège`) VALUES (?, ?, ?)",
                {compte.utilisateur.User, hache, compte.utilisateur.Niveau_Privilege})
            : base.Ecrire("UPDATE " + ou + Base::Nom(table) + " SET `motpasse`=? WHERE rowid=?", {hache, compte.ligne});
    });
    if (ecrites != 1)
        throw Erreur(Traduit("Rien n'est enregistré : « %1 » a été renommé ou supprimé entre-temps.").arg(compte.utilisateur.User));
}

std::optional<Utilisateur> Connexion::Ouvrir(Utilisateur::Domaine domaine, const QString& nom, const QString& mot_de_passe)
{
    bool ancien = false;
    const std::optional<Compte> compte = Reconnaitre(domaine, nom, mot_de_passe, &ancien);
    if (!compte) {
        ++Nbr_Essai;
        return {};
    }
    if (ancien) {
        try {
            Ecrire_Mot_De_Passe(*compte, mot_de_passe);
        } catch (const Erreur&) {
            // A file that cannot be written now lets its users in all the same; the next login replaces the value.
        }
    }
    Nbr_Essai = 0;
    return compte->utilisateur;
}

bool Connexion::Est_Premier(const Compte& compte) const
{
    const Utilisateur& u = compte.utilisateur;
    return locale && compte.stocke.isEmpty() && Est_Administrateur(u.domaine, u.User)
        && base.Lire("SELECT 1 FROM `Privileges` WHERE `Privilège`=0 AND `motpasse`<>'' LIMIT 1").Vide();   // else he gives it
}

QString Connexion::Administrateur() const
{
    const Lignes lignes = base.Lire("SELECT `Nom` FROM `Privileges` WHERE `Privilège`=0 AND `motpasse`<>'' "
                                    "ORDER BY `Nom`<>'Administrateur', rowid LIMIT 1");
    return lignes.Vide() ? QStringLiteral("Administrateur") : lignes[0].Texte(0);
}

bool Connexion::Premier_Mot_De_Passe(Utilisateur::Domaine domaine, const QString& nom) const
{
    const std::vector<Compte> comptes = Lire_Comptes(domaine, nom.trimmed());
    return !comptes.empty() && Est_Premier(comptes.front());
}

std::optional<Utilisateur> Connexion::Changer_Mot_De_Passe(
    Utilisateur::Domaine domaine, const QString& nom, const QString& ancien, const QString& nouveau)
{
    if (nouveau.trimmed().isEmpty())
        throw Erreur(QStringLiteral("Evitez des Mots de Passe Vides"));
    const std::vector<Compte> comptes = Lire_Comptes(domaine, nom.trimmed());
    const bool premier = !comptes.empty() && Est_Premier(comptes.front());
    const std::optional<Compte> compte = premier ? std::optional(comptes.front()) : Reconnaitre(domaine, nom, ancien);
    if (!compte) {
        ++Nbr_Essai;
        return {};
    }
    Ecrire_Mot_De_Passe(*compte, nouveau.trimmed());
    Nbr_Essai = 0;
    return compte->utilisateur;
}
