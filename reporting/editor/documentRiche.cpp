#include "reporting/editor/documentRiche.h"

#include "charts/couleurs.h"

#include <QRegularExpression>
#include <QTextCursor>
#include <QTextDocument>
#include <QTextList>

static const QString AVANT_CIBLE = R"([<]a href=["])", APRES_CIBLE = R"(["][>])", FIN_LIEN = "[<][/]a[>]";

void mettreLien(QTextCharFormat &format, const QString &cible)
{
    if (cible.isEmpty()) {
        format.clearProperty(QTextFormat::IsAnchor);
        format.clearProperty(QTextFormat::AnchorHref);
        format.clearForeground();
    } else {
        format.setAnchor(true);
        format.setAnchorHref(cible);
        format.setForeground(Couleur::Lien);
    }
}

static QTextCharFormat formatDe(const TFontInfo &style)
{
    QTextCharFormat format;
    format.setFontWeight(style.gras ? QFont::Bold : QFont::Normal);
    format.setFontItalic(style.italique);
    format.setFontUnderline(style.souligne);
    format.setFontStrikeOut(style.barre);
    return format;
}

// The tags of a link may lie across passages of several styles.
static void ecrireParagraphe(QTextCursor &curseur, const ParagrapheRiche &paragraphe)
{
    QString texte;
    QList<TFontInfo> styles; // of each character
    for (const PassageRiche &passage : paragraphe.passages) {
        texte += passage.texte;
        styles.insert(styles.size(), passage.texte.size(), passage.style);
    }
    const auto ecrire = [&](qsizetype debut, qsizetype fin, const QString &cible) {
        for (qsizetype suite = debut; debut < fin; debut = suite) {
            while (suite < fin && styles[suite] == styles[debut])
                ++suite;
            QTextCharFormat format = formatDe(styles[debut]);
            mettreLien(format, cible);
            curseur.insertText(texte.mid(debut, suite - debut), format);
        }
    };
    static const QRegularExpression lien(QRegularExpression::escape(AVANT_CIBLE) + "(.+?)" +
                                         QRegularExpression::escape(APRES_CIBLE) + "(.*?)" +
                                         QRegularExpression::escape(FIN_LIEN));
    qsizetype place = 0;
    for (const QRegularExpressionMatch &trouve : lien.globalMatch(texte)) {
        ecrire(place, trouve.capturedStart(), {});
        ecrire(trouve.capturedStart(2), trouve.capturedEnd(2), trouve.captured(1));
        place = trouve.capturedEnd();
    }
    ecrire(place, texte.size(), {});
}

void remplirDocument(QTextDocument &document, const TexteRiche &texte)
{
    document.clear();
    QTextCursor curseur(&document);
    for (const ParagrapheRiche &paragraphe : texte) {
        QTextBlockFormat format;
        format.setAlignment(paragraphe.alignement);
        if (&paragraphe == &texte.first())
            curseur.setBlockFormat(format);
        else
            curseur.insertBlock(format, {});
        if (paragraphe.puce)
            curseur.createList(QTextListFormat::ListDisc);
        ecrireParagraphe(curseur, paragraphe);
    }
    document.clearUndoRedoStacks();
    document.setModified(false);
}

static ParagrapheRiche lireParagraphe(const QTextBlock &bloc)
{
    ParagrapheRiche paragraphe;
    paragraphe.puce = bloc.textList();
    for (const Qt::AlignmentFlag alignement : {Qt::AlignRight, Qt::AlignHCenter, Qt::AlignJustify})
        if (bloc.blockFormat().alignment() & alignement)
            paragraphe.alignement = alignement;
    // Tags have no style, so that the report's markup nests as it should.
    QString ouvert;
    const auto lier = [&](const QString &cible) {
        if (cible == ouvert)
            return;
        if (!ouvert.isEmpty())
            paragraphe.passages.append({FIN_LIEN});
        if (!cible.isEmpty())
            paragraphe.passages.append({AVANT_CIBLE +
                                        QString(cible).replace('"', "%22").replace('<', "%3C").replace('>', "%3E") +
                                        APRES_CIBLE});
        ouvert = cible;
    };
    for (auto morceau = bloc.begin(); !morceau.atEnd(); ++morceau) {
        const QTextCharFormat format = morceau.fragment().charFormat();
        lier(format.anchorHref());
        paragraphe.passages.append({morceau.fragment().text(),
                                    {format.fontWeight() > QFont::Normal, format.fontItalic(), format.fontUnderline(),
                                     format.fontStrikeOut()}});
    }
    lier({});
    return paragraphe;
}

TexteRiche lireDocument(const QTextDocument &document)
{
    TexteRiche texte;
    for (QTextBlock bloc = document.begin(); bloc.isValid(); bloc = bloc.next())
        texte.append(lireParagraphe(bloc));
    return texte;
}
