#pragma once

#include <QObject>

class QWidget;
class TGestionnairePositionnementZone;
class TZoneSpecialeNaviguation;

// The paging bar under a chart that shows five curves at a time.
class PagesCourbes : public QObject
{
    Q_OBJECT
public:
    PagesCourbes(TGestionnairePositionnementZone &zone, QWidget *bande, QObject *parent);

    int premier() const { return m_premier; }
    // A new number of curves; the page stays as far as it still exists, unless the first one is wanted.
    void setTotal(int total, bool auDebut);

signals:
    void change(); // the user has turned the page

private:
    void aller(int premier);
    void montrer();
    int dernierePage() const;

    TZoneSpecialeNaviguation *m_barre;
    int m_premier = 0, m_total = 0;
};
