#include "workbench/setup/ChoixJours.h"

#include "controls/UZeltoCommun.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QCheckBox>

ChoixJours::ChoixJours(QWidget *parent) : QWidget(parent)
{
    for (int i = 0; i < 7; ++i) {
        m_jours[i] = new QCheckBox(langueAnglaise() ? TexteJoursSemaine[i] : TexteJoursSemaine[i].toLower(), this);
        m_jours[i]->setFont(PoliceArial(12));
        m_colonne = std::max(m_colonne, m_jours[i]->sizeHint().width() + 4);
        m_ligne = std::max(m_ligne, m_jours[i]->sizeHint().height() + 4);
    }
    QSizePolicy politique(QSizePolicy::Preferred, QSizePolicy::Preferred);
    politique.setHeightForWidth(true);
    setSizePolicy(politique);
}

QList<int> ChoixJours::Jours() const
{
    QList<int> jours;
    for (int i = 0; i < 7; ++i)
        if (m_jours[i]->isChecked())
            jours << i;
    return jours;
}

void ChoixJours::SetJours(const QList<int> &jours)
{
    for (int i = 0; i < 7; ++i)
        m_jours[i]->setChecked(jours.contains(i));
}

void ChoixJours::resizeEvent(QResizeEvent *)
{
    const int parLigne = this->parLigne(width());
    for (int i = 0; i < 7; ++i)
        m_jours[i]->setGeometry(i % parLigne * m_colonne, i / parLigne * m_ligne, m_colonne, m_ligne);
}
