#pragma once

#include "reporting/dialog/FichierRapport.h"

#include <QPointer>
#include <QSet>
#include <QWidget>

class TLabelHTML;
class TableauModeles;
class TZeltoButton;
class TpopupEnvoiMail;

// The first panel of the export dialog: a model, an output, and the buttons that write the report.
class TFrameChoixModelExport : public QWidget
{
    Q_OBJECT
public:
    explicit TFrameChoixModelExport(const ContexteExport &contexte);
    ~TFrameChoixModelExport() override;

    // Afterwards the first model is chosen, and each is set to HTML.
    void ChargerModeles();
    // What the user has chosen stays chosen, as long as it is there.
    void rechargerModeles();

    TableauModeles *const adv_ListModel;
    TLabelHTML *const html_text;
    TZeltoButton *const bt_enregistrer, *const bt_csv, *const bt_envoyer_mail;

private:
    void montrerModeles();
    void choisir(int ligne);
    void montrerChoix();
    FichierRapport::Format format() const;
    void enregistrer(FichierRapport::Format format);
    void demanderFichier(const FichierRapport &propose, const TUnModelExportation &modele);
    void ouvrir(const QString &chemin);
    void envoyer();

    const ContexteExport &m_contexte;
    QWidget *const pn_bas;
    QPointer<TpopupEnvoiMail> m_mail;
    int m_choisi = 0;                  // the row
    std::pair<int, int> m_modele;      // its model, by the ids of project and model
    QSet<std::pair<int, int>> m_enPDF; // models
    QString m_dossier;                 // of the last file
};
