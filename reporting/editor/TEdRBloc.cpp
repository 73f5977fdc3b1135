#include "reporting/editor/TEdRBloc.h"

#include "UExport/models/UZeltoRtfToXhtml.h"
#include "charts/couleurs.h"
#include "controls/BoutonImage.h"
#include "controls/TZeltoButton.h"
#include "controls/dessinerRectangle.h"
#include "displaykit/libelles.h"
#include "pictures/TFormG.h"
#include "reporting/editor/TZeltoSimpleWysiwyg.h"
#include "reporting/outilsEcran.h"
#include "resources/texts/VariableTextModelExport.h"
#include "resources/texts/screens/TextesExport.h"

#include <QBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QMouseEvent>
#include <QPainter>

static constexpr QColor FOND_TEXTE(0xF3, 0xF4, 0xF5), FOND_DONNEES(0xDC, 0xEC, 0xFF);
static constexpr QColor ENCRE_ACTION(0xCC, 0xC0, 0x22), ENCRE_DONNEES(0x7B, 0xA2, 0xD1);

static int icone(TEdRTypeBloc type)
{
    // In the order of the kinds.
    static const QList<int> icones = {ii_icone_html_p,  ii_icone_html_h1, ii_icone_html_h2, ii_icone_html_h3,
                                      ii_icone_html_h4, ii_icone_html_BQ, ii_NULL,          ii_icone_tableau,
                                      ii_icone_graph,   ii_icone_html_img};
    return icones.value(type, ii_NULL);
}

static QString legende(const TValeurUnBloc &bloc)
{
    switch (bloc.typeBloc) {
    case tb_exportTab:
        return TexteEditeurRapport::tableau();
    case tb_exportGraph:
        return TexteEditeurRapport::graphique();
    case tb_img:
        return TexteEditeurRapport::logo();
    default:
        return bloc.estTitre() || bloc.estTexteRiche() ? TexteEditeurRapport::modifierTexte() : QString();
    }
}

static QString resumeFiltres(const TUneExportation &donnee, const TValeurUnBloc &bloc)
{
    QStringList choix;
    for (const TExportUnFiltre &filtre : donnee.filtres) {
        if (filtre.estDependant() &&
            donnee.ValeurFiltre(bloc, donnee.filtres[filtre.indiceDependance].lettre) != filtre.valeurDependance)
            continue;
        const int valeur = donnee.ValeurFiltre(bloc, filtre.lettre);
        choix << filtre.options.value(filtre.controle == TExportUnFiltre::Case ? valeur - 1 : valeur).libelle;
    }
    choix.removeAll(QString());
    return choix.join(" - ");
}

static QString nomEtOptions(const QString &nom, const QString &options)
{
    return QString("<b style='font-size:14px'>%1</b>&nbsp; <span style='color:%2'>%3</span>")
        .arg(nom.toHtmlEscaped(), ENCRE_DONNEES.name(), options.isEmpty() ? "" : '(' + options.toHtmlEscaped() + ')');
}

static QString decrireImage(const TValeurUnBloc &bloc)
{
    const QString nom = bloc.Option(u"n");
    return nomEtOptions(nom.isEmpty() ? TexteEditeurRapport::aucuneImage() : nom,
                        bloc.alignement() == Qt::AlignLeft    ? TexteEditeurRapport::aGauche()
                        : bloc.alignement() == Qt::AlignRight ? TexteEditeurRapport::aDroite()
                                                              : TexteEditeurRapport::auCentre());
}

TEdRBloc::TEdRBloc(const TValeurUnBloc &valeur, const TUneExportation *donnee)
    : img_deplacer(new BoutonImage(FormG().getImage(ii_icone_deplacer))),
      img_supprimer(new BoutonImage(FormG().getImage(ii_icone_moins))), m_valeur(valeur), m_donnee(donnee),
      m_colonne(new QVBoxLayout(this)), m_vue(creerLibelle({}, 12)),
      m_lienOptions(creerLibelle(TexteEditeurRapport::modifierOptions(), 10, false, ENCRE_ACTION.darker(130)))
{
    setCursor(Qt::PointingHandCursor);
    m_vue->setTextFormat(Qt::RichText);
    m_vue->setWordWrap(true);
    m_vue->setAttribute(Qt::WA_TransparentForMouseEvents); // a click on a link edits too
    m_vue->setMinimumWidth(1);                             // a long address doesn't widen the document
    m_vue->setContentsMargins(22, 0, 0, 0);
    img_deplacer->setToolTip(TextesExport::deplacer());
    img_deplacer->setCursor(Qt::SizeVerCursor);
    img_supprimer->setToolTip(TextesExport::supprimer());

    auto *tete = new QHBoxLayout;
    tete->setSpacing(6);
    tete->addWidget(creerImage(icone(valeur.typeBloc)));
    tete->addWidget(avecPopup() ? creerLibelle(legende(valeur), 13, false, ENCRE_DONNEES)
                                : creerLibelle(legende(valeur), 10, false, ENCRE_ACTION.darker(130)));
    tete->addWidget(m_lienOptions);
    tete->addStretch();
    tete->addWidget(img_deplacer);
    tete->addWidget(img_supprimer);
    tete->addStrut(16);
    m_colonne->setContentsMargins(8, 6, 10, 8);
    m_colonne->setSpacing(4);
    m_colonne->addLayout(tete);
    m_colonne->addWidget(m_vue);
    afficher();
    choisir(false);
}

