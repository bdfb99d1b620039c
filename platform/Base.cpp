#include "platform/Base.h"

#include "platform/AttenteBase.h"
#include "platform/FichierBase.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"
#include "platform/PiloteFichier.h"
#include "platform/PiloteServeur.h"
#include "platform/Reglages.h"
#include "platform/Traduction.h"

#include <QFile>
#include <QFileInfo>

namespace
{
constexpr QLatin1String source_debut("dsn=");

// ASCII letters only, as the database itself compares.
QChar Plier_Lettre(QChar c)
{
    return c >= 'A' && c <= 'Z' ? QChar(c.unicode() + 32) : c;
}

QString Fichier_De_Connexion(const QString& chaine)
{
    const qsizetype debut = chaine.indexOf(source_debut, 0, Qt::CaseInsensitive);
    if (debut < 0)
        throw Erreur(QStringLiteral("Connexion inconnue : %1").arg(chaine));
    // "DSN=" has nothing after the name, which comes from a file's name and may hold a semicolon.
    const QString suite = chaine.mid(debut + source_debut.size());
    const QString source = (debut == 0 ? suite : suite.section(';', 0, 0)).trimmed();
    const QString fichier = Sources::Fichier(source);
    if (fichier.isEmpty())
        throw Erreur(Traduit("Source de données inconnue : %1").arg(source));
    return fichier;
}

PiloteFichier& En_Fichier(Pilote& pilote)
{
    auto* fichier = dynamic_cast<PiloteFichier*>(&pilote);
    if (!fichier)
        throw Erreur(Traduit("Une base sur un serveur ne se copie pas comme un fichier."));
    return *fichier;
}
}

Base::Base(const QString& source) : Base(Fichier(Fichier_De_Connexion(source))) {}
Base::Base() = default;
Base::~Base() = default;
Base::Base(Base&&) noexcept = default;
Base& Base::operator=(Base&&) noexcept = default;

Base Base::Fichier(const QString& chemin)
{
    const AttenteBase attente;
    Base base;
    base.pilote = std::make_unique<PiloteFichier>(chemin);
    return base;
}

Base Base::Serveur(const AccesServeur& acces)
{
    const AttenteBase attente;
    Base base;
    base.pilote = std::make_unique<PiloteServeur>(acces);
    return base;
}

Pilote& Base::Ouvert() const
{
    if (!pilote)
        throw Erreur(QStringLiteral("Base fermée"));
    return *pilote;
}

bool Base::Sur_Serveur() const
{
    return dynamic_cast<const PiloteServeur*>(pilote.get()) != nullptr;
}

QString Base::Chemin() const
{
    const auto* fichier = dynamic_cast<const PiloteFichier*>(pilote.get());
    return fichier ? fichier->Chemin() : QString();
}

Lignes Base::Lire(const QString& sql, const QVariantList& valeurs) const
{
    const AttenteBase attente;
    return Ouvert().Lire(sql, valeurs);
}

int Base::Ecrire(const QString& sql, const QVariantList& valeurs)
{
    const AttenteBase attente;
    return Ouvert().Executer(sql, valeurs, nullptr);
}

void Base::Ecrire_Tout(const QString& sql, const std::vector<QVariantList>& lignes)
{
    Ouvert().Transaction(Pilote::Au_Besoin, [&] {
        for (const QVariantList& ligne : lignes)
            Ecrire(sql, ligne);
    });
}

int Base::Dernier_Ident() const
{
    return Ouvert().Dernier_Ident();
}

void Base::Transaction(const std::function<void()>& travail)
{
    Ouvert().Transaction(Pilote::D_Avance, travail);
}

QStringList Base::Tables() const
{
    QStringList noms;
    for (const Ligne& ligne : Lire(Ouvert().Catalogue()))
        noms << ligne.Texte(0);
    return noms;
}

std::vector<Colonne> Base::Colonnes(const QString& table) const
{
    const AttenteBase attente;
    return Ouvert().Colonnes(table);
}

bool Base::Colonne_Existe(const QString& table, const QString& colonne) const
{
    return std::ranges::any_of(Colonnes(table), [&](const Colonne& presente) { return Egaux(presente.nom, colonne); });
}

void Base::Copier_Vers(const QString& chemin) const
{
    PiloteFichier& source = En_Fichier(Ouvert());
    if (!QFileInfo::exists(chemin))
        return FichierBase::Remplacer(*this, chemin);
    const AttenteBase attente;
    // A new one, which nobody has open, is written in one piece: page by page, a share would be asked hundreds of times.
    if (const QByteArray contenu = QFileInfo(chemin).size() == 0 ? source.Contenu() : QByteArray(); !contenu.isEmpty())
        return Fichiers::Ecrire(chemin, contenu);
    const Base copie = Fichier(chemin);
    En_Fichier(*copie.pilote).Reprendre_De(source);
}

