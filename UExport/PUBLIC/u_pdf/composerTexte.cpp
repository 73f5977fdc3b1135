#include "UExport/PUBLIC/u_pdf/composerTexte.h"

#include <QTextLayout>

constexpr double INTERLIGNE = 1.12;

static QString imprimable(QString texte)
{
    for (QChar &c : texte.remove(u'\r'))
        if (c < u' ')
            c = c == u'\n' ? QChar(QChar::LineSeparator) : QChar(u' ');
    return texte;
}

// The parts of the runs that stand on a line, without the blanks at its end.
static QList<TronconPDF> troncons(const QTextLayout &disposition, const QTextLine &ligne,
                                  const QList<PassagePDF> &passages)
{
    const QString texte = disposition.text();
    int finDeLigne = ligne.textStart() + ligne.textLength();
    while (finDeLigne > ligne.textStart() && texte[finDeLigne - 1].isSpace())
        --finDeLigne;

    QList<TronconPDF> troncons;
    const QList<QTextLayout::FormatRange> formats = disposition.formats();
    for (qsizetype i = 0; i < formats.size(); ++i) {
        const int debut = std::max(formats[i].start, ligne.textStart());
        const int fin = std::min(formats[i].start + formats[i].length, finDeLigne);
        if (debut >= fin)
            continue;
        const bool seul = debut == ligne.textStart() && fin == finDeLigne;
        const double x = seul ? ligne.naturalTextRect().left()
                              : std::min(ligne.cursorToX(debut), ligne.cursorToX(fin - 1, QTextLine::Trailing));
        troncons.append({texte.sliced(debut, fin - debut), passages[i].lien, passages[i].style->police,
                         passages[i].style->couleur, x});
    }
    return troncons;
}

QList<LigneDeTexte> composerTexte(const QList<PassagePDF> &passages, const StylePDF &cellule, int largeur)
{
    QString texte;
    QList<QTextLayout::FormatRange> formats;
    for (const PassagePDF &passage : passages) {
        const QString morceau = imprimable(passage.texte);
        QTextCharFormat format;
        format.setFont(passage.style->police.fonte());
        formats.append({int(texte.size()), int(morceau.size()), format});
        texte += morceau;
    }
    const StylePDF &premier = passages.isEmpty() ? cellule : *passages.first().style;

    QTextOption options(cellule.alignement | Qt::AlignAbsolute);
    options.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    options.setUseDesignMetrics(true);
    options.setTextDirection(cellule.deDroiteAGauche ? Qt::RightToLeft : Qt::LeftToRight);
    QTextLayout disposition(texte, premier.police.fonte());
    disposition.setTextOption(options);
    disposition.setFormats(formats);
    disposition.setCacheEnabled(true);
    disposition.beginLayout();
    for (QTextLine ligne = disposition.createLine(); ligne.isValid(); ligne = disposition.createLine()) {
        ligne.setLineWidth(std::max(largeur - premier.retrait, 1));
        ligne.setPosition({double(premier.retrait), 0});
    }
    disposition.endLayout();

    QList<LigneDeTexte> lignes;
    for (int i = 0; i < disposition.lineCount(); ++i) {
        const QTextLine ligne = disposition.lineAt(i);
        const double lettres = ligne.ascent() + ligne.descent();
        const int hauteur = qRound(lettres * INTERLIGNE);
        lignes.append({hauteur, (hauteur - lettres) / 2 + ligne.ascent(), troncons(disposition, ligne, passages)});
    }
    if (premier.puce && !lignes.isEmpty()) {
        LigneDeTexte &ligne = lignes.first();
        ligne.troncons.prepend(
            {"•", {}, cellule.police, cellule.couleur, double(premier.retrait + premier.premierRetrait)});
        ligne.hauteur += premier.marges.top();
        ligne.base += premier.marges.top();
    }
    return lignes;
}
