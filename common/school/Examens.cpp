#include "common/school/Examens.h"

#include "common/school/Etablissement.h"
#include "common/school/Horaires.h"
#include "common/sessions/Temps.h"
#include "platform/Nombres.h"

#include <algorithm>

namespace
{
QStringList Nommes(const Examen& examen, Semestre::Qui qui, bool OpResp)
{
    const Seine& seine = examen.seine;
    switch (qui) {
    case Semestre::Classe: return {seine.Nom_Classe()};
    case Semestre::Salle: return {examen.Salle(0), examen.Salle(1), examen.Salle(2), examen.Salle(3)};
    case Semestre::Matiere: return {seine.Matiere()};
    case Semestre::Enseignant: break;
    }
    return OpResp ? seine.Responsables() : QStringList{seine.Enseignant(0, 0), seine.Enseignant(0, 1), seine.Enseignant(0, 2)};
}

enum Case { Case_Semaine = 6, Case_Duree, Case_Commune, Case_Debut, Case_Jour = 13, Case_Numero, Case_Salle2 };

// The slots of a Seine that a column fills; -1 for none.
struct ColonneExamen
{
    const char16_t* nom;
    int index, second = -1;
};

constexpr ColonneExamen colonnes[] = {
    {u"Classe", Seine::Classe},
    {u"Matière", 1},
    {u"Salle", 2},
    {u"Enseignant1", 3},
    {u"Enseignant2", 4},
    {u"Enseignant3", 5},
    {u"Semaine", Case_Semaine},
    {u"Durée", Case_Duree, Seine::Duree},
    {u"Commune", Case_Commune},
    {u"Debut", Case_Debut, Seine::Debut},
    {u"Resp1", 10},
    {u"Resp2", 11},
    {u"Resp3", 12},
    {u"Jour", Case_Jour},
    {u"TypeS3B", Case_Numero},
    {u"Salle2", Case_Salle2},
    {u"Salle3", Case_Salle2 + 1},
    {u"Salle4", Case_Salle2 + 2},
};

}

const QString& Examen::Salle(int rang) const
{
    return rang == 0 ? seine.Salle() : seine[Case_Salle2 + rang - 1];
}

void Examen::Poser_Salle(int rang, const QString& nom)
{
    if (rang == 0)
        seine.Poser_Salle(0, nom);
    else
        seine.Set_Seine(Case_Salle2 + rang - 1, nom);
}

QStringList Examen::Noms(Semestre::Qui qui, bool OpResp) const
{
    QStringList siens;
    for (const QString& nom : Nommes(*this, qui, OpResp))
        if (const QString sien = nom.trimmed(); !sien.isEmpty() && !siens.contains(sien, Qt::CaseInsensitive))
            siens << sien;
    return siens;
}

bool Examen::Nomme(Semestre::Qui qui, const QString& nom, bool OpResp) const
{
    const QString cherche = nom.trimmed();
    const auto est_la = [&](const QString& sien) { return sien.size() >= cherche.size() && Base::Egaux(sien.trimmed(), cherche); };
    if (cherche.isEmpty() || qui == Semestre::Classe)   // asked of all exams of a week: no list for one name
        return !cherche.isEmpty() && est_la(seine.Nom_Classe());
    return std::ranges::any_of(Nommes(*this, qui, OpResp), est_la);
}

Position Examen::Place_Dite() const
{
    const int numero = Nombres::Entier(seine[Case_Numero]), rangee = numero % 10;
    return rangee == 0 ? Position{numero / 10, 10} : Position{numero / 10, rangee};
}

std::vector<Examen> Examens::Lire(const Base& base, int tranche, SemaineExamen semaine)
{
    return De_Lignes(base.Lire("SELECT * FROM `EXAMEN` WHERE `Tranche`=? AND `Semaine`=? ORDER BY rowid", {tranche, int(semaine)}));
}

