#pragma once

#include <QList>
#include <QObject>
#include <QPointer>

class TpopUpModelGenerique;
class QWidget;

// The popups that are open, oldest first. From the topmost modal one on, only they, their lists and their
// balloons take input; timers and links go on.
class TPilePopups : public QObject
{
public:
    static TPilePopups &instance();

    void ajouter(TpopUpModelGenerique *popup, bool modal);
    void retirer(TpopUpModelGenerique *popup);

private:
    struct Ouvert
    {
        QPointer<TpopUpModelGenerique> popup;
        bool modal;
    };

    // Place in the list of the topmost modal popup that can be seen, -1 without one.
    int premierPermis() const;
    bool permis(const QWidget *widget) const;
    bool eventFilter(QObject *objet, QEvent *evenement) override;

    QList<Ouvert> m_ouverts;
};
