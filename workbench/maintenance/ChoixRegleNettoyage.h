#pragma once

#include <QButtonGroup>
#include <QWidget>

class QAbstractButton;

// A box or a round mark with an HTML label; a click on the label is one on the button.
QWidget *avecLibelle(QAbstractButton *bouton, const QString &html);

// The four rules of a clean-up, by their numbers; at first the first one.
class ChoixRegleNettoyage : public QWidget
{
public:
    explicit ChoixRegleNettoyage(bool automatique);
    QString texte() const; // of the chosen one, without markup

    QButtonGroup regles;
};
