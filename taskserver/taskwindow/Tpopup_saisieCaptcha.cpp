/*
 * Queues pictures by id and asks about the first one only. ajouter() adds or replaces an entry,
 * and montrer() puts the first on screen. valider() passes its id and the typed text to the
 * callback and locks the window, until a fresh picture for that id or the removal of the entry
 * moves things on. attenteChangee is sent only when the queue stops being empty or becomes so.
 */
#include "taskserver/taskwindow/Tpopup_saisieCaptcha.h"

#include "charts/couleurs.h"
#include "controls/TZeltoButton.h"
#include "controls/mettreDevant.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesTaches.h"

#include <QLabel>
#include <QLineEdit>
#include <QVBoxLayout>

Tpopup_saisieCaptcha::Tpopup_saisieCaptcha(std::function<void(int id, const QString &texte)> repondre)
    : m_repondre(std::move(repondre)), m_moteur(new QLabel(this)), m_image(new QLabel(this)),
      m_erreur(new QLabel(this)), m_texte(new QLineEdit(this))
{
    setWindowTitle(TexteCaptcha::titre());
    setPalette(QPalette(Qt::white));
    setAutoFillBackground(true);
    setMinimumWidth(380);
    m_moteur->setTextFormat(Qt::PlainText);
    m_moteur->setFont(PoliceArial(13, true));
    m_image->setAlignment(Qt::AlignCenter);
    m_image->setMinimumHeight(60);
    m_texte->setPlaceholderText(TextesTaches::texteCaptcha());
    m_texte->setFont(PoliceArial(15));
    m_erreur->setStyleSheet("color: " + Couleur::Erreur.name());
    m_erreur->setFont(PoliceArial(12));
    auto *bouton = new TZeltoButton(TextesTaches::valider(), ztb_normale, this);
    bouton->SetAutoSize(true);
    connect(bouton, &TZeltoButton::clicked, this, &Tpopup_saisieCaptcha::valider);
    connect(m_texte, &QLineEdit::returnPressed, this, &Tpopup_saisieCaptcha::valider);

    auto *question = new QLabel(TexteCaptcha::consigne().trimmed(), this);
    question->setFont(PoliceArial(12));
    auto *lignes = new QVBoxLayout(this);
    lignes->setContentsMargins(16, 14, 16, 14);
    lignes->setSpacing(10);
    lignes->addWidget(m_moteur);
    lignes->addWidget(question);
    lignes->addWidget(m_image);
    lignes->addWidget(m_texte);
    lignes->addWidget(m_erreur);
    lignes->addWidget(bouton, 0, Qt::AlignRight);
}

void Tpopup_saisieCaptcha::ajouter(const Captcha &captcha)
{
    // Read before the list changes, so that the signal below goes out for the first entry only.
    const bool avant = enAttente();
    const auto connu = std::find_if(m_captchas.begin(), m_captchas.end(),
                                    [&](const Captcha &autre) { return autre.id == captcha.id; });
    // Worked out before append(), which may move the storage and leave the iterator invalid.
    const bool encore = connu != m_captchas.end();
    if (encore)
        *connu = captcha;
    else
        m_captchas.append(captcha);
    if (m_captchas.first().id == captcha.id) { // what is being typed for another one stays
        // montrer() clears the error, so the refusal text has to come after it. An id that comes
        // back counts as a refused answer.
        montrer();
        if (encore)
            m_erreur->setText(TextesTaches::captchaRefuse());
    }
    if (!avant)
        emit attenteChangee(true);
    if (isVisible())
        return;
    setAttribute(Qt::WA_ShowWithoutActivating); // the user may be typing elsewhere
    show();
    // Put back so that a later show() takes the focus as usual.
    setAttribute(Qt::WA_ShowWithoutActivating, false);
}

void Tpopup_saisieCaptcha::retirer(int id)
{
    // Read before the removal, which changes what is first. With 4 and 7 queued, retirer(7) leaves
    // the typing alone, while retirer(4) brings up 7.
    const bool montree = enAttente() && m_captchas.first().id == id;
    if (!m_captchas.removeIf([id](const Captcha &captcha) { return captcha.id == id; }))
        return;
    if (!enAttente()) {
        close();
        emit attenteChangee(false);
    } else if (montree) {
        montrer();
    }
}

void Tpopup_saisieCaptcha::ouvrir()
{
    if (!enAttente())
        return;
    mettreDevant(this);
}

// Needs at least one entry: ajouter() has just put one in, and retirer() checks first.
void Tpopup_saisieCaptcha::montrer()
{
    const Captcha &captcha = m_captchas.first();
    QPixmap image;
    image.loadFromData(captcha.image);
    m_moteur->setText(captcha.moteur);
    m_image->setPixmap(image);
    m_texte->clear();
    m_erreur->clear();
    // Lifts the lock set by valider(). It comes before setFocus(), since a disabled field can't
    // take the focus.
    setEnabled(true);
    m_texte->setFocus();
}

void Tpopup_saisieCaptcha::valider()
{
    const QString texte = m_texte->text().trimmed();
    if (texte.isEmpty()) {
        m_erreur->setText(TexteCaptcha::champVide());
        return;
    }
    // Also disables the field and the button, so a second Enter can't send the answer twice.
    setEnabled(false); // until the engine has answered
    // The entry stays queued after this; retirer() is what takes it out.
    m_repondre(m_captchas.first().id, texte);
}
