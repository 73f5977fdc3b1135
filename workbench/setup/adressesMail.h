#pragma once

class QString;

// What is wrong with a list of mail addresses, in plain text; empty when a mail can be sent to each of them.
QString refusAdressesMail(const QString &liste);
