#pragma once

#include <QList>
#include <QString>

// A settings file with lines "name=value". Names are found without regard to case; a value is everything
// after the first "=", as it stands. Other lines are kept. Every call looks at the file, since all
// programs of the suite share it.
class Reglages
{
public:
    explicit Reglages(const QString &chemin, bool prive = true) : m_chemin(chemin), m_prive(prive) {}
    static Reglages utilisateur(); // utilisateur.ini
    static Reglages machine();     // machine.ini; usually only root may write it

    QString lire(const QString &nom, const QString &defaut = {}) const;
    void ecrire(const QString &nom, const QString &valeur) const;
    void ecrireEnsemble(const QList<std::pair<QString, QString>> &valeurs) const; // all or none
    void effacer(const QString &nom) const;

private:
    void remplacer(const QList<std::pair<QString, QByteArray>> &nouvelles) const; // by name; an empty line removes it

    QString m_chemin;
    bool m_prive;
};
