#include "modules/siteaudit/lists/PopupSite.h"

#include "displaykit/TFrameAttendre.h"
#include "displaykit/TthreadCalculDeporter.h"
#include "resources/texts/screens/TextesVues.h"

PopupSite::PopupSite(EcranDe<RapportSite> &ecran) : TpopUpModelGenerique(&ecran), m_ecran(ecran)
{
    setTypeFond(tpf_blanc);
    OnApresFermeture = [this] {
        ++m_tour;
        cesserAttente();
    };
}

void PopupSite::lire(Lecture lecture)
{
    const auto rapport = m_ecran.rapport();
    if (!rapport)
        return;
    const int tour = ++m_tour;
    if (!m_attente)
        m_attente = new TFrameAttendre(this);
    m_attente->AfficherSiLong(EstAffiche() ? panelContenu() : &m_ecran, TextesVues::calcul());
    TthreadCalculDeporter::lancer<std::function<void()>>(
        this, [lecture = std::move(lecture), rapport, base = m_ecran.base()] { return lecture(*base, *rapport); },
        [this](const std::function<void()> &remplir) {
            cesserAttente();
            remplir();
            if (EstAffiche())
                placer();
            else
                AfficherPleineZone(m_ecran.hote());
        },
        [this, tour](const QString &erreur) {
            if (tour != m_tour)
                return;
            cesserAttente();
            if (!erreur.isEmpty()) {
                lectureEchouee();
                m_ecran.alerter(erreur);
            }
        },
        [this, tour, ids = rapport->ids] { return tour != m_tour || !m_ecran.rapport() || m_ecran.ids() != ids; });
}

void PopupSite::cesserAttente()
{
    if (m_attente)
        m_attente->Masquer();
}

QString citerDansUnTitre(const QString &texte)
{
    constexpr int AuPlus = 200;
    return texte.size() > AuPlus ? QString(texte.left(AuPlus) + "...") : texte;
}
