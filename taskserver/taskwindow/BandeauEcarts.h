#pragma once

#include <QLabel>

// Tells which families of search engines are left alone, and why: two lines at any width, the whole text as its hint.
class BandeauEcarts : public QLabel
{
public:
    struct Ecart
    {
        QString famille, raison;
    };

    explicit BandeauEcarts(QWidget *parent);
    // Hidden when there is none.
    void montrer(const QList<Ecart> &ecarts);

protected:
    void resizeEvent(QResizeEvent *evenement) override;

private:
    void ajuster();

    QString m_familles, m_raisons;
};
