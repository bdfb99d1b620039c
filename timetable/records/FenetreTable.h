#pragma once

#include <QWidget>

// What the two editors share: their place below the main bar, as wide as the screen, and the corner that empties the table.
class FenetreTable : public QWidget
{
    Q_OBJECT

public:
    explicit FenetreTable(const QString& nom);

    void setVisible(bool visible) override;

protected:
    virtual int Hauteur(int place) const { return place; }   // wanted, of what there is
    virtual void Vider() = 0;
    void resizeEvent(QResizeEvent* evenement) override;

private:
    QWidget* Image1;   // the corner
    bool placee = false;
};
