#include "workbench/setup/elements.h"

#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"

#include <QLabel>
#include <QPlainTextEdit>

QLabel *creerLabel(const QString &texte, QWidget *parent, int hauteur, bool gras, const QColor &couleur)
{
    auto *label = new QLabel(texte, parent);
    label->setFont(PoliceArial(hauteur, gras));
    colorer(label, couleur);
    return label;
}

QLabel *creerImage(int image, QWidget *parent)
{
    auto *label = new QLabel(parent);
    label->setPixmap(QPixmap::fromImage(FormG().getImage(image)));
    return label;
}

BoutonImage *creerBoutonImage(int image, const QString &nom, QWidget *parent, std::function<void()> action)
{
    auto *bouton = new BoutonImage(FormG().getImage(image), parent);
    bouton->setToolTip(nom);
    bouton->setAccessibleName(nom);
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
    controle->setPalette(palette);
}

QWidget *creerTraitVertical(QWidget *parent)
{
    auto *trait = new QFrame(parent);
    trait->setFrameShape(QFrame::VLine);
    colorer(trait, CouleurCadre);
    return trait;
}

QLabel *creerIndication(const QString &texte, QWidget *parent)
{
    QLabel *label = creerLabel(texte, parent, 11, false, Couleur::TexteSecondaire);
    QFont police = label->font();
    police.setItalic(true);
    label->setFont(police);
    return label;
}

QPlainTextEdit *creerMemo(QWidget *parent)
{
    auto *memo = new QPlainTextEdit(parent);
    memo->setFont(PoliceArial(13));
    memo->setLineWrapMode(QPlainTextEdit::NoWrap);
    memo->setTabChangesFocus(true);
    return memo;
}

QStringList lignesSaisies(const QPlainTextEdit *memo)
{
    return memo->toPlainText().split('\n', Qt::SkipEmptyParts);
}

void remplacerTexte(QPlainTextEdit *memo, const QString &texte)
{
    if (memo->toPlainText() == texte)
        return;
    QTextCursor curseur(memo->document());
    curseur.select(QTextCursor::Document);
    curseur.insertText(texte);
}
