#include "tools/restore/TFormExecutionRestaurationCompleteDataKRV.h"

#include "controls/TLabelHTML.h"
#include "controls/TZeltoBandeauMessage.h"
#include "controls/TZeltoButton.h"
#include "displaykit/TthreadCalculDeporter.h"
#include "pictures/TFormG.h"
#include "querystores/ouvrirBase.h"
#include "resources/texts/screens/TextesEntretien.h"
#include "resources/texts/variableTexteParametrage.h"

#include <QBoxLayout>
#include <QLabel>
#include <QPlainTextEdit>

using Fenetre = TFormExecutionRestaurationCompleteDataKRV;

static const int CONTROLES = 10; // a second apart
static const int LARGEUR_JAUGE = 440, GENRE_JAUGE = 5;

Fenetre::TFormExecutionRestaurationCompleteDataKRV(const QString &archive, bool retourCopie)
    : PopupOperation(TexteParamSauvegarde::restaurerBase(), ii_icone_BDD_restaurer, {560, 320},
                     TextesEntretien::nePasEteindre(), TextesEntretien::relancer()),
      m_archive(archive), m_retourCopie(retourCopie), pn_msg_fermerKRV(new QWidget), img_gauge(new QLabel),
      lb_msg(new QLabel), re_avis(new QPlainTextEdit)
{
    auto *img_attention = new QLabel;
    img_attention->setPixmap(QPixmap::fromImage(FormG().getImage(ii_icone_attention)));
    auto *ligne = new QHBoxLayout(pn_msg_fermerKRV);
    ligne->addWidget(img_attention);
    ligne->addWidget(new TLabelHTML(TextesEntretien::fermerKorvel()), 1);
    lb_msg->setTextFormat(Qt::PlainText);
    lb_msg->setWordWrap(true);
    lb_msg->setAlignment(Qt::AlignCenter);
    corps->addStretch();
    corps->addWidget(pn_msg_fermerKRV);
    corps->addWidget(img_gauge, 0, Qt::AlignCenter);
    corps->addWidget(lb_msg);
    corps->addWidget(re_avis);
    corps->addStretch();
    re_avis->setReadOnly(true);
    re_avis->hide();
    bandeau->Setmasquer(true);

    OnDemandeFermeture = [this](bool &autoriser) { autoriser = etat() != EN_COURS; };
    connect(bt_valider, &TZeltoButton::clicked, this, &Fenetre::attendreFermeture);
    connect(&TimerControlProces, &QTimer::timeout, this, &Fenetre::controlerProcessus);
    connect(&TimerAffichage, &QTimer::timeout, this, [this] {
        montrerJauge(m_moteur->GetProgression());
        lb_msg->setText(m_moteur->GetMessage());
    });
    attendreFermeture();
}

void Fenetre::attendreFermeture()
{
    pn_msg_fermerKRV->hide();
    montrerEtat(AUCUN, TexteParamOptions::attenteFermeture());
    m_controles = 0;
    TimerControlProces.start(1000);
}

void Fenetre::controlerProcessus()
{
    try {
        if (prendrePlaces()) {
            TimerControlProces.stop();
            Demarrer();
        } else if (++m_controles == CONTROLES) {
            TimerControlProces.stop();
            montrerEtat(AUCUN);
            pn_msg_fermerKRV->show();
        }
    } catch (const Erreur &erreur) {
        TimerControlProces.stop();
        AfficherFin({ARCHIVE_ERREUR, erreur.texte(), {}});
    }
}

// Both, or none.
bool Fenetre::prendrePlaces()
{
    for (const char *programme : {"Korvel_back", "Korvel4"}) {
        m_places.push_back(std::make_unique<InstanceUnique>(programme, QCoreApplication::applicationName()));
        if (!m_places.back()->prendre()) {
            m_places.clear();
            return false;
        }
    }
    return true;
}

void Fenetre::Demarrer()
{
    bandeau->Setmasquer(false);
    montrerEtat(EN_COURS, TexteParamSauvegarde::restaurationEnCours());
    setFermerPossible(false);
    TthreadCalculDeporter::lancer<ParamsConnexion>(
        this, [] { return demarrerBase()->params(); }, [this](const ParamsConnexion &params) { lancerMoteur(params); },
        [this](const QString &erreur) {
            if (!erreur.isEmpty())
                AfficherFin({ARCHIVE_ERREUR, erreur, {}});
        });
}

void Fenetre::lancerMoteur(const ParamsConnexion &params)
{
    m_moteur = std::make_unique<TDataKRV_SauvegardeRestauration>(params);
    m_moteur->LancerRestauration(m_archive, m_retourCopie, [this](const MoteurEntretien::Resultat &resultat) {
        QMetaObject::invokeMethod(this, [=, this] { AfficherFin(resultat); });
    });
    TimerAffichage.start(100);
}

void Fenetre::montrerJauge(int pourcent)
{
    img_gauge->setPixmap(QPixmap::fromImage(FormG().remplirImage(LARGEUR_JAUGE, pourcent, GENRE_JAUGE, Qt::white)));
}

void Fenetre::AfficherFin(const MoteurEntretien::Resultat &resultat)
{
    TimerAffichage.stop();
    setFermerPossible(true);
    m_places.clear();
    bandeau->Setmasquer(true);
    img_gauge->hide();
    lb_msg->setText(resultat.cause);
    if (resultat.code == RESTAURATION_REUSSIE) {
        montrerAvis(resultat.avis);
        return montrerEtat(REUSSI, TexteParamSauvegarde::restaurationFinie());
    }
    montrerEtat(ECHEC, remplir(TexteParamSauvegarde::restaurationImpossible(),
                               {{"CODE_ERREUR", TDataKRV_SauvegardeRestauration::GetCodesErreur(resultat.code)}}));
}

void Fenetre::montrerAvis(const QString &avis)
{
    if (!m_retourCopie) {
        bandeau->SetText(TextesEntretien::apresRestauration());
        bandeau->Setmasquer(false);
    }
    if (avis.isEmpty())
        return;
    lb_msg->setText(remplir(TextesEntretien::analysesArretees(), {{"NOMBRE", avis.count('\n') + 1}}));
    re_avis->setPlainText(avis);
    re_avis->show();
}
