#pragma once

#include "platform/Erreur.h"
#include "platform/Traduction.h"

#include <QImage>

#include <memory>

#include <com/sun/star/beans/PropertyValue.hpp>
#include <com/sun/star/beans/XPropertySet.hpp>
#include <com/sun/star/frame/XDesktop.hpp>
#include <com/sun/star/graphic/XGraphic.hpp>
#include <com/sun/star/lang/XComponent.hpp>
#include <com/sun/star/uno/XComponentContext.hpp>

// The office process behind workbooks and word-processor documents. It has a profile of its own and
// ends with its last user, so it never touches the office windows of the person at the desk. Only files of this library include
// this header: it needs the office suite's generated ones.
class Bureautique
{
public:
    static std::shared_ptr<Bureautique> Ouvrir();   // starts it, or joins the one that runs
    ~Bureautique();

    // Opens a file, or "private:factory/scalc" for a new workbook.
    css::uno::Reference<css::lang::XComponent> Charger(const QString& adresse, std::vector<css::beans::PropertyValue> options = {}) const;

    css::uno::Reference<css::graphic::XGraphic> Image(const QImage& image) const;

    // The document as a file of some format would hold it.
    static QByteArray Exporter(const css::uno::Reference<css::lang::XComponent>& document, const QString& filtre);
    // An .xlsx or .docx file is an archive: gives it with each XML part of one of its folders as `retoucher` leaves it.
    QByteArray Retoucher(const QByteArray& archive, const QString& dossier, const std::function<void(QString&)>& retoucher) const;
    static void Fermer(const css::uno::Reference<css::lang::XComponent>& document) noexcept;

    static rtl::OUString Texte(const QString& texte)
    {
        return {reinterpret_cast<const sal_Unicode*>(texte.utf16()), sal_Int32(texte.size())};
    }
    static QString Texte(const rtl::OUString& texte) { return QString(reinterpret_cast<const QChar*>(texte.getStr()), texte.getLength()); }
    static QString Adresse(const QString& chemin);
    template <typename T>
    static css::beans::PropertyValue Option(const char* nom, const T& valeur)
    {
        return {rtl::OUString::createFromAscii(nom), 0, css::uno::Any(valeur), css::beans::PropertyState_DIRECT_VALUE};
    }
    // The one of these filters, by ending, that writes this file. Throws Erreur for an unknown ending.
    static QString Filtre(const QHash<QString, QString>& filtres, const QString& chemin);

    static css::uno::Any Lire(const css::uno::Reference<css::uno::XInterface>& objet, const char* propriete)
    {
        return Proprietes(objet)->getPropertyValue(rtl::OUString::createFromAscii(propriete));
    }
    template <typename T>
    static void Fixer(const css::uno::Reference<css::uno::XInterface>& objet, const char* propriete, const T& valeur)
    {
        Proprietes(objet)->setPropertyValue(rtl::OUString::createFromAscii(propriete), css::uno::Any(valeur));
    }

    // Runs some calls to the office; its exceptions leave as ours.
    template <typename F>
    static auto Appeler(F travail)
    {
        try {
            return travail();
        } catch (const css::uno::Exception& erreur) {
            throw Raison(erreur);
        }
    }

private:
    static Erreur Raison(const css::uno::Exception& erreur);
    static css::uno::Reference<css::beans::XPropertySet> Proprietes(const css::uno::Reference<css::uno::XInterface>& objet)
    {
        return {objet, css::uno::UNO_QUERY_THROW};
    }

    Bureautique();
    css::uno::Reference<css::uno::XInterface> Service(const char* nom, const std::vector<css::uno::Any>& arguments = {}) const;

    struct Processus;
    std::unique_ptr<Processus> processus;
    css::uno::Reference<css::uno::XComponentContext> ici, contexte;   // ours, and that of the office
    css::uno::Reference<css::frame::XDesktop> bureau;
};

// A document that the office holds open; it closes with this.
struct DocumentOuvert
{
    DocumentOuvert(const QString& adresse, const std::vector<css::beans::PropertyValue>& options);
    explicit DocumentOuvert(const QString& modele);   // as this file stands, which itself stays as it is
    ~DocumentOuvert() { Bureautique::Fermer(document); }

    std::shared_ptr<Bureautique> bureautique;
    css::uno::Reference<css::lang::XComponent> document;
};
