#include "exam/reports/Devoirs.h"

#include "common/run/Numerotes.h"
#include "common/school/Libelles.h"
#include "platform/Fichiers.h"
#include "platform/Nombres.h"
#include "platform/Traduction.h"

#include <algorithm>

namespace Vodura
{
namespace
{
// One whose subject was deleted keeps its row, but nobody sits it. The columns of `selection`. The rows of a whole year are many: they are
// not looked up by name.
enum Champ {
    Tranche,
    Semn,
    Code,
    Debut,
    Classe,
    Matiere,
    Duree,
    Salle,
    Surveillant,
    Responsable = Surveillant + 3,
    Salle2 = Responsable + 3
};
constexpr auto selection
    = "SELECT `Tranche`, `Semaine`, `Seance`, `Debut`, `Classe`, `Matière`, `Durée`, `Salle`, "
      "`Enseignant1`, `Enseignant2`, `Enseignant3`, `Resp1`, `Resp2`, `Resp3`, `Salle2`, `Salle3`, `Salle4` FROM `EXAMEN` WHERE `Matière`<>'' AND `Semaine` IN (%1)";

QString Condition_Semaines(const std::array<bool, 4>& cochees)
{
    QStringList numeros;
    for (size_t rang = 0; rang < cochees.size(); ++rang)
        if (cochees[rang] || std::ranges::count(cochees, true) == 0)
            numeros << QString::number(rang + 1);
    return numeros.join(", ");
}

struct Rangee
{
    QDate date;   // none: no date is told rather than a false one
    int minutes;
    Position position;
    Ligne ligne;

