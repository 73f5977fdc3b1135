#include "reporting/editor/TpopupFiltreExportation.h"

#include "controls/TZeltoButton.h"
#include "pictures/TIndexImages.h"
#include "reporting/editor/TFrameExportChoixFiltre.h"
#include "resources/texts/VariableTextModelExport.h"

TpopupFiltreExportation::TpopupFiltreExportation(const TUneExportation &donnee, TFrameExportChoixFiltre *cadre,
                                                 QWidget *proprietaire)
    : TpopUpModelGenerique(proprietaire)
{
    const QString forme =
        donnee.forme == TUneExportation::Graphique ? TexteEditeurRapport::graphique() : TexteEditeurRapport::tableau();
    setTitre(remplirHTML(TexteEditeurRapport::titreFiltres(), {{"TYPE", forme}, {"NOM", donnee.Nom()}}));
    setIcone(ii_icone_modelEdit);
    setVoileBlanc(true);
    setPanelContenu(cadre);
    connect(cadre->bt_enregistrer, &TZeltoButton::clicked, this, &TpopupFiltreExportation::Fermer);
}
