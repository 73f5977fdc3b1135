#include "UExport/frame/TExportGenerique.h"

#include "UExport/frame/EcrivainHTML.h"
#include "UExport/frame/EcrivainPDF.h"
#include "UExport/models/TGestionCSS.h"
#include "UExport/models/UZeltoRtfToXhtml.h"
#include "platform/Textes.h"
#include "platform/fichiers.h"
#include "projects/TGestionProjets.h"
#include "projects/chargement.h"
#include "querystores/SQL_exportation.h"
#include "runtime/text/AdressesWeb.h"

#include <QFileInfo>

// In the text alone: the target of a link needs its protocol.
static QString sansHttp(QString xhtml)
{
    static const QRegularExpression horsBalise("<[^>]*>(*SKIP)(*FAIL)|http://",
                                               QRegularExpression::CaseInsensitiveOption);
    return xhtml.remove(horsBalise);
}

void TExportGenerique::Charger(SourceRequetes &base, const IdsRapport &ids)
{
    lire(base, ids);
    m_ids = ids;
}

void TExportGenerique::lireEnsemble(SourceRequetes &base, const std::function<void(SourceRequetes &)> &lecture)
{
    lecture(base);
    if (m_ids.rapport > 0)
        exigerRapport(base, m_ids);
}

TExportGenerique::Sujet TExportGenerique::sujet(SourceRequetes &base, const IdsRapport &ids) const
{
    TZeltoQuery rapport =
        base.Open(SQL_exportation::noms_d_un_rapport,
                  Valeurs().entier("IDP", ids.projet).entier("IDA", ids.profil).entier("IDR", ids.rapport));
    return {Projet_GetNomDomaine(base, ids.projet), rapport.suivante() ? rapport.date("dateMax") : QDateTime()};
}

void TExportGenerique::ecrireBlocs(SourceRequetes &base, const QList<TValeurUnBloc> &blocs, bool pdf,
                                   Ecrivain &ecrivain)
{
    lireEnsemble(base, [&](SourceRequetes &source) { parcourir(source, blocs, pdf, ecrivain); });
}

void TExportGenerique::parcourir(SourceRequetes &base, const QList<TValeurUnBloc> &blocs, bool pdf, Ecrivain &ecrivain)
{
    const TGestionExportation catalogue;
    for (int indice = 0; indice < blocs.size(); ++indice) {
        const TValeurUnBloc &bloc = blocs[indice];
        if (bloc.typeBloc == tb_p) {
            ecrivain.paragraphe(RtfVersXhtml(bloc.valeur));
        } else if (bloc.typeBloc == tb_commentaire) {
            const QString xhtml = RtfVersXhtml(bloc.valeur);
            ecrivain.citation(options.sansHttp ? sansHttp(xhtml) : xhtml);
        } else if (bloc.estTitre()) {
            QString titre = bloc.valeur.simplified();
            if (titre.contains("[*")) {
                const auto [site, date] = sujet(base, m_ids);
                titre = remplir(titre, {{"SITE", URLSansProtocole(site)}, {"DATE", DateCourteExport(date)}});
            }
            ecrivain.titre(bloc.typeBloc, titre);
        } else if (bloc.typeBloc == tb_img) {
            ecrivain.logo(indice, bloc);
        } else if (const TUneExportation *donnee = catalogue.Exportation(bloc.TypeDonnee());
                   donnee && bloc.estDonnee()) {
            if (const Description description = decrire(base, {*donnee, bloc, pdf}); !description.elements().isEmpty())
                ecrivain.donnees(indice, description);
        }
        arreterSiInterrompu();
    }
}

QString TExportGenerique::ExporterModele(SourceRequetes &base, const DemandeExport &demande)
{
    TValeurModelExportation modele;
    modele.Charger(base, demande.idProjetModele, demande.idModele);
    const QString css = TGestionCSS::getCSS(base, demande.idCss);
    if (!demande.pdf) {
        EcrivainHTML page(demande.nom, options);
        ecrireBlocs(base, modele.blocs, false, page);
        return page.EcrireFichierHTML(demande.dossier, css);
    }

    TparseurCSS feuille(css);
    TGestionImagesCollection images;
    images.Telecharger(base, demande.idCss, images.Charger(base, demande.idCss, feuille.images()));
    TpdfObjet pdf(std::move(feuille), std::move(images));
    EcrivainPDF ecrivain(pdf, options);
    ecrireBlocs(base, modele.blocs, true, ecrivain);
    const QByteArray octets = fichierPDF(pdf.Terminer(), demande.nom);
    arreterSiInterrompu();
    creerDossierExport(demande.dossier);
    const QString chemin = QDir(demande.dossier).filePath(demande.nom + ".pdf");
    remplacerFichier(chemin, octets);
    return chemin;
}

void TExportGenerique::ExporterCSV(SourceRequetes &base, const QString &chemin)
{
    EcrivainCSV csv(options.separateurDecimal);
    lireEnsemble(base, [&](SourceRequetes &source) { ecrireCSV(source, csv); });
    arreterSiInterrompu();
    creerDossierExport(QFileInfo(chemin).absolutePath());
    FichierRemplace fichier(chemin);
    fichier.ecrire("\xEF\xBB\xBF");
    fichier.ecrire(csv.contenu());
    fichier.valider();
}

QString TExportGenerique::ExporterBloc(SourceRequetes &base, const TValeurUnBloc &bloc, const QString &css,
                                       const QString &dossier, const QString &nom)
{
    EcrivainHTML page(nom, options);
    ecrireBlocs(base, {bloc}, false, page);
    return page.EcrireFichierHTML(dossier, css, EcrivainHTML::SansScript);
}
