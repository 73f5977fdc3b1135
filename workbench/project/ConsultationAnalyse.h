#pragma once

#include "workbench/project/TFormSERV.h"

class TFormProjet;
struct TProjetProfil;

// Opens analyses in the main window: which tab is shown, which module belongs to it, and what the user is told.
class ConsultationAnalyse : public QObject
{
    Q_OBJECT
public:
    ConsultationAnalyse(TFormProjet &fenetre, quint16 port);

    // Shows an analysis of the open project, whose module starts where there is none; profile -1 is the dashboard.
    // `texte` is for the module's screen.
    void consulter(int profil, const QString &texte = {});
    // Before their tabs close: false where one holds changes that aren't stored, and the user wants to keep them.
    bool peutFermer(const QList<int> &profils);
    bool aEnregistrer() const; // whether one does
    // Tabs and modules take the names that the analyses have now.
    void renommer(const QList<TProjetProfil> &profils);

    TFormSERV modules;

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    void montrer(TSlaveInfo *module, const QString &texte);
    void ouvrir(const IdsRapport &ids);
    void ajouterOnglet(const TSlaveInfo *module);
    void oublier(const TSlaveInfo *module, const QString &cause);
    bool estChoisi(const TSlaveInfo *module) const;
    void dire(const QString &message);
    void suivreServeur();

    TFormProjet &m_fenetre;
    QList<IdsRapport> m_ouvertures; // analyses whose report is being looked up
    QTimer m_taille;
    QTimer m_groupes, m_options;
    bool m_groupesPages = false; // the module asked for the page groups
};
