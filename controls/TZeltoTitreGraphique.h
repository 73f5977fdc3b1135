#pragma once

#include "controls/UZeltoCommun.h"

#include <QImage>
#include <QWidget>

// The blue title bar over charts and tables. It takes no input.
class TZeltoTitreGraphique : public QWidget
{
    Q_OBJECT

public:
    explicit TZeltoTitreGraphique(QWidget *parent = nullptr);
    TZeltoTitreGraphique(const QString &caption, TZeltoTypeTitreGraphique icone, QWidget *parent = nullptr);

    QString Caption() const { return m_caption; }
    void SetCaption(const QString &caption);
    void SetTypeIcone(TZeltoTypeTitreGraphique type);
    // An icon of the caller's, kept while the type is ttg_manuel.
    void SetImage(const QImage &image);
    // The width that the title needs.
    int GetLargeur() const;

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    QString m_caption;
    TZeltoTypeTitreGraphique m_type = ttg_rouge;
    QImage m_icone;
    QFont m_police;
};
