#pragma once

#include <QByteArray>

#include <functional>
#include <memory>
#include <vector>

// Unpacks the body of an answer as it comes, as browsers do: a "Content-Encoding" that nobody knows ("UTF-8") is none,
// and what follows the end of a packed body is left out.
class Decompression
{
public:
    using Suite = std::function<bool(QByteArrayView)>; // false: no more is wanted

    static constexpr char CONNUES[] = "gzip, deflate, br"; // what a request may accept

    // The value of a "Content-Encoding"; there may be several of them.
    void ajouter(const QByteArray &codages);
    // False when `suite` said so, or when the body is damaged: so is one that was packed several times and passes more
    // than `limite` bytes from stage to stage, which may be any number of them around nothing.
    bool lire(QByteArrayView octets, qint64 limite, const Suite &suite) { return lire(0, octets, limite, suite); }
    bool abimee() const { return m_abimee; }
    // The packed body has come to its own end, whatever length was announced: some servers tell that of the unpacked
    // one.
    bool complete() const { return m_complete; }

    class Codage
    {
    public:
        virtual ~Codage() = default;
        enum Etat { EnCours, Fini, Abime, Refuse };
        virtual Etat lire(QByteArrayView octets, const Suite &suite) = 0;
    };

private:
    bool lire(size_t etage, QByteArrayView octets, qint64 limite, const Suite &suite);

    std::vector<std::unique_ptr<Codage>> m_codages; // the last one that was applied first
    qint64 m_entreEtages = 0;
    bool m_abimee = false, m_complete = false;
};
