#include "workbench/options/TFrameProxy.h"

#include "resources/texts/screens/TextesOptions.h"
#include "workbench/options/champs.h"

#include <QNetworkProxyFactory>
#include <QUrl>

TFrameProxy::TFrameProxy(const Libelles &libelles)
    : ProxyOupas(new QCheckBox(TextesProxy::utiliser())), Checkatz(new QCheckBox(libelles.identification)),
      EditProxy(creerChamp()), utilisateur(creerChamp()), motdepasse(creerMotDePasse()), EditPort(creerPort()),
      BouttonAutoDetect(creerBouton(TextesProxy::detecter()))
{
    QGridLayout *serveur = creerGrille();
    ajouterLigne(serveur, TextesProxy::proxy(), EditProxy);
    ajouterLigne(serveur, TextesOptions::port(), EditPort);
    QGridLayout *identite = creerGrille();
    ajouterLigne(identite, libelles.utilisateur, utilisateur);
    ajouterLigne(identite, TextesOptions::motDePasse(), motdepasse);
    auto *champs = new QVBoxLayout;
    champs->setSpacing(10);
    if (!libelles.titre.isEmpty())
        champs->addWidget(creerTitre(libelles.titre));
    champs->addLayout(serveur);
    champs->addSpacing(10);
    champs->addWidget(Checkatz, 0, Qt::AlignLeft);
    champs->addWidget(panneauLie(Checkatz, identite));

    auto *cadre = new QVBoxLayout(this);
    cadre->setContentsMargins(0, 0, 0, 0);
    cadre->setSpacing(18);
    cadre->addWidget(rangee({ProxyOupas, BouttonAutoDetect}));
    cadre->addWidget(panneauLie(ProxyOupas, champs));
    cadre->addStretch();

    for (QLineEdit *champ : {EditProxy, utilisateur, motdepasse})
        connect(champ, &QLineEdit::textChanged, this, &TFrameProxy::change);
    for (QCheckBox *choix : {ProxyOupas, Checkatz})
        connect(choix, &QCheckBox::toggled, this, &TFrameProxy::change);
    connect(EditPort, &QSpinBox::valueChanged, this, &TFrameProxy::change);
    connect(BouttonAutoDetect, &TZeltoButton::clicked, this, &TFrameProxy::detecter);
}

void TFrameProxy::MettreAjourValeur(const ParametresProxy &proxy)
{
    const QSignalBlocker sansSignal(this);
    EditProxy->setText(proxy.hote);
    EditPort->setValue(proxy.port.toInt());
    utilisateur->setText(proxy.utilisateur);
    motdepasse->setText(proxy.motDePasse);
    ProxyOupas->setChecked(!proxy.hote.isEmpty());
    Checkatz->setChecked(!proxy.utilisateur.isEmpty());
}

ParametresProxy TFrameProxy::RecupererValeur() const
{
    ParametresProxy proxy;
    if (!ProxyOupas->isChecked())
        return proxy;
    proxy.hote = EditProxy->text().trimmed();
    if (EditPort->value() != 0)
        proxy.port = QString::number(EditPort->value());
    if (const QString nom = utilisateur->text().trimmed(); Checkatz->isChecked() && !nom.isEmpty()) {
        proxy.utilisateur = nom;
        proxy.motDePasse = motdepasse->text();
    }
    return proxy;
}

bool TFrameProxy::sansAdresse() const
{
    return ProxyOupas->isChecked() && RecupererValeur().hote.isEmpty();
}

// It may have to fetch and run the network's script.
static QNetworkProxy LireProxySysteme()
{
    for (const char *adresse : {"http://www.google.com/", "https://www.google.com/"})
        for (const QNetworkProxy &proxy : QNetworkProxyFactory::systemProxyForQuery(QNetworkProxyQuery(QUrl(adresse))))
            if (proxy.type() == QNetworkProxy::HttpProxy || proxy.type() == QNetworkProxy::HttpCachingProxy)
                return proxy;
    return QNetworkProxy(QNetworkProxy::NoProxy);
}

void TFrameProxy::detecter()
{
    m_detection.lancer<QNetworkProxy>(LireProxySysteme, [this](const QNetworkProxy &systeme) {
        EditProxy->setText(systeme.hostName());
        EditPort->setValue(systeme.port());
        ProxyOupas->setChecked(!systeme.hostName().isEmpty());
        emit change();
    });
}
