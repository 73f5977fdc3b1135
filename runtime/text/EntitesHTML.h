#pragma once

#include <QString>

// The text and the attributes of HTML, read by the suite's own rules. No state: any thread may call.

// A piece of a page as browsers read it: each reference once, also without its ";" where they allow that. Of the named
// ones, those of the decoders below.
QString DecoderReferences(QStringView texte, bool attribut);

// Both decode "&#233;" and "&eacute;". They differ in their order, and so in what was escaped twice:
// "&amp;eacute;" becomes "é" with the first and "&eacute;" with the second; "&amp;amp;" becomes "&amp;"
// with the first and "&" with the second.
QString DecoderEntitesHTML(const QString &texte);
QString DecoderEntitesNumeriques(const QString &texte);

// For text that enters HTML. "&" stays as it is: a text that was escaped before may pass again.
QString EncoderEntitesHTML(const QString &texte);

// The value of an attribute in the text of a tag; empty when it has none. "data-src" counts as "src".
QString ValeurAttribut(const QString &attribut, const QString &balise);

// Replaces accented letters by plain ones and drops "Æ" and "Ø".
QString SansAccentsParEntites(const QString &texte);
