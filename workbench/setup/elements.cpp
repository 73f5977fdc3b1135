#include "workbench/setup/elements.h"

#include "charts/couleurs.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "controls/UZeltoCommun.h"
#include "pictures/TFormG.h"
#include "runtime/text/TexteOutils.h"

#include <QDateTimeEdit>
#include <QLabel>
#include <QLineEdit>
#include <QMimeData>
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

static QPlainTextEdit *regler(QPlainTextEdit *memo)
{
    memo->setFont(PoliceArial(13));
    memo->setLineWrapMode(QPlainTextEdit::NoWrap);
    memo->setTabChangesFocus(true);
    return memo;
}

QPlainTextEdit *creerMemo(QWidget *parent)
{
    return regler(new QPlainTextEdit(parent));
}

// A spreadsheet puts a tab between its columns: the first that isn't empty is the list, the others say something of it.
static QStringList premiereColonne(const QStringList &lignes)
{
    qsizetype colonne = 0, colonnes = 1;
    QStringList cellules;
    do {
        cellules.clear();
        for (const QString &ligne : lignes) {
            cellules << ligne.section('\t', colonne, colonne);
            colonnes = std::max(colonnes, ligne.count('\t') + 1);
        }
    } while (++colonne < colonnes && cellules.join(QString()).trimmed().isEmpty());
    return cellules;
}

namespace {
class SelectionSection : public QObject
{
public:
    explicit SelectionSection(QDateTimeEdit *champ) : QObject(champ), m_champ(champ)
    {
        champ->findChild<QLineEdit *>()->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject *, QEvent *evenement) override
    {
        if (evenement->type() == QEvent::MouseButtonRelease)
            m_champ->setSelectedSection(m_champ->currentSection());
        return false;
    }

private:
    QDateTimeEdit *m_champ;
};

class MemoListe : public QPlainTextEdit
{
public:
    using QPlainTextEdit::QPlainTextEdit;

protected:
    // Files bring marks that nobody sees (a byte order mark, a zero-width space) and letters apart from their accents:
    // an engine would be asked for another word, and the same word would count twice.
    void insertFromMimeData(const QMimeData *source) override
    {
        if (!source->hasText())
            return QPlainTextEdit::insertFromMimeData(source);
        QMimeData propre;
        propre.setText(premiereColonne(sansMarques(source->text()).split('\n')).join('\n'));
        QPlainTextEdit::insertFromMimeData(&propre);
    }
};
} // namespace

QPlainTextEdit *creerMemoListe(QWidget *parent)
{
    return regler(new MemoListe(parent));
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

void selectionnerAuClic(QDateTimeEdit *champ)
{
    new SelectionSection(champ);
}