std::vector<Examen> Examens::De_Lignes(const Lignes& lignes)
{
    std::vector<std::pair<int, ColonneExamen>> lues;
    for (const ColonneExamen& colonne : colonnes)
        lues.emplace_back(lignes.Position(QString::fromUtf16(colonne.nom)), colonne);
    const int seance = lignes.Position(QStringLiteral("Seance")), commune = lignes.Position(QStringLiteral("Commune"));

    std::vector<Examen> examens(size_t(lignes.Nombre()));
    for (const Ligne& ligne : lignes) {
        Examen& examen = examens[size_t(ligne.Rang())];
        examen.position = Position::De_Code(ligne.Texte(seance));
        for (const auto& [rang, colonne] : lues) {
            examen.seine.Set_Seine(colonne.index, ligne.Texte(rang));
            if (colonne.second >= 0)
                examen.seine.Set_Seine(colonne.second, examen.seine[colonne.index]);
        }
        examen.seine.Poser_Commune(ligne.Vrai(commune));
        examen.seine.Poser_Forme(CodeSemaine::Entiere);
    }
    return examens;
}

Seine Examens::Comme_Lu(const Examen& examen, SemaineExamen semaine)
{
    Seine lue;
    for (const ColonneExamen& colonne : colonnes)
        lue.Set_Seine(colonne.index, examen.seine[std::max(colonne.index, colonne.second)]);
    lue.Set_Seine(Seine::Duree, lue[Case_Duree]);
    lue.Set_Seine(Seine::Debut, lue[Case_Debut]);
    lue.Set_Seine(Case_Semaine, QString::number(int(semaine)));
    lue.Set_Seine(Case_Commune, QString::number(int(examen.seine.Est_Commune())));
    lue.Set_Seine(Case_Jour, QString::number(examen.position.jour));
    lue.Set_Seine(Case_Numero, QString::number(examen.position.Numero()));
    lue.Set_Seine(Seine::Type, examen.seine[Seine::Type]);
    lue.Poser_Commune(examen.seine.Est_Commune());
    lue.Poser_Forme(CodeSemaine::Entiere);
    return lue;
}

QVariantList Examens::Valeurs(const Examen& examen, int tranche, SemaineExamen semaine)
{
    const Seine lue = Comme_Lu(examen, semaine);
    QVariantList valeurs{examen.position.Code(), tranche};
    for (const ColonneExamen& colonne : colonnes) {
        const QString& texte = lue[colonne.index];
        switch (colonne.index) {
        case Case_Semaine:
        case Case_Commune:
        case Case_Jour:
        case Case_Numero: valeurs << Nombres::Entier(texte); break;
        case Case_Duree: valeurs << (texte.isEmpty() ? QVariant() : QVariant(Nombres::Valeur(texte))); break;
        default: valeurs << (texte.isNull() ? QStringLiteral("") : texte);
        }
    }
    return valeurs;
}

QStringList Examens::Colonnes()
{
    QStringList noms{QStringLiteral("Seance"), QStringLiteral("Tranche")};
    for (const ColonneExamen& colonne : colonnes)
        noms << QString::fromUtf16(colonne.nom);
    return noms;
}

DatesExamens Examens::Charger_Dates_Examen(const Base& base, const Calendrier::Tranche& tranche)
{
    using enum SemaineExamen;
    const Lignes lignes = base.Lire("SELECT * FROM `Dat_Exam` WHERE `Tranche`=? ORDER BY rowid LIMIT 1", {tranche.Ident});
    // Exams without dates are an older file's, whose weeks began on Mondays: theirs stay as they were announced.
    const bool anciens = lignes.Vide() && !base.Lire("SELECT 1 FROM `EXAMEN` WHERE `Tranche`=? LIMIT 1", {tranche.Ident}).Vide();
    const Lignes ecole = base.Lire("SELECT `FirstDay` FROM `Etablissement` ORDER BY rowid LIMIT 1");
    const auto semaine_suivante = [premier = anciens || ecole.Vide() ? 0 : std::clamp(ecole[0].Entier(0), 0, 7)](
                                      const QDate& date) { return Debut_Semaine(date, premier).addDays(7); };
    const QDate examens = semaine_suivante(tranche.Fin), controles = semaine_suivante(tranche.Debut.addDays(4 * 7));
    DatesExamens dates{{examens, examens.addDays(7), controles, controles.addDays(7)}};
    if (lignes.Vide())
        return dates;
    const auto lire = [&](const QString& colonne, const QDate& defaut) {
        const QDate date = lignes[0].Date(colonne);
        return date.isValid() && date >= tranche.Debut.addMonths(-1) ? date : defaut;   // an earlier one is last year's
    };
    dates[Examen1] = lire("Semaine1", dates[Examen1]);
    dates[Examen2] = lire("Semaine2", dates[Examen2]);
    dates[Controle1] = lire("Controle", dates[Controle1]);
    dates[Controle2] = lire("Controle2", dates[Controle1].addDays(7));
    return dates;
}

