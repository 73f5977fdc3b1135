#pragma once

#include "controls/RangeeChoix.h"
#include "moduleshell/EnteteAnalyse.h"
#include "moduleshell/LigneModule.h"

class TZeltoButton;
class TZeltoComboBox;

// The header of every module: name of the analysis, tabs of its screen, choice of the report, progress of a run.
class TFrametopAnalyse : public RangeeChoix
{
    Q_OBJECT
public:
    explicit TFrametopAnalyse(const LigneModule &module, QWidget *parent = nullptr);

    // Fills the list and chooses `rapport` in it; the newest one when it is gone.
    void ChargerProfil(const EnteteAnalyse &entete, int rapport);
    const TInfoProfil &profil() const { return m_profil; }
    void dater(const QDate &aujourdhui = QDate::currentDate()); // says how old the newest report is
    int rapportChoisi() const;
    void choisirRapport(int rapport);

    void SetTitre(const QString &titre);
    void SetOnglets(const QStringList &onglets, int choisi = 0);
    const QStringList &onglets() const { return m_onglets; }
    // Tab `n`, from 1, as long as `choisirOnglet` accepts it.
    void SelectionnerMenu(int n);

    void permettreExport(bool permis);
    void prendreTouches(); // for the reports where there is a choice, else for the tabs
    void SetProgression(int pourcent);
    // False while the chosen report is being collected.
    bool RapportConsultable() const;
    bool PlusieursRapports() const;

    std::function<bool(int n)> choisirOnglet;

signals:
    void rapportDemande(int rapport); // by the user
    void exporter();

protected:
    QList<Choix> choix() const override;
    int rangChoisi() const override { return m_choisi - 1; }
    void choisirRang(int rang) override;
    void dessiner(QPainter &toile) override;
    void resizeEvent(QResizeEvent *) override;
    void mousePressEvent(QMouseEvent *evenement) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;

private:
    void disposer();
    void colorerListe();
    int ongletSous(const QPoint &point) const; // 0: none that can be chosen
    QRect placeProgression() const;
    void dessinerOnglet(QPainter &toile, int n) const;

    const LigneModule &m_module;
    TZeltoComboBox *cb_listeRapport2;
    TZeltoButton *bt_Export2;
    QWidget *img_separateur;
    TInfoProfil m_profil;
    QString m_titre;
    QStringList m_onglets;
    QList<QRect> m_places;
    int m_choisi = 0;
    int m_progression = 100;
};
