#pragma once

#include "projects/TInfoEnvoisAutomatiqueMail.h"

#include <QWidget>

class QLineEdit;
class QPlainTextEdit;

// The letter that brings a report: receivers, subject and text.
class PanneauMail : public QWidget
{
    Q_OBJECT
public:
    explicit PanneauMail(QWidget *parent = nullptr);

    void Afficher(const TInfoEnvoisAutomatiqueMail &envoi);
    void Lire(TInfoEnvoisAutomatiqueMail &envoi) const;
    // What is missing, as a message; empty when nothing is.
    QString Verifier() const;

protected:
    void paintEvent(QPaintEvent *) override;

private:
    QPlainTextEdit *re_mail_Message;
    QLineEdit *ed_mail_a, *ed_mail_cci, *ed_mail_Objet;
    QString m_de; // kept, but not shown
};
