#pragma once

#include "runtime/database/SourceRequetes.h"

// A column in which positions are counted. The user's list of them is the parameter GROUPPOS: "F1#T3#I4-10#".
struct IntervalleSynthese
{
    enum Genre { Position = 0, Intervalle = 1, Top = 2 };

    Genre genre = Position;
    int debut = 1, fin = 2; // one past the last rank

    static IntervalleSynthese position(int rang) { return {Position, rang, rang + 1}; }
    static IntervalleSynthese intervalle(int premier, int dernier) { return {Intervalle, premier, dernier + 1}; }
    static IntervalleSynthese top(int dernier) { return {Top, 1, dernier + 1}; }
    bool operator==(const IntervalleSynthese &) const = default;

    QString entete() const; // by its ranks, whatever its kind: "TOP 3", "4 à 10"
    QString aide() const;
};
using IntervallesSynthese = QList<IntervalleSynthese>;

// First position, top 3, top 10.
IntervallesSynthese intervallesParDefaut();

// An item that can't be read gives no column; an empty text gives the default ones.
IntervallesSynthese lireIntervalles(const QString &texte);
QString ecrireIntervalles(const IntervallesSynthese &intervalles);

// Both go to the database each time, for this parameter alone: other programs change it too.
IntervallesSynthese chargerIntervalles(SourceRequetes &base);
void enregistrerIntervalles(SourceRequetes &base, const IntervallesSynthese &intervalles);
// One change to those that are stored just then.
void modifierIntervalles(SourceRequetes &base, const std::function<void(IntervallesSynthese &)> &changer);
