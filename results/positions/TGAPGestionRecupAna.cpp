#include "results/positions/TGAPGestionRecupAna.h"

#include "querystores/SQL_performance.h"

#include <algorithm>

void PeriodeTrafic::ajouter(const TGAPUneRecupAna &recup)
{
    debut = vide() ? recup.dateDebut : std::min(debut, recup.dateDebut);
    fin = vide() ? recup.dateFin : std::max(fin, recup.dateFin);
    recups << recup.id;
}

TGAPGestionRecupAna::TGAPGestionRecupAna(SourceRequetes &base, int idProjet, Genre genre)
{
    TZeltoQuery recup = base.Open(SQL_performance::releves, Valeurs().entier("NUMPRJ", idProjet).entier("TYPE", genre));
    while (recup.suivante())
        m_recups.append({int(recup.entier("id")), recup.date("datestart").date(), recup.date("dateend").date(),
                         int(recup.entier("idsite"))});
}

int TGAPGestionRecupAna::idRecupCouvrant(int idSite, QDate jour) const
{
    for (const TGAPUneRecupAna &recup : m_recups)
        if (recup.idSite == idSite && recup.contient(jour))
            return recup.id;
    return -1;
}

bool TGAPGestionRecupAna::existeRecupCouvrant(QDate jour) const
{
    return std::ranges::any_of(m_recups, [jour](const TGAPUneRecupAna &recup) { return recup.contient(jour); });
}

int TGAPGestionRecupAna::recul(QDate rapport, std::optional<int> idSite) const
{
    for (const int jours : {0, 7, 14}) {
        const QDate jour = rapport.addDays(-jours);
        if (idSite ? idRecupCouvrant(*idSite, jour) >= 0 : existeRecupCouvrant(jour))
            return jours;
    }
    return 7;
}

QList<TGAPUneRecupAna> TGAPGestionRecupAna::listeRecupPeriode(int idSite, int semaines, QDate jour) const
{
    const QDate debut = jour.addDays(-7 * (semaines - 1));
    QList<TGAPUneRecupAna> liste;
    for (const TGAPUneRecupAna &recup : m_recups)
        if (recup.idSite == idSite && recup.dateDebut <= jour && recup.dateFin >= debut)
            liste << recup;
    return liste;
}

PeriodeTrafic TGAPGestionRecupAna::periode(int idSite, int semaines, QDate jour) const
{
    PeriodeTrafic periode;
    for (const TGAPUneRecupAna &recup : listeRecupPeriode(idSite, semaines, jour))
        periode.ajouter(recup);
    return periode;
}

int TGAPGestionRecupAna::nbRecupApres(int idSite, QDate jour) const
{
    return std::ranges::count_if(
        m_recups, [=](const TGAPUneRecupAna &recup) { return recup.idSite == idSite && recup.dateDebut > jour; });
}
