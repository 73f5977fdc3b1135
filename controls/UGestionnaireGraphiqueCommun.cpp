#include "controls/UGestionnaireGraphiqueCommun.h"

#include "charts/couleurs.h"
#include "controls/GardePression.h"
#include "controls/TLabelHTML.h"
#include "controls/TZeltoButton.h"
#include "pictures/TFormG.h"
#include "resources/texts/VariableTexteCommunes.h"
#include "runtime/arrondis.h"

#include <QEvent>
#include <QLabel>
#include <QPainter>

#include <cmath>
#include <numeric>

namespace {

void peindreFond(QWidget *widget, const QColor &couleur)
{
    QPalette palette = widget->palette();
    palette.setColor(QPalette::Window, couleur);
    widget->setPalette(palette);
    widget->setAutoFillBackground(true);
}

// One line of a frame: it keeps to its edge of the container.
class Ligne : public QWidget
{
public:
    Ligne(Qt::Edge bord, QWidget *conteneur) : QWidget(conteneur), m_bord(bord)
    {
        peindreFond(this, CouleurCadre);
        setAttribute(Qt::WA_TransparentForMouseEvents);
        conteneur->installEventFilter(this);
        placer();
        show();
    }

protected:
    bool eventFilter(QObject *objet, QEvent *event) override
    {
        if (event->type() == QEvent::Resize)
            placer();
        else if (event->type() == QEvent::ChildAdded)
            raise();
        return QWidget::eventFilter(objet, event);
    }

private:
    void placer()
    {
        const QSize c = parentWidget()->size();
        switch (m_bord) {
        case Qt::TopEdge:
            setGeometry(0, 0, c.width(), 1);
            break;
        case Qt::BottomEdge:
            setGeometry(0, c.height() - 1, c.width(), 1);
            break;
        case Qt::LeftEdge:
            setGeometry(0, 0, 1, c.height());
            break;
        case Qt::RightEdge:
            setGeometry(c.width() - 1, 0, 1, c.height());
            break;
        }
    }
    Qt::Edge m_bord;
};

} // namespace

CouleursModule CouleursDuModule(const QString &code)
{
    const std::pair<QString, QColor> modules[] = {
        {CodeModulePerf(), 0xcd0e1e}, {CodeModuleConc(), 0xff9111}, {CodeModulePop(), 0x2fbedf},
        {CodeModuleSite(), 0x6eb716}, {CodeModuleInd(), 0xb81ed0},  {CodeModulePage(), Couleur::PremierePage},
    };
    for (const auto &[nom, couleur] : modules)
        if (code == nom)
            return {QColor(couleur), Qt::white, QColor(couleur)};
    return {code == CodeErreur() ? QColor(Qt::red) : Couleur::Marque, Qt::white, Couleur::Texte};
}

void StylerPanneau(QWidget *panneau, FondPanneau fond)
{
    if (!panneau)
        return;
    peindreFond(panneau, fond == FondBlanc ? CouleurBlanc : fond == FondGrisClair ? CouleurGrisClair : CouleurGris);
    panneau->setFont(PoliceArial(11));
    if (auto *cadre = qobject_cast<QFrame *>(panneau))
        cadre->setFrameShape(QFrame::NoFrame);
}

void StylerLabelHTML(TLabelHTML *label, int genre)
{
    if (!label || genre < 0 || genre > 3)
        return;
    label->SetBordure(QColor());
    label->SetCouleurTexte(Qt::black);
    label->setFont(PoliceArial(genre == 2 ? 12 : 11));
    if (genre < 2) {
        label->SetFond(genre == 0 ? CouleurBlanc : CouleurGrisClair);
        label->SetMarges({});
        label->SetAutoSize(true);
    } else {
        label->SetFond(QColor());
        label->SetAutoSize(false);
        if (genre == 2)
            label->setFixedHeight(36);
    }
}

void StylerLabel(QLabel *label, int genre, const QColor &couleur)
{
    if (!label)
        return;
    QFont police = PoliceArial(11, genre == 2);
    police.setUnderline(genre == 1);
    label->setFont(police);
    label->setAlignment(Qt::AlignLeft | Qt::AlignTop);
    QPalette palette = label->palette();
    palette.setColor(QPalette::WindowText, genre == 1 ? Couleur::TexteSecondaire : couleur);
    if (genre == 1) {
        palette.setColor(QPalette::Disabled, QPalette::WindowText, Couleur::TexteInactif);
        label->setCursor(Qt::PointingHandCursor);
    }
    label->setPalette(palette);
}

void StylerBoutonCopier(TZeltoButton *bouton)
{
    if (!bouton)
        return;
    bouton->SettypeButton(ztb_copier);
    bouton->SetCaptionAlign(zva_left);
    bouton->SetIconeAlign(zva_left, zvh_top, {10, 0, 0, 0});
    bouton->SetIcones(FormG().getImage(ii_icone_miniCopier));
    bouton->SetProgressionShow(false);
    bouton->SetTransparent(true);
    bouton->SetAutoSize(true);
    bouton->move(GaucheBoutonCopier, EcartBoutonCopier);
}

