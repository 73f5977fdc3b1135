#pragma once

#include "collection/Travailleur.h"
#include "collection/temps.h"

// What became of each page that was asked of an engine: a line of the task log, a row of the request table and, where
// those logs are on, the page itself.
class JournalPages
{
public:
    explicit JournalPages(Travailleur &travailleur) : m_travailleur(travailleur) {}

    // `erreur` is empty when the page could be read.
    void noter(int idor, const QString &moteur, const QString &element, int page, const ReponseWeb &reponse,
               const QString &erreur);

    // The rows are written together, some time after the first of them.
    Instant echeance() const { return m_echeance; }
    void ecrire(SourceRequetes &base);

private:
    struct Page
    {
        QDateTime date;
        int page, idor, code;
    };
    Travailleur &m_travailleur;
    QList<Page> m_pages;
    Instant m_echeance = JAMAIS;
};
