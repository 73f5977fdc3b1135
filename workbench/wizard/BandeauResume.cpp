#include "workbench/wizard/BandeauResume.h"

#include "controls/TZeltoButton.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "displaykit/LibelleLien.h"
#include "displaykit/libelles.h"
#include "pictures/TFormG.h"
#include "workbench/wizard/analysesAssistant.h"

#include <QPainter>

static constexpr int BANDE = 78; // the buttons hang over its lower edge
static constexpr int OPTIONS = 63;

// From left to right.
static constexpr Genre COLONNES[] = {Genre::POS, Genre::NOT, Genre::LEAD, Genre::ANS, Genre::PRES};

BandeauResume::BandeauResume(QWidget *parent)
    : QWidget(parent), lb_modifier(creerLien(TextesAssistant::modifier(), this))
{
    connect(lb_modifier, &LibelleLien::clic, this, &BandeauResume::modifierNom);
    for (const Genre genre : {Genre::POS, Genre::LEAD, Genre::ANS}) {
        TZeltoButton *bouton = creerBouton(TextesAssistant::options(), ztb_normale, this);
        connect(bouton, &TZeltoButton::clicked, this, [this, genre] { emit options(genre); });
        m_options[genre] = bouton;
    }
    setFixedHeight(OPTIONS + m_options[Genre::POS]->height());
}

void BandeauResume::Montrer(const QString &nom, const QSet<Genre> &analyses, const QSet<Genre> &credits)
{
    m_nom = nom;
    m_analyses = analyses;
    m_credits = credits;
    disposer();
    update();
}

QRect BandeauResume::colonne(int place) const
{
    const int largeur = width() / int(std::size(COLONNES));
    return {place * largeur, 37, largeur, BANDE - 37};
}

void BandeauResume::resizeEvent(QResizeEvent *)
{
    disposer();
}

static int debutNom()
{
    return 32 + QFontMetrics(PoliceArial(16)).horizontalAdvance(TexteAssistantProjet::projet() + " ");
}

void BandeauResume::disposer()
{
    lb_modifier->adjustSize();
    const int fin = debutNom() + QFontMetrics(PoliceArial(16, true)).horizontalAdvance(m_nom) + 50;
    lb_modifier->move(std::min(fin, width() - lb_modifier->width() - 20), 11);
    for (int i = 0; i < int(std::size(COLONNES)); ++i)
        if (const auto bouton = m_options.find(COLONNES[i]); bouton != m_options.end()) {
            bouton->second->move(colonne(i).center().x() - bouton->second->width() / 2, OPTIONS);
            bouton->second->setVisible(m_analyses.contains(COLONNES[i]));
        }
}

static void ecrireOmbre(QPainter &toile, const QRect &place, const QString &texte, quint32 ombre, const QColor &couleur)
{
    toile.setPen(CouleurDepuisNombre(ombre));
    toile.drawText(place.translated(1, 1), texte);
    toile.setPen(couleur);
    toile.drawText(place, texte);
}

void BandeauResume::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    const TFormG &images = FormG();
    images.dessinerImage3H(ii_interface_cadre_resum_G, ii_interface_cadre_resum_C, ii_interface_cadre_resum_D, toile,
                           QRect(0, 0, width(), BANDE));
    toile.setFont(PoliceArial(16));
    ecrireOmbre(toile, QRect(32, 8, 200, 22), TexteAssistantProjet::projet(), 14078157, CouleurDepuisNombre(8156786));
    toile.setFont(PoliceArial(16, true));
    const QRect place(debutNom(), 8, lb_modifier->x() - debutNom() - 10, 22);
    ecrireOmbre(toile, place, toile.fontMetrics().elidedText(m_nom, Qt::ElideRight, place.width()), 14339524,
                CouleurDepuisNombre(10246958));

    for (int i = 0; i < int(std::size(COLONNES)); ++i) {
        const QRect zone = colonne(i);
        if (i > 0)
            images.dessinerImage(ii_interface_cadre_resum_separateur, toile, zone.left(), 0);
        if (!m_analyses.contains(COLONNES[i]))
            continue;
        const auto analyse = std::find_if(ANALYSES_ASSISTANT.begin(), ANALYSES_ASSISTANT.end(),
                                          [&](const AnalyseAssistant &a) { return a.genre == COLONNES[i]; });
        const bool credits = m_credits.contains(COLONNES[i]);
        images.dessinerImage(analyse->petitLogo, toile, zone.left() + 20, zone.top() + 5);
        toile.setFont(PoliceArial(11));
        ecrireOmbre(toile, QRect(zone.left() + 44, zone.top() + (credits ? 1 : 5), zone.width() - 46, 16),
                    analyse->nom(), 11248799, Qt::white);
        if (credits) {
            toile.setFont(PoliceArial(9));
            ecrireOmbre(toile, QRect(zone.left() + 44, zone.top() + 14, zone.width() - 46, 12), TexteVJX::avecVJX(),
                        11248799, Qt::white);
        }
    }
}
