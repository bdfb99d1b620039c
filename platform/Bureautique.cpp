#include "platform/Bureautique.h"

#include "platform/Fichiers.h"
#include "platform/Patience.h"
#include "platform/ProfilBureautique.h"
#include "platform/Traduction.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QFileInfo>
#include <QLocale>
#include <QProcess>
#include <QRandomGenerator>
#include <QTemporaryDir>
#include <QUrl>

#include <com/sun/star/beans/NamedValue.hpp>
#include <com/sun/star/container/XHierarchicalNameAccess.hpp>
#include <com/sun/star/container/XNameAccess.hpp>
#include <com/sun/star/io/XActiveDataSink.hpp>
#include <com/sun/star/util/XChangesBatch.hpp>
#include <com/sun/star/bridge/UnoUrlResolver.hpp>
#include <com/sun/star/bridge/XUnoUrlResolver.hpp>
#include <com/sun/star/frame/XComponentLoader.hpp>
#include <com/sun/star/frame/XStorable.hpp>
#include <com/sun/star/graphic/XGraphicProvider.hpp>
#include <com/sun/star/util/XCloseable.hpp>
#include <cppuhelper/bootstrap.hxx>

#include <csignal>
#include <sys/prctl.h>
#include <sys/stat.h>

using namespace css;
using uno::Reference, uno::UNO_QUERY_THROW;

namespace
{
constexpr int fin_profil_neuf = 81;   // it has set up a new profile and wants to be started again
constexpr int patience = 180'000;     // milliseconds: it starts in two seconds, but in a minute beside a build

// Figures and paper follow the language of the windows, not that of the system. Arabic pages write the decimal point, as the windows do.
void Regler_Langue(const QString& profil)
{
    constexpr const char* reglage = R"(<?xml version="1.0" encoding="UTF-8"?>
<oor:items xmlns:oor="http://openoffice.org/2001/registry"><item oor:path="/org.openoffice.Setup/L10N">
<prop oor:name="ooSetupSystemLocale" oor:op="fuse"><value>%1</value></prop></item></oor:items>
)";
    QDir(profil).mkpath("user");
    Fichiers::Ecrire(profil + "/user/registrymodifications.xcu",
        QString(reglage).arg(QLocale().language() == QLocale::French ? "fr-FR" : "en-GB").toUtf8());
}
}

struct Bureautique::Processus
{
    QTemporaryDir profil;
    QProcess soffice;
};

std::shared_ptr<Bureautique> Bureautique::Ouvrir()
{
    static std::weak_ptr<Bureautique> courante;
    std::shared_ptr<Bureautique> bureautique = courante.lock();
    if (!bureautique || bureautique->processus->soffice.waitForFinished(0)
        || bureautique->processus->soffice.state() == QProcess::NotRunning) {   // one crash must not fail the rest of a batch
        bureautique.reset(new Bureautique);
        courante = bureautique;
    }
    return bureautique;
}

