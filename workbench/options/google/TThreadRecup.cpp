#include "workbench/options/google/TThreadRecup.h"

#include "platform/Textes.h"

#include <QCoreApplication>

TThreadRecup &TThreadRecup::instance()
{
    static QPointer<TThreadRecup> seul;
    if (!seul)
        seul = new TThreadRecup(QCoreApplication::instance());
    return *seul;
}

void TThreadRecup::lancer(std::function<void()> travail, const QString &echec)
{
    const auto finir = [this](const QString &texte) {
        m_echec = texte;
        emit finie();
    };
    m_travail.lancer<bool>(
        [travail] {
            travail();
            return true;
        },
        [finir](bool) { finir({}); },
        [=](const QString &raison) {
            finir(remplir(echec, {{"RAISON", raison}}));
        });
}
