#include "taskserver/SequenceDemarrage.h"

#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/noterException.h"

SequenceDemarrage::SequenceDemarrage(QList<EtapeDemarrage> etapes, QObject *parent)
    : QObject(parent), m_etapes(std::move(etapes))
{
}

SequenceDemarrage::~SequenceDemarrage()
{
    if (!m_fil)
        return;
    m_fil->requestInterruption();
    // An upgrade may take hours. What a step changes is a transaction each, so it may be cut off.
    if (!m_fil->wait(5000))
        std::_Exit(0);
}

void SequenceDemarrage::lancer()
{
    m_place = 0;
    m_echec = false;
    avancer();
}

void SequenceDemarrage::reprendre()
{
    m_place = 0;
    m_echec = false;
    while (m_place < m_etapes.size() && m_etapes[m_place].fil == EtapeDemarrage::PRINCIPAL)
        ++m_place;
    avancer();
}

static QString executer(const EtapeDemarrage &etape)
{
    try {
        etape.executer();
        return {};
    } catch (const std::exception &e) {
        noterEchec(QString("SequenceDemarrage.%1").arg(etape.nom), e);
        return QString::fromUtf8(*e.what() ? e.what() : "?");
    }
}

void SequenceDemarrage::avancer()
{
    if (m_place == m_etapes.size())
        return;
    const EtapeDemarrage &etape = m_etapes[m_place];
    const QString texte = etape.texte;
    if (texte != m_texte || m_place == 0) {
        m_texte = texte;
        emit this->etat(texte);
    }
    writeLog(QString("SequenceDemarrage -> %1").arg(etape.nom));
    if (etape.fil == EtapeDemarrage::PRINCIPAL)
        return finirEtape(executer(etape));
    m_fil.reset(QThread::create([this, &etape] {
        const QString erreur = executer(etape);
        QMetaObject::invokeMethod(
            this,
            [this, erreur] {
                m_fil->wait();
                m_fil.reset();
                finirEtape(erreur);
            },
            Qt::QueuedConnection);
    }));
    m_fil->start();
}

void SequenceDemarrage::finirEtape(const QString &erreur)
{
    const EtapeDemarrage &etape = m_etapes[m_place];
    if (erreur.isEmpty()) {
        ++m_place;
        return avancer();
    }
    m_echec = true;
    const QString cause = ((etape.echec.isEmpty() ? etape.texte : etape.echec) + '\n' + erreur).trimmed();
    fprintf(stderr, "%s\n", qUtf8Printable(cause));
    emit etat(cause);
    m_texte = "STOP";
    emit etat(m_texte);
    emit echec(erreur);
}