Bureautique::Bureautique() : processus(std::make_unique<Processus>())
{
    const QString dossier = QStringLiteral(DOSSIER_BUREAUTIQUE "/program/");
    const QString tuyau = QStringLiteral("mirvate%1").arg(QRandomGenerator::system()->generate64());
    QProcess& soffice = processus->soffice;
    soffice.setStandardOutputFile(QProcess::nullDevice());
    soffice.setStandardErrorFile(QProcess::nullDevice());
    soffice.setChildProcessModifier([] {
        ::umask(0077);                        // nobody else may talk to it
        ::prctl(PR_SET_PDEATHSIG, SIGKILL);   // it does not outlive us, even when we crash
    });
    Regler_Langue(processus->profil.path());
    soffice.setProgram(dossier + "soffice.bin");
    soffice.setArguments(Profil_Bureautique(processus->profil.path())
        + QStringList{"--headless", "--norestore", "--nologo", "--nodefault", QStringLiteral("--accept=pipe,name=%1;urp;").arg(tuyau)});
    soffice.start();

    qputenv("URE_BOOTSTRAP", "vnd.sun.star.pathname:" DOSSIER_BUREAUTIQUE "/program/fundamentalrc");
    ici = cppu::defaultBootstrap_InitialComponentContext();
    const Reference<bridge::XUnoUrlResolver> chercheur = bridge::UnoUrlResolver::create(ici);
    const rtl::OUString adresse = Texte(QStringLiteral("uno:pipe,name=%1;urp;StarOffice.ComponentContext").arg(tuyau));
    const std::function<bool()> attendre = Patience ? Patience(Traduit("La suite bureautique démarre…")) : [] { return true; };
    bool voulue = true;
    for (const QDeadlineTimer delai(patience); !delai.hasExpired() && (voulue = attendre());) {
        try {
            contexte.set(chercheur->resolve(adresse), UNO_QUERY_THROW);
            bureau.set(Service("com.sun.star.frame.Desktop"), UNO_QUERY_THROW);
            return;
        } catch (const uno::Exception&) {
            if (!soffice.waitForFinished(100) && soffice.state() != QProcess::NotRunning)
                continue;   // not ready yet
            if (soffice.exitCode() != fin_profil_neuf)
                break;
            soffice.start();
        }
    }
    const bool absente = soffice.error() == QProcess::FailedToStart;
    soffice.kill();
    soffice.waitForFinished();
    if (!voulue)
        throw Erreur(Traduit("L'attente de la suite bureautique est annulée : le document n'est pas fait."));
    throw Erreur(Traduit("La suite bureautique ne démarre pas : le document n'est pas fait.") + '\n'
        + (absente ? Traduit("Elle manque sur ce poste : l'administrateur doit l'installer (LibreOffice).")
                   : Traduit("Fermez d'autres programmes et recommencez. Si cela dure, redémarrez l'ordinateur.")));
}

Bureautique::~Bureautique()
{
    try {
        bureau->terminate();
    } catch (const uno::Exception&) {   // it has gone already
    }
    bureau.clear();
    contexte.clear();
    Reference<lang::XComponent>(ici, uno::UNO_QUERY_THROW)->dispose();
    if (!processus->soffice.waitForFinished(5000)) {
        processus->soffice.kill();
        processus->soffice.waitForFinished();
    }
}

// What it says of a disk that takes nothing more is a number: "0x507(Error Area:Io Class:Access Code:7)".
Erreur Bureautique::Raison(const uno::Exception& erreur)
{
    const QString mots = Texte(erreur.Message);
    const bool sans_place = mots.contains("Area:Io") || mots.contains("Area:Sc Class:Read");   // the second for .xls
    return Erreur(mots.contains("impl_store") && sans_place
            ? Traduit("Le dossier %1 est plein, ou n'accepte aucun fichier.").arg(QDir::tempPath())
            : Traduit("La suite bureautique n'a pas fait le document. Recommencez. Elle dit : %1").arg(mots));
}

Reference<uno::XInterface> Bureautique::Service(const char* nom, const std::vector<uno::Any>& arguments) const
{
    const rtl::OUString service = rtl::OUString::createFromAscii(nom);
    if (arguments.empty())
        return contexte->getServiceManager()->createInstanceWithContext(service, contexte);
    return contexte->getServiceManager()->createInstanceWithArgumentsAndContext(
        service, {arguments.data(), sal_Int32(arguments.size())}, contexte);
}

Reference<graphic::XGraphic> Bureautique::Image(const QImage& image) const
{
    const QString fichier = processus->profil.filePath("image.png");
    if (!image.save(fichier))
        throw Erreur(Traduit("Image illisible : %1").arg(fichier));
    const Reference<graphic::XGraphicProvider> lecteur(Service("com.sun.star.graphic.GraphicProvider"), UNO_QUERY_THROW);
    const beans::PropertyValue adresse = Option("URL", Texte(Adresse(fichier)));
    return lecteur->queryGraphic({&adresse, 1});
}

QString Bureautique::Adresse(const QString& chemin)
{
    return QString::fromLatin1(QUrl::fromLocalFile(QFileInfo(chemin).absoluteFilePath()).toEncoded());
}

