#pragma once

#include <QByteArray>
#include <QList>
#include <QString>

inline constexpr char NOM_DU_ROBOT[] = "Korvel";

// What a robots.txt allows this crawler, by RFC 9309. Without a file, everything.
class ReglesRobots
{
public:
    ReglesRobots() = default;
    explicit ReglesRobots(const QByteArray &fichier);

    // `chemin` is spelled as Adresse does.
    bool autorise(QString chemin) const;

private:
    struct Regle
    {
        QString masque;
        qsizetype longueur;
        bool permet;
    };
    static Regle lireRegle(QStringView motif, bool permet);

    QList<Regle> m_regles; // the first that fits decides
};
