#include "workbench/options/Tframe_compteFTP.h"

#include "controls/BoutonImage.h"
#include "controls/TZeltoComboBox.h"
#include "controls/TZeltoHint.h"
#include "displaykit/JournalDialogue.h"
#include "pictures/TFormG.h"
#include "projects/ParametresFTP.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesOptions.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "workbench/Atelier.h"
#include "workbench/options/champs.h"
#include "workbench/setup/adressesMail.h"
#include "workbench/setup/elements.h"

#include <QRadioButton>

enum Protocole { FTP, TLS };
static constexpr int LARGEUR = 250;

Tframe_compteFTP::Tframe_compteFTP(Atelier &atelier)
    : PageAvecEssai(atelier, TextesFTP::aide()), ed_serveur(creerChamp(LARGEUR)), ed_identifiant(creerChamp(LARGEUR)),
      ed_mdp(creerMotDePasse(LARGEUR)), ed_chemin(creerChamp(LARGEUR)), ed_mail(creerChamp(LARGEUR)),
      cb_protocole(new TZeltoComboBox), ed_port(creerPort()), cb_passif(new QCheckBox(TextesFTP::passif())),
      rb_chemin_1(new QRadioButton(TextesFTP::dossierInitial())),
      rb_chemin_2(new QRadioButton(TextesFTP::arborescence())), lb_log(creerLabel(TextesFTP::log(), nullptr))
{
    DisplayMemo = new JournalDialogue;
    cb_protocole->AjouterItem(TexteCompteFTP::ftp(), FTP);
    cb_protocole->AjouterItem(TexteCompteFTP::tls(), TLS);
    cb_protocole->setFixedWidth(100);
    auto *bulle = new TZeltoHint(this);
    const auto aide = [=, this](const QString &texte) {
        return creerBoutonImage(ii_icone_aide, {}, nullptr,
                                [=, this] { AfficherAidePoint(this, bulle, QCursor::pos() + QPoint(0, 20), texte); });
    };

    auto *rangement = new QWidget;
    auto *choix = new QGridLayout(rangement);
    choix->setContentsMargins(0, 0, 0, 0);
    choix->setVerticalSpacing(2);
    choix->addWidget(rb_chemin_1, 0, 0, 1, 2);
    choix->addWidget(rb_chemin_2, 1, 0);
    choix->addWidget(aide(TexteCompteFTP::aideChemin()), 1, 1, Qt::AlignLeft);
    choix->setColumnStretch(1, 1);
    QGridLayout *grille = creerGrille();
    ajouterLigne(grille, TextesFTP::serveur(), ed_serveur);
    ajouterLigne(grille, TextesFTP::protocole(),
                 rangee({cb_protocole, creerLabel(TextesFTP::port(), nullptr), ed_port, cb_passif}));
    ajouterLigne(grille, TextesFTP::identifiant(), ed_identifiant);
    ajouterLigne(grille, TextesFTP::motDePasse(), ed_mdp);
    ajouterLigne(grille, TextesFTP::chemin(), ed_chemin);
    ajouterLigne(grille, {}, rangement);
    ajouterLigne(grille, TextesFTP::mail(), rangee({ed_mail, aide(TexteCompteFTP::aideMail())}));
    auto *champs = new QVBoxLayout;
    champs->addWidget(creerTitre(TextesFTP::titre()));
    champs->addLayout(grille);
    disposer(champs, lb_log, bt_TestConnexion);
    montrerJournal({});
    bt_valider->show();
    bt_valider->setEnabled(false);

    for (QLineEdit *champ : {ed_serveur, ed_identifiant, ed_mdp, ed_chemin, ed_mail})
        connect(champ, &QLineEdit::textChanged, this, &Tframe_compteFTP::editeChange);
    connect(ed_port, &QSpinBox::valueChanged, this, &Tframe_compteFTP::editeChange);
    connect(rb_chemin_2, &QRadioButton::toggled, this, &Tframe_compteFTP::editeChange);
    connect(cb_passif, &QCheckBox::clicked, this, [this](bool passif) {
        m_passif = passif;
        editeChange();
    });
    connect(cb_protocole, &TZeltoComboBox::OnSelectionChange, this, [this] {
        montrerPassif();
        editeChange();
    });
}

