#include "convocation/questionnaire/Fiches.h"

#include "common/school/Calendrier.h"

namespace Convocation
{
namespace
{
int Motif(const Fiche::Cases& cases, int premiere, int nombre)
{
    int motif = 0;
    for (int i = 0; i < nombre && premiere + i < int(cases.size()); ++i)
        motif |= int(cases[size_t(premiere + i)]) << i;
    return motif;
}
}

qint16 Fiche::Code_Reponses(int groupe) const
{
    int code = 0;
    for (size_t question = 0; question < blocs.size(); ++question)
        code |= Motif(blocs[question], groupe, niveaux) << (niveaux * question);
    return qint16(code);
}

qint16 Fiche::Code_Generales() const
{
    return qint16(Motif(generales, 0, plus_de_cases_generales));
}

bool Fiche::Complete() const
{
    for (int groupe = 0; groupe < int(blocs[0].size()); groupe += niveaux)
        if (Motif(blocs[0], groupe, niveaux) == 0)
            return false;
    return true;
}

int Bit_Actif(int valeur, int bit)
{
    return bit >= 0 && bit < 16 ? quint16(valeur) >> bit & 1 : 0;
}

int Reponse_Cochee(int valeur, int question, int reponse)
{
    return Bit_Actif(valeur, (question - 1) * niveaux + reponse - 1);
}

QStringList Lister_Classes(const Base& base)
{
    QStringList classes;
    for (const Ligne& ligne : base.Lire("SELECT `Nom` FROM `Classe` ORDER BY rowid"))
        classes << ligne.Texte(0);
    return classes;
}

Fiches::Fiches(Base& base, int tranche) : base(base), tranche(Calendrier::Semestre_Autour(Calendrier::Tranches(base), tranche)) {}

std::vector<Fiches::Etudiant> Fiches::Etudiants_Sans_Fiche(const QString& classe) const
{
    std::vector<Etudiant> etudiants;
    for (const Ligne& ligne : base.Lire("SELECT `Ident`, `Nom`, `Prénom` FROM `Etudiant` WHERE `Classe`=? ORDER BY `Ident`", {classe}))
        etudiants.push_back({ligne.Entier(0), (ligne.Texte(1) + ' ' + ligne.Texte(2)).trimmed()});
    for (const Ligne& fiche : De(classe)) {
        const int ident = fiche.Entier("Ident");
        const QString nom = fiche.Texte("Etudiant") + ' ';   // all that an older sheet knows
        std::erase_if(etudiants, [&, trouve = false](const Etudiant& e) mutable {
            return !trouve && (trouve = ident ? e.ident == ident : (e.nom + ' ').startsWith(nom, Qt::CaseInsensitive));
        });
    }
    return etudiants;
}

int Fiches::Nbr_Etudiants_Classe(const QString& classe) const
{
    return base.Lire("SELECT count(*) FROM `Etudiant` WHERE `Classe`=?", {classe})[0].Entier(0);
}

int Fiches::Nbr_Etudiants() const
{
    return base.Lire("SELECT count(*) FROM `Etudiant`")[0].Entier(0);
}

int Fiches::Nbr_Fiches() const
{
    return base.Lire("SELECT count(*) FROM `Quest1` WHERE `Tranche`=?", {tranche})[0].Entier(0);
}

Lignes Fiches::De(const QString& classe) const
{
    return base.Lire("SELECT * FROM `Quest1` WHERE `Tranche`=? AND `Classe`=? ORDER BY rowid", {tranche, classe});
}

bool Fiches::Enregistrer(const QString& classe, const Fiche& fiche)
{
    QStringList colonnes{"Tranche", "Ident", "Classe", "xCheck", "Observ"};
    QVariantList valeurs{tranche, fiche.etudiant, classe, int(fiche.Code_Generales()), fiche.remarque};
    for (int i = 0; i < std::min<qsizetype>(fiche.matieres.size(), plus_de_matieres); ++i) {
        colonnes << "Mat" + QString::number(i + 1) << "Rep" + QString::number(i + 1);
        valeurs << fiche.matieres[i].left(lettres_matiere) << int(fiche.Code_Reponses(niveaux * i));
    }
    bool nouvelle = false;
    base.Transaction([&] {
        const std::vector<Etudiant> restants = Etudiants_Sans_Fiche(classe);
        nouvelle = std::ranges::count(restants, fiche.etudiant, &Etudiant::ident) > 0;
        if (!nouvelle)
            return;
        colonnes << "Etudiant";
        valeurs << base.Lire("SELECT `Nom` FROM `Etudiant` WHERE `Ident`=?", {fiche.etudiant})[0].Texte(0);
        base.Ecrire(Base::Insertion("Quest1", colonnes), valeurs);
    });
    return nouvelle;
}
}
