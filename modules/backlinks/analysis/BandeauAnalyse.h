#pragma once

#include "results/backlinks/mesures.h"

#include <QWidget>

#include <optional>

class QLabel;
class TZeltoBTMultiple;
class TZeltoComboBox;

// The banner over the link analysis: where the user is, the way back, the choice of site and mode.
class BandeauAnalyse : public QWidget
{
    Q_OBJECT
public:
    BandeauAnalyse();

    // Without `detail` the synthesis is shown.
    void montrer(ModeLiens mode, std::optional<AxeLiens> detail);
    // In the synthesis: where a click would lead. Without a measure, that one can click.
    void annoncer(const MesureLiens *mesure, const QString &site = {});
    // There is nothing to click.
    void taire();

    TZeltoBTMultiple *const bt_analyseTypeTGP;
    TZeltoComboBox *const cb_AnalyseNotoHaut_ChoixSite;

signals:
    void retour();

protected:
    void paintEvent(QPaintEvent *) override;

private:
    QLabel *m_titre, *m_annonce, *m_precision, *m_nomDetail;
    QWidget *m_synthese, *m_detail;
};
