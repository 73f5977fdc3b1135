#pragma once

#include "UExport/PUBLIC/u_pdf/TpdfObjet.h"
#include "UExport/frame/Ecrivain.h"

// Hands the blocks to the PDF engine, under class paths that name what the HTML page would hold.
class EcrivainPDF : public Ecrivain
{
public:
    explicit EcrivainPDF(TpdfObjet &pdf, const OptionsExport &options = {}) : m_pdf(pdf), m_options(options) {}

    void titre(int niveau, const QString &texte) override;
    void paragraphe(const QString &xhtml) override;
    void citation(const QString &xhtml) override;
    void logo(int indice, const TValeurUnBloc &bloc) override;
    void donnees(int indice, const Description &description) override;

private:
    QString racine() const;
    void ecrire(const Description::Texte &texte, const QString &chemin);
    void ecrire(const Tableau &tableau, const QString &chemin);
    void ecrireLegende(const Tableau &tableau, const QString &chemin);
    Tpdf_ligne entete(const Tableau &tableau);
    Tpdf_ligne ligne(const Tableau &tableau, const Ligne &ligne) const;
    QList<Tpdf_txt_unit> textes(const QList<Fragment> &fragments) const;

    TpdfObjet &m_pdf;
    OptionsExport m_options;
};
