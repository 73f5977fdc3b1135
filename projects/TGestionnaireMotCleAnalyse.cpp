#include "projects/TGestionnaireMotCleAnalyse.h"

#include "runtime/text/TexteOutils.h"
#include "runtime/text/motsCles.h"

constexpr qint64 PONDERATION_MAX = 100000000;

TMotCleAnalyse::TMotCleAnalyse(const QString &ligne)
{
    const qsizetype separateur = ligne.indexOf(';');
    const QString poids = separateur < 0 ? QString() : ligne.mid(separateur + 1);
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

void TGestionnaireMotCleAnalyse::ajouter(const TMotCleAnalyse &motCle)
{
    if (!m_parCle.contains(motCle.cle))
        m_parCle.insert(motCle.cle, m_motsCles.size());
    m_motsCles.append(motCle);
}

void TGestionnaireMotCleAnalyse::AjouterTexte(const QString &ligne, const QString &cle)
{
    TMotCleAnalyse motCle;
    motCle.motCle = ligne;
    motCle.cle = cle;
    ajouter(motCle);
}

const TMotCleAnalyse *TGestionnaireMotCleAnalyse::Chercher(const QString &cle) const
{
    const auto trouve = m_parCle.constFind(cle);
    return trouve == m_parCle.cend() ? nullptr : &m_motsCles[*trouve];
}

QList<TMotCleAnalyse> normaliserMotsCles(const QStringList &lignes)
{
    TGestionnaireMotCleAnalyse liste;
    for (const QString &brute : lignes)
        if (const QString cle = cleMotCle(brute); !cle.isEmpty() && !liste.Chercher(cle))
            liste.AjouterLigne(motCleNet(brute));
    return liste.motsCles();
}

int compterMotsCles(const QStringList &lignes)
{
    TGestionnaireMotCleAnalyse liste;
    for (const QString &brute : lignes)
        if (const QString cle = cleMotCle(brute); !cle.isEmpty() && !liste.Chercher(cle))
            liste.AjouterTexte(brute, cle);
    return liste.motsCles().size();
}
