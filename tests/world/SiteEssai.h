#pragma once

#include "projects/TProfilsAnalyseSite.h"
#include "tests/world/Monde.h"

// A site to audit, on a port of its own. Pages /p/1 to /p/N have 20 links and 30 words each; under /pieges lie loops,
// redirects, dead links, bad answers and a calendar without end. Size, traps and slowness follow the world's rules.
class SiteEssai
{
public:
    explicit SiteEssai(const Regles &regles);
    bool ecouter(quint16 port) { return m_serveur.ecouter(port); }
    QString adresse() const { return "http://127.0.0.1:" + QString::number(m_serveur.port()); }

private:
    Reponse repondre(const Demande &demande);
    Reponse piege(const Demande &demande);
    Reponse pageNumerotee(qint64 numero) const;

    const Regles &m_regles;
    ServeurHTTP m_serveur;
    int m_debordements = 0;
};

// Makes a project with one audit of that address, with the settings of a new one.
TProfilsAnalyseSite semerAudit(SourceRequetes &base, const QString &adresse);
