// The eyes of Utilisateur.h: a plugin that Qt loads into every program of a test. It does nothing but tell whoever
// calls which texts the program's windows paint, a line for each: window, x, y and text, with tabs between.

#include <QApplication>
#include <QFileInfo>
#include <QGenericPlugin>
#include <QLocalServer>
#include <QLocalSocket>
#include <QPaintEngine>
#include <QPicture>
#include <QWidget>

namespace {

struct TextePeint
{
    QString texte;
    QRectF place;
};

// Keeps the texts and drops all else.
class Releve : public QPaintEngine
{
public:
    Releve() : QPaintEngine(AllFeatures) {}

    void drawTextItem(const QPointF &debut, const QTextItem &morceau) override
    {
        const QRectF place = painter()->combinedTransform().mapRect(
            QRectF(debut.x(), debut.y() - morceau.ascent(), morceau.width(), morceau.ascent()));
        const qreal ecart = textes.isEmpty() ? -100 : place.left() - textes.last().place.right();
        // A line may come word by word.
        if (ecart > -2 && ecart < 6 && qAbs(place.bottom() - textes.last().place.bottom()) < 1) {
            textes.last().texte += (ecart > 2 ? " " : "") + morceau.text();
            textes.last().place |= place;
        } else {
            textes.append({morceau.text(), place});
        }
    }
    bool begin(QPaintDevice *) override { return true; }
    bool end() override { return true; }
    void updateState(const QPaintEngineState &) override {}
    void drawPath(const QPainterPath &) override {}
    void drawPolygon(const QPointF *, int, PolygonDrawMode) override {}
    void drawPixmap(const QRectF &, const QPixmap &, const QRectF &) override {}
    void drawTiledPixmap(const QRectF &, const QPixmap &, const QPointF &) override {}
    void drawImage(const QRectF &, const QImage &, const QRectF &, Qt::ImageConversionFlags) override {}
    Type type() const override { return User; }

    QList<TextePeint> textes;
};

class Feuille : public QPicture
{
public:
    explicit Feuille(QWidget &controle)
    {
        setBoundingRect(controle.rect());
        controle.render(this, {}, {}, {});
    }
    QPaintEngine *paintEngine() const override { return &releve; }
    int devType() const override { return QInternal::CustomRaster; }

    mutable Releve releve;
};

// Without what another control covers.
QString lire(QWidget &controle)
{
    QWidget *fenetre = controle.window();
    const QRegion visible = controle.visibleRegion();
    if (visible.isEmpty())
        return {};
    QString lignes;
    const Feuille feuille(controle);
    for (const auto &[texte, place] : feuille.releve.textes) {
        const QPoint milieu = place.center().toPoint(), point = controle.mapTo(fenetre, milieu);
        const QWidget *dessus = fenetre->childAt(point);
        if (visible.contains(milieu) && (!dessus || dessus == &controle || dessus->isAncestorOf(&controle)))
            lignes +=
                QString("%1\t%2\t%3\t").arg(fenetre->winId()).arg(point.x()).arg(point.y()) + texte.simplified() + '\n';
    }
    return lignes;
}

QString lireAvecEnfants(QWidget &controle)
{
    QString lignes = lire(controle);
    for (QWidget *enfant : controle.findChildren<QWidget *>(Qt::FindDirectChildrenOnly))
        if (enfant->isVisible() && !enfant->isWindow())
            lignes += lireAvecEnfants(*enfant);
    return lignes;
}

} // namespace

class LecteurEcran : public QGenericPlugin
{
    Q_OBJECT
    Q_PLUGIN_METADATA(IID QGenericPluginFactoryInterface_iid FILE "lecteur.json")
public:
    // It listens in `dossier`, under the program's name.
    QObject *create(const QString &, const QString &dossier) override
    {
        auto *serveur = new QLocalServer;
        const QString adresse = dossier + '/' + QFileInfo(QCoreApplication::applicationFilePath()).fileName();
        QLocalServer::removeServer(adresse);
        serveur->listen(adresse);
        connect(serveur, &QLocalServer::newConnection, serveur, [serveur] {
            while (QLocalSocket *appel = serveur->nextPendingConnection()) {
                connect(appel, &QLocalSocket::disconnected, appel, &QObject::deleteLater);
                for (QWidget *fenetre : QApplication::topLevelWidgets())
                    if (fenetre->isVisible())
                        appel->write(lireAvecEnfants(*fenetre).toUtf8());
                appel->disconnectFromServer();
            }
        });
        return serveur;
    }
};

#include "LecteurEcran.moc"
