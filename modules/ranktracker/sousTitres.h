#pragma once

#include <QDate>
#include <QString>

class TZeltoComboBox;

// The pieces of the subtitles, as HTML. Each says what a list of listes.h stands at, and ends with a comma and a blank.

QString pourSite(const TZeltoComboBox &sites);
QString pourMoteur(const TZeltoComboBox &moteurs);
QString pourGroupeMC(const TZeltoComboBox &groupes);
QString pourMotsCles(const TZeltoComboBox &groupesEtMotsCles);
// Some pieces of the texts begin with their comma: this puts it at the end, as in the others.
QString virguleALaFin(const QString &morceau);

QString periodeTrafic(QDate debut, QDate fin);

// Without the comma of its last piece, and with its bold parts in colour.
QString finirSousTitre(const QString &html);