bool Examens::Meme_Semaine(const QDate& debut, const QDate& autre)
{
    return debut.isValid() && autre.isValid() && std::abs(debut.daysTo(autre)) < 7;
}

int Examens::Premiere_Colonne(const Base& base, int tranche, SemaineExamen semaine, int premier_jour)
{
    std::array<bool, 8> pris{};
    for (const Ligne ligne :
        base.Lire("SELECT DISTINCT `Seance` FROM `EXAMEN` WHERE `Tranche`=? AND `Semaine`=? AND `Matière`<>''", {tranche, int(semaine)}))
        pris[size_t(Position::De_Code(ligne.Texte(0)).jour)] = true;
    return Premiere_Colonne(pris, premier_jour);
}

int Examens::Premiere_Colonne(const std::array<bool, 8>& pris, int premier_jour)
{
    for (const int absent :
        {Horaires::Jour_Absent(premier_jour), 7, 6, 5, 4, 3, 2, 1})   // without Sunday it is the week that the file tells
        if (!pris[size_t(absent)])
            return absent % 7 + 1;
    return Horaires::Premiere_Colonne(premier_jour);
}

void Examens::Charger_Horaires(const Base& base, int tranche, SemaineExamen laquelle, Semaine& semaine, Grille& grille)
{
    const bool controle = Est_Controle(laquelle);
    const Horaires::Semaines sorte = controle ? Horaires::Controles : Horaires::Examens;
    Horaires::Charger_Grille(base, semaine, sorte);
    for (int& nombre : semaine.Nb_Seances)
        nombre = std::min(nombre, rangees);
    const QString table = controle ? QStringLiteral("Heure_Dev") : QStringLiteral("Heure_Exam");
    const Lignes heures = base.Lire("SELECT `SAM` FROM " + Base::Nom(table) + " ORDER BY rowid LIMIT 1");
    Horaires::Charger_Horaires(base, semaine, tranche, heures.Vide() ? QStringLiteral("12h00") : heures[0].Texte(0), grille, sorte);
}

Creneau Examens::Horaire(const Examen& examen, const Grille& grille)
{
    Creneau horaire = grille.Rangee(std::max(1, examen.position.rangee));
    horaire.debut = Minutes(examen.seine[Seine::Debut]).value_or(horaire.debut);
    if (const int duree = Nombres::Entier(examen.seine[Seine::Duree]); duree > 0)
        horaire.duree = std::min(duree, std::max(Creneau::minuit - horaire.debut, 1));
    return horaire;
}

Moment Examens::Quand(const Examen& examen, const Grille& grille, const QDate& debut)
{
    const int jour = examen.position.jour;
    return {.jour = jour, .horaire = Horaire(examen, grille), .semaine = 0, .date = Calendrier::Date_Du_Jour(debut, jour)};
}

bool Examens::Ensemble(const Examen& un, const Moment& quand, const Examen& autre, const Moment& alors, bool une_case)
{
    return (une_case || (un.seine.Est_Commune() && autre.seine.Est_Commune())) && quand.horaire.debut == alors.horaire.debut
        && quand.Rencontre(alors) && Base::Egaux(un.seine.Matiere(), autre.seine.Matiere())
        && !Base::Egaux(un.seine.Nom_Classe(), autre.seine.Nom_Classe());
}
