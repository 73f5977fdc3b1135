#include "runtime/noterException.h"

#include "runtime/TGestionnaireLogKRVV4.h"

#include <QDeadlineTimer>
#include <QHash>

void noterException(const QString &texte)
{
    static QMutex verrou;
    static QHash<QString, QDeadlineTimer> recentes;
    {
        const QMutexLocker prise(&verrou);
        recentes.removeIf([](const auto &ligne) { return ligne.value().hasExpired(); });
        if (recentes.contains(texte))
            return;
        recentes.insert(texte, QDeadlineTimer(60'000));
    }
    gestionnaireLog().ajouterLigne(texte, gestionnaireLog().getFichierLog());
}
