#pragma once

#include <QHash>
#include <QMutex>

class ClassementMots;
class SourceRequetes;

// How often each of the frequent French words stands in a reference corpus.
using Corpus = QHash<QString, int>;

// Multiplies the weight of each word by its rarity: a word that is frequent everywhere says little about a page.
void ponderationCorpus(ClassementMots &classement, const Corpus &corpus);

// Reads the corpus once. For any thread.
class TGestionnaireCacheOccMcFr
{
public:
    // None when it can't be read: the log says so, and the next call tries again.
    const Corpus *corpus(SourceRequetes &base);

private:
    QMutex m_verrou;
    std::optional<Corpus> m_corpus;
};