void StylerBoutonNavigation(TZeltoButton *bouton, int genre, const QColor &fond)
{
    if (!bouton)
        return;
    bouton->SettypeButton(ztb_petitCommande);
    bouton->SetCaption(QString());
    bouton->setFixedWidth(22);
    bouton->SetTransparent(true);
    bouton->SetColor(fond);
    bouton->SetIconeAlign(zva_center, zvh_center);
    GardePression::agirUneFois(bouton, false);
    static const int images[] = {ii_icone_nav_premier, ii_icone_nav_precedent, ii_icone_nav_suivant,
                                 ii_icone_nav_dernier}; // the next picture is the hovered one
    if (genre < 0 || genre > 3)
        return;
    bouton->SetIcones(FormG().getImage(images[genre]));
    bouton->SetimgIconeOver(FormG().getImage(images[genre] + 1));
    bouton->SetimgIconePresser(FormG().getImage(images[genre] + 1));
}

void DessinerBarreProgression(QPainter &toile, const QRect &rect, double pourcent, bool avecSigne, bool avecTexte,
                              const QString &codeModule)
{
    if (rect.width() < 3 || rect.height() < 3)
        return;
    pourcent = qBound(0.0, pourcent, 100.0);
    const CouleursModule couleurs = CouleursDuModule(codeModule);
    const QColor bord(arrondirEntier(couleurs.fond.red() * 0.8), arrondirEntier(couleurs.fond.green() * 0.8),
                      arrondirEntier(couleurs.fond.blue() * 0.8));
    const QRect dedans = rect.adjusted(1, 1, -1, -1);
    const int plein = arrondirEntier(dedans.width() * pourcent / 100);
    toile.fillRect(rect, bord);
    toile.fillRect(dedans, couleurs.fond);
    toile.fillRect(dedans.adjusted(plein, 0, 0, 0), Qt::white);
    if (!avecTexte)
        return;

    const QString texte =
        QString::number(arrondirEntier(pourcent)) + (avecSigne ? QLatin1String(" %") : QLatin1String());
    const LigneTexte ligne(toile.font());
    const int largeur = toile.fontMetrics().horizontalAdvance(texte);
    const bool surBarre = plein >= largeur + 10;
    const int x = rect.left() + plein + 1 + (surBarre ? -largeur - 2 : 2);
    const int y = rect.top() + int(std::ceil((rect.height() - ligne.hauteur - 2) / 2.0));
    toile.setPen(surBarre ? couleurs.texte : couleurs.dehors);
    toile.drawText(x, y + ligne.base, texte);
}

HauteursGrille AjusterHauteurGrille(const MesuresGrille &m, int marge, bool remplir, bool moitie, int hauteur)
{
    if (marge == -1)
        marge = MargeBasGrille;
    const int libre = m.hauteurZone - m.haut;
    int c = hauteur > 0 ? hauteur : (moitie ? int(std::floor(libre / 2.0)) : libre) - marge;

    const bool vertical = m.lignesEntete * m.hauteurEntete + m.lignes * m.hauteurLigne > c;
    const int utile = m.largeur - (vertical ? m.ascenseur + 2 : 0);
    const int horizontal = m.largeurColonnes > utile ? m.ascenseur + 1 : 0;
    const int entete = m.lignesEntete > 0 ? m.hauteurEntete : 0;
    c -= horizontal + entete;
    int lignes = qMax(0, c / qMax(1, m.hauteurLigne));
    if (!remplir)
        lignes = qMin(lignes, m.lignes);

    const int grille = horizontal + lignes * m.hauteurLigne + entete;
    const int bas = m.haut + grille;
    return {grille, bas, (moitie ? m.hauteurZone / 2 : m.hauteurZone) - bas};
}

Etendue PlacerSurColonnes(int gaucheGrille, std::span<const int> largeurs, int premiere, int derniere)
{
    const int nombre = int(largeurs.size());
    premiere = qBound(0, premiere, nombre);
    derniere = qBound(premiere - 1, derniere, nombre - 1);
    const auto debut = largeurs.begin();
    return {std::accumulate(debut, debut + premiere, gaucheGrille - 1),
            std::accumulate(debut + premiere, debut + derniere + 1, 1)};
}

void EncadrerQuatreCotes(QWidget *conteneur)
{
    new Ligne(Qt::TopEdge, conteneur);
    new Ligne(Qt::BottomEdge, conteneur);
    EncadrerCotes(conteneur);
}

void EncadrerCotes(QWidget *conteneur)
{
    new Ligne(Qt::LeftEdge, conteneur);
    new Ligne(Qt::RightEdge, conteneur);
}
