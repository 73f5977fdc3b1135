#pragma once

#include "collection/backlinks/TAnalyse_BackLink.h"
#include "collection/backlinks/services.h"
#include "platform/Reglages.h"
#include "projects/suppression.h"
#include "projects/taches.h"
#include "taskserver/queue/UbackProfils.h"
#include "taskserver/queue/lancement.h"
#include "tests/support/BaseDeTest.h"
#include "tests/support/aCote.h"
#include "tests/world/Monde.h"
#include "tests/world/projetEssai.h"

#include <QtTest>

// A backlink analysis in the test world, with what the task server does around its worker.
class BancLiens : public QObject
{
public:
    explicit BancLiens(BaseDeTest &base) : ids(semerProjetLiens(base)), m_base(base)
    {
        servirLiens(monde);
        monde.ecouter(0);
        Reglages::machine().ecrire("URLMAJESTIC", monde.adresse() + "/majestic");
        Reglages::machine().ecrire("URLAHREFS", monde.adresse() + "/ahrefs/");
        Reglages::machine().effacer("APPMAJESTIC");
        saisirCles("essai", "essai");
        reglages.attenteMin = reglages.attenteMax = 1;
    }
    ~BancLiens() override
    {
        travailleur.reset();
        m_base.ExecSQL({"essai", 0, "DELETE FROM commun.tache"});
    }

    void saisirCles(const QString &majestic, const QString &ahrefs)
    {
        creerServiceLiens(MOTEUR_MAJESTIC)->EnregistrerCle(m_base, majestic);
        creerServiceLiens(MOTEUR_AHREFS)->EnregistrerCle(m_base, ahrefs);
    }
    // A worker that knows nothing of the one before.
    void demarrer()
    {
        travailleur.reset();
        travailleur = std::make_unique<TAnalyse_BackLink>(m_base, reglages, sources);
        connect(travailleur.get(), &Travailleur::etape, this, [this](IdsRapport, QString etape) { etapes += etape; });
        connect(travailleur.get(), &Travailleur::collecte, this,
                [this](IdsRapport fini) { Rapport_Finaliser(m_base, fini); });
        connect(travailleur.get(), &Travailleur::sansObjet, this,
                [this](IdsRapport vide) { Rapport_Supprimer(m_base, vide); });
        travailleur->demarrer();
    }
    void lancer()
    {
        if (!travailleur)
            demarrer();
        Rapport_InsererNouveau(m_base, ids, false);
        ids = LancerTachesEnAttente(m_base, {{"BL", travailleur.get()}}).value(0).ids;
    }
    // "F" for a run that is over, else the step of its incident.
    QString attendre()
    {
        QString etape;
        const auto arrete = [&] {
            QEventLoop boucle; // unlike qWait, it answers without delay
            QTimer::singleShot(50, &boucle, &QEventLoop::quit);
            boucle.exec();
            etape = getEtapeRapport(m_base, ids);
            return etape.isEmpty() || etape == Etape::IN;
        };
        for (const QDeadlineTimer limite(200'000); !arrete();)
            if (limite.hasExpired())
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
        travailleur->arreterRapport(ids);
        return QTest::qWaitFor([&] { return !travailleur->estEnCours(ids); }, 60'000);
    }
    QString relancer()
    {
        Rapport_Relancer(m_base, ids);
        travailleur->oublierIncidents(ids);
        return attendre();
    }

    // The rows, sorted. "#" stands for the project's schema, "$" for the report.
    QStringList lignes(QString sql)
    {
        sql.replace('#', QString("prj%1.").arg(ids.projet)).replace('$', QString::number(ids.rapport));
        QStringList lues;
        for (TZeltoQuery q = m_base.Open({"essai", 0, sql}); q.suivante();)
            lues += q.texte(0);
        lues.sort();
        return lues;
    }
    int nombre(const QString &tables) { return lignes("SELECT count(*) FROM " + tables).value(0).toInt(); }
    QStringList liens()
    {
        return lignes("SELECT concat_ws(chr(9), P.url, urldestdet, ancre) FROM #res_notoanapd JOIN #src_urldet P "
                      "ON P.id = idp WHERE idr = $");
    }
    // The lines of a page of the test world, sorted.
    QStringList lire(const QString &chemin)
    {
        QStringList lues;
        aCote([&] {
            lues = QString(RequeteWeb(monde.adresse() + chemin).executer().corps).split('\n', Qt::SkipEmptyParts);
        });
        lues.sort();
        return lues;
    }

    Monde monde;
    IdsRapport ids;
    ReglagesLiens reglages;
    TAnalyse_BackLink::Sources sources = TAnalyse_BackLink::toutes();
    QStringList etapes;
    std::unique_ptr<TAnalyse_BackLink> travailleur;

private:
    BaseDeTest &m_base;
};
