#pragma once

#include <QPointer>
#include <QWidget>

#include <memory>

class MoteurNavigateur;
class QLabel;

// Shows a local HTML file. The browser is a plugin that the first page loads; without it a sentence stands in the
// page's place. A clicked link opens in the user's own browser.
class Navigateur : public QWidget
{
    Q_OBJECT
public:
    explicit Navigateur(QWidget *parent = nullptr);
    ~Navigateur() override;

    void afficherFichier(const QString &chemin);
    // Plain text in place of the page, until the next one.
    void afficherMessage(const QString &texte);

    QString fichier() const { return m_fichier; }
    QString message() const;

protected:
    void resizeEvent(QResizeEvent *) override;
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    bool demarrer();
    bool recouvert() const;
    void montrerPage();
    void placer();

    QLabel *const m_message;
    std::unique_ptr<MoteurNavigateur> m_moteur;
    QWidget *m_conteneur = nullptr;
    QString m_fichier;
};
