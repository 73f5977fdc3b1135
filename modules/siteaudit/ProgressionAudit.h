#pragma once

#include "displaykit/DernierTravail.h"
#include "moduleshell/views/PanneauProgression.h"

#include <QTimer>

class QLabel;
class QPlainTextEdit;
class ServicesModule;

// What a running audit is doing and, during the crawl, the pages that it fetched last.
class ProgressionAudit : public PanneauProgression
{
public:
    explicit ProgressionAudit(ServicesModule &services);

    void ouvrir(const IdsRapport &ids, bool avecPrecedent) override;
    // The step of the task, or "000" followed by the phase of the audit, its percentage and a detail, joined by "#".
    void etape(const QString &etat) override;

protected:
    void showEvent(QShowEvent *) override { suivreCrawl(); }

private:
    void suivreCrawl();

    ServicesModule &m_services;
    IdsRapport m_ids;
    QLabel *LabelEtatEncours, *LabelProgrNbrCrawl;
    BarreProgression *prog_ProgOR;
    QPlainTextEdit *Memo1;
    QWidget *m_detailCrawl;
    QTimer TimerTempsReel;
    DernierTravail m_lecture;
    bool m_crawl = false;
};
