#include "common/tables/TableLue.h"

#include "common/run/Droits.h"
#include "common/school/Alphabet.h"
#include "common/tables/Domaine.h"
#include "common/tables/FichiersBase.h"
#include "common/tables/Liens.h"
#include "common/tables/Schema.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <QRegularExpression>

#include <limits>

using Propagation::Enregistrement;

namespace
{
const QString format_date = QStringLiteral("dd/MM/yyyy");

// What must hold a value although the file would store none, beside the names that other tables hold.
bool Est_Exigee(const QString& table, const QString& colonne)
{
    static const QStringList de_l_ecole{"Université", "Nom", "Année"};
    if (Base::Egaux(table, "Etablissement"))
        return de_l_ecole.contains(colonne, Qt::CaseInsensitive);
    return Base::Egaux(table, "Privileges") && Base::Egaux(colonne, "Nom");
}

// An older file may still declare a default that the suite has given up, like the date on which a teacher leaves.
bool Defaut_Perime(const QString& table, const QString& colonne)
{
    for (const Schema::Table& modele : Schema::Tables())
        if (Base::Egaux(modele.nom, table))
            return std::ranges::any_of(modele.colonnes, [&](const auto& c) { return Base::Egaux(c.nom, colonne) && c.defaut.isEmpty(); });
    return false;
}

bool Est_Entier(const Colonne& colonne)
{
    return colonne.type == "SMALLINT" || colonne.type == "INT" || colonne.type == "INTEGER";
}

bool Est_Reel(const Colonne& colonne)
{
    return colonne.type == "SINGLE" || colonne.type == "DOUBLE";
}

QVariant Lire_Entier(const Colonne& colonne, QString texte)
{
    static const QRegularExpression decimales("[.,]00?$");   // a spreadsheet wrote them; "1.000" may be a thousand
    const qint64 borne = colonne.type == "SMALLINT" ? std::numeric_limits<qint16>::max() : std::numeric_limits<qint32>::max();
    bool juste = false;
    const qint64 valeur = texte.remove(decimales).toLongLong(&juste);
    if (!juste)
        throw ErreurChamp(colonne.nom, Traduit("un nombre entier est attendu."));
    if (valeur < -borne - 1 || valeur > borne)
        throw ErreurChamp(colonne.nom, Traduit("%1 au plus.").arg(borne));
    return valeur;
}

QVariant Lire_Reel(const Colonne& colonne, QString texte)
{
    bool juste = false;
    const double valeur = texte.replace(',', '.').toDouble(&juste);
    if (!juste || !std::isfinite(valeur))
        throw ErreurChamp(colonne.nom, Traduit("un nombre est attendu."));
    return colonne.type == "SINGLE" ? Nombres::Simple(valeur) : valeur;
}

QVariant Lire_Date(const Colonne& colonne, const QString& texte)
{
    const QString barree = QString(texte).replace('-', '/').replace('.', '/');
    for (const char* format : {"d/M/yyyy", "yyyy/M/d"})
        if (const QDate date = QDate::fromString(barree, QLatin1String(format)); date.isValid())
            return date;
    throw ErreurChamp(colonne.nom, Traduit("une date est attendue, comme 14/09/2026."));
}

QVariant Lire_Bit(const Colonne& colonne, const QString& texte)
{
    if ((QStringList{"0", "Faux", "False"} + Traductions("Non")).contains(texte, Qt::CaseInsensitive))
        return 0;
    if ((QStringList{"1", "-1", "Vrai", "True"} + Traductions("Oui")).contains(texte, Qt::CaseInsensitive))
        return 1;
    throw ErreurChamp(colonne.nom, Traduit("Oui ou Non est attendu."));
}

// Of a semester; 0 means the whole year in other tables. What was wrong before and did not change does not bar the row. `avant` is empty
// for a new one.
void Verifier_Tranche(const Base& base, const Enregistrement& avant, const Enregistrement& apres)
{
    const auto change = [&](const char* colonne) { return apres[colonne] != avant[colonne]; };
    const auto date = [&](const char* colonne) { return QDate::fromString(apres[colonne], format_date); };
    const int ident = apres["Ident"].toInt();
    if (change("Ident") && ident < 1)
        throw ErreurChamp("Ident", Traduit("les semestres se comptent à partir de 1."));
    // A deleted semester leaves these under its number: those of another one must not be mixed with them.
    const auto porte = [&](int numero, const char* table, const char* colonne = "Tranche") {
        return base.Table_Existe(table)   // a file that no program has opened yet may lack it
            && !base.Lire(QStringLiteral("SELECT 1 FROM `%1` WHERE `%2`=? LIMIT 1").arg(table, colonne), {numero}).Vide();
    };
    const auto melerait = [&](const char* table) { return porte(ident, table) && porte(avant["Ident"].toInt(), table); };
    if (change("Ident") && !avant.Vide() && (porte(ident, "Notes", "Ident") || melerait("Emplois") || melerait("EXAMEN")))
        throw ErreurChamp("Ident", Traduit("ce numéro porte encore les séances, les examens ou les notes d'un semestre supprimé."));
    if ((change("Debut") || avant.Vide()) && !date("Debut").isValid())   // its weeks are counted from there
        throw ErreurChamp("Debut", Traduit("ce champ est obligatoire."));
    if ((change("Debut") || change("Fin")) && date("Fin").isValid() && date("Fin") < date("Debut"))
        throw ErreurChamp(change("Fin") ? "Fin" : "Debut", Traduit("le semestre finirait avant de commencer."));
}

// Of a weighting: with more than 100 % four marks of 20 would give an average of 22.
void Verifier_Parts(const Enregistrement& avant, const Enregistrement& apres)
{
    constexpr double tiers = 0.15;   // three times 33,3
    bool change = avant.Vide();
    double somme = 0;
    for (const char* part : {"TEST", "TP", "DS", "Autre", "Ex"}) {
        change |= apres[part] != avant[part];
        somme += apres[part].toDouble();
    }
    if (change && std::abs(somme - 100) > tiers)
        throw ErreurChamp("TEST", Traduit("les cinq parts font %1 % au lieu de 100 %.").arg(Nombres::Montrer(somme)));
}
}

