#pragma once

#include "platform/Base.h"

#include <QSqlDatabase>

class QSqlQuery;

// What Base asks of one kind of database. Only platform/ knows it.
class Pilote
{
public:
    // When a transaction takes its turn among the stations: at its start, or with the first write that needs it.
    enum Tour { D_Avance, Au_Besoin };

    virtual ~Pilote();
    Pilote(const Pilote&) = delete;
    Pilote& operator=(const Pilote&) = delete;

    // Runs a statement to its end and gives the number of rows changed. Its result goes into `lues`, if there is one.
    virtual int Executer(const QString& texte, const QVariantList& valeurs, ContenuLignes* lues) = 0;
    virtual int Dernier_Ident() const = 0;
    virtual QString Catalogue() const = 0;   // the query for the names of the tables
    virtual std::vector<Colonne> Colonnes(const QString& table) = 0;

    Lignes Lire(const QString& texte, const QVariantList& valeurs = {});
    void Transaction(Tour tour, const std::function<void()>& travail);
    Empreinte Marque(std::initializer_list<const char*> tables);

protected:
    static constexpr int attente_secondes = 5;   // for another station, or for the server
    static constexpr size_t instructions_gardees = 32;

    explicit Pilote(const QString& sorte);   // the name of Qt's driver

    virtual void Commencer(Tour tour) = 0;
    virtual void Valider() = 0;
    virtual void Annuler() noexcept = 0;
    virtual qint64 Version() = 0;   // differs when another station may have written

    static void Recueillir(QSqlQuery& requete, ContenuLignes& lues);
    static void Noter_Refus(QString raison, QString texte);
    void Noter_Ecriture(const QString& table) { ++ecritures[Base::Plier(table)]; }
    void Perimer_Tout() { ++peremptions; }
    bool En_Transaction() const { return en_transaction; }

    QSqlDatabase sql;

private:
    qint64 numero;
    bool en_transaction = false;
    QHash<QString, qint64> ecritures;   // statements of ours that changed a table
    qint64 peremptions = 0;             // acts of ours that may have changed any
};
