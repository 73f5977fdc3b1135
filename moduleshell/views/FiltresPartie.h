#pragma once

#include "moduleshell/ServicesModule.h"
#include "moduleshell/views/Choix.h"

#include <QHash>
#include <QObject>

#include <QPointer>
#include <functional>

class EcranVues;
class GroupeRadio;
class LibelleLien;
class PagesCourbes;
class QCheckBox;
class QLineEdit;
class QSpinBox;
class TUnFiltre;
class TUnPanelFiltre;
class TZeltoBTMultiple;
class TZeltoComboBox;
class TpopUPonderation2;
struct TdatasetOR;

// The filters of one part, and the memory of what they said when the part was last filled: when the data for another
// choice can't be read, they go back to what is shown. A part that adds none has no filter column.
class FiltresPartie : public QObject
{
public:
    using Action = std::function<void()>;
    // With `Tous` the first item filters nothing, and any other puts the filter in force.
    enum Premier { Ordinaire, Tous };

    // `recalculer` is what a filter without an action of its own does; `demandes` counts the jobs of the part.
    FiltresPartie(EcranVues &ecran, Action recalculer, std::function<int()> demandes);

    // --- In the filter column, from the top
    TZeltoComboBox *ajouterListe(const QString &titre, Premier premier, Action surChoix = {});
    GroupeRadio *ajouterChoix(const QString &titre, const QStringList &choix, Action surChoix = {});
    // When ticked it is a filter in force, if `filtre`.
    QCheckBox *ajouterCase(const QString &libelle, bool filtre, Action surChoix = {}, const QString &aide = {});
    // Under a filter, at most two. `aide` is the text of a help icon behind the link.
    LibelleLien *ajouterLien(TUnFiltre *filtre, const QString &texte, int icone, Action surClic,
                             const QString &aide = {});
    LibelleLien *ajouterLienGroupes(TUnFiltre *filtre, GenreGroupes groupes, const QString &aide = {});
    // Opens the editor of those weights; `dataset` then gives the engines and keywords to list.
    LibelleLien *ajouterLienPoids(TUnFiltre *filtre, const QString &texte, ServicesModule::Ponderation ponderation,
                                  std::function<TdatasetOR()> dataset, const QString &aide = {});
    // For filters of another make; their controls are then given to `suivre`.
    TUnPanelFiltre *panel();
    int place() const { return m_place; } // in the filter zone; -1 without filters

    // The filter that one of these controls stands in.
    TUnFiltre *de(const QWidget *controle) const { return m_filtres.value(controle); }
    void montrer(TUnFiltre *filtre, bool visible) const;
    void montrer(const QWidget *controle, bool visible) const { montrer(de(controle), visible); }

    // With `garder` the chosen value stays, when it is still there; else the item at `defaut` is chosen.
    void remplir(TZeltoComboBox *liste, const QList<Choix> &choix, bool garder, int defaut = 0) const;
    // The same, with `nombre` written beside the list.
    void remplirEtCompter(TZeltoComboBox *liste, const QList<Choix> &choix, bool garder, qsizetype nombre,
                          int defaut = 0) const;
    // These choose by code: no action follows.
    void choisirValeur(TZeltoComboBox *liste, int valeur, int defaut = 0) const;
    void cocher(QCheckBox *caseACocher, bool coche) const;

    // --- Whatever else a job depends on, wherever it stands
    void suivre(TZeltoComboBox *liste);
    void suivre(GroupeRadio *radio);
    void suivre(QCheckBox *caseACocher);
    void suivre(TZeltoBTMultiple *bascule);
    void suivre(QLineEdit *texte);
    void suivre(QSpinBox *nombre);
    void suivre(PagesCourbes *pages);
    // A member of the part, such as the directory that is open.
    template<class Valeur>
    void suivreValeur(Valeur &valeur)
    {
        retenir([&valeur] { return Action([&valeur, copie = valeur] { valeur = copie; }); });
    }

    void memoriser();
    void restaurer() const;

private:
    struct Suivi
    {
        std::function<Action()> noter; // gives what brings the present choice back
        Action revenir;
    };

    void retenir(std::function<Action()> noter);
    Action reaction(Action surChoix);
    void indiquer(const QWidget *controle, bool actif) const;

    EcranVues &m_ecran;
    const Action m_recalculer;
    const std::function<int()> m_demandes;
    int m_place = -1;
    QHash<const QWidget *, TUnFiltre *> m_filtres;
    QList<const QWidget *> m_indiques; // controls whose filter shows when it is in force
    QList<const TUnFiltre *> m_avecLien;
    QList<Suivi> m_suivis;
    QPointer<TpopUPonderation2> m_ponderation;
};
