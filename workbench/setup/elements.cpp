#include "workbench/setup/elements.h"

#include "charts/couleurs.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"

#include <QLabel>
#include <QPlainTextEdit>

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