    auto Ordre() const { return std::tie(date, minutes, position); }
};

// Each exam is dated in the weeks of its own semester.
std::vector<Rangee> Lire_Rangees(const Base& base, const ChoixDevoirs& choix)
{
    std::map<int, DatesExamens> dates;
    for (const Calendrier::Tranche& tranche : Calendrier::Tranches(base))
        dates[tranche.Ident] = Examens::Charger_Dates_Examen(base, tranche);
    const QString sql = QString::fromUtf8(selection).arg(Condition_Semaines(choix.Chk_SS));
    std::vector<Rangee> rangees;
    for (const Ligne& ligne :
        choix.tranche ? base.Lire(sql + " AND `Tranche`=? ORDER BY rowid", {choix.tranche}) : base.Lire(sql + " ORDER BY rowid")) {
        const Position position = Position::De_Code(ligne.Texte(Code));
        const QDate premier = dates[ligne.Entier(Tranche)][SemaineExamen(ligne.Entier(Semn))];
        rangees.push_back({position.jour && premier.isValid() ? Calendrier::Date_Du_Jour(premier, position.jour) : QDate(),
            Minutes(ligne.Texte(Debut)).value_or(0), position, ligne});
    }
    std::ranges::stable_sort(rangees, {}, &Rangee::Ordre);
    return rangees;
}

// The names in three columns, each once. The last responsible teachers share a column.
QStringList Nommes(const Ligne& ligne, int premiere)
{
    QStringList noms;
    for (int colonne = premiere; colonne < premiere + 3; ++colonne)
        for (const QString& nom : ligne.Texte(colonne).split('\\', Qt::SkipEmptyParts))
            if (!noms.contains(nom.trimmed(), Qt::CaseInsensitive))
                noms << nom.trimmed();
    return noms;
}

// A letter may speak another language than the interface, which Traduit speaks.
QString Traduit_En(const Textes& textes, const QString& mot)
{
    const QString traduit = textes.Traduire_Mot(mot);
    return traduit.isNull() ? mot : traduit;
}

QString Texte_Duree(const Textes& textes, double minutes)
{
    QString heures = Nombres::Texte(std::round(minutes / 0.6) / 100);
    if (textes.langue == Langue::Francais)
        heures.replace('.', ',');
    return Traduit_En(textes, "%1 H").arg(heures);
}
}

Devoirs::Devoirs(const Contexte& contexte, const ChoixDevoirs& choix, Support support)
    : contexte(contexte), textes(contexte.textes), choix(choix)
{
    if (support == Lettre && !textes.Mode_Arabe())
        textes.langue = Langue::Francais;
    if (choix.Chk_Sur || choix.Chk_Res)
        Lire(support == Lettre ? QDate::currentDate() : QDate());   // nobody is called to what is over
}

void Devoirs::Lire(const QDate& premier)
{
    // The classes that sit an exam have a row each, and whoever is called to it has one duty.
    struct Devoir
    {
        QStringList quoi, classes, salles;
    };
    QHash<QString, std::vector<Devoir>> lus;
    std::map<std::pair<QDate, int>, QString> jours;   // the rows are many, their days few
    for (const Rangee& rangee : Lire_Rangees(contexte.base, choix)) {
        if (rangee.date.isValid() && rangee.date < premier)
            continue;
        const Ligne& ligne = rangee.ligne;
        QString& jour = jours[{rangee.date, rangee.position.jour}];
        if (jour.isEmpty() && rangee.position.jour)
            jour = Traduire_Jour(rangee.position.Jour(), textes.langue) + "  " + rangee.date.toString("dd/MM/yyyy");
        const auto nom = [&](Champ colonne, Noms::Genre genre) { return contexte.noms.Traduire_Nom(ligne.Texte(colonne), genre); };
        const QString classe = nom(Classe, Noms::Classe);
        QStringList salles;   // whoever is called must find the others
        for (const int colonne : {int(Salle), int(Salle2), Salle2 + 1, Salle2 + 2})
            if (!ligne.Texte(colonne).isEmpty())
                salles << nom(Champ(colonne), Noms::Salle);
        const auto appeler = [&](const QString& genre, int premiere) {
            const QStringList quoi{genre, jour, ligne.Texte(Debut), nom(Matiere, Noms::Matiere),
                ligne.Nulle(Duree) ? QStringLiteral(" ") : Texte_Duree(textes, ligne.Reel(Duree))};
            for (const QString& enseignant : Nommes(ligne, premiere)) {
                std::vector<Devoir>& siens = lus[Base::Plier(enseignant)];
                const auto meme
                    = std::ranges::find_if(siens, [&](const Devoir& d) { return d.quoi == quoi && !d.classes.contains(classe); });
                Devoir& devoir = meme == siens.end() ? siens.emplace_back(Devoir{quoi, {}, {}}) : *meme;
                devoir.classes << classe;
                devoir.salles << salles;
                devoir.salles.removeDuplicates();
            }
        };
        if (choix.Chk_Sur)
            appeler(Traduit_En(textes, "Surveillance"), Surveillant);
        if (choix.Chk_Res)
            appeler(Traduit_En(textes, "Responsabilité"), Responsable);
    }
    for (const auto& [enseignant, siens] : lus.asKeyValueRange())
        for (const auto& [quoi, classes, salles] : siens)
            devoirs[enseignant] << QStringList{quoi[0], quoi[1], quoi[2], choix.Chk_Classe ? classes.join('/') : QString(),
                choix.Chk_Matiere ? quoi[3] : " ", choix.Chk_indH ? quoi[4] : " ", choix.Chk_Salle ? salles.join(", ") : ". "}
                                       .join('\t');
}

QString Devoirs::Titre(const QString& nom, const FicheEnseignant& fiche) const
{
    const bool arabe = textes.Mode_Arabe();
    const QString montre = Oter_Point_Final(arabe && !fiche.Nom_Ar.isEmpty() ? fiche.Nom_Ar : nom);
    const QString titre = Traduit_En(textes, fiche.Situa) + ' ' + montre + ' ' + Prenom_A_Part(fiche, montre, arabe);
    if (!choix.Chk_GR)
        return titre;
    return titre + "\r\n (" + contexte.annuaire.Obtenir_Titre_Grade(fiche.Grade) + "   " + Traduit_En(textes, fiche.Nature).toLower()
        + "   )";
}

Convocation Devoirs::Construire_Texte_Convocation(const QString& nom) const
{
    const QString cle = nom.trimmed();
    const FicheEnseignant fiche = contexte.annuaire.Enseignant(cle).value_or(FicheEnseignant());
    return {
        .nom = cle,
        .Titre_Enseignant = Titre(cle, fiche),
        .courriel = fiche.Email.trimmed(),
        .lignes = devoirs.value(Base::Plier(cle)),
    };
}

ChargesExamens ChargesExamens::Generer_Charges_Examens(const Textes& textes, const Devoirs& devoirs, const QStringList& enseignants)
{
    ChargesExamens charges;
    charges.liste << "\t\t\t " + textes.Texte(Numerote::Titre_Charges);
    for (const QString& nom : enseignants) {
        const Convocation convocation = devoirs.Construire_Texte_Convocation(nom);
        charges.titres << int(charges.liste.size() + 1);
        charges.liste << QString() << convocation.Titre_Enseignant << convocation.lignes;
        if (!convocation.lignes.isEmpty())
            charges.fichier << convocation.Titre_Enseignant;
        for (qsizetype rang = 0; rang < convocation.lignes.size(); ++rang)
            charges.fichier << Ligne_Suite(convocation.lignes[rang], convocation.lignes.value(rang - 1));
    }
    return charges;
}

void ChargesExamens::Ecrire() const
{
    const QString ancien = Fichiers::Trouver(Fichier);
    Fichiers::Ecrire_Texte(
        ancien.isEmpty() ? Fichiers::Chemin(Fichier) : ancien, fichier.isEmpty() ? QString() : fichier.join("\r\n") + "\r\n");
}

QString Ligne_Suite(const QString& ligne, const QString& derniere)
{
    const qsizetype salle = ligne.lastIndexOf('\t') + 1;
    if (salle == 0 || !derniere.startsWith(QStringView(ligne).left(salle)))
        return ligne;
    return QString(salle, ' ') + '\\' + ligne.mid(salle);
}
}
