#pragma once

#include <QString>

// Where Google's services are, by the machine's settings. `chemin` starts with "/" or is empty.
QString adresseComptesGoogle(const QString &chemin = {}); // URLGOOGLECOMPTES: sign-in, approval, tokens
QString adresseApiGoogle(const QString &chemin = {});     // URLGOOGLEAPI
QString adresseSiteGoogle(const QString &chemin = {});    // URLGOOGLE: the pages of Search Console

// True when `adresse` has the scheme, host and port of `service`, and its path or one below it.
bool estSousAdresse(const QString &adresse, const QString &service);
