#pragma once

#include <QString>

#include <functional>
#include <vector>

class QLayout;
class QWidget;

// The gallery shows every control in all its states. A page is one source file of its own:
//
//     static const PageGalerie page("TZeltoButton", [] {
//         auto *page = new QWidget;
//         ...
//         return page;
//     });
//
// Pages are listed by name, which is that of the class where it shows one. --captures writes each as a picture, at the
// size that it asks for.
class PageGalerie
{
public:
    PageGalerie(const char *nom, std::function<QWidget *()> construire);

    QString nom;
    std::function<QWidget *()> construire;

    static std::vector<const PageGalerie *> toutes();
};

// Writes an event into the line at the foot of the window.
void noter(const QString &evenement);

// Puts a control into the state that the mouse would give it, until the real one comes by.
void survoler(QWidget *controle);
void presser(QWidget *controle);
