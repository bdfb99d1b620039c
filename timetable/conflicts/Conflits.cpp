#include "timetable/conflicts/Conflits.h"

#include "common/run/Numerotes.h"

#include <algorithm>

namespace
{
bool Compte(const QStringList& noms, const QString& nom)
{
    return std::any_of(noms.begin(), noms.end(), [&](const QString& n) { return Base::Egaux(n, nom); });
}

void Retenir(QString& message, const QString& trouve)
{
    if (!trouve.isEmpty())
        message = trouve;
}
}

bool Exemptes::Contient(const SeancesPrevues::Prise& prise) const
{
    return Base::Egaux(prise.classe, classe) || (prise.position == origine && Compte(communes, prise.classe));
}

QString Verification::Enseignant_Pris(const QString& raison) const
{
    return textes.Texte(Numerote::Enseignant_Occupe) + ' ' + textes.Texte(Numerote::A_Cette_Heure) + '\n' + raison;
}

QString Verification::Classe_Prise(const QString& classe) const
{
    return textes.Texte(Numerote::La_Classe) + ' ' + classe + '\n' + textes.Texte(Numerote::Deja_Occupee);
}

QString Verification::Verifier_Enseignant(
    const QString& enseignant, const Position& position, const Creneau& creneau, const Exemptes& exemptes) const
{
    QString message;
    for (const SeancesPrevues::Prise& prise : seances.Occupations({{Semestre::Enseignant, enseignant}}, position.jour, creneau)) {
        if (exemptes.Contient(prise))
            continue;
        message = Enseignant_Pris(prise.classe);
        break;
    }
    for (const SeanceDeDate& rattrapage : rattrapages) {
        if (!rattrapage.Chevauche(position.jour, creneau) || Base::Egaux(rattrapage.classe, exemptes.classe)
            || !rattrapage.seine.Nomme_Enseignant(enseignant))
            continue;
        message = Enseignant_Pris(rattrapage.classe);
        break;
    }
    Retenir(message, Verifier_Refus(enseignant, position));
    return message;
}

QString Verification::Verifier_Refus(const QString& enseignant, const Position& position) const
{
    if (disponibilites->Jour_Ped(enseignant).Contient(position))
        return Enseignant_Pris(textes.Traduire_Mot(QStringLiteral("Journées Pédagogiques")));
    if (refus_comptent && disponibilites->Refus(enseignant).Contient(position))
        return Enseignant_Pris(QStringLiteral("Refus"));
    return {};
}

QString Verification::Verifier_Salle(const QString& salle, const Position& position, const Creneau& creneau, const Exemptes& exemptes) const
{
    for (const SeancesPrevues::Prise& prise : seances.Occupations({{Semestre::Salle, salle}}, position.jour, creneau))
        if (!exemptes.Contient(prise))
            return textes.Texte(Numerote::La_Salle) + ' ' + salle + '\n' + textes.Texte(Numerote::Prise_Par_La_Classe) + '\n'
                + prise.classe;
    return {};
}

QString Verification::Verifier_Classe(const QString& classe, const Position& position, const Creneau& creneau) const
{
    return seances.Occupations({{Semestre::Classe, classe}}, position.jour, creneau).empty() ? QString() : Classe_Prise(classe);
}

// The shown class may hold a session at the target: the drop displaces or merges it. In every other class it would be
// overwritten unseen.
QString Verification::Verifier_Classes(const Placement& placement, const Exemptes& exemptes) const
{
    const Position& cible = placement.position;
    const bool strictement = !placement.inclusif && !vue.Mode_Rattrapage;
    for (const SeancesPrevues::Prise& prise :
        seances.Occupations({{Semestre::Classe, vue.nom}}, cible.jour, placement.creneau, strictement))
        if (prise.position != cible && prise.position != exemptes.origine)
            return Classe_Prise(vue.nom);

    for (const SeanceDeDate& rattrapage : rattrapages)
        if (Base::Egaux(rattrapage.classe, vue.nom) && rattrapage.position != cible && rattrapage.Chevauche(cible.jour, placement.creneau))
            return Classe_Prise(vue.nom);

    for (const QString& classe : placement.classes) {
        if (Base::Egaux(classe, vue.nom))
            continue;
        const auto genent = [&](const std::vector<SeancesPrevues::Prise>& prises) {
            return std::any_of(prises.begin(), prises.end(), [&](const auto& prise) { return !exemptes.Contient(prise); });
        };
        const SeancesPrevues::Qui qui{Semestre::Classe, classe};
        const bool rattrape = std::any_of(rattrapages.begin(), rattrapages.end(), [&](const SeanceDeDate& r) {
            return Base::Egaux(r.classe, classe) && (r.position == cible || r.Chevauche(cible.jour, placement.creneau))
                && !r.seine.Partage(placement.seine);
        });
        if (rattrape || genent(seances.Occupations(qui, cible.jour, placement.creneau)) || genent(seances.A_La_Place(qui, cible)))
            return Classe_Prise(classe);
    }
    return {};
}

