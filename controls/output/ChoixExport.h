#pragma once

#include <QString>

class QWidget;

// Where an exported text goes, with its workbook beside it (Classeur_Voisin). The user may name either: "Liste.xlsx" gives "Liste.txt".
// He is asked before an older text is replaced. "" when he gives up.
QString Choisir_Export(QWidget* fenetre, const QString& propose);
