// Draws session cells in every layout, with every mark and in every state:
// galerie_seances <French|Arabic|English> <picture.png> [twips per pixel] [superposees] [horizontal] [a style]

#include "controls/look/Apparence.h"
#include "controls/week/PeintureSeance.h"
#include "tests/Banc.h"
#include "timetable/styles/StyleFenetre.h"

#include <QApplication>
#include <QDir>
#include <QPainter>

namespace
{
constexpr QSizeF seance_90(2740, 1070);   // twips

struct Partie_Montree
{
    int bloc;
    const char* matiere;
    const char* enseignant;
    const char* salle;
};

// A cell as a class view loads it.
Cellule Seance_De(int type, const char* code, std::initializer_list<Partie_Montree> parties, int duree = 90, const char* classe = "GL2 A")
{
    Cellule c;
    c.seine.Set_Seine(Seine::Code, code);
    c.seine.Set_Seine(Seine::Classe, classe);
    c.seine.Set_Seine(Seine::Type, QString::number(type));
    for (const Partie_Montree& p : parties) {
        c.seine.Set_Seine(5 * p.bloc + 1, p.matiere);
        c.seine.Set_Seine(5 * p.bloc + 2, p.salle);
        c.seine.Set_Seine(5 * p.bloc + 3, p.enseignant);
    }
    c.Matiere = c.seine.Matiere();
    c.XType = type;
    c.Debut = 480;
    c.Duree = duree;
    return c;
}

Cellule Simple(int type = 1, int duree = 90)
{
    return Seance_De(type, "00", {{0, "Analyse 2", "Trabelsi", "Amphi A"}}, duree);
}

Cellule Avec(Cellule c, const std::function<void(Cellule&)>& changer)
{
    changer(c);
    return c;
}

Cellule Absente(Cellule c, std::initializer_list<int> blocs)
{
    for (const int bloc : blocs)
        c.Blocs_Absents |= 1 << bloc;
    return c;
}

struct Exemple
{
    const char* titre;
    const char* suite;
    Cellule cellule;
    std::function<void(AffichageSeance&, EtatSeance&)> regler = {};
};

struct Rangee
{
    const char* titre;
    const char* suite;
    std::vector<Exemple> exemples;
};

void En_Vue(AffichageSeance& a, Vue::Genre genre, const char* nom)
{
    a.vue.genre = genre;
    a.vue.nom = nom;
}

std::vector<Rangee> Rangees()
{
    const auto enseignant = [](const char* nom) { return [nom](AffichageSeance& a, EtatSeance&) { En_Vue(a, Vue::Enseignant, nom); }; };
    const auto salle = [](const char* nom) { return [nom](AffichageSeance& a, EtatSeance&) { En_Vue(a, Vue::Salle, nom); }; };
    const auto absences = [](AffichageSeance& a, EtatSeance&) { a.vue.Mode_Rattrapage = true; };
    const auto icone = [](Icone i) { return [i](AffichageSeance&, EtatSeance& e) { e.icone = i; }; };
    const std::initializer_list<Partie_Montree> quatre = {{0, "Réseaux", "Cherif", "Labo 3"}, {1, "Chimie", "Zouari", "Labo 6"},
        {3, "Chimie", "Zouari", "Labo 6"}, {4, "Réseaux", "Cherif", "Labo 3"}};
    const std::initializer_list<Partie_Montree> trois
        = {{0, "Français", "Ayari", "L 1"}, {1, "Anglais", "Haddad", "L 2"}, {2, "Allemand", "Keller", "L 3"}};
    const std::initializer_list<Partie_Montree> deux = {{0, "Français", "Ayari", "L 1"}, {1, "Anglais", "Haddad", "L 2"}};
    const Cellule vide = Seance_De(0, "00", {});
    const auto absence = icone(Icone::Absence);
    return {
        {"Class view", "subject, teacher, room; one to four parts by week and group code",
            {{"00", "every week, whole class", Simple()}, {"01/02", "two groups", Seance_De(2, "01/02", deux)},
                {"01/02/03", "three groups", Seance_De(2, "01/02/03", trois)},
                {"10/20", "weeks A and B",
                    Avec(Seance_De(1, "10/20", {{0, "Droit", "Jaziri", "S 8"}, {3, "Gestion", "Mrad", "S 8"}}),
                        [](Cellule& c) { c.seine.Set_Seine(Seine::Type_B, "2"); })},
                {"11/12/21/22", "weeks, 2 groups", Seance_De(3, "11/12/21/22", quatre)},
                {"11/12/13/21/22/23", "",
                    Seance_De(3, "11/12/13/21/22/23",
                        {{0, "Réseaux", "Cherif", "Labo 3"}, {1, "Chimie", "Zouari", "Labo 6"}, {2, "Droit", "Jaziri", "S 8"},
                            {3, "Français", "Ayari", "L 1"}, {4, "Français", "Ayari", "L 1"}, {5, "Français", "Ayari", "L 1"}})},
                {"11/12/21/22Z", "merged cell",
                    Seance_De(2, "11/12/21/22Z",
                        {{0, "Français", "Ayari", "L 1"}, {1, "Français", "Ayari", "L 1"}, {3, "Réseaux", "Cherif", "Labo 3"},
                            {4, "Chimie", "Zouari", "Labo 6"}})}}},
        {"Teacher and room view", "the class stands in the teacher line, in the room view in the room line; parts of others stay empty",
            {{"Teacher", "00", Seance_De(1, "00", {{0, "Réseaux", "Cherif", "Labo 3"}}), enseignant("Cherif")},
                {"Teacher", "01/02, group 2",
                    Seance_De(3, "01/02", {{0, "Chimie", "Zouari", "Labo 6"}, {1, "Réseaux", "Cherif", "Labo 3"}}), enseignant("Cherif")},
                {"Teacher", "two of four parts", Seance_De(3, "11/12/21/22", quatre), enseignant("Cherif")},
                {"Teacher", "classes grouped",
                    Avec(Seance_De(1, "00", {{0, "Réseaux", "Cherif", "Labo 3"}}, 90, "MP1A/ B"),
                        [](Cellule& c) {
                            c.Groupe = true;
                            c.seine.Set_Seine(Seine::Commune, "True");
                        }),
                    enseignant("Cherif")},
                {"Room", "00", Seance_De(3, "00", {{0, "Réseaux", "Cherif", "Labo 3"}}), salle("Labo 3")},
                {"Room", "01/02, group 1", Seance_De(3, "01/02", {{0, "Réseaux", "Cherif", "Labo 3"}, {1, "Chimie", "Zouari", "Labo 6"}}),
                    salle("Labo 3")},
                {"Room", "10/20, week B", Seance_De(3, "10/20", {{0, "Chimie", "Zouari", "Labo 6"}, {3, "Réseaux", "Cherif", "Labo 3"}}),
                    salle("Labo 3")}}},
        {"Session types", "tint of the face, line at the foot, mark with the short name",
            {{"C", "Cours", Simple(1)}, {"TD", "Travaux Dirigés", Simple(2)}, {"TP", "Travaux Pratiques", Simple(3)},
                {"MP", "Mini Projet", Simple(4)}, {"CI", "Cours Intégré", Simple(5)}, {"PFE", "Projet Fin d'Etudes", Simple(7)},
                {"Empty", "a slot of the grid", vide}}},
        {"Marks", "shape or letter first, colour second",
            {{"Common", "orange square", Avec(Simple(1), [](Cellule& c) { c.seine.Set_Seine(Seine::Commune, "True"); })},
                {"Make-up", "R, dashed edge", Avec(Simple(2), [](Cellule& c) { c.RattrapageL = true; }), absences},
                {"Test", "Ds", Avec(Simple(2), [](Cellule& c) { c.RattrapageL = c.Controlc = true; }), absences},
                {"Study plan", "thin dashes", Avec(Simple(2), [](Cellule& c) { c.Dido = true; })},
                {"Presence", "start time, tick", Avec(Simple(2), [](Cellule& c) { c.Presence = true; })},
                {"Not held", "end time, cross", Avec(Simple(2), [](Cellule& c) { c.Absence_Globale = true; })},
                {"Absence", "of the teacher", Simple(2), icone(Icone::Absence)}}},
        {"Absences", "beside each part that is missing; once where a week has nobody",
            {{"01/02", "group 2", Absente(Seance_De(2, "01/02", deux), {1}), absence},
                {"01/02/03", "groups 1 and 3", Absente(Seance_De(2, "01/02/03", trois), {0, 2}), absence},
                {"10/20", "week B", Absente(Seance_De(1, "10/20", {{0, "Droit", "Jaziri", "S 8"}, {3, "Gestion", "Mrad", "S 8"}}), {3}),
                    absence},
                {"11/12/21/22", "group 2 in A", Absente(Seance_De(3, "11/12/21/22", quatre), {1}), absence},
                {"11/12/21/22", "week B", Absente(Seance_De(3, "11/12/21/22", quatre), {3, 4}), absence},
                {"11/12/13/21/22/23", "1 in B",
                    Absente(Seance_De(3, "11/12/13/21/22/23",
                                {{0, "Réseaux", "Cherif", "Labo 3"}, {1, "Chimie", "Zouari", "Labo 6"}, {2, "Droit", "Jaziri", "S 8"},
                                    {3, "Chimie", "Zouari", "Labo 6"}, {4, "Droit", "Jaziri", "S 8"}, {5, "Réseaux", "Cherif", "Labo 3"}}),
                        {3}),
                    absence},
                {"11/12/21/22Z", "group 2 in B",
                    Absente(Seance_De(2, "11/12/21/22Z",
                                {{0, "Français", "Ayari", "L 1"}, {1, "Français", "Ayari", "L 1"}, {3, "Réseaux", "Cherif", "Labo 3"},
                                    {4, "Chimie", "Zouari", "Labo 6"}}),
                        {4}),
                    absence}}},
        {"States", "",
            {{"Selected", "black and white frame", Simple(1), [](AffichageSeance&, EtatSeance& e) { e.selectionnee = true; }},
                {"Keyboard focus", "quarter disc", Simple(1), [](AffichageSeance&, EtatSeance& e) { e.focus = true; }},
                {"Dragged", "outline follows", Simple(1), [](AffichageSeance&, EtatSeance& e) { e.glissee = true; }},
                {"Refused", "by the teacher", vide, icone(Icone::Refus)}, {"Wished", "by the teacher", vide, icone(Icone::Souhait)},
                {"Conflict", "or pedagogical day", Seance_De(2, "00", {{0, "Réseaux", "Cherif", "Labo 3"}}), icone(Icone::Conflit)},
                {"N & B", "hatch by type", Simple(2), [](AffichageSeance& a, EtatSeance&) { a.Noir_Blanc = true; }}}},
        {"Length is time", "",
            {{"45 min", "", Seance_De(2, "00", {{0, "Anglais", "Haddad", "L 2"}}, 45)},
                {"60 min", "01/02", Seance_De(2, "01/02", deux, 60)},
                {"120 min", "starts as C",
                    Avec(Simple(2, 120),
                        [](Cellule& c) {
                            c.seine.Set_Seine(Seine::Type_Debut, "1");
                            c.seine.Set_Seine(Seine::Duree_Debut, "40");
                        })},
                {"150 min", "", Seance_De(5, "00", {{0, "Génie logiciel", "Ben Amor/Sassi", "S 14"}}, 150)},
                {"150 min", "01/02", Seance_De(3, "01/02", {{0, "Réseaux", "Cherif", "Labo 3"}, {1, "Chimie", "Zouari", "Labo 6"}}, 150)},
                {"150 min", "01/02/03",
                    Seance_De(3, "01/02/03",
                        {{0, "Français", "Ayari", "L 1"}, {1, "Anglais", "Haddad", "L 2"}, {2, "Réseaux", "Cherif", "Labo 3"}}, 150)},
                {"150 min", "11/12/21/22", Seance_De(3, "11/12/21/22", quatre, 150)}}},
    };
}

void Dire(QPainter& peintre, QPoint base, const QString& titre, const QString& suite, int pixels, QRgb couleur)
{
    peintre.setFont(Apparence::Police(pixels, QFont::DemiBold));
    peintre.setPen(QColor(couleur));
    peintre.drawText(base, titre);
    const int largeur = peintre.fontMetrics().horizontalAdvance(titre + (pixels > 11 ? "   " : " "));
    peintre.setFont(Apparence::Police(pixels));
    peintre.setPen(QColor(Couleurs::Doux));
    peintre.drawText(base + QPoint(largeur, 0), suite);
}
}

