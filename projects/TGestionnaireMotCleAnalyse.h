#pragma once

#include <QHash>
#include <QList>
#include <QString>
#include <QStringList>

constexpr qint64 PONDERATION_DEFAUT = 50;

// A keyword as the user typed it: text, or text;weight. Weight -1: none was typed.
struct TMotCleAnalyse
{
    TMotCleAnalyse() = default;
    explicit TMotCleAnalyse(const QString &ligne);

    QString VersTexte() const;

    QString motCle;
    QString cle; // from cleMotCle
    qint64 ponderation = -1;
};

// The keywords typed for an analysis, in their order.
class TGestionnaireMotCleAnalyse
{
public:
    void AjouterLigne(const QString &ligne) { ajouter(TMotCleAnalyse(ligne)); }
    void AjouterTexte(const QString &ligne, const QString &cle);
    const TMotCleAnalyse *Chercher(const QString &cle) const;
    const QList<TMotCleAnalyse> &motsCles() const { return m_motsCles; }

private:
    void ajouter(const TMotCleAnalyse &motCle);

    QList<TMotCleAnalyse> m_motsCles;
    QHash<QString, qsizetype> m_parCle;
};

// The keywords of a text with one a line: without blank lines and repetitions.
QList<TMotCleAnalyse> normaliserMotsCles(const QStringList &lignes);
// How many different lines it has, weights included.
int compterMotsCles(const QStringList &lignes);
