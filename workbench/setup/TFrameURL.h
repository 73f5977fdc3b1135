#pragma once

#include "querystores/TdatasetOR.h"

#include <QWidget>

class QCheckBox;
class QLabel;
class QLineEdit;
class QPlainTextEdit;

// The sites that an analysis looks at: the project's own, and others, one a line.
class TFrameURL : public QWidget
{
    Q_OBJECT
public:
    explicit TFrameURL(QWidget *parent = nullptr);

    // Shows the sites of an analysis; without any, the project's own (empty: it has none) is chosen.
    void Initialiser(const TdatasetOR &contenu, const QString &sitePrincipal);
    // Writes the sites shown into the analysis; they have no ids yet.
    void Enregistrer(TdatasetOR &contenu) const;

    enum Verdict { Correct = 0, AucunSite = 2, AdresseInvalide = 4 };
    // Puts the addresses in order when all are right; else the text stays and `ligne` is the first wrong one.
    Verdict VerifierURLs(QString &ligne);

    QString sitePrincipal() const;
    // How many other addresses the user typed.
    int nombreSaisies() const;
    // Suggested sites take the place of what was typed.
    void proposerSites(const QStringList &sites);
    void prendreFocus();

signals:
    void modifie(); // the other sites changed

private:
    bool avecPrincipal() const;

    QLabel *lb_url, *lb_sujet;
    QCheckBox *cb_urlPrincipale;
    QLineEdit *ed_urlPrincipale;
    QPlainTextEdit *MemoUrl;
};
