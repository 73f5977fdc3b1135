#include "controls/langueInterface.h"

#include "platform/Reglages.h"
#include "platform/Textes.h"

#include <QCoreApplication>
#include <QLibraryInfo>
#include <QLocale>
#include <QTranslator>

void choisirLangueInterface()
{
    choisirLangue(Reglages::utilisateur().lire("lng", "fr-FR"));
    QLocale locale(langueAnglaise() ? "en_GB" : "fr_FR");
    locale.setNumberOptions(QLocale::OmitGroupSeparator | QLocale::RejectGroupSeparator);
    QLocale::setDefault(locale);
    auto *traducteur = new QTranslator(qApp);
    if (traducteur->load(locale, "qtbase", "_", QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
        QCoreApplication::installTranslator(traducteur);
}
