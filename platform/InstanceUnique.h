#pragma once

#include <QLocalServer>
#include <QTimer>

// Keeps a program to one running copy for each KORVEL_HOME. The kernel lets go of the place however the program ends.
class InstanceUnique : public QObject
{
    Q_OBJECT
public:
    // `titre` tells editions of one program apart.
    InstanceUnique(const QString &programme, const QString &titre, QObject *parent = nullptr);
    ~InstanceUnique() override;

    // False while another copy runs.
    bool prendre();
    // Takes the place as soon as the other copy ends.
    void prendreEnsuite();
    // Title of the running copy, which comes to the front when it is the same title; empty when it doesn't answer.
    QString appeler() const;

signals:
    void appelee(); // another start asks this one to show itself

private:
    void ecouter();
    void repondre();

    const QString m_titre, m_chemin;
    int m_fichier = -1;
    QLocalServer m_serveur;
    QTimer m_essai;
};
