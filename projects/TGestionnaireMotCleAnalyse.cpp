#include "projects/TGestionnaireMotCleAnalyse.h"

#include "runtime/text/TexteOutils.h"
#include "runtime/text/motsCles.h"

constexpr qint64 PONDERATION_MAX = 100000000;

TMotCleAnalyse::TMotCleAnalyse(const QString &ligne)
{
    const qsizetype separateur = ligne.indexOf(';');
    QString poids = separateur < 0 ? QString() : ligne.mid(separateur + 1);
    poids.removeIf([](QChar c) { return c.isSpace(); }); // spreadsheets write "1 000"
    if (EstEntier(poids)) {
        motCle = motCleNet(ligne.left(separateur));
        ponderation = poids.size() > 10 ? PONDERATION_MAX : std::clamp<qint64>(poids.toLongLong(), 0, PONDERATION_MAX);
    } else {
        motCle = motCleNet(ligne);
    }
    cle = cleMotCle(motCle);
}

QString TMotCleAnalyse::VersTexte() const
{
    return ponderation > 0 ? motCle + ';' + QString::number(ponderation) : motCle;
}

void TGestionnaireMotCleAnalyse::AjouterLigne(const QString &ligne)
{
    const TMotCleAnalyse saisi(ligne);
    if (saisi.cle.isEmpty())
        return;
    const auto connu = m_parCle.constFind(saisi.cle);
    if (connu == m_parCle.cend()) {
        m_parCle.insert(saisi.cle, m_motsCles.size());
        m_motsCles.append(saisi);
    } else if (saisi.ponderation >= 0) {
        m_motsCles[*connu].ponderation = saisi.ponderation;
    }
}

QList<TMotCleAnalyse> normaliserMotsCles(const QStringList &lignes)
{
    TGestionnaireMotCleAnalyse liste;
    for (const QString &ligne : lignes)
        liste.AjouterLigne(ligne);
    return liste.motsCles();
}
