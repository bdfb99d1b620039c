// Every report and its other forms, to look at: images_rapports <French | Arabic | English> <folder> [difficile] [nombreux] [classeurs]
// With "classeurs" the export of each lies beside its pages; "nombreux" gives each class sixty students.
// The folder also gets the timetable and the list of loads, on which the program itself can be tried.

#include "platform/Classeur.h"
#include "report/chooser/Repartiteur.h"
#include "report/viewer/Exportation.h"
#include "report/viewer/PagesRapport.h"
#include "tests/report/viewer/AnneeVecue.h"
#include "tests/school/Difficile.h"

#include <QDir>
#include <QGuiApplication>

#include <cstdio>

namespace
{
using namespace Rapports;

std::vector<std::pair<QString, Demande>> Formes(const AnneeVecue& annee, Code code)
{
    std::vector<std::pair<QString, Demande>> formes = {{{}, annee.Demande(code)}};
    const auto autre = [&](const QString& nom) -> Demande& { return formes.emplace_back('-' + nom, annee.Demande(code)).second; };
    const Fiche& fiche = Fiche_De(code);
    if (fiche.Offre(Option::Condense))
        autre("long").Condense = false;
    if (code == Code::Absences_Etudiants)
        autre("classe").nom = annee.Demande(Code::Absences_Etudiant).nom;
    if (code == Code::Bilan_Etudiants)
        autre("noms").bilan.Noms_Matieres = true;
    if (code == Code::Charges || code == Code::Plan_Total)
        autre("serre").presentation = {.Embleme = true, .Double_Hauteur = false};
    if (code == Code::Permanents)
        autre("classes").enseignants.lesquels = ChoixEnseignants::De_Classe;
    if (fiche.liste == Liste::Sans_Liste || code == Code::Etudiants || code == Code::Absences_Etudiants)
        autre("champs").presentation.Par_Defaut = false;
    if (code == Code::Tous_Enseignants) {
        autre("femmes").enseignants = {.lesquels = ChoixEnseignants::Actifs, .masculin = false};
        autre("matiere").enseignants = {.lesquels = ChoixEnseignants::De_Matiere, .nom = Noms_Matieres(annee.contexte).first()};
    }
    if (code == Code::Plan_Jour)
        autre("salles").jour.Par_Salle = true;
    if (code == Code::Plan_Total) {
        autre("enseignants").semaine = {ChoixSemaine::Par_Enseignant, {}};
        autre("categorie").semaine = {ChoixSemaine::De_Categorie, Remplir_Categories(annee.contexte, {}).first()};
        autre("classe").semaine = {ChoixSemaine::De_Classe, Remplir_Classes(annee.contexte, {}).first()};
    }
    if (code == Code::Matieres) {
        autre("non").matieres = {.lesquelles = ChoixMatieres::Non_Affectees, .Noms_Seuls = true};
        autre("classe").matieres = {ChoixMatieres::De_Classe, Remplir_Classes(annee.contexte, {}).first()};
        autre("enseignant").matieres = {ChoixMatieres::D_Enseignant, Remplir_Enseignants(annee.contexte, {}, {}).front().Nom};
        autre("enseignees").matieres = {ChoixMatieres::Enseignees};
        autre("noms").matieres = {.lesquelles = ChoixMatieres::Enseignees, .Noms_Seuls = true};
        autre("distribuees").matieres = {ChoixMatieres::Distribuees, Remplir_Categories(annee.contexte, {}).first()};
        autre("une").matieres = {ChoixMatieres::Une_Matiere, Noms_Matieres(annee.contexte).first()};
    }
    return formes;
}
}

int main(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    if (argc < 3)
        return std::fputs("images_rapports <French | Arabic | English> <folder> [difficile] [nombreux] [classeurs]\n", stderr), 2;
    const QDir dossier(QString::fromLocal8Bit(argv[2]));
    dossier.mkpath(".");
    QLocale locale(QLocale::French);
    locale.setNumberOptions(QLocale::OmitGroupSeparator);
    QLocale::setDefault(locale);

    const QStringList mots = application.arguments().mid(3);
    const bool difficile = mots.contains("difficile"), classeurs = mots.contains("classeurs");
    const auto bureautique = classeurs ? Classeur::Garder_Ouvert() : nullptr;
    const AnneeVecue annee(Langue_De(argv[1]), {.classes = difficile ? 16 : 8, .etudiants_par_classe = mots.contains("nombreux") ? 60 : 3},
        difficile ? Rendre_Difficile : nullptr);
    for (const Code code : Catalogue(annee.contexte)) {
        if (Fiche_De(code).Est_Classeur())
            continue;
        for (const auto& [nom, demande] : Formes(annee, code)) {
            const GrilleRapport grille(annee.contexte, *Construire_Rapport(annee.contexte, demande));
            const PagesRapport pages(annee.contexte, grille, Aspect::De(grille.Source()));
            const QString fichier = dossier.filePath(QString::asprintf("%02d", int(code)) + nom);
            Fichiers::Ecrire(fichier + ".pdf", pages.En_Pdf(1, pages.Nbr_Pages()).value());
            if (classeurs)
                Exporter_Classeur(grille, fichier + ".xlsx");
        }
    }
    for (const QString& nom : {QStringLiteral("Brox.mdb"), Contenu::Nom})
        Fichiers::Ecrire(dossier.filePath(nom), Fichiers::Lire(annee.Chemin(nom)));
}
