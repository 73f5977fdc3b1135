#pragma once

#include "UExport/PUBLIC/u_pdf/PagePDF.h"
#include "displaykit/DernierTravail.h"

#include <QScrollArea>

// Pages that a job lays out, painted one below the other. A failure shows in their place.
class ApercuPDF : public QScrollArea
{
    Q_OBJECT
public:
    ApercuPDF();

    void demander(std::function<QList<PagePDF>()> composer);

signals:
    void rafraichi();

protected:
    void resizeEvent(QResizeEvent *evenement) override;

private:
    class Pages;
    Pages *const m_pages;
    DernierTravail m_travail{DernierTravail::UnParUn};
};
