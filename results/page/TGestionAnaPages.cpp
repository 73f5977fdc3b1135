#include "results/page/TGestionAnaPages.h"

#include "platform/pannes.h"
#include "runtime/noterException.h"

template<class Resultat>
void TGestionAnaPages::lancer(Entree &entree, std::function<Resultat()> travail)
{
    if (entree.fil)
        entree.fil->requestInterruption();
    auto resultat = std::make_shared<Resultat>();
    QThread *fil = entree.fil = QThread::create([=] {
        reserverPile();
        *resultat = travail();
    });
    fil->setParent(this);
    connect(fil, &QThread::finished, this, [this, fil, resultat] {
        fil->deleteLater();
        const auto entree = std::ranges::find_if(m_entrees, [fil](const Entree &e) { return e.fil == fil; });
        if (entree != m_entrees.end())
            recevoir(*entree, *resultat);
    });
    fil->start(QThread::LowPriority);
}

TGestionAnaPages::~TGestionAnaPages()
{
    const QList<QThread *> fils = findChildren<QThread *>();
    for (QThread *fil : fils)
        fil->requestInterruption();
    for (QThread *fil : fils)
        fil->wait();
}

QStringList TGestionAnaPages::urls() const
{
    QStringList liste;
    for (const Entree &entree : m_entrees)
        liste += entree.url;
    return liste;
}

void TGestionAnaPages::ajouter(const QString &url)
{
    if (!existe(url))
        m_entrees.push_back({url});
    recharger(url);
}

void TGestionAnaPages::recharger(const QString &url)
{
    const auto entree = std::ranges::find(m_entrees, url, &Entree::url);
    if (entree == m_entrees.end())
        return;
    entree->page = nullptr;
    entree->images = nullptr;
    lancer<Page>(*entree, [url] {
        try {
            return std::make_shared<const TGestionRecuperationUnePage>(url, recuperer(url));
        } catch (const std::exception &e) {
            noterEchec("TGestionAnaPages.recuperer", e);
            const ReponsePage echec{.adresse = url, .raison = QString::fromUtf8(e.what())};
            return std::make_shared<const TGestionRecuperationUnePage>(url, echec);
        }
    });
    emit pageDemandee();
}

void TGestionAnaPages::retirer(const QString &url)
{
    if (const Entree *entree = trouver(url); entree && entree->fil)
        entree->fil->requestInterruption();
    std::erase_if(m_entrees, [url](const Entree &entree) { return entree.url == url; });
}

bool TGestionAnaPages::occupe() const
{
    return std::ranges::any_of(m_entrees, [](const Entree &entree) { return !entree.page; });
}

TGestionAnaPages::Page TGestionAnaPages::getPage(const QString &url) const
{
    const Entree *entree = trouver(url);
    return entree ? entree->page : nullptr;
}

TGestionAnaPages::Images TGestionAnaPages::getImages(const QString &url) const
{
    const Entree *entree = trouver(url);
    return entree ? entree->images : nullptr;
}

void TGestionAnaPages::arreterImages(const QString &url)
{
    if (const Entree *entree = trouver(url); entree && entree->page && entree->fil)
        entree->fil->requestInterruption();
}

const TGestionAnaPages::Entree *TGestionAnaPages::trouver(const QString &url) const
{
    const auto entree = std::ranges::find(m_entrees, url, &Entree::url);
    return entree == m_entrees.end() ? nullptr : &*entree;
}

void TGestionAnaPages::recevoir(Entree &entree, Page page)
{
    entree.page = page;
    if (page->repond()) // of any other only the answer is shown
        lancer<Images>(entree, [page] {
            try {
                return std::make_shared<const ImagesPage>(recupererImages(*page));
            } catch (const std::exception &e) {
                const auto images = std::make_shared<ImagesPage>(*page);
                images->echec = QString::fromUtf8(e.what());
                noterEchec("TGestionAnaPages.recupererImages", e);
                return Images(images);
            }
        });
    emit pageRecue();
}

void TGestionAnaPages::recevoir(Entree &entree, Images images)
{
    entree.images = std::move(images);
    emit imagesTerminees(QString(entree.url));
}