bool Champs::Automatique(const Colonne& colonne)
{
    return colonne.cle && colonne.type == "INTEGER";
}

bool Champs::Secret(const Colonne& colonne)
{
    return colonne.nom.compare(u"motpasse", Qt::CaseInsensitive) == 0;
}

int Champs::Longueur(const Colonne& colonne)
{
    constexpr int sans_taille = 255, nombre_ou_date = 10;
    return colonne.taille > 0 ? colonne.taille : colonne.type == "TEXT" ? sans_taille : nombre_ou_date;
}

QString Champs::Texte(const Colonne& colonne, const QVariant& valeur)
{
    if (valeur.isNull() || Secret(colonne))
        return {};
    if (colonne.type == "DATE") {
        const QDate date = QDate::fromString(valeur.toString().left(10), Qt::ISODate);
        return date.isValid() ? date.toString(format_date) : valeur.toString();
    }
    if (colonne.type == "BIT")
        return Nombres::Vrai(valeur.toString()) ? QStringLiteral("1") : QStringLiteral("0");
    return valeur.typeId() == QMetaType::Double ? Nombres::Texte(valeur.toDouble()) : valeur.toString();
}

QString Champs::Nom(const QString& texte)
{
    return texte.simplified().replace(QChar(0x2019), '\'');
}

QString Champs::En_Chiffres(QString texte)
{
    for (QChar& signe : texte)
        if (signe.isDigit())
            signe = QChar(u'0' + signe.digitValue());
        else if (signe == u'\u066B' || signe == u'\u060C')
            signe = '.';
    return texte;
}

QString Champs::Racine(const QString& nom)
{
    QString lettres = En_Chiffres(nom.normalized(QString::NormalizationForm_KD)), racine;
    lettres.remove(u'\u0640').replace(u'\u0649', u'\u064A').replace(u'\u0629', u'\u0647');   // a stretched letter; "سلمى", "فاطمة"
    for (const QChar c : lettres)
        if (c.isLetterOrNumber() || c == '+' || c == '#')
            racine += c.toCaseFolded();
    while (racine.size() > 1 && racine.startsWith('0'))   // a spreadsheet takes the number of a card for an amount
        racine.remove(0, 1);
    return racine;
}

