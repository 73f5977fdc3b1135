#include "workbench/FenetreBase.h"

#include "querystores/ouvrirBase.h"

FenetreBase::FenetreBase() : QLabel("Ouverture de la base de données...")
{
    setWindowTitle("Korvel");
    setAlignment(Qt::AlignCenter);
    setMargin(20);
    setTextFormat(Qt::PlainText);
    setTextInteractionFlags(Qt::TextSelectableByMouse);
    resize(598, 394);
    connect(this, &FenetreBase::ouverte, this, &QLabel::setText);
    m_travail.reset(QThread::create([this] { ouvrir(); }));
    m_travail->start();
}

FenetreBase::~FenetreBase()
{
    m_travail->wait();
}

void FenetreBase::ouvrir()
{
    try {
        m_base = ouvrirBase();
        TZeltoQuery q = m_base->Open({"FenetreBase", 1, "SELECT split_part(version(), ' ', 2)"});
        q.suivante();
        emit ouverte("La base de données répond (PostgreSQL " + q.texte(0) + ").");
    } catch (const Erreur &erreur) {
        emit ouverte("La base de données ne répond pas.\n\n" + erreur.texte());
    }
}
