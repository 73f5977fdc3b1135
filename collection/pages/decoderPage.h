#pragma once

#include <QByteArray>
#include <QString>

struct PageDecodee
{
    QString texte;
    int charsetDesRequetes; // a code page: that of the queries in its links
};

// The text of a page: by its byte-order mark, else the charset of its Content-Type, else the first
// <meta> that declares one, else as UTF-8 where that is valid, else as Windows-1252. An unknown name
// counts as none. NUL characters are dropped.
PageDecodee decoderPage(const QByteArray &octets, const QString &typeContenu);
