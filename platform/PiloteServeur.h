#pragma once

#include "platform/AccesServeur.h"
#include "platform/Pilote.h"

#include <QSqlQuery>
#include <QTimer>

#include <map>

class QSqlError;

// A database on a MariaDB or MySQL server. It takes the statements of a file and gives its values in the same form.
class PiloteServeur : public Pilote
{
public:
    explicit PiloteServeur(const AccesServeur& acces);

    int Executer(const QString& texte, const QVariantList& valeurs, ContenuLignes* lues) override;
    int Dernier_Ident() const override { return dernier_ident; }
    QString Catalogue() const override;
    std::vector<Colonne> Colonnes(const QString& table) override;

private:
    struct Instruction
    {
        QSqlQuery requete;
        QString table;   // the one that it changes, "" for none
    };

    void Commencer(Tour tour) override;
    void Valider() override;
    void Annuler() noexcept override;
    qint64 Version() override;

    void Connecter();
    void Retablir();
    int Prise() const;
    QSqlQuery Commander(const QString& texte);
    void Changer_Table(const QString& texte);
    Instruction Preparer(const QString& texte);
    void Lancer(QSqlQuery& requete, const QVariantList& valeurs);
    QSqlQuery Relire_En_Texte(const QString& texte, const QVariantList& valeurs);
    QString Traduire(const QString& texte) const;
    void Rendre_Tour() noexcept;
    ErreurBase Raison(const QSqlError& erreur);

    AccesServeur acces;
    QString sans_casse, exacte;   // this server's names for the two ways to compare texts
    // Only writes are kept ready: a prepared query fails once the columns of its table have changed.
    std::map<QString, Instruction> ecritures_pretes;
    int dernier_ident = 0;
    bool dates_perdues = false;   // by the client library of this station
    bool perdue = false, a_le_tour = false;
    QString droit;   // the last statement that has opened or closed this session for writing
    qint64 acte = 0;
    QTimer fin_acte;
};
