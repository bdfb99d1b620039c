#include "controls/windows/Aide.h"

#include "common/look/Couleurs.h"
#include "common/output/Manuel.h"
#include "common/output/Tirages.h"
#include "controls/forms/Controles.h"
#include "controls/look/Apparence.h"
#include "controls/output/PanneauRapport.h"
#include "controls/windows/Messages.h"
#include "controls/windows/Traduction.h"
#include "platform/Fichiers.h"
#include "platform/Traduction.h"

#include <QApplication>
#include <QDesktopServices>
#include <QHBoxLayout>
#include <QLineEdit>
#include <QListWidget>
#include <QPainter>
#include <QProcess>
#include <QPushButton>
#include <QRegularExpression>
#include <QScrollBar>
#include <QShortcut>
#include <QTextBrowser>
#include <QToolButton>
#include <QVBoxLayout>

namespace
{
// Which chapter tells of a window, by its objectName. A dialog that has no line here belongs to the window that it lies over.
struct ChapitreFenetre
{
    const char* fenetre;
    const char* sujet;
    bool F1_prise = false;   // the window has another use for this key
};
constexpr ChapitreFenetre chapitres_fenetres[] = {
    {"Manuel", ""},
    {"frmLogin", "connexion"},
    {"FrmInterval", "charges"},
    {"Emploi2", "semaine", true},
    {"Emploi", "commencer"},
    {"FrmDup", "commencer"},
    {"XEnseignant", "listes"},
    {"Enseignant", "listes"},
    {"XSaisie", "semaine"},
    {"Examen2", "examens", true},
    {"XSaisie2", "saisie-examens"},
    {"XDateExamen", "examens"},
    {"ChgHeure", "examens"},
    {"Choix", "rapports"},
    {"FrmData", "rapports"},
    {"Convo", "lettres"},
    {"FrmShow", "lettres"},
    {"FrEtud", "etudes"},
    {"FrmSpecialite", "etudes"},
    {"FrRepart", "repartition"},
    {"FrmSpec", "repartition"},
    {"Falmekorind", "journees", true},
    {"FrRam", "ramadan"},
    {"Zedara", "occupation"},
    {"Quindor", "groupes"},
    {"Dido", "conges"},
    {"Importation", "importation"},
    {"Frm_SN", "notes"},
    {"Frm_Bul", "notes"},
    {"Ostrevy", "courrier"},
    {"Zodarevo", "textes"},
    {"frmTraduction", "textes"},
    {"frmRessource", "textes"},
    {"frmStrings", "textes"},
    {"Plavorinde", "styles"},
    {"Veriruruv", "tables"},
    {"frmDataTable", "tables"},
};

ChapitreFenetre Chapitre_De(const QWidget* fenetre)
{
    for (; fenetre; fenetre = fenetre->parentWidget())
        for (const ChapitreFenetre& chapitre : chapitres_fenetres)
            if (fenetre->objectName() == QLatin1String(chapitre.fenetre))
                return chapitre;
    return {"", ""};
}

// Some windows have two: what it is open for decides, also for the dialogs over it that have no line. A panel that covers it has its own.
QString Sujet_De(const QWidget* fenetre)
{
    const auto* panneau = fenetre ? fenetre->findChild<PanneauRapport*>() : nullptr;
    if (panneau && panneau->isVisible())
        return panneau->property("sujet").toString();
    const ChapitreFenetre chapitre = Chapitre_De(fenetre);
    while (fenetre && fenetre->objectName() != QLatin1String(chapitre.fenetre))
        fenetre = fenetre->parentWidget();
    const QVariant sien = fenetre ? fenetre->property("sujet") : QVariant();
    return sien.isValid() ? sien.toString() : QString(chapitre.sujet);
}

// Handing a file to the desktop succeeds even where nothing can show it, so the desktop is asked first.
bool Lecteur_Pdf_Existe()
{
    QProcess question;
    question.start("xdg-mime", {"query", "default", "application/pdf"});
    return question.waitForFinished(3000) && !question.readAllStandardOutput().trimmed().isEmpty();
}

// The "?" of a window stands in its corner, where the margin leaves it a place: no layout knows of it, and it covers nothing.
class SigneAide : public QToolButton
{
public:
    SigneAide(QWidget* fenetre) : QToolButton(fenetre)
    {
        setObjectName("Signe_Aide");
        setToolTip(Traduit("Aide sur cette fenêtre"));
        setCursor(Qt::PointingHandCursor);
        setFocusPolicy(Qt::NoFocus);
        resize(cote, cote);
        fenetre->installEventFilter(this);
        Placer();
    }

protected:
    bool eventFilter(QObject* fenetre, QEvent* evenement) override
    {
        if (fenetre == parent() && QList{QEvent::Resize, QEvent::Show, QEvent::ContentsRectChange}.contains(evenement->type()))
            Placer();
        return false;
    }
    void paintEvent(QPaintEvent*) override
    {
        QPainter peintre(this);
        peintre.setRenderHint(QPainter::Antialiasing);
        peintre.setPen(Qt::NoPen);
        peintre.setBrush(QColor(underMouse() ? Couleurs::Attention : Couleurs::Marine));
        peintre.drawEllipse(rect());
        peintre.setPen(Qt::white);
        peintre.setFont(Apparence::Police(10, QFont::Bold));
        peintre.drawText(rect(), Qt::AlignCenter, QApplication::isRightToLeft() ? QStringLiteral("؟") : QStringLiteral("?"));
    }

private:
    static constexpr int cote = 14;

