#pragma once

#include <QObject>

#include <functional>

// The keys of a window with a week grid, wherever the focus is. Each room binds its own.
class Clavier : public QObject
{
public:
    explicit Clavier(QWidget& fenetre);

    // Acts when exactly these modifiers are held: `Lier(Qt::CTRL | Qt::Key_X, …)`.
    void Lier(QKeyCombination touches, std::function<void()> acte);
    // Acts whatever is held with the key.
    void Lier_Toujours(Qt::Key touche, std::function<void(Qt::KeyboardModifiers)> acte) { actes.emplace_back(touche, std::move(acte)); }
    // Is told of each press and repeat (true), and of the release (false).
    void Tenir(Qt::Key touche, std::function<void(bool)> acte) { tenues.emplace_back(touche, std::move(acte)); }
    // Keys that are typed in this part of the window are its own.
    void Laisser(const QWidget* partie) { laissees.push_back(partie); }

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    void Agir(QKeyCombination touches) const;

    QWidget& fenetre;
    std::vector<std::pair<Qt::Key, std::function<void(Qt::KeyboardModifiers)>>> actes;
    std::vector<std::pair<Qt::Key, std::function<void(bool)>>> tenues;
    std::vector<const QWidget*> laissees;
    QKeyCombination touche_pressee;
};
