#pragma once

#include <QWidget>

class QAbstractButton;
class TLabelHTML;

// The yellow help banner over a screen: an HTML text with a close button. It gives itself the height of its text and
// says so, for the screen to move what stands below.
class TZeltoBandeauMessage : public QWidget
{
    Q_OBJECT

public:
    explicit TZeltoBandeauMessage(QWidget *parent = nullptr);

    QString Text() const;
    void SetText(const QString &html);
    // The height that the last layout gave.
    int HauteurCalculee() const { return m_hauteur; }
    void SetLargeur(int largeur);
    void Redimensionner();

    // Hides or shows the banner without a signal.
    void Setmasquer(bool masquer);
    bool masquer() const { return m_masque; }

    void SetPaddingLeft(int marge);
    void SetPaddingRight(int marge);
    int PaddingRight() const { return m_droite; }
    void SetPaddingTop(int marge);
    void SetFontBase(const QFont &police);

signals:
    void onMasquer(); // the user closed it
    void onChangeHauteur();
    void onAnchorClick(const QString &cible);

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    TLabelHTML *m_texte;
    QAbstractButton *m_fermer;
    int m_gauche = 10, m_droite = 24, m_haut = 10;
    int m_hauteur = 0;
    bool m_masque = false;
    bool m_enCours = false;
};
