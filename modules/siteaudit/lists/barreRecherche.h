#pragma once

#include <QString>

#include <functional>

class QLineEdit;
class QWidget;

// What stands above a list that the database searches: its button and Return both call `chercher`.
QWidget *barreRecherche(const QString &libelle, QLineEdit *saisie, const std::function<void()> &chercher);
