#include "workbench/setup/BandeEtapes.h"

#include "charts/couleurs.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"
#include "runtime/arrondis.h"

#include <QMouseEvent>
#include <QPainter>

static constexpr int POINTE = 10; // a step ends in an arrow over the next one

BandeEtapes::BandeEtapes(bool numerotee, QWidget *parent) : RangeeChoix(parent), m_numerotee(numerotee)
{
    setFixedHeight(sizeHint().height());
    setMouseTracking(true);
    setFont(PoliceArial(16, true));
}

void BandeEtapes::Montrer(const QList<Etape> &etapes, int courante)
{
    m_etapes = etapes;
    m_courante = courante;
    update();
}

QRect BandeEtapes::place(int page) const
{
    int gauche = 0;
    for (int i = 0; i < m_etapes.size(); ++i) {
        const int reste = int(m_etapes.size()) - i;
        const int largeur = reste == 1 ? width() - gauche : arrondirEntier((width() - gauche) / double(reste)) + POINTE;
        if (m_etapes[i].page == page)
            return QRect(gauche, 0, largeur, height());
        gauche += largeur;
    }
    return {};
}

QList<RangeeChoix::Choix> BandeEtapes::choix() const
{
    QList<Choix> resultat;
    for (const auto &[page, libelle] : m_etapes)
        resultat.append({place(page).adjusted(0, 0, -POINTE, 0), libelle, page <= m_courante});
    return resultat;
}

int BandeEtapes::rangChoisi() const
{
    const auto courante = std::ranges::find(m_etapes, m_courante, &Etape::page);
    return courante == m_etapes.end() ? -1 : int(courante - m_etapes.begin());
}

void BandeEtapes::choisirRang(int rang)
{
    if (const int page = m_etapes[rang].page; page != m_courante)
        emit choisie(page);
}

void BandeEtapes::dessiner(QPainter &toile)
{
    toile.fillRect(rect(), CouleurDepuisNombre(14999259));
    const TFormG &images = FormG();
    for (int i = 0; i < m_etapes.size(); ++i) {
        const auto &[page, libelle] = m_etapes[i];
        const QRect zone = place(page);
        const bool premiere = i == 0, derniere = i == m_etapes.size() - 1, atteinte = page <= m_courante;
        const int fin = derniere             ? (atteinte ? ii_interface_creaBand_BleuD : ii_interface_creaBand_GrisD)
                        : page == m_courante ? ii_interface_creaBand_BleuGris
                        : atteinte           ? ii_interface_creaBand_BleuBleu
                                             : ii_interface_creaBand_GrisGris;
        images.dessinerImage3H(premiere ? ii_interface_creaBand_BleuG : ii_NULL,
                               atteinte ? ii_interface_creaBand_bleuC : ii_interface_creaBand_GrisC, fin, toile, zone);
        if (m_numerotee) {
            const QRect pastille(zone.left() + (premiere ? 25 : 10), 5, 26, 26);
            images.dessinerImageCentree(ii_interface_creaBand_1 + i, toile, pastille);
            toile.setPen(Couleur::Marque);
            toile.drawText(pastille, Qt::AlignCenter, QString::number(i + 1));
        }
        const int gauche = zone.left() + (m_numerotee ? (premiere ? 60 : 45) : 25);
        const QRect texte(gauche, 0, zone.right() - gauche - POINTE, height());
        const QString visible = fontMetrics().elidedText(libelle, Qt::ElideRight, texte.width());
        toile.setPen(CouleurDepuisNombre(atteinte ? 11696982 : 15591138));
        toile.drawText(texte.translated(1, 1), Qt::AlignVCenter | Qt::AlignLeft, visible);
        toile.setPen(atteinte ? QColor(Qt::white) : CouleurDepuisNombre(13014123));
        toile.drawText(texte, Qt::AlignVCenter | Qt::AlignLeft, visible);
    }
}

int BandeEtapes::pageSous(int x) const
{
    for (const Etape &etape : m_etapes)
        if (const QRect zone = place(etape.page); x > zone.left() && x <= zone.right())
            return etape.page;
    return -1;
}

void BandeEtapes::mouseMoveEvent(QMouseEvent *evenement)
{
    const int page = pageSous(evenement->position().toPoint().x());
    const bool clicable = page != -1 && page != m_courante && (!accessible || accessible(page));
    setCursor(clicable ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

void BandeEtapes::mouseReleaseEvent(QMouseEvent *evenement)
{
    if (const int page = pageSous(evenement->position().toPoint().x()); page != -1 && page != m_courante)
        emit choisie(page);
}