    void Placer()
    {
        const QRect dedans = parentWidget()->contentsRect();
        move(QApplication::isRightToLeft() ? dedans.left() + 1 : dedans.right() - cote, dedans.top() + 1);
        raise();
    }
};

// A text as it is typed in a hurry: without accents, hyphens or the vowel signs of Arabic, with the alif at hand, and across bold text.
QString Forme_Libre(const QString& tape)
{
    static const QString signes = QStringLiteral("[\\x{0640}\\x{064B}-\\x{0652}\\x{0670}*-]");
    static const QStringList pareilles{"aàâä", "cç", "eéèêë", "iîï", "oôö", "uùûü", "اأإآ", "يى", "هة", "'’", " \u00a0\u202f"};
    const QString lettres = QString(tape).remove(QRegularExpression(signes));
    QString forme;
    for (const QChar lettre : lettres) {
        const auto famille = std::ranges::find_if(pareilles, [=](const QString& f) { return f.contains(lettre, Qt::CaseInsensitive); });
        forme += (famille == pareilles.end() ? QRegularExpression::escape(lettre) : '[' + *famille + ']') + signes + '*';
    }
    return forme;
}

// Finds what was typed. If no chapter has it, its longer words one after the other, without the plural's end and the Arabic article.
QRegularExpression Motif(const QString& cherche, const std::vector<Manuel::Chapitre>& chapitres)
{
    constexpr auto options = QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption;
    const QRegularExpression entier(Forme_Libre(cherche), options);
    QStringList mots;
    for (QString mot : cherche.split(QRegularExpression("[\\s'’]+")))
        if (mot.size() > 2)
            mots << Forme_Libre(mot.remove(QRegularExpression("^ال(?=...)|(?<=....)[sx]$")));
    if (mots.isEmpty() || std::ranges::any_of(chapitres, [&](const auto& chapitre) { return chapitre.texte.contains(entier); }))
        return entier;
    return QRegularExpression("(?>" + mots.join(")(?>.*?") + ')', options);   // the next place of each word will do
}

QLineEdit* Champ_Recherche(const std::vector<Manuel::Chapitre>& chapitres, QListWidget* sommaire, QTextBrowser* page)
{
    auto* mot = Nomme<QLineEdit>("Mot");
    mot->addAction(Apparence::Icone("rechercher"), QLineEdit::LeadingPosition);
    QObject::connect(sommaire, &QListWidget::currentRowChanged, page, [=] {
        if (page->find(Motif(mot->text(), chapitres)))   // which leaves it on the last line of the pane
            page->verticalScrollBar()->setValue(page->verticalScrollBar()->value() + page->cursorRect().top() - page->height() / 4);
    });
    QObject::connect(mot, &QLineEdit::textChanged, page, [=](const QString& cherche) {
        sommaire->setCurrentRow(-1);
        page->setCurrentCharFormat({});
        page->setPlainText(Traduit("Aucun chapitre ne contient ce texte : essayez un mot plus court."));   // until one is found
        const QRegularExpression motif = Motif(cherche, chapitres);
        int nomme = -1, parle = -1;   // the first chapter that has it in its title, which goes before, and the first that speaks of it
        for (int rang = sommaire->count() - 1; rang >= 0; --rang) {
            const Manuel::Chapitre& chapitre = chapitres[size_t(rang)];
            const bool trouve = chapitre.texte.contains(motif);
            sommaire->setRowHidden(rang, !trouve);
            if (trouve)
                parle = rang;
            if (chapitre.titre.contains(motif))
                nomme = rang;
        }
        sommaire->setCurrentRow(nomme < 0 ? parle : nomme);
    });
    return mot;
}

QWidget* Fenetre_Manuel(const Contexte& contexte, QWidget* parent, const QString& sujet)
{
    delete parent->findChild<QWidget*>("Manuel", Qt::FindDirectChildrenOnly);   // it may speak another language
    const Langue langue = contexte.textes.langue;
    const QString dossier = Fichiers::Trouver("Manuel");
    std::vector<Manuel::Chapitre> chapitres = dossier.isEmpty() ? std::vector<Manuel::Chapitre>() : Manuel::Lire(dossier, langue);
    if (chapitres.empty())
        throw Erreur(Traduit("%1 : %2").arg(Traduit("Aide introuvable"), Montrer_Chemin(Fichiers::Chemin("Manuel"))));
    for (Manuel::Chapitre& chapitre : chapitres)
        chapitre = {chapitre.sujet, contexte.textes.Dire(chapitre.titre), contexte.textes.Dire(chapitre.texte)};

    auto* fenetre = Nomme<QWidget>("Manuel", parent, Qt::Window);
    fenetre->setAttribute(Qt::WA_DeleteOnClose);
    auto* sommaire = Nomme<QListWidget>("Sommaire");
    sommaire->setWordWrap(true);
    for (const Manuel::Chapitre& chapitre : chapitres)
        sommaire->addItem(chapitre.titre);
    auto* page = Nomme<QTextBrowser>("Chapitre");
    page->document()->setDocumentMargin(Apparence::Marge);
    QObject::connect(sommaire, &QListWidget::currentRowChanged, page, [=](int rang) {
        if (rang < 0)
            return;
        Manuel::Composer(*page->document(), {chapitres[size_t(rang)]}, langue);
        page->moveCursor(QTextCursor::Start);
    });
    const auto premier = std::ranges::find(chapitres, sujet, &Manuel::Chapitre::sujet);
    sommaire->setCurrentRow(premier == chapitres.end() ? 0 : int(premier - chapitres.begin()));
    auto* parties = new QHBoxLayout(fenetre);
    auto* cote = new QVBoxLayout;
    auto* mot = Champ_Recherche(chapitres, sommaire, page);
    cote->addWidget(mot);
    cote->addWidget(sommaire);
    if (const QString notice = Fichiers::Trouver(Manuel::Fichier_Pdf(langue)); !notice.isEmpty() && Lecteur_Pdf_Existe()) {
        auto* pdf = Nomme<QPushButton>("Pdf", "PDF");
        cote->addWidget(pdf);
        QObject::connect(pdf, &QPushButton::clicked, fenetre, [notice] { QDesktopServices::openUrl(QUrl::fromLocalFile(notice)); });
    }
    parties->addLayout(cote, 1);
    mot->setFocus();
    QObject::connect(new QShortcut(Qt::Key_Escape, fenetre), &QShortcut::activated, fenetre, &QWidget::close);
    parties->addWidget(page, 3);
    fenetre->resize(940, 600);
    Strings::Traduire_Feuille(contexte, fenetre);
    return fenetre;
}
}

