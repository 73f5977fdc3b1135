#pragma once

#include "displaykit/TCouverture.h"
#include "displaykit/zones/TUneVueDoubleTableDetail.h"

#include <functional>
#include <memory>
#include <optional>

class QEventLoop;
class QScrollArea;
class BoutonImage;
class TLabelHTML;

// The bottom band, the arrow and the height of the content.
enum TTypePopUpFond { tpf_blanc, tpf_gris, tpf_fleshBas, tpf_petitGris, tpf_export, tpf_exportVide };

// Base of every popup: a frame with title and close mark around one panel, shown over a host.
//
// A popup of its own derives from it and gives its panel in its constructor (setPanelContenu). What no layout of the
// panel places it places in OnAffichage, which is called before it shows and whenever its size changes.
class TpopUpModelGenerique : public TCouverture
{
    Q_OBJECT
public:
    explicit TpopUpModelGenerique(QWidget *proprietaire = nullptr);
    ~TpopUpModelGenerique() override;

    // Shows over the whole host, below its tabs, and returns at once.
    void AfficherPleineZone(QWidget *hote);
    // These return when the popup has closed, with Resultat. Without a host they are free windows.
    int AfficherZoneComplete(QWidget *hote);
    int AfficherCentre(QWidget *hote);
    int AfficherDroite(QWidget *hote);
    // In its own size, centred over the control; modal.
    int AfficherModal(QWidget *controle = nullptr);
    // Only the host waits: the rest of the program stays usable.
    int AfficherBloquant(QWidget *hote);
    // Modal, with its bottom edge at a point of the host.
    int AfficherPresControle(QWidget *hote, int x, int y);

    virtual void Fermer();
    // In between it closes only after lacher(), and not at all after a failure.
    void retenir() { ++m_ecritures; }
    void lacher(bool reussi);
    bool EstAffiche() const { return m_affiche; }
    // Whether its closing mark drops what was typed. Escape doesn't close it then, and Alt+F4 asks.
    virtual bool aPerdre() const { return !FermeParEchap; }
    // Whether something would go with the program. Whoever ends that one asks first.
    virtual bool aEnregistrer() const { return aPerdre() || !FermeParEchap || m_ecritures > 0; }

    void setTitre(const QString &html);
    void setIcone(int image);
    void setTypeFond(TTypePopUpFond type);
    void setPanelContenu(QWidget *panel);
    QWidget *panelContenu() const { return m_contenu; }
    void setFermerPossible(bool possible);
    void setCanRedimentionner(bool possible) { m_redimensionnable = possible; }
    void setVoileBlanc(bool voile) { m_voile = voile; }
    // Height of the content box, centred in the host from now on.
    void SetHauteurContenu(int hauteur);
    // Distance from the top of the frame to the panel.
    int DecalageContenu() const { return m_decalage; }
    void placer();

    // A header panel of the popup, with its text.
    void StylerPanel(QWidget *panel, TLabelHTML *texte = nullptr);
    // A result view inside the popup: it is placed with it.
    void SetVueGraph(QWidget *panel, QWidget *graphique, QWidget *bandeBas);
    void SetVueTableau(QWidget *panel, Grille *grille, QWidget *bandeBas);
    void SetVueDoubleTableDetail(QWidget *panel, const TUneVueDoubleTableDetail::Controles &controles);
    TUneVue *VueAttachee() const { return m_vue.get(); }

    int Resultat = 0;
    bool FermeParEchap = true; // not where much is typed
    int LargeurMin = 200;
    int HauteurMin = 200;
    std::function<void()> OnInitialisation; // once, before the first display
    std::function<void()> OnAffichage;
    // Sets its argument to false to stay open.
    std::function<void(bool &autoriser)> OnDemandeFermeture;
    std::function<void()> OnApresFermeture;

protected:
    QRect placeDansHote() const override;
    QRect plein() const override { return corps().adjusted(0, 0, 0, -hauteurFleche()); }
    bool arrete(const QWidget *focus) const override;
    void hotePerdu() override;
    void preparer() override;
    void montree() override;
    void paintEvent(QPaintEvent *) override;
    void resizeEvent(QResizeEvent *) override;
    void closeEvent(QCloseEvent *evenement) override;
    void keyPressEvent(QKeyEvent *evenement) override;
    void mousePressEvent(QMouseEvent *evenement) override;
    void mouseMoveEvent(QMouseEvent *evenement) override;
    void mouseReleaseEvent(QMouseEvent *evenement) override;

private:
    enum class Mode { PleineZone, ZoneComplete, Centre, Droite, Modal, Bloquant, PresControle };
    enum class Geste { Aucun, Deplacer, Redimensionner };

    int afficher(Mode mode, QWidget *hote);
    // What lies beside the host can be used. The other modes stop the whole program.
    bool laisseLibre() const
    {
        return m_mode == Mode::PleineZone || m_mode == Mode::Centre || m_mode == Mode::Bloquant;
    }
    bool remplitHote() const { return m_mode != Mode::Modal && m_mode != Mode::PresControle && hote(); }
    // The frame, in the popup's coordinates.
    QRect corps() const;
    int hauteurBandeBas() const;
    int hauteurFleche() const;
    int abscisseFleche() const;
    QRect poignee() const;
    void placerContenu(const QRect &cadre);
    void disposer();

    TLabelHTML *m_titre;
    BoutonImage *m_fermer;
    QPointer<QWidget> m_contenu;
    QPointer<QScrollArea> m_defilement; // around it, where it has too little room
    std::unique_ptr<TUneVue> m_vue;
    QEventLoop *m_attente = nullptr;
    int m_niveau = 0;                  // of that loop, among those that run
    std::unique_ptr<QObject> m_relais; // from its end until whoever waits goes on
    Mode m_mode = Mode::Modal;
    TTypePopUpFond m_typeFond = tpf_blanc;
    Geste m_geste = Geste::Aucun;
    QPoint m_saisie;
    QPoint m_ancre;
    std::optional<QPoint> m_deplacement;
    int m_icone = 0;
    int m_decalage = 28;
    int m_ecritures = 0;
    bool m_aFermer = false; // when they have ended
    bool m_affiche = false;
    bool m_initialise = false;
    bool m_redimensionnable = false;
    bool m_fermerPossible = true;
    bool m_voile = false;
    bool m_centrerHauteur = false;
    bool m_placement = false;
};
