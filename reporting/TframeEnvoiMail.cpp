#include "reporting/TframeEnvoiMail.h"

#include "charts/couleurs.h"
#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/JournalDialogue.h"
#include "displaykit/suspendre.h"
#include "projects/TGestionMail.h"
#include "resources/texts/VariableTextEnvoisMails.h"
#include "resources/texts/screens/TextesMailRapport.h"

#include <QFileInfo>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>

TframeEnvoiMail::TframeEnvoiMail(std::shared_ptr<SourceRequetes> base)
    : Ed_a(new QLineEdit), Ed_cc(new QLineEdit), Ed_sujet(new QLineEdit), Mem_Message(new QPlainTextEdit),
      lb_fichierjoint(new QLabel), label_retour(new QLabel),
      bt_envoyer(new TZeltoButton(TextesMailRapport::envoyer(), ztb_normale)),
      bt_fermer(new TZeltoButton(TextesMailRapport::fermer(), ztb_normale)), MemResultat(new JournalDialogue),
      m_base(std::move(base))
{
    StylerPanneau(this, FondBlanc);
    setFont(PoliceArial(12));
    for (QLineEdit *adresses : {Ed_a, Ed_cc})
        adresses->setPlaceholderText(TextesMailRapport::plusieurs());
    Mem_Message->setTabChangesFocus(true);
    for (QLabel *label : {lb_fichierjoint, label_retour}) {
        label->setTextFormat(Qt::PlainText);
        label->setWordWrap(true);
    }
    label_retour->setTextInteractionFlags(Qt::TextSelectableByMouse);
    label_retour->setAlignment(Qt::AlignCenter);
    label_retour->setFixedHeight(80);
    MemResultat->setFixedHeight(80);

    auto *champs = new QFormLayout;
    champs->setLabelAlignment(Qt::AlignRight);
    champs->addRow(TextesMailRapport::a(), Ed_a);
    champs->addRow(TextesMailRapport::cc(), Ed_cc);
    champs->addRow(TextesMailRapport::sujet(), Ed_sujet);
    champs->addRow(TextesMailRapport::message(), Mem_Message);
    champs->addRow(TextesMailRapport::fichier(), lb_fichierjoint);
    auto *boutons = new QHBoxLayout;
    boutons->setSpacing(10);
    boutons->addStretch();
    for (TZeltoButton *bouton : {bt_envoyer, bt_fermer}) {
        bouton->SetAutoSize(true);
        boutons->addWidget(bouton);
    }
    boutons->addStretch();
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(15, 15, 15, 10);
    page->addLayout(champs, 1);
    page->addWidget(label_retour);
    page->addLayout(boutons);
    page->addWidget(MemResultat);
    connect(bt_envoyer, &TZeltoButton::clicked, this, &TframeEnvoiMail::envoyer_le_mail);
}

void TframeEnvoiMail::Preparer(const QString &fichier, const QString &a, const QString &sujet, const QString &cc)
{
    interrompre();
    m_fichier = fichier;
    lb_fichierjoint->setText(QFileInfo(fichier).fileName());
    Ed_a->setText(a);
    Ed_sujet->setText(sujet);
    Ed_cc->setText(cc);
}

void TframeEnvoiMail::interrompre()
{
    m_envoi.couper();
    MemResultat->commencer();
    montrerEtat({}, Couleur::Texte);
}

bool TframeEnvoiMail::aEnvoyer() const
{
    return m_envoi.enCours() || Mem_Message->document()->isModified();
}

void TframeEnvoiMail::montrerEtat(const QString &texte, const QColor &couleur)
{
    QPalette couleurs = label_retour->palette();
    couleurs.setColor(QPalette::WindowText, couleur);
    label_retour->setPalette(couleurs);
    label_retour->setText(texte);
    garderTouches(this, bt_envoyer, [this] { bt_envoyer->setEnabled(!m_envoi.enCours()); });
}

void TframeEnvoiMail::envoyer_le_mail()
{
    Mail mail;
    mail.a = Ed_a->text().trimmed();
    mail.cc = Ed_cc->text();
    mail.objet = Ed_sujet->text().trimmed();
    mail.texte = Mem_Message->toPlainText();
    mail.fichier = m_fichier;
    if (mail.a.isEmpty() || mail.objet.isEmpty())
        return montrerEtat(mail.a.isEmpty() ? texteMails::destinataireAbsent() : texteMails::objetAbsent(),
                           Couleur::Erreur);

    m_envoi.lancer<ReponseMail>(
        [mail, base = m_base, journal = MemResultat->commencer()]() mutable {
            TGestionMail compte;
            compte.Charger(*base);
            mail.de = compte.expediteur;
            return ClientSMTP(compte.compte(), journal).envoyer(mail);
        },
        [this](const ReponseMail &reponse) {
            Mem_Message->document()->setModified(!reponse.reussie());
            montrerEtat(reponse.etat(), reponse.reussie() ? Couleur::Succes : Couleur::Erreur);
            if (!reponse.acceptes.isEmpty() && window()->focusWidget() == bt_envoyer) // Enter would send it again
                (reponse.reussie() ? static_cast<QWidget *>(bt_fermer) : this)->setFocus();
        },
        [this](const QString &erreur) { montrerEtat(erreur, Couleur::Erreur); });
    montrerEtat(texteMails::envoiEnCours(), Couleur::Texte);
}
