#pragma once

#include <QImage>
#include <QList>
#include <QObject>
#include <QPointer>

class BandeFiltre;
class BadgeFiltre;
class Grille;
class GroupeRadio;
class QCheckBox;
class QLabel;
class QSpinBox;
class QTextEdit;
class QWidget;
class TLabelHTML;
class TUnPanelFiltre;
class TZeltoButton;
class TZeltoComboBox;

// One filter of a filter panel: the screen's own controls, styled and stacked. A filter in force has a yellow band
// with a link that takes it away: the controls go back to their first item and raise their own events.
//
// A control that is missing or hidden takes no room.
class TUnFiltre : public QObject
{
    Q_OBJECT
public:
    struct Controles
    {
        QLabel *titre = nullptr;
        TZeltoComboBox *combo = nullptr;
        GroupeRadio *radio = nullptr;
        QCheckBox *coche = nullptr;
        QLabel *aide = nullptr;
        TLabelHTML *texte = nullptr;
    };
    TUnFiltre(TUnPanelFiltre *panelFiltre, QWidget *panel, const Controles &c);
    ~TUnFiltre() override;

    QWidget *panel() const { return m_panel; }
    bool Actif() const;

    // Chooses an item by code, without an event; anything but the first puts the filter in force.
    void SetItemIndex(int index);
    void AfficherIndicateur(bool actif);
    // The count beside the list; below 0 none.
    void SetIconeEtat(int nombre);

    // A link under the filter with its icon, such as ii_icone_filtreGroupe. The second stands below the first.
    void SetAideCombo(QLabel *lien, int icone, QLabel *aide = nullptr);
    void SetAideCombo2(QLabel *lien, int icone, QLabel *aide = nullptr);
    void SetSpinEdit(QLabel *titre, QSpinBox *nombre);
    void SetImage(QLabel *image);     // beside the check box
    void AjouterImage(QLabel *image); // beside the next choice of the radio group; may be missing
    void SetGrille(Grille *grille);
    void SetCombosCote(TZeltoComboBox *gauche, TZeltoComboBox *droite);
    void SetMemo(QTextEdit *memo);
    void SetNote(TLabelHTML *note);
    void SetBouton(TZeltoButton *bouton);

    // Places the controls and gives the panel its height.
    void Disposer();

private:
    struct Lien
    {
        QPointer<QLabel> libelle;
        QPointer<QLabel> icone;
        QPointer<QLabel> aide;
    };

    void creerLien(Lien &lien, QLabel *libelle, int icone, QLabel *aide);
    int placerLien(const Lien &lien, int y) const;
    void enlever();

    TUnPanelFiltre *m_panelFiltre;
    QPointer<QWidget> m_panel;
    QPointer<QLabel> m_titre;
    QPointer<TZeltoComboBox> m_combo;
    QPointer<GroupeRadio> m_radio;
    QPointer<QCheckBox> m_case;
    QPointer<QLabel> m_aide;
    QPointer<QLabel> m_image;
    QPointer<Grille> m_grille;
    QPointer<TZeltoComboBox> m_comboGauche, m_comboDroite;
    Lien m_lien1, m_lien2;
    QPointer<QLabel> m_titreNombre;
    QPointer<QSpinBox> m_nombre;
    QPointer<QTextEdit> m_memo;
    QPointer<TLabelHTML> m_note, m_texte;
    QPointer<TZeltoButton> m_bouton;
    QList<QPointer<QLabel>> m_imagesChoix;
    QPointer<BandeFiltre> m_bande;
    QPointer<BadgeFiltre> m_badge;
};
