#pragma once

#include "results/page/recuperation.h"

#include <QObject>
#include <QPointer>
#include <QThread>

// The pages that the user has listed. Each is fetched on a thread of its own, and then its pictures; what comes for
// an address that was removed or reloaded meanwhile is dropped. For the main thread.
class TGestionAnaPages : public QObject
{
    Q_OBJECT
public:
    using Page = std::shared_ptr<const TGestionRecuperationUnePage>;
    using Images = std::shared_ptr<const ImagesPage>;

    using QObject::QObject;
    ~TGestionAnaPages() override;

    // In the order in which they were added. Addresses are compared as texts.
    QStringList urls() const;
    bool existe(const QString &url) const { return urls().contains(url); }
    // Lists the address at once; one that is listed already is reloaded.
    void ajouter(const QString &url);
    void recharger(const QString &url);
    void retirer(const QString &url);

    // True while a page is awaited.
    bool occupe() const;
    // None while it is awaited.
    Page getPage(const QString &url) const;
    // None while they are downloaded.
    Images getImages(const QString &url) const;
    // Those that are there follow with imagesTerminees.
    void arreterImages(const QString &url);

signals:
    void pageDemandee();
    void pageRecue();
    void imagesTerminees(const QString &url);

private:
    struct Entree
    {
        QString url;
        Page page = {};
        Images images = {};
        QPointer<QThread> fil = {};
    };

    const Entree *trouver(const QString &url) const;
    template<class Resultat>
    void lancer(Entree &entree, std::function<Resultat()> travail);
    void recevoir(Entree &entree, Page page);
    void recevoir(Entree &entree, Images images);

    std::vector<Entree> m_entrees;
};
