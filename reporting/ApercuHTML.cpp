#include "reporting/ApercuHTML.h"

#include "platform/Erreur.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesExport.h"

#include <QTemporaryDir>

ApercuHTML::ApercuHTML()
{
    m_lent.setSingleShot(true);
    m_lent.setInterval(400);
    m_lent.callOnTimeout(this, [this] { afficherMessage(TexteAttente::rafraichissement()); });
}

void ApercuHTML::demander(Ecrire ecrire)
{
    // A folder for each page: under the same name the browser would show the former picture.
    struct Page
    {
        std::shared_ptr<QTemporaryDir> dossier;
        QString chemin;
    };
    const auto page = std::make_shared<Page>();
    if (!m_lent.isActive())
        m_lent.start();
    m_travail.lancer(
        [page, ecrire = std::move(ecrire)] {
            page->dossier = std::make_shared<QTemporaryDir>();
            if (!page->dossier->isValid())
                throw Erreur(page->dossier->errorString());
            page->chemin = ecrire(page->dossier->path());
        },
        [page, this](const QString &erreur) {
            m_lent.stop();
            if (erreur.isEmpty())
                afficherFichier(page->chemin);
            else
                afficherMessage(remplir(TextesExport::apercuImpossible(), {{"CAUSE", erreur}}));
            m_dossier = std::move(page->dossier);
            emit rafraichi();
        });
}
