#pragma once

#include <QStringList>

// One message. Address lists are parted by ";" or ","; an address may come with a name, "Nom <a@b.fr>".
struct Mail
{
    QString de, a, cc, cci;
    QString objet, texte;
    QString fichier; // the path of the attachment, if there is one
    QString id;      // the Message-ID, from nouvelIdMail(); empty for a new one
    bool urgent = false;
};

struct AdresseMail
{
    QString nom;
    QString adresse; // in ASCII; as it was typed where it is none
    bool valide = false;
};
QList<AdresseMail> lireAdresses(const QString &liste);

QString nouvelIdMail(const QString &expediteur);

// The header lines of the message and of its attachment: 7 bits, folded, whatever the texts hold.
QByteArrayList entetesMail(const Mail &mail);
QByteArrayList entetesPieceJointe(const QString &fichier);
