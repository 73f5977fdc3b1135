#pragma once

#include <QString>

// A setting of the machine for those who can do without it, such as the address of a service: empty where it isn't set,
// and where the file can't be read, which the log tells.
QString reglageMachine(const QString &nom);
