#pragma once

#include <QString>

#include <functional>

struct ColonneCSV
{
    QString titre;
    std::function<void(int ligne)> champ; // writes the field of that line
    bool visible = true;
};

// Lines of fields parted by ";". A line break within a field becomes a blank.
//
//     csv.tableau({{T::position(), [&](int i) { csv.nu(pages[i].position); }},
//                  {T::titre(), [&](int i) { csv.texteDuWeb(pages[i].titre); }}},
//                 pages.size());
class EcrivainCSV
{
public:
    explicit EcrivainCSV(const QString &separateurDecimal = ".") : m_separateurDecimal(separateurDecimal) {}

    // Between double quotes.
    EcrivainCSV &texte(const QString &texte);
    // What a foreign page said, such as a title or an anchor: a spreadsheet won't take it for a formula.
    EcrivainCSV &texteDuWeb(const QString &texte);
    // Empty below 0, which stands for an unknown one: a spreadsheet must not count it.
    EcrivainCSV &connu(qint64 nombre) { return texte(nombre < 0 ? QString() : QString::number(nombre)); }
    // Without quotes, for numbers and dates.
    EcrivainCSV &nu(const QString &texte);
    EcrivainCSV &nu(double nombre);

    enum Fin { SansPointVirgule, AvecPointVirgule };
    void finDeLigne(Fin fin = SansPointVirgule);
    // The visible columns: their titles, then that many lines.
    void tableau(QList<ColonneCSV> colonnes, qsizetype lignes, Fin finEntete = AvecPointVirgule,
                 Fin fin = AvecPointVirgule);

    const QByteArray &contenu() const { return m_contenu; } // in UTF-8

private:
    EcrivainCSV &ajouter(QByteArrayView champ);

    QString m_separateurDecimal;
    QByteArray m_contenu;
    bool m_enLigne = false;
};
