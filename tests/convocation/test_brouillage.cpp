// Offers damaged files to the reader, and lays out, draws and saves again whatever it accepts:
//     test_brouillage <rounds> <seed> [files to begin with…]
// Each round has its own seed, so "1 <seed>" repeats the one that failed.

#include "convocation/rtf/Composition.h"
#include "platform/Erreur.h"
#include "tests/convocation/Exemples.h"

#include <QFile>
#include <QGuiApplication>
#include <QPainter>

#include <csignal>
#include <cstdio>
#include <random>
#include <unistd.h>

using namespace Convocation;

namespace
{
constexpr int patience = 60;   // seconds for one round
char en_cours[40];

QByteArray Brouiller(const QByteArrayList& sources, unsigned graine)
{
    static const QByteArrayList mots = QByteArray(
        "{ } \\ \\' \\* \\u \\uc \\bin \\par \\pard \\intbl \\cell \\row \\trowd \\cellx \\trleft \\trrh \\trhdr \\trqc \\rtlrow \\clvmrg \\clmrg "
        "\\trgaph \\clbrdrt \\brdrw \\nestcell \\fs \\f \\af \\cf \\li \\ri \\fi \\sb \\sl \\slmult \\tx \\tab \\line \\page \\sect \\rtlpar \\qj "
        "\\pict \\pngblip \\dibitmap \\wmetafile \\picw \\picwgoal \\picscalex \\shp \\shpright \\shptxt \\object \\objdata \\fonttbl "
        "\\colortbl \\red \\fcharset \\cpg \\ansicpg \\header \\footerf \\titlepg \\chpgn \\fldinst \\fldrslt \\paperw")
                                           .split(' ');
    static const QByteArrayList nombres{"", "", "0", "1", "-1", "932", "-560", "8233", "32767", "-2147483648", "99999999999999999999"};
    std::mt19937 hasard(graine);
    const auto sous = [&](qsizetype borne) { return qsizetype(hasard() % size_t(std::max<qsizetype>(1, borne))); };
    QByteArray octets = sources[sous(sources.size())];
    for (qsizetype coups = 1 + sous(12); coups > 0; --coups) {
        const qsizetype place = 6 + sous(octets.size() - 6), longueur = 1 + sous(200);
        const QByteArray mot = mots[sous(mots.size())] + nombres[sous(nombres.size())] + ' ';
        switch (sous(7)) {
        case 0: octets.replace(place, 1, QByteArray(1, char(hasard()))); break;
        case 1: octets.remove(place, longueur); break;
        case 2: octets.insert(place, octets.mid(place, longueur).repeated(1 + sous(20))); break;
        case 3: octets.insert(place, mot.repeated(1 + sous(70))); break;
        default: octets.insert(place, mot); break;
        }
    }
    return sous(10) == 0 ? octets : octets + QByteArray(300, '}');   // most are whole, so that they get past the reader
}

bool Eprouver(const QByteArray& octets)
{
    try {
        const auto document = Composer(Rtf::Lire(octets));
        document->setPageSize({718, 1046});
        QImage feuille(180, 260, QImage::Format_RGB32);
        QPainter peintre(&feuille);
        peintre.scale(0.25, 0.25);
        peintre.translate(0, -1046.0 * (document->pageCount() - 1));
        document->drawContents(&peintre, {0, 1046.0 * (document->pageCount() - 1), 718, 1046});
        Rtf::Lire(Rtf::Ecrire(Relever(*document)));
        return true;
    } catch (const Erreur&) {
        return false;
    }
}

void Avouer(int signal)
{
    [[maybe_unused]] const auto ecrit = ::write(STDERR_FILENO, en_cours, std::strlen(en_cours));
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}
}

int main(int argc, char** argv)
{
    const QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    QByteArrayList sources{Exemples::Rtf_Varie(), Exemples::Rtf_A_Entete()};
    for (const QString& chemin : arguments.mid(3)) {
        QFile fichier(chemin);
        if (!fichier.open(QIODevice::ReadOnly))
            return std::fprintf(stderr, "%s cannot be read\n", qPrintable(chemin)), 2;
        sources << fichier.readAll();
    }
    for (const int signal : {SIGALRM, SIGABRT, SIGSEGV, SIGFPE})
        std::signal(signal, Avouer);
    const unsigned tours = arguments.value(1).toUInt(), depart = arguments.value(2).toUInt();
    unsigned lus = 0;
    for (unsigned graine = depart; graine < depart + tours; ++graine) {
        std::snprintf(en_cours, sizeof en_cours, "failed with seed %u\n", graine);
        ::alarm(patience);
        lus += Eprouver(Brouiller(sources, graine));
    }
    std::printf("%u of %u files were read, the others refused\n", lus, tours);
    return lus > 0 ? 0 : 1;
}
