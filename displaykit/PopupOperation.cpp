#include "displaykit/PopupOperation.h"

#include "charts/couleurs.h"
#include "controls/TZeltoBandeauMessage.h"
#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/libelles.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "resources/texts/screens/TextesEntretien.h"

#include <QBoxLayout>
#include <QLabel>
#include <QProgressBar>

TZeltoBandeauMessage *creerBandeau(const QString &html)
{
    auto *bandeau = new TZeltoBandeauMessage;
    bandeau->SetText(html);
    const auto ajuster = [bandeau] { bandeau->setFixedHeight(bandeau->HauteurCalculee()); };
    QObject::connect(bandeau, &TZeltoBandeauMessage::onChangeHauteur, bandeau, ajuster);
    ajuster();
    return bandeau;
}

PopupOperation::PopupOperation(const QString &titre, int icone, const QSize &taille, const QString &aide,
                               const QString &valider)
    : bt_FermerBas(creerBouton(TextesEntretien::fermer())), bt_annuler(creerBouton(TexteBoutons::annuler())),
      bt_valider(creerBouton(valider)), lb_etat(new QLabel), bandeau(creerBandeau(aide)), corps(new QVBoxLayout),
      img_etat(new QLabel), img_encours(new QProgressBar)
{
    setTitre(titre.toHtmlEscaped());
    setIcone(icone);
    setTypeFond(tpf_petitGris);
    LargeurMin = taille.width();
    HauteurMin = taille.height();
    resize(taille);

    auto *panelBas = new QWidget;
    panelBas->setFixedHeight(55);
    StylerPanneau(panelBas, FondGrisClair);
    auto *barre = new QHBoxLayout(panelBas);
    barre->setContentsMargins(30, 5, 30, 0);
    barre->addWidget(bt_FermerBas);
    barre->addWidget(bt_annuler);
    barre->addStretch();
    for (QWidget *controle : std::initializer_list<QWidget *>{img_encours, img_etat, lb_etat, bt_valider})
        barre->addWidget(controle);
    img_encours->setRange(0, 0);
    img_encours->setFixedSize(40, 10);
    lb_etat->setFont(PoliceArial(13, true));
    lb_etat->setTextFormat(Qt::PlainText);

    auto *Panel_Contenu = new QWidget;
    StylerPanneau(Panel_Contenu, FondBlanc);
    Panel_Contenu->setFont(PoliceArial(12));
    auto *haut = new QHBoxLayout;
    haut->setContentsMargins(10, 10, 10, 0);
    haut->addWidget(bandeau);
    corps->setContentsMargins(30, 12, 30, 10);
    corps->setSpacing(10);
    auto *page = new QVBoxLayout(Panel_Contenu);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(0);
    page->addLayout(haut);
    page->addLayout(corps, 1);
    page->addWidget(panelBas);
    setPanelContenu(Panel_Contenu);

    bandeau->Setmasquer(aide.isEmpty());
    bt_annuler->hide();
    montrerEtat(AUCUN);
    connect(bt_FermerBas, &TZeltoButton::clicked, this, &PopupOperation::Fermer);
}

void PopupOperation::montrerEtat(Etat etat, const QString &texte)
{
    m_etat = etat;
    QPalette couleurs = lb_etat->palette();
    couleurs.setColor(QPalette::WindowText, etat == REUSSI  ? Couleur::Succes
                                            : etat == ECHEC ? Couleur::Erreur
                                                            : Couleur::Texte);
    lb_etat->setPalette(couleurs);
    lb_etat->setText(texte);
    lb_etat->setVisible(!texte.isEmpty());
    img_etat->setPixmap(QPixmap::fromImage(FormG().getImage(etat == REUSSI ? ii_icone_ok : ii_icone_pasok)));
    img_etat->setVisible(etat == REUSSI || etat == ECHEC);
    img_encours->setVisible(etat == EN_COURS);
    bt_FermerBas->setVisible(etat != EN_COURS);
    bt_valider->setVisible(texte.isEmpty());
}