void Ouvrir_Aide(const Contexte& contexte, QWidget* fenetre, const QWidget* montree)
{
    Fenetre_Manuel(contexte, fenetre, Sujet_De(montree))->show();
}

void Ouvrir_Chapitre(const Contexte& contexte, QWidget* fenetre, const QString& sujet)
{
    Fenetre_Manuel(contexte, fenetre, sujet)->show();
}

void Lier_Aide(const Contexte& contexte, QWidget* fenetre)
{
    const ChapitreFenetre chapitre = Chapitre_De(fenetre);
    if (!*chapitre.sujet || !fenetre->isWindow() || fenetre->findChild<QShortcut*>("Aide", Qt::FindDirectChildrenOnly))
        return;
    auto* touches = Nomme<QShortcut>("Aide", Qt::SHIFT | Qt::Key_F1, fenetre);
    if (!chapitre.F1_prise)
        touches->setKeys({Qt::SHIFT | Qt::Key_F1, Qt::Key_F1});
    const auto ouvrir = [&contexte, fenetre] { Ouvrir_Aide(contexte, fenetre, fenetre); };
    Relier(touches, &QShortcut::activated, fenetre, ouvrir);
    Relier(new SigneAide(fenetre), &QToolButton::clicked, fenetre, ouvrir);
}
