#pragma once

#include <QString>

// Lines of fields parted by ";". A line break within a field becomes a blank.
//
//     csv.nu(position).texte(motCle).texteDuWeb(titre).finDeLigne();
class EcrivainCSV
{
public:
    explicit EcrivainCSV(const QString &separateurDecimal = ".") : m_separateurDecimal(separateurDecimal) {}

    // Between double quotes.
    EcrivainCSV &texte(QString texte);
    // What a foreign page said, such as a title or an anchor: a spreadsheet won't take it for a formula.
    EcrivainCSV &texteDuWeb(const QString &texte);
    // Without quotes, for numbers and dates.
    EcrivainCSV &nu(const QString &texte);
    EcrivainCSV &nu(double nombre);

    enum Fin { SansPointVirgule, AvecPointVirgule };
    void finDeLigne(Fin fin = SansPointVirgule);
    // A whole line of texts, such as the header.
    void ligne(const QStringList &textes, Fin fin = SansPointVirgule);

    const QString &contenu() const { return m_contenu; }

private:
    EcrivainCSV &ajouter(const QString &champ);

    QString m_separateurDecimal, m_contenu;
    bool m_enLigne = false;
};
