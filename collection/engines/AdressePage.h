#pragma once

#include <QByteArray>
#include <QList>
#include <QString>

struct FamilleMoteurs;
struct MoteurDecrit;

// What a page is asked with.
struct AdressePage
{
    QString adresse;
    QByteArray corps = {}; // of a POST
    bool post = false;

    bool operator==(const AdressePage &) const = default;
};

// A form found on a page, with the values it would send.
struct FormulairePage
{
    QString action; // whole address
    bool post = false;
    int pageDeCode = 0; // of the page: its fields go back in the same charset
    QList<std::pair<QString, QString>> champs;

    void remplir(const QString &champ, const QString &valeur);
    AdressePage envoyer() const;
};

AdressePage premierePage(const MoteurDecrit &moteur, const QString &motCle);
// The keyword that lists the pages of a site.
QString motCleIndex(const FamilleMoteurs &famille, const QString &site);

// A keyword in an address: the bytes of its charset (as in CharsetParType) in percent form.
QByteArray encoderMotCle(const QString &motCle, int charset);
