#pragma once

#include "collection/backlinks/ServiceLiens.h"
#include "displaykit/TravailReseau.h"
#include "workbench/options/PageOptions.h"

#include <QLineEdit>

class QCheckBox;
class QLabel;
class TLabelHTML;

// One backlink service on the page. Its key is stored as soon as the service accepts it, and emptied when that one
// refuses it. Without an answer the stored key stays.
class BlocSourceExterne : public QWidget
{
    Q_OBJECT
public:
    struct Description
    {
        int idor;
        QString nom, libelleCle, description, aide;
        QString titre, autoriser, copier, copiee; // of the two messages, and the button of the second one
        QString pageDeLaCle, pageDuCompte;
    };

    BlocSourceExterne(const Description &description, std::shared_ptr<SourceRequetes> base);
    void montrer(const QString &cle);

    const std::shared_ptr<const ServiceLiens> service;
    QCheckBox *cb_source;
    QLineEdit *ed_cle;
    TZeltoButton *bt_cle;
    QLabel *lb_retour, *lb_raison;
    TLabelHTML *lb_compte;

private:
    using ControleCle = ServiceLiens::ControleCle;

    void basculer(bool active);
    void annoncerSansSource();
    void controler();
    void enregistrer(const QString &cle, std::function<void()> ensuite);
    void montrerRetour(const ControleCle &controle);
    void permettreSaisie(bool permise);

    const Description m_description;
    const std::shared_ptr<SourceRequetes> m_base;
    TravailReseau m_controle;
};

// "Sources externes". Nothing here waits to be saved.
class Tframe_optionSourcesExternes : public PageOptions
{
    Q_OBJECT
public:
    explicit Tframe_optionSourcesExternes(Atelier &atelier);
    void Charger() override;
    bool saisieEnCours() const override { return majestic->ed_cle->isModified() || ahrefs->ed_cle->isModified(); }

    BlocSourceExterne *majestic, *ahrefs;
};
