#include "runtime/web/adressesPrivees.h"

#include <curl/curl.h>

bool adressePrivee(const QHostAddress &adresse)
{
    static const auto reseaux = [] {
        QList<std::pair<QHostAddress, int>> liste;
        for (const char *reseau : {"0.0.0.0/8", "10.0.0.0/8", "100.64.0.0/10", "127.0.0.0/8", "169.254.0.0/16",
                                   "172.16.0.0/12", "192.168.0.0/16", "::/127", "fc00::/7", "fe80::/10", "fec0::/10"})
            liste.append(QHostAddress::parseSubnet(reseau));
        return liste;
    }();
    bool enV4 = false; // also one that is written as IPv6
    const quint32 v4 = adresse.toIPv4Address(&enV4);
    const QHostAddress simple = enV4 ? QHostAddress(v4) : adresse;
    return std::ranges::any_of(reseaux, [&](const auto &reseau) { return simple.isInSubnet(reseau); });
}

bool adresseEcritePrivee(const char *adresseWeb)
{
    // libcurl's own reading: it is the one that counts, and it knows "0x7f.1" for an address.
    const std::unique_ptr<CURLU, void (*)(CURLU *)> url(curl_url(), curl_url_cleanup);
    char *lu = nullptr;
    curl_url_set(url.get(), CURLUPART_URL, adresseWeb, CURLU_GUESS_SCHEME);
    curl_url_get(url.get(), CURLUPART_HOST, &lu, 0);
    QString hote = QString::fromUtf8(lu).toLower().remove('[').remove(']');
    curl_free(lu);
    if (hote.endsWith('.'))
        hote.chop(1);
    return hote == "localhost" || hote.endsWith(".localhost") || adressePrivee(QHostAddress(hote));
}
