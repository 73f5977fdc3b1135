/*
 * Turns stored RTF into paragraphs of evenly styled passages, and back. LecteurRtf walks through
 * the text once: lire() handles the braces, lireCommande() splits off a control word and its
 * number, executer() applies it, and text, however it was written, goes through ajouter(). STYLES
 * and ALIGNEMENTS serve both the reader and ecrireRtf, so an entry added there works in both
 * directions. Control words that the reader doesn't know are dropped, so they don't survive a
 * round trip.
 */
#include "UExport/models/TexteRiche.h"

#include "runtime/text/JeuxDeCaracteres.h"
#include "runtime/text/TexteOutils.h"

namespace {

constexpr std::pair<const char *, bool TFontInfo::*> STYLES[] = {
    {"b", &TFontInfo::gras}, {"i", &TFontInfo::italique}, {"ul", &TFontInfo::souligne}, {"strike", &TFontInfo::barre}};
constexpr std::pair<const char *, Qt::AlignmentFlag> ALIGNEMENTS[] = {
    {"ql", Qt::AlignLeft}, {"qr", Qt::AlignRight}, {"qc", Qt::AlignHCenter}, {"qj", Qt::AlignJustify}};
constexpr std::pair<const char *, char16_t> SIGNES[] = {{"line", QChar::LineSeparator},
                                                        {"tab", u'\t'},
                                                        {"lquote", u'‘'},
                                                        {"rquote", u'’'},
                                                        {"ldblquote", u'“'},
                                                        {"rdblquote", u'”'},
                                                        {"endash", u'–'},
                                                        {"emdash", u'—'},
                                                        {"bullet", u'•'}};
// Groups whose text is not the user's. So are all that start with \*.
constexpr const char *GROUPES_MUETS[] = {"fonttbl", "colortbl", "stylesheet", "info",   "pict",    "object",
                                         "header",  "footer",   "footnote",   "pntext", "listtext"};

// Braces save and restore m_etat alone. The paragraph's bullet and alignment, and the count of
// characters to skip, run on across them.
class LecteurRtf
{
public:
    // Only a view is kept: the string must outlive the reader.
    explicit LecteurRtf(QStringView rtf) : m_reste(rtf) {}

    TexteRiche lire()
    {
        while (!m_reste.isEmpty()) {
            const QChar c = prendre();
            if (c == u'{') {
                m_groupes.append(m_etat);
            } else if (c == u'}') {
                // The outermost "}" ends the document, and whatever follows it is ignored.
                if (m_groupes.size() <= 1)
                    break;
                m_etat = m_groupes.takeLast();
            } else if (c == u'\\') {
                lireCommande();
            } else if (c >= u' ' || c == u'\t') {
                ajouter(c);
            }
        }
        // Text after the last \par still counts, but an empty rest adds no paragraph: ecrireRtf
        // ends each one with \par.
        if (!m_paragraphe.passages.isEmpty())
            m_texte.append(m_paragraphe);
        return m_texte;
    }

private:
    struct Etat
    {
        TFontInfo style;
        bool muet = false;
        int remplacants = 1; // characters that follow a \u for readers without Unicode
    };

    QChar prendre()
    {
        const QChar c = m_reste.front();
        m_reste = m_reste.mid(1);
        return c;
    }

    QStringView prendreEntre(char16_t premier, char16_t dernier)
    {
        qsizetype n = 0;
        while (n < m_reste.size() && m_reste[n].toLower() >= premier && m_reste[n].toLower() <= dernier)
            ++n;
        return std::exchange(m_reste, m_reste.mid(n)).first(n);
    }

    void lireCommande()
    {
        const QStringView mot = prendreEntre(u'a', u'z');
        if (mot.isEmpty()) {
            if (!m_reste.isEmpty())
                lireSigne(prendre());
            return;
        }
        // "\fi-200" gives "fi" and -200, "\b" gives 1 and "\b0" gives 0. One space after the word
        // belongs to it and is swallowed; a second one is text.
        const int signe = m_reste.startsWith(u'-') ? (prendre(), -1) : 1;
        const QStringView chiffres = prendreEntre(u'0', u'9');
        if (m_reste.startsWith(u' '))
            prendre();
        executer(mot, chiffres.isEmpty() ? 1 : signe * chiffres.toInt());
    }

    void lireSigne(QChar signe)
    {
        if (signe == u'\'' && m_reste.size() >= 2) {
            // Both characters are taken, even when they are no hex digits. "\'e9" gives 14 and 9,
            // so 233, which is "é".
            const int haut = valeurHexa(prendre()), bas = valeurHexa(prendre());
            if (haut >= 0 && bas >= 0)
                ajouter(QChar(caractereWindows1252(uchar(haut * 16 + bas))));
        } else if (signe == u'*') {
            m_etat.muet = true;
        } else if (signe == u'\\' || signe == u'{' || signe == u'}') {
            ajouter(signe);
        } else if (signe == u'~') {
            ajouter(QChar::Nbsp);
        } else if (signe == u'_') {
            ajouter(u'-');
        } else if (signe == u'\n' || signe == u'\r') {
            executer(u"par", 1);
        }
    }

