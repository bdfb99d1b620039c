#include "platform/Pilote.h"

#include "platform/AttenteBase.h"

#include <QRegularExpression>
#include <QScopeGuard>
#include <QSqlQuery>
#include <QSqlRecord>

#include <atomic>

namespace
{
std::atomic<qint64> connexions = 0;
}

Pilote::Pilote(const QString& sorte) : numero(++connexions)
{
    sql = QSqlDatabase::addDatabase(sorte, QStringLiteral("base-%1").arg(numero));
}

Pilote::~Pilote()
{
    const QString connexion = sql.connectionName();
    sql = QSqlDatabase();
    QSqlDatabase::removeDatabase(connexion);
}

Lignes Pilote::Lire(const QString& texte, const QVariantList& valeurs)
{
    Lignes lignes;
    Executer(texte, valeurs, lignes.contenu.get());
    return lignes;
}

void Pilote::Transaction(Tour tour, const std::function<void()>& travail)
{
    if (en_transaction)
        return travail();
    const auto finir = qScopeGuard([this] { en_transaction = false; });
    const auto patienter = [](const auto& etape) {
        const AttenteBase attente;
        etape();
    };
    try {
        patienter([&] { Commencer(tour); });
        en_transaction = true;
        travail();
        patienter([&] { Valider(); });
    } catch (...) {
        Annuler();
        Perimer_Tout();   // what was read between its writes is no longer true
        throw;
    }
}

Empreinte Pilote::Marque(std::initializer_list<const char*> tables)
{
    Empreinte marque{numero, Version(), peremptions};
    for (const char* table : tables)
        marque.ecritures += ecritures.value(Base::Plier(QString::fromUtf8(table)));
    return marque;
}

// A trace for whoever looks into a failure: the statement without the texts in it, which somebody may have typed.
void Pilote::Noter_Refus(QString raison, QString texte)
{
    static const QRegularExpression textes(QStringLiteral(R"('[^']*'?|"[^"]*"?)"));
    qWarning("%s: %s", qUtf8Printable(raison.replace(textes, "'…'")), qUtf8Printable(texte.replace(textes, "'…'")));
}

void Pilote::Recueillir(QSqlQuery& requete, ContenuLignes& lues)
{
    const QSqlRecord forme = requete.record();
    const int largeur = forme.count();
    for (int c = 0; c < largeur; ++c)
        lues.colonnes << forme.fieldName(c);
    while (requete.next()) {
        for (int c = 0; c < largeur; ++c)
            lues.valeurs.push_back(requete.value(c));
        ++lues.nombre;
    }
}
