#pragma once

#include "workbench/project/TSlaveInfo.h"

class FenetreHote;
class ServeurLien;

// The module host: starts the module programs, keeps one of their windows in the main window and passes on what the
// modules and the task server have to say.
class TFormSERV : public QObject
{
    Q_OBJECT
public:
    explicit TFormSERV(QWidget &fenetre, quint16 port = PORT_MODULES);
    ~TFormSERV() override;

    // False while another program holds the port: then no module can be started.
    bool enEcoute() const;

    // The module of an analysis, whatever the report; none once it was told to close before it was ready.
    TSlaveInfo *chercher(const IdsRapport &ids) const;
    TSlaveInfo *LancerModule(const IdsRapport &ids, Genre genre, const QString &nom);
    void FermerModule(const IdsRapport &ids);

    // Its window takes the place of the one before it. A module that isn't ready shows nothing yet.
    void montrer(TSlaveInfo *module);
    void CacherModule() { montrer(nullptr); }
    // After the main window got another size.
    void AfficherModuleCourant();

    void EnvoyerProgression(const IdsRapport &ids, int valeur);
    void EnvoyerFinAnalyse(const IdsRapport &ids);
    void EnvoyerDebutAnalyse(const IdsRapport &ids);
    void EnvoyerRafraichir(const IdsRapport &ids, const QString &etape);
    void EnvoyerExporter(const IdsRapport &ids);
    void renommer(const IdsRapport &ids, const QString &nom);
    void DiffuserChangementGroupes(GenreGroupes genre, int nombre);
    void DiffuserNettoyage();
    void DiffuserTrafic();
    void DiffuserPoidsMotsCles();
    void DiffuserAide(bool masquer);

    // Ends all modules; returns when the last one is gone.
    void terminer();

signals:
    void lance(TSlaveInfo *module); // its program runs
    void pret(TSlaveInfo *module);  // its report can be shown, anew after each load
    void montre();                  // the chosen one covers its area
    // It is about to be forgotten. Without a cause it ended as it should.
    void fini(TSlaveInfo *module, const QString &cause);

    void groupesDemandes(int genre);
    void searchConsoleDemandee();
    void pageDemandee(const QString &adresse);

private:
    void traiter(Lien &lien, int code, const QString &texte);
    void accueillir(Lien &lien, const QString &texte);
    TSlaveInfo *moduleDe(const Lien *lien) const;
    void placer(TSlaveInfo *module);
    void envoyer(const IdsRapport &ids, int code, const QString &texte);
    void diffuser(int code, const QString &texte);
    QString nouvelleIdentite();

    QWidget &m_fenetre;
    const QString m_phrase;
    ServeurLien *m_serveur;
    FenetreHote *m_hote;
    QList<TSlaveInfo *> m_modules;
    QPointer<TSlaveInfo> m_courant;
    double m_derniereIdentite = 0;
};
