#include "displaykit/tables/EditeurGrille.h"

#include "displaykit/tables/Grille.h"

#include <QAbstractItemView>
#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QSpinBox>

EditeurGrille::EditeurGrille(Grille &grille) : m_grille(grille) {}

void EditeurGrille::ouvrir(int colonne, int ligne)
{
    fermer(true);
    const QRect zone = m_grille.rectangleCellule(colonne, ligne);
    if (zone.isEmpty())
        return;
    m_colonne = colonne;
    m_ligne = ligne;
    m_avant = m_grille.texte(colonne, ligne);
    m_controle = creer(m_avant);
    m_controle->setFont(m_grille.font());
    m_controle->setGeometry(zone);
    m_controle->installEventFilter(this);
    m_controle->show();
    m_controle->setFocus();
    if (auto *liste = qobject_cast<QComboBox *>(m_controle))
        liste->showPopup();
}

QWidget *EditeurGrille::creer(const QString &texte)
{
    const EditeurColonne reglage = m_grille.editeur(m_colonne);
    QWidget *parent = m_grille.viewport();
    if (reglage.type == EditeurColonne::Liste) {
        auto *liste = new QComboBox(parent);
        liste->addItems(reglage.choix);
        liste->setCurrentText(texte);
        connect(liste, &QComboBox::currentTextChanged, this, &EditeurGrille::saisir);
        connect(liste, &QComboBox::activated, this, [this] { fermer(true); });
        return liste;
    }
    if (reglage.type == EditeurColonne::Nombre) {
        auto *nombre = new QSpinBox(parent);
        nombre->setFrame(false);
        nombre->setRange(reglage.minimum, reglage.maximum);
        nombre->setValue(texte.toInt());
        nombre->selectAll();
        connect(nombre, &QSpinBox::textChanged, this, &EditeurGrille::saisir);
        return nombre;
    }
    auto *saisie = new QLineEdit(texte, parent);
    saisie->setFrame(false);
    saisie->selectAll();
    connect(saisie, &QLineEdit::textEdited, this, &EditeurGrille::saisir);
    return saisie;
}

QString EditeurGrille::valeur() const
{
    if (const auto *liste = qobject_cast<QComboBox *>(m_controle))
        return liste->currentText();
    if (auto *nombre = qobject_cast<QSpinBox *>(m_controle)) {
        nombre->interpretText();
        return nombre->text();
    }
    return static_cast<QLineEdit *>(m_controle.data())->text();
}

void EditeurGrille::saisir(const QString &texte)
{
    emit m_grille.editionChangee(m_colonne, m_ligne, texte);
}

void EditeurGrille::fermer(bool garder)
{
    if (!m_controle)
        return;
    QString texte = garder ? valeur() : m_avant;
    QWidget *controle = m_controle;
    m_controle = nullptr; // the loss of the focus comes back here
    const bool avaitFocus = controle->hasFocus() || controle->isAncestorOf(QApplication::focusWidget());
    controle->hide();
    controle->deleteLater();
    if (avaitFocus)
        m_grille.setFocus();
    if (garder && m_grille.m_validerEdition && !m_grille.m_validerEdition(m_colonne, m_ligne, texte))
        texte = m_avant;
    if (m_colonne < m_grille.nombreColonnes() && m_ligne < m_grille.nombreLignes())
        m_grille.setTexte(m_colonne, m_ligne, texte);
    emit m_grille.editionTerminee(m_colonne, m_ligne);
}

bool EditeurGrille::eventFilter(QObject *objet, QEvent *evenement)
{
    if (objet != m_controle)
        return false;
    if (evenement->type() == QEvent::FocusOut) {
        // A menu takes it for a while, and so does the open list.
        const auto *liste = qobject_cast<QComboBox *>(m_controle);
        const bool revient = static_cast<QFocusEvent *>(evenement)->reason() == Qt::PopupFocusReason;
        if (!revient && !(liste && liste->view()->isVisible()))
            fermer(true);
        return false;
    }
    if (evenement->type() != QEvent::KeyPress)
        return false;
    switch (static_cast<QKeyEvent *>(evenement)->key()) {
    case Qt::Key_Escape:
        fermer(false);
        return true;
    case Qt::Key_Return:
    case Qt::Key_Enter:
        fermer(true);
        return true;
    case Qt::Key_Tab: {
        const int colonne = m_colonne;
        const int rang = m_grille.rangLigne(m_ligne) + 1;
        fermer(true);
        if (rang > 0 && rang < m_grille.nombreAffichees()) {
            const int ligne = m_grille.lignesAffichees()[size_t(rang)];
            m_grille.setCelluleCourante(colonne, ligne);
            m_grille.editer(colonne, ligne);
        }
        return true;
    }
    default:
        return false;
    }
}
