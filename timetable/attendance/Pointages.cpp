#include "timetable/attendance/Pointages.h"

#include <algorithm>

namespace
{
// The block of the chosen part in a session of two weeks or two groups.
int Bloc_Choisi(const PartAbsente& part)
{
    return part.Choix_Sem == 2 ? 3 : part.Choix_Abs == 2 ? 1 : 0;
}

bool Sans_Seance(const Seine& seance)
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc)
        if (!seance.Matiere(bloc).trimmed().isEmpty())
            return false;
    return seance.Salles().isEmpty() && seance.Enseignants().isEmpty();
}

bool Bloc_Concerne(const Seine& seance, int bloc, const Vue& vue)
{
    Seine seul;
    seul.Poser_Bloc(0, seance.Lire_Bloc(bloc));
    return vue.genre == Vue::Salle ? seul.Nomme_Salle(vue.nom) : vue.genre == Vue::Enseignant && seul.Nomme_Enseignant(vue.nom);
}

void Ajouter_Enseignants(Seine::Bloc& bloc, const Seine::Bloc& autre)
{
    auto& noms = bloc.enseignants;
    for (const QString& nom : autre.enseignants)
        if (const auto libre = std::ranges::find(noms, QString()); libre != noms.end() && std::ranges::count(noms, nom) == 0)
            *libre = nom;
}

QString Nom_Table(Pointages::Table table)
{
    return table == Pointages::AbsenceGlobale ? QStringLiteral("AbsenceGlobale") : QStringLiteral("Abscence");
}

QString Absence_De_Classe(Pointages::Table table)
{
    return QStringLiteral(" FROM %1 WHERE `Classe`=? AND `Seance`=? AND `Tranche`=? AND `DateX`=?").arg(Base::Nom(Nom_Table(table)));
}

QVariantList Valeurs_Absence(const SeancePointee& ou, const QString& classe)
{
    return {classe, ou.position.Code(), ou.tranche, ou.jour};
}
}

QuestionsPart QuestionsPart::Absence(const Seine& seance)
{
    switch (seance.Forme().code) {
    case CodeSemaine::Semaines_AB:
    case CodeSemaine::AB_Deux_Groupes:
    case CodeSemaine::AB_Trois_Groupes: return {true, true};
    case CodeSemaine::Deux_Groupes:
    case CodeSemaine::Trois_Groupes: return {false, true};
    case CodeSemaine::Entiere:
    case CodeSemaine::Fusionnee: break;
    }
    return {};
}

QuestionsPart QuestionsPart::Presence(const Seine& seance)
{
    const CodeSemaine code = seance.Forme().code;
    return {code == CodeSemaine::Semaines_AB, code == CodeSemaine::Deux_Groupes};
}

PartAbsente Part_Choisie(int semaine, int groupe)
{
    const int decalage = semaine == 2 ? 3 : 0;
    return {semaine == 2 ? 2 : 1, (groupe == 0 ? 7 : 1 << std::max(0, groupe - 1)) << decalage};
}

Seine Restreindre_Seance(const Seine& seance, const PartAbsente& part, const std::optional<PartAbsente::Enseignants>& absents)
{
    Seine reduite = absents ? part.Reduire(seance, *absents) : seance;
    for (int bloc = 0; bloc < 6; ++bloc)
        if (!(part.Choix_Abs & 1 << bloc))
            reduite.Poser_Bloc(bloc, {});
    return reduite;
}

Seine Reunir(const std::vector<SeanceDeDate>& seances, const Vue& vue)
{
    Seine reunie = seances.at(0).seine;
    for (const SeanceDeDate& seance : seances) {
        if (seance.seine.Forme().nombre > reunie.Forme().nombre)
            reunie.Poser_Forme(seance.seine.Forme().code);
        for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
            if (!Bloc_Concerne(seance.seine, bloc, vue))
                continue;
            Seine::Bloc contenu = (Bloc_Concerne(reunie, bloc, vue) ? reunie : seance.seine).Lire_Bloc(bloc);
            Ajouter_Enseignants(contenu, seance.seine.Lire_Bloc(bloc));
            reunie.Poser_Bloc(bloc, contenu);
        }
    }
    return reunie;
}

