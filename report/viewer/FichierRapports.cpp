#include "report/viewer/FichierRapports.h"

#include "common/look/Couleurs.h"
#include "platform/Fichiers.h"

#include <QRegularExpression>

namespace Rapports
{
namespace
{
const QString Fichier_Rapports = QStringLiteral("Rapports2.ini"), section_couleurs = QStringLiteral("Section0");
constexpr int places_champs = 21, fin_des_champs = 99, semestres_des_charges = 4;
constexpr std::pair<const char*, QRgb Teintes::*> cles_couleurs[] = {
    {"Couleur1", &Teintes::entetes}, {"Couleur2", &Teintes::alternee}, {"Couleur3", &Teintes::titres}, {"Couleur4", &Teintes::separateurs}};

using Valeurs = std::vector<std::pair<QString, QString>>;

// The lines of the file, and where the keys of one section stand among them.
struct Profil
{
    explicit Profil(const QString& section) : titre('[' + section + ']')
    {
        if (const QString chemin = Fichiers::Trouver(Fichier_Rapports); !chemin.isEmpty())
            lignes = Fichiers::Lire_Texte(chemin).remove('\r').split('\n', Qt::SkipEmptyParts);
        while (debut < lignes.size() && !Base::Egaux(lignes[debut].trimmed(), titre))
            ++debut;
        nouveau = debut == lignes.size();
        if (nouveau)
            lignes << titre;
        for (fin = ++debut; fin < lignes.size() && !lignes[fin].trimmed().startsWith('[');)
            ++fin;
    }

    bool Est_Vide() const { return debut == fin; }

    // Blanks count in a value, so it stands between quotes.
    QString Lire(const QString& cle) const
    {
        for (qsizetype n = debut; n < fin; ++n) {
            if (!Base::Egaux(lignes[n].section('=', 0, 0).trimmed(), cle))
                continue;
            const QString valeur = lignes[n].section('=', 1), nue = valeur.trimmed();
            return nue.size() >= 2 && nue.startsWith('"') && nue.endsWith('"') ? nue.mid(1, nue.size() - 2) : valeur;
        }
        return {};
    }

    void Remplacer(const Valeurs& valeurs) const
    {
        QStringList nouvelles = lignes.first(debut);
        for (const auto& [cle, valeur] : valeurs)
            nouvelles << cle + '=' + valeur;
        Fichiers::Ecrire_Texte(Fichiers::Situer(Fichier_Rapports), (nouvelles + lignes.sliced(fin)).join("\r\n") + "\r\n");
    }

