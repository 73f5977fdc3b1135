#include "displaykit/travailler.h"

#include "displaykit/Tpopupmessage.h"
#include "displaykit/TthreadCalculDeporter.h"
#include "resources/texts/screens/TextesFenetre.h"

void travailler(QWidget *ecran, std::function<void()> travail, std::function<void(bool reussi)> suite)
{
    TthreadCalculDeporter::lancer(ecran, std::move(travail), [=](const QString &erreur) {
        const QPointer<QWidget> encoreLa(ecran);
        if (suite)
            suite(erreur.isEmpty());
        if (encoreLa)
            montrerEchec(ecran, erreur);
    });
}

void travaillerSansFermer(QWidget *ecran, std::function<void()> travail, std::function<void(bool)> suite)
{
    TpopUpModelGenerique *popup = nullptr;
    for (QWidget *autour = ecran; autour && !popup; autour = autour->parentWidget())
        popup = qobject_cast<TpopUpModelGenerique *>(autour);
    if (!popup)
        return travailler(ecran, std::move(travail), std::move(suite));
    popup->retenir();
    travailler(popup, std::move(travail), [popup = QPointer(popup), ecran = QPointer(ecran), suite](bool reussi) {
        if (suite && ecran)
            suite(reussi);
        if (popup)
            popup->lacher(reussi);
    });
}

void montrerEchec(QWidget *ecran, const QString &erreur)
{
    if (!erreur.isEmpty())
        surEcranNet(ecran, [ecran, erreur] {
            Tpopupmessage::AfficherMessage(ecran, TextesFenetre::echec(), erreur.toHtmlEscaped());
        });
}

void surEcranNet(QWidget *ecran, std::function<void()> suite)
{
    QTimer::singleShot(50, ecran, std::move(suite));
}
