#include "taskserver/messages.h"

#include "platform/Reglages.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/link/codesLien.h"
#include "taskserver/TFormback.h"

#include <QCoreApplication>

static void changerLangue(TFormback &back, const QString &langue)
{
    Reglages::utilisateur().ecrire("lng", langue);
    back.hub.fermer(); // what else was sent is dropped
    QCoreApplication::quit();
}

// The hello is the hub's own. A message that isn't here is logged.
static const struct
{
    int code;
    void (*traiter)(TFormback &, const QString &texte);
} MESSAGES[] = {
    {MsgServeur::FILE_CHANGEE,
     [](TFormback &b, const QString &) {
         b.RafraichirListeAttente();
         emit b.reglagesChanges();
     }},
    {MsgServeur::MONTRER_TACHES, [](TFormback &b, const QString &) { b.DemanderAffichageGestionnaire(); }},
    {MsgServeur::ARRET, [](TFormback &, const QString &) { QTimer::singleShot(500, qApp, &QCoreApplication::quit); }},
    {MsgServeur::PROXY, [](TFormback &b, const QString &) { b.ChargerParametresProxy(); }},
    {MsgServeur::LANGUE, changerLangue},
    {MsgServeur::CREDITS, [](TFormback &b, const QString &) { b.DemanderInfoVJX(); }},
    {MsgServeur::CAPTCHA,
     [](TFormback &b, const QString &) {
         if (b.ouvrirCaptcha)
             b.ouvrirCaptcha();
     }},
    {MsgServeur::CHANGEMENT, [](TFormback &, const QString &) {}}, // a change that concerns other workbenches only
};

void traiterMessage(TFormback &back, int code, const QString &texte)
{
    for (const auto &message : MESSAGES)
        if (message.code == code)
            return message.traiter(back, texte);
    writeLog(QString("traiterMessage -> Msg=%1 sans effet").arg(code));
}
