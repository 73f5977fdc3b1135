#pragma once

#include <QList>
#include <QString>

#include <functional>

// An item of a filter's list.
struct Choix
{
    QString libelle;
    int valeur;
    bool titre = false; // a heading
};

// One for each element, with its id as value. `nom` is a member or a function.
template<class Elements, class Nom>
QList<Choix> lister(const Elements &elements, Nom nom)
{
    QList<Choix> choix;
    for (const auto &element : elements)
        choix.append({std::invoke(nom, element), element.id});
    return choix;
}

inline QList<Choix> operator+(const Choix &premier, QList<Choix> suite)
{
    suite.prepend(premier);
    return suite;
}

// Groups, then single items, each under its heading. The value of a group is minus its id.
QList<Choix> groupesPuisElements(const QString &titreGroupes, const QList<Choix> &groupes, const QString &titre,
                                 const QList<Choix> &elements);
