#pragma once

#include "projects/constantes.h"

#include <QSet>
#include <QWidget>

#include <map>

class LibelleLien;
class TZeltoButton;

// The head of the summary: the project's name over its analyses, each with its options.
class BandeauResume : public QWidget
{
    Q_OBJECT
public:
    explicit BandeauResume(QWidget *parent = nullptr);

    // `credits` are those of the analyses that use credits.
    void Montrer(const QString &nom, const QSet<Genre> &analyses, const QSet<Genre> &credits);

signals:
    void modifierNom();
    void options(Genre genre);

protected:
    void paintEvent(QPaintEvent *) override;
    void resizeEvent(QResizeEvent *) override;

private:
    QRect colonne(int place) const;
    void disposer();

    LibelleLien *lb_modifier;
    std::map<Genre, TZeltoButton *> m_options;
    QString m_nom;
    QSet<Genre> m_analyses, m_credits;
};