Reference<lang::XComponent> Bureautique::Charger(const QString& adresse, std::vector<beans::PropertyValue> options) const
{
    if (const QUrl fichier(adresse); fichier.isLocalFile() && !QFileInfo(fichier.toLocalFile()).isFile())
        throw Erreur(Traduit("Fichier absent : %1").arg(fichier.toLocalFile()));
    options.push_back(Option("Hidden", true));
    const Reference<frame::XComponentLoader> chargeur(bureau, UNO_QUERY_THROW);
    const Reference<lang::XComponent> document
        = chargeur->loadComponentFromURL(Texte(adresse), "_blank", 0, {options.data(), sal_Int32(options.size())});
    if (!document.is())
        throw Erreur(Traduit("Document illisible : %1").arg(QUrl(adresse).toLocalFile()));
    return document;
}

QString Bureautique::Filtre(const QHash<QString, QString>& filtres, const QString& chemin)
{
    const QString filtre = filtres.value(QFileInfo(chemin).suffix().toLower());
    if (filtre.isEmpty())
        throw Erreur(Traduit("Format inconnu : %1").arg(chemin));
    return filtre;
}

QByteArray Bureautique::Exporter(const Reference<lang::XComponent>& document, const QString& filtre)
{
    const QTemporaryDir dossier;
    const QString provisoire = dossier.filePath("document");
    const beans::PropertyValue option = Option("FilterName", Texte(filtre));
    Reference<frame::XStorable>(document, UNO_QUERY_THROW)->storeToURL(Texte(Adresse(provisoire)), {&option, 1});
    return Fichiers::Lire(provisoire);
}

QByteArray Bureautique::Retoucher(const QByteArray& archive, const QString& dossier, const std::function<void(QString&)>& retoucher) const
{
    const QTemporaryDir atelier;
    const QString fichier = atelier.filePath("archive");
    Fichiers::Ecrire(fichier, archive);
    const beans::NamedValue sans_manifeste("StorageFormat", uno::Any(rtl::OUString("ZipFormat")));
    const Reference<container::XHierarchicalNameAccess> paquet(
        Service("com.sun.star.packages.Package", {uno::Any(Texte(Adresse(fichier))), uno::Any(sans_manifeste)}), UNO_QUERY_THROW);
    if (!paquet->hasByHierarchicalName(Texte(dossier)))
        return archive;
    const Reference<container::XNameAccess> parties(paquet->getByHierarchicalName(Texte(dossier)), UNO_QUERY_THROW);
    bool change = false;
    for (const rtl::OUString& nom : parties->getElementNames()) {
        if (!Texte(nom).endsWith(".xml"))
            continue;
        const Reference<io::XActiveDataSink> partie(parties->getByName(nom), UNO_QUERY_THROW);
        uno::Sequence<sal_Int8> octets;
        partie->getInputStream()->readBytes(octets, Lire(partie, "Size").get<sal_Int64>());
        const QString avant = QString::fromUtf8(reinterpret_cast<const char*>(octets.getConstArray()), octets.getLength());
        QString apres = avant;
        retoucher(apres);
        if (apres == avant)
            continue;
        const QByteArray xml = apres.toUtf8();
        octets = {reinterpret_cast<const sal_Int8*>(xml.constData()), sal_Int32(xml.size())};
        partie->setInputStream({Service("com.sun.star.io.SequenceInputStream", {uno::Any(octets)}), UNO_QUERY_THROW});
        change = true;
    }
    if (change)
        Reference<util::XChangesBatch>(paquet, UNO_QUERY_THROW)->commitChanges();
    return Fichiers::Lire(fichier);
}

void Bureautique::Fermer(const Reference<lang::XComponent>& document) noexcept
{
    try {
        Reference<util::XCloseable>(document, UNO_QUERY_THROW)->close(true);
    } catch (const uno::Exception&) {   // the office has gone: so has the document
    }
}

DocumentOuvert::DocumentOuvert(const QString& adresse, const std::vector<beans::PropertyValue>& options)
{
    Bureautique::Appeler([&] {
        bureautique = Bureautique::Ouvrir();
        document = bureautique->Charger(adresse, options);
    });
}

DocumentOuvert::DocumentOuvert(const QString& modele)
    : DocumentOuvert(Bureautique::Adresse(modele), {Bureautique::Option("AsTemplate", true)})
{
}
