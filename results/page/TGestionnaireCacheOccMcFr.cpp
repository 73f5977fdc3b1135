#include "results/page/TGestionnaireCacheOccMcFr.h"

#include "collection/pages/ClassementMots.h"
#include "querystores/SQL_communs.h"
#include "runtime/TGestionnaireLogKRVV4.h"
#include "runtime/database/SourceRequetes.h"

#include <cmath>

static constexpr double TAILLE_DU_CORPUS = 376019;
static constexpr int FREQUENCE_D_UN_INCONNU = 5;

void ponderationCorpus(ClassementMots &classement, const Corpus &corpus)
{
    for (const int numero : classement.ordre()) {
        const int frequence = corpus.value(classement.getMot(numero).texte, FREQUENCE_D_UN_INCONNU);
        classement.ponderer(numero, std::log10(TAILLE_DU_CORPUS / frequence));
    }
}

const Corpus *TGestionnaireCacheOccMcFr::corpus(SourceRequetes &base)
{
    const QMutexLocker verrou(&m_verrou);
    if (!m_corpus) {
        try {
            Corpus lu;
            for (TZeltoQuery q = base.Open(SQL_communs::lire_corpus); q.suivante();)
                lu.insert(q.texte("mcD"), int(q.entier("occ")));
            m_corpus = std::move(lu);
        } catch (const Erreur &) {
            writeLog("Non-Object / OptiAna -> Except");
            return nullptr;
        }
    }
    return &*m_corpus;
}
