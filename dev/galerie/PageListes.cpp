/*
 * Puts sample combo boxes on one gallery page, so that their look and their signals can be tried
 * by hand. A helper builds each box, adds it to the form and sends its signals to noter; the page
 * then fills the boxes with short, disabled, hovered, grouped and very long contents. The boxes
 * share no state, and each one is filled after its signals are connected.
 */
#include "dev/galerie/Galerie.h"

#include "controls/TZeltoComboBox.h"
#include "controls/UGestionnaireGraphiqueCommun.h"
#include "resources/texts/VariableTexteCommunes.h"

#include <QFormLayout>

// Returns the box still empty, for the caller to fill; addRow has already given it to the widget
// that carries the form.
static TZeltoComboBox *liste(QFormLayout *page, const QString &nom)
{
    auto *boite = new TZeltoComboBox;
    boite->setFixedWidth(220);
    page->addRow(nom, boite);
    QObject::connect(boite, &TZeltoComboBox::OnSelectionChange, boite, [boite] {
        noter(QStringLiteral("OnSelectionChange : %1 (%2)").arg(boite->GetTexte()).arg(boite->GetValeur()));
    });
    // The chosen text is noted beside the ticked item, to show whether ticking also moved the
    // choice.
    QObject::connect(boite, &TZeltoComboBox::OnCheckChange, boite, [boite](const TZeltoComboBoxItem *item) {
        noter(QStringLiteral("OnCheckChange : %1 %2, chosen: %3")
                  .arg(item->Libelle, item->Coche ? QStringLiteral("ticked") : QStringLiteral("not ticked"),
                       boite->GetTexte()));
    });
    QObject::connect(boite, &TZeltoComboBox::OnClickIcone, boite, [boite](const TZeltoComboBoxItem *item) {
        noter(QStringLiteral("OnClickIcone : %1, chosen: %2").arg(item->Libelle, boite->GetTexte()));
    });
    return boite;
}

static void remplirPays(TZeltoComboBox *boite)
{
    boite->SetPngImageCollection(PngListeNatio);
    // One country code serves twice, as the value of the item and as the number of its flag in
    // PngListeNatio.
    for (int i = 0; i < TabPays.taille(); ++i)
        boite->AjouterItem(TabPays[i], TabPays.code(i))->IconeGauche = TabPays.code(i);
    boite->SetIndex(0);
}

static const PageGalerie page("TZeltoComboBox", [] {
    auto *page = new QWidget;
    auto *formulaire = new QFormLayout(page);
    StylerPanneau(page, FondGris);

    TZeltoComboBox *simple = liste(formulaire, QStringLiteral("plain"));
    // Empty texts are skipped without renumbering: the value stays the index in TexteBoutons,
    // which can differ from the position in the list.
    for (int i = 0; i < TexteBoutons.taille(); ++i)
        if (!TexteBoutons[i].isEmpty())
            simple->AjouterItem(TexteBoutons[i], i);
    simple->SetIndex(0);

    remplirPays(liste(formulaire, QStringLiteral("flags")));
    TZeltoComboBox *survolee = liste(formulaire, QStringLiteral("hovered"));
    remplirPays(survolee);
    survoler(survolee);
    TZeltoComboBox *inactive = liste(formulaire, QStringLiteral("disabled"));
    remplirPays(inactive);
    inactive->setEnabled(false);

    TZeltoComboBox *cases = liste(formulaire, QStringLiteral("boxes, icons, titles"));
    cases->SetPngImageCollection(PngIcones);
    cases->SetTransparent(true);
    for (int groupe = 1; groupe <= 3; ++groupe) {
        cases->AjouterTitre(QStringLiteral("%1 %2").arg(TexteListesMoteurs::choisir()).arg(groupe));
        for (int i = 0; i < 10; ++i) {
            // The value holds both numbers: group 2, item 3 reads "2.3" and has value 203. Ten
            // items a group keep the values distinct.
            TZeltoComboBoxItem *item = cases->AjouterItem(QStringLiteral("%1.%2").arg(groupe).arg(i), groupe * 100 + i);
            item->AvecCase = true;
            // Ticks items 0, 3, 6 and 9 of each group.
            item->Coche = i % 3 == 0;
            item->IconeDroite = 28;
        }
    }
    cases->SetIndex(1);

    TZeltoComboBox *longue = liste(formulaire, QStringLiteral("5000 items"));
    longue->SetPngImageCollection(PngListeNatio);
    // The remainder keeps the icon between 0 and 78: item 78 has icon 78, item 79 starts again at
    // 0.
    for (int i = 0; i < 5000; ++i)
        longue->AjouterItem(QStringLiteral("https://www.example.com/page-%1.html").arg(i), i)->IconeGauche = i % 79;
    longue->SetIndex(0);
    return page;
});
