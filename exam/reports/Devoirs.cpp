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
struct Rangee
{
    QDate date;   // none: no date is told rather than a false one
    int minutes;
    std::shared_ptr<const Examen> examen;   // those of a whole year are many to sort

    auto Ordre() const { return std::tie(date, minutes, examen->position); }
};

// Each exam is dated in the weeks of its own semester. One whose subject or semester was deleted keeps its row, but nobody sits it.
std::vector<Rangee> Lire_Rangees(const Base& base, const ChoixDevoirs& choix)
{
    std::map<int, DatesExamens> dates;
    for (const Calendrier::Tranche& tranche : Calendrier::Tranches(base))
        dates[tranche.Ident] = Examens::Charger_Dates_Examen(base, tranche);
    const bool toutes = choix.Toutes_Les_Semaines();
    std::vector<Rangee> rangees;
    const Lignes lignes = base.Lire(
        "SELECT * FROM `EXAMEN` WHERE `Matière`<>'' AND `Semaine` BETWEEN 1 AND 4 AND ? IN (0, `Tranche`) ORDER BY rowid", {choix.tranche});
    const int tranche = lignes.Position("Tranche"), semaine = lignes.Position("Semaine");
    for (int rang = 0; auto& examen : Examens::De_Lignes(lignes)) {
        const Ligne ligne = lignes[rang++];
        const auto semn = SemaineExamen(ligne.Entier(semaine));
        if ((!choix.tranche && !dates.contains(ligne.Entier(tranche))) || (!toutes && !choix.Chk_SS[size_t(semn) - 1]))
            continue;
        const QDate premier = dates[ligne.Entier(tranche)][semn];
        const int jour = examen.position.jour;
        rangees.push_back({jour && premier.isValid() ? Calendrier::Date_Du_Jour(premier, jour) : QDate(),
            Minutes(examen.seine[Seine::Debut]).value_or(0), std::make_shared<const Examen>(std::move(examen))});
    }
    std::ranges::stable_sort(rangees, {}, &Rangee::Ordre);
    return rangees;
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

bool ChoixDevoirs::Toutes_Les_Semaines() const
{
    const auto cochees = std::ranges::count(Chk_SS, true);
    return cochees == 0 || cochees == std::ssize(Chk_SS);
}

QString ChoixDevoirs::Dossier() const
{
    QString dossier = tranche ? "" : "/Année";
    if (!Toutes_Les_Semaines()) {
        dossier += "/Examens";
        for (size_t rang = 0; rang < Chk_SS.size(); ++rang)
            if (Chk_SS[rang])
                dossier += QString::number(rang + 1);
    }
    if (Chk_Sur != Chk_Res)
        dossier += Chk_Sur ? "/Surveillants" : "/Responsables";
    return dossier;
}

Devoirs::Devoirs(const Contexte& contexte, const ChoixDevoirs& choix, Support support)
    : contexte(contexte), textes(contexte.textes), choix(choix)
{
    if (support == Lettre && !textes.Mode_Arabe())
        textes.langue = Langue::Francais;
    if (choix.Chk_Sur || choix.Chk_Res)
        Lire(support == Lettre ? QDate::currentDate() : QDate());   // nobody is called to what is over
    if (support == Lettre)
        marques = Marques(contexte.base, choix);
}

QHash<QString, QStringList> Devoirs::Marques(const Base& base, const ChoixDevoirs& choix)
{
    QHash<QString, QStringList> marques;
    for (const auto& [date, minutes, examen] : Lire_Rangees(base, choix)) {
        const Seine& seine = examen->seine;
        const QStringList stockes = examen->Noms(Semestre::Salle)
            << seine[Seine::Debut] << seine[Seine::Duree] << seine.Nom_Classe() << seine.Matiere();
        const QString marque = date.toString(Qt::ISODate) + ':' + QString::number(qChecksum(stockes.join('\t').toUtf8()), 36);
        for (const auto& [coche, OpResp, genre] : {std::tuple(choix.Chk_Sur, false, 'S'), {choix.Chk_Res, true, 'R'}})
            if (coche)
                for (const QString& enseignant : examen->Noms(Semestre::Enseignant, OpResp))
                    marques[Base::Plier(enseignant)] << marque + genre;
    }
    return marques;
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
        const QDate& date = rangee.date;
        if (date.isValid() && date < premier)
            continue;
        const Examen& examen = *rangee.examen;
        const Seine& seine = examen.seine;
        QString& jour = jours[{date, examen.position.jour}];
        if (jour.isEmpty() && examen.position.jour)
            jour = Traduire_Jour(examen.position.Jour(), textes.langue) + "  " + date.toString("dd/MM/yyyy");
        const QString classe = contexte.noms.Nom_Offert(seine.Nom_Classe(), Noms::Classe);
        QStringList salles;   // whoever is called must find the others
        for (const QString& salle : examen.Noms(Semestre::Salle))
            salles << contexte.noms.Traduire_Nom(salle, Noms::Salle);
        const auto appeler = [&](const QString& genre, bool OpResp) {
            const QStringList quoi{genre, jour, seine[Seine::Debut], contexte.noms.Traduire_Nom(seine.Matiere(), Noms::Matiere),
                seine[Seine::Duree].isEmpty() ? QStringLiteral(" ") : Texte_Duree(textes, Nombres::Valeur(seine[Seine::Duree]))};
            for (const QString& enseignant : examen.Noms(Semestre::Enseignant, OpResp)) {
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
            appeler(Traduit_En(textes, "Surveillance"), false);
        if (choix.Chk_Res)
            appeler(Traduit_En(textes, "Responsabilité"), true);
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
    const QString titre
        = Traduit_En(textes, fiche.Situa) + ' ' + Avec_Prenom(fiche, arabe && !fiche.Nom_Ar.isEmpty() ? fiche.Nom_Ar : nom, arabe);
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
        .marques = marques.value(Base::Plier(cle)),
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
