#include "projects/masquesURL.h"

#include "projects/constantes.h"

// Each piece between two stars is taken where it first fits: that leaves the most for the rest, so
// nothing is ever tried again.
bool TesterMasqueURL(QStringView masque, QStringView url)
{
    const qsizetype premiere = masque.indexOf(u'*');
    if (premiere < 0)
        return masque == url;
    const qsizetype derniere = masque.lastIndexOf(u'*');
    const QStringView debut = masque.left(premiere), fin = masque.mid(derniere + 1);
    if (url.size() < debut.size() + fin.size() || !url.startsWith(debut) || !url.endsWith(fin))
        return false;
    url = url.mid(debut.size(), url.size() - debut.size() - fin.size());
    masque = masque.mid(premiere + 1, std::max<qsizetype>(derniere - premiere - 1, 0));
    while (!masque.isEmpty()) {
        const qsizetype etoile = masque.indexOf(u'*');
        const QStringView morceau = etoile < 0 ? masque : masque.left(etoile);
        masque = etoile < 0 ? QStringView() : masque.mid(etoile + 1);
        const qsizetype place = url.indexOf(morceau);
        if (place < 0)
            return false;
        url = url.mid(place + morceau.size());
    }
    return true;
}

bool TesterURLExacte(QStringView regle, QStringView url)
{
    const auto rogner = [](QStringView texte) {
        const auto blanc = [](QChar c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; };
        while (!texte.isEmpty() && blanc(texte.front()))
            texte = texte.mid(1);
        while (!texte.isEmpty() && blanc(texte.back()))
            texte.chop(1);
        return texte;
    };
    return rogner(regle) == rogner(url);
}

int TypeRegleMasque(QStringView regle)
{
    return regle.contains(u'*') ? REGLE_MASQUE : REGLE_EXACTE;
}

bool testerRegleURL(int type, QStringView regle, QStringView url)
{
    if (regle.startsWith(u"http://") && url.startsWith(u"https://")) {
        regle = regle.mid(7);
        url = url.mid(8);
    }
    return type == REGLE_MASQUE ? TesterMasqueURL(regle, url) : type == REGLE_EXACTE && TesterURLExacte(regle, url);
}

static void relever(QStringView texte, PairesURL &paires)
{
    for (qsizetype i = 1; i < texte.size(); ++i)
        paires.set((texte[i - 1].unicode() * 37 + texte[i].unicode()) % paires.size());
}

URLTestee::URLTestee(const QString &url) : texte(url)
{
    relever(url, paires);
}

RegleURL::RegleURL(int type, const QString &regle) : m_type(type), m_regle(regle)
{
    QStringView reste = QStringView(m_regle).trimmed();
    if (reste.startsWith(u"http://")) // the address may have "https://"
        reste = reste.mid(7);
    for (const QStringView morceau : reste.split(u'*'))
        relever(morceau, m_paires);
}
