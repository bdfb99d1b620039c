#pragma once

#include <QObject>
#include <QString>
#include <QWidget>

#include <functional>
#include <type_traits>

// Message boxes, and handlers whose failures the user hears of.
namespace Messages
{
void Dire(QWidget* fenetre, const QString& texte, const QString& titre = {});          // a plain message
void Avertir(QWidget* fenetre, const QString& texte, const QString& titre = {});       // with the exclamation mark
bool Demander(QWidget* fenetre, const QString& question, const QString& titre = {});   // Yes or No; No is the answer to Enter
enum Reponse { Oui, Non, Annuler };
// Closing the box cancels. Enter means Yes, or No to a `prudente` one.
Reponse Proposer(QWidget* fenetre, const QString& question, const QString& titre = {}, bool prudente = false);
// Offers to save before the user leaves unsaved work, by default in the usual words. False when he cancels, and when `enregistrer`
// gives false or fails, which is shown: the work is then still there. `garde` follows the question.
bool Peut_Quitter(QWidget* fenetre, const std::function<bool()>& enregistrer, const QString& question = {}, const QString& titre = {},
    const QString& garde = {}, bool prudente = false);
// The same for a save that gives nothing: only its failure keeps the user.
template <typename F>
requires std::is_void_v<std::invoke_result_t<F>>
bool Peut_Quitter(QWidget* fenetre, const F& enregistrer, const QString& question = {})
{
    const auto jusqu_au_bout = [&] {
        enregistrer();
        return true;
    };
    return Peut_Quitter(fenetre, std::function<bool()>(jusqu_au_bout), question);
}
// OK or Cancel. `danger`: something would be lost, so Enter gives Cancel.
bool Confirmer(QWidget* fenetre, const QString& question, bool danger = false, const QString& titre = {});

// A sentence and the lines that it announces: as many as fit a box, and how many more there are.
QString Avec_Liste(const QString& phrase, const QStringList& lignes);

// Runs some work. An exception is shown to the user and goes no further; gives whether all went well.
bool Proteger(QWidget* fenetre, const std::function<void()>& travail);
}

// A handler takes all arguments of its signal, or none.
template <typename F, typename... Arguments>
void Appeler_Reponse(F& travail, Arguments&... arguments)
{
    if constexpr (std::is_invocable_v<F&, Arguments&...>)
        travail(arguments...);
    else
        travail();
}

// Connects a handler to a signal. An exception that leaves a Qt handler would end the program: this one shows it.
template <typename Emetteur, typename Signal, typename F>
QMetaObject::Connection Relier(Emetteur* emetteur, Signal signal, QWidget* fenetre, F travail)
{
    return QObject::connect(emetteur, signal, fenetre,
        [fenetre, travail](auto&&... arguments) mutable { Messages::Proteger(fenetre, [&] { Appeler_Reponse(travail, arguments...); }); });
}
