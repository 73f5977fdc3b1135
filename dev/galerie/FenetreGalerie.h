#pragma once

#include <QWidget>

class QLabel;

// The list of pages, the page and the line of events.
class FenetreGalerie : public QWidget
{
    Q_OBJECT

public:
    FenetreGalerie();
    ~FenetreGalerie() override;
    static FenetreGalerie *ouverte();

    void montrer(const QString &page);
    void noter(const QString &evenement);

private:
    class QListWidget *m_liste;
    class QStackedWidget *m_pages;
    QLabel *m_evenement;
    int m_nombre = 0;
};
