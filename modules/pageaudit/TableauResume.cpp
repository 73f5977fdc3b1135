#include "modules/pageaudit/TableauResume.h"

#include "controls/UZeltoCommun.h"
#include "controls/ouvrirAdresse.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "displaykit/zones/TGestionnairePositionnementZone.h"
#include "results/page/tableauContenu.h"

TableauResume::TableauResume(TGestionnairePositionnementZone &zone, const QStringList &titres, bool aChoix)
    : m_tableau(zone.ajouterTableau(this, TableauSimple, false))
{
    setTaille(int(titres.size()), 1);
    setLigne(0, titres);
    m_tableau->SetColonneExtensible(0);
    m_tableau->AjouterMain(0, 0, true, true);
    m_tableau->ViderColonnesListe(aChoix);
    const QFontMetrics mesure(PoliceArial(11, true));
    for (int colonne = 1; colonne < titres.size(); ++colonne) {
        m_tableau->AjouterColonneLargeurFixe(colonne, std::max(60, mesure.horizontalAdvance(titres[colonne]) + 20));
        if (aChoix)
            m_tableau->AjouterColonneListe(colonne);
    }
    setCellule([this](int colonne, int ligne) {
        if (colonne > 0)
            return CustomCellDraw(texte(colonne, ligne), CelluleNombre);
        return CustomCellDraw(texte(0, ligne), CelluleEtat, m_pages.value(ligne - 1) == 1 ? "BS2" : "BS");
    });
    connect(this, &Grille::clic, this, [this](int colonne, int ligne) {
        if (colonne > 0)
            emit compteChoisi(colonne - 1);
        else if (ligne > 0)
            ouvrirAdresse(m_adresses.value(ligne - 1));
    });
}

void TableauResume::remplir(const Comparaison &pages, const QList<Ligne> &lignes)
{
    m_tableau->DebutRemplissage();
    m_pages.clear();
    m_adresses.clear();
    setNombreLignes(int(lignes.size()) + 1);
    for (const Ligne &ligne : lignes) {
        m_pages += ligne.page;
        m_adresses += pages[ligne.page]->adresse();
        QStringList textes{pages[ligne.page]->url()};
        for (const int nombre : ligne.nombres)
            textes += QString::number(nombre);
        setLigne(int(m_pages.size()), textes);
    }
    m_tableau->FinRemplissage();
}

QStringList titresDesMots(const QString &premier)
{
    QStringList titres{premier, nomBalise(ZonePage::Toutes)};
    for (const ZonePage zone : ZONES_BALISES)
        titres += nomBalise(zone);
    return titres;
}

QList<TableauResume::Ligne> motsParBalise(const Comparaison &pages)
{
    QList<TableauResume::Ligne> lignes;
    for (int page = 0; page < pages.size(); ++page) {
        const TRepartitionContenuParBalise repartition(pages[page]->analyse());
        lignes.push_back({page, {repartition.mots(ZonePage::Toutes)}});
        for (const ZonePage zone : ZONES_BALISES)
            lignes.last().nombres += repartition.mots(zone);
    }
    return lignes;
}
