#pragma once

#include <QString>

// The target of a link, by RFC 3986. As in browsers, blanks around it and line breaks and tabs in it
// don't count, and "\" is "/" up to the query. Nothing else is normalised: letter case, escapes and the fragment stay.
QString resoudreLien(const QString &lien, const QString &base);