// Arabic forms of the names that the examples use.
void Remplir_Noms(Base& base)
{
    const std::pair<const char*, std::vector<std::array<const char*, 2>>> tables[] = {
        {"Matière",
            {{"Analyse 2", "تحليل 2"}, {"Réseaux", "شبكات"}, {"Chimie", "كيمياء"}, {"Français", "فرنسية"}, {"Anglais", "إنجليزية"},
                {"Allemand", "ألمانية"}, {"Droit", "قانون"}, {"Gestion", "تصرف"}, {"Génie logiciel", "هندسة البرمجيات"}}},
        {"Enseignant",
            {{"Trabelsi", "الطرابلسي"}, {"Cherif", "الشريف"}, {"Zouari", "الزواري"}, {"Ayari", "العياري"}, {"Haddad", "حداد"},
                {"Jaziri", "الجزيري"}, {"Mrad", "مراد"}, {"Keller", "كلار"}}},
        {"Salle",
            {{"Amphi A", "مدرج أ"}, {"Labo 3", "مخبر 3"}, {"Labo 6", "مخبر 6"}, {"L 1", "قاعة 1"}, {"L 2", "قاعة 2"}, {"L 3", "قاعة 3"},
                {"S 8", "قاعة 8"}, {"S 14", "قاعة 14"}}},
        {"Classe", {{"GL2 A", "إع 2 أ"}}},
    };
    for (const auto& [table, noms] : tables)
        for (const auto& [nom, arabe] : noms)
            base.Ecrire("INSERT INTO " + Base::Nom(table) + " (`Nom`, `Nom_Ar`) VALUES (?, ?)", {nom, arabe});
}

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    const Langue langue = Langue_De(application.arguments().value(1));
    Appliquer_Apparence(application, langue);
    Banc banc;
    Contexte contexte;
    contexte.Ouvrir_Langue(banc.Chemin("Language.mdb"));
    contexte.textes.langue = langue;
    contexte.base = Base("DSN=MonBrox");
    Remplir_Noms(contexte.base);
    AffichageSeance modele;
    modele.noms = &contexte.noms;
    modele.types = TypesSeance::Lire(contexte.base).Traduits();
    modele.langue = langue;
    modele.twips_par_pixel = application.arguments().value(3, "15").toDouble();
    QDir suite(Banc::Suite() + "Styles"), styles(banc.Chemin("Styles"));
    styles.mkpath(".");
    for (const QString& fichier : suite.entryList(QDir::Files))
        QFile::copy(suite.filePath(fichier), styles.filePath(fichier));
    StyleFenetre style;
    if (application.arguments().size() > 4 && styles.exists(application.arguments().last() + ".qzv")) {
        style.Rendre_Style(application.arguments().last());
        style.Preparer_Fonds({}, false);
    }
    modele.style = style.Seances();
    modele.Semaines_Superposees = application.arguments().contains("superposees");
    modele.Mode_Horizontal = application.arguments().contains("horizontal");
    const double agrandissement = 15 / modele.twips_par_pixel;

    QImage image(QSize(1366, 881) * agrandissement, QImage::Format_RGB32);
    image.fill(QColor(Couleurs::Toile));
    QPainter peintre(&image);
    double y = 36 * agrandissement;
    for (const Rangee& rangee : Rangees()) {
        Dire(peintre, QPoint(12, qRound(y) - 7), rangee.titre, rangee.suite, 12, Couleurs::Marine);
        double x = 12 * agrandissement;
        for (const Exemple& exemple : rangee.exemples) {
            AffichageSeance affichage = modele;
            EtatSeance etat;
            if (exemple.regler)
                exemple.regler(affichage, etat);
            const int hauteur = exemple.cellule.Duree * affichage.Taille_90 / 90 + 20;
            const QRectF place(x, y, seance_90.width() / modele.twips_par_pixel, hauteur / modele.twips_par_pixel);
            Peindre(peintre, place, exemple.cellule, affichage, etat);
            Dire(peintre, QPoint(qRound(x), qRound(place.bottom()) + 13), exemple.titre, exemple.suite, 11, Couleurs::Encre);
            x += 193 * agrandissement;
        }
        y += 113 * agrandissement;
    }
    peintre.end();
    return image.save(application.arguments().value(2, "seances.png")) ? 0 : 1;
}
