#include "tools/studies/Service.h"

#include "common/school/RetouchesPlans.h"
#include "common/tables/FichiersBase.h"
#include "tools/studies/Listes.h"

#include <QSet>

#include <numeric>

namespace Etudes
{
namespace
{
template <typename T>
std::optional<T> Celle_De(const QHash<QString, T>& lignes, const QString& enseignant)
{
    const auto ligne = lignes.find(Cle_Enseignant(enseignant));
    return ligne == lignes.end() ? std::nullopt : std::optional(*ligne);
}

size_t Position_Specialite(const Service::Matieres& matieres, const QString& matiere)
{
    return size_t(
        std::ranges::find_if(matieres, [&](const QString& m) { return Base::Egaux(m.trimmed(), matiere.trimmed()); }) - matieres.begin());
}

// After a refusal `stockee` is the other station's row: a second try keeps those of its columns that were not changed here.
template <typename T>
void Ecrire(Base& base, std::optional<T>& stockee, const std::optional<T>& voulue, const QString& ou)
{
    std::vector<Retouche<T>> retouches{{.avant = stockee, .apres = voulue}};
    if (stockee == voulue || Retoucher(base, retouches))
        return;
    stockee = retouches[0].avant;
    throw Erreur(Texte_Depassement({ou}));
}
}

Service::Service(Base& base, const QString& enseignant)
    : base(base), nom(enseignant.trimmed()), specialites(Celle_De(Specialites_Par_Enseignant(base), nom))
{
    std::iota(colonnes.begin(), colonnes.end(), 0);
    if (specialites)
        matieres = specialites->Matieres;
    const QStringList autres = Emprunter_Autres();
    matieres_lues = specialites ? specialites->Matieres : Matieres();
    if (!autres.isEmpty())
        Mettre_En_Tete(autres.first());
}

QStringList Service::Emprunter_Autres()
{
    const Lignes fiche = base.Lire("SELECT `Spécialité` FROM `Enseignant` WHERE trim(`Nom`)=?", {nom});
    QStringList autres;
    for (const Affectation& ligne : Affectations_Stockees())
        autres << ligne.Matiere;
    autres << (fiche.Vide() ? QString() : fiche[0].Texte(0));
    autres.removeAll(QString());
    for (const QString& autre : autres) {
        const size_t libre = Position_Specialite(matieres, {});
        if (Position_Specialite(matieres, autre) == matieres.size() && libre < matieres.size())
            matieres[libre] = empruntees[libre] = autre;
    }
    return autres;
}

// It changes places with what stood there.
void Service::Mettre_En_Tete(const QString& premiere)
{
    const size_t place = Position_Specialite(matieres, premiere);
    if (place == matieres.size())
        return;
    std::swap(colonnes[0], colonnes[place]);
    for (Matieres* serie : {&matieres, &empruntees, &matieres_lues})
        std::swap((*serie)[0], (*serie)[place]);
}

void Service::Appliquer_Specialite(size_t place, const QString& choisie)
{
    matieres.at(place) = choisie;
    empruntees[place].clear();
}

void Service::Charger_Affectations(const QString& de_la_matiere)
{
    const QString voulue = de_la_matiere.trimmed();
    affectation = voulue.isEmpty() ? std::nullopt : Celle_De(Affectations_Par_Enseignant(base, voulue), nom);
    matiere = voulue;
    classes = classes_lues = affectation ? affectation->Classes : Classes();
}

QStringList Service::Remplir_Classes_Non_Affectees() const
{
    QSet<QString> prises;
    for (const Affectation& ligne : Affectation::Lire(base))
        if (Base::Egaux(ligne.Matiere.trimmed(), matiere))
            for (const QString& classe : ligne.Classes)
                prises << Base::Plier(classe);
    QStringList libres = Noms_De(base, "Classe");
    libres.removeIf([&](const QString& classe) { return prises.contains(Base::Plier(classe)); });
    return libres;
}

QStringList Service::Autres_Enseignants(const QString& classe) const
{
    QStringList autres;
    for (const Affectation& ligne : Affectation::Lire(base))
        if (Base::Egaux(ligne.Matiere.trimmed(), matiere) && Cle_Enseignant(ligne.Nom) != Cle_Enseignant(nom)
            && std::ranges::any_of(ligne.Classes, [&](const QString& sienne) { return Base::Egaux(sienne, classe); }))
            autres << ligne.Nom;
    return autres;
}

std::optional<Specialites> Service::Enregistrer_Specialites(const Matieres& propres)
{
    if (propres == matieres_lues)
        return specialites;
    Specialites voulues = specialites.value_or(Specialites{.Nom = nom});
    for (size_t place = 0; place < propres.size(); ++place)
        if (propres[place] != matieres_lues[place])
            voulues.Matieres[colonnes[place]] = propres[place];
    Ecrire(base, specialites, std::optional(voulues), nom);
    return voulues;
}

std::optional<Affectation> Service::Enregistrer_Affectations()
{
    if (matiere.isEmpty() || classes == classes_lues)
        return affectation;
    std::optional<Affectation> voulue = affectation.value_or(Affectation{.Nom = nom, .Matiere = matiere});
    for (size_t place = 0; place < classes.size(); ++place)
        if (classes[place] != classes_lues[place])
            voulue->Classes[place] = classes[place];
    if (voulue->Classes == Classes())
        voulue.reset();
    Ecrire(base, affectation, voulue, nom + " (" + matiere + ')');
    return voulue;
}

void Service::Enregistrer()
{
    Matieres propres = matieres;
    for (size_t place = 0; place < matieres.size(); ++place)
        if (Empruntee(place))
            propres[place] = matieres_lues[place];
    if (propres == matieres_lues && classes == classes_lues)
        return void(Emprunter_Autres());

    std::optional<Specialites> specialites_ecrites;
    std::optional<Affectation> affectation_ecrite;
    base.Transaction([&] {
        specialites_ecrites = Enregistrer_Specialites(propres);
        affectation_ecrite = Enregistrer_Affectations();
    });
    specialites = specialites_ecrites;
    affectation = affectation_ecrite;
    for (size_t place = 0; specialites && place < matieres.size(); ++place) {
        matieres_lues[place] = specialites->Matieres[colonnes[place]];
        if (!Empruntee(place) || !matieres_lues[place].isEmpty())
            Appliquer_Specialite(place, matieres_lues[place]);
    }
    classes = classes_lues = affectation ? affectation->Classes : Classes();
    Emprunter_Autres();
}

std::vector<Affectation> Service::Affectations_Stockees() const
{
    std::vector<Affectation> siennes = Affectation::Lire(base);
    std::erase_if(siennes, [&](const Affectation& ligne) { return Cle_Enseignant(ligne.Nom) != Cle_Enseignant(nom); });
    return siennes;
}

void Service::Effacer_Affectations()
{
    if (Affectations_Stockees().size() > 1)
        FichiersBase::Copier_Securite(base, FichiersBase::Courant);
    base.Transaction([&] {
        std::vector<Retouche<Affectation>> retouches;
        QSet<QString> vues;
        for (const Affectation& ligne : Affectations_Stockees())
            if (const QString sienne = Base::Plier(ligne.Matiere.trimmed()); !vues.contains(sienne)) {
                vues << sienne;
                retouches.push_back({.avant = ligne});
            }
        if (!Retoucher(base, retouches))
            throw Erreur(Texte_Depassement({nom}));
    });
    affectation.reset();
    classes = classes_lues = Classes();
}
}