void Champs::Verifier_Conversion(const Colonne& colonne, const QString& texte)
{
    const QStringList nombres = QString(texte).remove(' ').split('/');
    const auto lisible = [](const QString& nombre) {
        bool lu = false;
        Nombres::Tape(nombre).toDouble(&lu);
        return lu;
    };
    if ((colonne.nom == "Conversion" || colonne.nom.startsWith("Type")) && !texte.trimmed().isEmpty()
        && (nombres.size() != 3 || !std::ranges::all_of(nombres, lisible)))
        throw ErreurChamp(colonne.nom, Traduit("trois nombres séparés par « / » sont attendus, comme 1/0,5/0."));
}

QVariant Champs::Valeur(const Colonne& colonne, const QString& texte)
{
    const bool est_texte = colonne.type == "TEXT" || colonne.type.isEmpty();
    const QString net = est_texte ? texte : En_Chiffres(texte.trimmed());
    if (net.trimmed().isEmpty()) {
        if (colonne.obligatoire)
            throw ErreurChamp(colonne.nom, Traduit("ce champ est obligatoire."));
        return {};
    }
    if (Secret(colonne))
        return MotDePasse::Hacher(texte);
    if (Est_Entier(colonne))
        return Lire_Entier(colonne, net);
    if (Est_Reel(colonne))
        return Lire_Reel(colonne, net);
    if (colonne.type == "DATE")
        return Lire_Date(colonne, net);
    if (colonne.type == "BIT")
        return Lire_Bit(colonne, net);
    if (colonne.taille > 0 && net.size() > colonne.taille)
        throw ErreurChamp(colonne.nom, Traduit("%1 caractères au plus.").arg(colonne.taille));
    return net;
}

TableLue::TableLue(Base& base, const QString& table) : base(&base), nom(table), colonnes(base.Colonnes(table))
{
    if (colonnes.empty())
        throw Erreur(Traduit("Table inconnue : %1").arg(table));
    for (Colonne& colonne : colonnes) {
        colonne.obligatoire |= Est_Exigee(table, colonne.nom) || Est_Cle(Position(colonne.nom));
        if (!colonne.defaut.isEmpty() && Defaut_Perime(table, colonne.nom))
            colonne.defaut.clear();
    }
}

std::vector<TableLue::Rangee> TableLue::Selection(const QString& condition, const QVariantList& liees) const
{
    QString sql = QStringLiteral("SELECT rowid");
    for (const Colonne& colonne : colonnes)
        sql += ", " + Base::Nom(colonne.nom);
    std::vector<Rangee> lues;
    for (const Ligne& ligne : base->Lire(sql + " FROM " + Base::Nom(nom) + condition + " ORDER BY rowid", liees)) {
        std::vector<QVariant>& valeurs = lues.emplace_back(Rangee{ligne.Valeur(0).toLongLong(), {}}).valeurs;
        valeurs.reserve(colonnes.size());
        for (int c = 1; c <= int(colonnes.size()); ++c)
            valeurs.push_back(ligne.Valeur(c));
    }
    return lues;
}

void TableLue::Lire(const QString& colonne, const QString& valeur)
{
    rangees = colonne.isEmpty() ? Selection() : Selection(" WHERE " + Base::Nom(colonne) + "=?", {valeur});
}

void TableLue::Trier(const QString& colonne)
{
    if (colonne.isEmpty())
        return;
    const int c = Position(colonne);
    if (c < 0)
        throw Erreur(QStringLiteral("Colonne inconnue : %1").arg(colonne));
    const auto valeur = [c](const Rangee& rangee) -> const QVariant& { return rangee.valeurs[size_t(c)]; };
    if (colonnes[size_t(c)].type == "TEXT" || colonnes[size_t(c)].type == "DATE")
        Ranger_Selon(rangees, [&, lettres = QCollator(QLocale(QLocale::French))](const Rangee& rangee) {
            return lettres.sortKey(valeur(rangee).toString());
        });
    else
        Ranger_Selon(rangees, [&](const Rangee& rangee) { return std::pair(!valeur(rangee).isNull(), valeur(rangee).toDouble()); });
}

