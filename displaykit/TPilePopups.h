#pragma once

#include <QList>
#include <QObject>
#include <QPointer>

class TCouverture;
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
    bool vide() const { return m_ouverts.isEmpty(); }
    bool aEnregistrer() const; // whether one is
    void fermerTout();
    // Brings back above this cover the popups that came after it, or after the one that it lies in; all where there is
    // neither. True when there was one.
    bool remonter(const TCouverture *couverture) const;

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