    QString titre;
    QStringList lignes;
    qsizetype debut = 0, fin = 0;
    bool nouveau = false;   // the file lacks this section
};

QString Entre_Guillemets(QString texte)
{
    return '"' + texte.replace('\r', ' ').replace('\n', ' ') + '"';
}

QString Texte_Champs(const Disposition& disposition)
{
    QString texte;
    for (size_t place = 0; place < std::max<size_t>(places_champs, disposition.donnees.size()); ++place)
        texte += QString::number(place < disposition.donnees.size() ? disposition.donnees[place].champ : fin_des_champs) + ' ';
    return texte;
}

std::vector<int> Lire_Champs(const QString& texte)
{
    std::vector<int> champs;
    for (const QString& mot : texte.split(' ', Qt::SkipEmptyParts)) {
        bool nombre = false;
        const int champ = mot.toInt(&nombre);
        if (!nombre || champ == fin_des_champs)
            break;
        champs.push_back(champ);
    }
    return champs;
}

// Saved headings are never put over the values of another form, nor on a page in another language.
bool Convient(const Profil& profil, const Contexte& contexte, const Disposition& propre)
{
    static const QRegularExpression marques("[<>^]"), arabes("\\p{Arabic}");
    const QString forme = profil.Lire("Forme"), langue = profil.Lire("Langue");
    if (forme.isEmpty())
        return contexte.textes.Mode_Arabe() || !profil.Lire("FormatS").contains(arabes);
    if (!langue.isEmpty())
        return langue == Mot_Langue(contexte.textes.langue) && forme == propre.Forme;
    // Earlier versions wrote the headings themselves, with their marks. English readers had the French ones.
    const bool en_arabe = forme.contains(arabes);
    return en_arabe == contexte.textes.Mode_Arabe()
        && (en_arabe ? forme.count('|') == propre.Forme.count('|') : QString(forme).remove(marques) == propre.Forme);
}

// An earlier version saved French headings for every reader. Those that nobody had changed are in the language of the page.
QString Traduire_Entetes(const QString& format, const Disposition& propre)
{
    const QStringList formes = propre.Forme.split('|'), titres = propre.Format_Grille.split('|');
    QStringList segments = format.split('|');
    for (QString& segment : segments)
        if (const qsizetype rang = formes.indexOf(Segment(segment).texte.remove(' ')); rang >= 0)
            segment = titres[rang];
    return segments.join('|');
}

// One report has other columns for a department, or with another choice of subjects, and headings in three languages: each may have a
// section of its own, "[Section6]", "[Section6 2]" … Gives that of these columns, or an empty one for them.
Profil Profil_De(const Contexte& contexte, Code code, const Disposition& propre)
{
    const QString section = "Section" + QString::number(int(code) + 1);
    std::optional<Profil> libre;
    for (int rang = 1;; ++rang) {
        Profil profil(rang == 1 ? section : section + ' ' + QString::number(rang));
        if (!profil.Est_Vide() && Convient(profil, contexte, propre))
            return profil;
        if (profil.Est_Vide() && !libre)
            libre = profil;
        if (profil.nouveau)
            return *libre;
    }
}

// For each semester a load report takes its hours from other fields. Those saved for one follow the semester that is asked for; who has
// put those of several side by side keeps them.
std::vector<Donnee> Donnees_Lues(const Contexte& contexte, const Rapport& rapport, const std::vector<int>& champs)
{
    const Disposition propre = Colonnes_Rapport(contexte, rapport);
    std::vector<Disposition> propres;
    for (int tranche = 0; tranche <= semestres_des_charges; ++tranche)
        propres.push_back(Colonnes_Rapport(contexte, rapport, tranche));
    const auto montre = [](const Disposition& d, int champ) { return d.Trouver(champ) != d.donnees.end(); };
    const auto enregistree = std::ranges::find_if(propres, [&](const Disposition& d) {
        return std::ranges::all_of(champs, [&](int champ) {
            return montre(d, champ) || std::ranges::none_of(propres, [&](const Disposition& autre) { return montre(autre, champ); });
        });
    });
    std::vector<Donnee> donnees;
    for (const int champ : champs)
        donnees.push_back(enregistree != propres.end() && montre(*enregistree, champ)
                ? propre.donnees[size_t(enregistree->Trouver(champ) - enregistree->donnees.begin())]
                : propre.Donnee_De(rapport.rangees, champ));
    return donnees;
}
}

Teintes Lire_Teintes()
{
    const Profil profil(section_couleurs);
    Teintes teintes;
    for (const auto& [cle, teinte] : cles_couleurs) {
        bool nombre = false;
        const int valeur = profil.Lire(cle).toInt(&nombre);
        if (nombre && valeur >= 0)   // a negative one is a colour of another desktop
            teintes.*teinte = Couleurs::De_Valeur(valeur);
    }
    return teintes;
}

void Ecrire_Teintes(const Teintes& teintes)
{
    Valeurs valeurs;
    for (const auto& [cle, teinte] : cles_couleurs)
        valeurs.emplace_back(cle, ' ' + QString::number(Couleurs::Valeur(teintes.*teinte)));
    Profil(section_couleurs).Remplacer(valeurs);
}

Disposition Lire_Disposition(const Contexte& contexte, const Rapport& rapport)
{
    const Disposition propre = Colonnes_Rapport(contexte, rapport);
    if (!propre.Enregistrable)
        return propre;
    const Profil profil = Profil_De(contexte, rapport.demande.code, propre);
    Disposition lue = propre;
    const QString format = profil.Lire("FormatS"), super = profil.Lire("Super");
    const bool a_traduire = profil.Lire("Langue").isEmpty() && contexte.textes.langue != Langue::Francais;
    if (!format.isEmpty())
        lue.Format_Grille = a_traduire ? Traduire_Entetes(format, propre) : format;
    if (!super.isEmpty() && !(a_traduire && super.trimmed() == propre.Super_Francais))
        lue.Super = super;

    lue.Avec_Tete = propre.Avec_Tete && profil.Lire("Tete") != "0";

    const bool du_jour = rapport.demande.code == Code::Plan_Jour;
    const std::vector<int> champs = Lire_Champs(profil.Lire("Champs"));
    if (champs.empty() || (du_jour && format.isEmpty()))
        return lue;
    lue.donnees = Donnees_Lues(contexte, rapport, champs);
    const std::array montants{rapport.rangees.Colonne("Somme"), rapport.rangees.Colonne("Montant_Net")};
    if (!du_jour && std::ranges::none_of(lue.donnees, [&](const Donnee& d) { return std::ranges::count(montants, d.champ) > 0; }))
        lue.note.clear();   // it sums amounts that are not shown
    return lue;
}

void Ecrire_Disposition(const Contexte& contexte, const Rapport& rapport, const Disposition& disposition)
{
    const Disposition propre = Colonnes_Rapport(contexte, rapport);
    Profil_De(contexte, rapport.demande.code, propre)
        .Remplacer({{"Super", Entre_Guillemets(disposition.Super)}, {"FormatS", Entre_Guillemets(disposition.Format_Grille)},
            {"Champs", Texte_Champs(disposition)}, {"Tete", disposition.Avec_Tete ? "1" : "0"}, {"Forme", Entre_Guillemets(propre.Forme)},
            {"Langue", Mot_Langue(contexte.textes.langue)}});
}

void Oublier_Disposition(const Contexte& contexte, const Rapport& rapport)
{
    Profil_De(contexte, rapport.demande.code, Colonnes_Rapport(contexte, rapport)).Remplacer({});
}
}
