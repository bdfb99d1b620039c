// Printed timetables, to look at:
// images_pages page.pdf [anglais|arabe] [horizontal] [vitrine|enseignant|salle|matiere] [rattrapages] [nb] [heures] [fixe] [serre]
// [ecole] [courtes|longue] [logo] [message] [sansvide] [pause] [style=Arrondi] [bordure] [marques] [difficile]
// [samedi|dimanche] [trimestres] [absents]
// With the word "classeur" the workbook is made instead, as .xls, .xlsx or .pdf.

#include "common/look/Palette.h"
#include "common/run/Cles.h"
#include "tests/Banc.h"
#include "tests/Modeles.h"
#include "tests/school/Difficile.h"
#include "tests/school/Ecole.h"
#include "tests/timetable/printing/Vitrine.h"
#include "timetable/printing/ClasseurEmploi.h"
#include "timetable/printing/TextesPage.h"
#include "timetable/styles/StyleFenetre.h"

#include <QGuiApplication>
#include <QPainter>

namespace
{
void Regler_Journee(Base& base, int rangees, int duree, int pas, int rangee_midi, int reprise)
{
    base.Ecrire("UPDATE `Etablissement` SET `Lundi`=?, `Mardi`=?, `Mercredi`=?, `Jeudi`=?, `Vendredi`=?, `Samedi`=4, `Durée`=?, `SAM`=?",
        {rangees, rangees, rangees, rangees, rangees, duree, Texte_Heure(reprise)});
    base.Ecrire("DELETE FROM `Seances`");
    for (const char* jour : {"Lundi", "Mardi", "Mercredi", "Jeudi", "Vendredi", "Samedi"})
        for (int rang = 1, debut = 8 * 60; rang <= rangees; ++rang, debut = rang == rangee_midi ? reprise : debut + pas)
            base.Ecrire(
                "INSERT INTO `Seances` VALUES (?, ?, ?)", {jour + QString::number(rang), Texte_Heure(debut), Texte_Heure(debut + duree)});
}

void Dessiner_Logo(const QString& chemin)
{
    QImage logo(480, 240, QImage::Format_RGB32);
    logo.fill(Qt::white);
    QPainter peintre(&logo);
    peintre.setRenderHint(QPainter::Antialiasing);
    peintre.setBrush(QColor(0xE7, 0x96, 0));
    peintre.setPen(QPen(QColor(0, 0x3C, 0x73), 14));
    peintre.drawEllipse(20, 20, 200, 200);
    peintre.setFont(QFont("Inter", 100, QFont::Bold));
    peintre.drawText(QRect(240, 0, 240, 240), Qt::AlignCenter, "ISI");
    peintre.end();
    logo.save(chemin);
}

void Remplir(Contexte& contexte, const QStringList& mots)
{
    Base& base = contexte.base;
    Ecole{.classes = mots.contains("difficile") ? 16 : 8}.Remplir(base);
    if (mots.contains("vitrine"))
        Remplir_Vitrine(base, "GL1 A");
    base.Ecrire("UPDATE `Etablissement` SET `Université`='Université de la Côte', `Nom`=?",
        {"Institut Supérieur d'Informatique et des Techniques de Communication"});
    if (mots.contains("difficile"))
        Rendre_Difficile(base);
    if (mots.contains("samedi") || mots.contains("dimanche"))
        Chomer_Le_Vendredi(base, mots.contains("samedi"));
    if (mots.contains("trimestres"))
        Faire_Des_Trimestres(base);
    if (mots.contains("courtes")) {
        Regler_Journee(base, 10, 50, 55, 6, 13 * 60);
        base.Ecrire("UPDATE `Emplois` SET `Durée`=50, `Debut`=''");
    }
    if (mots.contains("longue"))
        Regler_Journee(base, 8, 90, 105, 4, 13 * 60 + 30);
    contexte.Relire_Etablissement();
    contexte.palette.Charger_Palette(Palette::Fichier("Pastels"));
}

MiseEnPage Mettre_En_Page(Contexte& contexte, EmploiMontre& emploi, const QStringList& mots)
{
    StyleFenetre style;
    if (const QStringList styles = mots.filter("style="); !styles.isEmpty())
        style.Rendre_Style(styles[0].mid(6));
    MiseEnPage mise;
    mise.seances.noms = &contexte.noms;
    mise.seances.langue = contexte.textes.langue;
    mise.seances.types = emploi.vues.Types().Traduits();
    mise.seances.style = style.Seances();
    mise.seances.Noir_Blanc = mots.contains("nb");
    mise.seances.Heure = mots.contains("heures");
    mise.seances.Semaines_Superposees = mots.contains("ecole");
    mise.papier = style.Papier();
    mise.papier.Bordure_Fond = mots.contains("bordure");
    mise.bandeau = style.Bandeau();
    mise.Mode_Serre = mots.contains("serre");
    mise.Style_Grille = mots.contains("pause") ? 0 : 1;
    if (mots.contains("message")) {
        mise.message = "Visite du centre de calcul : vendredi 16 octobre";
        mise.departement = "INF";
    }
    return mise;
}
}

