#pragma once

#include "controls/RangeeChoix.h"
#include "projects/constantes.h"

class TZeltoButton;

// The strip over an open project: the project's name, buttons, the tab of the dashboard and one for each open analysis.
class TTabOnglet : public RangeeChoix
{
    Q_OBJECT
public:
    static constexpr int TABLEAU_DE_BORD = -1;
    static constexpr int HAUTEUR = 71;

    explicit TTabOnglet(QWidget *parent = nullptr);

    void Initialiser(const QString &nomProjet);
    int actif() const { return m_actif; }

    // Tabs are named by their analysis; a second one for the same analysis is not added.
    void AjouterOnglet(int id, Genre genre, const QString &libelle);
    void renommerOnglet(int id, const QString &libelle);
    void SelectionnerOnglet(int id);
    bool ExisteOnglet(int id) const;
    QList<int> onglets() const;
    // Shown between 0 and 100 percent.
    void changerProgressionOnglet(int id, int pourcent);
    // `notifier`: the dashboard is asked for.
    void FermerOnglet(int id, bool notifier);
    void montrerWebtools(bool montrer);

    TZeltoButton *bt_nomProjet, *bt_webtools, *bt_analysePage, *bt_groupe, *bt_optionProjet;

signals:
    void choisi(int id);
    void fermeture(int id); // its close mark was clicked
    void ferme(int id);

protected:
    // The dashboard's tab is the first.
    QList<Choix> choix() const override;
    int rangChoisi() const override;
    void choisirRang(int rang) override;
    void amener(int rang) override;
    void dessiner(QPainter &toile) override;
    void resizeEvent(QResizeEvent *) override;
    void mousePressEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *) override;
    void mouseDoubleClickEvent(QMouseEvent *evenement) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void leaveEvent(QEvent *) override;

private:
    struct TOnglet
    {
        int id;
        Genre genre;
        QString libelle;
        int progression = 0;
        QRect place; // null while it is scrolled out
    };
    // What the mouse can be over: a tab by its id, or one of these.
    enum { RIEN = -100, SUIVANT = -3, PRECEDENT = -4 };
    struct Zone
    {
        int id = RIEN;
        bool surFermer = false;
        bool operator==(const Zone &) const = default;
    };

    TOnglet *trouver(int id);
    Zone zoneSous(const QPoint &point) const;
    void survoler(const Zone &zone);
    int nombreVisibles() const;
    void disposer();
    void disposerBoutons();
    void dessinerTableauDeBord(QPainter &toile) const;
    void dessinerOnglet(QPainter &toile, const TOnglet &onglet) const;

    QString m_nom;
    int m_actif = TABLEAU_DE_BORD;
    QList<TOnglet> m_onglets;
    int m_premier = 0; // first tab in view
    QRect m_placeTableau, m_placePrecedent, m_placeSuivant;
    Zone m_survol, m_presse;
    QList<QWidget *> m_separateurs;
};
