#pragma once

#include <QString>

class QWidget;

// The file choosers of the screens. Empty when the user cancels.

// It asks no question about a file that exists: the caller knows what will really be written.
QString choisirFichierAEcrire(QWidget *ecran, const QString &propose, const QString &filtre, const QString &titre = {});
QString choisirFichierALire(QWidget *ecran, const QString &dossier, const QString &filtre);

// What was typed in place of that, as a shell reads it in the home folder.
QString cheminSaisi(const QString &saisie);