QStringList Classes_Absentes(const std::vector<SeanceDeDate>& absences, const Vue& vue, const Position& place)
{
    const auto ensemble = [](const Seine& une, const Seine& autre) {
        for (int bloc = 0; bloc < Seine::blocs; ++bloc)
            if (!Base::Egaux(une.Matiere(bloc), autre.Matiere(bloc)) || !Base::Egaux(une.Salle(bloc), autre.Salle(bloc)))
                return false;
        return !une.Salles().isEmpty();
    };
    QStringList classes;
    for (const SeanceDeDate& montree : absences)
        if (montree.position == place && Concerne(vue, montree))
            for (const SeanceDeDate& autre : absences)
                if (&autre == &montree || (autre.position == place && ensemble(montree.seine, autre.seine)))
                    classes << autre.classe;
    classes.removeDuplicates();
    return classes;
}

QString Matiere_Choisie(const Seine& seance, const PartAbsente& part)
{
    return seance.Matiere(Bloc_Choisi(part));
}

QString Personne_Presente(const Seine& seance, const Vue& vue, const PartAbsente& part)
{
    return vue.genre == Vue::Enseignant && !Bloc_Choisi(part) ? vue.nom.trimmed() : seance.Enseignant(Bloc_Choisi(part));
}

SalleVide Salle_Absente(const Seine& seance, const Vue& vue, const PartAbsente& part)
{
    int bloc = vue.genre == Vue::Salle ? 0 : Bloc_Choisi(part);
    for (int autre = Seine::blocs - 1; vue.genre == Vue::Salle && autre >= 0; --autre)
        if (Bloc_Concerne(seance, autre, vue))
            bloc = autre;   // the first part that is held in the shown room
    SalleVide vide{vue.genre == Vue::Salle ? vue.nom.trimmed() : seance.Salle(bloc), {}};
    if (vue.genre == Vue::Enseignant && part.Choix_Sem == 1)
        vide.enseignants[0] = vue.nom.trimmed();
    else
        for (int rang = 0; rang < 3; ++rang)
            vide.enseignants[size_t(rang)] = seance.Enseignant(bloc, rang);
    return vide;
}

Pointages Pointages::Retirant(bool marque_vue) const
{
    Pointages prudents = *this;
    prudents.corriger &= marque_vue;
    return prudents;
}

// The shown class first, then the others that hold the same session at this place.
QStringList Pointages::Classes(const SeancePointee& ou, const Cellule& cellule) const
{
    QStringList classes{ou.classe};
    const QString& salle = cellule.seine.Salle();
    if (salle.isEmpty())
        return classes;
    QString sql
        = QStringLiteral("SELECT `Classe` FROM %1 WHERE `Seance`=? AND `Tranche`=? AND `Matière`=? AND `Salle`=?%2 ORDER BY `Classe`");
    QVariantList valeurs{ou.position.Code(), ou.tranche, cellule.seine.Matiere(), salle};
    if (cellule.RattrapageL)
        valeurs << ou.jour;
    for (const Ligne& ligne : base.Lire(cellule.RattrapageL ? sql.arg("`Ratrap`", " AND `DateX`=?") : sql.arg("`Emplois`", ""), valeurs))
        classes << ligne.Texte(0);
    classes.removeDuplicates();
    return classes;
}

bool Pointages::Nvalider_Abscence(
    const SeancePointee& ou, const Cellule& cellule, const Seine& seance, bool marquer, int Choix_Abs, Table table)
{
    const auto notee = [&](const QString& classe) {
        return !base.Lire("SELECT 1" + Absence_De_Classe(table) + " LIMIT 1", Valeurs_Absence(ou, classe)).Vide();
    };
    base.Transaction([&] {
        const QStringList classes = Classes(ou, cellule);
        if (!marquer)
            return Oublier_Absences(ou, classes, {table});
        const Seine absente = table == Abscence ? Sans_Les_Presents(ou, seance) : seance;
        const bool tous_presents = absente.Enseignants().isEmpty() && !seance.Enseignants().isEmpty();
        if (Sans_Seance(absente) || tous_presents)
            return;
        for (const QString& classe : classes)
            if (!notee(classe))
                base.Ecrire(ColonnesSeance::Insertion(Nom_Table(table), {"DateX", "Choix"}),
                    ColonnesSeance::Valeurs(absente, classe, ou.position, ou.tranche) << ou.jour << Choix_Abs);
    });
    return notee(ou.classe);
}

void Pointages::Oublier_Absences(const SeancePointee& ou, const QStringList& classes, const std::vector<Table>& tables)
{
    if (!corriger)
        return;
    base.Transaction([&] {
        for (const Table table : tables)
            for (const QString& classe : classes)
                base.Ecrire("DELETE" + Absence_De_Classe(table), Valeurs_Absence(ou, classe));
    });
}

