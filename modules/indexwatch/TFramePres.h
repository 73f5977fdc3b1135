#pragma once

#include "moduleshell/views/EcranVues.h"
#include "results/index/TGestionPresence.h"

// The result screen of the index watch. One load serves its three views, which all show the same site.
class TFramePres : public EcranDe<TGestionPresence>
{
    Q_OBJECT
public:
    explicit TFramePres(ServicesModule &services, QWidget *parent = nullptr);

    // Opens the list of the pages of an engine, given by its place; -1 for any.
    void voirPages(int moteur);

signals:
    void siteChoisi(int idSite);
    void moteurChoisi(int moteur);
};
