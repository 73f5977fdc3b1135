#pragma once

#include "reporting/ContexteExport.h"

#include <QTimer>
#include <QWidget>

class ApercuHTML;
class ApercuPDF;
class ListeFeuilles;
class QPlainTextEdit;
class QTabWidget;
class TZeltoButton;

// The editor of the style sheets: the text of one, beside a sample report that follows the typing.
class TFrameGestionCSS : public QWidget
{
    Q_OBJECT
public:
    explicit TFrameGestionCSS(const ContexteExport &contexte);

    // With leave for that sheet, which is now this frame's to give back. `suite` follows once its text is shown.
    void ouvrir(int id, std::function<void()> suite = {});
    void rendreAccord();
    // Asks for a name, and goes on with a copy of the text as it is typed.
    void dupliquer();
    // Whether what was typed isn't stored yet.
    bool modifie() const;

    ListeFeuilles *const cb_choix_css2;
    QPlainTextEdit *const Memo_editeurCSS;
    QTabWidget *const pn_previsu;
    ApercuHTML *const WebBrowser;
    ApercuPDF *const pn_PdfBrowser;
    TZeltoButton *const bt_dupliquer2, *const bt_renommer2, *const bt_enregistrer, *const bt_annuler;

signals:
    void ferme(); // saved or not

private:
    void disposer();
    void Charger(int id, std::function<void()> suite = {});
    void rafraichir();
    bool demanderNom(const QString &question, QString &nom);
    void renommer();
    // False: the user stays with what he has typed.
    bool confirmerAbandon();
    // A text that somebody else has stored meanwhile is replaced only on demand.
    void enregistrer(bool remplacer);

    const ContexteExport &m_contexte;
    int m_id = -1;     // of the sheet whose text is shown
    QString m_lu;      // that text as it was stored
    int m_accord = -1; // and of the one that leave was given for
    QTimer m_frappe;
};