int main(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication application(argc, argv);
    const QStringList mots = application.arguments().mid(1);
    Banc banc;
    QFile::link(Banc::Suite() + "Styles", banc.Chemin("Styles"));
    Contexte contexte;
    contexte.reglages.Ecrire(Cles::Langue, mots.contains("arabe") ? "Arabic" : mots.contains("anglais") ? "English" : "French");
    banc.Ouvrir(contexte);
    Remplir(contexte, mots);
    if (mots.contains("logo"))
        Dessiner_Logo(banc.Chemin("logo.bmp"));

    EmploiMontre emploi(contexte, mots.contains("rattrapages"));
    emploi.grille.Mode_Horizontal = mots.contains("horizontal");
    emploi.grille.Espace_Fixe = mots.contains("fixe");
    emploi.Choisir_Tranche(0);
    emploi.vue.nom = "GL1 A";
    for (const auto& [mot, genre, nom] :
        {std::tuple{"enseignant", Vue::Enseignant, "Haddad"}, {"salle", Vue::Salle, "Labo 2"}, {"matiere", Vue::Matiere, "Anglais"}}) {
        if (mots.contains(mot)) {
            emploi.vue.genre = genre;
            emploi.vue.nom = nom;
        }
    }
    emploi.Afficher_Emploi({.Vide = !mots.contains("sansvide"), .Mode_Refus = true});
    if (emploi.vue.Mode_Rattrapage) {
        emploi.semaine.feries[2] = "Fête";
        emploi.semaine.cellules[0][0].RattrapageL = true;
        emploi.semaine.icones[1][0] = Icone::Absence;
        emploi.semaine.cellules[1][0].Absence_Globale = emploi.semaine.cellules[1][1].Absence_Globale = true;
    }
    if (mots.contains("absents")) {   // the last group of each session, in week B of those that have one
        for (size_t jour = 0; jour < Semaine::jours; ++jour)
            for (size_t rang = 0; rang < Semaine::rangees; ++rang) {
                Cellule& cellule = emploi.semaine.cellules[jour][rang];
                const FormeSemaine& forme = cellule.seine.Forme();
                cellule.Blocs_Absents = 1 << forme.parties[size_t(forme.nombre - 1)].bloc;
                emploi.semaine.icones[jour][rang] = cellule.Vide() ? Icone::Aucune : Icone::Absence;
            }
    }
    if (mots.contains("marques"))
        emploi.semaine.icones[0] = {Icone::Refus, Icone::Souhait, Icone::Journee_Ped};
    const ChargeImprimee charge{"0 / 11 / 0", "3 / 7.5 / 1.5", "1.5 / 9 / 0", "2.25 / 8.25 / 0.75", "0 / 1.88 / 0", "0.5 / 0.75 / 1"};
    const MiseEnPage mise = Mettre_En_Page(contexte, emploi, mots);
    Installer_Modeles();
    if (mots.contains("classeur"))
        Exporter_Emploi_Excel(contexte, Entete::Lire(contexte), emploi, mise, charge).Enregistrer(mots.value(0));
    else
        Imprimer_Emploi(contexte, Entete::Lire(contexte), emploi, mise, charge).Enregistrer(mots.value(0));
}
