#include "UExport/PUBLIC/u_pdf/TGestionImagesCollection.h"

#include "UExport/models/TGestionImagesCSS.h"
#include "runtime/arrondis.h"
#include "runtime/text/AdressesWeb.h"
#include "runtime/web/ControleReseau.h"
#include "runtime/web/reglagesProxy.h"

#include <QDeadlineTimer>
#include <QThread>

QStringList TGestionImagesCollection::Charger(SourceRequetes &base, int idCss, const QStringList &noms)
{
    QStringList manquantes;
    for (const QString &nom : noms) {
        Ajouter(QImage::fromData(TGestionImagesCSS::ChargerImage(base, idCss, nom)), nom);
        if (image(nom).isNull())
            manquantes.append(nom);
    }
    return manquantes;
}

void TGestionImagesCollection::Telecharger(SourceRequetes &base, int idCss, const QStringList &adresses,
                                           int millisecondes)
{
    const auto garder = [&](const QString &adresse, const ReponseWeb &reponse) {
        const bool annoncee = reponse.reussie() && reponse.entete("Content-Type").contains("image/");
        const QImage recue = annoncee ? QImage::fromData(reponse.corps) : QImage();
        if (recue.isNull())
            return;
        Ajouter(recue, adresse);
        try {
            TGestionImagesCSS::EnregistrerImage(base, idCss, adresse, reponse.corps);
        } catch (const ErreurSQL &) {
            // This document has its picture; the next one fetches it again.
        }
    };

    if (std::ranges::none_of(adresses, estAdresseWeb))
        return;
    const ParametresProxy proxy = LireReglagesProxy();
    ControleReseau reseau; // an expired password is sent once, not for each picture
    if (!ControleReseau::attendre([&] { return reseau.jugerProxy(proxy); }).ouvre())
        return;
    RequetesWeb requetes;
    for (const QString &adresse : adresses) {
        if (!estAdresseWeb(adresse))
            continue;
        RequeteWeb requete(adresse);
        requete.proxy(proxy);
        requetes.demander(std::move(requete), [&garder, adresse](ReponseWeb &&reponse) { garder(adresse, reponse); });
    }
    const QDeadlineTimer fin(millisecondes);
    for (requetes.avancer(); requetes.nombre() > 0; requetes.avancer()) {
        if (fin.hasExpired() || QThread::currentThread()->isInterruptionRequested())
            break;
        requetes.attendre(100);
    }
}

static int decalage(const QString &position, const char *auBout, int jeu)
{
    return position == "center" ? arrondirEntier(jeu / 2.0) : position == auBout ? jeu : position.toInt();
}

QImage TuilerImage(const MotifPDF &motif, const QSize &taille)
{
    QImage toile(taille.expandedTo({1, 1}), QImage::Format_ARGB32_Premultiplied);
    toile.fill(Qt::transparent);
    const QSize jeu = toile.size() - motif.image.size();
    QRect couvert(
        {decalage(motif.horizontale, "right", jeu.width()), decalage(motif.verticale, "bottom", jeu.height())},
        motif.image.size());
    if (motif.repetition & MotifPDF::EnLargeur)
        couvert.setRect(0, couvert.y(), toile.width(), couvert.height());
    if (motif.repetition & MotifPDF::EnHauteur)
        couvert.setRect(couvert.x(), 0, couvert.width(), toile.height());
    QPainter peintre(&toile);
    peintre.setBrushOrigin(couvert.topLeft());
    peintre.fillRect(couvert, QBrush(motif.image));
    peintre.end();
    return toile;
}
