#pragma once

#include "runtime/web/RequeteWeb.h"

// The proxy of the user's settings (PROXY, PORTPROXY, USERPROXY, PSWPROXY), for every request to the outside. What
// can't be read counts as empty; it never throws.
ParametresProxy LireReglagesProxy();
void EcrireReglagesProxy(const ParametresProxy &proxy);
