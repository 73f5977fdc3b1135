#include "reporting/outilsEcran.h"

#include "displaykit/TFrameAttendre.h"

#include <QLabel>

QLabel *creerLibelle(const QString &texte, int hauteur, bool gras, const QColor &couleur)
{
    auto *libelle = new QLabel;
    libelle->setTextFormat(Qt::PlainText);
    libelle->setText(texte);
    libelle->setFont(PoliceArial(hauteur, gras));
    QPalette palette;
    palette.setColor(QPalette::WindowText, couleur);
    libelle->setPalette(palette);
    return libelle;
}

void colorerFond(QWidget *panneau, const QColor &couleur)
{
    QPalette palette = panneau->palette();
    palette.setColor(QPalette::Window, couleur);
    panneau->setPalette(palette);
    panneau->setAutoFillBackground(true);
}

std::function<void()> couvrir(QWidget *ecran, const QString &titre)
{
    const QPointer attente(new TFrameAttendre(ecran));
    attente->Afficher(ecran, titre);
    attente->setFocus();
    QObject::connect(ecran, &QObject::destroyed, attente, &QObject::deleteLater);
    return [attente] {
        if (attente)
            attente->Masquer();
        delete attente;
    };
}
