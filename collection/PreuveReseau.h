#pragma once

#include "collection/temps.h"
#include "runtime/web/ControleReseau.h"

// A run's account with the network, which may answer in place of servers, from any moment on: what has come, and until
// when it is known to be the servers' own. Only that is stored.
//
// The questions run beside the work. Call regarder() at each turn; the run ends when its answer isn't `ouvre()`.
class PreuveReseau
{
public:
    PreuveReseau(ControleReseau &controle, std::function<ParametresProxy()> proxy);

    // Not while the proxy itself is asked: it may refuse the password from now on, and lock the account.
    bool peutDemander() const { return m_controle.jugerProxy(m_proxy()).has_value(); }
    // Each answer, before it is used.
    void noter(const ReponseWeb &reponse);
    Instant derniere() const { return m_derniere; } // came then

    // With `tout`, all that has come is to be proved now. A network may let some sites through: while `site`, an https
    // address, shows its own certificate there, the run is none of those that wait.
    const EtatReseau &regarder(bool tout = false, const QString &site = {});
    Instant jusqua() const { return m_prouve; }
    bool complete() const { return m_derniere <= m_prouve; }
    // When regarder() wants to be called at the latest.
    Instant echeance(bool tout = false) const;
    const EtatReseau &etat() const { return m_etat; } // by the last question

private:
    ControleReseau &m_controle;
    const std::function<ParametresProxy()> m_proxy;
    Instant m_derniere = Horloge::now(), m_prouve = m_derniere;
    Instant m_question = {}, m_prochaine = {}; // under way; the next one
    int m_lenteur = 0;                         // of an answer that isn't proved
    QHash<QString, Instant> m_detours;         // of answers that aren't proved
    EtatReseau m_etat;
};
