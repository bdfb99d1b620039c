#pragma once

#include <QWidget>

class QComboBox;
class QToolButton;

// The line that names the colour theme, with arrows to the previous and the next one.
class ChoixTheme : public QWidget
{
    Q_OBJECT

public:
    explicit ChoixTheme(const QStringList& noms);

    bool Montrer(const QString& nom);   // without a signal; false, and nothing is shown, for a name that is not in the list

signals:
    void Choisi(const QString& nom);

private:
    void Avancer(int pas);
    void Permettre();

    QComboBox* choix_theme;
    QToolButton *precedent, *suivant;
};
