#pragma once

#include <QPixmap>
#include <QPointer>
#include <QTimer>
#include <QWidget>

// What lies over a host: base of the popups and of the wait frame. It follows the host's place, size and
// hiding and takes all its input. One that comes by itself leaves the keys to the program that the user types in.
class TCouverture : public QWidget
{
    Q_OBJECT
public:
    // Said once at the program's start. In the workbench covers are windows of their own, since a docked
    // module hides child widgets; elsewhere they are children of the host's window, since nobody tells
    // a docked module that the workbench moves.
    static void utiliserFenetres(bool oui);

    explicit TCouverture(QWidget *proprietaire = nullptr);
    ~TCouverture() override;

    QWidget *hote() const { return m_hote; }

    // Lays itself over the host; as long as that one is hidden, so is the cover. While it lies there it
    // belongs to the host's window and goes with it: keep it in a QPointer.
    void couvrir(QWidget *hote);
    virtual void decouvrir();

    // The window as the user sees it: with the windows docked in it, and the covers over it that came before `jusqua`.
    static QPixmap photographier(QWidget *fenetre, const TCouverture *jusqua = nullptr);

protected:
    // Where it lies, in the host's coordinates.
    virtual QRect placeDansHote() const;
    // What it paints itself. Around it the host shows.
    virtual QRect plein() const { return rect(); }
    // While it is open, whatever else has the focus must give it back.
    virtual bool arrete(const QWidget *focus) const;
    // Called just before it shows, in its final size.
    virtual void preparer() {}
    // Called whenever it has come into sight: at first, when a hidden host is shown again, and when the user comes back
    // to the host's window.
    virtual void montree() {}
    // Who gets the keys first; without an answer the first control that takes them.
    virtual QWidget *premierFocus() const { return nullptr; }
    // The host is gone or was never there: whoever waits must go on.
    virtual void hotePerdu() {}

    void suivre();
    void occuperPlace();
    // Shows as a window without host.
    void afficherLibre();
    // Paints what lies beneath. A child needs nothing: the host shows through.
    void peindreFond(QPainter &peintre) const;
    void prendreFocus();

    bool event(QEvent *evenement) override;
    bool eventFilter(QObject *objet, QEvent *evenement) override;
    bool focusNextPrevChild(bool suivant) override;
    void paintEvent(QPaintEvent *) override;
    void closeEvent(QCloseEvent *evenement) override;

private:
    void surveiller(QWidget *hote);
    void apparaitre();
    void capturer();
    void prendreFond();
    void rendreFocus();
    void reprendreFocus();

    QPointer<QWidget> m_proprietaire;
    QPointer<QWidget> m_hote;
    QPointer<QWidget> m_focusAvant;
    QList<QPointer<QWidget>> m_surveilles;
    QPixmap m_fond; // the host's whole window
    QTimer m_reprise;
    bool m_posee = false;
};
