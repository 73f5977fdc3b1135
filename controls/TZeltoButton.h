#pragma once

#include "controls/UZeltoCommun.h"

#include <QImage>
#include <QMargins>
#include <QPushButton>

class QShortcut;
struct StyleBouton;

// The push button of every screen: a skin, a caption with its shadow, up to two icons and a fill that rises with a
// progress. Clicks, focus, default buttons and the keyboard are those of a QPushButton (signal clicked()); its text
// and icon are not used.
class TZeltoButton : public QPushButton
{
    Q_OBJECT

public:
    explicit TZeltoButton(QWidget *parent = nullptr);
    TZeltoButton(const QString &caption, TZeltoTypeButton type, QWidget *parent = nullptr);

    QString Caption() const { return m_caption; }
    void SetCaption(const QString &caption);
    void SetCaptionAlign(TZeltoVerticalAlign place);
    TZeltoTypeButton typeButton() const { return m_type; }
    void SettypeButton(TZeltoTypeButton type);

    // The progress fill: shown while it is on and below 100.
    void SetProgressionShow(bool montrer);
    int Progression() const { return m_progression; }
    void SetProgression(int pourcent);
    void SetProgressionMarginTop(int marge);

    // Without it, `Color` (white) fills what the skin leaves free.
    void SetTransparent(bool transparent);
    void SetColor(const QColor &fond);

    void SetimgIcone(const QImage &image);
    void SetimgIconeInactif(const QImage &image);
    void SetimgIconeOver(const QImage &image);
    void SetimgIconePresser(const QImage &image);
    void SetimgIcone2(const QImage &image);
    // One picture for all states.
    void SetIcones(const QImage &image);
    void SetIconeAlign(TZeltoVerticalAlign horizontal, TZeltoHorizontalAlign vertical, const QMargins &marges = {});
    void SetIcone2Align(TZeltoVerticalAlign horizontal, TZeltoHorizontalAlign vertical, const QMargins &marges = {});
    void SetMasquerImages(bool masquer);

    void SetAutoSize(bool automatique);
    // The width that caption and icons need.
    int GetAutoSizeTaille() const;

    // Closes the dialog with this result after the click; 0 leaves it open.
    void SetModalResult(int resultat) { m_resultat = resultat; }
    // Escape clicks the button.
    void SetCancel(bool annule);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    void paintEvent(QPaintEvent *event) override;
    bool event(QEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void changeEvent(QEvent *event) override;

private:
    enum Etat { Normal, Survole, Presse, Inactif };
    struct Placement
    {
        TZeltoVerticalAlign horizontal = zva_left;
        TZeltoHorizontalAlign vertical = zvh_top;
        QMargins marges;
    };
    Etat etat() const;
    const QFont &policeEtat() const;
    const QImage &iconeEtat() const;
    void ajuster();
    void survoler(bool survole);
    QPoint placer(const QImage &icone, const Placement &placement, int leve) const;
    int abscisseTexte(int largeurTexte, const QImage &icone) const;

    TZeltoTypeButton m_type = ztb_rapide;
    const StyleBouton *m_style = nullptr; // ztb_image keeps that of the type before it
    QFont m_police, m_policeInactive;
    QString m_caption;
    TZeltoVerticalAlign m_alignement = zva_left;
    bool m_progressionVisible = false;
    int m_progression = 0;
    int m_margeProgression = 3;
    bool m_transparent = false;
    QColor m_fond = Qt::white;
    QImage m_icone, m_iconeInactive, m_iconeSurvolee, m_iconePressee, m_icone2;
    Placement m_placement, m_placement2;
    bool m_sansIcone = false;
    bool m_tailleAuto = false;
    bool m_survole = false;
    bool m_presse = false; // the left button went down here and is still down, wherever the mouse is
    int m_resultat = 0;
    QShortcut *m_echap = nullptr;
};
