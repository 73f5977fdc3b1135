#pragma once

#include "controls/TexteHTML.h"

#include <QWidget>

// A label for the suite's small HTML. Its height follows its width: in a layout, and by itself with SetAutoSize.
// Tab goes from link to link, Enter or the space bar follows one.
class TLabelHTML : public QWidget
{
    Q_OBJECT

public:
    explicit TLabelHTML(QWidget *parent = nullptr);
    explicit TLabelHTML(const QString &html, QWidget *parent = nullptr);

    QString HTMLText() const { return m_html; }
    void SetHTMLText(const QString &html);
    // setFont and these change the whole text; tags inside it go first.
    void SetCouleurTexte(const QColor &couleur);
    void SetCouleurLien(const QColor &couleur);
    void SetInterligne(int pixels);
    // An invalid colour shows what lies behind.
    void SetFond(const QColor &couleur);
    void SetBordure(const QColor &couleur);
    // Room inside the frame.
    void SetMarges(const QMargins &marges);
    // The label gives itself the height of its text whenever width or text change.
    void SetAutoSize(bool automatique);
    // Width and height at once, also before the label is shown.
    void SetLargeur(int largeur);

    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int largeur) const override;
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

    // Where a balloon about the link that was just followed belongs, on the screen.
    QPoint placeBulle() const { return m_placeBulle; }

    // How often a text was read and laid out, for the tests.
    int nombreMisesEnPage() const { return m_misesEnPage; }

signals:
    void OnAnchorClick(const QString &cible);

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void changeEvent(QEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    bool focusNextPrevChild(bool suivant) override;

private:
    void relire();
    void ajuster();
    int largeurTexte(int largeur) const { return largeur - m_marges.left() - m_marges.right(); }
    QString lienSous(const QPoint &point) const
    {
        return m_texte.lien(point - QPoint(m_marges.left(), m_marges.top()));
    }

    QString m_html;
    mutable TexteHTML m_texte;
    QColor m_couleur = Qt::black, m_couleurLien{0x00, 0x66, 0xcc}, m_fond, m_bordure;
    QMargins m_marges;
    bool m_tailleAuto = false;
    QString m_lienPresse;
    int m_lienVise = 0; // by the keyboard
    QPoint m_placeBulle;
    int m_misesEnPage = 0;
};
