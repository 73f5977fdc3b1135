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
    if (!m_lent.isActive())
        m_lent.start();
    m_travail.lancer<Page>(
        [ecrire = std::move(ecrire)] {
            Page page{std::make_shared<QTemporaryDir>(), {}};
            if (!page.dossier->isValid())
                throw Erreur(page.dossier->errorString());
            page.chemin = ecrire(page.dossier->path());
            return page;
        },
        [this](const Page &page) {
            afficherFichier(page.chemin);
            m_dossier = page.dossier;
        },
        [this](const QString &erreur) {
            m_lent.stop();
            if (!erreur.isEmpty())
                afficherMessage(remplir(TextesExport::apercuImpossible(), {{"CAUSE", erreur}}));
            emit rafraichi();
        });
}
