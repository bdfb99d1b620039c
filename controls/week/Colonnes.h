#pragma once

#include <QLayout>

// Lays the sections of the command panel out: in one column, or in a strip of columns where low sections stand below one another.
class Colonnes : public QLayout
{
public:
    using QLayout::QLayout;
    ~Colonnes() override { qDeleteAll(parties); }

    void Inserer(int rang, QWidget* section);
    void En_Bande(std::optional<int> hauteur);             // of the strip without its margins; none for one column
    std::vector<QRect> Filets() const { return filets; }   // the hairlines between the sections

    void addItem(QLayoutItem* partie) override;
    QLayoutItem* itemAt(int rang) const override { return parties.value(rang); }
    QLayoutItem* takeAt(int rang) override { return rang >= 0 && rang < count() ? parties.takeAt(rang) : nullptr; }
    int count() const override { return int(parties.size()); }
    QSize sizeHint() const override;
    QSize minimumSize() const override;
    void setGeometry(const QRect& place) override;

private:
    struct Colonne
    {
        std::vector<QLayoutItem*> sections;
        QSize taille = {0, 0};   // without the gaps

        int Hauteur(int ecart) const { return taille.height() + ecart * (int(sections.size()) - 1); }
    };

    std::vector<Colonne> Ranger() const;
    QSize Taille(int ecart) const;

    QList<QLayoutItem*> parties;
    std::optional<int> bande;
    std::vector<QRect> filets;
};
