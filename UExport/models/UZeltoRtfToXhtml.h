#pragma once

#include <QString>

// The rich text of a block as lines of XHTML: <b>, <i>, <u>, <strike>, <ul>, <li> and <br />. Markup whose signs the
// user put in square brackets passes as markup.
QString RtfVersXhtml(const QString &rtf);

// The entities of that XHTML, there and back.
QString CaractereVersEntite(QChar caractere);
QString EntitesVersCaracteres(QString texte);
