// Window frames in every state, to look at: galerie_skin <picture>

#include "controls/look/Apparence.h"
#include "skin/ImageSkin.h"
#include "skin/PeintureCadre.h"

#include <QApplication>
#include <QPainter>

int main(int nombre, char** arguments)
{
    QApplication application(nombre, arguments);
    Appliquer_Apparence(application, Langue::Francais);
    const QImage image = ImageSkin::Defaut();
    CadreSkin cadre;
    cadre.image = ImageSkin::Raffiner(image, {});
    cadre.taille = {430, 130};
    cadre.texte = "Emploi du temps : 2ème année Génie civil";
    cadre.icone = Apparence::Icone("emplois").pixmap(16, 16).toImage();
    cadre.outil = true;

    QList<CadreSkin> cadres(12, cadre);
    cadres[1].actif = false;
    cadres[2].survole = CadreSkin::Fermer;
    cadres[3].enfonce = CadreSkin::Agrandir;
    cadres[4].maximise = true;
    cadres[4].survole = CadreSkin::Agrandir;
    for (const int i : {5, 6, 7})
        cadres[i].menus = QStringList{"&Fichier", "&Edition", "Affichage", "?"};
    cadres[5].menu_survole = 1;
    cadres[6].actif = false;
    cadres[7].droite_a_gauche = true;
    cadres[7].texte = "جدول الأوقات : السنة الثانية هندسة مدنية";
    cadres[7].menus = QStringList{"ملف", "تحرير", "عرض"};
    cadres[7].menu_survole = 1;
    cadres[8].barre = false;
    cadres[9].taille.setWidth(260);
    cadres[9].agrandissable = cadres[9].reductible = cadres[9].outil = false;
    ReglagesSkin vert;
    vert.Coulorise = true;
    vert.Hue = 2.4;
    vert.Saturation = 0.5;
    cadres[10].image = ImageSkin::Raffiner(image, vert);
    vert.Hue = 0;
    vert.Saturation = 0.4;
    vert.adRGB = true;
    vert.Red = 60;
    cadres[11].image = ImageSkin::Raffiner(image, vert);
    cadres[11].menus = cadres[5].menus;
    cadres[11].menu_survole = 0;

    QImage planche(900, 6 * 146 + 230, QImage::Format_RGB32);
    planche.fill(0xffB8C4B0);
    QPainter peintre(&planche);
    for (int i = 0; i < cadres.size(); ++i) {
        const QPoint coin(14 + i % 2 * 444, 14 + i / 2 * 146);
        const ImageSkin::Teintes teintes = ImageSkin::Lire_Couleurs_Skin(cadres[i].image);
        peintre.fillRect(QRect(coin, cadres[i].taille).adjusted(9, 9, -9, -9), QColor(teintes.Back_Color));
        peintre.drawImage(coin, cadres[i].Peindre());
        peintre.setPen(QColor(teintes.Body_Color));
        peintre.drawText(coin + QPoint(24, 90), "Enseignant");
    }
    peintre.drawImage(QRect(14, 6 * 146 + 10, 207 * 4, 52 * 4), image);
    peintre.end();
    return planche.save(arguments[1]) ? 0 : 1;
}
