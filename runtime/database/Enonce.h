#pragma once

#include <QByteArray>
#include <QString>

// A numbered SQL statement of a query store, with its placeholders still in it.
struct Enonce
{
    QString magasin;
    int numero = -1;
    QString sql;
    QByteArray emplacements = {}; // names it accepts, joined by commas, whether its text needs them or not
};
