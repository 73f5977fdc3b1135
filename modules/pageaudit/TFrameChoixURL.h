#pragma once

#include <QWidget>

class BoutonImage;
class EcranModule;
class QHBoxLayout;
class TGestionAnaPages;
class TZeltoComboBox;

// The bar where the user adds addresses, chooses the page to show and the one to compare it with, reloads them and
// removes others. The choice follows the addresses, wherever they stand in the lists.
class TFrameChoixURL : public QWidget
{
    Q_OBJECT
public:
    TFrameChoixURL(TGestionAnaPages &pages, EcranModule &ecran);

    // None, URL 1, or URL 1 and URL 2.
    const QStringList &choix() const { return m_choix; }
    // Fetches the page. A new address takes the first free place of the choice; one without a host is ignored.
    void ajouterURL(const QString &url);
    // The same; unless it is on show then, it becomes URL 1.
    void montrerURL(const QString &url);

signals:
    void choixChange();

private:
    BoutonImage *ajouterListe(QHBoxLayout *rangee, TZeltoComboBox *liste, int page);
    void demanderURL();
    void recharger(int page);
    void choisirPremiere(const QString &url);
    void choisirSeconde();
    void retirer(const QString &url);
    void remplirListes();

    TGestionAnaPages &m_pages;
    EcranModule &m_ecran;
    QStringList m_choix;
    TZeltoComboBox *cb_url1, *cb_url2;
    BoutonImage *bt_recharger1, *bt_recharger2;
    QWidget *pn_url2;
};
