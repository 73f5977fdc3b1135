#pragma once

#include "collection/backlinks/SourceLiens.h"

class TGCGestionaireCookie;

// Google no longer takes the cookies for a sign-in.
class ErreurDeconnecte : public Erreur
{
public:
    using Erreur::Erreur;
};

// Reads the web pages of the Search Console as the signed-in browser would. The answers keep the jar up to date.
class TGestionnaireDataWebMasterTools
{
public:
    // Hears of each page, without its secrets; `erreur` is empty when it could be read.
    using Temoin = std::function<void(const ReponseWeb &reponse, const QString &erreur)>;

    TGestionnaireDataWebMasterTools(TGCGestionaireCookie &cookies, const ParametresProxy &proxy, Temoin temoin);

    // The linking pages of the export for a query such as "hl=en&siteUrl=...". Waits for the answers. Throws
    // ErreurDeconnecte or ErreurSource: nothing of unknown make passes for "no links".
    QStringList getBacklinks(const QString &requete);

private:
    void consulter(int numero, const QString &adresse, const std::function<void(const ReponseWeb &)> &lire);
    ReponseWeb suivre(QString adresse);

    TGCGestionaireCookie &m_cookies;
    const ParametresProxy m_proxy;
    const Temoin m_temoin;
};
