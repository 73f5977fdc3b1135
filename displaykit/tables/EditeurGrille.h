#pragma once

#include <QObject>
#include <QPointer>

class Grille;
class QWidget;

// The control that lies over a cell while the user edits it. Return and a click elsewhere keep the text, Tab goes on
// to the next row, Escape brings the former text back.
class EditeurGrille : public QObject
{
    Q_OBJECT
public:
    explicit EditeurGrille(Grille &grille);

    void ouvrir(int colonne, int ligne);
    void fermer(bool garder);

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    QWidget *creer(const QString &texte);
    QString valeur() const;
    void saisir(const QString &texte);

    Grille &m_grille;
    QPointer<QWidget> m_controle;
    QString m_avant;
    int m_colonne = -1;
    int m_ligne = -1;
};
