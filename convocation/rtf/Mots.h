#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

namespace Convocation::Rtf
{
// The smallest parts of an RTF file.
struct Mot
{
    enum Genre { Fin, Ouvre, Ferme, Commande, Octets };

    Genre genre = Fin;
    QByteArray texte = {};   // the name of a command, "b" or "~"; or the bytes
    std::optional<int> nombre = {};
};

// Cuts a file into them.
class Mots
{
public:
    explicit Mots(const QByteArray& octets) : octets(octets) {}

    Mot Suivant();
    QByteArray Prendre(qsizetype nombre);   // bytes as they stand, or as many as are left

private:
    Mot Lire_Commande();
    char Regarder(qsizetype plus_loin = 0) const { return place + plus_loin < octets.size() ? octets[place + plus_loin] : '\0'; }

    QByteArray octets;
    qsizetype place = 0;
};

// The code page of a face, by its \fcharset; 0 for that of the document.
int Page_Du_Jeu(int jeu);
QString Decoder(const QByteArray& octets, int page);

// Symbol faces show signs in the place of letters. Machines seldom have them, so their usual signs are read as Unicode.
bool Est_Symbolique(const QString& police);
QString Lire_Signes(QString texte, const QString& police);
}
