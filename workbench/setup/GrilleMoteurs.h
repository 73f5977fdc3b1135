#pragma once

#include "querystores/TdatasetOR.h"

#include <QSet>
#include <QWidget>

class Grille;
class QLabel;
class TGestionnaireTableau;

// One of two lists of engines beside each other: the library, whose engines are added to the analysis, or the
// selection, whose engines are removed. They move by a click on their arrow, a double click, or a drag; a mark on
// several rows (with Ctrl) lets them move together.
class GrilleMoteurs : public QWidget
{
    Q_OBJECT
public:
    enum Genre { Bibliotheque, Selection };
    GrilleMoteurs(Genre genre, const QString &texteVide, QWidget *parent = nullptr);
    // Rows dragged from there are taken.
    void setAutre(GrilleMoteurs *autre) { m_autre = autre; }

    void Remplir(const QList<TOutilDispo> &moteurs);
    void remonter(); // a filter has chosen others
    void prendreTouches();
    int nombre() const { return int(m_moteurs.size()); }
    // As far as the search shows them.
    QList<int> tous() const;
    QList<int> marques() const;

signals:
    void passer(const QList<int> &ids);    // to the other list
    void reprendre(const QList<int> &ids); // from the other list, where they were dragged from

protected:
    void resizeEvent(QResizeEvent *) override;
    void dragEnterEvent(QDragEnterEvent *event) override;
    void dropEvent(QDropEvent *event) override;

private:
    int id(int ligne) const;
    void relacher(int ligne, Qt::KeyboardModifiers touches);
    void marquer(const QSet<int> &ids);
    QList<int> glisses() const;

    GrilleMoteurs *m_autre = nullptr;
    Grille *m_grille;
    TGestionnaireTableau *m_tableau;
    QLabel *lb_vide;
    QSet<int> m_marques;
    QList<TOutilDispo> m_moteurs; // by row
};
