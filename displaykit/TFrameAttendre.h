#pragma once

#include "displaykit/TCouverture.h"

// The wait screen: a white cover over a host, on which an icon and a title appear when the work lasts.
// The work runs as a job meanwhile: on the main thread the icon would stand still.
class TFrameAttendre : public TCouverture
{
    Q_OBJECT
public:
    explicit TFrameAttendre(QWidget *proprietaire = nullptr);

    // While it is shown, a further call changes the title only.
    void Afficher(QWidget *hote, const QString &titre, bool immediatement = false);
    // Only when the work lasts: a white flash at each click would be worse than the wait.
    void AfficherSiLong(QWidget *hote, const QString &titre);
    void Masquer();

protected:
    void montree() override;
    void paintEvent(QPaintEvent *) override;

private:
    QString m_titre;
    QPointer<QWidget> m_hoteAttendu;
    QTimer m_patience;
    QTimer TimerAff;
    QTimer m_animation;
    int m_image = 0;
    bool m_affiche = false;
    bool m_detail = false;
};
