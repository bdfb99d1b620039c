#include "common/sessions/Seine.h"

#include "common/sessions/Temps.h"
#include "platform/Nombres.h"

#include <algorithm>
#include <cmath>

bool Contient(const QStringList& noms, const QString& nom)
{
    return std::ranges::any_of(noms, [&](const QString& autre) { return Base::Egaux(autre, nom); });
}

const QString& Seine::Get_Seine(int index) const
{
    if (index < 0 || index >= nombre)
        throw Erreur(QStringLiteral("Case de séance : %1").arg(index));
    return cases[size_t(index)];
}

void Seine::Set_Seine(int index, const QString& texte)
{
    Get_Seine(index);
    cases[size_t(index)] = texte;
}

Seine::Bloc Seine::Lire_Bloc(int bloc) const
{
    return {Matiere(bloc), Salle(bloc), {Enseignant(bloc, 0), Enseignant(bloc, 1), Enseignant(bloc, 2)}};
}

int Seine::Nombre(Case index) const
{
    return Nombres::Entier(cases[index]);
}

bool Seine::Est_Commune() const
{
    return cases[Commune] != u"False" && Nombres::Vrai(cases[Commune]);   // as Poser_Commune writes it
}

std::optional<Creneau> Seine::Horaire() const
{
    const std::optional<int> debut = Minutes(cases[Debut]);
    if (!debut)
        return {};
    return Creneau{*debut, std::clamp(Nombres::Entier(cases[Duree]), 0, Creneau::minuit - *debut)};   // no session runs past midnight
}

void Seine::Poser_Bloc(int bloc, const Bloc& contenu)
{
    Poser_Matiere(bloc, contenu.matiere);
    Poser_Salle(bloc, contenu.salle);
    for (int rang = 0; rang < 3; ++rang)
        Poser_Enseignant(bloc, rang, contenu.enseignants[size_t(rang)]);
}

void Seine::Poser_Type_Debut(int type, int minutes)
{
    cases[Type_Debut] = QString::number(type);
    cases[Duree_Debut] = QString::number(minutes);
}

void Seine::Poser_Debut(int minutes)
{
    cases[Debut] = Texte_Minutes(minutes);
}

void Seine::Poser_Horaire(const Creneau& horaire)
{
    Poser_Debut(horaire.debut);
    Poser_Duree(horaire.duree);
}

void Seine::Poser_Commune(bool commune)
{
    cases[Commune] = commune ? QStringLiteral("True") : QStringLiteral("False");
}

bool Seine::Enseignant_Du_Bloc(int bloc, const QString& nom) const
{
    for (int rang = 0; rang < 3; ++rang)
        if (!nom.isEmpty() && Base::Egaux(Enseignant(bloc, rang), nom))
            return true;
    return false;
}

QStringList Seine::Enseignants() const
{
    QStringList noms;
    for (int bloc = 0; bloc < blocs; ++bloc)
        for (int rang = 0; rang < 3; ++rang)
            if (!Enseignant(bloc, rang).isEmpty())
                noms << Enseignant(bloc, rang);
    return noms;
}

QStringList Seine::Responsables() const
{
    QStringList noms = QStringList{Responsable(0), Responsable(1)} + Responsable(2).split('\\');
    noms.removeAll(QString());
    return noms;
}

QStringList Seine::Salles() const
{
    QStringList noms;
    for (int bloc = 0; bloc < blocs; ++bloc)
        if (!Salle(bloc).isEmpty())
            noms << Salle(bloc);
    return noms;
}

QString Seine::Texte_Enseignants(int bloc, const std::function<QString(const QString&)>& montrer) const
{
    QString texte;
    for (int rang = 0; rang < 3; ++rang) {
        const QString& nom = Enseignant(bloc, rang);
        if (!nom.isEmpty())
            texte += (rang ? QStringLiteral("/") : QString()) + (montrer ? montrer(nom) : nom);
    }
    return texte;
}

