#include "tests/support/desktop/Utilisateur.h"

#include "platform/Erreur.h"
#include "tests/support/Affichage.h"

#include <QDeadlineTimer>
#include <QLocalSocket>
#include <QRegularExpression>
#include <qtestsupport_core.h>

static const int PATIENCE = 120'000, AVANT_DE_RECLIQUER = 15'000, PAUSE = 100;
static QString dossierPrises;

void attendre(const QString &quoi, const std::function<bool()> &condition)
{
    for (const QDeadlineTimer fin(PATIENCE); !condition(); QTest::qWait(PAUSE))
        if (fin.hasExpired())
            throw Erreur("Waited in vain for " + quoi);
}

static bool correspond(const QString &texte, const QString &modele)
{
    const QString motif = QRegularExpression::escape(modele.simplified()).replace("\\*", ".*");
    return QRegularExpression(QRegularExpression::anchoredPattern(motif)).match(texte).hasMatch();
}

static std::optional<Utilisateur::Texte> chercher(QList<Utilisateur::Texte> textes, const Utilisateur::Clic &cible)
{
    textes.removeIf([&](const Utilisateur::Texte &t) { return !correspond(t.texte, cible.texte); });
    return cible.rang < textes.size() ? std::optional(textes[cible.rang]) : std::nullopt;
}

static bool enPlace(const std::optional<Utilisateur::Texte> &vu, const std::optional<Utilisateur::Texte> &avant)
{
    return vu && vu == avant && Affichage::visible(vu->fenetre.toULongLong());
}

// Quicker, two clicks are a double click.
static void cliquerDans(const QString &fenetre, QPoint point)
{
    static QDeadlineTimer pause;
    QTest::qWait(int(pause.remainingTime()));
    pause.setRemainingTime(500);
    const QPoint place = Affichage::place(fenetre).topLeft() + point;
    // The mouse comes from somewhere: some controls look at its moves.
    Affichage::demander(
        "xdotool",
        QString("mousemove %1 %2 mousemove_relative 1 0 click 1").arg(place.x() - 1).arg(place.y()).split(' '));
}

void Utilisateur::preparer(const QString &dossier)
{
    dossierPrises = dossier;
    qputenv("QT_PLUGIN_PATH", DOSSIER_LECTEUR);
    qputenv("QT_QPA_GENERIC_PLUGINS", "lecteur:" + QFile::encodeName(dossier));
}

QList<Utilisateur::Texte> Utilisateur::lire() const
{
    QLocalSocket appel;
    appel.connectToServer(dossierPrises + '/' + m_programme);
    attendre("an answer of " + m_programme,
             [&] { return appel.state() == QLocalSocket::UnconnectedState || appel.waitForDisconnected(PAUSE); });
    QList<Texte> textes;
    while (appel.isOpen() && appel.canReadLine()) {
        const QStringList champs = QString::fromUtf8(appel.readLine()).chopped(1).split('\t');
        const Texte texte{champs[3], champs[0], {champs[1].toInt(), champs[2].toInt()}};
        if (textes.isEmpty() || textes.last().texte != texte.texte ||
            (textes.last().milieu - texte.milieu).manhattanLength() > 2) // its shadow came first
            textes << texte;
    }
    return textes;
}

void Utilisateur::attendreEcran(const QString &quoi, const std::function<bool()> &condition) const
{
    try {
        attendre(quoi, condition);
    } catch (const Erreur &erreur) {
        QStringList vus;
        for (const Texte &texte : lire())
            vus << texte.texte;
        throw Erreur(erreur.texte() + "; " + m_programme + " shows: " + vus.join(" | "));
    }
}

bool Utilisateur::voit(const QString &texte) const
{
    return chercher(lire(), texte).has_value();
}

bool Utilisateur::voitSuite(const QStringList &textes) const
{
    const QList<Texte> vus = lire();
    return !std::ranges::search(vus, textes, correspond, &Texte::texte).empty();
}

Utilisateur::Texte Utilisateur::voir(const QString &texte) const
{
    std::optional<Texte> vu;
    attendreEcran('"' + texte + '"', [&] {
        const std::optional<Texte> avant = std::exchange(vu, chercher(lire(), texte));
        return enPlace(vu, avant);
    });
    return *vu;
}

void Utilisateur::voirSuite(const QStringList &textes) const
{
    attendreEcran('"' + textes.join(" | ") + '"', [&] { return voitSuite(textes); });
}

void Utilisateur::cliquer(const QList<Clic> &chemin, const std::function<bool()> &effet) const
{
    qsizetype fait = -1;
    std::optional<Texte> vu;
    QDeadlineTimer encore;
    attendreEcran("the effect of a click on \"" + chemin.last().texte + '"', [&] {
        const QList<Texte> textes = lire();
        if (fait == chemin.size() - 1 && effet())
            return true;
        qsizetype pas = chemin.size() - 1;
        while (pas > 0 && !chercher(textes, chemin[pas]))
            --pas;
        const std::optional<Texte> avant = std::exchange(vu, chercher(textes, chemin[pas]));
        if ((pas > fait || encore.hasExpired()) && enPlace(vu, avant)) {
            if (pas <= fait)
                qInfo("Once more: %s", qUtf8Printable(vu->texte));
            cliquerDans(vu->fenetre, vu->milieu + chemin[pas].ecart);
            fait = pas;
            encore.setRemainingTime(AVANT_DE_RECLIQUER);
        }
        return false;
    });
}

void Utilisateur::cliquer(const QList<Clic> &chemin, const QString &ensuite) const
{
    cliquer(chemin, [&] { return voit(ensuite); });
}

void Utilisateur::saisir(const Clic &champ, const QString &saisie) const
{
    QDeadlineTimer encore;
    cliquer({champ}, [&] {
        if (voit('*' + saisie.right(12))) // its beginning may have no room
            return true;
        if (encore.hasExpired()) {
            Affichage::demander("xdotool", {"key", "ctrl+a", "type", saisie});
            encore.setRemainingTime(AVANT_DE_RECLIQUER);
        }
        return false;
    });
}
