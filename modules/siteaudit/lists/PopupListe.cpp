#include "modules/siteaudit/lists/PopupListe.h"

#include "displaykit/zones/TUneVueTableau.h"
#include "resources/texts/screens/TextesListesSite.h"

#include <QLineEdit>

PopupListe::PopupListe(EcranDe<RapportSite> &ecran, int taille, PagesCourbes::Pas pas)
    : PopupSite(ecran), liste(new ListePaginee(nullptr, taille, pas, this))
{
    auto *Panel_contenu = new QWidget;
    setPanelContenu(Panel_contenu);
    SetVueTableau(Panel_contenu, liste->tableau.grille, liste->bande);
    auto *vue = static_cast<TUneVueTableau *>(VueAttachee());
    vue->setMessage(TextesListesSite::aucunePage());
    vue->setPanneauIntermediaire(liste->recherche);
    StylerPanel(liste->recherche);
    connect(liste, &ListePaginee::demande, this, [this] { lire(liste->lecture()); });
}

void PopupListe::Afficher(const QString &titre, ListePaginee::Lecteur lecteur)
{
    if (std::exchange(m_ids, m_ecran.ids()) != m_ecran.ids())
        liste->trierParLinkRank();
    setTitre(titre);
    liste->definir(std::move(lecteur));
    liste->pages->setPremier(0);
    lire(liste->lecture());
}

QWidget *PopupListe::premierFocus() const
{
    return liste->recherche->findChild<QLineEdit *>();
}
