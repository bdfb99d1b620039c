#pragma once

#include <QMessageBox>

// The box behind all of Messages.h, for the few that need more of it. `icone` is a name of controls/icones, or "".
// Without a title it takes that of its window.
class BoiteMessage : public QMessageBox
{
public:
    BoiteMessage(QWidget* fenetre, const QString& icone, const QString& texte, const QString& titre = {}, StandardButtons boutons = Ok);

    int exec() override;
    static bool En_Cours();   // one is open, or answered and its caller has not gone on yet

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;
};