void Base::Compacter(const QString& travail)
{
    En_Fichier(Ouvert()).Compacter(travail);
}

Empreinte Base::Marque(std::initializer_list<const char*> tables) const
{
    const AttenteBase attente;   // most acts begin here: a silent share is met here first
    return pilote ? pilote->Marque(tables) : Empreinte{};
}

QString Base::Nom(const QString& nom)
{
    return '`' + QString(nom).replace('`', QLatin1String("``")) + '`';
}

QString Base::Liste(const QStringList& colonnes)
{
    QStringList noms;
    for (const QString& colonne : colonnes)
        noms << Nom(colonne);
    return noms.join(", ");
}

QString Base::Insertion(const QString& table, const QStringList& colonnes)
{
    return QStringLiteral("INSERT INTO %1 (%2) VALUES (%3)").arg(Nom(table), Liste(colonnes), QStringList(colonnes.size(), "?").join(", "));
}

QString Base::Modification(const QString& table, const QStringList& colonnes)
{
    QStringList changements;
    for (const QString& colonne : colonnes)
        changements << Nom(colonne) + "=?";
    return QStringLiteral("UPDATE %1 SET %2 WHERE rowid=?").arg(Nom(table), changements.join(", "));
}

bool Base::Egaux(const QString& a, const QString& b)
{
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](QChar x, QChar y) { return Plier_Lettre(x) == Plier_Lettre(y); });
}

QString Base::Plier(const QString& texte)
{
    const auto grande = std::find_if(texte.begin(), texte.end(), [](QChar c) { return c >= 'A' && c <= 'Z'; });
    if (grande == texte.end())
        return texte;
    QString plie = texte;
    std::transform(plie.begin(), plie.end(), plie.begin(), Plier_Lettre);
    return plie;
}

int ContenuLignes::Position(const QString& colonne) const
{
    for (int c = 0; c < colonnes.size(); ++c)
        if (Base::Egaux(colonnes[c], colonne))
            return c;
    return -1;
}

int Ligne::Position(const QString& colonne) const
{
    const int c = contenu->Position(colonne);
    if (c < 0)
        throw ErreurBase(ErreurBase::Colonne_Absente, colonne);
    return c;
}

const QVariant& Ligne::Valeur(int colonne) const
{
    if (colonne < 0 || rang < 0 || rang >= contenu->nombre || colonne >= contenu->colonnes.size())
        throw Erreur(QStringLiteral("Colonne inconnue : %1").arg(colonne));
    return contenu->valeurs[size_t(rang) * size_t(contenu->colonnes.size()) + size_t(colonne)];
}

QVariantList Ligne::Valeurs() const
{
    QVariantList valeurs;
    for (int c = 0; c < contenu->colonnes.size(); ++c)
        valeurs << Valeur(c);
    return valeurs;
}

QString Ligne::Texte(int colonne) const
{
    const QVariant& valeur = Valeur(colonne);
    if (valeur.isNull())   // as most columns of a session are
        return {};
    switch (valeur.typeId()) {
    case QMetaType::Double: return Nombres::Texte(valeur.toDouble());
    case QMetaType::LongLong: return QString::number(valeur.toLongLong());
    default: return valeur.toString();
    }
}

int Ligne::Entier(int colonne) const
{
    const QVariant& valeur = Valeur(colonne);
    return valeur.typeId() == QMetaType::LongLong ? int(valeur.toLongLong()) : Nombres::Entier(valeur.toString());
}

double Ligne::Reel(int colonne) const
{
    const QVariant& valeur = Valeur(colonne);
    return valeur.typeId() == QMetaType::QString ? Nombres::Valeur(valeur.toString()) : valeur.toDouble();
}

bool Ligne::Vrai(int colonne) const
{
    const QVariant& valeur = Valeur(colonne);
    return valeur.typeId() == QMetaType::LongLong ? valeur.toLongLong() != 0 : Nombres::Vrai(valeur.toString());
}

QDate Ligne::Date(int colonne) const
{
    return QDate::fromString(Valeur(colonne).toString().left(10), Qt::ISODate);
}

bool Ligne::Nulle(int colonne) const
{
    return Valeur(colonne).isNull();
}

namespace
{
const QString reglages_sources = QStringLiteral("Sources");

// The name comes from a file's name, which may hold what ends a key of the settings.
QString Cle_De(QString source)
{
    return source.replace('=', QLatin1String("%3D")).replace('\n', QLatin1String("%0A"));
}
}

void Sources::Definir(const QString& nom, const QString& fichier)
{
    Reglages(reglages_sources).Ecrire(u"Sources", Cle_De(nom), fichier);
}

QString Sources::Fichier(const QString& nom)
{
    return Reglages(reglages_sources).Lire(u"Sources", Cle_De(nom));
}
