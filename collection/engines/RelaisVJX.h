#pragma once

#include "projects/TGestionVJX.h"
#include "runtime/web/RequeteWeb.h"

#include <QMutex>

// The relay that asks the engines in our place, for query credits. Any thread may call.
class RelaisVJX
{
public:
    // An empty address: there is none, and credits stay off.
    explicit RelaisVJX(const QString &adresse);

    bool existe() const { return !m_adresse.isEmpty(); }
    // True while requests go through it.
    bool utilisable() const { return existe() && !credits().suspendu; }
    TGestionVJX credits() const;
    void suspendre();

    // What this workstation has planned; the answer tells the state of the credits. False when it doesn't.
    RequeteWeb annoncer(const QString &poste, int programmes);
    bool lireEtat(const ReponseWeb &reponse, int programmes);

    struct Recherche
    {
        int idor;
        QString motCle;
        int page;
        QString pays, lieu;
    };
    QString adresse(const Recherche &recherche) const;
    // True when the balance has changed.
    bool lireSolde(const ReponseWeb &reponse);
    // Monthly searches of the keyword, -1 when the relay knows none.
    static int lireVolume(const ReponseWeb &reponse);

private:
    QString m_adresse;
    mutable QMutex m_verrou; // guards what follows
    QString m_poste;
    TGestionVJX m_credits;
};
