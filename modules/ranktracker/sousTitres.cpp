#include "modules/ranktracker/sousTitres.h"

#include "controls/TZeltoComboBox.h"
#include "controls/TextesAffichage.h"
#include "resources/texts/VariableText.h"

using VariableText::EntetesVues;

QString pourSite(const TZeltoComboBox &sites)
{
    return sites.GetValeur() < 1 ? EntetesVues::pourTousSites()
                                 : remplirHTML(EntetesVues::pourSite(), {{"URL", sites.GetTexte()}});
}

QString pourMoteur(const TZeltoComboBox &moteurs)
{
    return moteurs.GetValeur() < 1 ? EntetesVues::pourTousMoteurs()
                                   : remplirHTML(EntetesVues::pourMoteur(), {{"OR", moteurs.GetTexte()}});
}

QString pourGroupeMC(const TZeltoComboBox &groupes)
{
    return groupes.GetIndex() < 1 ? EntetesVues::pourTousMotsCles()
                                  : remplirHTML(EntetesVues::pourGroupeMotsCles(), {{"GMC", groupes.GetTexte()}});
}

QString pourMotsCles(const TZeltoComboBox &liste)
{
    return liste.GetValeur() < 1 ? pourGroupeMC(liste)
                                 : remplirHTML(EntetesVues::pourMotCle(), {{"MC", liste.GetTexte()}});
}

QString virguleALaFin(const QString &morceau)
{
    return morceau.startsWith(", ") ? morceau.mid(2) + ", " : morceau;
}

QString periodeTrafic(QDate debut, QDate fin)
{
    return remplirHTML(EntetesVues::periodeTrafic(),
                       {{"DATEDEBUT", debut.toString("dd/MM/yyyy")}, {"DATEFIN", fin.toString("dd/MM/yyyy")}});
}

QString finirSousTitre(const QString &html)
{
    return ColorerGras1(html.endsWith(", ") ? html.chopped(2) : html);
}
