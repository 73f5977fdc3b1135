#include "projects/TGestionOptionAnalyse.h"

#include "projects/verrou.h"
#include "querystores/SQL_gestionProjets.h"
#include "runtime/text/TexteOutils.h"

#include <QRegularExpression>

TGestionOptionAnalyse::TGestionOptionAnalyse(const QString &texte)
{
    lire(texte);
}

TGestionOptionAnalyse::Option TGestionOptionAnalyse::lireOption(const QString &texte)
{
    Option option;
    QString courant;
    for (qsizetype i = 0; i < texte.size(); ++i) {
        if (texte[i] == '=') {
            option.nom = courant;
            courant.clear();
        } else if (texte[i] != '\\') {
            courant += texte[i];
        } else if (++i < texte.size()) {
            courant += texte[i];
        }
    }
    (option.nom.isEmpty() ? option.nom : option.valeur) = courant;
    return option;
}

QString TGestionOptionAnalyse::ecrireOption(const Option &option)
{
    // A backslash before a separator would hide it, and the options after it with it.
    static const QRegularExpression cachant(R"(\\+(?==|$))");
    const auto proteger = [](QString texte) { return texte.remove(cachant).replace('=', "\\="); };
    if (option.nom.isEmpty())
        return {};
    return option.valeur.isEmpty() ? proteger(option.nom) : proteger(option.nom) + '=' + proteger(option.valeur);
}

void TGestionOptionAnalyse::lire(const QString &texte)
{
    m_options.clear();
    QString courant;
    for (qsizetype i = 0; i < texte.size(); ++i) {
        if (texte[i] == '#') {
            if (!courant.isEmpty())
                m_options.append(lireOption(courant));
            courant.clear();
        } else if (texte[i] == '\\' && i + 1 < texte.size() && texte[i + 1] == '#') {
            courant += texte[++i];
        } else {
            courant += texte[i];
        }
    }
    m_regulier = VersTexte() == texte;
}

QString TGestionOptionAnalyse::VersTexte() const
{
    QString texte = "#";
    for (const Option &option : m_options)
        if (QString element = ecrireOption(option); !element.isEmpty())
            texte += element.replace('#', "\\#") + '#';
    return texte;
}

const TGestionOptionAnalyse::Option *TGestionOptionAnalyse::Chercher(const QString &nom) const
{
    for (const Option &option : m_options)
        if (!nom.isEmpty() && option.nom == nom)
            return &option;
    return nullptr;
}

QString TGestionOptionAnalyse::GetOption(const QString &nom, const QString &defaut) const
{
    const Option *option = Chercher(nom);
    return option ? option->valeur : defaut;
}

int TGestionOptionAnalyse::GetOptionInt(const QString &nom, int defaut) const
{
    const QString valeur = GetOption(nom);
    bool bon;
    const int n = valeur.toInt(&bon);
    return bon && EstEntier(valeur) ? n : defaut;
}

bool TGestionOptionAnalyse::GetOptionBool(const QString &nom, bool defaut) const
{
    const QString valeur = GetOption(nom);
    return valeur == "true" ? true : valeur == "false" ? false : defaut;
}

void TGestionOptionAnalyse::SetOption(const QString &nom, const QString &valeur)
{
    for (Option &option : m_options) {
        if (option.nom == nom) {
            option.valeur = valeur;
            return;
        }
    }
    m_options.append({nom, valeur});
}

void TGestionOptionAnalyse::Ajouter(const QString &nom)
{
    if (!Existe(nom))
        m_options.append({nom, {}});
}

void TGestionOptionAnalyse::Supprimer(const QString &nom)
{
    m_options.removeIf([&](const Option &option) { return option.nom == nom; });
}

TGestionOptionAnalyse::TGestionOptionAnalyse(SourceRequetes &base, const IdsRapport &ids)
{
    Charger(base, ids);
}

void TGestionOptionAnalyse::Charger(SourceRequetes &base, const IdsRapport &ids)
{
    TZeltoQuery ligne =
        base.Open(SQL_gestionProjets::lire_options, Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil));
    lire(ligne.suivante() ? ligne.texte("profiloption") : QString());
}

void TGestionOptionAnalyse::Sauvegarder(SourceRequetes &base, const IdsRapport &ids) const
{
    base.ExecSQL(SQL_gestionProjets::ecrire_options,
                 Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil).texte("OPTION", VersTexte()));
}

void TGestionOptionAnalyse::Modifier(SourceRequetes &base, const IdsRapport &ids,
                                     const std::function<void(TGestionOptionAnalyse &)> &changer)
{
    Transaction t(base);
    verrouillerProfil(t, ids);
    TGestionOptionAnalyse options(t, ids);
    changer(options);
    options.Sauvegarder(t, ids);
    t.valider();
}
