#pragma once

#include "taskserver/console/ContexteConsole.h"

// Runs a line as it was typed, from its echo to "end.". It waits, so it is no call for the main thread.
bool ExecuterCommande(ContexteConsole &c, const QString &ligne);

// A command gets what follows its words, in lower case. It fails by returning false, after a line that says why, or by
// an Erreur, whose text is shown. A new one is a routine here and a row in commandes.cpp.
using CommandeConsole = bool(ContexteConsole &c, const QString &argument);

inline const QString COMMANDE_INCONNUE = "sorry, command not found", COMMANDE_EN_ERREUR = "status = error",
                     FICHIER_DE_SORTIE = "output fileName is ";

// commandesServeur.cpp: the running task server, and settings
CommandeConsole ActiverLogs, DesactiverLogs, SuspendreVJX, ChoisirLangue, RestaurerBase, AfficherRapportsEnCours,
    SupprimerRapportEnCours, ForcerAnalytics, ViderLogReq;

// commandesListes.cpp: lists and CSV files
CommandeConsole ExporterLogReq, AfficherDestinatairesVides, AfficherProjets, AfficherProfils, CompterMotsCles,
    ExporterMotsCles;

// commandesArchives.cpp: one archive a project
CommandeConsole ExporterTousProjets, ImporterTousProjets, ImporterTousProjetsEtSupprimer;

// commandesMasse.cpp: changes of many projects, each in one transaction
CommandeConsole ActiverVJX, DesactiverVJX, ViderAnalytics, SupprimerRapportsAnciens, DeplanifierRapports,
    SupprimerRapportsSansPositions, RecalculerScore, ParametrerEnvois, ReplanifierProfil, ForcerSiteHttps;