QString TableLue::Montrer(int rang, int colonne) const
{
    const QString texte = Texte(rang, colonne);
    return Est_Reel(colonnes[size_t(colonne)]) ? Nombres::Montrer(texte) : texte;
}

int TableLue::Position(const QString& colonne) const
{
    for (size_t c = 0; c < colonnes.size(); ++c)
        if (colonnes[c].nom.compare(colonne, Qt::CaseInsensitive) == 0)
            return int(c);
    return -1;
}

bool TableLue::Est_Cle(int colonne) const
{
    return std::ranges::any_of(
        Liens::De(nom), [&](const Liens::Cle* cle) { return !cle->facultative && Position(cle->colonne) == colonne; });
}

int TableLue::Trouver(qint64 ident) const
{
    const auto trouvee = std::ranges::find(rangees, ident, &Rangee::ident);
    return trouvee == rangees.end() ? -1 : int(trouvee - rangees.begin());
}

TableLue::Rangee TableLue::Relire(qint64 ident) const
{
    const std::vector<Rangee> presentes = Selection(" WHERE rowid=?", {ident});
    return presentes.empty() ? Rangee{} : presentes.front();
}

Enregistrement TableLue::Textes(const Rangee& rangee, const Saisie& saisie) const
{
    Enregistrement textes;
    for (size_t c = 0; c < colonnes.size(); ++c) {
        const auto tapee = saisie.find(int(c));
        textes.Poser(colonnes[c].nom, tapee == saisie.end() ? Champs::Texte(colonnes[c], rangee.valeurs[c]) : tapee->second);
    }
    return textes;
}

// The number of a row is no proof: a compaction may have given it to another one. Its key is, or else its name.
bool TableLue::Est_Meme(const Rangee& lue, const Rangee& presente) const
{
    if (presente.valeurs.empty())
        return false;
    const bool a_une_cle = std::ranges::any_of(colonnes, &Colonne::cle);
    bool reconnue = Nombre() == 1;   // the institution
    for (int c = 0; c < int(colonnes.size()); ++c) {
        const Colonne& colonne = colonnes[size_t(c)];
        const bool horaire = Base::Egaux(nom, "Seances") && Base::Egaux(colonne.nom, "Seance");   // which no other table names
        if (!(a_une_cle ? colonne.cle : Est_Cle(c) || horaire))
            continue;
        if (presente.valeurs[size_t(c)] != lue.valeurs[size_t(c)])
            return false;
        reconnue = true;
    }
    return reconnue || presente.valeurs == lue.valeurs;
}

// What was read is brought up to date, but for texts that the user has not been told of yet.
void TableLue::Reprendre(int rang, const Saisie& saisie)
{
    Rangee& lue = rangees[size_t(rang)];
    const Rangee presente = Relire(lue.ident);
    if (!Est_Meme(lue, presente))
        throw ErreurConcurrence();
    for (size_t c = 0; c < colonnes.size(); ++c) {
        if (std::exchange(lue.valeurs[c], presente.valeurs[c]) == presente.valeurs[c])
            continue;
        const auto tapee = saisie.find(int(c));
        const QString autre = Champs::Texte(colonnes[c], presente.valeurs[c]);
        if (tapee != saisie.end() && tapee->second != autre)
            throw ErreurChamp(
                colonnes[c].nom, Traduit("un autre poste y a mis « %1 ». Enregistrez encore pour garder votre texte.").arg(autre));
    }
}

// What goes into the table. A new row names every column that must hold a value, so that a missing one is heard of, and leaves
// the table's own defaults alone where nothing was typed.
QVariantMap TableLue::Valeurs(bool neuve, const Saisie& saisie) const
{
    QVariantMap valeurs;
    for (int c = 0; c < int(colonnes.size()); ++c) {
        const Colonne& colonne = colonnes[size_t(c)];
        const auto tapee = saisie.find(c);
        if (Champs::Automatique(colonne) || (tapee == saisie.end() && (!neuve || !colonne.defaut.isEmpty())))
            continue;
        const QString texte = tapee == saisie.end() ? QString() : tapee->second;
        const QVariant valeur = Champs::Valeur(colonne, texte);
        if (!neuve || !valeur.isNull() || colonne.defaut.isEmpty())
            valeurs.insert(colonne.nom, valeur);
    }
    return valeurs;
}

