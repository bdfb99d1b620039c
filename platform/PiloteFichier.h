#pragma once

#include "platform/Pilote.h"

#include <QSet>
#include <QSqlQuery>

#include <map>

struct sqlite3;
struct sqlite3_stmt;

// A database in a file, through SQLite.
class PiloteFichier : public Pilote
{
public:
    explicit PiloteFichier(const QString& chemin);
    ~PiloteFichier() override;

    int Executer(const QString& texte, const QVariantList& valeurs = {}, ContenuLignes* lues = nullptr) override;
    int Dernier_Ident() const override;
    QString Catalogue() const override;
    std::vector<Colonne> Colonnes(const QString& table) override;

    QString Chemin() const { return sql.databaseName(); }
    void Reprendre_De(const PiloteFichier& source);
    // The whole file, as it stands between two saves. Empty where a part may lie elsewhere: only Reprendre_De finds it then.
    QByteArray Contenu();
    void Compacter(const QString& travail);

    // Of new files: across a network each page is a request.
    static constexpr int taille_page = 16384;

private:
    // A statement that was prepared once, and the tables that it changes.
    struct Instruction
    {
        std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> requete;
        QSet<QString> tables;
    };

    void Commencer(Tour tour) override;
    void Valider() override;
    void Annuler() noexcept override;
    qint64 Version() override;

    void Ouvrir();
    void Fermer();
    void Retablir();   // after a failure of the disk or the network
    ErreurBase Constater(const ErreurBase& erreur);
    const Instruction& Preparer(const QString& texte);

    bool rompue = false, protegee = false;   // protected: whoever may only look still does when it is opened anew
    std::shared_ptr<sqlite3> provisoires;    // the temporary tables, until the file answers again
    sqlite3* poignee = nullptr;
    sqlite3_stmt* version = nullptr;               // PRAGMA data_version, kept ready
    std::map<QString, Instruction> instructions;   // by text, kept ready
    QSet<QString> tables_touchees;                 // by the statement being prepared
};
