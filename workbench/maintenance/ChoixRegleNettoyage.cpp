#include "workbench/maintenance/ChoixRegleNettoyage.h"

#include "displaykit/LibelleLien.h"
#include "maintenance/TGestionNettoyage.h"
#include "resources/texts/screens/TextesEntretien.h"
#include "workbench/options/champs.h"

#include <QRadioButton>
#include <QTextDocumentFragment>

QWidget *avecLibelle(QAbstractButton *bouton, const QString &html)
{
    auto *libelle = new LibelleLien(html);
    libelle->setTextFormat(Qt::RichText);
    bouton->setAccessibleName(QTextDocumentFragment::fromHtml(html).toPlainText());
    libelle->accompagner(bouton);
    return rangee({bouton, libelle});
}

ChoixRegleNettoyage::ChoixRegleNettoyage(bool automatique)
{
    auto *lignes = new QVBoxLayout(this);
    lignes->setSpacing(14);
    int numero = 0;
    for (const RegleNettoyage &regle : REGLES_NETTOYAGE) {
        const QString texte = regle.gardes > 0 ? TextesEntretien::regleDerniers()
                              : automatique    ? TextesEntretien::regleMoisAuto()
                                               : TextesEntretien::regleMois();
        auto *bouton = new QRadioButton;
        regles.addButton(bouton, numero++);
        lignes->addWidget(
            avecLibelle(bouton, remplir(texte, {{"NOMBRE", regle.gardes > 0 ? regle.gardes : regle.jours / 30}})));
    }
    regles.button(0)->setChecked(true);
}

QString ChoixRegleNettoyage::texte() const
{
    return regles.checkedButton()->accessibleName();
}
