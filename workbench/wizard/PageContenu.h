#pragma once

#include "projects/constantes.h"

#include <QWidget>

#include <map>

class QLineEdit;
class TuileAnalyse;

// First page of the wizard: the project's name and its analyses. That of the index is not shown: only "Toutes" ticks
// it.
class PageContenu : public QWidget
{
    Q_OBJECT
public:
    explicit PageContenu(QWidget *parent = nullptr);

    QString nom() const;
    bool Choisie(Genre genre) const;
    void Choisir(const QList<Genre> &genres); // and no other

    QLineEdit *ed_etp1_nomProjet;

signals:
    void nomModifie();
    void choixModifie();

protected:
    void resizeEvent(QResizeEvent *) override;

private:
    QWidget *m_entete, *m_liens;
    std::map<Genre, TuileAnalyse *> m_tuiles;
};
