#pragma once

#include <QWidget>

#include <functional>

class QLabel;
class QLineEdit;

// Asks for the text of a picture that a search engine shows before it goes on. The task server has no main window: this
// one stands alone and holds nothing up.
class Tpopup_saisieCaptcha : public QWidget
{
    Q_OBJECT
public:
    struct Captcha
    {
        int id;
        QString moteur;
        QByteArray image;
    };
    explicit Tpopup_saisieCaptcha(std::function<void(int id, const QString &texte)> repondre);

    // A new picture for an id takes the place of the former.
    void ajouter(const Captcha &captcha);
    void retirer(int id);
    bool enAttente() const { return !m_captchas.isEmpty(); }
    // Shows the first one, if there is any.
    void ouvrir();

signals:
    void attenteChangee(bool enAttente);

private:
    void montrer();
    void valider();

    const std::function<void(int, const QString &)> m_repondre;
    QList<Captcha> m_captchas;
    QLabel *m_moteur, *m_image, *m_erreur;
    QLineEdit *m_texte;
};
