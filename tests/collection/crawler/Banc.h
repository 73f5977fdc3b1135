#pragma once

#include "collection/crawler/TAnalyse_AnalyseDeSite_Chargeur.h"
#include "projects/suppression.h"
#include "projects/taches.h"
#include "taskserver/queue/UbackProfils.h"
#include "taskserver/queue/lancement.h"
#include "tests/support/BaseDeTest.h"
#include "tests/world/SiteEssai.h"

#include <QtTest>

// One audit and its crawler, with what the task server does around them.
class Banc : public QObject
{
public:
    Banc(BaseDeTest &base, const QString &adresse, const ReglagesCrawl &reglages)
        : profil(semerAudit(base, adresse)), ids(profil.ids), crawler(base, reglages), m_base(base)
    {
        connect(&crawler, &Travailleur::etape, this, [this](IdsRapport, const QString &etape) { etapes += etape; });
        connect(&crawler, &Travailleur::progression, this, [this](IdsRapport, QString, int, int phase) {
            if (!phases.endsWith(phase))
                phases += phase;
        });
        connect(&crawler, &Travailleur::collecte, this, [this](IdsRapport fini) { Rapport_Finaliser(m_base, fini); });
        connect(&crawler, &Travailleur::sansObjet, this, [this](IdsRapport vide) { Rapport_Supprimer(m_base, vide); });
    }
    ~Banc() override
    {
        crawler.arreter();
        m_base.ExecSQL({"essai", 0, "DELETE FROM commun.tache"});
    }

    void lancer()
    {
        profil.Enregistrer(m_base);
        Rapport_InsererNouveau(m_base, profil.ids, false);
        ids = LancerTachesEnAttente(m_base, {{"AS", &crawler}}).value(0).ids;
        if (!std::exchange(m_demarre, true))
            crawler.demarrer();
    }
    // "F" for a run that is over, else the step of its incident.
    QString attendre(int limite = 120'000)
    {
        QString etape;
        const auto arrete = [&] {
            QTest::qWait(10);
            etape = getEtapeRapport(m_base, ids);
            return etape.isEmpty() || etape == Etape::IN || etape == Etape::ST;
        };
        if (!QTest::qWaitFor(arrete, limite))
            return "still at " + etape;
        return etape.isEmpty() ? "F" : etape;
    }
    QString executer()
    {
        lancer();
        return attendre();
    }
    bool pause()
    {
        Rapport_MettreEnPause(m_base, ids);
        crawler.arreterRapport(ids);
        return QTest::qWaitFor([&] { return !crawler.estEnCours(ids); }, 60'000);
    }
    void reprendre()
    {
        Rapport_ReprendreApresPause(m_base, ids);
        crawler.reveiller();
    }
    QString relancer()
    {
        Rapport_Relancer(m_base, ids);
        crawler.oublierIncidents(ids);
        return attendre();
    }
    QString finaliser()
    {
        pause();
        Rapport_Terminer(m_base, ids);
        crawler.reveiller();
        return attendre();
    }

    // "@" stands for the crawl's schema, "#" for the project's.
    Enonce enonce(QString sql) const
    {
        sql.replace('@', QString("\"cr%1-%2\".").arg(profil.ids.projet).arg(profil.ids.profil));
        return {"essai", 0, sql.replace('#', QString("prj%1.").arg(profil.ids.projet))};
    }
    qint64 nombre(const QString &sql) { return m_base.nombre(enonce(sql).sql); }
    // The rows, sorted, their columns joined by blanks.
    QStringList lignes(const QString &colonnes, const QString &tables)
    {
        QStringList lues;
        for (TZeltoQuery q = m_base.Open(enonce("SELECT concat_ws(' ', " + colonnes + ") FROM " + tables));
             q.suivante();)
            lues += q.texte(0);
        lues.sort();
        return lues;
    }
    QStringList pages() { return lignes("url, etat", "@page"); }

    TProfilsAnalyseSite profil;
    IdsRapport ids;
    QStringList etapes;
    QList<int> phases;
    TAnalyse_AnalyseDeSite_Chargeur crawler;

private:
    BaseDeTest &m_base;
    bool m_demarre = false;
};