void Tframe_compteFTP::Charger()
{
    using Comptes = std::pair<TGestionMail, ParametresFTP>;
    charger<Comptes>(
        [base = atelier.base] {
            Comptes comptes;
            comptes.first.Charger(*base);
            comptes.second.Charger(*base);
            return comptes;
        },
        [this](const Comptes &comptes) {
            compteSMTP = comptes.first;
            const ParametresFTP &ftp = comptes.second;
            ed_serveur->setText(ftp.compte.serveur);
            cb_protocole->SetValeur(ftp.compte.tls ? TLS : FTP);
            ed_port->setValue(ftp.compte.port);
            m_passif = ftp.compte.passif;
            montrerPassif();
            ed_identifiant->setText(ftp.compte.identifiant);
            ed_mdp->setText(ftp.compte.motDePasse);
            ed_chemin->setText(ftp.compte.chemin);
            (ftp.arborescence ? rb_chemin_2 : rb_chemin_1)->setChecked(true);
            ed_mail->setText(ftp.mailAlerte);
            bt_valider->setEnabled(false);
            m_saisie = false;
        });
}

ParametresFTP Tframe_compteFTP::saisie() const
{
    ParametresFTP ftp;
    ftp.compte.serveur = ed_serveur->text().trimmed();
    ftp.compte.port = ed_port->value();
    ftp.compte.tls = cb_protocole->GetValeur() == TLS;
    ftp.compte.passif = m_passif;
    ftp.compte.identifiant = ed_identifiant->text().trimmed();
    ftp.compte.motDePasse = ed_mdp->text();
    ftp.compte.chemin = ed_chemin->text().trimmed();
    ftp.arborescence = rb_chemin_2->isChecked();
    ftp.mailAlerte = ed_mail->text().trimmed();
    return ftp;
}

// A test, over or under way, says nothing of other values. Removing the account needs none.
void Tframe_compteFTP::editeChange()
{
    interrompre();
    bt_valider->setEnabled(ed_serveur->text().trimmed().isEmpty());
    m_saisie = true;
}

void Tframe_compteFTP::montrerPassif()
{
    const bool tls = cb_protocole->GetValeur() == TLS;
    cb_passif->setChecked(tls || m_passif);
    cb_passif->setEnabled(!tls);
}

void Tframe_compteFTP::montrerJournal(const QString &journal)
{
    DisplayMemo->clear();
    DisplayMemo->appendPlainText(journal);
    DisplayMemo->setVisible(!journal.isEmpty());
    lb_log->setVisible(!journal.isEmpty());
}

PageOptions::Enregistrement Tframe_compteFTP::Enregistrer()
{
    return {[ftp = saisie(), base = atelier.base] { ftp.Enregistrer(*base); },
            [this] {
                bt_valider->setEnabled(false);
                m_saisie = false;
                atelier.lien.SENDMSG(MsgServeur::FILE_CHANGEE); // deliveries that failed are tried again
            }};
}

// Its result isn't shown: the test is about the FTP account.
void Tframe_compteFTP::EnvoyerMailTest(const QString &destinataires)
{
    Mail mail;
    mail.de = compteSMTP.expediteur;
    mail.a = destinataires;
    mail.objet = TexteCompteFTP::objetTest();
    mail.texte = TexteCompteFTP::texteTest();
    mail.urgent = true;
    const auto fin = [this](const QString &cause) {
        if (!cause.isEmpty())
            writeLog("Tframe_compteFTP.EnvoyerMailTest -> Except " + cause);
        emit essaiFini(true);
    };
    m_mailTest.lancer<QString>([mail, smtp = compteSMTP] { return ClientSMTP(smtp.compte()).envoyer(mail).cause(); },
                               fin, fin);
}

void Tframe_compteFTP::tester()
{
    const ParametresFTP ftp = saisie();
    bt_valider->setEnabled(false);
    montrerJournal({});
    if (!compteSMTP.EstConfigure())
        return conclure(false, TexteCompteFTP::sansCompteSMTP());
    if (ftp.compte.serveur.isEmpty())
        return conclure(false, TexteCompteFTP::sansServeur(), ed_serveur);
    if (ftp.mailAlerte.isEmpty())
        return conclure(false, TexteCompteFTP::sansMail(), ed_mail);
    if (const QString refus = refusAdressesMail(ftp.mailAlerte); !refus.isEmpty())
        return conclure(false, refus, ed_mail);

    struct Essai
    {
        bool reussi;
        QString erreurs, journal;
    };
    essayer<Essai>(
        [ftp] {
            TFtpObject client(ftp.compte);
            const bool reussi = client.TesterCompte();
            return Essai{reussi, client.Erreurs(), client.Journal()};
        },
        [this, ftp](const Essai &essai) {
            bt_valider->setEnabled(essai.reussi);
            if (essai.reussi) {
                montrerResultat(true, TexteCompteFTP::reussie());
                return EnvoyerMailTest(ftp.mailAlerte);
            }
            montrerJournal(essai.journal);
            conclure(false, TexteCompteFTP::echec() + ' ' + essai.erreurs);
        });
}
