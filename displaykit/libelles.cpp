#include "displaykit/libelles.h"

#include "controls/BoutonImage.h"
#include "controls/TZeltoButton.h"
#include "displaykit/LibelleLien.h"
#include "pictures/TFormG.h"

QLabel *creerLabel(const QString &texte, QWidget *parent, int hauteur, bool gras, const QColor &couleur)
{
    auto *label = new QLabel(texte, parent);
    label->setFont(PoliceArial(hauteur, gras));
    colorer(label, couleur);
    return label;
}

LibelleLien *creerLien(const QString &texte, QWidget *parent, int hauteur)
{
    auto *lien = new LibelleLien(texte, parent);
    QFont police = PoliceArial(hauteur);
    police.setUnderline(true);
    lien->setFont(police);
    lien->setCursor(Qt::PointingHandCursor);
    colorer(lien, Couleur::Marque);
    return lien;
}

QLabel *creerImage(int image, QWidget *parent)
{
    auto *label = new QLabel(parent);
    label->setPixmap(QPixmap::fromImage(FormG().getImage(image)));
    return label;
}

TZeltoButton *creerBouton(const QString &texte, TZeltoTypeButton type, QWidget *parent)
{
    auto *bouton = new TZeltoButton(texte, type, parent);
    bouton->SetTransparent(true);
    bouton->SetAutoSize(true);
    return bouton;
}

BoutonImage *creerBoutonImage(int image, const QString &nom, QWidget *parent, std::function<void()> action)
{
    auto *bouton = new BoutonImage(FormG().getImage(image), parent);
    bouton->setToolTip(nom);
    bouton->setFocusPolicy(Qt::TabFocus);
    QObject::connect(bouton, &BoutonImage::clicked, bouton, std::move(action));
    return bouton;
}

BoutonImage *creerBoutonFixe(int image, const QString &nom, QWidget *parent, std::function<void()> action)
{
    BoutonImage *bouton = creerBoutonImage(image, nom, parent, std::move(action));
    QSizePolicy politique = bouton->sizePolicy();
    politique.setRetainSizeWhenHidden(true);
    bouton->setSizePolicy(politique);
    return bouton;
}

void colorer(QWidget *controle, const QColor &couleur)
{
    QPalette palette = controle->palette();
    palette.setColor(QPalette::WindowText, couleur);
    palette.setColor(QPalette::Disabled, QPalette::WindowText, Couleur::TexteInactif);
    palette.setColor(QPalette::Disabled, QPalette::Text, Couleur::TexteInactif); // labels with links or the keys
    controle->setPalette(palette);
}
