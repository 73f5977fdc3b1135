#pragma once

#include <QWidget>

class QBoxLayout;
class QTextCursor;
class QTextEdit;
class QToolButton;

// The editor of a block's formatted text: bold, italics, underlining, bullets and links.
class TZeltoSimpleWysiwyg : public QWidget
{
    Q_OBJECT
public:
    TZeltoSimpleWysiwyg();

    // As RTF. A text that wasn't edited comes back as it was given.
    void SetTexte(const QString &rtf);
    QString GetTexte() const;

    QTextEdit *const editeur;
    QToolButton *BTBOLD, *BTITAL, *BTUNDE, *BTLIST, *BTLADD, *BTLMOD, *BTLSUP;

private:
    QToolButton *ajouterBouton(QBoxLayout *barre, const char *image, const QString &aide,
                               const std::function<void(bool enfonce)> &action);
    void mettrePuces(bool puces);
    void AjouterLien();
    void ModifierLien();
    void EnleverLien();
    bool demander(const QString &question, QString &reponse);
    bool demanderCible(QString &cible);
    void MettreAJourBoutons();

    QString m_rtf;
};
