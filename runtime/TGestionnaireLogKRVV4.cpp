#include "runtime/TGestionnaireLogKRVV4.h"

void writeLog(const QString &, CanalLog) {}

bool canalOuvert(CanalLog)
{
    return false;
}
