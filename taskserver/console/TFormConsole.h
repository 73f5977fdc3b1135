#pragma once

#include "taskserver/console/ContexteConsole.h"

#include <QMutex>
#include <QTimer>
#include <QWidget>

class QLineEdit;
class QPlainTextEdit;

// The console's window: an input line with its history, and the output. One command runs at a time, on a thread; Ctrl+C
// stops it.
class TFormConsole : public QWidget
{
    Q_OBJECT
public:
    // `services` is asked before each command.
    explicit TFormConsole(std::function<ServicesConsole()> services);
    ~TFormConsole() override; // stops the command that runs

    void montrer();
    bool occupee() const { return bool(m_fil); }

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    void lancer();
    void interrompre();
    void rappeler(int position);
    void Afficher(QString texte, bool remplacerDerniere); // from any thread; shown by the next peindre()
    void peindre();

    const std::function<ServicesConsole()> m_services;
    QPlainTextEdit *MemoConsoleOutput;
    QLineEdit *edConsoleInput;
    QStringList m_historique;
    int m_position = -1;
    std::shared_ptr<TGestionZeltoConnction> m_base; // of the command that runs
    std::unique_ptr<QThread> m_fil;
    QTimer m_peinture;

    QMutex m_verrou;
    QStringList m_aPeindre;
    bool m_effacerDerniere = false; // of those that are shown
};
