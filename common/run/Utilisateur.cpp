#include "common/run/Utilisateur.h"

#include <sodium.h>

QString MotDePasse::Hacher(const QString& mot_de_passe)
{
    if (sodium_init() < 0)
        throw Erreur(QStringLiteral("libsodium"));
    const QByteArray clair = mot_de_passe.toUtf8();
    char hache[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(
            hache, clair.constData(), size_t(clair.size()), crypto_pwhash_OPSLIMIT_INTERACTIVE, crypto_pwhash_MEMLIMIT_INTERACTIVE)
        != 0)
        throw Erreur(QStringLiteral("Mémoire insuffisante"));
    return QString::fromLatin1(hache);
}

bool MotDePasse::Verifier(const QString& mot_de_passe, const QString& stocke, bool* ancien)
{
    if (ancien)
        *ancien = false;
    if (mot_de_passe.isEmpty() || stocke.isEmpty() || sodium_init() < 0)
        return false;
    const QByteArray clair = mot_de_passe.toUtf8(), garde = stocke.toUtf8();
    if (stocke.startsWith("$argon2"))
        return crypto_pwhash_str_verify(garde.constData(), clair.constData(), size_t(clair.size())) == 0;
    const bool juste = clair.size() == garde.size() && sodium_memcmp(clair.constData(), garde.constData(), size_t(clair.size())) == 0;
    if (ancien)
        *ancien = juste;
    return juste;
}
