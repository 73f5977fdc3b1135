#pragma once

#include "collection/engines/DescriptionsMoteurs.h"
#include "displaykit/TravailReseau.h"
#include "runtime/web/ControleReseau.h"

#include <QTimer>

// Fetches the newest descriptions of the search engines. Nobody waits for it: a service that is away or silent is asked
// again, less and less often. On the main thread.
class NouveauxMoteurs : public QObject
{
    Q_OBJECT
public:
    using Moteurs = std::shared_ptr<const DescriptionsMoteurs>;
    NouveauxMoteurs(std::function<ParametresProxy()> proxy, std::shared_ptr<ControleReseau> reseau, int pause = 10'000);

    void chercher();
    // None, as long as none have come.
    const Moteurs &recus() const { return m_recus; }

    // Why the last attempt has brought none.
    const QString &faute() const { return m_faute; }

signals:
    void arrives();
    void refuses(); // for another reason than the time before

private:
    const std::function<ParametresProxy()> m_proxy;
    const std::shared_ptr<ControleReseau> m_reseau;
    QTimer m_reprise;
    int m_pause; // milliseconds before the next attempt
    TravailReseau m_demande;
    Moteurs m_recus;
    QString m_faute;
};
