#pragma once

#include <QString>

#include <optional>

inline constexpr qsizetype ADRESSE_MAX = 2000; // bytes; pages may hold some of megabytes

// A web address in its one spelling, so that two ways to write it are one page: no fragment, no default port, no
// session variable, the rest as adresseStockee writes it. Letter case of the path and the order of the parameters
// stay.
struct Adresse
{
    // Nothing unless `absolue` is an address of http or https with a host.
    static std::optional<Adresse> lire(QStringView absolue, QStringView variableDeSession = {});

    QString origine() const; // scheme, host and port
    QString texte() const { return origine() + chemin; }
    bool operator==(const Adresse &) const = default;

    bool https = false;
    QString hote;
    int port = 0;   // 0: that of the scheme
    QString chemin; // from "/" on, with the query
};