// clang-format off
const std::array<ColonnesSeance::Colonne, 43> ColonnesSeance::colonnes = {{
    {u"Classe", Seine::Classe}, {u"Seance", -1}, {u"Tranche", -1},
    {u"Matière", 1}, {u"Salle", 2}, {u"Enseignant1", 3}, {u"Enseignant2", 4}, {u"Enseignant3", 5},
    {u"XMatière", 6}, {u"XSalle", 7}, {u"XEnseignant1", 8}, {u"XEnseignant2", 9}, {u"XEnseignant3", 10},
    {u"YMatière", 11}, {u"YSalle", 12}, {u"YEnseignant1", 13}, {u"YEnseignant2", 14}, {u"YEnseignant3", 15},
    {u"MatièreB", 16}, {u"SalleB", 17}, {u"Enseignant1B", 18}, {u"Enseignant2B", 19}, {u"Enseignant3B", 20},
    {u"XMatièreB", 21}, {u"XSalleB", 22}, {u"XEnseignant1B", 23}, {u"XEnseignant2B", 24}, {u"XEnseignant3B", 25},
    {u"YMatièreB", 26}, {u"YSalleB", 27}, {u"YEnseignant1B", 28}, {u"YEnseignant2B", 29}, {u"YEnseignant3B", 30},
    {u"NewNature", Seine::Code}, {u"TypeS1", Seine::Type}, {u"TypeS2", Seine::Type_Debut}, {u"TypeS3", Seine::Duree_Debut},
    {u"TypeS1B", Seine::Type_B}, {u"TypeS2B", Seine::Type_2B}, {u"TypeS3B", Seine::Numero},
    {u"Durée", Seine::Duree}, {u"Commune", Seine::Commune}, {u"Debut", Seine::Debut},
}};
// clang-format on

namespace
{
// Types and lengths stand in every row, and are few: their texts are made once.
QString Texte_De(const Ligne& ligne, int colonne, const QVariant& valeur)
{
    static const auto nombres = [] {
        std::array<QString, 256> premiers;
        for (size_t n = 0; n < premiers.size(); ++n)
            premiers[n] = QString::number(n);
        return premiers;
    }();
    if (valeur.typeId() == QMetaType::QString)
        return valeur.toString();
    if (valeur.typeId() == QMetaType::LongLong || valeur.typeId() == QMetaType::Double)
        if (const double nombre = valeur.toDouble(); nombre >= 0 && nombre < double(nombres.size()) && nombre == std::trunc(nombre))
            return nombres[size_t(nombre)];
    return ligne.Texte(colonne);
}
}

const QStringList& ColonnesSeance::Noms()
{
    static const QStringList noms = [] {
        QStringList tous;
        for (const Colonne& colonne : colonnes)
            tous << QString::fromUtf16(colonne.nom);
        return tous;
    }();
    return noms;
}

QString ColonnesSeance::Liste()
{
    static const QString liste = Base::Liste(Noms());
    return liste;
}

Seine ColonnesSeance::Lire(const Ligne& ligne)
{
    Seine seine;
    for (int c = 0; c < int(colonnes.size()); ++c) {
        const int index = colonnes[size_t(c)].index;
        if (index == Seine::Commune)
            seine.Poser_Commune(ligne.Vrai(c));
        else if (const QVariant& valeur = ligne.Valeur(c); index >= 0 && !valeur.isNull())   // most are
            seine.Set_Seine(index, Texte_De(ligne, c, valeur));
    }
    if (seine[Seine::Code].isEmpty())
        seine.Poser_Forme(CodeSemaine::Entiere);
    return seine;
}

QVariantList ColonnesSeance::Valeurs(const Seine& seine, const QString& classe, const Position& position, int tranche)
{
    QVariantList valeurs;
    for (const Colonne& colonne : colonnes) {
        switch (colonne.index) {
        case -1: valeurs << (valeurs.size() == 1 ? QVariant(position.Code()) : QVariant(tranche)); break;
        case Seine::Classe: valeurs << classe; break;
        case Seine::Numero: valeurs << position.Numero(); break;
        case Seine::Type:
        case Seine::Type_Debut:
        case Seine::Duree_Debut:
        case Seine::Type_B:
        case Seine::Type_2B: valeurs << Nombres::Entier(seine[colonne.index]); break;
        case Seine::Duree: valeurs << Nombres::Simple(Nombres::Valeur(seine[colonne.index])); break;
        case Seine::Commune: valeurs << (seine.Est_Commune() ? 1 : 0); break;
        default: valeurs << seine[colonne.index];
        }
    }
    return valeurs;
}

QString ColonnesSeance::Insertion(const QString& table, const QStringList& autres)
{
    return Base::Insertion(table, Noms() + autres);
}

const QStringList& ColonnesSeance::Enseignants()
{
    static const QStringList noms = Noms().filter(u"Enseignant");
    return noms;
}

const QStringList& ColonnesSeance::Salles()
{
    static const QStringList noms = Noms().filter(u"Salle");
    return noms;
}
