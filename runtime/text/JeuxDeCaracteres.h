#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

// Character sets of the pages and addresses that come from outside. A page stays bytes until
// DecoderCharset reads it, once and whole.

struct Charset
{
    QString nom;
    int pageDeCode; // number of the Windows code page
};

constexpr int PAGE_WINDOWS_1252 = 1252;
constexpr int PAGE_UTF8 = 65001;

// From a name as pages give it, in capitals: final quotes, ";" and "/" are dropped. Nothing for a name that browsers
// don't know either.
std::optional<Charset> charsetConnu(const QString &nom);
// The same; Windows-1252 when the name is unknown.
Charset GetEncodingCharset(const QString &nom);

// Invalid bytes become U+FFFD; NUL characters, which the database can't hold, are dropped.
QString DecoderCharset(const QByteArray &page, const Charset &charset);

// A character that the code page lacks becomes "?".
QByteArray ChaineVersOctets(const QString &texte, int pageDeCode);

// The charset that an engine's description names by a code; empty when it names none.
QString CharsetParType(int type);

// The character of a byte in Windows-1252, and the byte of a character or -1.
char16_t caractereWindows1252(uchar octet);
int octetWindows1252(char32_t caractere);
