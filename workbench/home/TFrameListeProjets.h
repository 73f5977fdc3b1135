#pragma once

#include "displaykit/tables/TableauResultats.h"
#include "projects/TGestionProjets.h"

#include <QTimer>
#include <QWidget>

struct Atelier;
class QLabel;
class TFrameAttendre;
class TGestionActionTab;

// The list of projects on the home page, with the menu of what can be done with one.
class TFrameListeProjets : public QWidget
{
    Q_OBJECT
public:
    // `page` holds the menu and the questions.
    TFrameListeProjets(Atelier &atelier, QWidget *page, QWidget *parent);

    // A fresh list shows the active projects.
    void SetProjets(const QList<TUnProjet> &projets);
    const QList<TUnProjet> &projets() const { return m_projets; }
    void SetArchives(bool archives);
    bool archives() const { return m_archives; }
    void effacerRecherche();
    void defiler(QKeyEvent *touche); // and the next keys are for it, too

    // Says so over the list when the work lasts; what is quick shows nothing.
    void Attendre(const QString &titre);
    void FinAttendre();

    enum Action { OUVRIR = 0, RENOMMER = 3, ARCHIVER = 4, SUPPRIMER = 5 };
    void ExecuterAction(int action, int idProjet);

signals:
    void ouvrir(const TUnProjet &projet, bool doubleClic);
    // After a change; without success the lists may show what isn't there any more.
    void modifie(bool reussi);

protected:
    void resizeEvent(QResizeEvent *) override;

private:
    void remplir();
    void ouvrirMenu(int ligne);
    TUnProjet *trouver(int id);
    void avertir(const QString &message) const;

    void renommer(const TUnProjet &projet);
    void archiver(const TUnProjet &projet);
    void supprimer(const TUnProjet &projet);
    // Asks first. `suites` reads what the user may not think of: the question ends with it.
    using Question = bool (*)(QWidget *hote, const QString &titre, const QString &question);
    void demander(const TUnProjet &projet, Question poser, const QString &question,
                  std::function<QString(SourceRequetes &)> suites, std::function<void()> agir);
    // Does the work, unless one of the project's analyses runs and a `refus` is given to say so.
    void modifier(const TUnProjet &projet, const QString &refus, std::function<void(SourceRequetes &)> travail,
                  std::function<void()> suite);

    Atelier &m_atelier;
    QWidget *m_page;
    TableauResultats m_tableau{nullptr, TableauProjets, false};
    TGestionActionTab *m_menu;
    QLabel *lb_vide;
    TFrameAttendre *FrameAttendre1;
    QList<TUnProjet> m_projets;
    QList<int> m_montres; // their ids, by row
    bool m_archives = false;
};
