#pragma once

#include "displaykit/groups/PanneauGroupes.h"
#include "displaykit/suspendre.h"
#include "displaykit/travailler.h"
#include "runtime/database/SourceRequetes.h"

// What the group editors do with the groups that the database holds (TGestionMC and its like): they are
// created, renamed and deleted at once. Each change runs on a copy: when the database refuses it, all stays as it was,
// and what is being edited stays on the screen.
template<typename Gestion>
class GroupesStockes
{
public:
    // A change gives the group to show afterwards, -1 for none.
    using Changement = std::function<int(SourceRequetes &, Gestion &)>;

    // `choisir` shows what a group holds.
    GroupesStockes(std::shared_ptr<SourceRequetes> base, QWidget *editeur, PanneauGroupes *panneau,
                   std::function<void(int id)> choisir)
        : m_base(std::move(base)), m_editeur(editeur), m_panneau(panneau), m_choisir(std::move(choisir))
    {
        QObject::connect(panneau, &PanneauGroupes::choisi, editeur, m_choisir);
        QObject::connect(panneau, &PanneauGroupes::creer, editeur, [this](const QString &nom) {
            changer([nom](SourceRequetes &base, Gestion &gestion) { return gestion.AjouterGroupe(base, nom); });
        });
        QObject::connect(panneau, &PanneauGroupes::renommer, editeur, [this](int id, const QString &nom) {
            executer(
                [id, nom](SourceRequetes &base, Gestion &gestion) {
                    gestion.RenommerGroupe(base, id, nom);
                    return id;
                },
                [this](int id) { montrerNom(id); });
        });
        QObject::connect(panneau, &PanneauGroupes::supprimer, editeur, [this](int id) {
            changer([id, choisi = m_panneau->courant()](SourceRequetes &base, Gestion &gestion) {
                gestion.SupprimerGroupe(base, id);
                return choisi == id ? -1 : choisi;
            });
        });
    }

    void charger(const Gestion &gestion, int idGroupe = -1)
    {
        m_gestion = gestion;
        m_modifie = false;
        montrer(idGroupe);
    }
    void changer(const Changement &changement)
    {
        executer(changement, [this](int garder) {
            m_modifie = true;
            montrer(garder);
        });
    }
    // What the chosen group holds.
    template<class Contenu>
    void enregistrer(const Contenu &contenu)
    {
        changer([contenu, id = m_panneau->courant()](SourceRequetes &base, Gestion &gestion) {
            gestion.EnregistrerGroupe(base, id, contenu);
            return id;
        });
    }

    const Gestion &gestion() const { return m_gestion; }
    // Whether what the groups hold has changed since charger(). Another name doesn't count.
    bool modifie() const { return m_modifie; }

private:
    void executer(const Changement &changement, const std::function<void(int garder)> &suite)
    {
        using Resultat = std::pair<Gestion, int>;
        const auto reprendre = suspendre(m_editeur);
        travailler<Resultat>(
            m_editeur,
            [changement, base = m_base, copie = m_gestion]() mutable {
                const int garder = changement(*base, copie);
                return Resultat(copie, garder);
            },
            [=, this](const Resultat *resultat) {
                reprendre();
                if (!resultat)
                    return;
                m_gestion = resultat->first;
                suite(resultat->second);
            });
    }
    void montrer(int garder)
    {
        QList<PanneauGroupes::Groupe> groupes;
        for (const auto &groupe : m_gestion.groupes())
            groupes.append({groupe.id, groupe.nom});
        m_panneau->Remplir(groupes, garder);
        m_choisir(garder);
    }
    void montrerNom(int id)
    {
        for (const auto &groupe : m_gestion.groupes())
            if (groupe.id == id)
                m_panneau->montrerNom(id, groupe.nom);
    }

    const std::shared_ptr<SourceRequetes> m_base;
    QWidget *const m_editeur;
    PanneauGroupes *const m_panneau;
    const std::function<void(int)> m_choisir;
    Gestion m_gestion;
    bool m_modifie = false;
};
