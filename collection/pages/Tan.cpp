#include "collection/pages/Tan.h"

#include "collection/pages/Adresse.h"
#include "collection/pages/BalayagePage.h"
#include "collection/pages/decoderPage.h"
#include "collection/pages/liens.h"

double poidsDeLaZone(ZonePage zone)
{
    static constexpr double POIDS[] = {0, 5.0, 3.5, 3.0, 2.0, 1.9, 1.5, 1.0, 1.0};
    return POIDS[int(zone)];
}

static bool estDuTexte(const QString &typeContenu)
{
    const QString type = typeContenu.section(u';', 0, 0).trimmed().toLower();
    return type.isEmpty() || type.startsWith(u"text/") || type == u"application/xhtml+xml";
}

static int occurrences(const std::vector<Tpage_Mot> &mots, bool ignores)
{
    int total = 0;
    for (const Tpage_Mot &mot : mots)
        if (mot.ignore == ignores)
            total += mot.occurrences;
    return total;
}

Tan Tan::analyser(const QByteArray &octets, const QString &typeContenu, OptionsPage options)
{
    if (!estDuTexte(typeContenu))
        return {};
    const PageDecodee page = decoderPage(octets, typeContenu);
    return BalayagePage(page, options).lire();
}

QString Tan::base(const QString &adresseDeLaPage) const
{
    if (m_base.size() > ADRESSE_MAX) // every link would be joined to it
        return {};
    return m_base.isEmpty() ? adresseDeLaPage : resoudreLien(m_base, adresseDeLaPage);
}

int Tan::Get_MOTCLESIGNIFICATIF() const
{
    return occurrences(m_mots, false);
}

int Tan::Get_MOTCLESIGNORE() const
{
    return occurrences(m_mots, true);
}
