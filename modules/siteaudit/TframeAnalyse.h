#pragma once

#include "moduleshell/views/EcranVues.h"
#include "results/site/RapportSite.h"

// The result screen of a site audit. While the crawl runs it shows the progress panel alone and reads no report.
class TframeAnalyse : public EcranDe<RapportSite>
{
public:
    explicit TframeAnalyse(ServicesModule &services, QWidget *parent = nullptr);

protected:
    void changementsAppliques(Changements changements) override;
};
