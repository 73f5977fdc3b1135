#pragma once

#include "UExport/frame/Ecrivain.h"

// Gathers a page and its pictures. Nothing reaches the disk before EcrireFichierHTML.
class EcrivainHTML : public Ecrivain
{
public:
    // `nom` names the page, without extension, and the folder of its pictures beside it.
    explicit EcrivainHTML(const QString &nom, const OptionsExport &options = {});

    void titre(int niveau, const QString &texte) override;
    void paragraphe(const QString &xhtml) override;
    void citation(const QString &xhtml) override;
    void logo(int indice, const TValeurUnBloc &bloc) override;
    void donnees(int indice, const Description &description) override;

    QString corps() const;

    enum Script { AvecScript, SansScript };
    // The pictures first, then the page; returns its path. After an Erreur a former page is as it was.
    QString EcrireFichierHTML(const QString &dossier, const QString &css, Script script = AvecScript) const;

private:
    void ecrire(const Description::Texte &texte);
    void ecrire(const Description::Graphique &graphique);
    void ecrire(const Tableau &tableau, int indice);
    void ecrireEntete(const Tableau &tableau);
    void ecrireLigne(const Tableau &tableau, const Ligne &ligne);
    void ecrireLegende(const Tableau &tableau);
    void ecrireClasses(QStringView premieres, QStringView autres = {});
    enum Place { Cellule, Entete };
    void ecrire(const Fragment &fragment, Place place = Cellule);
    QString source(const QString &fichier) const;

    QString m_nom;
    OptionsExport m_options;
    QByteArray m_blocs; // in UTF-8, as the file has them
    QList<std::pair<QString, QByteArray>> m_logos;
    QList<std::pair<QString, TGraphique>> m_graphiques;
};

// One element on a line, its text escaped.
QByteArray BaliseHTML(const QString &texte, const QByteArray &balise);
void SauverGraphPNG(const TGraphique &graphique, const QString &chemin, const QSize &taille);
// With its parents, where it is missing. Throws an Erreur.
void creerDossierExport(const QString &dossier);
