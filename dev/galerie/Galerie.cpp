/*
 * Registers the gallery's pages while static objects are constructed, lists them by name, passes
 * event texts to the window and fakes the mouse on a control. The mouse events are sent directly,
 * so a control has handled them before the call returns. No release follows the press, which
 * leaves the control held down.
 */
#include "dev/galerie/Galerie.h"

#include "dev/galerie/FenetreGalerie.h"

#include <QApplication>
#include <QEnterEvent>
#include <QMouseEvent>
#include <QWidget>

#include <algorithm>

namespace {

std::vector<const PageGalerie *> &pages()
{
    // Built at the first call, so a page in any source file can register whatever the order of
    // static initialisation.
    static std::vector<const PageGalerie *> liste;
    return liste;
}

} // namespace

PageGalerie::PageGalerie(const char *nom, std::function<QWidget *()> construire)
    : nom(QString::fromUtf8(nom)), construire(std::move(construire))
{
    // The address is kept, so a page needs static storage. The builder is only stored: widgets
    // can't exist before QApplication.
    pages().push_back(this);
}

std::vector<const PageGalerie *> PageGalerie::toutes()
{
    std::vector<const PageGalerie *> liste = pages();
    std::ranges::sort(liste, [](auto *a, auto *b) { return a->nom.localeAwareCompare(b->nom) < 0; });
    return liste;
}

void noter(const QString &evenement)
{
    // With no window open the text is dropped.
    if (FenetreGalerie *fenetre = FenetreGalerie::ouverte())
        fenetre->noter(evenement);
}

void survoler(QWidget *controle)
{
    const QPointF milieu = controle->rect().center();
    QEnterEvent entree(milieu, milieu, milieu);
    QApplication::sendEvent(controle, &entree);
    QMouseEvent passage(QEvent::MouseMove, milieu, milieu, Qt::NoButton, Qt::NoButton, Qt::NoModifier);
    QApplication::sendEvent(controle, &passage);
}

void presser(QWidget *controle)
{
    survoler(controle);
    const QPointF milieu = controle->rect().center();
    QMouseEvent pression(QEvent::MouseButtonPress, milieu, milieu, Qt::LeftButton, Qt::LeftButton, Qt::NoModifier);
    QApplication::sendEvent(controle, &pression);
}
