#include "workbench/setup/PanneauMail.h"

#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTextEnvoisMails.h"
#include "resources/texts/screens/TextesCadres.h"
#include "runtime/web/Mail.h"
#include "workbench/setup/adressesMail.h"
#include "workbench/setup/elements.h"

#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPainter>
#include <QPlainTextEdit>

PanneauMail::PanneauMail(QWidget *parent)
    : QWidget(parent), re_mail_Message(creerMemo(this)), ed_mail_a(new QLineEdit(this)),
      ed_mail_cci(new QLineEdit(this)), ed_mail_Objet(new QLineEdit(this))
{
    re_mail_Message->setLineWrapMode(QPlainTextEdit::WidgetWidth);
    auto *message = new QVBoxLayout;
    message->setSpacing(6);
    message->addWidget(creerLabel(TextesCadres::lb_mail_Message(), this));
    message->addWidget(re_mail_Message, 1);

    // The stamp stands in the upper right corner, beside the first rows.
    const auto largeur = [](int ligne) { return ligne < 2 ? 1 : 2; };
    auto *adresses = new QGridLayout;
    adresses->setVerticalSpacing(4);
    adresses->setColumnMinimumWidth(2, FormG().getLargeurImage(ii_interface_cadre_mail_timbre) - 12);
    const auto champ = [&](int ligne, const QString &nom, QLineEdit *champ) {
        champ->setFont(PoliceArial(13));
        QLabel *label = creerLabel(nom, this);
        label->setBuddy(champ);
        adresses->addWidget(label, ligne, 0, Qt::AlignRight);
        adresses->addWidget(champ, ligne, 1, 1, largeur(ligne));
    };
    const auto aide = [&](int ligne) {
        QLabel *label = creerIndication(TextesCadres::plusieursDestinataires(), this);
        label->setWordWrap(true);
        adresses->addWidget(label, ligne, 1, 1, largeur(ligne));
    };
    champ(0, TextesCadres::lb_mail_a(), ed_mail_a);
    aide(1);
    champ(2, TextesCadres::lb_mail_cci(), ed_mail_cci);
    aide(3);
    champ(4, TextesCadres::lb_mail_Objet(), ed_mail_Objet);
    adresses->setRowStretch(5, 1);
    adresses->setColumnStretch(1, 1);

    auto *page = new QHBoxLayout(this);
    page->setContentsMargins(20, 12, 20, 15);
    page->setSpacing(20);
    page->addLayout(message, 1);
    page->addWidget(creerTraitVertical(this));
    page->addLayout(adresses, 1);
}

void PanneauMail::Afficher(const TInfoEnvoisAutomatiqueMail &envoi)
{
    ed_mail_a->setText(envoi.mailA);
    ed_mail_cci->setText(envoi.mailCci);
    ed_mail_Objet->setText(envoi.mailObjet);
    re_mail_Message->setPlainText(envoi.mailMessage);
    m_de = envoi.mailDe;
}

void PanneauMail::Lire(TInfoEnvoisAutomatiqueMail &envoi) const
{
    envoi.mailA = ed_mail_a->text();
    envoi.mailCci = ed_mail_cci->text();
    envoi.mailDe = m_de;
    envoi.mailObjet = ed_mail_Objet->text();
    envoi.mailMessage = re_mail_Message->toPlainText();
}

QString PanneauMail::Verifier() const
{
    return lireAdresses(ed_mail_a->text()).isEmpty() ? texteMails::destinataireAbsent()
           : ed_mail_Objet->text().isEmpty()         ? texteMails::objetAbsent()
                                                     : refusAdressesMail(ed_mail_a->text() + ';' + ed_mail_cci->text());
}

void PanneauMail::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    FormG().dessinerCadre(ii_interface_cadre_mail_HG, ii_interface_cadre_mail_HC, ii_interface_cadre_mail_HD,
                          ii_interface_cadre_mail_G, ii_NULL, ii_interface_cadre_mail_D, ii_interface_cadre_mail_BG,
                          ii_interface_cadre_mail_BC, ii_interface_cadre_mail_BD, toile, rect());
    FormG().dessinerImage(ii_interface_cadre_mail_timbre, toile,
                          width() - 4 - FormG().getLargeurImage(ii_interface_cadre_mail_timbre), 4);
}
