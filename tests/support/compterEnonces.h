#pragma once

#include "runtime/TGestionnaireLogKRVV4.h"

#include <QFile>

#include <functional>

// How much the program, on any thread, says to the database during `action`: the lines that its statements take in
// the log.
inline int compterEnonces(const std::function<void()> &action)
{
    QFile journal(gestionnaireLog().getFichierLog());
    journal.remove();
    gestionnaireLog().canaux[LOG_Full_SQL] = true;
    action();
    gestionnaireLog().canaux[LOG_Full_SQL] = false;
    return journal.open(QIODevice::ReadOnly) ? int(journal.readAll().count('\n')) : 0;
}
