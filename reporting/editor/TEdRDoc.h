#pragma once

#include "UExport/models/TGestionExportation.h"

#include <QScrollArea>
#include <QTimer>

class QVBoxLayout;
class TEdRBloc;

// The blocks of a model, one below the other. One at a time is edited; they are dragged into order by their handles.
// Blocks of data that the editor doesn't offer are hidden, and keep their place among the others.
class TEdRDoc : public QScrollArea
{
    Q_OBJECT
public:
    explicit TEdRDoc(const QList<TValeurUnBloc> &valeurs);

    const QList<TEdRBloc *> &blocs() const { return m_blocs; }
    // With what is being typed.
    QList<TValeurUnBloc> valeurs() const;

    // After the block that is being edited, else at the end. A text is opened for typing.
    TEdRBloc *inserer(TEdRTypeBloc type, const QString &valeur);
    void Supprimer(TEdRBloc *bloc);
    // Before that other block; without one to the end.
    void Deplacer(TEdRBloc *bloc, TEdRBloc *suivant);

    const TGestionExportation catalogue;

signals:
    void popupDemande(TEdRBloc *bloc);

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    TEdRBloc *AjouterBloc(const TValeurUnBloc &valeur, int position);
    void TerminerAutres(const TEdRBloc *bloc);
    void montrer(TEdRBloc *bloc);
    TEdRBloc *blocSousSouris() const;
    bool sourisDedans() const;
    void suivreSouris();

    QList<TEdRBloc *> m_blocs; // as in the layout
    QVBoxLayout *m_colonne;
    QWidget *m_repere; // where a dragged block will land
    QPoint m_souris;   // in the viewport, during a drag
    QTimer m_glissement;
};
