#include "reporting/ContexteExport.h"

#include "displaykit/Tpopupmessage.h"

void LienModeles::avecAccord(QWidget *ecran, Objet objet, int id1, int id2, const QString &refus,
                             const std::function<void()> &suite) const
{
    DemanderAccord(objet, id1, id2, [=, ecran = QPointer(ecran), rendre = SignalerModification](bool accorde) {
        if (!ecran) {
            if (accorde)
                rendre(objet, id1, id2);
            return;
        }
        // Later: the link must go on while a question is open.
        QTimer::singleShot(0, ecran, [=] {
            if (accorde)
                suite();
            else
                Tpopupmessage::AfficherMessage(ecran, {}, QString(refus).replace('\r', "<br />"));
        });
    });
}
