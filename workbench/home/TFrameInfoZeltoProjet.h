#pragma once

#include <QWidget>

class BoutonImage;
class QLabel;
class TLabelHTML;

// The maker's latest news, until the user closes it.
class TFrameInfoZeltoProjet : public QWidget
{
    Q_OBJECT
public:
    explicit TFrameInfoZeltoProjet(QWidget *parent);

    void Afficher(const QString &html);
    void SetLargeur(int largeur);

signals:
    void SurFermeture();

protected:
    void resizeEvent(QResizeEvent *) override;
    void paintEvent(QPaintEvent *) override;

private:
    TLabelHTML *lb_ListePagesAlert;
    QLabel *LabelTitre;
    BoutonImage *img_fermer;
};

// The news come from outside: only b, i, br, font and a stay of their markup.
QString nettoyerNouvelles(const QString &html);
