#pragma once

#include "UExport/frame/TExportGenerique.h"
#include "reporting/ContexteExport.h"

#include <QMutex>

// The two reports that previews show: the example and the one that is being exported. Each is loaded once, when a
// block first needs it. For any thread.
class RapportsApercu
{
public:
    explicit RapportsApercu(ContexteExport contexte) : m_contexte(std::move(contexte)) {}

    // Writes the block as a page into the folder and returns its path.
    QString ecrire(const TValeurUnBloc &bloc, bool reel, int idCss, const QString &dossier);

private:
    std::unique_ptr<TExportGenerique> charger(bool reel) const;

    const ContexteExport m_contexte;
    QMutex m_verrou;
    std::unique_ptr<TExportGenerique> m_exemple, m_reel;
};