Conflit Verification::Verifier_Placement(const Placement& placement) const
{
    const Seine& seine = placement.seine;
    const Position& position = placement.position;
    const Creneau& creneau = placement.creneau;
    Conflit conflit;
    if (vue.genre == Vue::Matiere || (placement.Dido && seine.Enseignant().isEmpty()))
        return conflit;

    Exemptes exemptes{vue.genre == Vue::Classe ? vue.nom : seine.Nom_Classe()};
    if (!vue.Mode_Rattrapage && vue.genre == Vue::Classe) {   // a make-up session leaves the weekly one where it is
        exemptes.origine = placement.origine;
        if (seine.Est_Commune())
            exemptes.communes = placement.classes;
    }

    if (vue.genre != Vue::Enseignant) {
        QStringList enseignants = seine.Enseignants();
        if (vue.genre == Vue::Classe && placement.Dido)
            enseignants << disponibilites->Specialistes(seine.Matiere());
        for (const QString& enseignant : enseignants)
            Retenir(conflit.Message_Conflit, Verifier_Enseignant(enseignant, position, creneau, exemptes));
    }
    if (vue.genre != Vue::Salle && !vue.Mode_Rattrapage)
        for (const QString& salle : seine.Salles())
            Retenir(conflit.Message_Conflit_Classe, Verifier_Salle(salle, position, creneau, exemptes));

    if (vue.genre != Vue::Classe)
        Retenir(conflit.Message_Conflit_Classe, Verifier_Classe(seine.Nom_Classe(), position, creneau));
    else if (!conflit)
        conflit.Message_Conflit_Classe = Verifier_Classes(placement, exemptes);
    return conflit;
}

QStringList Verification::Lister_Classes_Seance(const Position& position, const Cellule& cellule) const
{
    QStringList classes;
    if (cellule.seine.Salle().isEmpty())
        return classes;
    if (cellule.RattrapageL) {
        for (const SeanceDeDate& rattrapage : rattrapages)
            if (rattrapage.position == position && rattrapage.seine.Partage(cellule.seine))
                classes << rattrapage.classe;
    } else {
        for (const SeancesPrevues::Prise& prise : seances.A_La_Place({{Semestre::Salle, cellule.seine.Salle()}}, position))
            if (seances.Lire(prise).Partage(cellule.seine))
                classes << prise.classe;
    }
    classes.sort(Qt::CaseInsensitive);
    return classes;
}

std::optional<Seine> Verification::Stockee(const Ecriture::Cle& cle) const
{
    if (cle.table == Ecriture::Emplois)
        return seances.Stockee(cle.classe, cle.position);
    for (const SeanceDeDate& rattrapage : rattrapages)
        if (rattrapage.position == cle.position && Base::Egaux(rattrapage.classe, cle.classe))
            return rattrapage.seine;
    return {};
}

Icones Verification::Indiquer_Placements(const Semaine& semaine, const Position& origine, bool inclusif) const
{
    Icones icones = semaine.icones;
    const Cellule& pressee = semaine[origine];
    if (pressee.Vide())
        return icones;

    Placement placement{pressee.seine, {}, {}, Lister_Classes_Seance(origine, pressee), origine, pressee.Dido, inclusif};
    const QString& premier = pressee.seine.Enseignant();
    const Masques souhaits = disponibilites->Souhaits(premier);
    for (int colonne = 0; colonne < Semaine::jours; ++colonne)
        for (int rangee = 1; rangee <= semaine.Nb_Lignes(); ++rangee) {
            placement.position = {semaine.Jour(colonne), rangee};
            placement.creneau = semaine[placement.position].Horaire();
            Icone& icone = icones[size_t(colonne)][size_t(rangee - 1)];
            if (Verifier_Placement(placement))
                icone = Icone::Conflit;
            else if (!premier.isEmpty()
                && (souhaits.Contient(placement.position) || disponibilites->Est_Propose(premier, placement.position)))
                icone = Icone::Souhait;
        }
    return icones;
}

Verification Conflits::Ouvrir(const Vue& vue, const Semaine& semaine)
{
    Verification verification(
        vue, contexte.textes, SeancesPrevues(contexte.semestres.Lire(contexte.base, vue.tranche), semaine), Enseignants(vue.tranche));
    verification.refus_comptent = RefEns;
    if (vue.Mode_Rattrapage)
        verification.rattrapages = Rattrapages_Prevus(contexte.base, vue.tranche, semaine);
    return verification;
}
