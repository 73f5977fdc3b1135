#pragma once

#include <QAbstractButton>

struct AnalyseAssistant;

// The ground of a tile: a head that is blue when ticked, over a pale body.
void dessinerTuile(QPainter &toile, const QRect &place, bool cochee);

// An analysis to tick, with its logo and what it does.
class TuileAnalyse : public QAbstractButton
{
    Q_OBJECT
public:
    explicit TuileAnalyse(const AnalyseAssistant &analyse, QWidget *parent = nullptr);
    QSize sizeHint() const override { return {367, 105}; }

protected:
    void paintEvent(QPaintEvent *) override;

private:
    const AnalyseAssistant &m_analyse;
};
