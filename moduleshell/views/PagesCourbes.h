#pragma once

#include <QObject>

class QWidget;
class TGestionnairePositionnementZone;
class TZoneSpecialeNaviguation;

// The paging bar under a chart or a table that shows `parPage` curves or rows at a time.
class PagesCourbes : public QObject
{
    Q_OBJECT
public:
    PagesCourbes(TGestionnairePositionnementZone &zone, QWidget *bande, int parPage, QObject *parent);

    int parPage() const { return m_parPage; }
    int premier() const { return m_premier; }
    void setPremier(int premier); // raises no signal
    // A new number of them; the page stays as far as it still exists, unless the first one is wanted.
    void setTotal(int total, bool auDebut);

signals:
    void change(); // the user has turned the page

private:
    void aller(int premier);
    void montrer();
    int dernierePage() const;

    const int m_parPage;
    TZoneSpecialeNaviguation *m_barre;
    int m_premier = 0, m_total = 0;
};
