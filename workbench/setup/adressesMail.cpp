#include "workbench/setup/adressesMail.h"

#include "resources/texts/screens/TextesCadres.h"
#include "runtime/web/Mail.h"

QString refusAdressesMail(const QString &liste)
{
    const QList<AdresseMail> adresses = lireAdresses(liste);
    const auto fautive = std::ranges::find(adresses, false, &AdresseMail::valide);
    return fautive == adresses.end() ? QString() : remplir(TextesCadres::mailInvalide(), {{"MAIL", fautive->adresse}});
}