// The others move up in their groups.
Seine Pointages::Sans_Les_Presents(const SeancePointee& ou, Seine seance) const
{
    for (int bloc = 0; bloc < Seine::blocs; ++bloc) {
        Seine::Bloc contenu = seance.Lire_Bloc(bloc);
        const auto presents = std::ranges::remove_if(
            contenu.enseignants, [&](const QString& nom) { return !nom.isEmpty() && Presence_Existe(nom, ou.position, ou.jour); });
        std::ranges::fill(presents, QString());
        seance.Poser_Bloc(bloc, contenu);
    }
    return seance;
}

bool Pointages::Set_Presence(const SeancePointee& ou, const QStringList& personnes)
{
    bool presente = false;
    base.Transaction([&] {
        for (const QString& personne : personnes) {
            if (personne.isEmpty())
                continue;
            presente = !Enseignant_Absent(personne, ou.position, ou.jour) && Basculer("Présence", "Nom", personne, ou, {}, {});
        }
    });
    return presente;
}

bool Pointages::Set_Absence_Globale(const SeancePointee& ou, const SalleVide& vide)
{
    if (vide.salle.isEmpty())
        return false;
    return Basculer("AbsenceG", "Salle", vide.salle, ou, {"Enseignant1", "Enseignant2", "Enseignant3"},
        {vide.enseignants[0], vide.enseignants[1], vide.enseignants[2]});
}

// Adds the record of a person or a room, or takes it back.
bool Pointages::Basculer(const QString& table, const QString& qui, const QString& nom, const SeancePointee& ou, const QStringList& autres,
    const QVariantList& valeurs)
{
    bool notee = false;
    base.Transaction([&] {
        const QString cle = QStringLiteral(" FROM %1 WHERE %2=? AND `Seance`=? AND `Jour`=?").arg(Base::Nom(table), Base::Nom(qui));
        const QVariantList place{nom, ou.position.Code(), ou.jour};
        notee = !base.Lire("SELECT 1" + cle + " LIMIT 1", place).Vide();
        if (notee && corriger) {
            base.Ecrire("DELETE" + cle, place);
            notee = false;
        } else if (!notee) {
            QStringList colonnes;
            for (const QString& colonne : QStringList{qui, "Seance", "Jour", "Tranche", "Debut", "Durée"} + autres)
                colonnes << Base::Nom(colonne);
            const QString points = QStringList(colonnes.size(), "?").join(',');
            base.Ecrire(QStringLiteral("INSERT INTO %1 (%2) VALUES (%3)").arg(Base::Nom(table), colonnes.join(','), points),
                place + QVariantList{ou.tranche, ou.Debut(), ou.horaire.duree} + valeurs);
            notee = true;
        }
    });
    return notee;
}

bool Pointages::Presence_Existe(const QString& personne, const Position& position, const QDate& jour) const
{
    return !base.Lire("SELECT 1 FROM `Présence` WHERE `Nom`=? AND `Seance`=? AND `Jour`=? LIMIT 1", {personne, position.Code(), jour})
                .Vide();
}

bool Pointages::Enseignant_Absent(const QString& enseignant, const Position& position, const QDate& jour) const
{
    QStringList colonnes;
    for (const QString& colonne : ColonnesSeance::Enseignants())
        colonnes << Base::Nom(colonne);
    return !base.Lire(
                    QStringLiteral("SELECT 1 FROM `Abscence` WHERE `DateX`=? AND `Seance`=? AND ? IN (%1) LIMIT 1").arg(colonnes.join(',')),
                    {jour, position.Code(), enseignant.trimmed()})
                .Vide();
}

bool Pointages::Absence_Globale_Salle_Existe(const QString& salle, const Position& position, const QDate& jour) const
{
    return !base.Lire("SELECT 1 FROM `AbsenceG` WHERE `Salle`=? AND `Seance`=? AND `Jour`=? LIMIT 1", {salle, position.Code(), jour})
                .Vide();
}

bool Pointages::Absence_Globale_Existe(const QString& salle, const Position& position, const QDate& jour, const QString& enseignant) const
{
    return !base.Lire(
                    "SELECT 1 FROM `AbsenceG` WHERE `Salle`=? AND `Seance`=? AND `Jour`=? AND ? IN (`Enseignant1`, `Enseignant2`, `Enseignant3`) LIMIT 1",
                    {salle, position.Code(), jour, enseignant})
                .Vide();
}
