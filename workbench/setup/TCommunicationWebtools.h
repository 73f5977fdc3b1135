#pragma once

#include "displaykit/TravailReseau.h"

#include <QStringList>

#include <functional>

// The web tools, an online service with competitors and keywords for a site. The machine settings URLWEBTOOLS
// (requests) and URLWEBTOOLSSITE (pages) name it; IDWEBTOOLS is the account by which it knows this installation.
// Without an address nothing is asked and nothing opens.
class TCommunicationWebtools
{
public:
    TCommunicationWebtools(); // reads the settings

    bool avecSuggestions() const; // also asked for French screens only
    bool avecPages() const { return !m_site.isEmpty(); }

    // The answer comes later, unless this object is gone by then or was asked the same for another site; it is empty
    // after a failure.
    using Suite = std::function<void(const QStringList &)>;
    void SuggererConcurrents(const QString &site, Suite suite);
    void SuggererMotsCles(const QString &domaine, Suite suite);

    void OuvrirWebtools() const;
    void OuvrirOffre() const;
    void OuvrirBenchmark(const QString &url) const;
    void OuvrirKeywordSuggest(const QString &url) const;

    static QString EncoderChiffres(const QString &texte);
    static QString ConstruireURL(const QString &service, const QString &compte, const QString &texte);
    static QStringList DecoderReponse(const QByteArray &corps);
    // "mode" is the letter by which the page knows its caller.
    QString adressePage(const QString &page, const QString &url, const QString &mode) const;

private:
    void interroger(TravailReseau &demande, const QString &service, const QString &texte, Suite suite) const;

    QString m_requetes, m_site, m_compte;
    TravailReseau m_concurrents, m_motsCles;
};
