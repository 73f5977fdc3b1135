#pragma once

#include "projects/constantes.h"
#include "runtime/database/SourceRequetes.h"

#include <functional>

inline const QString OPTION_LIEU = "loc"; // where the searches come from, with credits

// The options of a profile, kept as one text: #name=value#name#
class TGestionOptionAnalyse
{
public:
    explicit TGestionOptionAnalyse(const QString &texte = {});
    TGestionOptionAnalyse(SourceRequetes &base, const IdsRapport &ids);

    void Charger(SourceRequetes &base, const IdsRapport &ids);
    void Sauvegarder(SourceRequetes &base, const IdsRapport &ids) const;
    // Reads the stored options, changes them and writes them back in one transaction, so that options set
    // meanwhile stay.
    static void Modifier(SourceRequetes &base, const IdsRapport &ids,
                         const std::function<void(TGestionOptionAnalyse &)> &changer);

    QString VersTexte() const;
    int nombre() const { return m_options.size(); }
    // False when the text that was read would be written differently.
    bool estRegulier() const { return m_regulier; }

    bool Existe(const QString &nom) const { return Chercher(nom) != nullptr; }
    // A missing or unreadable value gives the default.
    QString GetOption(const QString &nom, const QString &defaut = {}) const;
    int GetOptionInt(const QString &nom, int defaut) const;
    bool GetOptionBool(const QString &nom, bool defaut) const;

    void SetOption(const QString &nom, const QString &valeur);
    void SetOptionInt(const QString &nom, int valeur) { SetOption(nom, QString::number(valeur)); }
    void SetOptionBool(const QString &nom, bool valeur) { SetOption(nom, valeur ? "true" : "false"); }
    void Ajouter(const QString &nom);
    void Supprimer(const QString &nom);
    // An option that is there or not, without a value.
    void Activer(const QString &nom, bool actif) { actif ? Ajouter(nom) : Supprimer(nom); }

private:
    struct Option
    {
        QString nom, valeur;
    };
    static Option lireOption(const QString &texte);
    static QString ecrireOption(const Option &option);
    void lire(const QString &texte);
    const Option *Chercher(const QString &nom) const;

    QList<Option> m_options;
    bool m_regulier = true;
};
