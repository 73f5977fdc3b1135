#pragma once

#include <QString>

#include <bitset>

// The masks of page addresses, for URL groups and for pages that a crawl leaves out: "*" stands for any
// characters, all others for themselves, case counts. Both sides are written as adresseComparee does.
// commun.regleurl is the same rule in SQL. A rule that begins with "http://" also holds for "https://": sites move
// there, and their groups stay.
bool TesterMasqueURL(QStringView masque, QStringView url);
bool TesterURLExacte(QStringView regle, QStringView url);
// REGLE_MASQUE for a text with a star, else REGLE_EXACTE.
int TypeRegleMasque(QStringView regle);
bool testerRegleURL(int type, QStringView regle, QStringView url);

// The pairs of neighbouring characters in a text, in a short form that may take one pair for another.
using PairesURL = std::bitset<256>;

// An address to be tested by many rules.
struct URLTestee
{
    explicit URLTestee(const QString &url);

    QString texte;
    PairesURL paires;
};

// A rule to be tested on many addresses. It says what testerRegleURL says, most often after a look at the pairs: an
// address that the rule holds for has all of the rule's.
class RegleURL
{
public:
    RegleURL(int type, const QString &regle);
    bool tester(const URLTestee &url) const
    {
        return (m_paires & ~url.paires).none() && testerRegleURL(m_type, m_regle, url.texte);
    }

private:
    int m_type;
    QString m_regle;
    PairesURL m_paires;
};
