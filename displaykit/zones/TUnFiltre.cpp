#include "displaykit/zones/TUnFiltre.h"

#include "charts/couleurs.h"
#include "controls/GroupeRadio.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "controls/TZeltoComboBox.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/tables/Grille.h"
#include "displaykit/zones/BandeFiltre.h"
#include "displaykit/zones/ControlesAdoptes.h"
#include "displaykit/zones/TUnPanelFiltre.h"
#include "pictures/TFormG.h"
#include "runtime/arrondis.h"

#include <QCheckBox>
#include <QLabel>
#include <QSpinBox>
#include <QTextEdit>

namespace {
constexpr int Gauche = 6;
constexpr int Largeur = 216;

void poserImage(QLabel *label, int image)
{
    label->setPixmap(QPixmap::fromImage(FormG().getImage(image)));
    label->adjustSize();
}

// Behind a text, in the middle of its line.
void poserDerriere(QWidget *image, const QWidget *texte)
{
    if (image)
        image->move(texte->x() + texte->width() + 6, texte->y() + (texte->height() - image->height()) / 2);
}
} // namespace

TUnFiltre::TUnFiltre(TUnPanelFiltre *panelFiltre, QWidget *panel, const Controles &c)
    : m_panelFiltre(panelFiltre), m_panel(panel), m_titre(c.titre), m_combo(c.combo), m_radio(c.radio), m_case(c.coche),
      m_aide(c.aide), m_texte(c.texte)
{
    StylerPanneau(panel, FondBlanc);
    panel->setAutoFillBackground(false); // the column's ground shows through
    adopter({c.titre, c.combo, c.radio, c.coche, c.aide, c.texte}, m_panel);
    if (c.titre)
        StylerLabel(c.titre, 0, Couleur::TitreFiltre);
    if (c.combo)
        c.combo->SetTransparent(true);
    if (c.aide)
        poserImage(c.aide, ii_icone_filtreAide);
    if (c.coche) {
        c.coche->setFocusPolicy(Qt::TabFocus); // a click leaves the keys where they are
        c.coche->setFont(PoliceArial(11));
        QPalette palette = c.coche->palette();
        palette.setColor(QPalette::WindowText, Couleur::TitreFiltre);
        c.coche->setPalette(palette);
    }
    Disposer();
}

TUnFiltre::~TUnFiltre()
{
    delete m_bande;
    delete m_badge;
    delete m_lien1.icone;
    delete m_lien2.icone;
}

bool TUnFiltre::Actif() const
{
    return m_bande;
}

void TUnFiltre::SetItemIndex(int index)
{
    if (m_combo)
        m_combo->SetIndex(index);
    if (m_radio)
        m_radio->SetItemIndex(index);
    if (m_case)
        m_case->setChecked(index != 0);
    AfficherIndicateur(index != 0);
}

void TUnFiltre::AfficherIndicateur(bool actif)
{
    if (actif != Actif()) {
        if (actif) {
            m_bande = new BandeFiltre(m_panel);
            m_bande->show();
            // Once the click is over: the removal deletes the band.
            connect(m_bande, &BandeFiltre::enlever, this, &TUnFiltre::enlever, Qt::QueuedConnection);
        } else {
            m_bande->hide();
            m_bande->deleteLater();
            m_bande = nullptr;
        }
        m_panelFiltre->signalerChangement();
    }
    Disposer();
}

// The controls' own events tell the screen, each once and only where something was chosen.
void TUnFiltre::enlever()
{
    if (!Actif())
        return;
    const bool combo = m_combo && m_combo->GetIndex() != 0;
    const bool radio = m_radio && m_radio->ItemIndex() != 0;
    const bool coche = m_case && m_case->isChecked();
    const bool tous = !combo && !radio && !coche;
    if (m_combo)
        m_combo->SetIndex(0);
    if (m_radio)
        m_radio->SetItemIndex(0);
    if (m_case)
        m_case->setChecked(false);
    const QPointer<TUnFiltre> moi(this);
    AfficherIndicateur(false);
    if (m_combo && (combo || tous))
        emit m_combo->OnSelectionChange();
    if (moi && m_radio && (radio || tous))
        emit m_radio->OnClick();
    if (moi && m_case && (coche || tous))
        emit m_case->clicked(false);
}

void TUnFiltre::SetIconeEtat(int nombre)
{
    if (nombre < 0) {
        delete m_badge;
    } else {
        if (!m_badge) {
            m_badge = new BadgeFiltre(m_panel);
            m_badge->show();
        }
        m_badge->setNombre(nombre);
    }
    Disposer();
}

void TUnFiltre::creerLien(Lien &lien, QLabel *libelle, int icone, QLabel *aide)
{
    delete lien.icone;
    lien = {libelle, new QLabel(m_panel), aide};
    adopter(libelle, m_panel);
    StylerLabel(libelle, 1, {});
    poserImage(lien.icone, icone);
    if (aide) {
        adopter(aide, m_panel);
        poserImage(aide, ii_icone_filtreAide);
        aide->setCursor(Qt::PointingHandCursor);
    }
    Disposer();
}

void TUnFiltre::SetAideCombo(QLabel *lien, int icone, QLabel *aide)
{
    creerLien(m_lien1, lien, icone, aide);
}

void TUnFiltre::SetAideCombo2(QLabel *lien, int icone, QLabel *aide)
{
    creerLien(m_lien2, lien, icone, aide);
}

void TUnFiltre::SetSpinEdit(QLabel *titre, QSpinBox *nombre)
{
    m_titreNombre = titre;
    m_nombre = nombre;
    adopter(titre, m_panel);
    adopter(nombre, m_panel);
    StylerLabel(titre, 0, Qt::black);
    nombre->setFont(PoliceArial(11));
    nombre->setAlignment(Qt::AlignCenter);
    Disposer();
}

