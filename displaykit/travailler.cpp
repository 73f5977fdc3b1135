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
