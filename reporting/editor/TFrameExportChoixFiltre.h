#pragma once

#include "UExport/models/TGestionExportation.h"

#include <QWidget>

class ApercuHTML;
class QRadioButton;
class RapportsApercu;
class TPanelUnFiltre;
class TZeltoButton;

// The filters of one data block, beside the block as a report would show it.
class TFrameExportChoixFiltre : public QWidget
{
    Q_OBJECT
public:
    TFrameExportChoixFiltre(const TUneExportation &donnee, const TValeurUnBloc &bloc,
                            std::shared_ptr<RapportsApercu> rapports, int idCss);

    // The block's text, without the filters that are hidden.
    QString getFiltresTexte() const;

    ApercuHTML *const WebBrowser;
    QRadioButton *const rd_exemple, *const rd_valeur;
    TZeltoButton *const bt_enregistrer;

private:
    QWidget *creerFiltres(const TValeurUnBloc &bloc);
    bool estActif(int filtre) const;
    void appliquer();
    void afficherApercu();

    const TUneExportation m_donnee;
    const TEdRTypeBloc m_type;
    const std::shared_ptr<RapportsApercu> m_rapports;
    const int m_idCss;
    QList<TPanelUnFiltre *> m_panneaux; // as the filters
};
