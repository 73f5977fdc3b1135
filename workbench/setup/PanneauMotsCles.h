#pragma once

#include "projects/TGestionnaireMotCleAnalyse.h"

#include <QTimer>
#include <QWidget>

class QLabel;
class QPlainTextEdit;
class TZeltoHint;

// The keywords of an analysis, one a line with or without a weight, and how many they are.
class PanneauMotsCles : public QWidget
{
    Q_OBJECT
public:
    explicit PanneauMotsCles(QWidget *parent = nullptr);

    void SetMotsCles(const QStringList &lignes);
    // Without blank lines and repetitions, also in the box.
    QList<TMotCleAnalyse> LireMotsCles();
    bool ContientMotCle() const;
    int NbMotsCles() const { return m_nombre; }

    // The block that offers more suggestions.
    void montrerSuggestions(bool montrer);
    void prendreFocus();

signals:
    void modifie(); // at every change of the text
    void compte();  // the number is up to date again
    void ouvrirSuggestions();
    void ouvrirOffre();

private:
    void compterBientot();
    void CompterMotsCles();

    QPlainTextEdit *re_mc;
    QLabel *lb_nbMC;
    QWidget *pn_blocWebtoolsMC;
    QTimer TimerCalculNbMC;
    int m_nombre = 0;
    int m_lignes = 1; // at the last count
};
