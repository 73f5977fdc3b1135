#pragma once

#include "charts/TDessinGraphique.h"
#include "controls/RangeeChoix.h"

#include <QPixmap>
#include <QPointer>
#include <QSet>

#include <functional>
#include <optional>

class TInfoBulleGraphique;

// A chart on a screen. It is laid out and painted when its data or its size change; the mouse only looks things up.
// By keyboard the curves of its legend are ticked.
class TGraphiqueEcran : public RangeeChoix
{
    Q_OBJECT
public:
    using Touche = TDessinGraphique::Touche;

    explicit TGraphiqueEcran(QWidget *parent = nullptr);
    ~TGraphiqueEcran() override;

    const TGraphique &graphique() const { return m_graphique; }
    // Whoever asks for it changes it: the chart is painted anew.
    TGraphique &modifier();
    const TDessinGraphique &dessin() const;
    // To be called once the chart is filled anew: the curves that the user had unticked stay so, by their titles.
    void garderCoches();
    void oublierCoches() { m_decochees.clear(); }

    // For the clipboard: the chart as it is shown. Nobody can tick there, so the legend names the shown curves alone.
    QImage image() const;

    // The point, bar or slice under the mouse.
    struct Survol
    {
        const TSerie &serie;
        const TPointGraphique &point;
        Touche indices;
    };
    // What a balloon says there, as HTML; an empty text shows none.
    void setInfoBulle(std::function<QString(const Survol &)> texte) { m_texteBulle = std::move(texte); }

    QSize sizeHint() const override { return {400, 250}; }
    // How often the chart was painted, for the tests.
    int nombreDessins() const { return m_dessins; }

signals:
    // The point, bar or slice under the mouse has changed; -1 and -1 when there is none.
    void OnSurvol(int serie, int point);
    void OnClickSeries(int serie, int point);
    // The user has ticked a curve on or off.
    void OnClickLegende(int serie);

protected:
    QList<Choix> choix() const override;
    int rangChoisi() const override { return -1; }
    void choisirRang(int rang) override;
    void dessiner(QPainter &toile) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mousePressEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *evenement) override;
    void mouseDoubleClickEvent(QMouseEvent *evenement) override;
    void leaveEvent(QEvent *) override;
    void resizeEvent(QResizeEvent *) override;

private:
    void survoler(const Touche &touche, const QPointF &souris = {});
    void AfficherInfoBulleGraph(const QPointF &souris);
    void CacherInfoBulleGraph();
    bool legendeCochable() const;
    bool legendeActive(const QPointF &place) const;
    void basculer(int serie);

    TGraphique m_graphique;
    mutable std::optional<TDessinGraphique> m_dessin;
    mutable QSize m_taille;
    QPixmap m_image;
    QSet<QString> m_decochees; // also of curves that aren't there now
    Touche m_survol;
    bool m_presse = false;
    int m_dessins = 0;
    TInfoBulleGraphique *m_infoBulle;
    std::function<QString(const Survol &)> m_texteBulle;
};
