#include "collection/engines/TSpoolerOR.h"

#include "collection/engines/SpoolerMoteurs.h"
#include "platform/Erreur.h"
#include "projects/valeursIds.h"
#include "querystores/SQL_collecte.h"

static constexpr int PAGES_INDEXEES_MAX = 1000;

TSpoolerOR::TSpoolerOR(TGestionZeltoConnction &base, const ReglagesSpooler &reglages, QObject *parent)
    : Travailleur(parent), m_travail(std::make_unique<SpoolerMoteurs>(*this, base, reglages))
{
}

TSpoolerOR::~TSpoolerOR() = default;

void TSpoolerOR::demarrer(std::shared_ptr<const DescriptionsMoteurs> moteurs)
{
    m_travail->demarrer(std::move(moteurs));
}

QString TSpoolerOR::preparer(Transaction &transaction, const IdsRapport &ids, Genre genre)
{
    const auto moteurs = m_travail->moteurs();
    if (!moteurs)
        throw Erreur("Les moteurs ne sont pas encore connus");
    const bool index = genre == Genre::PRES;
    QList<qint64> decrits; // the others get no request
    for (const MoteurDecrit &m : moteurs->moteurs())
        if (m.famille && (!index || !m.famille->motindex.isEmpty()))
            decrits.append(m.id);
    const Valeurs valeurs = projetEtRapport(ids).entier("IDPROFIL", ids.profil);
    Valeurs requetes = Valeurs()
                           .entier("IDPROJET", ids.projet)
                           .entier("IDRAPPORT", ids.rapport)
                           .texte("TYPE", codeTache(genre))
                           .entiers("IDORS", decrits);
    if (index)
        transaction.ExecSQL(SQL_collecte::creer_requetes_par_site, requetes.entier("PROF", PAGES_INDEXEES_MAX));
    else
        transaction.ExecSQL(SQL_collecte::creer_requetes_par_mot_cle, requetes);
    if (genre == Genre::LEAD)
        transaction.ExecSQL(SQL_collecte::inscrire_sites_parmi_les_leaders, Valeurs().entier("IDPROJET", ids.projet));
    transaction.ExecSQL(SQL_collecte::compter_requetes_de_la_tache, valeurs);
    return Etape::FAVOR;
}

void TSpoolerOR::reveiller()
{
    m_travail->ordonner([t = m_travail.get()] { t->relire(); });
}

void TSpoolerOR::arreterRapport(const IdsRapport &ids)
{
    m_travail->occuper(ids, 1);
    m_travail->ordonner([t = m_travail.get(), ids] { t->arreter(ids); });
}

bool TSpoolerOR::estEnCours(const IdsRapport &ids) const
{
    return m_travail->estOccupe(ids);
}

void TSpoolerOR::oublierIncidents(const IdsRapport &ids)
{
    m_travail->ordonner([t = m_travail.get(), ids] { t->oublierIncidents(ids); });
}

void TSpoolerOR::definirProxy(const ParametresProxy &proxy)
{
    m_travail->ordonner([t = m_travail.get(), proxy] { t->definirProxy(proxy); });
}

QStringList TSpoolerOR::prendreJournal()
{
    return m_travail->prendreJournal();
}

qint64 TSpoolerOR::TotalOctetsRecus() const
{
    return m_travail->octets();
}

QList<Tblacklistor> TSpoolerOR::famillesEcartees() const
{
    return m_travail->ecarts();
}

TGestionVJX TSpoolerOR::credits() const
{
    return m_travail->credits();
}

void TSpoolerOR::envoyerIP(const QString &poste, int programmes)
{
    m_travail->ordonner([t = m_travail.get(), poste, programmes] { t->envoyerIP(poste, programmes); });
}

void TSpoolerOR::suspendreCredits()
{
    m_travail->ordonner([t = m_travail.get()] { t->suspendreCredits(); });
}

void TSpoolerOR::repondreCaptcha(int id, const QString &texte)
{
    m_travail->ordonner([t = m_travail.get(), id, texte] { t->repondreCaptcha(id, texte); });
}
