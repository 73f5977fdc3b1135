#pragma once

#include "collection/google/TAPIGoogleV3_CompteGoogle.h"

// The stored Google accounts of one kind, as they were when it was made. It is a value: a job loads one and hands it
// to its screen, or changes a copy.
class TAPIGoogleV3_GestionComptes
{
public:
    enum Mode { Analytics, SearchConsole };

    explicit TAPIGoogleV3_GestionComptes(Mode mode) : mode(mode) {} // without accounts
    TAPIGoogleV3_GestionComptes(SourceRequetes &base, Mode mode);

    // Whether this machine has an app to add an account with.
    bool appReglee() const;
    // Chooses `app` and gives the address of its approval page; empty without an app. The account takes that app.
    QString urlAutorisationCompte(TAPIGoogleV3_CompteGoogle *compte = nullptr);

    // These pointers serve until the list changes; null for none.
    TAPIGoogleV3_CompteGoogle *getCompte(int idgg);
    const TAPIGoogleV3_CompteGoogle *getCompte(int idgg) const;
    // The account that it adds has `app` and is not stored yet. A code that is refused throws an Erreur.
    TAPIGoogleV3_CompteGoogle &ajouterCompteCode(TAPIGoogleV3_http &http, const QString &code);

    // "account > property > view"; empty for a view that no account has.
    QString cheminVue(const QString &chaineId) const;
    // Ids of the views that have exactly this address.
    QStringList vuesDuSite(const QString &url) const;
    bool UnCompteInvalide() const;

    Mode mode;
    std::optional<TAPIGoogleV3_AppGoogle> app; // for the account that is being added
    QList<TAPIGoogleV3_CompteGoogle> comptes;

private:
    std::optional<TAPIGoogleV3_AppGoogle> choisirApp() const;
};
