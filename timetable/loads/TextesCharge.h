#pragma once

#include "common/school/Libelles.h"
#include "platform/Traduction.h"
#include "timetable/loads/Charges.h"
#include "timetable/printing/ChargeImprimee.h"

// A figure with at most seven digits; French writes a decimal comma.
QString Texte_Nombre(double valeur, Langue langue);

// Joined classes in a workbook's column, where letters shrink to fit: a long list ends after two names.
QString Ecourter_Classes(const QString& classes);

// A load in words, in the language of the interface.
class TextesCharge
{
public:
    explicit TextesCharge(const Contexte& contexte) : contexte(contexte), textes(contexte.textes) {}

    QString Nombre(double valeur) const { return Texte_Nombre(valeur, textes.langue); }
    QString Heures(const Repartition& heures, const QString& entre) const;

    // The figures beside a teacher's week and on his printed page. `pedagogie` is the semester, or the year, of the supplements.
    ChargeImprimee Cadre(const ChargesEnseignant& enseignant, int pedagogie) const;

    // A teacher's lines in a list of loads. The report program finds them by the beginning of the first, and takes them apart by tabs.
    QString Entete(const DossierCharge& dossier) const;
    QStringList Seances(const DossierCharge& dossier, const Charge& charge) const;   // one for each of charge.seances
    QStringList Resume(const DossierCharge& dossier, const Charge& charge) const;    // supplements, totals, overtime, fee
    QStringList Lignes(const DossierCharge& dossier, const Charge& charge) const;    // all three

    QString Classe(const SeanceComptee& seance) const { return libelles.Reunir_Classes(seance.classes, seance.commune); }
    QString Matiere(const SeanceComptee& seance) const;

private:
    const QString& Place(const Position& position) const;
    QString Par_Genre(const Repartition& heures) const;
    QString Par_Type(const DossierCharge& dossier, const Charge& charge) const;
    QString Type(const DossierCharge& dossier, int type) const { return Traduit(dossier.types[type].nom); }

    const Contexte& contexte;
    const Libelles libelles{contexte};
    const Textes& textes;
    mutable std::map<Position, QString> places;   // "Lundi S3", as they are asked for
};
