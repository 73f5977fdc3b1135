#pragma once

#include "controls/UZeltoCommun.h"
#include "displaykit/travailler.h"

class QLabel;
class TZeltoButton;

// What the screens of the export are built from.

// A button as wide as its caption.
TZeltoButton *creerBouton(const QString &libelle, TZeltoTypeButton type = ztb_normale);
// Plain text, whatever it holds.
QLabel *creerLibelle(const QString &texte, int hauteur = 11, bool gras = false, const QColor &couleur = Qt::black);
void colorerFond(QWidget *panneau, const QColor &couleur);

// As travailler(), while a wait frame covers the screen and takes its keys.
void patienter(QWidget *ecran, const QString &titre, std::function<void()> travail,
               std::function<void(bool reussi)> suite);

// The frame alone; what it gives takes it away.
std::function<void()> couvrir(QWidget *ecran, const QString &titre);

template<class Resultat>
void patienter(QWidget *ecran, const QString &titre, std::function<Resultat()> travail,
               std::function<void(const Resultat *resultat)> suite)
{
    travailler<Resultat>(ecran, std::move(travail), [=, decouvrir = couvrir(ecran, titre)](const Resultat *resultat) {
        decouvrir();
        suite(resultat);
    });
}
