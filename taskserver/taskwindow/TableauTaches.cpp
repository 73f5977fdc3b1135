#include "taskserver/taskwindow/TableauTaches.h"

#include "controls/TApplicationKorvel.h"
#include "controls/TZeltoComboBox.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QVBoxLayout>

TableauTaches::TableauTaches(Sens sens, QWidget *parent)
    : QWidget(parent), m_sens(sens), m_periode(new TZeltoComboBox(this))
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
    if (const auto *application = qobject_cast<TApplicationKorvel *>(qApp))
        connect(application, &TApplicationKorvel::nouveauJour, this, [this] { remplir(); });

    auto *lignes = new QVBoxLayout(this);
    lignes->setContentsMargins(10, 8, 10, 10);
    lignes->addWidget(m_periode);
    lignes->addWidget(m_tableau.grille, 1);
}

bool TableauTaches::dansPeriode(const QDateTime &date) const
{
    const int jours = m_periode->GetValeur();
    if (jours < 0)
        return true;
    const qint64 ecart = QDate::currentDate().daysTo(date.date());
    return m_sens == A_VENIR ? ecart <= jours : -ecart <= jours;
}

void TableauTaches::poser(const QList<ColonneTableau> &colonnes, qsizetype lignes)
{
    m_tableau.remplir(colonnes, lignes);
    m_tableau.grille->show(); // its titles alone, where there is no task
}
