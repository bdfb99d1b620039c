#include "controls/output/ChoixExport.h"

#include "controls/windows/Messages.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QFileDialog>

QString Choisir_Export(QWidget* fenetre, const QString& propose)
{
    QFileDialog CDlg1(fenetre, {}, propose, Traduit("Texte (*.txt)"));
    CDlg1.setObjectName("CDlg1");
    CDlg1.setAcceptMode(QFileDialog::AcceptSave);
    CDlg1.setDefaultSuffix("txt");
    if (CDlg1.exec() != QDialog::Accepted)
        return {};
    const QFileInfo choisi(CDlg1.selectedFiles().constFirst());
    if (!choisi.suffix().startsWith("xls", Qt::CaseInsensitive))
        return choisi.filePath();
    const QString texte = choisi.path() + '/' + choisi.completeBaseName() + ".txt";
    const bool accorde
        = !Fichiers::Existe(texte) || Messages::Demander(fenetre, Traduit("%1 existe déjà. Voulez-vous le remplacer ?").arg(texte));
    return accorde ? texte : QString();
}
