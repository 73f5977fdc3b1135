#pragma once

#include <QTimer>
#include <QWidget>

class BlocConcurrents;
class QLineEdit;
class QPlainTextEdit;

// Second page of the wizard: the project's own site, and others to follow.
class PageSites : public QWidget
{
    Q_OBJECT
public:
    explicit PageSites(QWidget *parent = nullptr);

    // The other sites, where an analysis follows them; suggestions only where the web tools give any.
    void Montrer(bool autresSites, bool suggestions);

    QString sitePrincipal() const;
    // Without blank lines and those that nobody filled in; none while their field is hidden.
    QStringList autresSites() const;
    // A wrong address as it was typed, and its field; none when all are right.
    struct Faute
    {
        QWidget *champ = nullptr;
        QString adresse;
    };
    Faute VerifierURLs() const;
    // Writes the addresses in the form in which they are stored, each once.
    void NormaliserURLs();
    void proposerSites(const QStringList &sites);

    QLineEdit *ed_etp2_urlprincipale;
    QPlainTextEdit *re_etp2_autresurl;
    BlocConcurrents *pn_etp2_blocWebtoolsCONC;

signals:
    void siteModifie();

private:
    QWidget *m_autres;
};
