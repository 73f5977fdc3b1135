#pragma once

#include <QDateTime>
#include <QString>

// A run of text in a table's cell. Everything in it is plain text or a number: escaping, decimal separator and
// ordinals are the writers' business.
//
//     Fragment::reel(12.5, " %")        Fragment::lien(adresse)        Fragment(nom).enGras()
struct Fragment
{
    Fragment(const QString &texte = {}) : texte(texte) {}
    Fragment(const char *texte) : texte(texte) {}

    static Fragment entier(qint64 valeur, const QString &unite = {});
    // In its shortest form: round it first. What is no number shows as "-".
    static Fragment reel(double valeur, const QString &unite = {});
    // "1er", "2ème"; "-" for 0.
    static Fragment rang(int rang);
    // "(+2)", "(=)", "(nouv.)", "(Ex 4ème)"; nothing when both are 0.
    static Fragment evoRang(int actuel, int precedent);
    // "(+3)" between two counts; a former one below 0 counts as 0.
    static Fragment evoPos(qint64 actuel, qint64 precedent);
    // "(-3)" for a change that is known already.
    static Fragment evoSigne(double difference, const QString &unite = {});
    // "(+23.5 %)" between two scores, compared in hundredths; "nouv." after a score of 0.
    static Fragment evoScore(double actuel, double precedent);
    // "+3" or "-3" for a size that was gained or lost, without brackets.
    static Fragment difference(double taille, bool hausse);
    // "4/10"; -1 is not available, -2 is pending.
    static Fragment noteSur10(int note);
    // Small and in brackets: a date, a share.
    static Fragment remarque(const QString &texte);
    static Fragment remarque(double valeur, const QString &unite);
    // Without a text it shows the address less its protocol.
    static Fragment lien(const QString &adresse, const QString &texte = {});
    static Fragment sautDeLigne();

    Fragment enGras() const;
    // As a mark beside a value, with a class of the style sheet such as "tEqual".
    Fragment marque(const QString &classe) const;
    // What a browser shows under the pointer.
    Fragment avecBulle(const QString &bulle) const;

    enum Nature : quint8 { Texte, Nombre, Rang, Saut };
    QString texte; // stands before the number
    double valeur = 0;
    QString suite; // stands after it
    QString classe, adresse, bulle;
    Nature nature = Texte;
    bool gras = false, petit = false;

    bool estVide() const { return nature == Texte && texte.isEmpty(); }
};

// Classes of cells: a position, a score from 0 to 100, a change of rank.
QString ClasseRang(int position);
QString ClasseRangNote(int note);
QString ClasseImageEvo(int actuel, int precedent);

QString DateCourteExport(QDate date);
QString DateCourteExport(const QDateTime &date);
// At most 15 digits, no trailing zeros; "-" for what is no number.
QString texteReel(double valeur, const QString &separateurDecimal);
