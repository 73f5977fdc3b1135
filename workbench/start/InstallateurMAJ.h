#pragma once

#include "platform/installation/Installation.h"
#include "workbench/start/MajEnAttente.h"

#include <QProcess>
#include <QTemporaryDir>

class TFrameUpdate;

// Downloads the installers of a list and runs the first, while the frame shows how far that is.
class InstallateurMAJ : public QObject
{
    Q_OBJECT
public:
    explicit InstallateurMAJ(TFrameUpdate &cadre);
    ~InstallateurMAJ() override;

    // One of the signals follows. The task server must have ended, and the list hold something to download.
    void lancer(const QList<MajEnAttente> &maj, const Installation &installation);
    // The installer runs: the program has to stay, or nobody would hear how it ends.
    bool installe() const { return m_installeur.state() != QProcess::NotRunning; }

signals:
    void reussi();
    void echecTelechargement(const QString &cause); // nothing was started
    void echec(const QString &message);

private:
    QString fichier(int numero) const;
    void telecharger(int numero);
    void installer();
    void conclure();

    TFrameUpdate &m_cadre;
    QList<MajEnAttente> m_maj;
    Installation m_installation;
    std::optional<QTemporaryDir> m_temporaire;
    QProcess m_installeur;
};
