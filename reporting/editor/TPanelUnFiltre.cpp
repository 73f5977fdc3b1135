#include "reporting/editor/TPanelUnFiltre.h"

#include "charts/couleurs.h"
#include "controls/GroupeRadio.h"
#include "controls/TZeltoComboBox.h"
#include "reporting/outilsEcran.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QLabel>

static int valeurInitiale(const TExportUnFiltre &filtre, const TValeurUnBloc &bloc)
{
    const QString texte = bloc.Option(QString(QChar(filtre.lettre)));
    if (filtre.controle == TExportUnFiltre::Case)
        return texte.isEmpty() ? filtre.defaut : texte == "1";
    bool lu = false;
    const int valeur = texte.toInt(&lu);
    return lu && valeur >= 0 && valeur < filtre.options.size() ? valeur : filtre.defaut;
}

TPanelUnFiltre::TPanelUnFiltre(const TExportUnFiltre &filtre, const TValeurUnBloc &bloc)
    : m_valeur(valeurInitiale(filtre, bloc))
{
    auto *colonne = new QVBoxLayout(this);
    colonne->setContentsMargins(0, 6, 0, 4);
    colonne->setSpacing(4);
    if (!filtre.libelle.isEmpty())
        colonne->addWidget(creerLibelle(filtre.libelle, 12, true, Couleur::TitreFiltre));
    QStringList options;
    for (const TExportUnFiltre::Option &option : filtre.options)
        options << option.libelle;
    colonne->addWidget(filtre.controle == TExportUnFiltre::Liste   ? creerListe(options)
                       : filtre.controle == TExportUnFiltre::Radio ? creerGroupe(options)
                                                                   : creerCase(options.value(0)));
}

QWidget *TPanelUnFiltre::creerListe(const QStringList &options)
{
    auto *liste = new TZeltoComboBox;
    for (const QString &option : options)
        liste->AjouterItem(option, liste->count());
    liste->SetIndex(m_valeur);
    connect(liste, &TZeltoComboBox::OnSelectionChange, this, [=, this] { choisir(liste->GetIndex()); });
    return liste;
}

QWidget *TPanelUnFiltre::creerGroupe(const QStringList &options)
{
    auto *groupe = new GroupeRadio(options);
    groupe->SetItemIndex(m_valeur);
    groupe->setMinimumSize(groupe->sizeHint());
    connect(groupe, &GroupeRadio::OnClick, this, [=, this] { choisir(groupe->ItemIndex()); });
    return groupe;
}

QWidget *TPanelUnFiltre::creerCase(const QString &libelle)
{
    auto *boite = new QCheckBox(libelle);
    boite->setChecked(m_valeur == 1);
    connect(boite, &QCheckBox::clicked, this, &TPanelUnFiltre::choisir);
    return boite;
}

void TPanelUnFiltre::choisir(int valeur)
{
    m_valeur = valeur;
    emit change();
}
