#pragma once

#include <QString>

// The ways to write a web address, whole or any piece of one. An escape ("%C3%A9") is never encoded again, and a "%"
// that begins none stays.

// What a server is asked, as browsers do: only what can't stand in a request is encoded, as UTF-8.
QString adresseDemandee(const QString &adresse);
QString adresseDemandee(const QByteArray &octets); // as a server wrote it, in whatever charset
// The same for the query of a link on a page in that charset, which is where it goes; the path stays.
QString requeteDemandee(const QString &lien, int pageDeCode);

// A host, in small letters: "xn--caf-dma.fr". It may have a port, and a mask a star. What can't be a host stays.
QString hoteDemande(const QString &hote);

// A stored path as a sitemap may hold it, by RFC 3986: "[", "]" and a bare "%", which browsers send, are encoded too.
QString cheminStrict(const QString &chemin);

// What is stored: the one spelling of all that name the same page.
QString adresseStockee(const QString &adresse);
// What a user typed (an address, a mask, a part of either) as it is kept: only a host with accents is written as in
// requests, "xn--caf-dma.fr".
QString adresseSaisie(const QString &saisie);
// The same as it is compared with stored addresses. commun.adressecomparee does this in SQL, with what was kept.
QString adresseComparee(const QString &saisie);

// What is shown: "http://café.fr/catégorie/". An escape stays where it isn't UTF-8, or stands for a sign of ASCII, a
// blank, a control or direction mark, or a joiner that joins nothing. adresseComparee gives the stored address back.
QString adresseLisible(const QString &adresse);
