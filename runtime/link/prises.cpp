#include "runtime/link/prises.h"

#include "runtime/TGestionnaireLogKRVV4.h"

#include <QDirIterator>

#include <arpa/inet.h>
#include <linux/inet_diag.h>
#include <linux/netlink.h>
#include <linux/sock_diag.h>
#include <netinet/tcp.h>
#include <sys/stat.h>
#include <unistd.h>

bool Prise::estAMoi() const
{
    return utilisateur == ::geteuid();
}

bool Prise::tenuePar(qint64 processus) const
{
    for (QDirIterator ouverts(QString("/proc/%1/fd").arg(processus), QDir::AllEntries | QDir::System);
         ouverts.hasNext();) {
        struct stat fichier = {};
        if (::stat(ouverts.next().toLatin1(), &fichier) == 0 && S_ISSOCK(fichier.st_mode) && fichier.st_ino == noeud)
            return true;
    }
    return false;
}

// The socket at `adresse`:`port` that would get a packet from 127.0.0.1:`portDistant`: the connected one, else the
// listener.
static std::optional<Prise> chercher(quint32 adresse, quint16 port, quint16 portDistant, bool enEcoute)
{
    struct
    {
        nlmsghdr entete;
        inet_diag_req_v2 prise;
    } demande = {};
    demande.entete.nlmsg_len = sizeof demande;
    demande.entete.nlmsg_type = SOCK_DIAG_BY_FAMILY;
    demande.entete.nlmsg_flags = NLM_F_REQUEST;
    demande.prise.sdiag_family = AF_INET;
    demande.prise.sdiag_protocol = IPPROTO_TCP;
    demande.prise.idiag_states = ~0U;
    inet_diag_sockid &id = demande.prise.id;
    id.idiag_src[0] = htonl(adresse);
    id.idiag_sport = htons(port);
    id.idiag_dst[0] = htonl(INADDR_LOOPBACK);
    id.idiag_dport = htons(portDistant);
    id.idiag_cookie[0] = id.idiag_cookie[1] = INET_DIAG_NOCOOKIE;

    struct
    {
        nlmsghdr entete;
        inet_diag_msg prise;
    } reponse = {};
    const int noyau = ::socket(AF_NETLINK, SOCK_DGRAM | SOCK_CLOEXEC, NETLINK_SOCK_DIAG);
    const auto fermer = qScopeGuard([noyau] { ::close(noyau); });
    if (noyau < 0 || ::send(noyau, &demande, sizeof demande, 0) < 0 || ::recv(noyau, &reponse, sizeof reponse, 0) < 0) {
        writeLog("prises.chercher -> Except " + qt_error_string(errno));
        return {};
    }
    // A closed socket lingers without an inode, and as if it were root's.
    if (reponse.entete.nlmsg_type != SOCK_DIAG_BY_FAMILY || reponse.prise.idiag_inode == 0 ||
        (reponse.prise.idiag_state == TCP_LISTEN) != enEcoute)
        return {};
    return Prise{reponse.prise.idiag_uid, reponse.prise.idiag_inode};
}

std::optional<Prise> priseEnEcoute(quint16 port)
{
    return chercher(INADDR_LOOPBACK, port, 0, true);
}

std::optional<Prise> priseDuClient(const QHostAddress &client, quint16 portClient, quint16 portServeur)
{
    return chercher(client.toIPv4Address(), portClient, portServeur, false);
}
