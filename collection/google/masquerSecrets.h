#pragma once

#include <QStringList>

// For every log line, dump and message that tells of Google: tokens, client secret, approval code, cookie values and
// security_token become "***", wherever their name stands before them (address, form, JSON, script, header, cookie
// jar). `connus` are values that go even without a name: a server may repeat what it was sent.
QString masquerSecrets(QString texte, const QStringList &connus = {});
