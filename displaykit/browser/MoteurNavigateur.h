#pragma once

#include <QSize>
#include <QString>

#include <functional>

class QWindow;

// What the browser's plugin gives: a page in a window of its own. It runs no script, keeps nothing on disk and takes no
// keys. Screens use Navigateur.
class MoteurNavigateur
{
public:
    virtual ~MoteurNavigateur() = default;

    virtual QWindow *fenetre() = 0;
    virtual void redimensionner(const QSize &taille) = 0;
    // Scrolled as far as the page before it was.
    virtual void charger(const QString &fichier) = 0;

    std::function<void(const QString &adresse)> lienClique;
    std::function<void()> arrete; // its process has died; the next page starts another
};

extern "C" Q_DECL_EXPORT MoteurNavigateur *creerMoteurNavigateur();
