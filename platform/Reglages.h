#pragma once

#include "platform/Base.h"

#include <functional>

// One setting: its key, its type and its value when nothing is stored.
// Texts take `const char16_t*` as type.
template <typename T>
struct Cle
{
    const char16_t* nom;
    T defaut;
    const char16_t* section = u"Settings";
};

// The section of what a school decides for all its stations. It lies in the open timetable; what that doesn't tell is each station's own.
inline constexpr char16_t de_l_ecole[] = u"de_l_ecole";

// The settings store that all programs of one program folder share, for one user. Keys are matched without regard to case, values
// are texts. Every read sees what other running programs have written. A write that fails throws Erreur and changes nothing.
class Reglages
{
public:
    explicit Reglages(const QString& application = QStringLiteral("Kestrav"), Base* emploi = nullptr);

    QString Lire(QStringView section, QStringView cle, const QString& defaut = {}) const;
    void Ecrire(QStringView section, QStringView cle, const QString& valeur);
    void Effacer(QStringView section, QStringView cle);
    void Effacer_Tout();
    // Settings that belong together: what `ecritures` writes into this store takes its place in one go, or not at all.
    void Ecrire_Ensemble(const std::function<void()>& ecritures);

    // Declared settings. A stored value that does not convert gives the default.
    bool Lire(const Cle<bool>& cle) const;
    int Lire(const Cle<int>& cle) const;
    QString Lire(const Cle<const char16_t*>& cle) const;
    void Ecrire(const Cle<bool>& cle, bool valeur);
    void Ecrire(const Cle<int>& cle, int valeur);
    void Ecrire(const Cle<const char16_t*>& cle, const QString& valeur);

    // Secrets are stored so that only this user can read them.
    QString Lire_Secret(const Cle<const char16_t*>& cle) const;
    void Ecrire_Secret(const Cle<const char16_t*>& cle, const QString& valeur);

    // A store that a crash of the machine has left empty or full of zeros begins anew; the damaged file is kept beside it, as ".old".
    // True when it was so.
    static bool Ecarter_Abimes();

private:
    struct Valeur
    {
        QString section, cle, texte;
    };
    using Valeurs = QHash<QString, Valeur>;

    static Valeurs Analyser(const QByteArray& contenu);
    static QByteArray Composer(const Valeurs& valeurs);
    void Relire() const;
    template <typename F>
    void Modifier(F changement);

    const QString* Commune(QStringView cle) const;

    QString fichier;
    Base* emploi;   // the timetable with the section de_l_ecole, while it is open
    mutable Fraiche<QHash<QString, QString>> communs;
    mutable Valeurs valeurs;
    mutable QByteArray etat;   // identity of the file that `valeurs` was read from
    bool en_ensemble = false;
    std::shared_ptr<void> verrou;   // from the first change of an ensemble until it is written
};
