#pragma once

#include <QList>
#include <QString>

// The formatted text of a model's blocks, and the RTF that it is stored as. A link is no format: it stands in the text,
// as [<]a href=["]address["][>]label[<][/]a[>].

struct TFontInfo
{
    bool gras = false, italique = false, souligne = false, barre = false;
    bool operator==(const TFontInfo &) const = default;
};

struct PassageRiche
{
    QString texte; // QChar::LineSeparator breaks the line within its paragraph
    TFontInfo style = {};
    bool operator==(const PassageRiche &) const = default;
};

struct ParagrapheRiche
{
    QList<PassageRiche> passages = {};
    bool puce = false;
    Qt::AlignmentFlag alignement = Qt::AlignLeft; // or AlignRight, AlignHCenter, AlignJustify
    bool operator==(const ParagrapheRiche &) const = default;
};

using TexteRiche = QList<ParagrapheRiche>;

// Never fails: of broken RTF it gives what can be read, and what doesn't start as RTF is plain text.
TexteRiche lireRtf(const QString &rtf);
QString ecrireRtf(const TexteRiche &texte);
