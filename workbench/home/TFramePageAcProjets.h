#pragma once

#include "displaykit/DernierTravail.h"
#include "projects/TGestionProjets.h"

#include <QTimer>
#include <QWidget>

struct Atelier;
class BoutonImage;
class QLabel;
class QPushButton;
class TFrameDernieresAnalyses;
class TFrameInfoZeltoProjet;
class TFrameListeProjets;
class TZeltoBandeauMessage;
class TZeltoButton;
class TframeVJXBas;
class TframeVJXHaut;

// The home page: the projects, the latest analyses, and banners above them.
class TFramePageAcProjets : public QWidget
{
    Q_OBJECT
public:
    explicit TFramePageAcProjets(Atelier &atelier, QWidget *parent = nullptr);

    // Reads both lists anew. Calls in a burst make one reading.
    void Recharger();
    // The maker's news, unless the user has closed them before.
    void montrerNouvelles();
    void AppliquerAide(); // the help banner follows the setting
    void montrerArchives(bool archives);
    const QList<TUnProjet> &projets() const;
    int nombreLectures() const { return m_lecture.tour(); }
    bool enLecture() const { return m_lecture.enCours(); }

    TZeltoButton *bt_creerProjet;
    TZeltoBandeauMessage *message_echec;
    TFrameListeProjets *FrameListeProjets1;
    TFrameDernieresAnalyses *FrameDernieresAnalyses1;

signals:
    void lu(); // both lists are up to date
    void ouvrirProjet(const TUnProjet &projet, bool doubleClic);
    void ouvrirAnalyse(int idProjet, int idProfil);
    void gestionnaireTaches();
    void comptesGoogle(); // the help banner leads to the options

protected:
    void resizeEvent(QResizeEvent *) override;
    void paintEvent(QPaintEvent *) override;
    void keyPressEvent(QKeyEvent *touche) override;

private:
    void lire();
    void montrerNouveaux(const QList<TUnProjet> &avant);
    void lireRapports();
    void finirLecture(const QString &erreur);
    void disposer();
    void montrerVue();

    Atelier &m_atelier;
    QLabel *lb_titre;
    BoutonImage *img_basculArchi;
    QPushButton *lb_basculArchi;
    TFrameInfoZeltoProjet *FrameInfoZeltoProjet1;
    TZeltoBandeauMessage *message_aide;
    QWidget *PanelContenuListe;
    TframeVJXHaut *frameVJXHaut1;
    TframeVJXBas *frameVJXBas1;
    QTimer m_rafale, m_nouvelEssai;
    DernierTravail m_lecture;
    QString m_dateInfoVue;
};
