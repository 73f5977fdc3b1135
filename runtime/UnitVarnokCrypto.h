#pragma once

#include <QIODevice>
#include <QString>

// Scrambled strings and the file that holds them: 16-bit words, each string led by its length in four
// digits of base 127. The file's owner knows the order of its strings and the key of each.

QString CrypterChaine(const QString &texte, quint16 cle);      // with the length digits in front
QString DecrypterChaine(const QString &brouille, quint16 cle); // without them
QString LongueurVersChiffres(qsizetype longueur);

// A file that ends too early, or announces more than it holds, is an error.
qsizetype LireLongueurChaine(QIODevice &fichier);
QString LireChaineFichier(QIODevice &fichier);
void EcrireChaineFichier(QIODevice &fichier, const QString &texte);
