#pragma once

#include "runtime/link/Lien.h"
#include "runtime/link/codesLien.h"

#include <QQueue>

// The module's end of the link to the workbench. The link is the module's life: when it closes, the program ends.
class TFormSlave : public QObject
{
    Q_OBJECT
public:
    // `jeton`: what the workbench gave the program to start with. Throws when it can't be read.
    explicit TFormSlave(const QString &jeton, quint16 port, QObject *parent = nullptr);

    // Says hello with the window that the workbench is to show.
    void Connecter(WId fenetre);

    // False once the workbench is gone.
    bool SENDMSG(MsgHote::Code code, const QString &texte = {});
    // `suite` gets the answer: the workbench grants every request. False when the link closes first.
    void DemanderAccord(int genre, int id1, int id2, const std::function<void(bool)> &suite);
    void SignalerModification(int genre, int id1, int id2);
    void SignalerModelesExport(bool styles);

    // Each message but the answers.
    std::function<void(int code, const QString &texte)> traiter;

signals:
    void ferme();

private:
    void fermer();

    const quint16 m_port;
    QString m_identite, m_phrase;
    QPointer<Lien> m_lien;
    QQueue<std::function<void(bool)>> m_demandes; // the answers come in their order
};
