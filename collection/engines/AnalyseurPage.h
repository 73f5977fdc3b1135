#pragma once

#include "collection/engines/AdressePage.h"
#include "collection/engines/DescriptionsMoteurs.h"

#include <optional>

struct ResultatPage
{
    QString url; // the site's own address, never the engine's redirection
    QString titre;
};

// What a page of a search engine says.
struct PageMoteur
{
    // Inconnue: no pattern fits. The engine has changed its pages, or this is none of them.
    enum Nature { Resultats, Vide, Captcha, Inconnue } nature = Inconnue;
    QList<ResultatPage> resultats; // without advertisements, in their order
    std::optional<AdressePage> suivante;
    qint64 annonce = -1; // number of results that the engine announces
    // Only for Captcha.
    FormulairePage formulaire;
    QString champTexte, image;
};

// `typeContenu` is the answer's header, `adresse` where the page came from.
PageMoteur analyserPage(const FamilleMoteurs &famille, const QByteArray &page, const QByteArray &typeContenu,
                        const QString &adresse);

// The number in a text such as "Page 2 sur environ 1 230 résultats (0,35 secondes)"; -1 when there is none.
qint64 nombreAnnonce(const QString &texte);
