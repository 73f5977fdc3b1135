#pragma once

#include <QWidget>

#include <array>

class QCheckBox;

// The seven days of the week to tick, in one row or two.
class ChoixJours : public QWidget
{
    Q_OBJECT
public:
    explicit ChoixJours(QWidget *parent = nullptr);

    // In order; Monday is 0.
    QList<int> Jours() const;
    void SetJours(const QList<int> &jours);

    QSize sizeHint() const override { return {7 * m_colonne, m_ligne}; }
    QSize minimumSizeHint() const override { return {4 * m_colonne, m_ligne}; }
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int largeur) const override { return parLigne(largeur) < 7 ? 2 * m_ligne : m_ligne; }

protected:
    void resizeEvent(QResizeEvent *) override;

private:
    int parLigne(int largeur) const { return std::clamp(largeur / m_colonne, 4, 7); }

    std::array<QCheckBox *, 7> m_jours;
    int m_colonne = 0, m_ligne = 0;
};
