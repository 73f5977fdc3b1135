#pragma once

#include <QByteArray>
#include <QString>

// The string cipher of the suite: a text becomes one line of Base64 and back. It keeps texts from being read
// at a glance; it is no protection against somebody who has the program.

// The pass phrases that every program shares (cmake/phrases.cmake). Lien is that of the link to the task server.
enum class Phrase { Magasins, Journal, Mail, Textes, Jeton, Lien, Argument, Noms };
QString phrase(Phrase usage);

QString ChiffrerTexte(const QString &texte, const QString &phrase);
// A text that was not made by ChiffrerTexte, or under another phrase, is an error, never half a text.
QString DechiffrerTexte(const QString &base64, const QString &phrase);

// The same with a key that is kept for many texts.
class Chiffre
{
public:
    explicit Chiffre(const QString &phrase);
    QString ChiffrerTexte(const QString &texte) const;
    QString DechiffrerTexte(const QString &base64) const;
    // The bytes without their Base64 form.
    QByteArray chiffrer(QByteArray clair) const;
    QByteArray dechiffrer(const QByteArray &chiffre) const;

private:
    QByteArray m_cle;
};
