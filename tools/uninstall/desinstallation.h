#pragma once

#include "platform/installation/Installation.h"

// The steps of the removal, without a window. They wait, so they are no calls for the main thread. Those that delete
// return what stayed.

// With this argument the program only deletes the program files: it says that it is ready, waits for a line and prints
// what stayed. Without that line, whoever started it is gone and it deletes nothing.
inline const QString ARGUMENT_PROGRAMMES = "--programmes";
inline const QByteArray PRET_A_SUPPRIMER = "ready\n";

// The installation in that folder: none without a record or a workbench there, or when `argument` names another one.
std::optional<Installation> installationARetirer(const QString &dossier, const QString &argument = {});

// The folder of the suite's database server; empty where it holds no cluster of ours.
QString DossierDonnees();

// Those of this user, this installation and this KORVEL_HOME; the workbench first, or it would start the others again.
void terminerLaSuite();

QStringList supprimerProgrammes(const Installation &installation);
// The same by a second uninstaller, through pkexec. Throws when that is refused. `avant` runs once it is granted, and
// its result is part of the answer.
QStringList supprimerProgrammesEnAdministrateur(const Installation &installation,
                                                const std::function<QStringList()> &avant);

// Stops the database server, then deletes data and programs. Throws before anything is deleted. Cut off at any moment,
// it can be run again and finishes.
QStringList supprimerLaSuite(const Installation &installation);
