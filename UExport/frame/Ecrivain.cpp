#include "UExport/frame/Ecrivain.h"

#include "resources/texts/screens/TextesRapport.h"

#include <QThread>

void arreterSiInterrompu()
{
    if (QThread::currentThread()->isInterruptionRequested())
        throw Erreur(TextesRapport::interrompu());
}
