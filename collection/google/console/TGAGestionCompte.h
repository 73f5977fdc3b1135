#pragma once

#include "collection/backlinks/SourceLiens.h"

struct TAPIGoogleV3_CompteGoogle;

// The Search Console accounts as a source of backlinks: their pages are read with the cookies of their sign-in. It
// gets one request at a time, so no two ever use or rewrite the same cookies.
class TGAGestionCompte : public SourceLiens
{
public:
    std::optional<LiensAnnonces> demander(SourceRequetes &base, const QString &site,
                                          const ParametresProxy &proxy) override;
    QString adresse() const override;

private:
    struct Question
    {
        SourceRequetes &base;
        const QString &site;
        const ParametresProxy &proxy;
        int appels = 0;
    };

    QStringList pagesDe(Question &question, const QString &siteUrl, const QList<TAPIGoogleV3_CompteGoogle *> &comptes);
    QStringList getBackLinkWMT(Question &question, TAPIGoogleV3_CompteGoogle &compte, const QString &requete);
};
