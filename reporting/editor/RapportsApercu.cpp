#include "reporting/editor/RapportsApercu.h"

#include "UExport/exporteurs.h"
#include "UExport/models/TGestionCSS.h"
#include "querystores/SQL_exportation.h"
#include "resources/texts/screens/TextesExport.h"

QString RapportsApercu::ecrire(const TValeurUnBloc &bloc, bool reel, int idCss, const QString &dossier)
{
    const QMutexLocker verrou(&m_verrou);
    std::unique_ptr<TExportGenerique> &rapport = reel ? m_reel : m_exemple;
    if (!rapport)
        rapport = charger(reel);
    SourceRequetes &base = *m_contexte.base;
    return rapport->ExporterBloc(base, bloc, TGestionCSS::getCSS(base, idCss), dossier, "apercu");
}

std::unique_ptr<TExportGenerique> RapportsApercu::charger(bool reel) const
{
    SourceRequetes &base = *m_contexte.base;
    if (!reel && !base.Open(SQL_exportation::projet_existe, Valeurs().entier("IDP", PROJET_EXEMPLE)).suivante())
        throw Erreur(TextesExport::sansExemple());
    const Exporteur &ligne = *exporteur(m_contexte.genre);
    std::unique_ptr<TExportGenerique> rapport = ligne.creer();
    rapport->Charger(base, reel ? m_contexte.ids : ligne.exemple);
    return rapport;
}
