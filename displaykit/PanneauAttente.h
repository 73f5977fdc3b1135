#pragma once

#include <QTimer>
#include <QWidget>

// Stands where a view isn't ready yet: a turning circle and a text, or the error that keeps the view away.
class PanneauAttente : public QWidget
{
    Q_OBJECT
public:
    explicit PanneauAttente(const QString &attente, QWidget *parent = nullptr);

    // Empty: still at work. The text is HTML: escape what comes from outside.
    void setErreur(const QString &html);
    QString texte() const { return m_erreur.isEmpty() ? m_attente : m_erreur; }

protected:
    void paintEvent(QPaintEvent *) override;
    void showEvent(QShowEvent *) override;
    void hideEvent(QHideEvent *) override;

private:
    void animer();

    const QString m_attente;
    QString m_erreur;
    QTimer m_animation;
    int m_pas = 0;
};
