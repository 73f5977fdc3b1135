#include "runtime/web/Decompression.h"

#include <QList>

#include <brotli/decode.h>
#include <zlib.h>

static constexpr qsizetype MORCEAU = 64 * 1024;
static constexpr size_t ETAGES = 5; // a page packed more often than that is an attack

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
            inflateValidate(&m_flux, 0); // browsers don't look at the checksum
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
        return m_fini ? Fini : EnCours;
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
                return EnCours;
        }
        return Fini;
    }

private:
    BrotliDecoderState *const m_etat = BrotliDecoderCreateInstance(nullptr, nullptr, nullptr);
};
} // namespace

void Decompression::ajouter(const QByteArray &codages)
{
    for (const QByteArray &nom : codages.toLower().split(',')) {
        std::unique_ptr<Codage> codage;
        if (const QByteArray n = nom.trimmed(); n == "gzip" || n == "x-gzip" || n == "deflate")
            codage = std::make_unique<Zlib>();
        else if (n == "br")
            codage = std::make_unique<Brotli>();
        if (codage && m_codages.size() < ETAGES)
            m_codages.insert(m_codages.begin(), std::move(codage));
    }
}

bool Decompression::lire(size_t etage, QByteArrayView octets, qint64 limite, const Suite &suite)
{
    if (etage == m_codages.size())
        return suite(octets);
    if (etage > 0 && (m_entreEtages += octets.size()) > limite) {
        m_abimee = true;
        return false;
    }
    const Codage::Etat etat =
        m_codages[etage]->lire(octets, [&](QByteArrayView lus) { return lire(etage + 1, lus, limite, suite); });
    m_abimee |= etat == Codage::Abime;
    if (etage == 0)
        m_complete = etat == Codage::Fini;
    return etat == Codage::EnCours || etat == Codage::Fini;
}