TableLue::Rangee TableLue::Enregistrer(int rang, const Saisie& tapee, const QStringList& fusions)
{
    const bool neuve = rang < 0;
    const Saisie saisie = Comprendre(tapee);
    const QVariantMap par_colonne = Valeurs(neuve, saisie);
    const QStringList noms = par_colonne.keys();
    QVariantList valeurs = par_colonne.values();
    Rangee ecrite;
    Droits::Garder_Un_Administrateur(*base, nom, [&] {
        if (!neuve)
            Reprendre(rang, saisie);
        if (Base::Egaux(nom, "Grade"))
            for (const auto& [c, texte] : saisie)
                Champs::Verifier_Conversion(colonnes[size_t(c)], texte);
        if (!neuve)
            if (const QString commun = Propagation::Fusion(*base, nom, Textes((*this)[rang]), Textes((*this)[rang], saisie));
                !commun.isEmpty() && !fusions.contains(commun))
                throw ErreurFusion(commun);
        if (neuve && noms.isEmpty()) {
            base->Ecrire(QStringLiteral("INSERT INTO %1 DEFAULT VALUES").arg(Base::Nom(nom)));
        } else if (neuve) {
            Ecrire(Base::Insertion(nom, noms), valeurs, saisie);
        } else if (!noms.isEmpty()) {
            valeurs << (*this)[rang].ident;
            Ecrire(Base::Modification(nom, noms), valeurs, saisie);
        }
        ecrite = Relire(neuve ? base->Dernier_Ident() : (*this)[rang].ident);
        const Enregistrement avant = neuve ? Enregistrement() : Textes((*this)[rang]), apres = Textes(ecrite);
        if (Base::Egaux(nom, "Tranche"))
            Verifier_Tranche(*base, avant, apres);
        if (Base::Egaux(nom, "Coefficient"))
            Verifier_Parts(avant, apres);
        if (!neuve)
            Propagation::Propager_Nom(*base, nom, avant, apres);
    });
    return ecrite;
}

// A misspelt class would leave the student in no list at all, and a misspelt grade its teacher without pay.
TableLue::Saisie TableLue::Comprendre(Saisie saisie) const
{
    for (auto& [c, texte] : saisie) {
        const QString& colonne = colonnes[size_t(c)].nom;
        const Domaine domaine(*base, nom, colonne);
        if (const QString compris = domaine.Comprendre(texte); !compris.isEmpty())
            texte = compris;
        else if (domaine.Ferme() && !texte.trimmed().isEmpty())
            throw ErreurChamp(colonne,
                (Base::Egaux(colonne, "Classe")
                        ? Traduit("« %1 » n'existe pas. Choisissez une classe de la liste, ou laissez ce champ vide pour l'instant.")
                        : Traduit("« %1 » n'est pas dans la liste de la fiche."))
                    .arg(Champs::Nom(texte)));
        else if (Est_Cle(c) || Liens::Nommee_Dans(nom, colonne).first)   // the name of a record, or of one that is still to come
            texte = Champs::Nom(texte);
    }
    return saisie;
}

// A value that must be unique and is not: told at its column, not in the words of the database.
void TableLue::Ecrire(const QString& sql, const QVariantList& valeurs, const Saisie& saisie)
{
    try {
        base->Ecrire(sql, valeurs);
    } catch (const ErreurBase& erreur) {
        if (erreur.cause != ErreurBase::Doublon)
            throw;
        const QString& colonne = erreur.objet;
        const auto tapee = saisie.find(Position(colonne));
        throw ErreurChamp(colonne, Traduit("« %1 » existe déjà.").arg(tapee == saisie.end() ? QString() : tapee->second));
    }
}

void TableLue::Supprimer(int rang)
{
    if (Suites_De(rang).Nombreuses())
        FichiersBase::Copier_Securite(*base, FichiersBase::Courant);
    Droits::Garder_Un_Administrateur(*base, nom, [&] {
        if (Relire((*this)[rang].ident).valeurs != (*this)[rang].valeurs)   // what was seen, and nothing else, is deleted
            throw ErreurConcurrence();
        base->Ecrire(QStringLiteral("DELETE FROM %1 WHERE rowid=?").arg(Base::Nom(nom)), {(*this)[rang].ident});
        Propagation::Supprimer_Cascade(*base, nom, Textes((*this)[rang]));
    });
    Relire_Les_Parties();
}

