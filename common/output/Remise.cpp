#include "common/output/Remise.h"

#include "common/run/Billet.h"
#include "common/run/Suite.h"
#include "common/sessions/Semestre.h"
#include "platform/Fichiers.h"
#include "platform/Programmes.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QImage>
#include <QMimeData>
#include <QRegularExpression>

namespace
{
const QString entete = QStringLiteral("Séance=");
const QString fin_ligne = QStringLiteral("\r\n");
const QRegularExpression blancs(QStringLiteral("\\s+"));

// What follows a blank would be taken for another command, and "GL1 A" would share its file with "GL1 B".
QString Un_Mot(const QString& texte)
{
    return texte.simplified().replace(' ', '_');
}

// A line that was written by hand may name "Ben Salah": the name runs to the next key.
LigneCommande Avec_Nom_Entier(const LigneCommande& ligne)
{
    static const QRegularExpression nom(R"((?<!\S)Ens=([^=\t]*?) +(?:Email=|File=|(?:View +)?(?:Print +)?Nom=))");
    QString texte = ligne.Texte();
    const QRegularExpressionMatch trouve = nom.match(texte);
    if (trouve.hasMatch() && ligne.Apres("Ens="))
        texte.replace(trouve.capturedStart(1), trouve.capturedLength(1), Un_Mot(trouve.captured(1)));
    return LigneCommande(texte);
}

// A folder ends at a tab. Without one nobody knows where, and the file goes to the program folder.
Remise Lire_Ligne_Commande(const LigneCommande& ligne)
{
    return {
        .dossier
        = ligne.Texte().contains('\t') ? ligne.Apres("Path=").value_or(Fichiers::Dossier_Programme()) : Fichiers::Dossier_Programme(),
        .destinataire = ligne.Apres("Ens=").value_or(QString()),
        .modele = ligne.Apres("File=").value_or(QString()),
        .titre = ligne.Apres("Nom=").value_or(QString()),
        .courriel = ligne.Apres("Email="),
        .en_fichier = ligne.Contient("PDF") || ligne.Apres("Email=").has_value(),
        .voir = ligne.Contient("View"),
        .imprimer = ligne.Contient("Print"),
        .filigrane = ligne.Apres("Filigrane=").value_or(QString()),
    };
}

QStringList Lire_Presse_Papiers(const QString& texte)
{
    if (!texte.startsWith(entete))
        return {};
    QStringList lignes = texte.mid(entete.size()).replace(fin_ligne, "\n").split('\n');   // clipboards may change the line ends
    if (lignes.constLast().isEmpty())
        lignes.removeLast();
    return lignes;
}

QClipboard* Presse_Papiers()
{
    return qobject_cast<QGuiApplication*>(QCoreApplication::instance()) ? QGuiApplication::clipboard() : nullptr;
}

void Copier(const QString& texte)
{
    QClipboard* presse = Presse_Papiers();
    if (!presse)
        return;
    auto* contenu = new QMimeData;
    if (const QImage image = presse->image(); !image.isNull())
        contenu->setImageData(image);
    contenu->setText(texte);
    presse->setMimeData(contenu);
}
}

QString Remise::Nom_Destinataire(const Contexte& contexte) const
{
    const QString nom = Un_Mot(destinataire);
    if (contexte.base.Ouverte())
        for (const auto& [table, genre] : {std::pair("Enseignant", Noms::Enseignant), {"Classe", Noms::Classe}})
            for (const Ligne& ligne : contexte.base.Lire("SELECT `Nom` FROM " + Base::Nom(table)))
                if (Un_Mot(ligne.Texte(0)) == nom)
                    return contexte.noms.Traduire_Nom(ligne.Texte(0), genre);
    return QString(nom).replace('_', ' ');
}

QString Remise::Ligne_Commande() const
{
    QString ligne = "Path=" + dossier + '\t' + (en_fichier ? "PDF " : "") + " Ens=" + Un_Mot(destinataire) + ' ';
    if (courriel)
        ligne += " Email=" + QString(*courriel).remove(blancs) + ' ';   // "a@x.tn; b@x.tn" are two addresses
    if (!modele.isEmpty())
        ligne += " File=" + modele + ' ';
    if (!filigrane.isEmpty())
        ligne += " Filigrane=" + filigrane + ' ';
    return ligne + (voir ? " View" : "") + (imprimer ? " Print Nom=" : "  Nom=") + titre;
}

QString Remise::Texte() const
{
    return entete + lignes.join(fin_ligne) + (lignes.isEmpty() ? QString() : fin_ligne);
}

QString Remise::Envoyer(const Contexte& contexte, bool attendre) const
{
    Copier(Texte());
    if (imprimer || attendre)
        return Programmes::Executer(Suite::Convocations, retour + (' ' + Ligne_Commande()), Billet::Emettre(contexte), Texte());
    Programmes::Exiger(Suite::Convocations, Ligne_Commande(), Billet::Emettre(contexte), Texte());
    return {};
}

Remise Remise::Recevoir(const LigneCommande& ligne)
{
    const QString prive = Programmes::Texte_Remis();
    return Lire(ligne, prive.isEmpty() && Presse_Papiers() ? Presse_Papiers()->text() : prive);
}

Remise Remise::Lire(const LigneCommande& ligne, const QString& texte)
{
    Remise remise = Lire_Ligne_Commande(Avec_Nom_Entier(ligne));
    remise.lignes = Lire_Presse_Papiers(texte);
    return remise;
}

QStringList Matieres_Questionnaire(const Semestre& semestre, const QString& classe)
{
    QMap<QString, QString> matieres;   // by folded name
    for (const int rang : semestre.De(Semestre::Classe, classe)) {
        const Seine seine = semestre.Lire(rang);
        if (seine.Matiere().trimmed().isEmpty())
            continue;
        for (int bloc = 0; bloc < Seine::blocs; ++bloc)
            if (!seine.Matiere(bloc).trimmed().isEmpty())
                matieres.insert(Base::Plier(seine.Matiere(bloc)), seine.Matiere(bloc));
    }
    QStringList noms = matieres.values();
    std::ranges::sort(noms, [](const QString& a, const QString& b) { return QString::localeAwareCompare(a, b) < 0; });
    return noms;
}
