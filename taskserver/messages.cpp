#include "taskserver/messages.h"

#include "platform/Reglages.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "taskserver/TFormback.h"

#include <QCoreApplication>

static void changerLangue(TFormback &back, const QString &langue)
{
    Reglages::utilisateur().ecrire("lng", langue);
    back.hub.fermer(); // what else was sent is dropped
    QCoreApplication::quit();
}

// The hello (01) is the hub's own. A message that isn't here is logged.
static const struct
{
    int code;
    void (*traiter)(TFormback &, const QString &texte);
} MESSAGES[] = {
    {4, [](TFormback &b, const QString &) { b.RafraichirListeAttente(); }},
    {8, [](TFormback &b, const QString &) { b.DemanderAffichageGestionnaire(); }},
    {11, [](TFormback &, const QString &) { QTimer::singleShot(500, qApp, &QCoreApplication::quit); }},
    {12, [](TFormback &b, const QString &) { b.ChargerParametresProxy(); }},
    {14, changerLangue},
    {27, [](TFormback &b, const QString &) { b.DemanderInfoVJX(); }},
    {46,
     [](TFormback &b, const QString &) {
         if (b.ouvrirCaptcha)
             b.ouvrirCaptcha();
     }},
    {40, [](TFormback &, const QString &) {}}, // a change that concerns other workbenches only
};

void traiterMessage(TFormback &back, int code, const QString &texte)
{
    for (const auto &message : MESSAGES)
        if (message.code == code)
            return message.traiter(back, texte);
    writeLog(QString("traiterMessage -> Msg=%1 sans effet").arg(code));
}
