#include "timetable/reports/Lettres.h"

#include "common/school/Annuaire.h"
#include "common/school/Libelles.h"
#include "common/sessions/TypesSeance.h"
#include "platform/Traduction.h"
#include "timetable/reports/Bilans.h"
#include "timetable/reports/NotesAbsences.h"

#include <QRegularExpression>

namespace
{
constexpr int premier_type_optionnel = 8;
constexpr int groupes_par_page = 20;   // days or categories of a summary

QString Enseignant_En_Entier(const Contexte& contexte, const QString& nom)
{
    const FicheEnseignant fiche = contexte.annuaire.Enseignant(nom).value_or(FicheEnseignant());
    const bool arabe = contexte.textes.Mode_Arabe();
    const QString& montre = arabe && !fiche.Nom_Ar.isEmpty() ? fiche.Nom_Ar : nom;
    return QStringList{arabe ? Traduit(fiche.Situa) : fiche.Situa, Prenom_A_Part(fiche, montre, arabe), montre}.join(' ').simplified();
}
}

Lettres::Extrait Lettres::Extraire_Page_Rapport(const QStringList& notes, int lignes_par_page)
{
    constexpr int tete = NotesAbsences::lignes_de_tete;
    const int toutes = int(notes.size()) - tete, nombre = std::clamp(lignes_par_page, 0, std::max(0, toutes));
    // The absences come first in the list. They leave room for the make-up sessions, or these would miss in the first letters.
    int absences = 0;
    while (absences < toutes && notes[tete + absences].section('\t', 0, 0) == notes[tete].section('\t', 0, 0))
        ++absences;
    const int autres = std::min(toutes - absences, std::max(nombre / 2, nombre - absences)), premieres = nombre - autres;
    static const QRegularExpression salle(
        QStringLiteral("\\t \\(([^\\t]*) \\)(?= ?(\\t|$))"));   // in brackets on screen, a column in a letter
    return {(notes.mid(tete, premieres) + notes.mid(tete + absences, autres)).replaceInStrings(salle, "\t\\1"),
        notes.mid(0, tete) + notes.mid(tete + premieres, absences - premieres) + notes.mid(tete + absences + autres)};
}

Lettres::Extrait Lettres::Extraire_Page_Bilan(const QStringList& bilan, int rangees, bool presences, bool arabe)
{
    const qsizetype tete = Bilans::lignes_de_tete, nombre = groupes_par_page * (rangees + 2);
    Extrait extrait{bilan.mid(tete, nombre), bilan.mid(0, tete) + bilan.mid(tete + nombre)};
    extrait.page.removeAll(QString());
    for (QString& ligne : extrait.page) {
        QStringList champs = ligne.split('\t');
        if (champs.size() > 1 && (presences || arabe))
            champs.removeFirst();
        if (arabe)
            std::ranges::reverse(champs);
        ligne = champs.join('\t');
    }
    return extrait;
}

QStringList Lettres::Cours_Optionnels(const Contexte& contexte, const Semestre& semestre, const QString& categorie)
{
    const TypesSeance types = TypesSeance::Lire(contexte.base);
    const bool arabe = contexte.textes.Mode_Arabe();   // else the letter is French, also under an English interface
    QStringList lignes;
    for (int i = 0; i < int(semestre.Seances().size()); ++i) {
        const Semestre::Seance& seance = semestre[i];
        const Seine seine = semestre.Lire(i);
        if (seine.Numero_Type() < premier_type_optionnel || !Base::Egaux(contexte.noms.Categorie_Classe(seance.classe), categorie))
            continue;
        const QString heures = seance.horaire ? seine[Seine::Debut] + ' ' + Texte_Minutes(seance.horaire->fin()) : QString();
        const QString& nom = types[seine.Numero_Type()].nom;
        const QString type = nom.size() > 2 ? nom.mid(2) : nom;   // an optional one is named like "OpTD"
        const QString jour = Traduire_Jour(seance.position.Jour(), arabe ? Langue::Arabe : Langue::Francais);
        lignes << QStringList{contexte.noms.Traduire_Nom(seine.Matiere(), Noms::Matiere), arabe ? Traduit(type) : type,
            Enseignant_En_Entier(contexte, seine.Enseignant()), jour, heures, contexte.noms.Traduire_Nom(seine.Salle(), Noms::Salle)}
                      .join('\t');
    }
    return lignes;
}