bool TEdRBloc::avecPopup() const
{
    return m_valeur.typeBloc >= tb_exportTab && m_valeur.typeBloc <= tb_img;
}

void TEdRBloc::setValeur(const TValeurUnBloc &valeur)
{
    m_valeur = valeur;
    afficher();
}

void TEdRBloc::afficher()
{
    if (m_valeur.estTexteRiche())
        m_vue->setText(RtfVersXhtml(m_valeur.valeur).replace("strike>", "s>")); // the label's word for it
    else if (m_valeur.estTitre())
        m_vue->setText(QString("<b style='font-size:%1px'>%2</b>")
                           .arg(QString::number(22 - 2 * m_valeur.typeBloc), m_valeur.valeur.toHtmlEscaped()));
    else if (m_valeur.typeBloc == tb_img)
        m_vue->setText(decrireImage(m_valeur));
    else if (m_donnee)
        m_vue->setText(nomEtOptions(m_donnee->Nom(), resumeFiltres(*m_donnee, m_valeur)));
}

// --- Editing

void TEdRBloc::Editer()
{
    if (m_edition)
        return;
    const bool dejaChoisi = m_choisi;
    choisir(true);
    emit editionCommencee();
    if (m_valeur.estTitre() || m_valeur.estTexteRiche())
        ouvrirEdition();
    else if (dejaChoisi && (m_donnee || m_valeur.typeBloc == tb_img))
        emit popupDemande();
}

void TEdRBloc::ouvrirEdition()
{
    m_edition = new QWidget;
    m_edition->setCursor(Qt::ArrowCursor);
    auto *grille = new QGridLayout(m_edition);
    grille->setContentsMargins(0, 0, 0, 0);
    TZeltoButton *modifier = creerBouton(TextesExport::accepterTexte(), ztb_petitCommande);
    connect(modifier, &TZeltoButton::clicked, this, &TEdRBloc::Valider);
    if (m_valeur.estTitre()) {
        m_titre = new QLineEdit(m_valeur.valeur);
        m_titre->setFont(PoliceArial(14, true));
        connect(m_titre, &QLineEdit::returnPressed, this, &TEdRBloc::Valider);
        grille->addWidget(m_titre, 0, 0);
        grille->addWidget(modifier, 0, 1);
        m_edition->setFocusProxy(m_titre);
    } else {
        m_texte = new TZeltoSimpleWysiwyg;
        m_texte->SetTexte(m_valeur.valeur);
        TZeltoButton *annuler = creerBouton(TexteEditeurRapport::annuler(), ztb_petitCommande);
        connect(annuler, &TZeltoButton::clicked, this, &TEdRBloc::FinEdition);
        grille->setHorizontalSpacing(35);
        grille->addWidget(m_texte, 0, 0, 1, 2);
        grille->addWidget(annuler, 1, 0, Qt::AlignRight);
        grille->addWidget(modifier, 1, 1, Qt::AlignLeft);
        m_edition->setFocusProxy(m_texte);
    }
    m_vue->hide();
    m_colonne->addWidget(m_edition);
    m_edition->show();
    m_edition->setFocus();
}

TValeurUnBloc TEdRBloc::saisie() const
{
    TValeurUnBloc saisie = m_valeur;
    if (m_edition)
        saisie.valeur = m_titre ? m_titre->text().trimmed() : m_texte->GetTexte();
    return saisie;
}

void TEdRBloc::Valider()
{
    if (m_edition)
        setValeur(saisie());
    FinEdition();
}

void TEdRBloc::FinEdition()
{
    if (m_edition) {
        if (m_edition->isAncestorOf(window()->focusWidget()))
            setFocus(); // it would jump to the next control, and the document with it
        m_edition->hide();
        std::exchange(m_edition, nullptr)->deleteLater();
        m_titre = nullptr;
        m_texte = nullptr;
        m_vue->show();
    }
    if (m_choisi)
        choisir(false);
}

// --- Look

void TEdRBloc::choisir(bool choisi)
{
    m_choisi = choisi;
    m_lienOptions->setVisible(choisi && avecPopup());
    montrerOutils(choisi || underMouse());
    update();
}

void TEdRBloc::montrerOutils(bool montrer)
{
    img_deplacer->setVisible(montrer);
    img_supprimer->setVisible(montrer);
}

void TEdRBloc::paintEvent(QPaintEvent *)
{
    QPainter toile(this);
    toile.fillRect(rect(), m_choisi ? Couleur::FondSurligne : avecPopup() ? FOND_DONNEES : FOND_TEXTE);
    if (m_choisi) {
        toile.setPen(Couleur::BordSurligne);
        dessinerRectangle(toile, rect());
    }
}

void TEdRBloc::mousePressEvent(QMouseEvent *evenement)
{
    if (evenement->button() == Qt::LeftButton)
        Editer();
}
