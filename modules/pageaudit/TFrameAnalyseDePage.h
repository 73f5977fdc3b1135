#pragma once

#include "modules/pageaudit/Comparaison.h"
#include "moduleshell/views/EcranVues.h"

class QLineEdit;
class TFrameChoixURL;

// The screen of the page audit. It reads no report: it shows the pages that are chosen in its bar of addresses, once
// they have all come.
class TFrameAnalyseDePage : public EcranDe<Comparaison>
{
    Q_OBJECT
public:
    explicit TFrameAnalyseDePage(ServicesModule &services, QWidget *parent = nullptr);

    void recevoir(const QString &adresse) override;
    bool occupe() const override { return m_pages.occupe() || EcranDe::occupe(); }

protected:
    void rapportMontre() override;
    void showEvent(QShowEvent *evenement) override;

private:
    QWidget *creerPanneauVide();
    void afficherPages();

    TGestionAnaPages m_pages;
    QLineEdit *const m_saisie; // of the first address
    TFrameChoixURL *m_choix;
    QPointer<TFrameAttendre> m_attente;
};