void TUnFiltre::SetImage(QLabel *image)
{
    m_image = image;
    adopter(image, m_panel);
    Disposer();
}

void TUnFiltre::AjouterImage(QLabel *image)
{
    m_imagesChoix.append(image);
    adopter(image, m_panel);
    Disposer();
}

void TUnFiltre::SetGrille(Grille *grille)
{
    m_grille = grille;
    adopter(grille, m_panel);
    Disposer();
}

void TUnFiltre::SetCombosCote(TZeltoComboBox *gauche, TZeltoComboBox *droite)
{
    m_comboGauche = gauche;
    m_comboDroite = droite;
    for (TZeltoComboBox *combo : {gauche, droite}) {
        adopter(combo, m_panel);
        combo->SetTransparent(true);
    }
    Disposer();
}

void TUnFiltre::SetMemo(QTextEdit *memo)
{
    m_memo = memo;
    adopter(memo, m_panel);
    memo->setFont(PoliceArial(11));
    Disposer();
}

void TUnFiltre::SetNote(TLabelHTML *note)
{
    m_note = note;
    adopter(note, m_panel);
    QFont police = PoliceArial(11);
    police.setItalic(true);
    note->setFont(police);
    note->SetCouleurTexte(Couleur::Texte);
    note->SetFond(Couleur::FondSurligne);
    note->SetBordure(Couleur::BordSurligne);
    Disposer();
}

void TUnFiltre::SetBouton(TZeltoButton *bouton)
{
    m_bouton = bouton;
    adopter(bouton, m_panel);
    Disposer();
}

int TUnFiltre::placerLien(const Lien &lien, int y) const
{
    const bool visible = montre(lien.libelle);
    if (lien.icone)
        lien.icone->setVisible(visible);
    if (lien.aide)
        lien.aide->setVisible(visible);
    if (!visible)
        return 0;
    lien.icone->move(Gauche, y + 7);
    lien.libelle->adjustSize();
    lien.libelle->move(lien.icone->width() + 12, y + 7);
    poserDerriere(lien.aide, lien.libelle);
    return 19;
}

void TUnFiltre::Disposer()
{
    int y = 4;
    if (montre(m_titre)) {
        m_titre->adjustSize();
        m_titre->move(8, 4);
        m_titre->raise();
        poserDerriere(m_aide, m_titre);
        y = 20;
    }
    if (montre(m_case)) {
        m_case->adjustSize();
        m_case->move(7, y + 5);
        poserDerriere(m_image, m_case);
        if (!montre(m_titre))
            poserDerriere(m_aide, m_case);
        y += 19 + int(m_case->text().count('\n')) * m_case->fontMetrics().lineSpacing();
    }
    if (montre(m_combo)) {
        m_combo->setGeometry(Gauche, y + 5, m_badge ? 182 : 219, m_combo->sizeHint().height());
        if (m_badge)
            m_badge->move(195, m_combo->y() + 3);
        y += 24;
    }
    if (montre(m_comboGauche)) {
        const int hauteur = m_comboGauche->sizeHint().height();
        m_comboGauche->setGeometry(Gauche, y + 5, 100, hauteur);
        m_comboDroite->setGeometry(Gauche + 119, y + 5, 100, hauteur);
        y += 24;
    }
    const bool radio = montre(m_radio);
    if (radio) {
        const int hauteur = int(m_radio->Items().size()) * 18 + 17;
        m_radio->setGeometry(Gauche, y - 5, m_imagesChoix.isEmpty() ? Largeur : 198, hauteur);
        for (int i = 0; i < m_imagesChoix.size(); ++i) {
            if (m_imagesChoix[i])
                m_imagesChoix[i]->move(Gauche + m_radio->width(), m_radio->y() + 17 * i + 15);
        }
        y += hauteur - 22;
    }
    if (montre(m_lien1.libelle) && radio)
        y += 10;
    y += placerLien(m_lien1, y);
    y += placerLien(m_lien2, y);
    if (montre(m_nombre)) {
        m_nombre->adjustSize();
        m_titreNombre->adjustSize();
        m_titreNombre->move(Gauche, y + 8);
        m_nombre->move(225 - m_nombre->width(), y + 5);
        y += 19;
    }
    if (montre(m_grille)) {
        // Up to five rows have the room of seven and no scroll bar.
        const int lignes = m_grille->nombreAffichees() > 5 ? 5 : 7;
        m_grille->setGeometry(Gauche, y + 8, Largeur, lignes * m_grille->hauteurDefaut() + 4);
        y += m_grille->height() + 10;
    }
    if (montre(m_memo)) {
        m_memo->setGeometry(Gauche, y + 8, Largeur, 80);
        y += m_memo->height() + 10;
    }
    if (montre(m_note)) {
        m_note->setGeometry(Gauche, y + 8, Largeur, m_note->heightForWidth(Largeur));
        y += m_note->height() + 10;
    }
    if (montre(m_bouton)) {
        const int largeur = m_bouton->GetAutoSizeTaille();
        m_bouton->setGeometry(arrondirEntier((m_panel->width() - largeur) / 2.0), y + 8, largeur,
                              m_bouton->sizeHint().height());
        y += m_bouton->height() + 10;
    }
    if (montre(m_texte)) {
        m_texte->setGeometry(Gauche, y, Largeur, m_texte->heightForWidth(Largeur));
        y += m_texte->height();
    }
    m_panel->resize(m_panel->width(), y + 11);
    if (m_bande) {
        m_bande->setGeometry(m_panel->rect());
        m_bande->lower();
    }
}
