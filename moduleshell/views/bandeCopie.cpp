#include "moduleshell/views/bandeCopie.h"

#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/pressePapiers.h"
#include "resources/texts/screens/TextesVues.h"

TZeltoButton *boutonCopie(const QString &libelle, std::function<void()> copier)
{
    auto *bouton = new TZeltoButton(libelle, ztb_copier);
    StylerBoutonCopier(bouton);
    QObject::connect(bouton, &TZeltoButton::clicked, bouton, [bouton, copier = std::move(copier)] {
        // After a click the next blank would copy again, over what was copied elsewhere since.
        if (!bouton->window()->testAttribute(Qt::WA_KeyboardFocusChange))
            bouton->parentWidget()->setFocus(Qt::MouseFocusReason);
        copier();
    });
    return bouton;
}

QWidget *bandeCopie(const QString &libelle, std::function<void()> copier)
{
    auto *bande = new QWidget;
    TZeltoButton *bouton = boutonCopie(libelle, std::move(copier));
    const QPoint place = bouton->pos();
    bouton->setParent(bande);
    bouton->move(place);
    return bande;
}

QWidget *bandeCopie(const Grille *grille)
{
    return bandeCopie(TextesVues::copierTableau(), [=] { CopierTableau(*grille); });
}

QWidget *bandeCopie(const TGraphiqueEcran *graphique)
{
    return bandeCopie(TextesVues::copierGraphique(), [=] { CopierGraphique(*graphique); });
}
