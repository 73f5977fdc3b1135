#pragma once

#include <QHash>
#include <QList>
#include <QString>
#include <QStringList>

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

// The keywords typed for an analysis, each once, in their order and as they were first typed. The last weight counts.
class TGestionnaireMotCleAnalyse
{
public:
    void AjouterLigne(const QString &ligne); // one without a keyword is skipped
    const QList<TMotCleAnalyse> &motsCles() const { return m_motsCles; }

private:
    QList<TMotCleAnalyse> m_motsCles;
    QHash<QString, qsizetype> m_parCle;
};

QList<TMotCleAnalyse> normaliserMotsCles(const QStringList &lignes);
