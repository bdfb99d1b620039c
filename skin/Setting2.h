#pragma once

#include "skin/ReglagesSkin.h"

#include <QDialog>
#include <QImage>

class QCheckBox;
class QGridLayout;
class QLabel;
class SKin;

// The settings of a window's skin. It wears what it shows; the window itself changes with "OK".
class Setting2 : public QDialog
{
    Q_OBJECT

public:
    // `source` is the picture before it is coloured, `nom` the window whose file "Save" writes.
    Setting2(QWidget* fenetre, const QString& nom, const ReglagesSkin& actuels, const QImage& source);

signals:
    void Choisi(const ReglagesSkin& reglages, const QImage& source);

private:
    void Poser_Curseur(int ligne, const QString& nom, const QString& titre, const QString& etiquettes, int valeur, int fin,
        const std::function<void(int valeur)>& prendre);
    QCheckBox* Case(const QString& nom, const QString& texte, bool cochee);
    void Recolorer_Apercu();
    void Changer_Image();
    void Appliquer();
    void Sauver();

    const QString nom;
    ReglagesSkin reglages;
    QImage source;
    SKin* skin;
    QLabel* apercu;
    QGridLayout* grille;
    QCheckBox *teinter_controles, *teinter_fond, *coloriser, *ajuster_couleurs;
};
