#pragma once

#include <QString>

// A numbered SQL statement of a query store, with its placeholders still in it.
struct Enonce
{
    QString magasin;
    int numero = -1;
    QString sql;
};
