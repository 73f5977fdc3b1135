#include "runtime/web/Decompression.h"

#include <QList>

#include <brotli/decode.h>
#include <zlib.h>

static constexpr qsizetype MORCEAU = 64 * 1024;

namespace {
// gzip, and what is called deflate: a zlib stream, or one without the header that it should have.
class Zlib : public Decompression::Codage
{
public:
    ~Zlib() override { inflateEnd(&m_flux); }

    Etat lire(QByteArrayView octets, const Decompression::Suite &suite) override
    {
        QByteArray debut;
        if (!m_ouvert) {
            m_debut += octets;
            if (m_debut.size() < 2) // the header tells which it is
                return EnCours;
            debut = std::exchange(m_debut, {});
            octets = debut;
            const uchar premier = uchar(debut[0]), second = uchar(debut[1]);
            const bool entete =
                (premier == 0x1F && second == 0x8B) || (premier % 16 == 8 && (premier * 256 + second) % 31 == 0);
            m_ouvert = inflateInit2(&m_flux, entete ? MAX_WBITS + 32 : -MAX_WBITS) == Z_OK;
            if (!m_ouvert)
                return Abime;
        }
        m_flux.next_in = reinterpret_cast<Bytef *>(const_cast<char *>(octets.data()));
        m_flux.avail_in = uInt(octets.size());
        QByteArray sortie(MORCEAU, Qt::Uninitialized);
        while (!m_fini) {
            m_flux.next_out = reinterpret_cast<Bytef *>(sortie.data());
            m_flux.avail_out = uInt(sortie.size());
            const int code = inflate(&m_flux, Z_NO_FLUSH);
            if (code != Z_OK && code != Z_STREAM_END && code != Z_BUF_ERROR)
                return Abime;
            m_fini = code == Z_STREAM_END;
            const qsizetype lus = sortie.size() - qsizetype(m_flux.avail_out);
            if (lus > 0 && !suite(QByteArrayView(sortie).first(lus)))
                return Refuse;
            if (m_flux.avail_out > 0) // all is read
                break;
        }
        return EnCours;
    }

private:
    z_stream m_flux{};
    QByteArray m_debut;
    bool m_ouvert = false, m_fini = false;
};

class Brotli : public Decompression::Codage
{
public:
    ~Brotli() override { BrotliDecoderDestroyInstance(m_etat); }

    Etat lire(QByteArrayView octets, const Decompression::Suite &suite) override
    {
        auto entree = reinterpret_cast<const uint8_t *>(octets.data());
        size_t reste = size_t(octets.size());
        while (!BrotliDecoderIsFinished(m_etat)) {
            size_t place = 0;
            const BrotliDecoderResult code =
                BrotliDecoderDecompressStream(m_etat, &reste, &entree, &place, nullptr, nullptr);
            if (code == BROTLI_DECODER_RESULT_ERROR)
                return Abime;
            size_t lus = 0; // all that there is
            const uint8_t *sortie = BrotliDecoderTakeOutput(m_etat, &lus);
            if (lus > 0 && !suite(QByteArrayView(sortie, qsizetype(lus))))
                return Refuse;
            if (code == BROTLI_DECODER_RESULT_NEEDS_MORE_INPUT)
                break;
        }
        return EnCours;
    }

private:
    BrotliDecoderState *const m_etat = BrotliDecoderCreateInstance(nullptr, nullptr, nullptr);
};
} // namespace

Decompression::Decompression(const QByteArray &codages)
{
    const QByteArrayList noms = codages.toLower().split(',');
    for (auto nom = noms.rbegin(); nom != noms.rend(); ++nom)
        if (const QByteArray codage = nom->trimmed(); codage == "gzip" || codage == "x-gzip" || codage == "deflate")
            m_codages.push_back(std::make_unique<Zlib>());
        else if (codage == "br")
            m_codages.push_back(std::make_unique<Brotli>());
}

bool Decompression::lire(size_t etage, QByteArrayView octets, const Suite &suite)
{
    if (etage == m_codages.size())
        return suite(octets);
    const Codage::Etat etat =
        m_codages[etage]->lire(octets, [&](QByteArrayView lus) { return lire(etage + 1, lus, suite); });
    m_abimee |= etat == Codage::Abime;
    return etat == Codage::EnCours;
}
