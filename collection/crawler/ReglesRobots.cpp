#include "collection/crawler/ReglesRobots.h"

#include "projects/masquesURL.h"
#include "runtime/text/ecritureAdresse.h"

#include <QRegularExpression>

ReglesRobots::ReglesRobots(const QByteArray &fichier)
{
    static const QRegularExpression champ(R"((*ANYCRLF)^[ \t]*(user-agent|allow|disallow)[ \t]*:([^#\r\n]*))",
                                          QRegularExpression::CaseInsensitiveOption |
                                              QRegularExpression::MultilineOption),
        produit("^[A-Za-z_-]*");
    QList<Regle> miennes, communes;
    bool nomme = false, pourMoi = false, pourTous = false, dansLesRegles = false;
    for (const auto &ligne : champ.globalMatch(QString::fromUtf8(fichier))) {
        const QString nom = ligne.captured(1).toLower(), valeur = ligne.captured(2).trimmed();
        if (nom == "user-agent") {
            if (std::exchange(dansLesRegles, false)) // a new group
                pourMoi = pourTous = false;
            pourTous |= valeur == "*";
            pourMoi |= produit.match(valeur).captured().compare(NOM_DU_ROBOT, Qt::CaseInsensitive) == 0;
            nomme |= pourMoi;
            continue;
        }
        dansLesRegles = true;
        if (!valeur.isEmpty() && (pourMoi || pourTous))
            (pourMoi ? miennes : communes).append(lireRegle(valeur, nom == "allow"));
    }
    m_regles = nomme ? miennes : communes;
    std::ranges::sort(m_regles, std::greater(), [](const Regle &r) { return std::pair(r.longueur, r.permet); });
}

ReglesRobots::Regle ReglesRobots::lireRegle(QStringView motif, bool permet)
{
    QString masque = adresseStockee(motif.toString());
    const qsizetype longueur = masque.size();
    if (masque.endsWith(u'$'))
        masque.chop(1);
    else
        masque += u'*';
    return {masque.replace(u'$', "%24"), longueur, permet};
}

bool ReglesRobots::autorise(QString chemin) const
{
    if (m_regles.isEmpty() || chemin == u"/robots.txt")
        return true;
    chemin.replace(u'*', "%2A").replace(u'$', "%24"); // as a rule has to write them
    const auto regle =
        std::ranges::find_if(m_regles, [&](const Regle &r) { return TesterMasqueURL(r.masque, chemin); });
    return regle == m_regles.end() || regle->permet;
}
