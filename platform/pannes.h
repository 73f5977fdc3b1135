#pragma once

#include <QString>

// What a crash and an unexpected exception leave behind: addresses within the program, innermost first. The README
// tells how `addr2line` names the functions.

QString fichierPannes();

// From now on a crash adds a line to that file: its signal, the program and its version. The signal then takes its
// course, since whoever started the program tells a crash by it.
void noterPannes();

// For a thread that works on data from outside: without a stack for the signal, an overflow of its own leaves no line.
// noterPannes() sees to the thread that calls it.
void reserverPile();

// Where it has just been thrown, on whatever thread, after the program's version.
QString lieuDe(const std::exception &exception);
