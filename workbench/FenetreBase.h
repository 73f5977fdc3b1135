#pragma once

#include "runtime/TGestionZeltoConnction.h"

#include <QLabel>

// Opens the database and says whether it answers.
class FenetreBase : public QLabel
{
    Q_OBJECT
public:
    FenetreBase();
    ~FenetreBase() override;

signals:
    void ouverte(const QString &reponse);

private:
    void ouvrir();

    std::unique_ptr<QThread> m_travail;
    std::unique_ptr<TGestionZeltoConnction> m_base;
};
