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
    void Masquer();

protected:
    bool laisseVoirHote() const override { return false; }
    void montree() override;
    void paintEvent(QPaintEvent *) override;

private:
    QString m_titre;
    QTimer TimerAff;
    QTimer m_animation;
    int m_image = 0;
    bool m_affiche = false;
    bool m_detail = false;
};
