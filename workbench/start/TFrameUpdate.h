#pragma once

#include "displaykit/TravailReseau.h"
#include "workbench/start/MajEnAttente.h"

#include <QTimer>
#include <QWidget>

struct AvancementMAJ;
class Grille;
class QLabel;
class QProgressBar;
class QStackedLayout;
class TLabelHTML;
class TZeltoButton;

// Lists the updates that wait, on the splash, and downloads them.
class TFrameUpdate : public QWidget
{
    Q_OBJECT
public:
    explicit TFrameUpdate(QWidget *parent);

    enum Choix { SansMAJ, AuChoix, Obligatoire }; // "Mettre à jour" is disabled; both buttons; only that one
    void AfficherListe(const QList<MajEnAttente> &maj, Choix choix);
    // The download panel, with a step whose length nobody knows.
    void AfficherAttente(const QString &etape);
    // Returns at once; `reussi` or `echec` follows.
    void Telecharger(const MajEnAttente &maj, int numero, const QString &fichierCible, std::function<void()> reussi,
                     TravailReseau::Echec echec);

signals:
    void valider(); // "Mettre à jour"
    void pasMAJ();  // "Ne pas mettre à jour"

protected:
    bool eventFilter(QObject *, QEvent *evenement) override;

private:
    QWidget *creerListe();
    QWidget *creerPanelTelechargement();
    void ajusterListe();
    void TimerProgressTimer();

    QStackedLayout *m_pages;
    QWidget *PanelListe, *PanellTelechargement;
    Grille *AdvStringMAJ;
    TLabelHTML *LabelMajeure;
    TZeltoButton *BouttonValider, *BouttonPasMAJ;
    QLabel *Label5;
    QProgressBar *ProgressBar1;
    QTimer TimerProgress;
    std::shared_ptr<AvancementMAJ> m_avancement;
    TravailReseau m_telechargement;
};
