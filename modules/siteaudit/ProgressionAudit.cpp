#include "modules/siteaudit/ProgressionAudit.h"

#include "controls/UZeltoCommun.h"
#include "displaykit/libelles.h"
#include "moduleshell/ServicesModule.h"
#include "resources/texts/VariableTextAnas.h"
#include "resources/texts/screens/TextesSite.h"
#include "results/site/progressionCrawl.h"

#include <QLabel>
#include <QPlainTextEdit>
#include <QVBoxLayout>

using VariableTextAnas::Etapes;

namespace {
const QLatin1String CodePhase("000");
constexpr int PhaseCrawl = 0;

QString libelleEtape(const QString &code)
{
    const QHash<QString, QString> libelles{
        {Etape::AS, Etapes::attenteCrawl()},     {Etape::WFI, Etapes::attenteFinalisation()},
        {Etape::CRS, Etapes::crawlEnCours()},    {Etape::AAL, Etapes::attenteParse()},
        {Etape::ADL, Etapes::parse()},           {Etape::ALR, Etapes::attenteLinking()},
        {Etape::CLR, Etapes::linking()},         {Etape::ACS, Etapes::attenteSortants()},
        {Etape::CLS, Etapes::controleSortants()}};
    return libelles.value(code, code);
}

QString libellePhase(int phase, const QString &detail)
{
    const QStringList libelles{Etapes::crawl(), Etapes::preparation(), Etapes::pages(),      Etapes::mots(),
                               Etapes::liens(), Etapes::linkRank(),    Etapes::profondeur(), Etapes::sortants()};
    return remplir(libelles.value(phase, CodePhase), {{"ETAPE", detail}});
}

QLayout *ligne(const QString &titre, QLabel *valeur)
{
    auto *libelles = new QHBoxLayout;
    libelles->setContentsMargins(8, 0, 0, 0);
    libelles->setSpacing(6);
    libelles->addWidget(creerLabel(titre, nullptr, 13));
    libelles->addWidget(valeur, 1);
    return libelles;
}
} // namespace

ProgressionAudit::ProgressionAudit(ServicesModule &services)
    : PanneauProgression(BarreProgression::Site), m_services(services),
      LabelEtatEncours(creerLabel({}, nullptr, 13, true)), LabelProgrNbrCrawl(creerLabel({}, nullptr, 13, true)),
      prog_ProgOR(new BarreProgression(BarreProgression::Site, Qt::white)), Memo1(new QPlainTextEdit),
      m_detailCrawl(new QWidget)
{
    Memo1->setReadOnly(true);
    Memo1->setLineWrapMode(QPlainTextEdit::NoWrap);
    Memo1->setFont(PoliceArial(12));
    Memo1->setFixedHeight(110);
    auto *crawl = new QVBoxLayout(m_detailCrawl);
    crawl->setContentsMargins(0, 20, 0, 0);
    crawl->addLayout(ligne(TextesSite::dernieresPages(), LabelProgrNbrCrawl));
    crawl->addWidget(Memo1);

    auto *Panel_ProgCompl = new QWidget;
    auto *lignes = new QVBoxLayout(Panel_ProgCompl);
    lignes->setContentsMargins(90, 20, 90, 0);
    lignes->addLayout(ligne(TextesSite::action(), LabelEtatEncours));
    lignes->addWidget(prog_ProgOR);
    lignes->addWidget(m_detailCrawl);
    ajouterDetail(Panel_ProgCompl);

    TimerTempsReel.setSingleShot(true);
    TimerTempsReel.setInterval(1000);
    connect(&TimerTempsReel, &QTimer::timeout, this, &ProgressionAudit::suivreCrawl);
}

void ProgressionAudit::ouvrir(const IdsRapport &ids, bool)
{
    PanneauProgression::ouvrir(ids, false); // the crawl has taken the place of the former one
    m_ids = ids;
    m_lecture.couper();
    LabelProgrNbrCrawl->clear();
    Memo1->clear();
    etape({});
}

void ProgressionAudit::etape(const QString &etat)
{
    const bool enPhase = etat.startsWith(CodePhase);
    const QString champs = etat.mid(CodePhase.size());
    const int phase = champs.section('#', 0, 0).toInt();
    LabelEtatEncours->setText(enPhase          ? libellePhase(phase, champs.section('#', 2))
                              : etat.isEmpty() ? TextesSite::actionInconnue()
                                               : libelleEtape(etat.left(CodePhase.size())));
    prog_ProgOR->setPourcent(champs.section('#', 1, 1).toInt());
    prog_ProgOR->setVisible(enPhase);
    m_crawl = enPhase && phase == PhaseCrawl;
    m_detailCrawl->setVisible(m_crawl);
    suivreCrawl();
}

// A second after each answer, for as long as someone can see it.
void ProgressionAudit::suivreCrawl()
{
    if (!m_crawl || !isVisible() || m_lecture.enCours() || TimerTempsReel.isActive())
        return;
    m_lecture.lancer<ProgressionCrawl>(
        [base = m_services.base, ids = m_ids] { return ChargerProgressionCrawl(*base, ids); },
        [this](const ProgressionCrawl &crawl) {
            LabelProgrNbrCrawl->setText(
                remplir(Etapes::nbPages(), {{"NB", QString("%1/%2").arg(crawl.lues).arg(crawl.connues)}}));
            Memo1->setPlainText(crawl.dernieres.join('\n'));
        },
        [this](const QString &erreur) {
            if (!erreur.isEmpty())
                Memo1->setPlainText(erreur);
            TimerTempsReel.start();
        });
}
