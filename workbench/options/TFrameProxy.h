#pragma once

#include "displaykit/TravailReseau.h"
#include "runtime/web/RequeteWeb.h"

#include <QWidget>

class QCheckBox;
class QLineEdit;
class QSpinBox;
class TZeltoButton;

// The fields of a proxy, for the page of the options and for the popup.
class TFrameProxy : public QWidget
{
    Q_OBJECT
public:
    struct Libelles
    {
        QString titre; // may be empty
        QString identification, utilisateur;
    };
    explicit TFrameProxy(const Libelles &libelles);

    void MettreAjourValeur(const ParametresProxy &proxy);
    ParametresProxy RecupererValeur() const; // what an unticked box hides is empty
    bool sansAdresse() const;                // a proxy is wanted, but which?

    QCheckBox *ProxyOupas, *Checkatz;
    QLineEdit *EditProxy, *utilisateur, *motdepasse;
    QSpinBox *EditPort;
    TZeltoButton *BouttonAutoDetect;

signals:
    void change();

private:
    void detecter();

    TravailReseau m_detection;
};
