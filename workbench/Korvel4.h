#pragma once

#include "workbench/TFormSlave.h"
#include "workbench/start/ControleMAJ.h"
#include "workbench/start/TFormLancement.h"

struct Atelier;

// The workbench program: the splash, then the main window.
class Korvel4 : public QObject
{
    Q_OBJECT
public:
    // `argument`: the first of the command line.
    Korvel4(quint16 portServeur, const QString &argument);
    ~Korvel4() override;

    void demarrer();
    // Another start of the program asks for this one.
    void montrer();

    // After the splash: true when another workbench is open, and has come to the front. Only one can show analyses.
    std::function<bool()> cederLaPlace = [] { return false; };

    TFormSlave lien;
    ControleMAJ maj;

private:
    TFormLancement m_lancement;
    QString m_credits; // told before the main window is there
    std::unique_ptr<Atelier> m_atelier;
    std::unique_ptr<QWidget> m_fenetre;
};
