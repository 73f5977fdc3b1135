#include "moduleshell/weightings/PanneauPoids.h"

#include "charts/couleurs.h"
#include "controls/TZeltoTrackBar.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "moduleshell/weightings/ListePoids.h"
#include "pictures/TFormG.h"
#include "resources/texts/screens/TextesEditeursPoids.h"

#include <QBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QRegularExpressionValidator>

PanneauPoids::PanneauPoids(ListePoids &liste)
    : m_liste(liste), ed_valeur2(new QLineEdit("1")), tb_valeur(new TZeltoTrackBar)
{
    setFixedHeight(86);
    setAutoFillBackground(true);
    QPalette fond = palette();
    fond.setColor(QPalette::Window, Couleur::FondSurligne);
    setPalette(fond);

    auto *pn_message = new QLabel(TextesEditeursPoids::cocher());
    StylerLabel(pn_message, 0, Couleur::Texte);
    pn_message->setFont(PoliceArial(12));
    pn_message->setAlignment(Qt::AlignCenter);
    addWidget(pn_message);
    addWidget(creerModification());

    connect(&liste, &ListePoids::cochesChangees, this, [this] {
        const std::optional<qint64> premier = m_liste.premierPoidsCoche();
        setCurrentIndex(premier ? 1 : 0);
        if (premier)
            AfficherValeur(*premier);
    });
    connect(tb_valeur, &TZeltoTrackBar::onchange, this, [this] {
        AfficherValeur(tb_valeur->valeur());
        AppliquerValeur();
    });
    connect(ed_valeur2, &QLineEdit::textEdited, this, [this](const QString &texte) {
        const qint64 saisi = lirePoidsSaisi(texte).value_or(0);
        AfficherValeur(std::clamp<qint64>(saisi, tb_valeur->min(), tb_valeur->max()));
        if (saisi < tb_valeur->min()) // emptied, say: the next digit begins a new number
            ed_valeur2->selectAll();
        AppliquerValeur();
    });
}

QWidget *PanneauPoids::creerModification()
{
    auto *lb_valeur = new QLabel(TextesEditeursPoids::changer());
    StylerLabel(lb_valeur, 2, Couleur::TexteSecondaire);
    lb_valeur->setFont(PoliceArial(14, true));
    ed_valeur2->setFixedWidth(44);
    ed_valeur2->setAlignment(Qt::AlignCenter);
    ed_valeur2->setFont(PoliceArial(11, true));
    ed_valeur2->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9]*"), ed_valeur2));
    tb_valeur->Setmin(1);
    tb_valeur->Setcolor(Couleur::FondSurligne);

    auto *ligne = new QHBoxLayout;
    ligne->addStretch();
    ligne->addWidget(lb_valeur);
    ligne->addSpacing(6);
    ligne->addWidget(ed_valeur2);
    ligne->addStretch();
    auto *pn_modification = new QWidget;
    auto *disposition = new QVBoxLayout(pn_modification);
    disposition->setContentsMargins(20, 9, 20, 0);
    disposition->setSpacing(4);
    disposition->addLayout(ligne);
    disposition->addWidget(tb_valeur);
    auto *imgFlesh = new QLabel(pn_modification); // points at the ticks above
    imgFlesh->setPixmap(QPixmap::fromImage(FormG().getImageNommee("FLECHE_COCHES")));
    imgFlesh->move(12, 0);
    return pn_modification;
}

void PanneauPoids::AfficherValeur(qint64 poids)
{
    tb_valeur->Setvaleur(int(std::clamp<qint64>(poids, tb_valeur->min(), tb_valeur->max())));
    if (const QString texte = QString::number(poids); texte != ed_valeur2->text())
        ed_valeur2->setText(texte);
}

void PanneauPoids::AppliquerValeur()
{
    m_liste.attribuer([this](int) { return tb_valeur->valeur(); });
}
