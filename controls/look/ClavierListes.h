#pragma once

#include <QComboBox>
#include <QElapsedTimer>
#include <QPointer>

#include <functional>

class QAbstractItemView;
class QKeyEvent;

// What a list of names adds to the keys of all lists. Letters that lead to none of its names leave it on its first line, which is empty.
class ListeDeNoms
{
public:
    // Whether a name, as it is shown, is or begins with what was typed.
    using Convient = std::function<bool(const QString& nom)>;

    virtual ~ListeDeNoms() = default;
    virtual QStringList Noms_Montres() = 0;   // line by line
    virtual bool Se_Vide() const = 0;
    virtual QString Dire_Absent(const Convient& convient) const = 0;   // why a name that exists isn't offered; "" when none does
};

// The keys of every drop-down list. What is typed leads to the name that begins with it, in an open list and in a closed one; one letter
// typed again and again goes through its names. Tab takes the marked line of an open list, and goes on.
class ClavierListes : public QObject
{
public:
    using QObject::QObject;

    void Suivre(QWidget* controle);   // a list, or the lines that it drops down
    // Says beside a list why it chose nobody, and keeps it until letters lead to a name: who didn't look is told once more.
    static void Expliquer(QComboBox* liste, const QString& texte);
    static QString Explication(const QComboBox* liste);
    static bool Choisit();   // a letter is choosing right now, and others may follow

protected:
    bool eventFilter(QObject* objet, QEvent* evenement) override;

private:
    bool Frapper(QComboBox* liste, QAbstractItemView* ouverte, QKeyEvent* touche);
    void Reprendre(QComboBox* liste, QAbstractItemView* ouverte);
    void Chercher(QComboBox* liste, QAbstractItemView* ouverte, const QString& lettre);
    bool En_Pause() const;

    QPointer<QComboBox> tapee;   // where letters were typed last
    QString tape;
    int depart = 0;         // the line on which the list stood before them
    QElapsedTimer frappe;   // since the last one
};
