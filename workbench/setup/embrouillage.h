#pragma once

#include <QByteArray>

// The running key over the texts that the web tools answer with. Both ends must agree on its constants; no text holds
// the byte 255.
class CleWebtools
{
public:
    CleWebtools(uchar a, uchar b) : m_a(a), m_b(b), m_cle((3 * a + 5 * b + 17) % 255) {}

    QByteArray embrouiller(QByteArray texte)
    {
        for (char &octet : texte) {
            const int clair = uchar(octet);
            octet = char((clair + terme()) % 255);
            avancer(clair);
        }
        return texte;
    }
    QByteArray desembrouiller(QByteArray texte)
    {
        for (char &octet : texte) {
            int clair = uchar(octet) - terme();
            while (clair < 0)
                clair += 255;
            octet = char(clair);
            avancer(clair);
        }
        return texte;
    }

private:
    int terme() const { return m_a + 2 * m_b + m_cle; }
    void avancer(int clair)
    {
        m_cle += clair + 7 * m_a + m_b;
        while (m_cle >= 256)
            m_cle -= 255;
    }

    const int m_a, m_b;
    int m_cle;
};