// The parts of a semester follow its number, and stand in the same table.
void TableLue::Relire_Les_Parties()
{
    if (!Base::Egaux(nom, "Tranche"))
        return;
    for (Rangee& une : rangees)
        if (Rangee presente = Relire(une.ident); Est_Meme(une, presente))
            une = std::move(presente);
}

// Thirty students bear one family name, and each class has its own subject "Analyse".
QString TableLue::Nom_De(int rang) const
{
    const QString nom_seul = Nom_Seul(rang);
    const auto par_classe = [](const Liens::Cle* cle) { return cle->homonymes == Liens::Par_Classe; };
    if (std::ranges::none_of(Liens::De(nom), par_classe))
        return nom_seul;
    const auto texte = [&](const char* colonne) { return Position(colonne) < 0 ? QString() : Texte(rang, Position(colonne)); };
    const QString qui = (nom_seul + ' ' + texte("Prénom")).trimmed(),
                  classe = texte("Classe").isEmpty() ? texte("Catégorie") : texte("Classe");
    return classe.isEmpty() ? qui : qui + ", " + classe;
}

// In Arabic by its Arabic name. By the text that other tables name it by, or else its first one: a semester by its name, not its number.
QString TableLue::Nom_Seul(int rang) const
{
    if (QLocale().language() == QLocale::Arabic)
        for (const char* arabe : {"Nom_Ar", "Tranche_Ar"})
            if (const int c = Position(arabe); c >= 0 && !Texte(rang, c).isEmpty())
                return Texte(rang, c);
    for (const bool cle : {true, false})
        for (int c = 0; c < int(colonnes.size()); ++c)
            if (colonnes[size_t(c)].type == "TEXT" && (!cle || Est_Cle(c)) && !Texte(rang, c).isEmpty())
                return Texte(rang, c);
    return {};
}

QString TableLue::Suites(int rang) const
{
    const Propagation::Suites suites = Suites_De(rang);
    QStringList lignes;
    for (const auto& [nombre, texte] :
        {std::pair{suites.supprimees, Traduit("Séances et autres lignes supprimées avec : %1")},
            {suites.effacees, Traduit("Séances et autres lignes qui perdront ce nom : %1")},
            {suites.gardees, Traduit("Séances et autres lignes qui garderont ce nom : %1")}, {suites.notes, Traduit("Notes perdues : %1")}})
        if (nombre > 0)
            lignes << texte.arg(nombre);
    if (Base::Egaux(nom, "Enseignant") && base->Table_Existe("Présence")   // one tells: to count them reads the whole year
        && !base->Lire("SELECT 1 FROM `Présence` WHERE `Nom`=? LIMIT 1", {Texte(rang, Position("Nom"))}).Vide())
        lignes << Traduit("Les présences déjà notées garderont ce nom.");
    // Loads are counted from the sessions, those already given too. A file of lists alone has none.
    if (suites.supprimees > 0 && Base::Egaux(nom, "Classe") && base->Table_Existe("Emplois") && base->Table_Existe("Tranche")) {
        const QString donnees
            = "SELECT count(*) FROM `Emplois` WHERE `Classe`=? AND `Tranche` IN (SELECT `Ident` FROM `Tranche` WHERE `Debut`<=?)";
        if (const int nombre = base->Lire(donnees, {Texte(rang, Position("Nom")), QDate::currentDate()})[0].Entier(0); nombre > 0)
            lignes << Traduit("Séances d'un semestre déjà commencé : %1. Leurs heures quitteront les charges.").arg(nombre);
    }
    if (suites.Nombreuses() && !base->Sur_Serveur())
        lignes << Traduit("L'emploi d'avant reste dans « Backup ».");
    return lignes.join('\n');
}

void TableLue::Poser(int rang, Rangee rangee)
{
    if (rang < 0)
        rangees.push_back(std::move(rangee));
    else
        rangees[size_t(rang)] = std::move(rangee);
    Relire_Les_Parties();
}
