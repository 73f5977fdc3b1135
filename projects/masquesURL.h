#pragma once

#include <QStringView>

// The masks of page addresses, for URL groups and for pages that a crawl leaves out: "*" stands for any
// characters, all others for themselves, case counts. Both sides are written as adresseComparee does.
// commun.regleurl is the same rule in SQL. A rule that begins with "http://" also holds for "https://": sites move
// there, and their groups stay.
bool TesterMasqueURL(QStringView masque, QStringView url);
bool TesterURLExacte(QStringView regle, QStringView url);
// REGLE_MASQUE for a text with a star, else REGLE_EXACTE.
int TypeRegleMasque(QStringView regle);
bool testerRegleURL(int type, QStringView regle, QStringView url);
