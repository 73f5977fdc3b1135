#include "taskserver/taskwindow/TableauTaches.h"

#include "controls/TZeltoComboBox.h"
#include "displaykit/tables/TGestionnaireTableau.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QVBoxLayout>

TableauTaches::TableauTaches(Sens sens, const QStringList &titres, QWidget *parent)
    : QWidget(parent), m_sens(sens), m_titres(titres), m_periode(new TZeltoComboBox(this)), m_grille(new Grille(this))
{
    static const int JOURS[] = {-1, 0, 7, 30};
    const QStringList periodes =
        sens == A_VENIR ? QStringList{TexteTaches::toutesAVenir(), TexteTaches::aVenirAujourdhui(),
                                      TexteTaches::septProchainsJours(), TexteTaches::trenteProchainsJours()}
                        : QStringList{TexteTaches::toutesPassees(), TexteTaches::passeesAujourdhui(),
                                      TexteTaches::septDerniersJours(), TexteTaches::trenteDerniersJours()};
    for (int i = 0; i < 4; ++i)
        m_periode->AjouterItem(periodes[i], JOURS[i]);
    m_periode->SetIndex(0);
    m_periode->setFixedSize(200, 24);
    connect(m_periode, &TZeltoComboBox::OnSelectionChange, this, [this] { remplir(); });

    m_grille->setTaille(int(titres.size()), 1);
    m_tableau = new TGestionnaireTableau(nullptr, m_grille, TableauSimple, false, this);
    m_grille->setCellule([this](int colonne, int ligne) {
        return ligne == 0 ? CustomCellDraw(m_grille->texte(colonne, 0), CelluleTexte) : cellule(colonne, ligne - 1);
    });
    auto *lignes = new QVBoxLayout(this);
    lignes->setContentsMargins(10, 8, 10, 10);
    lignes->addWidget(m_periode);
    lignes->addWidget(m_grille, 1);
}

bool TableauTaches::dansPeriode(const QDateTime &date) const
{
    const int jours = m_periode->GetValeur();
    if (jours < 0)
        return true;
    const qint64 ecart = QDate::currentDate().daysTo(date.date());
    return m_sens == A_VENIR ? ecart <= jours : -ecart <= jours;
}

void TableauTaches::poser(const QList<QStringList> &lignes)
{
    m_tableau->DebutRemplissage();
    m_grille->vider();
    m_grille->setNombreLignes(int(lignes.size()) + 1);
    m_grille->setLigne(0, m_titres);
    for (int i = 0; i < lignes.size(); ++i)
        m_grille->setLigne(i + 1, lignes[i]);
    m_tableau->FinRemplissage();
}

QString TableauTaches::texte(int colonne, int ligne) const
{
    return m_grille->texte(colonne, ligne + 1);
}
