#include "UExport/frame/EcrivainCSV.h"

#include "UExport/frame/Fragment.h"
#include "runtime/text/TexteOutils.h"

EcrivainCSV &EcrivainCSV::ajouter(QByteArrayView champ)
{
    if (std::exchange(m_enLigne, true))
        m_contenu += ';';
    m_contenu += champ;
    return *this;
}

EcrivainCSV &EcrivainCSV::texte(const QString &texte)
{
    QByteArray octets = texte.toUtf8();
    octets.replace("\r\n", " ").replace('\r', ' ').replace('\n', ' ').replace('"', "\"\"");
    ajouter("\"");
    m_contenu.append(octets).append('"');
    return *this;
}

EcrivainCSV &EcrivainCSV::texteDuWeb(const QString &valeur)
{
    return texte(commenceCommeUneFormule(valeur) ? u'\'' + valeur : valeur);
}

EcrivainCSV &EcrivainCSV::nu(const QString &valeur)
{
    const bool sur = std::ranges::none_of(valeur, [](QChar c) { return c == u';' || c == u'"' || c < u' '; });
    return sur ? ajouter(valeur.toUtf8()) : texte(valeur);
}

EcrivainCSV &EcrivainCSV::nu(double nombre)
{
    return ajouter(texteReel(nombre, m_separateurDecimal).toUtf8());
}

void EcrivainCSV::finDeLigne(Fin fin)
{
    m_contenu += fin == AvecPointVirgule ? ";\r\n" : "\r\n";
    m_enLigne = false;
}

void EcrivainCSV::tableau(QList<ColonneCSV> colonnes, qsizetype lignes, Fin finEntete, Fin fin)
{
    colonnes.removeIf([](const ColonneCSV &colonne) { return !colonne.visible; });
    for (const ColonneCSV &colonne : std::as_const(colonnes))
        texte(colonne.titre);
    finDeLigne(finEntete);
    for (int i = 0; i < lignes; ++i, finDeLigne(fin))
        for (const ColonneCSV &colonne : std::as_const(colonnes))
            colonne.champ(i);
}