    void executer(QStringView mot, int valeur)
    {
        const auto est = [mot](const char *nom) { return mot == QLatin1String(nom); };
        if (est("pnlvlblt")) // stands in a group of its own, and speaks of the paragraph around it
            m_paragraphe.puce = true;
        if (std::ranges::any_of(GROUPES_MUETS, est))
            m_etat.muet = true;
        // Must come after the bullet test: the "pnlvlblt" that ecrireRtf writes stands in a \*
        // group, which is mute by then.
        if (m_etat.muet)
            return;

        if (est("par")) {
            m_texte.append(m_paragraphe);
            // Bullet and alignment pass on to the next paragraph until a \pard, which in turn
            // keeps the text gathered so far.
            m_paragraphe.passages.clear();
        } else if (est("pard")) {
            m_paragraphe = {m_paragraphe.passages};
        } else if (est("plain")) {
            m_etat.style = {};
        } else if (est("ulnone")) {
            m_etat.style.souligne = false;
        } else if (est("uc")) {
            m_etat.remplacants = valeur;
        } else if (est("u")) {
            m_aSauter = 0;
            ajouter(QChar(char16_t(valeur)));
            m_aSauter = m_etat.remplacants;
        }
        for (const auto &[nom, style] : STYLES)
            if (est(nom))
                m_etat.style.*style = valeur != 0;
        for (const auto &[nom, alignement] : ALIGNEMENTS)
            if (est(nom))
                m_paragraphe.alignement = alignement;
        for (const auto &[nom, signe] : SIGNES)
            if (est(nom))
                ajouter(signe);
    }

    void ajouter(QChar c)
    {
        if (m_aSauter > 0) {
            --m_aSauter;
            return;
        }
        if (m_etat.muet)
            return;
        QList<PassageRiche> &passages = m_paragraphe.passages;
        // Text in an unchanged style extends the last passage, even across groups and commands.
        if (passages.isEmpty() || passages.last().style != m_etat.style)
            passages.append({{}, m_etat.style});
        passages.last().texte += c;
    }

    QStringView m_reste;
    Etat m_etat;
    QList<Etat> m_groupes;
    int m_aSauter = 0;
    ParagrapheRiche m_paragraphe;
    TexteRiche m_texte;
};

TexteRiche lireTexteSimple(QString texte)
{
    QStringList lignes = texte.replace("\r\n", "\n").replace(u'\r', u'\n').split(u'\n');
    // split() gives at least one entry, so last() is valid even for an empty text, which ends up
    // without paragraphs. A closing line break adds none either.
    if (lignes.last().isEmpty())
        lignes.removeLast();
    TexteRiche paragraphes(lignes.size());
    for (qsizetype i = 0; i < lignes.size(); ++i)
        if (!lignes[i].isEmpty())
            paragraphes[i].passages.append({lignes[i]});
    return paragraphes;
}

QString echapperRtf(const QString &texte)
{
    QString rtf;
    for (const QChar c : texte) {
        if (c == u'\\' || c == u'{' || c == u'}')
            rtf.append(u'\\').append(c);
        else if (c == QChar::LineSeparator || c == u'\n')
            rtf += "\\line ";
        else if (c == u'\t')
            rtf += "\\tab ";
        else if (c.unicode() > 126)
            rtf += QString("\\u%1?").arg(qint16(c.unicode()));
        else if (c >= u' ')
            rtf += c;
    }
    return rtf;
}

} // namespace

TexteRiche lireRtf(const QString &rtf)
{
    return rtf.startsWith("{\\rtf") ? LecteurRtf(rtf).lire() : lireTexteSimple(rtf);
}

QString ecrireRtf(const TexteRiche &texte)
{
    QString rtf = "{\\rtf1\\ansi\\ansicpg1252\\deff0\\uc1{\\fonttbl{\\f0 Arial;}{\\f1\\fcharset2 Symbol;}}\r\n";
    for (const ParagrapheRiche &paragraphe : texte) {
        // Clears the bullet and alignment of the paragraph before, which would otherwise carry on.
        rtf += "\\pard";
        if (paragraphe.puce)
            rtf += R"({\pntext\f1\'B7\tab}{\*\pn\pnlvlblt\pnf1\pnindent0{\pntxtb\'B7}}\fi-200\li200)";
        for (const auto &[nom, alignement] : ALIGNEMENTS)
            if (paragraphe.alignement == alignement)
                rtf.append(u'\\').append(nom);
        for (const PassageRiche &passage : paragraphe.passages) {
            rtf += "\\plain";
            for (const auto &[nom, style] : STYLES)
                if (passage.style.*style)
                    rtf.append(u'\\').append(nom);
            // The space ends the control word: without it, a passage that begins with a letter or
            // digit would be read as part of that word.
            rtf += u' ' + echapperRtf(passage.texte);
        }
        rtf += "\\par\r\n";
    }
    return rtf + "}\r\n";
}
