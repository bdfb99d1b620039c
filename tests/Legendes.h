#pragma once

#include <QAbstractButton>
#include <QLabel>
#include <QRegularExpression>

// What is wrong with the captions of a window.

// What a caption needs beside its letters.
inline int Besoin(const QWidget* controle)
{
    if (const auto* etiquette = qobject_cast<const QLabel*>(controle); etiquette && !etiquette->wordWrap() && etiquette->pixmap().isNull())
        return etiquette->sizePolicy().horizontalPolicy() == QSizePolicy::Ignored ? 0 : etiquette->sizeHint().width();
    if (const auto* bouton = qobject_cast<const QAbstractButton*>(controle); bouton && !bouton->text().isEmpty()) {
        const int icone = bouton->icon().isNull() ? 0 : bouton->iconSize().width();
        return icone + bouton->fontMetrics().size(Qt::TextShowMnemonic, bouton->text()).width();
    }
    return 0;
}

inline QStringList Coupes(const QWidget* fenetre)
{
    QStringList coupes;
    for (const QWidget* controle : fenetre->findChildren<QWidget*>())
        if (controle->isVisible() && controle->width() < Besoin(controle))
            coupes << QStringLiteral("%1 '%2' %3 < %4")
                          .arg(controle->objectName(), controle->property("text").toString())
                          .arg(controle->width())
                          .arg(Besoin(controle));
    return coupes;
}

// Buttons, boxes and frames that the Arabic interface leaves in French.
inline QStringList Restes(const QWidget* fenetre)
{
    static const QRegularExpression mot("[a-zà-ÿ]{3}");
    QStringList restes;
    for (const QWidget* controle : fenetre->findChildren<QWidget*>())
        if (const QString texte = controle->property(qobject_cast<const QAbstractButton*>(controle) ? "text" : "title").toString();
            texte.contains(mot) && !texte.startsWith("Office") && texte != "Excel")
            restes << controle->objectName() + " '" + texte + '\'';
    return restes;
}
