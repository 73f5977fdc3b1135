#include "taskserver/taskwindow/BandeauEcarts.h"

#include "controls/UZeltoCommun.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesMoteurs.h"

BandeauEcarts::BandeauEcarts(QWidget *parent) : QLabel(parent)
{
    setTextFormat(Qt::PlainText);
    setFont(PoliceArial(12));
    setMargin(6);
    setStyleSheet("QLabel { background: #FFF3DC; color: #8A5A00 }");
    setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    hide();
}

void BandeauEcarts::montrer(const QList<Ecart> &ecarts)
{
    QStringList familles, raisons;
    QMap<QString, QStringList> parRaison;
    for (const Ecart &ecart : ecarts) {
        familles.append(ecart.famille);
        parRaison[ecart.raison].append(ecart.famille);
    }
    for (auto i = parRaison.cbegin(); i != parRaison.cend(); ++i)
        raisons.append(remplir(TextesMoteurs::raison(), {{"ORS", i.value().join(", ")}, {"RAISON", i.key()}}));
    m_familles = remplir(TexteTaches::suspendueSur(), {{"ORS", familles.join(", ")}});
    m_raisons = raisons.join(' ');
    setToolTip("<p style='white-space: pre'>" + raisons.join('\n').toHtmlEscaped() + "</p>");
    ajuster();
    setVisible(!ecarts.isEmpty());
}

void BandeauEcarts::resizeEvent(QResizeEvent *evenement)
{
    QLabel::resizeEvent(evenement);
    ajuster();
}

void BandeauEcarts::ajuster()
{
    const auto couper = [this](const QString &ligne) {
        return fontMetrics().elidedText(ligne, Qt::ElideRight, contentsRect().width() - 2 * margin());
    };
    setText(couper(m_familles) + '\n' + couper(m_raisons));
}
