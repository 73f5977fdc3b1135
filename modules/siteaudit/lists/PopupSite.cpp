#include "modules/siteaudit/lists/PopupSite.h"

#include "displaykit/TFrameAttendre.h"
#include "resources/texts/screens/TextesVues.h"

PopupSite::PopupSite(EcranDe<RapportSite> &ecran) : TpopUpModelGenerique(&ecran), m_ecran(ecran)
{
    setTypeFond(tpf_blanc);
    OnApresFermeture = [this] {
        m_lecture.couper();
        cesserAttente();
    };
}

void PopupSite::lire(Lecture lecture)
{
    const auto rapport = m_ecran.rapport();
    if (!rapport)
        return;
    if (!m_attente)
        m_attente = new TFrameAttendre(this);
    m_attente->AfficherSiLong(EstAffiche() ? panelContenu() : &m_ecran, TextesVues::calcul());
    m_lecture.lancer<std::function<void()>>(
        [lecture = std::move(lecture), rapport, base = m_ecran.base()] { return lecture(*base, *rapport); },
        [this, ids = rapport->ids](const std::function<void()> &remplir) {
            cesserAttente();
            if (!m_ecran.rapport() || m_ecran.ids() != ids)
                return;
            remplir();
            if (EstAffiche())
                placer();
            else
                AfficherPleineZone(m_ecran.hote());
        },
        [this](const QString &erreur) {
            cesserAttente();
            if (!erreur.isEmpty()) {
                lectureEchouee();
                m_ecran.alerter(erreur);
            }
        });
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
